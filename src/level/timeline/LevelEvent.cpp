#include "level/timeline/LevelEvent.h"

#include "core/time/Waits.h"
#include "core/update/UpdateManager.h"
#include "database/events/EventData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "level/timeline/EventManager.h"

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
    GiveBack();
    FinishForLevelexecution();
    SetEnabled(false);
}

void LevelEvent::UpdateMe() {
    if (!eventActive || !setFinish) return;
    const float step = VaskTime::levelExecution.deltaTime;
    if (finishTimer < finishDuration + step) finishTimer += step;
    else if (finishButStayEnabled) FinishForLevelexecution();
    else FinishEvent();
}

engine::Wait LevelEvent::Wait(float seconds) { return WaitOn(VaskTime::levelExecution, seconds); }

} // namespace Vask
