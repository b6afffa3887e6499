/*
 * Turns what happens in a flight into counters and records, and passes some of it on as
 * achievement progress. The Register methods describe their change as a function on StatisticsData
 * and hand it to ForBoth. GlobalStatisticsData finds the campaign's record in the selected
 * profile, or falls back to unsaved. Initialize chooses that campaign and clears the session, and
 * SetCurCampaignAndLevel sets the faction and level under which later events are filed, so both
 * belong before the events of a level.
 */
#include "save/statistics/GlobalStatisticsManager.h"

#include "core/constants/Achievements.h"
#include "core/time/VaskStopwatchManager.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "database/pilots/CharacterData.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/StatisticsIDHelper.h"

#include <algorithm>

namespace Vask {

FIELDS(GlobalStatisticsManager, UpdateBaseMono)

static void AddProgress(const char* achievement, int steps) {
    if (Ref achievements = AchievementManager::Instance()) achievements->AddProgress(achievement, steps);
}

// ---- the session, and the campaign whose statistics are counted

void GlobalStatisticsManager::Initialize(bool force) {
    // Kills and boss kills call this without force, so that they find a campaign chosen even if
    // nobody has set one up. With force it starts a new session.
    if (m_IsInitialized && !force) return;
    m_IsInitialized = true;
    m_IDHelper = StatisticsIDHelper::Load();
    if (!m_IDHelper) engine::LogError("Helper null in global stats");
    // The first picks the record in the profile, the second the entry within a record. A level
    // that is already loaded may change the second below, but not the first.
    if (Ref global = GlobalController::Instance()) statisticsCampaign = m_CurCampaignFaction = global->selectedFaction;
    // Has to come before the level is set, because that already counts a play, which goes to
    // unsaved if there is no profile.
    unsaved = SessionStatistics = {};
    Ref game = GameController::Instance();
    if (game && game->currentLevelData) SetCurCampaignAndLevel(game->currentLevelData->campaignSide, game->currentLevelData->DBItemID);
    // The bare lookup is there for its side effect: it adds the entry of a campaign that has none
    // yet.
    for (CampaignFaction campaign : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) GlobalStatisticsData().MilesFlownByCampaign[campaign];
    CountFinishedLevels();              // corrects older saves, which count the prologue and the credits as levels
}

StatisticsData& GlobalStatisticsManager::GlobalStatisticsData() {
    Ref user = UserProfile::Instance();
    return user && user->selectedProfile ? user->GetStatisticsData(statisticsCampaign) : unsaved;
}

// Adds a play on each call, so call it once per start of a level.
void GlobalStatisticsManager::SetCurCampaignAndLevel(CampaignFaction campaign, const std::string& levelID) {
    m_CurCampaignFaction = campaign;
    m_CurLevelID = levelID;
    ++GlobalStatisticsData().LevelsPlayedCount[levelID];
}

// ---- a level

void GlobalStatisticsManager::RegisterAircraftFlight(const std::string& aircraftGUID) {
    ForBoth([&](StatisticsData& data) { ++data.AircraftFlightCount[aircraftGUID]; });
}

void GlobalStatisticsManager::RegisterMultiplayerSession() {
    ForBoth([](StatisticsData& data) { ++data.MultiplayerSessionCount; });
}

void GlobalStatisticsManager::RegisterFlownMiles(std::uint64_t miles) {
    engine::LogWarning("--> Flown Miles: ", miles);
    ForBoth([&](StatisticsData& data) {
        data.TotalMilesFlown += miles;
        data.MilesFlownByCampaign[m_CurCampaignFaction] += miles;
    });
}

void GlobalStatisticsManager::RegisterPlaytime(double seconds) {
    ForBoth([&](StatisticsData& data) { data.TotalPlaytime += seconds; });
}

// Takes the stopwatch out of GlobalController, so that a second call finds none and the same time
// is not counted twice. UserProfile calls this on quitting, just before its last save.
void GlobalStatisticsManager::CountPlaytime() {
    const Ref global = GlobalController::Instance();
    if (const auto played = global ? std::exchange(global->PlaytimeStopwatch, nullptr) : nullptr) RegisterPlaytime(played->Reset());
}

void GlobalStatisticsManager::RegisterMedalCount(int count) {
    ForBoth([&](StatisticsData& data) {
        data.TotalMedalCount += std::uint64_t(count);
        data.MedalCountByCampaign[m_CurCampaignFaction] += std::uint64_t(count);
    });
}

// ---- the fight

void GlobalStatisticsManager::RegisterShots(int, int count) {
    ForBoth([&](StatisticsData& data) { data.TotalShotsFired += std::uint64_t(count); });
}

void GlobalStatisticsManager::RegisterCrits(int critCount) {
    ForBoth([&](StatisticsData& data) { data.TotalCritAmount += std::uint64_t(critCount); });
}

void GlobalStatisticsManager::RegisterDamage(float damage, int weaponHash, WINGMAN_NAME pilot, bool isHit) {
    // Negative damage adds nothing. Fractions drop out of the sums but stay in the record: a hit
    // of 12.9 adds 12, and can set MaxDamage to 12.9.
    const auto points = std::uint64_t(std::max(damage, 0.0f));
    ForBoth([&](StatisticsData& data) {
        if (isHit && damage > data.MaxDamage) {
            data.MaxDamage = damage;
            data.MaxDamageDone = pilot;
        }
        data.TotalDamage += points;
        data.TotalDamageByCharacter[pilot] += points;
        data.TotalDamageByWeapon[weaponHash] += points;
    });
}

void GlobalStatisticsManager::RegisterKill(WINGMAN_NAME pilot, int victimHash, int damageHash) {
    constexpr std::size_t manyKills = GameConstants::Achievements::KILLS_IN_TIME;
    m_KillQueue.push_back(engine::Time::time);
    // The queue keeps the times of the latest kills. Once it overflows, the oldest is dropped and
    // the ends of the rest are compared: with a limit of 5, the sixth kill is measured against the
    // second, and a difference of at most 1 unlocks the achievement.
    if (m_KillQueue.size() > manyKills) {
        m_KillQueue.pop_front();
        Ref achievements = AchievementManager::Instance();
        if (achievements && m_KillQueue.back() - m_KillQueue.front() <= 1) achievements->UnlockAchievement("com.norvi.vask2.massdestruction");
    }
    Initialize(false);
    ForBoth([&](StatisticsData& data) {
        ++data.KilledAircraftsCount;
        ++data.KillsByCharacter[pilot];
        ++data.KilledAircraftTypes[victimHash];
        ++data.KilledWithWeapon[damageHash];
    });
    Ref user = UserProfile::Instance();
    Ref achievements = AchievementManager::Instance();
    if (!user || !user->selectedProfile || !achievements) return;
    // Counts the kinds of the prologues, too, where AddProgress would do nothing.
    const auto kindsOf = [&](CampaignFaction campaign) { return int(user->GetStatisticsData(campaign).KilledAircraftTypes.Size()); };
    // Sets a total instead of adding a step, so a kind that is already known changes nothing. A
    // kind shot down in both campaigns counts twice: 4 and 3 kinds give 7.
    achievements->SetProgress("com.norvi.vask2.naturalselection", kindsOf(CampaignFaction::ALLIES) + kindsOf(CampaignFaction::AXIS));
}

void GlobalStatisticsManager::RegisterActiveAbilityKill() {
    AddProgress("com.norvi.vask2.actionhero", 1);
    ForBoth([](StatisticsData& data) { ++data.ActiveAbilityKills; });
}

void GlobalStatisticsManager::RegisterHeal(HealInfoType healType, float heal, float overheal) {
    // Each repair is cut to whole points by itself, with nothing carried over: 7.8 adds 7, and two
    // repairs of 0.6 add nothing.
    if (heal >= 1) AddProgress("com.norvi.vask2.masterofengineering", engine::Truncate(heal));
    ForBoth([&](StatisticsData& data) {
        data.MaxHeal = std::max(data.MaxHeal, heal);
        data.MaxOverheal = std::max(data.MaxOverheal, overheal);
        // Despite their names, the two values by type are running sums, while the two above keep
        // the largest single value. Repairs of 30 and 50 leave 50 in MaxHeal, but 80 here.
        data.MaxHealByType[healType] += heal;
        data.MaxOverhealByType[healType] += overheal;
    });
}

void GlobalStatisticsManager::RegisterDeath(bool isPlayer, WINGMAN_NAME pilot) {
    ForBoth([&](StatisticsData& data) {
        ++data.DeathByCharacter[pilot];
        if (!isPlayer) {
            ++data.WingmanDeathPerLevel[m_CurLevelID];
            // Ends only the function for this one record, not RegisterDeath. What follows counts
            // the player alone.
            return;
        }
        ++data.PlayerDeathCount;
        ++data.PlayerDeathCountByCampaign[m_CurCampaignFaction];
        ++data.PlayerDeathPerLevel[m_CurLevelID];
    });
}

// ---- bosses, who are known by the text key of their names

/// Returns the text key of the boss's name. If the boss has no record, it is empty, and a warning is logged.
static std::string BossKey(CharacterIdentity boss) {
    Ref database = DatabaseLoadingHelper::Instance();
    const CharacterData* character = database ? database->GetCharacterData(boss) : nullptr;
    if (!character) engine::LogWarning("Boss Statistics could not logged when starting out of GameScene or Database");
    return character ? std::string(character->characterNameMakroString) : "";
}

// Adds only to the count by boss; the other overload keeps the general death counters.
void GlobalStatisticsManager::RegisterDeath(CharacterIdentity boss) {
    const std::string key = BossKey(boss);
    if (!key.empty()) ForBoth([&](StatisticsData& data) { ++data.PlayerDeathByBoss[key]; });
}

void GlobalStatisticsManager::RegisterBossTry(CharacterIdentity boss) {
    const std::string key = BossKey(boss);
    if (!key.empty()) ForBoth([&](StatisticsData& data) { ++data.BossTries[key]; });
}

void GlobalStatisticsManager::RegisterBossKill(CharacterIdentity boss, double seconds) {
    const std::string key = BossKey(boss);
    if (key.empty()) return;
    Initialize(false);
    // Must come before the counting below, which enters the boss in BossKills. Afterwards each
    // boss would look already beaten, and the achievement would not move.
    if (!GlobalStatisticsData().BossKills.Contains(key)) AddProgress("com.norvi.vask2.aceattack", 1);
    ForBoth([&](StatisticsData& data) {
        ++data.BossKills[key];
        const double* shortest = data.ShortestBossFightByBoss.Find(key);
        // Uses Find first, because a new entry made by the brackets would start at 0 and win
        // against any real time. Fights of 90 and then 70 seconds leave 70 as the shortest and 90
        // as the longest.
        data.ShortestBossFightByBoss[key] = shortest ? std::min(*shortest, seconds) : seconds;
        const double* longest = data.LongestBossFightByBoss.Find(key);
        data.LongestBossFightByBoss[key] = longest ? std::max(*longest, seconds) : seconds;
    });
}

// ---- missions

void GlobalStatisticsManager::RegisterMissionFinish(MissionType missionType, const std::string& levelID) {
    Ref database = DatabaseLoadingHelper::Instance();
    const GlobalData* global = database ? database->GetGlobalData() : nullptr;
    const CampaignData* campaign = global ? global->GetCampaignData(GlobalController::Instance()->selectedFaction) : nullptr;
    // Prologue and outro do not count as missions. If the campaign's data cannot be found, the
    // mission is counted.
    if (campaign && (campaign->prologueLevelID == levelID || campaign->outroLevelID == levelID)) return;
    ForBoth([&](StatisticsData& data) {
        ++data.MissionsAccomplishedByCampaign[m_CurCampaignFaction];
        ++data.MissionsAccomplishedByMissionType[missionType];
    });
}

void GlobalStatisticsManager::RegisterCollectMissionSuccess(double seconds) {
    // Works only if the field starts above any real time, since a start at 0 would never be
    // beaten.
    ForBoth([&](StatisticsData& data) { data.ShortestCollectMission = std::min(data.ShortestCollectMission, seconds); });
}

void GlobalStatisticsManager::RegisterWarMissionSuccess(double seconds) {
    ForBoth([&](StatisticsData& data) { data.ShortestWarMission = std::min(data.ShortestWarMission, seconds); });
}

void GlobalStatisticsManager::RegisterUndetectedTime(double seconds) {
    ForBoth([&](StatisticsData& data) { data.LongestTimeStealthUndetected = std::max(data.LongestTimeStealthUndetected, seconds); });
}

void GlobalStatisticsManager::RegisterHitpointsAfterSurvival(float health) {
    // Stored times 100, so 0.35 is kept as 35.
    ForBoth([&](StatisticsData& data) { data.HighestHealthAfterSurvival = std::max(data.HighestHealthAfterSurvival, health * 100); });
}

} // namespace Vask
