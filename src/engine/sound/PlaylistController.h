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

/// Plays the songs of one playlist after the other. Found by the name of its object.
class PlaylistController : public Component {
public:
    enum class State : std::uint8_t { Stopped, Playing, Paused, Crossfading };

    Ref<MixerGroup> output;
    float volume = 1;
    bool isLooping = true;          // begins again after the last song
    bool isShuffling = false;

    /// With the name of a song that has ended, before the next one starts.
    Event<const std::string&> songEnded;

    /// From its first song, or any if it shuffles. False when there is no such playlist.
    bool Start(std::string_view playlist);
    /// The same, over the end of what plays now.
    bool CrossfadeTo(std::string_view playlist, float seconds = 1);
    /// A song of the current playlist by name.
    bool PlaySong(std::string_view song);
    void Stop();
    void Pause();
    void Unpause();
    /// What was asked for before is called off, `done` included.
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
    int starts = 0;                 // tells whether a listener has started or stopped something
    Ref<Voice> playing;
    Ref<Voice> leaving;            // the song before, while it fades
    float songVolume = 1;
    float leavingVolume = 1;
    float overlap = 0;              // seconds before its end at which this song counts as ended
    bool hasEnded = true;           // its end has been told
    bool isPaused = false;
    Fade fade;
    Callback<void()> fadeDone;
};

} // namespace engine
