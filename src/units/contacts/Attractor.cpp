#include "units/contacts/Attractor.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(Attractor, Component)

} // namespace Vask
