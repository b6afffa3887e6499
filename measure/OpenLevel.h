#pragma once

#include "database/levels/LevelData.h"

#include <functional>
#include <string_view>

/// The game itself without drawing, in a changed level, at the beginning of its second block. False when it does not get there.
bool OpenLevel(std::string_view path, std::function<void(Vask::LevelData&)> change);
void CloseLevel();
