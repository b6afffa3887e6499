#pragma once

#include "input/pads/GamePadDevice.h"

#include <vector>

namespace Vask {

/// The buttons that stand for one action of a player.
class GamePadButtonBinding {
public:
    GamePadButtonBinding(GamePadButton button) : defaultButtons{button}, activeButtons{button} {}
    explicit GamePadButtonBinding(std::vector<GamePadButton> buttons)
        : defaultButtons(std::move(buttons)), activeButtons(defaultButtons) {}

    const std::vector<GamePadButton>& DefaultButtons() const { return defaultButtons; }
    const std::vector<GamePadButton>& ActiveButtons() const { return activeButtons; }

    // Whether any of the active buttons on this pad...
    bool ButtonDown(const GamePadDevice& pad) const { return Any(pad, &GamePadDevice::GetButtonDown); }     // went down
    bool ButtonUp(const GamePadDevice& pad) const { return Any(pad, &GamePadDevice::GetButtonUp); }         // went up
    bool ButtonPressed(const GamePadDevice& pad) const { return Any(pad, &GamePadDevice::GetButton); }      // is held

    void ResetBinding() { activeButtons = defaultButtons; }
    /// A button that is added twice has to be removed twice.
    void AddButton(GamePadButton button) { activeButtons.push_back(button); }
    void RemoveButton(GamePadButton button);

private:
    bool Any(const GamePadDevice& pad, bool (GamePadDevice::*question)(GamePadButton) const) const;

    std::vector<GamePadButton> defaultButtons;
    std::vector<GamePadButton> activeButtons;
};

} // namespace Vask
