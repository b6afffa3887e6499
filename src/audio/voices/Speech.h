#pragma once

#include "audio/voices/Syllables.h"
#include "engine/sound/PackedSound.h"

namespace Vask {

/// How somebody sounds.
struct Timbre {
    float pitch = 120;          // hertz
    float throat = 1;           // higher for a smaller head: 0.85 a giant, 1.15 a woman, 1.8 a ferret
    float speed = 1;
    float melody = 1;           // 0 drones on one note
    float breath = 0.1f;        // 1 whispers
    float rasp = 0;             // 0 to 1
    float quaver = 0;           // semitones by which the pitch trembles
    float radio = 1;            // 1 comes over the radio, 0 stands beside the listener
    float echo = 0;             // 0 to 1
};

/// A line in syllables that belong to no language. Its length is known at once; its samples are made when somebody
/// listens, by the thread that feeds the sound card.
class Speech final : public engine::PackedSound {
public:
    Speech(std::string_view text, const Timbre& timbre);

    bool IsEmpty() const { return syllables.empty(); }
    std::unique_ptr<engine::SampleReader> Open() override;

private:
    std::vector<Syllable> syllables;
    Timbre timbre;
};

} // namespace Vask
