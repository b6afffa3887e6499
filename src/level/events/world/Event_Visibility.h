#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class Wingman;

/// Hides, shows or fades pilots of the squad; in a stealth mission it can hide them from the enemy.
class Event_Visibility : public LevelEventOf<EventData_Visibility> {
protected:
    void Begin() override;

private:
    void Show(Wingman& wingman) const;
};

} // namespace Vask
