#pragma once

#include "packer/maps/Maps.h"

namespace engine {
class Bundle;
}

namespace packer {

/// Works the tools of a background layer as a person would: lays the tiles, puts down the pieces, lights the lamps.
/// Gives the text of the finished template.
engine::Data PaintMap(const Maps::Map& map, engine::Bundle& assets, const std::string& settingsPath, engine::Problems& problems);

} // namespace packer
