#pragma once

#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// A sensor around a unit. When a shot comes close at its altitude, the unit may dodge: it rolls from side to side as long
/// as more shots come, but at most five times, then levels out, and cannot be hit meanwhile. A player's aircraft does not roll,
/// but cannot be hit for about half a second.
class DodgeAbility : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class DodgeState : std::uint8_t { TILTING, CHANGE, RESETING, DETECTING };

    /// Chance to dodge a shot that comes close, 0 to 1. After a failed try, the unit does not try again for a second.
    float dodgingChance = 0;
    DodgeState state = DodgeState::DETECTING;
    engine::Event<bool> ToggleEffect;           // true when a dodge begins, false when it ends

    void Intitialize(VaskModularUnit& unit, VaskTimeInformation& timeRef, float chance, bool isPlayer);

    void StartDodge();
    // DisableDoging forbids the unit to dodge until EnableDodging has been called as often. To forbid it only for a while, call
    // the unit's Hold(Freedom::DODGE) instead.
    void DisableDoging() { dodgingBlocked.Add(); }
    void EnableDodging() { dodgingBlocked.Release(); }
    engine::BlockCount dodgingBlocked;
    /// Returns false while the unit or its side is kept from dodging. A dodge that has begun then levels out.
    bool MayDodge() const;

    ColliderType GetColliderType() const override { return ColliderType::AIRCRAFT; }
    bool CanBeRammed() const override { return false; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void Tick() override;
    void OnDeactivated() override;

private:
    void ChooseNextMove();
    void Tilt(float step);
    void LevelOut(float step);
    void Detect(float step);
    void Roll(float target, float reference);
    void ShowEffect(bool show);
    /// Removes at once the tilt that a dodge has added to the unit, and the size by which the dodge has enlarged it.
    void StandUpright();

    Ref<VaskModularUnit> unit;
    engine::Block safety;                       // makes the unit untouchable during a dodge
    bool isFearless = false;                    // true for players, whose aircraft do not roll
    bool showsEffect = false;
    // Whether a shot is close. At the end of each pause in a dodge, this decides whether the unit tilts again or levels out.
    bool dangerDetected = false;
    float multipleCheckDelay = 0;               // seconds until the sensor is switched on again
    // dodgingChance when the unit last failed to dodge. If the chance rises above that, the sensor is switched on again at once.
    float missedChance = 0;

    float tiltTimer = 0;                        // seconds since the current move or pause began
    float dodgeDuration = 0;
    float maxTilt = 0;                          // degrees
    float tiltStartAngle = 0;
    float currentTilt = 0;                      // degrees that the dodge has added to the unit
    float newScalingFactor = 1;                 // factor by which the dodge has enlarged the unit
    bool firstTilt = false;
    bool dodgeLeft = false;
    int maxDodgeCounter = 0;                    // tilts of this dodge so far
};

} // namespace Vask
