/*
 * Runs a stream of fire through three states. Emission lets it grow with its colliders off, Flying
 * burns until activeDuration has passed, and CleanUp waits for the last particles before the
 * object goes back to the pool. Letting go of the fire button, an impact or the shooter's death
 * can end it sooner, by way of EndFlamethrower or InstantRemoval. The contact methods and Flying
 * share damageTimer and resetDamageTimer to space out the damage.
 */
#include "weapons/beams/Flamethrower.h"

#include "core/constants/Weapons.h"
#include "core/time/VaskTime.h"
#include "engine/particles/ParticleSystem.h"
#include "input/PlayerInput.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "weapons/guns/ShootingHandler.h"

namespace Vask {

FIELDS(Flamethrower, AttachedShot, flameStream, additionalEffects, streamLength, streamExtent, setColliderHeight, colliderHeight,
       colliderOffsetY, AdjustFx, scaleUpGfx)

using GameConstants::Weapons::DAMAGE_TICK_FLAME;

void Flamethrower::PoolingSetup(float hitPoints, bool flyingLow) {
    AttachedShot::PoolingSetup(hitPoints, flyingLow);
    alwaysStayActive = true;
    if (flameStream.empty() || !flameStream.front()) return;
    // Emission counts at double speed: an effect of 1 s gives 0.8 here, which is reached after 0.4
    // s.
    extendDuration = 0.8f * flameStream.front()->duration;
    // The lower bound keeps the divisor in AdjustFlamethrowerSize above zero.
    emissionVelocityY = std::max(flameStream.front()->velocityY.Evaluate(0, 1), 4.0f);
}

void Flamethrower::Initialize(const ProjectileLaunch& launch) {
    AttachedShot::Initialize(launch);
    // Starts full, so that the first contact hurts without a wait.
    damageTimer = DAMAGE_TICK_FLAME;
    resetDamageTimer = false;
    AdjustFlamethrowerSize(altitude);
    DisableColliders();
    if (const auto aircraft = shooter.As<Aircraft>()) ListenTo(*aircraft);
    EffectPlayToggle(true);
    StretchGraphic(0);
}

void Flamethrower::AdjustFlamethrowerSize(ALTITUDE* newAltitude) {
    altitude = newAltitude;
    const float scale = AltitudeScale();
    // A particle lives just long enough to cross the stream: 5 units at 5 units per second take 1
    // s.
    for (const Ref<engine::ParticleSystem>& flames : flameStream)
        if (flames && AdjustFx) flames->startLifetime = streamLength * scale / emissionVelocityY;
    ShapeColliderAsBox(2 * streamExtent * scale, colliderOffsetY, (setColliderHeight ? colliderHeight : streamLength) * scale);
}

void Flamethrower::EffectPlayToggle(bool play) {
    for (const Effects* effects : {&flameStream, &additionalEffects}) {
        if (play) EffectsActivate(*effects, false);
        else EffectsDeactivate(*effects, false);
    }
}

void Flamethrower::StretchGraphic(float length) {
    if (scaleUpGfx && graphicalRepresentation) graphicalRepresentation->SetLocalScale({1, engine::Clamp01(length), 1});
}

// ---- every frame

void Flamethrower::Tick() {
    if (!isOut || VaskTime::isPaused) return;
    if (!normalReturn) return InstantRemoval();
    if (shooter && shooter->altitude) altitude = shooter->altitude;
    LieFlat();
    FollowMuzzle();
    // Overrides the angles that LieFlat has just set, so that the stream lines up with its parent.
    if (weaponData && weaponData->specialWeaponUse == SpecialWeaponUse::UNROTATED_FLAMETHROWER) object->SetLocalAngles(Vec3(0));
    Projectile::Tick();
    // BeginFade drops playerControlReference, so a release is handled once and does not restart a
    // running fade.
    if (!playerControlReference || playerControlReference->GetFireState()) return;
    ShortenReload(true);
    EndFlamethrower();
}

void Flamethrower::Emission() {
    stateTimer += 2 * deltaTime;
    StretchGraphic(stateTimer / extendDuration);
    if (stateTimer < extendDuration) return;
    colliderHandler->EnableAllColliders(false);
    stateTimer = 0;
    state = ProjectileState::FLYING;
}

void Flamethrower::Flying() {
    if (state != ProjectileState::FLYING) return;
    if (std::exchange(resetDamageTimer, false)) damageTimer = 0;
    stateTimer += deltaTime;
    damageTimer += deltaTime;
    if (stateTimer >= activeDuration) EndFlamethrower();
}

bool Flamethrower::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return damageTimer < DAMAGE_TICK_FLAME || Projectile::InValidCollision(ownCollider, otherCollider);
}

float Flamethrower::DealDamage(IHasHealthHandler& unit) {
    const float damage = baseDamage * DAMAGE_TICK_FLAME;
    // Only marks the reset. Clearing damageTimer here would turn away other units that are touched
    // before the next Flying and are due the same tick.
    resetDamageTimer = true;
    StrikeInArea(unit, damage);
    PlayImpactSoundAt(unit);
    return damage;
}

// ---- end of the flame

void Flamethrower::EndFlamethrower() {
    if (!isOut) return;
    BeginFade();
    EffectPlayToggle(false);
    DisableColliders();
}

// Ends the flame when the screen is cleared of shots.
void Flamethrower::Impact() {
    Projectile::Impact();
    EndFlamethrower();
}

void Flamethrower::CleanUp() {
    constexpr float shrinking = 0.25f;      // seconds
    stateTimer += deltaTime;
    // The picture shrinks to nothing in 0.25 s: after 0.1 s it has 1 - 0.1 / 0.25 = 0.6 of its
    // length.
    StretchGraphic(1 - stateTimer / shrinking);
    const auto plays = [](const Ref<engine::ParticleSystem>& effect) { return effect && effect->IsPlaying(); };
    if ((scaleUpGfx && stateTimer < shrinking) || std::ranges::any_of(flameStream, plays) || std::ranges::any_of(additionalEffects, plays))
        return;
    ReturnToPool();
}

void Flamethrower::OnShooterDeath() {
    soundEffect.StopNow();
    // Lets the flame fade where it is instead of vanishing with its shooter.
    if (shooter && shooter->shootingHandler && shooter->shootingHandler->smoothCleanUpOnDeath) return EndFlamethrower();
    ShortenReload(true);
    InstantRemoval();
}

void Flamethrower::ReturnToPool() {
    // InstantRemoval does not pass through EndFlamethrower, so the effects are stopped here as
    // well.
    EffectPlayToggle(false);
    AttachedShot::ReturnToPool();
}

} // namespace Vask
