/*
 * Runs one boss head and its neck through a cycle of growing, fighting, dying and growing back.
 * Extend starts the neck; from there, callbacks from the neck, the animation clips, the health
 * handler and the death explosion carry the cycle on. While the head lives, Tick moves the marker,
 * turns the head and steps shootingState, and Attack begins an attack only from the waiting state.
 * Preload has to come first, because it finds weakSpot and connects the callbacks; Setup then
 * hands over the guns. ReviveCheck must be called from outside, since Tick returns early for a
 * dead head.
 */
#include "bosses/hydra/HydraHead.h"

#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/NeckController.h"
#include "bosses/common/NeckMovement.h"
#include "bosses/common/Switcher.h"
#include "bosses/hydra/HydraHeadAnimtionEventHandler.h"
#include "content/ResourceUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "hud/widgets/ProgressBarRound.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/FormationTarget.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(HydraHead, Component, label, neckMovement, neckController, animator, animationEventHandler, targetMarker, headDeath)

static constexpr float HEAD_ROTATION_SPEED = 35, HEAD_ROTATION_SPEED_SHOOTING = 20;     // degrees a second
// Seconds. A whole bite takes one second: half of it trembling as a warning, half lunging.
static constexpr float SNAPPIN_PREWARN_DURATION = 0.5f, SNAPPING_DURATION = 0.5f;
// During the lunge this multiplies both the marker's speed and the head's turning speed.
static constexpr float SNAPPING_SPEED_MODIFIER = 2;

void HydraHead::Preload() {
    weakSpot = Head().Get<WeakSpot>();
    // Taken before anything here moves the marker, because Ahead measures from this resting place
    // for the rest of the head's life.
    targetMarkerStartingPosition = targetMarker->LocalPosition();
    weakSpot->healthHandler->OnDeath.Add(this, &HydraHead::OnHeadDeath);
    headDeath->onSwitchEnd.Add(this, &HydraHead::OnHeadExploded);
    neckController->onRetracted.Add(this, &HydraHead::OnHeadRetracted);
    neckController->onExtended.Add(this, &HydraHead::OnHeadExtended);
    animationEventHandler->onReadyToShoot.Add(this, &HydraHead::FireWeapon);
    animationEventHandler->onHeadSpawned.Add(this, &HydraHead::OnHeadSpawned);
    animationEventHandler->onShotCompleted.Add(this, &HydraHead::OnShotCompleted);

    neckMovement->Initialize();
    neckController->ChangeNeck(false, true);
    Head().SetLocalScale(0);
    animator->SetEnabled(false);
    weakSpot->colliderHandler->DisableAllColliders(false);
    reviveDisplay = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/UI/ProgressBar_Round", DLC::BASE_GAME), ScreenEffects::Instance()->object)
                        ->Get<ProgressBarRound>();
    reviveDisplay->HideBar(true);
}

// Expects Preload to have run, as it uses weakSpot. The guns stay off until a clip event reaches
// FireWeapon.
void HydraHead::Setup(std::vector<Ref<BossWeapon>> guns, float maxMovementSpeed, FormationTarget* target, float reviveHpPercentage) {
    constexpr float startDelay = 3, laserWarning = 2;
    weapons = std::move(guns);
    for (const Ref<BossWeapon>& weapon : weapons) {
        weapon->shootingHandler->ModifyStartingTime(-startDelay, false);
        // The longest gun decides how long the head channels. If the result is 0, Attack plays a
        // single shot instead of a channel.
        shootingDuration = std::max(shootingDuration, weapon->defaultWeapon()->weaponData->specialDuration);
    }
    // Added after the loop, so that the warning counts once however many guns there are: a beam of
    // 4 seconds gives 6.
    if (label == HeadType::LASER) shootingDuration += laserWarning;
    ToggleWeapons(false);
    weakSpot->colliderHandler->DisableAllColliders(false);
    currentMaxMovementSpeed = maxMovementSpeed;
    reviveStartingHpPercentage = reviveHpPercentage;
    ChangeTarget(target);
}

// Redirects the head and its guns, but not a bite that has begun: that still goes for the place
// stored in snapTarget.
void HydraHead::ChangeTarget(FormationTarget* newTarget) {
    specificTarget = newTarget;
    for (const Ref<BossWeapon>& weapon : weapons) weapon->defaultWeapon()->ChangeTarget(newTarget);
}

SceneObject& HydraHead::Head() const { return *neckController->head; }

// False before Preload too, while weakSpot is still empty.
bool HydraHead::IsAlive() const { return weakSpot && weakSpot->healthHandler->hp > 0; }

// Without a target, the point lies along the head's own up direction, so RotateHead finds nothing
// to correct and the head keeps its heading.
Vec2 HydraHead::TargetPosition() const {
    return Vec2(specificTarget && specificTarget->target ? specificTarget->target->transform()->Position() : Head().Position() + Head().Up());
}

// Uses the stored resting offset and not the marker's present place, so the marker's wandering
// does not shift the result.
Vec3 HydraHead::Ahead(float part) const { return neckMovement->object->Position() + targetMarker->DirectionToWorld(targetMarkerStartingPosition) * part; }

void HydraHead::Tick() {
    constexpr float wakingSpeed = 0.666f;
    if (!IsAlive() || !IsReadyForAction || VaskTime::isPaused) return;
    const float step = VaskTime::gameplayAndFX.deltaTime;
    // From 0, the factor needs about 1.5 seconds to reach 1, so a head that has just appeared
    // starts slowly. It rises before Move uses it.
    maxActivityFactor = engine::MoveTowards(maxActivityFactor, 1.0f, wakingSpeed * step);
    if (regenerationHealIsActive) Regenerate(step);
    if (updateMotion) Move(step);
    // Moving starts as soon as the neck is out, but attacks advance only after the spawn clip has
    // reported through OnHeadSpawned.
    if (finalyReadyToShoot && updateShooting) UpdateShooting(step);
}

// ---- moving

void HydraHead::Move(float step) {
    constexpr float tremble = 0.2f;
    const Vec2 marker(targetMarker->Position());
    float turnSpeed = HEAD_ROTATION_SPEED;
    if (shootingState == ShootingState::SNAP) {
        // MoveTowards closes in on the stored place at a steady speed, without the smoothing that
        // Wiggle uses.
        PlaceMarker(engine::MoveTowards(marker, snapTarget, currentMaxMovementSpeed * SNAPPING_SPEED_MODIFIER * step * maxActivityFactor));
        turnSpeed *= SNAPPING_SPEED_MODIFIER;
    } else if (shootingState == ShootingState::SNAP_PREWARN) {
        // Each frame shakes the marker by up to 0.2 units from where the last frame left it.
        targetMarker->SetPosition(Vec3(marker + engine::Random::Play().InsideDisc() * tremble, 0));
    } else {
        Wiggle(step);
        // Relies on the order of ShootingState: whatever follows WAIT_FOR_SHOOTING_ANIM and is no
        // bite counts as firing, and slows the turn from 35 to 20 degrees a second, which gives
        // pilots a chance to get out of the line of fire.
        if (shootingState > ShootingState::WAIT_FOR_SHOOTING_ANIM) turnSpeed = HEAD_ROTATION_SPEED_SHOOTING;
    }
    RotateHead(turnSpeed * step * maxActivityFactor);
}

// Smooths twice: an unseen point zigzags within a box, and the marker trails after that point,
// which rounds off the corners.
void HydraHead::Wiggle(float step) {
    // The timer keeps running during an attack, but a new box has to wait for its end. If the time
    // ran out meanwhile, the box changes on the first waiting frame.
    if ((wiggleTimer -= step) <= 0 && shootingState == ShootingState::WAITING_FOR_ATTACK_SIGNAL) ChooseWiggle();
    currentRandomWiggleTarget = TwoDimensionalStrafing(currentRandomWiggleTarget, step);
    PlaceMarker(engine::SmoothDamp(Vec2(targetMarker->Position()), currentRandomWiggleTarget, currentSpeed, 0.1f, maxActivityFactor * currentMaxMovementSpeed, step));
}

static Vec2 KeptInBattleArea(Vec2 place) {
    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    return glm::clamp(place, Vec2(area.center) - Vec2(area.extents), Vec2(area.center) + Vec2(area.extents));
}

// Picks a centre 20 to 60 percent of the way from the neck's root to the marker's resting place,
// and a box around it. With centre (4, 3) and reach (1.5, 1), the box runs from (2.5, 2) to (5.5,
// 4), cut off at the edge of the battle area.
void HydraHead::ChooseWiggle() {
    engine::Random& random = engine::Random::Play();
    currentRandomWiggleTarget = Vec2(Ahead(random.Float(0.2f, 0.6f)));
    strafingDown = random.Value() > 0.5f;
    strafingLeft = random.Value() > 0.5f;
    const Vec2 reach{random.Float(1, 2), random.Float(1, 1.5f)};
    strafeMin = KeptInBattleArea(currentRandomWiggleTarget - reach);
    strafeMax = KeptInBattleArea(currentRandomWiggleTarget + reach);
    wiggleTimer = random.Float(3, 5);
}

Vec2 HydraHead::TwoDimensionalStrafing(Vec2 lastPosition, float step) {
    constexpr float isThere = 0.1f;
    const Vec2 goal(strafingLeft ? strafeMin.x : strafeMax.x, strafingDown ? strafeMin.y : strafeMax.y);
    const Vec2 place = engine::SmoothDamp(lastPosition, goal, strafeCurrentSpeed, 0.01f, currentMaxMovementSpeed, step * maxActivityFactor);
    // Each axis turns round on its own once it is within 0.1 of its edge. As the two rarely arrive
    // together, the path bounces about the box instead of running along one diagonal.
    strafingLeft ^= std::abs(place.x - goal.x) <= isThere;
    strafingDown ^= std::abs(place.y - goal.y) <= isThere;
    return place;
}

void HydraHead::PlaceMarker(Vec2 place) { targetMarker->SetPosition(Vec3(KeptInBattleArea(place), 0)); }

// Turns by at most `degrees`. A heading of 0 points up. During a bite the head faces the place
// stored at its start, not the target, which may have moved on.
void HydraHead::RotateHead(float degrees) {
    const bool bites = shootingState == ShootingState::SNAP_PREWARN || shootingState == ShootingState::SNAP;
    const Vec2 way = (bites ? snapTarget : TargetPosition()) - Vec2(Head().Position());
    heading = engine::MoveTowardsAngle(heading, engine::SignedAngle({0, 1}, way), degrees);
    Head().SetAngles({0, 0, heading});
}

// ---- attacks

bool HydraHead::MaySnap() const { return !weakSpot->healthHandler->IsDead() && neckController->state == NeckController::NeckState::EXTENDED; }

// A request is dropped, not queued, if the head is hidden, not ready or still busy with an attack.
void HydraHead::Attack(bool snap) {
    if (!headDeath->object->IsActiveSelf() || !IsReadyForAction || !updateShooting || shootingState != ShootingState::WAITING_FOR_ATTACK_SIGNAL) return;
    shootingTimer = 0;
    // Repeated calls with `snap` set alternate between bite and shot. A call without it clears the
    // toggle, so the next one may bite again.
    snapToggle = snap && !snapToggle;
    if (snapToggle) {
        shootingState = ShootingState::SNAP_PREWARN;
        // The place is fixed before the warning, so a target that keeps moving can escape the
        // bite.
        snapTarget = TargetPosition();
        isSnapping = true;
        animator->SetTrigger("BiteStart");
    } else {
        shootingState = ShootingState::WAIT_FOR_SHOOTING_ANIM;
        animator->SetTrigger(shootingDuration > 0 ? "ChannelStart" : "Shot");
    }
}

// Reached through the clip's event, so that the guns open up in time with the animation. A head
// with single shots stays in WAIT_FOR_SHOOTING_ANIM until OnShotCompleted.
void HydraHead::FireWeapon() {
    // The exchange returns the old value, so the first attack keeps the normal reload time and the
    // shortened one applies from the second on.
    if (std::exchange(alreadyFiredOnce, true))
        for (const Ref<BossWeapon>& weapon : weapons) weapon->defaultWeapon()->UseShortenedReloadTime(true);
    ToggleWeapons(true);
    if (shootingDuration > 0) shootingState = ShootingState::CHANNELING;
}

void HydraHead::ToggleWeapons(bool enabled) {
    for (const Ref<BossWeapon>& weapon : weapons) weapon->shootingHandler->ToggleShooting(enabled, false);
}

// Advances the attack by one frame. It runs after Move in the same Tick, so a new state affects
// the motion from the next frame on.
void HydraHead::UpdateShooting(float step) {
    using enum ShootingState;
    // Counts the time in the present state and moves on when it is up. The timer has to return to
    // 0 because the next state may count with it as well, as SNAP does after SNAP_PREWARN.
    const auto goesOnAfter = [&](float seconds, ShootingState next) {
        if ((shootingTimer += step) < seconds) return false;
        shootingTimer = 0;
        shootingState = next;
        return true;
    };
    switch (shootingState) {
        case WAITING_FOR_ATTACK_SIGNAL: isSnapping = false; break;
        case FIRE_END:
            // The guns are silenced here and not at the end of CHANNELING, so they stay on until
            // the closing clip reports that the shot is complete.
            ToggleWeapons(false);
            shootingState = WAITING_FOR_ATTACK_SIGNAL;
            break;
        case CHANNELING:
            if (goesOnAfter(shootingDuration, CHANNEL_END)) animator->SetTrigger("ChannelEnd");
            break;
        case SNAP_PREWARN:
            // From here to the end of the lunge, damage cannot finish the head off. Each way out
            // of SNAP must lift this again, as the case below and Kill do.
            if (goesOnAfter(SNAPPIN_PREWARN_DURATION, SNAP)) weakSpot->healthHandler->keepHealthAtOne = true;
            break;
        case SNAP:
            if (!goesOnAfter(SNAPPING_DURATION, WAITING_FOR_ATTACK_SIGNAL)) break;
            weakSpot->healthHandler->keepHealthAtOne = false;
            // Makes the next Wiggle choose a fresh box near the resting place, rather than return
            // to the one from before the bite.
            wiggleTimer = 0;
            break;
        case WAIT_FOR_SHOOTING_ANIM:
        case CHANNEL_END: break;        // the head's clips end these states
    }
}

// ---- the head appears

void HydraHead::Extend() {
    using enum NeckController::NeckState;
    if (neckController->state == EXTENDING || neckController->state == EXTENDED) return;
    targetMarker->SetPosition(Ahead(1));
    neckMovement->Reset(true);
    neckController->ChangeNeck(true, false);
    Head().SetLocalAngles(Vec3(0));
    shootingState = ShootingState::WAITING_FOR_ATTACK_SIGNAL;
    // Drops the smoothing speed left from the last life, which would otherwise push the marker off
    // at the first Wiggle.
    currentSpeed = Vec2(0);
}

// Unfolds the head and lets it move, unless it was killed while its neck grew.
void HydraHead::OnHeadExtended() {
    if (!IsAlive()) return;
    Head().SetLocalScale(1);
    // Points the head down and stores the same angle in heading, so that RotateHead turns on from
    // what is seen.
    Head().SetAngles({0, 0, heading = 180});
    targetMarker->SetPosition(Head().Position());
    // A trigger stays set until a transition uses it, so one left over from the last death could
    // end the new appearance.
    animator->ResetTrigger("Death");
    animator->SetEnabled(true);
    animator->speed = 1;
    animator->SetBool("Appearance", true);
    animator->SetTrigger("Reset");
    neckMovement->Toggle(true);
    // For three seconds, the head does not hurt pilots who touch it. That is over before its first bite.
    weakSpot->unit.As<Boss>()->GiveTimeToLeave(weakSpot.Get());
    IsReadyForAction = true;
    ToggleActivity(true);
}

void HydraHead::OnHeadSpawned() {
    finalyReadyToShoot = true;
    shootingTimer = 0;
    weakSpot->colliderHandler->EnableAllColliders(false);
    animator->SetBool("Appearance", false);
    if (hydraHeadHealthBar) hydraHeadHealthBar->SetForcedInvisibility(false);
}

// ---- the head dies

void HydraHead::Kill() {
    // Must come before the damage, since the head may be in the middle of a lunge.
    weakSpot->healthHandler->keepHealthAtOne = false;
    weakSpot->healthHandler->ForcedDamage(weakSpot->healthHandler->hp, false);
}

void HydraHead::OnHeadDeath(int) {
    IsReadyForAction = finalyReadyToShoot = false;
    animator->SetTrigger("Death");
    // Clears attacks that were requested but not yet played; otherwise they could start after the
    // revival.
    for (const char* trigger : {"ChannelStart", "ChannelEnd", "Shot", "BiteStart", "Restart"}) animator->ResetTrigger(trigger);
    animator->SetBool("Appearance", true);
    animator->speed = 0;
    // With the factor back at 0, the next life begins with slow movements again.
    shootingTimer = maxActivityFactor = 0;
    shootingState = ShootingState::WAITING_FOR_ATTACK_SIGNAL;
    ToggleWeapons(false);
    ToggleActivity(false);
    weakSpot->colliderHandler->DisableAllColliders(false);
    if (hydraHeadHealthBar) hydraHeadHealthBar->SetForcedInvisibility(true);
}

void HydraHead::OnHeadExploded() {
    // The neck is drawn in only after the explosion has ended; OnHeadRetracted then stops its
    // movement.
    neckController->ChangeNeck(false, false);
    animator->speed = 0;
}

void HydraHead::OnHeadRetracted() {
    neckMovement->Toggle(false);
    weakSpot->colliderHandler->DisableAllColliders(false);
}

// ---- the head grows again

void HydraHead::Revive(bool withLowHealth) {
    headDeath->object->SetActive(true);
    HealthHandler& health = *weakSpot->healthHandler;
    // Lowers the maximum along with the health. The percentage is a fraction: 1000 points at 0.4
    // give 400.
    if (withLowHealth) health.currentMaxHp = health.GetRealStartHp() * reviveStartingHpPercentage;
    health.ResetHealth(withLowHealth ? health.currentMaxHp : -1);
    Sounds::Play(SoundFxLabel::BossHydraHeadRevive, {.source = weakSpot->object});
    weakSpot->ToggleWeakSpot(true, false);
    for (const Ref<BossWeapon>& weapon : weapons) weapon->defaultWeaponSlot()->object->SetActive(true);
    Extend();
}

// Meant to be called every frame while the head is dead, because each call adds one frame's time.
// The first call also shows the clock.
void HydraHead::ReviveCheck() {
    if (IsAlive()) return;
    if (!reviveDisplayVisible) ToggleReviveClock(true);
    reviveTimer += VaskTime::gameplayAndFX.deltaTime;
    if (reviveTimer < reviveDelayCurrent) return UpdateReviveClock();
    Revive(true);
    ToggleReviveClock(false);
    // Draws the delay for the next death now and restarts the count.
    SetNextReviveTime(engine::Random::Play().Float(regenerationDelayMin, regenerationDelayMax), true);
}

void HydraHead::SetNextReviveTime(float nextReviveTime, bool resetTimer) {
    // The lower limit keeps UpdateReviveClock from dividing by zero.
    reviveDelayCurrent = std::max(0.001f, nextReviveTime);
    if (resetTimer) reviveTimer = 0;
    if (reviveDisplayVisible) UpdateReviveClock();
}

void HydraHead::SetAutoRegeneration(float delayMin, float delayMax) {
    regenerationDelayMin = delayMin;
    regenerationDelayMax = delayMax;
    // Time already waited still counts. If a head has waited 8 seconds and the new delay is 6, the
    // next ReviveCheck revives it.
    SetNextReviveTime(engine::Random::Play().Float(delayMin, delayMax), false);
}

void HydraHead::SetAutoRegeneration(float delayMin, float delayMax, float newReviveStartingHpPercentage) {
    SetAutoRegeneration(delayMin, delayMax);
    reviveStartingHpPercentage = newReviveStartingHpPercentage;
}

void HydraHead::ToggleRegeneration(bool regenerationIsActive, float regenerationFactor) {
    regenerationHealIsActive = regenerationIsActive;
    currentRegenerationFactor = regenerationFactor;
}

// Tick calls this only for a living head that is ready for action, so there is no healing while
// the neck grows.
void HydraHead::Regenerate(float step) { weakSpot->healthHandler->Heal(currentRegenerationFactor * step, nullptr); }

// The ring empties as the return comes nearer: after 3 of 12 seconds it is 0.75 full.
void HydraHead::UpdateReviveClock() { reviveDisplay->UpdateFillAmount(1 - reviveTimer / reviveDelayCurrent); }

void HydraHead::ToggleReviveClock(bool show) {
    constexpr float growing = 0.5f;
    reviveDisplayVisible = show;
    if (show) reviveDisplay->Activate(neckMovement->object, Vec3(0), 1, growing, false);
    else reviveDisplay->HideBar(false);
}

void HydraHead::InstantPermanentReviveClockRemoval() {
    // With the flag down, ReviveCheck on a dead head would ask for the clock again, so those calls
    // should end as well.
    reviveDisplayVisible = false;
    reviveDisplay->HideBar(true);
    reviveDisplay->object->SetActive(false);
}

} // namespace Vask
