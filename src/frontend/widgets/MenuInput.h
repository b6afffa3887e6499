#pragma once

#include "core/types/InputTypes.h"

namespace Vask {

class HeldInput;
class PlayerInfo;

/// The first player's keys and pad, for screens that also open in a level. In the main menu, transitions block them.
namespace MenuInput {

/// With `includeMouse`, the left mouse button counts as A in a level.
bool ButtonDown(GamePadButton button, bool includeMouse = false);

/// -1, 0 or 1 from the arrows, the d-pad or the left stick; right and up are positive. A HeldInput turns them into steps.
int Horizontal();
int Vertical();
/// For screens that also use the stick sideways: up and down need a stronger push.
int Vertical(float deadZone);

/// -1 or 1 when the left or right shoulder button goes down, to turn pages and tabs. `held` decides whether the press counts: see
/// HeldInput::Steps.
int Shoulder(HeldInput& held);

/// A step from tab to tab, or through what lies below the tabs. All are 0 in frames without a step.
struct Step {
    int tab = 0, right = 0, down = 0;
};
Step ReadStep(HeldInput& held);

/// The same for any player of the main menu. Only the first player can use the keyboard.
bool ButtonDown(GamePadButton button, const PlayerInfo& player);
int Horizontal(const PlayerInfo& player);
int Vertical(const PlayerInfo& player);

} // namespace MenuInput

} // namespace Vask
