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

/// Makes sprites from the SVG, PNG and JPEG files below a folder, and packs them into a bundle for each `art.yaml` there.
/// Returns the bytes of these bundles. The paths of all assets begin with `path`.
std::vector<std::string> PackPictures(const std::filesystem::path& folder, const std::string& path, Cache& cache,
                                      engine::Problems& problems);

} // namespace packer
