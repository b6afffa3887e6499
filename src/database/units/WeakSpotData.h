#pragma once

#include "database/units/ColliderData.h"
#include "database/units/DebuffData.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {
class Template;
}

namespace Vask {

/// A part of a unit that can be destroyed by itself, such as a turret or an engine.
struct WeakSpotData {
    struct WeakSpotReplacementObject {
        Ref<engine::Template> replacementObject;
        Vec3 localPosition;
        float delay = 0;
    };

    HighlightTargets highlightTarget = HighlightTargets::Both;
    std::string localPath;                  // path of the unit's child object that is the weak spot
    bool isOptional = false;                // the unit can die while this weak spot still lives
    int health = 100;
    std::vector<int> weaponSlotIndexes;     // weapon slots of the unit that are lost with it
    std::optional<ColliderSketch> colliderSketch;
    std::vector<WeakSpotReplacementObject> replacementObjects;
    bool destroySelfAfterDeath = true;
    float destroySelfDelay = 0;
    int colliderIndex = 0;
    std::optional<ImmunityData> immunities;
};

} // namespace Vask
