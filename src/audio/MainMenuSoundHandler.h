#pragma once

#include "audio/SoundInstance.h"
#include "core/Singleton.h"
#include "core/types/CoreTypes.h"

#include <array>

namespace engine { class PlaylistController; }

namespace Vask {

class MenuMusicSwapper;

/// Plays the music outside of levels, which continues from scene to scene, and the sounds of all menus.
class MainMenuSoundHandler : public Singleton<MainMenuSoundHandler> {
public:
    enum class SoundExampleType : std::uint8_t { SFX, VOICES, ALL };

    Ref<engine::PlaylistController> music;
    Ref<MenuMusicSwapper> menuMusicSwapper;         // null: both sides have the same music

    // ---- music
    /// Called when the player leaves the splash screen. With a delay, the music starts half a second later.
    void StartMainMenuTheme(bool withDelay = false);
    /// Starts the music of the loading screen. `skipIntro` leaves out its intro, which is heard only when a level loads.
    void StartLoadingLoop(bool skipIntro);
    void EndLoadingLoop(float fadeTime, bool startMenuTheme);
    void StartMainMenuLoop(float fadeTime);
    /// Starts the menu's music after this time, so that a fanfare or a level's last notes can end first.
    void StartMainMenuLoopAfter(float seconds);
    /// Stops the music, and any that was about to start.
    void StopAll();
    /// Plays the fanfare of a side, and starts the side's menu music before the fanfare ends.
    void CampaignChanged(CampaignFaction faction);

    // ---- sounds. They are static, because there is no handler when the game was started in a level.
    /// Called when the focus moves or a setting changes. Plays nothing during a loading screen.
    static void PlayButton();
    static void PlayButtonConfirm();
    static void PlayButtonBack();
    // These sounds have variations, numbered from 0. Numbers after the last one start again with the first.
    static void PlaySwoosh(int variation);
    static void PlayMenuSelect(int variation);
    static void PlaySelectDeny();
    static void PlayUnlockSkill();
    /// Called when the player selects something that cannot be chosen, not only a skill.
    static void PlayUnlockSkillDeny();
    static void PlayUnlockSkillNoMoney();
    static void PlayResetSkill();
    static void PlayUnlockChapter();
    static void PlayUnlockLevel();
    static void PlayUnlockMedal();
    static void PlayMenuDot();
    static void PlayMenuPopup();
    static void PlayMenuHint();

    // ---- samples for the volume sliders. No sample begins while the previous one of its type still plays.
    static void PlaySfxExample() { PlayExample(SoundExampleType::SFX); }
    static void PlayVocalsExample() { PlayExample(SoundExampleType::VOICES); }
    /// Repeats the sample for SFX or VOICES until StopExampleLoop is called.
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

    const char* nextPlaylist = nullptr;             // starts when the current song ends
    RoutineHandle delayedStart;
    engine::PlayedSound campaignSelectionSound;
    std::array<RoutineHandle, 2> exampleLoops;      // by SoundExampleType
    static inline engine::Static<std::array<engine::PlayedSound, 2>> examples;
};

} // namespace Vask
