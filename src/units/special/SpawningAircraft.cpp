/*
 * Lets a carrier send out a fixed stock of drones in timed launches. Initialize makes the drones
 * once and rewinds the launch counter for each flight; UpdateMe counts down and calls Launch,
 * which takes the next drone from the pool and gives it a motion. Drones never leave the pool
 * list: launched marks how many have had their turn, and ReturnToSpawner only takes their
 * colliders out of play. Death stops further launches.
 */
#include "units/special/SpawningAircraft.h"

#include "core/time/VaskTime.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowPlayerMotion.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "units/contacts/ColliderHandler.h"
#include "units/pools/AircraftPool.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(SpawningAircraft, Aircraft, aircraftSpawnDbItemID, spawnDelay, spawnAmount, spawnPoolCount, spawningPoint, followTarget,
       spawnFollowDuration)

void SpawningAircraft::Initialize(const AircraftSetup& setup) {
    Aircraft::Initialize(setup);
    allowSpawning = true;
    spawnTimer = spawnDelay;
    launched = 0;
    // The drones outlive a flight, so they are made again only if none could be made before.
    if (pool.empty()) MakeDrones();
    onDeath.AddUnique(this, &SpawningAircraft::EndSpawning);
}

void SpawningAircraft::MakeDrones() {
    Ref aircraftPool = AircraftPool::Instance();
    const AircraftData* record = aircraftPool ? aircraftPool->TranslateAircraftID(aircraftSpawnDbItemID) : nullptr;
    if (!record) return;
    // The pool has been filled for the level's formations only.
    aircraftPool->GenerateNewPoolObject(*record, spawnPoolCount, true);
    if (Ref projectiles = ProjectilePool::Instance()) projectiles->GenerateProjectilesForSpecificAircraft(*record, spawnPoolCount);
    const DroneSetup setup{.host = this, .rendererReference = this, .faction = faction, .altitude = altitude,
                           .facing = FACING::PATH, .distance = 0, .linkedToPlayerLayerChange = false};
    for (int i = 0; i < spawnPoolCount; ++i) {
        auto drone = std::make_shared<Drone>(aircraftSpawnDbItemID, setup);
        // Drones made so far are kept. The pool is then shorter than spawnPoolCount, which is why
        // UpdateMe compares launched with the pool's size.
        if (!drone->aircraft) return;
        // A drone gets its motion in Launch, so it must not follow one while it waits.
        drone->aircraft->motionHandler->UnregisterCurrentBaseMotion();
        drone->onReturn.Add(this, &SpawningAircraft::ReturnToSpawner);
        pool.push_back(std::move(drone));
    }
}

void SpawningAircraft::UpdateMe() {
    Aircraft::UpdateMe();
    Ref game = GameController::Instance();
    Ref battleArea = BattleArea::Instance();
    if (!allowSpawning || !enteredBattleArea || !game || game->currentGameState() != GameState::GAMEPLAY) return;
    // Outside the battle area the countdown stands still, and goes on from the same value when the
    // carrier is back.
    if (!battleArea || !battleArea->IsInsideBattleArea(battleAreaCheckTransform->Position())) return;
    if ((spawnTimer -= timeRef->deltaTime) > 0) return;
    // With 10 drones and a spawnAmount of 4, the launches send 4, 4 and 2. After that the timer
    // still runs, but the loop has nothing to do.
    for (int i = 0; i < spawnAmount && launched < pool.size(); ++i) Launch();
    spawnTimer = spawnDelay;
}

// Launches the next aircraft. Its target is chosen only now, because no player flies yet while the level loads.
void SpawningAircraft::Launch() {
    // The counter moves on even if the drone is then left out, so a drone that still flies uses up
    // its turn and cannot hold up those behind it.
    Drone& drone = *pool[launched++];
    Aircraft* flyer = drone.aircraft.Get();
    // If the carrier's formation is sent in again, the carrier launches the same aircraft again, from the first on. Those that
    // still fly from the time before are left out.
    if (!flyer || flyer->gotActivated()) return;
    flyer->object->SetAngles({0, 0, object->Angles().z});
    drone.Activate((spawningPoint ? spawningPoint.Get() : object)->Position());
    // Clears whatever motions the drone has after its activation, so that the one registered below
    // steers it alone.
    flyer->motionHandler->UnregisterAllBaseMotions();
    Ref wingmen = WingmanManager::Instance();
    if (followTarget)
        flyer->motionHandler->RegisterBehaviour(std::make_shared<FollowPlayerMotion>(
            flyer, wingmen ? wingmen->GetRandomPlayerTarget(nullptr) : nullptr, FollowPlayerMotion::Manner{.followDuration = spawnFollowDuration}));
    else flyer->motionHandler->RegisterBehaviour(std::make_shared<DriftMotion>(flyer, FACING::ANGLE, 180.0f));
    LayerManager::SortRelative(flyer, this, RelativeHeight::UNDER, RelativeHeight::STAY, false);
}

void SpawningAircraft::ReturnToSpawner(Drone* toReturn) {
    if (!toReturn->aircraft) return;
    toReturn->aircraft->colliderHandler->DisableAllColliders(false);
    toReturn->aircraft->colliderHandler->DeregisterColliders(false);
}

} // namespace Vask
