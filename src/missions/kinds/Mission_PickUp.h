#pragma once

#include "missions/kinds/MapMission.h"

namespace engine {
class ParticleSystem;
}

namespace Vask {

class InteractiveMapObject;

/// The players pick up the mission objects of the map. Where they are hidden, their effects with "_Rate_" in the name give
/// a hint now and then.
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
