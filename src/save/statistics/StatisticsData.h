#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/MissionTypes.h"
#include "core/types/UnitTypes.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Vask {

/// The number that stands for a text in statistics: for the GUID of a unit or weapon, for "PLAYER", "COLLISION" and the
/// like.
std::int32_t StatisticsHash(std::string_view text);

/// What was counted in the campaign of one side, the allies or the axis, so the maps by CampaignFaction count for that side only.
/// A profile has a StatisticsData for each side, and a further one counts only the current session. Times are seconds, and hashes
/// come from StatisticsHash.
struct StatisticsData {
    template<class Key, class Value>
    using Map = engine::OrderedMap<Key, Value>;

    /// Stands in `ShortestWarMission` and `ShortestCollectMission` until the first such mission is won.
    static constexpr double NoTime = 666666666;

    int KilledAircraftsCount = 0;
    int ActiveAbilityKills = 0;
    Map<int, int> KilledAircraftTypes;                      // by the victim's hash
    Map<int, int> KilledWithWeapon;                         // by the hash of what did the damage
    Map<WINGMAN_NAME, int> KillsByCharacter;
    float MaxDamage = 0;                                    // of one hit
    WINGMAN_NAME MaxDamageDone = WINGMAN_NAME::_MAX;        // whose hit that was
    std::uint64_t TotalDamage = 0;
    Map<int, std::uint64_t> TotalDamageByWeapon;            // by the weapon's hash
    Map<WINGMAN_NAME, std::uint64_t> TotalDamageByCharacter;
    std::uint64_t TotalShotsFired = 0;
    std::uint64_t TotalCritAmount = 0;
    float MaxHeal = 0;
    Map<HealInfoType, float> MaxHealByType;                 // all healing of each kind: sums, in spite of the name
    float MaxOverheal = 0;
    Map<HealInfoType, float> MaxOverhealByType;             // sums, too: healing beyond full health
    Map<CampaignFaction, int> MissionsAccomplishedByCampaign;
    Map<MissionType, int> MissionsAccomplishedByMissionType;
    double LongestTimeStealthUndetected = 0;
    double ShortestWarMission = NoTime;
    float HighestHealthAfterSurvival = 0;                   // percent
    double ShortestCollectMission = NoTime;
    Map<CampaignFaction, int> LevelsFinishedByCampaign;
    Map<CampaignFaction, int> ChaptersFinishedByCampaign;
    Map<std::string, int> LevelsPlayedCount;                // by the level's GUID
    int PlayerDeathCount = 0;
    Map<CampaignFaction, int> PlayerDeathCountByCampaign;
    Map<WINGMAN_NAME, int> DeathByCharacter;
    Map<std::string, int> WingmanDeathPerLevel;             // by the level's GUID
    Map<std::string, int> PlayerDeathPerLevel;
    Map<std::string, int> PlayerDeathByBoss;                // by the key of the boss's name in the texts, like the next four
    Map<std::string, int> BossKills;
    Map<std::string, int> BossTries;
    Map<std::string, double> ShortestBossFightByBoss;
    Map<std::string, double> LongestBossFightByBoss;
    std::uint64_t TotalMedalCount = 0;
    Map<CampaignFaction, std::uint64_t> MedalCountByCampaign;
    double TotalPlaytime = 0;
    std::uint64_t TotalMilesFlown = 0;
    Map<CampaignFaction, std::uint64_t> MilesFlownByCampaign;
    Map<std::string, int> AircraftFlightCount;              // by the aircraft's GUID
    int MultiplayerSessionCount = 0;

    /// Lists all pilots with a 0 in `KillsByCharacter`, `TotalDamageByCharacter` and `DeathByCharacter`.
    StatisticsData();
};

} // namespace Vask
