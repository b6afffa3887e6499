#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The pilots in a level and what they have learned.
class PilotSystem : public Singleton<PilotSystem> {
public:
    bool dashEnabled = false;           // players may dash in this level

    void Initialize() {}
};

} // namespace Vask
