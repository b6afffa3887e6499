#pragma once

#include "database/events/EventData_Stage.h"
#include "engine/base/BlockCount.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Ends the fighting before a level ends: the mission succeeds or fails, dead and missing pilots return to the squad, and the
/// enemies who still fly on the screen die.
class Event_PreLevelEnd : public LevelEventOf<EventData_PreLevelEnd> {
protected:
    void Begin() override;

private:
    void BringBack(WINGMAN_NAME pilot);

    engine::Blocks taken;           // keep the squad from being hurt, and from using skills, until the level ends
};

} // namespace Vask
