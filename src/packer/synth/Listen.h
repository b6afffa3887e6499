#pragma once

#include <string>
#include <vector>

namespace packer {

/// For people who write recipes of sounds and songs. Reads recipe files, saves each of their sounds as a WAV file in a folder,
/// and prints how long and loud it is. Returns the exit code of the program: 1 when a recipe had problems.
int Listen(const std::vector<std::string>& recipes, const std::string& folder);

}
