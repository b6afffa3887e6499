#pragma once

#include "core/types/ComponentTypes.h"
#include "database/levels/SpawnUnitData.h"

#include <deque>
#include <string>

namespace engine {
class Animator;
class Renderer;
}

namespace Vask {

class Aircraft;
class AircraftData;
class Boss_Carrier;
class WeakSpot;
struct ALTITUDE;

/// A lift on the carrier's deck, with five aircraft of one kind below it. Each aircraft rises into view, takes off, hunts a
/// player, and is back below the lift when it is dead or has flown away.
class Shaft : public Component {
public:
    static constexpr int POOLING_AMOUNT = 5;

    int shaftId = 0;
    /// Its trigger "Spawn" has to start a clip that calls TriggerSpawn. Null for the animator on this object.
    Ref<engine::Animator> animator;
    Ref<SceneObject> aircraftDummyAnchor;           // the aircraft stand on this
    std::vector<Ref<engine::Renderer>> concealment; // cover the lift if it launches nothing in this fight

    Ref<WeakSpot> weakSpot;

    struct Launches {
        std::string aircraftId;
        float initialDelayMod = 0;                  // seconds by which UpdateSpawnTimer delays the lift's very first launch
        float spawnDurationMod = 0;                 // seconds added to the time between two launches
        SpawnUnitData::Modifiers spawnMods;
        /// Seconds for which an aircraft follows a player. Then it flies straight on, off the screen, and comes back from the top
        /// edge to attack the player again, up to three times.
        float spawnFollowDuration = 0;
    };
    void Setup(Boss_Carrier* carrier, WeakSpot* shaft, const Launches& plan);
    /// Raises the next aircraft `spawnDuration` + `spawnDurationMod` seconds after the last one has taken off. Call it in every
    /// frame.
    void UpdateSpawnTimer(float deltaTime, float spawnDuration);
    /// Begins a launch, unless the lift is busy, dead or out of sight.
    void StartSpawnAnimation();
    void TriggerSpawn();
    void KillMe();

private:
    void SetupSpawns();
    bool CanLaunch() const;
    void Prepare(Aircraft& next);
    void ActivatePooledAircraft();
    Routine LayerChangeRoutine(ALTITUDE* newAltitude, Ref<Aircraft> climbing) const;
    void ReturnToInternalPool(Aircraft* returning);
    void PlayFxOnDeath(int);

    Ref<Boss_Carrier> boss;
    Launches launches;
    Ref<AircraftData> record;
    std::deque<Ref<Aircraft>> pool;                 // the aircraft that has rested longest comes first
    Ref<Aircraft> prepared;                         // on the lift
    float spawnTimer = 0;
    bool spawningActive = false;
    bool notInUse = true;
};

} // namespace Vask
