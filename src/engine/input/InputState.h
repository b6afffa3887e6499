#pragma once

#include "engine/input/Key.h"
#include "engine/input/Touch.h"

#include <bitset>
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
    int notch = 0;                      // that the wheel has completed
    float begunNotch = 0;
    int notchPause = 0;                 // frames that it has to rest before the next one
    std::string typed;
    bool isTyping = false;

    /// Something that has happened, and what it happened to: changes of the same thing keep their order.
    struct Change {
        std::int64_t thing;
        std::function<bool()> apply;
    };
    static constexpr std::int64_t everything = -1;
    std::vector<Change> waiting;

    void BeginFrame();
    /// Does all that need not wait.
    void ApplyChanges();
    void CountNotches();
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
