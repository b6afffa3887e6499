#pragma once

#include "database/levels/LevelData.h"
#include "flow/loading/LevelLoadingHelper.h"

#include <string_view>

/// Starts anew with the game's built content.
void OpenContent();
/// Starts the game without drawing, and loads a level. `skills` are the skills lent to the squad: "none", "all", or a list as for
/// the option `--skills` of `./run`.
void LoadLevel(std::string_view path, Vask::LevelWishes wishes, std::string_view skills = "none");
/// Loads a level as `LoadLevel` does, and plays until the second section (block) of the level's timeline begins.
void OpenLevel(std::string_view path, Vask::LevelWishes wishes, std::string_view skills = "none");
void CloseLevel();
