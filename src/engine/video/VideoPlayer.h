#pragma once

#include "engine/object/Component.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine {

class MixerGroup;
class Movie;
class Texture;

/// Shows a video file in a texture, in step with the frames of the game.
class VideoPlayer : public Component {
public:
    std::string file;               // path of an MP4 or WebM file
    bool isLooping = false;
    bool hasSound = true;           // plays the video's own sound
    Ref<MixerGroup> output;         // of that sound

    VideoPlayer();
    ~VideoPlayer() override;

    /// Opens the file beside the running game. One that cannot be shown gives a line in the log and is never prepared.
    void Prepare();
    bool IsPrepared() const;

    void Play();                    // goes on after a pause
    void Pause();
    void Stop();                    // back to the beginning
    bool IsPlaying() const;         // false once a video that does not loop has ended

    double Position() const;        // seconds
    std::int64_t FrameCount() const;
    float FrameRate() const;
    int Width() const;
    int Height() const;

    /// The picture of now; null before it is prepared.
    Texture* Picture() const;

    void OnDeactivated() override;
    void Tick() override;

private:
    std::unique_ptr<Movie> movie;
};

} // namespace engine
