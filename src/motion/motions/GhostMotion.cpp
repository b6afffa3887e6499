/*
 * Moves a ghost along its own nose every frame, so GetRotation steers the flight path merely by
 * turning the ghost. UpdateBaseMotion advances a timer and a state: straight flight, then pursuit
 * of the formation's target, then flight out until the ghost is outside the extended battle area.
 * GetRotation turns the ghost during pursuit only and keeps its heading otherwise. Reset picks the
 * first state from the two durations, so it must run after they are set.
 */
#include "motion/motions/GhostMotion.h"

#include "core/time/VaskTime.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "wingmen/FormationTarget.h"
#include "world/camera/BattleArea.h"

#include <cmath>

namespace Vask {

GhostMotion::GhostMotion(Aircraft* ghostAircraft, FormationTarget* formationTarget, float straightDuration, float followDuration,
                         float rotationSpeed)
    : ghostAircraft(ghostAircraft), formationTarget(formationTarget), straightDuration(straightDuration),
      followDuration(followDuration), rotationSpeed(rotationSpeed) {
    returnsGlobalPosition = true;
    Reset();
}

void GhostMotion::Reset() {
    movementTimer = 0;
    ghostAircraft->colliderHandler->DisableAllColliders(false);
    movementState = straightDuration > 0 ? MovementState::STRAIGHT
                    : followDuration > 0 ? MovementState::FOLLOWING
                                         : MovementState::FLY_OUT;
}

// Checks both links for null, so a true result also lets GetRotation dereference the target.
bool GhostMotion::IsAtAltitudeOfTarget() const {
    return formationTarget && formationTarget->target && formationTarget->target->altitude == ghostAircraft->altitude;
}

void GhostMotion::UpdateBaseMotion() {
    const SceneObject& ghost = *ghostAircraft->object;
    const float step = ghostAircraft->timeRef->deltaTime;
    newPosition = ghost.Position() + ghost.Up() * (ghostAircraft->motionHandler->GetSpeed() * step);
    Ref battleArea = BattleArea::Instance();
    const bool isOutside = battleArea && !battleArea->IsInsideBattleAreaExtended(ghostAircraft->motionHandler->realPosition);
    movementTimer += step;
    switch (movementState) {
        case MovementState::STRAIGHT:
            // Leaving the extended battle area ends the straight part early. The timer then
            // restarts, because followDuration counts from the start of the pursuit and not from
            // the start of the motion.
            if (movementTimer <= straightDuration && !isOutside) break;
            movementState = IsAtAltitudeOfTarget() ? MovementState::FOLLOWING : MovementState::FLY_OUT;
            movementTimer = 0;
            ghostAircraft->colliderHandler->EnableAllColliders(false);
            break;
        case MovementState::FOLLOWING:
            // Losing the target, or a difference in altitude, ends the pursuit for good: no state
            // leads back to it except through Reset.
            if (movementTimer > followDuration || !IsAtAltitudeOfTarget()) movementState = MovementState::FLY_OUT;
            break;
        // Without a battle area isOutside stays false, so the ghost flies on and the motion does
        // not end.
        case MovementState::FLY_OUT: reachedEnd = isOutside; break;
    }
}

float GhostMotion::GetRotation() {
    const SceneObject& ghost = *ghostAircraft->object;
    const float heading = ghost.LocalAngles().z;
    if (movementState != MovementState::FOLLOWING || !IsAtAltitudeOfTarget()) return heading;
    const Vec3 way = formationTarget->target->transform()->Position() - ghost.Position();
    const float parentHeading = ghost.Parent() ? ghost.Parent()->Angles().z : 0;
    // atan2 measures from the x axis, but a heading of 0 points up, hence the 90. A target
    // directly to the right gives 0 - 90 = -90 degrees. The parent's angle is taken off because
    // the result is compared with a local heading.
    const float wanted = std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90 - parentHeading;
    return engine::MoveTowardsAngle(heading, wanted, rotationSpeed * ghostAircraft->timeRef->deltaTime);
}

} // namespace Vask
