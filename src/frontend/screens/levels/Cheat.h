#pragma once

#include <array>
#include <functional>
#include <string>

namespace Vask {

/// Five level numbers that a developer taps in a row.
struct Cheat {
    std::array<int, 5> code{};
    std::string successString;
    std::function<void()> cheatAction = nullptr;
    std::size_t progress = 0;

    /// True if this tap completes the code. A wrong tap does not count as the first of a new try.
    bool RegisterInput(int key);
};

} // namespace Vask
