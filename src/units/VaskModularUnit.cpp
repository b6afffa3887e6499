/*
 * Gives a unit its modules according to the capabilities its class derives from, and uses them to
 * tell whom it aims at and what it may do. Initialize has to come first, because Hold, EndHolds
 * and IsFreeTo reach their counters through HoldersOf, which looks into the modules. A freedom
 * without a counter there cannot be held, and IsFreeTo denies it.
 */
#include "units/VaskModularUnit.h"

#include "core/time/VaskTime.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(VaskModularUnit, UpdateBaseMono, battleAreaCheckTransform)
FIELDS(VaskModularUnitModule, UpdateBaseMono)

IVaskModularUnitInterface::IVaskModularUnitInterface() : timeRef(&VaskTime::gameplayAndFX) {}

float IHasHealthHandler::GetCurrentHealth() const { return healthHandler->GetCurrentHealth(); }

void VaskModularUnit::Initialize() {
    if (createdModules) return;
    // The casts ask the complete object, so deriving from a capability is enough to get its
    // module. For the same reason this must not run in a base constructor, where the derived class
    // does not exist yet.
    if (dynamic_cast<IHasHealthHandler*>(this)) healthHandler = object->GetOrAdd<HealthHandler>();
    if (dynamic_cast<IHasMotion*>(this)) motionHandler = object->GetOrAdd<MotionHandler>();
    if (dynamic_cast<IHasWeaponHandler*>(this)) {
        shootingHandler = object->GetOrAdd<ShootingHandler>();
        shootingHandler->rootUnit = this;
        weaponHandler = object->GetOrAdd<WeaponHandler>();
    }
    if (dynamic_cast<IHasDebuffHandler*>(this)) debuffHandler = object->GetOrAdd<DebuffHandler>();
    if (dynamic_cast<IHasColliderHandler*>(this)) colliderHandler = object->GetOrAdd<ColliderHandler>();
    rootUnit = this;
    if (!battleAreaCheckTransform) battleAreaCheckTransform = object;
    createdModules = true;
}

// With `oneTimeSwitch`, a unit marked as having entered still counts after it leaves the picture,
// but not before the level has started. The mark is only read here; setting it is left to others.
bool VaskModularUnit::EnteredBattleAreaCheck(bool oneTimeSwitch) {
    Ref game = GameController::Instance();
    if (!game || !game->levelExecutionManager || !game->levelExecutionManager->hasStarted) return false;
    if (enteredBattleArea && oneTimeSwitch) return true;
    if (!gotActivated()) return false;
    Ref camera = CameraSystem::Instance();
    Ref area = BattleArea::Instance();
    const Vec3 position = (battleAreaCheckTransform ? battleAreaCheckTransform.Get() : object)->Position();
    return camera && area && camera->IsInsideGameCamera(position) && area->IsInsideBattleAreaExtended(position);
}

// The players' side gets `myTarget`, or else a random enemy that can differ from call to call.
// Others keep their formation target until it has no target left, and then draw and remember a new
// one. The result can be null.
Ref<IHasHealthHandler> VaskModularUnit::GeneralTarget() {
    if (faction == FACTION::PLAYER) {
        if (myTarget) return myTarget;
        Ref game = GameController::Instance();
        return game && game->activeBattleParticipants ? game->activeBattleParticipants->GetRandomEnemyOnScreen() : nullptr;
    }
    if (formationTarget && formationTarget->target) return formationTarget->target;
    if (Ref wingmen = WingmanManager::Instance()) formationTarget = wingmen->GetRandomTarget(nullptr);
    return formationTarget ? formationTarget->target : nullptr;
}

// ---- freedoms: what the unit may do, and what may happen to it

engine::BlockCount* VaskModularUnit::HoldersOf(Freedom freedom) const {
    switch (freedom) {
        case Freedom::STEER: return motionHandler ? &motionHandler->steeringBlocked : nullptr;
        case Freedom::MOVE: return motionHandler ? &motionHandler->baseMotionBlocked : nullptr;
        case Freedom::FIRE: return shootingHandler ? &shootingHandler->blockedExternalCounter : nullptr;
        case Freedom::BE_TOUCHED: return colliderHandler ? &colliderHandler->untouchable : nullptr;
        case Freedom::BE_HURT: return healthHandler ? &healthHandler->immortality : nullptr;
        default: return nullptr;
    }
}

engine::Block VaskModularUnit::Hold(Freedom freedom) {
    engine::BlockCount* holders = HoldersOf(freedom);
    // Counting the hold is not enough here: the colliders are taken out, and below the fire state
    // is cleared, at the moment the hold begins.
    if (freedom == Freedom::BE_TOUCHED && colliderHandler) colliderHandler->DeregisterColliders(true);
    if (freedom == Freedom::FIRE && shootingHandler) shootingHandler->fireState = false;
    // Without a counter the caller gets an empty block, which holds nothing.
    return holders ? engine::Block(*holders) : engine::Block();
}

void VaskModularUnit::EndHolds() {
    // Visits the freedoms by number, so `freedomCount` must follow the enum whenever a value is
    // added after USE_SKILLS.
    for (int i = 0; i < freedomCount; ++i)
        if (engine::BlockCount* holders = HoldersOf(Freedom(i))) holders->EndBlocks();
}

bool VaskModularUnit::IsFreeTo(Freedom freedom) const {
    const engine::BlockCount* holders = HoldersOf(freedom);
    // From here on the freedom's module is known to exist, because its counter lies in it; the
    // lines below rely on that.
    if (!holders || holders->Blocked()) return false;
    if (freedom == Freedom::FIRE && (shootingHandler->IsShootingBlocked() || !shootingHandler->globalShootingControl())) return false;
    // The shooting handler alone decides about FIRE; the game's rules for the sides are not asked.
    if (freedom == Freedom::FIRE) return true;
    if (freedom == Freedom::BE_TOUCHED && !colliderHandler->MayBeTouched()) return false;
    if (freedom == Freedom::BE_HURT && healthHandler->isImmortal()) return false;
    Ref game = GameController::Instance();
    // Without a game nothing more forbids it. Otherwise the unit's side must be allowed too: for a
    // PLAYER unit and BE_HURT, the game is asked about SQUAD and BE_HURT.
    return !game || game->Allows(faction == FACTION::PLAYER ? Side::SQUAD : Side::REST, freedom);
}

} // namespace Vask
