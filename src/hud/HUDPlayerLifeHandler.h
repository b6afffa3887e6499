#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Shows the lives that are left.
class HUDPlayerLifeHandler : public Component {
public:
    void Initialize() {}
};

} // namespace Vask
