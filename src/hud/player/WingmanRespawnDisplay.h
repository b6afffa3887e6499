#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Shows when a lost wingman comes back.
class WingmanRespawnDisplay : public Component {
public:
    void Initialize() {}
};

} // namespace Vask
