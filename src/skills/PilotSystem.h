#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The pilots in a level and what they have learned.
class PilotSystem : public Singleton<PilotSystem> {
public:
    void Initialize() {}
};

} // namespace Vask
