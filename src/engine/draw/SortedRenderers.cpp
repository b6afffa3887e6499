/*
 * Sorts renderers by their two-part place, and turns floats into integers that can be compared
 * instead. The bytes are counted in one pass for all sixteen rounds, which works because moving
 * items does not change how often a byte occurs.
 */
#include "engine/draw/SortedRenderers.h"

#include <array>
#include <bit>

namespace engine {

std::uint32_t OrderedBits(float value) {
    const std::uint32_t bits = std::bit_cast<std::uint32_t>(value + 0.0f);     // -0 becomes 0
    // The bits of negative floats grow as the value falls, so they are all flipped: -1 gives
    // 0x407fffff, below the 0xbf800000 of 1.
    return bits >> 31 ? ~bits : bits | 0x80000000u;
}

// A radix sort: byte by byte from the lowest. Bytes that are the same in all keys are skipped.
void SortRenderers(std::vector<SortedRenderer>& renderers) {
    static std::vector<SortedRenderer> other;
    if (renderers.empty()) return;
    std::array<std::array<std::uint32_t, 256>, 16> counts{};
    for (const SortedRenderer& item : renderers) {
        for (int i = 0; i < 8; i++) {
            counts[i][item.low >> (i * 8) & 255]++;
            counts[i + 8][item.high >> (i * 8) & 255]++;
        }
    }
    other.resize(renderers.size());
    for (int i = 0; i < 16; i++) {
        const int shift = i % 8 * 8;
        auto byteOf = [&](const SortedRenderer& item) { return (i < 8 ? item.low : item.high) >> shift & 255; };
        std::array<std::uint32_t, 256>& starts = counts[i];
        if (starts[byteOf(renderers.front())] == renderers.size()) continue;
        std::uint32_t next = 0;
        for (std::uint32_t& start : starts) {
            const std::uint32_t count = start;
            start = next;
            next += count;
        }
        // Going from front to back keeps items with equal bytes in the order that the lower bytes
        // gave them.
        for (const SortedRenderer& item : renderers) other[starts[byteOf(item)]++] = item;
        renderers.swap(other);
    }
}

} // namespace engine
