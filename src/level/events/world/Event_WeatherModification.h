#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Turns off the weather except for fog, or changes the weather and lasts until the change is complete.
class Event_WeatherModification : public LevelEventOf<EventData_WeatherModification> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    void OnWeatherChanged();
};

} // namespace Vask
