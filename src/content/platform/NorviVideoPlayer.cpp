/*
 * Drives an engine video player through preloading, playing, pausing and stopping, and reports
 * each step through StateChanged. Preload starts the preparation, and ManualUpdate notices its
 * end, puts the picture on the rectangle and moves the state to READY. If separate audio is in
 * use, the audio source gets the same start, pause and stop calls as the video. CurrentState
 * already holds the new state when listeners of StateChanged are called.
 */
#include "content/platform/NorviVideoPlayer.h"

#include "content/DLCUtil.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "engine/video/VideoPlayer.h"

namespace Vask {

FIELDS(NorviVideoPlayer, engine::Component, videoStreamingPath, useSeparateAudio, targetCamera, scaleMode,
       targetAspectRatio, audioSource, audioClip, defaultMaterial, defaultRenderTexture, loop, updateMode)
METHODS(NorviVideoPlayer, Preload, StartPlayback, PreloadAndStartPlayback, StopPlayback, PausePlayback, ResumePlayback,
        FitToScreen)

void NorviVideoPlayer::SetState(VideoState state) { StateChanged(std::exchange(CurrentState, state), state); }

void NorviVideoPlayer::OnCreate() {
    auto* surface = object->GetOrAdd<engine::MeshRenderer>();
    // The square has sides of length 1 around the object's origin, so the scale that FitToScreen
    // sets is directly the size of the picture.
    surface->mesh = {.vertices = {{-0.5f, -0.5f, 0}, {0.5f, -0.5f, 0}, {0.5f, 0.5f, 0}, {-0.5f, 0.5f, 0}},
                     .uv = {{0, 0}, {1, 0}, {1, 1}, {0, 1}},
                     .colors = {},
                     .triangles = {0, 1, 2, 0, 2, 3}};
    surface->material = defaultMaterial;
    SetState(VideoState::UNINITIALIZED);
}

void NorviVideoPlayer::Tick() {
    if (updateMode != VideoUpdateMode::MANUAL) ManualUpdate();
}

void NorviVideoPlayer::ManualUpdate() {
    // Does its work once for each Preload: isPreloading is cleared below, and further calls return
    // here.
    if (!isPreloading || !player || !player->IsPrepared()) return;
    object->Get<engine::MeshRenderer>()->OwnMaterial().texture = player->Picture();
    // Both flags change before the state does, so a listener that is told of READY already finds
    // IsPreloaded true.
    isPreloaded = true;
    isPreloading = false;
    SetState(VideoState::READY);
}

void NorviVideoPlayer::Preload() {
    SetState(VideoState::PRELOADING);
    isPreloaded = false;
    if (!player) player = object->GetOrAdd<engine::VideoPlayer>();
    // The path, loop, sound and target settings are handed over only here. Changing one of these
    // fields later has no effect on the player until the next Preload.
    player->file = DLCUtil::StreamingAssetsPath() + "/" + videoStreamingPath + ".mp4";
    player->isLooping = loop;
    player->hasSound = !useSeparateAudio;
    player->target = defaultRenderTexture;
    player->Prepare();
    isPreloading = true;
}

void NorviVideoPlayer::StartPlayback() {
    if (useSeparateAudio && audioSource) {
        audioSource->clip = audioClip;
        audioSource->Play();
    }
    if (player) player->Play();
    SetState(VideoState::PLAYING);
}

void NorviVideoPlayer::PreloadAndStartPlayback() { Start(StartWhenReady()); }

engine::Routine NorviVideoPlayer::StartWhenReady() {
    // In MANUAL mode the wait below relies on the owner calling ManualUpdate, since Tick does not
    // look for the end of the preparation then.
    Preload();
    while (CurrentState == VideoState::PRELOADING) co_await engine::NextFrame();
    co_await engine::Seconds(0.5);
    StartPlayback();
}

void NorviVideoPlayer::StopPlayback() {
    if (player) player->Stop();
    if (useSeparateAudio && audioSource) audioSource->Stop();
    SetState(VideoState::READY);
}

void NorviVideoPlayer::PausePlayback() {
    if (player) player->Pause();
    if (useSeparateAudio && audioSource) audioSource->Pause();
    SetState(VideoState::PAUSED);
}

void NorviVideoPlayer::ResumePlayback() {
    if (player) player->Play();
    if (useSeparateAudio && audioSource) audioSource->Unpause();
    SetState(VideoState::PLAYING);
}

bool NorviVideoPlayer::IsPlaying() const { return player && player->IsPlaying(); }
float NorviVideoPlayer::Duration() const {
    // A frame rate of 0 gives a duration of 0 instead of a division by zero. 300 frames at 30 a
    // second give 10 seconds.
    return player && player->FrameRate() > 0 ? float(player->FrameCount()) / player->FrameRate() : 0;
}
float NorviVideoPlayer::PlaybackTime() const { return player ? float(player->Position()) : 0; }

void NorviVideoPlayer::FitToScreen() {
    if (!targetCamera) return;
    const engine::SceneObject& eye = *targetCamera->object;
    const float distance = targetCamera->nearClip + 0.001f;     // exactly on the near plane it might be clipped
    object->SetPosition(eye.Position() + eye.Forward() * distance);
    object->SetRotation(eye.Rotation());
    const Vec3 view = targetCamera->ViewportToWorld({1, 1, distance}) - targetCamera->ViewportToWorld({0, 0, distance});
    object->SetLocalScale(Vec3(FitPicture(Vec2(view), targetAspectRatio, scaleMode), 0));
}

Vec2 FitPicture(Vec2 view, Vec2 aspectRatio, VideoScaleMode mode) {
    // Both candidates have the picture's shape. For a view of 4 by 3 and a shape of 16 to 9,
    // fullWidth is 4 by 2.25 and fullHeight about 5.33 by 3. As 2.25 is at most 3, isWider holds:
    // FIT_INSIDE takes 4 by 2.25 and leaves strips free, while FIT_OUTSIDE takes 5.33 by 3 and
    // runs over the sides.
    const Vec2 fullWidth(view.x, view.x / aspectRatio.x * aspectRatio.y);
    const Vec2 fullHeight(view.y / aspectRatio.y * aspectRatio.x, view.y);
    const bool isWider = fullWidth.y <= view.y;         // the picture's shape is wider than the view's
    switch (mode) {
        case VideoScaleMode::STRETCH: return view;
        case VideoScaleMode::FIT_HORIZONTAL: return fullWidth;
        case VideoScaleMode::FIT_VERTICAL: return fullHeight;
        case VideoScaleMode::FIT_INSIDE: return isWider ? fullWidth : fullHeight;
        case VideoScaleMode::FIT_OUTSIDE: return isWider ? fullHeight : fullWidth;
    }
    // Reached only if `mode` holds none of the listed values; the picture is then stretched.
    return view;
}

} // namespace Vask
