/*
 * Runs a level's end from the opening screen to the next load. OnBeginOpen writes the level's
 * title and zeros; OnFullyOpened switches the game state, saves the profile and starts CountUp.
 * That routine raises the numbers until its time is up or a press clears isCounting, then calls
 * OnCounted, where a victory may announce a record. The victory screen enters a new high score
 * before the base class opens, so the save that follows contains it. Leave and RestartLevel share
 * isLeaving, so the first of them decides where the player goes.
 */
#include "frontend/results/EndScreens.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/text/Language.h"
#include "story/text/NorviLocalize.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/VignetteOverlay.h"
#include "world/weather/WeatherManager.h"

#include <algorithm>

namespace Vask {

FIELDS(EndScreen, IngameScreen, levelLabel, scoreHeaderLabel, scoreResultLabel, enemiesResultLabel, medalsResultLabel)
METHODS(EndScreen, Leave, RestartLevel)
FIELDS(ScreenLevelResults, EndScreen)
FIELDS(ScreenGameOver, EndScreen)

static int Reached(RunStatisticsValues value) {
    // Without a statistics manager the result is 0, so the screen still works and CountUp plays no
    // ticking.
    const Ref<RunStatisticsManager> statistics = GameController::Instance()->runStatisticsManager;
    return statistics ? statistics->GetValue(value) : 0;
}

// Returns the sound so that CountUp can stop its ticking early; the other callers drop it.
static SoundInstanceRef Play(SoundFxLabel sound) {
    return Sounds::PlayInterface(sound);
}

static std::string TitleOf(const LevelData& level) {
    // D2 pads a number to two digits: chapter 1, level 3 gives a key with _01_03_ in it.
    return Language::Get(engine::Format("T_CAMPAIGN_{0}_{1:D2}_{2:D2}_TITLE", engine::NameOf(level.campaignSide), level.chapterNumber, level.levelNumber));
}

static void Write(const Ref<engine::Text>& label, std::string text) {
    if (label) label->text = std::move(text);
}

static void StartFrame(VignetteType type) {
    if (Ref effects = ScreenEffects::Instance(); effects && effects->vignetteOverlay) effects->vignetteOverlay->StartVignette(type);
}

static void ClearTheView() {
    if (Ref weather = GameController::Instance()->weatherManager) weather->ToggleWeather(false, 0, true);
    Ref effects = ScreenEffects::Instance();
    if (effects && effects->crackedGlass) effects->crackedGlass->EndGlassCrackSystem();
    if (effects && effects->vignetteOverlay) effects->vignetteOverlay->StopVignettes();
}

// ---- what it shows

void EndScreen::OnBeginOpen() {
    ClearTheView();
    VaskTime::SetPause(false);
    Write(levelLabel, TitleOf(*GameController::Instance()->currentLevelData));
    // The labels hold zeros while the screen opens, since CountUp starts only in OnFullyOpened.
    ShowNumbers(0);
    Play(Jingle());
}

void EndScreen::OnFullyOpened() {
    Ref game = GameController::Instance();
    game->SwitchGameState(ReachedState());
    game->levelExecutionManager->StopExecution();           // nothing of it is seen any more
    // The save comes before the count, so a player who leaves during it loses nothing, not even a
    // new high score.
    UserProfile::Instance()->SaveProfileData(0);
    Start(CountUp());
}

Routine EndScreen::CountUp() {
    constexpr float duration = 1.2f;
    SoundInstanceRef ticking = Reached(RunStatisticsValues::Score) > 0 ? Play(SoundFxLabel::UiCounter) : nullptr;
    // The part is the share of the 1.2 seconds that has passed: after 0.6 seconds, a score of 5000
    // shows as 2500. If a press has cleared isCounting before the count began, the loop is
    // skipped.
    for (float time = 0; time < duration && isCounting; time += VaskTime::generalUITimeInfo.deltaTime) {
        ShowNumbers(time / duration);
        co_await NextFrame();
    }
    if (ticking) ticking->StopSoundNow();
    isCounting = false;
    // The loop never writes the full share, whether it runs out or a press cuts it short, so the
    // exact results are written here.
    ShowNumbers(1);
    OnCounted();
}

void EndScreen::ShowNumbers(float part) const {
    // Multiplies in double, because a float holds every whole number only up to 16,777,216, and a
    // higher score could end on wrong digits.
    const auto counted = [part](int number) { return engine::Truncate(double(number) * part); };
    Write(scoreResultLabel, engine::Format("{0:00000000}", counted(Reached(RunStatisticsValues::Score))));
    Write(enemiesResultLabel, engine::ToText(counted(Reached(RunStatisticsValues::KilledEnemies))));
    Write(medalsResultLabel, engine::ToText(counted(GameController::Instance()->collectedLevelMedals)));
}

// ---- the ways on

void EndScreen::OnPressedMenu() {
    // A new touch can only end the count, and a held one does nothing. Without touches, the press
    // ends the count or, if it is over, leaves.
    const std::vector<engine::Touch>& touches = engine::Input::Touches();
    // Fingers have the buttons to leave; and one that still steers says nothing.
    if (std::ranges::count(touches, engine::TouchPhase::BEGAN, &engine::Touch::phase) > 0) EndCounting();
    else if (touches.empty() && !EndCounting()) Leave();
}

void EndScreen::OnPressedRestart() {
    // EndCounting returns true while the count runs or has yet to begin, so the level is loaded
    // again only by a later press.
    if (!EndCounting()) RestartLevel();
}

void EndScreen::Leave() {
    // The exchange returns the old value, so a second press while the menu loads does not start
    // the load again.
    if (!std::exchange(isLeaving, true)) GlobalController::Instance()->LoadMainMenu();
}

void EndScreen::RestartLevel() {
    if (std::exchange(isLeaving, true)) return;
    Ref global = GlobalController::Instance();
    global->restartLevel = true;
    global->LoadLevel(global->levelDataToLoad.Get());       // as it was: a run writes into its own copy
}

// ---- won

SoundFxLabel ScreenLevelResults::Jingle() const {
    const bool isAxis = GameController::Instance()->currentLevelData->campaignSide == CampaignFaction::AXIS;
    return isAxis ? SoundFxLabel::Results_Victory_Axis : SoundFxLabel::ResultScreen_Victory;
}

void ScreenLevelResults::OnBeginOpen() {
    const int score = Reached(RunStatisticsValues::Score);
    // Null if the profile has no record of this level; then no high score is noted.
    LevelSaveData* saved = UserProfile::Instance()->GetLevelSaveData(GameController::Instance()->currentLevelData->DBItemID);
    // Equalling the old score is no record. The comparison must come before the next line
    // overwrites the saved value, or it would never find a higher score.
    isHighscore = saved && score > saved->highScore;
    if (isHighscore) saved->highScore = score;
    EndScreen::OnBeginOpen();
    StartFrame(VignetteType::AIRPLANESFRAME);
}

void ScreenLevelResults::OnCounted() {
    // ShowHighscore uses the label without a check of its own, so it may start only if there is
    // one.
    if (isHighscore && scoreHeaderLabel) Start(ShowHighscore());
}

Routine ScreenLevelResults::ShowHighscore() {
    constexpr float duration = 0.35f;
    Play(SoundFxLabel::UiNewHighscoreFlash);
    scoreHeaderLabel->makroName = "T_RESULTS_NEW_HIGHSCORE";
    scoreHeaderLabel->SetMakro();
    for (float time = 0; time < duration; time += VaskTime::generalUITimeInfo.deltaTime) {
        // Shrinks the header from 1.8 to 1; halfway through, the scale is 1.4.
        scoreHeaderLabel->object->SetLocalScale(VaskMath::Lerp(1.8f, 1, time / duration));
        co_await NextFrame();
    }
    // The last step of the loop lies before the end of the duration, so the final size is set
    // here.
    scoreHeaderLabel->object->SetLocalScale(1);
}

// ---- lost

void ScreenGameOver::OnBeginOpen() {
    EndScreen::OnBeginOpen();
    StartFrame(VignetteType::FIREFRAME);
    Ref bars = CinematicBarsController::OfLevel();          // the death has brought them in
    if (bars && bars->currentBarState != CinematicBarState::INACTIVE) bars->HideBars(false, false, 0);
}

SoundFxLabel ScreenGameOver::Jingle() const {
    const bool isAxis = GameController::Instance()->currentLevelData->campaignSide == CampaignFaction::AXIS;
    return isAxis ? SoundFxLabel::Results_GameOver_Axis : SoundFxLabel::ResultScreen_GameOver;
}

} // namespace Vask
