/*
 * Answers what is held, pressed, released or moved in this frame, from the shared InputState and
 * from the attached pads. Keys from `PadButton0` on and names such as "joystick 1 button 0" go
 * through TestButton to the pads; other keys are looked up in `held`. Axis picks keys, sticks or a
 * numbered pad axis by name. The answers stay in step with the game only if Advance runs once at
 * the start of each frame.
 */
#include "engine/input/Input.h"

#include "engine/input/InputState.h"
#include "engine/input/Pad.h"

#include <algorithm>
#include <cstdio>

namespace engine {

namespace {

InputState& now = InputState::now;

// Buttons and axes of a pad by their numbers, for names such as "joystick 1 button 0". There is no button 6.
constexpr PadControl numberedButtons[] = {
    PadControl::A,          PadControl::B,           PadControl::X,    PadControl::Y,
    PadControl::LeftBumper, PadControl::RightBumper, PadControl(-1),   PadControl::Menu,
    PadControl::LeftStickPress, PadControl::RightStickPress,
};
struct NumberedAxis {
    PadControl control;
    float sign;
};
// The place in this table is the number, counted from 0. "Axis 2" and "joystick 1 analog 1" both
// lead to LeftStickY with its sign turned, so 0.5 is returned as -0.5.
constexpr NumberedAxis numberedAxes[] = {
    {PadControl::LeftStickX, 1},  {PadControl::LeftStickY, -1}, {PadControl::RightTrigger, 1},
    {PadControl::RightStickX, 1}, {PadControl::RightStickY, 1}, {PadControl::DPadX, 1},
    {PadControl::DPadY, 1},       {PadControl::LeftTrigger, 1},
};

// Tells something about a button, such as whether it is held. `TestButton` applies it to the pad in a slot, or to any pad.
using ButtonTest = bool (*)(const Pad& pad, PadControl control);
bool Held(const Pad& pad, PadControl control) { return pad.Value(control) > 0; }
bool Pressed(const Pad& pad, PadControl control) { return pad.WentDown(control); }
// Both parts are needed, because a control that has been at rest all along also has the value 0.
bool Released(const Pad& pad, PadControl control) { return pad.Value(control) == 0 && pad.Changed(control); }

constexpr int anySlot = -1;

bool TestButton(int slot, int number, ButtonTest test) {
    // The range is checked before the table is used, and 6 is left out so that its filler,
    // PadControl(-1), never reaches a pad.
    if (number < 0 || number >= int(std::size(numberedButtons)) || number == 6) return false;
    for (const Pad* pad : Pad::All())
        if ((slot == anySlot || slot == pad->slot) && test(*pad, numberedButtons[number])) return true;
    return false;
}

bool TestButton(std::string_view name, ButtonTest test) {
    int slot, number;
    // Names count pads from 1, slots from 0: "joystick 2 button 3" asks slot 1 for Y. Without
    // `slot > 0`, "joystick 0" would become -1, which is `anySlot`, and match every pad.
    return std::sscanf(std::string(name).c_str(), "joystick %d button %d", &slot, &number) == 2 && slot > 0 &&
           TestButton(slot - 1, number, test);
}

float NumberedAxisValue(int slot, int number) {
    if (number < 0 || number >= int(std::size(numberedAxes))) return 0;
    for (const Pad* pad : Pad::All()) {
        const float value = pad->Value(numberedAxes[number].control) * numberedAxes[number].sign;
        // Pads at rest are passed over, so that an idle pad does not hide one that is in use.
        if ((slot == anySlot || slot == pad->slot) && value != 0) return value;
    }
    return 0;
}

// Returns -1 to 1 from the keys, or else from the first stick or d-pad that is not at rest.
float Direction(std::array<Key, 2> positive, std::array<Key, 2> negative, PadControl stick, PadControl dPad) {
    const float up = Input::IsHeld(positive[0]) || Input::IsHeld(positive[1]);
    const float down = Input::IsHeld(negative[0]) || Input::IsHeld(negative[1]);
    // Keys for both directions cancel each other out, and then the pads decide, just as when no
    // key is held.
    if (up != down) return up - down;
    for (const Pad* pad : Pad::All())
        for (const PadControl control : {stick, dPad})
            if (pad->Value(control) != 0) return pad->Value(control);
    return 0;
}

} // namespace

bool Input::IsHeld(Key key) {
    // Pad keys are split off first, so that their numbers are not used as places in `held`.
    if (key >= Key::PadButton0) return TestButton(anySlot, int(key) - int(Key::PadButton0), Held);
    return now.held[std::size_t(key)];
}

bool Input::WentDown(Key key) {
    if (key >= Key::PadButton0) return TestButton(anySlot, int(key) - int(Key::PadButton0), Pressed);
    return IsHeld(key) && now.HasChanged(key);
}

bool Input::WentUp(Key key) {
    if (key >= Key::PadButton0) return TestButton(anySlot, int(key) - int(Key::PadButton0), Released);
    return !IsHeld(key) && now.HasChanged(key);
}

bool Input::IsAnyHeld() { return now.held.any(); }
// Finds keys that are held now but were not in the frame before. Pads are not asked, here or in
// `IsAnyHeld`.
bool Input::AnyWentDown() { return (now.held & ~now.heldBefore).any(); }

Vec2 Input::MousePosition() { return now.mouse; }
float Input::MouseWheel() { return now.wheel; }
int Input::WheelStep() { return now.notch; }
const std::vector<Touch>& Input::Touches() { return now.touches; }
bool Input::AnyFingerWentDown() {
    return std::ranges::any_of(now.touches, [](const Touch& touch) { return touch.phase == TouchPhase::BEGAN; });
}

float Input::Axis(std::string_view name) {
    if (name == "Horizontal")
        return Direction({Key::RightArrow, Key::D}, {Key::LeftArrow, Key::A}, PadControl::LeftStickX, PadControl::DPadX);
    if (name == "Vertical")
        return Direction({Key::UpArrow, Key::W}, {Key::DownArrow, Key::S}, PadControl::LeftStickY, PadControl::DPadY);
    if (name == "Mouse ScrollWheel") return now.wheel;

    int slot, number;
    const std::string text(name);
    // "Axis" counts from 1 and "analog" from 0, hence the subtraction here only. "Axis 0" becomes
    // -1, which is out of range and gives 0.
    if (std::sscanf(text.c_str(), "Axis %d", &number) == 1) return NumberedAxisValue(anySlot, number - 1);
    if (std::sscanf(text.c_str(), "joystick %d analog %d", &slot, &number) == 2 && slot > 0)
        return NumberedAxisValue(slot - 1, number);
    return 0;
}

bool Input::IsHeld(std::string_view padButton) { return TestButton(padButton, Held); }
bool Input::WentDown(std::string_view padButton) { return TestButton(padButton, Pressed); }
bool Input::WentUp(std::string_view padButton) { return TestButton(padButton, Released); }

const std::string& Input::TypedText() { return now.typed; }
// The flag counts when Advance applies a text, not when the text is reported, so text still
// waiting at StopTyping is dropped.
void Input::StartTyping() { now.isTyping = true; }
void Input::StopTyping() { now.isTyping = false; }
bool Input::IsTyping() { return now.isTyping; }

void Input::Advance() {
    // The order matters: the values of the last frame are cleared first, then the waiting changes
    // are added, and the notches are counted last, when `wheel` holds the whole turn of this
    // frame.
    now.BeginFrame();
    Pad::BeginFrame();
    now.ApplyChanges();
    now.CountNotches();
}

void Input::Reset() {
    // `now` is a reference, so this overwrites the shared InputState itself.
    now = {};
    Pad::Reset();
}

} // namespace engine
