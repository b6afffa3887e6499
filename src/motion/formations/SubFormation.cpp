/*
 * Moves a row of aircraft, or a single one, as a unit: the row's own motion handler flies, and the
 * aircraft hang on its object at fixed slots. The vectors for aircraft, positions, locks and holds
 * share one slot index. An aircraft can leave its slot and come back, and the slot stays reserved
 * for it meanwhile. Each frame Tick passes the end of the row's motion on to the locked aircraft
 * and watches the battle area, which can make the level's timeline wait. Jumps run as a coroutine
 * that holds the row still while it is moved.
 */
#include "motion/formations/SubFormation.h"

#include "core/VaskMath.h"
#include "core/constants/Motions.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "database/levels/SpawnUnitData.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/ReturnToFormationMotion.h"
#include "units/aircraft/Aircraft.h"
#include "units/pools/AircraftPool.h"
#include "units/special/Jumper.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

#include <cmath>

namespace Vask {

FIELDS(SubFormation, VaskModularUnit)

// ---- set-up

void SubFormation::Initialize(const SubFormationSetup& setup) {
    // The caller must have set baseSpeed and baseRadius before, as the motion handler and the slot
    // spacing are derived from them.
    const SpawnUnitData& spawn = setup.spawnUnitData;
    Initialize();
    spawn.CheckFirstID("SubFormation");
    jumperPause = spawn.jumpPause;
    altitude = ALTITUDE::GetAltitudeFromEnum(spawn.altitudeEnum);
    faction = spawn.isFaction;
    Ref pool = AircraftPool::Instance();
    const AircraftData* first = pool && !spawn.aircraftDataIDs.empty() ? pool->TranslateAircraftID(spawn.aircraftDataIDs.front()) : nullptr;
    motionHandler->Initialize(this, baseSpeed, spawn.modifiers.speedModifier, first ? std::optional(first->maxTilt) : std::nullopt, true,
                              true, false);
    timeRef = setup.timeRef;

    // Aircraft are fetched from the pool on the first run only. When the row is reused it keeps
    // them and moves them to the new altitude.
    if (aircrafts.empty()) FillSlots(setup);
    else for (Aircraft* aircraft : GetAircrafts()) aircraft->SetNewAltitude(spawn.altitudeEnum, true, true);

    const float spacing = 2 * baseRadius * altitude->scaleFactor * (spawn.spaceBetweenPlanes + 1);
    for (std::size_t i = 0; i < positions.size(); ++i) {
        // Centres the row on its object: five slots lie at -2, -1, 0, 1 and 2 spacings, and a
        // single slot at 0. With an even number the extra slot is on the negative side.
        positions[i] = {spacing * (float(i) - float(positions.size() / 2)), 0, 0};
        if (Aircraft* aircraft = aircrafts[i].Get()) TakeIntoSlot(*aircraft, i);
    }
    // A row lies at right angles to its path.
    object->SetAngles({0, 0, std::atan2(setup.spawnOrientation.y, setup.spawnOrientation.x) * engine::DegreesPerRadian - 90});
    AddNewBaseMotion(setup.motion);
    // Comes late because SetUpAircraft copies hover and modifiers from the row's motion handler,
    // which must be initialised by then.
    for (std::size_t i = 0; i < aircrafts.size(); ++i)
        if (aircrafts[i]) SetUpAircraft(setup, i);
    initializationDone = true;
}

void SubFormation::FillSlots(const SubFormationSetup& setup) {
    const SpawnUnitData& spawn = setup.spawnUnitData;
    aircrafts.resize(setup.slots.size());
    positions.resize(setup.slots.size());
    lockedToFormation.resize(setup.slots.size());
    slotHolds.resize(setup.slots.size());
    Ref pool = AircraftPool::Instance();
    for (std::size_t i = 0; i < setup.slots.size(); ++i) {
        const SubFormationSetup::Slot& slot = setup.slots[i];
        // A slot that is skipped stays null but keeps its index, so the other aircraft do not
        // close up. The cast turns a negative spawnID into a huge number, so one comparison
        // catches both ends of the range.
        if (!slot.isTaken || !pool || std::size_t(slot.spawnID) >= spawn.aircraftDataIDs.size()) continue;
        Aircraft* aircraft = pool->Get(spawn.aircraftDataIDs[std::size_t(slot.spawnID)]);
        if (!aircraft) continue;                // the pool has logged why
        aircraft->baseSpeed = baseSpeed;
        aircraft->Initialize(spawn, slot.spawnID, this, int(i), !spawn.lockedFormation);
        aircraft->shootingHandler->ModifyStartingTime(slot.shootingStartMod, true);
        aircraft->shootingHandler->UnregisterCurrentBehaviour();
        aircraft->shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
        aircrafts[i] = aircraft;
    }
}

void SubFormation::TakeIntoSlot(Aircraft& aircraft, std::size_t slot) {
    // Holds the aircraft's own movement, so that the row alone carries it through the parent
    // object. UnlockFromFormation undoes the hold, the lock and the parenting. The slot's position
    // must be worked out before this is called.
    slotHolds[slot] = aircraft.Hold(Freedom::MOVE);
    aircraft.motionHandler->UnregisterAllBaseMotionOfType(typeid(ReturnToFormationMotion));
    lockedToFormation[slot] = true;
    aircraft.subFormation = this;
    aircraft.subFormationPosIndex = int(slot);
    aircraft.object->SetParent(object, engine::KeepWorld);
    aircraft.object->SetLocalPosition(positions[slot]);
}

void SubFormation::SetUpAircraft(const SubFormationSetup& setup, std::size_t slot) {
    const SpawnUnitData& spawn = setup.spawnUnitData;
    Aircraft& aircraft = *aircrafts[slot];
    aircraft.isCutsceneGhost = spawn.isCutsceneGhost;
    aircraft.alwaysAllowShooting = spawn.alwaysAllowShooting;
    aircraft.isCutsceneGhostOnTop = spawn.isCutsceneGhostOnTop;
    if (auto* jumper = dynamic_cast<Jumper*>(&aircraft)) jumper->SetJumpPause(jumperPause);
    aircraft.motionHandler->useHover = motionHandler->useHover;
    aircraft.motionHandler->ResetModifiers(motionHandler->speedModifier, motionHandler->accelerationModifier, motionHandler->parallaxModifier);
    // The unit's modifier and the slot's are added, not multiplied: 1 and 0.2 give 1.2. Guns and
    // weapons get the same sum.
    const float reloadMod = spawn.modifiers.reloadModifier + setup.slots[slot].reloadMod;
    aircraft.shootingHandler->isActive = false;
    aircraft.shootingHandler->ResetModifiers(1, spawn.modifiers.damageModifier, 1, reloadMod);
    aircraft.weaponHandler->ModifyDefaultReloadTimeAndReset(reloadMod);
}

void SubFormation::AddNewBaseMotion(MotionHandler::Motion motion) {
    motionHandler->UnregisterCurrentBaseMotion();
    // A null motion is allowed and leaves the row without the one just removed.
    if (motion) motionHandler->RegisterBehaviour(std::move(motion));
}

void SubFormation::DiscardCurrentBaseMotion() {
    if (aircrafts.size() > 1) motionHandler->UnregisterCurrentBaseMotion();
    else for (Aircraft* aircraft : GetAircrafts()) aircraft->motionHandler->UnregisterCurrentBaseMotion();
}

// ---- the row's aircraft

std::vector<Aircraft*> SubFormation::GetAircrafts() const {
    // Contains dead aircraft too as long as their slot still refers to them, so callers that need
    // living ones test alreadyDeadOrGone. Being a separate list, it can be walked while slots are
    // changed.
    std::vector<Aircraft*> present;
    for (const auto& aircraft : aircrafts)
        if (aircraft) present.push_back(aircraft.Get());
    return present;
}

bool SubFormation::StillAircraftsActive() const {
    return std::ranges::any_of(aircrafts, [](const Ref<Aircraft>& aircraft) { return aircraft && aircraft->IsOn(); });
}

int SubFormation::StillAircraftsAlive() const {
    // Stricter than StillAircraftsActive, which also counts an aircraft that is dead or gone but
    // still switched on.
    return int(std::ranges::count_if(aircrafts, [](const Ref<Aircraft>& aircraft) {
        return aircraft && aircraft->IsOn() && !aircraft->alreadyDeadOrGone;
    }));
}

Vec3 SubFormation::GetPositionInFormation(int positionID) const {
    // Gives the slot's place in the world even if its aircraft is away, so one that returns can
    // aim for it. The index is not checked and must be a valid slot.
    return object->Position() + object->Rotation() * positions[std::size_t(positionID)];
}

int SubFormation::SlotOf(const Aircraft* aircraft) const {
    const auto slot = std::ranges::find_if(aircrafts, [aircraft](const Ref<Aircraft>& other) { return other == aircraft; });
    return slot == aircrafts.end() ? -1 : int(slot - aircrafts.begin());
}

bool SubFormation::Holds(const Aircraft* aircraft) const {
    const int slot = SlotOf(aircraft);
    // False for an aircraft that has left its place, although SlotOf still finds it.
    return slot >= 0 && lockedToFormation[std::size_t(slot)];
}

int SubFormation::UnlockFromFormation(Aircraft* aircraft) {
    const int slot = SlotOf(aircraft);
    if (slot < 0) return slot;
    // The entry in aircrafts stays, so the returned slot can later be given to
    // ReIntegrateInFormation. An aircraft of another row yields -1 and is left alone.
    lockedToFormation[std::size_t(slot)] = false;
    slotHolds[std::size_t(slot)].Release();
    // Moves up to the row's parent and keeps its place in the world, so it does not jump on
    // leaving.
    aircraft->object->SetParent(object->Parent(), engine::KeepWorld);
    return slot;
}

void SubFormation::ReIntegrateInFormation(Aircraft* aircraft, int positionIndex) {
    TakeIntoSlot(*aircraft, std::size_t(positionIndex));
    aircraft->motionHandler->ResetState();
}

void SubFormation::ReleaseAll() {
    for (Aircraft* aircraft : GetAircrafts()) UnlockFromFormation(aircraft);
}

void SubFormation::Toggle(bool enabled) {
    motionHandler->SetEnabled(enabled);
    // Forgotten on each switch, so a reused row has to enter the battle area again.
    enteredBattleArea = false;
    if (Ref updates = UpdateManager::Instance()) {
        if (enabled) updates->StartUpdating(motionHandler->updateListNode);
        else updates->StopUpdating(motionHandler->updateListNode);
    }
    // Guns are silenced whether the row is switched on or off; switching it on does not make them
    // fire.
    for (Aircraft* aircraft : GetAircrafts()) aircraft->shootingHandler->isActive = false;
}

void SubFormation::ModifyShootingTimes(float seconds, bool& lowestModReached) {
    for (Aircraft* aircraft : GetAircrafts())
        if (!aircraft->alreadyDeadOrGone) aircraft->weaponHandler->ChangeAllWeaponTimes(seconds, lowestModReached);
}

// ---- every frame

void SubFormation::Tick() {
    if (!initializationDone || VaskTime::isPaused) return;
    // Aircraft that have left their slot are passed over, because they fly by their own motion and
    // its end is theirs.
    for (std::size_t i = 0; i < aircrafts.size(); ++i)
        if (aircrafts[i] && lockedToFormation[i]) aircrafts[i]->motionHandler->motionHasEnded = motionHandler->motionHasEnded && MayLeave();
    Ref game = GameController::Instance();
    Ref battleArea = BattleArea::Instance();
    if (game && battleArea && game->currentGameState() == GameState::GAMEPLAY)
        CheckEntering(battleArea->IsInsideBattleArea(object->Position()));
}

// Returns whether the aircraft may leave the level once the row's motion has ended. The motion of a row that only drifts with the
// map counts as ended from the start, so such a row must have reached the battle area or be below it.
bool SubFormation::MayLeave() const {
    Ref battleArea = BattleArea::Instance();
    return !motionHandler->useHover || enteredBattleArea ||
           (battleArea && object->Position().y < battleArea->battleAreaBounds.Min().y);
}

// Without blocking, entering is noted once and then stays. With blocking, the state follows the
// row in and out, and the timeline waits while it is inside. When nobody is left to wait for,
// blocking is given up for good until the next set-up, and the call at the end lets the timeline
// go on.
void SubFormation::CheckEntering(bool isInside) {
    if (!blockLevelExecutionWhenActive) {
        if (enteredBattleArea) return;
        enteredBattleArea = isInside;
        for (const auto& aircraft : aircrafts)
            if (aircraft && !aircraft->alreadyDeadOrGone) aircraft->enteredBattleArea = true;
        return;
    }
    enteredBattleArea = isInside;
    // The timeline does not wait for aircraft that have changed sides: they may stay to the end.
    const auto isWaitedFor = [](const Ref<Aircraft>& aircraft) { return aircraft && aircraft->IsOn() && aircraft->faction != FACTION::PLAYER; };
    if (isInside && std::ranges::none_of(aircrafts, isWaitedFor)) blockLevelExecutionWhenActive = false;
    HoldLevelExecution(isInside && blockLevelExecutionWhenActive);
}

void SubFormation::HoldLevelExecution(bool hold) {
    Ref game = GameController::Instance();
    // Passes on changes only, so each block is matched by one release although this is called
    // every frame. If the game or its manager is absent, the flag stays as it was and a later call
    // tries again.
    if (hold == holdsLevelExecution || !game || !game->levelExecutionManager) return;
    holdsLevelExecution = hold;
    game->levelExecutionManager->BlockExecution(hold);
}

void SubFormation::OnDeactivated() {
    VaskModularUnit::OnDeactivated();
    // A row that is switched off gets no more ticks to release the timeline, so it has to do so
    // here. The jump's hold is dropped too, in case Jump has not reached its own release.
    HoldLevelExecution(false);
    jump.Release();
}

// ---- jumps

bool SubFormation::isJumper() const {
    return std::ranges::any_of(aircrafts, [](const Ref<Aircraft>& aircraft) { return aircraft && aircraft->isJumper(); });
}

void SubFormation::MakeJump(Vec3 nextPosition) {
    // Kept in a member, because the hold must outlast this call until Jump or OnDeactivated
    // releases it.
    jump = Hold(Freedom::MOVE);
    for (Aircraft* aircraft : GetAircrafts())
        if (!aircraft->alreadyDeadOrGone) aircraft->MakeJump(nextPosition);
    Start(Jump(nextPosition));
}

Routine SubFormation::Jump(Vec3 nextPosition) {
    using namespace GameConstants::Motions;
    constexpr float appearing = JUMP_FX_OVERLAP, vanishing = JUMPER_VANISH_PAUSE - JUMP_FX_OVERLAP, speedingUp = 0.1f;      // seconds
    // A reference, so each loop adds the current frame's time; a copy would repeat the length of
    // the first frame.
    const float& step = VaskTime::gameplayAndFX.deltaTime;
    // Null if the row does not follow a spline, and then turn does nothing. The shared pointer
    // keeps the motion alive for the whole jump, even if the row is given another one.
    const auto path = std::dynamic_pointer_cast<FollowSplineMotion>(motionHandler->GetCurrentBaseMotion());
    const auto turn = [&] {
        if (path) object->SetLocalAngles({0, 0, path->GetJumpRotation()});
    };
    for (float time = 0; time < vanishing; time += step) co_await NextFrame();
    // The row is moved after the vanishing time has passed, so the aircraft are not seen sliding
    // to the new place.
    object->SetLocalPosition(nextPosition);
    // With an overlap of 0.2 and a pause of 1 the row waits 1.2 seconds at its new place. It is
    // turned every frame meanwhile, so it keeps facing along its path.
    for (float time = 0; time < appearing + jumperPause; time += step) {
        turn();
        co_await NextFrame();
    }
    jump.Release();
    const float speed = motionHandler->speedModifier;
    // Brings the row up to speed gradually after the hold ends: with a speed of 1 the modifier is
    // about 0.5 after 0.05 seconds.
    for (float time = 0; time < speedingUp; time += step) {
        turn();
        motionHandler->speedModifier = engine::Lerp(0.01f, speed, time / speedingUp);
        co_await NextFrame();
    }
    // The loop ends before the factor is sure to have reached 1, so the exact value is put back
    // here.
    motionHandler->speedModifier = speed;
}

} // namespace Vask
