/*
 * Copies the three values set on this component over those of the HardwareProfile, and does
 * nothing if there is no profile.
 */
#include "hud/devices/HardwareProfileHelper.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HardwareProfileHelper, Component, portraitMode, aspectType, versionTypes)

void HardwareProfileHelper::TransmitData() const {
    const Ref<HardwareProfile> profile = HardwareProfile::Instance();
    if (!profile) return;
    profile->portraitMode = portraitMode;
    profile->aspectType = aspectType;
    profile->versionTypes = versionTypes;
}

} // namespace Vask
