/*
 * Works out where the bullets of a shot start, and finds the weapon for an upgrade level of a
 * slot. A slot stores only IDs. GetWeaponAtUpgradeLevel turns one into a record and prefers the
 * copy in WeaponData::preloaded, while IterateWeapons goes straight to the database, so the two
 * can return different objects for the same level.
 */
#include "database/units/WeaponData.h"

#include "database/Database.h"
#include "engine/animation/AnimationClip.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ProjectileData, DatabaseItem, keepActive, prefabPath, prefabName, lastPrefabName, radius, boundsInitialized,
       previewScaleFactor, colliderData, hitPoints, isFlyingLow, rocketDelayAndShake)
FIELDS(ProjectileWeaponData, void, projectileData, damageMin, damageMax, critChance, critMulti, flightSpeed,
       preloadAmount, shootingAccuracy, ignoreUnitSpeed, ignoreMinSpeed, notExchangeable, useSpawnVibration,
       spawnVibrationType, useSpawnModifier, spawnModifierLowAmp, spawnModifierHighAmp, spawnVibrationCurve)
FIELDS(PrewarmData, void, prewarmAnimationClip, prewarmAnimationDelay, prewarmSound, prewarmColor, prewarmColorCurve,
       prewarmColorizeDelay, prewarmObject, prewarmObjectDelay, prewarmOffset)
FIELDS(WeaponData, DatabaseItem, bulletOffset, bulletParent, useChildAsParent, isBackgroundWeapon, weaponIcon,
       weaponIconAlternative, prefabPath, numberOfBullets, volleyWidth, spread, delayBetweenShots, shotsBeforeReload,
       timeToReload, reloadRandomExtraTime, firstShotDelay, waitingTimeWhileShooting, turretType, restrictedTracking,
       turnClockwise, changeDirection, turnWeapon, randomStartAngle, maxTargetAngleDiff, rotationSpeed,
       instantRotation, maxAngle, aimingPause, projectileWeaponData, explosionRadius, minExplosionDamage,
       specialDuration, fixedDuration, specialWeaponUse, debuffData, prewarmData, weaponVisualHandler, alwaysHearable,
       soundEffect, singleWeaponSound, extraImpactSound, impactEffect, hasMuzzleFX, muzzleFxSize, muzzleFX,
       oneMuzzlePerBullet, difficultyModule)
FIELDS(WeaponSlotData, void, weaponUpgradePath, isSpecialWeaponSlot, weaponSlotRelativeAnchor,
       weaponSlotRelativeAnchorPosition, weaponSlotPosition, sortingModifier, initialAngle, lockAnchors, useSound,
       slotIndex, slotIdentifier, slotScaleFactor, weaponSyncModifier)

std::vector<WeaponData::ProjectileSpawnInfo> WeaponData::GenerateWeaponShotPositions() const {
    // A negative count is taken as 0 and gives an empty list.
    std::vector<ProjectileSpawnInfo> bullets(std::size_t(std::max(numberOfBullets, 0)));
    for (ProjectileSpawnInfo& bullet : bullets) bullet.pos = bulletOffset;
    // A single bullet keeps bulletOffset and angle 0; going on would divide by zero gaps.
    if (numberOfBullets < 2) return bullets;
    const float gaps = float(numberOfBullets - 1);
    for (std::size_t i = 0; i < bullets.size(); ++i) {
        // Three bullets with volleyWidth 2 and spread 30 get x offsets -1, 0 and 1, and angles 15,
        // 0 and -15.
        bullets[i].pos.x += volleyWidth / gaps * float(i) - volleyWidth * 0.5f;
        bullets[i].angle = spread * 0.5f - spread / gaps * float(i);
    }
    return bullets;
}

WeaponData* WeaponSlotData::GetWeaponAtUpgradeLevel(int level) const {
    if (level < 0 || level >= UpgradePathLength()) {
        engine::LogError("Trying to access too large an index ", level);
        return nullptr;
    }
    const Guid<WeaponData>& weapon = weaponUpgradePath[std::size_t(level)];
    // A missing or null copy falls through to the database lookup below.
    auto copy = WeaponData::preloaded->find(std::string_view(weapon));
    if (copy != WeaponData::preloaded->end() && copy->second) return copy->second.Get();
    return Database::FindItem(weapon);
}

Guid<WeaponData> WeaponSlotData::GetWeaponIDAtUpgradeLevel(int level) const {
    // Must come first: for an empty path the upper bound below would be -1, and std::clamp needs
    // bounds in order.
    if (weaponUpgradePath.empty()) return {};
    // On a path of three levels, level 7 gives the last ID and level -1 the first.
    return weaponUpgradePath[std::size_t(std::clamp(level, 0, UpgradePathLength() - 1))];
}

void WeaponSlotData::SetWeaponAtUpgradeLevel(int level, const Guid<WeaponData>& weapon) {
    if (level < 0) return;
    // Levels skipped by the growth get default IDs: setting level 3 on a path of one leaves levels
    // 1 and 2 without a weapon.
    if (level >= UpgradePathLength()) weaponUpgradePath.resize(std::size_t(level) + 1);
    weaponUpgradePath[std::size_t(level)] = weapon;
}

std::vector<WeaponData*> WeaponSlotData::IterateWeapons() const {
    std::vector<WeaponData*> weapons;
    // Nulls are kept, so that an index in the result is also the upgrade level.
    for (const Guid<WeaponData>& weapon : weaponUpgradePath) weapons.push_back(Database::FindItem(weapon));
    return weapons;
}

} // namespace Vask
