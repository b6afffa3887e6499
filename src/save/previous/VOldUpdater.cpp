#include "save/previous/VOldUpdater.h"

#include "save/previous/ObjectStream.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/SaveText.h"

#include <algorithm>

namespace Vask::VOldUpdater {

namespace {

// Whether old saves have this class. Only the last word of its name counts, as in "Vask.UserProfile+SaveProfile".
bool IsOldClass(std::string_view name) {
    static constexpr std::string_view known[] = {
        "SaveProfile", "WingmanSaveData", "SkillSaveData", "CampaignSaveData", "LevelSaveData", "AircraftSaveData", "Achievement",
        "StatisticsData", "OptionsValueContainer", "GameDifficulty", "AchievementType", "GUI_SCALE", "SkillLabel", "HealInfoType",
        "MissionType", "Languages", "CampaignFaction", "WINGMAN_NAME", "GameplayInfoLabelType", "TutorialType"};
    return std::ranges::count(known, name.substr(name.find_last_of(".+") + 1)) > 0;
}

// Makes a profile of an old save. Old saves have other names for the settings, and no `prologPlayed`. They have only one number
// of coins, which goes to the current campaign.
std::shared_ptr<SaveProfile> MigrateSaveProfile(engine::Data old) {
    if (engine::Data* options = old.Find("optionsValues"))
        for (engine::Data::Member& option : options->Members())
            if (option.key.Text().starts_with("m_")) option.key = option.key.Text().substr(2);
    const auto coins = int(std::clamp<std::int64_t>(old["upgradeCoins"].Integer(), 0, INT32_MAX));

    std::shared_ptr<SaveProfile> profile = FromSaveData(std::move(old));
    if (!profile->currentCampaign) throw ObjectStreamError("it has no campaign");
    profile->currentCampaign->upgradeCoins = coins;
    for (const auto& campaign : profile->campaignSaveData)
        campaign->prologPlayed = std::ranges::any_of(campaign->levelSaveData, [](const LevelSaveData& level) {
            return level.levelChapter == 0 && level.curHighestDifficulty != GameDifficulty::NONE;
        });
    return profile;
}

} // namespace

bool IsOldSaveData(std::string_view saveData) { return saveData.starts_with(std::string_view("\x00\x01\x00\x00\x00\xFF\xFF\xFF\xFF\x01", 10)); }

std::shared_ptr<SaveProfile> UpgradeSaveData(std::string_view oldData, std::string& reason) {
    try {
        return MigrateSaveProfile(ReadObjectStream(oldData, IsOldClass));
    } catch (const ObjectStreamError& error) {
        reason = error.what();
        return nullptr;
    }
}

} // namespace Vask::VOldUpdater
