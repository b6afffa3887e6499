#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

namespace packer {

constexpr int sampleRate = 48000;

inline size_t Samples(float seconds) { return seconds > 0 ? size_t(seconds * double(sampleRate) + 0.5) : 0; }
float Gain(float decibels);

/// Noise and chance that are the same on every machine.
class Random {
public:
    explicit Random(uint32_t seed);
    float Next();   // −1 … 1

private:
    uint32_t state;
};

/// A value that may move while a sound plays.
struct Curve {
    struct Point {
        float time;    // seconds, or bars in the mix of a song; with `ofLength`, a part of the whole length
        float value;
    };
    std::vector<Point> points;
    bool ofLength = false;     // times run from 0 to 1 over the whole length
    bool geometric = false;    // equal steps are equal ratios, as the ear hears frequencies

    Curve() = default;
    Curve(float value) : points{{0, value}} {}

    explicit operator bool() const { return !points.empty(); }
    float At(float time, float length) const;
};

/// Moves a value up and down, such as the pitch in a vibrato.
struct Wobble {
    enum class Shape { Sine, Saw, Square, Random };
    Shape shape = Shape::Sine;
    float rate = 0;     // turns a second
    float depth = 0;

    /// Returns what to add to the value, −depth … depth. `loop` is the length of a loop in seconds, into which the movement
    /// fits in whole turns, or 0.
    float At(float time, float loop) const;
};

struct Stereo {
    std::vector<float> left, right;

    size_t Size() const { return left.size(); }
    void Resize(size_t size);
    void Add(const Stereo& other, size_t at, float gain);
    void Scale(float gain);
    /// Turns the first `period` samples into a loop. Sounds that go on after its end are added to its beginning.
    void Wrap(size_t period);
    /// Repeats the signal until it has this size.
    void Repeat(size_t size);
    /// Keeps only the last turn of a repeated loop, in which echoes have settled.
    void KeepLastTurn(size_t period);
    float Peak() const;
    float Loudness() const;    // decibels of the mean power
};

/// The length of a signal in samples. A loop may be repeated in the signal; `period` is then the length of one turn.
struct Span {
    size_t size = 0;
    size_t period = 0;     // 0: no loop

    float Seconds() const { return size / float(sampleRate); }
    float Loop() const { return period / float(sampleRate); }
};

/// Distortion and filters, which change the character of a sound.
struct Colour {
    float drive = 0;             // strength of the distortion, in decibels
    Curve high, low, band;       // hertz; `high` removes what is below it, `low` what is above it, `band` what is far from it
    float resonance = 0;         // 0 … 1, a whistle at the filter's edge
    bool steep = false;          // applies each filter twice
    Wobble sweep;                // moves the filters up and down, by semitones

    void Apply(Stereo& signal, const Span& span) const;
};

/// Takes away what lies below 24 hertz, which nobody hears and which only strains loudspeakers.
void RemoveRumble(Stereo& signal, const Span& span);

struct Echo {
    float time = 0;        // seconds between two repeats
    float feedback = 0.4f;
    float mix = 0.3f;
    float low = 4000;      // hertz above which each repeat loses more of its sound

    void Apply(Stereo& signal) const;
};

struct Reverb {
    float time = 0;        // seconds until it is 60 dB down
    float mix = 0.2f;
    float low = 5000;      // hertz above which the walls swallow sound
    float delay = 0.01f;   // seconds before the sound enters the reverb

    void Apply(Stereo& signal) const;
};

/// Turns down what would be louder than the ceiling, smoothly from a little before it to a little after. Keeps loops seamless.
void Limit(Stereo& signal, float ceiling, bool loops);

}
