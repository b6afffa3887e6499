#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/HiddenShooter.h"
#include "units/health/HealthHandler.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/Wingman.h"

namespace Vask {

/// A skill that fires a hidden gun.
class TurretSkill : public PilotProcSkill {
protected:
    /// Makes the gun, and adds `stock` of its shots to the pool. Without a `stock`, the weapon's record says how many.
    void MakeGun(const char* gunName, std::string_view weaponDataId, float damageModifier, std::optional<int> stock = {}) {
        gun.Make(*skilledWingman, gunName, weaponDataId);
        gun->shootingHandler->damageModifier = damageModifier;
        gun.FireOnlyOnDemand();
        gun.ReadyAtOnce();
        gun.Stock(stock.value_or(gun->weapon->weaponData->projectileWeaponData->preloadAmount));
    }
    void BringGunAlong() const { gun->altitude = skilledWingman->altitude; }

    HiddenShooter gun;
};

/// After every cooldown, a flame stands in front of its owner. Modifier in the skill's record: factor for its damage.
class FireColumnSkill final : public TurretSkill {
public:
    FireColumnSkill() { periodicalTrigger = endsWithCurse = true; }

private:
    void PostInitialization() override {
        MakeGun("FireColumn", "80b44ce4-1303-4098-b4c4-182b576b87b3", Value(0), 5);
        gun->shootingHandler->projectileModifications.Add(this, &FireColumnSkill::NoteFlame);
        skilledWingman->onDeath.Add(this, &FireColumnSkill::DisableAllSkillProjectiles);
    }
    bool PassedTriggerCheck() override { return TurretSkill::PassedTriggerCheck() && !skilledWingman->isGhostified; }
    void ApplyEffect(const Wingmen&) override {
        BringGunAlong();
        gun->weapon->ResetWeaponAndShoot(false, false);
        gun.SetTrigger(true);
    }
    void NoteFlame(Projectile* projectile) { firedFlameThrower = dynamic_cast<Flamethrower*>(projectile); }
    void Update() override {
        TurretSkill::Update();
        if (!isActive) DisableAllSkillProjectiles();        // ends a flame that was lit just as the skill ended
    }
    void CleanUp() override {
        TurretSkill::CleanUp();
        gun.SetTrigger(false);
        DisableAllSkillProjectiles();
    }
    void DisableAllSkillProjectiles() {
        // Flames are pooled, so one that has ended by itself may belong to another gun by now.
        if (const Ref flame = std::exchange(firedFlameThrower, nullptr); flame && flame->weapon == gun->weapon) flame->EndFlamethrower();
    }

    Ref<Flamethrower> firedFlameThrower;
};
SKILL(FIRE_COLUMN, FireColumnSkill)

/// When its owner is hit, even if a shield takes the damage, ice splinters may fly. Modifier in the skill's record: factor for
/// their damage.
class IcesplinterSkill final : public TurretSkill {
    void PostInitialization() override {
        MakeGun("IceSplinter", "01cc1ea1-9cd6-44e5-b190-bd57abd961de", Value(0));
        skilledWingman->healthHandler->OnPossibleDamage.Add(this, &IcesplinterSkill::CheckProcTrigger);
    }
    void CheckProcTrigger(DamageInfo* hit) {
        if (!isActive && hit && RollChance() && !skilledWingman->isGhostified && IsOwner(hit->m_Victim)) Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        BringGunAlong();
        gun.FireVolley();
        PlaySound(SoundFxLabel::PilotSkill_IceSplinter);
    }
};
SKILL(ICE_SPLINTERS, IcesplinterSkill)

/// Like IcesplinterSkill, but for an aircraft instead of a pilot. Its cooldown begins at once, not after the skill's duration.
class AircraftSkillIceRevenge final : public TurretSkill {
    void PostInitialization() override {
        MakeGun("IceSplinter", "3c33df1d-3a1d-4d55-9f0a-e567857ca52d", Value(0));
        skilledWingman->healthHandler->OnPossibleDamage.Add(this, &AircraftSkillIceRevenge::CheckProcTrigger);
    }
    void CheckProcTrigger(DamageInfo* hit) {
        if (hit && RollChance() && IsOwner(hit->m_Victim)) Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        isActive = false;
        BringGunAlong();
        gun.SetTrigger(true);
    }
};
SKILL(AIRCRAFT_REVENGE, AircraftSkillIceRevenge)

/// When its owner is hit, even if a shield takes the damage, a swarm of crows may fly. Particles show the crows. The damage comes
/// from shots, which copy the particles' speed and lifetime. Modifier in the skill's record: factor for the shots' damage.
class AircraftSkillCrowSwarm final : public TurretSkill {
    void PostInitialization() override {
        MakeGun("CrowSwarm", "ff4e04bd-9ff0-466c-8a00-9048e1a8be88", Value(0), 10);
        gun->object->SetLocalPosition({0, -1, 0});
        swarm.Make(EffectTemplate(0));
        if (const Ref<engine::ParticleSystem> crows = swarm.particles) {
            gun->weapon->OverwriteProjectileSpeed(crows->velocityY.Evaluate(1, 1));
            lifeTime = crows->duration + crows->startLifetime.Evaluate(0, 1);
        }
        gun->shootingHandler->projectileModifications.Add(this, &AircraftSkillCrowSwarm::UpdateLifetime);
        skilledWingman->healthHandler->OnPossibleDamage.Add(this, &AircraftSkillCrowSwarm::CheckProcTrigger);
    }
    void UpdateLifetime(Projectile* projectile) {
        projectile->timeToLive = lifeTime;
        projectile->timeToLiveMinMax = Vec2(lifeTime);
    }
    void CheckProcTrigger(DamageInfo*) {
        if (RollChance() && !skilledWingman->isGhostified) Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        BringGunAlong();
        gun.SetTrigger(true);
        swarm.PlayAt(skilledWingman->object->Position(), *skilledWingman);
    }

    PlacedEffect swarm;
    float lifeTime = -1;
};
SKILL(AIRCRAFT_CROWSWARM, AircraftSkillCrowSwarm)

/// What its owner shoots down may burst into a ring of stones. Modifier in the skill's record: how many.
class AircraftSkillStoneExplosion final : public TurretSkill {
    void PostInitialization() override {
        MakeGun("StoneShards", "358a4394-e8e2-46a3-b74b-0fa3abd40f2c", 1);
        blast.Make(EffectTemplate(0));
        ListenToDamage();
    }
    void OnDamaged(UnitType, UnitType, bool isGoingToDie, DamageInfo* hit) override {
        if (!isGoingToDie || !IsOwner(hit->m_Predator) || hit->m_InfoType != DamageInfoType::PROJECTILE || !RollChance()) return;
        if (!hit->m_Victim || hit->m_Victim.As<Wingman>()) return;
        victimPosition = hit->m_Victim->DamageInfoTransform()->Position();
        Trigger(false);
    }
    void ApplyEffect(const Wingmen&) override {
        isActive = false;
        BringGunAlong();
        blast.PlayAt(victimPosition, *skilledWingman);
        Start(DelayedShot(victimPosition));
    }
    // Fires the stones in a ring with one gap, as if a stone were missing.
    Routine DelayedShot(Vec3 place) {
        co_await NextFrame();
        if (disabled) co_return;
        const int stones = engine::Truncate(Value(0));
        const float first = engine::Random::Play().Float(0, 180);
        for (int i = 0; i < stones; ++i) {
            Projectile* stone = gun.FireOne();
            if (!stone) break;
            stone->object->SetPosition(place);
            stone->SetDirection({0, 0, first + float(i) * 360 / float(stones + 1)});
        }
    }

    PlacedEffect blast;
    Vec3 victimPosition{0};
};
SKILL(AIRCRAFT_STONEEXPLOSION, AircraftSkillStoneExplosion)

} // namespace Vask
