#pragma once

#include "core/types/SkillTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "database/units/DropData.h"

#include <string_view>
#include <utility>
#include <vector>

namespace Vask {

class Drop;
class IHaveRenderer;
struct ALTITUDE;

/// Decides what destroyed enemies leave behind.
class DropManager : public InitializableBehaviour<> {
public:
    /// Null for an id that nobody knows.
    const DropBag* GetSpecificDropBag(std::string_view /*id*/) const { return nullptr; }
    /// By chance. `bagInBag` tells how deep it lies in others.
    std::vector<std::pair<DropItem, int>> GetRandomDropItems(const DropBag* /*dropBag*/, int /*bagInBag*/) { return {}; }
    /// Items with how many there are of each. So far nothing falls.
    std::vector<Drop*> DropSpecificItems(const std::vector<std::pair<DropItem, int>>& /*items*/, Vec3 /*dropPosition*/,
                                         IHaveRenderer* /*rendererObject*/, bool /*manualEnableCollectability*/,
                                         float /*emissionRadius*/) { return {}; }
    /// A crate on a parachute, and one that teaches a skill.
    void SpawnPowerUp(Vec2 /*position*/, const ALTITUDE* /*dropAltitude*/, float /*emissionModifier*/, bool /*onlyWeaponAllowed*/) {}
    void SpawnPowerUp(Vec2 /*position*/, WINGMAN_NAME /*wingmanName*/, SkillLabel /*skillLabel*/, int /*skillRank*/, int /*skillDisplayId*/,
                      bool /*manipulateSaveGame*/, const ALTITUDE* /*dropAltitude*/, float /*emissionModifier*/) {}

    // What skills make of the drops.
    float dropRateModifier = 1;             // times the drop score of a kill
    float rareDropChanceModifier = 1;       // times the chances of quality crates
    float medalDropChanceModifier = 1;      // times the roll that a medal's chance has to reach

    Ref<Component> currentDisplay;      // of the crate that is being opened
    int currentQualityDrops = 0;
    int finalMedalsCollected = 0;
    bool crateDropsCollected = false;

protected:
    Routine InitializeInternalAsync() override { co_return; }
};

} // namespace Vask
