#pragma once

#include "database/levels/LevelData.h"
#include "flow/loading/LevelLoadingHelper.h"

#include <string_view>

/// Starts the game itself without drawing, and plays a level up to its second block. `skills` are as for `./run --skills`. Returns
/// false if the level does not get there.
bool OpenLevel(std::string_view path, Vask::LevelWishes wishes, std::string_view skills = "none");
void CloseLevel();
