#include "story/cutscenes/CutsceneHandler.h"

#include "database/levels/SpawnUnitData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CutsceneActor, void, actorAircraftID, actorType, willBeEnemy, enemyData)
FIELDS(CutsceneHandler, Component, cutsceneActors)

} // namespace Vask
