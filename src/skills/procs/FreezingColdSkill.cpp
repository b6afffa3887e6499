/*
 * Drops a trail of ice clouds just below a pilot's aircraft while the skill is active, and lets
 * each cloud debuff the aircraft it touches. The skill makes its clouds once, then moves and
 * spawns them one by one. A cloud goes from parked to alive to vanishing and back to parked, and
 * one countdown times both stages in the air. Charge must come before Spawn, which starts that
 * countdown from the lifetime it was given.
 */
#include "audio/HeldSound.h"
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotProcSkill.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/ParkedRing.h"
#include "units/contacts/Collider.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Wingman.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

/// Drifts down the screen and chills enemy aircraft that touch it. At the end of its time it swells and fades.
class IceCloud final : public SimpleCollidingObject {
public:
    Ref<engine::ParticleSystem> iceEffect;
    Ref<engine::ParticleSystem> iceSpikes;

    void Setup(const SimpleObjectSetup& setup) override {
        SimpleCollidingObject::Setup(setup);
        colliderHandler->elementalType = DebuffEffectType::ICE;
        healthHandler->SetImmortal(true);
    }
    void Charge(const DebuffData& debuff, float lifeTime) {
        freezeDebuff = debuff;
        ttl = lifeTime;
    }
    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override {
        constexpr float smallest = 0.69f, largest = 2;
        // A cloud spawned while still in the air must first lose its old size factor, or the two
        // would multiply: 2 followed by 1.5 would give a scale of 3.
        if (phase != Phase::Parked) EndLife();
        SimpleCollidingObject::Spawn(newAltitude, relativeTo);
        phase = Phase::Alive;
        ttlTimer = ttl;
        currentSize = engine::Random::Play().Float(smallest, largest);
        object->SetLocalScale(object->LocalScale() * currentSize);
        colliderHandler->ResizeAllColliders(currentSize, false);
        object->SetLocalAngles({0, 0, engine::Random::Play().Float(0, 360)});
        if (iceEffect) iceEffect->Restart();
        sfx = Sounds::Play(SoundFxLabel::PilotSystemFreezingColdClouds, {.source = object});
    }
    /// Lets the cloud vanish from the next tick on, or removes a cloud that is vanishing already.
    void Fade() { ttlTimer = 0; }

    void Tick() override {
        SimpleCollidingObject::Tick();
        if (phase == Phase::Parked) return;
        // The factor grows by 1 a second, so a cloud that vanishes for two seconds ends at about 3
        // times its size.
        if (phase == Phase::Vanishing) Swell(swelling + timeRef->deltaTime);
        if ((ttlTimer -= timeRef->deltaTime) > 0) return;
        if (phase == Phase::Alive) ReturnToSpawner();
        else Park();
    }
    void Movement() override {
        const float way = 0.5f * CameraSystem::Instance()->GetLevelScrollSpeed() * timeRef->deltaTime;
        object->SetPosition(object->Position() - Vec3(0, way, 0));
    }
    // Starts the vanishing instead of removing a living cloud at once. The colliders go off here,
    // so a fading cloud chills nobody. A further call during the vanishing changes nothing, or it
    // would start the two seconds again.
    void ReturnToSpawner() override {
        constexpr float vanishingDuration = 2;
        if (phase == Phase::Parked) return SimpleCollidingObject::ReturnToSpawner();
        if (std::exchange(phase, Phase::Vanishing) == Phase::Vanishing) return;
        sfx.End(object);
        colliderHandler->DisableAllColliders(false);
        if (iceSpikes) iceSpikes->Clear();
        if (iceEffect) iceEffect->Stop();
        // Without particles there is nothing to fade, so the next tick parks the cloud.
        ttlTimer = iceEffect ? vanishingDuration : 0;
    }
    void CollisionDetected(Collider&, Collider& otherCollider) override {
        if (otherCollider.colliderType != ColliderType::PLAYER && otherCollider.colliderType != ColliderType::AIRCRAFT) return;
        const auto other = otherCollider.colliderHandler->colliderObject->rootUnit;
        // Altitudes must match, so a cloud does not chill aircraft that pass above or below it.
        if (!other || otherCollider.colliderHandler->colliderObject.As<DodgeAbility>() || other->altitude != altitude) return;
        if (other->debuffHandler) other->debuffHandler->ApplyDebuff(freezeDebuff, Vec2(0), nullptr, Vec3(0), false);
    }

private:
    enum class Phase : std::uint8_t { Parked, Alive, Vanishing };

    // The factor is relative to the size at spawning, not to the last step: going from 1.5 to 1.6
    // multiplies the scale by 1.6 / 1.5.
    void Swell(float factor) { object->SetLocalScale(object->LocalScale() * (factor / std::exchange(swelling, factor))); }
    // Takes back what Spawn and Swell did to the size: with size 2 and swelling 3, a scale of 6
    // goes to 2, then to 1. It also ends the sound, which still plays if the cloud is respawned
    // before it began to vanish.
    void EndLife() {
        Swell(1);
        object->SetLocalScale(object->LocalScale() / currentSize);
        colliderHandler->ResizeAllColliders(1 / currentSize, false);
        sfx.End(object);
        phase = Phase::Parked;
    }
    void Park() {
        EndLife();
        SimpleCollidingObject::ReturnToSpawner();
    }

    DebuffData freezeDebuff;
    Phase phase = Phase::Parked;
    float ttl = 0;
    float ttlTimer = 0;             // seconds until the cloud begins to vanish, then until it is gone
    float currentSize = 1;          // the cloud's random size factor
    float swelling = 1;
    HeldSound sfx;
};
FIELDS(IceCloud, SimpleCollidingObject, iceEffect, iceSpikes)

/// After every cooldown, its owner leaves a trail of ice clouds. Modifiers in the skill's record, in this order: seconds between
/// two clouds; factor for the rate of fire of enemies that touch one; interval, damage a second and duration of the chill;
/// seconds that a cloud lives.
class FreezingColdSkill final : public PilotProcSkill {
public:
    FreezingColdSkill() { periodicalTrigger = endsWithCurse = true; }

private:
    void PostInitialization() override {
        DebuffData chill;
        chill.debuffType = DebuffEffectType::ICE;
        chill.shootRateModifier = Value(1);
        chill.damageInterval = Value(2);
        chill.damagePerSec = Value(3);
        chill.duration = Value(4);
        // The number has to cover the clouds in the air together. If each lives 6 seconds,
        // vanishes for 2 and a new one comes every 0.5 seconds, that is about 16.
        clouds.Fill("Prefabs/PilotSystem/IceCloud", 20);
        for (const Ref<IceCloud>& cloud : clouds) {
            cloud->Setup({.spawner = SkillObjectParent(), .altitude = skilledWingman->altitude, .faction = skilledWingman->faction,
                          .baseHealth = 666, .colliderRadius = 1, .damageReference = skilledWingman,
                          .colliderType = ColliderType::PROJECTILE, .upscaleDuration = 0.3f});
            cloud->Charge(chill, Value(5));
        }
    }
    void ApplyEffect(const Wingmen&) override {
        effectAtPilot.Hold(changes, 0, *skilledWingman);
        HoldSound(changes, SoundFxLabel::PilotSystemFreezingCold, *skilledWingman);
    }
    void Update() override {
        PilotProcSkill::Update();
        // IsDue stands last, so the spawn timer is left untouched while the skill is inactive or
        // may not update.
        if (isActive && MayUpdate() && IsDue(cloudSpawnTimer, Value(0))) SpawnCloud();
    }
    void SpawnCloud() {
        const Ref<IceCloud> cloud = clouds.Next();
        if (!cloud) return;
        // The move comes before Spawn, because Spawn restarts the particles and plays the sound at
        // the cloud's object, which would otherwise still be at its old place.
        cloud->object->SetPosition(skilledWingman->object->Position() - Vec3(0, 0.2f, 0));
        cloud->Spawn(skilledWingman->altitude, skilledWingman.Get());
        VibrationManager::PlayVibration(VibrationType::Skill_Proc, VibrationManager::Curves().specialSkillData.skillFreezingColdDrop,
                                        PadSlots::OnlyOf(pilot->playerReference.Get()));
    }
    void CleanUp() override {
        PilotProcSkill::CleanUp();
        if (GameController::Instance()->currentGameState() != GameState::CUTSCENE) return;
        // Outside cutscenes the clouds outlive the skill and run out their own time. Parked clouds
        // can be included, since their Tick ignores the timer and Spawn sets it anew.
        for (const Ref<IceCloud>& cloud : clouds) cloud->Fade();
    }

    ParkedRing<IceCloud> clouds;
    float cloudSpawnTimer = 0;
};
SKILL(FREEZING_COLD, FreezingColdSkill)

} // namespace Vask
