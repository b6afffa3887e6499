#pragma once

#include "core/Singleton.h"
#include "core/types/FrontendTypes.h"
#include "database/pilots/PilotData.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

class LevelData;
enum class SkillLabel : std::int32_t;

/// Reads and changes the selected profile for the menus: skills, levels and the pilots' aircraft. Do not keep the returned
/// pointers, because a return to the splash screen unloads the profile.
class UserProfileController : public Singleton<UserProfileController> {
public:
    using SkillInfo = PilotClassData::SkillInfo;
    using Skills = std::vector<SkillSaveData>;

    engine::Event<> UpdateCoins;            // raised to update displays of the coins
    engine::Event<> MedalsReset;            // raised after a reset of skills, which costs medals

    // ---- skills
    /// Returns a pilot by the order in the menus, or _MAX for an index out of range.
    static WINGMAN_NAME GetWingmanNameByIndex(int idx, CampaignFaction faction);
    bool IsAnySkillLearned(CampaignFaction faction) const;
    /// Returns whether the skill is locked, can be learned or is learned. Also learns a start
    /// skill, which the pilot has from the beginning, if it is not marked as learned yet.
    SkillState GetSkillState(const SkillInfo& skillInfo, WINGMAN_NAME wingman);
    /// Learns a skill, pays for it unless `noCost` is set, and saves. Returns false if it is learned already, or too expensive.
    bool RequestSkillUpgradeInProfile(const SkillInfo& skillInfo, WINGMAN_NAME wingman, bool noCost);
    static bool CheckIsSkillUpgraded(const Skills& skillSave, const SkillInfo& skillInfo);
    bool CheckSkillDependencies(const Skills& skillSave, const SkillInfo& skillInfo) const;
    void CheckForAchievement() const;
    int GetUpgradeCoinCount() const;
    /// Unlearns a side's skills, refunds their coins, and saves. A player below the highest player level also loses the medals
    /// that were collected since the last rise to a new level.
    void ResetAllSkills(CampaignFaction faction, const PilotClassData& pilotData);
    /// Unlearns a pilot's skills, except start skills. Returns their price in coins, which the caller has to refund.
    int ResetAllSkills(WINGMAN_NAME resetWingman, const std::vector<SkillInfo>& wingmanSkillInfo);
    const PilotSkillData::Skill* GetAircraftSkillData(SkillLabel skillLabel) const;

    // ---- levels. For a level that does not exist, GUIDs are empty and records null.
    std::string GetPrologLevelID(CampaignFaction campaign) const;
    std::string GetOutroID(CampaignFaction campaign) const;
    /// Whether the campaign's last level is won, but its outro has not been flown yet.
    bool IsOutroDue(CampaignFaction campaign) const;
    /// These return true when the chapter or level is open.
    bool GetChapterLockState(int chapter, CampaignFaction faction) const;
    bool GetLevelLockState(int chapter, int episode, CampaignFaction faction) const;
    /// Returns the chapter's levels, without the campaign's outro.
    std::vector<LevelSaveData*> GetLevelSaveDataForChapter(int chapter, CampaignFaction faction) const;
    /// Null if the chapter is locked.
    LevelSaveData* GetLevelSaveData(int chapter, int episode, CampaignFaction faction) const;
    LevelSaveData* GetLevelSaveDataByGUID(std::string_view guid, CampaignFaction faction) const;
    // Before any level was played, the chapter and the episode are 1, and the pin on the map is that of the first level.
    int GetLastPlayedChapter(CampaignFaction faction) const;
    int GetLastPlayedEpisodeNumer(CampaignFaction faction) const;
    Vec2 GetLastPlayedLevelPinPos(CampaignFaction faction) const;
    /// Returns the level that follows in the selected campaign, or null after the last one.
    LevelData* GetNextLevelData(const LevelData& curLevelData) const;

    // ---- aircraft
    std::vector<AircraftSaveData*> GetAircraftSaveData(CampaignFaction faction) const;
    /// Gives the pilot another aircraft, and saves. Returns false if the profile has no data of this pilot.
    bool SetAircraftForWingman(WINGMAN_NAME wingmanName, std::string_view aircraftID);
    std::string GetAircraftIDByWingman(WINGMAN_NAME wingmanName) const;

private:
    bool IsMet(const Skills& skillSave, std::string_view dependency) const;
    LevelSaveData* LastPlayed(CampaignFaction faction) const;
};

} // namespace Vask
