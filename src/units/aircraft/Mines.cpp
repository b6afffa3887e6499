/*
 * Gives two mines their own way to die: one leaves a shot behind at death, the other starts a fuse
 * when its sensor touches the player's side, then shoots and kills itself.
 */
#include "units/aircraft/Mines.h"

#include "core/time/VaskTime.h"
#include "engine/animation/Animator.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"

namespace Vask {

FIELDS(PoisonMine, Aircraft)
FIELDS(CrowMine, Aircraft, maxLifeTime, crowMineAnimator)

void PoisonMine::OnAircraftInitialized() { shootingHandler->SetBlockedFromExternal(true); }

void PoisonMine::OnDeath(int forcedDeathType) {
    const auto& slots = weaponHandler->weaponSlots;
    // Fetched and fired before Aircraft::OnDeath, which returns the mine to the pool. Testing
    // alreadyDeadOrGone prevents a second cloud if death is reported twice.
    Weapon* poison = slots.empty() || alreadyDeadOrGone ? nullptr : slots.front()->WeaponAt(0);
    if (poison) poison->ForcedSingleProjectileSpawn(0);
    Aircraft::OnDeath(forcedDeathType);
}

void CrowMine::OnAircraftInitialized() {
    if (colliderHandler->Colliders.size() > 1) colliderHandler->Colliders[1]->colliderType = ColliderType::SENSOR_PLAYER;
}

void CrowMine::OnDeath(int forcedDeathType) {
    // Puts out the fuse, so that the mine does not begin its next life already lit.
    willExplodeSoon = false;
    Aircraft::OnDeath(forcedDeathType);
}

void CrowMine::CollisionDetected(Collider& ownCollider, Collider& otherCollider) {
    if (ownCollider.colliderType != ColliderType::SENSOR_PLAYER) return Aircraft::CollisionDetected(ownCollider, otherCollider);
    // A further contact does not restart a burning fuse.
    if (willExplodeSoon || otherCollider.colliderHandler->colliderObject->faction != FACTION::PLAYER) return;
    willExplodeSoon = true;
    explosionTimer = 0;
}

void CrowMine::UpdateMe() {
    if (Ref game = GameController::Instance(); game && game->currentGameState() == GameState::PAUSED) return;
    Aircraft::UpdateMe();
    if (IsDead) return;
    // A fuse lit outside the battle area goes out again, and a new contact is needed.
    willExplodeSoon &= gotActivated() && enteredBattleArea;
    if (crowMineAnimator) crowMineAnimator->speed = willExplodeSoon ? 3 : 1;
    // The timer runs only while the fuse burns and must exceed the limit: with a limit of 2 and
    // steps of 0.5, the fifth step fires.
    if (!willExplodeSoon || (explosionTimer += timeRef->deltaTime) <= maxLifeTime) return;
    weaponHandler->ShootAllWeapons(false);
    healthHandler->KillIt(nullptr, true);
}

} // namespace Vask
