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

/// Draws the pictures below a folder. Returns a bundle for each `art.yaml` in it; the paths of all assets begin with `path`.
std::vector<std::string> PackPictures(const std::filesystem::path& folder, const std::string& path, Cache& cache,
                                      engine::Problems& problems);

} // namespace packer
