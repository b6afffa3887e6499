#pragma once

namespace Vask {

/// What one player presses, on their own pad or on any pad that belongs to nobody.
class PlayerInput {
public:
    static constexpr int AnyUnusedPad = -1;

    explicit PlayerInput(int gamePadIndex) : gamePadIndex(gamePadIndex) {}

    int gamePadIndex;                   // the pad's slot, or AnyUnusedPad
    bool TouchFireTrigger = false;      // fire is held, or on by itself

    bool GetFireState() const { return TouchFireTrigger; }

    // A pad of their own answers in the frame in which the button went down, others as long as it is held.
    bool GetActionAPressed() const;
    bool GetBackPressed() const;
    /// Escape too. Not while a skip runs, the screen is covered, or the level begins.
    bool GetPause() const;
};

} // namespace Vask
