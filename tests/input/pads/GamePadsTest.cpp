/*
 * Checks how engine pads are given the game's four slots, what their buttons, sticks and motors
 * do, and how players, bindings and prompts depend on them. Tests plug devices in and out through
 * the input feed, and the InputMaster's controller assigns slots and raises events when a frame
 * passes. The fixture collects those events as text and can also read which device sits in which
 * slot. The InputMaster must exist before a test asks for its pads.
 */
#include "engine/input/Pad.h"
#include "input/InputMaster.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/pads/GamePadDeviceMapped.h"
#include "input/vibration/VibrationKey.h"
#include "support/SceneTest.h"

using namespace Vask;
using engine::InputFeed;
using engine::PadControl;
using enum GamePadButton;

namespace {

class GamePadsTest : public SceneTest, public engine::Living {
protected:
    GamePadsTest() {
        GamePadController::GamePadConnected->Add(this, &GamePadsTest::HearConnected);
        GamePadController::GamePadDisconnected->Add(this, &GamePadsTest::HearDisconnected);
    }

    static void Attach(int device) { InputFeed::AttachPad(device, "Pad"); }
    static const GamePadController& Pads() { return *InputMaster::Instance()->gamePadController; }

    /// Returns the device in every slot, such as "0 2 - -". To tell the devices apart, each holds a different button.
    std::string Slots() {
        // Both tables must keep the same order, because a position in them is a device number.
        // Device 2 holds X, the pad in its slot reports kButtonX at position 2, and the text gets
        // "2". Device numbers above 5 would read past the end.
        constexpr PadControl names[] = {PadControl::A, PadControl::B, PadControl::X, PadControl::Y, PadControl::LeftBumper, PadControl::RightBumper};
        constexpr GamePadButton buttons[] = {kButtonA, kButtonB, kButtonX, kButtonY, kButtonLeftShoulderUpper, kButtonRightShoulderUpper};
        for (const engine::Pad* pad : engine::Pad::All()) InputFeed::SetPad(pad->device, names[pad->device], 1);
        // The buttons have to pass through a frame before the pads report them. Calling this
        // method therefore moves the game on, and the buttons stay pressed afterwards.
        Step();
        std::string slots;
        for (int slot = 0; slot < GamePadController::MAX_GAMEPADS; ++slot) {
            const auto pad = Pads().GetGamePad(slot);
            // A slot whose pad reports none of the buttons reads as "dead", so a pad object left
            // behind by a device that is gone shows up in the text.
            std::string device = pad ? "dead" : "-";
            for (int i = 0; pad && i < int(std::size(buttons)); ++i)
                if (pad->GetButton(buttons[i])) device = std::to_string(i);
            slots += (slot ? " " : "") + device;
        }
        return slots;
    }

    // Reading the events also clears them, so each expectation covers what came since the last
    // call.
    std::string Heard() { return std::exchange(heard, ""); }

private:
    void HearConnected(const GamePadController::Pad& pad) { heard += "+" + std::to_string(pad->Index()); }
    void HearDisconnected(const GamePadController::Pad& pad) { heard += "-" + std::to_string(pad->Index()); }

    std::string heard;
};

} // namespace

TEST_F(GamePadsTest, PadsKeepTheirSlots) {
    // These two are plugged in before there is an InputMaster, which must find and announce them
    // when it is made.
    Attach(0);
    Attach(1);
    Step();
    Make<InputMaster>();
    EXPECT_EQ(Heard(), "+0+1") << "those that were there already";

    InputFeed::DetachPad(0);
    Step();
    EXPECT_EQ(Heard(), "-0");
    EXPECT_EQ(Slots(), "- 1 - -");
    // Slots 0, 2 and 3 are free, so devices 2, 3 and 4 fill them in that order and device 5 gets
    // none.
    for (int device : {2, 3, 4, 5}) Attach(device);
    Step();
    EXPECT_EQ(Heard(), "+0+2+3") << "there is no room for a fifth one";
    EXPECT_EQ(Slots(), "2 1 3 4");

    InputFeed::DetachPad(5);
    Step();
    EXPECT_EQ(Heard(), "") << "nobody knew it";
    EXPECT_EQ(Slots(), "2 1 3 4");
}

TEST_F(GamePadsTest, SwappedPadsGoOnInTheirSlots) {
    struct Case {
        std::vector<int> leave, come;
        std::string slots, heard;
    };
    // Each case starts from "0 1 2 -". In the first, device 3 silently takes over slot 0 from
    // device 0, and device 4 is announced in the empty slot 3. In the last, as many come as leave,
    // so both slots are reported as lost and found again.
    const Case cases[] = {
        {{0}, {3, 4}, "3 1 2 4", "+3"},
        {{2}, {3, 4}, "3 1 0 4", "+3"},             // the first slot gets the new pad, and its old pad moves to the free slot
        {{1, 2}, {3, 4, 5}, "3 4 0 5", "+3"},
        {{0, 1}, {3, 4}, "3 4 2 -", "-0-1+0+1"},    // pads are replaced without events only if more come than leave
    };
    Make<InputMaster>();
    for (const Case& each : cases) {
        for (int device : {0, 1, 2}) Attach(device);
        Step();
        // Drops the events of this setup and also those left from unplugging at the end of the
        // case before.
        Heard();
        // No frame passes between leaving and coming, so the controller sees both changes at once.
        // With a step between them it would be a plain loss followed by new pads.
        for (int device : each.leave) InputFeed::DetachPad(device);
        for (int device : each.come) Attach(device);
        Step();
        EXPECT_EQ(Heard(), each.heard);
        EXPECT_EQ(Slots(), each.slots);
        // Unplugs all numbers used in the cases, including those that are not plugged in at this
        // point.
        for (int device = 0; device < 6; ++device) InputFeed::DetachPad(device);
        Step();
        EXPECT_EQ(Slots(), "- - - -");
    }
}

TEST_F(GamePadsTest, ButtonsAndSticksHaveTheirNames) {
    constexpr std::pair<PadControl, GamePadButton> buttons[] = {
        {PadControl::A, kButtonA}, {PadControl::B, kButtonB}, {PadControl::X, kButtonX}, {PadControl::Y, kButtonY},
        {PadControl::LeftBumper, kButtonLeftShoulderUpper}, {PadControl::RightBumper, kButtonRightShoulderUpper},
        {PadControl::LeftStickPress, kButtonPushAnalogLeft}, {PadControl::RightStickPress, kButtonPushAnalogRight}};
    constexpr std::pair<PadControl, GamePadAxis> axes[] = {
        {PadControl::LeftStickX, GamePadAxis::kAxisLeftAnalogX}, {PadControl::LeftStickY, GamePadAxis::kAxisLeftAnalogY},
        {PadControl::RightStickX, GamePadAxis::kAxisRightAnalogX}, {PadControl::RightStickY, GamePadAxis::kAxisRightAnalogY},
        {PadControl::DPadX, GamePadAxis::kAxisDPadX}, {PadControl::DPadY, GamePadAxis::kAxisDPadY},
        {PadControl::LeftTrigger, GamePadAxis::kAxisShoulderLeft}, {PadControl::RightTrigger, GamePadAxis::kAxisShoulderRight}};
    Make<InputMaster>();
    Attach(0);
    Step();
    const auto pad = Pads().GetGamePad(0);
    // Gives the three answers as pressed just now, held and released just now.
    const auto state = [&pad](GamePadButton button) {
        return std::array{pad->GetButtonDown(button), pad->GetButton(button), pad->GetButtonUp(button)};
    };
    for (auto [control, button] : buttons) {
        MovePad(control, 1);
        Step();
        EXPECT_EQ(state(button), (std::array{true, true, false})) << engine::NameOf(button);
        Step();
        EXPECT_EQ(state(button), (std::array{false, true, false})) << engine::NameOf(button);
        EXPECT_TRUE(pad->GetAnyButtonPressed());
        MovePad(control, 0);
        Step();
        EXPECT_EQ(state(button), (std::array{false, false, true})) << engine::NameOf(button);
        EXPECT_FALSE(pad->GetAnyButtonPressed());
    }
    for (auto [control, axis] : axes) {
        // Also proves that the axis before it went back to rest.
        EXPECT_FALSE(pad->GetAnyAxisMoved());
        // A quarter must arrive as exactly that, so no dead zone or scaling is applied at this
        // level.
        MovePad(control, 0.25f);
        Step();
        EXPECT_EQ(pad->GetAxis(axis), 0.25f) << engine::NameOf(axis);
        EXPECT_TRUE(pad->GetAnyAxisMoved());
        MovePad(control, 0);
        Step();
    }

    MovePad(PadControl::Menu, 1);
    Step();
    // The menu button behaves unlike the others: it counts as held in the frame of the press
    // alone.
    EXPECT_EQ(state(kButtonMenu), (std::array{true, true, false}));
    Step();
    EXPECT_EQ(state(kButtonMenu), (std::array{false, false, false})) << "though it is still held";
}

TEST_F(GamePadsTest, OnlyTheSlowMotorsRumble) {
    Make<InputMaster>();
    Attach(0);
    Step();
    // Only the low amplitudes reach the motors. The left side gives 0.25 in spite of its full high
    // amplitude, and the right side, which has just a high one, gives 0.
    Pads().GetGamePad(0)->Vibrate({.LeftValue = {.HighAmplitude = 1, .LowAmplitude = 0.25f}, .RightValue = {.HighAmplitude = 1}});
    EXPECT_EQ(engine::Pad::InSlot(0)->Rumbling(), engine::Vec2(0.25f, 0));
}

TEST_F(GamePadsTest, APlayerKnowsWhetherTheirPadIsThere) {
    Make<InputMaster>();
    Attach(0);
    Attach(1);
    Step();
    // This player belongs to slot 1. What counts below is whether that slot has a pad, not which
    // device it is: device 3 brings the player back where device 1 was lost.
    Player withPad(std::make_shared<PlayerInput>(1), 2, WINGMAN_NAME::IVRA_TELFORD, "", Pads().GetGamePad(1));
    // A player without a pad of their own counts as connected whatever happens to the pads.
    Player withoutPad(std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad), 1, WINGMAN_NAME::DORRAN_QUILL, "", nullptr);

    InputFeed::DetachPad(0);
    Step();
    EXPECT_TRUE(withPad.IsConnected());
    InputFeed::DetachPad(1);
    Step();
    EXPECT_FALSE(withPad.IsConnected());
    Attach(2);
    Step();
    EXPECT_FALSE(withPad.IsConnected()) << "the new pad took slot 0";
    Attach(3);
    Step();
    EXPECT_TRUE(withPad.IsConnected());
    EXPECT_TRUE(withoutPad.IsConnected());
}

TEST_F(GamePadsTest, ABindingHoldsAButtonAsOftenAsItWasAdded) {
    Make<InputMaster>();
    // Moving a pad that was not attached plugs it in, here in slot 0.
    MovePad(PadControl::B, 1);
    Step();
    const GamePadDevice& pad = *Pads().GetGamePad(0);
    GamePadButtonBinding binding = kButtonA;
    EXPECT_FALSE(binding.ButtonDown(pad));
    binding.AddButton(kButtonB);
    binding.AddButton(kButtonB);
    // One of the two additions is left, so B still triggers the binding. No frame has passed since
    // the press, which is why it still counts as down.
    binding.RemoveButton(kButtonB);
    EXPECT_TRUE(binding.ButtonDown(pad));
    EXPECT_TRUE(binding.ButtonPressed(pad));
    binding.ResetBinding();
    EXPECT_FALSE(binding.ButtonPressed(pad));
}

TEST_F(GamePadsTest, PromptsStayThoseOfTheKeyboard) {
    struct Listener : engine::Living {
        std::vector<InputType> heard;
        void Hear(InputType type) { heard.push_back(type); }
    } listener;
    Make<InputMaster>();
    InputMaster::InputTypeChanged.Add(&listener, &Listener::Hear);
    using enum InputType;
    // The event fires when the stored type changes: the first GAMEPAD and the second KEYBOARD are
    // silent, which leaves KEYBOARD and GAMEPAD. The getter answers KEYBOARD throughout, whatever
    // was set.
    for (InputType type : {GAMEPAD, KEYBOARD, KEYBOARD, GAMEPAD}) {
        InputMaster::SetLastInputType(type);
        EXPECT_EQ(InputMaster::LastInputType(), KEYBOARD);
    }
    EXPECT_EQ(listener.heard, (std::vector{KEYBOARD, GAMEPAD}));
}
