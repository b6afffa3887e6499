/*
 * Plays a made video of two seconds and checks which picture shows at which time, how it fits into
 * a target texture, and that unreadable files end in a logged error. The fixture writes the file
 * for each test and gives its path to a player. The tests then call Prepare and Play, move on by
 * steps, 60 of which are one second, and read pixels back to tell red from blue.
 */
#include "support/SceneTest.h"

#include "engine/base/Files.h"
#include "engine/draw/Texture.h"
#include "engine/sound/Sound.h"
#include "engine/video/VideoPlayer.h"
#include "support/MadeVideo.h"

using namespace engine;

namespace {

constexpr Pixel red{255, 0, 0, 255}, blue{0, 0, 255, 255};

// Encoding shifts the colours a little, so each channel may be off by up to 23. Alpha is not
// compared.
bool IsNear(Pixel a, Pixel b) { return std::abs(a.r - b.r) < 24 && std::abs(a.g - b.g) < 24 && std::abs(a.b - b.b) < 24; }

class VideoTest : public SceneTest {
protected:
    VideoTest() { player->file = file; }

    Pixel Middle() {
        const Picture picture = player->Picture()->ReadPixels();
        return picture.At(picture.width / 2, picture.height / 2);
    }

    /// A second of red, then a second of blue, with a tone.
    const std::string file = JoinPath(testing::TempDir(), "made.mp4");
    // Must stay below `file`: members are initialised in the order of their declaration, and
    // MakeVideo needs the path.
    const bool isMade = MakeVideo(file, {red, blue});
    VideoPlayer* player = Make<VideoPlayer>();
};

}

TEST_F(VideoTest, ShowsThePictureOfItsTime) {
    ASSERT_TRUE(isMade);
    player->Prepare();
    EXPECT_FALSE(player->IsPrepared());
    Step(12);
    ASSERT_TRUE(player->IsPrepared());
    EXPECT_EQ(player->Width(), 64);
    EXPECT_EQ(player->Height(), 32);
    EXPECT_EQ(player->FrameRate(), 20);
    EXPECT_EQ(player->FrameCount(), 40);
    EXPECT_TRUE(IsNear(Middle(), red));
    Step(100);
    EXPECT_TRUE(IsNear(Middle(), red)) << "it does not start by itself";

    player->Play();
    // 59 steps are still inside the red second; the 60th reaches second 1, where blue begins.
    Step(59);
    EXPECT_TRUE(IsNear(Middle(), red));
    Step(1);
    EXPECT_TRUE(IsNear(Middle(), blue));
    player->Pause();
    Step(100);
    EXPECT_NEAR(player->Position(), 1, 0.001);
    player->Play();
    Step(60);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_TRUE(IsNear(Middle(), blue)) << "the last picture stays";

    player->isLooping = true;
    player->Play();
    // Play starts again from the beginning: 130 steps are a whole round of 120 and 10 more into
    // red. Another 60 make 70, which is blue.
    Step(130);
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_TRUE(IsNear(Middle(), red));
    Step(60);
    EXPECT_TRUE(IsNear(Middle(), blue));
    player->Stop();
    EXPECT_TRUE(IsNear(Middle(), red));
}

TEST_F(VideoTest, FitsIntoATextureAndSounds) {
    ASSERT_TRUE(isMade);
    Texture square(40, 40);
    player->target = &square;
    player->Prepare();
    player->Play();
    const std::string mix = JoinPath(testing::TempDir(), "video.wav");
    ASSERT_TRUE(Sound::Record(mix));
    Step(42);
    Sound::Close();
    const Picture picture = square.ReadPixels();
    // The picture of 64 by 32 shrinks to 40 by 20 and is centred, so it fills rows 10 to 29 of the
    // texture.
    EXPECT_TRUE(IsNear(picture.At(20, 10), red));
    EXPECT_EQ(picture.At(20, 9).a, 0) << "above it there is nothing";
    EXPECT_EQ(picture.At(20, 30).a, 0);

    const std::string sound = *ReadFile(mix);
    int loudest = 0;
    // The samples follow a header of 44 bytes, two bytes each with the low one first.
    for (std::size_t i = 44; i + 1 < sound.size(); i += 2)
        loudest = std::max(loudest, std::abs(int(std::int16_t(std::uint8_t(sound[i]) | std::uint8_t(sound[i + 1]) << 8))));
    EXPECT_GT(loudest, 3000);
}

TEST_F(VideoTest, BrokenFilesAreNeverPrepared) {
    ASSERT_TRUE(isMade);
    const std::string whole = *ReadFile(file);
    std::string noise = whole;
    for (std::size_t i = 0; i < noise.size(); i += 7) noise[i] = char(i * 31);
    const std::string broken[] = {"", "no video", whole.substr(0, whole.size() / 2), noise};
    for (const std::string& bytes : broken) {
        log.Clear();
        player->file = JoinPath(testing::TempDir(), "broken.mp4");
        WriteFileWhole(player->file, bytes);
        player->Prepare();
        player->Play();
        Step(20);
        EXPECT_FALSE(player->IsPrepared());
        EXPECT_FALSE(player->IsPlaying());
        EXPECT_EQ(player->Picture(), nullptr);
        // Exactly one, so Play on a file that could not be prepared must not log a second error.
        EXPECT_EQ(log.Count(LogLevel::Error), 1);
    }

    // Damage further inside the file costs some pictures, but does not stop the game.
    std::string damaged = whole;
    for (std::size_t i = 200; i < 1500 && i < damaged.size(); i += 5) damaged[i] = char(i);
    WriteFileWhole(player->file, damaged);
    player->Prepare();
    player->Play();
    Step(140);
    EXPECT_FALSE(player->IsPlaying());
}
