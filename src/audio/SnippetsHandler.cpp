/*
 * Chains short clips into continuous music by alternating between two audio sources.
 * PlayNewSnippets only checks and stores a new pool; UpdateMe carries it out frame by frame, where
 * PrepareNextSnippet starts a clip and CheckForSwitch decides when the next is due. The two hand
 * over through readyToStartNewSnippet, and `state` decides whether another clip may follow at all.
 * Two volumes work independently: a fade on the two sources, and a general one in decibels on the
 * mixer.
 */
#include "audio/SnippetsHandler.h"

#include "core/VaskUtil.h"
#include "core/constants/Sound.h"
#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PlaylistController.h"

#include <algorithm>
#include <cmath>

namespace Vask {

FIELDS(SnippetsHandler, UpdateBaseMono, snippetPlayerA, snippetPlayerB, interruptPlayer, snippetsMixer, snippetPlaylistController)

static constexpr float levelBasicBeatLength = 1;    // seconds

static bool IsPlaying(const Ref<engine::AudioSource>& player) { return player && player->IsPlaying(); }

// ---- changing to another pool of clips

void SnippetsHandler::PlayNewSnippets(SnippetTypes type, const Snippets& startClips) {
    if (type < SnippetTypes::STING) {
        const Pool& pool = pools[std::size_t(type)];
        if (pool.clips.empty()) engine::LogError("The level has no music for ", type);
        PlayNewSnippets(pool.clips, levelBasicBeatLength, pool.fadingTime, startClips);
        return;
    }
    // There is no pool for STING and the types after it. The empty list passed below makes the
    // other overload stop the music on a beat.
    engine::LogError("Failed to load snippets for type: ", type);
    PlayNewSnippets({}, levelBasicBeatLength, -1, startClips);
}

void SnippetsHandler::PlayNewSnippets(const Snippets& pool, float beat, float fading, const Snippets& startClips) {
    // An unusable pool ends the music, whereas an unusable beat or fading time below leaves the
    // current music as it is.
    if (pool.empty() || !pool.front()) {
        engine::LogError("Invalid Snippet List");
        state = CROSSFADERSTATE::STOP_WITH_BEAT;
        return;
    }
    const float length = pool.front()->Length();
    if (beat <= 0 || beat > length) {
        engine::LogError("Invalid beat length");
        return;
    }
    if (fading <= 0 || fading > length) {
        engine::LogError("Invalid fading time");
        return;
    }
    newSnippetList = pool;
    newFadingTime = fading;
    newBeatLength = beat;
    specialSnippets.assign(startClips.begin(), startClips.end());
    std::erase(specialSnippets, nullptr);
    // While music plays, the new pool just waits until PrepareNextSnippet picks it up for the next
    // clip.
    if (state != CROSSFADERSTATE::PLAY) StartCrossfader();
    // With `playInOrder`, -1 makes ChooseNext begin at index 0.
    previousSnippetIndex = -1;
}

void SnippetsHandler::StartCrossfader() {
    currentSnippetList = newSnippetList;
    state = currentSnippetList.empty() ? CROSSFADERSTATE::STOP_NOW : CROSSFADERSTATE::PLAY;
}

// ---- in every frame

void SnippetsHandler::UpdateMe() {
    // Nothing runs until all three parts of the level's music are loaded and the three sources
    // exist.
    if (setupCounter < 3 || !snippetPlayerA || !snippetPlayerB || !interruptPlayer) return;
    if (VaskTime::isPaused) {
        hasBeenPaused = true;
        // The method returns before the timer advances, so timeTillSnippetStart stands still
        // together with the paused sources.
        for (const auto& player : {snippetPlayerA, snippetPlayerB, interruptPlayer}) player->Pause();
        ShowFade();
        return;
    }
    if (hasBeenPaused) {
        // hasBeenPaused stays true on this return, so the next frame gets here again and resumes
        // the sources.
        if (std::exchange(blockUnpauseOnce, false)) return;
        for (const auto& player : {snippetPlayerA, snippetPlayerB, interruptPlayer}) player->Unpause();
        hasBeenPaused = false;
    }
    const float step = VaskTime::generalUINoSkipTimeInfo.deltaTime;
    timeTillSnippetStart += step;
    // Runs before CheckForSwitch, so a switch that is found due in this frame starts its clip in
    // the next one.
    PrepareNextSnippet();
    CheckForSwitch();
    UpdateGeneralVolume(step);
    ShowFade();
}

// Leaves out the third source, so a clip that covers a change keeps its volume while the other two
// fade.
void SnippetsHandler::ShowFade() { snippetPlayerA->volume = snippetPlayerB->volume = volumeFaderDelayedTransition; }

void SnippetsHandler::PrepareNextSnippet() {
    const bool fadesAway = volumeFaderDelayedTransition < 1;
    if (state != CROSSFADERSTATE::PLAY || !readyToStartNewSnippet || fadesAway) return;
    // The times are taken over together with the clip, so the clip before it was still measured
    // with the old ones.
    fadingTime = newFadingTime;
    beatLength = newBeatLength;
    // Stays -1 for a start clip, which matches no pool index and so rules out no clip in
    // ChooseNext.
    int index = -1;
    Ref<engine::AudioClip> clip;
    if (!specialSnippets.empty()) {
        clip = specialSnippets.front();
        specialSnippets.pop_front();
    } else {
        currentSnippetList = newSnippetList;
        index = previousSnippetIndex = ChooseNext();
        clip = currentSnippetList[std::size_t(index)];
    }
    // readyToStartNewSnippet is still true here, so the next frame tries again with another clip.
    if (!clip) return;
    // Takes whichever source is free, A first; the other one may still be ringing out.
    const bool takesA = !IsPlaying(snippetPlayerA);
    (takesA ? currentSnippetA : currentSnippetB) = index;
    engine::AudioSource& player = takesA ? *snippetPlayerA : *snippetPlayerB;
    player.clip = clip;
    player.Play();
    readyToStartNewSnippet = false;
    timeTillSnippetStart = 0;
    // A clip of 8 seconds with a fading time of 2 gives 8 - 2 - 0.025 = 5.975 seconds.
    timeToSwitch = clip->Length() - fadingTime - startLag;
}

// Lets the next clip begin shortly before the current one ends. There is no fading here, because the recordings themselves begin
// and end softly. After StopWithBeat, stops the music on the next beat.
void SnippetsHandler::CheckForSwitch() {
    if (readyToStartNewSnippet) return;
    // The remainder is the time since the last beat: with a beat of 1 second, 4.01 seconds leave
    // 0.01. No clip follows the stop, because PrepareNextSnippet requires PLAY.
    if (state == CROSSFADERSTATE::STOP_WITH_BEAT &&
        std::fmod(timeTillSnippetStart, beatLength) <= GameConstants::Sound::TIMING_TOLERANCE) {
        snippetPlayerA->Stop();
        snippetPlayerB->Stop();
        readyToStartNewSnippet = true;
    }
    if (timeTillSnippetStart >= timeToSwitch) readyToStartNewSnippet = true;
}

// Returns the index of the next clip. Without `playInOrder`, the clips that the two sources played last are left out: the pool's
// first clip is next if it is not one of them, otherwise a random clip. In a pool of two clips, the clips take turns.
int SnippetsHandler::ChooseNext() const {
    const int count = int(currentSnippetList.size());
    if (playInOrder) return (previousSnippetIndex + 1) % count;
    if (count == 1) return 0;
    // Looks at the clip of the source that is still playing: index 0 is followed by 1, anything
    // else by 0.
    if (count == 2) return (IsPlaying(snippetPlayerA) ? currentSnippetA : currentSnippetB) == 0 ? 1 : 0;
    // This point needs at least three clips: two may be ruled out, and one must be left to draw.
    // With 0 and 2 played last out of three, only 1 ends the loop.
    int next = 0;
    while (next == currentSnippetA || next == currentSnippetB) next = engine::Random::Looks().Int(0, count);
    return next;
}

// ---- stopping, and clips outside of the pools

void SnippetsHandler::StopNow(bool stopAlsoInterruptPlayer, bool stopCoroutines, bool removeSnippets) {
    if (setupCounter < 3) return;
    state = CROSSFADERSTATE::STOP_NOW;
    readyToStartNewSnippet = true;
    if (snippetPlayerA) snippetPlayerA->Stop();
    if (snippetPlayerB) snippetPlayerB->Stop();
    if (stopAlsoInterruptPlayer && interruptPlayer) interruptPlayer->Stop();
    if (stopCoroutines) {
        StopAll();
        volumeFaderDelayedTransition = 1;       // otherwise a fade that was cut off would leave the music quiet
    }
    if (!removeSnippets) return;
    currentSnippetList.clear();
    // The sources hold references to clips of their own, which clearing the list does not touch.
    for (engine::AudioSource* player : object->GetAllInChildren<engine::AudioSource>(engine::WithInactive)) player->clip = nullptr;
}

void SnippetsHandler::PlayIndependentSoundNow(engine::AudioClip* clip) {
    if (!interruptPlayer) return;
    interruptPlayer->clip = clip;
    interruptPlayer->Play();
}

float SnippetsHandler::LeftBeside() const {
    return IsPlaying(interruptPlayer) ? interruptPlayer->clip->Length() - interruptPlayer->Position() : 0;
}

// ---- the volume of all music

void SnippetsHandler::ChangeGeneralVolume(float targetVolume, float fadingSeconds, bool startCrossfader) {
    if (fadingSeconds < 0) return;
    // A target of 0 never restarts stopped music.
    if (startCrossfader && targetVolume > 0 && state != CROSSFADERSTATE::PLAY) StartCrossfader();
    // Maps the volume to decibels and caps it at 0: 0.5 gives -30, 0.8 gives 0, and 1 would give
    // 20 but is cut to 0. Silence ends near -80.
    generalfadingTargetVolume = std::min(0.0f, engine::Lerp(-80, 20, std::max(targetVolume, 0.001f)));
    generalVolumeFadingTimer = 0;
    generalVolumeFadingDuration = engine::Approximately(fadingSeconds, 0) ? 0 : fadingSeconds;
    const engine::AudioMixer* mixer = engine::AudioMixer::Of(snippetsMixer.Get());
    // A timed fade starts from the mixer's present value, so it can take over from an unfinished
    // one without a jump. One parameter is enough to read, since SetMixerVolume sets both to the
    // same value.
    if (generalVolumeFadingDuration == 0) SetMixerVolume(generalfadingTargetVolume);
    else if (mixer) mixer->Get("EventSnippetVolume_1", previousMixerVolume);
}

// Continues the fade that ChangeGeneralVolume has started. The fade waits while no music plays.
void SnippetsHandler::UpdateGeneralVolume(float step) {
    // A playlist counts as music too, so its volume can fade while the clips are stopped.
    const bool playsPlaylist = snippetPlaylistController && snippetPlaylistController->CurrentState() != engine::PlaylistController::State::Stopped;
    if (generalVolumeFadingDuration <= 0 || (state != CROSSFADERSTATE::PLAY && !playsPlaylist)) return;
    generalVolumeFadingTimer += step;
    const float progress = generalVolumeFadingTimer / generalVolumeFadingDuration;
    // A fade from -30 to 0 over 2 seconds stands at -15 after 1 second.
    SetMixerVolume(engine::Lerp(previousMixerVolume, generalfadingTargetVolume, progress));
    // A duration of 0 marks that no fade is running.
    if (progress >= 1) generalVolumeFadingDuration = 0;
}

void SnippetsHandler::SetMixerVolume(float decibels) const {
    engine::AudioMixer* mixer = engine::AudioMixer::Of(snippetsMixer.Get());
    for (const char* name : {"EventSnippetVolume_0", "EventSnippetVolume_1"})
        if (!mixer || !mixer->Set(name, decibels))
            engine::LogInfo("You have to expose the Volume parameter of the snippets mixer (", name, ")");
}

} // namespace Vask
