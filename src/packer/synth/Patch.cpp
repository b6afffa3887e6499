/*
 * Reads instruments from recipes and renders their notes as stereo samples. Patch::Play hands a
 * note to each layer; a layer makes one or more strokes of it, and each stroke runs through
 * Source, colour and Shape before it is added to the output. The patch's own colour, echo and
 * reverb wait for Finish, which is called separately on a signal. In an endless loop, Span.period
 * is the length of one turn, and curves, waves and noise are fitted to it so that the end meets
 * the beginning.
 */
#include "packer/synth/Patch.h"

#include "packer/synth/Fields.h"

#include <algorithm>
#include <cmath>

namespace packer {
namespace {

constexpr float pi = 3.14159265f;
constexpr Bounds hertz{5, 20000}, decibels{-80, 40}, seconds{0, 120}, part{0, 1};

void ReadWobble(Fields& all, const std::string& name, Wobble& wobble, Bounds depth) {
    if (!all.Has(name)) return;
    Fields fields = all.Inner(name);
    // Set only when the field exists, so a wobble without a "rate" gets 5 turns a second.
    wobble.rate = 5;
    fields.Read("rate", wobble.rate, {0.01f, 2000});
    fields.Read("depth", wobble.depth, depth);
    fields.ReadOneOf("shape", wobble.shape, {{"sine", Wobble::Shape::Sine}, {"saw", Wobble::Shape::Saw},
                                             {"square", Wobble::Shape::Square}, {"random", Wobble::Shape::Random}});
}

/// Returns a value for each sample; of a loop, only for the samples of one turn. Calls `valueAt` only every few samples, and
/// draws straight lines between.
template <typename Value>
std::vector<float> Drawn(const Span& span, Value valueAt) {
    constexpr size_t block = 16;
    const size_t size = span.period ? std::min(span.period, span.size) : span.size;
    std::vector<float> line(size);
    float from = valueAt(0.0f);
    for (size_t start = 0; start < size; start += block) {
        // The end of one block is the start of the next, so the line has no steps and each block
        // costs one call. The last call may lie a little beyond the end.
        const float to = valueAt((start + block) / float(sampleRate));
        for (size_t i = start; i < std::min(start + block, size); i++)
            line[i] = from + (to - from) * (i - start) / block;
        from = to;
    }
    return line;
}

/// Returns what to add to a wave close to a jump, to round its corners. Sharp corners would ring with false notes.
float Rounded(double phase, double step) {
    // `step` is the part of a turn that one sample covers, so only the samples next to the jump
    // change. The correction goes from 0 to 1 just before the jump and from -1 back to 0 after it.
    // A saw jumps from -1 to 1, so both sides meet at 0.
    if (phase < step) {
        const double x = phase / step;
        return float(x + x - x * x - 1);
    }
    if (phase > 1 - step) {
        const double x = (phase - 1) / step;
        return float(x * x + x + x + 1);
    }
    return 0;
}

float WaveAt(Wave wave, double phase, double step) {
    switch (wave) {
        case Wave::Triangle: return float(phase < 0.5 ? 4 * phase - 1 : 3 - 4 * phase);
        case Wave::Saw: return float(1 - 2 * phase) + Rounded(phase, step);
        case Wave::Square: {
            // A square jumps up at 0 and down at 0.5. Shifting by half a turn puts the second jump
            // at 0, where Rounded expects it: phase 0.6 becomes 0.1.
            const double half = phase < 0.5 ? phase + 0.5 : phase - 0.5;
            return (phase < 0.5 ? 0.8f : -0.8f) + 0.8f * (Rounded(phase, step) - Rounded(half, step));
        }
        default: return std::sin(2 * pi * float(phase));
    }
}

// Makes noise sample by sample. The three floats are filter memories and carry over from one call
// to the next.
struct Hiss {
    Wave wave;
    float density;
    Random random;
    float slow = 0, slower = 0, slowest = 0;

    float Next() {
        const float x = random.Next();
        switch (wave) {
            case Wave::Pink:     // three filters that together fall by 3 dB an octave
                slow = 0.57f * slow + 1.0527f * x;
                slower = 0.963f * slower + 0.2965f * x;
                slowest = 0.99765f * slowest + 0.0990f * x;
                return 0.25f * (slow + slower + slowest + 0.1848f * x);
            case Wave::Brown: return slow = 0.998f * slow + 0.055f * x;
            case Wave::Crackle: {
                // Compares a number spread over 0 to 1 with the chance for one sample. A density
                // of 100 thus gives about 100 strikes a second.
                const bool strikes = 0.5f + 0.5f * x < density / sampleRate;
                // Each strike dies away as 1, 0.7, 0.49 and so on, which makes it a click instead
                // of a single sample.
                return slow = 0.7f * slow + (strikes ? random.Next() : 0);
            }
            default: return x;
        }
    }
};

/// Returns a number close to `ratio`. `frequencies` has one frequency for each sample of a loop. A wave with these frequencies
/// times the returned number makes whole turns in the loop, so that no jump is heard where the loop begins again. Returns `ratio`
/// itself if the sound is no loop.
double Fit(const std::vector<float>& frequencies, double ratio, const Span& span) {
    if (!span.period) return ratio;
    double turns = 0;
    for (float frequency : frequencies) turns += ratio * frequency / sampleRate;
    // With 10.3 turns in the loop, the ratio is multiplied by 10 / 10.3. Very low tones are raised
    // to one whole turn, because 0 turns would be no wave at all.
    return turns > 0 ? ratio * std::max(1.0, std::round(turns)) / turns : ratio;
}

}

void ReadColour(Fields& fields, Colour& colour) {
    fields.Read("drive", colour.drive, {0, 60});
    fields.Read("high", colour.high, hertz, true);
    fields.Read("low", colour.low, hertz, true);
    fields.Read("band", colour.band, hertz, true);
    fields.Read("resonance", colour.resonance, part);
    fields.Read("steep", colour.steep);
    ReadWobble(fields, "sweep", colour.sweep, {0, 60});
}

void Layer::Read(Fields& fields) {
    // Equal answers mean that the layer has both fields or neither; both cases are reported.
    if (fields.Has("noise") == fields.Has("tone"))
        fields.Complain("", "a layer has either a \"tone\" (sine, saw, …) or a \"noise\" (white, pink, …)");
    fields.ReadOneOf("tone", wave, {{"sine", Wave::Sine}, {"triangle", Wave::Triangle},
                                    {"saw", Wave::Saw}, {"square", Wave::Square}});
    fields.ReadOneOf("noise", wave, {{"white", Wave::White}, {"pink", Wave::Pink},
                                     {"brown", Wave::Brown}, {"crackle", Wave::Crackle}});
    fields.Read("density", density, {0.1f, 20000});
    fields.Read("pitch", pitch, hertz, true);
    fields.Read("transpose", transpose, {-60, 60});
    fields.Read("voices", voices, {1, 16});
    fields.Read("detune", detune, {0, 2400});
    fields.Read("width", width, part);
    if (fields.Has("fm")) {
        Fields fm = fields.Inner("fm");
        // Tone takes a ratio above 0 as the sign that there is frequency modulation, so this is
        // set only if the field exists.
        fmRatio = 1;
        fm.Read("ratio", fmRatio, {0.01f, 50});
        fm.Read("amount", fmAmount, {0, 50});
    }
    ReadWobble(fields, "vibrato", vibrato, {0, 60});
    ReadWobble(fields, "tremolo", tremolo, part);
    ReadColour(fields, colour);
    fields.Read("attack", attack, seconds);
    fields.Read("hold", hold, seconds);
    fields.Read("decay", decay, seconds);
    // A sound with a decay falls to silence unless the recipe says otherwise. This has to stand
    // before "sustain" is read, or it would overwrite the recipe's value.
    if (decay > 0) sustain = 0;
    fields.Read("sustain", sustain, part);
    fields.Read("release", release, seconds);
    fields.Read("length", length, seconds);
    fields.Read("level", level, decibels);
    fields.Read("pan", pan, {-1, 1});
    fields.Read("at", hits);
}

void Layer::Play(const Note& note, Stereo& out) const {
    // A layer that sounds on through a loop is one stroke over all turns; its hits are not used.
    if (note.loop > 0 && !EndsByItself()) return Stroke(note, note.pitch, 0, out);
    Note hit = note;
    for (const auto& [time, own] : hits) {
        // Repeats each hit in every turn: with a loop of 2 seconds, a hit at 0.5 also sounds at
        // 2.5 and 4.5. The seed changes between hits but not between turns, so the turns sound
        // alike.
        for (int turn = 0; turn < note.turns; turn++)
            Stroke(hit, own > 0 ? own : note.pitch, Samples(time + turn * note.loop), out);
        hit.seed += 101;
    }
}

void Layer::Stroke(const Note& note, float pitch, size_t at, Stereo& out) const {
    const bool endless = note.loop > 0 && !EndsByItself();
    // The note's own length goes before that of the layer; 0 means that nothing ends the sound
    // early.
    const float held = endless ? note.loop * note.turns : note.length > 0 ? note.length : length;
    const float natural = attack + hold + decay;
    // With attack 0.01, decay 0.5 and release 0.1, a note of 0.2 seconds lasts 0.3, and one
    // without a length lasts the natural 0.51.
    const float whole = EndsByItself() ? (held > 0 ? std::min(held + release, natural) : natural) : held + release;
    const Span span{Samples(endless ? held : whole), endless ? Samples(note.loop) : 0};
    Stereo signal = Source(note, pitch, span);
    colour.Apply(signal, span);
    // The envelope comes after the colour, so it also fades whatever the colour adds. Without a
    // held time, the release is put at the end of the span and never starts.
    Shape(signal, span, held > 0 ? Samples(held) : span.size);
    out.Add(signal, at, 1);
}

Stereo Layer::Source(const Note& note, float pitch, const Span& span) const {
    // Relies on the order of Wave: the noises come from White on, the tones before it.
    return wave >= Wave::White ? Noise(note, span) : Tone(note, pitch, span);
}

Stereo Layer::Tone(const Note& note, float played, const Span& span) const {
    const float length = span.period ? span.Loop() : span.Seconds();
    const std::vector<float> frequency = Drawn(span, [&](float time) {
        // Transposition and vibrato are added in semitones; 12 of them double the frequency. A
        // pitch curve of the layer replaces the played pitch.
        const float bend = transpose.At(time, length) + vibrato.At(time, span.Loop());
        return (pitch ? pitch.At(time, length) : played) * std::exp2(bend / 12);
    });
    std::vector<float> bending;
    if (fmRatio > 0) bending = Drawn(span, [&](float time) { return fmAmount.At(time, length); });
    Stereo signal;
    signal.Resize(span.size);
    Random random(note.seed);
    for (int voice = 0; voice < voices; voice++) {
        // Spreads the voices evenly from -1 to 1: three get -1, 0 and 1, a single one 0.
        const float side = voices > 1 ? 2.0f * voice / (voices - 1) - 1 : 0;
        // Detune is the distance between the outermost voices in cents: 20 puts them 10 below and
        // 10 above the pitch. In a loop, Fit then shifts each voice to whole turns.
        const double stretch = Fit(frequency, std::exp2(side * detune / 2400), span);
        const double fmStretch = fmRatio > 0 ? Fit(frequency, fmRatio * stretch, span) : 0;
        // Keeps the power about the same for any number of voices: four voices get 0.5 each.
        const float share = 1 / std::sqrt(float(voices));
        const float left = share * std::sqrt(1 - side * width), right = share * std::sqrt(1 + side * width);
        // Several voices start at random phases, so that they do not all begin as one loud wave. A
        // single voice starts at 0.
        double phase = voices > 1 ? 0.5 + 0.5 * random.Next() : 0, fmPhase = 0;
        for (size_t i = 0, turn = 0; i < span.size; i++) {
            const double step = stretch * frequency[turn] / sampleRate;
            double heard = phase;
            if (fmRatio > 0) {
                heard += bending[turn] * std::sin(2 * pi * float(fmPhase)) / (2 * pi);
                // WaveAt expects a phase from 0 to 1, and modulation can push it out on either
                // side. `phase` itself stays unmodulated, so the pitch does not drift.
                heard -= std::floor(heard);
                fmPhase += fmStretch * frequency[turn] / sampleRate;
                fmPhase -= std::floor(fmPhase);
            }
            const float x = WaveAt(wave, heard, step);
            signal.left[i] += left * x;
            signal.right[i] += right * x;
            phase += step;
            phase -= std::floor(phase);
            // In a loop, `frequency` covers a single turn and is read again from its start.
            if (++turn == frequency.size()) turn = 0;
        }
    }
    return signal;
}

Stereo Layer::Noise(const Note& note, const Span& span) const {
    Stereo signal;
    signal.Resize(span.size);
    for (auto* side : {&signal.left, &signal.right}) {
        // Different seeds make the noise wide; with width 0 both sides are equal and it sounds
        // from the middle.
        const uint32_t seed = note.seed + (side == &signal.right && width > 0 ? 7919 : 0);
        Hiss hiss{wave, density, Random(seed)};
        for (size_t i = 0; i < span.size; i++) {
            // The random numbers begin again with each turn, but the filter memories go on, so
            // filtered noise has no break at the seam.
            if (span.period && i % span.period == 0) hiss.random = Random(seed);
            (*side)[i] = hiss.Next();
        }
    }
    return signal;
}

void Layer::Shape(Stereo& signal, const Span& span, size_t held) const {
    const float length = span.period ? span.Loop() : span.Seconds();
    const std::vector<float> gain = Drawn(span, [&](float time) {
        // If the tremolo swings by its depth both ways, this factor runs from 1 - depth to 1, so
        // it never makes the sound louder.
        return Gain(level.At(time, length)) * (1 - 0.5f * tremolo.depth + 0.5f * tremolo.At(time, span.Loop()));
    });
    // In the middle both sides stay at 1. Panning only weakens the far side: at pan 1, left is 0
    // and right still 1.
    const float left = std::sqrt(std::min(1.0f, 1 - pan)), right = std::sqrt(std::min(1.0f, 1 + pan));
    // At least one sample, because the release divides by it.
    const size_t rise = Samples(attack), fall = rise + Samples(hold), fade = std::max<size_t>(Samples(release), 1);
    constexpr float silence = 0.001f;
    // The factor for one sample that, applied over the whole decay, brings 1 down to 0.001.
    const float sink = decay > 0 ? std::pow(silence, 1 / (decay * sampleRate)) : 1;
    float falling = 1;
    for (size_t i = 0, turn = 0; i < span.size; i++) {
        float envelope = i < rise ? i / float(rise) : 1;
        if (i >= fall && decay > 0) {
            falling *= sink;
            // Taking off `silence` lets the curve arrive at `sustain` exactly instead of stopping
            // slightly above it.
            envelope = sustain + (1 - sustain) * std::max(0.0f, (falling - silence) / (1 - silence));
        }
        if (i >= held) {
            // The square makes the release drop quickly at first: halfway through, a quarter is
            // left. It scales the envelope reached so far, so a note released during its decay
            // does not jump.
            const float leaving = 1 - std::min(1.0f, (i - held) / float(fade));
            envelope *= leaving * leaving;
        }
        // A loop has no attack or release, as they would be heard at each seam; only gain and pan
        // remain.
        if (span.period) envelope = 1;
        signal.left[i] *= left * envelope * gain[turn];
        signal.right[i] *= right * envelope * gain[turn];
        if (++turn == gain.size()) turn = 0;
    }
}

void Patch::Read(Fields& fields) {
    // Layers in the recipe replace those already here; without the field, the old ones stay.
    if (fields.Has("layers")) layers.clear();
    for (Fields& layer : fields.List("layers")) layers.emplace_back().Read(layer);
    if (layers.empty())
        fields.Complain("layers", "a sound needs at least one layer, like \"- {tone: sine, decay: 0.2}\"");
    ReadColour(fields, colour);
    if (fields.Has("echo")) {
        Fields inner = fields.Inner("echo");
        // A time above 0 turns the echo on, so the default is set only when the recipe has the
        // field. The reverb below works alike.
        echo.time = 0.25f;
        inner.Read("time", echo.time, {0.001f, 2});
        inner.Read("feedback", echo.feedback, {0, 0.95f});
        inner.Read("mix", echo.mix, {0, 2});
        inner.Read("low", echo.low, hertz);
    }
    if (fields.Has("reverb")) {
        Fields inner = fields.Inner("reverb");
        reverb.time = 1;
        inner.Read("time", reverb.time, {0.05f, 20});
        inner.Read("mix", reverb.mix, {0, 2});
        inner.Read("low", reverb.low, hertz);
        inner.Read("delay", reverb.delay, {0, 0.5f});
    }
}

bool Patch::EndsByItself() const {
    // A fixed length ends a layer as well, even if its envelope would go on.
    const auto ends = [](const Layer& layer) { return layer.EndsByItself() || layer.length > 0; };
    return std::all_of(layers.begin(), layers.end(), ends);
}

bool Patch::FollowsNotes() const {
    // A layer follows the notes if it is a tone, which is up to Square in the order of Wave, and
    // has no pitch of its own.
    return std::any_of(layers.begin(), layers.end(), [](const Layer& layer) { return layer.wave <= Wave::Square && !layer.pitch; });
}

Stereo Patch::Play(const Note& note) const {
    Stereo signal;
    Note own = note;
    for (const Layer& layer : layers) {
        layer.Play(own, signal);
        // Gives each layer its own seed, so that two noise layers are not copies of each other,
        // while the same note gives the same sound again.
        own.seed = own.seed * 31 + 17;
    }
    return signal;
}

void Patch::Finish(Stereo& signal, const Span& span) const {
    // The order matters: the reverb also takes in the echoes.
    colour.Apply(signal, span);
    echo.Apply(signal);
    reverb.Apply(signal);
}

float Patch::Tail() const {
    // Counts the repeats until the echo has fallen to a thousandth. Feedback 0.5 gives 1 + 3 /
    // 0.301, about 11 repeats, or 2.7 seconds at a time of 0.25. The two lower limits keep the
    // logarithm finite and the divisor above 0.
    const float repeats = echo.time > 0 ? 1 + 3 / std::max(0.02f, -std::log10(std::max(echo.feedback, 0.001f))) : 0;
    return std::min(20.0f, echo.time * repeats + reverb.time + 0.02f);
}

}
