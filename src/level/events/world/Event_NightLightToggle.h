#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Switches the lights of the map on or off; they may flicker first.
class Event_NightLightToggle : public LevelEventOf<EventData_NightLightToggle> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    Routine FlickeringLightsCoroutine(bool show, float duration);
};

} // namespace Vask
