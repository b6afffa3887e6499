#pragma once

namespace engine {
class Data;
class Problems;
class SceneObject;
}

namespace packer {

class Items;

/// Reports the sprites of a level's map that lie above its last row. `source` is what the object was made from.
void CheckMapHeight(const engine::SceneObject& object, const engine::Data& source, engine::Problems& problems);
/// Reports what fights at the top of a level's map, where the battle follows the camera that shows the map's beginning.
/// Once the maps are painted.
void CheckMapTops(Items& items, engine::Problems& problems);

} // namespace packer
