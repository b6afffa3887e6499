/*
 * Reads a storybook as a player meets it, after a loading screen, and checks what may end it.
 * OpenBook waits for that screen to go and lets 2 more seconds pass, so that touches reach the
 * book itself.
 */
#include "story/cutscenes/StorybookController.h"

#include "engine/app/Frame.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "support/game/BattleTest.h"

using namespace Vask;

namespace {

class StorybookTest : public BattleTest {
protected:
    void OpenBook() {
        Open();
        BeginAgain();                   // so that there is a loading screen, as there is for players
        GlobalController::Instance()->LoadStorybookScene("Storybook_Scenarios/Allies_1");
        StepUntil([&] { return State() == GameState::STORYBOOK && !LoadingScreen::Instance()->IsLoadingScreenActive(); });
        StepSeconds(2);
    }
    void Tap() {
        Touch({600, 300});
        Step(3);
    }
    static StorybookController& Book() { return *engine::FindAnywhere<StorybookController>(); }
};

} // namespace

TEST_F(StorybookTest, TwoPressesSkipItAndARestingFingerDoesNot) {
    OpenBook();
    // This finger is not lifted and the pad stays pushed until the end, so the taps below must be
    // recognised beside them.
    engine::InputFeed::PutFinger(5, {100, 100});
    MovePad(engine::PadControl::X, 1);
    StepSeconds(5);
    ASSERT_EQ(State(), GameState::STORYBOOK);

    Tap();
    StepSeconds(0.5f);
    Tap();
    StepSeconds(2);
    EXPECT_EQ(State(), GameState::STORYBOOK) << "too soon";
    StepSeconds(1);
    Tap();
    StepSeconds(1.5f);
    Tap();
    StepUntil(GameState::MAIN_MENU);
}

TEST_F(StorybookTest, ItIsNotReadUnseen) {
    OpenBook();
    engine::Frame::Focus(false);
    // A minute is longer than the book takes when it is in focus, so not having ended shows that
    // it stood still.
    StepSeconds(60);
    EXPECT_FALSE(Book().storybookEnded);
    engine::Frame::Focus(true);
    StepUntil([] { return Book().storybookEnded; }, 60);
}
