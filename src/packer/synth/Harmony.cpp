#include "packer/synth/Harmony.h"

#include <algorithm>
#include <fmt/core.h>
#include <map>
#include <tuple>

namespace packer {
namespace {

constexpr float longest = 0.65f;      // seconds that two notes may clash in a bar, as in passing from one note to the next
constexpr float shortest = 0.24f;     // seconds; if the higher of two notes is shorter, and not deep, it may clash as an ornament
constexpr int deep = 48;              // C3: lower notes ring on for a while, and even a whole tone clashes

std::string NameOf(int key) {
    constexpr const char* names[] = {"C", "C#", "D", "Eb", "E", "F", "F#", "G", "Ab", "A", "Bb", "B"};
    return fmt::format("{}{}", names[key % 12], key / 12 - 1);
}

/// Whether two notes clash: a semitone apart, or a semitone more than whole octaves; deep notes also a whole tone apart. A
/// seventh, a semitone less than an octave, is welcome.
bool Rub(int high, int low) { return high > low && ((high - low) % 12 == 1 || (high < deep && high - low == 2)); }

void LetDeepNotesRing(std::vector<Tone>& tones) {
    std::map<std::string, float> following;
    for (auto tone = tones.rbegin(); tone != tones.rend(); ++tone) {
        const float next = following.try_emplace(tone->instrument, tone->to).first->second;
        if (tone->key < deep) tone->to = std::max(tone->to, std::min(next, tone->from + 0.25f));
        following[tone->instrument] = tone->from;
    }
}

}

std::vector<std::string> ClashesOf(std::vector<Tone> tones, float barSeconds) {
    std::stable_sort(tones.begin(), tones.end(), [](const Tone& a, const Tone& b) { return a.from < b.from; });
    LetDeepNotesRing(tones);
    std::map<std::tuple<int, std::string, std::string>, float> seconds;       // by bar, higher and lower note
    for (auto first = tones.begin(); first != tones.end(); ++first)
        for (auto second = first + 1; second != tones.end() && second->from < first->to; ++second) {
            const auto& [low, high] = std::minmax(*first, *second, [](const Tone& a, const Tone& b) { return a.key < b.key; });
            if (!Rub(high.key, low.key) || (high.key >= deep && (high.to - high.from) * barSeconds < shortest)) continue;
            seconds[{int(second->from), high.instrument + " " + NameOf(high.key), low.instrument + " " + NameOf(low.key)}] +=
                (std::min(first->to, second->to) - second->from) * barSeconds;
        }
    std::vector<std::string> clashes;
    for (const auto& [where, length] : seconds)
        if (length > longest)
            clashes.push_back(fmt::format("bar {}: {} clashes with {} for {:.1f} seconds", std::get<0>(where) + 1, std::get<1>(where), std::get<2>(where), length));
    return clashes;
}

}
