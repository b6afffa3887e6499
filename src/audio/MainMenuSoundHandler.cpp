#include "audio/MainMenuSoundHandler.h"

#include "engine/object/Fields.h"
#include "engine/sound/PlaylistController.h"

namespace Vask {

FIELDS(MainMenuSoundHandler, UpdateBaseMono, music)

static constexpr float fullVolume = 0.8f;

void MainMenuSoundHandler::OnCreate() {
    Singleton::OnCreate();
    if (Instance() != this) return;
    engine::KeepAcrossScenes(object);
    music->songEnded.Add(this, &MainMenuSoundHandler::StartNextLoopIteration);
}

void MainMenuSoundHandler::StartMainMenuTheme() {
    if (Ref splash = engine::PlaylistController::Find("SplashPlaylistController"))
        splash->FadeTo(0, 1, {splash, &engine::PlaylistController::Stop});
    Play("MainMenu", "MainMenuLoop", 1);
}

void MainMenuSoundHandler::StartLoadingLoop(bool skipIntro) {
    Play(skipIntro ? "LoadingScreenLoop" : "LoadingScreen", "LoadingScreenLoop", 0.25f);
}

void MainMenuSoundHandler::EndLoadingLoop(float fadeTime, bool startMenuTheme) {
    if (startMenuTheme) Play("MainMenuLoop", "MainMenuLoop", fadeTime);
    else music->FadeTo(0, fadeTime, {music, &engine::PlaylistController::Stop});
}

void MainMenuSoundHandler::Play(const char* playlist, const char* next, float fadeTime) {
    nextPlaylist = next;
    music->FadeTo(fullVolume, fadeTime);
    music->CrossfadeTo(playlist, fadeTime);
}

void MainMenuSoundHandler::StartNextLoopIteration(const std::string&) {
    if (music->PlaylistName() != nextPlaylist) music->Start(nextPlaylist);
}

} // namespace Vask
