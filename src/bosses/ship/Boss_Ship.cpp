/*
 * Sets up the ship's weapons and anchors and holds the moves that its phases share. UpdateShooting
 * takes the current signal from the shooting patterns, and ApplyShootingTrigger turns it into a
 * turn of the gun, a glow of the eyes or a thrown anchor. UpdateAnchors throws on a timer instead,
 * with a delay that UpdateAnchorRage sets from the boss's rage. Both ways end in the same two
 * anchor controllers, which refuse a new attack while one goes on. Preload has to come first,
 * since it prepares the anchors and the pattern weapons.
 */
#include "bosses/ship/Boss_Ship.h"

#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "bosses/ship/AnchorController.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "wingmen/Wingman.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Boss_Ship, Boss, modifiedScaleAltitudeLow, leftEyeGlow, rightEyeGlow, pipesLeft, pipesRight, anchorLeftController,
       anchorRightController, anchorExtensionDuration, anchorRetractionDuration, anchorSwingSpeedMax, anchorSwingDuration,
       anchorPrewarnGlowCount, P1BigCanonAnchor, p1BigGunRotationSpeed, p1BigGunRotationMaxAngle, p1DiveDownDuration, p1BackOffDuration,
       p1TimeToDestroyEngine, p1BarrelWeaponActivityDuration, p1AnchorAttackDelayBase, p1AnchorAttackDelayEnraged, p1AnchorMaxDeltaAngle,
       p1AnchorPrewarnDurationBase, p1AnchorPrewarnDurationEnraged, p1EnrageStartTime, p1EnrageMaxTime, p1StartPosition, p1EndPosition,
       p1StartMaxMovementSpeed, p1StrafingSpeedHorizontal, p1StrafingSpeedVertical, p1StrafeHorizontalMin, p1StrafeHorizontalMax,
       p1StrafeVerticalMin, p1StrafeVerticalMax, p1DestroyEngineBackgroundScrollSpeed, p1DestroyDefenseBackgroundScrollSpeed,
       p1TurretInitialAngles, burningSteamAttackDelayBase, burningSteamAttackDelayEnraged, cannonDestruction, cannonRepair,
       chimneyDestruction, fireTurretsDestruction, diveText, repairText, p3EyeGlowPrewarnDuration, p3ShipPosition, p3BackgroundScrollSpeed,
       p3AnchorAttackDelayBase, p3AnchorAttackDelayEnraged, p3AnchorMaxDeltaAngle, p3AnchorExtensionMax, p3AnchorPrewarnDurationBase,
       p3AnchorPrewarnDurationEnraged, p3EnrageStartTime, p3EnrageMaxTime, p3AirMineSpawnTimingBase, p3AirMineSpawnTimingEnraged,
       p3EnemySpawnTimingBase, p3EnemySpawnTimingEnraged, airMinePrefab, airMineHealth, airMineCollisionDamage, airMineCollisionRadius,
       airMineSpawnCountMin, airMineSpawnCountMax, spawnUnitID, spawnSequences, zeppelinLeftFire, zeppelinLeftBurningSpot,
       zeppelinRightFire, zeppelinRightBurningSpot, zeppelinLeftObject, zeppelinRightObject, burningRopes, ropes, breakingUp,
       fallDownCurve, finalExplosion, finalcrashDuration, finalScaleFactor, pipesBlinkDurationMin, pipesBlinkDurationMax)

BossNeeds Boss_Ship::Needs() const {
    // The entries of `phases` stand in the order in which GeneratePhases adds the phases. `fields`
    // repeats member names as text, which the compiler does not check, so a renamed member must be
    // renamed here too. The code below uses the anchors, the eyes and P1BigCanonAnchor without a
    // null check.
    return {.phases = {{.weakSpots = 2, .guns = 2, .slots = {BARRELS, FIRE_TURRET}, .patterns = true}, {.weakSpots = 2, .patterns = true}},
            .fields = {"leftEyeGlow", "rightEyeGlow", "pipesLeft", "pipesRight", "anchorLeftController", "anchorRightController",
                       "P1BigCanonAnchor", "p1TurretInitialAngles", "cannonDestruction", "cannonRepair", "chimneyDestruction",
                       "airMinePrefab", "zeppelinLeftFire", "zeppelinLeftBurningSpot", "zeppelinRightFire", "zeppelinRightBurningSpot",
                       "zeppelinLeftObject", "zeppelinRightObject", "breakingUp", "finalExplosion"}};
}

std::vector<std::string> Boss_Ship::specialSignalNames() const {
    // The names stand in the order of the enum Signal, so that a name's position is its value:
    // "Ping_Pong" is at 2, as is PING_PONG. Add or move entries in both places together.
    return {"New_Target", "Targeting", "Ping_Pong", "Rese_tRotation", "Drop_Dat_ANCHOR", "Drop_All_ANCHORS",
            "Left_Eye_Prewarm", "Right_Eye_Prewarm", "Both_Eye_Prewarm", "Prewarm_Fade"};
}

void Boss_Ship::GeneratePhases() {
    // The order gives the index: Phase1 is 0 and Phase3 is 1. Tick, EndCurrentPhase and
    // GetNextPhaseIndex compare with these numbers.
    AddPhase({.script = &Boss_Ship::Phase1, .PhaseIsFinished = &Boss_Ship::P1EngineDestroyed, .PhaseEnded = &Boss_Ship::P1PhaseEnded});
    AddPhase({.script = &Boss_Ship::Phase3, .PhaseIsFinished = &Boss_Ship::P3ZeppelinsDestroyed, .PhaseEnded = &Boss_Ship::P3PhaseEnded});
}

void Boss_Ship::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    // ALTITUDE::LOW is shared, so the new scale holds for everything that uses this altitude, not
    // just for the ship.
    ALTITUDE::LOW.scaleFactor = modifiedScaleAltitudeLow;
    Boss::Preload(data, bossEventData);
    SetupAirMines();
    SetupDefense();
    SetupZeppelins();
    SetupAnchors();
    p1Weapons = PrepareShootingPatternWeapons(0);
    p2Weapons = PrepareShootingPatternWeapons(1);
    ResetPingPong(p1BigGunRotationMaxAngle);
    shootingPatternModule = ShootingPatternModule(p1Weapons, timeRef);
}

void Boss_Ship::SetupAnchors() {
    // The swing speed counts degrees of the swing's phase, not of the anchor's own angle. At 80, a
    // swing from side to side takes 180 / 80 = 2.25 seconds, whatever maxDeltaAngle is. Only the
    // right anchor starts clockwise, so the two swing as mirror images.
    for (AnchorController* anchor : Anchors())
        anchor->Initialize(*this, {.extensionDuration = anchorExtensionDuration,
                                   .retractionDuration = anchorRetractionDuration,
                                   .swingSpeed = glm::radians(anchorSwingSpeedMax),
                                   .swingDuration = anchorSwingDuration,
                                   .startSwingClockwise = anchorRightController == anchor,
                                   .extensionMax = p1AnchorExtensionMax,
                                   .maxDeltaAngle = p1AnchorMaxDeltaAngle,
                                   .prewarnDuration = p1AnchorPrewarnDurationBase,
                                   .prewarnGlowCount = anchorPrewarnGlowCount});
}

// The ship is drawn below all that flies, at every altitude. Its guns are visible from the start, but on the deck the fire
// turrets and the gun that throws barrels hold their fire until the squad dives.
void Boss_Ship::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    LayerManager::SetSortingLayer(baseRenderer, SortingLayers::ALTITUDE_LOW, RelativeSorting::BOTTOM);
    LayerManager::MoveSortingOrder(baseRenderer, -100);
    for (const Ref<BossWeapon>& weapon : phases[0].bossWeaponUnits) {
        weapon->EnableBossWeapon(true);
        if (!weapon->trigger) weapon->shootingHandler->ToggleShooting(false, false);
    }
    // Both trigger fields start as NEW_TARGET, so a pattern that opens with this signal is no
    // change and picks nobody in ApplyShootingTrigger. The gun gets its first target here.
    currentPhaseTarget = WingmanManager::Instance()->GetRandomPlayerTarget(currentPhaseTarget.Get());
}

void Boss_Ship::Tick() {
    // Steam needs a living chimney as well as the first phase, so it ends with the chimney even if
    // the phase goes on.
    if (!VaskTime::isPaused && currentPhaseIndex == 0 && !chimney->healthHandler->IsDead()) EmitBurningSteam();
    Boss::Tick();
}

void Boss_Ship::EndCurrentPhase() {
    // Rounding up makes the damage at least as large as the health that is left: 0.4 becomes 1.
    for (const Ref<WeakSpot>& spot : CurrentWeakSpots()) spot->healthHandler->DealDamage(std::ceil(spot->healthHandler->hp), nullptr, false);
    // The chimney may be shut against damage at this moment, so the loop alone might not end the
    // phase.
    if (currentPhaseIndex == 0) DestroyChimney();
}

// ---- moving

void Boss_Ship::TwoDimensionalStrafing() {
    const Vec3 from = object->Position();
    object->SetPosition({strafeX.Step(from.x, p1StrafingSpeedHorizontal, DeltaTime()), strafeY.Step(from.y, p1StrafingSpeedVertical, DeltaTime()), from.z});
}

// ---- its rage

void Boss_Ship::RestartRage(float startTime, float maxTime, float anchorDelay) {
    enrage.Reset(startTime, maxTime);
    // The first throw after a restart waits for the whole delay, however long the timer had
    // already run.
    anchorTimer = 0;
    currentAnchorAttackDelay = anchorDelay;
}

void Boss_Ship::UpdateAnchorRage(Vec2 attackDelay, Vec2 prewarnDuration) {
    enrage.UpdateEnragedFactor(DeltaTime());
    // Replaces the delay that RestartRage set. The timer runs on, so a shorter delay can make a
    // throw due at once.
    currentAnchorAttackDelay = enrage.Between(attackDelay.x, attackDelay.y);
    for (AnchorController* anchor : Anchors()) anchor->SetPrewarnDuration(enrage.Between(prewarnDuration.x, prewarnDuration.y));
}

// ---- the signals in its shooting patterns

void Boss_Ship::UpdateShooting() {
    // Without a new signal the old one stays in force, and is applied again in every frame.
    if (shootingPatternModule.Update()) currentShootingTrigger = shootingPatternModule.signal;
    // The swing's counter and the glow's timer start afresh before the new signal is applied. A
    // signal to throw an anchor counts as a change too.
    if (currentShootingTrigger != lastShootingTrigger) {
        ResetPingPong(p1BigGunRotationMaxAngle);
        p3GlowTimer = 0;
    }
    p3GlowTimer += DeltaTime();
    ApplyShootingTrigger();
    // Must come after ApplyShootingTrigger, which needs the previous signal to notice a new
    // NEW_TARGET and to go back after a throw.
    lastShootingTrigger = currentShootingTrigger;
}

// Does what the shooting pattern's signal says. After a signal to throw an anchor, the signal before it holds again.
void Boss_Ship::ApplyShootingTrigger() {
    if (currentShootingTrigger == DROP_ANCHOR || currentShootingTrigger == DROP_ALL_ANCHORS) {
        // The result is ignored: a throw that an anchor refuses is dropped, whereas UpdateAnchors
        // tries again.
        currentShootingTrigger == DROP_ANCHOR ? AnchorTargetAttack() : AnchorSwingAttack();
        // Otherwise the throw would be tried again in every frame until the next signal.
        currentShootingTrigger = lastShootingTrigger;
    }
    SceneObject& gun = *P1BigCanonAnchor;
    const float turn = p1BigGunRotationSpeed * DeltaTime();
    switch (currentShootingTrigger) {
        case NEW_TARGET:
            // Picks only in the frame in which the signal arrives, or the target would change from
            // frame to frame.
            if (lastShootingTrigger != NEW_TARGET) currentPhaseTarget = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
            break;
        case TARGETING:
            // With no target left, the gun keeps its angle.
            if (currentPhaseTarget && currentPhaseTarget->target) RotateTowards(&gun, currentPhaseTarget->target->transform(), p1BigGunRotationSpeed, DeltaTime());
            break;
        case PING_PONG: return PingPong(turn, gun);
        case RESET_ROTATION: return gun.SetLocalAngles({0, 0, engine::MoveTowardsAngle(gun.LocalAngles().z, 0, turn)});
        case LEFT_EYE: return Prewarn(*leftEyeGlow);
        case RIGHT_EYE: return Prewarn(*rightEyeGlow);
        case BOTH_EYES:
            Prewarn(*leftEyeGlow);
            return Prewarn(*rightEyeGlow);
        case EYES_FADE:
            // The factor reaches 0 once the signal has held for one second, so the eyes are dark
            // by then.
            for (const auto& eye : {leftEyeGlow, rightEyeGlow}) eye->color.a *= 1 - engine::Clamp01(p3GlowTimer);
            break;
        default: break;
    }
}

void Boss_Ship::PingPong(float rotationDelta, SceneObject& toRotate) {
    const float turn = ping ? rotationDelta : -rotationDelta;
    toRotate.SetLocalAngles(toRotate.LocalAngles() + Vec3(0, 0, turn));
    pingPongAngleCounter += turn;
    // Past the limit, the sign of the counter sets the way back. With a limit of 30, the gun turns
    // back at 30 and again at -30. A frame that is still beyond the limit sets the same direction
    // again, so the gun does not jitter there.
    if (std::abs(pingPongAngleCounter) >= maxPingAngle) ping = pingPongAngleCounter < 0;
}

void Boss_Ship::ResetPingPong(float newMaxAngle) {
    // The counter measures from the gun's angle at this moment, not from straight ahead, so that
    // angle becomes the middle of the swing. `ping` keeps its value, and with it the direction.
    pingPongAngleCounter = 0;
    maxPingAngle = newMaxAngle;
}

void Boss_Ship::Prewarn(engine::SpriteRenderer& eye) const { eye.color.a = GlowPulse(p3GlowTimer / p3EyeGlowPrewarnDuration, 2); }

// `glow` is passed by value because the coroutine goes on after the caller's statement has ended.
// The fade starts from the present alpha, so a dim light does not flash up first.
Routine Boss_Ship::FadeOut(Ref<engine::SpriteRenderer> glow, float seconds) {
    const float alpha = glow->color.a;
    for (Tween fade(*timeRef, seconds); fade; co_await fade.Next()) glow->color.a = alpha * (1 - fade.Part());
}

// ---- its anchors

std::array<AnchorController*, 2> Boss_Ship::Anchors() const { return {anchorLeftController.Get(), anchorRightController.Get()}; }

// Throws an anchor at a random pilot, on the side of the battle area where more pilots fly.
bool Boss_Ship::AnchorTargetAttack() {
    Ref wingmen = WingmanManager::Instance();
    std::vector<Wingman*> left, right;
    // A pilot exactly in the middle counts as left.
    for (Wingman* wingman : wingmen->GetGoodGuys(false, true))
        (wingman->object->Position().x > BattleArea::Instance()->object->Position().x ? right : left).push_back(wingman);
    // On a tie the left anchor is thrown. The fuller list is empty only if there are no pilots at
    // all.
    const bool isRight = left.size() < right.size();
    const Wingman* victim = VaskUtil::ChooseRandomly(isRight ? right : left);
    // The position is handed over by value, so the anchor gets the place where the pilot is now
    // and not the pilot to follow. False means no victim or a busy anchor.
    return victim && (isRight ? anchorRightController : anchorLeftController)->DropDatAnchor(wingmen->leader->altitude, victim->object->Position(), false);
}

bool Boss_Ship::AnchorSwingAttack() {
    ALTITUDE* playerAltitude = WingmanManager::Instance()->leader->altitude;
    // The left anchor is asked only after the right one has begun, so true means that both swing.
    return anchorRightController->DropDatAnchor(playerAltitude, true) && anchorLeftController->DropDatAnchor(playerAltitude, true);
}

void Boss_Ship::UpdateAnchors(bool swingAttack) {
    if ((anchorTimer += DeltaTime()) < currentAnchorAttackDelay) return;
    // The timer restarts only after a successful throw. If the anchors are busy when the delay of
    // 4 seconds is over, each further frame tries again, and the next delay counts from the throw
    // itself.
    if ((swingAttack && AnchorSwingAttack()) || AnchorTargetAttack()) anchorTimer = 0;
}

void Boss_Ship::DisarmAnchors() {
    // The attacks still run to their end, so new throws can be refused for a while after this.
    for (AnchorController* anchor : Anchors()) anchor->RetractAnchorNow();
}

} // namespace Vask
