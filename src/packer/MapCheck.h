#pragma once

namespace engine {
class Data;
class Problems;
class SceneObject;
}

namespace packer {

class Items;

/// Reports the sprites of a level's map that lie at y = MapRendererManager::rows or above. The game would never switch them off,
/// even out of view. `source` is the object's data.
void CheckMapHeight(const engine::SceneObject& object, const engine::Data& source, engine::Problems& problems);
/// Reports scenes of levels without a map. Call it after all templates are filled in, because some bring the map.
void CheckLand(const Items& items, engine::Problems& problems);
/// Reports units and targets near the top of a level's map. Nobody could hit them: while the top is in view, a second camera
/// shows the map's beginning, and the battle finds all places on the map by that camera. So shots would not meet these units
/// where players see them. Call it after Maps::Furnish, which fills in how high each map is.
void CheckMapTops(Items& items, engine::Problems& problems);

} // namespace packer
