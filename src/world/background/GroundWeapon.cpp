/*
 * Runs a gun that stands on the map but fires in the battle through a separate Shooter. Initialize
 * creates the shooter and works out how long a burst and a reload last. LateTick then moves the
 * shooter to this object's place in the battle, switches the gun on or off at the edge of the
 * extended battle area and, during gameplay, calls RunCycle. The cycle waits, animates, shoots and
 * reloads, then goes on between shooting and reloading. State changes go through Enter, which
 * restarts the timer shared by all the steps.
 */
#include "world/background/GroundWeapon.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "database/Database.h"
#include "engine/animation/Animator.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(GroundWeapon, Component, spritesTransform, battleAreaTransform, weaponAnimator, weaponFaction, weaponID, shootingStartDelay,
       shootingAnimationDuration)

Shooter* GroundWeapon::MakeShooter(const char* name, SceneObject* parent, const engine::Guid<WeaponData>& weapon, FACTION faction) {
    auto* shooter = SceneObject::Make(name, parent)->Add<Shooter>();
    shooter->ownFaction = faction;
    shooter->weaponDataId = weapon;
    if (const WeaponData* record = Database::FindItem(weapon); record && !record->prefabPath.empty())
        shooter->weaponResourcePath = record->prefabPath;
    // Faction and weapon must be set before this call. Shooting is switched off right after it, so
    // that a new shooter stays silent until Enter allows it to fire.
    shooter->Initialize();
    shooter->ToggleShooting(false);
    return shooter;
}

void GroundWeapon::Initialize() {
    // The former shooter is destroyed only after `battleAreaTransform` has moved to the new one.
    // As a child of the old shooter it would be destroyed along with it.
    const Ref<Shooter> former = weaponShooter;
    weaponShooter = MakeShooter("GroundWeaponShooter", BattleArea::Instance()->object, weaponID, weaponFaction);
    weaponShooter->shootingHandler->SetNewActivationDelay(0, false);
    if (battleAreaTransform) VaskUtil::SetParentReset(battleAreaTransform.Get(), weaponShooter->object);
    if (former) engine::Destroy(former->object);
    if (const Weapon* weapon = weaponShooter->weapon.Get()) {
        const WeaponData& record = *weapon->weaponData;
        // A burst of six shots with 0.25 seconds between them lasts 1.5 seconds. Weapons with
        // fewer than two shots get one second.
        shootingDuration = record.shotsBeforeReload < 2 ? 1 : record.delayBetweenShots * float(record.shotsBeforeReload);
        shootingReloadDuration = weapon->weaponReloadTime;
    }
    DespawnWeapon();
}

void GroundWeapon::SpawnWeapon() {
    Enter(State::WAITING);
    if (!spritesTransform) return;
    spritesTransform->SetActive(true);
    spritesTransform->SetLocalScale(1);
}

void GroundWeapon::DespawnWeapon() {
    Enter(State::OFF);
    if (spritesTransform) spritesTransform->SetActive(false);
}

// Stops the shooter, which is no child of this object and would go on firing.
void GroundWeapon::OnDeactivated() { Enter(State::OFF); }

void GroundWeapon::Enter(State state) {
    shootingState = state;
    shootingTimer = 0;
    // The shooter fires in SHOOTING and in no other state. It may not exist yet, as when the
    // object is deactivated before Initialize.
    if (weaponShooter && weaponShooter->shootingHandler) weaponShooter->ToggleShooting(state == State::SHOOTING);
}

void GroundWeapon::LateTick() {
    Ref game = GameController::Instance();
    if (!game || !weaponShooter || !weaponShooter->weapon) return;
    const Vec3 place = LevelBackgroundLooper::PlaceInBattle(object->Position());
    weaponShooter->object->SetPosition(place);
    const bool isPlaying = game->currentGameState() == GameState::GAMEPLAY;
    if (!BattleArea::Instance()->IsInsideBattleAreaExtended(place)) {
        // Outside gameplay the gun keeps its state, even if it is out of the area.
        if (!isPlaying || shootingState == State::OFF) return;
        DespawnWeapon();
        weaponShooter->enteredBattleArea = false;
        return;
    }
    if (shootingState == State::OFF) {
        SpawnWeapon();
        if (weaponAnimator) weaponAnimator->Play();
    }
    // Stops the animation whenever the cycle below stands still, so the two stay in step.
    if (weaponAnimator) weaponAnimator->speed = isPlaying ? 1 : 0;
    if (isPlaying) RunCycle();
}

void GroundWeapon::RunCycle() {
    if (shootingState == State::WAITING && shootingTimer > shootingStartDelay) {
        Enter(State::ANIMATING);
        if (weaponAnimator) weaponAnimator->SetTrigger("ShootingTrigger");
    }
    if (shootingState == State::ANIMATING && shootingTimer > shootingAnimationDuration) {
        StartBurst();
    } else if (shootingState == State::SHOOTING && shootingTimer > shootingDuration) {
        Enter(State::RELOADING);
        weaponShooter->weapon->UseShortenedReloadTime(true);
    } else if (shootingState == State::RELOADING && shootingTimer > shootingReloadDuration + weaponShooter->shootingHandler->reloadExtraTime) {
        // The extra time is read anew each frame, so a change during the reload still counts.
        StartBurst();
    }
    shootingTimer += VaskTime::gameplayAndFX.deltaTime;
}

void GroundWeapon::StartBurst() {
    // Read at the start of each burst, because the camera's altitude may have changed since the
    // last one.
    weaponShooter->altitude = CameraSystem::Instance()->currentAltitude;
    Enter(State::SHOOTING);
}

} // namespace Vask
