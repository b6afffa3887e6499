#include "story/text/TextAdjustmentManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(TextAdjustmentManager, Component)

} // namespace Vask
