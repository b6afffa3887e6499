#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Erupts on the map.
class Volcano : public Component {
public:
    /// Once a level.
    void Initialize() {}
};

} // namespace Vask
