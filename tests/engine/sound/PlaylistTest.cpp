/*
 * Exercises the playlist controller with a playlist of two songs, "intro" of half a second and
 * "loop" of one second, so 30 and 60 frames. The listener writes down each song that ends and each
 * fade that arrives, and the tests compare this text to check both the order and the number of
 * calls. It can also start a playlist from inside the call, which is how the tests check who
 * decides on the next song.
 */
#include "engine/sound/SoundTest.h"

#include "engine/sound/PlaylistController.h"

using namespace engine;

namespace {

class Listener : public Living {
public:
    void SongEnded(const std::string& song) {
        heard += song + " ";
        // Runs inside the event, before the controller has chosen its next song.
        if (next) next->Start("Menu");
    }
    void FadeDone() { heard += "faded "; }

    std::string heard;
    PlaylistController* next = nullptr;
};

class PlaylistTest : public SoundTest {
protected:
    PlaylistTest() {
        bank = Make<SoundBank>();
        bank->playlists = {{"Menu", {{"intro", Clip(0.5f), 1}, {"loop", Clip(1), 1}}, 0}, {"Empty", {}, 0}};
        bank->CreateGroups();
        controller->songEnded.Add(&listener, &Listener::SongEnded);
    }

    SoundBank* bank;
    // Initialized before the body of the constructor runs, so it is there when its event is
    // connected.
    PlaylistController* controller = Make("Splash")->Add<PlaylistController>();
    Listener listener;
};

}

TEST_F(PlaylistTest, PlaysSongsInTurnAndTellsBeforeTheNext) {
    EXPECT_EQ(PlaylistController::Find("Splash"), controller);
    EXPECT_FALSE(controller->Start("Unknown"));
    EXPECT_FALSE(controller->Start("Empty"));
    // One warning for the unknown playlist and one for the playlist without songs.
    EXPECT_EQ(log.Count(LogLevel::Warning), 2);
    ASSERT_TRUE(controller->Start("Menu"));
    EXPECT_EQ(controller->SongName(), "intro");
    EXPECT_EQ(FramesUntil([&] { return controller->SongName() == "loop"; }), 30);
    EXPECT_EQ(listener.heard, "intro ");
    controller->Pause();
    Step(100);
    EXPECT_EQ(controller->CurrentState(), PlaylistController::State::Paused);
    controller->Unpause();
    // The pause came right at the beginning of the song, so its full 60 frames are still to come,
    // and the 100 paused ones do not count.
    EXPECT_EQ(FramesUntil([&] { return controller->SongName() == "intro"; }), 60) << "the list begins again";

    controller->isLooping = false;
    ASSERT_TRUE(controller->PlaySong("loop"));
    Step(60);
    EXPECT_EQ(controller->CurrentState(), PlaylistController::State::Stopped);
    Step(60);
    // The intro that PlaySong cut short is missing here: songs are reported when they end by
    // themselves.
    EXPECT_EQ(listener.heard, "intro loop loop ");

    bank->playlists[0].songs[0] = {"other intro", Clip(0.2f), 1};
    controller->Start("Menu");
    // 0.2 seconds are 12 frames: a start takes the songs as they are now.
    EXPECT_EQ(FramesUntil([&] { return controller->SongName() == "loop"; }), 12);
}

TEST_F(PlaylistTest, CrossfadesSoThatTwoSongsOverlap) {
    bank->playlists[0].crossfade = 0.25f;
    controller->Start("Menu");
    // The second song begins 0.25 seconds before the first ends: 30 - 15 = 15.
    EXPECT_EQ(FramesUntil([&] { return controller->SongName() == "loop"; }), 15);
    EXPECT_EQ(controller->CurrentState(), PlaylistController::State::Crossfading);
    Step(15);
    EXPECT_EQ(controller->CurrentState(), PlaylistController::State::Playing);
}

TEST_F(PlaylistTest, TheNextSongBeginsWhileTheTailRingsOn) {
    bank->playlists[0].songs[0].tail = 0.25f;
    controller->Start("Menu");
    EXPECT_EQ(FramesUntil([&] { return controller->SongName() == "loop"; }), 15);
    EXPECT_EQ(controller->CurrentState(), PlaylistController::State::Crossfading);
    EXPECT_EQ(FramesUntil([&] { return controller->SongName() == "intro"; }), 60) << "the second song has no tail";
}

TEST_F(PlaylistTest, ListenerMayDecideWhatFollows) {
    PlaylistController* other = Make("Other")->Add<PlaylistController>();
    listener.next = other;
    controller->isLooping = false;
    controller->Start("Menu");
    controller->PlaySong("loop");
    Step(60);
    EXPECT_EQ(controller->CurrentState(), PlaylistController::State::Stopped);
    EXPECT_EQ(other->SongName(), "intro");

    listener.next = controller;
    controller->isLooping = true;
    controller->PlaySong("intro");
    Step(30);
    // Looping alone would have led to "loop". The start made inside the event must not be
    // overwritten by the choice that follows it.
    EXPECT_EQ(controller->SongName(), "intro") << "the listener started it again, and not the next song";
}

TEST_F(PlaylistTest, FadeTellsWhenItHasArrived) {
    controller->Start("Menu");
    controller->FadeTo(0, 1, {&listener, &Listener::FadeDone});
    Step(30);
    EXPECT_NEAR(controller->volume, 0.5f, 0.001f);
    controller->FadeTo(0.8f, 0.5f, {&listener, &Listener::FadeDone});
    // One frame short of the half second, so the callback is not due yet. The intro has ended
    // meanwhile, at frame 30.
    Step(29);
    EXPECT_EQ(listener.heard, "intro ");
    Step(1);
    EXPECT_EQ(listener.heard, "intro faded ") << "once: the first fade was called off";
    EXPECT_EQ(controller->volume, 0.8f);
    // A fade that takes no time sets the volume within the call.
    controller->FadeTo(0, 0);
    EXPECT_EQ(controller->volume, 0);
    // "loop" began at frame 30 and has played for 30 frames, so 40 more take it past its 60.
    Step(40);
    EXPECT_EQ(listener.heard, "intro faded loop ") << "silent music goes on";
}
