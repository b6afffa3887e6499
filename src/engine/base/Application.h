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

    /// Ends the game after the current frame.
    static void Quit(int exitCode = 0);
    /// Quits with code 1, because something is missing that the game needs. A message box tells the player the first such reason.
    static void Fail(std::string_view reason);
    static bool QuitRequested();
    static int ExitCode();
    /// Adds a function to be called once when the game ends, after those that were added before.
    static void AddQuitCallback(std::function<void()> callback);
    /// Called by the main loop at its end.
    static void RunQuitCallbacks();

    /// Opens the address in the system's browser. Takes http and https only; headless, it merely logs the address.
    static bool OpenWebAddress(std::string_view address);
    /// Opens a page that comes with the game. `file` is its path in the content folder.
    static bool OpenOwnPage(std::string_view file);
};

}  // namespace engine
