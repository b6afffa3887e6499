#pragma once

#include <string>

namespace Vask {

/// Returns the first file that is missing or damaged and that the game cannot start without, or an empty text. It checks
/// the built-in bundle, the index, and the base game's resources and scenes with all that they depend on, except sounds and
/// the levels' own scenes.
std::string FindDamagedEssential();
/// Returns the first missing or damaged file of all that is installed, except sounds. This takes a moment.
std::string FindDamaged();
/// Makes every DLC whose resources are damaged or missing count as not installed, and tells the player.
void LeaveOutDamaged();

} // namespace Vask
