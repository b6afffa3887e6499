/*
 * Moves a unit around a centre: an object on the map, a scene object or the middle of a whirl.
 * Each UpdateBaseMotion() first sets newPosition to where the unit already is, so a missing centre
 * leaves it there. The first two motions advance an angle and compute a global place on a circle
 * from it. The whirl keeps no angle: it adds a small step to the local position, and the pull it
 * works out also drives the spin in GetRotation().
 */
#include "motion/motions/CirclingMotions.h"

#include "core/VaskMath.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/ReturnToFormationMotion.h"
#include "units/aircraft/Aircraft.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"
#include "world/camera/CameraSystem.h"

#include <cmath>

namespace Vask {

// 0 degrees is to the right and angles grow counterclockwise: 90 degrees with radius 2 gives (0,
// 2, 0).
static Vec3 OnCircle(float degrees, float radius) {
    const float angle = degrees * engine::RadiansPerDegree;
    return Vec3(std::cos(angle), std::sin(angle), 0) * radius;
}

// ---- around a thing on the map

SpotCircleMotion::SpotCircleMotion(IHasMotion* movingObject, std::string mapTargetName, float radius)
    : BasicFlightMotion(movingObject, FACING::PATH, 0), mapTargetName(std::move(mapTargetName)), radius(radius) {
    returnsGlobalPosition = true;
}

// Looks the object up again in each update until it is found; from then on mapTarget keeps it.
bool SpotCircleMotion::FindMapTarget() {
    Ref game = GameController::Instance();
    if (mapTarget || mapTargetName.empty() || !game || !game->levelBackgroundManager) return bool(mapTarget);
    if (const SpecialInterestObject* thing = game->levelBackgroundManager->GetSpecificMapObject(mapTargetName)) mapTarget = thing->object;
    return bool(mapTarget);
}

Vec2 SpotCircleMotion::CenterInBattle() const { return LevelBackgroundLooper::PlaceInBattle(mapTarget->Position()); }

void SpotCircleMotion::UpdateBaseMotion() {
    constexpr float degrees = 60, margin = 5, hidden = -6666;
    newPosition = Moved().Position();
    Ref camera = CameraSystem::Instance();
    if (!camera || !FindMapTarget()) return;
    // At speed 3 and radius 6 the angle grows by 30 degrees a second. Radius 0 is left out because
    // it would divide by zero; the unit then sits on the centre.
    if (radius != 0) currentAngle += DeltaTime() * Speed() / radius * degrees;
    newPosition = Vec3(CenterInBattle(), 0) + OnCircle(currentAngle, radius);
    const engine::Bounds& view = camera->gameCameraBounds;
    // Only the height counts here, not x. The angle also advances while the unit is hidden, so it
    // comes back farther along its circle.
    const bool isVisible = newPosition.y > view.Min().y - margin && newPosition.y < view.Max().y + margin;
    newPosition.z = isVisible ? 0 : hidden;
}

// ---- around an object

SpiralMotion::SpiralMotion(IHasMotion* movingObject, FACING facing, SceneObject* center, const Spiral& spiral)
    : BasicFlightMotion(movingObject, facing, 90), spiral(spiral), center(center) {
    returnsGlobalPosition = true;
    if (Ref wingmen = WingmanManager::Instance()) playerTarget = wingmen->GetRandomPlayerTarget(nullptr);
    Reset();
}

void SpiralMotion::Reset() {
    radius = radiusFrom = spiral.radiusStart;
    radiusTo = spiral.radiusEnd;
    radiusChangeTimer = 0;
    currentAngle = float(engine::Random::Play().Int(0, 360));
}

// The check sees the radius of the previous update, so the swap or the end comes one update after
// the radius is reached. From 2 to 6 in 4 seconds, the radius is 3 after 1 second. An oscillating
// spiral never sets reachedEnd, even with endAfterRadiusReached.
void SpiralMotion::ChangeRadius() {
    if (engine::Approximately(radius, radiusTo)) {
        if (spiral.isOscillating) {
            radiusFrom = radius;
            radiusTo = radiusTo == spiral.radiusEnd ? spiral.radiusStart : spiral.radiusEnd;
            radiusChangeTimer = 0;
        } else if (spiral.endAfterRadiusReached) {
            reachedEnd = true;
        }
    }
    radiusChangeTimer += DeltaTime();
    radius = engine::Lerp(radiusFrom, radiusTo, radiusChangeTimer / spiral.radiusChangeDuration);
}

void SpiralMotion::UpdateBaseMotion() {
    newPosition = Moved().Position();
    if (!center) return;
    ChangeRadius();
    const float turn = DeltaTime() * spiral.angleVelocity * movingObject->motionHandler->speedModifier;
    currentAngle += spiral.clockwise ? -turn : turn;
    newPosition = center->Position() + OnCircle(currentAngle, radius);
}

float SpiralMotion::GetRotation() {
    constexpr float turning = 620;          // degrees a second
    if (facing != FACING::PLAYER) return BasicFlightMotion::GetRotation();
    const float heading = Moved().LocalAngles().z;
    if (!playerTarget || !playerTarget->target) return heading;
    const Vec3 way = playerTarget->target->transform()->Position() - newPosition;
    // Rotation 0 points the nose up, but atan2 counts from the right, hence the 90: a player
    // straight to the right gives -90.
    return engine::MoveTowardsAngle(heading, std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90, turning * DeltaTime());
}

// ---- into a whirl, such as a tornado

SpinningMotion::SpinningMotion(IHasMotion* movingObject, SceneObject* rotationAnchor, float effectRadius)
    : BasicFlightMotion(movingObject, FACING::PATH, 90), rotationAnchor(rotationAnchor), effectRadius(effectRadius) {}

void SpinningMotion::CleanUp() {
    // Copied first, so that nothing after the unregister call reads a member of this motion.
    IHasMotion* const whirled = movingObject.Get();
    whirled->motionHandler->UnregisterSpecificMotion(this);
    ReturnToFormationMotion::SendBack(dynamic_cast<Aircraft*>(whirled));
}

void SpinningMotion::UpdateBaseMotion() {
    constexpr float around = 5, inwards = 0.5f;
    newPosition = Moved().LocalPosition();
    if (!rotationAnchor || effectRadius <= 0) return;
    // At the edge this vector has length 1, so the unit moves 5 units a second around and 0.5
    // inwards. Both shrink to 0 towards the middle.
    const Vec2 way = Vec2(rotationAnchor->Position() - Moved().Position()) / effectRadius;
    const Vec2 suckIn = way * inwards;
    pull = VaskMath::SqrMagnitude(suckIn);
    newPosition = Vec3(Vec2(newPosition) + (Vec2(way.y, -way.x) * around + suckIn) * DeltaTime(), 0);
}

float SpinningMotion::GetRotation() {
    constexpr float spinning = 480;         // degrees a second at a `pull` of 1; at the edge of the whirl the pull is 0.25
    return Moved().LocalAngles().z + pull * spinning * DeltaTime();
}

} // namespace Vask
