#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// Hovers where it stands.
class Spirograph : public VaskModularUnit, public IHasMotion {
public:
    void OnFirstTick() override;
};

} // namespace Vask
