/*
 * Holds the helpers of the sound tests, which make clips from sine waves instead of stored files,
 * and then the tests of clips, played sounds, banks, the mixer and the output. Many tests just
 * count frames, at 60 a second, until a sound has ended. Those about the output record it into a
 * WAV file, in which a Step of 30 frames takes up half a second, and measure the loudness between
 * two moments. Such a test has to call Sound::Close before it reads the file back.
 */
#include "engine/sound/SoundTest.h"

#include "engine/app/Frame.h"
#include "engine/base/Files.h"
#include "engine/object/Time.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PackedSound.h"

#include <sndfile.h>

#include <cmath>

using namespace engine;

namespace {

// The same name gives the same path, so a later file replaces an earlier one.
std::string TemporaryFile(const char* name) { return JoinPath(testing::TempDir(), name); }

}

// Makes the bytes of a sound file with a sine wave of half the full height, the same on all
// channels. A format of 0 stands for 16-bit WAV. The file on disk is just a step on the way, so
// the next call may overwrite it.
std::string SoundFile(float seconds, int channels, int format) {
    SF_INFO info{};
    info.samplerate = 24000;
    info.channels = channels;
    info.format = format ? format : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    const std::string path = TemporaryFile("made.sound");
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    // Counts single values, not moments: 1.5 seconds in stereo are 24000 * 1.5 * 2 = 72000.
    std::vector<float> samples(std::size_t(std::lround(seconds * info.samplerate) * channels));
    // The whole-number division gives the values of one moment the same place in the wave. Each
    // moment moves on by 0.1 radians, so a wave takes about 63 of them.
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * std::sin(float(i / std::size_t(channels)) * 0.1f);
    // This libsndfile call counts moments, so the number of values is divided by the channels.
    sf_writef_float(file, samples.data(), sf_count_t(samples.size()) / channels);
    sf_close(file);
    return *ReadFile(path);
}

// The desk goes onto an object that is switched off, so that its two buses are named before it
// begins to work.
SoundTest::SoundTest() {
    SceneObject* object = Make("Desk");
    object->SetActive(false);
    object->Add<SoundDesk>()->buses.resize(2);
    object->Get<SoundDesk>()->buses[0].name = "Effects";
    object->Get<SoundDesk>()->buses[1].name = "Weather";
    object->SetActive(true);
}

// The fixture owns the clips. Each has its own allocation, so the pointers handed out stay valid
// while the list grows.
AudioClip* SoundTest::Clip(float seconds, int channels) {
    clips.push_back(std::make_unique<AudioClip>());
    EXPECT_TRUE(clips.back()->Load(SoundFile(seconds, channels)));
    return clips.back().get();
}

// Makes a bank with one group for each name, each with a single take. A clip may be null, which
// makes a group that starts but has nothing to play. Groups are built from the data in
// CreateGroups, so a test that changes the data afterwards removes the groups first and creates
// them again.
SoundBank* SoundTest::Bank(const std::vector<std::pair<const char*, AudioClip*>>& sounds, const char* bus) {
    SoundBank* bank = Make<SoundBank>();
    for (const auto& [name, clip] : sounds) {
        // Good until the next group is added, which may move the list, so it is used within one
        // round of the loop.
        SoundGroupData& group = bank->groups.emplace_back();
        group.name = name;
        group.bus = bus;
        group.variations.push_back({.clip = clip});
    }
    bank->CreateGroups();
    return bank;
}

// ---- clips

TEST(AudioClip, KnowsItsMeasuresInEveryFormat) {
    for (const int format : {SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_OGG | SF_FORMAT_VORBIS,
                             SF_FORMAT_FLAC | SF_FORMAT_PCM_16}) {
        AudioClip clip;
        ASSERT_TRUE(clip.Load(SoundFile(1.5f, 2, format)));
        // Also holds for the packed format: the length must come out as written, without padding
        // from its blocks.
        EXPECT_FLOAT_EQ(clip.Length(), 1.5f);
        EXPECT_EQ(clip.Channels(), 2);
        EXPECT_EQ(clip.Rate(), 24000);
    }
}

TEST(AudioClip, RefusesWhatIsNoSound) {
    const std::string wav = SoundFile(0.5f);
    const std::string ogg = SoundFile(0.5f, 1, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
    std::string wildRate = wav;
    // In a plain WAV header the sample rate is the four bytes from offset 24, so this file is
    // whole except for an absurd rate.
    wildRate.replace(24, 4, "\xff\xff\xff\x7f");
    // Besides nothing, text and junk, there are files cut off inside their beginning, and two that
    // libsndfile wrote without fault but that clips do not take: one with six channels and one in
    // AIFF.
    const std::string broken[] = {
        "", "no sound at all", wav.substr(0, 20), ogg.substr(0, 100), wildRate,
        SoundFile(0.1f, 6), SoundFile(0.1f, 1, SF_FORMAT_AIFF | SF_FORMAT_PCM_16), std::string(5000, '\xff'),
    };
    for (const std::string& bytes : broken) {
        LogCapture log;
        AudioClip clip;
        clip.path = "Broken.wav";
        EXPECT_FALSE(clip.Load(bytes)) << bytes.substr(0, 12);
        // A failed load leaves an empty clip behind, and logs one error that names the path.
        EXPECT_EQ(clip.Length(), 0);
        EXPECT_EQ(log.Count(LogLevel::Error), 1);
        EXPECT_TRUE(log.Has(LogLevel::Error, "Broken.wav"));
    }
}

// In a packed square wave the edges overshoot. If they were not limited, the highest samples would wrap round to the lowest.
TEST(PackedSound, KeepsWhatOvershootsAtItsHighest) {
    const std::string path = TemporaryFile("square.ogg");
    SF_INFO info{};
    info.samplerate = 24000;
    info.channels = 1;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    std::vector<float> square(24000);
    // Changes sides every 300 samples, so a whole wave takes 600.
    for (std::size_t i = 0; i < square.size(); ++i) square[i] = i / 300 % 2 ? -1.0f : 1.0f;
    sf_writef_float(file, square.data(), sf_count_t(square.size()));
    sf_close(file);

    std::string problem;
    std::vector<std::int16_t> heard(square.size());
    ASSERT_EQ(PackedSound::FromBytes(*ReadFile(path), problem)->Open()->Read(heard.data(), int(heard.size())), int(heard.size()));
    // Starts in the middle of the first half wave and looks at 120 samples to each side, which
    // leaves out the 30 next to each edge, where the packed wave is still swinging. A sample that
    // has wrapped round has the wrong sign, so its product with the square is negative and falls
    // below 16000, about half of the highest value.
    for (std::size_t i = 150; i < heard.size(); i += 300)
        for (std::size_t near = i - 120; near < i + 120; ++near) ASSERT_GT(float(heard[near]) * square[i], 16000) << near;
}

// ---- what is played

TEST_F(SoundTest, EndsByItsLengthHeardOrNot) {
    Bank({{"Shot", Clip(0.5f)}, {"Silence", nullptr}});
    ASSERT_TRUE(Sound::IsReady());
    // A silent sound must take as long as an audible one, since game code may wait for its end.
    for (const float volume : {1.0f, 0.0f}) {
        const PlayedSound shot = Sound::Play("Shot", nullptr, true, volume);
        ASSERT_TRUE(shot.IsPlaying());
        EXPECT_FLOAT_EQ(shot.Clip()->Length(), 0.5f);
        EXPECT_EQ(FramesUntil([&] { return !shot.IsPlaying(); }), 30);
    }
    const PlayedSound fast = Sound::Play("Shot");
    fast.SetPitch(2);
    // Twice the pitch plays the half second in 15 frames.
    EXPECT_EQ(FramesUntil([&] { return !fast.IsPlaying(); }), 15);

    const PlayedSound silence = Sound::Play("Silence");
    EXPECT_TRUE(silence) << "it was started, but has nothing to play";
    EXPECT_FALSE(silence.IsPlaying());
    EXPECT_EQ(silence.Clip(), nullptr);
    EXPECT_FALSE(Sound::Play("Unknown"));
}

TEST_F(SoundTest, FinishedSoundNeverSpeaksForTheNext) {
    Bank({{"Shot", Clip(0.1f)}});
    const PlayedSound first = Sound::Play("Shot");
    // 0.1 seconds are 6 frames, so the first sound is over and whatever it used is free for the
    // second.
    Step(6);
    const PlayedSound second = Sound::Play("Shot");
    EXPECT_FALSE(first.IsPlaying());
    EXPECT_FALSE(first == second);
    first.Stop();
    first.FadeOut(0);
    // If the old handle still reached a sound, this pitch would end the second one almost at once,
    // and not after its full 6 frames.
    first.SetPitch(100);
    EXPECT_TRUE(second.IsPlaying());
    EXPECT_EQ(FramesUntil([&] { return !second.IsPlaying(); }), 6);
}

TEST_F(SoundTest, LoopsUntilStoppedAndFadesInItsOwnTime) {
    SoundBank* bank = Bank({{"Rain", Clip(0.25f)}}, "Weather");
    // The groups exist already, so they are removed and made again to take over the changes to the
    // data.
    bank->RemoveGroups();
    bank->groups[0].isLooping = true;
    bank->groups[0].variations[0].volume = 0.8f;
    bank->CreateGroups();
    const PlayedSound rain = Sound::Play("Rain");
    Step(20);
    ASSERT_TRUE(rain.IsPlaying());
    // 20 frames are 0.333 seconds. The clip of 0.25 has begun again, which leaves 0.083.
    EXPECT_NEAR(rain.Position(), 20 / 60.0f - 0.25f, 0.001f);

    rain.FadeTo(0.4f, 1);
    Step(30);
    // Half of the way from 0.8 to 0.4.
    EXPECT_NEAR(rain.Volume(), 0.6f, 0.001f);
    Sound::FindBus("Weather")->FadeTo(0, 1);
    // Holds the sound, its fade and the fade of the bus itself. That is why all values are the
    // same after 100 frames, and why the bus is still at 1.
    Sound::FindBus("Weather")->Pause();
    const float position = rain.Position();
    Step(100);
    EXPECT_TRUE(rain.IsPlaying());
    EXPECT_EQ(rain.Position(), position);
    EXPECT_NEAR(rain.Volume(), 0.6f, 0.001f);
    EXPECT_EQ(Sound::FindBus("Weather")->volume, 1);

    Sound::FindBus("Weather")->Unpause();
    Step(30);
    // The sound has had the second half of its fade. Its volume is its own: the bus, at 0.5 by
    // now, is not multiplied in.
    EXPECT_FLOAT_EQ(rain.Volume(), 0.4f);
    EXPECT_NEAR(Sound::FindBus("Weather")->volume, 0.5f, 0.001f);
    rain.FadeOut(0.5f);
    // Has to be ignored, because the sound is already on its way out. It still ends after the 30
    // frames of the fade-out.
    rain.FadeTo(1, 1);
    EXPECT_EQ(FramesUntil([&] { return !rain; }), 30) << "nothing calls a fade-out off";
}

TEST_F(SoundTest, SourceGoesOnWhereItWasPaused) {
    AudioSource* source = Make<AudioSource>();
    source->Play();
    EXPECT_FALSE(source->IsPlaying()) << "without a clip";
    source->clip = Clip(0.5f);
    // Unpause goes on with what was paused and does not start a source that has never played.
    source->Unpause();
    EXPECT_FALSE(source->IsPlaying()) << "never started";
    source->Play();
    Step(10);
    source->Pause();
    Step(100);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_NEAR(source->Position(), 10 / 60.0f, 0.001f);
    source->Unpause();
    // 30 frames of clip less the 10 before the pause.
    EXPECT_EQ(FramesUntil([&] { return !source->IsPlaying(); }), 20);

    source->isLooping = true;
    source->Play();
    // More than three times the length of the clip, so it has to be the loop that keeps it
    // playing.
    Step(100);
    EXPECT_TRUE(source->IsPlaying());
    source->object->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

// ---- groups and banks

TEST_F(SoundTest, NewestBankAnswersAndTakesOnlyItsOwn) {
    AudioClip* before = Clip(1);
    AudioClip* after = Clip(2);
    SoundBank* first = Bank({{"Hello", before}, {"Only", before}});
    SoundBank* second = Bank({{"Hello", after}});
    // A Ref and not a pointer, so that the test can see the group die with its bank.
    const Ref<SoundGroup> newest = Sound::FindGroup("Hello");
    const PlayedSound hello = Sound::Play("Hello");
    // The newer bank has no such group, so the older one answers. This sound must survive when the
    // newer bank goes.
    const PlayedSound only = Sound::Play("Only");
    EXPECT_EQ(hello.Clip(), after);

    second->RemoveGroups();
    EXPECT_FALSE(newest);
    EXPECT_FALSE(hello.IsPlaying()) << "its sounds go with a bank";
    EXPECT_TRUE(only.IsPlaying());
    // The older group of the same name was hidden, not replaced, and answers again.
    EXPECT_EQ(Sound::Play("Hello").Clip(), before);

    DestroyNow(first->object);
    EXPECT_EQ(Sound::FindGroup("Hello"), nullptr);
    EXPECT_TRUE(Sound::Playing().empty());
}

TEST_F(SoundTest, LimiterSpreadsABankOverFrames) {
    struct TwoAFrame final : SoundBankLimiter {
        mutable int asked = 0;
        // Says yes to every second question. With one question after each group this lets two
        // groups through in a frame: a and b, then c and d, then e.
        bool LimitReached() const override { return ++asked % 2 == 0; }
        bool IsRunning() const override { return true; }
        void StartTimer() override { asked = 0; }
    } limiter;
    SoundBank::SetLimiter(&limiter);
    SoundBank* bank = Make<SoundBank>();
    for (const char* name : {"a", "b", "c", "d", "e"}) bank->groups.emplace_back().name = name;
    const RoutineHandle creation = bank->Start(bank->CreateGroupsOverTime());
    // The first two groups exist before any frame has passed, since a routine runs up to its first
    // wait when it is started.
    EXPECT_TRUE(Sound::FindGroup("b"));
    EXPECT_FALSE(Sound::FindGroup("c"));
    Step();
    EXPECT_TRUE(Sound::FindGroup("d"));
    EXPECT_FALSE(Sound::FindGroup("e"));
    Step();
    EXPECT_TRUE(Sound::FindGroup("e"));
    EXPECT_FALSE(creation);
}

TEST_F(SoundTest, GroupKeepsItsRules) {
    SoundBank* bank = Make<SoundBank>();
    SoundGroupData& group = bank->groups.emplace_back();
    group.name = "Boom";
    group.maxCopies = 2;
    group.restTime = 0.1f;
    // Three lengths, all longer than the test runs, so no copy ends by itself and frees a place.
    for (const float seconds : {1.0f, 1.1f, 1.2f}) group.variations.push_back({.clip = Clip(seconds)});
    bank->CreateGroups();
    const PlayedSound first = Sound::Play("Boom");
    EXPECT_TRUE(first);
    EXPECT_FALSE(Sound::Play("Boom")) << "too soon";
    // Six frames are the rest time of 0.1 seconds, so from here on only the number of copies can
    // refuse a start.
    Step(6);
    const PlayedSound second = Sound::Play("Boom");
    EXPECT_TRUE(second);
    EXPECT_NE(first.Clip(), second.Clip()) << "the same take twice in a row";
    Step(6);
    EXPECT_FALSE(Sound::Play("Boom")) << "a third copy";
    second.Stop();
    // The stop has freed a place. The refused attempt just before has not begun a new rest time,
    // or this start would come too soon.
    EXPECT_TRUE(Sound::Play("Boom"));
}

TEST_F(SoundTest, BusSpeaksForGroupsWithoutARule) {
    SoundBank* bank = Bank({{"Shot", Clip(1)}, {"Burst", Clip(1)}, {"Flames", Clip(1)}});
    bank->RemoveGroups();
    // Shorter than a frame, so this rule of its own allows one start in each frame, whatever the
    // bus says.
    bank->groups[1].restTime = 0.01f;
    bank->groups[2].isLooping = true;
    bank->CreateGroups();
    Sound::FindBus("Effects")->restTime = 0.1f;
    // Six attempts fall into three frames, two in each. "Shot" has no rule and takes the 0.1
    // seconds of the bus, longer than the three frames, so it starts once. "Burst" starts once in
    // each frame. "Flames" loops and is held back by neither rule.
    const struct { const char* group; int starts; } rows[] = {{"Shot", 1}, {"Burst", 3}, {"Flames", 6}};
    for (const auto& [group, expected] : rows) {
        int starts = 0;
        for (int i = 0; i < 6; ++i) {
            starts += bool(Sound::Play(group));
            if (i % 2) Step();
        }
        EXPECT_EQ(starts, expected) << group;
    }
    // The looping group started twice within one frame, and nothing started more often than that.
    EXPECT_EQ(Sound::GreatestVolley().starts, 2);
}

// ---- the mixer

TEST_F(SoundTest, SnapshotsLeaveAloneWhatTheGameHasSet) {
    MixerGroup master, music, effects;
    master.path = "Master.mixergroup";
    music.path = "Music.mixergroup";
    music.parent = effects.parent = &master;
    effects.volume = -6;
    AudioMixer mixer;
    mixer.groups = {&master, &music, &effects};
    // Each name that the game may set leads to one knob of one group.
    mixer.exposed = {{"OptionsMusic_0", &music, MixerKnob::Volume}, {"EventSfxVolume_0", &effects, MixerKnob::Volume},
                     {"MasterPitch", &master, MixerKnob::Pitch}};
    MixerSnapshot pause, gameplay;
    pause.settings = {{&music, MixerKnob::Volume, -40}, {&effects, MixerKnob::Volume, -26},
                      {&effects, MixerKnob::Muffle, 0.5f}};

    EXPECT_EQ(mixer.FindGroup("Music"), &music);
    EXPECT_EQ(AudioMixer::Of(&effects), &mixer);
    EXPECT_FALSE(mixer.Set("Unknown", 1));
    // From here on this knob belongs to the game, so the -40 of the snapshot must not touch it.
    EXPECT_TRUE(mixer.Set("OptionsMusic_0", -20));
    mixer.TransitionTo(&pause, 1);
    Step(30);
    float value = 0;
    EXPECT_TRUE(mixer.Get("EventSfxVolume_0", value));
    // Halfway from -6 to -26.
    EXPECT_NEAR(value, -16, 0.01f);
    Step(30);
    // Volumes are in decibels: 10 to the power of -26 / 20 is about 0.05, and -20 gives the 0.1 of
    // the music below.
    EXPECT_NEAR(effects.TotalGain(), 0.05f, 0.0005f);
    EXPECT_FLOAT_EQ(effects.TotalMuffle(), 0.5f);
    EXPECT_FLOAT_EQ(music.TotalGain(), 0.1f) << "set by the game";

    // This snapshot has no settings, so the knobs return to the groups' own values, and at once
    // because the time is 0.
    mixer.TransitionTo(&gameplay, 0);
    EXPECT_FLOAT_EQ(effects.Value(MixerKnob::Volume), -6);
    EXPECT_FLOAT_EQ(effects.TotalMuffle(), 0);
    // Now effects and master are each other's parent. Adding up the gain has to stop somewhere
    // instead of following the parents for ever.
    master.parent = &effects;
    EXPECT_GE(effects.TotalGain(), 0) << "a circle of groups comes to an end";

    AudioSource* source = Make<AudioSource>();
    source->clip = Clip(1);
    source->output = &music;
    mixer.Set("MasterPitch", 2);
    // Opens the circle again before something is played through it. The pitch of master reaches
    // the music as its child, so one second of clip takes 30 frames.
    master.parent = nullptr;
    source->Play();
    EXPECT_EQ(FramesUntil([&] { return !source->IsPlaying(); }), 30);
}

// ---- what comes out of the loudspeakers

namespace {

struct Loudness {
    float left = 0, right = 0;
};

/// Returns the samples of a recording: left and right in turn, 48000 a second of each.
std::vector<float> SamplesOf(const std::string& wavFile) {
    SF_INFO info{};
    SNDFILE* file = sf_open(wavFile.c_str(), SFM_READ, &info);
    std::vector<float> samples(std::size_t(info.frames) * 2);
    sf_readf_float(file, samples.data(), info.frames);
    sf_close(file);
    return samples;
}

/// Returns how loud a recorded file is between two moments, in seconds.
Loudness LoudnessOf(const std::string& wavFile, float from, float to) {
    // The result is the root of the mean square of each side. A sine wave of height 0.5 at full
    // volume gives about 0.35, which puts the limits in the tests into proportion.
    const std::vector<float> samples = SamplesOf(wavFile);
    Loudness sum;
    const std::size_t first = std::size_t(from * 48000), last = std::size_t(to * 48000);
    // The loop below does not check the range again, so a recording that is too short has to show
    // up here.
    EXPECT_LE(last, samples.size() / 2);
    for (std::size_t i = first; i < last; ++i) {
        sum.left += samples[2 * i] * samples[2 * i];
        sum.right += samples[2 * i + 1] * samples[2 * i + 1];
    }
    return {std::sqrt(sum.left / float(last - first)), std::sqrt(sum.right / float(last - first))};
}

}

TEST_F(SoundTest, LoudestSoundsAreHeardFromTheirSides) {
    const std::string file = TemporaryFile("mix.wav");
    ASSERT_TRUE(Sound::Record(file));
    // Stays at the origin, so an object at x = -10 is to its left.
    Make<AudioListener>();
    SceneObject* left = Make("Left");
    left->SetPosition({-10, 0, 0});
    SoundBank* bank = Bank({{"Shot", Clip(1)}, {"Murmur", Clip(9)}});

    // The comments on the right name a time in the recording, and what is heard from then on.
    Step(30);                                                       // 0.0 s: nothing
    const PlayedSound shot = Sound::Play("Shot", left, true);       // 0.5 s: from the left
    Step(60);
    EXPECT_FALSE(shot);
    Step(30);                                                       // 1.5 s: nothing
    std::vector<PlayedSound> murmurs;
    // Far quieter than the shot, and long enough to last until the end of the test.
    for (int i = 0; i < 130; ++i) murmurs.push_back(Sound::Play("Murmur", nullptr, true, 0.001f));
    Step(30);                                                       // 2.0 s: more sounds than can play at once
    const PlayedSound loud = Sound::Play("Shot");
    Step(30);                                                       // 2.5 s: a loud sound among them
    loud.Stop();
    Sound::FindBus("Effects")->Pause();
    Step(30);                                                       // 3.0 s: nothing, because all are paused
    // A sound that finds no place among the audible ones, or whose bus is paused, still counts as
    // playing.
    EXPECT_EQ(std::ranges::count_if(murmurs, &PlayedSound::IsPlaying), 130);
    Sound::Close();

    EXPECT_LT(LoudnessOf(file, 0, 0.49f).left, 0.0001f);
    const Loudness side = LoudnessOf(file, 0.52f, 1.48f);
    EXPECT_GT(side.left, 0.1f);
    // Being to one side makes a sound louder there by at least half, but the test does not ask for
    // silence on the other.
    EXPECT_GT(side.left, 1.5f * side.right);
    EXPECT_LT(LoudnessOf(file, 1.6f, 1.99f).left, 0.001f);
    const Loudness many = LoudnessOf(file, 2.1f, 2.49f);
    EXPECT_GT(many.left, 0.001f);
    EXPECT_LT(many.left, 0.1f);
    // The shot comes late and finds all places taken, so it is heard only if loudness decides who
    // gets one.
    EXPECT_GT(LoudnessOf(file, 2.55f, 2.99f).right, 0.1f);
    EXPECT_LT(LoudnessOf(file, 3.1f, 3.49f).right, 0.0001f);
    (void)bank;
}

TEST_F(SoundTest, OneGroupOfTheMixerIsHeardAlone) {
    MixerGroup master, music, brass, effects;
    music.path = "Music.mixergroup";
    brass.parent = &music;
    music.parent = effects.parent = &master;
    const std::string file = TemporaryFile("music.wav");
    ASSERT_TRUE(Sound::Record(file));
    // Names the group by its file name without the ending. What lies below the group is heard as
    // well, so brass passes and its neighbour effects does not.
    Sound::HearOnly("Music");
    AudioSource* source = Make<AudioSource>();
    source->clip = Clip(0.5f);
    // One after the other, half a second each: music from 0, brass from 0.5 and effects from 1
    // second in the recording.
    for (MixerGroup* group : {&music, &brass, &effects}) {
        source->output = group;
        source->Play();
        Step(30);
    }
    Sound::Close();
    EXPECT_GT(LoudnessOf(file, 0.02f, 0.48f).left, 0.1f);
    EXPECT_GT(LoudnessOf(file, 0.52f, 0.98f).left, 0.1f);
    EXPECT_LT(LoudnessOf(file, 1.05f, 1.48f).left, 0.0001f);
}

TEST_F(SoundTest, APauseFadesAndGoesOnWhereItWas) {
    const std::string file = TemporaryFile("pause.wav");
    ASSERT_TRUE(Sound::Record(file));
    Bank({{"Word", Clip(1)}});
    const PlayedSound word = Sound::Play("Word");
    Step(30);
    Sound::FindBus("Effects")->Pause();                             // at 0.5 s of the recording
    Step(60);
    Sound::FindBus("Effects")->Unpause();                           // at 1.5 s
    // Half of the word is left, however long the pause was.
    EXPECT_EQ(FramesUntil([&] { return !word; }), 30);
    Step(20);
    Sound::Close();
    const float whole = LoudnessOf(file, 0.1f, 0.4f).left;
    // Both windows begin 0.04 seconds after the command, in the middle of the fade. A hard cut
    // would give nearly nothing or the whole loudness there, and both are outside the limits.
    for (const float fading : {0.54f, 1.54f}) {
        const float part = LoudnessOf(file, fading, fading + 0.02f).left;
        EXPECT_GT(part, 0.1f * whole) << fading;
        EXPECT_LT(part, 0.9f * whole) << fading;
    }
    EXPECT_LT(LoudnessOf(file, 0.7f, 1.49f).left, 0.0001f);
    EXPECT_GT(LoudnessOf(file, 1.7f, 1.9f).left, 0.9f * whole);
}

TEST_F(SoundTest, GoesOnUnheardBehindAnotherWindow) {
    const std::string file = TemporaryFile("behind.wav");
    ASSERT_TRUE(Sound::Record(file));
    Bank({{"Word", Clip(1.5f)}});
    const PlayedSound word = Sound::Play("Word");
    Step(30);
    Frame::Focus(false);                                            // at 0.5 s of the recording
    Step(30);
    Frame::Focus(true);                                             // at 1 s
    // Without focus the word is silent but does not stand still: of its 90 frames 30 were heard,
    // 30 were not, and 30 are left.
    EXPECT_EQ(FramesUntil([&] { return !word; }), 30);
    Sound::Close();
    EXPECT_LT(LoudnessOf(file, 0.7f, 0.99f).left, 0.0001f);
    EXPECT_GT(LoudnessOf(file, 1.2f, 1.4f).left, 0.1f);
}

TEST_F(SoundTest, LongLoopsHaveNoGap) {
    const std::string file = TemporaryFile("loop.wav");
    ASSERT_TRUE(Sound::Record(file));
    AudioSource* source = Make<AudioSource>();
    source->clip = Clip(7, 2);      // long enough to be unpacked while it plays
    source->isLooping = true;
    source->Play();
    // 8 seconds, so the clip of 7 begins again once within the recording.
    Step(480);
    Sound::Close();
    // Goes through the recording in pieces of a twentieth of a second, so the piece with the seam
    // at 7 seconds has to be as loud as the others.
    for (float from = 0.05f; from < 7.9f; from += 0.05f) EXPECT_GT(LoudnessOf(file, from, from + 0.05f).left, 0.1f) << from;
}

// A sound card runs at its own pace: two commands may well come between two of its steps.
TEST_F(SoundTest, WhatIsStoppedFadesHoweverSoonTheNextOrderComes) {
    const std::string file = TemporaryFile("stopped.wav");
    ASSERT_TRUE(Sound::Record(file));
    Bank({{"Tone", Clip(1)}});
    const PlayedSound tone = Sound::Play("Tone");
    Step(31);                                                       // until the tone's wave is far from 0
    tone.Stop();
    // No time passes in the extra update, so it comes after the Stop but before any more sound is
    // recorded. The fade that the Stop has asked for must not get lost in it.
    Time::unscaledDeltaTime = 0;
    Sound::Update();
    Step(30);
    Sound::Close();
    const std::vector<float> samples = SamplesOf(file);
    // Left and right take turns, so the sample before on the same side is two back. The wave moves
    // by 0.05 radians a sample here, which at height 0.5 is a step of at most 0.025. Cutting it
    // off far from 0 would give a much larger one.
    for (std::size_t i = 2; i < samples.size(); ++i) ASSERT_LT(std::abs(samples[i] - samples[i - 2]), 0.05f) << i;
}
