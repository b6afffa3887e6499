#pragma once

#include "engine/object/Component.h"
#include "engine/object/Event.h"
#include "engine/sound/Fade.h"

#include <string>
#include <string_view>

namespace engine {

class MixerGroup;
class Voice;
struct Playlist;

/// Plays a playlist, one song after the other. Found by the name of its object.
class PlaylistController : public Component {
public:
    enum class State : std::uint8_t { Stopped, Playing, Paused, Crossfading };

    Ref<MixerGroup> output;
    float volume = 1;
    bool isLooping = true;          // begins again after the last song; shuffled songs always go on
    bool isShuffling = false;

    /// Raised with the name of a song that has ended, before the next one starts.
    Event<const std::string&> songEnded;

    /// Plays a playlist from its first song, or from any if it shuffles. Returns false if the playlist is unknown or empty.
    bool Start(std::string_view playlist);
    /// Does the same as Start, but fades from the present song to the new one.
    bool CrossfadeTo(std::string_view playlist, float seconds = 1);
    /// Plays a song of the current playlist.
    bool PlaySong(std::string_view song);
    void Stop();
    void Pause();
    void Unpause();
    /// Fades the volume, then calls `done`. An earlier fade is cancelled, and its `done` is never called.
    void FadeTo(float newVolume, float seconds, Callback<void()> done = {});

    State CurrentState() const;
    const std::string& PlaylistName() const { return playlist; }
    const std::string& SongName() const { return song; }

    /// Null when there is none.
    static PlaylistController* Find(std::string_view name);

    void OnActivated() override;
    void OnDeactivated() override;

private:
    friend class Sound;

    void Advance(float seconds);
    void TellFadeDone();
    void EndSong();
    void StartSong(const Playlist& list, int index, float crossfadeSeconds);
    int NextSong(const Playlist& list) const;

    std::string playlist;
    std::string song;
    int songIndex = -1;
    int starts = 0;                 // counts starts and stops, to notice whether a handler of songEnded has caused one
    Ref<Voice> playing;
    Ref<Voice> leaving;            // the song before, until it has faded or rung out
    float songVolume = 1;
    float leavingVolume = 1;
    float overlap = 0;              // seconds before its end at which this song counts as ended
    bool hasEnded = true;           // songEnded is not to be raised any more for this song
    bool isPaused = false;
    Fade fade;
    Callback<void()> fadeDone;
};

} // namespace engine
