/*
 * Boils a profile down to a small map of texts. GenerateMetaSavegame writes the playtime once for
 * both sides, then has FillFactionData add the same set of keys for ALLIES and for AXIS. The
 * profile is only read, and nothing is kept between calls.
 */
#include "save/cloud/CloudSaveUtil.h"

#include "save/profile/UserProfile.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

namespace Vask::CloudSaveUtil {

namespace {

// The share of the way from the step of the level before to the step of the current one. With
// steps at 100 and 300, 150 collected medals give 50 / 200 = 0.25.
float LevelPercentage(const CampaignSaveData& campaign) {
    const int from = UserProfile::CurrentLevelUpStep(campaign.playerLevel - 1), to = UserProfile::CurrentLevelUpStep(campaign.playerLevel);
    return float(campaign.collectedMedals - from) / float(to - from);
}

// Counts a level only under its highest difficulty, so one finished on HARD adds nothing to EASY
// or NORMAL. Chapter 0 is left out.
std::ptrdiff_t EvaluateMedalCount(const CampaignSaveData& campaign, GameDifficulty difficulty) {
    return std::ranges::count_if(campaign.levelSaveData, [&](const LevelSaveData& level) {
        return level.levelChapter >= 1 && level.levelChapter <= UserProfile::CURRENT_MAX_CHAPTERS && level.levelEpisode >= 1 &&
               level.levelEpisode <= UserProfile::CURRENT_MAX_EPISODES_PER_CHAPTER && level.curHighestDifficulty == difficulty;
    });
}

void FillFactionData(CampaignFaction faction, const SaveProfile& profile, CloudSave::MetaData& metaData) {
    const auto found = std::ranges::find(profile.campaignSaveData, faction, &CampaignSaveData::campaign);
    const CampaignSaveData* campaign = found == profile.campaignSaveData.end() ? nullptr : found->get();
    metaData[GetFactionKey(faction, LEVEL)] = std::to_string(campaign ? campaign->playerLevel : 0);
    metaData[GetFactionKey(faction, LEVEL_PERCENTAGE)] = fmt::format("{:.2f}", campaign ? LevelPercentage(*campaign) : 0);
    metaData[GetFactionKey(faction, UPGRADE_COINS)] = std::to_string(campaign ? campaign->upgradeCoins : 0);
    for (const auto& [key, difficulty] : {std::pair(EASY_MEDALS, GameDifficulty::EASY), {NORMAL_MEDALS, GameDifficulty::NORMAL}, {GOLD_MEDALS, GameDifficulty::HARD}})
        metaData[GetFactionKey(faction, key)] = std::to_string(campaign ? EvaluateMedalCount(*campaign, difficulty) : 0);
}

} // namespace

std::string GetFactionKey(CampaignFaction faction, std::string_view key) {
    return key == PLAYTIME ? std::string(key) : engine::NameOf(faction) + "_" + std::string(key);
}

CloudSave::MetaData GenerateMetaSavegame(const SaveProfile& profile) {
    const double played = profile.statistics.TotalPlaytime + std::max(profile.axisStatistics.TotalPlaytime, 0.0);
    // NaN, infinity and totals of zero or less become 0, because they have no usable conversion to
    // int. The remainder starts again after a day: 90061 seconds leave 3661, shown as "01:01:01".
    const int seconds = played > 0 && std::isfinite(played) ? int(std::fmod(played, 24 * 3600)) : 0;
    CloudSave::MetaData metaData;
    metaData[PLAYTIME] = fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
    for (CampaignFaction faction : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) FillFactionData(faction, profile, metaData);
    return metaData;
}

} // namespace Vask::CloudSaveUtil
