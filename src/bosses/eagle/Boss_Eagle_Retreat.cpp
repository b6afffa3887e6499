/*
 * Runs the last two phases of the eagle's fight. Phase3 sends balls of lightning to free places
 * while the eagle strafes; a scream interrupts both until its animation clip calls EagleScream and
 * a short wait has passed. P3PhaseEnded clears the screen and lets the eagle flee, and Phase4
 * takes over from that escape, arms the squad with rockets and keeps the eagle strafing near the
 * upper edge. Parricide decides each time it is asked whether the eagle may fall yet, and
 * P4PhaseEnded starts SkyFall. Both phases share the strafing direction and speed, so each sets
 * the speed to zero before it relies on it.
 */
#include "bosses/eagle/Boss_Eagle.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/Camera.h"
#include "flow/game/GameController.h"
#include "missions/drops/DropManager.h"
#include "motion/MotionHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/shots/DamagingArea.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// ---- ball lightning

bool Boss_Eagle::SmallElectroEggAnchors::HasActiveProjectile() {
    // Asking also tidies up: a ball that is neither being emitted nor flying is forgotten here,
    // which frees its place for CheckForElectrobombs.
    const bool isUp = projectile && (projectile->state == ProjectileState::EMISSION || projectile->state == ProjectileState::FLYING);
    if (!isUp) projectile = nullptr;
    return isUp;
}

void Boss_Eagle::SmallElectroEggAnchors::KillIt() {
    if (HasActiveProjectile()) projectile->healthHandler->KillIt(nullptr, true);
}

Routine Boss_Eagle::Phase3() {
    enrage.Reset(p3EnrageStartTime, p3EnrageMaxTime);
    shootingPatternModule.Reset(p3Weapons);
    // The gun must not fire by itself, because CheckForElectrobombs spawns its balls one by one
    // with a timer of its own.
    electroBombWeapon->shootingHandler->ToggleShooting(false, true);
    for (; !phases[2].AllWeakspotsDestroyed(); co_await NextFrame()) P3Action();
}

void Boss_Eagle::P3Action() {
    enrage.UpdateEnragedFactor(DeltaTime());
    shootingPatternModule.Update();
    // Comes before the test of the pause, so that strafing and lightning stop in the very frame in
    // which the scream begins. During the pause the enrage factor and the gun pattern still go on,
    // but the lightning timer stands still.
    P3EvaluateShootingPatternSignal();
    if (pauseForEagleScream) return;
    // The x is how far the eagle strafes from the middle: 0.3 means three tenths of the way to the
    // edge. The height is the one at which it rested in the phase before.
    const Vec2 lane = InBattleArea({p3EagleStrafingExtent, p2MotionCenter.y});
    strafeRight = Strafing(object, strafeRight, currentStrafingSpeed, p3EagleMaxStrafingSpeed, lane.x, lane.y, 2, 1);
    CheckForElectrobombs();
}

void Boss_Eagle::P3EvaluateShootingPatternSignal() {
    if (shootingPatternModule.signal != P3_SCREAM) return MoveHead(shootingPatternModule.signal);
    // Done once per scream; in the later frames of the same signal only the targeting timer below
    // runs on.
    if (shootingPatternModule.SignalBegan(P3_SCREAM)) {
        Animate("HearMeScream");
        pauseForEagleScream = true;
        eagleScreamTargetingTimer = eagleScreamTargetingDuration;
    }
    // The head follows its target until this timer runs out and is then left as it is for the rest
    // of the signal.
    if ((eagleScreamTargetingTimer -= DeltaTime()) > 0) MoveHead(TARGETING);
}

// Called by the animation clip. Nothing else ends the pause, so a scream clip without this call
// would leave the eagle hovering without lightning.
void Boss_Eagle::EagleScream() {
    GiantEagle::EagleScream();
    Start(DelayedStrafingActivation());
}

Routine Boss_Eagle::DelayedStrafingActivation() {
    co_await WaitOn(*timeRef, 2);
    pauseForEagleScream = false;
    // The eagle gathers speed anew instead of going on with the speed it had before the scream.
    currentStrafingSpeed = 0;
}

// When it is time for the next ball of lightning, fires it to a random place that has none.
void Boss_Eagle::CheckForElectrobombs() {
    if ((electroBombShooTingtimer += DeltaTime()) < enrage.Between(electroBombShootingDelayBase, electroBombShootingDelayEnraged)) return;
    // Reset before a place is looked for: if all places are taken, this shot is dropped and the
    // next try comes a full interval later.
    electroBombShooTingtimer = 0;
    // Shuffling first makes the first free place a random one. The order of the anchors carries no
    // meaning, so it may change.
    VaskUtil::Shuffle(electroBombAnchors);
    const auto place = std::ranges::find_if(electroBombAnchors, [](SmallElectroEggAnchors& one) { return !one.HasActiveProjectile(); });
    if (place == electroBombAnchors.end()) return;
    const Ref<DamagingAreaToPosition> ball = Ref(electroBombWeapon->defaultWeapon()->ForcedSingleProjectileSpawn(0)).As<DamagingAreaToPosition>();
    // The cast gives null if the gun's projectile is of another kind; the place then stays free.
    if (!ball) return;
    ball->moveToPosition = true;
    ball->targetPosition = place->anchor->Position();
    // The modifier changes only the health the ball starts with, not its maximum: 0.5 would give a
    // ball with half of its health left.
    ball->healthHandler->SetHP(ball->healthHandler->currentMaxHp * electroBombHpModifier, ball->healthHandler->currentMaxHp);
    place->projectile = ball.Get();
}

void Boss_Eagle::P3PhaseEnded() {
    for (const Ref<BossWeapon>& weapon : p3Weapons.weapons)
        if (weapon) weapon->weaponHandler->DisableParentedProjectiles(false);
    // The balls hang at their places independently of the guns, so they have to be destroyed one
    // by one.
    for (SmallElectroEggAnchors& place : electroBombAnchors) place.KillIt();
    // Stays so during the retreat; P4PhaseEnded allows drops again.
    GameController::Instance()->dropManager->DisableDrops = true;
    escape = Start(TurnTail(p2ChargeSpeed));
}

// ---- the retreat

Routine Boss_Eagle::Phase4() {
    Stop(escape);                                       // after a skip the eagle may still be leaving
    LookAhead();
    ArmSquadWithRockets();
    const BattleArea& battle = *BattleArea::Instance();
    // Starts 2 units above the extended battle area, so that the eagle comes into view from the
    // top.
    object->SetPosition({battle.object->Position().x, battle.battleAreaExtendedBounds.Max().y + 2, 0});
    object->SetLocalAngles({0, 0, initialAngle - 180});
    shootingPatternModule.Reset(p4Weapons);
    co_await FlyTo(InBattleArea({0, p4FallbackHeight}), p4IntroFallbackSpeed);
    currentStrafingSpeed = 0;
    // This loop has no end of its own. Whether the eagle is beaten is answered by Parricide.
    for (;; co_await NextFrame()) P4Action();
}

// Turns the squad's guns into rocket launchers, those of power-ups too, but not turrets.
void Boss_Eagle::ArmSquadWithRockets() {
    for (Wingman* plane : WingmanManager::Instance()->GetGoodGuys(true, false)) {
        // The guns are reset and their attached projectiles removed before the exchange, so that
        // no beam of an old gun stays on a plane that now fires rockets.
        plane->weaponHandler->ResetWeapons();
        plane->weaponHandler->DisableParentedProjectiles(false);
        for (const Ref<WeaponSlot>& slot : plane->weaponHandler->weaponSlots)
            for (const Ref<Weapon>& weapon : slot->weapons) {
                // The order of the tests matters, since each pointer is checked before it is
                // followed. Guns without projectile data, or marked as not exchangeable, stay as
                // they are.
                const bool isExchangeable = weapon && !slot->IsTurret() && weapon->weaponData && weapon->weaponData->projectileWeaponData &&
                                            !weapon->weaponData->projectileWeaponData->notExchangeable;
                if (!isExchangeable) continue;
                weapon->UpdateWeaponValues(rocketReloadTime, 1, rocketData.get());
                weapon->m_ProjectileName = rocketName;
            }
    }
}

void Boss_Eagle::P4Action() {
    if (eagleIsAlive) shootingPatternModule.Update();
    const Vec2 lane = InBattleArea({p4EagleStrafingExtent, p4FallbackHeight});
    strafeRight = Strafing(object, strafeRight, currentStrafingSpeed, p4EagleMaxStrafingSpeed, lane.x, lane.y, 0, 1);
}

// Returns whether the eagle has been shot down. Over the parts of the map where it must not fall, it keeps its last point of
// health.
bool Boss_Eagle::Parricide() {
    // The height of the background camera tells which part of the map is below. Both boundaries
    // count as inside: with 0 and 80, a y of 80 lets the eagle fall, and 80.5 does not.
    const float place = CameraSystem::Instance()->backgroundCamera->object->Position().y;
    const bool mayFall = place >= lowerBoundaryForDeath && place <= upperBoundaryForDeath;
    // Set before the weak spots are asked, and in both directions, so the protection ends as soon
    // as the camera is back between the boundaries.
    for (const Ref<WeakSpot>& spot : phases[3].weakSpotList) spot->healthHandler->keepHealthAtOne = !mayFall;
    return phases[3].AllWeakspotsDestroyed();
}

void Boss_Eagle::P4PhaseEnded() {
    engine::LogInfo("Defeated EagleBoss at: ", CameraSystem::Instance()->backgroundCamera->object->Position().y);
    GameController::Instance()->dropManager->DisableDrops = false;
    eagleIsAlive = false;
    motionHandler->FadeOutRelativeMotion(4);
    Animate("Fall");
    Sounds::Play(SoundFxLabel::BossEagleCry_1, {.source = object, .alwaysHearable = true});
    Start(SkyFall());
}

Routine Boss_Eagle::SkyFall() {
    // The start is taken once, and each frame sets the position between it and the end, so other
    // movement of this object does not add up.
    const Vec3 start = object->Position(), end(p4DeathLocation, 0);
    float scale = 1, tilt = 0;
    for (Tween fall(*timeRef, p4DeathStruggleDuration); fall; co_await fall.Next()) {
        object->SetPosition(engine::Lerp(start, end, fall.Part()));
        const float next = engine::Lerp(1.0f, p4DeathFinalScaleModifier, fall.Part());
        // Multiplies by the change since the last frame, so that a scale the object had before is
        // kept. With a final modifier of 0.2 the factor is 0.6 halfway; coming from 0.8, this
        // frame multiplies by 0.75.
        object->SetLocalScale(object->LocalScale() * (next / std::exchange(scale, next)));
        const float nextTilt = engine::Lerp(0.0f, p4finalDeathTilt, fall.Part());
        // The tilt is likewise added as a difference, on top of the angles the eagle has when it
        // begins to fall.
        object->SetLocalAngles(object->LocalAngles() + Vec3(nextTilt - std::exchange(tilt, nextTilt), 0, 0));
    }
    animatorSpeedFactor = 0;
    if (theEagleHasLanded) theEagleHasLanded->Activate();
    Sounds::Play(SoundFxLabel::BossExplosion, {.source = object, .alwaysHearable = true});
    idleSound.StopNow();
}

} // namespace Vask
