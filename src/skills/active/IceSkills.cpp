#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/CirclingMotions.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/CarriedObject.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

/// A wave freezes all enemies on the ground and at the camera's altitude, including those that arrive while it lasts. The level's
/// timeline waits until the wave is over.
class IceWaveSkill final : public PilotActiveSkill {
public:
    IceWaveSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) { staysActive = true; }

private:
    void PostInitialization() override {
        freezeDebuff.debuffType = DebuffEffectType::FREEZE;
        freezeDebuff.duration = duration;
        freezeDebuff.freeze = freezeDebuff.isActiveAbility = true;
    }

    void ApplyEffect(const Wingmen&) override {
        PlayOverBattleArea(changes, effecSpecial.ObjectAt(0));
        HoldSound(changes, SoundFxLabel::PilotSkill_IceWave, {.source = BattleArea::Instance()->object});
        effectAtPilot.Flash(0, *skilledWingman, RelativeHeight::SAME);
        Start(Wave());
    }

    Routine Wave() {
        constexpr float FROST_WAVE_SPEED = 100, MAX_ICEWAVE_RADIUS = 25;
        RoutineChanges held;
        held.HoldTimeline();
        const float speed = FROST_WAVE_SPEED * AltitudeScale();
        Vec2 center(skilledWingman->object->Position());
        for (float seconds = 0, radius = 0;; co_await NextFrame()) {
            if (GameController::Instance()->currentGameState() != GameState::GAMEPLAY) continue;
            if (skilledWingman && !skilledWingman->alreadyDeadOrGone) center = Vec2(skilledWingman->object->Position());
            radius = std::min(MAX_ICEWAVE_RADIUS, radius + speed * seconds);
            FreezeAround(center, radius);
            if (radius >= MAX_ICEWAVE_RADIUS && seconds > duration) break;
            seconds += VaskTime::gameplayAndFX.deltaTime;
        }
        held.Undo();
    }

    void FreezeAround(Vec2 center, float radius) const {
        const ActiveBattleParticipants& battle = *GameController::Instance()->activeBattleParticipants;
        for (const auto& enemy : battle.GetEnemiesForFactionOnAltitude(FACTION::PLAYER, CameraSystem::Instance()->currentAltitude, true)) {
            if (!enemy || enemy->healthHandler->IsDead() || glm::distance(Vec2(enemy->transform()->Position()), center) >= radius) continue;
            if (CirclesAboveMap(enemy.As<Aircraft>().Get())) enemy->healthHandler->KillIt(nullptr, false);
            else if (enemy->debuffHandler && !enemy->debuffHandler->CheckForDebuff(DebuffEffectType::FREEZE))
                enemy->debuffHandler->ApplyDebuff(freezeDebuff, Vec2(0), skilledWingman.Get(), Vec3(0), false);
        }
    }

    // Returns whether the aircraft circles above a spot of the map. As this spot moves on with the map, the aircraft cannot be
    // frozen in place, and the wave destroys it instead.
    static bool CirclesAboveMap(const Aircraft* aircraft) {
        return aircraft && aircraft->subFormation &&
               dynamic_cast<SpotCircleMotion*>(aircraft->subFormation->motionHandler->GetCurrentBaseMotion().get());
    }

    DebuffData freezeDebuff;
};
SKILL(ICE_WAVE, IceWaveSkill)

/// A shield that sends enemy shots back, which then hurt enemies. While it is active, its altitude is null. As shots fly past
/// aircraft at another altitude than their own, they do not burst on the shield.
class IceShield final : public CarriedObject {
public:
    void Spawn(Wingman& shielded) {
        // Spawn scales the collider by the change from the former altitude. The first time there is none, and Spawn applies the
        // altitude's whole scale factor, although Setup has done so already. The collider is meant to keep both factors.
        altitude = hiddenAltitude;
        CarriedObject::Spawn(AltitudeOf(shielded), &shielded);
        hiddenAltitude = std::exchange(altitude, nullptr);
        colliderHandler->Colliders.front()->mainCollider = Vec2(0, shielded.radius() * 0.5f);
        previousPosition = Vec2(object->Position());
        currentMovementVector = Vec2(0);
    }

    void Movement() override {
        CarriedObject::Movement();
        const Vec2 position(object->Position()), way = position - std::exchange(previousPosition, position);
        currentMovementVector = Vec2(way.x, std::abs(way.y));
    }

    void CollisionDetected(Collider&, Collider& otherCollider) override {
        const Ref<Projectile> shot = otherCollider.colliderHandler->colliderObject.As<Projectile>();
        if (otherCollider.colliderType != ColliderType::PROJECTILE || !shot) return;
        if (shot->faction == faction || shot->altitude != hiddenAltitude || shot->continousShot) return;
        shot->dmgInfo.m_IsActiveAbility = true;
        shot->faction = faction;
        shot->RotateProjectile(180 + Slant());
        Sounds::Play(SoundFxLabel::PilotSystemIceShieldRebound, {.source = shot->object});
    }

private:
    using CarriedObject::Spawn;

    /// Returns the degrees, up to 45, by which shots are deflected towards the side to which the aircraft moves.
    float Slant() const {
        const Vec2 way = currentMovementVector;
        return way == Vec2(0) ? 0 : (std::atan2(way.y, way.x) * engine::DegreesPerRadian - 90) * 0.5f;
    }

    ALTITUDE* hiddenAltitude = nullptr;
    Vec2 previousPosition{0};
    Vec2 currentMovementVector{0};          // the aircraft's movement in the last frame; downwards counts as upwards
};
FIELDS(IceShield, CarriedObject)

/// A mirror of ice in front of the aircraft sends shots back.
class ReflectingIceShieldSkill final : public PilotActiveSkill {
public:
    ReflectingIceShieldSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::MIDDLE) {
        staysActive = autoDisplayBuff = endsWithCurse = true;
        displayFullscreenEffect = false;
    }

private:
    void PostInitialization() override {
        iceShield = SceneObject::Make("Ice Shield", skilledWingman->object)->Add<IceShield>();
        iceShield->Setup({.spawner = skilledWingman->object, .altitude = AltitudeOf(*skilledWingman), .faction = FACTION::PLAYER,
                          .baseHealth = 666, .colliderRadius = skilledWingman->baseRadius * 2.1f,
                          .damageReference = skilledWingman, .colliderType = ColliderType::AIRCRAFT});
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    void ApplyEffect(const Wingmen&) override {
        iceShield->Spawn(*skilledWingman);
        changes.OnUndo(iceShield, [](IceShield& shield) { shield.Despawn(); });
        effectAtPilot.Hold(changes, 0, *skilledWingman);
        if (SceneObject* mirror = effectAtPilot.ObjectAt(0)) {
            const float size = skilledWingman->radius();
            mirror->SetLocalScale(Vec3(size, size * 0.5f + 0.5f, 1));
            mirror->SetLocalPosition(Vec3(0, size, 0));
        }
        PlaySound(SoundFxLabel::PilotSystemIceShield);
    }

    Ref<IceShield> iceShield;
};
SKILL(REFLECTING_ICE_SHIELD, ReflectingIceShieldSkill)

} // namespace Vask
