/*
 * Plays a video in step with the game's ticks and draws it into a texture. Prepare opens the file
 * on another thread; Tick counts down, takes the result through TakeOpened, and from then on
 * advances the position, follows the sound and draws whenever the picture changes. All that
 * belongs to one opened file lives in Show, so preparing again replaces it as a whole.
 */
#include "engine/video/VideoPlayer.h"

#include "engine/base/Log.h"
#include "engine/draw/Texture.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/Voice.h"
#include "engine/video/Movie.h"

#include <cmath>
#include <future>

namespace engine {

FIELDS(VideoPlayer, Component, file, isLooping, hasSound, output, target)
METHODS(VideoPlayer, Prepare, Play, Pause, Stop)

/// A file that is being opened or shown.
struct VideoPlayer::Show {
    ~Show() {
        // Runs before the members are destroyed, so the voice ends while the clip it plays still
        // exists.
        if (voice) voice->End(false);
    }

    struct Opened {
        std::unique_ptr<Movie> movie;
        std::shared_ptr<PackedSound> sound;
        std::string problem;
    };
    // Valid until the result is taken, which is how Tick tells opening from showing.
    std::future<Opened> opening;
    // Frames from Prepare until the opened file is used. Opening usually takes less time, but the wait is always the same, so
    // that the game does not depend on how fast the disk is.
    int framesToOpen = 12;
    std::string file;
    std::unique_ptr<Movie> movie;
    std::unique_ptr<AudioClip> sound;
    std::unique_ptr<Texture> own;
    Ref<Voice> voice;
};

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;
// If the file is still being opened, this waits for it, because the future of std::async blocks
// when destroyed. Replacing `show` in Prepare does the same.
void VideoPlayer::OnTeardown() { show.reset(); }

void VideoPlayer::Prepare() {
    Stop();
    show = std::make_unique<Show>();
    show->file = file;
    // The thread gets copies of both fields, so the component may change them meanwhile.
    show->opening = std::async(std::launch::async, [file = file, hasSound = hasSound] {
        Show::Opened opened;
        opened.movie = Movie::Open(file, opened.problem);
        if (opened.movie && hasSound) opened.sound = Movie::SoundOf(file);
        return opened;
    });
}

bool VideoPlayer::IsPrepared() const { return show && show->movie; }
std::int64_t VideoPlayer::FrameCount() const {
    // Rounded because the product is seldom whole: 10.01 s at 29.97 pictures a second give
    // 299.9997, so 300.
    return IsPrepared() ? std::llround(show->movie->Length() * show->movie->FrameRate()) : 0;
}
float VideoPlayer::FrameRate() const { return IsPrepared() ? float(show->movie->FrameRate()) : 0.0f; }
int VideoPlayer::Width() const { return IsPrepared() ? show->movie->Width() : 0; }
int VideoPlayer::Height() const { return IsPrepared() ? show->movie->Height() : 0; }
bool VideoPlayer::IsPlaying() const { return isPlaying && IsPrepared(); }
double VideoPlayer::Position() const { return position; }

Texture* VideoPlayer::Picture() const {
    if (!IsPrepared()) return nullptr;
    return target ? target.Get() : show->own.get();
}

void VideoPlayer::Play() {
    if (isPlaying) return;
    isPlaying = true;
    // Before the video is prepared only the wish to play is kept; TakeOpened starts the sound
    // later.
    if (!IsPrepared()) return;
    // A video that has ended rests at its full length, so playing it again starts from the
    // beginning.
    if (position >= show->movie->Length()) position = 0;
    if (show->voice) show->voice->isPaused = false;
    else StartSound();
}

void VideoPlayer::Pause() {
    isPlaying = false;
    if (show && show->voice) show->voice->isPaused = true;
}

void VideoPlayer::Stop() {
    isPlaying = false;
    position = 0;
    if (show && show->voice) show->voice->End(false);
    // GoTo returns false if the first picture is already on show, and then the texture needs no
    // drawing.
    if (IsPrepared() && show->movie->GoTo(0)) Draw();
}

void VideoPlayer::StartSound() {
    if (show->voice) show->voice->End(false);
    if (!show->sound) return;
    auto voice = std::make_unique<Voice>(show->sound.get());
    voice->output = output;
    voice->position = position;
    voice->keepsPace = true;
    show->voice = Voice::Start(std::move(voice));
}

/// Takes the opened file once `framesToOpen` have passed, or logs why it cannot be shown.
void VideoPlayer::TakeOpened() {
    if (--show->framesToOpen > 0) return;
    // Waits if the thread is not done yet. It also makes `opening` invalid, so this method runs to
    // here once per Prepare, even when the file cannot be shown.
    Show::Opened opened = show->opening.get();
    if (!opened.movie) {
        LogError("Video ", show->file, " cannot be shown: ", opened.problem);
        return;
    }
    show->movie = std::move(opened.movie);
    if (opened.sound) show->sound = std::make_unique<AudioClip>(std::move(opened.sound));
    if (!target) show->own = std::make_unique<Texture>(Width(), Height());
    Draw();
    if (isPlaying) StartSound();
}

void VideoPlayer::Tick() {
    if (!show) return;
    if (show->opening.valid()) return TakeOpened();
    if (!IsPlaying()) return;
    position += double(Time::unscaledDeltaTime);
    // The sound can only push the position forwards; if it lags behind, the pictures do not wait.
    if (show->voice) position = std::max(position, show->voice->position);
    const double length = show->movie->Length();
    if (position >= length - 0.0001) {
        isPlaying = isLooping;
        // Keeps what went past the end: 10.01 in a video of 10 seconds becomes 0.01, and the sound
        // starts again from there.
        position = isLooping ? std::fmod(position, length) : length;
        if (isLooping) StartSound();
    }
    if (show->movie->GoTo(position)) Draw();
}

/// Draws the current picture into the middle of the texture, as large as it fits.
void VideoPlayer::Draw() {
    Texture* picture = Picture();
    if (!picture) return;
    Texture& texture = *picture;
    // The smaller ratio makes both sides fit: 1920 x 1080 in a texture of 1024 x 1024 becomes 1024
    // x 576, with 224 rows free above and below.
    const float scale = std::min(float(texture.Width()) / float(Width()), float(texture.Height()) / float(Height()));
    const int width = std::clamp(int(std::lround(float(Width()) * scale)), 1, texture.Width());
    const int height = std::clamp(int(std::lround(float(Height()) * scale)), 1, texture.Height());
    texture.WritePixels((texture.Width() - width) / 2, (texture.Height() - height) / 2, width, height,
                        show->movie->Scaled(width, height));
}

} // namespace engine
