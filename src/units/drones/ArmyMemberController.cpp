/*
 * Takes in aircraft that change sides, keeps them in a block of places and lets them fire in
 * volleys. Initialize must come first and GenerateArmy second, which makes an anchor object and a
 * Drone for each place. Recruits, drones and anchors share one index, the recruit's number.
 * Nothing is removed from recruits, so the numbers stay valid after a death or a conversion. The
 * army object is the parent of anchors and recruits, so moving it moves the block. UpdateMe times
 * the volleys and picks who fires.
 */
#include "units/drones/ArmyMemberController.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/GhostMotion.h"
#include "motion/motions/RelativeMotions.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/Drone.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

#include <cmath>

namespace Vask {

FIELDS(ArmyMemberController, UpdateBaseMono)

// Factor for the speed of particles while the army is frozen. Not 0, because the speed is divided by it afterwards.
static constexpr float frozenSpeed = 0.001f;

// The motion handler sits on the army's own object, so a motion given to it carries anchors and
// recruits along as children.
ArmyMemberController::ArmyMover::ArmyMover(SceneObject& army, FACTION side) : army(&army) {
    altitude = &ALTITUDE::MIDDLE;
    faction = side;
    motionHandler = army.GetOrAdd<MotionHandler>();
    motionHandler->Initialize(this, 1, 1, std::nullopt, false, false, true);
}

// ---- the army's places

void ArmyMemberController::Initialize(const ArmySettings& armySettings) {
    settings = armySettings;
    army = SceneObject::Make("PlayerArmy", BattleArea::Instance()->object);
    armyAnchors = SceneObject::Make("ArmyAnchor", army.Get());
}

// Returns without an army object or a leader, so Initialize has to come before. The drones have no
// aircraft yet. SetNewAircraft applies their styles later, and EnlistToArmy then puts its own
// motion and shooting in.
void ArmyMemberController::GenerateArmy() {
    const Ref<Wingman> leader = WingmanManager::Instance()->leader;
    if (!army || !leader) return;
    for (int i = 0; i < settings.size; ++i) {
        armyPositions.push_back(SceneObject::Make(engine::ToText("ArmyMemberAnchor_", i), armyAnchors.Get()));
        armyDrones.push_back(std::make_shared<Drone>(DroneSetup{.host = leader.Get(),
                                                                .rendererReference = leader.Get(),
                                                                .faction = leader->faction,
                                                                .altitude = leader->altitude,
                                                                .followStyle = FollowStyle::RANDOM}));
    }
    Ref camera = CameraSystem::Instance();
    // Lays out the anchors for the present altitude, because the event tells of later changes. The
    // anchors must exist by now, since the layout indexes armyPositions up to settings.size.
    OnLayerChange(camera->targetAltitude, 0);
    camera->onLayerChange.Add(this, &ArmyMemberController::OnLayerChange);
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::Aircraft, true);
    armyMover = std::make_shared<ArmyMover>(*army, leader->faction);
}

void ArmyMemberController::OnLayerChange(ALTITUDE* targetAltitude, float) {
    armyAnchors->SetLocalPosition({0, settings.offsetY * BattleArea::Instance()->GetCorrespondingBattleAreaSize(targetAltitude).y, 0});
    const std::vector<Vec2> places = SlotPlaces(settings.size, settings.rows);
    for (std::size_t i = 0; i < places.size(); ++i)
        armyPositions[i]->SetLocalPosition(Vec3(places[i] * settings.spacing * float(targetAltitude->scaleFactor), 0));
}

// The first row has an odd number of places, the second an even one, and so on. Two rows are filled by turns, each time with the
// middle place or with a pair, one place on the left and one on the right. Once the second is full, the next two rows follow.
std::vector<Vec2> ArmyMemberController::SlotPlaces(int count, int rowCount) {
    rowCount = std::max(rowCount, 1);
    // Neighbouring rows differ by one place, which staggers them. Six places in two rows give even
    // = 3, so row 0 holds 3 and row 1 holds 4; eight places give 5 and 4.
    const auto sizeOf = [even = count / rowCount](int row) { return (row + even) % 2 == 0 ? even + 1 : even; };
    std::vector<int> taken(std::size_t(rowCount), 0);
    std::vector<Vec2> places;
    int row = 0;
    bool goesForward = true;
    while (int(places.size()) < count) {
        int& inRow = taken[std::size_t(row)];
        if (inRow >= sizeOf(row)) {
            places.emplace_back(-1, -row);
            continue;
        }
        const bool isOdd = sizeOf(row) % 2 == 1;
        // A row of even size has no middle, so its numbers start at 2: number 2 gives x = -0.5 and
        // number 3 gives 0.5. In an odd row, 1, 2 and 3 give 0, -1 and 1.
        const int number = ++inRow + (isOdd ? 0 : 1);       // 1 is the middle place, even numbers are on the left
        const bool isLeft = number % 2 == 0;
        places.emplace_back((float(number / 2) - (isOdd ? 0 : 0.5f)) * (isLeft ? -1 : 1), -row);
        if (isLeft) continue;
        // A full row moves on even when the turn is to go back, which is how a third row is
        // reached. Six places in two rows come out as (0, 0), (-0.5, -1), (0.5, -1), (-1, 0), (1,
        // 0), (-1.5, -1).
        row = goesForward || inRow >= sizeOf(row) ? std::min(row + 1, rowCount - 1) : std::max(row - 1, 0);
        goesForward = !goesForward;
    }
    return places;
}

// ---- recruits

static void ChangeSwaying(MotionHandler& motion, bool banksInTurns, float factor) {
    if (auto* tilt = motion.GetSpecificRelativeMotion<TiltMotion>()) {
        tilt->ChangeTiltingType(banksInTurns);
        tilt->ModifyTiltSpeed(factor);
    }
    if (auto* hover = motion.GetSpecificRelativeMotion<RandomHoverMotion>()) hover->ModifyIdleStrength(factor, factor);
}

// The size of recruits before the aircraft is added becomes its number and selects its drone and
// anchor. Before GenerateArmy there are no drones, so the call ends with an error and leaves the
// aircraft as it was.
void ArmyMemberController::EnlistToArmy(Aircraft* aircraft, bool teleportToPosition) {
    const std::size_t slot = recruits.size();
    if (slot >= armyDrones.size()) return engine::LogError("How did you manage to recruit more than allowed?");
    if (ownSorting) LayerManager::SetSortingLayer(aircraft->baseRenderer, *ownSorting);
    for (auto* effect : aircraft->object->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
        armyParticleEffects.push_back(effect);
        // Slowed at once, because the end of the freeze divides the speed of every listed effect.
        if (freeze) effect->simulationSpeed *= frozenSpeed;
    }
    ActiveBattleParticipants& participants = *GameController::Instance()->activeBattleParticipants;
    // SetNewAircraft changes the faction, so the aircraft leaves the participants under its old
    // side and joins them under the new one.
    participants.DeRegister(aircraft);
    recruits.push_back(aircraft);
    armyDrones[slot]->SetNewAircraft(aircraft);
    aircraft->UnlockFromFormation();
    aircraft->object->SetParent(army.Get(), engine::KeepWorld);
    participants.RegisterAsSpawn(aircraft, true);
    SendToSlot(*aircraft, *armyPositions[slot], teleportToPosition);

    aircraft->shootingHandler->reloadExtraTime = 0;
    aircraft->shootingHandler->SetNewActivationDelay(0, false);     // ends the delay that the aircraft had as an enemy
    // Must follow SetNewAircraft, which applies the drone's own shooting. UpdateMe later sets the
    // trigger of this behaviour.
    shootingControl.push_back(std::make_shared<TriggerShootingBehaviour>(aircraft->object, nullptr));
    aircraft->shootingHandler->ImmediateBehaviourChange(shootingControl.back());
    aircraft->colliderHandler->DisableAllColliders(false);
}

void ArmyMemberController::SendToSlot(Aircraft& aircraft, SceneObject& slot, bool teleport) const {
    MotionHandler& motion = *aircraft.motionHandler;
    motion.speedModifier = 1;
    motion.StandStill(false);
    motion.ImmediateBehaviourChange(std::make_shared<MoveToSpotMotion>(&aircraft, &slot, MoveToSpotMotion::RotationType::FIXED, 90, 90));
    motion.ResetRelativeMotion(true);
    aircraft.object->SetAngles({0, 0, aircraft.object->Angles().z});
    ChangeSwaying(motion, false, 1.5f);
    if (teleport) aircraft.object->SetPosition(slot.Position());
    // Taken after the possible teleport, so that the handler goes on from where the aircraft now
    // is.
    motion.realPosition = aircraft.object->Position();
    motion.GetCurrentBaseMotion()->Reset();
}

// Gives null for a number out of range, a destroyed aircraft and a dead one, so callers can pass
// on numbers unchecked.
Aircraft* ArmyMemberController::LivingRecruit(int index) const {
    Aircraft* recruit = index >= 0 && index < armyCountCurrent() ? recruits[std::size_t(index)].Get() : nullptr;
    return recruit && !recruit->alreadyDeadOrGone ? recruit : nullptr;
}

void ArmyMemberController::Kill(int killId) {
    if (Aircraft* recruit = LivingRecruit(killId)) recruit->healthHandler->KillIt(nullptr, true);
}

// The ghost keeps its entry in recruits, so a later recruit gets neither its number nor its place.
void ArmyMemberController::ConvertToGhost(int conversionId) {
    Aircraft* ghost = LivingRecruit(conversionId);
    if (!ghost) return;
    Ref effects = EffectsPool::Instance();
    if (const EffectPoolItemRef haunting = effects ? effects->Get(FXPoolDict::DebuffGhost, ghost->object, false) : nullptr) {
        LayerManager::SortRelative(haunting.Get(), ghost, RelativeHeight::OVER, RelativeHeight::SAME, false);
        if (ghost->deathHandler) ghost->deathHandler->MarkEffectsToBeRemoved({haunting});
    }
    ActiveBattleParticipants& participants = *GameController::Instance()->activeBattleParticipants;
    participants.DeRegisterAsSpawn(ghost);
    ghost->ChangeSides(FACTION::ALLIES);
    participants.RegisterAsSpawn(ghost, true);
    ghost->colliderHandler->EnableAllColliders(false);
    ghost->object->SetParent(BattleArea::Instance()->Formations.Get(), engine::KeepWorld);

    MotionHandler& motion = *ghost->motionHandler;
    motion.UnregisterAllBaseMotions();
    motion.ImmediateBehaviourChange(std::make_shared<GhostMotion>(ghost, WingmanManager::Instance()->GetRandomPlayerTarget(nullptr), 3, 5, 600));
    ChangeSwaying(motion, true, 0.75f);
    ghost->shootingHandler->ImmediateBehaviourChange(std::make_shared<BarrageShootingBehaviour>());
    ghost->shootingHandler->SetNewActivationDelay(3, true);
}

void ArmyMemberController::FreezeArmy(bool isFrozen) {
    // A repeated call with the same value must do nothing, because the speeds are scaled in place.
    // A speed of 2 becomes 0.002 and returns to 2, but a second freeze would make it 0.000002.
    if (std::exchange(freeze, isFrozen) == isFrozen) return;
    Ref updates = UpdateManager::Instance();
    for (int i = 0; i < armyCountCurrent(); ++i) {
        const Aircraft* recruit = LivingRecruit(i);
        if (recruit && freeze) updates->StopUpdating(recruit->motionHandler->updateListNode);
        else if (recruit) updates->StartUpdating(recruit->motionHandler->updateListNode);
    }
    for (const Ref<engine::ParticleSystem>& effect : armyParticleEffects)
        if (effect) effect->simulationSpeed = freeze ? effect->simulationSpeed * frozenSpeed : effect->simulationSpeed / frozenSpeed;
}

void ArmyMemberController::UpdateMe() {
    // The time to the next volley stands still while the army is frozen or empty.
    if (freeze || recruits.empty()) return;
    shootingTimer += VaskTime::gameplayAndFX.deltaTime;
    if (shootingTimer < settings.shootingInterval) return;
    shootingTimer = 0;
    VaskUtil::Shuffle(shootingControl);
    // Rounded up, so that a small army fires too: 0.3 of 7 recruits is 2.1 and makes 3 shooters.
    // The clamp keeps the number within shootingControl, which has one entry per recruit, dead
    // ones included.
    const auto shooters = std::size_t(std::ceil(engine::Clamp01(settings.shootingChance) * float(recruits.size())));
    for (std::size_t i = 0; i < shooters; ++i) shootingControl[i]->trigger = true;
}

} // namespace Vask
