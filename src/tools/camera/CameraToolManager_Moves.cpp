/*
 * Turns mouse input and button presses into camera events while the live camera shows the same
 * movement. A gesture opens its event with NewEvent, keeps it in a current...Event pointer while
 * it lasts, then fills in the durations and calls WriteOutput; a shake is complete at once. Zooms
 * from the mouse, the slider and the wheel share BeginZoom, SetZoom and NoteZoom, which decide by
 * currentActionCamEvent whether a zoom is an event or a key. The pointers therefore also serve as
 * the state of each mode.
 */
#include "tools/camera/CameraToolManager.h"

#include "core/time/Waits.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "level/timeline/LevelExecutionManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

using engine::Input;
using engine::Key;
using engine::LogInfo;

// The cast is unchecked: Record must be the type of the record that the event was created with.
template<class Record>
static Record& RecordOf(const std::shared_ptr<CamEventObject>& event) { return static_cast<Record&>(*event->camEventContainer->eventData); }

// ---- zoom. While a camera held by hand is recorded, zooms become keys of its event; otherwise each is an event of its own.

void CameraToolManager::ReadZoomInput() {
    // Input waits until an eased zoom has ended, so that a drag cannot get mixed into its event.
    if (zoomEasing) return;
    const bool left = Input::IsHeld(Key::MouseLeft), right = Input::IsHeld(Key::MouseRight);
    // A wheel value of 1 takes a zoom of 1.5 to 1.6, or to 1.55 with Control. During a drag the
    // wheel is ignored.
    if (const float wheel = Input::MouseWheel(); wheel != 0 && !zoomMode)
        return EaseZoomTo(currentCamZoomValue + wheel * (Input::IsHeld(Key::LeftControl) ? 0.05f : 0.1f));
    // A drag must begin with a fresh press of the right button. Once zoomMode is on, holding the
    // button is enough.
    if (right && !left && (zoomMode || Input::WentDown(Key::MouseRight))) {
        // The frame of the press counts as no drag, so earlier mouse movement does not zoom. After
        // that, 20 pixels towards greater y add 0.2.
        const float drag = zoomMode ? Input::MousePosition().y - lastMousePosition.y : 0;
        BeginZoom();
        SetZoom(currentCamZoomValue + 0.01f * drag);
    }
    if (!zoomMode) return;
    // Holding both buttons abandons the zoom: its event leaves camEvents before it is completed.
    // The camera keeps the zoom it has reached.
    if (left && right) {
        std::erase(camEvents, std::exchange(currentZoomEvent, nullptr));
        zoomMode = false;
    } else if (left || right) {
        WatchZoomDirection();
    } else {
        EndZoom();
    }
}

void CameraToolManager::ChangeCamZoom(float value) {
    // SetZoom moves the slider itself. Without the first check, that change arriving here would be
    // taken for the user's and call SetZoom again.
    if (isMovingSlider || zoomEasing || !IsRecording()) return;
    BeginZoom();
    SetZoom(value);
}

void CameraToolManager::BeginZoom() {
    // Repeated calls during a gesture are harmless: direction and starting value are set only when
    // the mode begins.
    if (!std::exchange(zoomMode, true)) {
        zoomDirection = 0;
        lastCamZoomValue = currentCamZoomValue;
    }
    // A held camera needs no zoom event, because NoteZoom adds a key to its event. After a change
    // of direction zoomMode is still on but currentZoomEvent is null, so a new event opens here.
    if (currentZoomEvent || currentActionCamEvent) return;
    currentZoomEvent = NewEvent(std::make_shared<EventData_CamZoom>());
    LogInfo("Starting Zoom Event starting with a delay to Event ", Timeline()->GetCurrentBlockElementName(), " at ",
            currentZoomEvent->timeToPreviousEvent, "sec");
}

void CameraToolManager::SetZoom(float value) {
    isMovingSlider = true;
    camZoomSlider->SetValue(value);
    isMovingSlider = false;
    // Read back from the slider, so that the recorded value and the one on display agree.
    currentCamZoomValue = camZoomSlider->Value();
    // The camera takes the reciprocal: a zoom of 2 gives a factor of 0.5. The slider's range must
    // therefore leave out 0.
    CameraSystem::Instance()->nextZoomFactor = 1 / currentCamZoomValue;
}

void CameraToolManager::EaseZoomTo(float value) {
    if (zoomMode) EndZoom();
    // Taken before SetZoom replaces the current value with the target.
    const float from = currentCamZoomValue;
    BeginZoom();
    SetZoom(value);
    zoomEasing = Start(EaseZoom(from));
}

Routine CameraToolManager::EaseZoom(float from) {
    // Blends the reciprocals rather than the zoom values: from 1 to 2, a part of 0.5 gives a
    // factor of 0.75, which is a zoom of about 1.33.
    for (Tween ease = Tween::InMenu(0.25f); ease; co_await ease.Next())
        CameraSystem::Instance()->nextZoomFactor = engine::Lerp(1 / from, 1 / currentCamZoomValue, ease.Part());
    // Cleared first, or EndZoom would stop the very routine that is calling it.
    zoomEasing = {};
    EndZoom();
}

// Splits a drag that changes its direction into two zooms, at the point where it turned.
void CameraToolManager::WatchZoomDirection() {
    const float change = currentCamZoomValue - lastCamZoomValue;
    const int direction = change > 0 ? 1 : change < 0 ? -1 : zoomDirection;
    if (direction == -zoomDirection && direction != 0) {
        // Small reversals leave lastCamZoomValue alone, so they add up until they pass 0.1. After
        // a drag from 1 to 1.5, going back to 1.45 does nothing, but 1.35 splits the zoom.
        if (std::abs(change) <= 0.1f) return;
        // NoteZoom records currentCamZoomValue, so the turning point stands in for it during the
        // call. In the example the first zoom is noted with 1.5, and the next goes on from 1.35.
        const float now = std::exchange(currentCamZoomValue, lastCamZoomValue);
        NoteZoom();
        currentCamZoomValue = now;
        BeginZoom();
        LogInfo("Direction Change!");
    }
    zoomDirection = direction;
    lastCamZoomValue = currentCamZoomValue;
}

void CameraToolManager::NoteZoom() {
    if (currentActionCamEvent) AddZoomKey();
    const Recorded event = std::exchange(currentZoomEvent, nullptr);
    if (!event) return;
    auto& zoom = RecordOf<EventData_CamZoom>(event);
    event->endTime = Quantized(timeLineTimer);
    // A zoom made in 0.2 seconds is recorded with a transition of 0.5 and a duration of 1; one of
    // 2 seconds gets 2 and 2.5.
    zoom.eventTransitionIn = std::max(0.5f, event->endTime - event->startTime);
    zoom.eventDuration = zoom.eventTransitionIn + 0.5f;
    zoom.isAbsolute = true;
    zoom.zoomFactor = currentCamZoomValue;
    WriteOutput();
    LogInfo("Finally Set Zoom Event: Factor = ", zoom.zoomFactor, ", Duration: ", zoom.eventTransitionIn, ", After Element ",
            event->previousElementIndex, "at Time ", event->timeToPreviousEvent, ", Block: ", event->blockIndex + previewBlockStart);
}

// An ease that is cut short is still noted with its target, because SetZoom stored that value
// before the ease began.
void CameraToolManager::EndZoom() {
    if (zoomEasing) zoomEasing->Stop();
    NoteZoom();
    zoomMode = false;
}

// ---- a camera held by hand

void CameraToolManager::ActionCam() {
    Ref camera = CameraSystem::Instance();
    if (!currentActionCamEvent) {
        // Must happen before currentActionCamEvent is set, so that the running zoom is completed
        // as an event of its own.
        if (zoomMode) EndZoom();
        auto action = std::make_shared<EventData_ActionCam>();
        action->includeCamZoom = true;
        // The key at time 0 holds the zoom at which the shot starts; later keys count from there.
        action->zoomFramesX = {0};
        action->zoomFramesY = {currentCamZoomValue};
        // The length is unknown until the user switches the mode off, so the live pattern gets a
        // very long time and is ended by hand below.
        constexpr float untilItIsEnded = 1e6f;
        actionCamPattern = camera->AddActionCamPattern(untilItIsEnded, action->shiverSpeed, action->shiverMagnitude, false, {});
        currentActionCamEvent = NewEvent(action);
        return LogInfo("Starting ActionCam Event starting at ", currentActionCamEvent->startTime, "secwith a delay to previous of ",
                       currentActionCamEvent->timeToPreviousEvent, "sec");
    }
    // The closing key records the zoom at the end of the shot. AddZoomKey needs
    // currentActionCamEvent, so it runs before the exchange.
    AddZoomKey();
    const Recorded event = std::exchange(currentActionCamEvent, nullptr);
    auto& action = RecordOf<EventData_ActionCam>(event);
    event->endTime = Quantized(timeLineTimer);
    action.eventDuration = event->endTime - event->startTime;
    WriteOutput();
    std::string keys;
    for (std::size_t i = 0; i < action.zoomFramesX.size(); ++i) keys += engine::ToText(i ? "; " : "", action.zoomFramesX[i], "/", action.zoomFramesY[i]);
    LogInfo("Finally Set Action Event Zooms @ ", keys, ", Duration: ", action.eventDuration);
    camera->EndActionCamPattern(std::exchange(actionCamPattern, nullptr));
}

// Requires a held camera being recorded. Key times are relative to its start: with a start at 10,
// a zoom noted at 12.5 gets a key at 2.5.
void CameraToolManager::AddZoomKey() {
    auto& action = RecordOf<EventData_ActionCam>(currentActionCamEvent);
    action.zoomFramesX.push_back(Quantized(timeLineTimer - currentActionCamEvent->startTime));
    action.zoomFramesY.push_back(currentCamZoomValue);
    LogInfo("Add Zoom Step for Action Cam Event: ", action.zoomFramesX.back());
}

void CameraToolManager::Shake(SHAKE_STRENGTH strength) {
    auto shake = std::make_shared<EventData_CamShake>();
    shake->shakeStrength = strength;
    // The length is fixed, so the event can be written at once and the live shake uses the same
    // value.
    shake->eventDuration = 0.5f;
    NewEvent(shake);
    CameraSystem::Instance()->AddShakePattern(strength, shake->eventDuration);
    WriteOutput();
    LogInfo("Finally Set Shake Cam Event!");
}

// ---- a camera that is steered: the picture is dragged

void CameraToolManager::ReadFreehandInput() {
    constexpr float FREEHAND_CHECK = 0.25f;
    const bool left = Input::IsHeld(Key::MouseLeft), control = Input::IsHeld(Key::LeftControl);
    // Starting takes both the left button and Control, with no zoom under way; ending takes the
    // release of both.
    if (currentFreehandEvent ? !left && !control : left && control && !zoomMode) FreehandCam();
    // With just one of them held the camera rests and neither timer runs, so such a pause does not
    // count towards the duration.
    if (!currentFreehandEvent || !left || !control) return;

    Ref camera = CameraSystem::Instance();
    auto& run = RecordOf<EventData_FreehandCam>(currentFreehandEvent);
    const float step = VaskTime::levelExecution.deltaTime;
    // The view is twice size high: with a size of 5 and 1000 pixels, one pixel is 0.01 units.
    const float unitsPerPixel = 2 * camera->gameCamera->size / camera->gameCamera->PixelHeight();
    // Subtracted, so that the picture follows the mouse: dragging 100 pixels towards greater x
    // moves the goal 1 unit towards smaller x in that example.
    const Vec2 goal = initialFreehandCamPos - (Input::MousePosition() - initialFreehandMousePos) * unitsPerPixel;
    const Vec3 anchor = camera->GetCurrentFreehandAnchorPosition();
    // The speed limit can leave the camera behind the mouse. The points record where the camera
    // was, not the goal.
    const Vec2 place = engine::MoveTowards(Vec2(anchor), goal, run.freeHandSpeed * step);
    camera->MoveFreehandCam(Vec3(place, anchor.z));
    freehandModeTimer += step;
    if ((freehandTimer += step) < FREEHAND_CHECK) return;
    freehandTimer = 0;
    run.freeHandCamPoints.push_back({place.x, place.y, FREEHAND_CHECK});
}

void CameraToolManager::FreehandCam() {
    Ref camera = CameraSystem::Instance();
    if (!currentFreehandEvent) {
        camera->StartFreehandCam();
        initialFreehandCamPos = camera->GetCurrentFreehandAnchorPosition();
        initialFreehandMousePos = Input::MousePosition();
        freehandTimer = freehandModeTimer = 0;
        auto run = std::make_shared<EventData_FreehandCam>();
        run->freeHandCamPoints = {{initialFreehandCamPos.x, initialFreehandCamPos.y, 0}};
        currentFreehandEvent = NewEvent(run);
        return LogInfo("Create Freehand Camera");
    }
    auto& run = RecordOf<EventData_FreehandCam>(currentFreehandEvent);
    auto& points = run.freeHandCamPoints;
    const Vec3 end = camera->GetCurrentFreehandAnchorPosition();
    // The last stretch is usually shorter than FREEHAND_CHECK, so it carries the time since the
    // previous point.
    points.push_back({end.x, end.y, freehandTimer});
    // The event moves the camera at a constant speed, chosen so that it takes as long as the user did.
    float way = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        way += std::hypot(points[i].camPositionX - points[i - 1].camPositionX, points[i].camPositionY - points[i - 1].camPositionY);
    // Covering 6 units in 3 seconds gives a speed of 2. Without movement the record keeps its
    // speed, which avoids a speed of 0.
    if (way > 0) run.freeHandSpeed = way / freehandModeTimer;
    run.eventDuration = Quantized(freehandModeTimer);
    currentFreehandEvent = nullptr;
    WriteOutput();
    LogInfo("Finally set Freehand Event with ", points.size(), " Points in ", run.eventDuration, " sec!");
}

} // namespace Vask
