#pragma once

#include "core/Singleton.h"
#include "core/types/FrontendTypes.h"
#include "database/pilots/PilotData.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

class LevelData;
enum class SkillLabel : std::int32_t;

/// Reads and changes the selected profile for the menus: skills, the level map, who flies which aircraft. After the
/// splash another profile may be selected, so do not keep the pointers that these functions return.
class UserProfileController : public Singleton<UserProfileController> {
public:
    using SkillInfo = PilotClassData::SkillInfo;
    using Skills = std::vector<SkillSaveData>;

    engine::Event<> UpdateCoins;            // raised to update displays of the coins
    engine::Event<> MedalsReset;            // raised when a reset of skills has taken the medals towards the next player level

    // ---- skills
    /// Returns a pilot by the order in the menus, or _MAX for an index out of range.
    static WINGMAN_NAME GetWingmanNameByIndex(int idx, CampaignFaction faction);
    bool IsAnySkillLearned(CampaignFaction faction) const;
    /// Returns whether the skill is locked, can be learned or is learned. Learns a start skill that is not learned yet.
    SkillState GetSkillState(const SkillInfo& skillInfo, WINGMAN_NAME wingman);
    /// Learns a skill, pays for it unless `noCost` is set, and saves. Returns false if it is learned already, or too expensive.
    bool RequestSkillUpgradeInProfile(const SkillInfo& skillInfo, WINGMAN_NAME wingman, bool noCost);
    static bool CheckIsSkillUpgraded(const Skills& skillSave, const SkillInfo& skillInfo);
    bool CheckSkillDependencies(const Skills& skillSave, const SkillInfo& skillInfo) const;
    void CheckForAchievement() const;
    int GetUpgradeCoinCount() const;
    /// Gives the coins back, takes the medals earned within the player's level, and saves.
    void ResetAllSkills(CampaignFaction faction, const PilotClassData& pilotData);
    /// Returns the coins that the pilot's skills had cost. Start skills stay learned.
    int ResetAllSkills(WINGMAN_NAME resetWingman, const std::vector<SkillInfo>& wingmanSkillInfo);
    const PilotSkillData::Skill* GetAircraftSkillData(SkillLabel skillLabel) const;

    // ---- levels. GUIDs are empty and records null where there are none.
    std::string GetPrologLevelID(CampaignFaction campaign) const;
    std::string GetOutroID(CampaignFaction campaign) const;
    /// These return true when the chapter or level is open.
    bool GetChapterLockState(int chapter, CampaignFaction faction) const;
    bool GetLevelLockState(int chapter, int episode, CampaignFaction faction) const;
    /// Without the outro.
    std::vector<LevelSaveData*> GetLevelSaveDataForChapter(int chapter, CampaignFaction faction) const;
    /// Null if the chapter is locked.
    LevelSaveData* GetLevelSaveData(int chapter, int episode, CampaignFaction faction) const;
    LevelSaveData* GetLevelSaveDataByGUID(std::string_view guid, CampaignFaction faction) const;
    // Before anything was played, these return 1, or the place of the first level's pin.
    int GetLastPlayedChapter(CampaignFaction faction) const;
    int GetLastPlayedEpisodeNumer(CampaignFaction faction) const;
    Vec2 GetLastPlayedLevelPinPos(CampaignFaction faction) const;
    /// In the selected campaign; null after its last level.
    LevelData* GetNextLevelData(const LevelData& curLevelData) const;

    // ---- aircraft
    std::vector<AircraftSaveData*> GetAircraftSaveData(CampaignFaction faction) const;
    /// Gives the pilot another aircraft, and saves. Returns false for a pilot without a record.
    bool SetAircraftForWingman(WINGMAN_NAME wingmanName, std::string_view aircraftID);
    std::string GetAircraftIDByWingman(WINGMAN_NAME wingmanName) const;

private:
    bool IsMet(const Skills& skillSave, std::string_view dependency) const;
    LevelSaveData* LastPlayed(CampaignFaction faction) const;
};

} // namespace Vask
