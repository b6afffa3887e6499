#include "engine/input/InputFeed.h"

#include "engine/input/InputState.h"

namespace engine {

namespace {

InputState& now = InputState::now;

// Adds a change of the input for the next frame. `thing` is the number of what changes, such as a key. If `change` returns false,
// it is called again a frame later.
template<class Change>
void Add(std::int64_t thing, Change change) {
    now.waiting.push_back({thing, [=] {
        if constexpr (std::is_void_v<decltype(change())>) return change(), true;
        else return change();
    }});
}

// Numbers for `thing` where it is no key. All fingers have that of the left mouse button, so that their changes keep their order.
constexpr auto fingers = std::int64_t(Key::MouseLeft);
constexpr std::int64_t text = 1 << 10;
constexpr std::int64_t wheel = text + 1;
constexpr std::int64_t coming = text + 2;          // pads that come and go

std::int64_t ThingOf(int device, PadControl control) {
    return (std::int64_t(std::uint32_t(device)) + 1) << 16 | std::int64_t(control);
}

} // namespace

void InputFeed::Press(Key key) {
    Add(std::int64_t(key), [=] { return now.SetKey(key, true); });
}
void InputFeed::Release(Key key) {
    Add(std::int64_t(key), [=] { return now.SetKey(key, false); });
}
void InputFeed::Type(std::string_view typed) {
    Add(text, [typed = std::string(typed)] {
        if (now.isTyping) now.typed += typed;
    });
}

void InputFeed::MoveMouse(Vec2 position) {
    Add(fingers, [=] {
        now.mouse = position;
        now.MoveFinger(Touch::mouse, position);
    });
}
void InputFeed::TurnWheel(float notches) {
    Add(wheel, [=] { now.wheel += notches; });
}
void InputFeed::PutFinger(int id, Vec2 position) {
    Add(fingers, [=] { return now.PutFinger(id, position); });
}
void InputFeed::MoveFinger(int id, Vec2 position) {
    Add(fingers, [=] { return now.MoveFinger(id, position); });
}
void InputFeed::LiftFinger(int id) {
    Add(fingers, [=] { return now.LiftFinger(id); });
}

void InputFeed::AttachPad(int device, std::string_view name) {
    Add(coming, [=, name = std::string(name)] { Pad::Attach(device, name); });
}
void InputFeed::DetachPad(int device) {
    Add(coming, [=] { Pad::Detach(device); });
}
void InputFeed::SetPad(int device, PadControl control, float value) {
    Add(ThingOf(device, control), [=] { return Pad::Set(device, control, value); });
}

void InputFeed::ReleaseAll() {
    Add(InputState::everything, [] { return now.ReleaseAll() && Pad::Rest(); });
}

} // namespace engine
