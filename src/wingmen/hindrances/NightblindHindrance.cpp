/*
 * Weakens a pilot's aim, dodging and speed until the hindrance ends, and adds up the damage that
 * its health handler reports meanwhile. Tick replays the effect at intervals, and DeActivate turns
 * the damage into a reward, unless the pilot has died.
 */
#include "wingmen/hindrances/NightblindHindrance.h"

#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "motion/MotionHandler.h"
#include "save/statistics/ScoreCalculator.h"
#include "skills/effects/Effect.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(NightblindHindrance, Hindrance)

void NightblindHindrance::HindranceSpecificSetup(const Info& hindranceInfo) { settings = Take(hindranceInfo.hindranceNightBlind); }

void NightblindHindrance::TriggerSfx() { PlaySound(SoundFxLabel::Hindrance_NightBlindness, true); }

// Subtracts fixed amounts from accuracy and dodging, which are added again at the end. Factors would not bring the old values
// back, because debuffs and skills add to the same values meanwhile.
void NightblindHindrance::NegativeEffect() {
    Wingman& wingman = *affectedWingman;
    Hindrance::NegativeEffect();
    // Negative for a factor below 1: 0.6 gives -0.4, so an accuracy of 0.5 changes by -0.2, and
    // the same 0.2 comes back at the end.
    const float lost = settings.blindnessFactor - 1;
    untilEnd.Add(wingman.shootingHandler, &ShootingHandler::shootingAccuracy, wingman.shootingHandler->shootingAccuracy * lost);
    if (wingman.dodgeAbility) untilEnd.DodgeChance(wingman, wingman.dodgeAbility->dodgingChance * lost);
    untilEnd.Multiply(wingman.motionHandler, &MotionHandler::baseSpeed, settings.slowdownFactor);
    untilEnd.Listen(wingman.healthHandler, &HealthHandler::OnDealDamage, {this, &NightblindHindrance::UpdateDamage});
    fxShowTimer = 0;
}

void NightblindHindrance::Tick() {
    Hindrance::Tick();
    if (!active || !IsGameplay()) return;
    // `fxShowRate` is a time in seconds between two replays, so a larger value shows the effect
    // less often.
    if (fxShowTimer > settings.fxShowRate) {
        hindranceEffect->DeActivateEffect();
        hindranceEffect->ActivateEffect(affectedWingman.Get(), false);
        fxShowTimer = 0;
    }
    fxShowTimer += VaskTime::gameplayAndFX.deltaTime;
}

void NightblindHindrance::DeActivate() {
    constexpr float bearable = 5000;
    // 1250 damage pays 3750 / 5000, three quarters, and 5000 or more pays nothing. This must run
    // before the base call clears `active`.
    if (active && didNotDie && damageTaken < bearable) Reward(BonusScoreConditionType::DAMAGE_TAKEN, bearable - damageTaken, bearable);
    Hindrance::DeActivate();
}

} // namespace Vask
