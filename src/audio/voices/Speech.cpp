/*
 * Turns syllables into the samples of a synthetic voice. The constructor only adjusts the timbre
 * and counts the frames. Open does the work: a Throat speaks the syllables one after another into
 * one buffer, then echo, radio and loudness are applied to the whole, and a SpeechReader hands it
 * out as 16-bit samples. The order matters, since the echo goes over the radio with the voice, and
 * the last loudness step evens out what the radio changed. Random numbers have fixed seeds, so
 * opening a line twice gives the same sound.
 */
#include "audio/voices/Speech.h"

#include "core/types/EngineTypes.h"
#include "engine/base/Random.h"

#include <array>
#include <cmath>
#include <numbers>

namespace Vask {

namespace {

constexpr float speechRate = 16000;                 // samples a second
constexpr float fullTurn = 2 * std::numbers::pi_v<float>;
constexpr float afterLastWord = 0.08f, echoTime = 0.13f, echoTail = 0.5f;       // seconds

// Hertz of the three resonances of a man's mouth, by Syllable::Vowel.
constexpr Vec3 vowelFormants[] = {{740, 1180, 2500}, {500, 1820, 2520}, {310, 2200, 2900}, {500, 860, 2420}, {340, 800, 2250}};
constexpr Vec3 closedMouth{260, 1250, 2400};

std::size_t SamplesIn(float seconds) { return std::size_t(seconds * speechRate); }

/// A filter that lets through what lies around a frequency.
class Resonance {
public:
    // Sets a pair of poles at the frequency; a greater width moves them inwards, so the ringing
    // dies sooner. The remembered samples are left alone, which lets the filter be retuned while
    // it sounds. The frequency is capped at 7200 Hz, below the 8000 Hz that this sample rate can
    // carry.
    void Tune(float hertz, float width) {
        const float keep = std::exp(-fullTurn / 2 * width / speechRate);
        back1 = 2 * keep * std::cos(fullTurn * std::min(hertz, 0.45f * speechRate) / speechRate);
        back2 = -keep * keep;
        gain = (1 + back2) / 2;
    }
    float operator()(float input) {
        const float output = gain * (input - in2) + back1 * out1 + back2 * out2;
        in2 = std::exchange(in1, input);
        out2 = std::exchange(out1, output);
        return output;
    }

private:
    float gain = 0, back1 = 0, back2 = 0, in1 = 0, in2 = 0, out1 = 0, out2 = 0;
};

/// Makes the samples of a voice: vocal cords buzz, and a mouth shapes their sound as it moves from vowel to vowel.
class Throat {
public:
    explicit Throat(const Timbre& timbre) : timbre(timbre) { teeth.Tune(3600 * std::sqrt(timbre.throat), 1500); }

    void Say(const Syllable& syllable, std::vector<float>& samples) {
        // Both parts are rounded down separately, just as in the constructor of Speech. Change one
        // and the announced number of frames no longer fits the samples.
        const std::size_t spoken = SamplesIn(syllable.length / timbre.speed), all = spoken + SamplesIn(syllable.pause / timbre.speed);
        for (std::size_t i = 0; i < all; ++i) {
            // The pose is renewed every 16 samples, which is 1 ms. In a pause the mouth keeps its
            // shape and tone while voice and hiss die away.
            if (i % samplesPerMove == 0) MoveTowards(i < spoken ? PoseAt(syllable, float(i) / float(spoken)) : Pose{pose.formants, pose.tone});
            samples.push_back(NextSample());
        }
    }

private:
    static constexpr std::size_t samplesPerMove = 16;
    struct Pose {
        Vec3 formants = closedMouth;
        float tone = 0, voice = 0, hiss = 0;
    };

    static Pose PoseAt(const Syllable& syllable, float part) {
        using enum Syllable::Onset;
        // The square keeps most of the glide for the end: a rise of 7 semitones has reached only
        // 1.75 halfway through.
        const float tone = syllable.tone + syllable.glide * part * part;
        const Vec3 vowel = vowelFormants[std::size_t(syllable.vowel)];
        // A stop is silence and then a burst of air. In a syllable of 0.125 s the mouth is shut
        // for 25 ms, and the burst lasts 10 ms.
        if (syllable.onset == Stop && part < 0.28f) return {closedMouth, tone, 0, part > 0.2f ? 0.6f : 0};
        if (syllable.onset == Hiss && part < 0.32f) return {vowel, tone, 0, 0.3f};
        if (syllable.onset == Hum && part < 0.3f) return {closedMouth, tone, 0.3f, 0};
        // The voice holds its strength for about 72% of the syllable, then drops to 15% at its
        // end.
        return {vowel, tone, syllable.strength * std::min(1.0f, 0.15f + 3 * (1 - part)), 0};
    }

    void MoveTowards(const Pose& wanted) {
        // Each value covers a fixed share of the remaining way per millisecond, so nothing jumps.
        // Hiss moves fastest, because a burst of 10 ms would otherwise be over before it is heard.
        pose.formants += (wanted.formants - pose.formants) * 0.05f;
        pose.tone += (wanted.tone - pose.tone) * 0.04f;
        pose.voice += (wanted.voice - pose.voice) * 0.12f;
        pose.hiss += (wanted.hiss - pose.hiss) * 0.25f;
        time += samplesPerMove / speechRate;
        // The share of one vibration that passes per sample. A pitch of 120 Hz at tone 0 gives
        // 0.0075, and 12 semitones more double it.
        step = timbre.pitch * std::exp2((pose.tone * timbre.melody + timbre.quaver * std::sin(fullTurn * 6.5f * time)) / 12) / speechRate;
        for (int i = 0; i < 3; ++i) mouth[std::size_t(i)].Tune(pose.formants[i] * timbre.throat, 90.0f + 45.0f * float(i));
    }

    float NextSample() {
        phase += step * unevenness;
        if (phase >= 1) {
            phase -= 1;
            // Each vibration gets its own small error in length, up to 1%, or 11% at full rasp, as
            // an exact period would sound like a machine.
            unevenness = 1 + chance.Float(-1, 1) * (0.01f + 0.1f * timbre.rasp);
            pulse = pulse < 1 ? 1 : 1 - 0.7f * timbre.rasp;         // in a rough voice, every other pulse is weaker
        }
        const float noise = chance.Float(-1, 1);
        // A falling sawtooth. The ramp over its first two samples or so softens the jump, which
        // would otherwise add harsh overtones.
        const float buzz = (1 - 2 * phase) * std::min(1.0f, phase / (2 * step)) * pulse;
        const float air = pose.voice * engine::Lerp(buzz, noise * 0.9f, timbre.breath);
        return mouth[0](air) - 1.5f * mouth[1](air) + 1.2f * mouth[2](air) + 0.35f * teeth(noise * pose.hiss);
    }

    Timbre timbre;
    Pose pose;
    std::array<Resonance, 3> mouth;
    Resonance teeth;
    engine::Random chance{1};
    float time = 0, phase = 0, step = 0.01f, unevenness = 1, pulse = 1;
};

void SetLoudness(std::vector<float>& samples, float wanted) {
    // The tiny start value avoids a division by zero when all samples are silent.
    float power = 1e-9f;
    for (const float sample : samples) power += sample * sample;
    const float gain = wanted / std::sqrt(power / float(samples.size()));
    for (float& sample : samples) sample *= gain;
}

/// Makes the samples sound as over a radio: narrow, overdriven and noisy.
void SendByRadio(std::vector<float>& samples, float amount) {
    Resonance microphone, speaker;
    microphone.Tune(1200, 1900);
    speaker.Tune(1400, 2600);
    engine::Random chance(2);
    // The overdrive below depends on the level, so each voice is brought to the same loudness
    // first. Noise is added after the microphone, so it is heard in the pauses too.
    SetLoudness(samples, 0.6f);
    for (float& sample : samples)
        sample = engine::Lerp(sample, speaker(std::tanh(2.2f * microphone(sample)) + chance.Float(-0.035f, 0.035f)), amount);
}

class SpeechReader final : public engine::SampleReader {
public:
    explicit SpeechReader(std::vector<float> samples) : samples(std::move(samples)) {}

    int Read(std::int16_t* to, int frames) override {
        const std::size_t count = std::min(std::size_t(frames), samples.size() - at);
        // The curve bends loud peaks instead of cutting them, and keeps them within 30000, inside
        // the 16-bit range.
        for (std::size_t i = 0; i < count; ++i) to[i] = std::int16_t(30000 * std::tanh(samples[at++]));
        return int(count);
    }
    bool Seek(std::int64_t frame) override {
        at = std::min(std::size_t(frame), samples.size());
        return true;
    }

private:
    std::vector<float> samples;
    std::size_t at = 0;
};

} // namespace

Speech::Speech(std::string_view text, const Timbre& speaker) : syllables(SyllablesOf(text)), timbre(speaker) {
    // Lengths are divided by the speed, so it must stay above zero.
    timbre.speed = std::clamp(timbre.speed, 0.25f, 4.0f);
    timbre.pitch = std::clamp(timbre.pitch, 30.0f, 1200.0f);
    timbre.throat = std::clamp(timbre.throat, 0.3f, 3.0f);
    // Must come before the frames are counted. The longer pause gives the echo room to die away.
    if (!syllables.empty()) syllables.back().pause = afterLastWord + (timbre.echo > 0 ? echoTail : 0);
    measures = {.frames = 0, .channels = 1, .rate = int(speechRate)};
    for (const Syllable& syllable : syllables)
        measures.frames += std::int64_t(SamplesIn(syllable.length / timbre.speed) + SamplesIn(syllable.pause / timbre.speed));
}

std::unique_ptr<engine::SampleReader> Speech::Open() {
    std::vector<float> samples;
    samples.reserve(std::size_t(measures.frames));
    Throat throat(timbre);
    for (const Syllable& syllable : syllables) throat.Say(syllable, samples);

    const std::size_t delay = SamplesIn(echoTime), edge = std::min(SamplesIn(0.01f), samples.size());
    // Runs forwards in place, so each echo is echoed again: at full echo the repeats have 0.55,
    // 0.30 and 0.17 of the voice.
    for (std::size_t i = delay; i < samples.size(); ++i) samples[i] += 0.55f * engine::Clamp01(timbre.echo) * samples[i - delay];
    SendByRadio(samples, timbre.radio);
    SetLoudness(samples, 0.3f);
    // Fades out the last 10 ms down to zero, so that the line does not end with a click.
    for (std::size_t i = 0; i < edge; ++i) samples[samples.size() - 1 - i] *= float(i) / float(edge);
    return std::make_unique<SpeechReader>(std::move(samples));
}

} // namespace Vask
