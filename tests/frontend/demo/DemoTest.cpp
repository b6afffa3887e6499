/*
 * Plays the demo from its splash screen through the promotion and the difficulty choice into the
 * level and back, then checks that a notice keeps its button press to itself. OpenDemo starts the
 * scene, Press simulates a full push of a pad control, and the checks read the managers that hang
 * on DemoMainMenuController. The cases walk from screen to screen, so each press relies on the
 * state that the one before it left.
 */
#include "frontend/demo/DemoMainMenuController.h"

#include "database/levels/LevelData.h"
#include "engine/content/Scenes.h"
#include "engine/sound/AudioMixer.h"
#include "engine/ui/Text.h"
#include "engine/video/VideoPlayer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/game/SuspensionManager.h"
#include "flow/startup/StartupScene.h"
#include "frontend/demo/DemoPromoManager.h"
#include "frontend/demo/DemoScreens.h"
#include "frontend/popups/NoticePopup.h"
#include "frontend/popups/PauseManager.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/popups/Popup_Tutorial.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/results/ScreenLevelResults.h"
#include "frontend/widgets/MenuTag.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "input/pads/GamePadDevice.h"
#include "save/profile/UserProfile.h"
#include "support/game/MenuTest.h"

using namespace Vask;
using engine::PadControl;

namespace {

class DemoTest : public MenuTest {
protected:
    // Looks the controller up on each call instead of keeping a reference across scene changes. It
    // must exist, which is why the waiting lambdas test Instance() first.
    static DemoMainMenuController& Demo() { return *DemoMainMenuController::Instance(); }

    void OpenDemo() {
        StartAnew(false);
        // Both flags are set before the load, so the scene's startup code already finds them.
        DemoMainMenuController::isWanted = StartupScene::skipsPresentation = true;
        engine::Scenes::Load("StartupScene", engine::Scenes::Alone);
        StepUntil([] { return DemoMainMenuController::Instance() && Demo().MenuStarted; }, 30);
        Step(30);
    }
    // The control is released first, so that the 1 counts as a new press whatever state it was in.
    // The 80 steps at the end leave time for a change of screen. This name hides SceneTest::Press,
    // so key presses have to be written with the class name.
    void Press(PadControl control, int slot = 1) {
        MovePad(control, 0, slot);
        Step(2);
        MovePad(control, 1, slot);
        Step();
        MovePad(control, 0, slot);
        Step(80);
    }
    static std::string LivesOfEasy() { return Demo().difficultyManager->liveTexts[0]->text; }
};

TEST_F(DemoTest, APadLeadsThroughTheMenuIntoItsLevelAndBackToTheWholeGame) {
    OpenDemo();
    SceneTest::Press(engine::Key::Return);
    Step(90);
    EXPECT_TRUE(Demo().splashManager->IsUp()) << "only a pad may begin";
    Press(PadControl::A);
    ASSERT_TRUE(Demo().menuManager->IsUp());
    // The pad that pressed A on the splash screen becomes the player's device; 1 is the default
    // slot of Press.
    EXPECT_EQ(Demo().GetPlayerInfo()->Device()->Index(), 1);

    engine::FindAnywhere<SuspensionManager>()->OnFocus(false);
    Press(PadControl::A);
    EXPECT_TRUE(Demo().menuManager->IsUp()) << "the pad is for another window";
    // Focus has to come back before the next press, or the rest of the walk would go nowhere.
    engine::FindAnywhere<SuspensionManager>()->OnFocus(true);

    // The advertisement for the whole game, page by page.
    Press(PadControl::DPadX);
    Press(PadControl::A);
    DemoPromoManager& promo = *Demo().promoManager;
    ASSERT_TRUE(promo.IsUp());
    Press(PadControl::RightBumper);
    EXPECT_EQ(promo.CurrentMedia(), 1);
    Press(PadControl::X);
    EXPECT_TRUE(promo.IsInFullScreen());
    Press(PadControl::B);
    EXPECT_TRUE(promo.IsUp() && !promo.IsInFullScreen());
    // Three presses lead from medium 1 to medium 4, the film.
    for (int picture = 1; picture < 4; ++picture) Press(PadControl::RightBumper);
    Press(PadControl::A);
    StepUntil([&] { return promo.videoPlayer->CurrentState == VideoState::PLAYING; }, 30);
    UserProfile::Instance()->selectedProfile->optionsValues.SetMusicVolume(-80);
    EXPECT_EQ(promo.videoPlayer->object->Get<engine::VideoPlayer>()->output->TotalGain(), 0) << "the player's settings turn the film's sound, too";
    // Leafing past the last medium leaves the index at 4 but still pauses the film.
    Press(PadControl::RightBumper);
    EXPECT_EQ(std::pair(promo.CurrentMedia(), promo.videoPlayer->CurrentState), std::pair(4, VideoState::PAUSED)) << "there is nothing further to leaf to";
    Press(PadControl::Y);
    Press(PadControl::B);
    ASSERT_TRUE(Demo().menuManager->IsUp());

    // The demo's level, with as many lives as the menu says.
    Press(PadControl::DPadX);
    Press(PadControl::A);
    ASSERT_TRUE(Demo().difficultyManager->IsUp());
    EXPECT_EQ(LivesOfEasy(), "Lives: 5");
    // Y switches between five lives and endless ones. The second press restores five, which is the
    // number expected in the level as initialPlayerLives.
    Press(PadControl::Y);
    EXPECT_EQ(LivesOfEasy(), "Lives: ∞");
    Press(PadControl::Y);
    Press(PadControl::A);
    EnterLevel();
    StepUntil(GameState::GAMEPLAY, 90);
    EXPECT_EQ(Game()->currentLevelData->DBItemID, std::string(GlobalController::Instance()->levelToLoadGuid));
    EXPECT_EQ(Game()->initialPlayerLives, 5);
    EXPECT_EQ(GlobalController::Instance()->RegisteredPlayerCount, 1);

    // The box is queued and given 60 steps to open, so the check does not pass merely because it
    // came too early.
    GameplayInfoHandler::Instance()->EnqueueTutorialBox(TutorialType::STELMAR_LEVEL);
    Step(60);
    EXPECT_FALSE(Game()->popupManager->popup_Tutorial->popupIsActive) << "coins would buy nothing here";
    Game()->TogglePause();
    Step(60);
    for (const Ref<MenuTag>& tag : Game()->popupManager->popup_PauseMenu->m_PauseManager->m_PauseStates)
        EXPECT_NE(tag->m_PauseTagType, PauseTagType::SKILL_SCREEN) << "the demo's menu would forget the skills";
    Game()->TogglePause();
    Step(60);

    // After the demo, players see what the whole game has.
    RunEvent("EventData_LevelEnd: {}");
    // Waits for the flag, so that A is not pressed before the results screen looks for it.
    StepUntil([] { return IngameScreenManager::Instance()->screenLevelResults.As<ScreenLevelResults>()->checkForDemoPress; }, 60);
    Press(PadControl::A);
    StepUntil([] { return DemoMainMenuController::Instance() && Demo().MenuStarted; }, 30);
    Step(90);
    EXPECT_TRUE(Demo().promoManager->IsUp());
    Press(PadControl::B);
    EXPECT_TRUE(Demo().menuManager->IsUp());

    // Slot 1 has led the menu so far. The two steps let the loss be noticed before slot 0 presses
    // A, which has to open the difficulty screen.
    engine::InputFeed::DetachPad(1);
    Step(2);
    Press(PadControl::A, 0);
    EXPECT_TRUE(Demo().difficultyManager->IsUp()) << "another pad takes the place of the one that was unplugged";
    engine::InputFeed::DetachPad(0);
    Step(2);
    // Compared with the earlier selection rather than a fixed index, so the test does not depend
    // on which difficulty is selected at first.
    const int before = Demo().difficultyManager->currentSelected();
    SceneTest::Press(engine::Key::RightArrow);
    Step(5);
    EXPECT_NE(Demo().difficultyManager->currentSelected(), before) << "without any pad there are still the keys";
}

TEST_F(DemoTest, ANoticeHasItsPressForItself) {
    OpenDemo();
    // Shows a notice and closes it with the given button. A failed ASSERT in here leaves only the
    // lambda, and the test goes on after the call.
    const auto readNotice = [&](PadControl button) {
        NoticePopup::Tell("T_SAVE_DAMAGED", "a file");
        Step(60);
        ASSERT_TRUE(NoticePopup::IsOpen());
        Press(button);
        EXPECT_FALSE(NoticePopup::IsOpen());
    };
    // The notices are answered with buttons that the screen behind them also obeys: A would leave
    // the splash screen, and B would close the promotion. If the press got through, the check that
    // follows would find another screen.
    readNotice(PadControl::A);
    EXPECT_TRUE(Demo().splashManager->IsUp());
    Press(PadControl::A);
    readNotice(PadControl::A);
    EXPECT_TRUE(Demo().menuManager->IsUp());
    Press(PadControl::DPadX);
    Press(PadControl::A);
    readNotice(PadControl::B);
    EXPECT_TRUE(Demo().promoManager->IsUp());
}

} // namespace
