/*
 * Turns a pilot against everyone in stages, each with its own set of changes. The symptoms start
 * the protection, NegativeEffect starts a build-up on the spot, and BreakOut lets the aircraft
 * loose as an enemy to all. Tick moves from stage to stage and also counts down the protection
 * that outlasts the hindrance. NegativeEffectCleanUp can come at any stage, so it undoes what is
 * left of them.
 */
#include "wingmen/hindrances/EnragedHindrance.h"

#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "save/statistics/RunStatisticsManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "story/text/Language.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DamageInfo.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/WingmanEnragedMotion.h"

namespace Vask {

FIELDS(EnragedHindrance, Hindrance)

void EnragedHindrance::HindranceSpecificSetup(const Info& hindranceInfo) {
    settings = Take(hindranceInfo.hindranceEnraged);
    stayActiveTillTrigger = true;
}

void EnragedHindrance::ShowSymptoms() {
    untilStart.Hold(*affectedWingman, Freedom::MOVE);
    // Stops a countdown left from an earlier outburst, which would lift the protection in the
    // middle of this one. If that protection still holds, it is kept and not taken twice.
    cleanUpTimer = 0;
    if (safety.IsEmpty()) safety.Hold(*affectedWingman, Freedom::BE_HURT);
}

void EnragedHindrance::TriggerSfx() {
    // NegativeEffect hands this loop to the motion, so it has to be started before that.
    angrySound = PlayLoop(untilEnd, SoundFxLabel::HindranceEnraged);
    PlaySound(SoundFxLabel::HindranceGrrr);
}

void EnragedHindrance::NegativeEffect() {
    Wingman& wingman = *affectedWingman;
    Hindrance::NegativeEffect();
    HandOnLead();
    untilEnd.Hold(wingman, Freedom::USE_SKILLS);
    untilEnd.BlockTurrets(wingman);
    untilEnd.Barrage(wingman);
    untilEnd.FireRate(wingman, settings.shootingRateModifier);
    untilEnd.Fly(wingman, std::make_shared<WingmanEnragedMotion>(&wingman, settings.enragedMovementSectorExtent, angrySound, nullptr));
    untilEnd.Multiply(wingman.motionHandler, &MotionHandler::accelerationModifier, 0.5f);
    untilEnd.Hold(wingman, Freedom::DODGE);
    untilEnd.Listen(GameController::Instance()->runStatisticsManager, &RunStatisticsManager::OnDamaged, {this, &EnragedHindrance::CheckForDamage});
    ShowBlockedIconAtWingman(untilEnd);
    Warn(untilEnd, Language::Get("T_WARNING_STAY_AWAY"), duration, 0.5f, false);

    buildUp.Hold(wingman, Freedom::MOVE);
    comingClear.Hold(wingman, Freedom::BE_TOUCHED);
    // Bound to the undoing, so the effect regains its size whether the build-up runs out or is cut
    // short.
    buildUp.OnUndo(effectObject, [](SceneObject& effect) { effect.SetLocalScale(1); });
    enrageTimer = settings.outrageTime;
    enrageStartPoint = object->Position();
}

void EnragedHindrance::Tick() {
    Hindrance::Tick();
    if (VaskTime::isPaused) return;
    // The pilot stays untouchable until there is room: the squad may have closed up around the aircraft, and a touch costs a
    // life.
    if (!buildUp.IsEmpty()) BuildUp();
    else if (!comingClear.IsEmpty() && WingmanManager::Instance()->HasRoom(*affectedWingman)) comingClear.Undo();
    // A timer of 0 means that no countdown is running. The step that takes it to 0 or below lifts
    // the protection, once.
    if (cleanUpTimer > 0 && (cleanUpTimer -= DeltaTime()) <= 0) safety.Undo();
}

void EnragedHindrance::BuildUp() {
    constexpr float swollen = 3;
    enrageTimer -= DeltaTime();
    if (enrageTimer <= 0) return BreakOut();
    if (!affectedWingman->alreadyDeadOrGone) Shake(enrageStartPoint);
    // The fraction falls from 1 to 0, so the effect grows from 1 over 2 at half time towards 3. An
    // outrageTime of 0 never gets here to be divided by, as BreakOut comes first.
    effectObject->SetLocalScale(engine::Lerp(swollen, 1, enrageTimer / settings.outrageTime));
}

void EnragedHindrance::BreakOut() {
    buildUp.Undo();
    // Has to be read before the type is overwritten below, since the clean-up restores it. The
    // first collider speaks for all of them, and there must be one.
    previousColliderType = affectedWingman->colliderHandler->Colliders.front()->colliderType;
    affectedWingman->faction = FACTION::ATTACK_ALL;
    affectedWingman->colliderHandler->SetColliderType(ColliderType::AIRCRAFT);
}

void EnragedHindrance::CheckForDamage(UnitType, UnitType victim, bool, DamageInfo* dmgInfo) {
    if (dmgInfo && victim == UnitType::PLAYER && dmgInfo->m_Predator == affectedWingman.Get()) dealtDamage += dmgInfo->m_Damage;
}

void EnragedHindrance::DeActivate() {
    constexpr float forgiven = 5000;
    // Damage of 1200 pays 3800 out of 5000; from 5000 on there is no reward.
    if (active && dealtDamage < forgiven) Reward(BonusScoreConditionType::DAMAGE_TAKEN, forgiven - dealtDamage, forgiven);
    Hindrance::DeActivate();
}

void EnragedHindrance::NegativeEffectCleanUp() {
    buildUp.Undo();
    comingClear.Undo();
    if (active) {
        affectedWingman->faction = FACTION::PLAYER;
        // If the hindrance ends before BreakOut has ever run, this is still the initial PLAYER.
        affectedWingman->colliderHandler->SetColliderType(previousColliderType);
    }
    cleanUpTimer = 1.5f;
    Hindrance::NegativeEffectCleanUp();
}

} // namespace Vask
