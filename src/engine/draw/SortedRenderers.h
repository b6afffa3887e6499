#pragma once

#include <cstdint>
#include <vector>

namespace engine {

class Renderer;

/// A renderer and its place in the drawing order.
struct SortedRenderer {
    std::uint64_t high, low;        // its place, as one number in two halves; the lowest is drawn first
    const Renderer* renderer;
};

/// Sorts by place, in linear time.
void SortRenderers(std::vector<SortedRenderer>& renderers);

/// Turns floats into whole numbers with the same order.
std::uint32_t OrderedBits(float value);

} // namespace engine
