/*
 * Launches two lures from just below the pilot and hands them to the squad's manager as its
 * decoys. They are built once, when the skill is initialised, and each activation moves and spawns
 * the same pair. A decoy's flight ends when its health is gone, when its own countdown runs out,
 * or through the undo steps that the skill records in `changes`. Those steps also empty the
 * manager's list.
 */
#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/ParkedRing.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

/// Weaves off to one side until it is shot down or its time is over. It hurts nobody.
class Decoy final : public SimpleCollidingObject {
public:
    Ref<engine::ParticleSystem> spawnEffect;
    Ref<engine::ParticleSystem> trailFx;

    float ttl = 0;                  // seconds that a decoy lasts
    Vec3 forceVector{1, 0, 0};
    float baseSpeed = 1;            // units a second. Half of it is the speed sideways; faster decoys also weave faster

    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override {
        SimpleCollidingObject::Spawn(newAltitude, relativeTo);
        ttlTimer = ttl;
        object->SetLocalAngles({0, 0, engine::Random::Play().Float(0, 360)});
        if (spawnEffect) spawnEffect->Restart();
        if (trailFx) trailFx->Restart();
        Sounds::Play(SoundFxLabel::EnginePropHeavyStart, {.source = object});
    }
    // Does nothing for a decoy that is already dead, because the countdown and the skill's undo
    // step can both call it for the same flight.
    void End() {
        if (!IsDead()) healthHandler->KillIt(nullptr, true);
    }

    void Tick() override {
        SimpleCollidingObject::Tick();
        if (!IsDead() && (ttlTimer -= timeRef->deltaTime) <= 0) End();
    }
    // The remaining time drives the weave. With baseSpeed = 4, a decoy moves 2 units a second
    // sideways while its vertical speed swings between 4 and -4. A full wave takes about 0.8
    // seconds and is 1 unit high.
    void Movement() override {
        const Vec3 heading = forceVector + Vec3(0, baseSpeed / 2 * std::sin(2 * baseSpeed * ttlTimer), 0);
        // Turns the object's upward axis to the heading: -90 degrees for a flight to the right, 90
        // for one to the left.
        object->SetLocalAngles({0, 0, glm::degrees(std::atan2(heading.y, heading.x)) - 90});
        object->SetPosition(object->Position() + heading * (baseSpeed / 2 * timeRef->deltaTime));
    }
    void CollisionDetected(Collider&, Collider&) override {}
    void ReturnToSpawner() override {
        if (trailFx) trailFx->Stop();
        SimpleCollidingObject::ReturnToSpawner();
    }

private:
    float ttlTimer = 0;
};
FIELDS(Decoy, SimpleCollidingObject, spawnEffect, trailFx)

/// Two decoys fly out to the right and left, and enemies aim at them. Modifiers in the skill's record, in this order: their
/// health, their speed.
class DecoySkill final : public PilotActiveSkill {
public:
    DecoySkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::MIDDLE) {
        staysActive = true;
        displayIcons = false;
    }

private:
    void PostInitialization() override {
        decoys.Fill("Prefabs/PilotSystem/Decoy_Object", 2);
        float side = -1;
        for (const Ref<Decoy>& decoy : decoys) {
            decoy->Setup({.spawner = SkillObjectParent(), .altitude = skilledWingman->altitude, .faction = skilledWingman->faction,
                          .baseHealth = Value(0), .colliderRadius = 0.5f, .damageReference = skilledWingman,
                          .colliderType = ColliderType::GROUND, .upscaleDuration = 0.5f});
            // The sign flips before each use, so the first decoy gets 1 and flies right, and the
            // second gets -1 and flies left.
            decoy->forceVector = {side = -side, 0, 0};
            decoy->ttl = duration;
            decoy->baseSpeed = Value(1);
        }
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    void ApplyEffect(const Wingmen&) override {
        // Without an altitude, the activation ends here, before a decoy is spawned or an undo step
        // is recorded.
        if (!skilledWingman->altitude) return;
        for (const Ref<Decoy>& decoy : decoys) {
            decoy->object->SetPosition(skilledWingman->object->Position() - Vec3(0, 0.2f, 0));
            decoy->Spawn(skilledWingman->altitude, skilledWingman.Get());
            changes.OnUndo(decoy, [](Decoy& left) { left.End(); });
        }
        WingmanManager::Instance()->SetDecoys({decoys.begin(), decoys.end()});
        changes.OnUndo(WingmanManager::Instance(), [](WingmanManager& squad) { squad.SetDecoys({}); });
    }

    ParkedRing<Decoy> decoys;
};
SKILL(DECOY, DecoySkill)

} // namespace Vask
