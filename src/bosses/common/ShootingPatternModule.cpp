/*
 * Keeps time for a ShootingPatternList and lets its guns fire. Reset takes the list and guns of a
 * phase and readies the guns, and Update then counts down and plays a segment whenever the timer
 * runs out. The list holds the place in the patterns, while this module holds the timer and the
 * signals.
 */
#include "bosses/common/ShootingPatternModule.h"

#include "bosses/common/BossWeapon.h"
#include "core/time/VaskTime.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"

namespace Vask {

ShootingPatternModule::ShootingPatternModule() : timeRef(&VaskTime::gameplayAndFX) {}

ShootingPatternModule::ShootingPatternModule(const PatternWeapons& phase, const VaskTimeInformation* clock, bool allowOutside)
    : allowShootingOutsideBattleArea(allowOutside), timeRef(clock) {
    Reset(phase);
}

void ShootingPatternModule::Reset() {
    timer = 0;
    reloadModifier = 1;
}

void ShootingPatternModule::Reset(const PatternWeapons& phase) {
    Reset();
    // Without a list in the new phase, the one before stays in use.
    if (phase.list) (shootingPatterns = phase.list)->Reset();
    if (!phase.isPrepared) return engine::LogError("There are no BossWeapons!");
    bossWeapons = phase.weapons;
    for (const Ref<BossWeapon>& weapon : bossWeapons) {
        if (!weapon) continue;
        ShootingHandler& shooting = *weapon->shootingHandler;
        shooting.ToggleShooting(true, false);
        shooting.fireState = false;
        shooting.allowShootingFromOutside = allowShootingOutsideBattleArea;
        if (Weapon* gun = weapon->defaultWeapon()) {
            // From here on the patterns decide when a gun warms up.
            gun->automaticPrewarmControl = false;
            gun->SetFirstShot(false);
        }
    }
}

bool ShootingPatternModule::IsHeld() const {
    Ref bars = CinematicBarsController::OfLevel();
    if (!shootingPatterns || VaskTime::isPaused || (bars && bars->currentBarState != CinematicBarState::INACTIVE)) return true;
    return std::ranges::any_of(bossWeapons, [](const Ref<BossWeapon>& weapon) { return weapon && weapon->shootingHandler->IsShootingBlocked(); });
}

bool ShootingPatternModule::Update() {
    // Copied even while held, so SignalBegan is true for one Update only. Two segments in a row
    // with the same signal count as one beginning.
    previousSignal = signal;
    // While held, the timer stands still. With `reloadModifier` 2, a wait of 1 second is over
    // after half a second.
    if (IsHeld() || (timer -= timeRef->deltaTime * reloadModifier) > 0) return false;
    timer = shootingPatterns->ApplyNextShootingPatternToWeapons(bossWeapons);
    signal = shootingPatterns->currentSpecialSignal;
    return true;
}

void ShootingPatternModule::SkipPattern() {
    if (shootingPatterns) timer = shootingPatterns->SkipCurrentShootingPattern();
}

void ShootingPatternModule::GotoPattern(int patternIndex) {
    // An unknown index gives -1: the pattern stays, and its next segment is due at once.
    if (shootingPatterns) timer = shootingPatterns->GotoShootingPattern(patternIndex);
}

void ShootingPatternModule::GotoRandomPattern() {
    if (shootingPatterns) timer = shootingPatterns->SwitchToRandomShootingPattern();
}

} // namespace Vask
