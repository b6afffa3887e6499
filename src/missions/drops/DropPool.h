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

    /// A drop of the pool, or a kind of drops.
    struct DropPoolItem {
        int nameHash = 0;               // a key of PoolDict
        Ref<Drop> drop;                 // null for a kind
        Ref<Drop> dropPrefab;           // what the drops of a kind are copied from, otherwise null
        DropPoolType dropType = DropPoolType::CRATE;
    };

    /// Makes the drops. Of medals, only those of the campaign's side.
    void Initialize();
    /// Returns an active drop that waits for `Emit`. Null for an unknown key.
    DropPoolItem* Get(int dropNameHash);
    void BackToPool(DropPoolItem& item);
    /// Makes `count` more drops. Without `addAll`, makes only as many as the pool lacks to have `count`, unless it lacks none.
    void GeneratePoolObject(const DropPoolItem& dropItem, int count, bool addAll);
    int CountWaiting(int dropNameHash) const;

private:
    bool m_IsInitialized = false;
    Ref<SceneObject> m_DropPoolParent;
    std::deque<DropPoolItem> items;
    engine::OrderedMap<int, std::vector<DropPoolItem*>> m_DropPool;     // waiting drops by their key; the last is taken first
    engine::OrderedMap<int, DropPoolItem> m_NameTranslator;
};

} // namespace Vask
