#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// A gun that belongs to the map.
class GroundWeapon : public Component {
public:
    /// Once a level.
    void Initialize() {}
};

} // namespace Vask
