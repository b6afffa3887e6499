#pragma once

#include "core/Singleton.h"

namespace engine { class PlaylistController; }

namespace Vask {

/// The music outside of levels. It goes on from scene to scene.
class MainMenuSoundHandler : public Singleton<MainMenuSoundHandler> {
public:
    Ref<engine::PlaylistController> music;

    /// When the player leaves the splash.
    void StartMainMenuTheme();
    /// On the way to a menu it begins without an intro.
    void StartLoadingLoop(bool skipIntro);
    void EndLoadingLoop(float fadeTime, bool startMenuTheme);

    void OnCreate() override;

private:
    void Play(const char* playlist, const char* next, float fadeTime);
    void StartNextLoopIteration(const std::string& endedSong);

    const char* nextPlaylist = nullptr;     // after the song that plays
};

} // namespace Vask
