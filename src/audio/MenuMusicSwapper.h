#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/sound/SoundBank.h"

#include <optional>

namespace Vask {

/// Switches the playlists of the menu, the loading screen and storybooks to the music of a side. At first, they have the allies'.
class MenuMusicSwapper : public Component {
public:
    struct MenuClipInformation {
        std::string Name;                                   // name of the playlist
        int playlistIndex = 0;                              // index of the song in the playlist
        Ref<engine::AudioClip> clip;                        // the song's clip for the axis
        std::string clipName;
        Ref<engine::AudioClip> originalClipAlternative;     // another clip for the allies; may be null
        std::string originalClipAlternativeName;
        std::optional<engine::Song> original;               // the song before the first change
    };

    std::vector<MenuClipInformation> menuClips;

    /// Switches the songs to the music of the allies, if `original`, or to that of the axis. With `allowAlternative`, the allies
    /// get their alternative clips. A song that is playing changes at its next start.
    void SwitchClips(bool original, bool allowAlternative);

    /// The playlists outlive this component, so they get the original music back.
    void OnTeardown() override { SwitchClips(true, false); }
};

} // namespace Vask
