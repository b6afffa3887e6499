#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Bounds.h"

namespace Vask {

/// Says how large a level's map is: tiles and water count, decoration does not. Belongs on the top object of the map's scene.
class LevelPrefabDetails : public Component {
public:
    engine::Bounds LevelBounds;
    bool lockBounds = false;

    void RecalculateLevelBounds();
};

} // namespace Vask
