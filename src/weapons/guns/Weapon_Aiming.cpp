/*
 * Chooses the direction of a weapon's aim and the target it follows. SetupAiming derives the start
 * angle and limits from the slot and the weapon's data and selects an aiming function, which moves
 * `angle` on by one frame per call. Spinning and sweeping compute the angle from time alone.
 * Tracking refreshes the target, works out a clockwise step and lets ApplyTurn subtract it within
 * the limits. Angles grow counter-clockwise, and `initialAngle`, `minAngle` and `maxAngle` belong
 * together.
 */
#include "weapons/guns/Weapon.h"

#include "core/VaskMath.h"
#include "engine/base/Log.h"
#include "flow/game/GameController.h"
#include "missions/MissionManager.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

#include <cmath>

/// How a weapon aims. `angle` is the direction of its aim, relative to the object on which it is mounted. Some weapons visibly
/// turn to this angle; with others only the shots do.
namespace Vask {

static bool IsPingPong(WeaponRotationType type) {
    return type == WeaponRotationType::PingPong || type == WeaponRotationType::PingPongGlobal;
}

/// Returns the position of a sweep, from -1 to 1. There and back takes `period` degrees of `phase`; with period 0 it rests at 0.
static float Sweep(float phase, float period) {
    // With a period of 40, the phases 0, 10, 20 and 30 give 0, 1, 0 and -1. The check also
    // prevents a division by zero.
    return period > 0 ? std::sin(phase * 2 * engine::Pi / period) : 0;
}

static float Direction(bool clockwise) { return clockwise ? -1.0f : 1.0f; }

// ---- set-up

Weapon::AimingFunction Weapon::AimingFunctionOf(WeaponRotationType type) {
    // The global variants share a function with the plain ones; ContinuousRotation tells them
    // apart by `useGlobalAngle`. Null is the proper result for Fixed, so SetupAiming looks at the
    // type again before it logs an error.
    switch (type) {
        case WeaponRotationType::Fixed: return nullptr;
        case WeaponRotationType::Tracking: return &Weapon::Tracking;
        case WeaponRotationType::PingPong:
        case WeaponRotationType::PingPongGlobal: return &Weapon::PingPong;
        case WeaponRotationType::Continuous:
        case WeaponRotationType::ContinuousGlobal: return &Weapon::ContinuousRotation;
        case WeaponRotationType::TrackingGroundUnit: return &Weapon::TrackingGroundUnit;
        case WeaponRotationType::TrackingGroundAndPingPong: return &Weapon::TrackingGroundAndPingPong;
    }
    return nullptr;
}

void Weapon::SetupAiming(const WeaponSlotData& slot) {
    const WeaponData& data = *weaponData;
    const WeaponRotationType type = data.turretType;
    const float cone = data.maxAngle;
    angleExtent = cone * 0.5f;
    wpnSlotInitialAngle = initialAngle = slot.initialAngle;
    // A sweeping weapon is left out, because StartAiming uses its random value as a phase of the
    // sweep and the centre must stay put. Example for the others: a slot at 350 with a cone of 60
    // and a random 20 gives 370, which becomes 10, with limits of -20 and 40.
    if (data.randomStartAngle && !IsPingPong(type)) initialAngle += RandomStartAngle();
    initialAngle = std::fmod(initialAngle, 360.0f);
    minAngle = initialAngle - cone / 2;
    maxAngle = initialAngle + cone / 2;
    maxPingPongAngle = cone / 2;
    // Half of the allowed difference lies on each side of the target.
    angleDiff = data.maxTargetAngleDiff / 2;
    useGlobalAngle = type == WeaponRotationType::ContinuousGlobal || type == WeaponRotationType::PingPongGlobal;

    aimingFunction = previousAimingFunction = AimingFunctionOf(type);
    if (!aimingFunction && type != WeaponRotationType::Fixed)
        engine::LogError("Behaviour for this type of turret rotation was not set: ", object->name.Text(), ", ", int(type));
    // Replaces the half cone from above. This type sweeps around its target during a burst, so its
    // width follows from the allowed difference: 40 degrees give 10 to each side.
    if (type == WeaponRotationType::TrackingGroundAndPingPong) angleExtent = data.maxTargetAngleDiff / 4;
    StartAiming();
}

void Weapon::StartAiming() {
    angle = initialPingPongAngle = initialAngle;
    ShowAngle(angle);
    // Must be set before StartPingPong, which reads the direction.
    weaponTurningClockwise = currentlyTurningClockwise = weaponData->turnClockwise;
    if (IsPingPong(weaponData->turretType)) StartPingPong(weaponData->randomStartAngle ? RandomStartAngle() : 0);
}

float Weapon::RandomStartAngle() const {
    const float extent = weaponData->maxAngle / 2;
    // Once SyncWeapons has handed out a shared angle, later starts use it again, so the weapons
    // stay alike.
    return useSyncRandomAngle ? syncRandomAngle : engine::Random::Play().Float(-extent, extent);
}

void Weapon::StartPingPong(float phase) {
    // `phase` is a place in the sweep, not a direction. With a cone of 60, a phase of 15 is a
    // quarter of the period, so a weapon that turns counter-clockwise starts 30 degrees from its
    // initial angle.
    pingPongInternalAngle = std::fmod(phase, 360.0f);
    angle = initialAngle + angleExtent * Direction(weaponTurningClockwise) * Sweep(pingPongInternalAngle, weaponData->maxAngle);
    ShowAngle(angle);
}

// Spreads the guns of a unit that point ahead: those on the left to the left, those on the right to the right.
void Weapon::SetShootingAngleAttribute() {
    const float modifier = internalShootingHandler->shootingAngleModifier;
    if (modifier == 0) return;
    const float side = object->Position().x - shootingEntity->transform()->Position().x;
    if (side != 0) {
        initialAngle += VaskMath::Sign(initialAngle) * (side < 0 ? 8 : -8) * modifier;
        angle = initialPingPongAngle = initialAngle;
    }
    minAngle = std::min(minAngle, 4 * modifier);
    maxAngle = std::max(maxAngle, 4 * modifier);
    maxPingPongAngle = (maxAngle - minAngle) / 2;
    ShowAngle(angle);
}

// ---- called by other code

void Weapon::ToggleWeaponMovement(bool enabled) {
    // Disabling does not freeze the weapon: it turns back to its initial angle at its normal
    // speed. The former function is kept, and enabling puts it back; for a fixed weapon that is
    // null.
    if (enabled) {
        aimingFunction = previousAimingFunction;
    } else {
        previousAimingFunction = aimingFunction;
        aimingFunction = &Weapon::ResetToInitial;
    }
}

void Weapon::ResetToInitial() {
    angle = engine::MoveTowardsAngle(angle, initialAngle, weaponData->rotationSpeed * UnitDeltaTime());
    ShowAngle(angle);
}

void Weapon::ResetWeaponRotation() {
    angle = initialAngle;
    ShowAngle(angle);
}

// Without `instant`, `angle` stays as it is and the aiming function has to bring the weapon round.
// Without `adjustMinMaxAngles`, tracking is still held within the old limits.
void Weapon::ChangeInitialAngle(float newAngle, bool instant, bool adjustMinMaxAngles) {
    initialAngle = initialPingPongAngle = newAngle;
    pingPongInternalAngle = 0;
    if (adjustMinMaxAngles) {
        minAngle = newAngle - weaponData->maxAngle / 2;
        maxAngle = newAngle + weaponData->maxAngle / 2;
    }
    if (!instant) return;
    angle = newAngle;
    // Turns the object directly. ShowAngle would do nothing for a weapon whose data has
    // `turnWeapon` off.
    TurningTransform->SetLocalAngles({0, 0, newAngle});
}

void Weapon::ForceInitialAngle(float newAngle) {
    ChangeInitialAngle(newAngle, true, true);
    currentlyTurningClockwise = false;
}

void Weapon::ChangeTarget(FormationTarget* newTarget) {
    formationTarget = newTarget;
    // RefreshTarget asks the unit's formation target about decoys, so the unit has to know the new
    // one as well.
    if (shootingEntity->rootUnit) shootingEntity->rootUnit->formationTarget = newTarget;
    currentTarget = newTarget && newTarget->target ? newTarget->target->transform() : nullptr;
}

void Weapon::SyncRandomAngle(float syncAngle) {
    // For a sweep the value is a phase, for other types an offset. The offset is added to the
    // slot's own angle and not to `initialAngle`, so repeated calls don't add up.
    if (IsPingPong(weaponData->turretType)) StartPingPong(syncAngle);
    else initialAngle = wpnSlotInitialAngle + syncAngle;
}

// ---- spinning and sweeping

bool Weapon::MayTurn() const { return weaponData && !(weaponData->restrictedTracking && !internalShootingHandler->isActive); }

// Subtracting this turns a direction in the world into one relative to the mount: 90 on a mount at
// 30 is shown as 60.
float Weapon::MountAngle() const {
    const SceneObject* mount = TurningTransform->Parent();
    return mount ? mount->Angles().z : 0;
}

void Weapon::ShowAngle(float degrees) {
    if (weaponData->turnWeapon) TurningTransform->SetLocalAngles({0, 0, degrees});
}

void Weapon::ContinuousRotation() {
    // A weapon with restricted tracking stands still while its shooting handler is inactive.
    if (!MayTurn()) return;
    angle += Direction(weaponTurningClockwise) * UnitDeltaTime() * weaponData->rotationSpeed;
    // With a global angle, `angle` is a direction in the world, so the weapon spins evenly there even while its unit turns.
    ShowAngle(useGlobalAngle ? angle - MountAngle() : angle);
}

void Weapon::PingPong() {
    if (!MayTurn()) return;
    // The speed counts in degrees of phase. With a `maxPingPongAngle` of 30 the period is 60, so
    // at a speed of 60 there and back takes one second.
    const float step = UnitDeltaTime() * weaponData->rotationSpeed;
    pingPongInternalAngle += Direction(currentlyTurningClockwise) * step;
    const float target = initialAngle + angleExtent * Sweep(pingPongInternalAngle, 2 * maxPingPongAngle);
    // `angle` follows the target by at most one step per frame, while the object shows the target
    // itself.
    FollowSweep(target, step);
    ShowAngle(target);
}

void Weapon::PingPongBurst() {
    if (!MayTurn()) return;
    const float step = UnitDeltaTime() * weaponData->rotationSpeed;
    // Here the phase only grows, and the direction just decides to which side the sweep goes
    // first.
    pingPongInternalAngle += step;
    const float target = initialPingPongAngle +
                         angleExtent * Direction(currentlyTurningClockwise) * Sweep(pingPongInternalAngle, 2 * maxPingPongAngle);
    FollowSweep(target, step);
    ShowAngle(target);
}

void Weapon::FollowSweep(float target, float step) {
    angle = engine::MoveTowardsAngle(angle, target, step);
    if (angle >= maxPingPongAngle) currentlyTurningClockwise = true;
    else if (angle <= minAngle) currentlyTurningClockwise = false;
}

// ---- tracking

void Weapon::Tracking() { Track(false); }
void Weapon::TrackingGroundUnit() { Track(true); }

void Weapon::TrackingGroundAndPingPong() {
    // Until a burst starts, each frame stores the aim as the centre and sets the phase to 0. So
    // the burst sweeps out from where the weapon points instead of jumping.
    if (burstStarted) return PingPongBurst();
    initialPingPongAngle = angle;
    pingPongInternalAngle = 0;
    TrackingGroundUnit();
}

void Weapon::Track(bool isGroundUnit) {
    if (!MayTurn()) return;
    // Asks again in each frame until there is a formation target. This comes before RefreshTarget,
    // which reads the choice through the unit.
    if (!formationTarget && targetInfo.useTargeting) ChooseFormationTarget();
    RefreshTarget();

    if (currentTarget && !internalShootingHandler->IsShootingBlocked()) return ApplyTurn(StepTowardsTarget());
    blockForAngle = weaponData->turnWeapon && !weaponData->instantRotation;
    // Subtracting the angle from itself gives 0, which ApplyTurn then brings within the limits:
    // with limits of 10 and 70 the weapon ends at 10.
    if (!isGroundUnit) return ApplyTurn(angle);         // back to the direction of the mount
    // Without a target, or while it is blocked, a ground unit's weapon turns round and round. But while the unit waits for its
    // first shot, the weapon already aims.
    const Ref<VaskModularUnit>& unit = shootingEntity->rootUnit;
    const bool isGettingReady = unit && unit->enteredBattleArea && internalShootingHandler->GetBlockedByActivation();
    ApplyTurn(isGettingReady ? StepTowardsTarget() : UnitDeltaTime() * weaponData->rotationSpeed);
}

void Weapon::ChooseFormationTarget() {
    Ref wingmen = WingmanManager::Instance();
    if (!wingmen) return;
    switch (targetInfo.targetEnum) {
        case TargetInfoEnum::RandomWingman: formationTarget = wingmen->GetRandomNpcWingmanTarget(); break;
        case TargetInfoEnum::RandomWithLeader: formationTarget = wingmen->GetRandomPlayerTarget(nullptr); break;
        case TargetInfoEnum::Targeted: formationTarget = wingmen->GetSpecificWingmanTarget(targetInfo.priorityTarget); break;
        case TargetInfoEnum::MissionObject:
            if (const Ref<MissionManager>& missions = gameController->missionManager) formationTarget = missions->EnemyTarget();
            break;
    }
    if (shootingEntity->rootUnit) shootingEntity->rootUnit->formationTarget = formationTarget;
}

// IsActive is not enough: wrecks, dead players and units that have left the screen stay active for a while.
static bool IsInBattle(const SceneObject& target, const HealthHandler* health) {
    // A target without a health handler counts as alive, and without a battle area its position
    // does not matter.
    const Ref<BattleArea> area = BattleArea::Instance();
    return target.IsActive() && (!health || health->hp > 0) && (!area || area->IsInsideBattleAreaExtended(target.Position()));
}

static bool CanBeHurt(const HealthHandler* health) { return !health || !health->isImmortal(); }

// Keeps a target that is still in battle, unless a decoy draws the aim away, or the target cannot be hurt and another can.
void Weapon::RefreshTarget() {
    const Ref<VaskModularUnit>& unit = shootingEntity->rootUnit;
    if (!unit || !gameController || gameController->currentGameState() != GameState::GAMEPLAY) return;
    const bool isLured = unit->formationTarget && unit->formationTarget->IsLured();
    const auto* health = currentTarget ? currentTarget->Get<HealthHandler>() : nullptr;
    // std::exchange stands first so that it runs on every pass and `wasLured` stays up to date.
    // The target is given up while a decoy works and once more in the first frame after it.
    const bool mayStay = !std::exchange(wasLured, isLured) && !isLured && currentTarget && IsInBattle(*currentTarget, health);
    if (mayStay && CanBeHurt(health)) return;
    const Ref<IHasHealthHandler> other = unit->GeneralTarget();
    // A target that cannot be hurt is kept unless the replacement can be.
    if (mayStay && !(other && CanBeHurt(other->healthHandler.Get()))) return;
    currentTarget = other ? other->transform() : nullptr;
}

float Weapon::StepTowardsTarget() {
    // Track also calls this without a target, and the weapon then aims at the last known position.
    if (currentTarget) lastTargetPosition = currentTarget->Position();
    const Vec2 toTarget = Vec2(lastTargetPosition - TurningTransform->Position());
    // Such a weapon gets its whole turn at once, without a speed limit: if the target lies at 50
    // in the world, the mount at 20 and the aim at 45, the turn is 15 and the aim becomes 30.
    if (!weaponData->turnWeapon)
        return engine::DeltaAngle(engine::SignedAngle(Vec2(0, 1), toTarget) - MountAngle(), angle);
    const float turn = engine::SignedAngle(toTarget, Vec2(TurningTransform->Up()));      // above 0 clockwise
    if (weaponData->instantRotation) return turn;
    // With an `angleDiff` of 10, a turn of 15 blocks and one of 8 does not. With 0 nothing is
    // blocked.
    blockForAngle = angleDiff > 0 && std::abs(turn) > angleDiff;
    // Clockwise the weapon turns at full speed, counter-clockwise it slows down towards the target.
    const float fastest = UnitDeltaTime() * weaponData->rotationSpeed;
    // At 90 degrees a second and a frame of 0.02 seconds, `fastest` is 1.8. A turn of 5 gives 1.8,
    // one of 1 gives 0.02 and one of -30 gives -0.6.
    return turn >= fastest ? fastest : turn * UnitDeltaTime();
}

void Weapon::ApplyTurn(float clockwiseDegrees) {
    angle -= clockwiseDegrees;
    const float cone = weaponData->maxAngle;
    // A cone of 0 or of a full circle means no limits.
    if (cone > 0 && cone < 360) {
        // Brings an angle from the far side of the circle back before the clamp. With a cone of 60
        // around 0, 350 becomes -10 and stays; unchanged, it would be clamped to 30.
        if (angle > cone + initialAngle) angle -= 360;
        angle = VaskMath::Clamp(angle, minAngle, maxAngle);
    }
    ShowAngle(angle);
}

} // namespace Vask
