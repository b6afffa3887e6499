#pragma once

#include "database/events/EventData_Stage.h"
#include "engine/base/BlockCount.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Ends the fighting before a level ends: the mission is decided, the whole squad comes together, safe and sound, and the
/// last enemies fall.
class Event_PreLevelEnd : public LevelEventOf<EventData_PreLevelEnd> {
protected:
    void Begin() override;

private:
    void BringBack(WINGMAN_NAME pilot);

    engine::Blocks taken;           // keep the squad from being hurt, and from using skills, until the level ends
};

} // namespace Vask
