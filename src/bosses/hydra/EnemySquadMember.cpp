/*
 * Turns a pooled aircraft into one ace of the boss's squad and carries out the orders that the
 * boss gives it. The boss puts the ace at an entrance, gives it a place with MoveSignal, shows it
 * with SpawnSignal, calls Arrive until it is there and then switches it on with Toggle. From then
 * on it calls TurnToTarget and UpdateFormationPosition each frame, and TriggerShooting when the
 * shooting pattern signals. Unlocked abilities are kept as flags, which ShowAuras turns into
 * effects and sounds.
 */
#include "bosses/hydra/EnemySquadMember.h"

#include "audio/Sounds.h"
#include "bosses/hydra/Boss_Hydra.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

#include <ranges>

namespace Vask {

static constexpr float semiMajor = 1;           // units; half the length of the ellipse that an idle ace flies

// The effects are attached before Aircraft::Initialize, because that sets the drawing order of all that is attached by then.
EnemySquadMember::EnemySquadMember(std::string_view aircraftSpawnDbItemID, Boss_Hydra& boss, SceneObject* formation, Vec2 place,
                                   engine::ParticleSystem* dodgeLook)
    : bossRef(boss), dodgeEffect(dodgeLook), formationPosition(place) {
    Ref pool = AircraftPool::Instance();
    const AircraftData& record = *pool->TranslateAircraftID(aircraftSpawnDbItemID);
    // The pool must hold an aircraft of this kind before Get asks for one below.
    pool->GenerateNewPoolObject(record, 1, true);
    ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(record, 1);
    aircraft = pool->Get(aircraftSpawnDbItemID);
    SceneObject* body = aircraft->object;

    // The boss has one effect of each of these kinds for the whole squad, so every ace needs its
    // own copies. The dodge effect belongs to this ace alone and is simply moved onto it.
    const auto copy = [body](const Boss_Hydra::Effect& effect) { return engine::Instantiate(effect->object, body)->Get<engine::ParticleSystem>(); };
    repairEffect = copy(boss.squadRepairEffect);
    squadHealAura = copy(boss.squadHealAura);
    squadDamageAura = copy(boss.squadDamageAura);
    squadDodgeAura = copy(boss.squadDodgeAura);
    VaskUtil::SetParentReset(dodgeEffect->object, body);

    aircraft->Initialize({.faction = FACTION::AXIS, .aircraftData = record, .altitude = ALTITUDE::GetEnumFromAltitude(CameraSystem::Instance()->currentAltitude)});
    // Replaces the aircraft's usual way of shooting, so that the ace fires when TriggerShooting
    // sets the trigger.
    triggerShooting = std::make_shared<TriggerShootingBehaviour>(body, nullptr);
    aircraft->shootingHandler->ImmediateBehaviourChange(triggerShooting);
    // Approach and Idle write the position directly, so the aircraft's own motion is halted here.
    aircraft->motionHandler->UnregisterAllRelativeMotionOfType(typeid(TiltMotion));
    aircraft->motionHandler->StandStill(true);
    dodgeAbility = SceneObject::Make("Dodge Detector", body)->Add<DodgeAbility>();
    dodgeAbility->Intitialize(*aircraft, *boss.timeRef, 0, false);
    dodgeAbility->ToggleEffect.Add(this, &EnemySquadMember::ToggleOutlineEffect);

    // These callbacks keep the address of this object, so it must stay where it is. The boss holds
    // its aces in a deque, where adding another at the end moves none of them.
    aircraft->collisionAbortRules.emplace_back(this, &EnemySquadMember::Spares);
    aircraft->onDeath.Add(this, &EnemySquadMember::StopAllAuras);
    aircraft->healthHandler->OnDeath.Add(this, &EnemySquadMember::OnDeath);
    aircraft->BeginLife({.part = NewLife::Part::Later, .parent = formation});
    body->SetLocalScale(body->LocalScale() * boss.squadSizeModifier);
    epillipticRotationAngle = engine::Random::Play().Float(0, 360);
    aircraft->SetEnabled(false);
    Toggle(false);
}

bool EnemySquadMember::IsAlive() const { return !aircraft->alreadyDeadOrGone; }

// Makes the ace visible, but it stays harmless and without colliders until Toggle(true). The flag
// must be set before ShowAuras, which does nothing for an ace that has not spawned.
void EnemySquadMember::SpawnSignal() {
    alreadySpawned = true;
    aircraft->SetEnabled(true);
    ShowAuras();
    GameController::Instance()->activeBattleParticipants->RegisterAsSpawn(aircraft.Get(), true);
}

void EnemySquadMember::Toggle(bool active) {
    aircraft->SetGotActivated(active);
    aircraft->shootingHandler->ToggleShooting(active, false);
    if (active) return aircraft->colliderHandler->EnableAllColliders(false);
    aircraft->colliderHandler->DisableAllColliders(false);
    // Parks the ace far from the battle. Switching it on does not bring it back: the boss has to
    // place it first.
    aircraft->object->SetPosition(-VaskUtil::FarAway);
}

// ---- flying

bool EnemySquadMember::Approach(float maxSpeed, float near) {
    // Positions are local to the formation object. The frame that brings the ace close enough
    // still returns false, and the next call reports the arrival without moving it.
    const Vec2 here(aircraft->object->LocalPosition());
    if (glm::distance(here, formationPosition) <= near) return true;
    aircraft->object->SetLocalPosition(Vec3(engine::SmoothDamp(here, formationPosition, currentSpeed, 0.1f, maxSpeed, aircraft->timeRef->deltaTime), 0));
    return false;
}

bool EnemySquadMember::Arrive() { return Approach(6, 0.25f); }

// Until the ace has settled at the new place, it passes through wingmen instead of ramming them on
// the way.
void EnemySquadMember::MoveSignal(Vec2 newPlace) {
    formationPosition = newPlace;
    moveToggle = true;
    sparesWingmen = true;
}

void EnemySquadMember::UpdateFormationPosition() {
    // The radius is measured from the ace, not from the middle of its ellipse, so the present
    // deviation is added. At a deviation of 0.6 it is 1.6, which covers the whole ellipse from
    // where the ace is.
    if (!moveToggle) {
        // Once the ace has arrived, it collides with pilots again as soon as none is near the ellipse that it flies.
        if (sparesWingmen && WingmanManager::Instance()->HasRoom(*aircraft, semiMajor + glm::length(currentDeviation))) sparesWingmen = false;
        return Idle(aircraft->timeRef->deltaTime);
    }
    // This limit is about 0.32, wider than the 0.25 of Arrive, so an ace that has just arrived
    // starts to idle at once.
    if (!Approach(8, std::sqrt(0.1f))) return;
    moveToggle = false;
    // The ellipse starts with no size and no deviation, so the ace does not jump. The random angle
    // keeps the aces from circling in step.
    axisScaleFactor = 0;
    currentAngle = engine::Random::Play().Float(0, 360);
    currentDeviation = Vec2(0);
}

bool EnemySquadMember::Spares(const Collider&, const Collider& other) const {
    return sparesWingmen && other.colliderHandler->colliderObject->rootUnit.As<Wingman>();
}

// Flies the ace round an ellipse, which turns, too.
void EnemySquadMember::Idle(float step) {
    // The ellipse reaches full size after 4 seconds. The ace flies round it in 4 seconds, while
    // the ellipse itself turns once in 6.
    constexpr float IDLING_BUILD_UP_SPEED = 0.25f, speed = 90, epillipticRotationSpeed = 60, semiMinor = 0.85f;
    axisScaleFactor = engine::Clamp01(axisScaleFactor + IDLING_BUILD_UP_SPEED * step);
    epillipticRotationAngle += epillipticRotationSpeed * step;
    const float angle = (currentAngle += speed * step) * engine::RadiansPerDegree;
    const Vec3 onEllipse(semiMajor * std::cos(angle), semiMinor * std::sin(angle), 0);
    const Vec2 deviation(engine::FromEuler({0, 0, epillipticRotationAngle}) * onEllipse * axisScaleFactor);
    // Moves the ace by the change in deviation since the last step. Going from (0.5, 0) to (0.6,
    // 0.1) moves it by (0.1, 0.1), so its middle need not be stored.
    aircraft->object->SetPosition(aircraft->object->Position() + Vec3(deviation - std::exchange(currentDeviation, deviation), 0));
}

void EnemySquadMember::TurnToTarget() {
    constexpr float degreesPerUnit = 10;
    if (!target || !target->target) return;
    VaskUtil::RotateTowards(aircraft->object, target->target->transform()->Position(), degreesPerUnit * aircraft->motionHandler->GetSpeed(),
                            aircraft->timeRef->deltaTime, 360, 180);
}

// ---- fighting

void EnemySquadMember::TriggerShooting() {
    // A signal that comes while shooting is disabled is dropped, not saved for later.
    if (!aircraft->shootingHandler->IsEnabled()) return;
    triggerShooting->trigger = true;
    aircraft->weaponHandler->ResetAllWeaponShootingTimings(false);
}

void EnemySquadMember::StopShooting() { aircraft->shootingHandler->SetEnabled(false); }

// The boss calls this for all living aces, and those without the ability ignore it. With an amount
// of 0.1, an ace with a maximum of 500 regains 50.
void EnemySquadMember::CureDaPain() {
    if (!repairUnlocked) return;
    aircraft->healthHandler->Heal(aircraft->healthHandler->currentMaxHp * bossRef.squadRepairAmount, nullptr);
    repairEffect->Play();
}

void EnemySquadMember::ToggleOutlineEffect(bool show) {
    if (show) dodgeEffect->Play();
    else dodgeEffect->Stop();
}

// ---- abilities

void EnemySquadMember::UnlockRepairAura() {
    repairUnlocked = true;
    ShowAuras();
}

// Called when the airgunner falls. The values belong to the boss and are shared by the aces, so
// they must not be changed here.
void EnemySquadMember::RocketTime(WeaponData& rockets) {
    constexpr int slots = 4;
    rocketsUnlocked = true;
    for (const Ref<WeaponSlot>& slot : aircraft->weaponHandler->weaponSlots | std::views::take(slots))
        for (const Ref<Weapon>& weapon : slot->weapons) {
            if (!weapon || !weapon->weaponData) continue;
            weapon->UpdateWeaponValues(rockets.timeToReload, rockets.shotsBeforeReload, &rockets);
            // The boss has already stocked the pool with projectiles of this name.
            weapon->m_ProjectileName = rocketName;
            weapon->ChangeInitialAngle(0, false, false);
            weapon->ToggleWeaponMovement(false);
        }
    ShowAuras();
}

void EnemySquadMember::AdjustDodge() {
    dodgeUnlocked = true;
    dodgeAbility->dodgingChance = bossRef.squadAdvancedDodgeChance;
    ShowAuras();
}

void EnemySquadMember::ShowAuras() {
    if (!alreadySpawned) return;
    const auto show = [this](engine::ParticleSystem& aura, HeldSound& sound, SoundFxLabel label) {
        // Abilities are inherited one by one, so this runs again while earlier auras still play.
        // Without this check, a second sound would start and replace the handle that StopAllAuras
        // needs.
        if (aura.IsEmitting()) return;
        aura.Play();
        sound = Sounds::Play(label, {.source = aircraft->object, .alwaysHearable = true});
    };
    if (rocketsUnlocked) show(*squadDamageAura, damageSound, SoundFxLabel::BossHydraAuraDamage);
    if (repairUnlocked) show(*squadHealAura, healSound, SoundFxLabel::BossHydraAuraRepair);
    if (dodgeUnlocked) squadDodgeAura->Play();
}

// ---- the ace's death

void EnemySquadMember::StopAllAuras() {
    for (const auto& aura : {squadDamageAura, squadDodgeAura, squadHealAura}) aura->Stop();
    healSound.StopNow();
    damageSound.StopNow();
    dodgeAbility->colliderHandler->DisableAllColliders(false);
    // Undoes the registration made in SpawnSignal.
    GameController::Instance()->activeBattleParticipants->DeRegisterAsSpawn(aircraft.Get());
}

// Comes from the health handler, while StopAllAuras comes from the aircraft and turns off only the
// detector's colliders.
void EnemySquadMember::OnDeath(int) { dodgeAbility->SetEnabled(false); }

} // namespace Vask
