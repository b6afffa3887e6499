#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace packer {

/// A drawing as one self-contained text.
struct SvgText {
    std::string text;
    float width = 0, height = 0;  // of its view box
};

/// Reads a drawing and makes it whole: `other.svg#id` may stand wherever `#id` may, the style sheets are laid over
/// it, and its animations stand still at the given moment (0..1 of their length). A PNG or JPEG becomes a drawing that
/// shows just that. Throws std::runtime_error with "file: reason", or for faulty XML "file:line: reason".
SvgText ComposeSvg(const std::filesystem::path& file, const std::vector<std::filesystem::path>& styles, float moment);

}  // namespace packer
