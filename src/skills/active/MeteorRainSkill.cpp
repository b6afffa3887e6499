#include "audio/Sounds.h"
#include "core/constants/PilotSkills.h"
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
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/ParkedRing.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

/// A burning rock. It shrinks as it falls, hurts in every frame what it touches, and bursts when its time is over.
class Meteor final : public SimpleCollidingObject {
public:
    Ref<engine::ParticleSystem> tail;

    void Setup(const SimpleObjectSetup& setup) override {
        SimpleCollidingObject::Setup(setup);
        colliderHandler->elementalType = DebuffEffectType::EARTH;
        speed = engine::Random::Play().Float(4, 8);
        timeTillDetonation = engine::Random::Play().Float(1.5f, 2.5f);
    }

    /// Starts the fall. A meteor that is still in the air begins anew.
    void Fall(Vec3 from, float size, float angle, ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
        flight.Undo();
        altitude = nullptr;
        colliderHandler->ResetScalingOfAllColliders();
        colliderHandler->ResizeAllColliders(size, false);
        object->SetLocalScale(Vec3(size));
        object->SetPosition(from);
        object->SetLocalAngles({0, 0, angle});
        currentScaleFactor = 1;
        detonationTimer = 0;
        isExploding = false;
        Spawn(newAltitude, relativeTo);
        HoldSound(flight, SoundFxLabel::PilotSystemMeteor, {.source = object, .alwaysHearable = true});
        if (tail) tail->Restart();
        flight.OnUndo(tail, [](engine::ParticleSystem& flames) { flames.Stop(); });
    }

    void DisableCollision() { colliderHandler->DisableAllColliders(false); }

    void Movement() override {
        constexpr float finalScaleFactor = 0.4f;
        const float step = timeRef->deltaTime;
        if (isExploding) {
            if ((detonationTimer -= step) <= 0) ReturnToSpawner();
            return;
        }
        object->SetPosition(object->Position() - object->Up() * (speed * step * CameraScale()));
        detonationTimer += step;
        const float former = std::exchange(currentScaleFactor, engine::Lerp(1, finalScaleFactor, detonationTimer / timeTillDetonation));
        object->SetLocalScale(object->LocalScale() * (currentScaleFactor / former));
        colliderHandler->ResizeAllColliders(currentScaleFactor / former, false);
        if (detonationTimer >= timeTillDetonation) healthHandler->DealDamage(healthHandler->hp, nullptr, true);
    }

    // Bursts. The meteor then stays where it is, invisible, until its tail has faded.
    void OnDeath(int) override {
        constexpr float vanishingDuration = 2.5f;
        DeathEffect();
        flight.Undo();
        isExploding = true;
        detonationTimer = tail ? vanishingDuration : 0;
        ToggleVisibility(false);
        DisableCollision();
    }

    void DeathEffect() override {
        CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::WEAK, 0.15f);
        if (const auto burst = EffectsPool::Instance()->Get(FXPoolDict::Explosion_Meteor, this, RelativeHeight::OVER, nullptr, true, RelativeHeight::SAME)) {
            burst->effectObject->SetPosition(object->Position());
            burst->effectObject->SetLocalScale(Vec3(CameraScale()));
        }
        Sounds::PlayAt(SoundFxLabel::PilotSystemMeteorExplosion, object->Position(), {.alwaysHearable = true});
        VibrationManager::PlayVibration(VibrationType::Skill_Meteor, VibrationManager::Curves().specialSkillData.skillMeteorDeath,
                                        VibrationManager::ALL_PLAYERS);
    }

    void ReturnToSpawner() override {
        flight.Undo();
        SimpleCollidingObject::ReturnToSpawner();
    }

private:
    static float CameraScale() { return CameraSystem::Instance()->currentAltitude->scaleFactor; }

    Changes flight;                 // the sound and tail of the fall, which end when the meteor bursts
    float speed = 0;                // units a second, not yet scaled to the camera's altitude
    float timeTillDetonation = 0;
    float detonationTimer = 0;      // seconds of the fall so far; after the burst, seconds until the meteor's tail has faded
    float currentScaleFactor = 1;
    bool isExploding = false;
};
FIELDS(Meteor, SimpleCollidingObject, tail)

/// Volleys of meteors fall across the whole width of the battle area. Modifiers in the skill's record, in this order: the
/// damage per frame of contact; the minimum number of meteors in a volley; one more than the maximum number.
class MeteorRainSkill final : public PilotActiveSkill {
public:
    MeteorRainSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::MIDDLE) { staysActive = true; }

private:
    void PostInitialization() override {
        meteors.Fill("Prefabs/PilotSystem/Meteor", 13);
        for (const Ref<Meteor>& meteor : meteors)
            meteor->Setup({.spawner = SkillObjectParent(), .altitude = AltitudeOf(*skilledWingman), .faction = skilledWingman->faction,
                           .baseHealth = 666666, .collisionDamage = Value(0), .colliderRadius = 1, .damageReference = skilledWingman,
                           .isActiveAbility = true});
    }

    void ApplyEffect(const Wingmen&) override {
        TintGround(changes, GameConstants::PilotSkills::METEOR_BACKGROUND_COLOR, 0.25f, duration + 2);
        PlayOverBattleArea(changes, effecSpecial.ObjectAt(0));
    }

    void Update() override {
        PilotActiveSkill::Update();
        if (!isActive) return;
        if (meteorSpawnTimer > 0) {
            meteorSpawnTimer -= DeltaTime();
            return;
        }
        engine::Random& random = engine::Random::Play();
        SpawnMeteors(random.Int(int(engine::RoundHalfEven(Value(1))), int(engine::RoundHalfEven(Value(2)))));
        meteorSpawnTimer = random.Float(0.5f, 2.5f);
    }

    void SpawnMeteors(int count) {
        constexpr float smallest = 0.6f, largest = 2.2f, partOfWidth = 0.9f, slant = 20;
        const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
        engine::Random& random = engine::Random::Play();
        for (int i = 0; i < count; ++i) {
            const float fromMiddle = (2 * (float(i) + 0.5f) / float(count) - 1) * partOfWidth * area.extents.x;
            const Vec2 place = Vec2(area.center.x + fromMiddle, area.Max().y + largest) + random.InsideDisc();
            const float size = random.Float(smallest, largest), angle = random.Float(-slant, slant);
            if (const Ref meteor = meteors.Next()) meteor->Fall(Vec3(place, 0), size, angle, AltitudeOf(*skilledWingman), skilledWingman.Get());
        }
    }

    void CleanUp() override {
        PilotActiveSkill::CleanUp();
        if (GameController::Instance()->currentGameState() != GameState::CUTSCENE) return;
        for (const Ref<Meteor>& meteor : meteors) meteor->DisableCollision();
    }

    ParkedRing<Meteor> meteors;
    float meteorSpawnTimer = 0;     // seconds until the next volley; a new rain does not reset it
};
SKILL(METEOR_RAIN, MeteorRainSkill)

} // namespace Vask
