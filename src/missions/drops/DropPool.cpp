/*
 * Keeps switched-off copies of drop templates and hands them out by key. Initialize reads
 * PoolDict::DropsDict, so that dictionary has to be filled before. Get and BackToPool just move
 * pointers out of and into m_DropPool, while the deque `items` holds the entries themselves and
 * does not shrink.
 */
#include "missions/drops/DropPool.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "missions/drops/Drop.h"
#include "missions/drops/PoolDict.h"
#include "save/profile/CurrentProfile.h"

namespace Vask {

FIELDS(DropPool, UpdateBaseMono)

void DropPool::Initialize() {
    if (std::exchange(m_IsInitialized, true)) return;
    m_DropPoolParent = SceneObject::Make("DropPool", object);
    m_DropPoolParent->SetLocalPosition(Vec3(-42));
    const CampaignFaction side = CurrentCampaign();
    for (const auto& [key, pooling] : PoolDict::Instance()->DropsDict.m_PoolingAmount) {
        const std::string_view name = pooling.prefab->object->name.Text();
        const auto says = [name](std::string_view word) { return name.find(word) != name.npos; };
        if ((side == CampaignFaction::ALLIES && says("Axis")) || (side == CampaignFaction::AXIS && says("Allies"))) continue;
        // "Big" counts only together with "Medal"; a name without "Medal" becomes a CRATE.
        const DropPoolType type = !says("Medal") ? DropPoolType::CRATE : says("Big") ? DropPoolType::BIG_MEDAL : DropPoolType::MEDAL;
        m_NameTranslator[key] = {.nameHash = key, .drop = nullptr, .dropPrefab = pooling.prefab, .dropType = type};
        GeneratePoolObject(m_NameTranslator[key], pooling.poolingAmount, true);
    }
}

void DropPool::GeneratePoolObject(const DropPoolItem& dropItem, int count, bool addAll) {
    const int waiting = CountWaiting(dropItem.nameHash);
    // Without addAll, a count of 10 with 4 waiting makes 6, and with 10 waiting makes 10 more.
    for (int left = addAll || waiting >= count ? count : count - waiting; left > 0; --left) {
        SceneObject* copy = engine::Instantiate(dropItem.dropPrefab->object, m_DropPoolParent.Get());
        copy->name = dropItem.dropPrefab->object->name;
        Drop* drop = copy->Get<Drop>();
        drop->InitializeDrop();
        // A deque does not move its elements when it grows at the end, so the pointers kept in the
        // drop and in m_DropPool stay valid. A vector would break them.
        drop->dropPoolItem = &items.emplace_back(DropPoolItem{dropItem.nameHash, drop, nullptr, dropItem.dropType});
        BackToPool(*drop->dropPoolItem);
    }
}

int DropPool::CountWaiting(int dropNameHash) const {
    const auto* waiting = m_DropPool.Find(dropNameHash);
    return waiting ? int(waiting->size()) : 0;
}

DropPool::DropPoolItem* DropPool::Get(int dropNameHash) {
    const DropPoolItem* kind = m_NameTranslator.Find(dropNameHash);
    if (!kind) return engine::LogError("There is no drop with the key ", dropNameHash), nullptr;
    if (CountWaiting(dropNameHash) == 0) GeneratePoolObject(*kind, 1, true);
    std::vector<DropPoolItem*>& waiting = m_DropPool[dropNameHash];
    DropPoolItem* item = waiting.back();
    waiting.pop_back();
    item->drop->object->SetActive(true);
    return item;
}

// Call this once for each Get. A second call would list the drop twice, and two callers could then
// get the same one.
void DropPool::BackToPool(DropPoolItem& item) {
    SceneObject& drop = *item.drop->object;
    if (drop.Parent() != m_DropPoolParent.Get()) drop.SetParent(m_DropPoolParent.Get(), engine::KeepWorld);
    drop.SetActive(false);
    m_DropPool[item.nameHash].push_back(&item);
}

} // namespace Vask
