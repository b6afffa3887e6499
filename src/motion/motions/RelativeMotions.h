#pragma once

#include "motion/motions/BaseMotionBehaviour.h"
#include "units/Capabilities.h"

#include <algorithm>
#include <optional>

namespace Vask {

/// Lets a unit hover: it leans, drifts, grows and shrinks a little in slow waves, each unit in its own rhythm.
class RandomHoverMotion : public IRelativeMotionBehaviour {
public:
    RandomHoverMotion(IHasMotion* movingObject, float idleSpeedMod, std::optional<Vec2> tiltFactor = {},
                      std::optional<Vec2> hoverFactor = {});

    /// Multiplies the speed of each wave by this factor, give or take a little, on top of the factors of earlier calls.
    void SetRandomSpeedMod(float newSpeedMod);
    // These multiply the speed or the strength of the waves, gradually within so many seconds. The factors of several calls are
    // multiplied with each other.
    void ModifyRandomSpeedMod(float modifier, float modificationDuration);
    void ModifyIdleStrength(float modifier, float modificationDuration);

    void UpdateRelativeMotion() override;
    Vec3 GetDeltaPosition() override { return deltaPosition; }
    Vec3 GetDeltaRotation() override { return deltaRotation; }
    float GetDeltaScale() override { return deltaScale; }
    void Reset() override { deltaRotation = deltaPosition = Vec3(0); }

private:
    /// A factor that gradually changes to another value.
    struct Change {
        float current = 1, from = 0, to = 1;
        float timer = 0, duration = 0;

        void Begin(float modifier, float seconds);
        void Advance(float step);
    };

    Ref<IHasMotion> movingObject;
    Vec2 tiltFactor;
    Vec2 hoverFactor;
    float randomTiltSpeed = 3.5f;
    float randomMoveSpeed = 1;
    float randomScaleSpeed = 1.5f;
    float timer;
    float randomFactor;
    Change speed;
    Change strength;

    Vec3 deltaPosition;
    Vec3 deltaRotation;
    float deltaScale = 1;
};

/// Banks a unit: if `useRotation` is true, when it turns; otherwise, when it moves to the side.
class TiltMotion : public IRelativeMotionBehaviour {
public:
    TiltMotion(IHasMotion* movingObject, float tiltSpeedModifier, float maxTilt, bool useRotation, float tiltSpeed);

    void ModifyTiltSpeed(float factor) { tiltSpeed *= std::max(0.01f, factor); }
    void ChangeTiltingType(bool newUseRotation);

    void UpdateRelativeMotion() override;
    Vec3 GetDeltaRotation() override { return {0, -currentXMovementTilt, 0}; }
    void Reset() override;

private:
    Ref<IHasMotion> movingObject;
    float maxTiltAmplitude;             // degrees
    float tiltSpeed;
    bool useRotation;
    float currentXMovementTilt = 0;     // degrees
    float last = 0;                     // x or heading in the last frame
};

/// Makes a unit tremble.
class ShiverMotion : public IRelativeMotionBehaviour {
public:
    /// The strength is how far the unit moves away from its place at most, in units. The speed is in units a second.
    ShiverMotion(IHasMotion* movingObject, float shiverStrength, float shiverSpeed);

    void ChangeShiverStrength(float newStrength, float seconds);

    void UpdateRelativeMotion() override;
    Vec3 GetDeltaPosition() override { return deltaPosition; }

private:
    void UpdateShiverTarget();

    Ref<IHasMotion> movingObject;
    float shiverStrength;
    float newShiverStrength;
    float shiverSpeed;
    float changeTimer = 0;
    float shiverStrengthChangeTime = 0;
    Vec2 previousTarget;
    Vec2 newTarget;
    float shiverTimer = 0;
    float shiverDuration = 0;
    Vec3 deltaPosition;
};

} // namespace Vask
