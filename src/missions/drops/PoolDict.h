#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The templates of all drops.
class PoolDict : public Singleton<PoolDict> {
public:
    enum class DropsDict : std::uint8_t { LOOT_PARACHUTE };

    void Initialize() {}
};

} // namespace Vask
