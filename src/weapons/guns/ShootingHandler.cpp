/*
 * Works out `fireState` for a unit once per update. UpdateMe first applies the forced and external
 * blocks, then notes whether the unit has reached the battle area, asks the front behaviour, and
 * last counts down the activation delay. The flags `isActive`, `blockShooting` and
 * `allowAutoActivation` are shared by the on/off methods and the countdown, so a change to one of
 * them must be checked against both. The m_Init values outlive a life, and PoolInitialisation
 * restores the working values from them.
 */
#include "weapons/guns/ShootingHandler.h"

#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "flow/game/GameController.h"
#include "story/cutscenes/SkipHandler.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(ShootingHandler, VaskModularUnitModule, battleAreaCheckTransform, smoothCleanUpOnDeath)

void ShootingHandler::Initialize(float damage, float startShootDelay, float reloadExtra, float angleMod, float critMod,
                                 float critMulti, bool startUpdate) {
    damageModifier = m_InitDamageModifier = damage;
    activationTimer = m_InitShootingDelay = startShootDelay;
    reloadExtraTime = m_InitReloadExtraTime = reloadExtra;
    shootingAngleModifier = angleMod;
    criticalHitModifier = critMod;
    criticalMultiplier = critMulti;
    allowAutoActivation = true;
    gameController = GameController::Instance();
    if (!battleAreaCheckTransform) battleAreaCheckTransform = object;
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::ModularUnit, startUpdate);
}

void ShootingHandler::PoolInitialisation() {
    // Accuracy is not part of ResetModifiers and is restored separately. The external and turret
    // block counts stay as they are, since each block has to be released by its own call.
    ResetModifiers(1, m_InitDamageModifier, 1, m_InitReloadExtraTime);
    shootingAccuracy = 1;
    ResetActivationTimer();
    isActive = allowAutoActivation = true;
    fireState = blockShooting = forceBlockShooting = enteredBattleArea = false;
}

// ---- the queue of behaviours

void ShootingHandler::ImmediateBehaviourChange(Behaviour behaviour) {
    // Appends the behaviour, then rotates the queue until it is in front: A, B with C added goes
    // from A, B, C through B, C, A to C, A, B. The loop ends because the behaviour is surely in
    // the queue.
    shootingBehaviours.push_back(behaviour);
    while (shootingBehaviours.front() != behaviour) {
        shootingBehaviours.push_back(std::move(shootingBehaviours.front()));
        shootingBehaviours.pop_front();
    }
}

void ShootingHandler::UnregisterCurrentBehaviour() {
    if (!shootingBehaviours.empty()) shootingBehaviours.pop_front();
}

void ShootingHandler::UnregisterSpecificBehaviour(const IShootBehaviour* behaviour) {
    // Removes every entry of this behaviour, wherever it stands in the queue.
    std::erase_if(shootingBehaviours, [behaviour](const Behaviour& other) { return other.get() == behaviour; });
}

// ---- on and off

void ShootingHandler::ToggleShooting(bool enabled, bool forced) {
    fireState = isActive = alwaysAllowShooting || enabled;
    blockShooting = !isActive;
    if (forced && !alwaysAllowShooting) forceBlockShooting = !enabled;
    // Without this, a running activation delay would set `isActive` again after the unit was
    // switched off. When the unit is switched on during the delay, the countdown sets
    // `blockShooting` again.
    allowAutoActivation = enabled;
}

void ShootingHandler::BlockShooting(bool block) {
    blockShooting = block;
    fireState = false;
}

void ShootingHandler::SetBlockedFromExternal(bool block) {
    if (block) blockedExternalCounter.Add();
    else blockedExternalCounter.Release();
}

void ShootingHandler::BlockTurretShooting(bool block) {
    if (block) blockedTurretCounter.Add();
    else blockedTurretCounter.Release();
}

bool ShootingHandler::globalShootingControl() const {
    if (!rootUnit) return false;
    if (alwaysAllowShooting) return true;
    if (!gameController) return false;
    // Only the PLAYER faction follows the rule for wingmen. Allies count with the rest.
    return rootUnit->faction == FACTION::PLAYER ? gameController->IsShootingForWingmanAllowed()
                                                : gameController->IsShootingForRestAllowed();
}

// ---- the activation delay

void ShootingHandler::SetNewActivationDelay(float newDelay, bool blockShootingAgain) {
    // Without this, the behaviour can still be asked until the countdown next runs and sets the
    // block itself.
    if (blockShootingAgain) blockShooting = true;
    activationTimer = newDelay;
}

void ShootingHandler::ModifyStartingTime(float startMod, bool modifyInitialDelay) {
    // Can restart a delay that is over: -0.01 plus 2 gives 1.99 seconds.
    activationTimer += startMod;
    if (modifyInitialDelay) m_InitShootingDelay += startMod;
}

void ShootingHandler::SetStartingTime(float startTime, bool setInitialDelay) {
    activationTimer = startTime;
    if (setInitialDelay) m_InitShootingDelay = startTime;
}

void ShootingHandler::ResetModifiers(float shootingRate, float damage, float bulletSpeed, float reloadExtra) {
    shootingRateModifier = shootingRate;
    damageModifier = damage;
    bulletSpeedModifier = bulletSpeed;
    reloadExtraTime = reloadExtra;
}

// ---- every frame

void ShootingHandler::UpdateMe() {
    if (gameController && gameController->currentGameState() == GameState::PAUSED) return;
    if (forceBlockShooting || isBlockedFromExternal()) {
        fireState = false;
        return;
    }
    // Once reached, the area is not tested again until PoolInitialisation clears the flag, so
    // leaving it does not stop the countdown.
    if (!enteredBattleArea) {
        Ref battleArea = BattleArea::Instance();
        if (!battleArea) {
            fireState = false;
            return;
        }
        enteredBattleArea = battleAreaCheckTransform && battleArea->IsInsideBattleArea(battleAreaCheckTransform->Position());
    }
    // A TriggerShootingBehaviour clears its trigger when it is asked. So no behaviour is asked while the game is paused,
    // otherwise the shot would be lost.
    if (isActive && !blockShooting)
        fireState = !VaskTime::isPaused && !shootingBehaviours.empty() && shootingBehaviours.front()->GetFireState();
    // Runs after the behaviour was asked, so the frame that ends the delay lifts the block, and
    // the next one asks first.
    UpdateActivationDelay();
}

void ShootingHandler::UpdateActivationDelay() {
    // At exactly 0 the countdown still runs, so even a delay of 0 passes through here to activate
    // the unit.
    if (activationTimer < 0) return;
    // The second way needs neither the battle area nor `allowAutoActivation`.
    bool activates = (globalShootingControl() && allowAutoActivation && enteredBattleArea) ||
                     (allowShootingInCamera && alwaysAllowShooting);
    if (!activates) return;
    if (SkipHandler::IsSkippingActive()) return;

    isActive = true;
    activationTimer -= VaskTime::gameplayAndFX.deltaTime;
    // With a delay of 0.05 and frames of 0.02 seconds, the timer goes to 0.03 and 0.01, still
    // blocked, then to -0.01, which lifts the block and ends the countdown.
    blockShooting = activationTimer > 0;
}

} // namespace Vask
