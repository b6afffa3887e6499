#pragma once

#include "core/types/ComponentTypes.h"
#include "hud/devices/HardwareProfile.h"

namespace Vask {

/// Sets the HardwareProfile for a level that is opened directly, without the menus.
class HardwareProfileHelper : public Component {
public:
    bool portraitMode = false;
    AspectType aspectType = AspectType::LANDSCAPE;
    std::vector<VersionType> versionTypes;

    void TransmitData() const;
};

} // namespace Vask
