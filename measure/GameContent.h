#pragma once

#include "engine/content/Data.h"

#include <string>

/// Content of a game that has only this template, below the base game's resources.
void OpenTemplate(const std::string& path, const engine::Data& data);
