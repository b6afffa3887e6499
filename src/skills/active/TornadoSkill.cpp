/*
 * Runs a skill that sends a whirlwind through the lower part of the battle area. TornadoSkill
 * prepares the tornado once through Setup, launches it with UnleashTheStorm and registers Fade as
 * the undo step, since the tornado has no lifetime of its own. Tick moves it and works out the
 * damage of the frame, which CollisionDetected deals to the units that it touches. What Seize
 * changes on an aircraft is kept in `caught`, and Release gives it back once the aircraft is dead
 * or the tornado fades.
 */
#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/constants/PilotSkills.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "input/vibration/VibrationManager.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/CirclingMotions.h"
#include "save/statistics/StatisticsData.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/procs/ProcTools.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/TouchedUnits.h"
#include "units/health/HealthHandler.h"
#include "units/health/IDamageStatistics.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

/// A whirlwind that wanders about and reaches enemies at every altitude. Enemy aircraft that touch it whirl around its eye, hold
/// their fire and ram each other; enemies on the ground are destroyed.
///
///     off → warming up → raging → fading → off
class Tornado final : public VaskModularUnit, public IHasColliderHandler, public IHaveRenderer, public IDamageStatistics {
public:
    Ref<engine::ParticleSystem> effect;
    Ref<SceneObject> eyeOfTheStorm;

    void Setup(VaskModularUnit& spawner, float damagePerSecond, float colliderRadius) {
        Initialize();
        object->name = GetName();
        faction = spawner.faction;
        damageReferenceUnit = &spawner;
        dps = damagePerSecond;
        radius = colliderRadius;
        colliderHandler->InitializeSimpleCollider(ColliderType::PROJECTILE, radius, this, eyeOfTheStorm.Get());
        colliderHandler->elementalType = DebuffEffectType::WIND;
        colliderHandler->DisableAllColliders(true);
        LayerManager::SetupBaseRenderers(*this, object);
        dmgInfo.m_ForcedDeathType = DamageInfo::ExplodeAtOnce;
        dmgInfo.m_IsActiveAbility = true;
        // UnleashTheStorm multiplies this value and not the current scale, so that repeated
        // launches do not shrink or enlarge the tornado more and more.
        originalScale = object->LocalScale();
    }

    /// Starts the tornado, unless it is still active. Scales `newMovementRadius` and `speed` to the altitude.
    void UnleashTheStorm(const ALTITUDE& at, Vec2 center, float newMovementRadius, float speed) {
        constexpr float DELAY_TILL_EFFECT = 1, vibrationLoop = 1.333f;
        constexpr int belowFriends = -135;
        // Active covers the two seconds of fading as well, so a storm that is dying down is not
        // started anew.
        if (object->IsActive()) return;
        const float scale = at.scaleFactor;
        stormCenter = center;
        // With a radius of 5, a speed of 3 and a scale factor of 0.5, the radius becomes 2.5 and
        // the speed 1.5 units a second.
        movementRadius = newMovementRadius * scale;
        tornadoSpeed = speed * scale;
        isFading = false;
        timer = DELAY_TILL_EFFECT;

        object->SetParent(BattleArea::Instance()->FixedReferenece.Get(), engine::KeepWorld);
        object->SetLocalScale(originalScale * scale);
        object->SetActive(true);
        // The target starts at the tornado's own place, so the first call of Wander finds it
        // reached and picks a real one.
        currentMoveTarget = Vec2(object->Position());
        colliderHandler->ResetScalingOfAllColliders();
        colliderHandler->ResizeAllColliders(scale, false);
        LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(&at), RelativeSorting::TOP, belowFriends);

        vibrationSourceNode = std::make_shared<VibrationSourceNode>(VibrationManager::Curves().specialSkillData.skillTornado,
                                                                    VibrationManager::ALL_PLAYERS, vibrationLoop);
        amplitudeModifier = std::make_shared<AmplitudeModifier>(vibrationSourceNode);
        VibrationManager::PlayVibration(VibrationType::Skill_Tornado, amplitudeModifier);
    }

    // Begins the end of the tornado: Tick counts `timer` down from 2 seconds and then deactivates
    // the object. The caught aircraft are released right here and do not wait for the end of the
    // fading.
    void Fade() {
        isFading = true;
        timer = fadingDuration;
        colliderHandler->DisableAllColliders(false);
        if (effect) effect->Stop();
        for (const Catch& one : std::exchange(caught, {})) Release(one);
    }

    void Tick() override {
        const float step = timeRef->deltaTime;
        // True in a single frame of each countdown, because the timer is no longer above zero
        // afterwards. With 1 second left and steps of 0.25 it is true in the fourth frame, and
        // from the fifth on the subtraction is skipped.
        const bool isTimeOver = timer > 0 && (timer -= step) <= 0;
        if (isFading) {
            // The vibration weakens with the time left: 0.5 of 2 seconds gives 0.25. The last step
            // can take the timer below zero, hence the lower bound.
            if (amplitudeModifier) amplitudeModifier->SetModifier(std::max(0.0f, timer / fadingDuration));
            if (isTimeOver) object->SetActive(false);
            return;
        }
        if (isTimeOver) colliderHandler->EnableAllColliders(false);
        damageTick = dps * step;
        Wander(step);
        ReleaseTheDead();
    }

    void OnDeactivated() override {
        VaskModularUnit::OnDeactivated();
        if (vibrationSourceNode) vibrationSourceNode->Stop();
    }

    void CollisionDetected(Collider&, Collider& otherCollider) override {
        const Ref<VaskModularUnit> victim = otherCollider.colliderHandler->colliderObject->rootUnit;
        if (isFading || !victim || !victim->healthHandler || !touched.Add(victim)) return;
        const Ref<Aircraft> aircraft = victim.As<Aircraft>();
        // Seizing comes before the damage, so an aircraft that this damage kills is already in
        // `caught` and is released by ReleaseTheDead. An aircraft that cannot be caught is still
        // hurt.
        if (aircraft && CanCatch(*aircraft)) Seize(*aircraft);
        dmgInfo.SetInfo(damageReferenceUnit.Get(), victim.Get(), GetName(), false);
        // Aircraft and weak spots lose the share of this frame, such as 2 points at 100 a second
        // and a step of 0.02; other units are dealt all the hp they have left.
        victim->healthHandler->DealDamage(aircraft || victim.As<WeakSpot>() ? damageTick : victim->healthHandler->hp, &dmgInfo, false);
    }

    int hashID() const override { return StatisticsHash(GetName()); }
    std::string GetName() const override { return "Tornado"; }
    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    static constexpr float fadingDuration = 2;

    /// An aircraft in the whirl, and the values that it gets back when it is released.
    struct Catch {
        Ref<Aircraft> aircraft;
        std::shared_ptr<SpinningMotion> spin;
        FACTION faction;
        int forcedDeathType;
        // Release does not touch this hold on the guns; it goes with the Catch, which both callers
        // destroy after the release.
        engine::Block fire;
    };

    void Wander(float step) {
        const Vec2 place(object->Position());
        // The limit is a squared distance: 0.1 means about 0.32 units from the target.
        if (VaskMath::SqrMagnitude(currentMoveTarget - place) < 0.1f) currentMoveTarget = stormCenter + engine::Random::Play().InsideDisc() * movementRadius;
        object->SetPosition(Vec3(VaskMath::MoveTowards(place, currentMoveTarget, tornadoSpeed * step), 0));
    }

    // An aircraft that already spins is refused, because a second Catch would save ATTACK_ALL and
    // ExplodeAtOnce as its former values, and Release would then give it those.
    bool CanCatch(const Aircraft& aircraft) const {
        return !aircraft.alreadyDeadOrGone && !aircraft.healthHandler->isImmortal() && !dynamic_cast<const Wingman*>(&aircraft) &&
               aircraft.m_Immunities.m_WindResistance < GameConstants::PilotSkills::TORNADO_IMMUNITY_VALUE &&
               aircraft.motionHandler->GetAllSpecifiedBaseMotion<SpinningMotion>().empty();        // not in any tornado yet
    }

    void Seize(Aircraft& aircraft) {
        if (aircraft.subFormation && aircraft.subFormation->Holds(&aircraft))
            aircraft.subFormationPosIndex = aircraft.subFormation->UnlockFromFormation(&aircraft);
        const auto spin = std::make_shared<SpinningMotion>(&aircraft, eyeOfTheStorm.Get(), radius);
        aircraft.motionHandler->ImmediateBehaviourChange(spin);
        aircraft.noCollisionWithPlayers = true;
        // Has to save the side before ChangeSides below replaces it. The exchange saves the old
        // death type and sets the new one in the same step.
        caught.push_back({&aircraft, spin, aircraft.faction, std::exchange(aircraft.colForcedDeathTypeToOther, DamageInfo::ExplodeAtOnce),
                          aircraft.Hold(Freedom::FIRE)});
        aircraft.ChangeSides(FACTION::ATTACK_ALL);
    }

    static void Release(const Catch& one) {
        if (!one.aircraft) return;
        Aircraft& aircraft = *one.aircraft;
        aircraft.ChangeSides(one.faction);
        aircraft.colForcedDeathTypeToOther = one.forcedDeathType;
        aircraft.noCollisionWithPlayers = false;
        one.spin->CleanUp();
    }

    // Releases dead aircraft before the pool uses them again.
    void ReleaseTheDead() {
        std::erase_if(caught, [](const Catch& one) {
            const bool isGone = !one.aircraft || one.aircraft->alreadyDeadOrGone;
            if (isGone) Release(one);
            return isGone;
        });
    }

    Ref<VaskModularUnit> damageReferenceUnit;
    DamageInfo dmgInfo;
    TouchedUnits touched;
    float dps = 0;
    float damageTick = 0;           // damage in this frame
    float radius = 0;               // how far the whirl reaches; not yet scaled to the altitude
    Vec3 originalScale{1};

    bool isFading = false;
    float timer = 0;                // seconds left of its warming up, or of its fading
    Vec2 stormCenter{0}, currentMoveTarget{0};
    float movementRadius = 0;
    float tornadoSpeed = 0;
    std::vector<Catch> caught;
    std::shared_ptr<VibrationSourceNode> vibrationSourceNode;
    std::shared_ptr<AmplitudeModifier> amplitudeModifier;
};
FIELDS(Tornado, VaskModularUnit, effect, eyeOfTheStorm)

/// Lets a tornado loose in the lower part of the battle area. Modifier in the skill's record: its damage a second.
class TornadoSkill final : public PilotActiveSkill {
public:
    TornadoSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::MIDDLE) {
        staysActive = true;
        displayIcons = false;
    }

private:
    static constexpr float TORNADO_COLLIDER_RADIUS = 8, TORNADO_MOVEMENT_RADIUS = 5, TORNADO_SPEED = 3;

    void PostInitialization() override {
        // The tornado has to be inactive until its launch, or UnleashTheStorm would ignore the
        // call, so the search includes inactive objects.
        if (const SceneObject* storm = effecSpecial.ObjectAt(0)) tornado = storm->GetInChildren<Tornado>(engine::WithInactive);
        if (tornado) tornado->Setup(*skilledWingman, Value(0), TORNADO_COLLIDER_RADIUS);
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    void ApplyEffect(const Wingmen&) override {
        if (!tornado) return;
        const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
        // Extents are half the size. With the middle at 0 and a half height of 9, the centre lies
        // at about -6, a sixth of the full height above the lower edge.
        const Vec2 center = Vec2(area.center) - Vec2(0, 0.666f * area.extents.y);
        tornado->UnleashTheStorm(*AltitudeOf(*skilledWingman), center, TORNADO_MOVEMENT_RADIUS, TORNADO_SPEED);
        HoldSound(changes, SoundFxLabel::PilotSystemTornado, {.source = tornado->object, .alwaysHearable = true});
        // Undoing the changes is what ends the storm, since Tick starts no fading by itself.
        changes.OnUndo(tornado, [](Tornado& same) { same.Fade(); });
    }

    Ref<Tornado> tornado;
};
SKILL(TORNADO, TornadoSkill)

} // namespace Vask
