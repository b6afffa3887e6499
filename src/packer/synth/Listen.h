#pragma once

#include <string>
#include <vector>

namespace packer {

/// For people who write recipes: plays them into WAV files in a folder and tells how long and loud each sound is.
/// Gives the exit code of a program: 1 when a recipe had problems.
int Listen(const std::vector<std::string>& recipes, const std::string& folder);

}
