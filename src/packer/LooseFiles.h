#pragma once

#include "packer/Cache.h"

#include <filesystem>
#include <map>
#include <string>

namespace engine {
class Problems;
}

namespace packer {

/// What the game reads from the disk itself, by its place beside the bundles. Files are taken as they are, but for what is
/// drawn: x.png.svg becomes the picture x.png, and x.mp4.svg with the sound recipe x.mp4.yaml the video x.mp4.
std::map<std::filesystem::path, std::string> ReadLooseFiles(const std::filesystem::path& folder, Cache& cache,
                                                            engine::Problems& problems);

} // namespace packer
