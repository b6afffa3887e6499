/*
 * Carries one player's bomb through a cycle of hovering, falling and waiting, which Tick advances
 * by one step a frame. StartDrop reports contacts and moves INACTIVE to HOVERING; BombingProgress
 * then fills the bar and, once it is full, ProgressCompletedCheck sets BOMB_EJECT. Eject starts
 * the fall in the next Tick, Fall moves the bomb, and Land hits the target and returns to INACTIVE
 * through PutAway. InitializeBomb must run before the first Tick. bombTimer serves two purposes:
 * it measures the fall in BOMB_DROP and the wait for the next bomb in INACTIVE.
 */
#include "missions/mapobjects/DroppedBomb.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/constants/Missions.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/MissionManager.h"
#include "missions/kinds/MapMission.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

using namespace GameConstants::Missions;

FIELDS(DroppedBomb, Component, bombTransform, gfxTransform)

DroppedBomb* DroppedBomb::MakeFor(PlayerAircraft* player, std::string_view templatePath, float hoverTime, bool parentToTarget) {
    const MissionManager& missions = *MissionManager::OfLevel();
    auto* bomb = engine::Instantiate(ResourceUtil::LoadResourcePrefab(templatePath))->Get<DroppedBomb>();
    bomb->InitializeBomb(player, MapMission::MakeProgressBar(missions.missionIconBomb, missions.progressBarRed), hoverTime, parentToTarget);
    return bomb;
}

void DroppedBomb::InitializeBomb(PlayerAircraft* playerReference, ProgressBarController* progressBar, float hoverTime, bool parentToTarget) {
    playerAircraft = playerReference;
    bombProgressController = progressBar;
    finishedProgressValue = hoverTime;
    _parentToTarget = parentToTarget;
    VaskUtil::SetParentReset(object, BattleArea::Instance()->MissionRelated.Get());
    progressBar->anchorComponent->anchor = object;
    progressBar->anchorComponent->backgroundObject = false;
    progressBar->anchorComponent->offset = {0, 0.4f, 0};
    bombState = BOMBING_STATE::INACTIVE;
    // StartDrop asks for more than BOMBING_RESET_TIME, so the first Tick with any time in it makes
    // the first bomb ready, without the wait that follows later bombs.
    bombTimer = BOMBING_RESET_TIME;
    ResetProgressBar();
    defaultRotation = gfxTransform->LocalAngles();
    bombTransform->SetActive(false);
}

// Hovering, falling and waiting all run on the player's own clock, so they keep pace with the
// aircraft if its time runs slower or faster.
float DroppedBomb::DeltaTime() const { return playerAircraft->timeRef->deltaTime; }

void DroppedBomb::Tick() {
    using enum BOMBING_STATE;
    // Waits while the game is paused. No contacts are reported then, so the bar would empty as if the player had left the target.
    if (!playerAircraft || VaskTime::isPaused) return;
    // A bomb that is still falling when the mission ends is put away without a hit.
    if (const Mission* mission = Mission::Current(); mission && mission->IsOver()) return Retire();

    // If the target has become null during the fall, the last branch calls Land early, which then
    // only puts the bomb away.
    if (bombState == INACTIVE) bombTimer += DeltaTime();
    else if (bombState == HOVERING) BombingProgress();
    else if (bombState == BOMB_EJECT) Eject();
    else if (currentHitBombingTarget && bombTimer < BOMB_DROP_DURATION) Fall(*currentHitBombingTarget->objectForInteraction());
    else Land();
    // The flag is cleared in each Tick that gets here, so one frame without a call of StartDrop is
    // enough to lose the whole progress.
    if (!std::exchange(isColliding, false)) ResetProgressBar();
}

// The bar is reset before it is destroyed. Once the component is disabled, StartDrop turns down
// further contacts.
void DroppedBomb::Retire() {
    ResetProgressBar();
    if (bombProgressController) bombProgressController->DestroyMe();
    sfxBombDrop.StopNow();
    PutAway();
    SetEnabled(false);
}

// ---- hovering until the bomb falls

void DroppedBomb::StartDrop(IBombingTarget* bombingTarget) {
    // This is set even if the contact is turned down below. While the mission is not active, for
    // example, the state stays HOVERING, and only this flag keeps the progress from being reset.
    isColliding = true;
    // If the player touches two targets in one frame, the first one reported is kept, because the
    // second finds the state HOVERING.
    if (!IsEnabled() || bombState != BOMBING_STATE::INACTIVE || bombTimer <= BOMBING_RESET_TIME) return;
    bombState = BOMBING_STATE::HOVERING;
    currentBombingTarget = bombingTarget;
    if (bombProgressController) {
        bombProgressController->anchorComponent->anchor = playerAircraft->object;
        bombProgressController->Show(true, false);
    }
    if (!sfxProgress.IsPlaying()) sfxProgress = Sounds::Play(SoundFxLabel::ParachuteLoading, {.source = playerAircraft->object});
}

// Adds the time of one frame to the progress, and sets the state to INACTIVE. While the player hovers over a target, StartDrop
// sets it back to HOVERING in every frame, so the progress goes on.
void DroppedBomb::BombingProgress() {
    if (!Mission::Current() || !Mission::Current()->IsActive()) return;
    // The limit makes the sum end exactly on the goal. With a goal of 2 seconds, 1.99 + 0.02 gives
    // 2 and not 2.01, so the comparison in ProgressCompletedCheck succeeds.
    bombProgress = std::min(bombProgress + DeltaTime(), finishedProgressValue);
    // A hover time of 0 would divide by zero here. The bar is then left alone, and the bomb falls
    // after the first frame of hovering.
    if (bombProgressController && finishedProgressValue > 0) bombProgressController->SetProgress(bombProgress / finishedProgressValue);
    // This must come before the check, which may replace the state with BOMB_EJECT.
    bombState = BOMBING_STATE::INACTIVE;
    ProgressCompletedCheck();
}

void DroppedBomb::ResetProgressBar() {
    bombProgress = 0;
    sfxProgress.StopNow();
    if (!bombProgressController) return;
    bombProgressController->SetProgress(0);
    bombProgressController->Show(false, true);
}

void DroppedBomb::ProgressCompletedCheck() {
    if (!currentBombingTarget || !engine::Approximately(bombProgress, finishedProgressValue)) return;
    bombState = BOMBING_STATE::BOMB_EJECT;
    currentHitBombingTarget = currentBombingTarget;
    if (_parentToTarget) object->SetParent(currentHitBombingTarget->objectForInteraction(), engine::KeepWorld);
    ejectPosition = playerAircraft->object->Position();
    bombTransform->SetActive(true);
    bombTransform->SetPosition(ejectPosition);
    sfxBombDrop = Sounds::Play(SoundFxLabel::ParachuteSuccessBomb, {.source = bombTransform});
}

// ---- the bomb's fall

void DroppedBomb::Eject() {
    ResetProgressBar();
    bombState = BOMBING_STATE::BOMB_DROP;
    bombTimer = 0;
    bombTransform->SetPosition(ejectPosition);
}

void DroppedBomb::Fall(const SceneObject& target) {
    constexpr float lastPitch = 35;         // degrees
    bombTimer += DeltaTime();
    // Tick calls Fall until bombTimer has reached the full duration, so the last call gives
    // exactly 1 and the bomb ends on targetPosition. Land follows one Tick later.
    const float part = std::min(bombTimer / BOMB_DROP_DURATION, 1.0f);
    // For a bomb ejected at x = 3 over a target at x = 5, y = 1, the fall ends at (3, 1, 0), or at
    // the target's own position with _parentToTarget.
    const Vec3 targetPosition = _parentToTarget ? target.Position() : Vec3(ejectPosition.x, target.Position().y, 0);
    bombTransform->SetPosition(glm::mix(ejectPosition, targetPosition, part));
    bombTransform->SetLocalScale(engine::Lerp(1.0f, DROP_FINAL_SIZE, part));
    gfxTransform->SetLocalAngles({part * lastPitch, defaultRotation.y, defaultRotation.z});
}

void DroppedBomb::Land() {
    sfxBombDrop.End(bombTransform.Get());
    if (IBombingTarget* target = currentHitBombingTarget.Get()) {
        target->Hit(currentHitValue);
        // Explode still reads both of the target's objects, so an implementation of Hit must leave
        // them in place.
        Explode(*target);
    }
    PutAway();
}

void DroppedBomb::Explode(const IBombingTarget& target) const {
    SceneObject* place = target.objectForExplosion();
    const EffectPoolItemRef effect = EffectsPool::Instance()->Get(FXPoolDict::GroundExplosionConcreteBig, place, true);
    if (!effect) return;
    // The explosion keeps the bomb's sideways distance from the target: a bomb at x = 3 and a
    // target at x = 5 give -2. For a target on the map this is converted, since the map has its
    // own camera; a ratio of 1.5 would make it -3.
    float sideways = bombTransform->Position().x - target.objectForInteraction()->Position().x;
    if (target.IsGroundUnit()) sideways *= CameraSystem::Instance()->BackgroundCamToGameplayCamRatio();
    // The effect is pooled, and may still have the layer of its last use.
    LayerManager::SetSortingLayer(effect->baseRenderer, target.IsGroundUnit() ? SortingLayers::MAP : SortingLayers::BATTLEAREA_TOP, RelativeSorting::TOP);
    effect->effectObject->SetLayerOfAll(place->Layer());
    effect->effectObject->SetPosition(place->Position() + Vec3(sideways, 0, 0));
}

void DroppedBomb::PutAway() {
    bombState = BOMBING_STATE::INACTIVE;
    // The wait for the next bomb starts here.
    bombTimer = 0;
    sfxBombDrop = nullptr;
    bombTransform->SetActive(false);
    bombTransform->SetLocalScale(1);
    gfxTransform->SetLocalAngles(defaultRotation);
    // The bomb must not go on moving with the target that it has hit.
    if (_parentToTarget) object->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
}

} // namespace Vask
