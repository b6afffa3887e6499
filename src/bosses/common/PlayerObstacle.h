#pragma once

#include "core/types/WorldTypes.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// A round area that harms computer pilots who fly into it: they get the debuff that is set in the ColliderHandler of the same
/// object. Players are not harmed.
class PlayerObstacle : public VaskModularUnit, public IHasColliderHandler {
public:
    float colliderRadius = 0;
    ColliderType colliderType = ColliderType::PROJECTILE;
    FACTION colliderfaction = FACTION::ATTACK_ALL;
    ALTITUDE_ENUM colliderAltitude = ALTITUDE_ENUM::MIDDLE;

    void OnCreate() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
};

} // namespace Vask
