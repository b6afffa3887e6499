/*
 * Runs the music of a level on two overlapping players and checks the order, fading, pausing and
 * volume of its pieces. The fixture builds a handler with its players and one mixer group, then
 * steps until its setup is done. Tests hand over pools of silent clips named by number and read
 * back, as a string, which clips began. Time is counted in frames, 60 to the second, so clip
 * lengths and step counts belong together.
 */
#include "audio/SnippetsHandler.h"

#include "audio/SoundScene.h"
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "support/game/TestResources.h"

using namespace Vask;
using engine::AudioClip;
using engine::AudioSource;

namespace {

class SnippetsHandlerTest : public SoundScene {
protected:
    SnippetsHandlerTest() {
        OpenResources({});
        mixer.groups = {&group};
        // Both exposed names lead to the same group, so its volume can be read there whichever
        // name the handler sets.
        mixer.exposed = {{"EventSnippetVolume_0", &group}, {"EventSnippetVolume_1", &group}};
        music = Make<SnippetsHandler>();
        music->snippetPlayerA = Make<AudioSource>(music->object);
        music->snippetPlayerB = Make<AudioSource>(music->object);
        music->interruptPlayer = Make<AudioSource>(music->object);
        music->snippetsMixer = &group;
        music->Start(music->InitializeAsync(&level));
        Begin();
        // Setup runs as a routine over several frames. The limit of ten makes a setup that hangs
        // fail at the check below instead of looping on.
        for (int frame = 0; frame < 10 && music->setupCounter < 3; ++frame) Step();
        EXPECT_EQ(music->setupCounter, 3);
    }

    SnippetsHandler::Snippets Pool(int count, float seconds = 2) {
        SnippetsHandler::Snippets pool;
        // Each name is the clip's index. Up to ten clips this is one character, so a heard string
        // holds one character for each start.
        for (int i = 0; i < count; ++i) pool.push_back(Clip(seconds, std::to_string(i).c_str()));
        return pool;
    }
    // Returns the clips that begin in the next seconds, in order.
    std::string Listen(float seconds) {
        std::string heard;
        for (int frame = 0; frame < int(seconds * 60); ++frame) {
            Step();
            // Both players are looked at, because two clips sound at once during an overlap. A
            // start is a position below 0.025 s: one frame in is 0.017 s and counts, two frames in
            // is 0.033 s and does not.
            for (const auto& player : {music->snippetPlayerA, music->snippetPlayerB})
                if (player->IsPlaying() && player->Position() < 0.025f) heard += player->clip->path;
        }
        return heard;
    }
    bool IsMusicOn() const { return music->snippetPlayerA->IsPlaying() || music->snippetPlayerB->IsPlaying(); }

    LevelData level;
    engine::MixerGroup group;
    engine::AudioMixer mixer;
    SnippetsHandler* music;
};

TEST_F(SnippetsHandlerTest, ClipsFollowOneAnother) {
    // Each piece lasts two seconds, and its last half second lies over the next one.
    music->PlayNewSnippets(Pool(2), 1, 0.5f);
    // A new piece begins every 2 - 0.5 = 1.5 seconds, at 0, 1.5, 3, 4.5 and 6, which makes five
    // starts in seven seconds.
    EXPECT_EQ(Listen(7), "10101") << "at first, clip 0 counts as the one that was played last";
    music->playInOrder = true;
    music->PlayNewSnippets(Pool(3), 1, 0.5f, {Clip(2, "s")});
    // The last piece began at second 6, so the next is due half a second into this stretch. Starts
    // at 0.5, 2, 3.5, 5, 6.5 and 8 make six.
    EXPECT_EQ(Listen(9), "s01201") << "what runs is not cut off, and the start clip comes first";
    music->playInOrder = false;
    music->PlayNewSnippets(Pool(4), 1, 0.5f);
    // These two seconds span the change from the old pool, so what is heard in them is dropped.
    Listen(2);
    const std::string heard = Listen(30);
    for (std::size_t i = 1; i < heard.size(); ++i) EXPECT_NE(heard[i], heard[i - 1]) << heard;
}

TEST_F(SnippetsHandlerTest, NothingNewBeginsWhileTheMusicFadesAway) {
    music->PlayNewSnippets(Pool(2), 1, 0.5f);
    // The next piece would be due at 1.5 seconds, which falls into the two seconds of listening
    // after the fade has begun.
    EXPECT_EQ(Listen(1.2f), "1");
    music->FadeOutPlayer();
    EXPECT_EQ(Listen(2), "");
    EXPECT_FALSE(IsMusicOn());
}

TEST_F(SnippetsHandlerTest, BadPoolsAreRefused) {
    music->PlayNewSnippets(Pool(2), 1, 0.5f);
    Step(30);
    music->PlayNewSnippets(Pool(1, 0.5f), 1, 0.2f);
    music->PlayNewSnippets(Pool(1), 1, 0);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Invalid beat length"));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Invalid fading time"));
    EXPECT_TRUE(IsMusicOn());
    // The level of this fixture has no snippets of this type. Unlike the two refused pools above,
    // this request does end the running music.
    music->PlayNewSnippets(SnippetTypes::STING);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Invalid Snippet List"));
    // The music has run for 30 frames. With 27 more it stands at 0.95 seconds and with another 8
    // at 1.08, so the two checks lie on either side of one second.
    Step(27);
    EXPECT_TRUE(IsMusicOn()) << "it goes on to the end of the beat";
    Step(8);
    EXPECT_FALSE(IsMusicOn());
}

TEST_F(SnippetsHandlerTest, PausesAndEnds) {
    music->PlayNewSnippets(Pool(2, 4), 1, 1);
    Step(30);
    VaskTime::SetPause(true);
    // Five seconds of pause are longer than the whole clip of four, so a player that ran on would
    // not be near 0.5 seconds afterwards.
    Step(300);
    EXPECT_FALSE(IsMusicOn());
    VaskTime::SetPause(false);
    Step(2);
    EXPECT_TRUE(IsMusicOn());
    EXPECT_NEAR(music->snippetPlayerA->Position(), 0.5f, 0.1f);

    music->FadeOutPlayer();
    // Half the volume after half a second shows an even fade over one second, and the 40 frames
    // that follow lead past its end.
    Step(30);
    EXPECT_NEAR(music->snippetPlayerA->volume, 0.5f, 0.05f);
    Step(40);
    EXPECT_FALSE(IsMusicOn());
    music->ChangeGeneralVolume(1, 0, true);
    Step(2);
    EXPECT_TRUE(IsMusicOn()) << "the volume brings the pool back";
    EXPECT_EQ(music->snippetPlayerA->volume, 1);
}

TEST_F(SnippetsHandlerTest, VolumesAreDecibels) {
    // From 0.8 upwards the result stays at 0 decibels. The last row must leave the group there,
    // because the fade further down starts from it.
    const struct { float volume, decibels; } rows[] = {{0, -79.9f}, {0.5f, -30}, {0.8f, 0}, {1, 0}};
    for (const auto& row : rows) {
        music->ChangeGeneralVolume(row.volume, 0, false);
        EXPECT_NEAR(group.Value(engine::MixerKnob::Volume), row.decibels, 0.001f) << row.volume;
    }
    music->PlayNewSnippets(Pool(2, 4), 1, 1);
    music->ChangeGeneralVolume(0.5f, 1, false);
    Step(30);
    // Half of a one-second fade from 0 to -30 decibels is -15, so the fade runs evenly in
    // decibels.
    EXPECT_NEAR(group.Value(engine::MixerKnob::Volume), -15, 1);
}

} // namespace
