#include "world/weather/WeatherManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(WeatherManager, InitializableBehaviourBase)

} // namespace Vask
