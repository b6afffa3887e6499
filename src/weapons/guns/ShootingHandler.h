#pragma once

#include "engine/base/BlockCount.h"
#include "engine/object/Event.h"
#include "units/VaskModularUnit.h"
#include "weapons/guns/IShootBehaviour.h"

#include <deque>
#include <memory>
#include <vector>

namespace Vask {

class GameController;
class Projectile;

/// Decides in each frame whether its unit wants to fire, and holds the modifiers for the shots of all the unit's weapons. The
/// weapons ask the handler, and fire by themselves.
///
/// Units come from pools. When a unit has returned to its pool and is used again, its next life begins.
class ShootingHandler : public VaskModularUnitModule {
public:
    using Behaviour = std::shared_ptr<IShootBehaviour>;

    engine::Event<Projectile*> projectileModifications;         // raised for each shot when it is ready to fly
    // Raised when a weapon will fire within a second, with the seconds until then. Before its first shot, a weapon may raise this
    // earlier, in every frame and with 0.
    engine::Event<float> closeToShoot;

    Ref<VaskModularUnit> rootUnit;              // the unit that has the weapons
    Ref<SceneObject> battleAreaCheckTransform;  // the activation delay begins when this object reaches the battle area
    bool smoothCleanUpOnDeath = false;          // when the unit dies, the jets of its flamethrowers burn out instead of vanishing

    // ---- modifiers for the unit's shots; skills, debuffs and bosses set them directly
    float shootingRateModifier = 1;
    float damageModifier = 1;
    float bulletSpeedModifier = 1;
    // Seconds added to the reload time. Weapons add them when they are set up or begin a new life, GroundWeapons at every reload.
    float reloadExtraTime = 0;
    float shootingAngleModifier = 0;            // how far guns that point ahead turn outwards; 1 means 8 degrees
    float criticalHitModifier = 0;              // chance of a critical hit, 0 to 1
    float criticalMultiplier = 2;
    // Chance that a shot hurts the unit that it reaches, 0 to 1. Otherwise the shot flies on and is harmless. A weapon's
    // record may lower the chance. Laser beams always hit.
    float shootingAccuracy = 1;

    // ---- whether the unit may fire
    float activationTimer = 0;                  // seconds until the unit may fire for the first time; below 0 afterwards
    bool isActive = true;
    bool fireState = false;                     // the unit wants to fire now
    bool alwaysAllowShooting = false;           // the unit may fire even if the level forbids it, or no enemy is at its altitude
    bool allowShootingFromOutside = false;      // the unit may fire even out of view and off the battle area
    bool allowShootingInCamera = false;         // the unit must be in view, but need not be on the battle area
    bool blockShooting = false;
    bool forceBlockShooting = false;
    bool allowAutoActivation = true;            // the activation delay may count down
    bool enteredBattleArea = false;

    // ---- set-up
    void Initialize(float damage, float startShootDelay, float reloadExtra, float angleMod, float critMod, float critMulti,
                    bool startUpdate);
    /// Undoes ToggleShooting and BlockShooting for the unit's next life, and resets the activation delay and all modifiers except
    /// for angle and critical hits.
    void PoolInitialisation();

    // ---- behaviours: the first one decides when the unit wants to fire
    void RegisterBehaviour(Behaviour behaviour) { shootingBehaviours.push_back(std::move(behaviour)); }
    /// Puts this behaviour first. The others stay behind it, in their order.
    void ImmediateBehaviourChange(Behaviour behaviour);
    void UnregisterCurrentBehaviour();
    void UnregisterSpecificBehaviour(const IShootBehaviour* behaviour);
    /// Returns null if there is no behaviour.
    Behaviour GetCurrentBehaviour() const { return shootingBehaviours.empty() ? nullptr : shootingBehaviours.front(); }
    template<class T>
    std::vector<T*> GetAllSpecifiedShootingPattern() const {
        std::vector<T*> found;
        for (const Behaviour& behaviour : shootingBehaviours)
            if (auto* wanted = dynamic_cast<T*>(behaviour.get())) found.push_back(wanted);
        return found;
    }

    // ---- on and off, for the unit itself. To keep another unit from firing, call its Hold(Freedom::FIRE) instead, and keep the
    // returned Block: the unit does not fire until that Block is destroyed.
    /// Allows or forbids the unit to fire, but forbids nothing while `alwaysAllowShooting` is set. What a call with `forced` has
    /// forbidden, only another call with `forced` can allow.
    void ToggleShooting(bool enabled, bool forced);
    void ToggleOutsideShooting(bool enabled) { allowShootingFromOutside = enabled; }
    void BlockShooting(bool block);
    bool IsShootingBlocked() const { return !isActive || blockShooting || forceBlockShooting || isBlockedFromExternal(); }
    // Each call with true needs a call with false to undo it.
    void SetBlockedFromExternal(bool block);
    void BlockTurretShooting(bool block);
    bool isBlockedFromExternal() const { return blockedExternalCounter.Blocked(); }
    engine::BlockCount blockedExternalCounter;
    bool blockTurretShooting() const { return blockedTurretCounter.Blocked(); }
    /// Whether the level allows the unit's side to fire, or `alwaysAllowShooting` is set.
    bool globalShootingControl() const;

    // ---- the activation delay, in seconds. The initial delay counts again for the unit's next life.
    bool GetBlockedByActivation() const { return activationTimer > 0; }
    void SetNewActivationDelay(float newDelay, bool blockShootingAgain);
    void ModifyStartingTime(float startMod, bool modifyInitialDelay);
    void SetStartingTime(float startTime, bool setInitialDelay);
    float GetStartingTime() const { return m_InitShootingDelay; }
    void ResetActivationTimer() { activationTimer = m_InitShootingDelay; }

    void ResetModifiers(float shootingRate, float damage, float bulletSpeed, float reloadExtra);
    void ModifyReloadTime(float reloadMod) { reloadExtraTime += reloadMod; }
    /// Sets the damage modifier, also for the unit's next lives.
    void ModifyDamage(float newModifier) { damageModifier = m_InitDamageModifier = newModifier; }
    void ModifyShootingAngles(float angle) { shootingAngleModifier = angle; }

    // ---- called by the unit's weapons
    void ModifyProjectile(Projectile* projectile) { projectileModifications(projectile); }
    void WillShootSoon(float timeLeft) { closeToShoot(timeLeft); }

    void UpdateMe() override;

private:
    void UpdateActivationDelay();

    std::deque<Behaviour> shootingBehaviours;
    engine::BlockCount blockedTurretCounter;
    float m_InitDamageModifier = 0;
    float m_InitReloadExtraTime = 0;
    float m_InitShootingDelay = 0;
    Ref<GameController> gameController;
};

} // namespace Vask
