/*
 * Runs a launch cycle over a small queue of aircraft that are used again and again. Setup fills
 * the queue, UpdateSpawnTimer counts and starts the lift's animation, and the animation calls
 * TriggerSpawn, which sends off the aircraft that Prepare has put on the lift. After its flight
 * the aircraft comes back through ReturnToInternalPool. The flag spawningActive spans the time
 * from StartSpawnAnimation to TriggerSpawn and keeps a second launch from starting, so the lift
 * stays busy until the clip makes that call.
 */
#include "bosses/carrier/Shaft.h"

#include "audio/Sounds.h"
#include "bosses/carrier/Boss_Carrier.h"
#include "core/VaskUtil.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Renderer.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowOverAltitudeMotion.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "units/special/StealthAircraft.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Shaft, Component, shaftId, animator, aircraftDummyAnchor, concealment)
METHODS(Shaft, TriggerSpawn)

// ---- while the level loads

void Shaft::Setup(Boss_Carrier* carrier, WeakSpot* shaft, const Launches& plan) {
    boss = carrier;
    weakSpot = shaft;
    launches = plan;
    // Starting below zero lengthens just the first wait. With initialDelayMod 2, spawnDurationMod
    // 1 and a spawnDuration of 10, the first launch comes after 13 counted seconds, and later ones
    // 11 counted seconds after a takeoff.
    spawnTimer = -plan.initialDelayMod;
    if (!animator) animator = object->Get<engine::Animator>();
    shaft->altitude = &ALTITUDE::LOW;
    shaft->healthHandler->OnDeath.Add(this, &Shaft::PlayFxOnDeath);
    SetupSpawns();
    for (const Ref<engine::Renderer>& cover : concealment)
        if (cover) cover->SetEnabled(false);
    // CanLaunch tests this flag first, so a lift that was never set up is refused before its null
    // weakSpot is read.
    notInUse = false;
}

void Shaft::SetupSpawns() {
    Ref aircraftPool = AircraftPool::Instance();
    record = aircraftPool->TranslateAircraftID(launches.aircraftId);
    if (!record) return engine::LogError(*object, " has nothing to launch");
    aircraftPool->GenerateNewPoolObject(*record, POOLING_AMOUNT, true);
    ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(*record, POOLING_AMOUNT);
    const SpawnUnitData::Modifiers& mods = launches.spawnMods;
    for (int i = 0; i < POOLING_AMOUNT; ++i) {
        Aircraft* aircraft = aircraftPool->Get(launches.aircraftId);
        if (auto* stealthy = dynamic_cast<StealthAircraft*>(aircraft)) stealthy->useStealthMode = false;
        aircraft->Initialize({.faction = boss->faction, .aircraftData = *record, .altitude = ALTITUDE::GetEnumFromAltitude(boss->altitude)});
        // The modifier counts only for the first flight: before later ones, Aircraft::Renew restores the usual health.
        const float health = aircraft->healthHandler->currentMaxHp * mods.healthModifier;
        // Sets current and maximum health alike: 200 with a modifier of 1.5 becomes 300 of 300.
        aircraft->healthHandler->SetHP(health, health);
        if (aircraft->deathHandler) aircraft->deathHandler->BlockSortingLayerChange = true;
        // Brings the aircraft back to this lift's own queue instead of the shared pool it was
        // taken from.
        aircraft->backToPoolAlternative = {this, &Shaft::ReturnToInternalPool};

        aircraft->motionHandler->ModifySpeed(mods.speedModifier);
        aircraft->shootingHandler->Initialize(mods.damageModifier, mods.startShootDelayModifier, mods.reloadModifier, 0, 0, 2, true);
        aircraft->shootingHandler->ImmediateBehaviourChange(std::make_shared<BarrageShootingBehaviour>());

        aircraft->NoDropNoScore();
        ReturnToInternalPool(aircraft);
    }
}

// ---- a launch

bool Shaft::CanLaunch() const {
    return !notInUse && !weakSpot->healthHandler->IsDead() && !spawningActive && CameraSystem::Instance()->IsInsideGameCamera(object->Position());
}

void Shaft::UpdateSpawnTimer(float deltaTime, float spawnDuration) {
    // The timer grows only while a launch is possible, so time spent out of sight or during a
    // running launch does not count.
    if (CanLaunch() && (spawnTimer += deltaTime) >= launches.spawnDurationMod + spawnDuration) StartSpawnAnimation();
}

void Shaft::StartSpawnAnimation() {
    // Tested again because this method is public and can be called without the timer.
    if (!CanLaunch()) return;
    Sounds::Play(SoundFxLabel::BossSteam, {.source = object, .alwaysHearable = true});
    animator->SetTrigger("Spawn");
    spawningActive = true;
    // The front aircraft stays in the queue while it stands on the lift. If the queue is empty,
    // prepared stays null, and TriggerSpawn ends the launch without an aircraft.
    if (pool.empty()) engine::LogError("Pool more aircrafts for shaft ", *object);
    else Prepare(*pool.front());
}

// Puts the aircraft on the lift: visible, but not yet in the fight.
void Shaft::Prepare(Aircraft& next) {
    prepared = &next;
    next.BeginLife({.part = NewLife::Part::Later, .altitude = &ALTITUDE::LOW});
    LayerManager::SortRelative(&next, weakSpot.Get(), RelativeHeight::OVER, RelativeHeight::SAME, false);
}

// Launches the aircraft that stands on the lift. The lift comes up empty while all its aircraft are in the air.
void Shaft::TriggerSpawn() {
    if (!weakSpot || weakSpot->healthHandler->IsDead()) return;
    // Counting starts over at takeoff, not when the animation began, so the length of the clip
    // adds to the time between launches.
    spawnTimer = 0;
    spawningActive = false;
    if (prepared) ActivatePooledAircraft();
}

// Sends the aircraft after a player. The player is chosen only now, because nobody flies yet while the level loads.
void Shaft::ActivatePooledAircraft() {
    constexpr int dives = 3;
    constexpr float turning = 60;
    Aircraft& next = *std::exchange(prepared, nullptr);
    // The front is still the prepared aircraft, because returning ones join at the back and
    // nothing else takes from the front.
    pool.pop_front();
    // Keeps the aircraft's place in the world but frees it from the anchor, whose movement it
    // would otherwise go on sharing.
    next.object->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    next.object->SetLocalScale(ALTITUDE::LOW.scaleFactor);
    next.motionHandler->realPosition = next.object->Position();
    next.motionHandler->useRelativeMotion = false;      // until it has climbed
    next.motionHandler->UnregisterAllBaseMotions();
    next.motionHandler->RegisterBehaviour(std::make_shared<FollowOverAltitudeMotion>(
        &next, WingmanManager::Instance()->GetRandomPlayerTarget(nullptr), launches.spawnFollowDuration, dives, turning));
    next.weaponHandler->ResetAllWeaponShootingTimings(true);
    next.JoinFight(NewLife::Part::Fighter);
    next.Start(LayerChangeRoutine(CameraSystem::Instance()->currentAltitude, &next));
}

Routine Shaft::LayerChangeRoutine(ALTITUDE* newAltitude, Ref<Aircraft> climbing) const {
    Routine climb = WingmanManager::LayerChangeRoutine(newAltitude, climbing);
    co_await std::move(climb);
    // The aircraft may be destroyed during the climb, so the reference is tested before use. It is
    // taken by value to live as long as the routine does.
    if (!climbing) co_return;
    climbing->motionHandler->useRelativeMotion = true;
    LayerManager::Move(climbing.Get(), newAltitude, true);
}

// Serves both the first filling in SetupSpawns and the return from a flight. Joining at the back
// makes the aircraft take turns.
void Shaft::ReturnToInternalPool(Aircraft* returning) {
    returning->debuffHandler->CleanUpDebuffs(false);
    VaskUtil::SetParentReset(returning->object, aircraftDummyAnchor.Get());
    returning->SetGotActivated(false);
    returning->ToggleAllComponents(false);
    returning->object->SetActive(false);
    pool.emplace_back(returning);
}

// ---- the lift's end

void Shaft::KillMe() { Boss::DestroyWeakSpot(weakSpot.Get()); }

void Shaft::PlayFxOnDeath(int) {
    boss->SignalShaftDestroyed();
    // Freezes the lift where it stands. Should the clip still call TriggerSpawn, the call is
    // refused because the lift is dead.
    animator->speed = 0;
}

} // namespace Vask
