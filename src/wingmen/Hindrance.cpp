/*
 * Lists `type` in the FIELDS of Hindrance, but not `active`.
 */
#include "wingmen/Hindrance.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(Hindrance, Component, type)

} // namespace Vask
