#pragma once

#include "database/events/EventData_Sound.h"
#include "level/timeline/LevelEvent.h"

namespace engine {
class PlaylistController;
}

namespace Vask {

// The timeline does not wait for any of these events.

/// Tells the SnippetsHandler which music the level plays next, or how the music ends.
class Event_Snippets : public LevelEventOf<EventData_Snippets> {
    void Begin() override;
};

/// Plays a playlist, such as that of the credits.
class Event_ChangePlaylist : public LevelEventOf<EventData_ChangePlaylist> {
public:
    /// Starts `nextPlaylist`: at once if `withTransition` is "NONE". Otherwise begins to crossfade to the playlist
    /// `withTransition`, and the next UpdateMe starts `nextPlaylist`.
    void ChangePlaylistInstant(std::string nextPlaylist, bool shuffleNextList, std::string_view withTransition);
    void UpdateMe() override;

private:
    void Begin() override;

    Ref<engine::PlaylistController> myController;
    std::string nextPlayList;           // the playlist that UpdateMe starts; then empty
    bool shuffleNext = true;
};

/// Fades the music or all sound effects to another volume.
class Event_VolumeAdjust : public LevelEventOf<EventData_VolumeAdjust> {
    void Begin() override;
};

/// Lets the wingmen shout, or keeps them quiet.
class Event_RandomVocals : public LevelEventOf<EventData_RandomVocals> {
    void Begin() override;
};

class Event_Vibration : public LevelEventOf<EventData_Vibration, true> {
    void Begin() override;
};

} // namespace Vask
