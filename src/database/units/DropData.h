#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/MissionTypes.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Data;
class FieldReader;
}

namespace Vask {

/// An item that a bag may drop.
struct DropItem {
    DropType dropType = DropType::NONE;
    std::string itemID = {};                // the crate's bag, the blueprint's aircraft, or the difficulty that the item unlocks
    DropQuality itemQuality = DropQuality::COMMON;
    int dropAmountMin = 1;
    int dropAmountMax = 1;
    // The chance (0..1) that this item drops. Without the bag's `useIndividualChances`, one item drops, and this is its weight.
    // When an enemy drops a bag and chance picks no item, the likeliest item drops.
    float dropChance = 1;

    bool IsCrate() const { return dropType == DropType::QUALITY_CRATE; }
    /// Returns a new item of this type, with its amount.
    static std::pair<std::shared_ptr<DropItem>, int> Some(DropType type, int amount);
    /// Called by the builder. Checks that `itemID` names what the type needs; an aircraft may be given by its name.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

/// Items of bags, each with its amount.
using DropItems = std::vector<std::pair<std::shared_ptr<DropItem>, int>>;

/// A named set of drops.
struct DropBag {
    std::string dropBagID;
    std::string dropBagName;
    std::vector<std::shared_ptr<DropItem>> dropItems;
    float dropBagBaseChance = 1;
    DropQuality dropQuality = DropQuality::COMMON;
    bool useIndividualChances = true;
    bool stopDroppingAfterFirstDrop = false;
};

/// What a unit drops on one difficulty. Units have a list of them, the easiest first.
struct DropConfiguration {
    GameDifficulty gameDifficulty = GameDifficulty::NONE;
    Guid<DropBag> dropBagID;
    float dropBagDropModifier = 1;

    float dropBagDropChance = 1;            // this and the next are set while the unit is set up
    DropBag* dropBagData = nullptr;
};

} // namespace Vask
