#include "level/timeline/LevelEvent.h"

#include "core/time/Waits.h"
#include "core/update/UpdateManager.h"
#include "database/events/EventData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "level/timeline/EventManager.h"

#include <algorithm>

namespace Vask {

FIELDS(LevelEvent, UpdateBaseMono)

void LevelEvent::Initialize(const std::shared_ptr<EventData>& eventData) {
    eventActive = true;
    if (!eventData) return;
    waitForFinish = eventData->waitForFinished;
    eventData->conditionsForLevelExecutionAreMet = false;
}

void LevelEvent::OnFirstTick() {
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true);
}

void LevelEvent::OnEventFinished(float duration) {
    if (setFinish) return;
    finishTimer = 0;
    finishDuration = waitForFinish ? duration : 0;
    setFinish = true;
}

void LevelEvent::FinishForLevelexecution(float delay) {
    finishTimer = 0;
    finishDuration = delay;
    setFinish = finishButStayEnabled = true;
}

void LevelEvent::FinishForLevelexecution() {
    finishDuration = 0;
    eventActive = false;
    GameController::Instance()->eventManager->OnEventFinished(this);
}

void LevelEvent::FinishEvent() { FinishForLevelexecution(); }

void LevelEvent::ForceFinish() {
    StopAll();
    unfinished = 0;
    GiveBack();
    LetTimelineGoOn();
    FinishForLevelexecution();
    SetEnabled(false);
}

// ---- the event's routines

engine::RoutineHandle LevelEvent::Start(Routine work) {
    ++unfinished;
    return routines.emplace_back(UpdateBaseMono::Start(Perform(std::move(work))));
}

Routine LevelEvent::Perform(Routine work) {
    co_await std::move(work);
    --unfinished;
}

bool LevelEvent::HasFailed() const {
    return unfinished > 0 && unfinished > std::ranges::count_if(routines, [](const engine::RoutineHandle& routine) { return bool(routine); });
}

void LevelEvent::UpdateMe() {
    if (HasFailed()) {
        engine::LogWarning(Class().name, " has failed; the level goes on without the rest of it");
        return ForceFinish();
    }
    if (!eventActive || !setFinish) return;
    const float step = VaskTime::levelExecution.deltaTime;
    if (finishTimer < finishDuration + step) finishTimer += step;
    else if (finishButStayEnabled) FinishForLevelexecution();
    else FinishEvent();
}

engine::Wait LevelEvent::Wait(float seconds) { return WaitOn(VaskTime::levelExecution, seconds); }

} // namespace Vask
