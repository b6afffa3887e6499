#pragma once

#include "packer/synth/Signal.h"

#include <utility>
#include <vector>

namespace packer {

class Fields;

enum class Wave { Sine, Triangle, Saw, Square, White, Pink, Brown, Crackle };

/// A note to be played.
struct Note {
    float pitch = 440;           // hertz, for layers that have no pitch of their own
    float length = 0;            // seconds the key is held; 0: for the layer's `length`, or until the sound has ended by itself
    uint32_t seed = 1;           // for the random numbers in its sound
    float loop = 0;              // seconds of the loop that the sound becomes, without a seam; 0: no loop
    int turns = 1;               // how many times in a row Play writes the loop
};

/// One of the sounds that a patch plays together: a wave or a noise, its filters, its rise and fall.
struct Layer {
    Wave wave = Wave::Sine;
    float density = 60;          // crackles a second
    Curve pitch;                 // hertz; empty: the pitch of the note
    Curve transpose = 0;         // semitones
    int voices = 1;              // copies of the wave that sound at once, each with a slightly different pitch
    float detune = 12;           // cents between the lowest and the highest copy
    float width = 0;             // 0 … 1, how far the copies spread to the sides; above 0, noise differs left and right
    float fmRatio = 0;           // frequency modulation: the second wave's pitch, as a multiple of this one's; 0: none
    Curve fmAmount = 1;
    Wobble vibrato, tremolo;     // of the pitch, in semitones; of the loudness, from 0 to 1
    Colour colour;
    float attack = 0.001f, hold = 0, decay = 0, sustain = 1, release = 0.04f;    // seconds; sustain is a gain
    float length = 0;            // seconds held, when the note does not say
    Curve level = 0;             // decibels
    float pan = 0;               // −1 left … 1 right
    // When it is struck, in seconds, and at how many hertz (0: the note's). The hertz count only if `pitch` is empty.
    std::vector<std::pair<float, float>> hits{{0, 0}};

    void Read(Fields& fields);
    bool EndsByItself() const { return decay > 0 && sustain == 0; }
    void Play(const Note& note, Stereo& out) const;

private:
    void Stroke(const Note& note, float pitch, size_t at, Stereo& out) const;
    Stereo Source(const Note& note, float pitch, const Span& span) const;
    Stereo Tone(const Note& note, float pitch, const Span& span) const;
    Stereo Noise(const Note& note, const Span& span) const;
    void Shape(Stereo& signal, const Span& span, size_t held) const;
};

/// A synthetic instrument: layers that sound together, and the filters, echo and reverb for all of them.
struct Patch {
    std::vector<Layer> layers;
    Colour colour;
    Echo echo;
    Reverb reverb;

    void Read(Fields& fields);
    Stereo Play(const Note& note) const;
    /// Applies colour, echo and reverb.
    void Finish(Stereo& signal, const Span& span) const;
    bool EndsByItself() const;   // without anybody letting go of the key
    bool FollowsNotes() const;   // has a layer that takes its pitch from the note
    float Tail() const;          // seconds that echo and reverb go on
};

void ReadColour(Fields& fields, Colour& colour);

}
