/*
 * Wraps a Shooter that hangs on an aircraft and lets a skill control when it fires. Make or Adopt
 * must come first, since they set the shooter on which the other methods work.
 */
#include "skills/tools/HiddenShooter.h"

#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"

namespace Vask {

void HiddenShooter::Make(Wingman& owner, const char* name, std::string_view weaponDataId) {
    shooter = Shooter::MakeFor(owner, std::string(weaponDataId), name);
    shooter->baseRenderer = owner.baseRenderer;
}

void HiddenShooter::Adopt(Wingman& owner, const SceneObject& effect) {
    // Looks among inactive objects too, so the effect need not be showing.
    shooter = effect.GetInChildren<Shooter>(engine::WithInactive);
    shooter->object->SetParent(owner.object, engine::KeepLocal);
    shooter->object->ResetLocalPose();
    shooter->Initialize();
    shooter->rootUnit = &owner;
}

void HiddenShooter::FireOnlyOnDemand() {
    // The handler gets the same trigger object that this class keeps, so SetTrigger reaches it by
    // setting a flag. Before this call the pointer is null and SetTrigger does nothing.
    trigger = std::make_shared<TriggerShootingBehaviour>(shooter->object, nullptr);
    shooter->shootingHandler->ImmediateBehaviourChange(trigger);
}

void HiddenShooter::SetTrigger(bool isPulled) {
    if (trigger) trigger->trigger = isPulled;
}

void HiddenShooter::ReadyAtOnce() {
    constexpr float longAgo = -666;
    shooter->shootingHandler->ModifyStartingTime(longAgo, true);
    shooter->weapon->ignoreEnemiesOnAltitudeForShooting = true;
}

void HiddenShooter::Stock(int count, bool activeAbilityShot) const {
    const auto& shot = shooter->weapon->weaponData->projectileWeaponData;
    // A weapon without projectile data has nothing to stock, so the call is skipped.
    if (shot && shot->projectileData) ProjectilePool::Instance()->GenerateNewPoolObject(*shot->projectileData, count, true, activeAbilityShot);
}

void HiddenShooter::FireVolley() const { shooter->weapon->Shoot(true); }

Projectile* HiddenShooter::FireOne() const { return shooter->weapon->ForcedSingleProjectileSpawn(0); }

Shooter* HiddenShooter::operator->() const { return &*shooter; }

} // namespace Vask
