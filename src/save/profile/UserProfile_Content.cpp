/*
 * Creates profiles and brings saved ones in line with the installed content. PreloadData fills the
 * lists of levels, pilots, skills and aircraft that the other methods read, so it has to run
 * before records are added. AddNewProfile builds a profile from these lists, and
 * CheckForUpdatedContent walks the saved profiles, adds what is missing and saves a profile only
 * after a reported change. Records are added only when their key is absent, so the pass can be
 * repeated without duplicates. ValidateSkillCoins stands apart and raises a coin balance that is
 * too low for the saved progress.
 */
#include "save/profile/UserProfile.h"

#include "content/DLCUtil.h"
#include "core/types/GameConstants.h"
#include "database/Database.h"
#include "database/DatabaseLoadingHelper.h"
#include "engine/base/Log.h"
#include "story/text/Language.h"

#include <algorithm>

// A profile has a record for each campaign, level, pilot, skill and aircraft in the content. Players can install more content
// later, so every start of the game adds the records that are missing.

namespace Vask {

using engine::LogError;

namespace {

template<class T>
std::vector<Ref<T>> Records(bool forceReload) {
    std::vector<Ref<T>> records;
    for (T* record : Database::FindItems<T>(forceReload))
        if (record) records.push_back(record);
    return records;
}

Languages LanguageOfDevice() {
    // The position in this list is cast to Languages, so both orders must match: "es" is at
    // position 3 and becomes Languages(3). A missing locale counts as "en", and a code outside the
    // list gives ENGLISH.
    constexpr std::string_view codes[] = {"en", "de", "fr", "es", "it", "ja"};
    const std::optional<Locale>& locale = Language::GetCurrentLocale();
    const auto* found = std::find(std::begin(codes), std::end(codes), locale ? locale->LanguageCode : "en");
    return found == std::end(codes) ? Languages::ENGLISH : Languages(found - codes);
}

bool IsSameNode(const SkillSaveData& saved, const PilotClassData::SkillInfo& skill) {
    return saved.skillLabel == skill.skillLabel && saved.skillRank == skill.skillRank;
}

SkillSaveData* FindNode(WingmanSaveData& wingman, const PilotClassData::SkillInfo& skill) {
    for (SkillSaveData& saved : wingman.wingmanSkillsSaveData)
        if (IsSameNode(saved, skill)) return &saved;
    return nullptr;
}

/// Sets the default threshold at which the computer uses a skill, such as a number of enemies, unless a valid one is set.
/// Returns whether `saved` has changed.
bool ChooseAutoTrigger(SkillSaveData& saved, const std::vector<Ref<PilotSkillData>>& definitions) {
    const PilotSkillData::Skill* skill = nullptr;
    for (Ref definition : definitions) {
        const auto& skills = definition->skills;
        auto found = std::find_if(skills.begin(), skills.end(), [&](const auto& one) { return one.skillLabel == saved.skillLabel; });
        if (found != skills.end()) skill = &*found;
    }
    // With three trigger values, saved indexes 0 to 2 are kept, while -1 or 3 is replaced by the
    // default.
    if (!skill || (saved.skillAutoTriggerValueIndex >= 0 && saved.skillAutoTriggerValueIndex < int(skill->skillAutoTriggerValues.size())))
        return false;
    // Comparing the old index with the default means that a default outside the range is reported
    // as a change only once, and does not cause a save at each start.
    return std::exchange(saved.skillAutoTriggerValueIndex, skill->skillAutoTriggerDefault) != skill->skillAutoTriggerDefault;
}

} // namespace

void UserProfile::PreloadData(bool forceReload) {
    // Computed before the level list is filled below, so an empty level list also refreshes the
    // pilots, skills and roster in the same call.
    const bool loadPilots = forceReload || preloadedLevelData.empty();
    if (loadPilots || preloadedPilotData.empty()) preloadedPilotData = Records<PilotClassData>(forceReload);
    if (loadPilots || preloadedSkillData.empty()) preloadedSkillData = Records<PilotSkillData>(forceReload);
    if (loadPilots || !preloadedWingmanData) {
        const std::vector<Ref<WingmanData>> rosters = Records<WingmanData>(forceReload);
        preloadedWingmanData = rosters.empty() ? nullptr : rosters.front();
    }

    Ref helper = DatabaseLoadingHelper::Instance();
    if (!helper) return;
    if (forceReload || preloadedLevelData.empty()) {
        // This is a copy, so removing the test levels does not change the organizer's list.
        auto levels = helper->Organizer().AbstractLevelDataInfos;
        std::erase_if(levels, [](const auto& level) { return level.IsTestLevel; });
        // A reload that finds no levels keeps the earlier list.
        if (!levels.empty()) preloadedLevelData = std::move(levels);
    }
    if (forceReload || preloadedAircraftData.empty()) {
        const auto& aircraft = helper->Organizer().AbstractAircraftDataInfos;
        if (!aircraft.empty()) preloadedAircraftData = aircraft;
    }
}

void UserProfile::AddNewProfile() {
    PreloadData(false);
    auto profile = std::make_shared<SaveProfile>();
    // The index is the size before the profile is appended: with two saved profiles the new one
    // gets 2, its position in `savedProfiles`. Aircraft records are not made here but in
    // CheckForUpdatedContent.
    profile->profileIndex = int(savedProfiles.size());
    profile->optionsValues.internalLanguae = LanguageOfDevice();
    // ALLIES comes first, so its campaign becomes `currentCampaign`, which is set only while it is
    // empty.
    for (CampaignFaction faction : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        AddNewCampaignSaveData(*profile, faction);
        for (WINGMAN_NAME pilot : GameConstants::GetCampaignWingmanNames(faction, true)) AddNewWingmanSaveData(*profile, pilot);
    }
    selectedProfile = profile;
    savedProfiles.push_back(profile);
}

void UserProfile::AddNewCampaignSaveData(SaveProfile& profile, CampaignFaction faction) {
    PreloadData(false);
    auto& campaigns = profile.campaignSaveData;
    if (std::any_of(campaigns.begin(), campaigns.end(), [&](const auto& one) { return one->campaign == faction; })) return;
    auto campaign = std::make_shared<CampaignSaveData>();
    campaign->campaign = faction;
    for (const auto& level : preloadedLevelData)
        if (level.LevelFaction == faction) AddLevel(*campaign, level.DatabaseID);
    // Inserting before the first campaign with a higher faction value keeps the list sorted, even
    // when a campaign is added long after the profile was made.
    auto next = std::find_if(campaigns.begin(), campaigns.end(), [&](const auto& one) { return one->campaign > faction; });
    campaigns.insert(next, campaign);
    if (!profile.currentCampaign) profile.currentCampaign = campaign;
}

// An ID outside the preloaded list adds nothing, so test levels, which PreloadData removes, get no
// save record.
void UserProfile::AddLevel(CampaignSaveData& campaign, std::string_view levelID) {
    for (const auto& level : preloadedLevelData) {
        if (level.DatabaseID != levelID) continue;
        LevelSaveData& saved = campaign.levelSaveData.emplace_back();
        saved.levelIdentity = levelID;
        saved.levelChapter = level.ChapterNumber;
        saved.levelEpisode = level.LevelNumber;
        return;
    }
}

const PilotClassData::PilotInfo* UserProfile::FindSkillTree(WINGMAN_NAME pilot) const {
    for (Ref pilots : preloadedPilotData)
        for (const auto& info : pilots->pilotClasses)
            if (info.pilotWingman == pilot) return &info;
    return nullptr;
}

void UserProfile::AddNewWingmanSaveData(SaveProfile& profile, WINGMAN_NAME pilot) {
    PreloadData(false);
    // Both lookups come before the record is created, so a pilot with incomplete content gets no
    // half-filled record. CheckForNewWingmen tries him again on its next run.
    const auto* info = preloadedWingmanData ? preloadedWingmanData->GetSpecificWingmanInfo(pilot) : nullptr;
    if (!info) {
        engine::LogWarning("Savegame Creation Error wingmanInfo is null for ", pilot, " Ignore if associated DLS is not installed");
        return;
    }
    const auto* tree = FindSkillTree(pilot);
    if (!tree) {
        // A missing tree is an error only for an AXIS pilot whose DLC is installed; otherwise the
        // pilot is skipped quietly.
        if (info->wingmanFaction == CampaignFaction::AXIS && DLCUtil::IsDLCInstalled(DLC::AXIS_DLC, DLCInstallationType::ANY))
            LogError("Savegame Creation Error pilotInfo is null, this will cause errors!!! for ", pilot);
        return;
    }
    WingmanSaveData& wingman = profile.wingmanSaveData.emplace_back();
    wingman.wingmanName = info->wingmanName;
    wingman.wingmanFaction = info->wingmanFaction;
    wingman.wingmanAircraftID = info->wingmanStartAircraft;
    for (const auto& skill : tree->skillInfos) AddSkillSaveData(skill, wingman);
}

void UserProfile::AddSkillSaveData(const PilotClassData::SkillInfo& skill, WingmanSaveData& wingman) {
    // Label and rank together are the key, so ranks 1 and 2 of one skill get a record each, and a
    // node that exists keeps its progress.
    if (FindNode(wingman, skill)) return;
    SkillSaveData& saved = wingman.wingmanSkillsSaveData.emplace_back();
    saved.skillLabel = skill.skillLabel;
    saved.skillRank = skill.skillRank;
}

void UserProfile::AddAircraftSaveData(SaveProfile& profile, const DatabaseOrganizer::AbstractAircraftData& aircraft) {
    AircraftSaveData& saved = profile.aircraftSaveData.emplace_back();
    saved.aircraftIdentity = aircraft.DatabaseID;
    saved.allowedCampaigns = aircraft.SelectableAsPlayerCampaignList;
    saved.unlocked = saved.newAircraft = aircraft.AvailableFromStart;
    saved.aircraftOrderInSelection = aircraft.AircraftOrderInSelection;
}

void UserProfile::CheckForUpdatedContent() {
    PreloadData(false);
    for (std::size_t i = 0; i < savedProfiles.size(); ++i) {
        SaveProfile& profile = *savedProfiles[i];
        bool hasChanged = false;
        for (CampaignFaction faction : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
            const std::size_t before = profile.campaignSaveData.size();
            AddNewCampaignSaveData(profile, faction);
            hasChanged |= profile.campaignSaveData.size() != before;
        }
        // Pilots come before skills, because AddNewWingmanSaveData sets no trigger index, and
        // CheckForNewSkills then chooses one in the same pass. The |= runs each check even after a
        // change was found, which || would skip.
        hasChanged |= CheckForNewWingmen(profile);
        hasChanged |= CheckForNewSkills(profile);
        hasChanged |= CheckForNewLevel(profile);
        hasChanged |= CheckForNewAircraft(profile);
        for (GameDifficulty difficulty : {GameDifficulty::EASY, GameDifficulty::NORMAL}) {
            auto& unlocked = profile.unlockedDifficulties;
            if (std::find(unlocked.begin(), unlocked.end(), difficulty) != unlocked.end()) continue;
            unlocked.push_back(difficulty);
            hasChanged = true;
        }
        if (hasChanged) SaveProfileData(int(i));
    }
}

bool UserProfile::CheckForNewWingmen(SaveProfile& profile) {
    if (!preloadedWingmanData) return false;
    const std::size_t before = profile.wingmanSaveData.size();
    for (const auto& info : preloadedWingmanData->availableWingmanInfos) {
        const auto& saved = profile.wingmanSaveData;
        auto isHim = [&](const auto& one) { return one.wingmanName == info.wingmanName; };
        if (std::none_of(saved.begin(), saved.end(), isHim)) AddNewWingmanSaveData(profile, info.wingmanName);
    }
    return profile.wingmanSaveData.size() != before;
}

bool UserProfile::CheckForNewSkills(SaveProfile& profile) {
    bool hasChanged = false;
    for (WingmanSaveData& wingman : profile.wingmanSaveData) {
        for (Ref pilots : preloadedPilotData) {
            for (const auto& tree : pilots->pilotClasses) {
                if (tree.pilotWingman != wingman.wingmanName) continue;
                for (const auto& skill : tree.skillInfos) {
                    const std::size_t before = wingman.wingmanSkillsSaveData.size();
                    AddSkillSaveData(skill, wingman);
                    hasChanged |= wingman.wingmanSkillsSaveData.size() != before;
                    // FindNode cannot return null here, because AddSkillSaveData has made sure
                    // that the node exists. The lookup has to follow the add, since a growing
                    // vector may move its records.
                    hasChanged |= ChooseAutoTrigger(*FindNode(wingman, skill), preloadedSkillData);
                }
            }
        }
    }
    return hasChanged;
}

bool UserProfile::CheckForNewLevel(SaveProfile& profile) {
    bool hasChanged = false;
    for (const auto& campaign : profile.campaignSaveData) {
        for (const auto& level : preloadedLevelData) {
            if (level.LevelFaction != campaign->campaign) continue;
            auto& levels = campaign->levelSaveData;
            auto saved = std::find_if(levels.begin(), levels.end(), [&](const auto& one) { return one.levelIdentity == level.DatabaseID; });
            if (saved != levels.end()) {
                // New numbers are taken over without setting `hasChanged`. They are read from the
                // content again on each run, so they need no save of their own.
                saved->levelChapter = level.ChapterNumber;
                saved->levelEpisode = level.LevelNumber;
            } else {
                AddLevel(*campaign, level.DatabaseID);
                hasChanged = true;
            }
        }
    }
    return hasChanged;
}

bool UserProfile::CheckForNewAircraft(SaveProfile& profile) {
    bool hasChanged = false;
    for (const auto& aircraft : preloadedAircraftData) {
        auto& all = profile.aircraftSaveData;
        auto saved = std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.aircraftIdentity == aircraft.DatabaseID; });
        const bool isForPlayers = !aircraft.SelectableAsPlayerCampaignList.empty();
        // If both are true the record is refreshed, and if both are false there is nothing to do.
        // If they differ, either a selectable aircraft lacks a record and gets one, or players can
        // no longer select the aircraft and its record is erased.
        if (isForPlayers == (saved != all.end())) {
            if (!isForPlayers) continue;
            saved->allowedCampaigns = aircraft.SelectableAsPlayerCampaignList;
            // The |= can only unlock, so an aircraft that the player has earned stays unlocked
            // even if it is not available from the start.
            saved->unlocked |= aircraft.AvailableFromStart;
            saved->aircraftOrderInSelection = aircraft.AircraftOrderInSelection;
            continue;
        }
        if (isForPlayers) AddAircraftSaveData(profile, aircraft);
        else all.erase(saved);
        hasChanged = true;
    }
    return hasChanged;
}

void UserProfile::ValidateSkillCoins(SaveProfile& profile) {
    for (const auto& campaign : profile.campaignSaveData) ValidateSkillCoinsForCampaign(profile, *campaign);
}

void UserProfile::ValidateSkillCoinsForCampaign(const SaveProfile& profile, CampaignSaveData& campaign) {
    // The sum is `playerLevel` + 2, plus hidden coins found, minus the price of learned skills.
    // With level 10, 3 found coins and skills for 8, that is 12 + 3 - 8 = 7.
    std::int64_t coins = campaign.playerLevel + 2;
    for (const LevelSaveData& level : campaign.levelSaveData) coins += level.hiddenUpgradeCoinsFound;
    for (const WingmanSaveData& wingman : profile.wingmanSaveData) {
        if (wingman.wingmanFaction != campaign.campaign) continue;
        const auto* tree = FindSkillTree(wingman.wingmanName);
        if (!tree) return;          // without the DLC, nobody knows what the skills have cost
        for (const SkillSaveData& saved : wingman.wingmanSkillsSaveData) {
            if (!saved.skillUnlocked) continue;
            auto skill = std::find_if(tree->skillInfos.begin(), tree->skillInfos.end(), [&](const auto& one) { return IsSameNode(saved, one); });
            if (skill != tree->skillInfos.end()) coins -= skill->skillCosts;
        }
    }
    // The balance is never lowered: with a sum of 7, a balance of 5 becomes 7 and one of 9 stays
    // 9. A negative sum has no effect on a balance of zero or more.
    campaign.upgradeCoins = int(std::max<std::int64_t>(coins, campaign.upgradeCoins));
}

} // namespace Vask
