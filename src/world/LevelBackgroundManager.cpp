/*
 * Finds the map's layer below the given object and copies its list of ground units.
 */
#include "world/LevelBackgroundManager.h"

#include "engine/object/Fields.h"
#include "units/GroundUnit.h"
#include "world/LevelBackgroundLayer.h"

namespace Vask {

FIELDS(LevelBackgroundManager, InitializableBehaviourBase)

Routine LevelBackgroundManager::InitializeInternalAsync(Ref<SceneObject> levelPrefab) {
    // Finds a layer that is switched off, too. Without a prefab the layer is null.
    mapBackgroundLayer = levelPrefab ? levelPrefab->GetInChildren<LevelBackgroundLayer>(engine::WithInactive) : nullptr;
    if (mapBackgroundLayer) mapGroundUnits = mapBackgroundLayer->levelGroundUnits;
    co_return;
}

} // namespace Vask
