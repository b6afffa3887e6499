#pragma once

#include "core/Singleton.h"
#include "engine/object/Enum.h"

#include <vector>

namespace Vask {

ENUM(AspectType, PORTRAIT, LANDSCAPE, LANDSCAPE_4_3, LANDSCAPE_TV)

ENUM(VersionType, TOUCH, JOYPAD, MOUSE, PORTRAIT, LANDSCAPE, TABLET, IPAD, TV, SWITCH_HANDHELD)

/// What kind of device this is. Interfaces lay themselves out by it.
class HardwareProfile : public Singleton<HardwareProfile> {
public:
    bool portraitMode = false;
    AspectType aspectType = AspectType::LANDSCAPE;
    std::vector<VersionType> versionTypes;          // all kinds to which the device belongs

    /// Sets aspectType by the shape of the screen. Portrait devices and television sets keep theirs.
    void FollowScreen();
    /// Sets versionTypes by aspectType.
    void SetupVersionTypes();
    /// Whether the device is any of these.
    bool IsAnyOf(const std::vector<VersionType>& wanted) const;

    /// Returns the device's aspect, or LANDSCAPE if there is no HardwareProfile.
    static AspectType CurrentAspect();
};

} // namespace Vask
