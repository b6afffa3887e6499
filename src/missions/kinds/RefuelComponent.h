#pragma once

#include "audio/HeldSound.h"
#include "units/VaskModularUnit.h"

namespace Vask {

class Aircraft;
class PlayerAircraft;
class PointingArrowsController;
class ProgressBarController;

/// Hangs on an aircraft that players have to stay close to for three seconds, to refuel it or to win it over. Their progress
/// stays when they leave.
class RefuelComponent : public VaskModularUnit, public IHasColliderHandler {
public:
    bool LimitInteractionToPlayerOne = false;

    /// Adds the component to a new child of the aircraft, with arrows and a copy of the mission's bar. It does nothing until
    /// Initialize.
    static RefuelComponent* AttachTo(Aircraft& aircraft, const char* objectName, const ProgressBarController& missionBar);

    using VaskModularUnit::Initialize;
    /// Called when the aircraft comes into play. With `removeFromGameplayAfterSuccess`, it flies off once it is refuelled. With
    /// `changeAtMissionSuccess`, it can be hit like any enemy if the mission succeeds before players have won it over.
    void Initialize(bool removeFromGameplayAfterSuccess, bool changeAtMissionSuccess);

    Aircraft* Target() const { return targetUnit.Get(); }
    bool CurrentlyRefueling() const { return state == RefuelState::PROGRESS; }
    /// Whether the aircraft is in view and neither refuelled nor won over yet. Also true while a player is near it.
    bool IsWaiting() const;

    bool CanBeRammed() const override { return false; }
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void Tick() override;
    void OnDeactivated() override { progressSoundFx.StopNow(); }

private:
    enum class RefuelState : std::uint8_t { INACTIVE, PROGRESS, REFILLED, FINISHED };

    void CollectProgress();
    void Complete();
    Routine DiveDown();
    void ProgressDiveDown(float part) const;

    bool IsInView() const;
    bool IsNoLongerGameRelevant() const;
    void LeavePlay();
    void Rest();
    void RemoveArrows();
    void StopEverything();

    Ref<Aircraft> targetUnit;
    Ref<ProgressBarController> progressBar;
    Ref<PointingArrowsController> arrows;
    Ref<PlayerAircraft> interactingPlayer;      // the player of the last contact
    HeldSound progressSoundFx;
    RefuelState state = RefuelState::INACTIVE;  // PROGRESS from a contact until the next frame
    float currentRefuelTime = 0;                // seconds
    float timeTillLastCanisterThrow = 0;        // seconds of contact since a fuel canister was last thrown, or a bolt shown
    bool hasEnteredBattleArea = false;
    bool removeFromGameplayAfterSuccess = false;
    bool changeAtMissionSuccess = false;
};

} // namespace Vask
