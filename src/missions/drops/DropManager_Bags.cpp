/*
 * Draws at random what an enemy's bag drops and what a crate holds. GetRandomDropItems leaves
 * crates in its result as plain entries, while GetRandomCrateItem opens nested bags through
 * GetItemsOfABag and PutIntoCrate, which lead back to each other until the depth limit. Both paths
 * ask ItemIsAllowed, which looks at the profile and the running level, so a result fits the moment
 * of the draw. If nothing suits, OrDefaultItem supplies medals; just a null bag given to
 * GetRandomDropItems yields an empty list.
 */
#include "missions/drops/DropManager.h"

#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/EventDataPreloader.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"

#include <algorithm>

namespace Vask {

// The highest `bagInBag`, because a bag may contain itself. In a crate, each bag counts twice.
static constexpr int deepestBag = 10;

// Returns null if the global data is not there or no bag has this ID. The pointer leads into the
// vector itself, so it dies when dropBags is resized.
DropBag* DropManager::GetSpecificDropBag(std::string_view dropBagID) const {
    Ref records = EventDataPreloader::Instance();
    if (!records || !records->globalData) return nullptr;
    std::vector<DropBag>& bags = records->globalData->dropBags;
    const auto found = std::ranges::find(bags, dropBagID, &DropBag::dropBagID);
    return found == bags.end() ? nullptr : &*found;
}

static float DrawChance() { return engine::Random::Play().Value(); }

// Adds the item to the list, in a random amount between the item's own limits. Does nothing if the list has it already.
static void PutIn(DropItems& items, const std::shared_ptr<DropItem>& item) {
    // Compares shared_ptrs, so a duplicate is the same object, not an equal one. An item met twice
    // through nested bags keeps its first amount.
    if (std::ranges::count(items, item, &DropItems::value_type::first) == 0)
        items.emplace_back(item, engine::Random::Play().Int(item->dropAmountMin, item->dropAmountMax + 1));
}

static DropItems OrDefaultItem(DropItems items) {
    if (items.empty()) items.push_back(DropItem::Some(DropType::BIG_MEDAL, 3));
    return items;
}

float DropManager::WeightOf(const DropItem& item) const { return item.dropChance * (item.IsCrate() ? rareDropChanceModifier : 1); }

// ---- what a destroyed enemy drops

DropItems DropManager::GetRandomDropItems(DropBag* dropBag, int bagInBag) const {
    if (!dropBag) return {};
    if (bagInBag > deepestBag) return OrDefaultItem({});
    std::vector<std::shared_ptr<DropItem>>& choice = dropBag->dropItems;
    DropItems items;
    if (dropBag->stopDroppingAfterFirstDrop) {
        // This flag outranks the chances: the first allowed item in list order is taken without a
        // draw.
        const auto first = std::ranges::find_if(choice, [](const auto& item) { return ItemIsAllowed(*item); });
        if (first != choice.end()) PutIn(items, *first);
    } else if (dropBag->useIndividualChances) {
        // Sorts the caller's bag itself, not a copy, so the new order stays for later calls.
        std::ranges::stable_sort(choice, {}, &DropItem::dropChance);
        for (const auto& item : choice)
            if (item->dropChance >= DrawChance() * (item->IsCrate() ? rareDropChanceModifier : 1) && ItemIsAllowed(*item)) PutIn(items, item);
    } else {
        // Gives each item a slice of 0 to 1 by its weight. Weights 1 and 3 give 0 to 0.25 and 0.25
        // to 1, so a draw of 0.6 takes the second. Items that are not allowed keep their slice; a
        // draw inside it takes nothing and leaves the choice to the code below.
        float total = 0, lower = 0;
        for (const auto& item : choice) total += WeightOf(*item);
        const float drawn = DrawChance();
        for (const auto& item : choice) {
            const float upper = lower + WeightOf(*item) / total;
            // Neighbouring slices share their border, so items.empty() keeps a draw of exactly
            // 0.25 from taking both.
            if (items.empty() && lower <= drawn && drawn <= upper && ItemIsAllowed(*item)) PutIn(items, item);
            lower = upper;
        }
    }
    if (!items.empty()) return items;

    std::shared_ptr<DropItem> likeliest;
    // Strictly greater, so the first of equal chances wins and an item with chance 0 is never
    // chosen. rareDropChanceModifier plays no part here.
    for (const auto& item : choice)
        if (item->dropChance > (likeliest ? likeliest->dropChance : 0) && ItemIsAllowed(*item)) likeliest = item;
    if (likeliest) PutIn(items, likeliest);
    return OrDefaultItem(std::move(items));
}

// ---- what is in a crate

DropItems DropManager::GetRandomCrateItem(const DropBag* dropBag) const {
    DropItems items;
    GetItemsOfABag(items, dropBag, 0);
    return OrDefaultItem(std::move(items));
}

bool DropManager::GetItemsOfABag(DropItems& items, const DropBag* dropBag, int bagInBag) const {
    // The outermost bag counts as 1. PutIntoCrate adds one more on the way in, so nested bags
    // count 3, 5, 7 and 9. The next would be 11 and is refused, which ends a bag that contains
    // itself.
    if (!dropBag || ++bagInBag > deepestBag) return false;
    return dropBag->useIndividualChances ? GetRandomCrateItemIndividualChance(items, *dropBag, bagInBag)
                                         : GetRandomCrateItemCombinedChance(items, *dropBag, bagInBag);
}

bool DropManager::PutIntoCrate(DropItems& items, const std::shared_ptr<DropItem>& item, int bagInBag) const {
    if (item->IsCrate()) return GetItemsOfABag(items, GetSpecificDropBag(item->itemID), bagInBag + 1);
    PutIn(items, item);
    return true;
}

bool DropManager::GetRandomCrateItemIndividualChance(DropItems& items, const DropBag& dropBag, int bagInBag) const {
    bool hasGiven = false;
    for (const auto& item : dropBag.dropItems) {
        if (ItemIsAllowed(*item) && DrawChance() <= WeightOf(*item)) hasGiven |= PutIntoCrate(items, item, bagInBag);
        if (hasGiven && dropBag.stopDroppingAfterFirstDrop) break;
    }
    return hasGiven;
}

bool DropManager::GetRandomCrateItemCombinedChance(DropItems& items, const DropBag& dropBag, int bagInBag) const {
    std::vector<std::shared_ptr<DropItem>> candidates;
    std::ranges::copy_if(dropBag.dropItems, std::back_inserter(candidates), [this](const auto& item) { return IsValidItem(*item, 0); });
    float total = 0, reached = 0;
    for (const auto& item : candidates) total += WeightOf(*item);
    const float drawn = DrawChance();
    for (const auto& item : candidates) {
        reached += WeightOf(*item);
        // Once the draw is reached, it stays reached for the later candidates, so a crate that
        // gives nothing passes the turn on. With weights 1, 1 and 2 and a draw of 0.3, the second
        // is tried, then the third, never the first.
        if (drawn <= reached / total && PutIntoCrate(items, item, bagInBag)) return true;
    }
    return false;
}

bool DropManager::IsValidItem(const DropItem& item, int bagInBag) const {
    return item.IsCrate() ? BagContainsValidItem(GetSpecificDropBag(item.itemID), bagInBag) : ItemIsAllowed(item);
}

// Counts one for each bag where opening counts two, so a bag can pass although its valid item lies
// too deep to be reached.
bool DropManager::BagContainsValidItem(const DropBag* dropBag, int bagInBag) const {
    return dropBag && bagInBag <= deepestBag &&
           std::ranges::any_of(dropBag->dropItems, [&](const auto& item) { return IsValidItem(*item, bagInBag + 1); });
}

// ---- whether the player can still use an item

int DropManager::GetMaxAircraftQuality(GameDifficulty difficulty) {
    return difficulty >= GameDifficulty::EASY && difficulty <= GameDifficulty::HARD ? int(difficulty) + 1 : 0;
}

static bool IsBlueprintOfUse(SaveProfile& profile, std::string_view aircraftID) {
    if (!DatabaseLoadingHelper::Instance()->GetAbstractAircraftData(aircraftID)) return false;      // its DLC is not installed
    const auto aircraft = std::ranges::find(profile.aircraftSaveData, aircraftID, &AircraftSaveData::aircraftIdentity);
    return aircraft == profile.aircraftSaveData.end() || !aircraft->unlocked ||
           aircraft->highestAircraftQualityLevel < DropManager::GetMaxAircraftQuality(profile.mSelectedGameDifficulty());
}

static bool IsCoinStillHidden() {
    Ref game = GameController::Instance();
    const LevelData& level = *game->currentLevelData;
    const LevelSaveData* earlier = UserProfile::Instance()->GetLevelSaveData(level.DBItemID);
    // Takes the larger count, not the sum, because GrantCoin raises both for the same coin. With 3
    // coins in the level, 2 saved and 1 found in this run, 2 < 3 means that one is still hidden.
    return std::max(game->hiddenUpgradeCoinsFound, earlier ? earlier->hiddenUpgradeCoinsFound : 0) < level.levelMaxHiddenUpgradeCoins;
}

static bool IsDifficultyClosed(const SaveProfile& profile, std::string_view name) {
    GameDifficulty difficulty = GameDifficulty::HARD;
    engine::FromName(name, difficulty);
    if (difficulty != GameDifficulty::HARD) return std::ranges::count(profile.unlockedDifficulties, difficulty) == 0;
    switch (GlobalController::Instance()->selectedFaction) {
        case CampaignFaction::ALLIES: return !profile.hardModeUnlocked;
        case CampaignFaction::AXIS: return !profile.hardModeUnlockedAxis;
        default: return engine::LogError("Unknown selected Faction - DropManager:614"), false;
    }
}

bool DropManager::ItemIsAllowed(const DropItem& dropItem) {
    switch (dropItem.dropType) {
        case DropType::AIRCRAFT_BLUEPRINT: return IsBlueprintOfUse(*CurrentProfile(), dropItem.itemID);
        case DropType::UPGRADE_COIN: return IsCoinStillHidden();
        case DropType::DIFFICULTY: return IsDifficultyClosed(*CurrentProfile(), dropItem.itemID);
        default: return true;
    }
}

} // namespace Vask
