#include "engine/input/InputFeed.h"

#include "engine/input/InputState.h"

namespace engine {

namespace {

InputState& now = InputState::now;

// `change` gives nothing when it can always happen, or false when it has to wait.
template<class Change>
void Add(Change change) {
    now.waiting.push_back([=] {
        if constexpr (std::is_void_v<decltype(change())>) return change(), true;
        else return change();
    });
}

} // namespace

void InputFeed::Press(Key key) { Add([=] { return now.SetKey(key, true); }); }
void InputFeed::Release(Key key) { Add([=] { return now.SetKey(key, false); }); }
void InputFeed::Type(std::string_view text) {
    Add([text = std::string(text)] {
        if (now.isTyping) now.typed += text;
    });
}

void InputFeed::MoveMouse(Vec2 position) {
    Add([=] {
        now.mouse = position;
        now.MoveFinger(Touch::mouse, position);
    });
}
void InputFeed::TurnWheel(float notches) { Add([=] { now.wheel += notches; }); }
void InputFeed::PutFinger(int id, Vec2 position) { Add([=] { return now.PutFinger(id, position); }); }
void InputFeed::MoveFinger(int id, Vec2 position) { Add([=] { return now.MoveFinger(id, position); }); }
void InputFeed::LiftFinger(int id) { Add([=] { return now.LiftFinger(id); }); }

void InputFeed::AttachPad(int device, std::string_view name) {
    Add([=, name = std::string(name)] { Pad::Attach(device, name); });
}
void InputFeed::DetachPad(int device) { Add([=] { Pad::Detach(device); }); }
void InputFeed::SetPad(int device, PadControl control, float value) {
    Add([=] { return Pad::Set(device, control, value); });
}

void InputFeed::ReleaseAll() { Add([] { return now.ReleaseAll() && Pad::Rest(); }); }

} // namespace engine
