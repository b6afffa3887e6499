/*
 * Turns short YAML recipes into sounds and measures the samples: pitch by counting waves, loudness
 * by peaks, and smoothness at the point where a loop starts again. Wrong recipes have to give no
 * sound and messages with file, line and field instead. One small song is shared by several tests,
 * which play it, break it in chosen places or cut it short. The last test writes a sound as WAV
 * and as Ogg and reads both back with libsndfile.
 */
#include "packer/synth/SoundFile.h"
#include "packer/synth/Synth.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <gtest/gtest.h>
#include <sndfile.h>

using namespace packer;

namespace {

// For recipes that are meant to be right: any problem fails the test with its full message. The
// name of the file, "test", becomes the name of a sound that has no other.
std::vector<Sound> Play(const std::string& recipe) {
    SoundProblems problems;
    std::vector<Sound> sounds = Synthesise(recipe, "sounds/test.yaml", problems);
    for (const SoundProblem& problem : problems) ADD_FAILURE() << problem.Line();
    return sounds;
}

float Peak(const Sound& sound, float from = 0, float to = 1000) {
    float peak = 0;
    for (size_t i = 0; i < sound.samples.size(); i++) {
        // Samples of all channels lie one after the other, so dividing by the channels first, in
        // whole numbers, gives the same moment to all samples of a frame.
        const float time = i / sound.channels / float(sound.rate);
        if (time >= from && time < to) peak = std::max(peak, std::abs(sound.samples[i]));
    }
    return peak;
}

/// Returns how many periods the wave goes through between two moments, in seconds.
int Turns(const Sound& sound, float from, float to) {
    int turns = 0;
    // Counts the steps from below zero to zero or above, one for each period. It starts one sample
    // late because it looks back by one. Moments are turned into indices by the rate alone, so the
    // sound must have one channel.
    for (size_t i = size_t(from * sound.rate) + 1; i < size_t(to * sound.rate); i++)
        turns += sound.samples[i - 1] < 0 && sound.samples[i] >= 0;
    return turns;
}

const std::string song = R"(
tempo: 120
chords: {Am: A3 C4 E4}
instruments:
  click: {layers: [{noise: white, attack: 0, decay: 0.05}]}
  organ: {layers: [{tone: sine}], echo: {time: 0.2}}
patterns:
  beat: {click: "x...x...x...x..."}
  pad: {steps: 1, organ: Am | A3+E4}
sections:
  one: {bars: 2, tracks: [beat]}
  two: {bars: 2, tracks: [beat, pad]}
pieces:
  round: {play: one two, loop: true}
  once: {play: one, tail: 0.5}
)";

}

TEST(Synth, PlaysTheSameRecipeTheSameWayAndVariesItsTakes) {
    const std::string recipe = "{variations: 2, layers: [{noise: pink, decay: 0.1}, {tone: sine, decay: 0.1}], reverb: {time: 0.2}}";
    const std::vector<Sound> takes = Play(recipe);
    ASSERT_EQ(takes.size(), 2u);
    EXPECT_EQ(takes[0].name, "test");
    EXPECT_EQ(takes[1].name, "test_2");
    // Compared sample for sample: the noise must come out the same in every run, yet differ
    // between the takes of one run.
    EXPECT_EQ(takes[0].samples, Play(recipe)[0].samples);
    EXPECT_NE(takes[0].samples, takes[1].samples);
}

TEST(Synth, FollowsPitchLengthAndPeak) {
    const Sound sound = Play("{length: 1, peak: -6, layers: [{tone: sine, pitch: {0: A4, 0.5: A4, 0.501: 880}}]}")[0];
    // A4 is 440 Hz, which makes 0.3 * 440 = 132 periods; after the jump at half a second it is 880
    // Hz and 264 periods. One period more or less may fall on the edges.
    EXPECT_NEAR(Turns(sound, 0.1f, 0.4f), 132, 1);
    EXPECT_NEAR(Turns(sound, 0.6f, 0.9f), 264, 1);
    EXPECT_NEAR(sound.Seconds(), 1, 0.1);
    // A peak of -6 decibels is 10^(-6/20), about 0.501.
    EXPECT_NEAR(Peak(sound), 0.501f, 0.001f);
}

TEST(Synth, LoopsWithoutASeam) {
    const char* recipes[] = {
        // Pitches and movements that do not fit into the loop by themselves, and echoes that outlast it.
        R"(
loop: true
length: 0.3
layers:
  - {tone: sine, pitch: 101.3, voices: 3, detune: 40, vibrato: {rate: 4.1, depth: 0.5}, tremolo: {rate: 7.7, depth: 0.8, shape: random}}
  - {noise: brown, low: 300, steep: true}
  - {tone: sine, pitch: 150, attack: 0.02, decay: 0.2, at: 0.2}
echo: {time: 0.11, feedback: 0.5}
reverb: {time: 0.5, low: 500}
)",
        // A deep note that rings from the end into the beginning.
        R"(
instruments: {organ: {layers: [{tone: sine, attack: 0.1, release: 0.4}], reverb: {time: 0.8, low: 500}}}
patterns: {pad: {steps: 4, organ: . . A1 -}}
sections: {one: {bars: 1, tracks: [pad]}}
pieces: {round: {play: one, loop: true}}
master: {drive: 3, high: 50}
)"};
    for (const char* recipe : recipes) {
        const Sound sound = Play(recipe)[0];
        const size_t size = sound.samples.size() / sound.channels;
        // Reads the first channel as a ring: an index past the end goes on at the beginning, as
        // the player does with a loop.
        const auto at = [&](size_t n) { return sound.samples[n % size * sound.channels]; };
        // How much the wave bends at three neighbouring samples. A straight line gives 0, while a
        // jump or a kink gives a large value.
        const auto bend = [&](size_t i) { return std::abs(at(i) - 2 * at(i + 1) + at(i + 2)); };
        float sharpest = 0;
        for (size_t i = 0; i + 2 < size; i++) sharpest = std::max(sharpest, bend(i));
        // These two bends are the ones that reach across the seam, from the last samples to the
        // first. They may be no sharper than the sharpest bend inside the sound itself, so no
        // fixed limit is needed for such different recipes.
        EXPECT_LE(bend(size - 2), sharpest) << recipe;
        EXPECT_LE(bend(size - 1), sharpest) << recipe;
        // Silence would pass the checks above without proving anything.
        EXPECT_GT(std::abs(at(0)) + std::abs(at(100)), 0.001f) << "it should not be silent at the seam" << recipe;
    }
}

TEST(Synth, PlaysMusicOnTheBeat) {
    const std::vector<Sound> pieces = Play(song);
    ASSERT_EQ(pieces.size(), 2u);
    EXPECT_EQ(pieces[0].name, "round");
    EXPECT_TRUE(pieces[0].loops);
    EXPECT_EQ(pieces[0].channels, 2);
    // At tempo 120 a beat lasts half a second and a bar of four beats 2 seconds. Two sections of
    // two bars make 8 seconds; the other piece has one section and a tail, 4 + 0.5. The tail of a
    // loop does not lengthen it.
    EXPECT_FLOAT_EQ(pieces[0].Seconds(), 8);
    EXPECT_FLOAT_EQ(pieces[1].Seconds(), 4.5f);
    for (int beat = 0; beat < 8; beat++) {
        // An x on every fourth of 16 steps is one click per beat. It must be there within 10 ms,
        // and have died away before the next one.
        EXPECT_GT(Peak(pieces[1], beat * 0.5f, beat * 0.5f + 0.01f), 0.05f) << beat;
        EXPECT_LT(Peak(pieces[1], beat * 0.5f + 0.4f, beat * 0.5f + 0.5f), 0.001f) << beat;
    }
    // Section one has no organ, so what is heard here was played at the end of section two and
    // wraps around.
    EXPECT_GT(Peak(pieces[0], 0.15f, 0.25f), 0.01f) << "the echo of the last note sounds at the beginning of the loop";
    EXPECT_LE(Peak(pieces[0]), 0.9f);
}

TEST(Synth, TellsWhereARecipeIsWrongAndWhatWouldBeRight) {
    // Each recipe is wrong in one way. The text beside it is only a part of the expected line, so
    // some leave out the file and line. The value .nan is a number to YAML but lies in no range,
    // and must not get through.
    struct {
        const char *recipe, *line;
    } cases[] = {
        {"layers: [", "test.yaml:1: not readable as YAML"},
        {"- 1", "test.yaml:1: a recipe is a map"},
        {"peak: -3", "test.yaml:1: layers: a sound needs at least one layer"},
        {"layers:\n  - {tone: sin, decay: 1}", "test.yaml:2: layers[0].tone: \"sin\" is unknown; possible are: sine, triangle"},
        {"layers:\n  - {tone: sine, decay: fast}", "test.yaml:2: layers[0].decay: expected a number from 0 to 120, found \"fast\""},
        {"layers:\n  - {tone: sine, decay: .nan}", "layers[0].decay: expected a number"},
        {"layers:\n  - {tone: sine, decay: 1, pitch: H4}", "layers[0].pitch: expected a number from 5 to 20000 or a note like A4"},
        {"layers:\n  - {tone: sine, decay: 1, pitch: {0.2: 100, 0.1: 50}}", "layers[0].pitch: the times of a curve must grow"},
        {"layers:\n  - {tone: sine, decay: 1}\n  - {tone: sine, decai: 1}", "test.yaml:3: layers[1].decai: unknown field; known here are: "},
        {"layers: [{tone: sine, decay: 1}]\npeak: -1\npeak: -2", "test.yaml:3: peak: is listed twice"},
        {"layers: [{tone: sine}]", "layers: give each layer a \"decay\" or a \"length\""},
        {"loop: true\nlayers: [{tone: sine}]", "test.yaml:1: loop: a loop needs a \"length\""},
        {"band: none.yaml\npieces: {}", "test.yaml:1: band: there is no file sounds/none.yaml"},
    };
    for (const auto& [recipe, line] : cases) {
        SoundProblems problems;
        EXPECT_TRUE(Synthesise(recipe, "sounds/test.yaml", problems).empty()) << recipe;
        // The name is copied into the lambda as "text" because C++17 does not let a lambda capture
        // a structured binding by itself.
        const bool told = std::any_of(problems.begin(), problems.end(), [&, text = line](const SoundProblem& problem) {
            return problem.Line().find(text) != std::string::npos;
        });
        EXPECT_TRUE(told) << recipe << "\nshould say: " << line << "\nsays: " << (problems.empty() ? "nothing" : problems[0].Line());
    }
}

TEST(Synth, FindsAllMistakesOfASongInOneGo) {
    std::string broken = song;
    // Replaces the first occurrence, which must exist, or replace() throws. The comma in "play:
    // one," keeps the piece "round" untouched, as it goes on with "two". No line is added or
    // removed, so the line numbers stay.
    const auto replace = [&](const std::string& right, const std::string& wrong) { broken.replace(broken.find(right), right.size(), wrong); };
    replace("x...x...x...x...", "x...x...x...x..");
    replace("Am | A3+E4", "Am | Xm");
    replace("[beat, pad]", "[beat, pat]");
    replace("play: one,", "play: won,");
    SoundProblems problems;
    EXPECT_TRUE(Synthesise(broken, "test.yaml", problems).empty());
    std::string lines;
    for (const SoundProblem& problem : problems) lines += problem.Line() + "\n";
    // The whole output is compared: four mistakes, four lines, in the order of the file, and no
    // complaints that merely follow from another mistake.
    EXPECT_EQ(lines, R"(test.yaml:8: patterns.beat.click: bar 1 has 15 steps; 16 would be right
test.yaml:9: patterns.pad.organ: "Xm" is neither a note like C#4, notes like A3+E4, nor one of the chords
test.yaml:12: sections.two.tracks: "pat" does not exist; there are: beat, pad
test.yaml:15: pieces.once.play: "won" does not exist; there are: one, two
)");
}

TEST(Synth, PatternsDoNotComplainAboutAnInstrumentThatIsWrong) {
    const std::string patterns = "\npatterns: {beat: {click: x..., drum: x...}}\npieces: {}";
    // Once the band or an instrument cannot be read, it is unknown which names would be right. So
    // neither click nor drum may be reported; the one problem is the cause.
    for (const std::string start : {"band: none.yaml", "instruments: {click: {layers: [{tone: sine, decai: 1}]}}"}) {
        SoundProblems problems;
        Synthesise(start + patterns, "sounds/test.yaml", problems);
        EXPECT_EQ(problems.size(), 1u) << start;
    }
}

TEST(Synth, AFieldThatStandsTwiceIsTheOnlyMistake) {
    SoundProblems problems;
    Synthesise("peak: -6\npeak: -3\nlayers: [{tone: sine, decay: 1}]", "sounds/test.yaml", problems);
    ASSERT_EQ(problems.size(), 1u);
    EXPECT_EQ(problems[0].Line(), "sounds/test.yaml:2: peak: is listed twice; keep one");
}

TEST(Synth, FindsNotesThatRubForLong) {
    // Builds a song of two bars with eight steps each from the given rows and returns all problem
    // lines. The optional text is put into the section.
    const auto clashes = [](const std::string& rows, const std::string& section = "") {
        SoundProblems problems;
        Synthesise("instruments: {organ: {layers: [{tone: sine}]}, bass: {layers: [{tone: sine}]}, wind: {layers: [{noise: pink}]}}\n"
                   "patterns: {all: {steps: 8, " + rows + "}}\n"
                   "sections: {one: {bars: 2, tracks: [all]" + section + "}}\n"
                   "pieces:\n  tune: {play: one}", "test.yaml", problems);
        std::string lines;
        for (const SoundProblem& problem : problems) lines += problem.Line() + "\n";
        return lines;
    };
    const std::string ninth = "organ: C5 - - - - - - - | G5 - - - D5 - - -, bass: C3 - - - - - - - | F#3 - - - - - - -";
    // In bar 2 the G5 lies two octaves and a semitone above the F#3 and lasts four of eight steps,
    // half of a 2-second bar. The D5 after it does not clash, nor do the notes of bar 1.
    EXPECT_EQ(clashes(ninth), "test.yaml:5: pieces.tune: bar 2: organ G5 clashes with bass F#3 for 1.0 seconds\n");
    EXPECT_EQ(clashes(ninth, ", harsh: true"), "");
    EXPECT_EQ(clashes("organ: F#5 - - - - - - -, bass: G3 - - - - - - -"), "") << "a seventh";
    EXPECT_EQ(clashes("organ: G5 - A5 - A5 - - -, bass: F#3 - - - - - - -"), "") << "a passing note";
    EXPECT_EQ(clashes("organ: G5 - - - - - - -, wind: F#3 - - - - - - -"), "") << "wind has no pitch";
    // D2 and C2 are only a whole tone apart and both are short, but at this depth they count as if
    // they went on through the gaps.
    EXPECT_NE(clashes("organ: D2 . . D2 . . D2 ., bass: C2 C2 C2 C2 C2 C2 C2 C2"), "") << "deep notes ring on";
}

TEST(Synth, SurvivesHalfARecipe) {
    for (size_t length = 0; length < song.size(); length += 7) {
        SoundProblems problems;
        const bool silent = Synthesise(song.substr(0, length), "test.yaml", problems).empty();
        // Cutting the song at any place must either leave something that plays or say what is
        // wrong, but never both and never neither.
        EXPECT_EQ(silent, !problems.empty()) << length;
    }
}

TEST(SoundFile, KeepsEverySample) {
    const std::vector<Sound> pieces = Play("{stereo: true, length: 0.5, layers: [{tone: sine, pitch: 300, pan: 1}]}");
    const Sound& sound = pieces[0];
    for (const std::string& bytes : {WavOf(sound), OggOf(sound)}) {
        const std::string path = testing::TempDir() + "sound";
        // The stream is a temporary, so the file is written out and closed before it is opened for
        // reading.
        std::ofstream(path, std::ios::binary) << bytes;
        SF_INFO info{};
        SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
        ASSERT_TRUE(file) << sf_strerror(nullptr);
        std::vector<float> read(sound.samples.size());
        // libsndfile counts frames here, and a stereo frame has two samples.
        EXPECT_EQ(size_t(sf_readf_float(file, read.data(), info.frames)) * 2, sound.samples.size());
        sf_close(file);
        EXPECT_EQ(info.samplerate, 48000);
        // The step is odd, so the samples looked at alternate between left and right. The
        // tolerance leaves room for Ogg, which does not keep samples exactly.
        for (size_t i = 0; i < read.size(); i += 101) ASSERT_NEAR(read[i], sound.samples[i], 0.05f) << i;
    }
}
