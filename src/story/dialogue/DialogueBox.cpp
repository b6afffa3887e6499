/*
 * Plays queued lines one after another in a box that slides in, stays while more lines wait, and
 * slides out. EnqueueDialogue fills the queue and wakes the box if it is idle; from then on Tick
 * drives the states. The front of the queue is the line on screen, and it stays there until the
 * next one replaces it or the box has left. The voice runs beside this in the routine Speak, with
 * waits of its own. Initialize has to come first, because later placing is computed from the
 * layout that it records.
 */
#include "story/dialogue/DialogueBox.h"

#include "audio/SoundFxHandler.h"
#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "core/constants/UI.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/content/Template.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/DialoguePortraitObject.h"
#include "story/text/TextAdjustmentManager.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

FIELDS(DialogueBox, Component, dialogueBoxRect, portraitObjectRect, characterImage, characterImageBG, dialogueBoxBackground,
       portraitObjectHolder, textField, portraitHolder, transmissionIssuesHolder, dialogueBoxDefaultColor, dialogueBoxCrowColor,
       speakerFxObject)

namespace {

// One slide, in or out, takes this long. It is also the shortest time for which a line can be set
// to stay.
constexpr float dialogueTransitionTime = 0.5f;      // seconds
constexpr float parkingDistance = GameConstants::UI::OFFSCREEN_OFFSET;
constexpr std::string_view crowsCharacterID = "8f847f76-4f41-4643-8008-9f8d1369e96b";

bool HasSkipStarted() {
    Ref skip = SkipHandler::Instance();
    return skip && skip->m_SkippingStarted;
}

// Stricter than HasSkipStarted: the bars must cover the picture, too, so a line is not cut off
// while the player can still see it.
bool IsSkippedUnseen() {
    Ref bars = CinematicBarsController::OfLevel();
    return HasSkipStarted() && bars && bars->CurrentlyFullyCovering();
}

bool IsLevelOver() {
    const GameState state = GlobalController::Instance()->InternalCurrentGameState;
    return state == GameState::GAME_OVER || state == GameState::INBETWEEN_LEVEL || state == GameState::GAME_OVER_SCREEN;
}

/// Returns the wingman in whose cockpit this character sits, or null for characters who do not fly with the squad. The ferret
/// Stinkzahn sits in Lisbet's cockpit.
Wingman* CockpitOf(CharacterIdentity who) {
    // Has to come before the range check, which is meant for the wingmen's own identities.
    if (who == CharacterIdentity::STINKZAHN) who = CharacterIdentity::AXIS_LISBET_MORROW;
    Ref squad = WingmanManager::Instance();
    // The comparison and the cast work only while the squad comes first in CharacterIdentity, up
    // to AXIS_CEDRIC_WENDEL, with the same numbers as in WINGMAN_NAME.
    return squad && who <= CharacterIdentity::AXIS_CEDRIC_WENDEL ? squad->GetWingman(WINGMAN_NAME(who), true) : nullptr;
}

Boss* BossOf(CharacterIdentity who) {
    using enum CharacterIdentity;
    // Boss identities are one unbroken range, from which Haldane is taken out. For the others the
    // first active boss is returned, whichever it is; the identity only picks the point on it
    // later, in SetupSpeakerFX.
    if (who < BOSS_AXIS_PROFESSOR || who > BOSS_ALLIES_SATELLITE || who == BOSS_AXIS_HALDANE) return nullptr;
    const auto& bosses = GameController::Instance()->activeBattleParticipants->activeBosses;
    return bosses.empty() ? nullptr : bosses.front().Get();
}

/// Whether this is Cedric while his hindrance is active: then his other self, Gerold, speaks in his place.
bool IsGerold(CharacterIdentity who) {
    const Wingman* cedric = who == CharacterIdentity::AXIS_CEDRIC_WENDEL ? CockpitOf(who) : nullptr;
    return cedric && cedric->hindrance && cedric->hindrance->GetIsActive();
}

/// 1 to the right, -1 to the left.
float SideOf(PortraitPosition position) { return position == PortraitPosition::RIGHT ? 1.0f : -1.0f; }

} // namespace

void DialogueBox::DialogueTextPoolObject::Write() const {
    std::string words = textParameter.empty() ? Language::Get(makroID)
                                              : Language::GetStringWithParams(makroID, {{textParameter, EventDataPreloader::GetLanguageString()}});
    TextAdjustmentManager::Write(*dialogueTextField, std::move(words), true);
}

// Records what the template says before anything moves. Later code computes from these values and
// not from the current ones, so laying out the box many times does not add up.
void DialogueBox::Initialize() {
    initialRectPos = dialogueBoxRect->AnchoredPosition();
    dialogueRectMinSize = dialogueBoxRect->SizeDelta();
    portraitOffset = portraitObjectRect->AnchoredPosition();
    textSlot = &textField->Rectangle();
    // Only the words go. The rectangle stays the model for the pooled texts, and textSlot still
    // points to it after SetupText has turned textField to another text.
    textField->text.clear();
    Park();
}

void DialogueBox::FitInto(float width) {
    // With a least width of 900, a room of 700 leaves 200 missing, and a room of 1000 leaves 0:
    // the box is never widened.
    const float missing = std::max(dialogueRectMinSize.x - width, 0.0f);
    // The new value is stored even while the box is idle, and the next line picks it up. A line on
    // screen is laid out again only if the value has changed.
    if (std::exchange(missingWidth, missing) == missing || !dialogueIsActive) return;
    SetupPortrait();
    SetupText();
}

// ---- the queue

void DialogueBox::EnqueueDialogue(const CharacterData& speaker, DialogueElement line) {
    const CharacterData* heard = &speaker;
    if (line.crowTransmission) {
        line.portraitExpression = PortraitExpression::ANIMATED;
        // Voice and colour then come from the crows, but the face is still the speaker's. Without
        // data for the crows, the speaker is heard as usual.
        if (const CharacterData* crows = EventDataPreloader::Instance()->GetCharacterData(crowsCharacterID)) heard = crows;
    }
    // With frames of 0.02 seconds, a line of 3 seconds gets 3.02, and one of 0.2 is raised to 0.5.
    line.duration = std::max(line.duration + VaskTime::gameUITimeInfo.deltaTime, dialogueTransitionTime);
    // Null for a speaker without a template of faces; SetupPortrait then falls back to the still
    // portrait.
    auto* faces = speaker.portraitDialogueObject ? speaker.portraitDialogueObject->Root()->Get<DialoguePortraitObject>() : nullptr;
    dialogueElements.push_back({std::move(line), speaker.portraitImageDialogue, faces, heard->characterIdentity, heard->characterPortraitBoxColor});
    // While the box is active the line just waits; EndLine or the end of the slide gets to it.
    if (!dialogueIsActive) ShowNextDialogue(false, true);
}

void DialogueBox::InterruptDialogue() {
    if (!dialogueIsActive) return;
    Park();
    // Park leaves sounds alone, so the voice has to be stopped separately.
    Silence();
}

void DialogueBox::Tick() {
    if (!dialogueIsActive) return;
    if (IsLevelOver()) return InterruptDialogue();
    // Unlike the case above, this only clears the box and the queue; a voice that is playing is
    // not stopped here.
    if (!GameController::Instance()->levelExecutionManager->GetExecutionIsActive()) return Park();

    switch (dialogueTransitionState) {
        case State::MovingIn:
            if (MoveDialogueBox()) Enter(State::Shown);
            break;
        case State::Shown:
            if (IsSkippedUnseen() || dialogueTimer > Line().duration) EndLine();
            break;
        case State::MovingOut:
            if (!MoveDialogueBox()) break;
            // The line was kept until now because the queue's front has to exist during the slide.
            // Another may have been queued meanwhile; it then slides in at once, without the click
            // that opens a conversation.
            dialogueElements.pop_front();
            if (dialogueElements.empty()) Park();
            else ShowNextDialogue(false, false);
            break;
    }
    // The line waits, as the timeline does, while a card in the middle of the screen tells what a crate has given.
    if (!DisplayQualityCrateOrganizer::IsCardShown()) dialogueTimer += VaskTime::gameUITimeInfo.deltaTime;
}

void DialogueBox::Enter(State state) {
    dialogueTransitionState = state;
    // Slides and reading time share this one timer, so each state has to begin at 0.
    dialogueTimer = 0;
}

// With `instant` the box is already in place and only its content changes. `first` allows the
// radio click before the voice.
void DialogueBox::ShowNextDialogue(bool instant, bool first) {
    dialogueIsActive = true;
    Enter(instant ? State::Shown : State::MovingIn);
    SetupPortrait();
    SetupText();
    // A line that follows directly keeps the box where it is, so its own entryPosition has no
    // effect.
    if (!instant) SetupPos(true);
    HideSpeakerFX();
    if (Line().showSpeakerFx) SetupSpeakerFX(Line().speakerIdentity);
    // Speak gets its own copy of the line, because it may still be waiting when the queue has
    // dropped this entry.
    Start(Speak(Line(), first && Line().playRadioSfx));
    dialogueBoxBackground->color = Line().crowTransmission ? dialogueBoxCrowColor : dialogueBoxDefaultColor;
}

void DialogueBox::EndLine() {
    // Drops all other lines, too. To end one in each frame would be too slow, because a skip may be over in two frames.
    if (IsSkippedUnseen()) dialogueElements.erase(dialogueElements.begin() + 1, dialogueElements.end());
    if (dialogueElements.size() > 1) {
        dialogueElements.pop_front();
        return ShowNextDialogue(true, true);
    }
    // The line stays in the queue while the box leaves; Tick removes it on arrival.
    Enter(State::MovingOut);
    SetupPos(false);
    HideSpeakerFX();
    if (Line().playRadioSfx) Sounds::PlayInterface(SoundFxLabel::RadioEnd);
}

// ---- the box

void DialogueBox::Park() {
    dialogueBoxRect->SetAnchors(engine::Anchors::LowerCenter);
    dialogueBoxRect->SetAnchoredPosition({initialRectPos.x, -dialogueRectMinSize.y - parkingDistance});
    // From here Line() has nothing to refer to. The check of dialogueIsActive keeps Tick, FitInto
    // and ShowInCurrentLanguage from asking for it.
    dialogueElements.clear();
    dialogueIsActive = false;
    HideSpeakerFX();
}

void DialogueBox::SetupPos(bool moveIn) {
    // The way out is the way in, reversed, so the box leaves by the edge where it came in,
    // whatever later lines say.
    if (!moveIn) return std::swap(movingStartPos, movingEndPos);
    const bool isTop = Line().entryPosition == DialogueBoxDirection::TOP;
    // At the top the same distances count downwards. With a resting place of (0, 40) and a height
    // of 200, the box rises from below -200 to 40 at the bottom, or comes down from above 200 to
    // -40 at the top.
    const Vec2 edge{0.5f, isTop ? 1.0f : 0.0f}, inwards{1, isTop ? -1.0f : 1.0f};
    dialogueBoxRect->SetAnchorMin(edge);
    dialogueBoxRect->SetAnchorMax(edge);
    dialogueBoxRect->SetPivot(edge);
    movingStartPos = Vec2(initialRectPos.x, -dialogueRectMinSize.y - parkingDistance) * inwards;
    movingEndPos = initialRectPos * inwards;
    dialogueBoxRect->SetAnchoredPosition(movingStartPos);
}

/// Returns true when the box has arrived.
bool DialogueBox::MoveDialogueBox() {
    // After 0.25 of the 0.5 seconds the box is halfway. Once a skip has started, it jumps to the
    // end. The upper limit is exactly 1, so the comparison below can be exact.
    const float part = HasSkipStarted() ? 1 : std::min(dialogueTimer / dialogueTransitionTime, 1.0f);
    dialogueBoxRect->SetAnchoredPosition(engine::Lerp(movingStartPos, movingEndPos, part));
    return part == 1;
}

void DialogueBox::SetupPortrait() {
    const QueuedLine& line = Line();
    transmissionIssuesHolder->SetActive(line.transmissionFail);
    portraitHolder->SetActive(!line.transmissionFail);
    characterImageBG->color = line.portraitBgColor;

    // DEFAULT shows the still portrait even if the speaker has a template of faces.
    const bool isStill = !line.portraitObject || line.portraitExpression == PortraitExpression::DEFAULT;
    characterImage->sprite = isStill ? line.portrait : nullptr;
    characterImage->SetEnabled(isStill);
    portraitObjectHolder->object->SetActive(!isStill);
    if (!isStill) {
        // The speaker's faces have to be copied before SetExpression, which looks the expression
        // up in this list.
        portraitObjectHolder->defaultPortraitSprite = line.portraitObject->defaultPortraitSprite;
        portraitObjectHolder->faceExpressions = line.portraitObject->faceExpressions;
        portraitObjectHolder->SetExpression(line.isGeneralVocal && IsGerold(line.speakerIdentity) ? PortraitExpression::ANGRY : line.portraitExpression);
    }

    // Portraits look towards their text.
    const float side = SideOf(line.portraitPos);
    const Vec3 scale = portraitObjectRect->object->LocalScale();
    // The box is centred, so it loses half of the missing width on each side: with 200 missing,
    // the portrait moves 100 inwards. Here and in the scale, the absolute value undoes the sign
    // left by an earlier line on the other side.
    portraitObjectRect->SetAnchoredPosition({side * (std::abs(portraitOffset.x) - missingWidth / 2), portraitOffset.y});
    portraitObjectRect->object->SetLocalScale({-side * std::abs(scale.x), scale.y, scale.z});
}

void DialogueBox::SetupText() {
    constexpr float margin = 100, moreMargin = 35;
    const DialogueTextPoolObject* found = nullptr;
    for (const DialogueTextPoolObject& text : EventDataPreloader::Instance()->dialogueObjects) {
        // Hides the previous line's text as well, since it comes from the same pool.
        text.dialogueRect->object->SetActive(false);
        if (text.makroID == Line().textMakro) found = &text;
    }
    const Vec2 least = dialogueRectMinSize - Vec2(missingWidth, 0);
    // Back to the least size first, or a short line would keep the height of a long one before it.
    dialogueBoxRect->SetSizeDelta(least);
    if (!found) return;

    engine::RectTransform& rect = *found->dialogueRect;
    // The pooled text becomes a sibling of the slot, and then takes over its scale, anchors and
    // pivot, so it lies where the template wants it.
    rect.object->SetParent(textSlot->object->Parent(), engine::KeepLocal);
    rect.object->SetActive(true);
    found->Write();
    rect.object->SetLocalScale(textSlot->object->LocalScale());
    rect.SetAnchorMin(textSlot->AnchorMin());
    rect.SetAnchorMax(textSlot->AnchorMax());
    rect.SetPivot(textSlot->Pivot());
    // The text goes to the side opposite the portrait.
    rect.SetAnchoredPosition({-SideOf(Line().portraitPos) * std::abs(textSlot->AnchoredPosition().x), textSlot->AnchoredPosition().y});
    // Has to be set before the height is measured below, because a narrower text breaks into more
    // lines.
    rect.SetWidth(textSlot->Width() - missingWidth);
    if (found->canvasGroup) found->canvasGroup->alpha = 1;
    textField = found->dialogueTextField;

    // A text 150 high at scale 1 needs 250. If the box is at least that high it keeps its size;
    // otherwise it grows to 285.
    const float needed = textField->PreferredHeight() * rect.object->LocalScale().y + margin;
    if (needed > least.y) dialogueBoxRect->SetSizeDelta({least.x, needed + moreMargin});
}

void DialogueBox::ShowInCurrentLanguage() {
    // Only the line on screen is written again. Those that wait are written when their turn comes.
    if (dialogueIsActive) SetupText();
}

// ---- the speaker

void DialogueBox::SetupSpeakerFX(CharacterIdentity characterIdentity) {
    const Wingman* wingman = CockpitOf(characterIdentity);
    const Boss* boss = BossOf(characterIdentity);
    SceneObject* speaker = wingman ? wingman->transform() : boss ? boss->SpeakerPoint(characterIdentity) : nullptr;
    // Nothing is marked then, as ShowNextDialogue has already hidden the effect.
    if (!speaker || !speakerFxObject) return;
    // The effect may have been destroyed together with the previous speaker, on whom it hung.
    if (!speakerFx) speakerFx = engine::Instantiate(speakerFxObject->Root(), speaker);
    speakerFx->SetParent(speaker, engine::KeepLocal);
    speakerFx->ResetLocalPose();
    // On the upper rim of a wingman, or 2 units below the boss's speaker point.
    speakerFx->SetLocalPosition({0, wingman ? wingman->radius() : -2, 0});
    speakerFx->SetActive(true);
}

void DialogueBox::HideSpeakerFX() {
    if (!speakerFx) return;
    speakerFx->SetActive(false);
    // Takes the effect off the speaker, so that it is not destroyed along with him while hidden.
    speakerFx->SetParent(GameController::Instance()->object, engine::KeepLocal);
}

Routine DialogueBox::Speak(QueuedLine line, bool withClick) {
    // Checked only here, at the start. A skip that begins during the waits below does not end the
    // routine.
    if (SkipHandler::IsSkippingActive()) co_return;
    if (line.vocalDelay > 0) {
        engine::LogInfo("Play Vocal with Delay!");
        co_await WaitOn(VaskTime::gameUITimeInfo, line.vocalDelay);
        engine::LogInfo("Now play Vocal!");
    }
    if (withClick) Sounds::PlayInterface(SoundFxLabel::Radio);
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, VibrationManager::Curves().eventData.dialogRadioA, VibrationManager::ALL_PLAYERS);
    if (withClick) co_await WaitOn(VaskTime::gameUITimeInfo, 0.2f);        // the voice begins after the click
    // Kept so that Silence can stop the voice later.
    if (Ref sounds = SoundFxHandler::Instance()) vocalSound = sounds->PlayVocal(line.textMakro, line.isGeneralVocal, line.speakerIdentity);
}

void DialogueBox::Silence() {
    // Stopping the sound alone would not be enough: a Speak that is still waiting would start its
    // voice afterwards.
    StopAll();
    std::exchange(vocalSound, {}).Stop();
}

} // namespace Vask
