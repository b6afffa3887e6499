#pragma once

#include "packer/maps/Maps.h"

namespace engine {
class Bundle;
}

namespace packer {

/// Paints a map with the tools of the level editor, as a person would: lays the tiles, puts down the pieces, lights the lamps.
/// Returns the data of the finished template.
engine::Data PaintMap(const Maps::Map& map, engine::Bundle& assets, const std::string& settingsPath, engine::Problems& problems);

} // namespace packer
