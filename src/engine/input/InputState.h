#pragma once

#include "engine/input/Key.h"
#include "engine/input/Touch.h"

#include <bitset>
#include <deque>
#include <functional>
#include <string>
#include <vector>

namespace engine {

/// What Input answers from. A change gives false when it has to wait for the next frame, because the key, button or
/// finger has changed in this one already.
struct InputState {
    std::bitset<512> held;              // by number of the key
    std::bitset<512> heldBefore;        // in the last frame
    std::vector<Touch> touches;
    int mainFinger = 0;                 // the one that is the left mouse button, while that is held
    Vec2 mouse;
    float wheel = 0;
    std::string typed;
    bool isTyping = false;

    std::deque<std::function<bool()>> waiting;

    void BeginFrame();
    bool SetKey(Key key, bool isDown);
    bool PutFinger(int id, Vec2 position);
    bool MoveFinger(int id, Vec2 position);
    bool LiftFinger(int id);
    bool ReleaseAll();

    bool HasChanged(Key key) const { return held[std::size_t(key)] != heldBefore[std::size_t(key)]; }
    Touch* FindFinger(int id);

    static InputState now;
};

} // namespace engine
