/*
 * Decides what a shot may hit, and what a hit does. A contact enters CollisionDetected, which
 * drops it if InValidCollision objects, may turn it into a miss by the shooter's accuracy, and
 * otherwise lets Strike deal damage, sound and debuff before the shot goes to IMPACT. Area damage
 * has its own way in through StrikeInArea, but shares RollCritical and ApplyDebuff with direct
 * hits. Both ways use the same dmgInfo, which describes one hit at a time.
 */
#include "weapons/shots/Projectile.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/Shield.h"
#include "core/types/SkillTypes.h"
#include "input/vibration/VibrationManager.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/DodgeAbility.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// Answers null for a collider without a handler as well as for a handler without a unit. Callers
// may cast the result unchecked, because dynamic_cast turns null into null.
IHasColliderHandler* Projectile::UnitOf(const Collider& collider) {
    return collider.colliderHandler ? collider.colliderHandler->colliderObject.Get() : nullptr;
}

void Projectile::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    if (InValidCollision(ownCollider, otherCollider)) return;
    if (auto* unit = dynamic_cast<IHasHealthHandler*>(UnitOf(otherCollider))) {
        collidedWithProjectile = otherCollider.colliderType == ColliderType::PROJECTILE;
        // At an accuracy of 0.8, a roll of 0.9 misses and one of 0.5 strikes; at 1 nothing is
        // rolled. A miss returns before the state changes, so it does not take the shot to IMPACT.
        if (shootingAccuracy < 1 && engine::Random::Play().Value() > shootingAccuracy) return Miss();
        Strike(*unit, ownCollider, otherCollider);
    }
    // After contact with another projectile, a shot that is immortal or has hit points left flies
    // on. It keeps its state and its colliders, and can be hit again.
    if (collidedWithProjectile && (healthHandler->isImmortal() || healthHandler->hp > 0)) return;
    state = ProjectileState::IMPACT;
    if (disableCollidersOnCollision) DisableColliders();
    PostCollisionDetected();
}

// The order matters: DealDamage hands dmgInfo on, so SetInfo comes first. OnCollision comes last,
// and lets the kinds of shots react to a hit that has already been dealt.
void Projectile::Strike(IHasHealthHandler& unit, Collider& ownCollider, Collider& otherCollider) {
    // The shooter may be gone by now.
    dmgInfo.SetInfo(shooter ? shooter->rootUnit.Get() : nullptr, unit.rootUnit.Get(), this, baseDamage);
    PlayImpactSoundAt(unit);
    if (dynamic_cast<PlayerAircraft*>(&unit))
        VibrationManager::PlayProjectileVibration(transformPosition, ownCollider, otherCollider);
    DealDamage(unit);
    OnCollision(unit);
}

// Lets the projectile fly on, without touching anybody any more.
void Projectile::Miss() {
    colliderHandler->DisableAllColliders(true);
    Ref effects = EffectsPool::Instance();
    if (!effects || !shooter.As<PlayerAircraft>()) return;
    const EffectPoolItemRef missed = effects->Get(FXPoolDict::MissedShot, nullptr, true);
    if (!missed) return;
    missed->effectObject->SetPosition(object->Position());
    missed->effectObject->SetLocalScale(cameraSystem ? float(cameraSystem->currentAltitude->scaleFactor) : 1);
    LayerManager::SortRelative(missed.Get(), this, RelativeHeight::OVER, RelativeHeight::SAME, false);
}

// A shot that can be damaged stays open to collisions during IMPACT, while others do not. In
// CLEANUP both are closed.
bool Projectile::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return IsOutOfReach(ownCollider, otherCollider) || state == ProjectileState::CLEANUP ||
           (state == ProjectileState::IMPACT && !isDamagable());
}

// Altitude counts only against players and aircraft; ground colliders go straight to the checks at
// the end. Another projectile is in reach only if this shot can be damaged itself. Shields and
// dodge abilities are refused whatever their collider type.
bool Projectile::IsOutOfReach(const Collider& ownCollider, const Collider& otherCollider) const {
    const IHasColliderHandler* unit = UnitOf(otherCollider);
    if (!unit) return true;
    // Pilots who attack everybody would hit themselves as they fire. Bosses can be hit by what they have thrown.
    if (static_cast<const IVaskModularUnitInterface*>(unit) == shooter.Get() && shooter.As<Wingman>()) return true;
    switch (otherCollider.colliderType) {
        case ColliderType::PLAYER:
        case ColliderType::AIRCRAFT:
            if (unit->altitude != altitude) return true;
            break;
        case ColliderType::PROJECTILE:
            if (!isDamagable()) return true;
            break;
        case ColliderType::SENSOR_PLAYER:
        case ColliderType::SPECIAL: return true;
        default: break;
    }
    return dynamic_cast<const Shield*>(unit) || CheckInvalidCollision(ownCollider, otherCollider) ||
           dynamic_cast<const DodgeAbility*>(unit);
}

bool Projectile::CheckInvalidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    if (otherCollider.colliderType != ColliderType::AIRCRAFT) return false;
    const auto* aircraft = dynamic_cast<const Aircraft*>(UnitOf(otherCollider));
    // The aircraft sees its own collider as the first one, so the two change places here.
    return aircraft && (aircraft->unbreakable || aircraft->CheckInValidCollision(otherCollider, ownCollider));
}

// Returns the base damage without any critical bonus, or 0 if the shot has explosions. In that
// case no debuff is applied here either.
float Projectile::DealDamage(IHasHealthHandler& unit) {
    if (!explosions.empty()) return 0;      // the blast does the damage
    dmgInfo.m_IsCritical = RollCritical();
    dmgInfo.m_CriticalMultiplier = critMulti;
    dmgInfo.m_ElementalType = weaponData ? weaponData->debuffData.debuffType : DebuffEffectType::NONE;
    unit.healthHandler->DealDamage(baseDamage, &dmgInfo, false);
    // The push points from the shot to the unit: a shot at (3, 1) and a unit at (3, 5) give (0,
    // 4).
    ApplyDebuff(unit, Vec2(unit.transform()->Position() - transformPosition));
    return baseDamage;
}

// Credits the hit to the shooter itself, not to the unit that carries the shooter. Does not push the victim.
void Projectile::StrikeInArea(IHasHealthHandler& unit, float damage) {
    // The list holds root units, so a unit that is met through several colliders is hurt once, for
    // as long as it stays in the list.
    if (!touched.Add(unit.rootUnit)) return;
    auto* predator = dynamic_cast<VaskModularUnit*>(shooter.Get());
    auto* victim = dynamic_cast<VaskModularUnit*>(&unit);
    if (predator && victim) {
        dmgInfo.SetInfo(predator, victim, this, damage);
        dmgInfo.m_IsCritical = RollCritical();
        dmgInfo.m_CriticalMultiplier = critMulti;
    }
    unit.healthHandler->DealDamage(damage, &dmgInfo, false);
    ApplyDebuff(unit, Vec2(0));
}

// Does nothing without weapon data, or if the unit has no debuff handler. A shooter that is gone
// is passed on as null.
void Projectile::ApplyDebuff(IHasHealthHandler& unit, Vec2 knockbackDirection) const {
    if (!weaponData || !unit.debuffHandler) return;
    unit.debuffHandler->ApplyDebuff(weaponData->debuffData, Vec3(knockbackDirection, 0), shooter ? shooter->rootUnit.Get() : nullptr,
                                    Vec3(0), false);
}

// The chance is a fraction: 0.25 gives a limit of 25, so a roll of 20 is critical and one of 30 is
// not.
bool Projectile::RollCritical() const { return engine::Random::Play().Float(0, 100) <= critChance * 100; }

// Ends the shot as a hit would, but strikes nobody. The colliders go off even if
// disableCollidersOnCollision is not set.
void Projectile::OnDeath(int) {
    state = ProjectileState::IMPACT;
    DisableColliders();
}

void Projectile::SimulateImpact() {
    Impact();
    DisableColliders();
    if (continousShot && weapon) weapon->UseShortenedReloadTime(true);
}

// A shot plays one impact sound at a time: a hit during the sound of an earlier one adds none.
void Projectile::PlayImpactSound(WeaponSounds impactSound, SceneObject* woundedObject) {
    if (!playSounds || impactSfx.IsPlaying()) return;
    impactSfx = Sounds::PlayImpact(impactSound, woundedObject);
}

void Projectile::PlayImpactSoundAt(const IHasHealthHandler& unit) {
    if (weaponData && weaponData->extraImpactSound) PlayImpactSound(weaponData->impactEffect, unit.transform());
}

// Lays the box along the y axis from start to start + length, centred on x. Width 2, start 0 and
// length 4 give a main circle at (0, 2) with radius 2, and a box from the corner (-1, 0) that is 2
// wide and 4 long. At least one collider must exist; the first is reshaped, and its sub-colliders
// are cut down to this box.
void Projectile::ShapeColliderAsBox(float width, float start, float length) {
    Collider& collider = *colliderHandler->Colliders.front();
    collider.mainCollider = {0, start + length / 2};
    collider.mainColliderRadius = length / 2;
    collider.subCollider.resize(1);
    SubCollider& box = collider.subCollider.front();
    box.bottomLeft = {-width / 2, start};
    box.upDirection = {0, length};
    box.rightDirection = {width, 0};
}

void Projectile::DisableColliders() { colliderHandler->DisableAllColliders(false); }

bool Projectile::SoundEffectIsPLaying() const { return soundEffect.IsPlaying(); }

} // namespace Vask
