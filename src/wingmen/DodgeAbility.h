#pragma once

#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

namespace Vask {

/// A sensor around a unit. When a shot comes close at its altitude, the unit may dodge: it cannot be hit while it rolls
/// from side to side, for as long as more shots come, and then levels out. Who is fearless only levels out.
class DodgeAbility : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class DodgeState : std::uint8_t { TILTING, CHANGE, RESETING, DETECTING };

    float dodgingChance = 0;                    // 0 to 1, for each shot that it notices
    DodgeState state = DodgeState::DETECTING;
    engine::Event<bool> ToggleEffect;           // a dodge begins, or ends

    void Intitialize(VaskModularUnit& unit, VaskTimeInformation& timeRef, float chance, bool isPlayer);

    void StartDodge();
    // These add a request not to dodge, or take one back. Who keeps it from dodging for a while holds DODGE instead.
    void DisableDoging() { dodgingBlocked.Add(); }
    void EnableDodging() { dodgingBlocked.Release(); }
    engine::BlockCount dodgingBlocked;
    /// Nobody holds it, and its side may. A dodge that runs comes to its end.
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
    /// What a dodge has made of it is taken back at once.
    void StandUpright();

    Ref<VaskModularUnit> unit;
    engine::Block safety;                       // nobody touches who dodges
    bool isFearless = false;                    // no evasion, only back to level flight
    bool showsEffect = false;
    bool dangerDetected = false;                // since the last move began
    float multipleCheckDelay = 0;               // seconds until it senses something again
    float missedChance = 0;                     // with which it did not dodge; a better one is worth another look

    float tiltTimer = 0;                        // seconds in this move
    float dodgeDuration = 0;
    float maxTilt = 0;                          // degrees
    float tiltStartAngle = 0;
    float currentTilt = 0;                      // what the unit has of it now
    float newScalingFactor = 1;                 // likewise
    bool firstTilt = false;
    bool dodgeLeft = false;
    int maxDodgeCounter = 0;                    // tilts of this dodge
};

} // namespace Vask
