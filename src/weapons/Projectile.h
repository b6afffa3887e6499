/*
 * Marks the unit's colliders as PROJECTILE and gives collisions and death empty handlers, which
 * subclasses can override.
 */
#pragma once

#include "units/VaskModularUnit.h"

namespace Vask {

/// A shot in flight.
class Projectile : public VaskModularUnit, public IHasColliderHandler, public IHasHealthHandler {
public:
    ColliderType GetColliderType() const override { return ColliderType::PROJECTILE; }
    void CollisionDetected(Collider&, Collider&) override {}
    void OnDeath(int) override {}
};

} // namespace Vask
