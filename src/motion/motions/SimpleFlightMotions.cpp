/*
 * Works out, frame by frame, where units go that fly straight on, drift with the map, head for a
 * spot or follow an object. Each update leaves its result in newPosition; straight flight
 * calculates it in local coordinates, the others globally. The last two classes also work out
 * their own rotation, which they keep in newRotation, so that a turn can go on from the angle of
 * the frame before.
 */
#include "motion/motions/SimpleFlightMotions.h"

#include "core/VaskMath.h"
#include "database/levels/LevelData.h"
#include "database/levels/SpawnUnitData.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <cmath>

namespace Vask {

// ---- straight on

StraightMotion::StraightMotion(IHasMotion* movingObject, Vec2 direction, FACING facing)
    : BasicFlightMotion(movingObject, facing, std::atan2(direction.y, direction.x) * engine::DegreesPerRadian),
      movementDirection(VaskMath::Normalize(direction), 0) {}

void StraightMotion::UpdateBaseMotion() {
    const Vec3 position = Moved().Position();
    Ref battleArea = BattleArea::Instance();
    Ref camera = CameraSystem::Instance();
    const bool isInside = battleArea && battleArea->IsInsideBattleArea(position);
    enteredBattleArea |= isInside;
    // A unit may start outside the battle area, so leaving counts only after it has been inside
    // once. While the camera still sees the unit, it flies on.
    if (enteredBattleArea && !isInside && !BlockMotionEndCheck && !(camera && camera->IsInsideGameCamera(position))) reachedEnd = true;
    newPosition = Moved().LocalPosition() + movementDirection * (Speed() * DeltaTime());
}

// ---- with the map

DriftMotion::DriftMotion(IHasMotion* movingObject, FACING facing, float facingAngle)
    : BasicFlightMotion(movingObject, facing, facingAngle) {
    reachedEnd = true;
    returnsGlobalPosition = true;
    // The factor is stored in the unit's handler, and each update reads it from there, so a later
    // change to it takes effect at once.
    movingObject->motionHandler->parallaxModifier = GetParallaxModifier();
    movingObject->motionHandler->useHover = true;
}

DriftMotion::DriftMotion(IHasMotion* movingObject, const SpawnUnitData& spawnUnitData)
    : DriftMotion(movingObject, spawnUnitData.facing, float(spawnUnitData.facingAngle)) {}

float DriftMotion::GetParallaxModifier() const {
    Ref game = GameController::Instance();
    const auto altitude = ALTITUDE::GetEnumFromAltitude(movingObject->altitude);
    return game && game->currentLevelData ? game->currentLevelData->GetParallaxModifier(altitude) : 1;
}

void DriftMotion::UpdateBaseMotion() {
    Ref camera = CameraSystem::Instance();
    const MotionHandler& handler = *movingObject->motionHandler;
    // Without a camera, the unit stands still. With a scroll speed of 2 and modifiers of 1 and
    // 0.5, it sinks 1 unit a second.
    const float speed = camera ? camera->GetLevelScrollSpeed() * handler.speedModifier * handler.parallaxModifier : 0;
    newPosition = Moved().Position() - Vec3(0, DeltaTime() * speed, 0);
}

// ---- to a spot

MoveToSpotMotion::MoveToSpotMotion(IHasMotion* movingObject, SceneObject* target, RotationType rotationType, float rotationSpeed,
                                   float angle)
    : BasicFlightMotion(movingObject, FACING::ANGLE, angle), rotationType(rotationType), rotationSpeed(rotationSpeed) {
    motionTarget = target;
    returnsGlobalPosition = true;
}

void MoveToSpotMotion::ChangeRotationType(RotationType newRotationType, float newAngle) {
    rotationType = newRotationType;
    if (rotationType == RotationType::FIXED) angle = newAngle;
}

void MoveToSpotMotion::ChangeRotationTarget(SceneObject* newRotationTarget) {
    rotationType = RotationType::TARGETING;
    rotationTarget = newRotationTarget;
}

void MoveToSpotMotion::UpdateBaseMotion() {
    constexpr float slowDownDistance = 1, minSpeed = 0.5f;
    const Vec3 position = movingObject->motionHandler->realPosition;
    newPosition = position;
    if (!motionTarget) return;
    const Vec3 target = motionTarget->Position();
    const float speed = Speed(), step = DeltaTime();
    // The gain is the square of the speed, so full speed takes 1/speed seconds from rest: at speed
    // 4, it grows by 16 a second and is there after 0.25 seconds.
    currentMovementSpeed = VaskMath::MoveTowards(currentMovementSpeed, speed, speed * speed * step);
    const float distance = VaskMath::DistanceTo2D(position, target);
    // On the last unit of the way, the speed is at most the distance left, but at least 0.5, or
    // the unit would creep ever more slowly. At distance 0.8 it flies at 0.8 or less, at 0.2 with
    // 0.5.
    if (distance <= slowDownDistance) currentMovementSpeed = std::max(std::min(currentMovementSpeed, distance), minSpeed);
    newPosition = VaskMath::MoveTowards(position, target, step * currentMovementSpeed);
}

float MoveToSpotMotion::GetRotation() {
    switch (rotationType) {
        // The angle counts from the x axis, but a rotation of 0 points up, so an angle of 90
        // becomes 0.
        case RotationType::FIXED: return newRotation = angle - 90;
        // Builds on the stored rotation. The other cases store theirs, too, so a change to
        // ROTATING causes no jump.
        case RotationType::ROTATING: return newRotation += rotationSpeed * DeltaTime();
        case RotationType::TARGETING: return newRotation = RotateTowardsRotationTarget();
        // Needs the newPosition of this frame, so UpdateBaseMotion has to run first.
        case RotationType::PATH: return newRotation = RotationTowardsTarget(newPosition);
        case RotationType::IDENTITY: break;
    }
    return newRotation;
}

float MoveToSpotMotion::RotateTowardsRotationTarget() const {
    const float heading = Moved().Angles().z;
    if (!rotationTarget) return heading;
    const float wanted = engine::SignedAngle(Moved().Up(), rotationTarget->Position() - Moved().Position());
    // Turns the shorter way, but no further than the speed allows: at 90 degrees a second and a
    // frame of 0.02 seconds, by 1.8 degrees at most.
    return heading + VaskMath::Clamp(wanted, -rotationSpeed * DeltaTime(), rotationSpeed * DeltaTime());
}

// ---- after an object

FollowTransform::FollowTransform(IHasMotion* follower, SceneObject* anchor)
    : BasicFlightMotion(follower, FACING::ANGLE, 90), anchor(anchor) {
    returnsGlobalPosition = true;
}

void FollowTransform::UpdateBaseMotion() {
    constexpr float smoothTime = 0.1f;
    const Vec3 position = Moved().Position();
    if (anchor) {
        // Keeps the unit's own z, so that it follows only across the plane and stays on its layer.
        const Vec3 target(Vec2(anchor->Position()), position.z);
        newPosition = engine::SmoothDamp(position, target, velocity, smoothTime, Speed(), DeltaTime());
    } else {
        // The velocity is what SmoothDamp left there in the last frame with an anchor, so the unit
        // goes on without a jerk.
        newPosition = position + velocity * DeltaTime();
    }
}

float FollowTransform::GetRotation() {
    if (facing == FACING::NONE) return newRotation;
    if (facing != FACING::ANGLE) return BasicFlightMotion::GetRotation();
    // A faster unit turns faster: at speed 5, by 10 degrees a second.
    const float turn = 2 * Speed() * DeltaTime();       // degrees
    return newRotation = engine::MoveTowardsAngle(newRotation, angle - 90, turn);
}

} // namespace Vask
