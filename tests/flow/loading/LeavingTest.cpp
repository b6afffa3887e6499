#include "audio/SoundFxHandler.h"
#include "content/DlcChangeManager.h"
#include "core/update/UpdateManager.h"
#include "engine/sound/AudioMixer.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/MainMenuController.h"
#include "motion/MotionHandler.h"
#include "support/game/BattleTest.h"
#include "wingmen/Wingman.h"

using namespace Vask;

namespace {

class LeavingTest : public BattleTest {};

TEST_F(LeavingTest, WhoAsksForALoadLivesUntilTheSceneIsUnloaded) {
    Open();
    BeginAgain();                       // so that there is a loading screen, as there is for players
    Ref game = Game();
    GlobalController::Instance()->LoadMainMenu();
    StepUntil(GameState::INBETWEEN_LEVEL);
    Step(10);
    EXPECT_FALSE(UpdateManager::Instance());
    ASSERT_TRUE(game);
    EXPECT_TRUE(game->object->IsActive());
    StepUntil([&] { return State() == GameState::MAIN_MENU && !LoadingScreen::Instance()->IsLoadingScreenActive(); });
    EXPECT_FALSE(game);

    Ref menu = MainMenuController::Instance();
    menu->StartLevel(LevelLoadingHelper::wishes->level);
    StepUntil(GameState::INBETWEEN_LEVEL);
    Step(10);
    ASSERT_TRUE(menu);
    EXPECT_TRUE(menu->object->IsActive());
}

TEST_F(LeavingTest, TheNextLevelIsNeitherSilentNorFrozen) {
    Open();
    SoundFxHandler::Instance()->ChangeGeneralVolume(0, 6);
    MotionHandler::BlockRestMotion();
    Step(30);
    BeginAgain();
    StepSeconds(6);
    float decibels = -80;
    GlobalController::Instance()->realAudioMixer->Get("EventSfxVolume_0", decibels);
    EXPECT_EQ(decibels, 0);
    EXPECT_TRUE(MotionHandler::IsMotionForRestAllowed());
}

TEST_F(LeavingTest, ATornadoStaysBelowFriendsInTheNextLevel) {
    constexpr WINGMAN_NAME friendly = WINGMAN_NAME::TAMSIN_LARKIN;
    Open({.wingmen = 3});
    const int order = PlaneOf(friendly)->TopOrder;
    BeginAgain();
    EXPECT_EQ(PlaneOf(friendly)->TopOrder, order);
}

// The popup about new content has a text widget for the main menu and another for levels, and always hides one of them. If both
// fields held the same widget, nobody could read the news in a level.
TEST_F(LeavingTest, TheNewsOfNewContentHasWordsOfItsOwnInALevel) {
    Open();
    Ref watcher = DlcChangeManager::Instance();
    ASSERT_TRUE(watcher && watcher->popupText && watcher->menuPopupText);
    EXPECT_NE(watcher->popupText, watcher->menuPopupText);
}

} // namespace
