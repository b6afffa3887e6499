/*
 * Runs the ship's first phase as a round of four steps: strafing until the cannon is dead, diving
 * to the deck, one pass along it, and backing off. Phase1 repeats this round without an exit of
 * its own, and P1EngineDestroyed gives the condition that finishes the phase. P1DiveDown clears
 * attackingDefense and P1BackOff sets it again, so a chimney that falls during the pass counts
 * once the ship has backed off. The explosion handlers act on the routines through shared state:
 * the chimney's death moves p1EndPosition, which cuts the pass short. Burning steam runs beside
 * all this as a small state machine.
 */
#include "bosses/ship/Boss_Ship.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/ExtendGunBarrel.h"
#include "bosses/common/Switcher.h"
#include "bosses/ship/AnchorController.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "wingmen/Wingman.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

static constexpr std::size_t shipCannonGun = 0, shipSteamGun = 1;

static bool IsAPlayerThere() { return WingmanManager::Instance()->AtLeastOnePlayerAliveAndActiveInBattleArea(); }

// P1DestroyEngine calls this with false in each frame once the barrels' time is up, so switching
// off has to bear repetition. A gun without an ExtendGunBarrel just has its shooting switched.
static void ToggleDeckGun(const BossWeapon& gun, bool enabled) {
    gun.shootingHandler->ToggleShooting(enabled, false);
    gun.shootingHandler->ToggleOutsideShooting(enabled);
    if (!enabled) gun.defaultWeapon()->DeactivatePrewarmObject();
    if (auto* barrel = gun.object->GetInChildren<ExtendGunBarrel>(engine::WithInactive))
        enabled ? barrel->Extend(gun.timeRef) : barrel->Retract(gun.timeRef);
}

void Boss_Ship::SetupDefense() {
    const BossPhase& phase = phases[0];
    cannon = phase.weakSpotList[0];
    cannon->healthHandler->OnDeath.Add(this, &Boss_Ship::CannonExplosion);
    cannon->colliderHandler->SetColliderType(ColliderType::GROUND);
    chimney = phase.weakSpotList[1];
    chimney->healthHandler->OnDeath.Add(this, &Boss_Ship::ChimneyExplosion);
    chimney->colliderHandler->limitedToBattleArea = false;

    burningSteam = phase.bossWeaponUnits[shipSteamGun];
    burningSteam->UseTrigger();
    // The delay covers two stages, the glow swelling and the glow fading, so each gets half: a
    // delay of 6 seconds gives 3 and 3.
    burningSteamAttackDelayHalf = burningSteamAttackDelayBase / 2;
    pipesLeft->color.a = pipesRight->color.a = 0;
    barrels = phase.WeaponsInSlot(BARRELS).back();
    fireTurrets = phase.WeaponsInSlot(FIRE_TURRET);
    LayFireTurrets();           // aims them already, otherwise they would turn round in the first frame of the fight
    for (const Ref<BossWeapon>& gun : phase.bossWeaponUnits)
        if (gun->slotID == CHIMNEY_GUN || gun->slotID == BARRELS) gun->battleAreaCheckTransform = battleAreaCheckTransform;
    diveLine = BossLine(CharacterIdentity::ALLIES_IVRA_TELFORD, {.textMakro = diveText, .duration = 4, .entryPosition = DialogueBoxDirection::BOTTOM});
    repairLine = BossLine(bossData->bossIdentity, {.textMakro = repairText, .duration = 4, .entryPosition = DialogueBoxDirection::BOTTOM});
}

// ---- the first phase, step by step

Routine Boss_Ship::Phase1() {
    P1PhaseSetup();
    co_await MoveToStation(p1StartPosition, p1StartMaxMovementSpeed);
    StopEyeGlow();
    for (;; co_await NextFrame()) {
        co_await P1DestroyDefense();
        co_await P1DiveDown();
        co_await P1DestroyEngine();
        co_await P1BackOff();
    }
}

void Boss_Ship::P1PhaseSetup() {
    RestartRage(p1EnrageStartTime, p1EnrageMaxTime, p1AnchorAttackDelayBase);
    MoveTheFight(ALTITUDE::HIGH, 1.5f, p1DestroyDefenseBackgroundScrollSpeed, 1);
    // This lays the current set of turret angles before it advances to the next, so the first pass
    // uses the angles that SetupDefense has laid.
    ToggleEngineWeapons(false);
    ToggleZeppelinColliders(false);
    steamState = BurningSteamState::PREWARN;
    burningSteamTimer = 0;
    allowBurningSmoke = true;

    const Vec2 middle(BattleArea::Instance()->object->Position()), reach = BattleArea::Instance()->GetCorrespondingBattleAreaExtents(&ALTITUDE::HIGH);
    // The bounds are fractions of the reach, counted from the middle. The max call keeps the upper
    // bound from falling below the lower: with a middle of 0, a reach of 10, a minimum of 0.3 and
    // a maximum of 0.1, the range is 3 to 3, not 3 to 1.
    strafeX = {middle.x + p1StrafeHorizontalMin * reach.x, middle.x + std::max(p1StrafeHorizontalMax, p1StrafeHorizontalMin) * reach.x};
    strafeY = {middle.y + p1StrafeVerticalMin * reach.y, middle.y + std::max(p1StrafeVerticalMax, p1StrafeVerticalMin) * reach.y};
    PlayIdleSound(SoundFxLabel::BossShipIdle);
}

void Boss_Ship::StopEyeGlow() {
    for (AnchorController* anchor : Anchors()) anchor->Start(anchor->DelayedShutdown());
    for (const auto& eye : {leftEyeGlow, rightEyeGlow}) Start(FadeOut(eye, 0.5f));
}

Routine Boss_Ship::P1DestroyDefense() {
    // The cannon's death alone does not end the loop. If no living player is in the battle area at
    // that moment, the ship keeps strafing and shooting until one is back.
    for (; !cannon->healthHandler->IsDead() || !IsAPlayerThere(); co_await NextFrame()) {
        UpdateP1EnrageEffect();
        TwoDimensionalStrafing();
        UpdateShooting();
    }
    diveLine.Say();
    co_await CeaseFire();
}

// Takes the squad down to the deck, and its leader to the middle, between the zeppelins.
Routine Boss_Ship::P1DiveDown() {
    allowBurningSmoke = attackingDefense = false;
    MoveTheFight(ALTITUDE::LOW, p1DiveDownDuration, p1DestroyEngineBackgroundScrollSpeed, p1DiveDownDuration);
    DisarmAnchors();
    for (const auto& eye : {leftEyeGlow, rightEyeGlow}) Start(FadeOut(eye, 0.5f));
    // Strafing may have left the ship elsewhere in its range, so the way starts from here.
    // P1DestroyEngine needs the ship at p1StartPosition afterwards, since it derives its speed
    // from that point.
    const Vec2 from(object->Position());
    for (Tween dive(*timeRef, p1DiveDownDuration); dive; co_await dive.Next()) {
        object->SetPosition(Vec3(engine::Lerp(from, p1StartPosition, dive.Part()), 0));
        SceneObject& leader = *WingmanManager::Instance()->leader->object;
        // The factor applies to the leader's current x, so the steps multiply: from x = 4, parts
        // of 0.25 and 0.5 give 3 and then 1.5, where a straight line would give 2.
        leader.SetPosition(leader.Position() * Vec3(1 - dive.Part(), 1, 1));
    }
    ToggleEngineWeapons(true);
    GiveTimeToLeave();
    ToggleZeppelinColliders(true);
    truce.End();
}

// Moves the ship down the screen, so that the squad passes over its deck once. This ends early if the chimney falls, because
// p1EndPosition then becomes the place where the ship is.
Routine Boss_Ship::P1DestroyEngine() {
    // Worked out once, so the speed stays the same when the chimney's death moves p1EndPosition. A
    // way of 12 units in 6 seconds gives 2 units a second.
    const float speed = glm::distance(p1StartPosition, p1EndPosition) / p1TimeToDestroyEngine;
    for (float time = 0;; co_await NextFrame()) {
        object->SetPosition(engine::MoveTowards(object->Position(), Vec3(p1EndPosition, 0), speed * DeltaTime()));
        // Compares y alone. Once ChimneyExplosion has set p1EndPosition to the ship's own place,
        // the distance is 0 and the pass ends, provided a living player is in the battle area.
        // Until then the ship waits at the end point.
        if (std::abs(object->Position().y - p1EndPosition.y) <= 0.001f && IsAPlayerThere()) break;
        UpdateP1EnrageEffect();
        if ((time += DeltaTime()) > p1BarrelWeaponActivityDuration) ToggleDeckGun(*barrels, false);
    }
    co_await CeaseFire();
}

Routine Boss_Ship::P1BackOff() {
    allowBurningSmoke = true;
    LeaveTheDeck();
    ToggleEngineWeapons(false);
    ToggleZeppelinColliders(false);
    truce.Protect(WingmanManager::Instance()->GetGoodGuys(false, false));
    for (Tween back(*timeRef, p1BackOffDuration); back; co_await back.Next())
        object->SetPosition(Vec3(engine::Lerp(p1EndPosition, p1StartPosition, back.Part()), 0));
    anchorTimer = 0;
    if (!chimney->healthHandler->IsDead() && cannon->healthHandler->IsDead()) RespawnTurret();
    attackingDefense = true;
    truce.End();
}

// A chimney may have been dead for some time before this turns true, because P1BackOff or
// DestroyChimney has to set attackingDefense first.
bool Boss_Ship::P1EngineDestroyed() { return chimney->healthHandler->IsDead() && attackingDefense; }

// Switches off what Phase1 may have left switched on, because a level event that skips the phase can stop that routine anywhere.
void Boss_Ship::P1PhaseEnded() {
    DisarmAnchors();
    ToggleZeppelinColliders(false);
    truce.End();
}

// Ends the phase without waiting for P1BackOff. LeaveTheDeck chooses the altitude by whether the
// chimney is dead, so the weak spot has to be destroyed first, or the squad would go to HIGH
// instead of MIDDLE.
void Boss_Ship::DestroyChimney() {
    DestroyWeakSpot(chimney.Get());
    LeaveTheDeck();
    attackingDefense = true;
}

void Boss_Ship::UpdateP1EnrageEffect() {
    UpdateAnchorRage({p1AnchorAttackDelayBase, p1AnchorAttackDelayEnraged}, {p1AnchorPrewarnDurationBase, p1AnchorPrewarnDurationEnraged});
    burningSteamAttackDelayHalf = enrage.Between(burningSteamAttackDelayBase, burningSteamAttackDelayEnraged) / 2;
}

// ---- before and after a pass

Routine Boss_Ship::CeaseFire() {
    // Leaves the truce open. The step that follows ends it: P1DiveDown after the strafing,
    // P1BackOff after the pass.
    truce.HoldFire();
    co_await WaitOn(*timeRef, 1);
}

void Boss_Ship::LeaveTheDeck() {
    if (chimney->healthHandler->IsDead()) MoveTheFight(ALTITUDE::MIDDLE, p1BackOffDuration + 1, p3BackgroundScrollSpeed, p1BackOffDuration);
    else MoveTheFight(ALTITUDE::HIGH, p1BackOffDuration + 1, p1DestroyDefenseBackgroundScrollSpeed, p1BackOffDuration);
}

// ---- the deck

// While the deck's guns are off, nothing hurts the chimney. Switching them off also aims the fire turrets for the next pass.
void Boss_Ship::ToggleEngineWeapons(bool shootingEnabled) {
    chimneyIsShut = shootingEnabled ? engine::Block() : chimney->Hold(Freedom::BE_HURT);
    ToggleDeckGun(*barrels, shootingEnabled);
    for (const Ref<BossWeapon>& turret : fireTurrets) ToggleDeckGun(*turret, shootingEnabled);
    if (shootingEnabled) return;
    // Laid first and advanced afterwards, so three sets of angles are used in the order 0, 1, 2,
    // 0.
    LayFireTurrets();
    ++turretInitialAnglesPointer;
}

void Boss_Ship::LayFireTurrets() {
    // Without a set, the modulo below would divide by zero. With 3 sets, a pointer of 4 picks set
    // 1. If angles and turrets differ in number, the surplus on either side is left alone.
    if (p1TurretInitialAngles.empty()) return;
    const std::vector<float>& angles = p1TurretInitialAngles[turretInitialAnglesPointer % p1TurretInitialAngles.size()];
    for (std::size_t i = 0; i < std::min(angles.size(), fireTurrets.size()); ++i) fireTurrets[i]->defaultWeapon()->ChangeInitialAngle(angles[i], true, false);
}

// In this phase players can crash into the zeppelins only during a pass along the deck.
void Boss_Ship::ToggleZeppelinColliders(bool enable) {
    if (colliderHandler->Colliders.size() < 2) engine::LogError("Sometimes no ColliderHandler at Phase Setup?");
    else if (enable) colliderHandler->EnableAllColliders(false);
    else colliderHandler->DisableAllColliders(false);
}

void Boss_Ship::RespawnTurret() {
    cannonRepair->Activate();
    Animate("Mend");
    cannon->healthHandler->ResetHealth(-1);
    cannon->ToggleWeakSpot(true, true);
    phases[0].bossWeaponUnits[shipCannonGun]->defaultWeaponSlot()->object->SetActive(true);
    Sounds::Play(SoundFxLabel::Revive, {.source = cannon->object, .alwaysHearable = true});
    repairLine.Say();
}

// Emits burning steam at intervals, but not while the squad is down at the deck. The pipes' glow swells and fades even then.
void Boss_Ship::EmitBurningSteam() {
    using enum BurningSteamState;
    if (steamState == INACTIVE) return;
    if (steamState == FIRE) {
        steamState = COOLDOWN;
        Vec3 outlet = burningSteam->object->LocalPosition();
        outlet.x = engine::Random::Play().Float(0, 0.5f);
        burningSteam->object->SetLocalPosition(outlet);
        return burningSteam->weaponHandler->ShootAllWeapons(false);
    }
    const float part = engine::Clamp01((burningSteamTimer += DeltaTime()) / burningSteamAttackDelayHalf);
    pipesLeft->color.a = pipesRight->color.a = steamState == PREWARN ? part : 1 - part;
    if (part < 1) return;
    burningSteamTimer = 0;
    // The order is PREWARN, FIRE, COOLDOWN and round again. While allowBurningSmoke is off,
    // PREWARN passes straight to COOLDOWN, so the glow goes on without a shot.
    steamState = steamState == COOLDOWN ? PREWARN : allowBurningSmoke ? FIRE : COOLDOWN;
}

void Boss_Ship::CannonExplosion(int) {
    cannonDestruction->Activate();
    Sounds::Play(SoundFxLabel::BossMgExpl, {.source = cannon->object});
}

void Boss_Ship::ChimneyExplosion(int) {
    chimneyDestruction->Activate();
    burningSteam->shootingHandler->ToggleShooting(false, true);
    DestroyRemainingTurrets();
    Sounds::Play(SoundFxLabel::BossPartExplosion, {.source = chimney->object});
    // P1DestroyEngine moves towards this point, so a running pass ends here, and P1BackOff starts
    // from it. With the old value, the ship would jump to the planned end before backing off.
    p1EndPosition = Vec2(object->Position());
}

void Boss_Ship::DestroyRemainingTurrets() {
    for (const Ref<BossWeapon>& turret : fireTurrets) turret->shootingHandler->ToggleShooting(false, true);
    for (const Ref<Switcher>& destruction : fireTurretsDestruction) destruction->Activate();
    barrels->shootingHandler->ToggleShooting(false, true);
    if (!cannon->healthHandler->IsDead()) DestroyWeakSpot(cannon.Get());
    // Set before the fades start, because EmitBurningSteam writes the same alpha values and
    // returns early in this state.
    steamState = BurningSteamState::INACTIVE;
    for (const auto& pipes : {pipesLeft, pipesRight}) Start(FadeOut(pipes, burningSteamAttackDelayHalf));
}

} // namespace Vask
