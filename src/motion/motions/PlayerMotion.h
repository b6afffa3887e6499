#pragma once

#include "engine/base/Bounds.h"
#include "motion/motions/BaseMotionBehaviour.h"
#include "units/Capabilities.h"

#include <memory>

namespace Vask {

class Aircraft;
class MotionSettings;
class PlayerInput;

/// Flies an aircraft where its player steers it, and keeps it on the screen, with its wingmen when it leads them. Its nose
/// stays up. A dash takes it a fixed distance, very fast, in the direction of the current or last steering.
class PlayerMotion : public BaseMotionBehaviour {
public:
    PlayerMotion(Aircraft* aircraft, std::shared_ptr<PlayerInput> input);

    std::shared_ptr<PlayerInput> inputMethod;

    /// Pushes the aircraft in this frame, as if the player steered that way too.
    void ApplyInputModifier(Vec2 modifier);
    /// Returns the sum of all pushes, smoothed over several frames. A length of 1 is like a stick pushed all the way.
    Vec2 Push() const { return currentInputModifier; }
    // With `invert` the player steers the wrong way round.
    void HorizontalInput(bool invert) { inversion.x = invert ? -1 : 1; }
    void VerticalInput(bool invert) { inversion.y = invert ? -1 : 1; }
    bool IsInverted() const { return inversion != Vec2(1); }
    /// Starts a dash that takes so many seconds.
    void MakeDash(float duration);
    bool IsDashing() const { return dashDistance > 0; }
    /// Returns where the aircraft may be. A leader keeps room for the wingmen.
    engine::Bounds Playfield() const;

    void UpdateBaseMotion() override;
    Vec3 GetPosition() override { return newPosition; }
    float GetRotation() override { return 0; }
    void Reset() override;

private:
    float AltitudeScale() const;

    void Steer(float step);
    void ReadInput(const MotionSettings& settings);
    void Accelerate(const MotionSettings& settings, float step);
    Vec2 FreeSteering() const;
    Vec2 DashWay() const;
    void Dash(float step);
    void EndDash(int forcedDeathType);

    void MoveWithin(Vec2 way, float step);

    Ref<Aircraft> aircraft;
    Vec2 inversion{1, 1};
    Vec2 currentInput{0};                   // -1 to 1
    Vec2 lastInput{0};
    Vec2 inputModifier{0};                  // pushes since the last frame
    Vec2 currentInputModifier{0};           // the pushes, smoothed over several frames
    bool wasPushed = false;                 // true from a push until the next frame in which the player does not steer
    bool noInput = true;                    // true while only pushes move the aircraft; then it loses speed by `Deacceleration`
    float missingInputFactor = 0;           // by which the steering is multiplied in each frame without input
    float currentSpeed = 0;
    Vec3 newPosition;

    Vec2 lastWay{1, 0};                     // the last steering with a strength above 0.5
    Vec2 dashWay{0};                        // direction of the dash; its length is 1
    float dashDistance = 0;                 // units; 0 while there is no dash
    float dashDistanceCrossed = 0;
    float dashSpeed = 0;
};

} // namespace Vask
