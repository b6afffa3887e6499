#pragma once

#include "core/Singleton.h"
#include "core/types/FrontendTypes.h"
#include "database/pilots/PilotData.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

class LevelData;
enum class SkillLabel : std::int32_t;

/// What the menus ask of the selected profile and change in it: skills, the level map, who flies what. It keeps nothing
/// of a profile, which may be another one after the splash; do not keep the pointers that it gives either.
class UserProfileController : public Singleton<UserProfileController> {
public:
    using SkillInfo = PilotClassData::SkillInfo;
    using Skills = std::vector<SkillSaveData>;

    engine::Event<> UpdateCoins;            // for those who show them
    engine::Event<> MedalsReset;            // a reset of skills has cost the way to the next player level

    // ---- skills
    /// In the order of the menus; _MAX for a slot that there is not.
    static WINGMAN_NAME GetWingmanNameByIndex(int idx, CampaignFaction faction);
    bool IsAnySkillLearned(CampaignFaction faction) const;
    /// A start skill is learned by asking.
    SkillState GetSkillState(const SkillInfo& skillInfo, WINGMAN_NAME wingman);
    /// False when it is learned already, or too dear. What is bought is not saved: the screen does so when it is left.
    bool RequestSkillUpgradeInProfile(const SkillInfo& skillInfo, WINGMAN_NAME wingman, bool noCost);
    static bool CheckIsSkillUpgraded(const Skills& skillSave, const SkillInfo& skillInfo);
    bool CheckSkillDependencies(const Skills& skillSave, const SkillInfo& skillInfo) const;
    void CheckForAchievement() const;
    int GetUpgradeCoinCount() const;
    /// Gives the coins back, takes the medals earned within the player's level, and saves.
    void ResetAllSkills(CampaignFaction faction, const PilotClassData& pilotData);
    /// The coins that the pilot's skills had cost. Start skills stay.
    int ResetAllSkills(WINGMAN_NAME resetWingman, const std::vector<SkillInfo>& wingmanSkillInfo);
    const PilotSkillData::Skill* GetAircraftSkillData(SkillLabel skillLabel) const;

    // ---- levels. GUIDs are empty and records null where there are none.
    std::string GetPrologLevelID(CampaignFaction campaign) const;
    std::string GetOutroID(CampaignFaction campaign) const;
    /// True when it is open.
    bool GetChapterLockState(int chapter, CampaignFaction faction) const;
    bool GetLevelLockState(int chapter, int episode, CampaignFaction faction) const;
    /// Without the outro.
    std::vector<LevelSaveData*> GetLevelSaveDataForChapter(int chapter, CampaignFaction faction) const;
    /// Only of a chapter that is open.
    LevelSaveData* GetLevelSaveData(int chapter, int episode, CampaignFaction faction) const;
    LevelSaveData* GetLevelSaveDataByGUID(std::string_view guid, CampaignFaction faction) const;
    // 1, and the first level's pin, before anything was played.
    int GetLastPlayedChapter(CampaignFaction faction) const;
    int GetLastPlayedEpisodeNumer(CampaignFaction faction) const;
    Vec2 GetLastPlayedLevelPinPos(CampaignFaction faction) const;
    /// In the selected campaign; null after its last level.
    LevelData* GetNextLevelData(const LevelData& curLevelData) const;

    // ---- aircraft
    std::vector<AircraftSaveData*> GetAircraftSaveData(CampaignFaction faction) const;
    /// Saves a change. False for a pilot without a record.
    bool SetAircraftForWingman(WINGMAN_NAME wingmanName, std::string_view aircraftID);
    std::string GetAircraftIDByWingman(WINGMAN_NAME wingmanName) const;

private:
    bool IsMet(const Skills& skillSave, std::string_view dependency) const;
    LevelSaveData* LastPlayed(CampaignFaction faction) const;
};

} // namespace Vask
