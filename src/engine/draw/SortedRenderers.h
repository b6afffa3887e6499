#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Renderer;

/// A renderer and its place in the drawing order.
struct SortedRenderer {
    std::uint64_t high, low;        // the key, compared as one number
    const Renderer* renderer;
};

/// Sorts by key, in linear time.
void SortRenderers(std::vector<SortedRenderer>& renderers);

/// Turns floats into whole numbers with the same order.
std::uint32_t OrderedBits(float value);

} // namespace engine
