/*
 * Records camera events while a cutscene plays and ties each to its place in the timeline. Tick
 * first follows the timeline to know block, element and time, then reads the input, or ends open
 * events when it is not recording. NewEvent stamps an event with that place, and WriteOutput
 * copies the finished ones into the level and tells listeners. With onlyFirstBlock set, Replay
 * plays the recorded events again each time LoopBlock repeats the block.
 */
#include "tools/camera/CameraToolManager.h"

#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(CameraToolManager, Component, toolWindowCanvas, freeHandModeMessage, recordButton, camButtonFocus, camButtonAction, camButtonShake,
       camButtonShakeHeavy, camZoomReset, recordModeImage, camFocusActivity, camActionActivity, camZoomActivity, camZoomSlider,
       camZoomValueLabel, currentBlockIndexText, focusWindowCanvas, focusGroundUnitSpecials, focusTypeDropdown, focusObjectDropdown,
       focusDurationInput, focusTransitionInInput, focusTransitionOutInput, focusOffsetXInput, focusOffsetYInput, focusGroundUnitNextInput,
       focusGroundUnitIDInput, focusReturnToggle, focusAnchorToggle, focusGroundUnitPermanentToggle, focusConfirmButton, focusCancelButton)

void CameraToolManager::InitializeCameraTool(LevelData& level, bool autoRecord, bool oneBlock, int startBlock) {
    // Not owned: the level must live as long as the tool, because WriteOutput writes into it.
    levelData = &level;
    level.camToolOnlyFirstBlock = onlyFirstBlock = oneBlock;
    previewBlockStart = startBlock;
    // RecordMode switches over rather than setting a value, so it is called just when the mode
    // differs.
    if (autoRecord != recordMode) RecordMode();
}

void CameraToolManager::OnFirstTick() {
    recordButton->onClick.Add(this, &CameraToolManager::RecordMode);
    camButtonFocus->onClick.Add(this, &CameraToolManager::FocusCam);
    camButtonAction->onClick.Add(this, &CameraToolManager::ActionCam);
    camButtonShake->onClick.Add(this, &CameraToolManager::ShakeCam);
    camButtonShakeHeavy->onClick.Add(this, &CameraToolManager::ShakeCamHeavy);
    camZoomReset->onClick.Add(this, &CameraToolManager::ResetZoom);
    camZoomSlider->onValueChanged.Add(this, &CameraToolManager::ChangeCamZoom);
    focusConfirmButton->onClick.Add(this, &CameraToolManager::ConfirmFocus);
    focusCancelButton->onClick.Add(this, &CameraToolManager::CancelFocus);
    focusObjectDropdown->onValueChanged.Add(this, &CameraToolManager::PreviewFocus);
    focusTypeDropdown->onValueChanged.Add(this, &CameraToolManager::OnFocusTypeChosen);

    std::vector<std::string> kinds;
    // An option's index is the number of its kind, so this relies on the kinds running from 0 to
    // SPECIFIC_SPAWN without gaps.
    for (int kind = 0; kind <= int(FocusObjectType::SPECIFIC_SPAWN); ++kind) kinds.push_back(engine::NameOf(FocusObjectType(kind)));
    focusTypeDropdown->SetOptions(kinds);
}

void CameraToolManager::EndCamTool() {
    // Open events end while the tool still exists, and recording is switched off so that
    // isPreviewLevelWithCamTool does not stay set.
    EndRunningEvents(false);
    if (recordMode) RecordMode();
    engine::Destroy(object);
}

void CameraToolManager::RecordMode() {
    recordMode = !recordMode;
    if (Ref settings = LevelLoadingHelper::Instance()) settings->isPreviewLevelWithCamTool = recordMode;
    if (!recordMode) EndRunningEvents(false);
}

// ---- every frame

LevelExecutionManager* CameraToolManager::Timeline() {
    Ref game = GameController::Instance();
    return game ? game->levelExecutionManager.Get() : nullptr;
}

// Blocks before FirstOwnBlock are never recorded, as they are no part of the level's own timeline.
// GameController needs no check here, because Timeline returns null without it.
bool CameraToolManager::IsRecording() const {
    return recordMode && Timeline() && Timeline()->hasStarted && GameController::Instance()->currentGameState() == GameState::CUTSCENE &&
           Timeline()->GetCurrentBlockIndex() >= FirstOwnBlock();
}

// Follows the timeline before reading input, so that an event begun in this frame gets this
// frame's place and time. While LoopBlock holds the timeline, isBlockEnding keeps the clock going
// for events after the last element.
void CameraToolManager::Tick() {
    if (!Timeline()) return;
    // A cutscene may begin in the middle of a block, so the time in the block is counted outside cutscenes too.
    if (Timeline()->GetExecutionIsActive() && (!Timeline()->GetExecutionIsBlocked() || isBlockEnding)) FollowTimeline();
    if (IsRecording()) {
        if (engine::Input::WentDown(engine::Key::MouseMiddle)) FocusCam();
        // While the focus window is open the other camera input rests, and a freehand event keeps
        // the zoom from being changed.
        if (!focusMode) {
            if (engine::Input::WentDown(engine::Key::Space)) ActionCam();
            ReadFreehandInput();
            if (!currentFreehandEvent) ReadZoomInput();
        }
    } else {
        EndRunningEvents(true);
    }
    lastMousePosition = engine::Input::MousePosition();
    ShowState();
}

void CameraToolManager::ShowState() {
    const Color white{1, 1, 1, 1}, green{0, 1, 0, 1}, red{1, 0, 0, 1};
    // Lit for 30 frames, then dark for 30.
    const bool isLit = engine::Time::frameCount / 30 % 2 == 0;
    toolWindowCanvas->SetActive(IsRecording());
    focusWindowCanvas->SetActive(focusMode);
    freeHandModeMessage->SetActive(currentFreehandEvent != nullptr);
    recordButton->colors.normal = recordButton->colors.selected = recordMode ? Color{2.5f, 0.4f, 0.4f, 1} : white;
    recordModeImage->color = recordMode && isLit ? red : white;
    camZoomActivity->color = zoomMode && isLit ? green : white;
    camActionActivity->color = currentActionCamEvent && isLit ? green : white;
    camFocusActivity->color = focusMode ? green : white;
    camZoomValueLabel->text = engine::ToText(std::round(currentCamZoomValue * 100) / 100);
    // Gives the block's number in the uncut level, counted from 1: the first own block with
    // previewBlockStart 2 shows 3.
    currentBlockIndexText->text = engine::ToText(currentBlockIndex - FirstOwnBlock() + previewBlockStart + 1);
}

void CameraToolManager::EndRunningEvents(bool isSceneOver) {
    // Returns true in both cases so that it can stand in the conditions below; it logs just when
    // the scene has ended by itself.
    const auto tell = [&](const char* kind) {
        if (isSceneOver) engine::LogInfo("Cutscene Ending! Automatically ending ", kind, " Event!");
        return true;
    };
    if (focusMode) CancelFocus();
    if (zoomMode && tell("Zoom")) EndZoom();
    if (currentActionCamEvent && tell("Action")) ActionCam();
    if (currentFreehandEvent && tell("Freehand")) FreehandCam();
}

// ---- the timeline

float CameraToolManager::Quantized(float seconds) { return std::nearbyint(2 * seconds) / 2; }

void CameraToolManager::FollowTimeline() {
    const LevelExecutionManager& timeline = *Timeline();
    if (timeline.GetCurrentBlockIndex() != currentBlockIndex) {
        // Open events have to end before the index and the timers change, while the old block's
        // place and times still stand.
        EndRunningEvents(false);
        currentBlockIndex = timeline.GetCurrentBlockIndex();
        timeLineTimer = timeToNextEventTimer = 0;
    }
    if (timeline.GetCurrentElementIndex() != currentElementIndex) timeToNextEventTimer = 0;
    currentElementIndex = timeline.GetCurrentElementIndex();
    const float step = VaskTime::levelExecution.deltaTime;
    timeLineTimer += step;
    // After a block's last element the timeline may wait for enemies and then count from 0 again, so the tool counts for itself.
    const bool isLast = currentElementIndex == timeline.GetMaxBlockElements() - 1;
    // Before the last element the timeline's own time is taken. On the last one the steps are
    // added up, from the 0 set above when the element changed.
    timeToNextEventTimer = isLast ? timeToNextEventTimer + step : timeline.GetLevelEcecutionTime();

    if (!onlyFirstBlock || currentBlockIndex != FirstOwnBlock()) return;
    // Comes after the timers are up to date, so that events play in the frame in which they fall
    // due.
    Replay();
    if (currentElementIndex == timeline.GetMaxBlockElements() - 1 && !blockLoop) blockLoop = Start(LoopBlock());
}

CameraToolManager::Recorded CameraToolManager::NewEvent(std::shared_ptr<EventData> record) {
    Recorded event = camEvents.emplace_back(std::make_shared<CamEventObject>());
    // Rounded to half seconds: 1.3 becomes 1.5. A value right between two steps goes to the even
    // one, so 1.25 becomes 1.
    event->startTime = Quantized(timeLineTimer);
    // This is the time since the timeline's element began, not since the camera event recorded
    // before; WriteCameraScript works out the differences.
    event->timeToPreviousEvent = Quantized(timeToNextEventTimer);
    // Counted from the first own block. WriteOutput adds previewBlockStart to get the place in the
    // uncut level.
    event->blockIndex = currentBlockIndex - FirstOwnBlock();
    event->previousElementIndex = currentElementIndex;
    event->camEventContainer = std::make_shared<EventDataContainer>();
    event->camEventContainer->eventData = std::move(record);
    return event;
}

void CameraToolManager::WriteOutput() {
    if (!levelData) return;
    levelData->camToolEvents.clear();
    for (const Recorded& event : camEvents) {
        // Events that are still running have no end yet and are left for a later output.
        if (event == currentZoomEvent || event == currentActionCamEvent || event == currentFreehandEvent) continue;
        event->camEventContainer->OnBeforeSerialize();
        // The shift is made on the copy in the level. The event in camEvents keeps its own index,
        // so writing again does not shift it twice: index 0 with previewBlockStart 2 gives 2 each
        // time.
        levelData->camToolEvents.emplace_back(*event).blockIndex += previewBlockStart;
    }
    OutputWritten(levelData->camToolEvents);
}

void CameraToolManager::Replay() {
    // The test itself plays the event: one that is due is played and dropped from the list, so it
    // plays once a round until LoopBlock fills the list again.
    std::erase_if(currentlyRunningCamEvents, [&](const Recorded& event) {
        // An event is also due when the timeline has already moved on to a later element, even if
        // its own time was never reached.
        const bool isDue = event->previousElementIndex < currentElementIndex ||
                           (event->previousElementIndex == currentElementIndex && event->timeToPreviousEvent <= timeToNextEventTimer);
        if (isDue) GameController::Instance()->eventManager->PlayOnce(event->camEventContainer->eventData);
        return isDue;
    });
}

Routine CameraToolManager::LoopBlock() {
    Ref game = GameController::Instance();
    Ref camera = CameraSystem::Instance();
    // Holds the timeline at the block's end, so that it does not go on to the next block while
    // late camera events are recorded or replayed.
    game->levelExecutionManager->BlockExecution(true);
    isBlockEnding = true;
    co_await Seconds(1);
    while (game->eventManager->eventsInQueue() || !currentlyRunningCamEvents.empty()) co_await NextFrame();
    isBlockEnding = false;
    // Ended before the list is copied, so that what was recorded in this round is complete when
    // the next one replays it.
    EndRunningEvents(false);
    // Copies the pointers, so the next round replays the very events that are in camEvents.
    currentlyRunningCamEvents = camEvents;
    // Puts zoom and focus back, or the next round would begin with the camera as the last one left
    // it.
    camera->ResetZoom();
    SetZoom(1);
    camera->FocusBattleArea(0);
    co_await Seconds(1);
    game->eventManager->RenewEvents(game->currentLevelData->blocks[std::size_t(FirstOwnBlock())]);
    // The jump back is made while the timeline is still held; releasing it first could let it run
    // past the block.
    game->levelExecutionManager->ForceRepeatLastBlock(FirstOwnBlock());
    game->levelExecutionManager->BlockExecution(false);
    // The block's index is the same after the jump, so FollowTimeline sees no change and would let
    // the old times run on.
    timeLineTimer = timeToNextEventTimer = 0;
}

} // namespace Vask
