/*
 * Plays a short clip made for the test and checks the player's states, its size on the screen and
 * the pixels it draws. The fixture makes the clip before the player exists, then gives the player
 * its path and camera and records each change of state. Preloading takes several frames, so the
 * tests step until the player is ready before they rely on a picture.
 */
#include "content/platform/NorviVideoPlayer.h"

#include "engine/base/Files.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/GraphicsContext.h"
#include "engine/draw/Screen.h"
#include "support/MadeVideo.h"
#include "support/SceneTest.h"

using namespace Vask;
using engine::Pixel;

namespace {

constexpr Pixel red{255, 0, 0, 255};

/// A screen of 20 by 10 units with a video player before its camera.
class VideoPlayerTest : public SceneTest {
protected:
    VideoPlayerTest() {
        engine::Screen::width = 200;
        engine::Screen::height = 100;
        engine::SetContentFolder(testing::TempDir());
        player->videoStreamingPath = "clip";
        player->targetCamera = camera;
        player->StateChanged.Add(this->listener.get(), &Listener::OnChange);
    }

    struct Listener : engine::Living {
        std::string states;
        // Keeps only the new state, so the text reads as the path through the states.
        void OnChange(VideoState, VideoState state) { states += engine::NameOf(state) + " "; }
    };
    const std::unique_ptr<Listener> listener = std::make_unique<Listener>();
    // Writes a clip of two red pictures that lasts two seconds. The player's path "clip" leaves
    // out the ending.
    const bool isMade = MakeVideo(engine::JoinPath(testing::TempDir(), "clip.mp4"), {red, red});
    engine::Camera* camera = Make<engine::Camera>();
    NorviVideoPlayer* player = Make<NorviVideoPlayer>();
};

} // namespace

TEST_F(VideoPlayerTest, PlaysOnceItIsReady) {
    ASSERT_TRUE(isMade);
    player->PreloadAndStartPlayback();
    // Preloading is still under way after 11 frames and done after 15. Even then playback has not
    // begun, though it was requested, so being preloaded must not be taken for playing.
    Step(11);
    EXPECT_EQ(player->CurrentState, VideoState::PRELOADING);
    Step(4);
    EXPECT_TRUE(player->IsPreloaded());
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_FLOAT_EQ(player->Duration(), 2);
    Step(40);
    EXPECT_TRUE(player->IsPlaying());
    player->PausePlayback();
    const float time = player->PlaybackTime();
    EXPECT_GT(time, 0);
    Step(10);
    EXPECT_EQ(player->PlaybackTime(), time);
    player->ResumePlayback();
    // At 60 frames a second this is 2.5 seconds, more than the whole clip lasts.
    Step(150);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(player->CurrentState, VideoState::PLAYING) << "the end of the video does not change the state";
    player->StopPlayback();
    EXPECT_EQ(listener->states, "PRELOADING READY PLAYING PAUSED PLAYING READY ");

    // Twenty frames were more than enough above, but in this mode frames alone bring no progress.
    // The change to ready waits for ManualUpdate().
    player->updateMode = VideoUpdateMode::MANUAL;
    player->Preload();
    Step(20);
    EXPECT_FALSE(player->IsPreloaded());
    player->ManualUpdate();
    EXPECT_TRUE(player->IsPreloaded());
}

TEST_F(VideoPlayerTest, FillsTheScreenInFiveWays) {
    struct Case {
        engine::Vec2 view;
        VideoScaleMode mode;
        engine::Vec2 expected;
    };
    using enum VideoScaleMode;
    // The clip is 16 by 9. In a view of 20 by 10, full height gives a width of 10 * 16 / 9 =
    // 17.78, and full width gives a height of 20 * 9 / 16 = 11.25. FIT_INSIDE takes the smaller
    // picture and FIT_OUTSIDE the larger.
    const Case cases[] = {
        {{20, 10}, STRETCH, {20, 10}},          {{20, 10}, FIT_INSIDE, {17.78f, 10}},
        {{20, 10}, FIT_OUTSIDE, {20, 11.25f}},  {{20, 10}, FIT_HORIZONTAL, {20, 11.25f}},
        {{20, 10}, FIT_VERTICAL, {17.78f, 10}}, {{10, 20}, FIT_INSIDE, {10, 5.625f}},
        {{10, 20}, FIT_OUTSIDE, {35.56f, 20}},
    };
    for (const Case& each : cases) {
        // Ten pixels make a unit, and the camera's size is half the height of its view. Both must
        // change together to give the wanted view.
        engine::Screen::width = int(each.view.x * 10);
        engine::Screen::height = int(each.view.y * 10);
        camera->size = each.view.y / 2;
        player->scaleMode = each.mode;
        player->FitToScreen();
        const engine::Vec3 size = player->object->LocalScale();
        EXPECT_NEAR(size.x, each.expected.x, 0.01f) << engine::NameOf(each.mode);
        EXPECT_NEAR(size.y, each.expected.y, 0.01f) << engine::NameOf(each.mode);
    }
}

TEST_F(VideoPlayerTest, IsSeenBeforeTheCamera) {
    // Opened once and kept until the process ends. It is null where no context can be had, and the
    // test is then skipped.
    static engine::GraphicsContext* const context =
        engine::GraphicsContext::Open({.width = 200, .height = 100, .isHidden = true}).release();
    if (!context) GTEST_SKIP() << "no OpenGL ES here";
    // Away from the origin, so the video is seen only if the player places it before the camera.
    camera->object->SetPosition({3, 4, -100});
    camera->background = {0, 0, 1, 1};
    engine::RenderTexture shared(160, 90);
    player->defaultRenderTexture = &shared;
    player->FitToScreen();
    player->Preload();
    Step(20);
    engine::Drawing::Update();
    engine::Drawing::Draw();
    const engine::Picture picture = engine::Drawing::Screenshot();
    // The clip covers about 178 of the 200 columns, which leaves some 11 on each side. Column 2
    // therefore shows the blue background and column 100 the red video.
    EXPECT_GT(picture.At(100, 50).r, 200);
    EXPECT_GT(picture.At(2, 50).b, 200);
}
