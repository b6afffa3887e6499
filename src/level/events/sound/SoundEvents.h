#pragma once

#include "database/events/EventData_Sound.h"
#include "level/timeline/LevelEvent.h"

namespace engine {
class PlaylistController;
}

namespace Vask {

// The timeline does not wait for any of these events.

/// Changes the level's music to another of its pools of clips, or ends the music. The record's command says how soon, and with
/// which transition.
class Event_Snippets : public LevelEventOf<EventData_Snippets> {
    void Begin() override;
};

/// Plays a playlist, such as that of the credits.
class Event_ChangePlaylist : public LevelEventOf<EventData_ChangePlaylist> {
public:
    /// Starts `nextPlaylist` if `withTransition` is "NONE", otherwise begins a crossfade to the playlist `withTransition`. Either
    /// way, UpdateMe starts `nextPlaylist` anew in the next frame, and lets it repeat. This cuts the crossfade off at once.
    void ChangePlaylistInstant(std::string nextPlaylist, bool shuffleNextList, std::string_view withTransition);
    void UpdateMe() override;

private:
    void Begin() override;

    Ref<engine::PlaylistController> myController;
    std::string nextPlayList;           // the playlist that UpdateMe starts; then empty
    bool shuffleNext = true;
};

/// Fades the music, all sound effects, or both to another volume.
class Event_VolumeAdjust : public LevelEventOf<EventData_VolumeAdjust> {
    void Begin() override;
};

/// Lets the wingmen shout now and then, or keeps them quiet.
class Event_RandomVocals : public LevelEventOf<EventData_RandomVocals> {
    void Begin() override;
};

class Event_Vibration : public LevelEventOf<EventData_Vibration, true> {
    void Begin() override;
};

} // namespace Vask
