#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// A unit that hovers in its place.
class Spirograph : public VaskModularUnit, public IHasMotion {
public:
    void OnFirstTick() override;
};

} // namespace Vask
