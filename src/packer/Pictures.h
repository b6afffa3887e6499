#pragma once

#include <filesystem>
#include <string>

namespace engine {
class Problems;
}

namespace packer {

struct Bitmap;

std::string ToPng(const Bitmap& bitmap);

/// Draws the pictures of a folder. Gives a bundle with their pages and sprites, all below `path`.
std::string PackPictures(const std::filesystem::path& folder, const std::string& path, const std::filesystem::path& drawings,
                         engine::Problems& problems);

} // namespace packer
