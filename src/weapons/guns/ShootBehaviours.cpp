/*
 * Answers, for different kinds of units, the question whether the unit wants to fire in this
 * frame. ShootingHandler::UpdateMe asks the behaviour at the front of its queue and stores the
 * answer in `fireState`, which WingmanBaseShootingBehaviour reads from another handler to follow
 * it. TriggerShootingBehaviour changes its own state when asked, so an extra call can use up a
 * shot. A missing object that a behaviour depends on mostly means "do not fire".
 */
#include "weapons/guns/ShootBehaviours.h"

#include "flow/game/GameController.h"
#include "input/PlayerInput.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/DirectionTracker.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// The battle area is looked up only here. If there is none yet, this behaviour never fires.
BarrageShootingBehaviour::BarrageShootingBehaviour() : battleArea(BattleArea::Instance()) {}

std::shared_ptr<IShootBehaviour> BarrageShootingBehaviour::MakeFor(SceneObject&) const {
    return std::make_shared<BarrageShootingBehaviour>();
}

EnemyPresentShootingBehaviour::EnemyPresentShootingBehaviour(IHasWeaponHandler* unit, Vec2 offset)
    : unit(unit), offset(offset) {}

bool EnemyPresentShootingBehaviour::GetFireState() {
    Ref battleArea = BattleArea::Instance();
    Ref game = GameController::Instance();
    if (!battleArea || !unit || !game || !game->activeBattleParticipants) return false;
    // The offset moves the tested point away from the unit's own position. Enemies are looked up
    // only if that point is inside.
    return battleArea->IsInsideBattleArea(unit->transform()->Position() + Vec3(offset, 0)) &&
           !game->activeBattleParticipants->GetEnemiesForFactionOnAltitude(unit->faction, unit->altitude, true).empty();
}

MovementDistanceShootingBehaviour::MovementDistanceShootingBehaviour(SceneObject* shooter, DirectionTracker* tracker,
                                                                     bool restrictShooting)
    : shooter(shooter), tracker(tracker), battleArea(BattleArea::Instance()), hasTracker(tracker),
      restrictShooting(restrictShooting) {}

bool MovementDistanceShootingBehaviour::GetFireState() {
    if (!battleArea || !shooter) return false;
    // `hasTracker` remembers that a tracker was given. If its reference is null later, the unit
    // stops firing instead of being taken for one without a tracker, which skips this test.
    if (hasTracker && !(tracker && tracker->HasMoved(Vec2(shooter->Position()), 0.01f))) return false;
    if (!restrictShooting) return true;
    Ref game = GameController::Instance();
    return game && game->currentGameState() == GameState::GAMEPLAY;
}

PlayerShootingBehaviour::PlayerShootingBehaviour(Wingman* aircraft, std::shared_ptr<PlayerInput> input)
    : inputMehod(std::move(input)), aircraft(aircraft) {}

bool PlayerShootingBehaviour::GetFireState() {
    Ref game = GameController::Instance();
    Ref battleArea = BattleArea::Instance();
    return game && game->IsShootingForWingmanAllowed() && aircraft && !aircraft->alreadyDeadOrGone && battleArea &&
           battleArea->IsInsideBattleArea(aircraft->object->Position()) && inputMehod && inputMehod->TouchFireTrigger;
}

TriggerShootingBehaviour::TriggerShootingBehaviour(SceneObject* shooter, Weapon* weapon) : shooter(shooter), weapon(weapon) {}

bool TriggerShootingBehaviour::GetFireState() {
    bool wasTriggered = trigger;
    // The answer uses the value from before this reset. Without a warning, one trigger gives true
    // once and false on the next call. During the warning it stays set, so the answer can remain
    // true until the shot. A trigger is also used up if the shooter is off the battle area.
    if (!weapon || !weapon->IsPrewarmActive) trigger = false;
    Ref battleArea = BattleArea::Instance();
    return wasTriggered && battleArea && shooter && battleArea->IsInsideBattleArea(shooter->Position());
}

WingmanBaseShootingBehaviour::WingmanBaseShootingBehaviour(ShootingHandler* master) : playerShootingHandler(master) {}

void WingmanBaseShootingBehaviour::ChangeMasterShootingReference(ShootingHandler* master) { playerShootingHandler = master; }

bool WingmanBaseShootingBehaviour::GetFireState() {
    if (!playerShootingHandler) return false;
    if (!playerShootingHandler->rootUnit.As<Wingman>())
        return playerShootingHandler->fireState && playerShootingHandler->globalShootingControl();
    // A master from the squad only shows that the squad is to be followed. The current leader is
    // asked each time, so a change of leader needs no call of ChangeMasterShootingReference.
    Ref wingmen = WingmanManager::Instance();
    return wingmen && wingmen->leader && wingmen->leader->shootingHandler->fireState;
}

} // namespace Vask
