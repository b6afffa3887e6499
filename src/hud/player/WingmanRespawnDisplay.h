#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Shows when a lost wingman comes back.
class WingmanRespawnDisplay : public Component {
public:
    void Initialize() {}
    /// Whether anybody waits to come back; who has fled from the height does not.
    static bool CheckForDeadWingmen();
};

} // namespace Vask
