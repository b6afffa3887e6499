/*
 * Closes a level, won or lost: shows score and medals, switches the game's state, stops the level
 * and saves the profile. The work hangs on OnFullyOpened, which the results screen extends with
 * the high score before it calls the shared part. From there the player leaves for the menu or
 * starts the level again, and only the first choice counts.
 */
#include "frontend/EndScreens.h"

#include "core/GameController.h"
#include "core/GlobalController.h"
#include "core/VaskTime.h"
#include "database/LevelData.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "level/LevelExecutionManager.h"
#include "save/RunStatisticsManager.h"
#include "save/UserProfile.h"
#include "story/Language.h"

namespace Vask {

FIELDS(EndScreen, IngameScreen, scoreResultLabel, medalsResultLabel)
METHODS(EndScreen, Leave, RestartLevel)
FIELDS(ScreenLevelResults, EndScreen, scoreHeaderLabel)
FIELDS(ScreenGameOver, EndScreen)

static int Score() {
    Ref statistics = GameController::Instance()->runStatisticsManager;
    return statistics ? statistics->GetValue(RunStatisticsValues::Score) : 0;
}

void EndScreen::OnFullyOpened() {
    Ref game = GameController::Instance();
    // Pads the score with zeros to eight digits, so 12345 becomes 00012345.
    if (scoreResultLabel) scoreResultLabel->text = engine::Format("{0:00000000}", Score());
    if (medalsResultLabel) medalsResultLabel->text = engine::ToText(game->collectedLevelMedals);
    VaskTime::SetPause(false);
    game->SwitchGameState(ReachedState());
    game->levelExecutionManager->StopExecution();
    UserProfile::Instance()->SaveProfileData(0);
}

void EndScreen::Leave() {
    // The exchange returns the old value, so only the first call gets past. RestartLevel shares
    // the flag, so a quick press on both buttons starts one load.
    if (std::exchange(isLeaving, true)) return;
    GlobalController::Instance()->LoadMainMenu();
}

void EndScreen::OnPressedMenu() {
    if (engine::Input::TouchCount() == 0) Leave();          // fingers have the buttons
}

void EndScreen::RestartLevel() {
    if (std::exchange(isLeaving, true)) return;
    Ref global = GlobalController::Instance();
    global->LoadLevel(global->levelDataToLoad.Get());
}

void ScreenLevelResults::OnFullyOpened() {
    LevelSaveData* saved = UserProfile::Instance()->GetLevelSaveData(GameController::Instance()->currentLevelData->DBItemID);
    // An equal score is no record: with 5000 saved, 5001 is needed. Without save data the plain
    // header is shown.
    const bool isRecord = saved && Score() > saved->highScore;
    if (isRecord) saved->highScore = Score();
    if (scoreHeaderLabel) scoreHeaderLabel->text = Language::Get(isRecord ? "T_RESULTS_NEW_HIGHSCORE" : "T_RESULTS_SCORE");
    // Comes last, because it saves the profile, which must already hold the new high score.
    EndScreen::OnFullyOpened();
}

} // namespace Vask
