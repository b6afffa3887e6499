/*
 * Carries out music, volume, vocal and vibration events by passing their records on to the
 * handlers concerned. Each event finishes at once, and those that need a music or sound handler
 * leave out that part if there is none. Only the playlist change goes on over several frames:
 * ChangePlaylistInstant stores the wanted playlist in nextPlayList, and UpdateMe starts it and
 * empties the field.
 */
#include "level/events/sound/SoundEvents.h"

#include "audio/SnippetsHandler.h"
#include "audio/SoundFxHandler.h"
#include "database/GlobalVibrationData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/sound/PlaylistController.h"
#include "input/vibration/VibrationManager.h"

namespace Vask {

FIELDS(Event_Snippets, LevelEvent)
FIELDS(Event_ChangePlaylist, LevelEvent)
FIELDS(Event_VolumeAdjust, LevelEvent)
FIELDS(Event_RandomVocals, LevelEvent)
FIELDS(Event_Vibration, LevelEvent)

void Event_Snippets::Begin() {
    // Reported before the handler is checked, so that the event finishes even in a level without
    // music.
    OnEventFinished(0);
    Ref music = SnippetsHandler::Instance();
    if (!music) return;
    // Set for every command, and before the switch, because each case leaves the method.
    music->playInOrder = record->playInOrder;
    const SnippetTypes pool = record->snippetType;
    switch (record->command) {
        case SnippetsCommands::INTRO: return music->SnippetsIntroTransition(pool);
        case SnippetsCommands::SWITCH_SMOOTH: return music->SnippetExchangeWithBeat(pool, false);
        case SnippetsCommands::SWITCH_TRANSITION: return music->SnippetsDelayedTransition(pool, true, record->snippetStartIndex);
        case SnippetsCommands::OUTRO: return music->TransitionToOutro(record->endAllRunningCoroutines);
        case SnippetsCommands::START_NO_INTRO: return music->PlayNewSnippets(pool);
        case SnippetsCommands::ONLY_INTRO:
            // Silences the running music first, so that the intro does not play on top of it.
            music->StopNow(false, false, false);
            return music->PlayIntroOnly();
        case SnippetsCommands::STING: return music->SnippetsStingTransition(pool);
        case SnippetsCommands::SWITCH_HARD_CUT: return music->SnippetsHardCut(pool);
        case SnippetsCommands::END: return music->TransitionToEnd(record->endAllRunningCoroutines);
    }
}

void Event_ChangePlaylist::Begin() {
    OnEventFinished(0);
    Ref music = SnippetsHandler::Instance();
    myController = music ? music->snippetPlaylistController : nullptr;
    const std::vector<std::string>& playlists = record->playlists;
    // A negative option turns into a huge size_t, so the comparison with the list's size rejects
    // it as well. With 3 playlists, 0 to 2 are valid and 3 is logged. The transition's index is
    // checked only if a transition is wanted, since it is not used otherwise.
    const auto next = std::size_t(record->selectedPlaylistOption), between = std::size_t(record->selectedTransitionOption);
    if (next >= playlists.size() || (record->withTransition && between >= playlists.size()))
        return engine::LogError("EventData_ChangePlaylist selects a playlist that is not in its list");
    // "NONE" is the word by which ChangePlaylistInstant recognizes that there is no transition.
    ChangePlaylistInstant(playlists[next], record->shuffleNext, record->withTransition ? playlists[between] : "NONE");
}

void Event_ChangePlaylist::ChangePlaylistInstant(std::string nextPlaylist, bool shuffleNextList, std::string_view withTransition) {
    if (!myController) return;
    shuffleNext = shuffleNextList;
    if (withTransition == "NONE") {
        myController->isShuffling = shuffleNext;
        // If the start fails, nextPlayList is left as it was, so UpdateMe does not try this
        // playlist again.
        if (!myController->Start(nextPlaylist)) return;
    } else {
        myController->CrossfadeTo(withTransition);
    }
    nextPlayList = std::move(nextPlaylist);
}

void Event_ChangePlaylist::UpdateMe() {
    LevelEvent::UpdateMe();
    // While the controller is stopped, nextPlayList is kept, so the start is put off to a later
    // frame and not lost.
    if (nextPlayList.empty() || !myController || myController->CurrentState() == engine::PlaylistController::State::Stopped) return;
    myController->isLooping = true;
    myController->isShuffling = shuffleNext;
    // Empties the field while reading it. Otherwise the playlist would start anew in every frame.
    myController->Start(std::exchange(nextPlayList, {}));
}

void Event_VolumeAdjust::Begin() {
    // Music and effects have their own switches, volumes and fading times, so a record can change
    // one and leave the other as it is.
    if (Ref music = SnippetsHandler::Instance(); music && record->adjustSnippetVolume)
        music->ChangeGeneralVolume(record->snippetVolume, record->snippetFadingTime, true);
    if (Ref sounds = SoundFxHandler::Instance(); sounds && record->adjustSfxVolume)
        sounds->ChangeGeneralVolume(record->sfxVolume, record->sfxFadingTime);
    OnEventFinished(0);
}

void Event_RandomVocals::Begin() {
    OnEventFinished(0);
    Ref sounds = SoundFxHandler::Instance();
    if (!sounds) return;
    sounds->SetTriggeredVocalsAllowed(record->randomVocalsEnabled);
    // When the vocals are turned off, the old pauses stay in place, and the record's pauses are
    // ignored.
    if (!record->randomVocalsEnabled) return;
    sounds->randomVocalsPauseMin = record->randomVocalPauseMin;
    sounds->randomVocalsPauseMax = record->randomVocalPauseMax;
}

void Event_Vibration::Begin() {
    OnEventFinished(0);
    const VibrationCurve* curve = VibrationManager::Curves().levelSpecific.Find(record->curve);
    // Controller values other than ALL count from 1, slots from 0, so value 2 means slot 1.
    const PadSlots pads = record->controller == ControllerIndex::ALL ? VibrationManager::ALL_PLAYERS : PadSlots{int(record->controller) - 1};
    // If no curve has the record's name, a default VibrationCurve takes its place, since the
    // pointer is null then.
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, curve ? *curve : VibrationCurve(), pads);
}

} // namespace Vask
