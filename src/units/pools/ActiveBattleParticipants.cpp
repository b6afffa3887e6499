/*
 * Keeps the lists of units in the battle and answers questions about targets from them. Register
 * and RegisterAsSpawn sort a unit into a lasting list by its side and type. Tick drops vanished
 * enemies from those lists and rebuilds two derived views: all enemies of the players, and targets
 * by altitude. Most joining enemies also enter the derived views at once, so they can be targeted
 * before the next Tick. References can become empty between two frames, so the queries that return
 * lists filter copies and leave the shared lists alone.
 */
#include "units/pools/ActiveBattleParticipants.h"

#include "bosses/common/Boss.h"
#include "core/VaskUtil.h"
#include "engine/draw/Material.h"
#include "flow/game/GameController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(ActiveBattleParticipants, InitializableBehaviourBase, activeOutlineMaterials)

namespace {

using Targets = ActiveBattleParticipants::Targets;

// Erases all entries that refer to the unit. DeRegister may pass null after a failed cast, and
// then no living unit matches.
template<class T>
void Remove(std::vector<Ref<T>>& list, const T* unit) {
    std::erase_if(list, [unit](const Ref<T>& other) { return other == unit; });
}

void Append(Targets& targets, const Targets& others) { targets.insert(targets.end(), others.begin(), others.end()); }

void AppendWeakSpots(Targets& targets, const std::vector<Ref<WeakSpot>>& weakSpots) {
    targets.insert(targets.end(), weakSpots.begin(), weakSpots.end());
}

// Keeps duplicates on purpose of the caller's weighting: GetRandomEnemyForFactionOnAltitude adds
// the same players repeatedly to raise their chance.
template<class T>
void AppendAircraft(Targets& targets, const std::vector<T*>& aircraft) {
    for (T* one : aircraft) targets.push_back(one);
}

Ref<IHasHealthHandler> Choose(const Targets& targets) { return VaskUtil::ChooseRandomly(targets); }

} // namespace

// ---- joining and leaving

void ActiveBattleParticipants::Register(VaskModularUnit* toRegister, bool wasActor) {
    auto* target = dynamic_cast<IHasHealthHandler*>(toRegister);
    // Done before the units are sorted, so it holds for actors of either side and for ghosts.
    if (target && wasActor) VaskUtil::AddUnique(ignoreForLevelExecution, Ref(target));
    auto* aircraft = dynamic_cast<Aircraft*>(toRegister);
    if (aircraft && !dynamic_cast<PlayerAircraft*>(aircraft)) {
        lastAddedAircraft = aircraft;
        // Ghosts go into their own list and return here, so no target list ever receives them from
        // this method.
        if (aircraft->isCutsceneGhost) {
            activeGhostAircrafts.push_back(aircraft);
            return;
        }
    }
    // The tests run from special to general. Aircraft and ground units are also health handlers,
    // so testing for a plain target first would put them into activeDamageableStuff.
    if (toRegister->faction == FACTION::PLAYER) {
        if (auto* player = dynamic_cast<PlayerAircraft*>(toRegister)) VaskUtil::AddUnique(activePlayers, Ref(player));
        else if (target) VaskUtil::AddUnique(activePlayerFriends, Ref(target));
    } else if (aircraft) {
        aircraft->isActiveBattleParticipant = true;
        VaskUtil::AddUnique(activeEnemyAircraft, Ref(aircraft));
        // Makes the aircraft a target right away instead of at the next Tick.
        List(*aircraft);
    } else if (auto* groundUnit = dynamic_cast<GroundUnit*>(toRegister)) {
        // Ground units are not sorted by altitude. The queries by altitude add activeGroundUnits
        // themselves when asked to.
        VaskUtil::AddUnique(activeGroundUnits, Ref(groundUnit));
        activePlayerEnemies.push_back(groundUnit);
    } else if (auto* boss = dynamic_cast<Boss*>(toRegister)) {
        // A boss is not a target as a whole here. Tick adds its current weak spots to the enemies
        // instead.
        VaskUtil::AddUnique(activeBosses, Ref(boss));
    } else if (target) {
        VaskUtil::AddUnique(activeDamageableStuff, Ref(target));
        ListDamageable(target);
    }
}

void ActiveBattleParticipants::RegisterAsSpawn(VaskModularUnit* toRegister, bool notNecessaryForLevelExecution) {
    auto* target = dynamic_cast<IHasHealthHandler*>(toRegister);
    if (!target) return;
    // An aircraft that joins this way is marked as a participant but is kept among the damageable
    // targets, not in activeEnemyAircraft. So GetEnemiesCountOnPlayerAltitude does not count it,
    // and GetSpecificAircraftOnScreen does not find it.
    if (auto* aircraft = dynamic_cast<Aircraft*>(toRegister)) aircraft->isActiveBattleParticipant = true;
    if (notNecessaryForLevelExecution) VaskUtil::AddUnique(ignoreForLevelExecution, Ref(target));
    if (toRegister->faction == FACTION::PLAYER) {
        VaskUtil::AddUnique(activePlayerFriends, Ref(target));
    } else {
        VaskUtil::AddUnique(activeDamageableStuff, Ref(target));
        ListDamageable(target);
    }
}

void ActiveBattleParticipants::DeRegister(VaskModularUnit* toDeregister) {
    if (!toDeregister) return;
    auto* aircraft = dynamic_cast<Aircraft*>(toDeregister);
    if (aircraft && lastAddedAircraft == aircraft) lastAddedAircraft = nullptr;
    if (aircraft && aircraft->isCutsceneGhost) return Remove(activeGhostAircrafts, aircraft);
    // A unit is in one list of its side at most. Looking for it in the others does no harm.
    const auto* target = dynamic_cast<IHasHealthHandler*>(toDeregister);
    Remove(ignoreForLevelExecution, target);
    // The faction at the time of leaving selects the lists to search, so it must still be the side
    // under which the unit joined.
    if (toDeregister->faction == FACTION::PLAYER) {
        Remove(activePlayers, dynamic_cast<const PlayerAircraft*>(toDeregister));
        Remove(activePlayerFriends, target);
    } else {
        Remove(activeEnemyAircraft, const_cast<const Aircraft*>(aircraft));
        Remove(activeGroundUnits, dynamic_cast<const GroundUnit*>(toDeregister));
        Remove(activeBosses, dynamic_cast<const Boss*>(toDeregister));
        Remove(activeDamageableStuff, target);
    }
    // Must come after the removals, or the leaving aircraft could be picked again as the last
    // entry of activeEnemyAircraft.
    if (!lastAddedAircraft) SetLastAircraft(nullptr);
}

void ActiveBattleParticipants::DeRegisterAsSpawn(VaskModularUnit* toDeregister) {
    const auto* target = dynamic_cast<IHasHealthHandler*>(toDeregister);
    if (!target) return;
    Remove(ignoreForLevelExecution, target);
    // Looks in the lists of both sides, because a shot may have changed sides since it was added.
    Remove(activePlayerFriends, target);
    Remove(activeDamageableStuff, target);
}

// The fallback looks only at activeEnemyAircraft, so it never picks a ghost or a friend.
void ActiveBattleParticipants::SetLastAircraft(Aircraft* lastAircraft) {
    if (lastAircraft) lastAddedAircraft = lastAircraft;
    else lastAddedAircraft = activeEnemyAircraft.empty() ? nullptr : activeEnemyAircraft.back();
}

// ---- lists that are worked out in every frame

ActiveBattleParticipants::OnAltitude* ActiveBattleParticipants::At(const ALTITUDE* altitude) {
    // The enum value is used directly as an index into onAltitude, so it must lie between 0 and 2.
    return altitude ? &onAltitude[std::size_t(ALTITUDE::GetEnumFromAltitude(altitude))] : nullptr;
}

// An aircraft without an altitude is listed by itself, without its weak spots. Otherwise its weak
// spots become separate targets at the altitude of the aircraft, whatever their own altitude says.
void ActiveBattleParticipants::List(Aircraft& aircraft) {
    activePlayerEnemies.push_back(&aircraft);
    OnAltitude* there = At(aircraft.altitude);
    if (!there) return;
    there->aircraft.push_back(&aircraft);
    AppendWeakSpots(activePlayerEnemies, aircraft.weakSpots);
    AppendWeakSpots(there->damageable, aircraft.weakSpots);
}

void ActiveBattleParticipants::ListDamageable(const Ref<IHasHealthHandler>& unit) {
    if (OnAltitude* there = At(unit->altitude)) there->damageable.push_back(unit);
    activePlayerEnemies.push_back(unit);
}

void ActiveBattleParticipants::Tick() {
    if (!IsInitialized()) return;
    // Empty references must go first, because the loops below use the units without checking them.
    // The lists of players, friends and ghosts are not swept here, so code that reads them has to
    // test each entry.
    const auto dropDead = [](auto& list) { std::erase_if(list, [](const auto& unit) { return !unit; }); };
    dropDead(activeEnemyAircraft);
    dropDead(activeDamageableStuff);
    dropDead(activeGroundUnits);
    dropDead(activeBosses);
    // The derived views are emptied and refilled as a whole, which also removes enemies that left
    // since the last frame and duplicates from repeated joining.
    activePlayerEnemies.clear();
    for (OnAltitude& there : onAltitude) {
        there.aircraft.clear();
        there.damageable.clear();
    }
    for (const auto& aircraft : activeEnemyAircraft) List(*aircraft);
    for (const auto& unit : activeDamageableStuff) ListDamageable(unit);
    // A boss without health left no longer offers its weak spots as targets.
    for (const auto& boss : activeBosses)
        if (boss->currentHealth() > 0) AppendWeakSpots(activePlayerEnemies, boss->CurrentWeakSpots());
    activePlayerEnemies.insert(activePlayerEnemies.end(), activeGroundUnits.rbegin(), activeGroundUnits.rend());
}

// ---- queries

Ref<IHasHealthHandler> ActiveBattleParticipants::GetRandomEnemyOnScreen() const { return Choose(activePlayerEnemies); }

// No position is tested: every listed enemy counts as on screen. The flags only take entries out
// of the copy.
Targets ActiveBattleParticipants::GetAllPlayerEnemiesOnScreen(bool withGroundEnemies, bool withBosses) const {
    Targets enemies = activePlayerEnemies;
    std::erase_if(enemies, [&](const Ref<IHasHealthHandler>& enemy) {
        if (!enemy || (!withGroundEnemies && enemy.As<GroundUnit>())) return true;
        // With bosses wanted, spot stays null and nothing more is removed. Otherwise a weak spot
        // goes only if a boss owns it, so weak spots of aircraft remain.
        const auto spot = withBosses ? nullptr : enemy.As<WeakSpot>();
        return spot && std::ranges::any_of(activeBosses, [&spot](const Ref<Boss>& boss) {
            return boss && std::ranges::count(boss->bossWeakSpotList, spot);
        });
    });
    return enemies;
}

// Only aircraft and damageable targets are chosen by altitude. Ground units, if wanted, and weak
// spots of bosses are added whatever their altitude, even when `altitude` is null.
Targets ActiveBattleParticipants::GetPlayerEnemiesOnAltitude(const ALTITUDE* altitude, bool withGroundUnits) const {
    Targets enemies;
    if (altitude) {
        const OnAltitude& there = onAltitude[std::size_t(ALTITUDE::GetEnumFromAltitude(altitude))];
        enemies = there.damageable;
        enemies.insert(enemies.end(), there.aircraft.begin(), there.aircraft.end());
    }
    if (withGroundUnits) enemies.insert(enemies.end(), activeGroundUnits.begin(), activeGroundUnits.end());
    for (const auto& boss : activeBosses)
        if (boss) AppendWeakSpots(enemies, boss->CurrentWeakSpots());
    // One sweep at the end covers all sources, since units may have vanished after the last Tick.
    // GetEnemiesForFactionOnAltitude relies on it when it reads each faction.
    std::erase_if(enemies, [](const auto& enemy) { return !enemy; });
    return enemies;
}

Targets ActiveBattleParticipants::GetEnemiesForFactionOnAltitude(FACTION ownFaction, const ALTITUDE* altitude,
                                                                 bool withGroundUnits) const {
    Targets enemies = GetPlayerEnemiesOnAltitude(altitude, withGroundUnits);
    if (ownFaction == FACTION::PLAYER) return enemies;
    // Removes only units of the asking faction, so enemies of the players that belong to different
    // factions may still attack each other.
    std::erase_if(enemies, [ownFaction](const auto& enemy) { return enemy->faction == ownFaction; });
    Append(enemies, GetPlayerRelatedStuff(true));
    return enemies;
}

Ref<IHasHealthHandler> ActiveBattleParticipants::GetRandomEnemyForFactionOnAltitude(FACTION ownFaction, const ALTITUDE* altitude,
                                                                                    bool withGroundUnits) const {
    Targets enemies = GetEnemiesForFactionOnAltitude(ownFaction, altitude, withGroundUnits);
    Ref wingmen = WingmanManager::Instance();
    // The list already holds the squad once, and two more rounds make three entries for each
    // living player. With two players and four other units there are ten entries, so each player
    // has a chance of 3 in 10 and each other unit 1 in 10.
    if (ownFaction != FACTION::PLAYER && wingmen)
        for (int time = 0; time < 2; ++time) AppendAircraft(enemies, wingmen->GetLivingPlayers());
    return Choose(enemies);
}

// Returns true even if nobody was found, so the caller must check currentTarget for null
// afterwards.
bool ActiveBattleParticipants::UpdateValidTarget(Ref<IHasHealthHandler>& currentTarget, const VaskModularUnit& self) const {
    if (currentTarget && currentTarget->GetCurrentHealth() > 0 && currentTarget->altitude == self.altitude &&
        currentTarget->faction != self.faction)
        return false;
    currentTarget = GetRandomEnemyForFactionOnAltitude(self.faction, self.altitude, true);
    return true;
}

// For the players, ground units and bosses count at any altitude. For their enemies, only the
// leader and the friends at exactly this altitude count.
bool ActiveBattleParticipants::EnemiesPresent(FACTION ownFaction, const ALTITUDE* ownAltitude) const {
    if (ownFaction == FACTION::PLAYER) return !GetPlayerEnemiesOnAltitude(ownAltitude, true).empty();
    Ref wingmen = WingmanManager::Instance();
    if (wingmen && wingmen->leader && wingmen->leader->altitude == ownAltitude) return true;
    return std::ranges::any_of(activePlayerFriends, [ownAltitude](const auto& unit) { return unit && unit->altitude == ownAltitude; });
}

Targets ActiveBattleParticipants::GetPlayerRelatedStuff(bool withWingmenAndPlayer) const {
    Targets friends = activePlayerFriends;
    std::erase_if(friends, [](const auto& unit) { return !unit; });
    Ref wingmen = WingmanManager::Instance();
    if (withWingmenAndPlayer && wingmen) AppendAircraft(friends, wingmen->GetGoodGuys(false, false));
    return friends;
}

int ActiveBattleParticipants::GetEnemiesCountOnPlayerAltitude() const {
    // The altitude of the camera stands for that of the players. Without a camera the count is
    // zero.
    Ref camera = CameraSystem::Instance();
    if (!camera) return 0;
    const OnAltitude& there = onAltitude[std::size_t(ALTITUDE::GetEnumFromAltitude(camera->currentAltitude))];
    return int(std::ranges::count_if(there.aircraft, [this](const Ref<Aircraft>& aircraft) {
        return aircraft && !std::ranges::count(ignoreForLevelExecution, Ref<IHasHealthHandler>(aircraft));
    }));
}

Aircraft* ActiveBattleParticipants::GetSpecificAircraftOnScreen(std::string_view aircraftID, int aircraftIndex) const {
    // The index goes down only when the id matches. With index 1 and the ids A, B, A, a search for
    // A passes the first A, skips B and returns the last one.
    for (const auto& aircraft : activeEnemyAircraft)
        if (aircraft && aircraft->dbID == aircraftID && aircraftIndex-- == 0) return aircraft.Get();
    return nullptr;
}

void ActiveBattleParticipants::KillAllFlyingEnemiesOnScreen(bool includeCutsceneGhosts, bool includeBosses) {
    // Works on a copy, because a death can make units leave the lists during the loop. It can also
    // end a later victim, so each one is tested just before its turn.
    Targets victims = GetAllPlayerEnemiesOnScreen(false, includeBosses);
    if (includeCutsceneGhosts) victims.insert(victims.end(), activeGhostAircrafts.begin(), activeGhostAircrafts.end());
    for (const auto& victim : victims)
        if (victim && victim->healthHandler && !victim->healthHandler->IsDead()) victim->healthHandler->KillIt(nullptr, false);
}

} // namespace Vask
