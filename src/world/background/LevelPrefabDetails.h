#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Bounds.h"

namespace Vask {

/// Stands at the top of a level's map and says how large it is: tiles and water count, decoration does not.
class LevelPrefabDetails : public Component {
public:
    engine::Bounds LevelBounds;
    bool lockBounds = false;

    void RecalculateLevelBounds();
};

} // namespace Vask
