#include "story/dialogue/ScrollingText.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ScrollingText, Component)

} // namespace Vask
