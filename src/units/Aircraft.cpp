#include "units/Aircraft.h"

#include "core/VaskTime.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(Aircraft, UpdateBaseMono)

Aircraft::Aircraft() : timeRef(&VaskTime::gameplayAndFX) {}

} // namespace Vask
