#pragma once

#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <deque>
#include <vector>

namespace Vask {

class Drop;

/// Drops that are made before a level starts and used again and again. A kind that runs out grows by one.
class DropPool : public Singleton<DropPool> {
public:
    enum class DropPoolType : std::uint8_t { MEDAL, BIG_MEDAL, CRATE, LOOT_CRATE };

    struct DropPoolItem {
        int nameHash = 0;               // a key of PoolDict
        Ref<Drop> drop;                 // of those in the pool
        Ref<Drop> dropPrefab;           // of the one that they are made after
        DropPoolType dropType = DropPoolType::CRATE;
    };

    /// Of medals only those of the campaign's side.
    void Initialize();
    /// Switched on, and waiting for `Emit`. Null for a key that it has no template for.
    DropPoolItem* Get(int dropNameHash);
    void BackToPool(DropPoolItem& item);
    /// So many more with `addAll`, else as many as are missing to that number.
    void GeneratePoolObject(const DropPoolItem& dropItem, int count, bool addAll);
    int CountWaiting(int dropNameHash) const;

private:
    bool m_IsInitialized = false;
    Ref<SceneObject> m_DropPoolParent;
    std::deque<DropPoolItem> items;
    engine::OrderedMap<int, std::vector<DropPoolItem*>> m_DropPool;     // the last one is taken first
    engine::OrderedMap<int, DropPoolItem> m_NameTranslator;
};

} // namespace Vask
