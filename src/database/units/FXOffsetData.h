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
    Vec3 offset;                            // from the centre of the unit or weak spot that shows the effect; z is depth
    float radius = 0.5f;                    // effects appear at random places within it
    int fxVisualCount = 1;                  // how many effects a debuff shows here
    bool isDonut = false;                   // effects keep innerRadius away from the middle
    float innerRadius = 0;
    FxOffsetType fxOffsetType{};
    bool customAnchor = false;              // the spot is on a part of the unit, and shows the debuffs of that part's weak spot
    std::string anchorString;               // not used: the list below counts
    std::vector<std::string> anchorPathTiles;   // the names on the path to that part; the first one stands for the unit itself
    bool animatedAnchor = false;

    Ref<engine::SceneObject> IngameAnchor;  // the object at that path, found while the unit is set up
};

} // namespace Vask
