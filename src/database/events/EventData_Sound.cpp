/*
 * Names the members of the sound, music and vibration records for the field lists. Every record
 * here derives from EventData, so each list holds only what the record adds to it. The header
 * merely declares SoundFxLabel; its labels come in with the include here.
 */
#include "database/events/EventData_Sound.h"

#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EventData_PlaySoundFX, EventData, soundLabel, soundSource, focusObjectNamesList, focusSkyObjectNamesList,
       focusObjectName, focusObjectID, adjustVolume, relativeFadingEndVolume, fadingTime, wingmanName, cutsceneAssetID,
       actorID, cutsceneObjectIdentity, skyObjectAssetID, skyObjectPrefabIdentity, skyObjectName, useBgSfx, bgSfxLabel,
       alwaysHearable, soundOffset, stopMusic)
FIELDS(EventData_ChangePlaylist, EventData, selectedPlaylistOption, selectedTransitionOption, playlists, withTransition,
       shuffleNext)
FIELDS(EventData_Snippets, EventData, command, snippetType, playInOrder, snippetStartIndex, endAllRunningCoroutines)
FIELDS(EventData_VolumeAdjust, EventData, adjustSnippetVolume, snippetVolume, snippetFadingTime, adjustSfxVolume,
       sfxVolume, sfxFadingTime)
FIELDS(EventData_RandomVocals, EventData, randomVocalsEnabled, randomVocalPauseMin, randomVocalPauseMax)
FIELDS(EventData_Vibration, EventData, controller, curve)

} // namespace Vask
