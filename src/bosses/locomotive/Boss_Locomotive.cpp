/*
 * Sets up and drives a boss made of one locomotive and several wagons, each a weak spot of its
 * own. GeneratePhases describes three phases as tables of method pointers: two in which the train
 * makes runs and loses wagons, and a last one against the locomotive alone. Preload sorts the weak
 * spots into locomotive and wagons, and the rest of the code relies on that split. Tick then
 * updates the parts, trail, speed and mines, and in the last phase the shooting patterns. At the
 * end, handlers for clip events swap the weapons and start sounds in time with the animation.
 */
#include "bosses/locomotive/Boss_Locomotive.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/VaskMath.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/Sound.h"
#include "motion/MotionHandler.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Boss_Locomotive, Boss, contractionSpeed, acceleration, firebox, effectsAnchor, frontEffectPrefab, rearEffectPrefab, dockedEffectPrefab,
       wreckEffectPrefab, steam, rocketEngineLeft, rocketEngineRight, wagonSteamRateIncreaseFactor, ramSteamRateIncreaseFactor,
       warningSignPrefab, warningSignEdgeDistance, horizontalEntriesBeforeVertical, phase1SpeedHorizontal, phase1MaxSpeedHorizontal,
       phase1SpeedVertical, phase1MaxSpeedVertical, phase1BaseWarningDurationHorizontal, phase1BaseWarningDurationVertical,
       p1NoInteractionFastHorizontalTransitFactor, phase1WagonkillsNeeded, phase2WagonkillsNeeded, phase1LocomotiveLeftScreenSpeedFactor,
       phase2LocomotiveLeftScreenSpeedFactor, phase1AnimationSpeedUpFactor, phase2AnimationSpeedUpFactor, phase3AnimationSpeedUpFactor,
       phase1LocEntryDelayMin, phase1LocEntryDelayMax, phase2LocEntryDelayMin, phase2LocEntryDelayMax, phase2WagonHealth, phase2MaxSpeed,
       phase2BaseWarningDuration, fireTrailDropDistance, airMinePrefab, airMineHealth, airMineCollisionDamage, airMineCollisionRadius,
       airMineSpawnPositionRandomizeFactor, phase1spawnedAirminesCount, phase1AirMineRateMinMax, phase2spawnedAirminesCount,
       phase2AirMineRateMinMax, fireTurretLeft, fireTurretRight, ramSteamWarning, phase3IntroPosition, p3TurretPositions, phase3IntroSpeed,
       phase3IntroDramaticPause, phase3DelayTillRamming, phase3RammingTrackingTime, phase3RamSpeed, p3TrackingSpeed, enrageStartTime,
       enrageTime, enrageStartAirmineSpawnTime, enrageEndAirmineSpawnTime, deathSpot, deathTrudgeSpeed, deathFinalDelay, deathFinalTwitches,
       lostHeightSmoothCurve, crashingSpeed, finalShiverCount, finalShiverStrength, finalShiverPeriodLength, lostHeightDuration,
       lostHeightScalingChange, deathInitialExplosions, components, destructor, crashPath, crashDuration, finalScalingBeforeExplosion,
       finalSwitch, idleSFX, whistleSFX, warningSFX, locReconnectSFX, wingsSFX, wagonDeathSFX)

BossNeeds Boss_Locomotive::Needs() const {
    // One locomotive plus the wagons that both phases demand: with 3 and 4 kills needed, the
    // template must have 8 weak spots.
    const int parts = 1 + phase1WagonkillsNeeded + phase2WagonkillsNeeded;
    return {.phases = {{.weakSpots = parts, .guns = 1}, {.ways = 2}, {.guns = 2, .patterns = true}},
            .fields = {"bossAnimator", "firebox", "effectsAnchor", "frontEffectPrefab", "rearEffectPrefab", "dockedEffectPrefab", "wreckEffectPrefab",
                       "steam", "rocketEngineLeft", "rocketEngineRight", "warningSignPrefab", "airMinePrefab", "fireTurretLeft", "fireTurretRight",
                       "p3TurretPositions", "deathFinalTwitches", "lostHeightSmoothCurve", "crashingSpeed", "crashPath", "finalSwitch"},
            .clipEvents = {"Exchange"}};
}

// The order of the AddPhase calls matters, as Preload and EndCurrentPhase address the phases by
// index.
void Boss_Locomotive::GeneratePhases() {
    using Self = Boss_Locomotive;
    // Builds one run of the train. A `way` of -1 stays in the last field as it is, while the first
    // field, which cannot be negative, gets 0.
    const auto run = [](int way) { return BossSubPhase{std::max(way, 0), &Self::WarningDisplayed, &Self::TrainLeftScreen, &Self::ScheduleDelayed, way}; };
    SubPhases windingRuns;
    const auto& records = *bossData->GetPhaseDataByDifficulty(currentGameDifficulty);
    // The second phase gets one run for each flight variant in its record for the current
    // difficulty.
    for (int way = 0; way < int(records.at(1).flightVariantIDs.size()); ++way) windingRuns.push_back(run(way));

    AddPhase({.PhaseSetup = &Self::Phase1PhaseSetup, .subPhases = {run(-1)}, .SubPhaseTransition = &Self::Phase1SubPhaseTransition,
              .PhaseIsFinished = &Self::Phase1EndCondition});
    AddPhase({.PhaseSetup = &Self::Phase2PhaseSetup, .subPhases = windingRuns, .SubPhaseTransition = &Self::Phase2SubPhaseTransition,
              .PhaseIsFinished = &Self::EnoughWagonsDestroyedForPhaseEnd});
    // Arriving, hovering and ramming come first; the lasting sub-phase after them covers the
    // locomotive's end.
    AddPhase({.PhaseSetup = &Self::Phase3PhaseSetup,
              .subPhases = {{0, &Self::Arrive}, {1, &Self::Hover}, {2, &Self::Ram}, {BossSubPhase::Lasting, &Self::ArrivalForEnd, &Self::ReadyToDie, &Self::Boom}},
              .SubPhaseTransition = &Self::Phase3SubPhaseTransition, .PhaseIsFinished = &Self::LocomotiveIsOutOfSteam});
}

void Boss_Locomotive::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    constexpr Vec3 siding{-666};
    Boss::Preload(data, bossEventData);
    motionHandler->useRelativeMotion = false;
    motionHandler->StandStill(true);

    // The first weak spot must be the locomotive and at least one wagon must follow, since
    // wagons.front() is read below.
    const std::vector<Ref<WeakSpot>>& parts = phases[0].weakSpotList;
    locomotive = parts.front();
    wagons.assign(parts.begin() + 1, parts.end());
    // The wagons outlive the first phase, so the second one works on the same parts.
    phases[1].OverwriteWeakspots(parts);
    phases[2].OverwriteWeakspots({locomotive});         // missiles and skills aim at the weak spots of the phase
    // As long as this hold is kept, the locomotive cannot be hurt.
    coldBoiler = locomotive->Hold(Freedom::BE_HURT);
    locomotive->collisionAbortRules.emplace_back(this, &Boss_Locomotive::SparesWhomItPasses);
    locomotive->healthHandler->ReinitializeHighlighting({firebox.Get()});
    // Slightly smaller than the collider: a radius of 2 becomes 1.8.
    locomotiveRadius = 0.9f * locomotive->colliderHandler->Colliders.front()->currentMainColliderRadius;
    wagonRadius = wagons.front()->colliderHandler->Colliders.front()->currentMainColliderRadius;

    // Creates the anchors that the next line moves, so it has to come first.
    InitializeTrainAnchors(1);
    for (const Ref<MovingAnchor>& anchor : train) anchor->object->SetPosition(siding);
    KeepTrackOfAllWagons();
    SetupSigns();
    LayerManager::Move(this, altitude, true);
    SetupEffects();
    SetupAirMines();
    if (destructor) destructor->Setup(ALTITUDE_ENUM::HIGH);
    bossAnimator->SetEnabled(true);
    p3Weapons = PrepareShootingPatternWeapons(2);
    // Built from p3Weapons, which must be filled by then.
    shootingPatternModule = ShootingPatternModule(p3Weapons, timeRef);
}

void Boss_Locomotive::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    PlayIdleSound(idleSFX, locomotive->object);
    const Vec2 here(object->Position());
    // The goal is its own place, so what counts is the direction, towards the battle area.
    MoveToPosition(here, VaskMath::Normalize(Vec2(BattleArea::Instance()->object->Position()) - here));
}

void Boss_Locomotive::Tick() {
    constexpr int ramAttack = 0;
    Boss::Tick();
    // Without a train, there is nothing below to update.
    if (train.empty()) return;
    // Debuffs stand still on each part that is outside the battle area, so their time does not run
    // out there. This is decided part by part, because a long train can be half inside.
    for (const Ref<MovingAnchor>& anchor : train)
        if (WeakSpot* part = anchor->LivingPart()) part->debuffHandler->PauseDebuffs = !BattleArea::Instance()->IsInsideBattleArea(part->object->Position());
    if (leaveFireTrail) LeaveFireTrail();
    if (autoAdjustSpeed) AutoAdjustTrainSpeed();
    if (allowAirmineSpawn && spawnedAirminesCount > 0) SpawnAirMines();
    if (phase3Enrage) Enrage();
    CheckLeftScreen();
    // The patterns run only once the last phase has released the guns, and they end with the
    // locomotive.
    if (!p3ReadyToFire || locomotive->isDead) return;
    shootingPatternModule.Update();
    // Latches the signal, which would otherwise be lost if the ram cannot start in this frame.
    triggerRamAttack |= shootingPatternModule.SignalBegan(ramAttack);
}

void Boss_Locomotive::AdjustForNewSize(float scaleChange) {
    Boss::AdjustForNewSize(scaleChange);
    // These lengths are stored apart from the object's scale and must follow it. The change is
    // relative to the present size: 1.5 and then 2 give three times the length.
    for (float* length : {&locomotiveRadius, &wagonRadius, &fireTrailSpacing}) *length *= scaleChange;
}

// Forces the present phase to its end. In the last phase that means destroying the locomotive, in
// the earlier ones killing the wagons that are left.
void Boss_Locomotive::EndCurrentPhase() {
    if (currentPhaseIndex == 2) {
        // Goes before the destruction, as the locomotive has been held unhurtable since Preload.
        HeatItUp();
        DestroyWeakSpot(locomotive.Get());
    } else if (CurrentPhase()) {
        // Rounds the damage up so that no fraction of a point survives: 12.3 points take 13
        // damage.
        for (const Ref<WeakSpot>& wagon : wagons)
            if (!wagon->isDead) wagon->healthHandler->DealDamage(std::ceil(wagon->healthHandler->hp), nullptr, false);
        skipTrigger = true;
    }
}

// Each part has a debuff handler of its own, so clearing the boss's handler alone would leave the
// debuffs on the wagons.
void Boss_Locomotive::PurgeAllDebuffs() {
    debuffHandler->CleanUpDebuffs(false);
    for (const Ref<MovingAnchor>& anchor : train)
        if (WeakSpot* part = anchor->LivingPart()) part->debuffHandler->CleanUpDebuffs(false);
}

void Boss_Locomotive::SpareWagons(bool spare) {
    // Giving up the old holds makes the wagons vulnerable again, and it also keeps repeated calls
    // with true from piling up holds.
    sparedWagons.clear();
    for (const Ref<WeakSpot>& wagon : wagons)
        if (spare) sparedWagons.push_back(wagon->Hold(Freedom::BE_HURT));
}

// ---- sounds

HeldSound Boss_Locomotive::Voice(SoundFxLabel label, bool alwaysHearable) const {
    return Sounds::Play(label, {.source = locomotive->object, .alwaysHearable = alwaysHearable});
}

void Boss_Locomotive::PlaySpreadWingsSound() {
    idleSound.StopNow();
    Voice(wingsSFX);
    // Kept in a member because it is a loop, and OnDeactivated has to be able to end it.
    angrySound = Voice(SoundFxLabel::BossLokAngry_Loop);
}

void Boss_Locomotive::PlayFlamethrowerSound() {
    // The clip event can come more than once; while the sound is held, no second one starts over
    // it.
    if (flamethrowerSound || locomotive->isDead) return;        // after the locomotive's death nothing would end the sound
    flamethrowerSound = Sounds::PlayWeapon(WeaponSounds::BossFlamethrower, {.source = object, .alwaysHearable = true});
}

void Boss_Locomotive::OnDeactivated() {
    // Empty until the wings have spread, hence the check.
    if (angrySound) angrySound->StopSound(false);
    whistleSound.StopNow();
    flamethrowerSound.StopNow();
    Boss::OnDeactivated();
}

// ---- events of the locomotive's animation clips

FIELDS(LocomotiveAnimtionEventHandler, Component, locomotive)
METHODS(LocomotiveAnimtionEventHandler, Exchange, GetReadyToFly, NeedSteam, PlaySteamEffect)

void LocomotiveAnimtionEventHandler::Exchange() {
    // The handler may serve several bosses. Those that are not enabled are passed over, so a clip
    // does not arm them or start their sounds.
    for (const Ref<Boss_Locomotive>& boss : locomotive) {
        if (!boss->IsEnabled()) continue;
        boss->ExchangeDummyWeapons();
        boss->PlayFlamethrowerSound();
    }
}

void LocomotiveAnimtionEventHandler::GetReadyToFly() {
    for (const Ref<Boss_Locomotive>& boss : locomotive)
        if (boss->IsEnabled()) boss->PlaySpreadWingsSound();
}

void LocomotiveAnimtionEventHandler::PlaySteamEffect() { engine::Sound::Play("SpecialSteam", object); }

} // namespace Vask
