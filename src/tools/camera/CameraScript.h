#pragma once

#include <string>

namespace Vask {

class LevelData;

/// Returns the camera events that were recorded in a level, as YAML to paste into its timeline. A comment above each group names
/// the element to paste the group below, and the delays that keep the level as long as before.
std::string WriteCameraScript(const LevelData& level);

} // namespace Vask
