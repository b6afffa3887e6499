/*
 * Guides a projectile along an ellipse by advancing an angle and computing the position from it.
 * Throw or Inititialize must run first, as they fix the start, the direction and the signed
 * angular speed. Move then takes one step a frame until the angle reaches its limit, after which
 * the caller flies the projectile on. UpdateRotation turns the picture separately, so it works
 * both on the ellipse and after it.
 */
#include "weapons/shots/BoomerangComponent.h"

#include "core/VaskMath.h"
#include "engine/object/SceneObject.h"
#include "weapons/shots/Projectile.h"

#include <cmath>

namespace Vask {

// A full turn from pi would end at about 9.42. Leaving at 8.9 cuts off the last 30 degrees or so,
// so the projectile passes beside its starting point.
static constexpr float ROUGHLY_THREE_PI = 8.9f;         // the angle at which the path leaves the ellipse; it enters at pi

void BoomerangComponent::Inititialize(const Launch& launch) {
    way = launch;
    const float side = way.normalOrientation ? 1 : -1;
    way.rotationSpeed *= side;
    ellipseAngle = side * engine::Pi;
    // Chosen so that the far end, half a turn away, is reached as fast as in straight flight. With
    // a speed of 8 and a half length of 4, it is 8 units away and takes 1 second, at pi radians a
    // second. A length of 0 gives speed 0, which makes Move report the end at once.
    ellipticSpeed = way.trajectory.y > 0 ? way.flyingSpeed * ellipseAngle / (2 * way.trajectory.y) : 0;
}

// Reads the shot's position, direction and speed as they are now, so these must be set before. A
// shot without a shooter turns right, and one exactly in the middle of its shooter turns left.
void BoomerangComponent::Throw(const Projectile& shot, Vec2 trajectory, RotationType rotation, float rotationSpeed) {
    const Vec3 position = shot.object->Position();
    Inititialize({.trajectory = trajectory,
                  .position = Vec2(position),
                  .lookDirection = Vec2(shot.movementDirection),
                  .flyingSpeed = shot.flyingSpeed,
                  .rotation = rotation,
                  .rotationSpeed = rotationSpeed,
                  .normalOrientation = !shot.shooter || shot.shooter->transform()->ToLocal(position).x > 0});
}

// At pi both terms are 0, which gives the starting point. At 2 pi the point is twice
// `trajectory.y` ahead, the far end. At 1.5 pi it is out to the right by `trajectory.x`, and at
// -1.5 pi to the left, so the sign of the angle picks the side.
Vec2 BoomerangComponent::PointAt(float angle) const {
    const Vec2 right(way.lookDirection.y, -way.lookDirection.x);
    return way.position + way.lookDirection * (way.trajectory.y * (1 + std::cos(angle))) +
           right * (way.trajectory.x * std::sin(angle - engine::Pi));
}

bool BoomerangComponent::Move(SceneObject& projectile, float deltaTime, Vec3& movementDirection, float& flyingSpeed) {
    if (ellipticSpeed == 0 || std::abs(ellipseAngle) >= ROUGHLY_THREE_PI) return true;
    // Without time there is no step, and so no direction, and the division by `deltaTime` below
    // would fail.
    if (deltaTime <= 0) return false;
    // Computes the last frame's position from its angle. In slow motion the steps are so small that the position which the object
    // has stored is too coarse to tell the direction.
    const Vec2 before = PointAt(ellipseAngle);
    ellipseAngle += ellipticSpeed * deltaTime;
    const Vec3 position(PointAt(ellipseAngle), 0), step = position - Vec3(before, 0);
    projectile.SetPosition(position);
    movementDirection = VaskMath::Normalize(step);
    // The step that reaches the limit sets the speed for the straight flight, a tenth above its
    // own: 0.2 units in 0.02 seconds give 11 units a second. Only the next call returns true.
    if (std::abs(ellipseAngle) >= ROUGHLY_THREE_PI) flyingSpeed = glm::length(step) * 1.1f / deltaTime;
    return false;
}

// FIXED leaves the angle alone. ROTATE adds to it, in the sense that Inititialize chose by side,
// and PATH replaces it with the angle between straight up and the movement.
void BoomerangComponent::UpdateRotation(SceneObject& projectile, float deltaTime, Vec3 movementDirection) const {
    Vec3 angles = projectile.LocalAngles();
    if (way.rotation == RotationType::ROTATE) angles.z += way.rotationSpeed * deltaTime;
    if (way.rotation == RotationType::PATH) angles.z = engine::SignedAngle({0, 1}, Vec2(movementDirection));
    projectile.SetLocalAngles(angles);
}

} // namespace Vask
