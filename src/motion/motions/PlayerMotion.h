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
/// stays up. A dash takes it on a stretch, very fast, to where it is steered or was steered last.
class PlayerMotion : public BaseMotionBehaviour {
public:
    PlayerMotion(Aircraft* aircraft, std::shared_ptr<PlayerInput> input);

    std::shared_ptr<PlayerInput> inputMethod;

    /// Something pushes in this frame, as if the player steered there too.
    void ApplyInputModifier(Vec2 modifier);
    /// All that pushes now. A length of 1 is a stick pushed all the way.
    Vec2 Push() const { return currentInputModifier; }
    // Steering the wrong way round.
    void HorizontalInput(bool invert) { inversion.x = invert ? -1 : 1; }
    void VerticalInput(bool invert) { inversion.y = invert ? -1 : 1; }
    bool IsInverted() const { return inversion != Vec2(1); }
    /// Within so many seconds.
    void MakeDash(float duration);
    bool IsDashing() const { return dashDistance > 0; }
    /// Where the aircraft may be.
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
    Vec2 currentInputModifier{0};           // they come and go softly
    bool wasPushed = false;                 // since the player steered last
    bool noInput = true;                    // the aircraft slows down
    float missingInputFactor = 0;           // of how it was steered last
    float currentSpeed = 0;
    Vec3 newPosition;

    Vec2 lastWay{1, 0};                     // in which the player flew, and not just crept
    Vec2 dashWay{0};                        // its length is 1
    float dashDistance = 0;                 // 0 while there is none
    float dashDistanceCrossed = 0;
    float dashSpeed = 0;
};

} // namespace Vask
