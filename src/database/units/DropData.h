#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/MissionTypes.h"

#include <string>
#include <vector>

namespace Vask {

/// What may fall out of a bag.
struct DropItem {
    DropType dropType = DropType::NONE;
    std::string itemID;                     // a bag in a crate, an aircraft of a blueprint, the name of a difficulty
    DropQuality itemQuality = DropQuality::COMMON;
    int dropAmountMin = 1;
    int dropAmountMax = 1;
    float dropChance = 1;
};

/// A named set of drops.
struct DropBag {
    std::string dropBagID;
    std::string dropBagName;
    std::vector<DropItem> dropItems;
    float dropBagBaseChance = 1;
    DropQuality dropQuality = DropQuality::COMMON;
    bool useIndividualChances = true;
    bool stopDroppingAfterFirstDrop = false;
};

/// What a unit drops on one difficulty. Units have a list of them, the easiest first.
struct DropConfiguration {
    GameDifficulty gameDifficulty = GameDifficulty::NONE;
    std::string dropBagID;
    float dropBagDropModifier = 1;

    float dropBagDropChance = 1;            // worked out with the bag when the unit is set up
    const DropBag* dropBagData = nullptr;
};

} // namespace Vask
