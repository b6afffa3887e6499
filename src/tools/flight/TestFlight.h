#pragma once

#include <span>

namespace engine {
struct Option;
}

namespace Vask {

/// Opens a level directly for developers who try it out, and lets the computer fly it if they want. How the flight went is added
/// to the report that the program saves with --report.
class TestFlight {
public:
    /// Returns the options of the command line that ask for such a flight.
    static std::span<const engine::Option> Options();
    /// Carries the options out. Call it before the first scene opens. Quits the program if there is no level of the wanted name.
    static void Prepare();
};

} // namespace Vask
