#pragma once

#include "database/levels/SpawnUnitData.h"
#include "units/contacts/SimpleCollidingObject.h"

namespace engine {
class Animator;
}

namespace Vask {

class Aircraft;
class AircraftData;
class Boss_Snake;
class NPCAircraftInfoHUD;
class Switcher;

/// An egg of the snake. It flies to its place, sways there faster and faster, cracks, and releases the one aircraft inside.
/// Players who shoot the egg before it cracks have one enemy less. Once the egg or its aircraft is destroyed, the snake can lay
/// the egg again.
class SnakeEgg : public SimpleCollidingObject {
public:
    struct Settings {
        float health = 100, collisionDamage = 100;
        std::string aircraftId;                             // GUID of the aircraft that hatches
        float spawnDuration = 4;                            // seconds until the egg cracks, its flight included
        float circleMaxSize = 2;                            // radius of the hatchling's circles
        SpawnUnitData::Modifiers spawnMods;                 // changes to the hatchling
    };

    // ---- set by the template
    Ref<engine::Animator> animator, animator_move;          // of the egg's look, and of its swaying
    std::vector<Ref<SceneObject>> eggBaseGfx;               // its shell, which goes when it hatches
    std::vector<Ref<SceneObject>> setActiveOnRespawn, setInActiveOnRespawn;     // so that an egg that is laid again looks new
    Ref<Switcher> deathSwitch;

    bool IsReadyToBeUsed = true;

    using SimpleCollidingObject::Setup;
    void Setup(Boss_Snake& owner, const Settings& newSettings);
    using SimpleCollidingObject::Spawn;
    void Spawn(ALTITUDE* newAltitude, float speed, Vec3 targetPosition, const IHaveRenderer* relativeTo);
    /// Destroys the egg or its hatchling. Does nothing while the egg waits to be laid.
    void KillMe();

    // ---- called by SnakeEgg_Animation_Helper, at events of the egg's clips
    void AnimTriggerHatch();
    void StopEggAnimation();

    void Tick() override;
    void Movement() override;
    void DeathEffect() override;
    void ReturnToSpawner() override;

private:
    void SetupSpawns();
    Routine SetSpawnGameObjectStates();
    void TriggerSpawn();
    void ReturnToInternalPool(Aircraft* aircraft);
    NPCAircraftInfoHUD* MakeHealthBar(VaskModularUnit& unit, float height) const;
    void SetAnimationSpeed(float speed);

    Ref<Boss_Snake> boss;
    Settings settings;
    Ref<AircraftData> hatchlingData;
    Ref<Aircraft> pooledAircraft;
    bool aircraftLaunched = false, hatchingActive = false;
    Vec3 motionTargetPosition;
    float ejectSpeed = 0;                                   // units a second
    bool stationaryPositionReached = false;
    float spawnTimer = 0;
    Ref<NPCAircraftInfoHUD> hpBar;
};

} // namespace Vask
