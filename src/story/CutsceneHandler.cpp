/*
 * Lists the cutscene fields for FIELDS, where CutsceneActor has void in place of a base class.
 */
#include "story/CutsceneHandler.h"

#include "database/SpawnUnitData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(CutsceneActor, void, actorAircraftID, actorType, willBeEnemy, enemyData)
FIELDS(CutsceneHandler, Component, cutsceneActors)

} // namespace Vask
