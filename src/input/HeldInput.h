#pragma once

#include "core/constants/MainMenu.h"

namespace Vask {

/// A direction or button of a menu that steps when it is pressed, and again and again while it is held.
class HeldInput {
public:
    static constexpr float repeatSeconds = GameConstants::MainMenu::INPUT_DELAY;

    /// Once in every frame, with whether anything is held. True in the frames in which it steps.
    bool Steps(bool isHeld) { return Steps(isHeld, isHeld); }
    /// With buttons beside the sticks: what is pressed counts at once, but while any axis leans not so soon after the last.
    bool Steps(bool isPressed, bool isAnyAxisMoved);
    /// What is held now does not step until it repeats: it has opened this screen.
    void Swallow() { rest = repeatSeconds; }

private:
    float rest = 0;         // seconds until it may step again
};

} // namespace Vask
