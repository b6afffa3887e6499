#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <memory>
#include <string>
#include <vector>

namespace Vask {

struct EventData_Cutscene;
struct SpawnUnitData;

ENUM(ActorType, GAMEOBJECT, AIRCRAFT)

/// Who plays in a cutscene.
struct CutsceneActor {
    Ref<SceneObject> actorAnchorTransform = nullptr;    // which the clip moves
    std::string actorAircraftID = "None";
    ActorType actorType = ActorType::GAMEOBJECT;
    bool willBeEnemy = false;                   // it attacks when the scene is over
    std::shared_ptr<SpawnUnitData> enemyData;

    bool BecomesEnemy() const { return actorType == ActorType::AIRCRAFT && willBeEnemy && actorAircraftID != "None" && enemyData; }
};

/// A scene of the story within a level. So far its cast is known, and nobody plays it.
class CutsceneHandler : public Component {
public:
    std::vector<CutsceneActor> cutsceneActors;
    Ref<SceneObject> lastFocusActor;

    void Preload(const EventData_Cutscene& /*event*/) {}
};

} // namespace Vask
