#pragma once

#include "engine/app/Display.h"

#include <span>
#include <string>

namespace engine {

struct Option;

/// The program from its first line to its exit code.
class App {
public:
    struct Game {
        std::string title;              // of the window
        std::string folder;             // of its data, below the system's place for such
        std::string firstScene;
        void (*start)() = nullptr;      // before the first scene opens; it may quit
        std::span<const Option> options = {};           // of its own
        Display::Shapes shapes = {};
        std::string icon = "";          // of the window: a PNG beside the bundles
    };

    /// Reads the options, runs the game and gives the exit code: 0 when all frames ran that were asked for,
    /// and the game did not quit with another one.
    static int Run(int argc, char** argv, const Game& game);

    /// A scene for developers may lie in any bundle; a game that begins at its beginning opens what it needs by itself.
    static void OpenAllBundles();
};

} // namespace engine
