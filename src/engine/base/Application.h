#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// The program as the system sees it, apart from its window: its end, its language, and web pages that it opens.
class Application {
public:
    /// Without window, sound and pads.
    static bool Headless();
    static void SetHeadless(bool headless);

    /// Language and country as the system has them, like "de_DE"; "en_US" if it has none.
    static std::string Locale();

    /// The game ends after the current frame.
    static void Quit(int exitCode = 0);
    /// Quits with code 1, because something is missing that the game needs, and shows the reason to the player.
    static void Fail(std::string_view reason);
    static bool QuitRequested();
    static int ExitCode();
    /// Called once when the game ends, in the order of adding.
    static void AddQuitCallback(std::function<void()> callback);
    /// Called by the main loop at its end.
    static void RunQuitCallbacks();

    /// In the system's browser. Takes http and https only; headless, it merely logs the address.
    static bool OpenWebAddress(std::string_view address);
    /// The same for a page that comes with the game, by its place in the content folder.
    static bool OpenOwnPage(std::string_view file);
};

}  // namespace engine
