#include "frontend/widgets/ControlTextsHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ControlTextsHandler, Component)

} // namespace Vask
