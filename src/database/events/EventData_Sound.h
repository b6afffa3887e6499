/*
 * Carries the settings for sound effects, playlists, snippets, volume changes, random vocals and
 * pad vibration. The records hold values and no logic, so nothing here checks that members fit
 * together; that is up to whoever fills or reads them.
 */
#pragma once

#include "core/types/AudioTypes.h"
#include "core/types/CoreTypes.h"
#include "core/types/LevelTypes.h"
#include "database/events/EventData.h"

#include <string>
#include <vector>

namespace Vask {

enum class SoundFxLabel : std::int32_t;

// Events for sounds, music and vibration.

class CutsceneData;

struct EventData_PlaySoundFX : EventData {
    SoundFxLabel soundLabel{};
    FocusObjectType soundSource = FocusObjectType::PLAYER;
    std::string focusObjectNamesList;
    std::string focusSkyObjectNamesList;
    std::string focusObjectName;
    int focusObjectID = 0;
    bool adjustVolume = false;
    float relativeFadingEndVolume = 1;
    float fadingTime = 0;
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
    int cutsceneAssetID = 0;
    // Starts at 1 here but at 0 in EventData_CamFocus, so an unset actor differs between the two
    // records.
    int actorID = 1;
    Guid<CutsceneData> cutsceneObjectIdentity;
    int skyObjectAssetID = 0;
    std::string skyObjectPrefabIdentity;
    std::string skyObjectName;
    bool useBgSfx = false;
    SoundFxLabel bgSfxLabel{};
    bool alwaysHearable = false;
    float soundOffset = 0;
    bool stopMusic = false;
};

struct EventData_ChangePlaylist : EventData {
    int selectedPlaylistOption = 0;
    int selectedTransitionOption = 0;
    std::vector<std::string> playlists;
    bool withTransition = false;
    bool shuffleNext = false;
};

struct EventData_Snippets : EventData {
    SnippetsCommands command = SnippetsCommands::SWITCH_TRANSITION;
    SnippetTypes snippetType = SnippetTypes::GAMEPLAY;
    bool playInOrder = false;
    // -1 lies outside any list, so code that uses this as an index has to catch it first.
    int snippetStartIndex = -1;
    bool endAllRunningCoroutines = false;
};

struct EventData_VolumeAdjust : EventData {
    // Snippets and effects each have a switch, a volume and a fading time. The volumes start at 0:
    // turning on adjustSfxVolume without setting sfxVolume gives a volume of 0, not the present
    // one.
    bool adjustSnippetVolume = false;
    float snippetVolume = 0;
    float snippetFadingTime = 0;
    bool adjustSfxVolume = false;
    float sfxVolume = 0;
    float sfxFadingTime = 0;
};

struct EventData_RandomVocals : EventData {
    bool randomVocalsEnabled = false;
    float randomVocalPauseMin = 3;
    float randomVocalPauseMax = 6;
};

struct EventData_Vibration : EventData {
    ControllerIndex controller = ControllerIndex::ALL;
    // Held as text, not as a VibrationCurve, and empty until set.
    std::string curve;
};

} // namespace Vask
