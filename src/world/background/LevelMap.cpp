/*
 * Puts a level together when its top object is created: instantiates the painted map, copies its
 * bounds to the top object, moves the level's own children below it and then refreshes the layer's
 * lists.
 */
#include "world/background/LevelMap.h"

#include "engine/content/Template.h"
#include "engine/draw/Layers.h"
#include "engine/object/Fields.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelPrefabDetails.h"

namespace Vask {

FIELDS(LevelMap, Component, map)

void LevelMap::OnCreate() {
    if (!map) return;
    // The template must be instantiated before LetGo gives it up.
    SceneObject* painted = engine::Instantiate(map->Root(), object);
    map->LetGo();
    auto* layer = painted->GetInChildren<LevelBackgroundLayer>(engine::WithInactive);
    // Copied upwards because LevelBackgroundManager looks for the details on the top object
    // itself.
    if (const auto* details = painted->Get<LevelPrefabDetails>()) object->GetOrAdd<LevelPrefabDetails>()->LevelBounds = details->LevelBounds;
    if (!layer) return;
    for (SceneObject& own : object->Children()) {
        if (&own == painted) continue;
        own.SetParent(painted, engine::KeepLocal);
        if (own.Layer() == 0) own.SetLayerOfAll(engine::LayerNames::Find("Background"));
    }
    layer->UpdateSpecialInterestObjects();
    // Must follow the move above: the search starts at the painted map and would otherwise miss
    // the level's own spawners.
    const std::vector<GroundUnitSpawner*> spawners = painted->GetAllInChildren<GroundUnitSpawner>(engine::WithInactive);
    layer->levelGroundUnits.assign(spawners.begin(), spawners.end());
    layer->ShowLights(false);       // until the class Daylight or a level event switches the lamps on
}

} // namespace Vask
