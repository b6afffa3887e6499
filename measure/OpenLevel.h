#pragma once

#include "database/levels/LevelData.h"
#include "flow/loading/LevelLoadingHelper.h"

#include <string_view>

/// Starts the game without drawing, and plays a level until the second section (block) of its timeline begins. `skills` are the
/// skills lent to the squad: "none", "all", or a list as for the option `--skills` of `./run`. Returns false if the level does
/// not get so far.
bool OpenLevel(std::string_view path, Vask::LevelWishes wishes, std::string_view skills = "none");
void CloseLevel();
