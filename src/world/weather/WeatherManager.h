#pragma once

#include "core/update/InitializableBehaviour.h"

namespace Vask {

/// The weather of a level.
class WeatherManager : public InitializableBehaviour<> {
public:
    void ToggleWeather(bool /*show*/, float /*duration*/, bool /*includeSound*/) {}

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
