#pragma once

#include "core/types/ComponentTypes.h"
#include "hud/devices/HardwareProfile.h"

namespace Vask {

/// For a level that is opened directly: the device it shall believe to run on.
class HardwareProfileHelper : public Component {
public:
    bool portraitMode = false;
    AspectType aspectType = AspectType::LANDSCAPE;
    std::vector<VersionType> versionTypes;

    void TransmitData() const;
};

} // namespace Vask
