/*
 * Works out who killed whom and with what, and keeps the tallies of the run. SomethingDied
 * identifies attacker, victim and damage as numbers; if one of them stays -1, the death is only
 * noted as incomplete. Otherwise RegisterDeath tells the profile about losses of the squad,
 * CountDeath fills the tallies, and CountKill handles kills by the player's side, with
 * achievements and OnKilled. The attacker must be identified before the victim, because both write
 * the pilot's name into the same field of the record. ShowStats prints the tallies, with names
 * that were learnt on the way or come from StatisticsIDHelper.
 */
#include "save/statistics/RunStatisticsManager.h"

#include "bosses/common/Boss.h"
#include "bosses/common/BossWeapon.h"
#include "core/types/SkillTypes.h"
#include "database/units/BossData.h"
#include "database/units/WeaponData.h"
#include "engine/base/Log.h"
#include "flow/game/GlobalController.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/StatisticsData.h"
#include "save/statistics/StatisticsIDHelper.h"
#include "units/ground/GroundUnit.h"
#include "units/health/IDamageStatistics.h"
#include "units/health/WeakSpot.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/beams/LaserBeam.h"
#include "wingmen/Wingman.h"

namespace Vask {

static const int playerID = StatisticsHash("PLAYER");           // all players share it, whatever they fly
static const int collisionID = StatisticsHash("COLLISION");

// ---- which kind of unit or damage it was

static int KindOf(const VaskModularUnit* unit) {
    // Gives -1 for a null unit, for a boss without data and for classes not listed, which makes
    // SomethingDied drop the death.
    if (auto* aircraft = dynamic_cast<const Aircraft*>(unit)) return StatisticsHash(aircraft->dbID);
    if (auto* groundUnit = dynamic_cast<const GroundUnit*>(unit)) return groundUnit->hashID;
    if (auto* boss = dynamic_cast<const Boss*>(unit)) return boss->bossData ? StatisticsHash(boss->bossData->DBItemID) : -1;
    if (auto* weapon = dynamic_cast<const BossWeapon*>(unit)) return weapon->hashID;
    if (auto* projectile = dynamic_cast<const Projectile*>(unit)) return projectile->weaponHashID;
    if (auto* special = dynamic_cast<const IDamageStatistics*>(unit)) return special->hashID();
    return -1;
}

void RunStatisticsManager::Identify(Party& party, DamageInfo& record) {
    while (auto* weakSpot = dynamic_cast<WeakSpot*>(party.unit)) party.unit = weakSpot->unit.Last();
    // A weak spot of a boss now stands for the boss. For other owners the type stays WEAKSPOT,
    // which keeps CountDeath from taking the loss of a weak spot for a kill.
    if (dynamic_cast<Boss*>(party.unit)) party.type = UnitType::BOSS;

    const Wingman* pilot = dynamic_cast<Aircraft*>(party.unit) ? PilotOf(party.unit) : nullptr;
    // If the victim has a pilot, this replaces the name of the attacker's pilot; otherwise the
    // attacker's name stays. So RegisterDeath finds the lost pilot here, and RegisterKill the
    // pilot who killed an enemy.
    if (pilot) record.m_WingmanName = pilot->wingmanName;
    // A friendly aircraft without a pilot, such as a drone, kills on the players' account.
    const bool isPlayer = party.type == UnitType::PLAYER || (party.type == UnitType::WINGMAN && !pilot);
    party.id = isPlayer ? playerID : KindOf(pilot ? pilot : party.unit);
}

/// Returns the shot that did the damage, or null if it was something else.
static const Projectile* ShotOf(const DamageInfo& record) {
    return record.m_InfoType == DamageInfoType::PROJECTILE ? record.m_Projectile.Last() : nullptr;
}

int RunStatisticsManager::IdentifyDamage(const DamageInfo& record) {
    if (record.m_InfoType == DamageInfoType::COLLISION) return collisionID;
    if (record.m_InfoType == DamageInfoType::SPECIAL) {
        const int id = StatisticsHash(record.m_SpecialCase);
        // The number is a hash, from which the text cannot be recovered, so the text is kept for
        // ShowStats.
        learntNames[id] = record.m_SpecialCase;
        return id;
    }
    const Projectile* projectile = ShotOf(record);
    return projectile ? projectile->weaponHashID : -1;
}

// ---- a death

static void AddProgress(const char* achievement) {
    if (Ref achievements = AchievementManager::Instance()) achievements->AddProgress(achievement, 1);
}

void RunStatisticsManager::SomethingDied(DamageInfo* record) {
    if (!record) return NoteMissingRecord("SomethingDied");
    Party attacker = Attacker(*record);
    Party victim = Victim(*record);
    Identify(attacker, *record);
    // The -1 makes the check below drop the death, even if the attacker has a number of its own,
    // as units of type SPECIAL do.
    if (attacker.type == UnitType::SPECIAL || attacker.type == UnitType::UNKNOWN) {
        attacker.id = -1;
        engine::LogInfo("DamageInfo - Predator is Unknown (See Log for more Infos)");
    }
    // This has to come before Identify, which would give them the players' number and so book the
    // loss as the death of a player.
    if (victim.type == UnitType::WINGMAN && !PilotOf(victim.unit)) return;      // drones and recruits do not count
    Identify(victim, *record);
    if (auto* special = dynamic_cast<IDamageStatistics*>(victim.unit)) learntNames[victim.id] = special->GetName();
    if (victim.type == UnitType::UNKNOWN) engine::LogError("DamageInfo - Victim is Unknown (See Log for more Infos)");
    const int damageID = IdentifyDamage(*record);
    // One unknown number is enough to keep the death out of tallies, profile and achievements
    // alike.
    if (attacker.id == -1 || victim.id == -1 || damageID == -1) return NoteGaps(*record, attacker, victim, damageID);

    RegisterDeath(attacker, victim, *record);
    CountDeath(attacker, victim, damageID, *record);
    const Projectile* projectile = ShotOf(*record);
    const bool isDark = projectile && projectile->weaponData && projectile->weaponData->debuffData.debuffType == DebuffEffectType::DARKNESS;
    // Tests the type and not the number, since the number would let drones count as well.
    if (isDark && attacker.type == UnitType::PLAYER) AddProgress("com.norvi.vask2.darkpassenger");
    if (Ref statistics = GlobalStatisticsManager::Instance(); statistics && record->m_IsActiveAbility) statistics->RegisterActiveAbilityKill();
}

void RunStatisticsManager::RegisterDeath(const Party& attacker, const Party& victim, const DamageInfo& record) const {
    const bool isPlayer = victim.type == UnitType::PLAYER;
    Ref statistics = GlobalStatisticsManager::Instance();
    if (!statistics || !(isPlayer || victim.type == UnitType::WINGMAN)) return;
    statistics->RegisterDeath(isPlayer, record.m_WingmanName);
    // A player killed by a weapon of a boss counts as a victim of that boss. Losses of wingmen are
    // not charged to bosses.
    const auto* weapon = dynamic_cast<const BossWeapon*>(attacker.unit);
    const Boss* boss = weapon ? weapon->boss.Last() : dynamic_cast<const Boss*>(attacker.unit);
    if (isPlayer && boss && boss->bossData) statistics->RegisterDeath(boss->bossData->bossIdentity);
}

void RunStatisticsManager::CountDeath(const Party& attacker, const Party& victim, int damageID, DamageInfo& record) {
    Ref global = GlobalController::Instance();
    // Deaths in cutscenes stay out of the tallies, though RegisterDeath has already told the
    // profile about those of the squad. Without a GlobalController, the death counts.
    if (global && global->InternalCurrentGameState == GameState::CUTSCENE) return;
    const bool isOurs = attacker.id == playerID || attacker.type == UnitType::WINGMAN;
    // Specials of the player's own faction are not kills. The unit cannot be null here, because
    // the type SPECIAL was read from it.
    const bool isOwnMine = victim.type == UnitType::SPECIAL && victim.unit->faction == FACTION::PLAYER;
    const bool isKill = victim.type != UnitType::BOSS && victim.type != UnitType::WEAKSPOT && victim.type != UnitType::PROJECTILE && !isOwnMine;
    if (isOurs && isKill) CountKill(attacker, victim, damageID, record);
    // A dead boss counts whoever killed it, so there is no test of isOurs. Bosses are left out of
    // isKill, so the kill is registered only once.
    if (victim.type == UnitType::BOSS) {
        ++m_KilledBosses[victim.id];
        if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterKill(record.m_WingmanName, victim.id, damageID);
    }
    if (victim.id == playerID) {
        ++m_DeadsByEnemy[attacker.id];
        ++m_DeadsByDamageType[damageID];
    } else if (victim.type == UnitType::WINGMAN) {
        ++m_WingmanDeadsByEnemy[attacker.id];
        ++m_WingmanDeadsByDamageType[damageID];
    }
}

void RunStatisticsManager::CountKill(const Party& attacker, const Party& victim, int damageID, DamageInfo& record) {
    // Goes by the number, so kills by drones and recruits land in the players' tallies.
    const bool isByPlayer = attacker.id == playerID;
    if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterKill(record.m_WingmanName, victim.id, damageID);
    // A kill moves exactly one of these three achievements forward. The collision is tested first,
    // so a rammed ground unit counts as a collision.
    AddProgress(damageID == collisionID                  ? "com.norvi.vask2.unfriendlytouch"
                : victim.type == UnitType::GROUNDUNIT    ? "com.norvi.vask2.deathfromabove"
                                                         : "com.norvi.vask2.battleborn");
    // The class tells the kind of gun, because each upgrade of a gun is a weapon of its own.
    if (isByPlayer && dynamic_cast<const Flamethrower*>(ShotOf(record))) AddProgress("com.norvi.vask2.greetingsfromhell");
    if (isByPlayer && dynamic_cast<const LaserBeam*>(ShotOf(record))) AddProgress("com.norvi.vask2.precisecutting");
    ++(isByPlayer ? m_KilledAircraftCount : m_WingmanKilledAircrafts)[victim.id];
    ++(isByPlayer ? m_KillsWithType : m_WingmanKilledWithType)[damageID];

    const auto guidOf = [this](int id) { return m_IDHelper ? m_IDHelper->GetDbIDbyID(id) : "NONE"; };
    // All players share one number, which cannot tell their aircraft apart. The victim's own dbID
    // is therefore read from the unit.
    const auto* player = victim.id == playerID ? dynamic_cast<const Aircraft*>(victim.unit) : nullptr;
    OnKilled(guidOf(attacker.id), player ? player->dbID : guidOf(victim.id), &record);
}

// ---- for developers

void RunStatisticsManager::NoteMissingRecord(const char* report) {
    ++nullcounter;
    if (DEBUG) engine::LogInfo(report, ": DMGInfo == null!!");
}

void RunStatisticsManager::NoteGaps(const DamageInfo& record, const Party& attacker, const Party& victim, int damageID) {
    ++nullcounter;
    // Switching DEBUG off also silences NoteMissingRecord from here on; the counter goes on.
    if (!std::exchange(DEBUG, false)) return;           // one such message is enough
    const auto name = [](const engine::Living* who) { return who ? who->Describe() : "none"; };
    const engine::Living* const shot = record.m_Projectile.Get();
    const engine::Living* const collider = record.m_Collider.Get();
    const auto idIf = [damageID](bool isPresent) { return isPresent ? damageID : -1; };
    // The placeholders go by position in the argument list, not in the text: {6} is the attacker's
    // number, {11} its type. A new argument belongs at the end, or the numbers after it shift.
    engine::LogInfo(engine::Format("Statistics Manager, Some Informations are Missing:\nDamageInfo:\nPredator: {0} # {6} -> {11}\n"
                                   "Victim: {1} # {7} -> {12}\nProjectile: {2} # {8}\nSpecial: {3} # {9}\nCollider: {4} # {10}\nInfoType: {5}\n\n",
                                   name(attacker.unit), name(victim.unit), name(shot), record.m_SpecialCase, name(collider), record.m_InfoType,
                                   attacker.id, victim.id, idIf(shot), idIf(!record.m_SpecialCase.empty()), idIf(collider), attacker.type, victim.type));
}

std::string RunStatisticsManager::NameOf(int id) const {
    if (id == collisionID) return "Collision";
    if (const std::string* name = learntNames.Find(id)) return *name;
    return m_IDHelper ? m_IDHelper->GetNameByID(id) : "NONE";
}

void RunStatisticsManager::ShowStats() const {
    // Pointers to members let one loop print all the tallies. A further tally needs only a row
    // here.
    static constexpr struct {
        Tally RunStatisticsManager::* tally;
        const char* header;
        const char* line;               // format for count, name and number
    } tallies[] = {
        {&RunStatisticsManager::m_KilledBosses, "Killed Bosses", "Killed Boss: {0} x {1} - ID: {2}"},
        {&RunStatisticsManager::m_KilledAircraftCount, "Killed Aircrafts", "Killed: {0} x {1} - ID: {2}"},
        {&RunStatisticsManager::m_KillsWithType, "Killed With WeaponType", "Killed: {0} times with {1} - ID: {2}"},
        {&RunStatisticsManager::m_WingmanKilledAircrafts, "Killed Aircrafts by Wingmen", "Wingmans killed: {0} x {1} - ID: {2}"},
        {&RunStatisticsManager::m_WingmanKilledWithType, "Wingmen Kills with WeaponType", "Wingman killed: {0} times with {1} - ID: {2}"},
        {&RunStatisticsManager::m_DeadsByEnemy, "Player Deady by Aircraft", "Dead: {0} times by {1} - ID: {2}"},
        {&RunStatisticsManager::m_DeadsByDamageType, "Player Deads by WeaponType", "Dead: {0} times with {1} - ID: {2}"},
        {&RunStatisticsManager::m_WingmanDeadsByEnemy, "Wingmen Deads by Enemy", "Wingman died: {0} times by {1} - ID: {2}"},
        {&RunStatisticsManager::m_WingmanDeadsByDamageType, "Wingmen Deads by WeaponType", "Wingman Died: {0} times with {1} - ID: {2}"},
    };
    engine::LogInfo("---------- Stats Start ----------");
    for (const auto& [tally, header, line] : tallies) {
        const Tally& counts = this->*tally;
        if (counts.Empty()) continue;
        int sum = 0;
        for (const auto& [id, count] : counts) sum += count;
        engine::LogInfo("-----> ", header, ": ", sum, "<-----");
        for (const auto& [id, count] : counts) engine::LogInfo(engine::Format(line, count, NameOf(id), id));
    }
    engine::LogInfo("Debug Stats:");
    // Despite the text, this number includes records that were present but incomplete, because
    // NoteGaps raises it, too.
    engine::LogInfo("DmgInfo == null - ", nullcounter, " times");
    engine::LogInfo("---------- Stats End ----------");
}

} // namespace Vask
