#pragma once

#include "engine/object/Component.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

class MixerGroup;
class Texture;
class Voice;

/// Shows a video file in a texture. Each frame of the game moves the video on by 1/60 s, however long the frame really took. If
/// the game is slower than that, a video with sound skips ahead to what is heard.
class VideoPlayer : public Component {
public:
    std::string file;               // path of an MP4 or WebM file
    bool isLooping = false;
    bool hasSound = true;           // plays the video's own sound
    Ref<MixerGroup> output;         // the mixer group of that sound
    Ref<Texture> target;            // the picture is fitted into it; without one the player makes its own

    VideoPlayer();
    ~VideoPlayer() override;

    /// Opens the file while the game goes on. A fifth of a second later the video is prepared, or the log says why
    /// it cannot be shown.
    void Prepare();
    bool IsPrepared() const;

    void Play();                    // goes on after a pause
    void Pause();
    void Stop();                    // back to the beginning
    bool IsPlaying() const;         // false once a video that does not loop has ended

    // These are 0 until the video is prepared.
    double Position() const;        // seconds
    std::int64_t FrameCount() const;
    float FrameRate() const;
    int Width() const;
    int Height() const;

    /// The texture with the current picture; null before the video is prepared.
    Texture* Picture() const;

    void Tick() override;
    void OnDeactivated() override { Pause(); }
    void OnTeardown() override;

private:
    struct Show;

    void Draw();
    void StartSound();
    void TakeOpened();

    std::unique_ptr<Show> show;
    bool isPlaying = false;
    double position = 0;
};

} // namespace engine
