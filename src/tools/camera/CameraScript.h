#pragma once

#include <string>

namespace Vask {

class LevelData;

/// What the camera tool has recorded in a level, as elements of its timeline. For each element after which something
/// happens a remark says where to paste them; the level then takes as long as before.
std::string WriteCameraScript(const LevelData& level);

} // namespace Vask
