/*
 * Keeps the records of a save consistent as they change and as they pass through a file.
 * OnBeforeSerialize puts the current campaign's difficulty into difficultyInFile, and
 * OnAfterDeserialize takes it back only where that campaign has none of its own. Campaigns are
 * held by shared pointers and currentCampaign should point to an entry of the list, so both Copy
 * and OnAfterDeserialize rebuild that link.
 */
#include "save/profile/SaveProfile.h"

#include "core/types/SkillLabel.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "save/profile/UserProfile.h"

#include <algorithm>

namespace Vask {

// The order of the fields is that of their lines in a save.
FIELDS(Achievement, void, Identifier, PlatformIdentifier, Dlc, Progress, Steps, Name, Description, Type, IsDirty)
FIELDS(LevelSaveData, void, levelIdentity, highScore, missionObjectiveSolved, isUnlocked, newUnlocked, levelChapter,
       levelEpisode, curHighestDifficulty, oldDifficulty, difficultyChanged, hiddenUpgradeCoinsFound)
FIELDS(CampaignSaveData, void, campaign, collectedMedals, upgradeCoins, playerLevel, lastPlayedLevelID, levelSaveData,
       prologPlayed)
FIELDS(SkillSaveData, void, skillLabel, skillUnlocked, skillRank, skillAutoTriggerValueIndex, skillAutoTriggerPriority)
FIELDS(WingmanSaveData, void, wingmanAircraftID, wingmanFaction, wingmanName, wingmanSkillsSaveData)
FIELDS(AircraftSaveData, void, aircraftIdentity, unlocked, allowedCampaigns, newAircraft, aircraftOrderInSelection,
       highestAircraftQualityLevel)
FIELDS(SaveProfile, void, wingmanSaveData, campaignSaveData, aircraftSaveData, profileIndex, currentCampaign, statistics,
       axisStatistics, achievements, difficultyInFile, selectedDifficultyAlly, selectedDifficultyAxis, optionsValues,
       unlockedDifficulties, newDifficultyUnlocked, shownGameplayInfoLabels, shownTutorialBoxes, hardModeUnlocked,
       hardModeUnlockedAxis, aircraftHintShown)

void LevelSaveData::SetUnlocked(bool unlocked) {
    // Tests the old state, so it has to come before the assignment. Unlocking an open level again
    // does not make it new.
    if (unlocked && !isUnlocked) newUnlocked = true;
    isUnlocked = unlocked;
}

void LevelSaveData::SetHighestDifficulty(GameDifficulty difficulty) {
    // An equal difficulty returns here too, so finishing a level again on its highest one does not
    // set difficultyChanged.
    if (difficulty <= curHighestDifficulty) return;
    oldDifficulty = std::exchange(curHighestDifficulty, difficulty);
    difficultyChanged = true;
}

void CampaignSaveData::OnAfterDeserialize() {
    constexpr int most = 1'000'000'000;     // more than anybody gets, and far from an overflow
    // CurrentLevelUpStep and the loop in GetCurrentLevelXP work with this number, so it has to be
    // in range: 0 becomes 1, and 500 becomes 145.
    playerLevel = std::clamp(playerLevel, 1, UserProfile::CURRENT_MAX_PLAYER_LEVEL);
    collectedMedals = std::clamp(collectedMedals, 0, most);
    upgradeCoins = std::clamp(upgradeCoins, 0, most);
    for (LevelSaveData& level : levelSaveData) level.hiddenUpgradeCoinsFound = std::clamp(level.hiddenUpgradeCoinsFound, 0, 1000);
}

void AircraftSaveData::SetAircraftQualityLevel(int level) {
    highestAircraftQualityLevel = std::max(highestAircraftQualityLevel, level);
}

GameDifficulty& SaveProfile::mSelectedGameDifficulty() {
    if (currentCampaign && currentCampaign->campaign == CampaignFaction::ALLIES) return selectedDifficultyAlly;
    if (currentCampaign && currentCampaign->campaign == CampaignFaction::AXIS) return selectedDifficultyAxis;
    engine::LogError("Unknown selected Faction - UserProfile.cs");
    return difficultyInFile = GameDifficulty::EASY;
}

SaveProfile SaveProfile::Copy() const {
    SaveProfile copy = *this;
    // Up to here the copy points to the campaigns of the original. Null remains if the current one
    // is not in the list.
    copy.currentCampaign = nullptr;
    for (auto& campaign : copy.campaignSaveData) {
        // Compared before the next line replaces the pointer, because the new campaign has another
        // address.
        const bool isCurrent = campaign == currentCampaign;
        campaign = std::make_shared<CampaignSaveData>(*campaign);
        if (isCurrent) copy.currentCampaign = campaign;
    }
    return copy;
}

void SaveProfile::OnBeforeSerialize() { difficultyInFile = mSelectedGameDifficulty(); }

void SaveProfile::OnAfterDeserialize() {
    // Keeps one campaign for each side, and makes sure that the current one is among them.
    std::vector<std::shared_ptr<CampaignSaveData>> campaigns;
    std::shared_ptr<CampaignSaveData> current;
    for (const auto& campaign : campaignSaveData) {
        auto isSame = [&](const auto& other) { return other->campaign == campaign->campaign; };
        if (std::any_of(campaigns.begin(), campaigns.end(), isSame)) continue;
        campaigns.push_back(campaign);
        // Matches by side, not by address. If the list has ALLIES, AXIS and ALLIES again, and the
        // third is current, the first is kept and becomes current.
        if (currentCampaign && isSame(currentCampaign)) current = campaign;
    }
    campaignSaveData = std::move(campaigns);
    if (!current && !campaignSaveData.empty()) current = campaignSaveData.front();
    currentCampaign = current;
    // Without a campaign, mSelectedGameDifficulty would log an error and set difficultyInFile to
    // EASY, hence the test of `current`.
    if (current && mSelectedGameDifficulty() == GameDifficulty::NONE) mSelectedGameDifficulty() = difficultyInFile;
}

} // namespace Vask
