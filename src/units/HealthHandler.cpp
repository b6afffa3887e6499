/*
 * Counts requests for immortality: after two with true, one false still leaves the unit immortal.
 */
#include "units/HealthHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HealthHandler, UpdateBaseMono)

void HealthHandler::SetImmortal(bool value) {
    if (value) immortality.Add();
    else immortality.Release();
}

} // namespace Vask
