/*
 * Runs the last fight, in which both sisters circle one centre until neither has health left. In
 * each frame UpdateCircle advances the shared angle and radius, P3Movement flies the sisters by
 * them, and the patterns may fire. When one sister falls, a clock runs over the other; at its end
 * a fallen devil is revived, while a fallen angel is devoured for good, which gives the devil more
 * guns and repeated healing. Once both are down, Phase3Cleanup starts the wait for their final
 * explosions.
 */
#include "bosses/twins/Boss_Twins.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/time/VaskTime.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/base/Random.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_BossIndicator.h"
#include "hud/widgets/ProgressBarRound.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

Routine Boss_Twins::Phase3() {
    Phase3PhaseSetup();
    // p3Angle stands still here, because UpdateCircle is not called yet, so both fly to fixed
    // places. The circling starts only when the later sister has arrived.
    for (;; co_await NextFrame()) {
        const float devilsWay = Approach(*devilEntity, OnCircle(p3InitialDevilAngle), p3IntroSpeed);
        const float angelsWay = Approach(*angelEntity, OnCircle(p3InitialAngelAngle), p3IntroSpeed);
        if (std::max(devilsWay, angelsWay) <= 0.01f) break;
    }
    for (Sister* sister : Sisters()) sister->Protect(false);

    for (; !Phase3SistersKilled(); co_await NextFrame()) {
        UpdateCircle();
        P3Movement();
        // The timer starts at 0, so the patterns fire from the first frame. ConsumeAngel sets it
        // to 6, and they pause until that has run down.
        if ((p3AngelConsumedCutsceneTimer -= DeltaTime()) <= 0) shootingPatternModule.Update();
        // Has to be asked first: a devoured angel stays without health, so the next branch would
        // otherwise consume her again after another countdown.
        if (alreadyAbsorbedWings) HealTheDevil();
        else if (!angel.Lives() && CountDown(consumeAngelTime, devilUiAnchor.Get())) ConsumeAngel();
        else if (!devil.Lives() && CountDown(reviveDevilTime, angelUiAnchor.Get())) ReviveDevilTime();
    }
}

void Boss_Twins::Phase3PhaseSetup() {
    for (const Sister* sister : Sisters()) sister->animator->speed = 1;
    devilAnimator->SetBool("FinalIdle", true);
    enrage.Reset(p3EnrageStartTime, p3EnrageMaxTime);
    p3AngularSpeedCurrent = p3AngularSpeedBase;
    p3RadiusCurrent = p3RadiusMin;
    if (bossIndicator) bossIndicator->UseMultiBars();
    // Has to come before Arm, which blanks entries in the module's list of weapons.
    shootingPatternModule.Reset(p3Weapons);
    for (const Ref<BossWeapon>& gun : phases[CIRCLE].WeaponsInSlot(STOLEN_WINGS)) gun->shootingHandler->SetStartingTime(0, true);
    Arm(STOLEN_WINGS, false);
}

// Switches a slot's guns on or off. Off, they are also taken out of the patterns, which would otherwise wait for them.
void Boss_Twins::Arm(CircleSlot slot, bool armed) {
    const std::vector<Ref<BossWeapon>>& guns = phases[CIRCLE].bossWeaponUnits;
    // The index means the same gun in the phase's list, the module's list and p3Weapons, so all
    // three need the same order. Arming takes the entry back from p3Weapons.
    for (std::size_t i = 0; i < guns.size(); ++i) {
        if (guns[i]->slotID != slot) continue;
        guns[i]->shootingHandler->ToggleShooting(armed, true);
        guns[i]->shootingHandler->fireState = false;
        if (!armed) guns[i]->weaponHandler->DisableParentedProjectiles(false);
        if (i < shootingPatternModule.bossWeapons.size()) shootingPatternModule.bossWeapons[i] = armed ? p3Weapons.weapons[i] : nullptr;
    }
}

// ---- circling

void Boss_Twins::UpdateCircle() {
    constexpr float wideningTime = 2;
    const float step = DeltaTime();
    enrage.UpdateEnragedFactor(alreadyAbsorbedWings ? 2 * step : step);
    if (enrage.IsEnraged() && !isAbsorbing) p3AngularSpeedCurrent = enrage.Between(p3AngularSpeedBase, p3AngularSpeedMax);
    p3Angle += p3AngularSpeedCurrent * step;
    p3ElipticWobbleTimer += step;
    // p3RadiusIncreaseSpeed carries the speed of SmoothDamp from one frame to the next, so that
    // the circle glides from its present radius to p3RetaliationRadius instead of jumping. Before
    // that, the radius follows a sine that starts at p3RadiusMin.
    p3RadiusCurrent = alreadyAbsorbedWings ? engine::SmoothDamp(p3RadiusCurrent, p3RetaliationRadius, p3RadiusIncreaseSpeed, wideningTime, p3CircleSpeed, step)
                                           : engine::Lerp(p3RadiusMin, p3RadiusMax, std::sin(p3ElipticWobbleTimer * p3ElipticWobbleSpeed));
}

// With the default start angles of 0 and 180 the sisters stay opposite each other: once p3Angle is
// 90, the devil is at (0, r) from the centre and the angel at (0, -r). At 30 degrees a second a
// round takes 12 seconds.
Vec2 Boss_Twins::OnCircle(float startAngle) const {
    const float angle = (startAngle + p3Angle) * engine::RadiansPerDegree;
    return InBattleArea(p3CircleCenter) + Vec2(std::cos(angle), std::sin(angle)) * p3RadiusCurrent;
}

void Boss_Twins::P3Movement() {
    // A fallen sister trembles at her refuge, because her goal shifts a little in each frame. A
    // fast circle can outrun a living one: at 180 degrees a second and radius 4 her place moves
    // about 12.6 units a second, more than the default speed of 12.
    const auto fly = [this](const Sister& sister, float startAngle, Vec2 refuge) {
        if (sister.Lives()) Approach(*sister.entity, OnCircle(startAngle), p3CircleSpeed);
        else Approach(*sister.entity, InBattleArea(refuge) + engine::Random::Play().InsideDisc() * 0.1f, p3DamagedSpeed);
    };
    fly(devil, p3InitialDevilAngle, p3DevilDamagedPosition);
    fly(angel, p3InitialAngelAngle, p3AngelDamagedPosition);
    SetFormationTargetForAllBossWeapons(currentPhaseTarget.Get(), CIRCLE);
}

// ---- one sister is down

void Boss_Twins::Fall(Sister& sister, SceneObject& damagedLook, CircleSlot guns) {
    damagedLook.SetActive(true);
    Sounds::Play(SoundFxLabel::BossPartExplosion, {.source = sister.entity, .alwaysHearable = true});
    sister.spot->ToggleWeakSpot(false, true);
    sister.animator->SetBool("Fallen", true);
    Arm(guns, false);
    // The clock may still be counting for the other sister. With both down, Phase3 calls CountDown
    // no more and would leave it on the screen.
    if (!progressDisplay->IsInactive()) progressDisplay->HideBar(true);
}

// Says a copy of the line, because each BossLine is said only once, and the devil may fall again.
void Boss_Twins::TriggerDevilTwinSeverelyDamaged(int) {
    Fall(devil, *devilDamaged, DEVIL_GUNS);
    if (angel.Lives()) BossLine(devilDeathDialogue).Say();
}

void Boss_Twins::TriggerAngelTwinSeverelyDamaged(int) {
    Fall(angel, *angelDamaged, ANGEL_GUNS);
    if (devil.Lives() && !SkipHandler::IsSkippingActive()) angelDeathDialogue.Say();
}

/// Advances the clock over the remaining sister for one frame. Returns true when it has run down.
bool Boss_Twins::CountDown(float seconds, SceneObject* anchor) {
    // One timer serves both cases, because only one sister can be down while it runs, and it goes
    // back to 0 for the next fall. With 30 seconds, the display stands at 1 - 12 / 30 = 0.6 after
    // 12.
    if ((p3RetaliationTimer += DeltaTime()) >= seconds) {
        p3RetaliationTimer = 0;
        progressDisplay->HideBar(false);
        return true;
    }
    if (progressDisplay->IsInactive()) progressDisplay->Activate(anchor, Vec3(0), 1, 0.5f, false);
    else progressDisplay->UpdateFillAmount(1 - p3RetaliationTimer / seconds);
    return false;
}

// Brings the devil back with part of her health: fills it up, and takes the rest away. That needs ForcedDamage, because ordinary
// damage does nothing if she is immortal.
void Boss_Twins::ReviveDevilTime() {
    reviveDevilTwin->Activate();
    PlayAt(devilEntity, SoundFxLabel::BossTwinsRevive);
    devil.Health().ResetHealth(-1);
    // With the default half and a maximum of 1001, round(500.5) = 501 points are taken and 500 are
    // left.
    devil.Health().ForcedDamage(std::round(devil.Health().currentMaxHp * (1 - p3DevilReviveHpPercentage)), false);
    devilTwin->ToggleWeakSpot(true, true);
    GiveTimeToLeave(devilTwin.Get());
    devilAnimator->SetBool("Fallen", false);
    Arm(DEVIL_GUNS, true);
}

void Boss_Twins::ConsumeAngel() {
    TriggerDeath(angel, *angelTwinDeath);
    if (Ref hud = GameController::Instance()->hudManager; hud && hud->dialogueBox) hud->dialogueBox->InterruptDialogue();
    soulFeast->Play();
    devilAnimator->SetTrigger("AbsorbedWings");
    alreadyAbsorbedWings = true;
    p3AngularSpeedCurrent = 0;                  // until EndAbsorption; in a rage, UpdateCircle sets the speed again at once
    Arm(STOLEN_WINGS, true);
    for (const Effect& effect : {healThePainAura, healThePainAuraHealthAdded}) Attach(effect, devilEntity.Get());
    healTimer = 0;
    devil.Health().HealOverTime(p3DevilTwinFusionHpHeal, 1);
    p3AngelConsumedCutsceneTimer = 6;
    devil.Protect(true);
    // Lasts until EndAbsorption, which starts when a clip calls FocusCamOnAbsorption. If the phase
    // ends before that, Phase3Cleanup lets the squad go.
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false)) {
        absorption.Hold(*wingman, Freedom::BE_HURT);
        absorption.Hold(*wingman, Freedom::MOVE);
    }
}

void Boss_Twins::FocusCamOnAbsorption() {
    constexpr float move = 0.5f, stay = 2;
    Ref camera = CameraSystem::Instance();
    camera->Focus(devilEntity.Get(), move, stay, move, false);
    camera->AddZoomPattern(2.0f / 3, move, stay, move, false);
    isAbsorbing = true;
    // Covers the camera's whole 0.5 + 2 + 0.5 = 3 seconds, while EndAbsorption lets the fight go
    // on after 2.
    Start(MakePlayersInvincible(move + stay + move));
    Start(EndAbsorption());
}

Routine Boss_Twins::EndAbsorption() {
    co_await WaitOn(VaskTime::levelExecution, 2);
    isAbsorbing = false;
    p3AngularSpeedCurrent = p3AngularSpeedBase;
    devil.Protect(false);
    absorption.Undo();
}

Routine Boss_Twins::MakePlayersInvincible(float duration) {
    WingmanChanges invincibility;
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false)) {
        invincibility.Set(wingman->healthHandler, &HealthHandler::godMode, true);
        invincibility.Hold(*wingman, Freedom::STEER);       // otherwise PlayerMotion would pull players into the camera's view
    }
    co_await Seconds(duration);
    invincibility.Undo();
}

void Boss_Twins::HealTheDevil() {
    if ((healTimer += DeltaTime()) <= 2 * healRate) return;
    healTimer = 0;
    devil.Health().Heal(p3HealAuraEffect, nullptr);
    healThePainAuraHealthAdded->Play();
}

// ---- both sisters are down

void Boss_Twins::Phase3Cleanup() {
    // Needed because Fall switches off the devil's own guns, but not the stolen wings.
    Arm(STOLEN_WINGS, false);
    absorption.Undo();
    Start(FinalDeath());
}

Routine Boss_Twins::FinalDeath() {
    co_await WaitOn(*timeRef, finalDeathWaitingTime);
    TriggerDeath(devil, *devilTwinDeath);
    TriggerDeath(angel, *angelTwinDeath);
    SetTriggerForNextPhase();
}

void Boss_Twins::TriggerDeath(Sister& sister, Switcher& sequence) {
    // std::exchange sets the flag and returns its old value, so a devoured angel does not explode
    // a second time in FinalDeath.
    if (std::exchange(sister.deathTriggered, true)) return;
    if (angelTwinDeath->active()) angelTwinDeath->ResetSwitchTimer();
    sequence.Activate();
    sister.animator->speed = 0;
    Sounds::Play(SoundFxLabel::BossExplosion, {.source = sister.entity, .alwaysHearable = true});
}

} // namespace Vask
