#pragma once

#include "core/types/ComponentTypes.h"
#include "missions/Mission.h"
#include "wingmen/FormationTarget.h"

#include <deque>

namespace Vask {

class Aircraft;
class BaseMotionBehaviour;
class PlayerAircraft;
class ProgressBarController;
class RefuelComponent;
class ThrownObject;
struct SpawnUnitData;

/// Friendly aircraft come by, and the players refuel them by flying close to them.
class Mission_AirRefuel : public Mission {
public:
    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;
    FormationTarget* EnemyTarget() const override { return refuelTargets.get(); }

    /// Sends in the next of ten aircraft, on the path of `flight`. Does nothing once enough have been refuelled.
    void SpawnTarget(const SpawnUnitData& flight, bool shootingEnabled);
    /// Returns null if no aircraft of the mission is flying.
    static Aircraft* GetClosestActiveTargetAircraft(Vec2 referencePosition);

private:
    void GenerateRefuelAircraftPool(const MissionData_AirRefuel& record, const ProgressBarController& missionBar);
    void GenerateCanisters();
    static std::shared_ptr<BaseMotionBehaviour> PutOnWay(Aircraft& aircraft, const SpawnUnitData& flight);
    void TriggerCanisterThrow(SceneObject* target, PlayerAircraft* playerAircraft);
    void OnRefuelPlaneFueled(Aircraft* aircraft);
    void OnLevelFinish() { Fail(); }

    int required = 0;
    int succeded = 0;
    std::deque<Ref<RefuelComponent>> targetPool;        // aircraft that have not come yet
    std::vector<Ref<Aircraft>> usedPool;
    std::vector<Ref<ThrownObject>> refuelCanisters;
    std::unique_ptr<FormationTarget> refuelTargets;     // enemies attack the aircraft that have come or, without any, the squad
    FormationTarget::Candidates wingmanTarget;
};

} // namespace Vask
