#pragma once

#include "core/types/EngineTypes.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Enum.h"
#include "engine/object/Event.h"

#include <string>

namespace engine {
class AudioClip;
class AudioSource;
class Camera;
class Material;
class Texture;
class VideoPlayer;
}

namespace Vask {

ENUM(VideoState, UNKNOWN, UNINITIALIZED, PRELOADING, READY, PLAYING, PAUSED = 6)

/// Who checks whether a preloaded video is ready to start. MANUAL: the owner of the NorviVideoPlayer, by calling ManualUpdate.
/// Otherwise the NorviVideoPlayer does so itself, in each frame.
ENUM(VideoUpdateMode, AUTOMATIC_UPDATE, AUTOMATIC_FIXEDSTEP, MANUAL)

/// How the picture fills the view of the camera. All but the first keep its shape.
ENUM(VideoScaleMode, STRETCH, FIT_HORIZONTAL, FIT_VERTICAL, FIT_INSIDE, FIT_OUTSIDE)

/// Shows one of the game's videos on a rectangle in front of a camera, and draws it into `defaultRenderTexture`, too.
class NorviVideoPlayer : public engine::Component {
public:
    std::string videoStreamingPath;         // below the content folder, without ".mp4"
    bool useSeparateAudio = false;          // true: `audioClip` is heard in place of the video's own sound
    Ref<engine::Camera> targetCamera;
    VideoScaleMode scaleMode = VideoScaleMode::FIT_INSIDE;
    Vec2 targetAspectRatio{16, 9};
    Ref<engine::AudioSource> audioSource;
    Ref<engine::AudioClip> audioClip;
    Ref<engine::Material> defaultMaterial;
    Ref<engine::Texture> defaultRenderTexture;
    bool loop = false;
    VideoUpdateMode updateMode = VideoUpdateMode::AUTOMATIC_UPDATE;

    VideoState CurrentState = VideoState::UNKNOWN;
    engine::Event<VideoState, VideoState> StateChanged;     // the old state and the new one, which can be the same

    void Preload();
    /// The video must be prepared: call Preload first, and wait until IsPreloaded.
    void StartPlayback();
    /// Starts half a second after the video is prepared.
    void PreloadAndStartPlayback();
    void StopPlayback();
    void PausePlayback();
    void ResumePlayback();
    void ManualUpdate();

    bool IsPreloaded() const { return isPreloaded; }
    bool IsPlaying() const;
    float Duration() const;             // seconds
    float PlaybackTime() const;         // seconds

    /// Puts the rectangle right before the camera, as large as the scale mode says.
    void FitToScreen();

    void OnCreate() override;
    void Tick() override;

private:
    engine::Routine StartWhenReady();
    void SetState(VideoState state);

    Ref<engine::VideoPlayer> player;        // on the same object; null before the first Preload
    bool isPreloading = false;
    bool isPreloaded = false;
};

/// Returns the size of a picture of the given shape in a view.
Vec2 FitPicture(Vec2 view, Vec2 aspectRatio, VideoScaleMode mode);

} // namespace Vask
