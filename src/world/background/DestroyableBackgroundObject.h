#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Something on the map that can be shot to pieces.
class DestroyableBackgroundObject : public Component {
public:
    /// Once a level.
    void SetupDestroyableObject() {}
};

} // namespace Vask
