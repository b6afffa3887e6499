#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

/// Returns a number for a text. It must never change, because saved profiles contain it as their checksum.
constexpr int32_t Hash(std::string_view text) {
    uint32_t hash = 0;
    for (char c : text) hash = 31 * hash + static_cast<unsigned char>(c);
    return static_cast<int32_t>(hash);
}

}  // namespace engine
