/*
 * Moves a ball in a straight line and mirrors its direction at three edges of the battle area and
 * at the units it hits. Tick handles the edges, CollisionDetected the victims, and both go through
 * Bounce, which also raises the speed. Initialize has to set the clock before the first Tick,
 * which reads it.
 */
#include "motion/motions/BouncingBall.h"

#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "world/camera/BattleArea.h"

#include <cmath>

namespace Vask {

FIELDS(BouncingBall, VaskModularUnit)

void BouncingBall::Initialize(Vec2 movementVector, float startSpeed, float speedUp, ALTITUDE* startAltitude, VaskTimeInformation* clock) {
    Initialize();
    movementDirection = movementVector;
    speed = startSpeed;
    speedUpFactor = speedUp;
    altitude = startAltitude;
    timeRef = clock;
    faction = FACTION::ATTACK_ALL;
}

void BouncingBall::Tick() {
    object->SetPosition(object->Position() + Vec3(movementDirection * (speed * timeRef->deltaTime), 0));
    // Skips the check in the frame after a bounce. A ball that is still beyond the edge would
    // otherwise be mirrored again, back outwards.
    isBouncing = !isBouncing && BattleAreaBouncingCheck();
}

bool BouncingBall::BattleAreaBouncingCheck() {
    Ref battleArea = BattleArea::Instance();
    if (!battleArea) return false;
    const Vec3 position = object->Position(), low = battleArea->battleAreaBounds.Min(), high = battleArea->battleAreaBounds.Max();
    // One edge is handled per check, so in a corner the side edge goes first.
    if (position.x <= low.x) Bounce({1, 0});
    else if (position.x >= high.x) Bounce({-1, 0});
    else if (position.y >= high.y) Bounce({0, -1});
    else return false;
    return true;
}

void BouncingBall::Bounce(Vec2 normal) {
    // Mirrors the direction at the normal: (-0.6, 0.8) at the normal (1, 0) has a dot product of
    // -0.6 and becomes (0.6, 0.8).
    movementDirection = VaskMath::Normalize(movementDirection - normal * (2 * glm::dot(movementDirection, normal)));
    speed *= speedUpFactor;
}

void BouncingBall::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<IHasColliderHandler> other = otherCollider.colliderHandler ? otherCollider.colliderHandler->colliderObject : nullptr;
    if (!other || !other->healthHandler) return;
    // Rounds up, so that the damage is not below a fractional maximum: 2.5 gives 3.
    other->healthHandler->DealDamage(std::ceil(other->healthHandler->currentMaxHp), nullptr, false);
    // The victim's own up direction serves as the normal, whichever side was hit.
    Bounce(other->transform()->Up());
}

} // namespace Vask
