#pragma once

#include <filesystem>
#include <string>

namespace packer {

class Cache;

/// Returns an MP4 video of an animated drawing with the sound of a recipe, which decides how long the video is. Throws
/// std::runtime_error with the reason.
std::string FilmOf(const std::filesystem::path& drawing, const std::filesystem::path& recipe, Cache& cache);

} // namespace packer
