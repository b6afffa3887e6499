/*
 * Leads through the screen after a won level, from the rewards and their count to the choice of
 * what comes next. ShowScreen gives the rewards once and resets the labels, the two opening steps
 * add sound, vibration and the level display, and OnFullyOpened starts CountUp and allows
 * skipping. A press goes through LevelEndHandling, which raises skipResults, or at the end of a
 * demo loads the main menu. ShowMenuButtons picks the level to go on with. Apart from all this,
 * Tick moves a light over the medal.
 */
#include "frontend/results/ScreenLevelResults.h"

#include "audio/SnippetsHandler.h"
#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "frontend/results/PlayerLevelDisplay.h"
#include "frontend/widgets/MenuBurst.h"
#include "hud/labels/BitmapFontLabel.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfileController.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"

#include <algorithm>

namespace Vask {

FIELDS(ScreenLevelResults::DifficultyMedalobject, void, medalSprite, medalMaskSprite, medalTextMakro, medalTextColor, medalTextOutlineColor)
FIELDS(ScreenLevelResults::MissionIcon, void, missionType, missionIcon)
FIELDS(ScreenLevelResults, LevelEndScreen, levelNameLabel, resultsTouchSkipButton, scoreResultLabel, scoreHeaderLabel, highscoreHeaderColor,
       highscoreHeaderOutlineColor, highscoreFx, medalsResultLabel, medalBonusLabel, medalBonusFx, missionResultLabel, missionReward,
       missionTypeIcon, missionResultsIcon, missionSuccessSprite, missionFailureSprite, missionIcons, missionRewardFx, medalObjects,
       difficultyMedalAnimator, difficultyMedalImage, difficultyMedalMaskImage, difficultyMedalLabel, shineRectTransform, shineCanvasGroup,
       shineImage1, shineImage2, medalBlingStarFx)

void ScreenLevelResults::InitializeScreen() {
    screenTypeID = IngameScreenType::LEVEL_RESULTS;
    LevelEndScreen::InitializeScreen();
    resultsTouchSkipButton->onClick.AddUnique(this, &ScreenLevelResults::LevelEndHandling);
    AllowSkip(false);
    shineCanvasGroup->alpha = 0;
    difficultyMedalAnimator->speed = 0;
}

// ---- opening

static std::string NameOfLevel(const LevelData& level) {
    if (level.testLevel) {
        // A text equal to its own key is taken as no translation, and gives an empty name instead
        // of a raw key on the screen.
        const std::string name = Language::Get(level.levelEpisodeName);
        return name == level.levelEpisodeName ? "" : name;      // most test levels have no name
    }
    // Both numbers are padded to two digits, so chapter 2, level 5 looks for a key that ends in
    // _02_05_TITLE.
    return Language::Get(engine::Format("T_CAMPAIGN_{0}_{1:D2}_{2:D2}_TITLE", engine::NameOf(level.campaignSide), level.chapterNumber, level.levelNumber));
}

// Sets the texts only now, because the language may have changed in the pause.
void ScreenLevelResults::ShowScreen(ScreenTransitionType transitionType) {
    LevelEndScreen::ShowScreen(transitionType);
    resultsExecutionState = ResultsExecutionState::START;
    skipResults = false;
    // The rewards must be given once only, however often the screen is shown.
    if (!std::exchange(wasOpened, true)) {
        GiveRewards();
        levelNameLabel->text = NameOfLevel(*GameController::Instance()->currentLevelData);
        scoreHeaderLabel->text = Language::Get("T_RESULTS_SCORE");
        ShowDifficultyMedal();
    }
    scoreHeaderLabel->object->SetLocalScale(1);
    scoreResultLabel->SetLabel("00000000");
    medalsResultLabel->SetLabel("0");
    medalBonusLabel->object->SetActive(false);
    ResetMission();
}

void ScreenLevelResults::HideScreen(ScreenTransitionType transitionType) {
    LevelEndScreen::HideScreen(transitionType);
    // Opening the screen again starts a new count, so the old routine is ended here, or two would
    // run at once. A routine that is cut off does not reach its later steps, which is why the
    // counter is stopped separately.
    Stop(counting);
    StopCounter();
}

void ScreenLevelResults::ShowDifficultyMedal() {
    // A difficulty past the end takes the last medal: with three medals, 5 becomes index 2. The
    // list needs at least one entry, because clamp must not get an upper bound below the lower
    // one.
    const int index = std::clamp(int(CurrentProfile()->mSelectedGameDifficulty()), 0, int(medalObjects.size()) - 1);
    const DifficultyMedalobject& medal = medalObjects[std::size_t(index)];
    difficultyMedalImage->sprite = medal.medalSprite;
    difficultyMedalMaskImage->sprite = medal.medalMaskSprite;
    difficultyMedalLabel->text = Language::Get(medal.medalTextMakro);
    difficultyMedalLabel->color = medal.medalTextColor;
    difficultyMedalLabel->object->Get<engine::Outline>()->effectColor = medal.medalTextOutlineColor;
}

engine::Sprite* ScreenLevelResults::GetMissionIconByMissionType(MissionType type) const {
    const auto found = std::ranges::find(missionIcons, type, &MissionIcon::missionType);
    return found == missionIcons.end() ? nullptr : found->missionIcon.Get();
}

void ScreenLevelResults::ResetMission() {
    const Ref<Mission> mission = GameController::Instance()->missionManager->currentMission;
    // Without a mission, or without an icon for its type, the sprite stays as it was. The next
    // line then hides the image if it has no sprite at all.
    if (engine::Sprite* icon = mission ? GetMissionIconByMissionType(mission->missionType) : nullptr) missionTypeIcon->sprite = icon;
    missionTypeIcon->SetEnabled(bool(missionTypeIcon->sprite));
    missionReward->SetLabel("-");
    for (SceneObject* later : {missionResultLabel->object, missionReward->object->Parent(), missionResultsIcon->object}) later->SetActive(false);
}

static void Rumble(const VibrationCurve& curve) { VibrationManager::PlayVibration(VibrationType::Misc_LevelEnd, curve, curve); }

void ScreenLevelResults::OnHalfOpened() {
    LevelEndScreen::OnHalfOpened();
    LevelDisplay().ShowLevelProgress(xpBefore, 1);
    GameController::Instance()->SwitchGameState(GameState::RESULTS_SCREEN);
    Sounds::PlayInterface(SoundFxLabel::UiPlateEnd);
    Rumble(VibrationManager::Curves().levelEnd.plate);
    Rumble(VibrationManager::Curves().levelEnd.planes);
}

void ScreenLevelResults::OnFullyOpened() {
    LevelEndScreen::OnFullyOpened();
    LevelDisplay().ShowLevelProgress(xpBefore, 1);          // here too, because only a CINEMATIC opening calls OnHalfOpened
    ScreenEffects::Instance()->vignetteOverlay->StartVignette(VignetteType::AIRPLANESFRAME);
    ShowCurrency();
    AllowSkip(true);
    difficultyMedalAnimator->speed = 1;
    shineCanvasGroup->alpha = 1;
    Sounds::PlayInterface(SoundFxLabel::UiMedalEnd);
    Sounds::PlayInterface(SoundFxLabel::ResultScreen_Medal);
    Rumble(VibrationManager::Curves().levelEnd.medal);
    PlayFanfare(SoundFxLabel::ResultScreen_Victory, SoundFxLabel::Results_Victory_Axis);
    GameController::Instance()->levelExecutionManager->StopExecution();
    ShowPrompt(true, "T_BUTTON_SKIP", ButtonType::ACTION_B);
    counting = Start(CountUp());
}

// ---- skipping

void ScreenLevelResults::AllowSkip(bool allow) const {
    resultsTouchSkipButton->interactable = allow;
    resultsTouchSkipButton->object->Get<engine::Image>()->isRayTarget = allow;
}

void ScreenLevelResults::LevelEndHandling() {
    // Taking the flag down with the check makes one press load the menu once. The flag is set only
    // in a demo, after its wait; until then a press means skip.
    if (std::exchange(checkForDemoPress, false)) GlobalController::Instance()->LoadMainMenu();
    else if (resultsExecutionState != ResultsExecutionState::OVER) Skip();
}

void ScreenLevelResults::Skip() {
    // Only raises a flag; the count is not stopped here. Repeated presses are ignored until
    // ShowScreen clears the flag.
    if (std::exchange(skipResults, true)) return;
    AllowSkip(false);
    ShowPrompt(false, "T_BUTTON_SKIP", ButtonType::ACTION_B);
}

// ---- the ways to go on

void ScreenLevelResults::ShowMenuButtons() {
    if (DemoMainMenuController::isWanted) {
        Start(DemoButtonHandling());
        return;
    }
    // If the player skipped, Skip has already hidden the prompt.
    if (!skipResults) ShowPrompt(false, "T_BUTTON_SKIP", ButtonType::ACTION_B);
    ScreenEffects::Instance()->vignetteOverlay->FadeOutAircraft(0.25f);
    const LevelData& level = *GameController::Instance()->currentLevelData;
    const Ref profile = UserProfileController::Instance();
    // The last level leads to the campaign's outro in place of a next level, and passes "NONE"
    // where the others pass their own outro storybook.
    if (level.lastCampaignLevel) OpenMenu(false, DatabaseLoadingHelper::Instance()->GetLevelData(profile->GetOutroID(CurrentCampaign())), "NONE");
    else OpenMenu(false, profile->GetNextLevelData(level), level.levelOutroStorybookPath);
}

LevelData* ScreenLevelResults::GetNextLevel() {
    const Ref records = DatabaseLoadingHelper::Instance();
    const CampaignData* campaign = records->GetGlobalData()->GetCampaignData(CurrentCampaign());
    if (!campaign) return nullptr;
    const auto& levels = campaign->campaignLevels;
    // Starts at 1 and compares the entry before, so a match has a follower and an empty list is
    // never read. In a list of A, B and C, playing B matches at i = 2 and gives C, while C finds
    // no match and gives null. A test level that follows gives null as well.
    for (std::size_t i = 1; i < levels.size(); ++i) {
        if (levels[i - 1] != GameController::Instance()->currentLevelData->DBItemID) continue;
        LevelData* next = records->GetLevelData(levels[i]);
        return next && !next->testLevel ? next : nullptr;
    }
    return nullptr;
}

Routine ScreenLevelResults::DemoButtonHandling() {
    ShowPrompt(false, "T_BUTTON_SKIP", ButtonType::ACTION_B);
    // The half second keeps a hurried skip press from leaving the screen at once. Then the skip
    // button is allowed again, since Skip may have turned it off, and now serves to continue.
    co_await WaitOn(VaskTime::generalUITimeInfo, 0.5f);
    ShowPrompt(true, "T_BUTTON_CONTINUE", ButtonType::ACTION_A);
    AllowSkip(true);
    checkForDemoPress = true;
}

void ScreenLevelResults::StopSounds() {
    if (Ref sounds = SoundFxHandler::Instance()) sounds->StopAllSoundFx();
    if (Ref music = SnippetsHandler::Instance()) music->StopNow(true, false, false);
}

// ---- light on the medal

void ScreenLevelResults::Tick() {
    LevelEndScreen::Tick();
    medalBlingStarFx->SetActive(screenFullyVisible && !IsCovered());
    // The shine waits until OnFullyOpened has raised the alpha, and stands still whenever the
    // counting step is 0.
    if (shineCanvasGroup->alpha > 0 && CountingStep() > 0) PlayShineEffect();
}

// Two timers work together: shineTimer waits for the next sweep, and shineMoveTimer carries the
// current one from corner to corner in one second, passing the middle at 0.5. A drawn wait is at
// least 1.25 seconds, so its sweep can end before the next begins.
void ScreenLevelResults::PlayShineEffect() {
    const Vec2 corner{320, 233};
    const float step = VaskTime::gameUITimeInfo.deltaTime;
    shineTimer += step;
    if (shineTimer > shineTimeStep) {
        shineTimer = shineMoveTimer = 0;
        shineTimeStep = engine::Random::Looks().Float(1.25f, 4.0f);
        const int streaks = engine::Random::Looks().Int(1, 4);            // 1 for the first, 2 for the second, 3 for both
        shineImage1->color.a = streaks == 2 ? 0 : 0.8f;
        shineImage2->color.a = streaks == 1 ? 0 : 0.8f;
    }
    if (shineMoveTimer >= 1) return;
    shineMoveTimer += step;
    shineRectTransform->SetAnchoredPosition(engine::Lerp(-corner, corner, shineMoveTimer));
}

} // namespace Vask
