#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace engine {

/// What the command line asks for.
struct Options {
    bool isHeadless = false;
    int frames = 0;                     // 0: until somebody quits
    std::optional<std::uint64_t> seed;
    std::string screenshot;
    int every = 0;                      // frames from one screenshot to the next; 0: only the last one
    std::string input;
    std::string report;
    std::string data;
    std::string scene;
    int width = 1280;
    int height = 720;
    float notch = 0;                    // covered on the left, as a part of the width
    bool isFullScreen = false;
    bool isKeyboardPad = false;

    /// The exit code when the program has nothing more to do.
    std::optional<int> Read(int argc, const char* const* argv);

    /// Nobody plays: everything must go as it went the last time.
    bool IsRepeatable() const { return isHeadless || !input.empty(); }
};

} // namespace engine
