#pragma once

#include "engine/input/Key.h"
#include "engine/input/Touch.h"

#include <bitset>
#include <functional>
#include <string>
#include <vector>

namespace engine {

/// The state that Input shows. Its functions return false if a change must wait for the next frame, because the same key,
/// button or finger has changed in this one already.
struct InputState {
    std::bitset<512> held;              // the index is the number of the Key
    std::bitset<512> heldBefore;        // in the last frame
    std::vector<Touch> touches;
    int mainFinger = 0;                 // id of the finger that acts as the left mouse button, while that is held
    Vec2 mouse;
    float wheel = 0;
    int notch = 0;                      // -1 or 1 in the frame in which the wheel completes a notch, otherwise 0
    float begunNotch = 0;               // how far the wheel has turned towards the next notch, -1 to 1
    int notchPause = 0;                 // frames that the wheel must rest before a new notch can begin
    std::string typed;
    bool isTyping = false;

    /// A change of the input. `thing` is the number of what changes, such as a key: changes of the same thing keep their order.
    struct Change {
        std::int64_t thing;
        std::function<bool()> apply;
    };
    static constexpr std::int64_t everything = -1;      // a change of this `thing` keeps its order with all others
    std::vector<Change> waiting;

    void BeginFrame();
    /// Applies all changes that need not wait for another frame.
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
