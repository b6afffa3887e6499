/*
 * Sets up the carrier fight and joins its two phases, whose routines are defined with the deck and
 * the harrier. GeneratePhases gives each phase a script, a test for its end and a cleanup. Preload
 * collects the lifts, bombs and weapons that the scripts use later without looking them up again.
 * Skipping a phase goes through EndCurrentPhase, which brings ship and harrier into a state from
 * which the usual end can follow. The harrier's take-off waits for an animation clip, whose event
 * reaches the carrier through CarrierAnimationHelper and the preloader's boss reference.
 */
#include "bosses/carrier/Boss_Carrier.h"

#include "bosses/carrier/CarrierShaftBombingTarget.h"
#include "bosses/carrier/DefenseWeapon.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "motion/MotionHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "weapons/guns/WeaponSlot.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

using CarrierAircraft = Boss_Carrier::AircraftTuple;
FIELDS(CarrierAircraft, void, aircraftId, spawnMods)
using CarrierShaft = Boss_Carrier::ShaftTuple;
FIELDS(CarrierShaft, void, shaftId, AircraftTuplePointer, initialDelayMod, spawnDurationMod)
FIELDS(Boss_Carrier, Boss, modifiedScaleAltitudeLow, bombsNeededperShaft, dropDuration, spawnFollowPlayerDuration, aircraftIdList, p1ShaftSpawns,
       p1StartSpeed, p1DefensePosition, p1GoInStartPosition, p1GoInEndPosition, p1TimeToDestroyDefense, p1TimeToDestroyShafts,
       p1DiveDownDuration, p1BackOffDuration, p1DestroyDefenseBackgroundScrollSpeed, p1DestroyShaftsBackgroundScrollSpeed,
       p1NecessaryDestroyedShaftsCount, p1StrafingExtent, p1StrafingSpeedMax, shaftSpawnDelayDefense, shaftSpawnDelayClose,
       shaftSpawnSequenceDefense, shaftSpawnSequenceClose, diveText, bombText, repairText, p2HarrierTransform, harrierHeart, turbineDeath, turbineAnimator,
       approachSign, p2EnrageStartTime, p2EnrageMaxTime, p2DisableShafts, p2HarrierIntroSpeedMax, p2HarrierSpeedBase, p2HarrierSpeedEnrage,
       p2PrewarnDurationBase, p2PrewarnDurationEnraged, p2TurbineStartShootingDelayFactor, p2TurbineKilledShootingSpeedUpFactor,
       p2ShaftSpawnDurationBase, p2ShaftSpawnDurationEnraged, rocketText, delayTillDeathDespawn, fallDownCurve, finalExplosion, breakingUp)

FIELDS(CarrierAnimationHelper, Component)
METHODS(CarrierAnimationHelper, ReadyToDance)

void CarrierAnimationHelper::ReadyToDance() {
    // Without a preloader, or with another kind of boss in it, the event is dropped.
    Ref preloader = BossPreloader::Instance();
    if (const Ref<Boss_Carrier> carrier = preloader ? preloader->bossReference.As<Boss_Carrier>() : nullptr) carrier->ReadyToDance();
}

BossNeeds Boss_Carrier::Needs() const {
    return {.phases = {{.weakSpots = 2, .slots = {FIRE_TURRET}, .patterns = true}, {.weakSpots = 1, .ways = 1, .patterns = true}},
            .fields = {"aircraftIdList", "p1ShaftSpawns", "p2HarrierTransform", "turbineDeath", "finalExplosion", "breakingUp"},
            .clipEvents = {"TriggerSpawn", "ReadyToDance"}};
}

// The order counts: turrets and lifts are read from phases[0], the harrier's parts from phases[1],
// and EndCurrentPhase compares the same indices.
void Boss_Carrier::GeneratePhases() {
    AddPhase({.script = &Boss_Carrier::Phase1, .PhaseIsFinished = &Boss_Carrier::P1CarrierDestroyed, .PhaseEnded = &Boss_Carrier::P1PhaseEnded});
    AddPhase({.script = &Boss_Carrier::Phase2, .PhaseIsFinished = &Boss_Carrier::P2HarrierDestroyed, .PhaseEnded = &Boss_Carrier::P2PhaseEnded});
}

void Boss_Carrier::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    if (modifiedScaleAltitudeLow > 0) ALTITUDE::LOW.scaleFactor = modifiedScaleAltitudeLow;
    Boss::Preload(data, bossEventData);
    // Must come before InitializeBombing, which makes a bombing target for each lift that
    // SetupDeck has put into p1Shafts.
    SetupDeck();
    SetupHarrier();
    InitializeBombing();
    p1Weapons = PrepareShootingPatternWeapons(0);
    p2Weapons = PrepareShootingPatternWeapons(1);
    // The module starts with the deck's patterns; P2PhaseSetup swaps in p2Weapons.
    shootingPatternModule = ShootingPatternModule(p1Weapons, timeRef);
}

// Draws the ship below all that flies. Its guns are visible from the start, although they are not enabled before the first phase.
void Boss_Carrier::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    LayerManager::SetSortingLayer(baseRenderer, SortingLayers::ALTITUDE_LOW, RelativeSorting::BOTTOM);
    LayerManager::MoveSortingOrder(baseRenderer, -100);
    for (const Ref<BossWeapon>& weapon : phases[0].bossWeaponUnits) weapon->defaultWeaponSlot()->object->SetActive(true);
    motionHandler->SetMaxYAmplitudeTarget(0);
}

// Keeps the sound of the ship's engines going until the wreck disappears.
void Boss_Carrier::Tick() {
    Boss::Tick();
    PlayIdleSound(SoundFxLabel::BossIdle);
}

// The first phase is not ended here directly. It only gets what P1CarrierDestroyed asks for, so
// that its own routine can still bring the squad back up. The second phase is ended by the base
// class, once ship and harrier are where the take-off would have left them.
void Boss_Carrier::EndCurrentPhase() {
    if (currentPhaseIndex == 0) {
        // At the end of the deck P1DestroyShafts takes the sweep as over and goes on to P1BackOff,
        // which sets p1FarAway.
        if (!p1FarAway) object->SetPosition(Vec3(p1GoInEndPosition, 0));
        // The count is asked anew for each lift, so that lifts beyond the necessary number can
        // survive.
        for (const Ref<Shaft>& shaft : p1Shafts)
            if (!EnoughShaftsDestroyed()) shaft->KillMe();
    } else if (currentPhaseIndex == 1) {
        // Does at once what Phase2 does over time: AvengerAutoPilot moves the ship to the middle,
        // and P2HarrierTakeOff lets the harrier grow to scale 1.
        object->SetPosition(BattleArea::Instance()->object->Position());
        LeaveTheDeck();
        p2HarrierTransform->SetLocalScale(1);
        Boss::EndCurrentPhase();
    }
}

} // namespace Vask
