/*
 * Holds the device's aspect and derives the list of version types from it. SetupVersionTypes reads
 * aspectType, so it has to run after FollowScreen, or the list still describes the previous
 * aspect.
 */
#include "hud/devices/HardwareProfile.h"

#include "core/ScreenShapes.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace Vask {

FIELDS(HardwareProfile, UpdateBaseMono, portraitMode, aspectType, versionTypes)

void HardwareProfile::FollowScreen() {
    // Either landscape aspect can turn into the other, so the call can be repeated when the
    // screen's shape changes.
    const bool isHeld = aspectType == AspectType::LANDSCAPE || aspectType == AspectType::LANDSCAPE_4_3;
    if (isHeld) aspectType = IsTabletScreen() ? AspectType::LANDSCAPE_4_3 : AspectType::LANDSCAPE;
}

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
    // False if either list is empty, so an empty `wanted` does not mean "any device".
    return std::ranges::find_first_of(versionTypes, wanted) != versionTypes.end();
}

AspectType HardwareProfile::CurrentAspect() {
    const Ref<HardwareProfile> profile = Instance();
    return profile ? profile->aspectType : AspectType::LANDSCAPE;
}

} // namespace Vask
