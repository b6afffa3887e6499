#pragma once

#include <string>

namespace Vask {

/// The first file that the game cannot do without and that is missing or damaged; empty when all are well. These are the
/// built-in bundle, the index, and the base game's scenes and resources with all that they need but sound.
std::string FindDamagedEssential();
/// The first such file of all that is installed. That takes a moment.
std::string FindDamaged();
/// A content whose records are damaged counts as not installed, and the player is told.
void LeaveOutDamaged();

} // namespace Vask
