/*
 * Keeps the invisible, fighting half of a ground unit in step with the map and the battle. The
 * spawner calls Initialize once for each life, which reads the database record and then sets up
 * health, guns, colliders and debuffs. From then on LateTick puts the unit where its container is
 * seen on the battle area, and enters it in the list of battle participants or strikes it off.
 * Shots reach CollisionDetected, which hands on their debuffs, while the health handler's damage
 * event lets a critical hit destroy a frozen unit.
 */
#include "units/ground/GroundUnit.h"

#include "database/Database.h"
#include "database/units/GroundUnitData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "save/statistics/StatisticsData.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/ground/GroundUnitSpawner.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/shots/Projectile.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(GroundUnit, VaskModularUnit, specificID)

// ---- set-up

bool GroundUnit::Initialize(const GroundUnitSpawnerConfiguration& spawnerConfig, SceneObject* visualObject, GroundUnitSpawner* spawner) {
    // `unitData` must be set, but gives only the id here. If the database does not know that id,
    // the spawner throws the new unit away.
    const std::string& id = spawnerConfig.unitData->DBItemID;
    spawnerReference = spawner;
    Initialize();
    data = Database::FindItem<GroundUnitData>(id);
    if (!data) {
        engine::LogError("GroundUnit not found: ", id);
        return false;
    }
    unitType = data->unitType;
    hashID = StatisticsHash(id);
    specificID = spawnerConfig.specificID;
    faction = spawnerConfig.faction;
    altitude = Altitude();
    visualGroundUnit = visualObject;
    forcedRespawn = spawnerConfig.forcedRespawn;
    stayVisibleInLastState = spawnerConfig.stayVisible;
    // Rounds down: 25 base points with a modifier of 1.5 give 37.
    scorePoints = int(std::floor(spawnerConfig.modifiers.scorePointsModifier * float(data->baseScorePoints)));
    comboPoints = data->comboValue;

    healthHandler->Initialize(this, engine::Truncate(spawnerConfig.modifiers.healthModifier * float(data->baseHealth)), {}, {}, true);
    healthHandler->healthStatesUsed = data->hasHealthStates;
    healthHandler->healthStateOnlySmoke = data->onlySmoking;
    Arm(spawnerConfig);
    if (data->colliderData) colliderHandler->Initialize(*data->colliderData, this, true, false);
    debuffHandler->Initialize(data->effectData, this, data->immunities ? &*data->immunities : nullptr, false, true);
    SetGotActivated(true);
    return true;
}

void GroundUnit::Arm(const GroundUnitSpawnerConfiguration& spawnerConfig) {
    const SpawnUnitData::Modifiers& modifiers = spawnerConfig.modifiers;
    // First, because the weapons read their reload time from the shooting handler.
    shootingHandler->Initialize(modifiers.damageModifier, modifiers.startShootDelayModifier, modifiers.reloadModifier, 0, 0, 2, true);
    shootingHandler->alwaysAllowShooting = shootingHandler->allowShootingInCamera = spawnerConfig.configAlwaysShoot;
    shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
    // The last argument is true for PERMANENT and VISIBLE units. It relies on `spawnerReference`,
    // and on the spawner having set its `unitType` before it makes the unit.
    weaponHandler->Initialize(data->weaponSlots, this, false, {}, GetGroundUnitSpawnType() != GroundUnitType::NORMAL);
}

GroundUnitType GroundUnit::GetGroundUnitSpawnType() const { return spawnerReference ? spawnerReference->unitType : GroundUnitType::NORMAL; }

void GroundUnit::MarkAsDestructionMissionObject() {
    // LateTick reads this flag and keeps the unit out of the battle from now on. LeaveBattle
    // strikes it off at once.
    isUsedForDestructionMission = true;
    colliderHandler->DisableAllColliders(false);
    LeaveBattle();
}

// x is a factor, but y replaces the old value: with a start health of 200, x = 1.5 gives 300,
// while y = 1.5 makes the damage modifier 1.5 whatever it was. `spawnerReference` must be set.
void GroundUnit::ModifyModifiers(Vec3 newModifiers) {
    // The spawner's modifiers for damage and delay change, too, so that these also hold for the unit's next lives. The new health
    // holds only for this life.
    SpawnUnitData::Modifiers& modifiers = spawnerReference->spawnerConfiguration.modifiers;
    if (newModifiers.x != 0) {
        const float health = newModifiers.x * healthHandler->GetRealStartHp();
        healthHandler->SetSpawnHP(health, health);
    }
    if (newModifiers.y != 0) modifiers.damageModifier = shootingHandler->damageModifier = newModifiers.y;
    if (newModifiers.z != 0) {
        modifiers.startShootDelayModifier = newModifiers.z;
        shootingHandler->ModifyStartingTime(newModifiers.z, true);
    }
}

// ---- place in the battle

ALTITUDE* GroundUnit::Altitude() const {
    Ref camera = CameraSystem::Instance();
    return camera ? camera->currentAltitude : nullptr;
}

void GroundUnit::LateTick() {
    if (!data || !CameraSystem::Instance()) return;
    altitude = Altitude();
    // Starts from the container's place on the map, because the unit's own place was already
    // converted by the last call. The check below needs the new place.
    object->SetPosition(LevelBackgroundLooper::PlaceInBattle(object->Parent()->Position()));
    enteredBattleArea = EnteredBattleAreaCheck(false);
    sfxOneShot = enteredBattleArea && !healthHandler->IsDead();
    // Joins only in the frame in which the unit enters, so clearing `hadEnteredBattleArea` makes a
    // unit that is already inside join again. A dead unit leaves even while it is inside.
    if (!sfxOneShot || isUsedForDestructionMission) LeaveBattle();
    else if (!hadEnteredBattleArea) JoinBattle();
    hadEnteredBattleArea = enteredBattleArea;
}

void GroundUnit::JoinBattle() {
    isParticipant = true;
    GameController::Instance()->activeBattleParticipants->Register(this, false);
}

void GroundUnit::LeaveBattle() {
    // LateTick calls this in every frame outside the battle area, so only the first call after
    // JoinBattle may reach the list.
    if (!std::exchange(isParticipant, false)) return;
    if (Ref game = GameController::Instance(); game && game->activeBattleParticipants) game->activeBattleParticipants->DeRegister(this);
}

// Leaves the battle, so that nobody aims at the hidden unit.
void GroundUnit::OnDeactivated() {
    VaskModularUnit::OnDeactivated();
    LeaveBattle();
    hadEnteredBattleArea = false;
}

Vec3 GroundUnit::RotationTowardsTarget(Vec3 point, Vec3 target) {
    const Vec2 way = Vec2(target - point);
    const float lengths = glm::length(way) * glm::length(target);
    // Rounding can push the quotient just past 1, where acos has no result, hence the clamp. From
    // (1, 1, 0) to (2, 0, 0) the quotient is 2 / (1.41 * 2) = 0.71, the angle is 45, and z becomes
    // -45 + 270 = 225. If a length is 0, the angle is 0 and z is 270.
    const float angle = lengths > 0 ? glm::degrees(std::acos(std::clamp(glm::dot(way, Vec2(target)) / lengths, -1.0f, 1.0f))) : 0;
    return {0, 0, engine::RoundHalfEven(target.x > point.x ? -angle : angle) + 270};
}

// ---- hits

// Applies only the shot's debuff, because the shot deals its damage itself.
void GroundUnit::CollisionDetected(Collider&, Collider& otherCollider) {
    if (otherCollider.colliderType != ColliderType::PROJECTILE) return;
    const auto shot = otherCollider.colliderHandler->colliderObject->rootUnit.As<Projectile>();
    if (!shot || !shot->weaponData) return;
    const Vec2 direction = Vec2(object->Position() - shot->object->Position());
    debuffHandler->ApplyDebuff(shot->weaponData->debuffData, direction, shot->shooter.As<VaskModularUnit>().Get(), Vec3(0), false);
}

void GroundUnit::OnDeath(int) {
    if (Ref game = GameController::Instance()) game->EnemyGroundUnitDeath(this);
    healthHandler->RemoveAllHealthEffects();
    engine::Destroy(object);
}

// ---- debuffs

void GroundUnit::SetDamageMod(float value) {
    // A value that is not below the present modifier changes nothing: 0.5 turns 1 into 0.5, and a
    // second 0.5 is then ignored.
    if (value > 0 && value < shootingHandler->damageModifier) shootingHandler->damageModifier *= value;
}

void GroundUnit::ResetDamageMod(float value) {
    if (value > 0) shootingHandler->damageModifier /= value;
}

void GroundUnit::SetDamageAmplifier(float newAmplifier) { healthHandler->damageAmplifier = newAmplifier; }

void GroundUnit::ApplyFreeze() {
    if (!healthHandler->isImmortal() && healthHandler->hp > 0) ApplyInstaDeathOnCrit();
}

void GroundUnit::ApplyInstaDeathOnCrit() { healthHandler->OnPossibleDamage.Add(this, &GroundUnit::InstantDeathOnBeingCrited); }

void GroundUnit::RemoveInstaDeathOnCrit() {
    if (healthHandler) healthHandler->OnPossibleDamage.Remove(this, &GroundUnit::InstantDeathOnBeingCrited);
}

void GroundUnit::InstantDeathOnBeingCrited(DamageInfo* dmgInfo) {
    HealthHandler& health = *healthHandler;
    // Judged at the time of the hit, so a shield or immortality gained after the freeze still
    // saves the unit. A hit that is not critical takes its ordinary course.
    if (!dmgInfo || !dmgInfo->m_IsCritical || health.isImmortal() || health.keepHealthAtOne || health.damageShieldIsActive) return;
    // KillIt gets the same `dmgInfo`, so the damage has to be replaced beforehand.
    dmgInfo->m_Damage = DamageInfo::Shattering;
    health.KillIt(dmgInfo, false);
}

} // namespace Vask
