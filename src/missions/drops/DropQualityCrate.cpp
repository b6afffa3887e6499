/*
 * Hands a crate's contents to the player and shows them. SetupCrate fills a crate and PutIn adds
 * to it; Collect then grants the items, sums up the medals and swaps items of no use for big
 * medals. Grant and its helpers change the profile and report whether the player gained something.
 * Showing is separate from giving, so an item counts even if DisplayQualityCrateOrganizer::Take
 * returns no display.
 */
#include "missions/drops/DropQualityCrate.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/constants/Drops.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "missions/drops/DropManager.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(DropQualityCrate, Drop, qualityColorParticleSystems)

void DropQualityCrate::SetupCrate(DropQuality dropQuality, DropItems content) {
    itemContent = std::move(content);
    crateQuality = dropQuality;
    int quality = int(DropQuality::GREEN);
    // Pairs the glows in list order with GREEN and the values after it. A quality without a glow
    // switches them all off.
    for (const Ref<engine::ParticleSystem>& glow : qualityColorParticleSystems) glow->object->SetActive(quality++ == int(dropQuality));
}

void DropQualityCrate::PutIn(DropQuality dropQuality, const DropItems& content) {
    // The old contents are moved out first, because SetupCrate overwrites itemContent. Adding a
    // poorer crate never lowers the quality.
    DropItems all = std::move(itemContent);
    all.insert(all.end(), content.begin(), content.end());
    SetupCrate(std::max(crateQuality, dropQuality), std::move(all));
}

void DropQualityCrate::Collect(Wingman* collectedBy) {
    constexpr int consolation = 5;      // big medals for each item that is of no use to the player
    Ref drops = GameController::Instance()->dropManager;
    drops->SetLastDropSpot(object->Position());
    Sounds::Play(SoundFxLabel::DropCrateBig);
    const Vec3 place = collectedBy ? collectedBy->object->Position() : Vec3(0);
    int medals = 0, bigMedals = 0;
    for (const auto& [item, amount] : itemContent) {
        Improvement improvement;
        // Grant has to run before SpawnFxDisplay, because it may raise the item's quality and
        // fills in the improvement to be shown.
        if (item->dropType == DropType::MEDAL) medals += amount;
        else if (item->dropType == DropType::BIG_MEDAL) bigMedals += amount;
        else if (Grant(*item, improvement)) SpawnFxDisplay(place, *item, amount, improvement);
        else bigMedals += consolation;
    }
    if (medals > 0) SpawnFxDisplay(place, {.dropType = DropType::MEDAL}, medals, {});
    if (bigMedals > 0) SpawnFxDisplay(place, {.dropType = DropType::BIG_MEDAL}, bigMedals, {});
    // For 20 medals, 3 big medals and one useless blueprint, bigMedals is 3 + 5 = 8, so the worth
    // is 20 + 8 * BIG_MEDAL_COLLECT_VALUE.
    if (const int worth = medals + bigMedals * GameConstants::Drops::BIG_MEDAL_COLLECT_VALUE) DropManager::AwardMedals(worth);
    if (!drops->currentDisplay) drops->crateDropsCollected = true;      // nothing is left to show, so the level may end
    ReturnToPool();
}

void DropQualityCrate::SpawnFxDisplay(Vec3 collectorPosition, const DropItem& dropItem, int dropAmount, Improvement improvement) const {
    if (DisplayQualityCrateOrganizer* display = DisplayQualityCrateOrganizer::Take())
        display->SetDisplayItem(dropItem, crateQuality, dropAmount, VaskUtil::WorldToScreenPoint(collectorPosition),
                                improvement.previousAircraftQuality, improvement.newUnlock);
}

// Counts the crate out here and not in Collect, so that a crate returned without being collected
// also frees its place.
void DropQualityCrate::ReturnToPool() {
    int& inTheSky = GameController::Instance()->dropManager->currentQualityDrops;
    if (inTheSky > 0) --inTheSky;
    Drop::ReturnToPool();
}

// ---- giving the contents to the player

static bool GrantCoin(const DropItem& coin) {
    // Asked again, because another crate may have given the last coin since this one was filled.
    if (!DropManager::ItemIsAllowed(coin)) return false;
    Ref game = GameController::Instance();
    ++CurrentProfile()->currentCampaign->upgradeCoins;
    // Raises the count of this run and, if the level has a saved record, the saved one too.
    // IsCoinStillHidden goes by the larger of them.
    ++game->hiddenUpgradeCoinsFound;
    if (LevelSaveData* level = UserProfile::Instance()->GetLevelSaveData(game->currentLevelData->DBItemID)) ++level->hiddenUpgradeCoinsFound;
    if (Ref achievements = AchievementManager::Instance()) achievements->UnlockAchievement("com.norvi.vask2.finderskeepers");
    return true;
}

// HARD is recorded both in the list that the two sides share and in a flag for each side.
static bool GrantDifficulty(std::string_view name) {
    GameDifficulty difficulty = GameDifficulty::EASY;
    engine::FromName(name, difficulty);
    SaveProfile& profile = *CurrentProfile();
    const CampaignFaction side = GlobalController::Instance()->selectedFaction;
    bool* isHardOpen = side == CampaignFaction::ALLIES ? &profile.hardModeUnlocked : side == CampaignFaction::AXIS ? &profile.hardModeUnlockedAxis : nullptr;
    if (difficulty == GameDifficulty::HARD) {
        if (!isHardOpen) engine::LogError("Unknown selected Faction - DropQualityCrate:158");
        else if (*isHardOpen && std::ranges::count(profile.unlockedDifficulties, difficulty) == 0) return false;
    }
    VaskUtil::AddUnique(profile.unlockedDifficulties, difficulty);
    if (isHardOpen) *isHardOpen = true;
    else engine::LogError("Unknown selected Faction - DropQualityCrate:177");
    profile.newDifficultyUnlocked = true;
    return true;
}

// Unlocks the blueprint's aircraft in the blueprint's quality. If the player has that already, unlocks the next higher quality,
// as far as the difficulty allows it. Returns false if nothing new was unlocked.
bool DropQualityCrate::GrantBlueprint(DropItem& item, Improvement& improvement) {
    Ref user = UserProfile::Instance();
    UserProfile::AircraftUnlock unlock = user->UnlockAircraft(item.itemID, int(item.itemQuality));
    if (!unlock.hasChanged) {
        const int best = DropManager::GetMaxAircraftQuality(CurrentDifficulty());
        if (item.itemQuality >= DropQuality::PURPLE || user->GetAircraftMaxQualityLevel(item.itemID) >= best) return false;
        // The step goes up from the blueprint's quality, not from the aircraft's. With a best of
        // 3, a blueprint of 1 tries 2, whether the aircraft is at 1 or at 2. If that changes
        // nothing, the item turns into medals.
        const int next = int(item.itemQuality) + 1;
        unlock = user->UnlockAircraft(item.itemID, next);
        if (unlock.hasChanged) item.itemQuality = DropQuality(next);
    }
    improvement = {unlock.currentQualityLevel, unlock.isNew};
    return unlock.hasChanged;
}

// Types without a case are given nothing here. Returning true lets Collect show them instead of
// swapping them for medals.
bool DropQualityCrate::Grant(DropItem& item, Improvement& improvement) {
    switch (item.dropType) {
        case DropType::AIRCRAFT_BLUEPRINT: return GrantBlueprint(item, improvement);
        case DropType::UPGRADE_COIN: return GrantCoin(item);
        case DropType::DIFFICULTY: return GrantDifficulty(item.itemID);
        default: return true;
    }
}

} // namespace Vask
