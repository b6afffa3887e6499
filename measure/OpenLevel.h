#pragma once

#include "database/levels/LevelData.h"
#include "flow/loading/LevelLoadingHelper.h"

#include <string_view>

/// The game itself without drawing, in a level as it is wished, at the beginning of its second block. False when it does not get there.
bool OpenLevel(std::string_view path, Vask::LevelWishes wishes, std::string_view skills = "none");
void CloseLevel();
