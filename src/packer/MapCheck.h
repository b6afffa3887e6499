#pragma once

namespace engine {
class Data;
class Problems;
class SceneObject;
}

namespace packer {

/// Reports the sprites of a level's map that lie above its last row. `source` is what the object was made from.
void CheckMapHeight(const engine::SceneObject& object, const engine::Data& source, engine::Problems& problems);

} // namespace packer
