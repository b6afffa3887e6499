#include "level/LevelExecutionManager.h"

#include "core/GameController.h"
#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(LevelExecutionManager, InitializableBehaviourBase)

void LevelExecutionManager::BlockExecution(bool block) {
    if (block) blockExecutionValue.Add();
    else blockExecutionValue.Release();
}

void LevelExecutionManager::StopExecution() {
    StopAll();
    levelExecutionIsActive = false;
}

Routine LevelExecutionManager::InitializeInternalAsync() {
    levelData = GameController::Instance()->currentLevelData;
    levelExecutionIsActive = true;
    co_return;
}

} // namespace Vask
