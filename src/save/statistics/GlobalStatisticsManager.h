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
    double m_NumericValue = 0;      // of the lines by which players are ranked
    WINGMAN_NAME m_RelatedWingman = WINGMAN_NAME::_MAX;
};

enum class CharacterIdentity : std::int32_t;
class StatisticsIDHelper;

/// Adds what happens to the statistics of the campaign that is played, which the profile keeps, and to those of this
/// session. At the end of a level it also writes down how far the campaign has come. It saves nothing itself.
class GlobalStatisticsManager : public Singleton<GlobalStatisticsManager> {
public:
    StatisticsData SessionStatistics;
    Ref<StatisticsIDHelper> m_IDHelper;

    /// Once; with `force` for every level and every choice of a campaign. The other calls do it when nobody has.
    void Initialize(bool force);
    /// The profile's own. Without a profile they are counted and forgotten.
    StatisticsData& GlobalStatisticsData();
    void SetCurCampaignAndLevel(CampaignFaction campaign, const std::string& levelID);
    void SetCampaignForStatistics(CampaignFaction campaign) { m_CurCampaignFaction = campaign; }

    // ---- a level. Times are seconds, weapons and victims the numbers of their records.
    void RegisterAircraftFlight(const std::string& aircraftGUID);
    void RegisterMultiplayerSession();
    /// It was won: it counts as played on this difficulty, and the next one opens.
    void RegisterLevelEnd();
    void RegisterFlownMiles(std::uint64_t miles);
    void RegisterPlaytime(double seconds);
    /// What the level's clock shows, once: whatever comes after its end is no play.
    void CountPlaytime();
    void RegisterMedalCount(int count);

    // ---- the fight
    void RegisterShots(int weaponHash, int count);
    void RegisterCrits(int critCount);
    /// Only what one hit does by itself can be the hardest.
    void RegisterDamage(float damage, int weaponHash, WINGMAN_NAME pilot, bool isHit = true);
    void RegisterKill(WINGMAN_NAME pilot, int victimHash, int damageHash);
    void RegisterActiveAbilityKill();
    void RegisterHeal(HealInfoType healType, float heal, float overheal);
    void RegisterDeath(bool isPlayer, WINGMAN_NAME pilot);
    /// Of a player, by this boss.
    void RegisterDeath(CharacterIdentity boss);
    void RegisterBossTry(CharacterIdentity boss);
    void RegisterBossKill(CharacterIdentity boss, double seconds);

    // ---- missions that were won
    void RegisterMissionFinish(MissionType missionType, const std::string& levelID);
    void RegisterCollectMissionSuccess(double seconds);
    void RegisterWarMissionSuccess(double seconds);
    void RegisterUndetectedTime(double seconds);
    /// 0 to 1.
    void RegisterHitpointsAfterSurvival(float health);

    // ---- showing
    /// None for what is no statistic. In Japanese a line break may follow names. Pilots are those of the selected side, or all.
    std::optional<StatisticsContainer> GetStatisticsContainerByValue(StatisticsValues kind, bool ofSession, bool withLineBreak, bool ofBothSides);
    /// Empty for a kind without a name.
    static std::string TranslateMissionTypeToMakro(MissionType type);

private:
    /// The profile's and the session's.
    template<class Change>
    void ForBoth(Change change) {
        Initialize(false);
        change(GlobalStatisticsData());
        change(SessionStatistics);
    }

    void FinishLevel();
    void CountFinishedLevels();
    void AwardAchievements();

    bool m_IsInitialized = false;
    CampaignFaction statisticsCampaign = CampaignFaction::ALLIES;       // whose statistics are counted
    CampaignFaction m_CurCampaignFaction = CampaignFaction::ALLIES;     // of the last level that was played
    std::string m_CurLevelID;
    std::deque<double> m_KillQueue;                                     // times of the latest kills
    StatisticsData unsaved;
};

} // namespace Vask
