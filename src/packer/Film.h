#pragma once

#include <filesystem>
#include <string>

namespace packer {

class Cache;

/// Returns an MP4 video of an animated SVG drawing, with a sound. `recipe` is a file that describes how to synthesise the
/// sound. The video is as long as the sound. Throws std::runtime_error with the reason if something is wrong.
std::string FilmOf(const std::filesystem::path& drawing, const std::filesystem::path& recipe, Cache& cache);

} // namespace packer
