/*
 * Hands the squad to an automatic battle for the length of the event. Begin gives the leader a
 * motion and a barrage, boosts the wingmen and lets the other players fire along; Play waits,
 * undoes the boosts, reports the end and frees the other players a second later. What was handed
 * out is kept in members, so that exactly this is taken back, and emptied on the way, so that
 * GiveBack may come at any point of this sequence.
 */
#include "level/events/units/Event_BattleSimulation.h"

#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/BattleSimulationMotion.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(Event_BattleSimulation, LevelEvent)

void Event_BattleSimulation::Begin() {
    Ref wingmen = WingmanManager::Instance();
    // Leaves before anything is changed, so there is nothing to restore in this case.
    if (record->eventDuration <= 0 || !wingmen->leader) return OnEventFinished(0);
    if (record->unBlockShooting) GameController::Instance()->UnBlockWingmanShooting();
    leader = wingmen->leader;
    battleMotion = std::make_shared<BattleSimulationMotion>(leader.Get(), record->targets, record->isRelative);
    shootingBehaviour = std::make_shared<BarrageShootingBehaviour>();
    leader->motionHandler->ImmediateBehaviourChange(battleMotion);
    leader->shootingHandler->ImmediateBehaviourChange(shootingBehaviour);
    TakeTopWeapons();
    // Remembers who was boosted, because the list of wingmen can be different by the time Restore
    // runs.
    for (Wingman* wingman : wingmen->GetGoodGuys(false, false)) {
        currentWingmen.push_back(wingman);
        Boost(*wingman, true);
    }
    if (!wingmen->AllNpcPositionsOccupied()) EnslavePlayers();
    Start(Play());
}

void Event_BattleSimulation::TakeTopWeapons() {
    for (const PlayerAircraft* player : WingmanManager::Instance()->GetActivePlayerAircrafts()) {
        if (player->alreadyDeadOrGone) continue;
        WeaponHandler& weapons = *player->weaponHandler;
        // With maxUpgradeStateWeapon at 5, a level of 4 counts as the top and is lowered, while 3
        // stays. Turrets and weapons are judged separately.
        if (weapons.GetCurrentTurretLevel() + 1 == weapons.maxUpgradeStateWeapon) weapons.DegradeTurrets();
        if (weapons.GetCurrentWeaponLevel() + 1 == weapons.maxUpgradeStateWeapon) weapons.DegradeWeapons();
    }
}

void Event_BattleSimulation::Boost(Wingman& wingman, bool isOn) {
    const float speedMod = std::max(record->speedModifier, 0.01f);      // above 0, because the speed is divided by it at the end
    // Immortal wingmen get a hold in `safety`, which Restore releases for everybody at once; that
    // is why switching off does nothing here for them. The others can be hurt, but their health
    // stops at one.
    if (!record->isImmortal) wingman.healthHandler->keepHealthAtOne = isOn;
    else if (isOn) safety.push_back(wingman.Hold(Freedom::BE_HURT));
    wingman.shootingHandler->alwaysAllowShooting = isOn;
    // Multiplies instead of assigning, so that changes others make to the speed in the meantime
    // survive. A modifier of 2 doubles the speed now and halves it at the end.
    wingman.motionHandler->speedModifier *= isOn ? speedMod : 1 / speedMod;
}

void Event_BattleSimulation::EnslavePlayers() {
    for (PlayerAircraft* player : WingmanManager::Instance()->GetActivePlayerAircrafts()) {
        // The leader already has the barrage and must not be made to follow its own guns.
        if (player->alreadyDeadOrGone || leader == player) continue;
        enslavedPlayers.emplace_back(player, std::make_shared<WingmanBaseShootingBehaviour>(leader->shootingHandler.Get()));
        player->shootingHandler->ImmediateBehaviourChange(enslavedPlayers.back().second);
    }
}

Routine Event_BattleSimulation::Play() {
    co_await WaitOn(VaskTime::gameplayAndFX, record->eventDuration);
    Restore();
    // The timeline may go on from here, while the other players keep firing along for the last
    // second.
    OnEventFinished(0);
    co_await WaitOn(VaskTime::gameplayAndFX, 1);
    FreeEnslavePlayers();
}

void Event_BattleSimulation::Restore() {
    // Exchanging the members for empty ones makes a second call harmless. Otherwise a GiveBack
    // after Play would divide the wingmen's speed twice.
    if (const Ref<Wingman> former = std::exchange(leader, nullptr)) {
        former->motionHandler->UnregisterSpecificMotion(battleMotion.get());
        former->shootingHandler->UnregisterSpecificBehaviour(shootingBehaviour.get());
    }
    for (const Ref<Wingman>& wingman : std::exchange(currentWingmen, {}))
        if (wingman) Boost(*wingman, false);
    safety.clear();
}

void Event_BattleSimulation::FreeEnslavePlayers() {
    for (const auto& [player, firingAlong] : std::exchange(enslavedPlayers, {}))
        if (player) player->shootingHandler->UnregisterSpecificBehaviour(firingAlong.get());
}

void Event_BattleSimulation::GiveBack() {
    Restore();
    FreeEnslavePlayers();
}

} // namespace Vask
