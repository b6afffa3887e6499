/*
 * Runs a mission in which friendly aircraft fly by and a required number of them must be
 * refuelled. Set-up builds the aircraft and canisters in advance, so that play just takes them
 * from their pools. SpawnTarget moves an aircraft from targetPool to usedPool, puts it on its path
 * and adds it to what enemies may attack. Events of the mission manager drive the rest: a special
 * trigger throws a canister, a fuelled aircraft raises the count, and the end of the level calls
 * Fail.
 */
#include "missions/kinds/Mission_AirRefuel.h"

#include "content/ResourceUtil.h"
#include "core/VaskMath.h"
#include "core/constants/Missions.h"
#include "database/levels/FlightPathData.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/MissionManager.h"
#include "missions/kinds/RefuelComponent.h"
#include "missions/kinds/ThrownObject.h"
#include "motion/MotionHandler.h"
#include "motion/formations/FormationPreloader.h"
#include "motion/motions/FollowSplineMotion.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Mission_AirRefuel, Mission)

// ---- set-up

void Mission_AirRefuel::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    const auto& record = dynamic_cast<const MissionData_AirRefuel&>(missionData);
    required = ByDifficulty(record.requiredAircraftCountEasy, record.requiredAircraftCount, record.requiredAircraftCountHard);
    SetMissionState(State::Active);

    // One bar is set up here, and GenerateRefuelAircraftPool hands this same bar to the
    // RefuelComponent of each aircraft.
    auto* bar = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/Missions/ProgressBar"), nullptr)->Get<ProgressBarController>();
    bar->Initialize(missionManager->missionIconFuel, GameConstants::Missions::ICON_OFFSET, missionManager->progressBarOrange);
    missionManager->SetupCollectFxPool(MissionType::AirRefuel);
    GenerateRefuelAircraftPool(record, *bar);
    GenerateCanisters();

    Ref wingmen = WingmanManager::Instance();
    for (Wingman* wingman : wingmen->GetGoodGuys(false, false)) wingmanTarget.push_back(wingman);
    refuelTargets = std::make_unique<FormationTarget>(FormationTarget::Candidates(), wingmanTarget, false);
    // The mission keeps ownership and hands out a raw pointer. SpawnTarget therefore swaps the
    // candidates inside this object; making a new one would leave the manager with a dangling
    // pointer.
    wingmen->AddFormationTargetToBeUpdated(refuelTargets.get());
    missionManager->SetMissionProgress(0, required);
}

void Mission_AirRefuel::RegisterCallbacks(bool listens) {
    if (!missionManager) return;
    Listen(listens, missionManager->onLevelFinish, &Mission_AirRefuel::OnLevelFinish);
    Listen(listens, missionManager->onRefuelPlaneFueled, &Mission_AirRefuel::OnRefuelPlaneFueled);
    Listen(listens, missionManager->onSpecialTrigger, &Mission_AirRefuel::TriggerCanisterThrow);
}

// Fills targetPool up front. An id that the pool can't translate leaves it empty, and SpawnTarget
// then returns at once.
void Mission_AirRefuel::GenerateRefuelAircraftPool(const MissionData_AirRefuel& record, const ProgressBarController& missionBar) {
    Ref pool = AircraftPool::Instance();
    const AircraftData* data = pool->TranslateAircraftID(record.targetAircraftID);
    if (!data) return;
    SceneObject* parent = BattleArea::Instance()->MissionRelated.Get();
    for (Aircraft* aircraft : pool->GenerateAircraftForPrivateUse(record.targetAircraftID, GameConstants::Missions::TARGET_POOLING_AMOUNT, parent)) {
        aircraft->object->name = "MissionTarget";
        aircraft->Initialize({.faction = FACTION::PLAYER, .aircraftData = *data, .dropScore = 1});
        aircraft->healthHandler->SetSpawnHP(record.hp, record.hp);
        aircraft->healthHandler->keepHealthAtOne = true;
        targetPool.push_back(RefuelComponent::AttachTo(*aircraft, "RefuelComponent", missionBar));
    }
    ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(*data, 1);
}

void Mission_AirRefuel::GenerateCanisters() {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/Missions/RefuelCanister");
    // Without the prefab the loop doesn't run, and TriggerCanisterThrow then finds no free
    // canister and throws nothing.
    for (int i = 0; pattern && i < GameConstants::Missions::CANISTER_POOLING_AMOUNT; ++i) {
        refuelCanisters.push_back(engine::Instantiate(pattern, BattleArea::Instance()->MissionRelated.Get())->Get<ThrownObject>());
        refuelCanisters.back()->InitializeThrownObject();
    }
}

// ---- aircraft that need fuel

void Mission_AirRefuel::SpawnTarget(const SpawnUnitData& flight, bool shootingEnabled) {
    if (targetPool.empty() || succeded >= required) return;
    RefuelComponent& tank = *targetPool.front();
    // The aircraft doesn't return to targetPool, so the pool's size limits how many can come in
    // one mission.
    targetPool.pop_front();
    Aircraft& aircraft = *tank.Target();
    usedPool.push_back(&aircraft);
    // The altitude comes before PutOnWay, which fits the path to aircraft.altitude.
    aircraft.SetNewAltitude(flight.altitudeEnum, false, true);
    aircraft.BeginLife({.part = NewLife::Part::Bystander, .way = PutOnWay(aircraft, flight),
                        .fire = shootingEnabled ? std::make_shared<BarrageShootingBehaviour>() : nullptr});
    // Scales the modifier already there: 1.2 with a flight modifier of 0.5 becomes 0.6.
    aircraft.motionHandler->speedModifier *= flight.modifiers.speedModifier;
    aircraft.colliderHandler->DisableAllColliders(false);
    LayerManager::SortRelative(&aircraft, WingmanManager::Instance()->leader.Get(), RelativeHeight::UNDER, RelativeHeight::UNDER, true);
    tank.Initialize(true, false);

    // The list is rebuilt from the aircraft sent so far, followed by the squad: the third aircraft
    // with a squad of four gives seven candidates. wingmanTarget is copied, as the next call needs
    // it again.
    FormationTarget::Candidates victims(usedPool.begin(), usedPool.end());
    victims.insert(victims.end(), wingmanTarget.begin(), wingmanTarget.end());
    refuelTargets->ExchangeTargets(std::move(victims));
}

std::shared_ptr<BaseMotionBehaviour> Mission_AirRefuel::PutOnWay(Aircraft& aircraft, const SpawnUnitData& flight) {
    auto path = std::make_shared<std::vector<FlightPoint>>(FormationPreloader::GetFlightData(flight));
    FormationPreloader::AdjustSplineToAltitude(*path, aircraft.altitude);
    if (path->empty()) return nullptr;
    // The reset needs both the flag and a start time of at least 0. Flag set with 2 gives true and
    // 2, flag set with -1 gives false and -1, flag clear with 2 gives false and -1.
    const FollowSplineMotion::Options options{.offset = {flight.spawnOffsetHorizontal, flight.spawnOffsetVertical},
                                              .resetAfterSkip = flight.resetAfterSkip && flight.skipStartTime >= 0,
                                              .skipResetStartTime = flight.resetAfterSkip ? flight.skipStartTime : -1};
    aircraft.object->SetLocalPosition(Vec3(path->front().position + options.offset, 0));
    return std::make_shared<FollowSplineMotion>(&aircraft, flight.facing, float(flight.facingAngle), path, options);
}

Aircraft* Mission_AirRefuel::GetClosestActiveTargetAircraft(Vec2 referencePosition) {
    const auto* mission = Current<Mission_AirRefuel>();
    if (!mission) return nullptr;
    const auto distanceOf = [&](const Aircraft& aircraft) { return VaskMath::SqrDistance(Vec2(aircraft.object->Position()), referencePosition); };
    Aircraft* closest = nullptr;
    // usedPool keeps aircraft that have died or left, so they are skipped here. On equal distances
    // the one sent earlier stays.
    for (const Ref<Aircraft>& aircraft : mission->usedPool)
        if (aircraft && !aircraft->alreadyDeadOrGone && (!closest || distanceOf(*aircraft) < distanceOf(*closest))) closest = aircraft.Get();
    return closest;
}

// ---- refuelling

void Mission_AirRefuel::TriggerCanisterThrow(SceneObject* target, PlayerAircraft* playerAircraft) {
    // An inactive canister counts as free and can be thrown again. While none is free, the trigger
    // has no effect.
    const auto free = std::ranges::find_if(refuelCanisters, [](const Ref<ThrownObject>& canister) { return !canister->object->IsActive(); });
    if (free == refuelCanisters.end() || !playerAircraft) return;
    (*free)->ThrowMeAt(target, GameConstants::Missions::CANISTER_THROWING_TIME, Vec2(playerAircraft->object->Position()));
    LayerManager::SortRelative(free->Get(), playerAircraft, RelativeHeight::OVER, RelativeHeight::SAME, false);
}

void Mission_AirRefuel::OnRefuelPlaneFueled(Aircraft* aircraft) {
    if (!IsActive()) return;
    // With 3 required, the third aircraft calls Succeed and still gets its effect and the display
    // of 3 of 3, since the active check comes before the count.
    if (++succeded >= required) Succeed();
    missionManager->PlayCollectFX(aircraft->object, aircraft);
    missionManager->SetMissionProgress(succeded, required);
}

} // namespace Vask
