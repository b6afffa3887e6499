#include "engine/app/Options.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <vector>

namespace engine {

namespace {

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
    const std::size_t cross = text.find('x');
    return cross != text.npos && ReadNumber(text.substr(0, cross), options.width, 16, 8192) &&
           ReadNumber(text.substr(cross + 1), options.height, 16, 8192);
}

template<auto field>
bool Set(Options& options, std::string_view value) {
    auto& target = options.*field;
    if constexpr (std::is_same_v<decltype(target), bool&>) return target = true;
    else if constexpr (std::is_same_v<decltype(target), int&>) return ReadNumber(value, target, 1, 1 << 30);
    else return target = value, !value.empty();
}

constexpr Option known[] = {
    {"--headless", nullptr, "no window, no sound, as fast as it can", Set<&Options::isHeadless>},
    {"--frames", "N", "end after N frames", Set<&Options::frames>},
    {"--seed", "N", "chance falls the same way in every run with this number",
     [](Options& options, std::string_view value) {
         return ReadNumber(value, options.seed.emplace(), std::uint64_t(0), ~std::uint64_t(0));
     }},
    {"--screenshot", "FILE", "save the last picture as PNG", Set<&Options::screenshot>},
    {"--every", "N", "a screenshot every N frames, numbered", Set<&Options::every>},
    {"--record", "FILE", "save what would be heard as WAV, in step with the frames", Set<&Options::record>},
    {"--hear", "GROUP", "of the recording, only what runs through a group of the mixer, such as Music", Set<&Options::hear>},
    {"--input", "FILE", "play by a script, with lines like: 200 key Escape", Set<&Options::input>},
    {"--report", "FILE", "save what came of the run as JSON", Set<&Options::report>},
    {"--data", "DIR", "keep saves and settings there", Set<&Options::data>},
    {"--scene", "NAME", "begin with this scene", Set<&Options::scene>},
    {"--size", "WxH", "size of the picture; also: phone, tablet", ReadSize},
    {"--fullscreen", nullptr, "fill the screen", Set<&Options::isFullScreen>},
    {"--keyboard-pad", nullptr, "the keyboard is a game pad: WASD, arrows, Return, Backspace, X, Y, Q, E, Tab",
     Set<&Options::isKeyboardPad>},
};

using OptionLists = std::initializer_list<std::span<const Option>>;

void PrintHelp(OptionLists lists) {
    for (std::span<const Option> options : lists)
        for (const Option& option : options)
            std::printf("  %-14s %-16s %s\n", option.name, option.value ? option.value : "", option.explanation);
}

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
        if (name == "--help") return PrintHelp(all), 0;
        const Option* option = Find(name, all);
        if (!option) {
            std::fprintf(stderr, "Unknown option %s; --help lists them all.\n", argv[i]);
            return 2;
        }
        given.push_back({option, !option->value ? "" : i + 1 < argc ? argv[++i] : ""});
    }
    // The game's own ones come last, since they may look at the others.
    std::ranges::stable_partition(given, [](const Given& each) { return Find(each.option->name, {known}); });
    for (const auto& [option, value] : given) {
        if (option->set(*this, value)) continue;
        std::fprintf(stderr, "%s needs %s, not \"%s\".\n", option->name, option->value, value);
        return 2;
    }
    return std::nullopt;
}

} // namespace engine
