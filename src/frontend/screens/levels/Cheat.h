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

    /// True when this tap completes it. A wrong one does not count as a new beginning.
    bool RegisterInput(int key);
};

} // namespace Vask
