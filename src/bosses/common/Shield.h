#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// Protects the twins. Shots do not strike it by themselves: it decides what becomes of them.
class Shield : public VaskModularUnit, public IHasColliderHandler {
public:
    void CollisionDetected(Collider&, Collider&) override {}
};

} // namespace Vask
