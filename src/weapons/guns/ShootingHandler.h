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

/// Decides in each frame whether its unit wants to fire, and holds what changes the shots of all its weapons. It fires
/// nothing itself: the weapons ask it.
class ShootingHandler : public VaskModularUnitModule {
public:
    using Behaviour = std::shared_ptr<IShootBehaviour>;

    engine::Event<Projectile*> projectileModifications;         // each shot, when it is ready to go
    engine::Event<float> closeToShoot;          // a weapon fires in so many seconds

    Ref<VaskModularUnit> rootUnit;              // the unit that has the weapons
    Ref<SceneObject> battleAreaCheckTransform;  // the object that must have reached the battle area
    bool smoothCleanUpOnDeath = false;          // when the unit dies, its flames burn out instead of vanishing

    // ---- changes of its shots; skills, debuffs and bosses set them directly
    float shootingRateModifier = 1;
    float damageModifier = 1;
    float bulletSpeedModifier = 1;
    float reloadExtraTime = 0;                  // seconds added to the reload time when a weapon is set up
    float shootingAngleModifier = 0;            // spreads the weapons sideways
    float criticalHitModifier = 0;              // chance, 0 to 1
    float criticalMultiplier = 2;
    float shootingAccuracy = 1;                 // 0 to 1; a weapon's record may set less

    // ---- whether it may
    float activationTimer = 0;                  // seconds until it may fire for the first time; below 0 when that is over
    bool isActive = true;
    bool fireState = false;                     // it wants to fire now
    bool alwaysAllowShooting = false;           // whatever the level says, and without an enemy at its altitude
    bool allowShootingFromOutside = false;      // even out of view and off the battle area
    bool allowShootingInCamera = false;         // it has to be in view, not on the battle area
    bool blockShooting = false;
    bool forceBlockShooting = false;
    bool allowAutoActivation = true;            // the activation delay may run
    bool enteredBattleArea = false;

    // ---- set-up
    void Initialize(float damage, float startShootDelay, float reloadExtra, float angleMod, float critMod, float critMulti,
                    bool startUpdate);
    /// Resets it for a new life, except for its behaviours and the blocks on Freedom::FIRE.
    void PoolInitialisation();

    // ---- when it wants to: the first behaviour decides
    void RegisterBehaviour(Behaviour behaviour) { shootingBehaviours.push_back(std::move(behaviour)); }
    /// Puts this behaviour first. The others stay behind it, in their order.
    void ImmediateBehaviourChange(Behaviour behaviour);
    void UnregisterCurrentBehaviour();
    void UnregisterSpecificBehaviour(const IShootBehaviour* behaviour);
    /// Null when there is none.
    Behaviour GetCurrentBehaviour() const { return shootingBehaviours.empty() ? nullptr : shootingBehaviours.front(); }
    template<class T>
    std::vector<T*> GetAllSpecifiedShootingPattern() const {
        std::vector<T*> found;
        for (const Behaviour& behaviour : shootingBehaviours)
            if (auto* wanted = dynamic_cast<T*>(behaviour.get())) found.push_back(wanted);
        return found;
    }

    // ---- on and off, for the unit itself. To keep another unit from firing, hold its Freedom::FIRE.
    /// `forced` also sets or clears a block that only a forced call clears again.
    void ToggleShooting(bool enabled, bool forced);
    void ToggleOutsideShooting(bool enabled) { allowShootingFromOutside = enabled; }
    void BlockShooting(bool block);
    bool IsShootingBlocked() const { return !isActive || blockShooting || forceBlockShooting || isBlockedFromExternal(); }
    // These add a request, or take one back.
    void SetBlockedFromExternal(bool block);
    void BlockTurretShooting(bool block);
    bool isBlockedFromExternal() const { return blockedExternalCounter.Blocked(); }
    engine::BlockCount blockedExternalCounter;
    bool blockTurretShooting() const { return blockedTurretCounter.Blocked(); }
    /// Whether the level allows its side to fire.
    bool globalShootingControl() const;

    // ---- the activation delay, in seconds. The initial one counts again for the unit's next life.
    bool GetBlockedByActivation() const { return activationTimer > 0; }
    void SetNewActivationDelay(float newDelay, bool blockShootingAgain);
    void ModifyStartingTime(float startMod, bool modifyInitialDelay);
    void SetStartingTime(float startTime, bool setInitialDelay);
    float GetStartingTime() const { return m_InitShootingDelay; }
    void ResetActivationTimer() { activationTimer = m_InitShootingDelay; }

    void ResetModifiers(float shootingRate, float damage, float bulletSpeed, float reloadExtra);
    void ModifyReloadTime(float reloadMod) { reloadExtraTime += reloadMod; }
    /// For its next lives, too.
    void ModifyDamage(float newModifier) { damageModifier = m_InitDamageModifier = newModifier; }
    void ModifyShootingAngles(float angle) { shootingAngleModifier = angle; }

    // ---- from its weapons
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
