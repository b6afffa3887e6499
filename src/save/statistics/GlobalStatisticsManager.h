#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "core/types/MissionTypes.h"
#include "core/types/SaveTypes.h"
#include "save/statistics/StatisticsData.h"

#include <deque>
#include <string>

namespace Vask {

/// A statistic as players read it.
struct StatisticsContainer {
    std::string m_Name;             // the key of a text
    std::string m_Value;
    double m_NumericValue = 0;      // the number in m_Value; only set for the total damage and for comparisons of pilots
    WINGMAN_NAME m_RelatedWingman = WINGMAN_NAME::_MAX;
};

enum class CharacterIdentity : std::int32_t;
class StatisticsIDHelper;

/// Counts what happens, both for the campaign's statistics in the profile and for those of the session. A new session begins with
/// every level, when the menu opens after it, and when a campaign is chosen. At the end of a level, the manager also records in
/// the profile how far the campaign has come. It does not save the profile.
class GlobalStatisticsManager : public Singleton<GlobalStatisticsManager> {
public:
    StatisticsData SessionStatistics;
    Ref<StatisticsIDHelper> m_IDHelper;

    /// Begins the first session, or with `force` a new one. Functions that count or show something call this by themselves.
    void Initialize(bool force);
    /// The statistics that the profile keeps. Without a profile, what is counted here is lost.
    StatisticsData& GlobalStatisticsData();
    void SetCurCampaignAndLevel(CampaignFaction campaign, const std::string& levelID);
    void SetCampaignForStatistics(CampaignFaction campaign) { m_CurCampaignFaction = campaign; }

    // ---- a level. Times are in seconds. A weapon's or victim's hash is the StatisticsHash of its GUID.
    void RegisterAircraftFlight(const std::string& aircraftGUID);
    void RegisterMultiplayerSession();
    /// Called at the end of a level that was won.
    void RegisterLevelEnd();
    /// Records that the level was won, unlocks the next one, and awards achievements. RegisterLevelEnd does so, too.
    void FinishLevel();
    void RegisterFlownMiles(std::uint64_t miles);
    void RegisterPlaytime(double seconds);
    /// Adds the time on the level's stopwatch, and removes the stopwatch, so that nothing after the level's end counts.
    void CountPlaytime();
    void RegisterMedalCount(int count);

    // ---- the fight
    void RegisterShots(int weaponHash, int count);
    void RegisterCrits(int critCount);
    /// `isHit` is false when a frozen victim shatters, because that must not become the hardest hit.
    void RegisterDamage(float damage, int weaponHash, WINGMAN_NAME pilot, bool isHit = true);
    void RegisterKill(WINGMAN_NAME pilot, int victimHash, int damageHash);
    void RegisterActiveAbilityKill();
    void RegisterHeal(HealInfoType healType, float heal, float overheal);
    void RegisterDeath(bool isPlayer, WINGMAN_NAME pilot);
    /// Counts a player's death by this boss.
    void RegisterDeath(CharacterIdentity boss);
    void RegisterBossTry(CharacterIdentity boss);
    void RegisterBossKill(CharacterIdentity boss, double seconds);

    // ---- missions that were won; RegisterUndetectedTime is called at every alarm, too
    void RegisterMissionFinish(MissionType missionType, const std::string& levelID);
    void RegisterCollectMissionSuccess(double seconds);
    void RegisterWarMissionSuccess(double seconds);
    void RegisterUndetectedTime(double seconds);
    /// `health` is a part of the full health, from 0 to 1.
    void RegisterHitpointsAfterSurvival(float health);

    // ---- showing
    /// Returns a line of the statistics screen, or nothing if `kind` has none. With `withLineBreak`, a line break
    /// follows names in Japanese. Only pilots of the selected side count, unless `ofBothSides` is set.
    std::optional<StatisticsContainer> GetStatisticsContainerByValue(StatisticsValues kind, bool ofSession, bool withLineBreak, bool ofBothSides);
    /// Returns the text key of a kind of mission, or an empty text if it has none.
    static std::string TranslateMissionTypeToMakro(MissionType type);

private:
    /// Changes the statistics of the profile and of the session.
    template<class Change>
    void ForBoth(Change change) {
        Initialize(false);
        change(GlobalStatisticsData());
        change(SessionStatistics);
    }

    void CountFinishedLevels();
    void AwardAchievements();

    bool m_IsInitialized = false;
    CampaignFaction statisticsCampaign = CampaignFaction::ALLIES;       // the side whose statistics GlobalStatisticsData returns
    CampaignFaction m_CurCampaignFaction = CampaignFaction::ALLIES;     // the level's side; outside levels, the selected one
    std::string m_CurLevelID;
    std::deque<double> m_KillQueue;                                     // times of the latest kills, for an achievement
    StatisticsData unsaved;
};

} // namespace Vask
