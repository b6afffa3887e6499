#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace Vask {

/// What a listener catches of a piece of a word through a bad radio.
struct Syllable {
    enum class Onset : std::uint8_t { Open, Stop, Hiss, Hum };      // "a", "ta", "sa", "ma"
    enum class Vowel : std::uint8_t { A, E, I, O, U };

    Onset onset = Onset::Open;
    Vowel vowel = Vowel::A;
    float length = 0;           // seconds, both
    float pause = 0;            // after it
    float tone = 0;             // semitones from the speaker's own pitch, where it begins
    float glide = 0;            // and how far it moves
    float strength = 1;
};

/// The rhythm and tune of a line in any of the game's languages: statements fall, questions rise, shouts are high and
/// loud. Markup and what stands in braces is not spoken. The same text always gives the same.
std::vector<Syllable> SyllablesOf(std::string_view text);

} // namespace Vask
