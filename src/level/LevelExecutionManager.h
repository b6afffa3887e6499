#pragma once

#include "core/InitializableBehaviour.h"
#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"

namespace Vask {

class LevelData;

/// The timeline of a level.
class LevelExecutionManager : public InitializableBehaviour<> {
public:
    engine::Event<> OnSpawnChangedEvent;        // on to an element that brings enemies
    int GetMaxTotalElementValue(bool /*onlySpawns*/) const { return 0; }

    bool levelExecutionIsActive = false;        // the level has begun and nobody has stopped it

    /// Adds a request to hold it, or takes one back.
    void BlockExecution(bool block);
    bool GetExecutionIsBlocked() const { return blockExecutionValue.Blocked(); }
    void StopExecution();

protected:
    Routine InitializeInternalAsync() override;

private:
    Routine ExecuteLevel();

    Ref<LevelData> levelData;
    engine::BlockCount blockExecutionValue;
};

} // namespace Vask
