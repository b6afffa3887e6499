#pragma once

#include <span>

namespace engine {
struct Option;
}

namespace Vask {

/// For those who try out levels: a level opened directly, flown by the computer if they want, and what came of it in the
/// program's report.
class TestFlight {
public:
    /// On the command line.
    static std::span<const engine::Option> Options();
    /// Before the first scene opens. The program ends when there is no level of the wanted name.
    static void Prepare();
};

} // namespace Vask
