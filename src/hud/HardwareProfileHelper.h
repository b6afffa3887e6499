#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// For a level that is opened directly: the device it shall believe to run on.
class HardwareProfileHelper : public Component {
public:
    void TransmitData() {}
};

} // namespace Vask
