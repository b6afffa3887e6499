#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// A unit that stays in its place, and only leans and drifts a little there (see RandomHoverMotion).
class Spirograph : public VaskModularUnit, public IHasMotion {
public:
    void OnFirstTick() override;
};

} // namespace Vask
