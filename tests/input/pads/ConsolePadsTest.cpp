/*
 * Drives the console pad controllers by hand, without an InputMaster. One test replaces the
 * question of which slots are connected and calls Update, the other fills the slots itself and
 * changes the primary user. The fixture listens to the static connection events and writes them
 * down as text, so "-2+0" means that a pad left slot 2 and then one came to slot 0.
 */
#include "input/pads/consoles/GamePadControllerPS4.h"
#include "input/pads/consoles/GamePadControllerXboxOne.h"
#include "input/pads/consoles/GamePadDevicePS4.h"
#include "input/pads/consoles/GamePadDeviceXboxOne.h"
#include "support/SceneTest.h"

using namespace Vask;
using engine::PadControl;

namespace {

class ConsolePadsTest : public SceneTest, public engine::Living {
protected:
    ConsolePadsTest() {
        // The listeners are added before a test makes its controller, so they miss none of its
        // events.
        GamePadController::GamePadConnected->Add(this, &ConsolePadsTest::HearConnected);
        GamePadController::GamePadDisconnected->Add(this, &ConsolePadsTest::HearDisconnected);
    }
    void HearConnected(const GamePadController::Pad& pad) { heard += "+" + std::to_string(pad->Index()); }
    void HearDisconnected(const GamePadController::Pad& pad) { heard += "-" + std::to_string(pad->Index()); }

    std::string heard;
};

TEST_F(ConsolePadsTest, PadsComeAndGoAsTheConsoleSays) {
    GamePadControllerPS4 pads;
    // The exchange keeps the controller's own function, which reports no pad in slot 1. It is put
    // back below to make the pad disappear.
    const auto nobody = std::exchange(pads.IsConnected, [](int slot) { return slot == 1; });
    pads.Update();
    // The second update must stay silent, since nothing has changed: `heard` has a single "+1" at
    // the end.
    pads.Update();
    // Device 0 is touched first, with a value of 0, so that device 1 lands in slot 1 and slot 0
    // has a pad with no button pressed.
    MovePad(PadControl::B, 0, 0);
    MovePad(PadControl::A, 1, 1);
    MovePad(PadControl::LeftStickY, 0.5f, 1);
    Step();
    EXPECT_TRUE(pads.GetGamePad(1)->GetButtonDown(GamePadButton::kButtonA));
    EXPECT_FLOAT_EQ(pads.GetGamePad(1)->GetAxis(GamePadAxis::kAxisLeftAnalogY), 0.5f);
    EXPECT_FLOAT_EQ(GamePadDeviceXboxOne(1, 0, 0).GetAxis(GamePadAxis::kAxisLeftAnalogY), 0.5f);
    EXPECT_FALSE(GamePadDeviceXboxOne(0, 0, 0).GetAnyButtonPressed());
    pads.IsConnected = nobody;
    pads.Update();
    EXPECT_EQ(heard, "+1-1");
}

TEST_F(ConsolePadsTest, ThePrimaryUserMovesToTheFirstSlot) {
    GamePadControllerXboxOne pads;
    const auto first = std::make_shared<GamePadDeviceXboxOne>(2, 20, 0), second = std::make_shared<GamePadDeviceXboxOne>(3, 30, 0);
    pads.gamePads = {nullptr, nullptr, first, second};
    second->SetUserId(77);
    pads.OnPrimaryUserChanged(first.get());
    // The pad is in the first slot already, so the repeated call raises no events.
    pads.OnPrimaryUserChanged(first.get());
    EXPECT_EQ(std::exchange(heard, {}), "-2+0");
    pads.OnPrimaryUserChanged(second.get());
    // The two pads trade places: both leave before either arrives, and `first` goes to slot 3,
    // which `second` gave up, not back to slot 2.
    EXPECT_EQ(heard, "-0-3+0+3");
    EXPECT_EQ(pads.gamePads, (std::array<GamePadController::Pad, 4>{second, nullptr, nullptr, first}));
    // The main user is the one whose pad is in slot 0, here `second` with the id set above.
    EXPECT_EQ(pads.MainUserID(), 77);
}

} // namespace
