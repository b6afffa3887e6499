#pragma once

#include "core/Singleton.h"
#include "missions/drops/PoolDict.h"

namespace Vask {

class Drop;

/// Drops that are made before a level starts and used again and again.
class DropPool : public Singleton<DropPool> {
public:
    struct DropPoolItem {
        Ref<Drop> drop;
    };

    void Initialize() {}
    /// So far there are none.
    DropPoolItem* Get(PoolDict::DropsDict /*kind*/) { return nullptr; }
};

} // namespace Vask
