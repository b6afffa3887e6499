#pragma once

#include <string>
#include <vector>

namespace packer {

/// A note in the score of a piece.
struct Tone {
    float from, to;               // bars
    int key;                      // semitones; 60 is C4
    std::string instrument;
};

/// Returns where two notes clash for so long that it sounds like a mistake, such as
/// "bar 3: horn G4 clashes with strings F#4 for 1.4 seconds".
std::vector<std::string> ClashesOf(std::vector<Tone> tones, float barSeconds);

}
