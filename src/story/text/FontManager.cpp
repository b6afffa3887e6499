#include "story/text/FontManager.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FontManager, Component)

} // namespace Vask
