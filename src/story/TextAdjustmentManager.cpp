/*
 * Names TextAdjustmentManager and its base class to FIELDS, without any fields.
 */
#include "story/TextAdjustmentManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(TextAdjustmentManager, Component)

} // namespace Vask
