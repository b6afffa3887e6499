#pragma once

#include "audio/SoundInstance.h"
#include "core/Singleton.h"
#include "core/types/CoreTypes.h"

#include <array>

namespace engine { class PlaylistController; }

namespace Vask {

class MenuMusicSwapper;

/// The music outside of levels, which goes on from scene to scene, and the sounds of all menus.
class MainMenuSoundHandler : public Singleton<MainMenuSoundHandler> {
public:
    enum class SoundExampleType : std::uint8_t { SFX, VOICES, ALL };

    Ref<engine::PlaylistController> music;
    Ref<MenuMusicSwapper> menuMusicSwapper;         // without one both sides have the same music

    // ---- music
    /// Called when the player leaves the splash. With a delay, all is silent for half a second first.
    void StartMainMenuTheme(bool withDelay = false);
    /// Starts the music of the loading screen, which has no intro on the way to a menu or a storybook.
    void StartLoadingLoop(bool skipIntro);
    void EndLoadingLoop(float fadeTime, bool startMenuTheme);
    void StartMainMenuLoop(float fadeTime);
    /// Starts the menu's music after some seconds, when a fanfare or the last notes of a level are over.
    void StartMainMenuLoopAfter(float seconds);
    /// Stops the music, and any that was about to start.
    void StopAll();
    /// Plays the fanfare of a side, and starts the side's menu music before the fanfare ends.
    void CampaignChanged(CampaignFaction faction);

    // ---- sounds. They are static, because there is no handler in a level that was opened directly.
    /// Called when the focus moves. Silent while something loads.
    static void PlayButton();
    static void PlayButtonConfirm();
    static void PlayButtonBack();
    // Variations count from 0 and start again after the last.
    static void PlaySwoosh(int variation);
    static void PlayMenuSelect(int variation);
    static void PlaySelectDeny();
    static void PlayUnlockSkill();
    /// For everything that is locked, not only skills.
    static void PlayUnlockSkillDeny();
    static void PlayUnlockSkillNoMoney();
    static void PlayResetSkill();
    static void PlayUnlockChapter();
    static void PlayUnlockLevel();
    static void PlayUnlockMedal();
    static void PlayMenuDot();
    static void PlayMenuPopup();
    static void PlayMenuHint();

    // ---- samples for the volume sliders. None begins while the last of its kind still plays.
    static void PlaySfxExample() { PlayExample(SoundExampleType::SFX); }
    static void PlayVocalsExample() { PlayExample(SoundExampleType::VOICES); }
    /// Repeats SFX or VOICES until StopExampleLoop.
    void StartExampleLoop(SoundExampleType type);
    void StopExampleLoop(SoundExampleType type);

    void OnCreate() override;

private:
    void Play(const char* playlist, const char* next, float fadeTime);
    void CallOffWhatWaits();
    void StartNextLoopIteration(const std::string& endedSong);
    Routine StartThemeLater();
    Routine StartLoopLater(float seconds, float fadeTime);
    static void PlayExample(SoundExampleType type);
    Routine RepeatExample(SoundExampleType type);

    const char* nextPlaylist = nullptr;             // after the song that plays
    RoutineHandle delayedStart;
    engine::PlayedSound campaignSelectionSound;
    std::array<RoutineHandle, 2> exampleLoops;      // by type
    static inline engine::Static<std::array<engine::PlayedSound, 2>> examples;
};

} // namespace Vask
