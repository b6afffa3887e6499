#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Turns the weather off, or changes it and lasts until the change is complete.
class Event_WeatherModification : public LevelEventOf<EventData_WeatherModification> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    void OnWeatherChanged();
};

} // namespace Vask
