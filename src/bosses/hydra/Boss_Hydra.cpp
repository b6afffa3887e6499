/*
 * Sets up the hydra's five phases and runs the second and the last of them, along with its final
 * crash. A phase pairs a script with a test that tells when it is finished; the tests of these two
 * also switch things off once they succeed. Both phases share FightWithWings and the wing guns
 * listed under the second phase, so what the second phase shuts down, P5PhaseSetup has to bring
 * back. Preload must arrange the weak spot lists before the fight, because later phases reuse
 * those of earlier ones.
 */
#include "bosses/hydra/Boss_Hydra.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "bosses/hydra/HydraHead.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/Material.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponSlot.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Boss_Hydra, Boss, headFire, headIce, headLaser, headAir, ribbonRightObject, ribbonLeftObject, RocketLauncherR1Object,
       RocketLauncherR2Object, RocketLauncherL1Object, RocketLauncherL2Object, rocketLauncherDestruction, bloodBoltEffect, flamesLeftWing,
       flamesRightWing, p1HeadMovementSpeedBase, p1HeadMovementSpeedEnraged, p1InitialHeadAttackDelay, p1HeadAttackDelayBase,
       p1HeadAttackDelayEnraged, p1HeadTargetSwitchDuration, p1EnrageStartTime, p1EnrageMaxTime, p1MaxMovementSpeed, p1StartPosition,
       p2EenragedMovementSpeedFactor, p2EnrageStartTime, p2EnrageMaxTime, spawnUnitIDs, spawnPatterns, p3RestingPosition, p3MaxMovementSpeed,
       p3SquadTargetSwitchDuration, axisEngineerAircraftDbID, axisAirgunnerAircraftDbID, axisAerobaticAircraftDbID, originalRocketWeaponData,
       squadSizeModifier, squadRepairDelay, squadRepairAmount, squadAdvancedDodgeChance, squadRepairEffect, squadHealAura, squadDamageAura,
       squadDodgeAura, dodgeEffectEngineer, dodgeEffectAirgunner, dodgeEffectAerobatic, outlineEngineer, outlineAirgunner, outlineAerobatic,
       hydraReviveStartingHpPercentage, p4HeadMovementSpeedBase, p4InitialHeadAttackDelay, p4HeadAttackDelayBase, p4HeadReviveDelayBase,
       p4HeadTargetSwitchDuration, p4MaxMovementSpeed, p4StartPosition, p5HeadTargetSwitchDuration, p5SpeedBase, p5StrafingMaxExtend,
       p5StrafingHeight, p5HeadRegenerationFactor, p5FirstReviveDelayPerHead, p5HeadReviveDelayBase, p5HydraReviveStartingHpPercentage)
METHODS(Boss_Hydra, HitGround)

BossNeeds Boss_Hydra::Needs() const {
    // These are the phases' own weak spots. The fourth phase has none and the fifth names just
    // four, because Preload gives them the heads, and the fifth also the wings, afterwards.
    return {.phases = {{.weakSpots = 4, .slots = {1, 2, 3, 4}, .patterns = true},
                       {.weakSpots = 2, .guns = 6, .ways = 1, .patterns = true},
                       {.patterns = true},
                       {},
                       {.weakSpots = 4, .patterns = true}},
            .fields = {"headFire", "headIce", "headLaser", "headAir", "ribbonRightObject", "ribbonLeftObject", "RocketLauncherR1Object",
                       "RocketLauncherR2Object", "RocketLauncherL1Object", "RocketLauncherL2Object", "p1HeadMovementSpeedBase",
                       "axisEngineerAircraftDbID", "axisAirgunnerAircraftDbID", "axisAerobaticAircraftDbID", "originalRocketWeaponData"},
            .clipEvents = {"HeadSpawnCompleted", "TriggerShot", "ShotCompleted"}};
}

void Boss_Hydra::GeneratePhases() {
    constexpr int SPAWN_POOL_COUNT = 3;
    // The order of these calls fixes the indices used elsewhere: phases[1] is the second phase,
    // phases[4] the last.
    AddPhase({.script = &Boss_Hydra::Phase1, .PhaseIsFinished = &Boss_Hydra::AllFightingHeadsKilled});
    AddPhase({.script = &Boss_Hydra::Phase2, .way = 0, .PhaseIsFinished = &Boss_Hydra::P2WingsSeriouslyDamaged});
    AddPhase({.script = &Boss_Hydra::Phase3, .PhaseIsFinished = &Boss_Hydra::AxisSqudDefeated});
    AddPhase({.script = &Boss_Hydra::Phase4, .PhaseIsFinished = &Boss_Hydra::AllFightingHeadsKilled});
    AddPhase({.script = &Boss_Hydra::Phase5, .PhaseIsFinished = &Boss_Hydra::TotalDestruction});
    spawns = SpawnModule(spawnUnitIDs, SPAWN_POOL_COUNT, spawnPatterns, timeRef, FACTION::AXIS, true);
    GenerateSquad();
}

void Boss_Hydra::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    // Has to come first, since the code below reads and rearranges the weak spot lists of the
    // phases.
    Boss::Preload(data, bossEventData);
    for (const Ref<HydraHead>& head : AllHeads()) {
        head->Preload();
        head->hydraHeadHealthBar = NPCAircraftInfoHUD::Make();
        // The bars are made in advance but stay hidden for now.
        head->hydraHeadHealthBar->object->SetActive(false);
    }
    ribbonLeft = ribbonLeftObject->Get<WeakSpot>();
    ribbonRight = ribbonRightObject->Get<WeakSpot>();
    ribbonLeft->healthHandler->OnDeath.Add(this, &Boss_Hydra::TriggerRibbonLeftDestruction);
    ribbonRight->healthHandler->OnDeath.Add(this, &Boss_Hydra::TriggerRibbonRightDestruction);
    for (const Ref<SceneObject>& launcher : {RocketLauncherR1Object, RocketLauncherR2Object, RocketLauncherL1Object, RocketLauncherL2Object})
        rocketLauncherWeakspots.emplace_back(launcher->Get<WeakSpot>());
    GameController::Instance()->onGameOver.Add(this, &Boss_Hydra::HideLifeBars);

    // Missiles and skills aim at the weak spots in the current phase's list. So the last two phases list the heads again, and the
    // last one also the wings' turbines. The first phase's list loses the two heads that do not fight in it.
    phases[3].OverwriteWeakspots(phases[0].weakSpotList);
    phases[4].AddWeakspots(phases[0].weakSpotList);
    phases[4].AddWeakspots(phases[1].weakSpotList);
    // Must follow the copying above. Done earlier, it would take the air and laser heads out of
    // the last two phases as well.
    std::erase_if(phases[0].weakSpotList, [this](const Ref<WeakSpot>& spot) { return spot == headAir->weakSpot || spot == headLaser->weakSpot; });
    // The fourth phase is left out here, as it asks for no patterns in Needs.
    p1Weapons = PrepareShootingPatternWeapons(0);
    p2Weapons = PrepareShootingPatternWeapons(1);
    p3Weapons = PrepareShootingPatternWeapons(2);
    p5Weapons = PrepareShootingPatternWeapons(4);
    shootingPatternModule = ShootingPatternModule(p1Weapons, timeRef);
}

void Boss_Hydra::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    PlayIdleSound(SoundFxLabel::BossHydraIdle);
}

void Boss_Hydra::OnGameOver() {
    // Keeps dead heads from coming back once the game is lost.
    for (const Ref<HydraHead>& head : currentFightingHeads) head->ToggleReviveClock(false);
}

// Ends a phase early by bringing about what its finish test waits for, then puts the hydra at a
// set place. The second and the last phase are left to the base class.
void Boss_Hydra::EndCurrentPhase() {
    const auto jumpTo = [this](Vec2 parts) { object->SetPosition(Vec3(InBattleArea(parts), 0)); };
    switch (currentPhaseIndex) {
        case 0:
        case 3:
            KillFightingHeads();
            return jumpTo(currentPhaseIndex == 0 ? p1StartPosition : p4StartPosition);
        case 2:
            // The damage equals the health that is left, so it is just enough to kill.
            for (EnemySquadMember* ace : LivingAces()) ace->aircraft->healthHandler->ForcedDamage(ace->aircraft->healthHandler->hp, false);
            return jumpTo(p3RestingPosition);
        default: return Boss::EndCurrentPhase();
    }
}

// ---- the wings

Routine Boss_Hydra::Phase2() {
    P2PhaseSetup();
    co_await FightWithWings(&Boss_Hydra::P2Action);
}

// Prepares the wing guns, then calls the given action once a frame. The loop has no end of its
// own: the routine has to be stopped from outside when the phase's finish test succeeds.
Routine Boss_Hydra::FightWithWings(void (Boss_Hydra::*action)()) {
    // Makes each gun show its warning (see PrewarmData) before it fires. Otherwise a gun whose burst was cut off by the end of
    // the second phase could go on with that burst, without a warning, as soon as the last phase begins.
    for (const Ref<BossWeapon>& weapon : phases[1].bossWeaponUnits) weapon->defaultWeapon()->UseShortenedReloadTime(true);
    for (;; co_await NextFrame()) (this->*action)();
}

void Boss_Hydra::P2PhaseSetup() {
    enrage.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    // The heads take no part in this phase, so they can't be hit and their health bars disappear.
    DisableHeadColliders();
    for (const Ref<HydraHead>& head : currentFightingHeads) head->hydraHeadHealthBar->object->SetActive(false);
    shootingPatternModule.Reset(p2Weapons);
}

void Boss_Hydra::P2Action() {
    constexpr int spawnSignal = 0;
    enrage.UpdateEnragedFactor(DeltaTime());
    // The factor grows with the rage from 1 to its full value; if that were 2, half the rage would
    // give 1.5.
    if (enrage.IsEnraged()) motionHandler->speedModifier = enrage.Between(1, p2EenragedMovementSpeedFactor);
    shootingPatternModule.Update();
    // Asked after the update, so a signal that begins in this frame is noticed in this frame. It
    // calls one group of adds when it begins, not one a frame while it lasts.
    if (shootingPatternModule.SignalBegan(spawnSignal)) spawns.SpawnNextAddsNow();
}

// A test with effects: while a turbine stands it changes nothing, and once both are gone it
// silences the guns, stops the movement and removes the adds before it reports the end.
bool Boss_Hydra::P2WingsSeriouslyDamaged() {
    if (!RibbonsDestroyed()) return false;
    ToggleWingWeapons(false);
    motionHandler->StandStill(true);
    spawns.KillAllAdds();
    return true;
}

bool Boss_Hydra::RibbonsDestroyed() const { return ribbonLeft->healthHandler->hp <= 0 && ribbonRight->healthHandler->hp <= 0; }

// The guns belong to the second phase's list even when the last phase uses them, hence the fixed
// index.
void Boss_Hydra::ToggleWingWeapons(bool enabled) {
    for (const Ref<BossWeapon>& weapon : phases[1].bossWeaponUnits) weapon->shootingHandler->ToggleShooting(enabled, false);
}

static void BreakRibbon(const WeakSpot& ribbon, engine::ParticleSystem* flames) {
    Sounds::PlayAt(SoundFxLabel::BossPartExplosion, ribbon.object->Position());
    if (flames) flames->Play();
}

// Registered once, in Preload. P5PhaseSetup revives the turbines without registering these again.
void Boss_Hydra::TriggerRibbonLeftDestruction(int) { BreakRibbon(*ribbonLeft, flamesLeftWing.Get()); }
void Boss_Hydra::TriggerRibbonRightDestruction(int) { BreakRibbon(*ribbonRight, flamesRightWing.Get()); }

void Boss_Hydra::PutOutWingFlames() const {
    for (const Effect& flames : {flamesLeftWing, flamesRightWing})
        if (flames) flames->Stop();
}

// Brings a destroyed weak spot back with full health and its guns.
void Boss_Hydra::ReActivateWeakspot(WeakSpot& spot) {
    spot.object->SetActive(true);
    if (spot.replacementAfterDeath) spot.replacementAfterDeath->Undo();
    for (const Ref<WeaponSlot>& slot : spot.attachedWeaponSlots) slot->object->SetActive(true);
    // Health comes back before the spot is switched on. Without it RibbonsDestroyed would stay
    // true, and the last phase could end with the turbines still standing.
    spot.healthHandler->ResetHealth(-1);
    spot.ToggleWeakSpot(true, true);
}

// ---- the last phase: heads and wings fight together

Routine Boss_Hydra::Phase5() {
    P5PhaseSetup();
    co_await FightWithWings(&Boss_Hydra::P5Action);
}

void Boss_Hydra::P5PhaseSetup() {
    float firstReturn = 0;
    for (const Ref<HydraHead>& head : currentFightingHeads) {
        // Spreads the revival delays by a quarter either way: a base of 20 seconds gives 15 to 25,
        // so the heads need not return in step.
        head->SetAutoRegeneration(0.75f * p5HeadReviveDelayBase, 1.25f * p5HeadReviveDelayBase, p5HydraReviveStartingHpPercentage);
        head->ToggleRegeneration(true, p5HeadRegenerationFactor);
        // The sum grows before it is passed on, so with a delay of 4 seconds the heads first
        // return after 4, 8, 12 seconds and so on.
        head->SetNextReviveTime(firstReturn += p5FirstReviveDelayPerHead, true);
    }
    DisableHeadColliders();
    // Pairs launchers and effects by position, so rocketLauncherDestruction must follow the order
    // set in Preload: R1, R2, L1, L2. The shorter list sets the limit, and a launcher beyond it
    // gets no effect.
    for (std::size_t i = 0; i < std::min(rocketLauncherWeakspots.size(), rocketLauncherDestruction.size()); ++i)
        rocketLauncherWeakspots[i]->healthHandler->OnDeath.Add(rocketLauncherDestruction[i].Get(), &Switcher::ActivateOnDeath);
    // Undoes the shutdown at the end of the second phase; the guns would otherwise stay silent.
    ToggleWingWeapons(true);
    ReActivateWeakspot(*ribbonLeft);
    ReActivateWeakspot(*ribbonRight);
    shootingPatternModule.Reset(p5Weapons);
    // The hydra gathers speed from rest instead of keeping a speed from earlier.
    currentSpeed = 0;
}

void Boss_Hydra::P5Action() {
    RegenerateHeads();
    UpdateFightingHeadTargets(p5HeadTargetSwitchDuration);
    const Vec2 lane = InBattleArea({p5StrafingMaxExtend, p5StrafingHeight});
    // No waves are asked for, so the flight stays level at the lane's height. The returned
    // direction is fed back in the next frame.
    strafeRight = Strafing(object, strafeRight, currentSpeed, p5SpeedBase, lane.x, lane.y, 0, 1);
    UpdateHydraHeadAttack();
    shootingPatternModule.Update();
}

// Heads, turbines and launchers must be down in the same check. A head that has revived by the
// time the last launcher falls has to be killed again.
bool Boss_Hydra::TotalDestruction() {
    const auto stands = [](const Ref<WeakSpot>& launcher) { return launcher->healthHandler->hp > 0; };
    if (!AllFightingHeadsKilled() || !RibbonsDestroyed() || std::ranges::any_of(rocketLauncherWeakspots, stands)) return false;
    ToggleWingWeapons(false);
    // Started as a routine of its own, so the crash does not depend on the phase's script, which
    // ends here.
    Start(CrashAndBurn());
    return true;
}

// ---- the end

Routine Boss_Hydra::CrashAndBurn() {
    constexpr float driftSpeed = 3.2f, sinking = 4, finalScale = 0.5f;
    // Comes first, as a head could otherwise revive during the crash.
    for (const Ref<HydraHead>& head : currentFightingHeads) head->ToggleReviveClock(false);
    colliderHandler->DeregisterColliders(false);
    colliderHandler->DisableAllColliders(false);
    idleSound.End(nullptr);
    Animate("Phase_4_End");
    // The sinking waits until the hydra has reached the middle of the battle area.
    co_await GlideTo(Vec2(BattleArea::Instance()->object->Position()), driftSpeed);

    Animate("Crash");
    // Read once before the loop; taking the current scale each frame would make the shrinking
    // compound. From a scale of 1, it is 0.75 after 2 seconds.
    const Vec3 startScale = object->LocalScale();
    for (Tween sink(*timeRef, sinking); sink; co_await sink.Next()) object->SetLocalScale(engine::Lerp(startScale, Vec3(finalScale), sink.Part()));
}

void Boss_Hydra::HitGround() {
    motionHandler->useRelativeMotion = false;
    motionHandler->hover = true;
    LayerManager::SetSortingLayer(this, SortingLayers::ALTITUDE_LOW, RelativeSorting::BOTTOM, true);
}

// ---- used by several phases

Routine Boss_Hydra::GlideTo(Vec2 place, float maxSpeed) {
    // The glide stops within 0.1 units of the place, not exactly on it, and a hydra already that
    // near does not move at all.
    constexpr float isThere = 0.1f, smoothTime = 0.1f;
    // The speed lives in the loop so that SmoothDamp can carry it from frame to frame. Frames
    // without elapsed time are skipped, because SmoothDamp divides by that time.
    for (Vec2 speed(0); glm::distance(Vec2(object->Position()), place) > isThere; co_await NextFrame())
        if (DeltaTime() > 0) object->SetPosition(Vec3(engine::SmoothDamp(Vec2(object->Position()), place, speed, smoothTime, maxSpeed, DeltaTime()), 0));
}

bool Boss_Hydra::IsTimeToSwitchTargets(float switchDuration) {
    if ((targetSwitchTimer += DeltaTime()) <= switchDuration) return false;
    targetSwitchTimer = 0;
    return true;
}

} // namespace Vask
