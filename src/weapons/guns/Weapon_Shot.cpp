#include "weapons/guns/Weapon.h"

#include "core/time/VaskTime.h"
#include "engine/base/Hash.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "input/vibration/VibrationManager.h"
#include "motion/MotionHandler.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

void Weapon::Shoot(bool forcedShot, Ref<IHasWeaponHandler> newShooter) {
    if (!weaponData || !shootingEntity || (!forcedShot && !MayFireFromHere())) return;
    const int bullets = std::max(weaponData->numberOfBullets, 0);
    if (bullets != int(projectileSpawnInfos.size()) || weaponData->spread != initialWeaponSpread) SetupBulletPositions();

    if (const auto* playerAircraft = dynamic_cast<PlayerAircraft*>(shootingEntity.Get())) {
        if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->RegisterShots(weaponHash, bullets);
        const auto& shot = weaponData->projectileWeaponData;
        if (shot && shot->useSpawnVibration)
            VibrationManager::PlayVibration(shot->spawnVibrationType, shot->spawnVibrationCurve, PadSlots::OnlyOf(playerAircraft->player.Get()));
    }
    if (weaponData->hasMuzzleFX) ShowMuzzleEffects();
    for (int i = 0; i < bullets; ++i) {
        Projectile* projectile = ForcedSingleProjectileSpawn(i);
        if (projectile && newShooter) projectile->ChangeShooter(newShooter);
    }
}

bool Weapon::MayFireFromHere() const {
    const ShootingHandler& handler = *internalShootingHandler;
    if (!weaponReady || handler.IsShootingBlocked()) return false;
    if (handler.allowShootingInCamera) return IsInView();
    return handler.allowShootingFromOutside || (battleArea && battleArea->IsInsideBattleArea(CheckPoint()));
}

void Weapon::ShowMuzzleEffects() {
    Ref effects = EffectsPool::Instance();
    if (!effects || !visualWeaponTransform) return;
    // Sorts the flash just above the aircraft, not just above the gun: most guns have no renderer, and those that have one keep
    // their sorting order when the aircraft's changes. A gun that a skill has added is fired by a Shooter, not by the aircraft
    // itself; the `rootUnit` of both is the aircraft.
    const IHaveRenderer* below = dynamic_cast<const Aircraft*>(shootingEntity->rootUnit.Get());
    if (!below) below = visualRenderer.Get();
    const std::size_t muzzles = weaponData->oneMuzzlePerBullet ? projectileSpawnInfos.size() : 1;
    for (std::size_t i = 0; i < muzzles; ++i) {
        const EffectPoolItemRef muzzle = effects->Get(weaponData->muzzleFX, visualWeaponTransform.Get(), false);
        if (!muzzle) return;
        LayerManager::SortRelative(muzzle.Get(), below, RelativeHeight::OVER, RelativeHeight::SAME, false);
        if (LayerManager::Layer layer{}; !forcedLayerName.empty() && engine::FromName(forcedLayerName, layer))
            LayerManager::SetSortingLayer(muzzle.Get(), layer, false);

        SceneObject& effect = *muzzle->effectObject;
        // Players see a ground unit as a copy on the map, which another camera draws. The flash appears at this copy. It needs
        // the copy's layer, so that the same camera draws it.
        if (visualWeaponTransform != object) effect.SetLayerOfAll(visualWeaponTransform->Layer());
        if (weaponData->oneMuzzlePerBullet) effect.SetAngles({0, 0, visualWeaponTransform->Angles().z});
        effect.SetLocalPosition(weaponData->oneMuzzlePerBullet ? projectileSpawnInfos[i].pos : weaponData->bulletOffset);
        effect.SetLocalScale(weaponData->muzzleFxSize);
        if (!muzzle->effectParticleSystems.empty() && muzzle->effectParticleSystems.front())
            muzzle->effectParticleSystems.front()->simulationSpeed = shootingEntity->timeRef->GetTimeScale();
        effects->BackToPool(muzzle, true);
    }
}

// ---- one projectile

Projectile* Weapon::ForcedSingleProjectileSpawn(int spawnInfoNr) {
    if (!weaponData || !weaponData->projectileWeaponData || spawnInfoNr < 0 || spawnInfoNr >= int(projectileSpawnInfos.size()))
        return nullptr;
    const WeaponData::ProjectileSpawnInfo& bullet = projectileSpawnInfos[std::size_t(spawnInfoNr)];
    const float aim = weaponData->turnWeapon ? TurningTransform->Angles().z : MountAngle() + angle;
    return SpawnShoot(*weaponData->projectileWeaponData, bullet, bullet.angle + aim);
}

Projectile* Weapon::SpawnShoot(const ProjectileWeaponData& shot, const WeaponData::ProjectileSpawnInfo& spawnInfo, float shotAngle) {
    if (m_ProjectileName.empty() && shot.projectileData) m_ProjectileName = ProjectilePool::TemplateNameOf(*shot.projectileData);
    Projectile* projectile = projectilePool ? projectilePool->Get(engine::Hash(m_ProjectileName)) : nullptr;
    if (!projectile) {
        if (!std::exchange(missingProjectileLogged, true)) engine::LogError(*weaponData, " has no projectile to fire");
        return nullptr;
    }
    Vec3 position = CalculateOffset(spawnInfo, !weaponData->isBackgroundWeapon);
    if (weaponData->isBackgroundWeapon) position += object->Position();
    position.z = 0;
    projectile->object->SetPosition(position);
    projectile->object->SetAngles({0, 0, shotAngle});

    ShootingHandler& handler = *internalShootingHandler;
    const float damage = engine::Random::Play().Float(shot.damageMin, shot.damageMax);
    projectile->Initialize({.baseDamage = (damage + difficultyDamageModifier) * handler.damageModifier,
                            .speed = ShotSpeed(shot),
                            .shooter = shootingEntity,
                            .weaponData = weaponData,
                            .weapon = this,
                            .criticalChance = std::max(critModifier, handler.criticalHitModifier),
                            .critMod = std::max(critMultiplier, handler.criticalMultiplier),
                            .spawnInfo = &spawnInfo});
    handler.ModifyProjectile(projectile);
    return projectile;
}

// Forgets which kind of shot the weapon fires, because it is about to get another record. The next shot is then of the kind that
// the new record names. Keeps a kind that a skill has chosen.
void Weapon::ForgetProjectileName() {
    const bool hasRecord = weaponData && weaponData->projectileWeaponData && weaponData->projectileWeaponData->projectileData;
    if (hasRecord && m_ProjectileName == ProjectilePool::TemplateNameOf(*weaponData->projectileWeaponData->projectileData))
        m_ProjectileName.clear();
}

// Returns the shot's own speed, or the shooter's speed plus BULLET_MIN_SPEED if that is higher. In the weapon's record,
// `ignoreUnitSpeed` replaces the shooter's speed in this sum by the shot's own, and `ignoreMinSpeed` leaves out BULLET_MIN_SPEED.
float Weapon::ShotSpeed(const ProjectileWeaponData& shot) {
    const float scale = shootingEntity->altitude ? float(shootingEntity->altitude->scaleFactor) : 1;
    const float margin = BULLET_MIN_SPEED * scale;
    if (shootingEntity->motionHandler) {
        shootingEntitySpeed = shot.ignoreUnitSpeed ? projectileSpeed : shootingEntity->motionHandler->GetSpeed();
        if (shot.ignoreMinSpeed) shootingEntitySpeed -= margin;
    }
    return std::max(margin + shootingEntitySpeed, scale * projectileSpeed * internalShootingHandler->bulletSpeedModifier);
}

// ---- where bullets start

Vec3 Weapon::CalculateOffset(const WeaponData::ProjectileSpawnInfo& spawnInfo, bool globalPosition) const {
    const Vec3 scale = glm::abs(object->Scale());
    const Vec2 turned = Vec2(object->Rotation() * Vec3(Vec2(spawnInfo.pos) * Vec2(scale), 0));
    const Vec3 offset(turned, spawnInfo.pos.z * scale.z);
    if (!globalPosition) return offset;
    const Ref<SceneObject>& from = spawnInfo.parentTransform ? spawnInfo.parentTransform : visualWeaponTransform;
    return offset + from->Position();
}

Vec3 Weapon::CalculateDefaultOffset(int spawnInfoNr) const {
    return CalculateOffset(projectileSpawnInfos.at(std::size_t(spawnInfoNr)), false);
}

float Weapon::GetHalfProjectileHeight(const SceneObject& projectile) {
    float height = 0;
    for (const engine::SpriteRenderer* sprite : projectile.GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive))
        height = std::max(height, sprite->GetBounds().Size().y);
    return height / 2;
}

} // namespace Vask
