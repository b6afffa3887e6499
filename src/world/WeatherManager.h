#pragma once

#include "core/InitializableBehaviour.h"

namespace Vask {

/// The weather of a level.
class WeatherManager : public InitializableBehaviour<> {
protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
