#include "story/cutscenes/ComicStripArea.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ComicStripArea, UpdateBaseMono)

} // namespace Vask
