/*
 * Turns the command line into the fields of Options, driven by tables of Option entries whose
 * setters check and store one value each. Read first pairs every argument with its entry, then
 * applies the pairs, the engine's before the game's. Nothing is stored until the whole line has
 * been recognized, and the first wrong value ends the reading.
 */
#include "engine/app/Options.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <vector>

namespace engine {

namespace {

// Accepts the text only if all of it is a number within the range: "12x" stops at the x and fails,
// as does an empty text. `number` keeps its old value on failure.
template<class Number>
bool ReadNumber(std::string_view text, Number& number, Number least, Number most) {
    Number read;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc() || end != text.data() + text.size() || read < least || read > most) return false;
    number = read;
    return true;
}

// Names for `--size`, to see the layouts for phones and tablets on a computer.
struct Device {
    std::string_view name;
    int width, height;
    float notch;
};
constexpr Device devices[] = {
    {"phone", 1560, 720, 0.04f},
    {"tablet", 1024, 768, 0},
};

bool ReadSize(Options& options, std::string_view text) {
    for (const Device& device : devices) {
        if (text != device.name) continue;
        options.width = device.width;
        options.height = device.height;
        options.notch = device.notch;
        return true;
    }
    // For "1280x720" the cross is at 4, which leaves "1280" and "720". A text such as "1280x720x2"
    // fails, because "720x2" is not wholly a number.
    const std::size_t cross = text.find('x');
    return cross != text.npos && ReadNumber(text.substr(0, cross), options.width, 16, 8192) &&
           ReadNumber(text.substr(cross + 1), options.height, 16, 8192);
}

// Makes a setter for one field, chosen by the field's type. A switch ignores its value and becomes
// true, a number must be from 1 to 2^30, and a text must not be empty. So `--frames 0` is refused,
// although 0 is the default.
template<auto field>
bool Set(Options& options, std::string_view value) {
    auto& target = options.*field;
    if constexpr (std::is_same_v<decltype(target), bool&>) return target = true;
    else if constexpr (std::is_same_v<decltype(target), int&>) return ReadNumber(value, target, 1, 1 << 30);
    else return target = value, !value.empty();
}

constexpr Option known[] = {
    {"--headless", nullptr, "run without a window or sound, as fast as possible", Set<&Options::isHeadless>},
    {"--frames", "N", "quit after N frames; 60 are a second of play", Set<&Options::frames>},
    {"--seed", "N", "seed for random numbers: the same seed gives the same run",
     [](Options& options, std::string_view value) {
         // The emplace fills the optional with 0 and hands out a reference for ReadNumber to write
         // to. Every 64-bit value is allowed, and a given seed of 0 still differs from no seed.
         return ReadNumber(value, options.seed.emplace(), std::uint64_t(0), ~std::uint64_t(0));
     }},
    {"--screenshot", "FILE", "save the last picture as PNG", Set<&Options::screenshot>},
    {"--every", "N", "with --screenshot: save one every N frames, with the frame's number in the file name", Set<&Options::every>},
    {"--record", "FILE", "save the sound of the run as WAV", Set<&Options::record>},
    {"--hear", "GROUP", "with --record: save only this group of the mixer, such as Music", Set<&Options::hear>},
    {"--input", "FILE", "read the input from a script; its line \"200 key Escape\" presses Escape in frame 200", Set<&Options::input>},
    {"--report", "FILE", "save the results of the run as JSON, such as frames, errors and memory", Set<&Options::report>},
    {"--data", "DIR", "folder for saves and settings", Set<&Options::data>},
    {"--scene", "NAME", "load this scene first, such as GameScene_Phone", Set<&Options::scene>},
    {"--size", "WxH", "size of the picture in pixels, such as 1280x720, or: phone, tablet", ReadSize},
    {"--fullscreen", nullptr, "start in full screen", Set<&Options::isFullScreen>},
    {"--keyboard-pad", nullptr, "use the keyboard as a game pad: WASD is the left stick, Return A, Backspace B, Q and E the shoulder buttons, Tab the menu button",
     Set<&Options::isKeyboardPad>},
};

using OptionLists = std::initializer_list<std::span<const Option>>;

// The columns take 2 + 14 + 1 + 16 characters and a gap of one, so explanations start after 34.
// The name `--keyboard-pad` fills its 14 exactly; a longer one would push its line to the right.
void Explain(const Option& option, std::FILE* out) {
    const std::string_view value = option.value ? option.value : "";
    const char* gap = value.size() > 16 ? "\n                                  " : " ";       // a long value has a line of its own
    std::fprintf(out, "  %-14s %-16s%s%s\n", option.name, value.data(), gap, option.explanation);
}

void PrintHelp(OptionLists lists) {
    for (std::span<const Option> options : lists)
        for (const Option& option : options) Explain(option, stdout);
}

// Returns the first match, or null. The engine's list is searched first, so its option wins over
// one of the same name from the game.
const Option* Find(std::string_view name, OptionLists lists) {
    for (std::span<const Option> options : lists)
        for (const Option& option : options)
            if (name == option.name) return &option;
    return nullptr;
}

} // namespace

std::optional<int> Options::Read(int argc, const char* const* argv, std::span<const Option> ofTheGame) {
    const OptionLists all = {known, ofTheGame};
    struct Given {
        const Option* option;
        const char* value;
    };
    std::vector<Given> given;
    for (int i = 1; i < argc; ++i) {
        const std::string_view name = argv[i];
        // Help ends the reading before any option is set. After an option that takes a value,
        // `--help` is that value instead, as in `--record --help`.
        if (name == "--help") return PrintHelp(all), 0;
        const Option* option = Find(name, all);
        if (!option) {
            std::fprintf(stderr, "Unknown option %s; --help lists them all.\n", argv[i]);
            return 2;
        }
        // An option with a value takes the next argument, whatever it looks like. At the end of
        // the line it gets an empty text, which the engine's setters for numbers, texts and sizes
        // refuse.
        given.push_back({option, !option->value ? "" : i + 1 < argc ? argv[++i] : ""});
    }
    // The game's own options are set last, since they may depend on the engine's.
    std::ranges::stable_partition(given, [](const Given& each) { return Find(each.option->name, {known}); });
    // The partition was stable, so an option that is given twice keeps its order and the last one
    // counts: `--frames 10 --frames 20` runs 20.
    for (const auto& [option, value] : given) {
        if (option->set(*this, value)) continue;
        std::fprintf(stderr, "%s cannot take \"%s\":\n", option->name, value);
        Explain(*option, stderr);
        return 2;
    }
    return std::nullopt;
}

} // namespace engine
