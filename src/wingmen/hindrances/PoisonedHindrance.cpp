/*
 * Judges the pilot's flight in steps of `settings.stepDuration` and turns each verdict into a new
 * severity level. Tick sums up the movement, UpdateHindranceSeverityLevel compares the sum with
 * the allowed one, and SetLevel replaces the symptoms and begins the next step.
 * HindranceSpecificSetup must come first, because the other methods read the settings, the full
 * emission rates and the vibration that it prepares. At level 0 the hindrance timer is moved to
 * its end, with a reward for an early cure. A death stops the sound and the vibration at once but
 * leaves the level as it is, so that a respawn can go on from there.
 */
#include "wingmen/hindrances/PoisonedHindrance.h"

#include "audio/SoundInstance.h"
#include "core/VaskMath.h"
#include "core/constants/Hindrances.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "story/text/Language.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"

namespace Vask {

FIELDS(PoisonedHindrance, Hindrance)

void PoisonedHindrance::HindranceSpecificSetup(const Info& hindranceInfo) {
    settings = Take(hindranceInfo.hindrancePoison);
    duration = settings.hindranceDuration;
    hindranceLogInfo.hindranceValue = settings.healthModifier;
    // ChangeHindranceEmission overwrites the rates, so the full ones must be remembered before its
    // first call. Both lists are matched by index: the order of `effectParticleSystems` must not
    // change afterwards.
    for (const auto& system : effectParticleSystems) fullEmission.push_back(system->emission.rate.max);

    vibrationNode = std::make_shared<VibrationSourceNode>(VibrationManager::Curves().eventData.hindrancePoisoned, PadSlots{0}, 0.0f);
    // The modifier wraps the node. VibrationManager plays the modifier, while Reset and Stop go to
    // the node inside.
    vibrationModifier = std::make_shared<AmplitudeModifier>(vibrationNode, 0.0f);
}

// ---- the hindrance begins

void PoisonedHindrance::ShowSymptoms() {
    symptoms.Discolor(*affectedWingman, GameConstants::Hindrances::POISON_COLOR, settings.stepDuration);
    symptoms.MaximumHealth(*affectedWingman, engine::Clamp01(1 - settings.healthModifier));
    ChangeHindranceEmission(1);
    Ref game = GameController::Instance();
    untilEnd.Listen(game, &GameController::onLevelSucceeded, {this, &PoisonedHindrance::OnLevelEnd});
    for (const auto end : {&GameController::onContinueScreen, &GameController::onGameOver}) untilEnd.Listen(game, end, {this, &PoisonedHindrance::StopHeartbeat});
}

void PoisonedHindrance::TriggerSfx() { poisonedSfx = PlayLoop(untilDeath, SoundFxLabel::HindrancePoisoned, true); }

void PoisonedHindrance::NegativeEffect() {
    Hindrance::NegativeEffect();
    FeelHeartbeat();
    // The level must be set before Weaken, which derives its changes from it.
    hindranceSeverityLevelCurrent = settings.hindranceSeverityLevelMax;
    Weaken();
    BeginStep();
    ShowWarning();
}

void PoisonedHindrance::ShowWarning() { Warn(untilDeath, Language::Get("T_WARNING_MOVE_SLOWLY"), duration * 666, 1); }

// ---- the severity

float PoisonedHindrance::severityModifier() const {
    // The divisor is at least 1, so a highest level of 0 gives a severity of 0 and no division by
    // zero. Level 3 of 4 gives 0.75.
    return engine::Clamp01(float(hindranceSeverityLevelCurrent) / float(std::max(settings.hindranceSeverityLevelMax, 1)));
}

void PoisonedHindrance::SetLevel(int level) {
    // Takes back the changes of the former level first, so that the new ones start from the
    // pilot's normal values and don't pile up step by step.
    symptoms.Undo();
    hindranceSeverityLevelCurrent = VaskMath::Clamp(level, 0, settings.hindranceSeverityLevelMax);
    const float severity = severityModifier();
    // With a `healthModifier` of 0.5, half the severity leaves 0.75 of the maximum health, and
    // full severity leaves 0.5.
    symptoms.MaximumHealth(*affectedWingman, engine::Clamp01(1 - settings.healthModifier * severity));
    // Red and blue fade as the severity rises: full severity gives pure green, none gives white,
    // which is no tint.
    symptoms.Discolor(*affectedWingman, {1 - severity, 1, 1 - severity, 1}, settings.stepDuration);
    Weaken();
    ChangeHindranceEmission(severity);
    SetWarningRate(severity);
    BeginStep();
}

void PoisonedHindrance::Weaken() {
    // Full severity halves `shootingRateModifier`, half severity divides it by 1.5. The trembling
    // grows by the same factor, from 5 to 10.
    symptoms.FireRate(*affectedWingman, settings.shootingRateModifier / (severityModifier() + 1));
    symptoms.Tremble(*affectedWingman, (severityModifier() + 1) * 5, 1);
}

void PoisonedHindrance::ChangeHindranceEmission(float part) const {
    // At least a twentieth of the particles remains, even at severity 0.
    for (std::size_t i = 0; i < fullEmission.size(); ++i) effectParticleSystems[i]->emission.rate = fullEmission[i] * std::max(part, 0.05f);
}

// Starts the vibration. If it is playing already, it only goes back to its first beat.
void PoisonedHindrance::FeelHeartbeat() {
    vibrationNode->Reset();
    if (!std::exchange(heartIsFelt, true)) VibrationManager::PlayVibration(VibrationType::Hindrance, vibrationModifier);
}

void PoisonedHindrance::StopHeartbeat() {
    vibrationNode->Stop();
    heartIsFelt = false;
}

void PoisonedHindrance::BeginStep() {
    // Starts measuring at the present place, so that a jump before this call, such as a respawn,
    // doesn't count as fast flight.
    previousPosition = Vec2(object->Position());
    squareDistance = stepTimer = 0;
}

void PoisonedHindrance::Tick() {
    Hindrance::Tick();
    // At level 0 the cure has already been handled. Going on would let a later step raise the
    // level again or pay the reward twice.
    if (!active || affectedWingman->alreadyDeadOrGone || hindranceSeverityLevelCurrent == 0) return;
    const float step = DeltaTime();
    // Without elapsed time the division below would be by zero.
    if (step <= 0) return;
    const Vec2 position(object->Position());
    // Distance² / time is speed² × time. Flying 0.5 units in 0.02 seconds adds 0.25 / 0.02 = 12.5,
    // the same as 25² × 0.02, before the altitude's scale is divided out.
    squareDistance += VaskMath::SqrDistance(std::exchange(previousPosition, position), position) / step / affectedWingman->altitude->scaleFactor;
    stepTimer += step;
    if (stepTimer >= settings.stepDuration) UpdateHindranceSeverityLevel();
}

void PoisonedHindrance::UpdateHindranceSeverityLevel() {
    constexpr float vibraDistanceMin = 2, vibraDistanceMax = 70;
    constexpr float rewardedTime = 60;          // seconds; the earlier the cure, the higher the reward
    // The strength follows the mean squared speed of the step: 2 or less gives 0, 36 gives 0.5,
    // and 70 or more gives 1. It has to be read before SetLevel, which clears `squareDistance`.
    vibrationModifier->SetModifier(engine::Clamp01((squareDistance / settings.stepDuration - vibraDistanceMin) / (vibraDistanceMax - vibraDistanceMin)));
    FeelHeartbeat();

    // Exactly the allowed sum still counts as slow.
    const bool wasFast = squareDistance > settings.allowedSquareDistancePerSecond * settings.stepDuration;
    SetLevel(hindranceSeverityLevelCurrent + (wasFast ? 1 : -1) * settings.hindranceSeverityStepChange);
    if (hindranceSeverityLevelCurrent > 0) return;
    const float elapsed = std::exchange(hindranceTimer, duration);      // the next frame ends the hindrance
    // A cure after 15 seconds earns 45 of 60; from 60 seconds on there is no reward.
    if (elapsed < rewardedTime) Reward(BonusScoreConditionType::TIME, rewardedTime - elapsed, rewardedTime);
}

// ---- death, and the end

void PoisonedHindrance::OnKilledWhileActive() {
    Hindrance::OnKilledWhileActive();
    poisonedSfx = nullptr;
    StopHeartbeat();
    // The game runs the routine, and the routine holds only a Ref, which it tests after the wait.
    // The second test of `alreadyDeadOrGone` spares the symptoms that a respawn has set in the
    // meantime.
    if (Ref game = GameController::Instance()) game->Start(ResetWithDelay(this));
}

// Ends a dead pilot's symptoms after a second, so that the aircraft stays green as long as the wreck is seen.
Routine PoisonedHindrance::ResetWithDelay(Ref<PoisonedHindrance> poison) {
    co_await Seconds(1);
    if (poison && poison->affectedWingman->alreadyDeadOrGone) poison->symptoms.Undo();
}

void PoisonedHindrance::OnRespawnWhileActive() {
    ShowWarning();
    // Setting the same level again renews the symptoms and begins a new step. The vibration comes
    // back only when that step is over.
    SetLevel(hindranceSeverityLevelCurrent);
    TriggerSfx();
}

void PoisonedHindrance::OnLevelEnd() {
    if (poisonedSfx.IsPlaying()) poisonedSfx->StopSound(true);
}

void PoisonedHindrance::NegativeEffectCleanUp() {
    symptoms.Undo();
    poisonedSfx = nullptr;
    StopHeartbeat();
    Hindrance::NegativeEffectCleanUp();
}

void PoisonedHindrance::OnTeardown() {
    Hindrance::OnTeardown();
    // There is no node if the setup never ran.
    if (vibrationNode) StopHeartbeat();
}

} // namespace Vask
