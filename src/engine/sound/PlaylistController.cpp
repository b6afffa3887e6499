/*
 * Keeps music going from song to song with two voices at most: the present song and the one it
 * replaces. Sound::Update calls Advance once a frame unless all sound is paused. When little
 * enough of the song is left, EndSong raises songEnded and starts the next song while the old
 * voice rings out. The counter `starts` shows whether a handler has changed the music in the
 * meantime.
 */
#include "engine/sound/PlaylistController.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "engine/sound/SoundRegister.h"
#include "engine/sound/Voice.h"

namespace engine {

FIELDS(PlaylistController, Component, output, volume, isLooping, isShuffling)
METHODS(PlaylistController, Stop, Pause, Unpause)

void PlaylistController::OnActivated() { SoundRegister::Get().controllers.push_back(this); }

void PlaylistController::OnDeactivated() {
    Stop();
    std::erase(SoundRegister::Get().controllers, Ref(this));
}

PlaylistController* PlaylistController::Find(std::string_view name) {
    for (const Ref<PlaylistController>& controller : SoundRegister::Get().controllers)
        if (controller && controller->object->name == name) return controller.Get();
    return nullptr;
}

bool PlaylistController::Start(std::string_view name) { return CrossfadeTo(name, 0); }

bool PlaylistController::CrossfadeTo(std::string_view name, float seconds) {
    const Playlist* list = Sound::FindPlaylist(name);
    if (!list || list->songs.empty()) {
        LogWarning("Playlist ", name, list ? " is empty" : " is in no loaded bank");
        return false;
    }
    playlist = name;
    // With -1, NextSong gives the first song, or any if it shuffles. As the list is not empty, it
    // cannot return -1 here.
    songIndex = -1;
    StartSong(*list, NextSong(*list), seconds);
    return true;
}

bool PlaylistController::PlaySong(std::string_view name) {
    const Playlist* list = Sound::FindPlaylist(playlist);
    for (int i = 0; list && i < int(list->songs.size()); ++i) {
        if (list->songs[std::size_t(i)].name != name) continue;
        StartSong(*list, i, 0);
        return true;
    }
    LogWarning("Playlist ", playlist, " has no song ", name);
    return false;
}

void PlaylistController::StartSong(const Playlist& list, int index, float crossfadeSeconds) {
    ++starts;
    // Only one old song can sound beside the new one, so a song that is still leaving is cut off.
    if (leaving) leaving->End(false);
    leaving = playing;
    leavingVolume = songVolume;
    // A song that already counts as ended is left to ring out at its own volume. Only one that is
    // interrupted fades, or stops at once if there is no crossfade.
    if (leaving && !hasEnded) {
        leaving->fade.Start(leaving->volume, 0, crossfadeSeconds);
        leaving->stopsAfterFade = true;
        if (crossfadeSeconds <= 0) leaving->End(false);
    }

    const Song& next = list.songs[std::size_t(index)];
    songIndex = index;
    song = next.name;
    songVolume = next.volume;
    // With a crossfade of 2 s and a tail of 1.5 s, a song of 180 s counts as ended at 176.5 s, and
    // the next one starts there.
    overlap = list.crossfade + next.tail;
    hasEnded = false;
    isPaused = false;
    auto voice = std::make_unique<Voice>(next.clip);
    voice->output = output;
    // The volumes of song and controller go into `strength`, so that the crossfade has `volume` to
    // itself and neither overwrites the other.
    voice->strength = songVolume * volume;
    voice->keepsPace = true;
    // Without an old song to cover the beginning, the new one starts at full volume.
    if (crossfadeSeconds > 0 && leaving) {
        voice->volume = 0;
        voice->fade.Start(voice->volume, 1, crossfadeSeconds);
    }
    playing = Voice::Start(std::move(voice));
}

/// Returns the index of the next song; -1 after the last one, unless the playlist loops or shuffles several songs.
int PlaylistController::NextSong(const Playlist& list) const {
    const int count = int(list.songs.size());
    if (isShuffling && count > 1) {
        // Draws from one song fewer and skips over the present one: of four songs with index 1
        // playing, 0, 1 or 2 becomes 0, 2 or 3.
        const int next = Random::Looks().Int(0, songIndex < 0 ? count : count - 1);
        return songIndex >= 0 && next >= songIndex ? next + 1 : next;
    }
    if (songIndex + 1 < count) return songIndex + 1;
    return isLooping && count > 0 ? 0 : -1;
}

void PlaylistController::Stop() {
    ++starts;
    if (playing) playing->End(false);
    if (leaving) leaving->End(false);
    // Otherwise Advance would take the missing voice for a song that has just ended, and go on
    // with the next.
    hasEnded = true;
    isPaused = false;
}

void PlaylistController::Pause() {
    if (!playing) return;
    isPaused = true;
    playing->isPaused = true;
    if (leaving) leaving->isPaused = true;
}

void PlaylistController::Unpause() {
    isPaused = false;
    if (playing) playing->isPaused = false;
    if (leaving) leaving->isPaused = false;
}

void PlaylistController::FadeTo(float newVolume, float seconds, Callback<void()> done) {
    fade.Start(volume, newVolume, seconds);
    fadeDone = done;
}

PlaylistController::State PlaylistController::CurrentState() const {
    if (!playing) return State::Stopped;
    if (isPaused) return State::Paused;
    return leaving ? State::Crossfading : State::Playing;
}

void PlaylistController::Advance(float seconds) {
    if (fade.Advance(volume, seconds)) TellFadeDone();
    if (playing) playing->strength = songVolume * volume;
    if (leaving) leaving->strength = leavingVolume * volume;
    // A voice that is gone also counts, such as one that reached its end within this frame.
    const bool isNearEnd = !playing || playing->length - playing->position < overlap + 0.0001f;
    if (!hasEnded && isNearEnd) EndSong();
}

void PlaylistController::TellFadeDone() {
    // Emptied before the call, so that `done` can start another fade with a callback of its own.
    const Callback<void()> done = std::exchange(fadeDone, {});
    try {
        done();
    } catch (...) {
        LogCaught(done.Owner(), "the end of a fade");
    }
}

void PlaylistController::EndSong() {
    // Set before the event, so that a song started by a handler lets this one ring out.
    hasEnded = true;
    const int startsBefore = starts;
    // Passes a copy, because a handler that starts a song changes `song` while others may still
    // read the name.
    songEnded(std::string(song));
    if (starts != startsBefore) return;     // a handler of songEnded has started another song, or stopped the music
    const Playlist* list = Sound::FindPlaylist(playlist);
    const int next = list ? NextSong(*list) : -1;
    if (next >= 0) StartSong(*list, next, list->crossfade);
}

} // namespace engine
