/*
 * Holds the input as the game sees it during one frame, and lets in the changes that wait in
 * `waiting`. A method such as SetKey or LiftFinger returns false when its change would hide
 * another one of this frame; ApplyChanges then keeps it for the next frame. Fingers and the left
 * mouse button are tied together through `mainFinger`, the finger that pressed the button and
 * moves the mouse.
 */
#include "engine/input/InputState.h"

namespace engine {

InputState InputState::now;

void InputState::BeginFrame() {
    heldBefore = held;
    wheel = 0;
    typed.clear();
    // Lifted fingers go before the loop below, which would otherwise turn them back into resting
    // ones.
    std::erase_if(touches, [](const Touch& touch) { return touch.phase == TouchPhase::ENDED; });
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::STATIONARY;
        touch.movement = {};
    }
}

void InputState::ApplyChanges() {
    std::vector<std::int64_t> late;
    const auto isLate = [&](std::int64_t thing) {
        return std::any_of(late.begin(), late.end(), [=](std::int64_t other) {
            return other == thing || other == everything || thing == everything;
        });
    };
    std::vector<Change> left;
    // `waiting` is emptied first, so that changes added while these are applied do not disturb the
    // loop.
    for (Change& change : std::exchange(waiting, {})) {
        // Once a change is late, later ones for the same thing are not even tried. With press,
        // release, press in one frame, the release waits; the second press would find the key
        // held, count as done and be lost.
        if (!isLate(change.thing) && change.apply()) continue;
        late.push_back(change.thing);
        left.push_back(std::move(change));
    }
    // Changes that were added meanwhile, by receivers of `Pad::attached` and `detached`, come last.
    left.insert(left.end(), std::make_move_iterator(waiting.begin()), std::make_move_iterator(waiting.end()));
    waiting = std::move(left);
}

// A mouse wheel sends whole notches. A trackpad sends many small parts: all that come without a rest belong to the same swipe.
void InputState::CountNotches() {
    const int rest = wheel == std::trunc(wheel) ? 1 : 3;        // frames
    // During the pause any turn of the wheel starts it afresh, so the tail of a swipe gives no
    // second notch.
    if (notchPause > 0) notchPause = wheel == 0 ? notchPause - 1 : rest;
    // Parts add up, and a change of direction starts over. Parts of 0.4 make 0.4, 0.8 and 1.2, so
    // the third frame gives the notch.
    begunNotch = notchPause > 0 ? 0 : wheel * begunNotch < 0 ? wheel : begunNotch + wheel;
    notch = int(std::clamp(begunNotch, -1.0f, 1.0f));
    if (notch == 0) return;
    begunNotch = 0;
    notchPause = rest;
}

bool InputState::SetKey(Key key, bool isDown) {
    const auto number = std::size_t(key);
    if (number >= held.size() || held[number] == isDown) return true;
    // A second change in the same frame would cancel the first unseen, so it waits.
    if (HasChanged(key)) return false;
    held[number] = isDown;
    return true;
}

Touch* InputState::FindFinger(int id) {
    for (Touch& touch : touches)
        if (touch.id == id) return &touch;
    return nullptr;
}

bool InputState::PutFinger(int id, Vec2 position) {
    // A finger with this id that is still down needs nothing; a lifted one must first leave the
    // list in BeginFrame.
    if (const Touch* old = FindFinger(id)) return old->phase != TouchPhase::ENDED;
    if (!held[std::size_t(Key::MouseLeft)]) {
        if (!SetKey(Key::MouseLeft, true)) return false;
        mainFinger = id;
        mouse = position;
    }
    touches.push_back({id, TouchPhase::BEGAN, position, {}});
    return true;
}

bool InputState::MoveFinger(int id, Vec2 position) {
    Touch* touch = FindFinger(id);
    if (!touch || touch->phase == TouchPhase::ENDED) return true;
    touch->movement += position - touch->position;
    touch->position = position;
    // A finger that has just begun keeps that phase, so that moving it at once does not hide its
    // start.
    if (touch->phase == TouchPhase::STATIONARY) touch->phase = TouchPhase::MOVED;
    if (id == mainFinger) mouse = position;
    return true;
}

bool InputState::LiftFinger(int id) {
    Touch* touch = FindFinger(id);
    if (!touch || touch->phase == TouchPhase::ENDED) return true;
    if (touch->phase == TouchPhase::BEGAN) return false;
    touch->phase = TouchPhase::ENDED;
    if (id == mainFinger) SetKey(Key::MouseLeft, false);
    return true;
}

bool InputState::ReleaseAll() {
    // All checks come before any release, so a refusal leaves everything as it was.
    if ((held & ~heldBefore).any()) return false;
    for (const Touch& touch : touches)
        if (touch.phase == TouchPhase::BEGAN) return false;
    for (const Touch& touch : std::vector(touches)) LiftFinger(touch.id);
    held.reset();
    return true;
}

} // namespace engine
