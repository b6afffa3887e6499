#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "skills/active/HellRing.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

/// Surrounds the aircraft with fire. Modifiers in the skill's record, in this order: the ring's damage a second; for the
/// burning that it leaves, damage a second, interval and duration; the owner's resistance to fire meanwhile. Records with fewer
/// than five modifiers have only the first and the last.
class HellRingSkill final : public PilotActiveSkill {
public:
    HellRingSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::MIDDLE) {
        staysActive = autoDisplayBuff = endsWithCurse = true;
        displayFullscreenEffect = false;
    }

private:
    void SetupModifiers(const std::vector<float>& modifiers) override { isShortForm = modifiers.size() < 5; }

    void PostInitialization() override {
        const float effectRadius = skilledWingman->baseRadius + 1.8f;
        hellRing = SceneObject::Make("Hell Ring", skilledWingman->object)->Add<HellRing>();
        hellRing->Setup({.spawner = skilledWingman->object, .altitude = AltitudeOf(*skilledWingman), .faction = skilledWingman->faction,
                         .baseHealth = 666, .collisionDamage = Value(0), .colliderRadius = effectRadius,
                         .damageReference = skilledWingman, .isActiveAbility = true});
        if (isShortForm) hellRing->colliderHandler->SetElementalType(DebuffEffectType::FIRE, 1, 1, 2);
        else hellRing->colliderHandler->SetElementalType(DebuffEffectType::FIRE, Value(1), Value(2), Value(3));
        addedResistance = Value(isShortForm ? 1 : 4) - skilledWingman->m_Immunities.m_FireResistance;
        if (SceneObject* flames = effectAtPilot.ObjectAt(0)) HangOnRing(*flames, effectRadius);
    }

    // Makes the flames children of the ring. Call this after the ring's Setup. Children that the ring has during Setup vanish as
    // soon as it despawns, but the flames need time to burn out.
    void HangOnRing(SceneObject& flames, float radius) {
        VaskUtil::SetParentReset(&flames, hellRing->object);
        for (auto* system : flames.GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
            system->shape.radius *= radius;
            system->playOnActivate = false;
        }
        flames.SetActive(true);
        LayerManager::SetupBaseRenderers(*hellRing, &flames);
        hellRingEffect = flames.Get<engine::ParticleSystem>();
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    void ApplyEffect(const Wingmen&) override {
        hellRing->Spawn(AltitudeOf(*skilledWingman), skilledWingman.Get());
        changes.OnUndo(hellRing, [](HellRing& ring) { ring.Despawn(); });
        if (hellRingEffect) hellRingEffect->Restart();
        changes.OnUndo(hellRingEffect, [](engine::ParticleSystem& flames) { flames.Stop(); });
        skilledWingman->m_Immunities.m_FireResistance += addedResistance;
        changes.OnUndo(skilledWingman, [added = addedResistance](Wingman& owner) { owner.m_Immunities.m_FireResistance -= added; });
        HoldSound(changes, SoundFxLabel::PilotSystemHellRing, *skilledWingman);
    }

    bool isShortForm = false;
    float addedResistance = 0;      // percent that the skill adds to the owner's resistance to fire
    Ref<HellRing> hellRing;
    Ref<engine::ParticleSystem> hellRingEffect;
};
SKILL(HELL_RING, HellRingSkill)

/// A ring that opens, takes health once from every enemy aircraft inside, and closes. Its particles are made for a radius of 1.
class LifeDrainRing final : public CarriedObject {
public:
    /// Raised once for each use of the ring. Passes the damage for all victims, even if some had less health left.
    engine::Event<float> OnLifeStolen;

    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override {
        CarriedObject::Spawn(newAltitude, relativeTo);
        colliderHandler->DisableAllColliders(true);
        SetOpening(0);
        if (auto* particles = object->Get<engine::ParticleSystem>()) particles->Restart();
        bitten.clear();
        GoOnTo(State::Growing);
    }

    void Movement() override {
        constexpr float secondsEachWay = 0.5f;
        CarriedObject::Movement();
        const float part = ringStateTimer / secondsEachWay;
        if (ringState == State::Growing) {
            SetOpening(engine::Lerp(0, 1, part));
            if (part > 1) {
                colliderHandler->EnableAllColliders(false);
                return GoOnTo(State::Biting);
            }
        } else if (ringState == State::Biting && part > 0) {
            colliderHandler->DisableAllColliders(true);
            GoOnTo(State::Closing);
            OnLifeStolen(collisionDamage * float(bitten.size()));
        } else if (ringState == State::Closing) {
            SetOpening(engine::Lerp(1, 0, part));
            if (part > 1) return Despawn();
        }
        ringStateTimer += VaskTime::gameplayAndFX.deltaTime;
    }

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override {
        const Ref<IHasColliderHandler> victim = otherCollider.colliderHandler->colliderObject;
        if (otherCollider.colliderType == ColliderType::GROUND || !VaskUtil::AddUnique(bitten, victim)) return;
        CarriedObject::CollisionDetected(ownCollider, otherCollider);
        if (victim && victim->healthHandler && victim->healthHandler->hp > 0)
            EffectsPool::Instance()->Get(FXPoolDict::FX_Impact_LifeDrain, this, RelativeHeight::OVER, victim->transform(), true, RelativeHeight::SAME);
    }

private:
    enum class State : std::uint8_t { Growing, Biting, Closing };

    void GoOnTo(State next) {
        ringState = next;
        ringStateTimer = 0;
    }

    // Opens the ring to a part of its full radius, 0 to 1. That radius is the same at every altitude. But the ring is a child of
    // its owner, who is smaller at lower altitudes, so the ring's scale makes up for that.
    void SetOpening(float part) {
        SetRadius(defaultColliderRadius * part);
        object->SetLocalScale(Vec3(defaultColliderRadius * part / altitude->scaleFactor));
    }

    State ringState = State::Growing;
    float ringStateTimer = 0;
    std::vector<Ref<IHasColliderHandler>> bitten;
};
FIELDS(LifeDrainRing, CarriedObject)

/// Takes health from enemy aircraft around the owner, and divides it among the living squad, the owner included. Modifier in the
/// skill's record: health points taken from each enemy.
class LifeDrainSkill final : public PilotActiveSkill {
public:
    LifeDrainSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::MIDDLE) { staysActive = autoDisplayBuff = endsWithCurse = true; }

private:
    void PostInitialization() override {
        SceneObject* made = PilotSystem::GetNewInstanceOfLifeDrainRing();
        if (!made) return;
        lifeDrainRing = made->GetOrAdd<LifeDrainRing>();
        lifeDrainRing->Setup({.spawner = skilledWingman->object, .altitude = AltitudeOf(*skilledWingman), .faction = skilledWingman->faction,
                              .baseHealth = 666, .collisionDamage = Value(0), .colliderRadius = 5, .damageReference = skilledWingman,
                              .colliderType = ColliderType::PROJECTILE, .isActiveAbility = true});
        lifeDrainRing->OnLifeStolen.Add(this, &LifeDrainSkill::TransferLife);
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    void ApplyEffect(const Wingmen&) override {
        if (lifeDrainRing) lifeDrainRing->Spawn(AltitudeOf(*skilledWingman), skilledWingman.Get());
        changes.OnUndo(lifeDrainRing, [](LifeDrainRing& ring) { ring.Despawn(); });
        HoldSound(changes, SoundFxLabel::PilotSkill_LifeDrain, *skilledWingman);
    }

    void TransferLife(float transferValue) {
        if (transferValue == 0) return;
        const Wingmen friends = LivingFriends(true);
        for (int slot = 0; slot < int(friends.size()); ++slot) {
            friends[std::size_t(slot)]->healthHandler->HealOverTime(transferValue / float(friends.size()), 1);
            effectAtPilot.Flash(slot, *friends[std::size_t(slot)]);
        }
    }

    Ref<LifeDrainRing> lifeDrainRing;
};
SKILL(LIFE_DRAIN, LifeDrainSkill)

} // namespace Vask
