#pragma once

#include "core/Singleton.h"

namespace Vask {

/// The templates of all drops.
class PoolDict : public Singleton<PoolDict> {
public:
    void Initialize() {}
};

} // namespace Vask
