#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/HudTypes.h"
#include "save/profile/OptionsValueContainer.h"
#include "save/statistics/Achievement.h"
#include "save/statistics/StatisticsData.h"

#include <memory>
#include <string>
#include <vector>

namespace Vask {

enum class SkillLabel : std::int32_t;

/// What has been reached in a level.
struct LevelSaveData {
    std::string levelIdentity;                          // the level's GUID
    int highScore = 0;
    bool missionObjectiveSolved = false;
    bool isUnlocked = false;
    bool newUnlocked = false;                           // not shown to the player yet
    int levelChapter = 0;
    int levelEpisode = 0;
    GameDifficulty curHighestDifficulty = GameDifficulty::NONE;     // on which the level was finished
    GameDifficulty oldDifficulty = GameDifficulty::NONE;            // the highest one before curHighestDifficulty
    bool difficultyChanged = false;                     // not shown to the player yet
    int hiddenUpgradeCoinsFound = 0;

    /// Unlocking a locked level makes it new. Clear `newUnlocked` afterwards if the player is not to be told.
    void SetUnlocked(bool unlocked);
    /// Lower difficulties than the highest are ignored.
    void SetHighestDifficulty(GameDifficulty difficulty);
};

/// How far the player has come in a campaign.
struct CampaignSaveData {
    CampaignFaction campaign = CampaignFaction::ALLIES;
    int collectedMedals = 0;                            // in total; they raise the player's level
    int upgradeCoins = 3;                               // to spend on skills
    int playerLevel = 1;
    std::string lastPlayedLevelID = "CHAPTER_0_LEVEL_1";
    std::vector<LevelSaveData> levelSaveData;           // sorted by chapter and episode
    bool prologPlayed = false;

    void OnAfterDeserialize();
};

/// One rank of a skill, which is a node of its own in the pilot's skill tree.
struct SkillSaveData {
    SkillLabel skillLabel{};
    bool skillUnlocked = false;
    int skillRank = 0;
    // The computer uses the skill at a threshold, such as a number of enemies. Players choose the threshold in the menu.
    int skillAutoTriggerValueIndex = -1;                // index of the chosen threshold; -1 until the default is set
    int skillAutoTriggerPriority = 1;                   // from 1; the computer chooses at random, lower numbers more often
};

struct WingmanSaveData {
    std::string wingmanAircraftID;
    CampaignFaction wingmanFaction = CampaignFaction::ALLIES;
    WINGMAN_NAME wingmanName = WINGMAN_NAME::DORRAN_QUILL;
    std::vector<SkillSaveData> wingmanSkillsSaveData;
};

struct AircraftSaveData {
    std::string aircraftIdentity;                       // its GUID
    bool unlocked = false;
    std::vector<CampaignFaction> allowedCampaigns;
    bool newAircraft = false;                           // got or improved, and not shown to the player yet
    int aircraftOrderInSelection = 0;
    int highestAircraftQualityLevel = 0;

    /// Lower levels than the highest are ignored.
    void SetAircraftQualityLevel(int level);
};

/// All that a player has earned and chosen.
struct SaveProfile {
    std::vector<WingmanSaveData> wingmanSaveData;
    std::vector<std::shared_ptr<CampaignSaveData>> campaignSaveData;
    std::vector<AircraftSaveData> aircraftSaveData;
    int profileIndex = 0;
    std::shared_ptr<CampaignSaveData> currentCampaign;  // one of the campaigns above
    StatisticsData statistics;                          // of the allies
    StatisticsData axisStatistics;
    std::vector<Achievement> achievements;
    GameDifficulty selectedDifficultyAlly = GameDifficulty::NONE;
    GameDifficulty selectedDifficultyAxis = GameDifficulty::NONE;
    OptionsValueContainer optionsValues;
    std::vector<GameDifficulty> unlockedDifficulties;
    bool newDifficultyUnlocked = false;                 // not shown to the player yet
    std::vector<GameplayInfoLabelType> shownGameplayInfoLabels;
    std::vector<TutorialType> shownTutorialBoxes;
    bool hardModeUnlocked = false;                      // in the allied campaign
    bool hardModeUnlockedAxis = false;
    bool aircraftHintShown = false;

    /// The difficulty of the current campaign. Without a campaign it is EASY, and changes to it are lost.
    GameDifficulty& mSelectedGameDifficulty();

    /// Returns a copy that shares no campaigns with this profile.
    SaveProfile Copy() const;

    void OnBeforeSerialize();
    void OnAfterDeserialize();

    GameDifficulty difficultyInFile = GameDifficulty::NONE;     // only in the save file: the difficulty of the current campaign
};

} // namespace Vask
