#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/UnitTypes.h"
#include "core/update/InitializableBehaviour.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Event.h"

#include <string>
#include <vector>

namespace Vask {

class Aircraft;
class DamageInfo;
class GroundUnit;
class StatisticsIDHelper;
class VaskModularUnit;
class Wingman;
struct HealInfo;
struct HindranceLogInfo;
struct SkillLogInfo;

ENUM(RunStatisticsValues, Score, CollectedMedals, KilledEnemies, KilledGroundUnits)

/// Counts what happens in a level. Units report hits, deaths and instant repairs here, but no repairs over time, and no deaths
/// without a DamageInfo. The manager identifies attacker and victim, raises events, and tells GlobalStatisticsManager what to
/// count in the profile.
class RunStatisticsManager : public InitializableBehaviour<> {
public:
    using Values = RunStatisticsValues;

    static constexpr float MIN_TIME_BETWEEN_CRITS = 0.5f;       // seconds

    /// Logs reports without a DamageInfo. The first incomplete DamageInfo is logged, too, and sets this to false.
    bool DEBUG = false;
    double bossFightDuration = 0;           // seconds
    double m_FlownMiles = 0;                // thousandths of a mile
    Ref<StatisticsIDHelper> m_IDHelper;

    // ---- counters
    int GetValue(Values value) const { return statistic[std::size_t(value)]; }
    void SetValue(Values value, int amount);
    void IncreaseValue(Values value, int amount);

    engine::Event<RunStatisticsManager*> OnScoreChanged, OnCollectedMedalsChanged, OnKilledEnemiesChanged;
    engine::Event<> onEnemyPlaneShotDownByPlayer;       // for each dead aircraft or ground unit of the enemy, whoever killed it

    // ---- reports. Records may be null.
    /// Called before the victim loses health. A critical hit within half a second of the last critical one becomes a normal hit.
    void SomethingHasBeenDamaged(DamageInfo* record, bool goingToDie);
    void SomethingDied(DamageInfo* record);
    void SomethingHasBeenHealed(HealInfo* record);
    void SomeSkillHasBeenTriggered(SkillLogInfo* record) { OnSkillTriggered(record); }
    void SomeHindranceHasBeenTriggered(HindranceLogInfo* record) { OnHindranceTriggered(record); }

    engine::Event<UnitType, UnitType, bool, DamageInfo*> OnDamaged;     // attacker, victim, and whether the victim will die
    engine::Event<std::string, std::string, DamageInfo*> OnKilled;      // record GUIDs: attacker ("NONE" for a player), victim
    engine::Event<HealInfo*> OnHealed;
    engine::Event<SkillLogInfo*> OnSkillTriggered;
    engine::Event<HindranceLogInfo*> OnHindranceTriggered;

    /// Writes the run's kills and deaths to the log.
    void ShowStats() const;

    void Tick() override;

protected:
    Routine InitializeInternalAsync() override;

private:
    /// One side of a hit.
    struct Party {
        VaskModularUnit* unit = nullptr;    // after Identify never a weak spot, but the unit that it belongs to
        UnitType type = UnitType::UNKNOWN;
        int id = -1;                        // the number that stands for its kind in statistics; -1 for none
    };
    using Tally = engine::OrderedMap<int, int>;         // counts, by the number that stands for a kind of unit or damage

    void RaiseChange(Values value);
    void Reward(int scorePoints, int comboPoints);
    void AircraftDied(Aircraft* aircraft);
    void GroundUnitDied(GroundUnit* groundUnit);
    void BossDied();

    // ---- attacker and victim
    static Party Attacker(DamageInfo& record);
    static Party Victim(const DamageInfo& record);
    /// Returns the unit if it is an aircraft that a pilot of the squad flies. Returns null for drones, enemies, and
    /// recruits, which are enemies who have changed sides.
    static const Wingman* PilotOf(const VaskModularUnit* unit);
    static void Identify(Party& party, DamageInfo& record);
    int IdentifyDamage(const DamageInfo& record);

    // ---- hits
    bool ApplyCritical(DamageInfo& record, bool goingToDie);
    static void ShowCritical(const DamageInfo& record);
    static void RegisterDamage(const DamageInfo& record, const Party& attacker);

    // ---- deaths
    void RegisterDeath(const Party& attacker, const Party& victim, const DamageInfo& record) const;
    void CountDeath(const Party& attacker, const Party& victim, int damageID, DamageInfo& record);
    void CountKill(const Party& attacker, const Party& victim, int damageID, DamageInfo& record);

    void NoteMissingRecord(const char* report);
    void NoteGaps(const DamageInfo& record, const Party& attacker, const Party& victim, int damageID);
    std::string NameOf(int id) const;

    std::vector<int> statistic = std::vector<int>(engine::InfoOf<Values>().values.size());
    float criticalAllowedTimer = 0;         // seconds until a hit may be critical again
    int nullcounter = 0;                    // reports with missing information

    Tally m_KilledAircraftCount, m_KillsWithType;                       // by players
    Tally m_WingmanKilledAircrafts, m_WingmanKilledWithType;
    Tally m_DeadsByEnemy, m_DeadsByDamageType;                          // of players
    Tally m_WingmanDeadsByEnemy, m_WingmanDeadsByDamageType;
    Tally m_KilledBosses;
    engine::OrderedMap<int, std::string> learntNames;                   // names of units and damage without a record, by number
};

} // namespace Vask
