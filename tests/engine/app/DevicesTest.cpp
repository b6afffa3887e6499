/*
 * Feeds SDL with made-up keys, mouse buttons, fingers and a virtual game controller, and checks
 * what arrives in Input and Pad. Events wait in SDL's queue until Devices::Poll reads them, and
 * the Step after it makes them the input of a frame, so the tests always do both in this order.
 * Rumble goes the other way: a Pad takes the request, Devices::Rumble passes it on, and OnRumble
 * stores it in a global for the test to read.
 */
#include "engine/app/Devices.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "support/SceneTest.h"

#include <SDL.h>

using namespace engine;

namespace {

// The strengths last sent to the virtual controller, low frequency in x and high in y.
Vec2 motors;

// SDL calls this for the virtual controller. Returning 0 tells it that the rumble worked.
int OnRumble(void*, Uint16 low, Uint16 high) {
    motors = {low, high};
    return 0;
}

/// Devices as the system reports them, through its own event queue.
class DevicesTest : public SceneTest {
protected:
    DevicesTest() {
        // SDL drops controller input while no window of the program has the focus, and a test has
        // none. The hint is set before the devices are opened.
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
        Devices::Open();
        // A small, round size makes the expected positions easy to work out.
        Screen::width = 200;
        Screen::height = 100;
    }
    ~DevicesTest() override { Devices::Close(); }

    void PollAndStep() {
        Devices::Poll();
        Step();
    }
    void PushKey(SDL_Scancode code, bool isDown) {
        SDL_Event event{};
        event.type = isDown ? SDL_KEYDOWN : SDL_KEYUP;
        event.key.state = isDown;
        event.key.keysym.scancode = code;
        SDL_PushEvent(&event);
    }
    void PushButton(Uint8 button, bool isDown, int x, int y) {
        SDL_Event event{};
        event.type = isDown ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP;
        event.button = {event.type, 0, 0, 0, button, isDown, 1, 0, x, y};
        SDL_PushEvent(&event);
    }
    // SDL gives the place of a finger as a share of the window from 0 to 1, with y counted from
    // the top.
    void PushFinger(Uint32 type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    }
};

TEST_F(DevicesTest, KeysAndMouse) {
    PushKey(SDL_SCANCODE_SPACE, true);
    PushKey(SDL_SCANCODE_AC_BACK, true);
    PushButton(SDL_BUTTON_LEFT, true, 50, 9);
    PushButton(SDL_BUTTON_RIGHT, true, 50, 9);
    PollAndStep();
    EXPECT_TRUE(Input::WentDown(Key::Space));
    EXPECT_TRUE(Input::WentDown(Key::Escape)) << "the back key of a phone";
    EXPECT_TRUE(Input::WentDown(Key::MouseRight));
    // Only the left button also counts as a touch, so there is one although two buttons are down.
    ASSERT_EQ(Input::TouchCount(), 1);
    EXPECT_EQ(Input::Touches()[0].id, Touch::mouse);
    // 100 - 9 - 0.5 = 90.5, since SDL counts rows from the top.
    EXPECT_EQ(Input::Touches()[0].position, Vec2(50.5f, 90.5f)) << "from the lower left, in the middle of the pixel";
}

TEST_F(DevicesTest, FingersGetSmallNumbers) {
    // Both are valid ids: 0 must not be taken for "no finger", and the other does not fit into 32
    // bits.
    const SDL_FingerID first = 0, second = SDL_FingerID(1) << 40;
    PushFinger(SDL_FINGERDOWN, first, 0.25f, 0.25f);
    PushFinger(SDL_FINGERDOWN, second, 0.5f, 1);
    PollAndStep();
    ASSERT_EQ(Input::TouchCount(), 2);
    // 0.25 * 200 = 50, and (1 - 0.25) * 100 = 75.
    EXPECT_EQ(Input::Touches()[0].position, Vec2(50, 75));
    EXPECT_EQ(Input::Touches()[1].id, 1);
    PushFinger(SDL_FINGERUP, first, 0.25f, 0.25f);
    PollAndStep();
    // The new finger takes the number 0, which the first one has freed. It still comes last in the
    // list, as the touches keep the order in which they began.
    PushFinger(SDL_FINGERDOWN, 77, 0, 0);
    PollAndStep();
    ASSERT_EQ(Input::TouchCount(), 2);
    EXPECT_EQ(Input::Touches()[0].id, 1);
    EXPECT_EQ(Input::Touches()[1].id, 0);
}

TEST_F(DevicesTest, PadFromRestToRumble) {
    SDL_VirtualJoystickDesc made{};
    made.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
    made.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
    made.naxes = SDL_CONTROLLER_AXIS_MAX;
    made.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
    made.Rumble = OnRumble;
    const int index = SDL_JoystickAttachVirtualEx(&made);
    ASSERT_GE(index, 0) << SDL_GetError();
    PollAndStep();
    const Pad* pad = Pad::InSlot(0);
    ASSERT_TRUE(pad);
    SDL_Joystick* joystick = SDL_JoystickFromInstanceID(pad->device);

    const auto stick = [&](Sint16 x, Sint16 y) {
        SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_LEFTX, x);
        SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_LEFTY, y);
        PollAndStep();
        return pad->LeftStick();
    };
    // 3000 of 32767 is about 0.09, which still counts as rest.
    EXPECT_EQ(stick(3000, -2000), Vec2()) << "worn, at rest";
    // SDL's axis points down, so the smallest value means fully up.
    EXPECT_EQ(stick(0, -32768), Vec2(0, 1)) << "up";
    // Both axes at 0.92 would give a length of 1.29, so the stick is cut to the unit circle.
    EXPECT_LE(glm::length(stick(30000, 30000)), 1.00001f);
    const float slight = stick(6000, 0).x;
    EXPECT_GT(slight, 0);
    // 6000 is 0.18 of the full way but gives less than 0.1. The range begins at the edge of the
    // rest zone, so the value grows from 0 without a leap.
    EXPECT_LT(slight, 0.1f);

    SDL_JoystickSetVirtualButton(joystick, SDL_CONTROLLER_BUTTON_START, 1);
    SDL_JoystickSetVirtualButton(joystick, SDL_CONTROLLER_BUTTON_DPAD_LEFT, 1);
    PollAndStep();
    EXPECT_TRUE(pad->WentDown(PadControl::Menu));
    EXPECT_EQ(pad->DPad(), Vec2(-1, 0));

    // The strength 3 is cut to 1, which is 65535 for SDL, and 0.5 becomes 32767.
    Pad::InSlot(0)->Rumble(3, 0.5f);
    Devices::Rumble();
    EXPECT_EQ(motors, Vec2(65535, 32767)) << "as strong as it gets";
    PollAndStep();
    Devices::Rumble();
    EXPECT_EQ(motors, Vec2()) << "a request lasts for one frame only";

    SDL_JoystickDetachVirtual(index);
    PollAndStep();
    EXPECT_TRUE(Pad::All().empty());
    // The pointer may still be asked after the controller is gone, but the pad is no longer in the
    // list.
    EXPECT_FALSE(pad->IsAttached());
}

TEST_F(DevicesTest, KeyboardAsPad) {
    Devices::SetKeyboardPad(true);
    PushKey(SDL_SCANCODE_RETURN, true);
    PushKey(SDL_SCANCODE_A, true);
    PollAndStep();
    const Pad* pad = Pad::InSlot(0);
    ASSERT_TRUE(pad);
    EXPECT_TRUE(pad->WentDown(PadControl::A));
    EXPECT_EQ(pad->LeftStick(), Vec2(-1, 0));
    // Keys that play the pad are withheld from Input.
    EXPECT_FALSE(Input::IsAnyHeld()) << "a press must not count twice";
}

} // namespace
