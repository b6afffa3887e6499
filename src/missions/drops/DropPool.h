#pragma once

#include "core/Singleton.h"
#include "engine/base/OrderedMap.h"

#include <deque>
#include <vector>

namespace Vask {

class Drop;

/// Drops that are made before a level starts and used again and again. If none of a kind is left, the pool makes another one.
class DropPool : public Singleton<DropPool> {
public:
    enum class DropPoolType : std::uint8_t { MEDAL, BIG_MEDAL, CRATE, LOOT_CRATE };

    /// Describes either one drop of the pool, or a kind of drops.
    struct DropPoolItem {
        int nameHash = 0;               // the kind of drop: the hash of its template's name
        Ref<Drop> drop;                 // null for a kind
        Ref<Drop> dropPrefab;           // what the drops of a kind are copied from, otherwise null
        DropPoolType dropType = DropPoolType::CRATE;
    };

    /// Fills the pool. Leaves out the medals of the side that is the enemy in this campaign.
    void Initialize();
    /// Takes a drop out of the pool and activates it, for the caller to throw it with `Drop::Emit`. Returns null for an unknown
    /// kind. PoolDict::DropsDict has the hashes of all kinds.
    DropPoolItem* Get(int dropNameHash);
    void BackToPool(DropPoolItem& item);
    /// With `addAll`, makes `count` more drops of this kind. Otherwise makes only as many as are missing until `count` of them
    /// wait in the pool; but if none are missing, makes `count` more all the same.
    void GeneratePoolObject(const DropPoolItem& dropItem, int count, bool addAll);
    int CountWaiting(int dropNameHash) const;

private:
    bool m_IsInitialized = false;
    Ref<SceneObject> m_DropPoolParent;
    std::deque<DropPoolItem> items;
    engine::OrderedMap<int, std::vector<DropPoolItem*>> m_DropPool;     // waiting drops by `nameHash`; the last is taken first
    engine::OrderedMap<int, DropPoolItem> m_NameTranslator;
};

} // namespace Vask
