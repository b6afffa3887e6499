/*
 * Turns texts into the numbers that key the statistics maps, and starts new statistics with an
 * entry for each pilot of both campaigns. Keys counted earlier match a text only as long as the
 * hash gives the same number for it, so its steps and constants must stay as they are.
 */
#include "save/statistics/StatisticsData.h"

#include "core/types/GameConstants.h"
#include "engine/object/Fields.h"
#include "engine/text/Utf.h"

namespace Vask {

FIELDS(StatisticsData, void, KilledAircraftsCount, ActiveAbilityKills, KilledAircraftTypes, KilledWithWeapon,
       KillsByCharacter, MaxDamage, MaxDamageDone, TotalDamage, TotalDamageByWeapon, TotalDamageByCharacter,
       TotalShotsFired, TotalCritAmount, MaxHeal, MaxHealByType, MaxOverheal, MaxOverhealByType,
       MissionsAccomplishedByCampaign, MissionsAccomplishedByMissionType, LongestTimeStealthUndetected,
       ShortestWarMission, HighestHealthAfterSurvival, ShortestCollectMission, LevelsFinishedByCampaign,
       ChaptersFinishedByCampaign, LevelsPlayedCount, PlayerDeathCount, PlayerDeathCountByCampaign, DeathByCharacter,
       WingmanDeathPerLevel, PlayerDeathPerLevel, PlayerDeathByBoss, BossKills, BossTries, ShortestBossFightByBoss,
       LongestBossFightByBoss, TotalMedalCount, MedalCountByCampaign, TotalPlaytime, TotalMilesFlown,
       MilesFlownByCampaign, AircraftFlightCount, MultiplayerSessionCount)

std::int32_t StatisticsHash(std::string_view text) {
    // Feeds the text's UTF-16 units to two hashes alternately. The text ends at its first null character.
    std::uint32_t even = 5381;
    std::uint32_t odd = 5381;
    // Without a null character, find returns npos, and substr then takes the whole text.
    const std::u16string units = engine::ToUtf16(text.substr(0, text.find('\0')));
    for (std::size_t i = 0; i < units.size(); ++i) {
        std::uint32_t& sum = i % 2 ? odd : even;
        // This is (sum * 33) ^ unit, wrapping at 32 bits. For "A", even becomes 177573 ^ 65 =
        // 177636, and odd stays 5381.
        sum = sum * 33 ^ units[i];
    }
    return std::int32_t(even + odd * 1566083941u);
}

StatisticsData::StatisticsData() {
    for (CampaignFaction campaign : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        for (WINGMAN_NAME pilot : GameConstants::GetCampaignWingmanNames(campaign, true)) {
            // Indexing alone creates the entry.
            KillsByCharacter[pilot];
            TotalDamageByCharacter[pilot];
            DeathByCharacter[pilot];
        }
    }
}

} // namespace Vask
