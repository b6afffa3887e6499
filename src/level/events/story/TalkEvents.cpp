/*
 * Runs the story events that speak to the player: dialogue lines, comic pages, character
 * introductions and scrolling texts. Dialogue and comics pass their data on and finish at once.
 * Introductions and scrolling texts last for the record's duration and keep a reference to what
 * they show. That reference is also their mark that something must be undone, and it is emptied by
 * whichever of FinishEvent and GiveBack comes first.
 */
#include "level/events/story/TalkEvents.h"

#include "audio/MixerSnapshotManager.h"
#include "core/types/GameConstants.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "story/cutscenes/ComicStripArea.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/ScreenCharacterIntroduction.h"
#include "story/dialogue/ScrollingText.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(Event_Dialogue, LevelEvent)
FIELDS(Event_ComicStrip, LevelEvent)
FIELDS(Event_CharacterIntroduction, LevelEvent)
FIELDS(Event_ScrollText, LevelEvent)

// ---- talk

const CharacterData* Event_Dialogue::FindSpeaker() const {
    // Takes the character named in the record, or the one who belongs to a random member of the
    // squad. Returns null if there is no such character, or neither a wingman nor a leader to
    // speak.
    Ref preloader = EventDataPreloader::Instance();
    if (!record->useRandomWingmanCharacter) return preloader->GetCharacterData(record->characterDataGUID);
    const WingmanManager& squad = *WingmanManager::Instance();
    const FormationTarget* anybody = squad.GetRandomTarget(nullptr);
    Ref<Wingman> wingman = anybody ? anybody->target.As<Wingman>() : nullptr;
    if (!wingman) wingman = squad.leader;           // the random target was a decoy, which has no voice
    return wingman ? preloader->GetCharacterData(GameConstants::WingmanNameToCharacterIdentity(wingman->wingmanName)) : nullptr;
}

void Event_Dialogue::Begin() {
    // Finishes first, so that none of the early returns below can hold up the level.
    OnEventFinished(0);
    const CharacterData* speaker = FindSpeaker();
    if (!speaker) return engine::LogError("NO CHARACTERDATA FOUND FOR DIALOGUE!");
    // Tested after the speaker, so a missing character is logged even while the story is being
    // skipped.
    if (record->textMakroString.empty() || SkipHandler::IsSkippingActive()) return;
    GameController::Instance()->hudManager->dialogueBox->EnqueueDialogue(*speaker, {
        .textMakro = record->textMakroString,
        .duration = record->eventDuration,
        .entryPosition = record->dialogueEntryPosition,
        .portraitExpression = record->portraitExpression,
        .portraitPos = record->portraitPosition,
        .isGeneralVocal = record->isGeneralText,
        .showSpeakerFx = record->showSpeakerFx,
        .playRadioSfx = record->playRadioSfx,
        .transmissionFail = record->transmissionFail,
        .crowTransmission = record->crowTransmission,
        .vocalDelay = record->dialogueVocalDelay,
    });
}

// ---- comics

void Event_ComicStrip::Begin() {
    OnEventFinished(0);
    Ref area = ComicStripArea::Instance();
    if (!area) return;
    // Hiding ends here: the record's panel, animation and light settings are not used.
    if (record->stripEventType == ComicStripEventType::HIDE) return area->HideComicStrip();

    const bool isNewPage = record->stripEventType == ComicStripEventType::INITIALIZE;
    if (isNewPage) {
        area->InitializeComicStripArea(record->stripPrefabPath, record->backgroundColor);
        area->ShowComicStrip();
        // Shows the first panel, index 0, with no time for the fade or the movement of the light.
        if (record->focusFirstImage) area->SetStripTarget(0, 0, 0, true, false);
    } else {
        area->SetStripTarget(record->stripIndex, record->fadeDuration, record->lightMovementDuration, true, record->hideOthers);
    }
    // The animation needs a panel to be in view. A new page that does not focus its first image
    // has none yet, so its trigger is ignored.
    if ((!isNewPage || record->focusFirstImage) && !record->stripAnimTrigger.empty()) area->TriggerComicStripClip(record->stripAnimTrigger);
    area->UpdateLightAlpha(record->lightAlpha);
}

// ---- introductions

static void MixFor(SnapshotType situation) {
    if (Ref mixer = MixerSnapshotManager::Instance()) mixer->ChangeMixerSnapshot(situation);
}

void Event_CharacterIntroduction::Begin() {
    const CharacterData* character = EventDataPreloader::Instance()->GetCharacterData(record->characterDataGUID);
    if (!character) {
        engine::LogError("Nobody is introduced: there is no character ", record->characterDataGUID);
        // `charScreen` is still null here, so FinishEvent and GiveBack leave the sound mix alone.
        return OnEventFinished(0);
    }
    charScreen = IngameScreenManager::Instance()->screenCharacter.As<ScreenCharacterIntroduction>();
    MixFor(SnapshotType::CHARACTER_INTRO);
    charScreen->SetupCharacterIntroduction(*character, *record);
    charScreen->Show();
    OnEventFinished(record->eventDuration);
}

// Brings back the usual sound mix. The character's banner hides by itself.
void Event_CharacterIntroduction::FinishEvent() {
    LevelEvent::FinishEvent();
    if (std::exchange(charScreen, nullptr)) MixFor(SnapshotType::GAMEPLAY);
}

// For an introduction that is cut short. Unlike FinishEvent it closes the banner, which would
// otherwise stay until its own time is up. After a regular end `charScreen` is null and nothing
// happens.
void Event_CharacterIntroduction::GiveBack() {
    if (!charScreen) return;
    std::exchange(charScreen, nullptr)->Close();
    MixFor(SnapshotType::GAMEPLAY);
}

// ---- scrolling texts

void Event_ScrollText::Begin() {
    Ref preloader = EventDataPreloader::Instance();
    const std::string& id = record->selectedScrollTextID;
    if (!preloader->globalData || !preloader->globalData->GetSpecificScrollText(id)) {
        engine::LogError("There is no scrolling text ", id);
        // Even without a text the event takes its full duration, so the timing of the level does
        // not change.
        return OnEventFinished(record->eventDuration);
    }
    // The preloader has made a scrolling text for each event. Takes any free one that shows this event's text.
    for (const Ref<ScrollingText>& text : preloader->scrollingTextObjects)
        if (text && text->object->name.Text() == id && !text->object->IsActiveSelf()) currentScrollText = text;
    // Null if all texts with this name are in use. The event then shows nothing, but still lasts
    // as long as planned.
    if (currentScrollText) {
        currentScrollText->object->SetActive(true);
        currentScrollText->SetupScrollingText(id, record->eventDuration, true, false, false);
    }
    OnEventFinished(record->eventDuration);
}

void Event_ScrollText::FinishEvent() {
    LevelEvent::FinishEvent();
    GiveBack();
}

// Switching the object off also makes it free again, since Begin takes texts that are not active.
// Emptying the reference keeps a later call from switching off a text that another event has taken
// in the meantime.
void Event_ScrollText::GiveBack() {
    if (currentScrollText) std::exchange(currentScrollText, nullptr)->object->SetActive(false);
}

} // namespace Vask
