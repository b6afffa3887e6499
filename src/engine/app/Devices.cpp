/*
 * Empties SDL's event queue in `Poll` and turns the events into calls of InputFeed, Display and
 * Frame, so that the game does not deal with SDL's events itself. Mouse and finger places are
 * first converted from the window to pixels of the picture. The opened pads, the fingers' numbers
 * and the keyboard's role as a pad are kept in variables of this file, which the event handlers
 * share with `Rumble` and `Close`. `Open` starts SDL's pad support, after which pads arrive as
 * events, and `Close` lets go of them before it ends that support.
 */
#include "engine/app/Devices.h"

#include "engine/app/Display.h"
#include "engine/app/Frame.h"
#include "engine/base/Application.h"
#include "engine/base/Log.h"
#include "engine/draw/GraphicsContext.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/InputFeed.h"

#include <SDL.h>

namespace engine {

namespace {

// Far above SDL's numbers for pads, which count up from 0, so that the keyboard cannot be mistaken
// for one of them.
constexpr int keyboardPad = 1 << 30;    // the keyboard's device number while it serves as a pad
constexpr float stickRest = 0.15f;      // dead zone (0..1), because worn sticks do not return to 0
constexpr float triggerRest = 0.03f;

// Owns its controller: `OnPadAdded` opens it and `OnPadRemoved` closes it.
struct PadDevice {
    SDL_GameController* controller;
    Vec2 rumble;                        // strength of its two motors, 0..1
    int rumbleAge = 0;                  // calls of `Rumble` since the motors were last set
};
// The key is SDL's instance id, which stays the same while a pad is connected, unlike its index in
// the list of devices.
std::map<int, PadDevice> pads;
std::vector<SDL_FingerID> fingers;      // the index is our number for a finger, the value SDL's id + 1; 0: the number is free
bool isKeyboardPad = false;

// ---- places in the window

glm::ivec2 WindowSize() {
    // Without a window, the picture's own size stands in for it.
    glm::ivec2 size(Screen::width, Screen::height);
    if (const GraphicsContext* context = GraphicsContext::Current()) SDL_GetWindowSize(context->Window(), &size.x, &size.y);
    return size;
}

// Converts a place in the window (from its upper left corner, in its units) to pixels of the picture (from its lower left).
Vec2 InPicture(Vec2 place) {
    // With a picture 1600 wide behind a bar of 100, x = 900 gives (900 - 100) / 1600 = 0.5, the
    // middle of the picture. Nothing is clamped, so places on the bars lie below 0 or beyond the
    // picture's size.
    const glm::ivec2 window = WindowSize();
    const Rect picture = GraphicsContext::PictureIn(window.x, window.y);
    return {(place.x - picture.x) / picture.width * float(Screen::width),
            (1 - (place.y - picture.y) / picture.height) * float(Screen::height)};
}
// The mouse comes in whole units, so half a unit is added to mean the middle of one. Fingers come
// as parts (0..1) of the window and need only its size.
Vec2 FromWindow(float x, float y) { return InPicture({x + 0.5f, y + 0.5f}); }
Vec2 FromFinger(const SDL_TouchFingerEvent& touch) { return InPicture(Vec2(touch.x, touch.y) * Vec2(WindowSize())); }

// ---- keys, mouse, touch

struct PadKey {
    SDL_Scancode key;
    PadControl control;
    float value;
};
// `value` is what the control gets while the key is down; on release it gets 0. Two keys share one
// axis with opposite signs.
constexpr PadKey padKeys[] = {
    {SDL_SCANCODE_A, PadControl::LeftStickX, -1}, {SDL_SCANCODE_D, PadControl::LeftStickX, 1},
    {SDL_SCANCODE_S, PadControl::LeftStickY, -1}, {SDL_SCANCODE_W, PadControl::LeftStickY, 1},
    {SDL_SCANCODE_LEFT, PadControl::DPadX, -1},   {SDL_SCANCODE_RIGHT, PadControl::DPadX, 1},
    {SDL_SCANCODE_DOWN, PadControl::DPadY, -1},   {SDL_SCANCODE_UP, PadControl::DPadY, 1},
    {SDL_SCANCODE_RETURN, PadControl::A, 1},      {SDL_SCANCODE_BACKSPACE, PadControl::B, 1},
    {SDL_SCANCODE_X, PadControl::X, 1},           {SDL_SCANCODE_Y, PadControl::Y, 1},
    {SDL_SCANCODE_Q, PadControl::LeftBumper, 1},  {SDL_SCANCODE_E, PadControl::RightBumper, 1},
    {SDL_SCANCODE_TAB, PadControl::Menu, 1},
};

void OnKey(const SDL_KeyboardEvent& event) {
    // A key held down repeats its event, but should count as one press.
    if (event.repeat) return;
    const SDL_Scancode code = event.keysym.scancode;
    // Keys in the table go to the pad alone and do not reach the game as keys. Others go on below.
    if (isKeyboardPad)
        for (const PadKey& key : padKeys)
            if (key.key == code) return InputFeed::SetPad(keyboardPad, key.control, event.state ? key.value : 0);
    // The back key of a phone is Escape. All other keys have the numbers of SDL's scancodes.
    const Key key = code == SDL_SCANCODE_AC_BACK ? Key::Escape : Key(code);
    // Numbers from here on belong to the mouse buttons, so a scancode this high must not be passed
    // on as a key.
    if (key >= Key::MouseLeft) return;
    if (event.state) InputFeed::Press(key);
    else InputFeed::Release(key);
}

// The left button acts as a finger with the number `Touch::mouse`, while the right and middle ones
// are keys. Other buttons are ignored.
void OnMouseButton(const SDL_MouseButtonEvent& event) {
    const Vec2 place = FromWindow(float(event.x), float(event.y));
    if (event.button == SDL_BUTTON_LEFT) {
        if (event.state) InputFeed::PutFinger(Touch::mouse, place);
        else InputFeed::LiftFinger(Touch::mouse);
    } else if (event.button == SDL_BUTTON_RIGHT || event.button == SDL_BUTTON_MIDDLE) {
        const Key key = event.button == SDL_BUTTON_RIGHT ? Key::MouseRight : Key::MouseMiddle;
        if (event.state) InputFeed::Press(key);
        else InputFeed::Release(key);
    }
}

// Returns our number for a finger. SDL's ids can be any numbers; ours count from 0, and are used again after a finger is lifted.
int NumberOf(SDL_FingerID id) {
    // The first pass looks for the finger itself, the second for a free number. With {8, 0, 6}, id
    // 5 is found as 6 at index 2, while the new id 9 takes index 1 and stores 10 there. In the
    // other order, a finger that is already down could get a second number as soon as a lower one
    // is free.
    for (const SDL_FingerID wanted : {id + 1, SDL_FingerID(0)})
        for (std::size_t i = 0; i < fingers.size(); ++i)
            if (fingers[i] == wanted) return fingers[i] = id + 1, int(i);
    fingers.push_back(id + 1);
    return int(fingers.size()) - 1;
}

// A lifted finger is moved to its last place before it is lifted. Its number becomes free only
// after that, so that InputFeed gets the same number to the end.
void OnFinger(const SDL_TouchFingerEvent& event) {
    const int finger = NumberOf(event.fingerId);
    if (event.type == SDL_FINGERDOWN) InputFeed::PutFinger(finger, FromFinger(event));
    else InputFeed::MoveFinger(finger, FromFinger(event));
    if (event.type != SDL_FINGERUP) return;
    InputFeed::LiftFinger(finger);
    fingers[std::size_t(finger)] = 0;
}

// ---- pads

void OnPadAdded(int index) {
    // Takes an index in SDL's list of devices, whereas the other pad events carry the instance id.
    // Hence the id is asked for once the pad is open.
    SDL_GameController* controller = SDL_GameControllerOpen(index);
    if (!controller) return LogWarning("Could not open a pad: ", SDL_GetError());
    const int device = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(controller));
    // SDL counts how often a pad is opened. If this one is known already, closing it takes back
    // only the count just added, and the entry in `pads` stays valid.
    if (!pads.try_emplace(device, PadDevice{controller, {}, 0}).second) return SDL_GameControllerClose(controller);
    const char* name = SDL_GameControllerName(controller);
    InputFeed::AttachPad(device, name ? name : "Pad");
}

// Also called by `Close`. `device` is a copy, so it can still be used after the entry is erased.
void OnPadRemoved(int device) {
    const auto pad = pads.find(device);
    if (pad == pads.end()) return;
    SDL_GameControllerClose(pad->second.controller);
    pads.erase(pad);
    InputFeed::DetachPad(device);
}

void OnPadButton(const SDL_ControllerButtonEvent& event) {
    const auto pad = pads.find(event.which);
    if (pad == pads.end()) return;
    // Asks for the present state of a button, because the axis of the directional pad depends on
    // two of them: left and right together give 1 - 1 = 0, and letting go of left then gives 1.
    const auto held = [&](SDL_GameControllerButton button) {
        return int(SDL_GameControllerGetButton(pad->second.controller, button));
    };
    static const std::map<int, PadControl> buttons = {
        {SDL_CONTROLLER_BUTTON_A, PadControl::A},
        {SDL_CONTROLLER_BUTTON_B, PadControl::B},
        {SDL_CONTROLLER_BUTTON_X, PadControl::X},
        {SDL_CONTROLLER_BUTTON_Y, PadControl::Y},
        {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, PadControl::LeftBumper},
        {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, PadControl::RightBumper},
        {SDL_CONTROLLER_BUTTON_LEFTSTICK, PadControl::LeftStickPress},
        {SDL_CONTROLLER_BUTTON_RIGHTSTICK, PadControl::RightStickPress},
        {SDL_CONTROLLER_BUTTON_START, PadControl::Menu},
    };
    switch (event.button) {
    case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
    case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
        return InputFeed::SetPad(event.which, PadControl::DPadX,
                                 float(held(SDL_CONTROLLER_BUTTON_DPAD_RIGHT) - held(SDL_CONTROLLER_BUTTON_DPAD_LEFT)));
    case SDL_CONTROLLER_BUTTON_DPAD_UP:
    case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
        return InputFeed::SetPad(event.which, PadControl::DPadY,
                                 float(held(SDL_CONTROLLER_BUTTON_DPAD_UP) - held(SDL_CONTROLLER_BUTTON_DPAD_DOWN)));
    }
    // Buttons that are not in the map are ignored.
    if (const auto button = buttons.find(event.button); button != buttons.end())
        InputFeed::SetPad(event.which, button->second, float(event.state));
}

// Returns 0 for a stick or trigger within its dead zone `rest`, and beyond it a value that grows evenly up to 1.
float BeyondRest(float way, float rest) { return std::clamp((way - rest) / (1 - rest), 0.0f, 1.0f); }

void OnPadAxis(const SDL_ControllerAxisEvent& event) {
    const auto pad = pads.find(event.which);
    if (pad == pads.end()) return;
    // SDL's axes reach from -32768 to 32767, so the result can lie a little below -1. `BeyondRest`
    // clamps what comes of it.
    const auto way = [&](int axis) {
        return float(SDL_GameControllerGetAxis(pad->second.controller, SDL_GameControllerAxis(axis))) / 32767;
    };
    const auto setTrigger = [&](PadControl control) {
        InputFeed::SetPad(event.which, control, BeyondRest(way(event.axis), triggerRest));
    };
    // The dead zone applies to the length of the stick's way, not to each axis, so that its
    // direction is kept: (0.3, 0.4) has length 0.5, which becomes 0.35 / 0.85 = 0.41, giving about
    // (0.25, 0.33). Both axes are set on an event of either, since each changes the length. Y is
    // negated because SDL counts it downwards. The comparison also prevents a division by 0 at
    // rest.
    const auto setStick = [&](int x, int y, PadControl controlX, PadControl controlY) {
        Vec2 stick(way(x), -way(y));
        const float length = glm::length(stick);
        stick = length > stickRest ? stick * (BeyondRest(length, stickRest) / length) : Vec2();
        InputFeed::SetPad(event.which, controlX, stick.x);
        InputFeed::SetPad(event.which, controlY, stick.y);
    };
    switch (event.axis) {
    case SDL_CONTROLLER_AXIS_LEFTX:
    case SDL_CONTROLLER_AXIS_LEFTY:
        return setStick(SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY, PadControl::LeftStickX,
                        PadControl::LeftStickY);
    case SDL_CONTROLLER_AXIS_RIGHTX:
    case SDL_CONTROLLER_AXIS_RIGHTY:
        return setStick(SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY, PadControl::RightStickX,
                        PadControl::RightStickY);
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT: return setTrigger(PadControl::LeftTrigger);
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT: return setTrigger(PadControl::RightTrigger);
    }
}

// ---- window

void OnWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: return Display::FollowWindow();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        Display::FitWindow();
        return Frame::Focus(true);
    // Keys let go while another window has the focus are not reported here, so they would seem
    // held until pressed again.
    case SDL_WINDOWEVENT_FOCUS_LOST:
        InputFeed::ReleaseAll();
        return Frame::Focus(false);
    }
}

// Events of other types are dropped.
void OnEvent(const SDL_Event& event) {
    switch (event.type) {
    case SDL_WINDOWEVENT: return OnWindow(event.window);
    case SDL_KEYDOWN:
    case SDL_KEYUP: return OnKey(event.key);
    case SDL_TEXTINPUT: return InputFeed::Type(event.text.text);
    case SDL_MOUSEMOTION: return InputFeed::MoveMouse(FromWindow(float(event.motion.x), float(event.motion.y)));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: return OnMouseButton(event.button);
    case SDL_MOUSEWHEEL: return InputFeed::TurnWheel(event.wheel.preciseY);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: return OnFinger(event.tfinger);
    case SDL_CONTROLLERDEVICEADDED: return OnPadAdded(event.cdevice.which);
    case SDL_CONTROLLERDEVICEREMOVED: return OnPadRemoved(event.cdevice.which);
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: return OnPadButton(event.cbutton);
    case SDL_CONTROLLERAXISMOTION: return OnPadAxis(event.caxis);
    }
}

} // namespace

void Devices::Open() {
    // SDL must not turn touches into mouse clicks, nor clicks into touches, because Input does both itself.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) LogWarning("Game pads do not work: ", SDL_GetError());
}

// The pads must be closed while SDL's pad support still runs, so it ends last.
void Devices::Close() {
    while (!pads.empty()) OnPadRemoved(pads.begin()->first);
    fingers.clear();
    SetKeyboardPad(false);
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void Devices::Poll(bool isScripted) {
    // SDL sends text events only while text input is active. It is switched only when the game's
    // wish differs from SDL's state, not in every frame.
    if (Input::IsTyping() != bool(SDL_IsTextInputActive())) Input::IsTyping() ? SDL_StartTextInput() : SDL_StopTextInput();
    for (SDL_Event event; SDL_PollEvent(&event);) {
        // Events are taken from the queue during a script too, so that they do not wait there and
        // arrive after it.
        if (event.type == SDL_QUIT) Application::Quit();
        else if (!isScripted) OnEvent(event);
    }
}

void Devices::Rumble() {
    // Motors run for a second (`lasting`, in ms) and are told again every 30 calls, so that they stop if the game hangs.
    constexpr int lasting = 1000, refreshAfter = 30;
    for (const Pad* pad : Pad::All()) {
        // The keyboard has no entry in `pads` and so is skipped here.
        const auto found = pads.find(pad->device);
        if (found == pads.end()) continue;
        PadDevice& device = found->second;
        const Vec2 wanted = glm::clamp(pad->Rumbling(), 0.0f, 1.0f);
        // The age grows only while the motors should run, so motors at rest are not told again.
        // After a change, 29 calls with the same strength do nothing and the 30th sends it anew. A
        // change to 0 is sent at once by the comparison below.
        const bool isStale = wanted != Vec2() && ++device.rumbleAge >= refreshAfter;
        if (wanted == device.rumble && !isStale) continue;
        device.rumble = wanted;
        device.rumbleAge = 0;
        // The clamp above keeps these products within 16 bits: 0.5 becomes 32767.
        SDL_GameControllerRumble(device.controller, Uint16(wanted.x * 65535), Uint16(wanted.y * 65535), lasting);
    }
}

// Does nothing if the state is the same, so the pad is not attached twice and `Close` can call
// this in either state.
void Devices::SetKeyboardPad(bool isPad) {
    if (isPad == isKeyboardPad) return;
    isKeyboardPad = isPad;
    if (isPad) InputFeed::AttachPad(keyboardPad, "Keyboard");
    else InputFeed::DetachPad(keyboardPad);
}

} // namespace engine
