/*
 * Answers questions about the selected profile and records what the player earns in it. The
 * lookups share FirstOf and return pointers into the profile's own lists, so whatever a caller
 * changes through them is in the next save. GiveEarnedLevels and UnlockAircraft change records and
 * report progress to the AchievementManager if there is one. Nothing here writes a file; saving is
 * left to the caller.
 */
#include "save/profile/UserProfile.h"

#include "core/constants/Player.h"
#include "core/types/SkillLabel.h"
#include "engine/object/Fields.h"
#include "save/statistics/AchievementManager.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Vask {

FIELDS(UserProfile, UpdateBaseMono, playerHealth, playerLives, debugLevelScrollSpeed, gameplayVersion, useImageEffects,
       showDebugLog, showDebugHud, showCombatInfo, showCombatInfoDamage, showCombatInfoHeal, showCombatInfoPlayer,
       showTutorials)

namespace {

/// Returns the first element that fits, or null.
template<class List, class Fits>
auto* FirstOf(List& list, const Fits& fits) {
    // Gives the address of the element in the list, not a copy, so it is void once the list moves
    // its elements.
    auto found = std::find_if(list.begin(), list.end(), fits);
    return found == list.end() ? nullptr : &*found;
}

} // namespace

CampaignSaveData* UserProfile::GetCampaignSaveData(CampaignFaction faction) const {
    if (!selectedProfile) return nullptr;
    auto* found = FirstOf(selectedProfile->campaignSaveData, [&](const auto& one) { return one->campaign == faction; });
    // The list holds shared pointers, so `found` points to one of them and the campaign is one
    // step further.
    return found ? found->get() : nullptr;
}

LevelSaveData* UserProfile::GetLevelSaveData(std::string_view levelID, int relativeIndex) const {
    if (!selectedProfile || !selectedProfile->currentCampaign) return nullptr;
    auto& levels = selectedProfile->currentCampaign->levelSaveData;
    LevelSaveData* level = FirstOf(levels, [&](const auto& one) { return one.levelIdentity == levelID; });
    if (!level) return nullptr;
    // The elements lie side by side, so the distance from the first is the index. With 64 bits,
    // adding any `relativeIndex` cannot overflow.
    const std::int64_t index = level - levels.data();
    const std::int64_t wanted = index + relativeIndex;
    // With 10 levels, 1 leads from index 7 to 8, but from 8 it would lead to 9, the last, so the
    // level itself is returned. An index of 0 takes the second test, so the last level can still
    // be found by its own ID.
    const bool isThere = relativeIndex > 0 ? wanted < std::int64_t(levels.size()) - 1 : wanted >= 0;
    return isThere ? &levels[wanted] : level;
}

WingmanSaveData* UserProfile::GetWingmanSaveData(WINGMAN_NAME pilot) const {
    if (!selectedProfile) return nullptr;
    return FirstOf(selectedProfile->wingmanSaveData, [&](const auto& one) { return one.wingmanName == pilot; });
}

std::string UserProfile::GetAircraftOf(WINGMAN_NAME pilot) const {
    const WingmanSaveData* saved = GetWingmanSaveData(pilot);
    if (!saved) return {};
    const auto isChosen = [&](const auto& aircraft) { return aircraft.DatabaseID == saved->wingmanAircraftID; };
    // While no aircraft are loaded there is nothing to compare with, and the chosen one counts as
    // installed.
    const bool isThere = preloadedAircraftData.empty() || FirstOf(preloadedAircraftData, isChosen);
    const auto* info = isThere || !preloadedWingmanData ? nullptr : preloadedWingmanData->GetSpecificWingmanInfo(pilot);
    return info ? std::string(info->wingmanStartAircraft) : saved->wingmanAircraftID;
}

std::vector<SkillSaveData>& UserProfile::GetSkillSaveData(WINGMAN_NAME pilot) const {
    static std::vector<SkillSaveData> none;
    WingmanSaveData* wingman = GetWingmanSaveData(pilot);
    // Callers get a reference and may have added something to the shared list, so it is emptied
    // before it is handed out again.
    if (!wingman) none.clear();
    return wingman ? wingman->wingmanSkillsSaveData : none;
}

SkillSaveData* UserProfile::GetSpecificSkillSaveData(WINGMAN_NAME pilot, SkillLabel skill) const {
    return FirstOf(GetSkillSaveData(pilot), [&](const auto& one) { return one.skillLabel == skill; });
}

PilotClassData* UserProfile::GetPreloadedPilotClassData(CampaignFaction campaign) const {
    for (Ref pilots : preloadedPilotData)
        if (pilots && pilots->pilotCampaign == campaign) return pilots.Get();
    return nullptr;
}

StatisticsData& UserProfile::GetStatisticsData(CampaignFaction faction) const {
    // A reference cannot say that there is nothing, unlike the pointers of the other lookups.
    if (!selectedProfile) throw std::logic_error("no profile is selected");
    return faction == CampaignFaction::ALLIES ? selectedProfile->statistics : selectedProfile->axisStatistics;
}

int UserProfile::CurrentLevelUpStep(int level) {
    using namespace GameConstants::Player;
    return int(std::floor(std::pow(float(level), LEVEL_UP_INCREASE_FACTOR) * 100 + LEVEL_UP_BASE_STEP));
}

void UserProfile::GiveEarnedLevels() {
    if (!selectedProfile) return;
    for (const auto& campaign : selectedProfile->campaignSaveData) {
        // A loop, because the medals can be worth several levels at once. They are compared as a
        // total and not used up: if they reach the steps of levels 3 and 4 but not of 5, a player
        // on level 3 ends on level 5 with two more coins.
        while (campaign->playerLevel < CURRENT_MAX_PLAYER_LEVEL && campaign->collectedMedals >= CurrentLevelUpStep(campaign->playerLevel)) {
            ++campaign->playerLevel;
            ++campaign->upgradeCoins;
            if (Ref achievements = AchievementManager::Instance()) achievements->AddProgress("com.norvi.vask2.pilottraining", 1);
        }
    }
}

int UserProfile::GetCurrentLevelXP(const CampaignSaveData& campaign) {
    int medals = campaign.collectedMedals;
    for (int level = 1; level <= campaign.playerLevel - 2; ++level) medals -= CurrentLevelUpStep(level);
    return medals;
}

UserProfile::AircraftUnlock UserProfile::UnlockAircraft(std::string_view id, int qualityLevel) {
    AircraftSaveData* aircraft = nullptr;
    if (selectedProfile) aircraft = FirstOf(selectedProfile->aircraftSaveData, [&](const auto& one) { return one.aircraftIdentity == id; });
    // A locked aircraft goes on whatever the quality. An unlocked one needs a better quality: with
    // 2 stored, 2 returns here and 3 goes on.
    if (!aircraft || (aircraft->unlocked && aircraft->highestAircraftQualityLevel >= qualityLevel)) return {};

    // Filled in before the record changes, because afterwards the old state is gone.
    AircraftUnlock unlock{.hasChanged = true, .isNew = !aircraft->unlocked, .currentQualityLevel = aircraft->highestAircraftQualityLevel};
    aircraft->SetAircraftQualityLevel(qualityLevel);
    if (unlock.isNew) {
        aircraft->unlocked = true;
        // An aircraft raised from 1 to 3 reports 1, its old quality, but a new one with 0 stored
        // that is unlocked at 3 reports 3.
        unlock.currentQualityLevel = aircraft->highestAircraftQualityLevel;
        if (Ref achievements = AchievementManager::Instance()) achievements->AddProgress("com.norvi.vask2.privatefleet", 1);
    }
    aircraft->newAircraft = true;
    // Comes last, so that listeners find the finished record.
    OnAircraftUnlock();
    return unlock;
}

int UserProfile::GetAircraftMaxQualityLevel(std::string_view id) const {
    if (!selectedProfile) return 0;
    auto* aircraft = FirstOf(selectedProfile->aircraftSaveData, [&](const auto& one) { return one.unlocked && one.aircraftIdentity == id; });
    return aircraft ? aircraft->highestAircraftQualityLevel : 0;
}

} // namespace Vask
