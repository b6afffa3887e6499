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
    /// When the player leaves the splash. With a delay all is silent for half a second first.
    void StartMainMenuTheme(bool withDelay = false);
    /// On the way to a menu it begins without an intro.
    void StartLoadingLoop(bool skipIntro);
    void EndLoadingLoop(float fadeTime, bool startMenuTheme);
    void StartMainMenuLoop(float fadeTime);
    /// Once a fanfare or the last notes of a level are over.
    void StartMainMenuLoopAfter(float seconds);
    /// Also what was about to begin.
    void StopAll();
    /// The side's fanfare, and under its end the side's music.
    void CampaignChanged(CampaignFaction faction);

    // ---- sounds. They need no handler, so that a level that was opened directly has them too.
    /// The focus moves. Silent while something loads.
    static void PlayButton();
    static void PlayButtonConfirm();
    static void PlayButtonBack();
    // Variations count from 0 and come round.
    static void PlaySwoosh(int variation);
    static void PlayMenuSelect(int variation);
    static void PlaySelectDeny();
    static void PlayUnlockSkill();
    /// Whatever is locked.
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
    /// One kind again and again.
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
