#pragma once

#include "engine/app/Display.h"

#include <span>
#include <string>

namespace engine {

struct Option;

/// The program around a game: its command line, window and main loop.
class App {
public:
    struct Game {
        std::string title;              // of the window
        std::string folder;             // name of the folder for saves and settings, in ~/.local/share or XDG_DATA_HOME
        std::string firstScene;
        void (*start)() = nullptr;      // called before the first scene opens; may call `Application::Quit`
        std::span<const Option> options = {};           // of the command line, besides the engine's
        Display::Shapes shapes = {};
        std::string icon = "";          // of the window: a PNG file in the content folder
    };

    /// Reads the options, runs the game and returns the exit code: 2 for wrong options, 1 if the game quit before it had run as
    /// many frames as `--frames` asks for, or if a screenshot or report could not be written, otherwise the one that the game
    /// quit with.
    static int Run(int argc, char** argv, const Game& game);

    /// Opens all asset bundles, for runs that begin with another scene than the first, since that may lie in any of them.
    /// Otherwise the game opens the bundles that it needs.
    static void OpenAllBundles();
};

} // namespace engine
