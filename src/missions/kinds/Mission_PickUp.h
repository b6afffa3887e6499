#pragma once

#include "missions/kinds/MapMission.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class InteractiveMapObject;

/// The players pick up the mission objects of the map. If these are hidden, their particle effects hint at them now and then. For
/// effects with "_Rate_" in the name, the mission's record sets the time between two hints.
class Mission_PickUp : public MapMission {
public:
    int collectsDone = 0;
    int collectsRequired = 0;

    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;

private:
    void MapSetup() override;
    std::vector<Ref<engine::ParticleSystem>> PrepareHints(const SceneObject& missionObject);
    Routine ChangeFxDuration(Ref<engine::ParticleSystem> hint);
    void OnMissionCollectableItemCollected(SceneObject* effectAnchor, InteractiveMapObject* mapObject);

    const MissionData_PickUp* record = nullptr;
};

} // namespace Vask
