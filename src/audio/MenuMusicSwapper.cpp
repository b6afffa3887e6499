/*
 * Exchanges single songs inside the sound engine's shared playlists, keeping a copy of each song
 * from before its first change.
 */
#include "audio/MenuMusicSwapper.h"

#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"

namespace Vask {

using MenuClipInformation = MenuMusicSwapper::MenuClipInformation;
FIELDS(MenuClipInformation, void, Name, playlistIndex, clip, clipName, originalClipAlternative, originalClipAlternativeName)
FIELDS(MenuMusicSwapper, Component, menuClips)

void MenuMusicSwapper::SwitchClips(bool original, bool allowAlternative) {
    for (MenuClipInformation& entry : menuClips) {
        engine::Playlist* playlist = engine::Sound::FindPlaylist(entry.Name);
        // A negative index becomes a huge number in the cast, so this check skips it as well.
        if (!playlist || std::size_t(entry.playlistIndex) >= playlist->songs.size()) continue;
        engine::Song& song = playlist->songs[std::size_t(entry.playlistIndex)];
        if (!entry.original) entry.original = song;
        // Starting from the saved song each time keeps one side's clip from lingering when the
        // other side has no alternative.
        song = *entry.original;
        if (!original) {
            song.clip = entry.clip;
            song.name = entry.clipName;
        } else if (allowAlternative && entry.originalClipAlternative) {
            song.clip = entry.originalClipAlternative;
            song.name = entry.originalClipAlternativeName;
        }
    }
}

} // namespace Vask
