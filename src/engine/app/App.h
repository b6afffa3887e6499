#pragma once

#include <string>

namespace engine {

/// The program from its first line to its exit code.
class App {
public:
    struct Game {
        std::string title;              // of the window
        std::string folder;             // of its data, below the system's place for such
        std::string firstScene;
        void (*start)() = nullptr;      // before the first scene opens
    };

    /// Reads the options, runs the game and gives the exit code: 0 when all frames ran that were asked for.
    static int Run(int argc, char** argv, const Game& game);
};

} // namespace engine
