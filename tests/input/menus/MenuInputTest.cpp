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
    const auto vertical = [] { return MenuInputHandler::GetAxis(GamePadAxis::kAxisLeftAnalogY, nullptr, 0.7f, true); };
    MovePad(PadControl::LeftStickY, -0.7f);
    Step(2);
    EXPECT_EQ(vertical(), 0);
    MovePad(PadControl::LeftStickY, -0.9f);
    Step();
    EXPECT_FLOAT_EQ(vertical(), -0.9f);
    PadIn(0)->InUse = true;
    EXPECT_EQ(vertical(), 0);
    EXPECT_TRUE(MenuInputHandler::GetAxisNegativ(GamePadAxis::kAxisLeftAnalogY, PadIn(0), 0.7f, true));
    for (Key key : {Key::W, Key::S}) InputFeed::Press(key);
    Step();
    EXPECT_EQ(MenuInputHandler::GetAxis(GamePadAxis::kAxisLeftAnalogY, PadIn(0), 0.7f, true), 1);

    for (const auto& [turn, isLeft, isRight] : {std::tuple(1.0f, true, false), {-1.0f, false, true}, {0.05f, false, false}, {-0.5f, false, false}, {-0.5f, false, true}}) {
        InputFeed::TurnWheel(turn);
        Step();
        EXPECT_EQ(MenuInputHandler::GetButtonDown(kButtonLeftShoulderUpper, nullptr, false, true), isLeft) << turn;
        EXPECT_EQ(MenuInputHandler::GetButtonDown(kButtonRightShoulderUpper, nullptr, false, true), isRight) << turn;
    }
    InputFeed::PutFinger(engine::Touch::mouse, {5, 300});
    Step();
    EXPECT_TRUE(MenuInputHandler::GetButtonDown(kButtonA, nullptr, true, false));

    MenuInputHandler::Vibrate(MenuVibrationType::SELECT, PadIn(0));
    Step(2);
    EXPECT_GT(PadIn(0)->LastVibration().LeftValue.LowAmplitude, 0);
}

TEST_F(MenuInputTest, InTheMainMenuOnlyKeysAreHeardThroughATransition) {
    Open();
    Leave();
    MovePad(PadControl::A, 0);
    Step(2);
    EXPECT_EQ(MenuInputHandler::Instance()->m_PlayerOneDevice, PadIn(0));

    StepUntil([] { return MainMenuController::Instance()->IsAtRest(); });
    const engine::Block quiet = MenuStack::HoldInput();
    MovePad(PadControl::X, 1);
    InputFeed::Press(Key::Y);
    InputFeed::PutFinger(engine::Touch::mouse, {1, 1});
    Step();
    EXPECT_FALSE(MenuInputHandler::GetButtonDown(kButtonA, nullptr, true, true)) << "a click is for what lies below it";
    for (bool isChanging : {false, true}) {
        Ref hub = MainMenuController::Instance();
        hub->NoteTransition(*hub->m_CampaignCanvas, isChanging);
        EXPECT_EQ(MenuInputHandler::GetButtonDown(kButtonX, PadIn(0), false, true), !isChanging);
        EXPECT_EQ(MenuInputHandler::GetButton(kButtonY, nullptr, true), !isChanging);
        EXPECT_TRUE(MenuInputHandler::GetButtonDown(kButtonY, nullptr, false, true));
    }
}

TEST_F(MenuInputTest, APromptShowsAFingerAndStaysHidden) {
    Open();
    Ref pictures = ButtonSwapManager::Instance();
    SceneObject* object = Make("Prompt", Make("SkillDescription", Make("InfoPanel")));
    auto* image = object->Add<engine::Image>();
    auto* prompt = object->Add<ButtonSwapper>();
    prompt->m_ButtonType = ButtonType::ACTION_A;
    prompt->Inizialize();
    EXPECT_EQ(image->sprite, pictures->m_touchIcon);
    prompt->HideButton();
    prompt->UpdateButton();
    EXPECT_EQ(image->sprite, pictures->m_DodgeIcon);
    EXPECT_EQ(image->color.a, 0);
    prompt->ShowButton();
    EXPECT_EQ(image->color.a, 1);
    prompt->UpdateButton(ButtonType::RIGHT_SHOULDER_1);
    EXPECT_EQ(image->color.a, 0);
}

} // namespace
