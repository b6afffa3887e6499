#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

struct Option;

/// What the command line asks for.
struct Options {
    bool isHeadless = false;
    int frames = 0;                     // how many to run; 0: until somebody quits
    std::optional<std::uint64_t> seed;
    std::string screenshot;
    int every = 0;                      // frames from one screenshot to the next; 0: only the last one
    std::string record;
    std::string hear;                   // the only mixer group to record; empty: all sounds
    std::string input;
    std::string report;
    std::string data;
    std::string scene;
    int width = 1280;
    int height = 720;
    float notch = 0;                    // the part (0..1) of the width that a notch covers, on the left
    bool isFullScreen = false;
    bool isKeyboardPad = false;

    /// Reads the command line. Returns an exit code if the program has nothing more to do: 0 after `--help`, 2 after a mistake.
    std::optional<int> Read(int argc, const char* const* argv, std::span<const Option> ofTheGame = {});

    /// True if no person plays: headless, or with an input script. Every such run must go the same way.
    bool IsRepeatable() const { return isHeadless || !input.empty(); }
};

/// An option of the command line.
struct Option {
    const char* name;
    const char* value;          // what the help shows for the option's value, such as FILE; null if the option has no value
    const char* explanation;
    bool (*set)(Options& options, std::string_view value);      // returns false for a wrong value
};

} // namespace engine
