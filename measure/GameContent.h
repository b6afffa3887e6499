#pragma once

#include "engine/content/Data.h"

#include <string>

/// Makes and opens game content that has only this template. `path` is as code loads it, such as "Projectiles/Bullet".
void OpenTemplate(const std::string& path, const engine::Data& data);
