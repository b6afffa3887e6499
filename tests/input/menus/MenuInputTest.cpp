/*
 * Asks the menu input handler what it reports for sticks, keys, the mouse wheel, clicks and pads,
 * and checks which picture a button prompt shows. Input goes into the engine's feed, a step lets
 * the game take it in, and the question follows within that frame, because a press counts as new
 * for one frame. The pads are those of the one InputMaster, so a pad marked as in use there
 * changes the handler's answers too.
 */
#include "input/menus/MenuInputHandler.h"

#include "engine/draw/Sprite.h"
#include "engine/ui/Image.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/campaign/CampaignSelectionManager.h"
#include "input/ButtonSwapManager.h"
#include "input/ButtonSwapper.h"
#include "input/InputMaster.h"
#include "input/menus/MenuStack.h"
#include "input/vibration/VibrationManager.h"
#include "support/game/BattleTest.h"

using namespace Vask;
using engine::InputFeed;
using engine::Key;
using engine::PadControl;
using enum GamePadButton;

namespace {

class MenuInputTest : public BattleTest {
protected:
    static MenuInputHandler::Pad PadIn(int slot) { return InputMaster::Instance()->gamePadController->GetGamePad(slot); }
};

TEST_F(MenuInputTest, KeysWheelAndFreePadsAnswer) {
    Open();
    // A null pad stands for whichever pad is free. The 0.7 is a threshold that must be passed: a
    // stick at exactly -0.7 gives 0, while -0.9 comes through unscaled.
    const auto vertical = [] { return MenuInputHandler::GetAxis(GamePadAxis::kAxisLeftAnalogY, nullptr, 0.7f, true); };
    MovePad(PadControl::LeftStickY, -0.7f);
    Step(2);
    EXPECT_EQ(vertical(), 0);
    MovePad(PadControl::LeftStickY, -0.9f);
    Step();
    EXPECT_FLOAT_EQ(vertical(), -0.9f);
    // A pad in use no longer answers calls without a pad, but it still answers those that name it.
    PadIn(0)->InUse = true;
    EXPECT_EQ(vertical(), 0);
    EXPECT_TRUE(MenuInputHandler::GetAxisNegativ(GamePadAxis::kAxisLeftAnalogY, PadIn(0), 0.7f, true));
    // Both keys are held while the stick is still at -0.9. The result of 1 shows that W wins over
    // S, and the keys over the stick.
    for (Key key : {Key::W, Key::S}) InputFeed::Press(key);
    Step();
    EXPECT_EQ(MenuInputHandler::GetAxis(GamePadAxis::kAxisLeftAnalogY, PadIn(0), 0.7f, true), 1);

    // A turn of the wheel is read as a press of an upper shoulder button, left for positive turns
    // and right for negative ones. Fractions add up, so two halves make one press even with four
    // frames of rest between them. An unbroken swipe is one press however far it goes: 20 frames
    // of whole notches give 1. Whole notches need a single frame of rest to count anew, but the
    // last swipe, with fractions of 0.7, stays one press across rests of two frames.
    const struct {
        const char* what;
        float turn;                 // how far the wheel turns, in notches per frame
        int frames, rest;           // of turning, and of rest after it
        int times, left, right;
    } wheels[] = {{"notches", 1, 1, 4, 3, 3, 0}, {"notches back", -1, 1, 4, 2, 0, 2}, {"a touch", 0.05f, 1, 4, 1, 0, 0},
                  {"halves", -0.5f, 1, 4, 2, 0, 1}, {"a quick wheel", 1, 1, 2, 10, 10, 0},
                  {"an uneven wheel", 1, 2, 1, 5, 5, 0}, {"two notches at once", 2, 1, 1, 5, 5, 0},
                  {"a swipe in whole notches", -1, 20, 4, 1, 0, 1}, {"a swipe", 0.7f, 5, 2, 4, 1, 0}};
    for (const auto& wheel : wheels) {
        int left = 0, right = 0;
        for (int frame = 0; frame < wheel.times * (wheel.frames + wheel.rest); ++frame) {
            // The wheel turns in the first `frames` frames of each round and rests in the others.
            // The presses are counted in resting frames too, so one that came late would not be
            // missed.
            if (frame % (wheel.frames + wheel.rest) < wheel.frames) InputFeed::TurnWheel(wheel.turn);
            Step();
            left += MenuInputHandler::GetButtonDown(kButtonLeftShoulderUpper, nullptr, false, true);
            right += MenuInputHandler::GetButtonDown(kButtonRightShoulderUpper, nullptr, false, true);
        }
        EXPECT_EQ(std::pair(left, right), std::pair(wheel.left, wheel.right)) << wheel.what;
    }
    InputFeed::PutFinger(engine::Touch::mouse, {5, 300});
    Step();
    // With the third argument set, a mouse press is read as button A.
    EXPECT_TRUE(MenuInputHandler::GetButtonDown(kButtonA, nullptr, true, false));

    MenuInputHandler::Vibrate(MenuVibrationType::SELECT, PadIn(0));
    Step(2);
    EXPECT_GT(PadIn(0)->LastVibration().LeftValue.LowAmplitude, 0);
}

TEST_F(MenuInputTest, InTheMainMenuOnlyKeysAreHeardThroughATransition) {
    Open();
    Leave();
    // A value of 0 makes the pad known without pressing anything, and that is enough for it to
    // become the first player's device in the main menu.
    MovePad(PadControl::A, 0);
    Step(2);
    EXPECT_EQ(MenuInputHandler::Instance()->m_PlayerOneDevice, PadIn(0));

    StepUntil([] { return MainMenuController::Instance()->IsAtRest(); });
    // The block lasts as long as `quiet`, that is to the end of the test. The handler still
    // answers direct questions meanwhile.
    const engine::Block quiet = MenuStack::HoldInput();
    MovePad(PadControl::X, 1);
    InputFeed::Press(Key::Y);
    InputFeed::PutFinger(engine::Touch::mouse, {1, 1});
    Step();
    EXPECT_FALSE(MenuInputHandler::GetButtonDown(kButtonA, nullptr, true, true)) << "a click is for what lies below it";
    // No frame passes between the two rounds, so both read the same presses and differ just in the
    // transition.
    for (bool isChanging : {false, true}) {
        Ref hub = MainMenuController::Instance();
        hub->NoteTransition(*hub->m_CampaignCanvas, isChanging);
        EXPECT_EQ(MenuInputHandler::GetButtonDown(kButtonX, PadIn(0), false, true), !isChanging);
        EXPECT_EQ(MenuInputHandler::GetButton(kButtonY, nullptr, true), !isChanging);
        // A new key press is heard in both rounds, unlike the pad's button and the held button
        // asked for above.
        EXPECT_TRUE(MenuInputHandler::GetButtonDown(kButtonY, nullptr, false, true));
    }
}

TEST_F(MenuInputTest, APromptShowsAFingerAndStaysHidden) {
    Open();
    Ref pictures = ButtonSwapManager::Instance();
    SceneObject* object = Make("Prompt", Make("SkillDescription", Make("InfoPanel")));
    // The image is added before the swapper, which shows its picture on it.
    auto* image = object->Add<engine::Image>();
    auto* prompt = object->Add<ButtonSwapper>();
    prompt->m_ButtonType = ButtonType::ACTION_A;
    prompt->Inizialize();
    EXPECT_EQ(image->sprite, pictures->m_touchIcon);
    prompt->HideButton();
    // An update changes the picture from the touch icon to the dodge icon, but it must not bring a
    // hidden prompt back.
    prompt->UpdateButton();
    EXPECT_EQ(image->sprite, pictures->m_DodgeIcon);
    EXPECT_EQ(image->color.a, 0);
    prompt->ShowButton();
    EXPECT_EQ(image->color.a, 1);
    // The same call can also hide a prompt: for this button type the image turns transparent
    // though it was just shown.
    prompt->UpdateButton(ButtonType::RIGHT_SHOULDER_1);
    EXPECT_EQ(image->color.a, 0);
}

} // namespace
