/*
 * Lets the user aim a focus event with the game paused and the camera moved to show the result.
 * The dropdowns and inputs are the only store of the choice: ChosenFocus reads them afresh for
 * each preview and again on confirmation. PreviewFocus moves only the live camera, so the position
 * saved on opening must be put back before the event plays. Confirming records the event, closes
 * through CancelFocus, plays it once and publishes the recording.
 */
#include "tools/camera/CameraToolManager.h"

#include "core/time/VaskTime.h"
#include "database/Database.h"
#include "database/units/AircraftData.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "flow/game/GameController.h"
#include "level/events/camera/Event_CamFocus.h"
#include "level/timeline/EventManager.h"
#include "story/cutscenes/CutsceneHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

/// Returns 0 if the field holds no number, or a number of a million or more.
static float NumberIn(const Ref<engine::InputField>& field) {
    // Infinity and NaN fail the comparison below as well, so they also become 0.
    const float number = std::strtof(field->text.c_str(), nullptr);
    return std::abs(number) < 1e6f ? number : 0;
}

void CameraToolManager::FocusCam() {
    // A second press closes the window and discards the choice.
    if (focusMode) return CancelFocus();
    focusMode = true;
    // Saved before the first preview moves the camera. CancelFocus restores this position, and
    // PreviewFocus takes its depth from it.
    currentCameraPosition = CameraSystem::Instance()->gameCamera->object->Position();
    VaskTime::SetPause(true);
    OnFocusTypeChosen(0);
}

void CameraToolManager::CancelFocus() {
    // The exchange makes a repeated call harmless: it neither moves the camera to an old position
    // nor lifts a pause that this window did not set.
    if (!std::exchange(focusMode, false)) return;
    CameraSystem::Instance()->gameCamera->object->SetPosition(currentCameraPosition);
    VaskTime::SetPause(false);
}

// ChosenFocus reads the result back by index for cutscene actors and by text for map objects, sky
// objects and wingmen, so order and wording both matter here.
std::vector<std::string> CameraToolManager::FocusChoices(FocusObjectType type) const {
    using enum FocusObjectType;
    const GameController& game = *GameController::Instance();
    std::vector<std::string> names;
    const auto orElse = [&](const char* none) { return names.empty() ? std::vector<std::string>{none} : names; };
    // Asks the same PlaceOf that the preview uses, with only the type filled in, so the list
    // offers a target just when there is a place to show.
    const auto ifThere = [&](const char* name, const char* none) {
        EventData_CamFocus focus;
        focus.focusType = type;
        return std::vector<std::string>{Event_CamFocus::PlaceOf(focus) ? name : none};
    };
    switch (type) {
    case MAP_OBJ:
        names = game.currentLevelData->levelMapObjectNames;
        return orElse("No Map Objects");
    case SKY_OBJ:
        for (const Ref<SceneObject>& thing : game.levelBackgroundManager->activeSkyObjects)
            if (thing) names.push_back(thing->name.Text());
        return orElse("No Sky Objects");
    case CUTSCENE_OBJ:
        if (game.currentCutsceneHandler)
            for (const CutsceneActor& actor : game.currentCutsceneHandler->cutsceneActors) {
                const AircraftData* aircraft = actor.IsAircraft() ? Database::FindItem(actor.actorAircraftID) : nullptr;
                // An actor without an aircraft still gets an entry, because the dropdown index
                // becomes actorID. The visible number is one higher: the entry "1: Empty" has
                // index 0.
                names.push_back(engine::ToText(names.size() + 1, ": ", aircraft ? aircraft->DBItemName : "Empty"));
            }
        return orElse("No Cutscene Active");
    case WINGMAN:
        // These must be the names of the enum values, since ChosenFocus turns the text back with
        // FromName.
        for (const Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, false)) names.push_back(engine::NameOf(pilot->wingmanName));
        return names;
    case PLAYER: return {"PlayerTransform"};
    case BOSS: return ifThere("BossTransform", "No Boss");
    case BATTLE_AREA: return {"BattleAreaTransform"};
    case SPAWN: return ifThere("LastSpawnTransform", "No Spawn");
    case GROUND_UNIT: return {"Next GroundUnit", "Specific GroundUnit"};
    case MISSION_OBJ: return {"Next MissionObject"};
    case COMIC_STRIP: return ifThere("ComicStripTransform", "No Comic Strip");
    default: return {};
    }
}

void CameraToolManager::OnFocusTypeChosen(int) {
    const auto type = FocusObjectType(focusTypeDropdown->Value());
    focusObjectDropdown->SetOptions(FocusChoices(type));
    focusGroundUnitSpecials->SetActive(type == FocusObjectType::GROUND_UNIT);
    PreviewFocus();
}

void CameraToolManager::PreviewFocus(int) {
    // Only x and y follow the target. If there is no place, the camera stays where the last
    // preview left it.
    if (const std::optional<Vec3> place = Event_CamFocus::PlaceOf(ChosenFocus()))
        CameraSystem::Instance()->gameCamera->object->SetPosition({place->x, place->y, currentCameraPosition.z});
}

EventData_CamFocus CameraToolManager::ChosenFocus() const {
    using enum FocusObjectType;
    EventData_CamFocus focus;
    // The index is cast directly, so the dropdown's options must be in the order of
    // FocusObjectType.
    focus.focusType = FocusObjectType(focusTypeDropdown->Value());
    const std::string choice = focusObjectDropdown->Choice();
    if (focus.focusType == MAP_OBJ) focus.focusObjectName = choice;
    if (focus.focusType == SKY_OBJ) focus.skyObjectName = choice;
    if (focus.focusType == CUTSCENE_OBJ) focus.actorID = focusObjectDropdown->Value();
    if (focus.focusType == WINGMAN) engine::FromName(choice, focus.wingmanID);
    if (focus.focusType == GROUND_UNIT) {
        focus.focusPermanentUnits = focusGroundUnitPermanentToggle->Value();
        // Fractions are cut off and negatives become 0: "2.9" gives 2 and "-3" gives 0. The limit
        // in NumberIn keeps the conversion within the range of int.
        focus.focusIndex = std::max(int(NumberIn(focusGroundUnitNextInput)), 0);
        focus.specificGroundUnitID = std::max(int(NumberIn(focusGroundUnitIDInput)), 0);
    }
    focus.focusDuration = Quantized(NumberIn(focusDurationInput));
    focus.eventTransitionIn = Quantized(NumberIn(focusTransitionInInput));
    focus.eventTransitionOut = Quantized(NumberIn(focusTransitionOutInput));
    // Covers the hold and both transitions: 2 seconds of focus with 0.5 in and 0.5 out last 3
    // seconds.
    focus.eventDuration = focus.focusDuration + focus.eventTransitionIn + focus.eventTransitionOut;
    focus.focusOffset = {NumberIn(focusOffsetXInput), NumberIn(focusOffsetYInput)};
    focus.focusReturn = focusReturnToggle->Value();
    focus.focusWithAnchor = focusAnchorToggle->Value();
    return focus;
}

void CameraToolManager::ConfirmFocus() {
    if (!focusMode) return;
    const auto focus = std::make_shared<EventData_CamFocus>(ChosenFocus());
    const Recorded event = NewEvent(focus);
    event->startTime = timeLineTimer;
    event->endTime = timeLineTimer + focus->eventDuration;
    engine::LogInfo("Created Focus Event with Duration of ", focus->eventDuration, ", starting after ", event->startTime, " at Index ", currentElementIndex);
    engine::LogInfo("FocusType is ", focus->focusType);
    if (focus->focusType == FocusObjectType::WINGMAN) engine::LogInfo("Selected Wingman is ", focus->wingmanID);
    // Comes before PlayOnce, so that the event starts from the restored camera position and with
    // the pause lifted. The choice is already copied into the record.
    CancelFocus();
    GameController::Instance()->eventManager->PlayOnce(focus);
    WriteOutput();
}

} // namespace Vask
