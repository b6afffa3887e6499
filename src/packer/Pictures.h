#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace engine {
class Problems;
}

namespace packer {

class Cache;
struct Bitmap;

std::string ToPng(const Bitmap& bitmap);

/// Draws the pictures of a folder. Gives a bundle for each folder with an `art.yaml`, all below `path`.
std::vector<std::string> PackPictures(const std::filesystem::path& folder, const std::string& path, Cache& cache,
                                      engine::Problems& problems);

} // namespace packer
