#pragma once

#include "engine/content/Data.h"

#include <string>

/// Makes game content with a single template in it, and opens it instead of any other content. Code can then load the template by
/// its `path`, such as "Projectiles/Bullet".
void OpenTemplate(const std::string& path, const engine::Data& data);
