#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/UnitTypes.h"
#include "engine/object/Guid.h"

namespace engine {
class Animator;
}

namespace Vask {

class Shooter;
class WeaponData;

/// A gun that belongs to the map and cannot be hit. It comes out while it is near the battle area, and fires in bursts.
class GroundWeapon : public Component {
public:
    static constexpr char eruptionID[] = "3d1f40c0-29a0-485c-b490-397fffc80fe0";

    Ref<SceneObject> spritesTransform;          // the gun's picture, hidden until the gun comes out
    Ref<SceneObject> battleAreaTransform;       // an object that moves with `weaponShooter`; null on all of the game's maps
    Ref<engine::Animator> weaponAnimator;       // gets "ShootingTrigger" before the first burst
    FACTION weaponFaction = FACTION::PLAYER;
    engine::Guid<WeaponData> weaponID = eruptionID;
    float shootingStartDelay = 0;               // seconds from coming out to "ShootingTrigger"
    float shootingAnimationDuration = 1;        // seconds from "ShootingTrigger" to the first burst

    Ref<Shooter> weaponShooter;                 // fires, from the place in the battle where players see the gun

    /// Makes a shooter for a weapon. The shooter does not fire yet.
    static Shooter* MakeShooter(const char* name, SceneObject* parent, const engine::Guid<WeaponData>& weapon, FACTION faction);

    /// Replaces `weaponShooter` by a new shooter.
    virtual void Initialize();
    virtual void SpawnWeapon();
    virtual void DespawnWeapon();

    void LateTick() override;
    void OnDeactivated() override;

private:
    enum class State { OFF, WAITING, ANIMATING, SHOOTING, RELOADING };

    void Enter(State state);
    void RunCycle();
    void StartBurst();

    State shootingState = State::OFF;
    float shootingTimer = 0;                    // seconds in this state
    float shootingDuration = 0.5f;
    float shootingReloadDuration = 0;
};

} // namespace Vask
