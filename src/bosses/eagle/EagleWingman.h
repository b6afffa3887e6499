#pragma once

#include "bosses/common/DamageShield.h"
#include "core/types/ComponentTypes.h"
#include "engine/base/BlockCount.h"

namespace Vask {

class BossWeapon;
class Boss_Eagle;
class DodgeAbility;
class FormationTarget;
class MotionHandler;
class MoveToSpotMotion;
class ProgressBarRound;
class WeakSpot;

/// One of the eagle's three young. It rides on the eagle's wings, then waits behind a shield until it is called into the fight.
class EagleWingman : public engine::Living {
public:
    enum class State : std::uint8_t { INACTIVE, GETTING_READY, ACTIVE, BEATEN };

    EagleWingman(Boss_Eagle& eagle, SceneObject& ownPart, SceneObject* place, float actionHeight, int weaponSlot, float baseSpeed);

    Ref<WeakSpot> weakSpot;
    State state = State::INACTIVE;

    /// Leaves the eagle and flies to the place where it waits.
    void LeaveNest();
    void Activate();
    /// Call it in every frame of the fight.
    void Update(float deltaTime);
    void Hide() const;

    bool IsInactive() const { return state == State::INACTIVE; }
    bool IsBeaten() const { return state == State::BEATEN; }
    /// Returns the part of its health that is left, 0 to 1.
    float Health() const;

    // ---- for Boss_Eagle::EndCurrentPhase, which skips the first phase or a part of it
    void KnockOut();
    void DealOneThirdHpDamage() const;

protected:
    virtual void TransitionToAction() {}
    virtual void Active(float deltaTime) = 0;
    virtual void DoOnBeingBeaten() {}
    void Strafe(float maxSpeed, float relativeExtent, int knots);
    MotionHandler& Motion() const;

    Boss_Eagle& boss;
    std::vector<Ref<BossWeapon>> weapons;
    std::shared_ptr<MoveToSpotMotion> baseMotion;
    float actionHeight;                     // where it fights, in units above the middle of the battle area
    Ref<SceneObject> motionAnchor;          // the object that it flies to
    Ref<FormationTarget> huntingTarget;

private:
    void GetNewRandomTarget();
    bool GettingReady(float deltaTime) const;
    void ToggleVulnerability(bool vulnerable);
    void ToggleShooting(bool enabled) const;
    void ActivateDamageShield(Projectile* projectile, Vec2 direction);
    void OnBeaten(int);

    engine::Block protection;
    float huntingTimer = 0;
    DamageShield::Flashes damageShields;
    float strafingSpeedCurrent = 0;
    bool strafeRight = false;
};

/// Hunts a player. The closer it gets, the faster it fires.
class GunnerWingman : public EagleWingman {
public:
    explicit GunnerWingman(Boss_Eagle& eagle);

protected:
    void TransitionToAction() override;
    void Active(float deltaTime) override;

private:
    float shootingSpeedModifierPrevious = 1;
};

/// Flies from side to side, now slowly, now fast, and dodges.
class AerobaticWingman : public EagleWingman {
public:
    explicit AerobaticWingman(Boss_Eagle& eagle);

protected:
    void Active(float deltaTime) override;
    void DoOnBeingBeaten() override;

private:
    void ToggleDodgeEffect(bool show);

    Ref<DodgeAbility> dodgeAbility;
    Ref<engine::ParticleSystem> dodgeEffect;
    float speedChangeTimer = 0, strafingSpeedCurrentMax = 0;
};

/// A hit starts its clock. When that has run down, the engineer repairs itself and becomes faster.
class EngineerWingman : public EagleWingman {
public:
    explicit EngineerWingman(Boss_Eagle& eagle);

    int extremeCounter = 0;                 // repairs that have made it faster

protected:
    void Active(float deltaTime) override;
    void DoOnBeingBeaten() override;

private:
    void StartClock(Projectile*, Vec2);
    void CheckTimeToCrankItUp(float deltaTime);
    void CrankItUp();
    void ToggleCrankClock(bool show);

    /// How much the repairs have changed the engineer's values: 1 is the value at the beginning.
    struct Factors {
        float reload = 1, burst = 1, maxHp = 1, speed = 1;
    } current;
    bool pushItToTheMax = false;            // the clock runs
    float crankItUpTimer = 0;
    Ref<ProgressBarRound> crankItUpDisplay;
};

} // namespace Vask
