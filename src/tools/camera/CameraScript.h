#pragma once

#include <string>

namespace Vask {

class LevelData;

/// Returns what the camera tool has recorded in a level, as elements to paste into its timeline. A remark above each group says
/// where, and which delays to change so that the level takes as long as before.
std::string WriteCameraScript(const LevelData& level);

} // namespace Vask
