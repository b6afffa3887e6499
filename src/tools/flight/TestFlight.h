#pragma once

#include <span>

namespace engine {
struct Option;
}

namespace Vask {

/// Opens a level directly for developers who try it out, lets the computer fly it if they want, and adds the result to the
/// program's report.
class TestFlight {
public:
    /// For the command line.
    static std::span<const engine::Option> Options();
    /// Call it before the first scene opens. The program ends when there is no level of the wanted name.
    static void Prepare();
};

} // namespace Vask
