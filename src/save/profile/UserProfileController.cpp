/*
 * Answers the menus' questions about the selected profile and writes their changes back to it.
 * Save records hold the player's progress, and content records from the database hold prices,
 * dependencies and level order. A skill is matched by label and rank, a level by its identity
 * string. Learning a skill checks the record, then the price, then marks it and saves, while a
 * reset unlearns skills and returns their coins. A profile with a current campaign must be
 * selected before coins are read or changed.
 */
#include "save/profile/UserProfileController.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/types/GameConstants.h"
#include "core/types/SkillLabel.h"
#include "database/Database.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "skills/pilot/PilotSkill.h"

#include <algorithm>
#include <charconv>
#include <climits>
#include <span>

namespace Vask {

FIELDS(UserProfileController, UpdateBaseMono)

namespace {

Ref<UserProfile> User() { return UserProfile::Instance(); }
CampaignSaveData& CampaignSave() { return *User()->selectedProfile->currentCampaign; }
CampaignFaction SelectedFaction() { return GlobalController::Instance()->selectedFaction; }

// A campaign without save data gives an empty span, so searches simply find nothing. The span
// refers to the profile's own records, not to copies.
std::span<LevelSaveData> LevelsOf(CampaignFaction faction) {
    CampaignSaveData* campaign = User()->GetCampaignSaveData(faction);
    return campaign ? campaign->levelSaveData : std::span<LevelSaveData>();
}

const CampaignData* CampaignRecord(CampaignFaction faction) {
    const GlobalData* global = DatabaseLoadingHelper::Instance()->GetGlobalData();
    return global ? global->GetCampaignData(faction) : nullptr;
}

bool IsSameNode(const SkillSaveData& saved, const PilotClassData::SkillInfo& node) {
    return saved.skillLabel == node.skillLabel && saved.skillRank == node.skillRank;
}

// Parsing stops at the first character that does not belong to the number, so "2_Finished" gives
// 2. Text without a leading number, or a number too large for int, gives nullopt.
std::optional<int> LeadingNumber(std::string_view text) {
    int number = 0;
    return std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc() ? std::optional(number) : std::nullopt;
}

} // namespace

// ---- skills

WINGMAN_NAME UserProfileController::GetWingmanNameByIndex(int idx, CampaignFaction faction) {
    using enum WINGMAN_NAME;
    // Index 2 is CEDRIC_WENDEL for AXIS. For other factions the index is cast straight to the
    // enum, so the values 0 to 3 must stay in menu order.
    static constexpr WINGMAN_NAME axis[] = {VARRO_KETTEL, LISBET_MORROW, CEDRIC_WENDEL, ELDRIC_DRESCHER};
    if (idx < 0 || idx > 3) return _MAX;
    return faction == CampaignFaction::AXIS ? axis[idx] : WINGMAN_NAME(idx);
}

bool UserProfileController::IsAnySkillLearned(CampaignFaction faction) const {
    bool hasSkills = false;
    for (WINGMAN_NAME pilot : GameConstants::GetCampaignWingmanNames(faction, true))
        for (const SkillSaveData& skill : User()->GetSkillSaveData(pilot)) {
            if (skill.skillUnlocked) return true;
            hasSkills = true;
        }
    if (!hasSkills) engine::LogError("No Skillsavedata found!");
    return false;
}

SkillState UserProfileController::GetSkillState(const SkillInfo& skillInfo, WINGMAN_NAME wingman) {
    // Comes before the list is read, so the first query already sees the skill as learned. Later
    // queries find no unlearned record and do not save again.
    if (skillInfo.isStartSkill) RequestSkillUpgradeInProfile(skillInfo, wingman, true);
    const Skills& skills = User()->GetSkillSaveData(wingman);
    if (CheckIsSkillUpgraded(skills, skillInfo)) return SkillState::UPGRADED;
    return CheckSkillDependencies(skills, skillInfo) ? SkillState::UNLOCKED : SkillState::LOCKED;
}

bool UserProfileController::RequestSkillUpgradeInProfile(const SkillInfo& skillInfo, WINGMAN_NAME wingman, bool noCost) {
    Skills& skills = User()->GetSkillSaveData(wingman);
    // Learned records are passed over, so a second request for the same skill ends at the return
    // below and cannot charge twice.
    const auto node = std::ranges::find_if(skills, [&](const SkillSaveData& saved) { return !saved.skillUnlocked && IsSameNode(saved, skillInfo); });
    if (node == skills.end()) return false;
    // The price is checked before anything changes, so a refusal leaves coins and record as they
    // were. With 3 coins, a skill for 3 is allowed and one for 4 is refused.
    if (!noCost && GetUpgradeCoinCount() < skillInfo.skillCosts) {
        MainMenuSoundHandler::PlayUnlockSkillNoMoney();
        return false;
    }
    node->skillUnlocked = true;
    // Runs after the skill is marked, because it reads the same records and would otherwise miss
    // the last skill.
    CheckForAchievement();
    if (noCost) {
        User()->SaveProfileData(0);
    } else {
        CampaignSave().upgradeCoins -= skillInfo.skillCosts;
        MainMenuSoundHandler::PlayUnlockSkill();
        User()->SaveUnseen();
    }
    return true;
}

// A start skill counts as learned as soon as its record exists, even if that is not marked.
// Without a record the result is false.
bool UserProfileController::CheckIsSkillUpgraded(const Skills& skillSave, const SkillInfo& skillInfo) {
    return std::ranges::any_of(skillSave, [&](const SkillSaveData& saved) {
        return IsSameNode(saved, skillInfo) && (saved.skillUnlocked || skillInfo.isStartSkill);
    });
}

bool UserProfileController::CheckSkillDependencies(const Skills& skillSave, const SkillInfo& skillInfo) const {
    return std::ranges::all_of(skillInfo.skillDependencies, [&](const std::string& dependency) { return IsMet(skillSave, dependency); });
}

// Whether a skill's condition is met: "Chapter_2_Finished", "REPAIR_RANK_1" if the pilot must have learned that skill, or
// "REPAIR_TEAMLEVEL_12" if `playerLevel` must be at least 12. In the last one, the skill's name has no effect.
bool UserProfileController::IsMet(const Skills& skillSave, std::string_view dependency) const {
    if (dependency.find("Chapter") != dependency.npos) {
        // A chapter counts as finished once a level with a higher chapter number is unlocked: for
        // chapter 2, one unlocked level of chapter 3 is enough. Without a readable number the
        // condition is not met.
        const std::optional<int> chapter = LeadingNumber(dependency.substr(dependency.find('_') + 1));
        return chapter && std::ranges::any_of(LevelsOf(SelectedFaction()), [&](const LevelSaveData& level) {
            return level.isUnlocked && level.levelChapter > *chapter;
        });
    }
    // Has to precede the comparison below, which takes the whole text for a learned skill. If no
    // number follows the last underscore, INT_MIN lets any player level pass.
    if (dependency.find("_TEAMLEVEL_") != dependency.npos)
        return CampaignSave().playerLevel >= LeadingNumber(dependency.substr(dependency.rfind('_') + 1)).value_or(INT_MIN);
    return std::ranges::any_of(skillSave, [&](const SkillSaveData& saved) {
        return saved.skillUnlocked && PilotSkill::SkillDependencyString(saved.skillLabel, saved.skillRank) == dependency;
    });
}

void UserProfileController::CheckForAchievement() const {
    if (SelectedFaction() != CampaignFaction::ALLIES) return;
    for (WINGMAN_NAME pilot : GameConstants::GetCampaignWingmanNames(CampaignFaction::ALLIES, true))
        if (!std::ranges::all_of(User()->GetSkillSaveData(pilot), &SkillSaveData::skillUnlocked)) return;
    if (Ref achievements = AchievementManager::Instance()) achievements->UnlockAchievement("com.norvi.vask2.overpowered");
}

int UserProfileController::GetUpgradeCoinCount() const { return CampaignSave().upgradeCoins; }

// Coins go to the current campaign, which also paid for the skills, so `faction` has to name that
// same side.
void UserProfileController::ResetAllSkills(CampaignFaction faction, const PilotClassData& pilotData) {
    CampaignSaveData& campaign = CampaignSave();
    for (WINGMAN_NAME pilot : GameConstants::GetCampaignWingmanNames(faction, true)) {
        const auto tree = std::ranges::find(pilotData.pilotClasses, pilot, &PilotClassData::PilotInfo::pilotWingman);
        // A pilot without a tree in `pilotData` keeps his skills, because their prices are
        // unknown.
        if (tree != pilotData.pilotClasses.end()) campaign.upgradeCoins += ResetAllSkills(pilot, tree->skillInfos);
    }
    User()->GiveEarnedLevels();
    // Comes after GiveEarnedLevels, because a change of `playerLevel` there also changes the step.
    // Level 5 uses index 4, while levels 0 and 1 both use index 0, since std::max keeps the index
    // from going negative.
    if (campaign.playerLevel < UserProfile::CURRENT_MAX_PLAYER_LEVEL)
        campaign.collectedMedals = UserProfile::CurrentLevelUpStep(std::max(campaign.playerLevel, 1) - 1);
    MedalsReset();
    User()->SaveProfileData(0);
}

int UserProfileController::ResetAllSkills(WINGMAN_NAME resetWingman, const std::vector<SkillInfo>& wingmanSkillInfo) {
    int refund = 0;
    for (SkillSaveData& saved : User()->GetSkillSaveData(resetWingman)) {
        const auto node = std::ranges::find_if(wingmanSkillInfo, [&](const SkillInfo& info) { return IsSameNode(saved, info); });
        // Skills that are not learned, not in the given tree, or start skills stay as they are.
        // The end test must come before `node->isStartSkill`, which would otherwise dereference
        // the end iterator.
        if (!saved.skillUnlocked || node == wingmanSkillInfo.end() || node->isStartSkill) continue;
        saved.skillUnlocked = false;
        refund += node->skillCosts;
    }
    return refund;
}

const PilotSkillData::Skill* UserProfileController::GetAircraftSkillData(SkillLabel skillLabel) const {
    for (const AircraftSkillData* record : Database::FindItems<AircraftSkillData>()) {
        if (!record) continue;
        const auto skill = std::ranges::find(record->skills, skillLabel, &PilotSkillData::Skill::skillLabel);
        if (skill != record->skills.end()) return &*skill;
    }
    return nullptr;
}

// ---- levels

std::string UserProfileController::GetPrologLevelID(CampaignFaction campaign) const {
    if (!DatabaseLoadingHelper::Instance()->GetGlobalData()) return {};
    const CampaignData* record = CampaignRecord(campaign);
    if (record && !record->prologueLevelID.empty()) return record->prologueLevelID;
    engine::LogError("NO PROLOGUE LEVEL SET!");
    return {};
}

std::string UserProfileController::GetOutroID(CampaignFaction campaign) const {
    const CampaignData* record = CampaignRecord(campaign);
    return record ? std::string(record->outroLevelID) : std::string();
}

bool UserProfileController::IsOutroDue(CampaignFaction campaign) const {
    const std::span levels = LevelsOf(campaign);
    const auto outro = std::ranges::find(levels, GetOutroID(campaign), &LevelSaveData::levelIdentity);
    // std::prev needs a level before the outro, so an outro in first place is not due, and neither
    // is one missing from the save. Otherwise the recorded difficulties decide, where NONE means
    // not won yet.
    if (outro == levels.begin() || outro == levels.end()) return false;
    return std::prev(outro)->curHighestDifficulty != GameDifficulty::NONE && outro->curHighestDifficulty == GameDifficulty::NONE;
}

// The first saved level of the chapter stands for the whole chapter. A chapter without saved
// levels reads as locked.
bool UserProfileController::GetChapterLockState(int chapter, CampaignFaction faction) const {
    const std::span levels = LevelsOf(faction);
    const auto first = std::ranges::find(levels, chapter, &LevelSaveData::levelChapter);
    return first != levels.end() && first->isUnlocked;
}

bool UserProfileController::GetLevelLockState(int chapter, int episode, CampaignFaction faction) const {
    const LevelSaveData* level = GetLevelSaveData(chapter, episode, faction);
    return level && level->isUnlocked;
}

std::vector<LevelSaveData*> UserProfileController::GetLevelSaveDataForChapter(int chapter, CampaignFaction faction) const {
    const std::string outro = GetOutroID(faction);
    std::vector<LevelSaveData*> found;
    for (LevelSaveData& level : LevelsOf(faction))
        if (level.levelChapter == chapter && level.levelIdentity != outro) found.push_back(&level);
    return found;
}

// An unlocked level in a chapter whose first level is locked is not found, so GetLevelLockState
// returns false for it. The outro is not found either, since the chapter list leaves it out.
LevelSaveData* UserProfileController::GetLevelSaveData(int chapter, int episode, CampaignFaction faction) const {
    if (GetChapterLockState(chapter, faction))
        for (LevelSaveData* level : GetLevelSaveDataForChapter(chapter, faction))
            if (level->levelEpisode == episode) return level;
    return nullptr;
}

LevelSaveData* UserProfileController::GetLevelSaveDataByGUID(std::string_view guid, CampaignFaction faction) const {
    const std::span levels = LevelsOf(faction);
    const auto level = std::ranges::find(levels, guid, &LevelSaveData::levelIdentity);
    return level == levels.end() ? nullptr : &*level;
}

LevelSaveData* UserProfileController::LastPlayed(CampaignFaction faction) const {
    const CampaignSaveData* campaign = User()->GetCampaignSaveData(faction);
    return campaign ? GetLevelSaveDataByGUID(campaign->lastPlayedLevelID, faction) : nullptr;
}

int UserProfileController::GetLastPlayedChapter(CampaignFaction faction) const {
    const LevelSaveData* level = LastPlayed(faction);
    return level ? level->levelChapter : 1;
}

int UserProfileController::GetLastPlayedEpisodeNumer(CampaignFaction faction) const {
    const LevelSaveData* level = LastPlayed(faction);
    return level ? level->levelEpisode : 1;
}

Vec2 UserProfileController::GetLastPlayedLevelPinPos(CampaignFaction faction) const {
    Ref records = DatabaseLoadingHelper::Instance();
    const CampaignSaveData* campaign = User()->GetCampaignSaveData(faction);
    const auto* summary = campaign ? records->GetAbstractLevelData(campaign->lastPlayedLevelID) : nullptr;
    // The first saved level of chapter 1 steps in when the last played one has no database record.
    // If that has none either, the zero vector is returned.
    if (const std::vector first = GetLevelSaveDataForChapter(1, faction); !summary && !first.empty())
        summary = records->GetAbstractLevelData(first[0]->levelIdentity);
    return summary ? summary->PinPosition : Vec2(0);
}

LevelData* UserProfileController::GetNextLevelData(const LevelData& curLevelData) const {
    Ref records = DatabaseLoadingHelper::Instance();
    records->Initialize(false);
    const CampaignData* campaign = CampaignRecord(SelectedFaction());
    // Comparing the entry before `i` keeps the result in range. With levels A, B and C, B matches
    // at i = 2 and gives C, while C matches nothing and gives null.
    for (std::size_t i = 1; campaign && i < campaign->campaignLevels.size(); ++i)
        if (campaign->campaignLevels[i - 1] == curLevelData.DBItemID) return records->GetLevelData(campaign->campaignLevels[i]);
    return nullptr;
}

// ---- aircraft

std::vector<AircraftSaveData*> UserProfileController::GetAircraftSaveData(CampaignFaction faction) const {
    std::vector<AircraftSaveData*> found;
    for (AircraftSaveData& aircraft : User()->selectedProfile->aircraftSaveData)
        if (std::ranges::count(aircraft.allowedCampaigns, faction) > 0) found.push_back(&aircraft);
    return found;
}

bool UserProfileController::SetAircraftForWingman(WINGMAN_NAME wingmanName, std::string_view aircraftID) {
    WingmanSaveData* pilot = User()->GetWingmanSaveData(wingmanName);
    // The exchange stores the new ID and hands back the old one, so a save happens only when they
    // differ. Choosing the same aircraft again still returns true.
    if (pilot && std::exchange(pilot->wingmanAircraftID, std::string(aircraftID)) != aircraftID) User()->SaveProfileData(0);
    return pilot != nullptr;
}

std::string UserProfileController::GetAircraftIDByWingman(WINGMAN_NAME wingmanName) const {
    return User()->GetAircraftOf(wingmanName);
}

} // namespace Vask
