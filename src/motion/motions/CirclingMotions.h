#pragma once

#include "core/types/ComponentTypes.h"
#include "motion/motions/BasicFlightMotion.h"

#include <string>

namespace Vask {

class Aircraft;
class FormationTarget;

/// Circles an object on the map, for ever. The map repeats: when it begins again, the object's place jumps, and the unit's with
/// it. So that nobody sees this, the unit is hidden while it is outside the view.
class SpotCircleMotion : public BasicFlightMotion {
public:
    /// The unit waits until the map has an object of this name.
    SpotCircleMotion(IHasMotion* movingObject, std::string mapTargetName, float radius);

    float currentAngle = 0;                 // degrees

    void UpdateBaseMotion() override;
    float GetRotation() override { return currentAngle; }

private:
    bool FindMapTarget();
    Vec2 CenterInBattle() const;

    std::string mapTargetName;
    Ref<SceneObject> mapTarget;
    float radius;
};

/// Circles an object, closer and closer or farther and farther away.
class SpiralMotion : public BasicFlightMotion {
public:
    struct Spiral {
        float radiusStart = 0;
        float radiusEnd = 0;
        float radiusChangeDuration = 1;     // seconds
        bool isOscillating = false;         // back and forth between the two radii, without an end
        bool endAfterRadiusReached = false;
        float angleVelocity = 0;            // degrees a second
        bool clockwise = false;
    };

    /// With PLAYER facing the nose turns towards a player.
    SpiralMotion(IHasMotion* movingObject, FACING facing, SceneObject* center, const Spiral& spiral);

    void UpdateBaseMotion() override;
    float GetRotation() override;
    void Reset() override;

private:
    void ChangeRadius();

    Spiral spiral;
    Ref<SceneObject> center;
    Ref<FormationTarget> playerTarget;
    float currentAngle = 0;                 // degrees
    float radius = 0;
    float radiusFrom = 0;
    float radiusTo = 0;
    float radiusChangeTimer = 0;
};

/// Pulls a unit into a whirl, such as a tornado.
class SpinningMotion : public BasicFlightMotion {
public:
    SpinningMotion(IHasMotion* movingObject, SceneObject* rotationAnchor, float effectRadius);

    /// Ends the motion, and sends the aircraft back to its formation.
    void CleanUp();

    void UpdateBaseMotion() override;
    float GetRotation() override;

private:
    Ref<SceneObject> rotationAnchor;
    float effectRadius;
    float pull = 0;                         // factor on the unit's spin: 0 in the middle of the whirl, 0.25 at its edge
};

} // namespace Vask
