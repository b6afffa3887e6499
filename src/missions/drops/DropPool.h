#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Drops that are made before a level starts and used again and again.
class DropPool : public Singleton<DropPool> {
public:
    void Initialize() {}
};

} // namespace Vask
