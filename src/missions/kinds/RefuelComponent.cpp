/*
 * Collects the time that players spend near an aircraft and reports it to the mission when the
 * time is full. Contacts and frames work hand in hand: CollisionDetected sets the state to
 * PROGRESS, and the next Tick adds its frame time and sets it back to INACTIVE, so each frame of
 * progress needs a fresh contact. Complete moves on to REFILLED, DiveDown to FINISHED, and Tick
 * then takes the aircraft out of play when it is out of view. AttachTo has to come before
 * Initialize, which switches the component on.
 */
#include "missions/kinds/RefuelComponent.h"

#include "audio/Sounds.h"
#include "core/constants/Missions.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "hud/widgets/ProgressBarController.h"
#include "input/Player.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_TakeOver.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(RefuelComponent, VaskModularUnit)

static bool MissionNeedsContacts() {
    const Mission* mission = Mission::Current();
    return mission && mission->IsActive();
}

// ---- set-up

RefuelComponent* RefuelComponent::AttachTo(Aircraft& aircraft, const char* objectName, const ProgressBarController& missionBar) {
    auto* made = SceneObject::Make(objectName, aircraft.object)->Add<RefuelComponent>();
    // Keeps Tick from running before Initialize has supplied the altitude, the clock and the
    // sensor.
    made->SetEnabled(false);
    made->targetUnit = &aircraft;
    const auto& body = aircraft.colliderHandler->Colliders;
    // The arrows are spaced by half the radius of the aircraft's first collider, or by 0 if it has
    // none.
    made->arrows = PointingArrowsController::Make(aircraft.object, body.empty() ? 0 : body.front()->mainColliderRadius / 2, 1);
    // A copy of the bar, because every aircraft keeps its own progress.
    made->progressBar = engine::Instantiate(missionBar.object, nullptr)->Get<ProgressBarController>();
    made->progressBar->Initialize(missionBar.specificIcon->sprite, GameConstants::Missions::ICON_OFFSET, missionBar.progressBarLeft->sprite);
    return made;
}

void RefuelComponent::Initialize(bool removeAfterSuccess, bool changeAtSuccess) {
    Initialize();
    altitude = targetUnit->altitude;
    faction = FACTION::ATTACK_ALL;
    timeRef = &VaskTime::gameUITimeInfo;
    removeFromGameplayAfterSuccess = removeAfterSuccess;
    changeAtMissionSuccess = changeAtSuccess;
    // The sensor grows and shrinks with the altitude's scale, so the altitude has to be set first.
    // At a scale of 0.5 players must come twice as close.
    colliderHandler->InitializeSimpleCollider(ColliderType::SENSOR_PLAYER, altitude->scaleFactor * GameConstants::Missions::SENSOR_RADIUS, this, nullptr);
    if (progressBar) {
        progressBar->anchorComponent->anchor = object;
        progressBar->anchorComponent->offset = {0, 0.4f, 0};
    }
    targetUnit->onDeath.Add(this, &RefuelComponent::StopEverything);
    SetGotActivated(true);
    SetEnabled(true);
}

// ---- every frame

void RefuelComponent::Tick() {
    if (VaskTime::isPaused) return;
    // Stays true once the aircraft has been seen during gameplay, and tells one that has left from
    // one that is still on its way in.
    if (!hasEnteredBattleArea && GameController::Instance()->currentGameState() == GameState::GAMEPLAY)
        targetUnit->enteredBattleArea = hasEnteredBattleArea = IsInView();
    if (!MissionNeedsContacts() && hasEnteredBattleArea) {
        Rest();
        RemoveArrows();
    }
    // INACTIVE here means that there was no contact since the last Tick, so the bar and the sound
    // go. The collected time is kept.
    if (state == RefuelState::INACTIVE) Rest();
    else if (state == RefuelState::PROGRESS) CollectProgress();

    // A refilled aircraft is left alone, either because DiveDown is still flying it off or because
    // it stays in play.
    if (state == RefuelState::REFILLED) return;
    if (IsNoLongerGameRelevant() && !IsInView()) return LeavePlay();
    // The mission was won without this aircraft. Clearing its abort rules lets it be hit from now
    // on, and the component has nothing left to do.
    if (const Mission* mission = Mission::Current(); changeAtMissionSuccess && mission && mission->state == MissionState::Succeeded) {
        targetUnit->collisionAbortRules.clear();
        SetEnabled(false);
    }
}

bool RefuelComponent::IsInView() const { return CameraSystem::Instance()->gameCameraBounds.Contains2D(object->Position()); }

bool RefuelComponent::IsWaiting() const {
    // The comparison relies on the order of RefuelState: the states up to PROGRESS are those in
    // which time can still be collected.
    return IsOn() && state <= RefuelState::PROGRESS && !targetUnit->alreadyDeadOrGone && MissionNeedsContacts() && IsInView();
}

bool RefuelComponent::IsNoLongerGameRelevant() const {
    if (state == RefuelState::FINISHED || !MissionNeedsContacts()) return true;
    // An aircraft that has not been in view yet stays relevant while the mission is active;
    // otherwise those that start outside would be removed before they arrive.
    return hasEnteredBattleArea && !IsInView() && !BattleArea::Instance()->IsInsideBattleAreaExtended(object->Position());
}

void RefuelComponent::LeavePlay() {
    state = RefuelState::FINISHED;
    colliderHandler->DisableAllColliders(false);
    SetEnabled(false);
    targetUnit->motionHandler->UnregisterCurrentBaseMotion();
    if (!targetUnit->alreadyDeadOrGone) targetUnit->BackToPool(false);
}

void RefuelComponent::Rest() {
    if (progressBar) progressBar->Show(false, true);
    progressSoundFx.StopNow();
}

void RefuelComponent::RemoveArrows() {
    // Empties the field before destroying the arrows, so that further calls do nothing. Tick calls
    // this in every frame after the mission has ended.
    if (const Ref<PointingArrowsController> shown = std::exchange(arrows, nullptr)) shown->DestroyMe();
}

// Runs when the aircraft dies. The state is left as it is, because CollisionDetected and
// CollectProgress check for a dead aircraft themselves.
void RefuelComponent::StopEverything() {
    StopAll();
    progressSoundFx.StopNow();
    RemoveArrows();
    colliderHandler->DisableAllColliders(false);
    if (progressBar) progressBar->DestroyMe();
}

// ---- a player is near

void RefuelComponent::CollisionDetected(Collider&, Collider& otherCollider) {
    if (targetUnit->IsDead || state > RefuelState::PROGRESS || !MissionNeedsContacts()) return;
    const Ref player = otherCollider.colliderHandler->colliderObject.As<PlayerAircraft>();
    if (!player || (LimitInteractionToPlayerOne && player->player->multiPlayerID != 1)) return;
    // With several players near, the last contact wins. They don't fill the bar faster, since the
    // state only notes that someone is there.
    interactingPlayer = player;
    auto* takeOver = Mission::Current<Mission_TakeOver>();
    // The bar and the sound are started by the first contact of a frame. Further contacts skip
    // this but still signal the mission, so each player gets a string of light.
    if (state == RefuelState::INACTIVE) {
        state = RefuelState::PROGRESS;
        progressBar->Show(true, false);
        if (!progressSoundFx.IsPlaying())
            progressSoundFx = Sounds::Play(takeOver ? SoundFxLabel::Mission_TakeOver_Loading : SoundFxLabel::ParachuteLoading, {.source = player->object});
    }
    if (takeOver) takeOver->SignalCollisionDetected(object, player->object);
}

void RefuelComponent::CollectProgress() {
    using namespace GameConstants::Missions;
    constexpr float nearly = 0.001f;
    if (targetUnit->alreadyDeadOrGone || !MissionNeedsContacts()) return;
    timeTillLastCanisterThrow += timeRef->deltaTime;
    // Contact time adds up across interruptions here too, so leaving and coming back doesn't put
    // off the next trigger.
    if (timeTillLastCanisterThrow >= TIME_FOR_CANISTER_THROW) {
        timeTillLastCanisterThrow = 0;
        MissionManager::OfLevel()->OnSpecialTrigger(object, interactingPlayer.Get());
    }
    currentRefuelTime += timeRef->deltaTime;
    progressBar->SetProgress(currentRefuelTime / TOTAL_REFUEL_TIME);
    // Must come before Complete, which sets REFILLED. The other way round, the aircraft could be
    // filled again.
    state = RefuelState::INACTIVE;
    // Allows for rounding in the sum of many frame times: with a total of 3 seconds, 2.9995 is
    // enough.
    if (currentRefuelTime >= TOTAL_REFUEL_TIME - nearly) Complete();
}

void RefuelComponent::Complete() {
    state = RefuelState::REFILLED;
    progressBar->DestroyMe();
    colliderHandler->DisableAllColliders(false);
    RemoveArrows();
    progressSoundFx.StopNow();
    MissionManager::OfLevel()->OnRefuelPlaneFueled(targetUnit.Get());
    // An aircraft that stays in play ends here. One that flies off loses its colliders and becomes
    // immortal, so that nothing interrupts its dive.
    if (!removeFromGameplayAfterSuccess) return;
    targetUnit->colliderHandler->DisableAllColliders(false);
    targetUnit->healthHandler->SetImmortal(true);
    LayerManager::Move(targetUnit.Get(), RelativeSorting::TOP, true);
    Sounds::Play(SoundFxLabel::RefuelSuccess, {.source = targetUnit->object});
    Start(DiveDown());
}

// ---- the refuelled aircraft flies off: it gets larger, and is soon drawn on top of the players

Routine RefuelComponent::DiveDown() {
    constexpr float leastSpeed = 8, passesPlayers = 0.25f;
    const float startSpeed = targetUnit->motionHandler->baseSpeed;
    bool isOverPlayers = false;
    for (Tween dive(*timeRef, GameConstants::Missions::DIVE_TIME); dive; co_await dive.Next()) {
        ProgressDiveDown(dive.Part());
        // Speeds up slow aircraft and leaves fast ones as they are: a speed of 5 rises to 8, while
        // 12 stays 12.
        targetUnit->motionHandler->baseSpeed = engine::Lerp(startSpeed, std::max(startSpeed, leastSpeed), dive.Part());
        // Changes the drawing order once, in the first frame after a quarter of the dive.
        if (dive.Part() > passesPlayers && !std::exchange(isOverPlayers, true))
            LayerManager::SortRelative(targetUnit.Get(), WingmanManager::Instance()->leader.Get(), RelativeHeight::OVER, RelativeHeight::STAY, false);
    }
    // From here on Tick sends the aircraft off as soon as it is out of view.
    state = RefuelState::FINISHED;
}

void RefuelComponent::ProgressDiveDown(float part) const {
    constexpr float steepest = 25;      // the largest tilt of the aircraft, in degrees
    SceneObject& body = *targetUnit->object;
    body.SetLocalScale(engine::Lerp(1, GameConstants::Missions::SCALING_FACTOR, part) * targetUnit->altitude->scaleFactor);
    const Vec3 angles = body.LocalAngles();
    // The tilt rises to its peak at half time and falls again: 0 at the start, 12.5 degrees after
    // a quarter, 25 at one half and 0 at the end.
    body.SetLocalAngles({-steepest * (1 - std::abs(2 * part - 1)), angles.y, angles.z});
}

} // namespace Vask
