/*
 * Turns one part of a larger unit into a target with its own health, collider and debuffs.
 * CreateWeakSpot builds it step by step and leaves it switched off until ToggleWeakSpot enables
 * it. Contacts arrive in CollisionDetected, which either hurts the touching aircraft or takes over
 * the debuff of a shot. When the health handler raises its OnDeath event, DestroyWeakSpot shows
 * the wreck, hides the weapons, tells the subscribers and switches the weak spot off. These steps
 * share isDead, which is true for a destroyed weak spot and for one that is merely switched off.
 */
#include "units/health/WeakSpot.h"

#include "bosses/common/Switcher.h"
#include "database/units/WeakSpotData.h"
#include "motion/MotionHandler.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/shots/Projectile.h"
#include "world/layers/LayerManager.h"

#include <cmath>

namespace Vask {

FIELDS(WeakSpot, VaskModularUnit)

static constexpr float frozenSpeed = 0.01f;

// ---- set-up

WeakSpot* WeakSpot::CreateWeakSpot(const WeakSpotData& data, VaskModularUnit* unit, float healthModifier,
                                   const std::vector<Ref<WeaponSlot>>& weaponSlots) {
    SceneObject* part = data.localPath.empty() ? nullptr : unit->object->Find(data.localPath);
    if (!part) {
        engine::LogError(*unit->object, " has no part \"", data.localPath, "\" for a weak spot");
        return nullptr;
    }
    auto* spot = part->Add<WeakSpot>();
    spot->Initialize();
    // The unit must be set before InitializeModules, which reads the unit's debuff handler.
    spot->unit = unit;
    spot->altitude = unit->altitude;
    spot->faction = unit->faction;
    spot->isOptional = data.isOptional;
    spot->immunities = data.immunities.value_or(ImmunityData());
    // Must run before InitializeModules, because HighlightTargetsOf reads the attached slots. The
    // indexes in the record count within whichever list is chosen here.
    spot->AttachWeapons(data, weaponSlots.empty() && unit->weaponHandler ? unit->weaponHandler->weaponSlots : weaponSlots);
    spot->InitializeModules(data, healthModifier);
    spot->replacementAfterDeath = part->GetInChildren<Switcher>(engine::WithInactive);
    LayerManager::SetupBaseRenderers(*spot, part);
    // Must follow InitializeModules, because it goes through the colliders of the collider
    // handler.
    spot->ToggleWeakSpot(false, true);
    return spot;
}

void WeakSpot::AttachWeapons(const WeakSpotData& data, const std::vector<Ref<WeaponSlot>>& weaponSlots) {
    // With three slots, the indexes 0 to 2 are attached, while -1 or 3 is logged and skipped
    // without stopping the rest.
    for (const int index : data.weaponSlotIndexes) {
        if (index >= 0 && std::size_t(index) < weaponSlots.size()) attachedWeaponSlots.push_back(weaponSlots[std::size_t(index)]);
        else engine::LogError(*object, " has no weapon slot ", index);
    }
}

void WeakSpot::InitializeModules(const WeakSpotData& data, float healthModifier) {
    healthHandler->Initialize(this, engine::Truncate(float(data.health) * healthModifier), HighlightTargetsOf(data), {}, true);
    healthHandler->healthStatesUsed = false;
    // Destruction depends on this subscription, since the OnDeath method of this class does
    // nothing.
    healthHandler->OnDeath.Add(this, &WeakSpot::DestroyWeakSpot);
    if (unit->debuffHandler)
        debuffHandler->Initialize(unit->debuffHandler->m_DebuffOffsetArray, this, &immunities, true, true, unit.Get());

    // This is a copy, so clearing its path below leaves the record unchanged for the next weak
    // spot made from it.
    ColliderSketch sketch = data.colliderSketch.value_or(ColliderSketch());
    sketch.mainColliderAnchorPath.clear();              // an empty path attaches the collider to this object
    ColliderData colliders;
    colliders.AddCollider(std::move(sketch));
    colliderHandler->Initialize(colliders, this, true, false);
    motionHandler->Initialize(this, 1, 1, std::nullopt, false, false, false);
}

// Weapons gives only the attached slots, Both gives this object and the slots, and any other value
// gives this object alone.
std::vector<SceneObject*> WeakSpot::HighlightTargetsOf(const WeakSpotData& data) const {
    std::vector<SceneObject*> targets;
    if (data.highlightTarget != HighlightTargets::Weapons) targets.push_back(object);
    if (data.highlightTarget == HighlightTargets::Weapons || data.highlightTarget == HighlightTargets::Both)
        for (const auto& slot : attachedWeaponSlots) targets.push_back(slot->object);
    return targets;
}

// ---- on, off and destroyed

void WeakSpot::ToggleWeakSpot(bool enable, bool toggleCollider) {
    SetEnabled(enable);
    // A weak spot that is switched off counts as dead, so DestroyWeakSpot shows no wreck for it.
    isDead = !enable;
    if (toggleCollider)
        for (const auto& collider : colliderHandler->Colliders) collider->collisionEnabled = enable;
    for (const auto& slot : attachedWeaponSlots)
        for (const auto& weapon : slot->weapons)
            if (weapon) weapon->SetEnabled(enable);
}

void WeakSpot::DestroyWeakSpot(int) {
    // The exchange sets isDead and returns its old value, so the wreck is activated only if the
    // weak spot was alive until now.
    if (!std::exchange(isDead, true) && replacementAfterDeath) replacementAfterDeath->Activate();
    debuffHandler->CleanUpDebuffs(false);
    // Even if the slots stay visible, ToggleWeakSpot disables their weapons below.
    if (!BlockHidingWeaponSlotOnDeath)
        for (const auto& slot : attachedWeaponSlots) slot->object->SetActive(false);
    // Subscribers run before the final switch-off, so they find isDead already true but the
    // colliders not yet changed by this method.
    onWeakSpotDestroyed(isOptional, healthHandler->dmgInfo.Get());
    ToggleWeakSpot(false, turnOffColliders);
}

// ---- contacts

void WeakSpot::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    // A single rule that returns true is enough to ignore the contact.
    for (const CollisionAbortRule& rule : collisionAbortRules)
        if (rule(ownCollider, otherCollider)) return;
    const auto other = otherCollider.colliderHandler->colliderObject->rootUnit;
    if (!other || other->altitude != altitude) return;
    switch (otherCollider.colliderType) {
        case ColliderType::PLAYER:
        case ColliderType::AIRCRAFT: Ram(ownCollider, *other); break;
        case ColliderType::PROJECTILE:
            if (const auto projectile = other.As<Projectile>()) NoticeProjectile(*projectile);
            break;
        default: break;
    }
}

// Hurts the unit that touches this weak spot. If the weak spot belongs to a player's aircraft, the touching unit loses all its
// health.
void WeakSpot::Ram(Collider& ownCollider, VaskModularUnit& other) {
    // Weak spots themselves return false from CanBeRammed, so two of them never hurt each other
    // here.
    if (!other.healthHandler || !other.CanBeRammed()) return;
    const bool destroys = unit.As<PlayerAircraft>() != nullptr;
    // Rounding up makes the damage at least as large as the health: 37.2 gives 38.
    const float damage = destroys ? std::ceil(other.healthHandler->GetCurrentHealth()) : collisionDamage;
    auto* player = dynamic_cast<PlayerAircraft*>(&other);
    // Asked before the damage is dealt, so that the answer describes the player at the moment of
    // contact.
    const bool shakes = player && !other.healthHandler->isImmortal();
    dmgInfo.SetInfo(this, &other, &ownCollider);
    other.healthHandler->DealDamage(damage, &dmgInfo, false);
    if (shakes) player->ForceShake();
}

// Applies only the shot's debuff, because the shot deals its damage itself.
void WeakSpot::NoticeProjectile(Projectile& projectile) {
    const Vec2 offset = object->Position() - projectile.object->Position();
    // A shot without weapon data brings no debuff, but its impact is still reported below. A
    // missing shooter is passed on as null.
    if (projectile.weaponData) {
        VaskModularUnit* shooter = projectile.shooter ? projectile.shooter->rootUnit.Get() : nullptr;
        debuffHandler->ApplyDebuff(projectile.weaponData->debuffData, offset, shooter, object->LocalPosition(), false);
    }
    OnProjectileImpact(&projectile, offset);
}

// ---- debuffs

void WeakSpot::SetDamageAmplifier(float newAmplifier) { healthHandler->damageAmplifier = newAmplifier; }

void WeakSpot::ApplyFreeze() {
    motionHandler->speedModifier *= frozenSpeed;
    ApplyInstaDeathOnCrit();
}
void WeakSpot::RemoveFreeze() {
    motionHandler->speedModifier /= frozenSpeed;
    RemoveInstaDeathOnCrit();
}

void WeakSpot::ApplyInstaDeathOnCrit() { healthHandler->OnPossibleDamage.Add(this, &WeakSpot::InstantDeathOnBeingCrited); }
void WeakSpot::RemoveInstaDeathOnCrit() { healthHandler->OnPossibleDamage.Remove(this, &WeakSpot::InstantDeathOnBeingCrited); }

void WeakSpot::InstantDeathOnBeingCrited(DamageInfo* record) {
    const HealthHandler& health = *healthHandler;
    if (!record || !record->m_IsCritical || health.isImmortal() || health.keepHealthAtOne || health.damageShieldIsActive) return;
    // The record is raised to the full remaining health before it is handed to KillIt, so it
    // matches the deadly result.
    record->m_Damage = health.GetCurrentHealth();
    healthHandler->KillIt(record, false);
}

} // namespace Vask
