/*
 * Advances the game's clocks once a frame and applies slow motion, pauses and cutscene skips to
 * them. For each clock, Update first settles the running changes into timeScale, then the clock's
 * own UpdateDeltaTime turns the engine's frame time into deltaTime. The scale of gameplayAndFX
 * also goes to the engine's timeScale, and the custom clocks divide it out again to keep their own
 * speed.
 */
#include "core/time/VaskTime.h"

#include "core/time/VaskStopwatchManager.h"
#include "engine/app/Frame.h"
#include "engine/base/Math.h"
#include "engine/base/Static.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "flow/game/GlobalController.h"
#include "story/cutscenes/SkipHandler.h"

#include <algorithm>

namespace Vask {

FIELDS(VaskTime, Component)

using engine::Time;

namespace {

const engine::FrameHook everyFrame(&VaskTime::Advance);

engine::Static<const VaskTime*> newest = nullptr;       // the VaskTime activated last; that of the old scene may still be active
engine::Static<bool> isBetweenScenes = false;

float Skip() {
    Ref global = GlobalController::Instance();
    return global ? global->skipTimeScale : 1;
}

} // namespace

// ---- one clock

VaskTimeInformation::VaskTimeInformation() {
    timeModifications.reserve(10);
    // Normal speed as an endless change, so the list is never empty. Its 0.5 seconds are the time
    // taken to return to normal once the last slow motion ends.
    timeModifications.push_back(std::make_shared<TimeScaleChange>(1.0f, 0.5f, -1.0f));
    maximumSlowdown = timeModifications.front();
}

void VaskTimeInformation::Update() {
    if (!VaskTime::isPaused) UpdateModifications();
    UpdateDeltaTime();
}

void VaskTimeInformation::UpdateModifications() {
    // Unscaled, so that a change lasts real seconds and even a clock slowed to 0 comes back.
    float delta = Time::unscaledDeltaTime;
    // Backwards, because Finish erases the entry at i.
    for (std::size_t i = timeModifications.size(); i-- > 0;) {
        if (i >= timeModifications.size()) continue;        // a callback may have ended other changes
        TimeScaleChange& change = *timeModifications[i];
        if (change.duration <= 0) continue;
        change.timer += delta;
        if (change.timer >= change.duration) Finish(i);
    }
    if (!isInTransition) return;
    transitionTimer += delta;
    timeScale = engine::Lerp(lastTimeScale, maximumSlowdown->targetTimeScale, transitionTimer / transitionTime);
    isInTransition = transitionTimer < transitionTime;
}

void VaskTimeInformation::Finish(std::size_t index) {
    // This copy keeps the change alive through the callback and the removal from the list.
    TimeScaleChangeTask ended = timeModifications[index];
    // Taken out before the call, so a callback that ends the same change again doesn't run twice.
    std::exchange(ended->onFinished, nullptr)();
    if (ended == maximumSlowdown) {
        // Starts from normal speed: with 0.5 and 0.8 left, 0.5 wins; with nothing left, the clock
        // returns to 1.
        TimeScaleChangeTask strongest = timeModifications.front();
        for (const TimeScaleChangeTask& other : timeModifications)
            if (other != ended && other->targetTimeScale < strongest->targetTimeScale) strongest = other;
        SetToNewMaximumSlowdown(strongest);
    }
    // Erased by identity, as the callback may have shifted the indices.
    std::erase(timeModifications, ended);
}

void VaskTimeInformation::SetToNewMaximumSlowdown(const TimeScaleChangeTask& strongest) {
    maximumSlowdown = strongest;
    isInTransition = strongest->transitionIn > 0;
    if (isInTransition) {
        // Begins at the current scale, so taking over in mid-transition causes no jump.
        lastTimeScale = timeScale;
        transitionTimer = 0;
        transitionTime = strongest->transitionIn;
    } else {
        timeScale = strongest->targetTimeScale;
        UpdateDeltaTime();
    }
}

TimeScaleChangeTask VaskTimeInformation::ChangeTimeScale(float newTimeScale, float transitionIn, float duration) {
    auto change = std::make_shared<TimeScaleChange>(newTimeScale, transitionIn, duration);
    // The caller still gets an object, but it's not in the list, so EndModification ignores it and
    // its onFinished isn't called.
    if (SkipHandler::IsSkippingActive()) return change;
    if (newTimeScale < maximumSlowdown->targetTimeScale) SetToNewMaximumSlowdown(change);
    timeModifications.push_back(change);
    return change;
}

void VaskTimeInformation::EndModification(const TimeScaleChangeTask& toEnd) {
    auto found = std::find(timeModifications.begin(), timeModifications.end(), toEnd);
    if (toEnd && found != timeModifications.end()) Finish(std::size_t(found - timeModifications.begin()));
}

// Drops all changes but the first without calling their onFinished.
void VaskTimeInformation::Reset() {
    timeModifications.resize(1);
    maximumSlowdown = timeModifications.front();
    isInTransition = false;
    lastTimeScale = timeScale = 1;
}

// ---- kinds of clocks

void VaskTimeScaleAffectingTimeInformation::UpdateDeltaTime() {
    // The engine's deltaTime already contains the slow motion, so timeScale isn't multiplied in
    // again.
    deltaTime = smoothedDeltaTime = Time::deltaTime * VaskTime::paused * Skip();
    if (!*isBetweenScenes) VaskTime::UpdateRealTimeScale();
}

void VaskUnscaledPausableTimeInformation::UpdateDeltaTime() {
    // timeScale is left out, so a slow motion on this clock doesn't change its deltaTime.
    deltaTime = VaskTime::isPaused ? 0 : Time::unscaledDeltaTime * Skip();
}

void VaskUnscaledTimeInformation::UpdateDeltaTime() { deltaTime = Time::unscaledDeltaTime * timeScale * Skip(); }

void VaskNoSkipTimeInformation::UpdateDeltaTime() { deltaTime = VaskTime::isPaused ? 0 : Time::unscaledDeltaTime; }

// Swaps the engine's scale for the clock's own: 0.01 seconds at engine scale 0.5 and own scale 1
// become 0.02. At engine scale 0 that would divide by zero, so unscaled time is used.
void VaskCustomTimeInformation::UpdateDeltaTime() {
    if (VaskTime::isPaused) deltaTime = 0;
    else if (Time::timeScale == 0) deltaTime = Time::unscaledDeltaTime * timeScale * Skip();
    else deltaTime = Time::deltaTime * (timeScale / Time::timeScale) * Skip();
}

// ---- all clocks

VaskCustomTimeInformation VaskTime::player;
VaskTimeScaleAffectingTimeInformation VaskTime::gameplayAndFX;
VaskCustomTimeInformation VaskTime::levelExecution;
VaskCustomTimeInformation VaskTime::cameraTimeInfo;
VaskUnscaledTimeInformation VaskTime::generalUITimeInfo;
VaskUnscaledPausableTimeInformation VaskTime::gameUITimeInfo;
VaskNoSkipTimeInformation VaskTime::generalUINoSkipTimeInfo;
float VaskTime::paused = 1;
bool VaskTime::isPaused = false;

namespace {

// In the order of their update.
VaskTimeInformation* const clocks[] = {
    &VaskTime::player, &VaskTime::gameplayAndFX, &VaskTime::levelExecution, &VaskTime::cameraTimeInfo,
    &VaskTime::generalUITimeInfo, &VaskTime::gameUITimeInfo, &VaskTime::generalUINoSkipTimeInfo};

// Resets the clocks before each test.
struct Restart {
    Restart() {
        VaskTime::paused = 1;
        VaskTime::isPaused = false;
        VaskTime::ResetAllTimeScales();
    }
    Restart(const Restart&) = delete;
};
engine::Static<Restart> restart;

} // namespace

void VaskTime::Advance() {
    for (VaskTimeInformation* clock : clocks) clock->Update();
    if (!*isBetweenScenes) UpdateRealTimeScale();
}

// A pause multiplies by 0 but leaves the clock's scale intact, so slow motion resumes afterwards.
void VaskTime::UpdateRealTimeScale() { Time::timeScale = paused * gameplayAndFX.GetTimeScale(); }

void VaskTime::SetPause(bool pause) {
    if (Ref stopwatches = VaskStopwatchManager::Instance()) {
        if (pause) stopwatches->PauseAllStopwatches();
        else stopwatches->ContinueAllStopwatches();
    }
    paused = pause ? 0.0f : 1.0f;
    isPaused = pause;
    UpdateRealTimeScale();
}

void VaskTime::ResetAllTimeScales() {
    for (VaskTimeInformation* clock : clocks) clock->Reset();
    Time::timeScale = 1;
}

void VaskTime::SetDefaultTimeScales() {
    StopAll();
    ResetAllTimeScales();
}

void VaskTime::OnActivated() {
    *newest = this;
    *isBetweenScenes = false;
}

void VaskTime::OnDeactivated() {
    // When the next scene's VaskTime is already active, the old one must not reset the engine's
    // time.
    if (*newest != this) return;
    *isBetweenScenes = true;
    Time::timeScale = 1;
}

// In a pause deltaTime is 0, so the loop keeps waiting; a time of 0 or less returns without
// waiting a frame.
Routine WaitForSecondsUnslowed(float time) {
    for (float waited = 0; waited < time; waited += VaskTime::gameUITimeInfo.deltaTime * Skip()) co_await NextFrame();
}

} // namespace Vask
