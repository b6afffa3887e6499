#pragma once

#include "core/types/MotionTypes.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"

#include <memory>
#include <string_view>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Aircraft;
class BaseMotionBehaviour;
class DodgeAbility;
class IHaveRenderer;
class IShootBehaviour;
class Wingman;

/// How a drone flies and fights.
struct DroneSetup {
    VaskModularUnit* host = nullptr;                // the unit that the drone follows
    IHaveRenderer* rendererReference = nullptr;     // covers the drone where the two overlap
    FACTION faction = FACTION::PLAYER;
    ALTITUDE* altitude = nullptr;
    ShootingStyle shootingStyle = ShootingStyle::AUTO;      // LINKED2LEADER: the caller must add a shooting behaviour
    FollowStyle followStyle = FollowStyle::CLOSE;
    FACING facing = FACING::ANGLE;
    float distance = 1;
    bool linkedToPlayerLayerChange = true;
    // Only for an aircraft that the drone takes from the pool.
    bool canDodge = false;
    float dodgeValue = 0.25f;
    bool isImmortal = false;
};

/// Makes an aircraft the companion of another unit. Keep this object as long as the companion flies, because it reacts to
/// altitude changes and deaths.
class Drone : public engine::Living {
public:
    /// Makes a drone that has no aircraft until SetNewAircraft.
    explicit Drone(const DroneSetup& setup);
    /// Takes an aircraft from the pool, and parks it far away until Activate. `aircraft` stays null if the id is unknown.
    Drone(std::string_view aircraftSpawnDbItemID, const DroneSetup& setup);

    Ref<Aircraft> aircraft;
    Ref<SceneObject> host;
    Ref<DodgeAbility> dodgeAbility;
    Ref<engine::ParticleSystem> spawnEffect;        // if set, the aircraft grows out of this effect
    engine::Event<Drone*> onReturn;                 // raised when the aircraft leaves, or dies; its crash may still go on

    /// Makes this aircraft the companion. Returns the former one, which is on its own again.
    Aircraft* SetNewAircraft(Aircraft* newAircraft);
    /// Begins a new life of the aircraft, at the altitude of the setup's `rendererReference`.
    void Activate(Vec2 spawnPosition);
    void Deactivate();

    // ---- end of the drone
    void LinkFateOnSingleDeath(IHasHealthHandler* linkedHealthReference);
    /// Decides what the drone does when this pilot dies. If the players have extra lives, the drone dies, too. If they have none,
    /// it follows another living player until the pilot is back.
    void RotatingFateOnWingmanDeath(Wingman* wingman);
    /// Lets the drone fly off the screen together with the players.
    void DespawnOnPlayerDespawn();
    void DieOnPlayerDespawn();
    /// Hits the aircraft with as much damage as it has health. Immortality and shields still protect it.
    void Die(int forcedDeathType);

    void OnLayerChange(ALTITUDE* targetAltitude, float duration);

private:
    void ApplyStyles();
    void RemoveStyles();
    std::shared_ptr<IShootBehaviour> MakeShooting() const;
    std::shared_ptr<BaseMotionBehaviour> MakeMotion() const;
    static Routine ScaleUp(Ref<Aircraft> growing, float spawnTime);
    void OnReturnToPool(Aircraft* returningAircraft);
    void DeactivateOnLevelSuccess();

    void Watch(IHasHealthHandler* newHost);
    void Follow(Wingman& newHost);
    void ChangeLinkedWingmanOnDeath(int forcedDeathType);
    void LinkChangeOnRespawn();

    FACTION faction;
    ShootingStyle shootingStyle;
    FollowStyle followStyle;
    FACING facing;
    float distance;
    Ref<IHaveRenderer> rendererReference;
    std::shared_ptr<IShootBehaviour> appliedShooting;
    std::shared_ptr<BaseMotionBehaviour> appliedMotion;
    Ref<IHasHealthHandler> hostHealthReference;     // the unit at whose death the drone dies or changes its host
    Ref<Wingman> defaultWingmanToFollow;
};

} // namespace Vask
