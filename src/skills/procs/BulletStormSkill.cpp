#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "input/vibration/VibrationManager.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/procs/ProcTools.h"
#include "units/contacts/Collider.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "weapons/missiles/MissileMovement.h"
#include "weapons/shots/SimpleShots.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

/// Rides on an aircraft, catches the shots that come near and whirls them around it. Its altitude is null, so shots do not burst
/// on the storm: they only hit aircraft at their own altitude. The storm is invisible: the skill adds the effects.
class BulletStorm final : public SimpleCollidingObject {
public:
    void SetUpOn(Wingman& aircraft) {
        constexpr float extraStormSize = 2;
        owner = &aircraft;
        currentScaleFactor = aircraft.altitude->scaleFactor;
        reach = aircraft.radius() + currentScaleFactor * extraStormSize;
        Setup({.spawner = aircraft.object, .altitude = aircraft.altitude, .faction = aircraft.faction, .baseHealth = 666,
               .colliderRadius = reach / currentScaleFactor, .damageReference = owner, .colliderType = ColliderType::AIRCRAFT});
        healthHandler->SetImmortal(true);
        altitude = nullptr;
        collected.reserve(40);
    }
    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer*) override {
        const float change = newAltitude->scaleFactor / std::exchange(currentScaleFactor, float(newAltitude->scaleFactor));
        object->SetLocalPosition(Vec3(0));
        colliderHandler->EnableAllColliders(false);
        colliderHandler->ResizeAllColliders(change, false);
        reach *= change;
        SetGotActivated(isBlowing = true);
    }
    /// Ends the storm. The caught shots fly off in all directions, twice as fast.
    void Despawn() {
        for (const Caught& one : std::exchange(collected, {})) {
            if (!one.shot) continue;
            LetGo(*one.shot);
            one.shot->SetDirection({0, 0, engine::Random::Play().Float(0, 360)});
            one.shot->ModifyFlyingSpeed(2);
            if (const Ref missile = one.shot.As<MissileMovement>()) missile->SelectNewTarget();
        }
        colliderHandler->DisableAllColliders(false);
        SetGotActivated(isBlowing = false);
    }

    void Tick() override {
        for (Caught& one : collected)
            if (one.shot) SpinProjectile(one);
    }
    void CollisionDetected(Collider&, Collider& otherCollider) override {
        const Ref<Projectile> shot = otherCollider.colliderHandler->colliderObject.As<Projectile>();
        if (!isBlowing || !shot || shot->continousShot || shot.As<RollingShot>() || std::ranges::count(collected, shot, &Caught::shot)) return;
        if (otherCollider.colliderType == ColliderType::AIRCRAFT && shot->healthHandler)
            return shot->healthHandler->DealDamage(shot->healthHandler->currentMaxHp, nullptr, false);
        if (shot->state == ProjectileState::EMISSION || shot->state == ProjectileState::FLYING) Catch(*shot);
    }

private:
    struct Caught {
        Ref<Projectile> shot;
        Vec2 offset;            // position relative to the owner, in units
    };

    void Catch(Projectile& shot) {
        shot.faction = faction;
        shot.ChangeShooter(owner);
        shot.alwaysStayActive = true;
        shot.onReturnToPool.Add(this, &BulletStorm::Forget);
        collected.push_back({&shot, Vec2(shot.object->Position() - owner->object->Position())});
        Sounds::Play(SoundFxLabel::PilotSystemBulletStormCollect, {.source = shot.object});
    }
    void LetGo(Projectile& shot) {
        shot.alwaysStayActive = false;
        shot.onReturnToPool.Remove(this, &BulletStorm::Forget);
    }
    // Called when a caught shot goes back to the pool, because it has hit somebody on its way round.
    void Forget(Projectile* shot) {
        LetGo(*shot);
        std::erase_if(collected, [shot](const Caught& one) { return one.shot == shot; });
    }
    void SpinProjectile(Caught& one) const {
        // Units a second. `pull` moves the shot towards a circle around the owner, faster from further away. `turningSpeed` moves
        // it round the owner.
        constexpr float pull = 4, turningSpeed = 5;
        const float step = timeRef->deltaTime, orbit = owner->radius(), distance = glm::length(one.offset);
        const Vec2 outwards = distance > 0 ? one.offset / distance : Vec2(0, 1);
        const Vec2 onwards(outwards.y, -outwards.x);
        one.offset = engine::MoveTowards(one.offset, outwards * orbit, step * pull * distance * distance / (orbit * orbit));
        one.offset += onwards * (turningSpeed * step);
        if (const float now = glm::length(one.offset); now > reach) one.offset *= reach / now;
        one.shot->object->SetPosition(owner->object->Position() + Vec3(one.offset, 0));
        one.shot->SetDirection({0, 0, glm::degrees(std::atan2(onwards.y, onwards.x)) - 90});
    }

    Ref<Wingman> owner;
    std::vector<Caught> collected;
    float reach = 0;                    // units from the owner's middle, already scaled to the owner's altitude
    float currentScaleFactor = 1;       // scale factor of the altitude for which the storm is sized
    bool isBlowing = false;
};
FIELDS(BulletStorm, SimpleCollidingObject)

/// When its owner is hit, a BulletStorm may rise.
class BulletStormSkill final : public PilotProcSkill {
public:
    BulletStormSkill() { endsWithCurse = true; }

private:
    void PostInitialization() override {
        bulletStorm = SceneObject::Make("Bullet Storm", skilledWingman->object)->Add<BulletStorm>();
        bulletStorm->SetUpOn(*skilledWingman);
        ListenToDamage();
    }
    void OnDamaged(UnitType, UnitType, bool, DamageInfo* hit) override {
        if (IsOwner(hit->m_Victim)) TriggerByChance();
    }
    void ApplyEffect(const Wingmen&) override {
        effectAtPilot.Hold(changes, 0, *skilledWingman);
        bulletStorm->Spawn(skilledWingman->altitude, skilledWingman.Get());
        HoldSound(changes, SoundFxLabel::PilotSystemBulletStorm, *skilledWingman);
        HoldVibration(changes, *pilot, VibrationManager::Curves().specialSkillData.skillBulletStormCircle, 0);
    }
    void CleanUp() override {
        bulletStorm->Despawn();
        PilotProcSkill::CleanUp();
        effecSpecial.Flash(0, *skilledWingman);
        Start(Recoil());
    }
    Routine Recoil() {
        constexpr float pause = 0.125f;
        const auto jolt = [this] { Vibrate(VibrationType::Skill_Proc, VibrationManager::Curves().specialSkillData.skillBulletStormShot); };
        jolt();
        co_await WaitOn(VaskTime::gameUITimeInfo, pause);
        jolt();
    }

    Ref<BulletStorm> bulletStorm;
};
SKILL(BULLET_STORM, BulletStormSkill)

} // namespace Vask
