#pragma once

#include <array>
#include <functional>
#include <string>

namespace Vask {

/// A code for developers: tapping the levels with these numbers, in this order, runs `cheatAction`.
struct Cheat {
    std::array<int, 5> code{};
    std::string successString;
    std::function<void()> cheatAction = nullptr;
    std::size_t progress = 0;

    /// True if this tap completes the code. A wrong tap does not count as the first of a new try.
    bool RegisterInput(int key);
};

} // namespace Vask
