#pragma once

#include "core/constants/MainMenu.h"

namespace Vask {

/// Lets a menu take a step when a direction or button is pressed, and one step after the other while it is held.
class HeldInput {
public:
    static constexpr float repeatSeconds = GameConstants::MainMenu::INPUT_DELAY;

    /// Called in every frame. Returns true in the frames in which the menu is to step.
    bool Steps(bool isHeld) { return Steps(isHeld, isHeld); }
    /// For buttons and sticks together. `isPressed`: a button went down in this frame, or a stick is held in a direction. While
    /// any axis is moved, steps come with a pause in between; otherwise each press of a button counts at once.
    bool Steps(bool isPressed, bool isAnyAxisMoved);
    /// Called when a press has opened a screen. While that press is still held, the first step comes only after the usual pause.
    void Swallow() { rest = repeatSeconds; }
    /// Whether the pause after the last step still lasts, in which no press counts.
    bool IsPending() const { return rest > almostNone; }

private:
    static constexpr float almostNone = 1e-4f;

    float rest = 0;         // seconds until it may step again
};

} // namespace Vask
