#pragma once

#include "core/constants/MainMenu.h"

namespace Vask {

/// A direction or button of a menu that steps when it is pressed, and again and again while it is held.
class HeldInput {
public:
    static constexpr float repeatSeconds = GameConstants::MainMenu::INPUT_DELAY;

    /// Once in every frame, with whether anything is held that steps, and whether something else keeps the last step pending.
    /// True in the frames in which it steps.
    bool Steps(bool isHeld, bool isKept = false);
    /// What is held now does not step until it repeats: it has opened this screen.
    void Swallow() { rest = repeatSeconds; }
    /// The last step is still held, and no other press counts beside it.
    bool IsPending() const { return rest > almostNone; }

private:
    static constexpr float almostNone = 1e-4f;

    float rest = 0;         // seconds until it may step again
};

} // namespace Vask
