#pragma once

#include "core/types/EngineTypes.h"
#include "engine/object/Enum.h"

namespace engine {
class SceneObject;
}

namespace Vask {

class Projectile;

/// How a boomerang turns: not at all, spinning, or to where it flies.
ENUM(RotationType, FIXED, ROTATE, PATH)

/// The flight path of a boomerang: nearly once around an ellipse, which it enters where it is fired, and then straight on.
class BoomerangComponent {
public:
    struct Launch {
        Vec2 trajectory;                // half the width and half the length of the ellipse
        Vec2 position;
        Vec2 lookDirection;             // the direction in which the ellipse extends from `position`
        float flyingSpeed = 0;
        RotationType rotation = RotationType::FIXED;
        float rotationSpeed = 360;      // degrees a second
        bool normalOrientation = true;  // the projectile turns to its own right first, otherwise to its left
    };

    void Inititialize(const Launch& launch);
    /// Begins the path where the shot is now. A shot on its shooter's right-hand side turns to its own right first, one on the
    /// left-hand side to its left.
    void Throw(const Projectile& shot, Vec2 trajectory, RotationType rotation, float rotationSpeed);
    /// Moves the projectile along the ellipse, and sets `movementDirection` to its direction. Returns true once it has flown
    /// around. The caller then moves it straight on, in this direction, and with the `flyingSpeed` that the last step has set.
    bool Move(engine::SceneObject& projectile, float deltaTime, Vec3& movementDirection, float& flyingSpeed);
    void UpdateRotation(engine::SceneObject& projectile, float deltaTime, Vec3 movementDirection) const;

private:
    Vec2 PointAt(float angle) const;

    Launch way;
    float ellipseAngle = 0;             // radians
    float ellipticSpeed = 0;            // radians a second
};

} // namespace Vask
