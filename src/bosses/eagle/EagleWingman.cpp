/*
 * Controls the eagle's three young, from waiting in the nest to being beaten. LeaveNest moves one
 * from the eagle to the battle area, Activate gives it a target and a place to fly to, and Update
 * brings it there, then makes it vulnerable and lets it fight. The base class holds the state, the
 * protection and the guns, while each subclass supplies its own way of fighting in Active.
 * Movement goes through the motion anchor: the gunner follows it by its own motion, and the other
 * two strafe at its height. Beating one ends in OnBeaten, which silences it for good.
 */
#include "bosses/eagle/EagleWingman.h"

#include "bosses/common/BossWeapon.h"
#include "bosses/eagle/Boss_Eagle.h"
#include "content/ResourceUtil.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/particles/ParticleSystem.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "hud/widgets/ProgressBarRound.h"
#include "motion/MotionHandler.h"
#include "motion/motions/RelativeMotions.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

// ---- while the level loads

EagleWingman::EagleWingman(Boss_Eagle& eagle, SceneObject& ownPart, SceneObject* place, float height, int weaponSlot, float baseSpeed)
    : weakSpot(ownPart.GetInChildren<WeakSpot>(engine::WithInactive)), boss(eagle), weapons(eagle.phases.front().WeaponsInSlot(weaponSlot)),
      actionHeight(height), motionAnchor(place) {
    // The eagle's phases must exist before this runs, because the guns are taken from the first
    // one. The part handed in must contain a weak spot, though it may be inactive.
    constexpr float shownFor = 5, down = -90;
    damageShields = DamageShield::Make("Prefabs/FX/FX_Aircraft/FX_Impact_Shield", 3, weakSpot->object);
    // Shows a shield at each hit while this one cannot be hurt yet; Update removes the handler
    // when the fight begins.
    weakSpot->OnProjectileImpact.Add(this, &EagleWingman::ActivateDamageShield);
    weakSpot->healthHandler->OnDeath.Add(this, &EagleWingman::OnBeaten);
    // The motion follows the anchor, so moving the anchor is how the rest of the code steers.
    baseMotion = std::make_shared<MoveToSpotMotion>(weakSpot.Get(), place, MoveToSpotMotion::RotationType::FIXED, 180.0f, down);
    Motion().baseSpeed = baseSpeed;
    Motion().RegisterBehaviour(baseMotion);
    Motion().RegisterBehaviour(std::make_shared<TiltMotion>(weakSpot.Get(), 1.0f, 30.0f, true, 2.0f));
    Motion().RegisterBehaviour(std::make_shared<RandomHoverMotion>(weakSpot.Get(), 1.0f));
    for (const Ref<BossWeapon>& weapon : weapons) weapon->shootingHandler->SetNewActivationDelay(0, true);
    // Protected and silent until Update finds it at its place.
    ToggleVulnerability(false);
    ToggleShooting(false);
    NPCAircraftInfoHUD::Make()->SetupDisplay(*weakSpot, {0, 35}, 1, shownFor, nullptr);
}

MotionHandler& EagleWingman::Motion() const { return *weakSpot->motionHandler; }

float EagleWingman::Health() const { return weakSpot->healthHandler->GetCurrentHealthPercentage(); }

// ---- coming and going

void EagleWingman::LeaveNest() {
    SceneObject* battle = BattleArea::Instance()->MissionRelated.Get();
    // Keeps the place in the world while changing the parent, so nothing jumps, and from now on
    // the eagle's own movement no longer carries it along. The anchor must change with it.
    weakSpot->object->SetParent(battle, engine::KeepWorld);
    motionAnchor->SetParent(battle, engine::KeepWorld);
    // The motion begins from where the young eagle is now. This has to be set before the updates
    // start below, or the motion would work from an older position.
    Motion().realPosition = weakSpot->object->Position();
    Motion().useRelativeMotion = true;
    Motion().StandStill(false);
    UpdateManager::Instance()->StartUpdating(Motion().updateListNode);
}

void EagleWingman::Activate() {
    GetNewRandomTarget();
    state = State::GETTING_READY;
    // The goal of GettingReady: the middle, at the height of this wingman.
    motionAnchor->SetPosition({0, actionHeight, 0});
    // The motion is held still, so that GettingReady alone moves it and the two do not pull
    // against each other.
    Motion().StandStill(true);
}

void EagleWingman::Update(float deltaTime) {
    // GettingReady moves the wingman as well as testing it, so it must run once per frame in this
    // state. Active is first called in the frame after the arrival. In other states nothing
    // happens here.
    if (state == State::GETTING_READY && GettingReady(deltaTime)) {
        state = State::ACTIVE;
        // From here on hits do damage, so the shield must no longer flash.
        weakSpot->OnProjectileImpact.Remove(this, &EagleWingman::ActivateDamageShield);
        ToggleVulnerability(true);
        ToggleShooting(true);
        TransitionToAction();
    } else if (state == State::ACTIVE) {
        // Counts only during the fight; GetNewRandomTarget sets the timer back.
        if ((huntingTimer += deltaTime) > boss.p1WingmenTargetSwitchDuration) GetNewRandomTarget();
        Active(deltaTime);
    }
}

bool EagleWingman::GettingReady(float deltaTime) const {
    constexpr float speed = 4, isThere = 0.1f;
    const Vec2 goal(motionAnchor->Position()), place = engine::MoveTowards(Vec2(weakSpot->object->Position()), goal, speed * deltaTime);
    weakSpot->object->SetPosition(Vec3(place, 0));
    return glm::distance(place, goal) < isThere;
}

void EagleWingman::Hide() const { weakSpot->object->SetActive(false); }

void EagleWingman::OnBeaten(int) {
    // Set first, so that Update stops moving it and a further hit cannot start the engineer's
    // clock again.
    state = State::BEATEN;
    DoOnBeingBeaten();
    ToggleShooting(false);
    ToggleVulnerability(false);
    weakSpot->colliderHandler->DisableAllCollidersPermanently();
    weakSpot->colliderHandler->SetEnabled(false);
    weakSpot->colliderHandler->AllowUpdate(false);
}

// Destroys this young eagle and moves it below the screen, so that players do not see all three burst at once.
void EagleWingman::KnockOut() {
    constexpr float belowAll = 24;
    // One that is beaten already is not destroyed a second time, but it is still moved away.
    if (!IsBeaten()) Boss::DestroyWeakSpot(weakSpot.Get());
    weakSpot->object->SetPosition(BattleArea::Instance()->object->Position() - Vec3(0, belowAll, 0));
}

// A little more than a third, so that three calls add up to 1.05 times the maximum and no rounding
// leaves a rest of health.
void EagleWingman::DealOneThirdHpDamage() const { weakSpot->healthHandler->ForcedDamage(0.35f * weakSpot->healthHandler->currentMaxHp, true); }

// ---- fighting

void EagleWingman::GetNewRandomTarget() {
    // Restarting the wait here gives each target its full time, the one chosen by Activate
    // included.
    huntingTimer = 0;
    huntingTarget = weakSpot->formationTarget = WingmanManager::Instance()->GetRandomPlayerTarget(weakSpot->formationTarget.Get());
    // All guns aim at the same player as the movement does.
    for (const Ref<BossWeapon>& weapon : weapons) weapon->defaultWeapon()->ChangeTarget(huntingTarget.Get());
}

// The wingman cannot be hurt as long as this member holds the block. Assigning an empty one lets
// go of the former block, so repeated calls do not pile up.
void EagleWingman::ToggleVulnerability(bool vulnerable) { protection = vulnerable ? engine::Block() : weakSpot->Hold(Freedom::BE_HURT); }

void EagleWingman::ToggleShooting(bool enabled) const {
    for (const Ref<BossWeapon>& weapon : weapons) {
        weapon->shootingHandler->ToggleShooting(enabled, true);
        // Begins the timing afresh, so that the time spent silent does not count for the first
        // shots.
        if (enabled) weapon->weaponHandler->ResetAllWeaponShootingTimings(false);
    }
}

void EagleWingman::ActivateDamageShield(Projectile* projectile, Vec2 direction) {
    DamageShield* flash = DamageShield::NextFor(damageShields, *projectile);
    // Without a shield for this projectile the hit simply shows no flash.
    if (!flash) return;
    // The angle is measured from straight up, so a direction of (0, 1) leaves the shield unturned.
    flash->object->SetAngles({0, 0, engine::SignedAngle({0, 1}, direction)});
    flash->object->SetPosition(projectile->object->Position());
    flash->ShieldAgainst(*projectile);
}

// Strafes for one frame and keeps the direction for the next one. The extent is of the area and is
// turned into units here; the height comes from the anchor, which Activate has put at the action
// height.
void EagleWingman::Strafe(float maxSpeed, float relativeExtent, int knots) {
    strafeRight = boss.Strafing(weakSpot->object, strafeRight, strafingSpeedCurrent, maxSpeed, Boss::InBattleArea({relativeExtent, 0}).x,
                                motionAnchor->Position().y, knots, 1);
}

// ---- the gunner

GunnerWingman::GunnerWingman(Boss_Eagle& eagle)
    : EagleWingman(eagle, *eagle.p1WingmanAirgunner, eagle.p1WingmanAirgunnerMotionAnchor.Get(), 0, Boss_Eagle::GUNNER_SLOT, eagle.p1GunnerbaseSpeed) {}

// Releases the hold set by Activate, because the gunner flies by following its anchor. The others
// go on by Strafe.
void GunnerWingman::TransitionToAction() { Motion().StandStill(false); }

// Keeps the gunner in front of the hunted player, where the squad's guns can hit it.
void GunnerWingman::Active(float) {
    constexpr float fastestWithin = 2, ahead = 2.5f;
    // The target or its plane can be missing; the gunner then keeps its last anchor and reload
    // time.
    if (!huntingTarget || !huntingTarget->target) return;
    SceneObject* prey = huntingTarget->target->transform();
    baseMotion->ChangeRotationTarget(prey);
    // The point 2.5 units above the player is pulled back to the nearest one inside the battle
    // area, so a player at the upper edge does not draw the gunner off the screen.
    motionAnchor->SetPosition(BattleArea::Instance()->battleAreaBounds.ClosestPoint(prey->Position() + Vec3(0, ahead, 0)));
    const float distance = glm::distance(Vec2(prey->Position()), Vec2(weakSpot->object->Position()));
    // Up to 2 units away the minimum holds, and beyond that the factor grows with the distance.
    // With the default values, 4 units give (4 - 2) / 4 = 0.5 and so a factor of 0.55, and from 6
    // units on it is 1.
    const float modifier = engine::Lerp(boss.p1GunnerShootingSpeedModMin, boss.p1GunnerShootingSpeedModMax,
                                        engine::Clamp01((distance - fastestWithin) / boss.p1GunnerDistanceReference));
    // The reload time already contains the factor of the last frame, so only the ratio is applied:
    // going from 0.1 to 0.55 multiplies by 5.5. Passing the whole factor would shrink the time
    // frame by frame. The minimum must stay above 0, as it becomes a divisor here.
    const float change = modifier / std::exchange(shootingSpeedModifierPrevious, modifier);
    for (const Ref<BossWeapon>& weapon : weapons) weapon->defaultWeapon()->ModifyReloadTime(change, true);
}

// ---- the aerobat

AerobaticWingman::AerobaticWingman(Boss_Eagle& eagle)
    : EagleWingman(eagle, *eagle.p1WingmanAerobatic, eagle.p1WingmanAerobaticMotionAnchor.Get(), eagle.p1AerobaticStrafingHeight,
                   Boss_Eagle::AEROBATIC_SLOT, eagle.p1AerobaticBaseSpeed) {
    Ref pool = EffectsPool::Instance();
    // The effect is optional; without it the aerobat dodges unseen.
    if (pool && pool->wingmanDodgeEffect)
        dodgeEffect = engine::Instantiate(pool->wingmanDodgeEffect->object, weakSpot->object)->Get<engine::ParticleSystem>();
    dodgeAbility = SceneObject::Make("DodgeAbility", weakSpot->object)->Add<DodgeAbility>();
    dodgeAbility->Intitialize(*weakSpot, *weakSpot->timeRef, eagle.p1AerobaticDodgeChance, false);
    dodgeAbility->ToggleEffect.Add(this, &AerobaticWingman::ToggleDodgeEffect);
}

void AerobaticWingman::Active(float deltaTime) {
    // Draws a new top speed each time the timer runs out, so that the strafing is hard to predict.
    if ((speedChangeTimer -= deltaTime) <= 0) {
        speedChangeTimer = boss.p1AerobaticSpeedChangeDuration;
        strafingSpeedCurrentMax = engine::Random::Play().Float(boss.p1AerobaticStrafingSpeedMin, boss.p1AerobaticStrafingSpeedMax);
    }
    Strafe(strafingSpeedCurrentMax, boss.p1AerobaticStrafingExtent, 2);
}

void AerobaticWingman::ToggleDodgeEffect(bool show) {
    if (!dodgeEffect) return;
    if (!show) return dodgeEffect->Stop();
    dodgeEffect->Play();
    // Sorted again at each showing, so that the effect fits the layer the aerobat is in at that
    // moment.
    LayerManager::SortRelative(dodgeEffect->object->GetAllInChildren<engine::Renderer>(engine::WithInactive), weakSpot.Get(), RelativeHeight::STAY,
                               RelativeHeight::SAME);
}

void AerobaticWingman::DoOnBeingBeaten() {
    dodgeAbility->SetEnabled(false);
    // Needed in case the aerobat is beaten in the middle of a dodge, while the effect is still
    // showing.
    ToggleDodgeEffect(false);
}

// ---- the engineer

EngineerWingman::EngineerWingman(Boss_Eagle& eagle)
    : EagleWingman(eagle, *eagle.p1WingmanEngineer, eagle.p1WingmanEngineerMotionAnchor.Get(), eagle.p1EngineerStrafingHeight,
                   Boss_Eagle::ENGINEER_SLOT, eagle.p1EngineerBaseSpeed) {
    // Added to the handlers of the base class. It stays when the shield's handler is removed, as
    // the hits that matter here come during the fight.
    weakSpot->OnProjectileImpact.Add(this, &EngineerWingman::StartClock);
    const SceneObject* clock = ResourceUtil::LoadResourcePrefab("Prefabs/UI/ProgressBar_Round", DLC::BASE_GAME);
    crankItUpDisplay = engine::Instantiate(clock, ScreenEffects::Instance()->object)->Get<ProgressBarRound>();
    crankItUpDisplay->HideBar(true);
}

void EngineerWingman::Active(float deltaTime) {
    // Comes before the strafing, so that a repair finished in this frame already speeds up the
    // movement.
    if (pushItToTheMax) CheckTimeToCrankItUp(deltaTime);
    Strafe(boss.p1EngineerStrafingSpeed * current.speed, boss.p1EngineerStrafingExtent, 4);
}

void EngineerWingman::StartClock(Projectile*, Vec2) {
    // Only a hit during the fight counts, and further hits while the clock runs do not restart it.
    // The state is tested first, so an early hit leaves the flag untouched.
    if (state == State::ACTIVE && !std::exchange(pushItToTheMax, true)) ToggleCrankClock(true);
}

void EngineerWingman::CheckTimeToCrankItUp(float deltaTime) {
    crankItUpTimer += deltaTime;
    // The bar empties: with a duration of 4 seconds, three quarters are left after one second.
    crankItUpDisplay->UpdateFillAmount(1 - crankItUpTimer / boss.p1EngineerCrankItUpDuration);
    if (crankItUpTimer < boss.p1EngineerCrankItUpDuration) return;
    // Clears the timer and the flag, so that the next hit can start a new clock.
    ToggleCrankClock(false);
    CrankItUp();
}

void EngineerWingman::CrankItUp() {
    if (boss.p1EngineerCrankItUpFx) boss.p1EngineerCrankItUpFx->Restart();
    HealthHandler& health = *weakSpot->healthHandler;
    // Healing comes before the limit below, so the engineer goes on repairing itself even when its
    // values no longer change.
    health.Heal(health.currentMaxHp * boss.p1EngineerHealingFactor, nullptr);
    if (extremeCounter >= boss.p1EngineerExtremeValue) return;

    // The part of the way to the extreme values: the fourth of 8 repairs gives 0.5, which means a
    // speed factor of 1.75 and a reload factor of 0.75.
    const float part = float(++extremeCounter) / float(boss.p1EngineerExtremeValue);
    const Factors former = std::exchange(current, {.reload = engine::Lerp(1.0f, boss.p1EngineerReloadFactorExtreme, part),
                                                   .burst = engine::Lerp(1.0f, boss.p1EngineerBurstFactorExtreme, part),
                                                   .maxHp = engine::Lerp(1.0f, boss.p1EngineerMaxHpFactorExtreme, part),
                                                   .speed = engine::Lerp(1.0f, boss.p1EngineerSpeedFactorExtreme, part)});
    // The factors refer to the original values, but the current maximum already contains the
    // former factor, so that one is divided out. From 100, the first repair leads to about 95.8
    // and the second to about 91.7.
    const float maximum = health.currentMaxHp * current.maxHp / former.maxHp;
    // Health is cut to the new maximum, since the healing above was measured against the larger
    // one.
    health.SetSpawnHP(std::min(health.hp, maximum), maximum);
    for (const Ref<BossWeapon>& weapon : weapons) {
        // Ratios again, for the same reason: over all the repairs they multiply to exactly the
        // extreme factor.
        weapon->defaultWeapon()->ModifyReloadTime(current.reload / former.reload, false);
        weapon->defaultWeapon()->ModifyBurstTime(current.burst / former.burst);
    }
}

void EngineerWingman::ToggleCrankClock(bool show) {
    constexpr float growing = 0.5f;
    // Cleared on showing and on hiding alike, so each countdown begins at zero.
    crankItUpTimer = 0;
    pushItToTheMax = show;
    if (show) crankItUpDisplay->Activate(weakSpot->object, {0, 1.75f, 0}, 1, growing, false);
    else crankItUpDisplay->HideBar(false);
}

// Takes the clock off the screen if the engineer is beaten before it has run out.
void EngineerWingman::DoOnBeingBeaten() { ToggleCrankClock(false); }

} // namespace Vask
