#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Renderer;

/// Renderers in the order in which they are painted.
struct SortedRenderer {
    std::uint64_t high, low;        // compared as one number
    const Renderer* renderer;
};

/// In time that grows with their number only, and with how much of the keys differs at all.
void SortRenderers(std::vector<SortedRenderer>& renderers);

/// Floats as numbers with the same order.
std::uint32_t OrderedBits(float value);

} // namespace engine
