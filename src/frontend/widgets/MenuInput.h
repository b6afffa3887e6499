#pragma once

#include "core/types/InputTypes.h"

namespace Vask {

class PlayerInfo;

/// The first player's keys and pad, for screens that also open in a level. With a hub they are silent during transitions.
namespace MenuInput {

/// In a level the left mouse button can count as A.
bool ButtonDown(GamePadButton button, bool includeMouse = false);

/// -1, 0 or 1 from the arrows, the d-pad or the left stick; right and up are positive. A HeldInput makes steps of it.
int Horizontal();
int Vertical();
/// For where the stick also goes sideways, and has to lean further.
int Vertical(float deadZone);

/// The same for any player of the main menu. The keys are only the first one's.
bool ButtonDown(GamePadButton button, const PlayerInfo& player);
int Horizontal(const PlayerInfo& player);
int Vertical(const PlayerInfo& player);

} // namespace MenuInput

} // namespace Vask
