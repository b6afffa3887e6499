/*
 * Computes sounds sample by sample: moving values, repeatable chance, loops, distortion, filters,
 * echo, reverb and a limiter. Colour::Apply distorts first and then filters through Pass, which
 * tunes one Filter per side anew for each short block. Echo and Reverb are built from ring
 * buffers, whose oldest sample must be read before the next one overwrites it. Both keep the
 * signal's size, so the caller must lengthen it beforehand if they are to fade out.
 */
#include "packer/synth/Signal.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace packer {
namespace {

constexpr float pi = 3.14159265f;

float Softly(float x) {
    // Beyond 3 the fraction would grow again, so the input is cut there: 3 * 36 / 108 is exactly
    // 1.
    x = std::clamp(x, -3.0f, 3.0f);
    return x * (27 + x * x) / (27 + 9 * x * x);    // close to tanh, and reaches exactly ±1
}

/// Returns the random number from −1 to 1 that belongs to a step of a `Wobble`. It is the same on every machine.
float Chance(uint32_t step) { return Random(step + 77).Next(); }

enum class Keep { Low, High, Band };

/// A state-variable filter that stays stable while its frequency moves.
class Filter {
public:
    Filter(Keep keep, float resonance) : keep(keep), damping(1.41421f * (1 - 0.95f * resonance)) {}

    // Must be called before the first Next. The clamp keeps the frequency between 10 and 21600
    // hertz, since the tangent runs to infinity at half the sample rate.
    void Tune(float frequency) {
        g = std::tan(pi * std::clamp(frequency, 10.0f, 0.45f * sampleRate) / sampleRate);
        a = 1 / (1 + g * (g + damping));
    }

    // `first` and `second` are the memories of two integrators. The band is multiplied by the
    // damping so that its middle passes at gain 1, whatever the resonance.
    float Next(float x) {
        const float high = (x - (damping + g) * first - second) * a;
        const float band = g * high + first;
        const float low = g * band + second;
        first = g * high + band;
        second = g * band + low;
        return keep == Keep::Low ? low : keep == Keep::High ? high : band * damping;
    }

private:
    Keep keep;
    float damping;
    float g = 0, a = 1, first = 0, second = 0;
};

void Pass(Stereo& signal, const Span& span, Keep keep, const Curve& frequency, const Colour& colour) {
    constexpr size_t block = 32;    // samples for which the filter keeps the same frequency
    std::array filters{Filter(keep, colour.resonance), Filter(keep, colour.resonance)};
    const float length = span.period ? span.Loop() : span.Seconds();
    for (size_t start = 0; start < signal.Size(); start += block) {
        // In a repeated loop, the curves begin anew with each turn, so that the turns move alike.
        const size_t turn = span.period ? start % span.period : start;
        const float time = turn / float(sampleRate);
        const float hertz = frequency.At(time, length) * std::exp2(colour.sweep.At(time, span.Loop()) / 12);
        for (Filter& filter : filters) filter.Tune(hertz);
        const size_t end = std::min(start + block, signal.Size());
        for (size_t i = start; i < end; i++) {
            signal.left[i] = filters[0].Next(signal.left[i]);
            signal.right[i] = filters[1].Next(signal.right[i]);
        }
    }
}

/// Returns samples after a delay. Until then, they are kept in a ring buffer.
class Delay {
public:
    // At least one sample is kept, so a size of 0 still delays by one sample.
    explicit Delay(size_t size) : past(std::max<size_t>(size, 1)) {}
    float Oldest() const { return past[next]; }
    void Push(float x) {
        past[next] = x;
        if (++next == past.size()) next = 0;
    }

private:
    std::vector<float> past;
    size_t next = 0;
};

struct Darken {
    float amount, state = 0;
    explicit Darken(float hertz) : amount(1 - std::exp(-2 * pi * hertz / sampleRate)) {}
    float Next(float x) { return state += amount * (x - state); }
};

/// An all-pass filter for the reverb. It turns a single click into a series of clicks.
struct Smear {
    Delay delay;
    // One factor with opposite signs, into the delay and around it, leaves all frequencies equally
    // loud. A click of 1 comes out as −0.6, then 0.64, then 0.384.
    float Next(float x) {
        const float old = delay.Oldest();
        const float in = x + 0.6f * old;
        delay.Push(in);
        return old - 0.6f * in;
    }
};

}

float Gain(float decibels) { return std::pow(10.0f, decibels / 20); }

// The last bit is set because a state of 0 would stay 0 for ever in Next.
Random::Random(uint32_t seed) : state((seed ^ 0x9E3779B9u) * 0x85EBCA6Bu | 1) {
    Next();
    Next();
}

float Random::Next() {
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return int32_t(state) / 2147483648.0f;
}

// Needs at least one point, and points in order of time. `next` is the first point later than
// `time`, so two points at the same time make a jump and not a division by zero.
float Curve::At(float time, float length) const {
    if (points.size() == 1) return points.front().value;
    if (ofLength) time = length > 0 ? time / length : 0;
    const auto next = std::find_if(points.begin(), points.end(), [&](const Point& point) { return point.time > time; });
    if (next == points.begin()) return points.front().value;
    if (next == points.end()) return points.back().value;
    const Point& last = next[-1];
    const float part = (time - last.time) / (next->time - last.time);
    // From 100 to 400, halfway is 200 here, and 250 on the straight line below.
    if (geometric) return last.value * std::pow(next->value / last.value, part);
    return last.value + (next->value - last.value) * part;
}

float Wobble::At(float time, float loop) const {
    if (depth == 0 || rate == 0) return 0;
    // A rate of 3.3 in a loop of 2 seconds would make 6.6 turns; it is rounded to 7, so that the
    // end meets the beginning.
    const float turns = loop > 0 ? std::max(1.0f, std::round(rate * loop)) : 0;
    const float place = time * (loop > 0 ? turns / loop : rate);
    const float whole = std::floor(place), part = place - whole;
    switch (shape) {
        case Shape::Sine: return depth * std::sin(2 * pi * part);
        case Shape::Saw: return depth * (1 - 2 * part);
        case Shape::Square: return part < 0.5f ? depth : -depth;
        case Shape::Random: break;
    }
    const uint32_t round = turns > 0 ? uint32_t(turns) : UINT32_MAX;
    // Each step has its own random number. In a loop of 7 turns, step 6 blends into step 0.
    const uint32_t step = uint32_t(whole) % round, next = (step + 1) % round;
    const float smooth = part * part * (3 - 2 * part);
    return depth * (Chance(step) * (1 - smooth) + Chance(next) * smooth);
}

void Stereo::Resize(size_t size) {
    left.resize(size);
    right.resize(size);
}

void Stereo::Add(const Stereo& other, size_t at, float gain) {
    if (Size() < at + other.Size()) Resize(at + other.Size());
    for (size_t i = 0; i < other.Size(); i++) {
        left[at + i] += gain * other.left[i];
        right[at + i] += gain * other.right[i];
    }
}

void Stereo::Scale(float gain) {
    for (auto* side : {&left, &right})
        for (float& x : *side) x *= gain;
}

void Stereo::Wrap(size_t period) {
    for (auto* side : {&left, &right}) {
        // With a period of 100, sample 250 is added to sample 50. A shorter signal is filled up
        // with silence.
        for (size_t i = period; i < side->size(); i++) (*side)[i % period] += (*side)[i];
        side->resize(period);
    }
}

void Stereo::Repeat(size_t size) {
    const size_t period = Size();
    Resize(size);
    for (auto* side : {&left, &right})
        for (size_t i = period; i < size; i++) (*side)[i] = (*side)[i - period];
}

void Stereo::KeepLastTurn(size_t period) {
    for (auto* side : {&left, &right}) {
        // Later turns overwrite earlier ones. With a period of 100 and 250 samples, places 0 to 49
        // come from 200 to 249, and 50 to 99 from 150 to 199.
        for (size_t i = period; i < side->size(); i++) (*side)[i % period] = (*side)[i];
        side->resize(period);
    }
}

float Stereo::Peak() const {
    float peak = 0;
    for (auto* side : {&left, &right})
        for (float x : *side) peak = std::max(peak, std::abs(x));
    return peak;
}

float Stereo::Loudness() const {
    double power = 0;
    for (auto* side : {&left, &right})
        for (float x : *side) power += double(x) * x;
    return float(10 * std::log10(power / std::max<size_t>(2 * Size(), 1) + 1e-12));
}

void Colour::Apply(Stereo& signal, const Span& span) const {
    if (drive > 0) {
        // `back` lets a sample of 1 stay at 1 while quiet ones rise: 6 decibels roughly double
        // 0.1.
        const float push = Gain(drive), back = 1 / Softly(push);
        for (auto* side : {&signal.left, &signal.right})
            for (float& x : *side) x = back * Softly(push * x);
    }
    for (int time = 0; time < (steep ? 2 : 1); time++) {
        if (high) Pass(signal, span, Keep::High, high, *this);
        if (low) Pass(signal, span, Keep::Low, low, *this);
        if (band) Pass(signal, span, Keep::Band, band, *this);
    }
}

void RemoveRumble(Stereo& signal, const Span& span) {
    Colour colour;
    colour.high = 24;
    colour.Apply(signal, span);
}

void Echo::Apply(Stereo& signal) const {
    if (time <= 0) return;
    Delay left(Samples(time)), right(Samples(time));
    Darken darkLeft(low), darkRight(low);
    for (size_t i = 0; i < signal.Size(); i++) {
        // Both sides are read before either is written, because each feeds the other. The buffers
        // take the input before the echo is added, so `mix` does not change how the repeats fade.
        const float fromLeft = darkLeft.Next(left.Oldest()), fromRight = darkRight.Next(right.Oldest());
        left.Push(signal.left[i] + feedback * fromRight);     // the first repeat keeps its side, and each later one changes it
        right.Push(signal.right[i] + feedback * fromLeft);
        signal.left[i] += mix * fromLeft;
        signal.right[i] += mix * fromRight;
    }
}

void Reverb::Apply(Stereo& signal) const {
    if (time <= 0) return;
    constexpr std::array<size_t, 8> lengths{1259, 1481, 1693, 1913, 2179, 2437, 2719, 3001};
    std::vector<Delay> lines(lengths.begin(), lengths.end());
    std::vector<Darken> dark(lengths.size(), Darken(low));
    std::array<float, lengths.size()> keep;
    // The loss per passage that adds up to 60 decibels after `time` seconds. For 2 seconds, the
    // line of 1259 samples keeps about 0.913 each time.
    for (size_t n = 0; n < lengths.size(); n++) keep[n] = std::pow(10.0f, -3.0f * lengths[n] / (time * sampleRate));
    std::array<Smear, 4> smears{Smear{Delay(142)}, Smear{Delay(211)}, Smear{Delay(379)}, Smear{Delay(547)}};
    Delay wayLeft(Samples(delay)), wayRight(Samples(delay));

    for (size_t i = 0; i < signal.Size(); i++) {
        const float inLeft = smears[1].Next(smears[0].Next(wayLeft.Oldest()));
        const float inRight = smears[3].Next(smears[2].Next(wayRight.Oldest()));
        wayLeft.Push(signal.left[i]);
        wayRight.Push(signal.right[i]);

        std::array<float, lengths.size()> out;
        float sum = 0;
        for (size_t n = 0; n < lines.size(); n++) sum += out[n] = keep[n] * dark[n].Next(lines[n].Oldest());
        // Taking a quarter of the sum from each of the eight lines mixes them without changing
        // their energy, so the fading is left to `keep` and `dark`.
        for (size_t n = 0; n < lines.size(); n++) lines[n].Push((n % 2 ? inRight : inLeft) + out[n] - 0.25f * sum);
        signal.left[i] += mix * 0.5f * (out[0] - out[2] + out[4] - out[6]);
        signal.right[i] += mix * 0.5f * (out[1] - out[3] + out[5] - out[7]);
    }
}

void Limit(Stereo& signal, float ceiling, bool loops) {
    constexpr size_t block = 48;       // a millisecond
    // The volume sinks over the 2 * `reach` blocks before a peak, and rises over as many after it.
    constexpr int reach = 25;
    const int blocks = int((signal.Size() + block - 1) / block);
    if (!blocks) return;
    std::vector<float> allowed(blocks, 1.0f), lowest(blocks), gain(blocks);
    for (size_t i = 0; i < signal.Size(); i++) {
        // Both sides share one gain, so that the sound stays in its place. A peak of 1.25 under a
        // ceiling of 1 allows 0.8.
        const float peak = std::max(std::abs(signal.left[i]), std::abs(signal.right[i]));
        if (peak > ceiling) allowed[i / block] = std::min(allowed[i / block], ceiling / peak);
    }
    const auto at = [&](int n) { return loops ? (n % blocks + blocks) % blocks : std::clamp(n, 0, blocks - 1); };
    for (int n = 0; n < blocks; n++) {
        lowest[n] = 1;
        // This window is one block wider on both sides than the average below. So gain[n] and
        // gain[n + 1], between which the volume glides within block n, both average values that
        // respect its peak.
        for (int k = -reach - 1; k <= reach + 1; k++) lowest[n] = std::min(lowest[n], allowed[at(n + k)]);
    }
    for (int n = 0; n < blocks; n++) {
        for (int k = -reach; k <= reach; k++) gain[n] += lowest[at(n + k)];
        gain[n] /= 2 * reach + 1;
    }
    for (size_t i = 0; i < signal.Size(); i++) {
        const int n = int(i / block);
        const float part = i % block / float(block);
        const float now = gain[n] * (1 - part) + gain[at(n + 1)] * part;
        signal.left[i] *= now;
        signal.right[i] *= now;
    }
}

}
