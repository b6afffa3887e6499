#pragma once

#include "core/types/EngineTypes.h"

#include <string>
#include <vector>

namespace engine {
class SceneObject;
}

namespace Vask {

enum class FxOffsetType : std::int32_t;

/// A spot on a unit where fire, smoke or a debuff shows.
struct FXOffsetData {
    Vec3 offset;                            // from the unit's centre; z is depth
    float radius = 0.5f;                    // effects scatter within
    int fxVisualCount = 1;                  // how many effects a debuff shows here
    bool isDonut = false;                   // effects keep innerRadius away from the middle
    float innerRadius = 0;
    FxOffsetType fxOffsetType{};
    bool customAnchor = false;              // the spot moves with a part of the unit
    std::string anchorString;               // that part's path
    std::vector<std::string> anchorPathTiles;   // the same, name by name from the unit's top
    bool animatedAnchor = false;

    Ref<engine::SceneObject> IngameAnchor;  // found while the unit is set up
};

} // namespace Vask
