#include "story/TextAdjustmentManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(TextAdjustmentManager, engine::Component)

} // namespace Vask
