#pragma once

#include "database/events/EventData_World.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

/// Changes the weather and lasts until that is done, or turns it off.
class Event_WeatherModification : public LevelEventOf<EventData_WeatherModification> {
protected:
    void Begin() override;
    void GiveBack() override;

private:
    void OnWeatherChanged();
};

} // namespace Vask
