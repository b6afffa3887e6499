#pragma once

#include "packer/Cache.h"

#include <filesystem>
#include <map>
#include <string>

namespace engine {
class Problems;
}

namespace packer {

/// Returns the files that the game reads without bundles, by their path below `folder`. Most are taken as they are, but
/// x.png.svg becomes the picture x.png, and x.mp4.svg with the sound recipe x.mp4.yaml the video x.mp4.
std::map<std::filesystem::path, std::string> ReadLooseFiles(const std::filesystem::path& folder, Cache& cache,
                                                            engine::Problems& problems);

} // namespace packer
