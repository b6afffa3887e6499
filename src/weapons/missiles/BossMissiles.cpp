/*
 * Gives five kinds of boss missile their own flight, targets and collisions by overriding steps of
 * the shared projectile classes. InValidCollision returns true to reject a contact; for an
 * accepted one, DealDamage decides what the hit does. Emission and Flying move a missile and
 * switch its state when a phase is over. Missiles return to a pool and fly again, so what one
 * flight leaves behind has to be reset for the next. The graphic missiles also share a target
 * counter and a radius, which link one launch to the next.
 */
#include "weapons/missiles/BossMissiles.h"

#include "audio/SoundInstance.h"
#include "bosses/snake/Snake.h"
#include "bosses/wolfpack/Boss_WolfPack.h"
#include "core/VaskMath.h"
#include "core/types/SkillTypes.h"
#include "engine/particles/ParticleSystem.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "weapons/shots/DamagingArea.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(GhostMissile, MissileMovement, ghostMissileHealingFactor, specialWolfPackHeal)
FIELDS(JudgementMissile, MissileMovement)
FIELDS(SnakeMeteor, MissileMovement, healingEfffects, orbitDuration, orbitSpeed)
FIELDS(AchillesMissile, FlexibleRocket, vulnerability, vulnerabilityEffect)
FIELDS(GraphicMissile, Projectile, flightCurve, takeOffScaleDelta, maxTilt, distanceTillTravelAltitude, rotationSpeed,
       cloudDamageRadiusMin, cloudDamageRadiusMax)

// ---- missiles that heal the wolves

void GhostMissile::PoolingSetup(float hitPoints, bool flyingLow) {
    MissileMovement::PoolingSetup(hitPoints, flyingLow);
    alwaysStayActive = true;
    // Damage must not end this missile, so the methods below end it themselves through KillIt.
    healthHandler->SetImmortal(true);
}

void GhostMissile::Initialize(const ProjectileLaunch& launch) {
    MissileMovement::Initialize(launch);
    // Set after the base class has run, so that this faction is the one that stays.
    faction = FACTION::ATTACK_ALL;
}

bool GhostMissile::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    const IHasColliderHandler* unit = UnitOf(otherCollider);
    // A contact that is neither a ghost missile nor a wingman is rejected here, including a
    // collider without a unit. The base class can still reject the others.
    return !(dynamic_cast<const GhostMissile*>(unit) || dynamic_cast<const Wingman*>(unit)) ||
           MissileMovement::InValidCollision(ownCollider, otherCollider);
}

float GhostMissile::DealDamage(IHasHealthHandler& unit) {
    if (dynamic_cast<GhostMissile*>(&unit)) {
        // Destroys the other missile and returns before the healing, so a clash of two missiles
        // heals nobody.
        unit.healthHandler->KillIt(nullptr, true);
        return 0;
    }
    const float damage = MissileMovement::DealDamage(unit);
    if (specialWolfPackHeal) {
        Ref bosses = BossPreloader::Instance();
        // The alpha wolf is passed the plain damage, while a shooter gets it times the factor:
        // damage 15 with a factor of 2 heals 30. If the current boss is not the wolf pack, nobody
        // is healed, not even the shooter.
        if (const auto pack = bosses ? bosses->bossReference.As<Boss_WolfPack>() : nullptr) pack->HealTheAlphaWolf(damage);
    } else if (shooter && shooter->healthHandler) {
        shooter->healthHandler->Heal(damage * ghostMissileHealingFactor, nullptr);
    }
    return damage;
}

void GhostMissile::OnCollision(IHasHealthHandler&) { healthHandler->KillIt(nullptr, true); }

void GhostMissile::SimulateImpact() {
    healthHandler->KillIt(nullptr, true);
    MissileMovement::SimulateImpact();
}

// ---- missiles for a single pilot

void JudgementMissile::PostInitialization() {
    // Drops the pilot of an earlier flight and the targets set so far, so the missile has no
    // target until SentenceConvict names one.
    convict = nullptr;
    SetPlayerTarget(nullptr);
    targetCollider = nullptr;
}

void JudgementMissile::SelectTarget() {
    // Without a target the base class is not asked, so the missile does not pick a pilot by
    // itself.
    if (playerTarget || enemyTarget) MissileMovement::SelectTarget();
}

void JudgementMissile::SentenceConvict(Wingman* newConvict) {
    convict = newConvict;
    Ref wingmen = WingmanManager::Instance();
    // A null convict, or a missing WingmanManager, clears the player target.
    SetPlayerTarget(convict && wingmen ? wingmen->GetSpecificWingmanTarget(convict->wingmanName) : nullptr);
    targetCollider = newConvict;
}

void JudgementMissile::FocusOnTarget() {
    // Moves the timer to the end of the targeting time, which ends the homing. With a duration of
    // 3, a timer of 1 becomes 3, while a timer already past 3 is kept.
    if (!convict || convict->IsDead) targetingTimer = std::max(targetingTimer, targetingDuration);
    MissileMovement::FocusOnTarget();
}

SceneObject* JudgementMissile::GetTargetTransform() const { return convict ? convict->object : nullptr; }

bool JudgementMissile::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    // While a convict is set, contact with any other unit is rejected. Without one, only the base
    // class's rules apply.
    return (convict && UnitOf(otherCollider) != convict.Get()) || MissileMovement::InValidCollision(ownCollider, otherCollider);
}

// ---- meteors that the snake can eat

void SnakeMeteor::Initialize(const ProjectileLaunch& launch) {
    MissileMovement::Initialize(launch);
    faction = FACTION::ATTACK_ALL;
    orbitTimer = 0;
    // Points at the middle of the battle area. Emission needs this direction, because it swings
    // the meteor at a right angle to it.
    if (battleArea) movementDirection = Vec3(VaskMath::Normalize(Vec2(battleArea->object->Position() - object->Position())), 0);
}

void SnakeMeteor::Emission() {
    orbitTimer += deltaTime;
    const float progress = orbitTimer / orbitDuration;
    // The meteor reaches full size halfway through the swing: at a progress of 0.25 it has half
    // its size. orbitDuration must be above 0, because progress is divided by it.
    object->SetLocalScale(finalEmissionScale * engine::Clamp01(2 * progress));
    // Turns the direction a quarter to the left, so (1, 0) becomes (0, 1). The speed falls evenly:
    // an orbitSpeed of 4 is down to 2 at half time.
    transformPosition += Vec3(-movementDirection.y, movementDirection.x, 0) * (deltaTime * engine::Lerp(orbitSpeed, 0, progress));
    if (orbitTimer > orbitDuration) state = ProjectileState::FLYING;
}

bool SnakeMeteor::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return dynamic_cast<const SnakeMeteor*>(UnitOf(otherCollider)) || MissileMovement::InValidCollision(ownCollider, otherCollider);
}

float SnakeMeteor::DealDamage(IHasHealthHandler& unit) {
    auto* snake = dynamic_cast<Snake*>(&unit);
    if (!snake) return MissileMovement::DealDamage(unit);
    // The snake takes no damage from a meteor. It is told of the hit, the meteor ends itself, and
    // the 0 reports that no health was lost.
    snake->SignalSnakeMeteroitCollision();
    healthHandler->KillIt(nullptr, true);
    EffectsActivate(healingEfffects, true);
    return 0;
}

// ---- rockets that players can make crash

void AchillesMissile::PoolingSetup(float hitPoints, bool flyingLow) {
    FlexibleRocket::PoolingSetup(hitPoints, flyingLow);
    alwaysStayActive = true;
    healthHandler->SetImmortal(true);
}

void AchillesMissile::Initialize(const ProjectileLaunch& launch) {
    FlexibleRocket::Initialize(launch);
    faction = FACTION::ATTACK_ALL;
    gotDeactivated = false;
    crashingTimer = 0;
    // Crash subtracts the last shake, so one left over from an earlier flight would shift the
    // first step.
    crashingShiver = Vec3(0);
}

bool AchillesMissile::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    const auto* player = dynamic_cast<const PlayerAircraft*>(UnitOf(otherCollider));
    if (gotDeactivated || !player) return true;
    // This check also changes things. A player with the debuff loses it and starts the crash, and
    // the contact is still rejected, so the player takes no damage. A player without it is an
    // ordinary hit, if the base class agrees.
    if (!player->debuffHandler->CheckForDebuff(vulnerability)) return FlexibleRocket::InValidCollision(ownCollider, otherCollider);
    player->debuffHandler->RemoveDebuff(vulnerability);
    if (vulnerabilityEffect) vulnerabilityEffect->Play();
    gotDeactivated = true;
    DisableColliders();
    return true;
}

void AchillesMissile::Flying() {
    if (gotDeactivated) Crash();
    else FlexibleRocket::Flying();
}

void AchillesMissile::Crash() {
    crashingTimer += deltaTime;
    const Vec3 shake(engine::Random::Play().InsideDisc() * 0.1f * AltitudeScale(), 0);
    // Adds the new shake and takes back the last one, so the shaking does not push the rocket off
    // its path. Shakes of 0.05 and then -0.02 move it by 0.05 and then by -0.07, which leaves
    // -0.02.
    object->SetPosition(transformPosition + object->Up() * (CRASH_SPEED_FACTOR * deltaDistance) + shake - std::exchange(crashingShiver, shake));
    // Shrinks the rocket evenly while it falls: after 0.5 seconds it has 0.75 of its size.
    object->SetLocalScale(finalEmissionScale * engine::Lerp(1, CRASH_FINAL_SCALE, crashingTimer / CRASH_DURATION));
    if (crashingTimer < CRASH_DURATION) return;
    healthHandler->KillIt(nullptr, true);
    if (vulnerabilityEffect) vulnerabilityEffect->Stop();
    gotDeactivated = false;
}

void AchillesMissile::ReturnToPool() {
    // Needed for a rocket that goes back to the pool before its crash has finished, which is where
    // Crash would stop the effect.
    if (vulnerabilityEffect) vulnerabilityEffect->Stop();
    FlexibleRocket::ReturnToPool();
}

// ---- missiles that burst into clouds

void GraphicMissile::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    for (const Ref<Projectile>& cloud : impactSpawn) {
        if (!cloud) continue;
        // One random radius sets both the collider and the scale, so a cloud's visible size goes
        // with the area that does harm.
        const float radius = engine::Random::Play().Float(cloudDamageRadiusMin, cloudDamageRadiusMax);
        cloud->colliderHandler->InitializeSimpleCollider(ColliderType::PROJECTILE, radius, cloud.Get(), nullptr);
        cloud->SetBaseScale(radius);
    }
}

void GraphicMissile::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    adjustedFinalEmissionDistance = distanceTillTravelAltitude * AltitudeScale();
    // Takes the next target from the shared counter, so it must run just once for each launch.
    target = GetTarget();
    DisableColliders();
    LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(altitude), true);
}

Vec3 GraphicMissile::GetTarget() const {
    static constexpr Vec2 RELATIVE_TARGETS[] = {{0.333f, -1}, {0.8f, -1}, {1, -0.5f}, {-0.333f, -1}, {-0.8f, -1}, {-1, -0.5f}};
    if (!battleArea) return object->Position();
    const Vec2 extents(battleArea->battleAreaBounds.extents);
    // The remainder wraps the counter, so the seventh missile gets the first target again. With
    // extents of (10, 20) and a radius of 0.95, the target {0.8, -1} lies at (7.6, -19) from the
    // middle, before the stray is added.
    const Vec2 place = RELATIVE_TARGETS[std::size_t((*relativeTargetCounter)++) % std::size(RELATIVE_TARGETS)] * *emissionRadius * extents;
    const Vec2 stray = engine::Random::Play().OnCircle() * (0.2f * extents.y);
    return Vec3(Vec2(battleArea->object->Position()) + place + stray * engine::Random::Play().Float(1, 2), 0);
}

void GraphicMissile::DecreaseEmissionRadius() {
    *emissionRadius -= EMISSION_RADIUS_DECREASE;
    // The radius goes 0.95, 0.75, 0.55, 0.35, 0.15, and the next step falls below 0 and starts
    // again at 0.95.
    if (*emissionRadius <= 0) *emissionRadius = EMISSION_RADIUS_START_SIZE;
}

void GraphicMissile::Emission() {
    if (crossedEmissionDistance > adjustedFinalEmissionDistance) {
        state = ProjectileState::FLYING;
        return;
    }
    crossedEmissionDistance += deltaDistance;
    // The clamp holds the curve at its end when the last step overshoots the distance. A curve
    // value of 0.5 with a maxTilt of 18 tilts the missile by 9 degrees.
    const float height = flightCurve.Evaluate(engine::Clamp01(crossedEmissionDistance / adjustedFinalEmissionDistance));
    const Vec3 angles = object->LocalAngles();
    object->SetLocalAngles({height * maxTilt, angles.y, angles.z});
    object->SetLocalScale(finalEmissionScale * (1 + takeOffScaleDelta * height));
}

void GraphicMissile::Flying() {
    // Read before the base class runs, which may change the state. Outside FLYING the missile
    // neither steers nor checks for arrival.
    const bool travels = state == ProjectileState::FLYING;
    if (travels) MissileMovement::TurnTowards(*object, target, rotationSpeed * deltaTime);
    // Taken after the turn, so the missile moves where its nose points. Dropping z keeps the tilt
    // from the climb out of the flight.
    movementDirection = Vec3(Vec2(object->Up()), 0);
    Projectile::Flying();
    // Compares squared distances, so the missile bursts within about 0.32 units of its target.
    if (travels && VaskMath::SqrDistanceTo2D(object->Position(), target) < 0.1f) state = ProjectileState::IMPACT;
}

void GraphicMissile::EndSpawnedImpactProjectiles() {
    // A lifetime of 0 ends the clouds. The missile itself is then hidden and silenced before its
    // state moves on to CLEANUP.
    for (const Ref<Projectile>& spawn : impactSpawn)
        if (const auto cloud = spawn.As<DamagingArea>()) cloud->SetLifeTime(0);
    DisableColliders();
    ShowRenderers(false);
    for (const Effects* effects : {&trailFx, &flyingFx, &impactFx}) EffectsDeactivate(*effects, false);
    if (soundEffect) soundEffect->EndSound(object, false, false);
    state = ProjectileState::CLEANUP;
}

} // namespace Vask
