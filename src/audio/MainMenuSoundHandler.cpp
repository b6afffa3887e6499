/*
 * Drives one playlist controller for menu and loading music, and fires one-shot interface sounds.
 * Music starts go through Play, which notes the playlist to follow; when a song ends,
 * StartNextLoopIteration moves on to it, so an intro leads into its loop. Starts that must wait
 * are routines sharing the handle delayedStart, and the public music methods first call off
 * whatever still waits there, so an old request cannot replace a newer one. The slider samples run
 * in routines of their own, with one handle per sample type.
 */
#include "audio/MainMenuSoundHandler.h"

#include "audio/MenuMusicSwapper.h"
#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/PlaylistController.h"
#include "flow/loading/LoadingScreen.h"

namespace Vask {

FIELDS(MainMenuSoundHandler, UpdateBaseMono, music, menuMusicSwapper)

static constexpr float menuMusicVolume = 0.8f;

// Returns an empty PlayedSound if no sound was started, so callers can store and query the result
// without a check.
static engine::PlayedSound PlayMenuSound(SoundFxLabel label) {
    SoundInstanceRef sound = Sounds::PlayInterface(label);
    return sound ? sound->currentSoundVariation : engine::PlayedSound();
}

// A sound without a clip counts as 0 seconds long, so waits computed from it shrink to their fixed
// part.
static float LengthOf(const engine::PlayedSound& sound) { return sound.Clip() ? sound.Clip()->Length() : 0; }

void MainMenuSoundHandler::OnCreate() {
    Singleton::OnCreate();
    // A handler that is not the singleton's instance stops here: it neither outlives its scene nor
    // listens to songEnded, which would advance the music twice.
    if (Instance() != this) return;
    engine::KeepAcrossScenes(object);
    music->songEnded.Add(this, &MainMenuSoundHandler::StartNextLoopIteration);
    Ref sounds = SoundFxHandler::Instance();
    if (!sounds) return;
    Start(sounds->LoadSoundGroup(SoundGroup::MENU, true));
    Start(sounds->LoadPlaylists(true));     // they are loaded already, unless the game was started in a level
}

// ---- music

void MainMenuSoundHandler::StartMainMenuTheme(bool withDelay) {
    // Must come before delayedStart is assigned below, because it stops the routine that the
    // handle refers to.
    StopAll();
    if (withDelay) {
        delayedStart = Start(StartThemeLater());
        return;
    }
    // The splash music fades out over the same second in which the theme fades in, so the two
    // overlap. The delayed branch returns before this and leaves the splash controller alone.
    if (Ref splash = engine::PlaylistController::Find("SplashPlaylistController"))
        splash->FadeTo(0, 1, {splash, &engine::PlaylistController::Stop});
    Play("MainMenu", "MainMenuLoop", 1);
}

Routine MainMenuSoundHandler::StartThemeLater() {
    co_await WaitInMenu(0.5f);
    Play("MainMenu", "MainMenuLoop", 0.11f);
}

void MainMenuSoundHandler::StartLoadingLoop(bool skipIntro) {
    // Unlike StopAll, this keeps the current music running, so that Play can crossfade from it to
    // the loading music.
    CallOffWhatWaits();
    // With `skipIntro` both names are the same, so StartNextLoopIteration has nothing to change
    // when the song ends.
    Play(skipIntro ? "LoadingScreenLoop" : "LoadingScreen", "LoadingScreenLoop", 0.25f);
}

void MainMenuSoundHandler::EndLoadingLoop(float fadeTime, bool startMenuTheme) {
    CallOffWhatWaits();
    music->FadeTo(0, fadeTime, {music, &engine::PlaylistController::Stop});
    // The wait outlasts the fade by 0.2 seconds, so the Stop that comes with the fade cannot hit
    // the new music. For a `fadeTime` of 1, the loop starts after 1.2 seconds and fades in over
    // 0.9.
    if (startMenuTheme) delayedStart = Start(StartLoopLater(fadeTime + 0.2f, fadeTime - 0.1f));
}

void MainMenuSoundHandler::StartMainMenuLoop(float fadeTime) {
    StopAll();
    Play("MainMenuLoop", "MainMenuLoop", fadeTime);
}

void MainMenuSoundHandler::StartMainMenuLoopAfter(float seconds) {
    StopAll();
    delayedStart = Start(StartLoopLater(seconds, 1));
}

Routine MainMenuSoundHandler::StartLoopLater(float seconds, float fadeTime) {
    co_await WaitInMenu(seconds);
    // Drops the volume to 0 at once, so that the fade in Play rises from silence whatever the
    // volume was before.
    music->FadeTo(0, 0);
    Play("MainMenuLoop", "MainMenuLoop", fadeTime);
}

void MainMenuSoundHandler::StopAll() {
    CallOffWhatWaits();
    music->Stop();
}

// Also fades out a fanfare that is still heard. The delayed routines call Play directly and not
// this method, which is why a fanfare can ring on over the music that follows it.
void MainMenuSoundHandler::CallOffWhatWaits() {
    campaignSelectionSound.FadeOut(0.25f);
    if (delayedStart) delayedStart->Stop();
}

void MainMenuSoundHandler::CampaignChanged(CampaignFaction faction) {
    constexpr float overlap = 3.181f;       // the music begins this many seconds before the end of the side's fanfare
    const bool isAllies = faction == CampaignFaction::ALLIES;
    // The clips are exchanged before any playlist starts, because a song takes its new clip only
    // at its next start.
    if (menuMusicSwapper) menuMusicSwapper->SwitchClips(isAllies, true);
    // Has to precede the new fanfare: StopAll fades out campaignSelectionSound, and would
    // otherwise silence the one just started.
    StopAll();
    StopExampleLoop(SoundExampleType::ALL);
    campaignSelectionSound = PlayMenuSound(isAllies ? SoundFxLabel::MenuSelectCampaign_ALLIES : SoundFxLabel::MenuSelectCampaign_AXIS);
    // A fanfare of 8 seconds starts the music after 4.819 seconds. One shorter than the overlap,
    // or missing, gives a negative difference, which is raised to 0.
    delayedStart = Start(StartLoopLater(std::max(LengthOf(campaignSelectionSound) - overlap, 0.0f), 1));
}

void MainMenuSoundHandler::Play(const char* playlist, const char* next, float fadeTime) {
    // Only the pointer is kept, so `next` must stay valid while the music plays. The callers pass
    // string literals, which do.
    nextPlaylist = next;
    music->FadeTo(menuMusicVolume, fadeTime);
    music->CrossfadeTo(playlist, fadeTime);
}

// Called when a song ends. Starts `nextPlaylist`, unless that is playing already: the playlist controller repeats it by itself.
void MainMenuSoundHandler::StartNextLoopIteration(const std::string&) {
    if (music->PlaylistName() != nextPlaylist) music->Start(nextPlaylist);
}

// ---- sounds

void MainMenuSoundHandler::PlayButton() {
    Ref screen = LoadingScreen::Instance();
    // Without a loading screen instance, nothing is loading and the sound plays.
    if (!screen || !screen->IsLoading()) PlayMenuSound(SoundFxLabel::MenueButton);
}

static void PlayVariation(std::initializer_list<SoundFxLabel> labels, int variation) {
    // The remainder wraps large numbers: 5 with three labels gives 2, the third sound. It keeps
    // the sign of `variation`, so -1 gives -1, and the check below then plays nothing.
    const int index = variation % int(labels.size());
    if (index >= 0) PlayMenuSound(labels.begin()[index]);
}

void MainMenuSoundHandler::PlaySwoosh(int variation) { PlayVariation({SoundFxLabel::MenueSwoosh1, SoundFxLabel::MenueSwoosh2}, variation); }

void MainMenuSoundHandler::PlayMenuSelect(int variation) {
    PlayVariation({SoundFxLabel::MenueSelect1, SoundFxLabel::MenueSelect2, SoundFxLabel::MenueSelect3}, variation);
}

void MainMenuSoundHandler::PlayButtonConfirm() { PlayMenuSound(SoundFxLabel::MenueConfirm); }
void MainMenuSoundHandler::PlayButtonBack() { PlayMenuSound(SoundFxLabel::MenueButton2); }
void MainMenuSoundHandler::PlaySelectDeny() { PlayMenuSound(SoundFxLabel::MenuSelectDeny); }
void MainMenuSoundHandler::PlayUnlockSkill() { PlayMenuSound(SoundFxLabel::MenuUnlockSkill); }
void MainMenuSoundHandler::PlayUnlockSkillDeny() { PlayMenuSound(SoundFxLabel::MenueSkillUnlockDeny); }
void MainMenuSoundHandler::PlayUnlockSkillNoMoney() { PlayMenuSound(SoundFxLabel::MenueSkillUnlockNoMoney); }
void MainMenuSoundHandler::PlayResetSkill() { PlayMenuSound(SoundFxLabel::MenuResetSkill); }
void MainMenuSoundHandler::PlayUnlockChapter() { PlayMenuSound(SoundFxLabel::MenuUnlockChapter); }
void MainMenuSoundHandler::PlayUnlockLevel() { PlayMenuSound(SoundFxLabel::MenuUnlockLevel); }
void MainMenuSoundHandler::PlayUnlockMedal() { PlayMenuSound(SoundFxLabel::MenuUnlockMedal); }
void MainMenuSoundHandler::PlayMenuDot() { PlayMenuSound(SoundFxLabel::MenueDots); }
void MainMenuSoundHandler::PlayMenuPopup() { PlayMenuSound(SoundFxLabel::MenuePopup); }
void MainMenuSoundHandler::PlayMenuHint() { PlayMenuSound(SoundFxLabel::MenueHint); }

// ---- samples for the volume sliders

void MainMenuSoundHandler::PlayExample(SoundExampleType type) {
    // A reference into the shared array, so the assignment below is what RepeatExample later
    // measures. There are entries for SFX and VOICES only; ALL must not be passed.
    engine::PlayedSound& last = (*examples)[std::size_t(type)];
    if (!last.IsPlaying()) last = PlayMenuSound(type == SoundExampleType::SFX ? SoundFxLabel::SfxExample : SoundFxLabel::VocalsExample);
}

void MainMenuSoundHandler::StartExampleLoop(SoundExampleType type) {
    // ALL has no entry in exampleLoops, so it is turned away before it is used as an index. An
    // occupied handle also ends the call, which keeps two loops of one type from running side by
    // side.
    if (type == SoundExampleType::ALL || exampleLoops[std::size_t(type)]) return;
    exampleLoops[std::size_t(type)] = Start(RepeatExample(type));
}

// Ends the repetition only; a sample that has already begun is not cut off here.
void MainMenuSoundHandler::StopExampleLoop(SoundExampleType type) {
    for (std::size_t i = 0; i < exampleLoops.size(); ++i)
        if (exampleLoops[i] && (type == SoundExampleType::ALL || i == std::size_t(type))) exampleLoops[i]->Stop();
}

Routine MainMenuSoundHandler::RepeatExample(SoundExampleType type) {
    const float rest = type == SoundExampleType::SFX ? 0.1f : 0.51f;
    for (;;) {
        PlayExample(type);
        // Waits for the sample's length plus a rest, because PlayExample skips its turn while the
        // last sample still plays. An SFX sample of 2 seconds repeats every 2.1 seconds; without a
        // clip, the rest alone keeps the loop from spinning.
        co_await WaitInMenu(LengthOf((*examples)[std::size_t(type)]) + rest);
    }
}

} // namespace Vask
