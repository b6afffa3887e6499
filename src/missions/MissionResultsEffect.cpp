/*
 * Shows the stamp that tells whether the mission was solved. ShowResultsEffect records a success,
 * sets icons and colours, then starts ResultsFxAnimation, which zooms in the header and then the
 * label, holds them and shrinks them away. Initialize must run first, since it stores the resting
 * scale that the animation returns to. The zooms and waits run on the game UI clock and go through
 * GiveWayToCards, so a crate's card can interrupt the view.
 */
#include "missions/MissionResultsEffect.h"

#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/labels/GradientMesh.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/Mission.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/text/Language.h"

namespace Vask {

FIELDS(MissionResultsEffect, Component, headerObject, labelObject, stampImage, resultsLabel, resultsLabelOutline, resultsLabelShadow,
       labelColorSolved, labelColorFailed, outlineColorSolved, outlineColorFailed, shadowColorSolved, shadowColorFailed, solvedGradient,
       failedGradient, missionIconImages, missionBoss, missionChase, missionRefuel, missionDefense, missionDestroy, missionCrate,
       missionCollect, missionStealth, missionSurvive, missionWar, missionTakeOver, myCanvasGroup)

void MissionResultsEffect::Initialize() {
    zoomedInScaleFinal = headerObject->LocalScale();
    // The search includes inactive children. It may find nothing, which Paint allows for.
    gradientComponent = labelObject->GetInChildren<GradientMesh>(engine::WithInactive);
    headerObject->SetActive(false);
    labelObject->SetActive(false);
}

Ref<engine::Sprite> MissionResultsEffect::IconOf(MissionType kind) const {
    switch (kind) {
        case MissionType::AceFight: return missionBoss;
        case MissionType::AirRace: return missionChase;
        case MissionType::AirRefuel: return missionRefuel;
        case MissionType::PickUp: return missionCollect;
        case MissionType::Defense: return missionDefense;
        case MissionType::Destruction: return missionDestroy;
        case MissionType::Drop: return missionCrate;
        case MissionType::Stealth: return missionStealth;
        case MissionType::Survival: return missionSurvive;
        case MissionType::War: return missionWar;
        case MissionType::TakeOver: return missionTakeOver;
    }
    return nullptr;
}

void MissionResultsEffect::SetupMissionIcons() {
    // Without a running mission, or with a kind that has no sprite, the images keep what they
    // show.
    const Mission* mission = Mission::Current();
    if (const Ref<engine::Sprite> icon = mission ? IconOf(mission->missionType) : nullptr)
        for (const Ref<engine::Image>& image : missionIconImages) image->sprite = icon;
}

void MissionResultsEffect::ShowResultsEffect(bool missionSolved, bool slowMo, bool blockLevelExecution) {
    // The first call sets the flag, so later calls neither count the mission again nor start a
    // second animation.
    if (std::exchange(hasBeenShown, true)) return;
    const Mission* mission = Mission::Current();
    if (Ref statistics = GlobalStatisticsManager::Instance(); statistics && mission && missionSolved)
        statistics->RegisterMissionFinish(mission->missionType, GameController::Instance()->currentLevelData->DBItemID);
    SetupMissionIcons();
    Paint(missionSolved);
    Start(ResultsFxAnimation(missionSolved, slowMo, blockLevelExecution));
}

void MissionResultsEffect::Paint(bool missionSolved) {
    myCanvasGroup->alpha = 1;
    resultsLabel->text = Language::Get(missionSolved ? "T_MISSION_SOLVED" : "T_MISSION_FAILED");
    resultsLabelOutline->effectColor = missionSolved ? outlineColorSolved : outlineColorFailed;
    resultsLabelShadow->effectColor = missionSolved ? shadowColorSolved : shadowColorFailed;
    stampImage->color = missionSolved ? labelColorSolved : labelColorFailed;
    if (gradientComponent) gradientComponent->effectGradient = missionSolved ? solvedGradient : failedGradient;
}

// Hides the stamp while a card shows what a crate has given, because the last target may well have dropped a crate.
Routine MissionResultsEffect::GiveWayToCards() {
    // The alpha is set to 0 again in each frame while a card is up. With no card the loop is
    // skipped and the stamp is simply visible.
    for (; DisplayQualityCrateOrganizer::IsCardShown(); co_await NextFrame()) myCanvasGroup->alpha = 0;
    myCanvasGroup->alpha = 1;
}

Routine MissionResultsEffect::Stay(float seconds) {
    // Next is reached only after GiveWayToCards returns, so the wait cannot end while a card still
    // covers the stamp.
    for (Tween stay(VaskTime::gameUITimeInfo, seconds); stay; co_await stay.Next()) co_await GiveWayToCards();
}

Routine MissionResultsEffect::Zoom(Ref<SceneObject> part, Vec3 from, Vec3 to, float seconds) {
    part->SetActive(true);
    for (Tween zoom(VaskTime::gameUITimeInfo, seconds); zoom; co_await zoom.Next()) {
        part->SetLocalScale(glm::mix(from, to, zoom.Part()));
        co_await GiveWayToCards();
    }
}

// Plays the stamp's animation. It needs no clean-up: only the level's end can interrupt it, which resets clocks and timeline.
Routine MissionResultsEffect::ResultsFxAnimation(bool missionSolved, bool slowMo, bool blockExecution) {
    constexpr float slowly = 0.25f, falling = 0.3f, settling = 0.1f;
    Ref game = GameController::Instance();
    const bool isFlyingHome = game->currentGameState() == GameState::LEVEL_SUCCESS || game->currentGameState() == GameState::PLAYER_DESPAWNING;
    TimeScaleChangeTask slowBattle, slowPlayers;
    // In the two states tested above, nothing is slowed. The tasks then stay empty, and the checks
    // further down skip them.
    if (slowMo && !isFlyingHome) {
        // The stamp's own tweens use gameUITimeInfo, which is not among the two clocks slowed to a
        // quarter here.
        slowBattle = VaskTime::gameplayAndFX.ChangeTimeScale(slowly, -1, -1);
        slowPlayers = VaskTime::player.ChangeTimeScale(slowly, -1, -1);
    }
    // The timeline is held until the last line of this routine, so both calls must keep the same
    // condition.
    if (blockExecution) game->levelExecutionManager->BlockExecution(true);

    co_await GiveWayToCards();
    // Each part shrinks past its resting size and springs back: with a resting width of 1 it goes
    // from 10 to 0.9 and then to 1.
    const Vec3 huge(10, 10, 1), rest = zoomedInScaleFinal, pressed(0.9f * Vec2(rest), 1);
    Sounds::Play(missionSolved ? SoundFxLabel::MissionSolvedLabelSucces : SoundFxLabel::MissionSolvedLabelFail);
    co_await Zoom(headerObject, huge, pressed, falling);
    Sounds::Play(missionSolved ? SoundFxLabel::MissionSolvedResultSucces : SoundFxLabel::MissionSolvedResultFail);
    co_await Zoom(headerObject, pressed, rest, settling);
    co_await Zoom(labelObject, huge, pressed, falling);
    co_await Zoom(labelObject, pressed, rest, settling);

    // Without cards the four zooms take 0.3 + 0.1 + 0.3 + 0.1 = 0.8 seconds, so slow motion ends
    // after about 2.8. The stamp then stays for 0.9 more at normal speed before it shrinks.
    co_await Stay(2);
    if (slowBattle) VaskTime::gameplayAndFX.EndModification(slowBattle);
    if (slowPlayers) VaskTime::player.EndModification(slowPlayers);
    co_await Stay(0.9f);

    for (Tween shrink(VaskTime::gameUITimeInfo, settling); shrink; co_await shrink.Next()) {
        // The scale is worked out from the resting size, not from the current one, so the steps do
        // not add up: at a part of 0.25 it is three quarters of the resting size.
        headerObject->SetLocalScale(rest * (1 - shrink.Part()));
        labelObject->SetLocalScale(rest * (1 - shrink.Part()));
    }
    headerObject->SetActive(false);
    labelObject->SetActive(false);
    if (blockExecution) game->levelExecutionManager->BlockExecution(false);
}

} // namespace Vask
