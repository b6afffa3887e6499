#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/sound/SoundBank.h"

#include <optional>

namespace Vask {

/// Gives the playlists of menu, loading screen and storybooks the music of a side. Their own songs are the allies' music.
class MenuMusicSwapper : public Component {
public:
    struct MenuClipInformation {
        std::string Name;                                   // of the playlist
        int playlistIndex = 0;                              // of the song in it
        Ref<engine::AudioClip> clip;                        // of the axis
        std::string clipName;
        Ref<engine::AudioClip> originalClipAlternative;     // another one for the allies, if there is one
        std::string originalClipAlternativeName;
        std::optional<engine::Song> original;               // as it was before the first change
    };

    std::vector<MenuClipInformation> menuClips;

    /// Gives all songs the original music (that of the allies) or that of the axis. A song that is playing is not changed until its
    /// next start.
    void SwitchClips(bool original, bool allowAlternative);

    /// The playlists outlive this component, so they get the original music back.
    void OnTeardown() override { SwitchClips(true, false); }
};

} // namespace Vask
