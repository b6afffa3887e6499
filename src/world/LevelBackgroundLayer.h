#pragma once

#include "core/ComponentTypes.h"

#include <vector>

namespace Vask {

class GroundUnitSpawner;

/// The painted map of a level, with what stands on it.
class LevelBackgroundLayer : public Component {
public:
    std::vector<Ref<GroundUnitSpawner>> levelGroundUnits;
};

} // namespace Vask
