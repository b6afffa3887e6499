/*
 * Steers homing missiles from launch to the end of their flight. A launch chooses a target and
 * restarts the steering clock. In flight, FocusOnTarget first turns the nose towards the target,
 * and Flying then takes the direction of movement from the nose. The target is held in enemyTarget
 * for the players' side and in playerTarget for the others; choosing one clears the other. The
 * subclasses change single stages of this path, such as the take-off or the release of further
 * shots, and leave the rest to the base class.
 */
#include "weapons/missiles/MissileMovement.h"

#include "core/VaskUtil.h"
#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "flow/game/GameController.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(MissileMovement, Projectile, rotationSpeed, timeTillLiftOff, spawnInMaxSize, affectsTargetOnly)
FIELDS(GroundUnitMissile, MissileMovement)
FIELDS(ClusterRocket, MissileMovement)
FIELDS(ClusterRocketSpawn, MissileMovement)
FIELDS(FlexibleRocket, MissileMovement, accelerationDuringFlight, emissionDistance, initialScale, initialTilt, isTargeting)

// ---- launch

void MissileMovement::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    SelectTarget();
    targetingTimer = 0;
    // Without a weapon record the duration is 0, so the first FocusOnTarget with time elapsed
    // already ends the steering, and the missile flies straight.
    targetingDuration = weaponData ? weaponData->specialDuration : 0;
    if (spawnInMaxSize) crossedEmissionDistance = adjustedFinalEmissionDistance;

    // A missile that another one has released does not move along with the weapon, which is far away by then.
    const bool hasRecord = IsPooled() && weaponData && weaponData->projectileWeaponData && weaponData->projectileWeaponData->projectileData;
    isDraging = weapon && hasRecord && weaponData->projectileWeaponData->projectileData->rocketDelayAndShake;
    // The starting point for DragTheRocket. With a position left from an earlier launch, the first
    // step would make the missile jump by the whole distance between the two.
    if (weapon) previousWeaponPosition = weapon->object->Position();
}

void MissileMovement::Emission() {
    Projectile::Emission();
    if (isDraging) DragTheRocket();
}

void MissileMovement::DragTheRocket() {
    stateTimer += deltaTime;
    isDraging = weapon && weapon->object->IsActive();
    if (!isDraging) return;
    const Vec3 carrier = weapon->object->Position();
    // Adds only what the weapon has moved since the last call, and stores its position for the
    // next one. The height stays as it is, because the difference is cut to two dimensions.
    transformPosition += Vec3(Vec2(carrier - std::exchange(previousWeaponPosition, carrier)), 0);
    // Tested after the move, so the step that passes the limit still counts. With a limit of 0.4 s
    // and steps of 0.25 s, the missile is dragged at 0.25 s and at 0.5 s, and then lets go.
    isDraging = stateTimer < timeTillLiftOff;
}

// ---- the target

void MissileMovement::SelectTarget() {
    // Cleared first, so that the unit of an earlier target does not restrict the hits when no new
    // target is found.
    targetCollider = nullptr;
    const bool hasLevel = gameController && gameController->currentLevelData;
    // Besides the players' own faction, the faction of the level's campaign side also hunts
    // enemies. This test needs a current level.
    if (faction == FACTION::PLAYER || (hasLevel && faction == GameConstants::GetCampaignFaction(gameController->currentLevelData->campaignSide))) {
        playerTarget = nullptr;
        SelectEnemy();
    } else {
        Ref wingmen = WingmanManager::Instance();
        SetPlayerTarget(wingmen ? wingmen->GetRandomPlayerTarget(nullptr) : nullptr);
    }
    const Ref<IHasHealthHandler> chosen = playerTarget ? playerTarget->target : enemyTarget;
    if (affectsTargetOnly && chosen) targetCollider = chosen->rootUnit;
}

// Whether the enemy is alive and can be hurt.
static bool IsPrey(const IHasHealthHandler& enemy) { return enemy.GetCurrentHealth() > 0 && !enemy.healthHandler->isImmortal(); }

void MissileMovement::SelectEnemy() {
    if (!gameController || !gameController->activeBattleParticipants || !battleArea) return;
    const ActiveBattleParticipants& participants = *gameController->activeBattleParticipants;
    // Missiles of the players look for enemies by altitude. Those of the campaign faction choose
    // among the enemies on the screen.
    auto enemies = faction == FACTION::PLAYER ? participants.GetEnemiesForFactionOnAltitude(faction, altitude, false)
                                              : participants.GetAllPlayerEnemiesOnScreen(true, true);
    // Filters before the draw, so that the random choice cannot fall on a unit that is dead,
    // immortal or outside the battle area.
    std::erase_if(enemies, [this](const auto& enemy) { return !IsPrey(*enemy) || !battleArea->IsInsideBattleArea(enemy->transform()->Position()); });
    if (!enemies.empty()) enemyTarget = VaskUtil::ChooseRandomly(enemies);
}

void MissileMovement::SetPlayerTarget(FormationTarget* newTarget) {
    enemyTarget = nullptr;
    playerTarget = newTarget;
}

SceneObject* MissileMovement::GetTargetTransform() const {
    // Null for an enemy that has died or become immortal makes FocusOnTarget choose again.
    if (enemyTarget) return IsPrey(*enemyTarget) ? enemyTarget->transform() : nullptr;
    return playerTarget && playerTarget->target ? playerTarget->target->transform() : nullptr;
}

// ---- flight

void MissileMovement::Flying() {
    // The turn comes before Up() is read, so that it already counts for this frame's movement.
    FocusOnTarget();
    movementDirection = Vec3(Vec2(object->Up()), 0);
    Projectile::Flying();
}

void MissileMovement::FocusOnTarget() {
    targetingTimer += deltaTime;
    if (targetingTimer > targetingDuration) return;
    // A frame that has to choose a new target does not turn the missile; turning resumes in the
    // next call. At 120 degrees a second, a frame of 0.02 s turns it by 2.4 degrees at most.
    if (const SceneObject* target = GetTargetTransform(); target && target->IsActive())
        TurnTowards(*object, target->Position(), rotationSpeed * deltaTime);
    else
        SelectTarget();
    if (!gameController) return;
    const bool mayShoot = faction == FACTION::PLAYER ? gameController->IsShootingForWingmanAllowed() : gameController->IsShootingForRestAllowed();
    // Uses up the steering time at once. With a duration of 3 s and the timer at 1 s, the timer
    // goes to 4 s, and the missile flies straight on until its next launch, even if shooting is
    // allowed again.
    if (!mayShoot) targetingTimer += targetingDuration;
}

void MissileMovement::TurnTowards(SceneObject& missile, Vec3 point, float maxDegrees) {
    const Vec3 angles = missile.Angles();
    // The heading is measured from straight up, the direction of the nose at angle 0. The other
    // two angles go back to 0, which levels out a tilt. Each angle has the full maxDegrees for
    // itself.
    const float heading = engine::SignedAngle({0, 1}, Vec2(point - missile.Position()));
    missile.SetAngles({engine::MoveTowardsAngle(angles.x, 0, maxDegrees), engine::MoveTowardsAngle(angles.y, 0, maxDegrees),
                       engine::MoveTowardsAngle(angles.z, heading, maxDegrees)});
}

void MissileMovement::Impact() {
    Projectile::Impact();
    DisableColliders();
}

bool MissileMovement::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    // Comparing root units lets the missile hit each part that shares the target's root, not just
    // one module.
    return Projectile::InValidCollision(ownCollider, otherCollider) ||
           (affectsTargetOnly && targetCollider && UnitOf(otherCollider)->rootUnit != targetCollider);
}

// ---- kinds of missiles

void GroundUnitMissile::Initialize(const ProjectileLaunch& launch) {
    MissileMovement::Initialize(launch);
    PlaceAtWeapon();
}

void ClusterRocket::ActivateSpawns(const Spawns& spawnedProjectiles) {
    // Compares addresses, not contents, so callers have to pass the member impactSpawn itself. A
    // rocket with a timeToLive of 2 s that hits something after 1.5 s releases nothing from that
    // list; other lists are passed on regardless.
    if (&spawnedProjectiles != &impactSpawn || ttlTimer >= timeToLive) Projectile::ActivateSpawns(spawnedProjectiles);
}

void FlexibleRocket::Initialize(const ProjectileLaunch& launch) {
    MissileMovement::Initialize(launch);
    // With an emissionDistance of 2 and an altitude scale of 0.5, the take-off is 1 unit long.
    adjustedFinalEmissionDistance = emissionDistance * AltitudeScale();
    initialEmissionScale = initialScale * AltitudeScale();
    initialTiltFinal = object->Angles();
    initialTiltStart = initialTiltFinal + object->Rotation() * initialTilt;
}

void FlexibleRocket::Emission() {
    // While the weapon drags the rocket, the crossed distance stands still, so growing and tilting
    // back begin only after lift-off.
    if (isDraging) return DragTheRocket();
    if (crossedEmissionDistance > adjustedFinalEmissionDistance) {
        state = ProjectileState::FLYING;
        return;
    }
    crossedEmissionDistance += deltaDistance;
    // The share of the take-off that is done. With a distance of 1 unit and steps of 0.25, the
    // first step gives 0.25, a quarter of the way from the starting scale and tilt to the final
    // ones.
    const float progress = crossedEmissionDistance / adjustedFinalEmissionDistance;
    object->SetLocalScale(engine::Lerp(initialEmissionScale, finalEmissionScale, progress));
    object->SetAngles(engine::Lerp(initialTiltStart, initialTiltFinal, progress));
}

void FlexibleRocket::Flying() {
    // A negative acceleration counts as 0, so the rocket does not slow down here.
    if (state == ProjectileState::FLYING) flyingSpeed += std::max(0.0f, accelerationDuringFlight) * deltaTime;
    MissileMovement::Flying();
}

void FlexibleRocket::FocusOnTarget() {
    // The steering clock runs only in the base method, so the take-off costs no steering time.
    // With isTargeting off the clock stays at 0, which is why IsSteering tests isTargeting too;
    // otherwise IsLost could not become true.
    if (isTargeting && state == ProjectileState::FLYING) MissileMovement::FocusOnTarget();
}

bool FlexibleRocket::InValidCollision(const Collider& ownCollider, const Collider& otherCollider) {
    return state == ProjectileState::EMISSION || MissileMovement::InValidCollision(ownCollider, otherCollider);
}

} // namespace Vask
