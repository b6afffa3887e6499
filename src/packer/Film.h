#pragma once

#include <filesystem>
#include <string>

namespace packer {

class Cache;

/// An animated drawing as an MP4 video. It lasts as long as the sound of the recipe beside it. Throws
/// std::runtime_error with the reason.
std::string FilmOf(const std::filesystem::path& drawing, const std::filesystem::path& recipe, Cache& cache);

} // namespace packer
