/*
 * Names FontManager and its base class to FIELDS, without any fields.
 */
#include "story/FontManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FontManager, engine::Component)

} // namespace Vask
