#include "hud/devices/HardwareProfile.h"

#include "engine/object/Fields.h"

#include <algorithm>

namespace Vask {

FIELDS(HardwareProfile, UpdateBaseMono, portraitMode, aspectType, versionTypes)

void HardwareProfile::SetupVersionTypes() {
    using enum VersionType;
    switch (aspectType) {
    case AspectType::PORTRAIT: versionTypes = {PORTRAIT, TOUCH}; break;
    case AspectType::LANDSCAPE: versionTypes = {LANDSCAPE, TABLET, TOUCH}; break;
    case AspectType::LANDSCAPE_4_3: versionTypes = {LANDSCAPE, IPAD, TOUCH}; break;
    case AspectType::LANDSCAPE_TV: versionTypes = {LANDSCAPE, TV, JOYPAD}; break;
    }
}

bool HardwareProfile::IsAnyOf(const std::vector<VersionType>& wanted) const {
    return std::ranges::find_first_of(versionTypes, wanted) != versionTypes.end();
}

AspectType HardwareProfile::CurrentAspect() {
    const Ref<HardwareProfile> profile = Instance();
    return profile ? profile->aspectType : AspectType::LANDSCAPE;
}

} // namespace Vask
