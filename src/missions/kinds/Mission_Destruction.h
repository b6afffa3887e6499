#pragma once

#include "missions/kinds/MapMission.h"

namespace Vask {

class Aircraft;
class BombingTarget;
class DroppedBomb;
class GroundUnitSpawner;

/// The players bomb the mission objects of the map, or its ground units.
class Mission_Destruction : public MapMission {
public:
    int destoyedObjects = 0;
    int destoyedObjectsRequired = 0;
    int hitsPerObject = 0;
    std::vector<Ref<DroppedBomb>> droppedBombs;             // each player's bomb, which falls again and again
    /// In the order of `MissionObjects()` or of the map's ground units. Null where there is no target.
    std::vector<Ref<BombingTarget>> bombingTargets;

    void Initialize(const MissionData& mData) override;
    void RegisterCallbacks(bool listens) override;
    /// Makes the first `targets` targets take `hits` hits each, without any bombs.
    void ForcedDestruction(int hits, int targets);

private:
    void MapSetup() override;
    BombingTarget* MakeTarget(SceneObject& building) const;
    BombingTarget* MakeTarget(GroundUnitSpawner& spawner) const;
    void ShapeSensors(const BombingTarget& target) const;
    Routine DelayedArrowActivation();
    void ToggleArrows(bool areShown) const;

    void OnMissionTargetDamaged();
    void OnMissionTargetDestroyed();
    void OnLevelFinish();
    void UpdateHitValue(Aircraft* aircraft);

    const MissionData_Destruction* missionData = nullptr;
    int hitsProgress = 0;                                   // hits so far, if a single target is to be destroyed
};

} // namespace Vask
