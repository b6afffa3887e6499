/*
 * Runs two independent queues that explain new things to the player: groups of labels, and boxes
 * that pause the game. Enqueuing drops what the profile already knows, what is already queued and
 * what has no settings, and starts a routine only if its queue was empty. That routine works until
 * the queue is empty again, and the front entry stays queued while it is shown, so an empty queue
 * means that no routine is running. FlightLessons shares ShowLabel and the profile's list of
 * labels, and each side waits while the other shows something.
 */
#include "hud/labels/GameplayInfoHandler.h"

#include "core/time/Waits.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_Tutorial.h"
#include "hud/HUDManager.h"
#include "hud/labels/FlightLessons.h"
#include "hud/labels/LineDisplayLabel.h"
#include "level/timeline/EventDataPreloader.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/text/Language.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"
#include "world/screen/ScreenEffects.h"

#include <algorithm>

namespace Vask {

FIELDS(InfoDisplaySettings, void, infoLabelType, infoLabelMakroString, infoLabelColor, infoLabelOutlineColor, infoLabelOffset, infoLabelDuration)
FIELDS(TutorialBoxSettings, void, tutorialType, headerLabelText, coreLabelText, sprite, axisSprite)
FIELDS(GameplayInfoHandler, UpdateBaseMono, infoDisplaySettings, tutorialSettings)

static SaveProfile& TaughtProfile() { return *CurrentProfile(); }

template<class Type>
static bool IsToBeTaught(Type type, const std::vector<Type>& known) {
    return UserProfile::Instance()->showTutorials && std::ranges::count(known, type) == 0 && GameplayInfoHandler::CheckForAllowedLevel();
}

bool GameplayInfoHandler::IsToBeLearnt(GameplayInfoLabelType infoType) {
    return UserProfile::Instance()->showTutorials && std::ranges::count(TaughtProfile().shownGameplayInfoLabels, infoType) == 0;
}

void GameplayInfoHandler::RememberAsShown(GameplayInfoLabelType infoType) { TaughtProfile().shownGameplayInfoLabels.push_back(infoType); }

bool GameplayInfoHandler::CheckForAllowedLevel() {
    Ref game = GameController::Instance();
    if (!game) return false;            // the level is being left
    Ref records = EventDataPreloader::Instance();
    Ref level = game->currentLevelData;
    // Missing data counts as permission: without a campaign or a level, tutorials are allowed, and
    // only the prologue's ID or a missing GameController forbids them.
    const CampaignData* campaign = records && records->globalData ? records->globalData->GetCampaignData(CurrentCampaign()) : nullptr;
    return !campaign || !level || level->DBItemID != campaign->prologueLevelID;
}

// The first entry of a type wins. The result points into the vector, and the queue keeps such
// pointers and compares them, so the vector must not change while labels are waiting.
const InfoDisplaySettings* GameplayInfoHandler::GetInfoSettings(GameplayInfoLabelType infoType) const {
    const auto found = std::ranges::find(infoDisplaySettings, infoType, &InfoDisplaySettings::infoLabelType);
    return found == infoDisplaySettings.end() ? nullptr : &*found;
}

const TutorialBoxSettings* GameplayInfoHandler::GetTutorialSettings(TutorialType tutorialType) const {
    const auto found = std::ranges::find(tutorialSettings, tutorialType, &TutorialBoxSettings::tutorialType);
    return found == tutorialSettings.end() ? nullptr : &*found;
}

// ---- labels

bool GameplayInfoHandler::InfoLabelElement::HasLostAnchor() const {
    // A null anchor can mean that none was given, or that it has gone since. usesAnchor tells the
    // two apart, so that a label without an anchor is never taken for one that has lost it.
    if (!usesAnchor) return false;
    if (!infoAnchorTransform || !infoAnchorTransform->IsActive()) return true;
    if (Ref hud = GameController::Instance()->hudManager; hud && hud->HasLeft(*infoAnchorTransform)) return true;
    const auto* aircraft = infoAnchorTransform->Get<Aircraft>();
    const auto* unit = infoAnchorTransform->Get<IHasHealthHandler>();       // ground units and weak spots stay active as wrecks
    return (aircraft && aircraft->alreadyDeadOrGone) || (unit && unit->healthHandler && unit->healthHandler->IsDead());
}

void GameplayInfoHandler::EnqueueInfoLabel(GameplayInfoLabelType infoType, SceneObject* infoAnchor, CanvasType fxCanvas,
                                           LineDrawDirection lineDirection, int groupIndex) {
    if (!IsToBeTaught(infoType, TaughtProfile().shownGameplayInfoLabels)) return;
    const InfoDisplaySettings* settings = GetInfoSettings(infoType);
    if (!settings) return engine::LogWarning("There is no info label for ", infoType);
    // Comparing pointers is enough, because GetInfoSettings returns the same entry for the same
    // type each time. This also covers the group that is on the screen now.
    for (const InfoLabelGroup& group : infoQueue)
        if (std::ranges::count(group, settings, &InfoLabelElement::settings) > 0) return;

    // Has to be read before the group is added, or the queue would never look idle and no routine
    // would start.
    const bool wasIdle = infoQueue.empty();
    InfoLabelGroup& group = groupIndex >= 0 && groupIndex < int(infoQueue.size()) ? infoQueue[std::size_t(groupIndex)] : infoQueue.emplace_back();
    group.push_back({settings, infoAnchor, infoAnchor != nullptr, fxCanvas, lineDirection});
    if (wasIdle) Start(ShowInfoLabels());
}

static bool IsPlaying() {
    using enum GameState;
    const GameState state = GameController::Instance()->currentGameState();
    return state == GAMEPLAY || state == CUTSCENE || state == PAUSED || state == LEVEL_START;
}

bool GameplayInfoHandler::HasRoomForLabel() {
    Ref bars = CinematicBarsController::OfLevel();
    return IsPlaying() && !DisplayQualityCrateOrganizer::IsCardShown() && !(ScreenEffects::Instance() && ScreenEffects::Instance()->IsTitleShown()) &&
           !(bars && bars->CurrentlyActive());
}

Routine GameplayInfoHandler::ShowInfoLabels() {
    const auto* lessons = object->Get<FlightLessons>();
    while (!infoQueue.empty()) {
        do co_await NextFrame();        // so that callers can still add the group's other labels
        while (!HasRoomForLabel() || (lessons && lessons->IsTeaching()));
        // Set in the same frame as the check above, without a wait in between, so that
        // FlightLessons cannot start a lesson in the gap.
        isExplaining = true;
        for (InfoLabelElement& element : infoQueue.front()) Show(element);
        // The first label decides for its whole group: its duration sets how long the group stays,
        // and its anchor alone can end it early, though not in the first half second.
        const float duration = infoQueue.front().front().settings->infoLabelDuration;
        float time = 0;
        for (; time <= duration && HasRoomForLabel() && (time <= 0.5f || !infoQueue.front().front().HasLostAnchor()); co_await NextFrame())
            time += VaskTime::generalUINoSkipTimeInfo.deltaTime;
        // With a duration of 5 seconds, a group that goes after 2 seconds is not remembered, and
        // one that goes after 3 is.
        DequeueInfoLabels(time > duration / 2);
        isExplaining = false;
    }
}

LineDisplayLabel* GameplayInfoHandler::ShowLabel(const InfoDisplaySettings& settings, SceneObject* anchor, CanvasType canvas, LineDrawDirection direction,
                                                 float duration) {
    constexpr float lineTime = 0.75f;
    const EffectPoolItemRef item = EffectsPool::Instance()->Get(FXPoolDict::FX_LINED_LABEL, nullptr, false);
    LineDisplayLabel* label = item ? item->effectComponent.As<LineDisplayLabel>().Get() : nullptr;
    if (!label) {
        // An item of another kind has to go back here, since the caller gets null and could not
        // return it.
        EffectsPool::Instance()->BackToPool(item, false);
        return nullptr;
    }
    const std::string text = settings.infoLabelType == GameplayInfoLabelType::BIG_MEDAL_DROP
                                 ? Language::GetStringWithParams(settings.infoLabelMakroString, {{"BIGMEDALVALUE", "10"}})
                                 : Language::Get(settings.infoLabelMakroString);
    // The line's time is part of the duration: 5 seconds give 0.75 for the line and 4.25 for the
    // rest. So `duration` has to be longer than lineTime.
    label->ShowLabel({.text = text, .anchor = anchor, .canvas = canvas, .offset = settings.infoLabelOffset, .direction = direction,
                      .lineColor = settings.infoLabelColor, .outlineColor = settings.infoLabelOutlineColor, .lineTime = lineTime,
                      .effectTime = duration - lineTime});
    return label;
}

void GameplayInfoHandler::Show(InfoLabelElement& element) {
    // The label stays null, so DequeueInfoLabels passes over this element and the profile does not
    // count it as seen.
    if (element.HasLostAnchor()) return;
    element.label = ShowLabel(*element.settings, element.infoAnchorTransform.Get(), element.canvasType, element.lineDirection, element.settings->infoLabelDuration);
    if (element.label) element.text = element.label->Text();
}

void GameplayInfoHandler::DequeueInfoLabels(bool wereRead) {
    for (const InfoLabelElement& element : infoQueue.front()) {
        if (!element.label) continue;
        if (wereRead) RememberAsShown(element.settings->infoLabelType);
        // The label may have returned to the pool by itself and serve another caller by now.
        // Without comparing the text, this would remove that caller's words.
        if (element.label->IsShowing(element.text)) element.label->BackToPool();
    }
    infoQueue.pop_front();
}

// ---- boxes

void GameplayInfoHandler::EnqueueTutorialBox(TutorialType tutType) {
    if (!IsToBeTaught(tutType, TaughtProfile().shownTutorialBoxes)) return;
    const TutorialBoxSettings* settings = GetTutorialSettings(tutType);
    Ref popups = GameController::Instance()->popupManager;
    if (!settings || !popups || !popups->popup_Tutorial) return engine::LogWarning("There is no tutorial box for ", tutType);
    if (std::ranges::count(tutorialQueue, settings) > 0) return;
    tutorialQueue.push_back(settings);
    // A size of 1 means that the queue was empty before, so no routine is running. A box that
    // comes later, even while another is open, is picked up by the running loop.
    if (tutorialQueue.size() == 1) Start(ShowTutorialBoxes());
}

Routine GameplayInfoHandler::ShowTutorialBoxes() {
    constexpr float transition = 0.25f;
    while (!IsPlaying() || VaskTime::isPaused) co_await NextFrame();        // the box's end would also end the player's pause
    Ref game = GameController::Instance();
    Ref popup = game->popupManager->popup_Tutorial;
    tutorialBoxActive = true;
    VaskTime::SetPause(true);
    for (; !tutorialQueue.empty(); tutorialQueue.pop_front()) {
        const TutorialBoxSettings& box = *tutorialQueue.front();
        co_await NextFrame();
        const bool isAxis = CurrentCampaign() == CampaignFaction::AXIS && box.axisSprite;
        popup->SetupTutorialBox(box.headerLabelText, box.coreLabelText, isAxis ? box.axisSprite : box.sprite);
        popup->ShowPopup(PopupShowType::SCALE_CENTER, transition);
        // Input is not looked at during this time, so a key pressed for flying does not close the
        // box unread. The clock has to run on during the pause, or the wait would not end.
        co_await WaitOn(VaskTime::generalUITimeInfo, TUTORIAL_MIN_SHOWTIME);
        popup->ShowPrompt();
        while (!game->GetAnyInputStarted()) co_await NextFrame();
        popup->HidePopup(PopupShowType::SCALE_CENTER, transition);
        while (popup->popupIsActive) co_await NextFrame();
        // Remembered only once the box has closed, so a box whose routine ends earlier can still
        // be taught again.
        TaughtProfile().shownTutorialBoxes.push_back(box.tutorialType);
    }
    tutorialBoxActive = false;
    VaskTime::SetPause(false);
}

} // namespace Vask
