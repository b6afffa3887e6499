/*
 * Flight paths that follow a pattern: a timed list of targets, a spiral round an object, a whirl
 * that sucks a unit in, and a ghost that hunts. UpdateBaseMotion works out newPosition for the
 * frame, and GetRotation, where it is overridden here, the angle. The whirl works on the local
 * position, the others on the global one. When the battle area, the centre or the anchor is gone,
 * the first three leave the unit where it is.
 */
#include "motion/PatternedMotions.h"

#include "core/VaskMath.h"
#include "core/VaskTime.h"
#include "motion/MotionHandler.h"
#include "motion/ReturnToFormationMotion.h"
#include "motion/SubFormation.h"
#include "units/Aircraft.h"
#include "units/ColliderHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/BattleArea.h"

#include <cmath>

namespace Vask {

// Counts counterclockwise from the right: 0 gives (1, 0) and 90 gives (0, 1).
static Vec2 Direction(float degrees) {
    const float angle = degrees * engine::RadiansPerDegree;
    return {std::cos(angle), std::sin(angle)};
}

// A unit with rotation 0 points up, hence the 90 degrees: a way of (0, 1) gives 0, and (1, 0)
// gives -90.
static float HeadingTo(Vec2 way) { return std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90; }

// ---- on time

BattleSimulationMotion::BattleSimulationMotion(IHasMotion* movingObject, const std::vector<Vec3>& targetPositionAndTime, bool isRelative)
    : BasicFlightMotion(movingObject, FACING::ANGLE, 90), targets(targetPositionAndTime.begin(), targetPositionAndTime.end()),
      isRelative(isRelative), relativeStart(movingObject->transform()->Position()) {
    returnsGlobalPosition = true;
    reachedEnd = targets.empty();
}

void BattleSimulationMotion::UpdateBaseMotion() {
    constexpr float smoothTime = 0.1f;
    newPosition = Moved().Position();
    Ref battleArea = BattleArea::Instance();
    if (targets.empty() || !battleArea) return;
    // The next target's time decides, not that of the current one. With times 0, 3 and 5 the first
    // target is flown to until the timer reaches 3. The last one is kept, so front() stays valid
    // below.
    if (targets.size() > 1 && timer >= targets[1].z) targets.pop_front();
    timer += DeltaTime();
    const engine::Bounds& bounds = battleArea->battleAreaBounds;
    // Half of the area's size leads from the middle to its edge: in an area 20 wide, an x of 0.5
    // is 10 units to the right of the origin used.
    const Vec2 goal = Vec2(targets.front()) * Vec2(bounds.Size()) + (isRelative ? relativeStart : Vec2(bounds.center));
    newPosition = Vec3(engine::SmoothDamp(Vec2(newPosition), goal, currentSpeed, smoothTime, Speed(), DeltaTime()), 0);
}

// ---- spirals

SpiralMotion::SpiralMotion(IHasMotion* movingObject, FACING facing, SceneObject* center, const Spiral& spiral)
    : BasicFlightMotion(movingObject, facing, 90), center(center), spiral(spiral) {
    returnsGlobalPosition = true;
    if (Ref wingmen = WingmanManager::Instance()) playerTarget = wingmen->GetRandomTarget(nullptr);
    Reset();
}

// Also called by the constructor. Each start takes a new random angle, so units on the same spiral
// do not all begin at the same place.
void SpiralMotion::Reset() {
    radiusChangeTimer = 0;
    radiusLerpingToEnd = true;
    radiusCurrent = radiusFrom = spiral.radiusStart;
    radiusTo = spiral.radiusEnd;
    currentAngle = float(engine::Random::Play().Int(0, 360));
}

void SpiralMotion::UpdateBaseMotion() {
    newPosition = Moved().Position();
    if (!center) return;
    // Compares the radius of the last frame, so the end is noticed one update after it is reached.
    // If both radii are equal and the spiral does not oscillate, endAfterRadiusReached ends it on
    // the first update.
    if (VaskMath::Approximately(radiusCurrent, radiusTo)) {
        if (spiral.isOscillating) {
            radiusLerpingToEnd = !radiusLerpingToEnd;
            // Swaps the direction: a spiral from 2 to 5 now runs from 5 to 2, with the timer back
            // at 0 for another full duration.
            radiusFrom = radiusCurrent;
            radiusTo = radiusLerpingToEnd ? spiral.radiusEnd : spiral.radiusStart;
            radiusChangeTimer = 0;
        } else if (spiral.endAfterRadiusReached) {
            reachedEnd = true;
        }
    }
    const float step = DeltaTime();
    radiusChangeTimer += step;
    // A duration of 0 would divide by zero; progress 1 takes the radius to its goal in one step
    // instead.
    const float progress = spiral.radiusChangeDuration > 0 ? radiusChangeTimer / spiral.radiusChangeDuration : 1;
    radiusCurrent = engine::Lerp(radiusFrom, radiusTo, progress);
    // The speed modifier changes only how fast the unit goes round, not how fast the radius
    // changes.
    currentAngle += step * spiral.angleVelocity * movingObject->motionHandler->speedModifier * (spiral.clockwise ? -1.0f : 1.0f);
    newPosition = center->Position() + Vec3(radiusCurrent * Direction(currentAngle), 0);
}

// Aims from newPosition, so UpdateBaseMotion has to run first in a frame. The target holder was
// chosen once in the constructor, but whom it holds is read anew here; without anyone the unit
// keeps its angle.
float SpiralMotion::GetRotation() {
    constexpr float fastest = 620;              // degrees a second
    if (facing != FACING::PLAYER) return BasicFlightMotion::GetRotation();
    const float now = Moved().Angles().z;
    const Ref<IHasHealthHandler> target = playerTarget ? playerTarget->target : nullptr;
    if (!target) return now;
    return engine::MoveTowardsAngle(now, HeadingTo(target->transform()->Position() - newPosition), fastest * DeltaTime());
}

// ---- whirls

SpinningMotion::SpinningMotion(IHasMotion* movingObject, SceneObject* rotationAnchor, float effectRadius)
    : BasicFlightMotion(movingObject, FACING::PATH, 90), rotationAnchor(rotationAnchor), effectRadius(effectRadius) {}

void SpinningMotion::UpdateBaseMotion() {
    constexpr float around = 5, inwards = 0.5f;
    newPosition = Moved().LocalPosition();
    if (!rotationAnchor || effectRadius <= 0) return;
    // Measured in radii, so the pull weakens towards the middle: at the edge the unit moves 5
    // units a second around and 0.5 inwards, halfway in 2.5 and 0.25.
    const Vec2 way = Vec2(rotationAnchor->Position() - Moved().Position()) / effectRadius;
    suckInVector = way * inwards;
    newPosition = Vec3(Vec2(newPosition) + (Vec2(way.y, -way.x) * around + suckInVector) * DeltaTime(), 0);
}

float SpinningMotion::GetRotation() {
    constexpr float spinning = 480;             // degrees a second
    // The squared length of the pull sets the spin: at the edge 0.5 * 0.5 * 480 = 120 degrees a
    // second, halfway in 30.
    return Moved().LocalAngles().z + VaskMath::SqrMagnitude(suckInVector) * spinning * DeltaTime();
}

void SpinningMotion::CleanUp() {
    if (!movingObject) return;
    MotionHandler& handler = *movingObject->motionHandler;
    // The whirl has to go before the flight home takes over. Only an aircraft that still has a row
    // and is not dead or gone gets that flight; other units just lose the whirl.
    handler.UnregisterSpecificMotion(this);
    auto* aircraft = dynamic_cast<Aircraft*>(movingObject.Get());
    if (aircraft && aircraft->subFormation && !aircraft->alreadyDeadOrGone)
        handler.ImmediateBehaviourChange(std::make_shared<ReturnToFormationMotion>(aircraft, aircraft->subFormation.Get(),
                                                                                   aircraft->subFormationPosIndex));
}

// ---- ghosts

GhostMotion::GhostMotion(Aircraft* ghostAircraft, FormationTarget* formationTarget, float straightDuration, float followDuration,
                         float rotationSpeed)
    : ghostAircraft(ghostAircraft), formationTarget(formationTarget), straightDuration(straightDuration),
      followDuration(followDuration), rotationSpeed(rotationSpeed) {
    returnsGlobalPosition = true;
    Reset();
}

void GhostMotion::Reset() {
    movementTimer = 0;
    newPosition = ghostAircraft->object->Position();
    ghostAircraft->colliderHandler->DisableAllColliders(false);
    // Phases with no duration are skipped, so with both at 0 the ghost flies out at once.
    movementState = straightDuration > 0 ? MovementState::STRAIGHT : followDuration > 0 ? MovementState::FOLLOWING : MovementState::FLY_OUT;
}

// Also false when the target is gone, which makes the ghost give up the hunt.
bool GhostMotion::SharesAltitude() const {
    return formationTarget && formationTarget->target && formationTarget->target->altitude == ghostAircraft->altitude;
}

void GhostMotion::UpdateBaseMotion() {
    const SceneObject& ghost = *ghostAircraft->object;
    const float step = ghostAircraft->timeRef->deltaTime;
    // The ghost moves where its nose points, so it is GetRotation that bends its path. Outside the
    // hunt the angle stays, and the path is straight.
    newPosition = ghost.Position() + ghost.Up() * (ghostAircraft->motionHandler->GetSpeed() * step);
    Ref battleArea = BattleArea::Instance();
    const bool isOutside = battleArea && !battleArea->IsInsideBattleAreaExtended(ghostAircraft->motionHandler->realPosition);
    movementTimer += step;
    switch (movementState) {
        case MovementState::STRAIGHT:
            // Leaving the battle area ends this phase early. From here the ghost can be touched.
            if (movementTimer <= straightDuration && !isOutside) break;
            movementState = SharesAltitude() ? MovementState::FOLLOWING : MovementState::FLY_OUT;
            // Starts anew, so that followDuration counts from the beginning of the hunt.
            movementTimer = 0;
            ghostAircraft->colliderHandler->EnableAllColliders(false);
            break;
        case MovementState::FOLLOWING:
            if (movementTimer > followDuration || !SharesAltitude()) movementState = MovementState::FLY_OUT;
            break;
        case MovementState::FLY_OUT: reachedEnd = isOutside; break;
    }
}

float GhostMotion::GetRotation() {
    const SceneObject& ghost = *ghostAircraft->object;
    const float now = ghost.LocalAngles().z;
    if (movementState != MovementState::FOLLOWING || !formationTarget || !formationTarget->target) return now;
    // The result is a local angle, so the parent's is taken off. Under a parent at 180, a target
    // straight below has the heading -180, which becomes -360: no turn at all.
    const float parentAngle = ghost.Parent() ? ghost.Parent()->Angles().z : 0;
    const float wanted = HeadingTo(formationTarget->target->transform()->Position() - ghost.Position()) - parentAngle;
    return engine::MoveTowardsAngle(now, wanted, rotationSpeed * ghostAircraft->timeRef->deltaTime);
}

} // namespace Vask
