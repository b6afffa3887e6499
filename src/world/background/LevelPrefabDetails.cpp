#include "world/background/LevelPrefabDetails.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(engine::Bounds, void, center, extents)
FIELDS(LevelPrefabDetails, Component, LevelBounds)

} // namespace Vask
