#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace Vask {

/// A syllable, reduced to what a listener may catch over a bad radio.
struct Syllable {
    enum class Onset : std::uint8_t { Open, Stop, Hiss, Hum };      // "a", "ta", "sa", "ma"
    enum class Vowel : std::uint8_t { A, E, I, O, U };

    Onset onset = Onset::Open;
    Vowel vowel = Vowel::A;
    float length = 0;           // seconds
    float pause = 0;            // seconds of silence after it
    float tone = 0;             // semitones above the speaker's own pitch, at the start of the syllable
    float glide = 0;            // semitones by which the tone moves
    float strength = 1;
};

/// Turns a line, in any of the game's languages, into syllables with rhythm and tune: statements fall, questions rise,
/// shouts are high and loud. Markup and text in braces is not spoken. The same text always gives the same result.
std::vector<Syllable> SyllablesOf(std::string_view text);

} // namespace Vask
