#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// A bar that runs out.
class HUD_BarHandler : public Component {
public:
    bool blockFilling = false;          // it stands still
    float fillTimerSpeed = 1;
};

} // namespace Vask
