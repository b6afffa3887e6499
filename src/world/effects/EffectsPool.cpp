/*
 * Lends out copies of effects and takes them back. ReadTables lists the kinds, Fill makes idle
 * copies over several frames, and Get takes one, activates it and hangs it under the caller's
 * object. An effect comes back at once through Return, or waits in `delayedBackToPool` until
 * UpdateMe has counted its time down. Each kind owns its items in `items`, while `idle` only
 * points at those that are free, so the two lists have to change in the right order.
 */
#include "world/effects/EffectsPool.h"

#include "content/DLCUtil.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GlobalController.h"
#include "world/camera/BattleArea.h"
#include "world/effects/FXPoolDictHandler.h"
#include "world/layers/LayerManager.h"

#include <algorithm>

namespace Vask {

using engine::ParticleSystem;

FIELDS(EffectsPool, UpdateBaseMono, wingmanOutlineEffect, wingmanDodgeEffect)

// ---- the pool's items

void EffectPoolItem::SetReferences(IHaveRenderer* newParent) {
    // Only the last parent is remembered. Call RemoveReferences before attaching the effect to
    // another one, or its renderers stay in the first parent's table.
    if (!newParent) return;
    newParent->temporaryRenderer.Add(baseRenderer);
    altitude = newParent->Altitude();
    formerParent = newParent;
}

// Removes the effect's renderers from both tables of the parent. SetReferences has added them to `temporaryRenderer`, and
// LayerManager may have copied them to `baseRenderer`.
void EffectPoolItem::RemoveReferences() {
    if (IHaveRenderer* parent = formerParent.Get()) {
        parent->temporaryRenderer.Remove(baseRenderer);
        parent->baseRenderer.Remove(baseRenderer);
    }
    formerParent = nullptr;
}

// The two maxima may come from different particle systems, so the result is an upper bound:
// durations of 1 and 2 with lifetimes of 3 and 0.5 give 2 + 3 = 5, although the last particle is
// gone after 4. Without particle systems it is 0, and the effect returns at the next UpdateMe.
float EffectPoolItem::Duration() const {
    float longest = 0, oldest = 0;
    for (const Ref<ParticleSystem>& particles : effectParticleSystems) {
        if (!particles) continue;
        longest = std::max(longest, particles->duration);
        oldest = std::max(oldest, particles->startLifetime.Evaluate(0, 1));
    }
    return longest + oldest;
}

// ---- filling the pool

Routine EffectsPool::InitializeAsync() {
    if (IsInitialized) co_return;
    engine::KeepAcrossScenes(object);
    if (!poolParent) {
        poolParent = SceneObject::Make("EffectsPool", object);
        poolParent->SetLocalPosition(Vec3(-42));
    }
    if (DLCUtil::IsDLCInstalled(DLC::AXIS_DLC))
        hallucination = ResourceUtil::LoadResourcePrefab<ParticleSystem>("Prefabs/FX/FX_Aircraft/FX_Halluzination_Skull");
    ReadTables();

    // The limiter gives the work a time budget per frame. Fill waits for the next frame when it is
    // used up, and starts it again.
    limiter.StartTimer(GlobalController::asyncLoadTimeLimit);
    int done = 0;
    for (auto& [type, kind] : kinds) {
        co_await Fill(type);
        InitializeProgress = float(++done) / float(kinds.Size());
    }
    // Also covers empty tables, where the loop never sets the progress.
    InitializeProgress = 1;
    IsInitialized = true;
}

void EffectsPool::ReadTables() {
    kinds.Clear();
    for (DLC dlc : DLCUtil::DLCs(true)) {
        const auto* table = DLCUtil::IsDLCInstalled(dlc) ? ResourceUtil::LoadResourcePrefab<FXPoolDictHandler>("FXPoolDict", dlc) : nullptr;
        if (!table) continue;
        for (const FXPoolEntry& entry : table->m_FX_PoolEntrys) {
            const std::string& name = engine::NameOf(entry.m_Hash);
            // The first entry for a hash wins, and later ones are only logged. An entry without an
            // object makes no kind, so Get returns null for it.
            if (kinds.Contains(entry.m_Hash)) engine::LogWarning("Name is Used twice ", name);
            else if (!entry.m_GameObject) engine::LogError("There is no effect for ", name);
            else {
                Kind& kind = kinds[entry.m_Hash];
                kind.name = name;
                kind.source = entry.m_GameObject;
                kind.normalAmount = entry.m_PoolAmount;
                kind.amountPerPlayer = entry.m_AmountPerPlayer;
            }
        }
    }
}

// Adds copies of an effect until as many are idle as the tables of the base game and the DLCs ask for.
Routine EffectsPool::Fill(FXPoolDict type) {
    // Only idle effects count, not those in use, and the count is taken again after each wait.
    // With 4 normal copies, 2 for each further player and 3 players, the goal is 4 + 2 * 2 = 8.
    for (Kind& kind = *kinds.Find(type); int(kind.idle.size()) < AmountOf(kind);) {
        if (limiter.LimitReached()) {
            co_await NextFrame();
            limiter.StartTimer(GlobalController::asyncLoadTimeLimit);
        }
        AddCopy(type, kind);
    }
}

void EffectsPool::AddCopy(FXPoolDict type, Kind& kind) {
    auto item = std::make_unique<EffectPoolItem>();
    SceneObject* copy = engine::Instantiate(kind.source.Get(), poolParent.Get());
    copy->name = kind.source->name;
    item->effectNameHash = type;
    item->effectName = kind.name;
    item->effectObject = copy;
    for (ParticleSystem* particles : copy->GetAllInChildren<ParticleSystem>(engine::ActiveOnly))
        item->effectParticleSystems.push_back(particles);
    LayerManager::SetupBaseRenderers(*item, copy);
    if (auto* display = copy->Get<IEffectPoolDisplay>()) {
        item->effectComponent = dynamic_cast<Component*>(display);
        // An effect that switches itself on and off keeps its active state here, in Get and in
        // Return.
        item->activationAllowed = !display->ActivatesItself();
        display->SetPoolItem(item.get());
    }
    if (item->activationAllowed) copy->SetActive(false);
    // The pointer has to be stored before the item moves into `items`, as `item` is null
    // afterwards. Adding at the end also makes the new copy the next one that Get takes.
    kind.idle.push_back(item.get());
    kind.items.push_back(std::move(item));
}

// Destroys the item itself, so the caller must have taken it out of `idle` before, or a dangling
// pointer would stay there.
void EffectsPool::Drop(Kind& kind, EffectPoolItem* item) {
    if (item->effectObject) engine::Destroy(item->effectObject.Get());
    std::erase_if(kind.items, [&](const auto& owned) { return owned.get() == item; });
}

Routine EffectsPool::ShrinkPoolSizeToNormal() {
    if (!delayedBackToPool.empty()) engine::LogWarning("DelayedBackToPool Count: ", delayedBackToPool.size());
    // The list is emptied before the loop, because Return erases from `delayedBackToPool` and
    // would otherwise change the list that is being walked.
    for (const EffectPoolItemRef& item : std::exchange(delayedBackToPool, {}))
        if (item) Return(*item);

    limiter.StartTimer(GlobalController::asyncLoadTimeLimit);
    for (auto& [type, kind] : kinds) {
        // Effects without an object were destroyed with their parents.
        std::erase_if(kind.idle, [](const EffectPoolItem* item) { return !item->effectObject; });
        // The items go after their idle pointers, since the test above still reads the items.
        std::erase_if(kind.items, [](const auto& item) { return !item->effectObject; });
        while (int(kind.idle.size()) > AmountOf(kind)) {
            EffectPoolItem* surplus = kind.idle.back();
            kind.idle.pop_back();
            Drop(kind, surplus);
            if (!limiter.LimitReached()) continue;
            co_await NextFrame();
            limiter.StartTimer(GlobalController::asyncLoadTimeLimit);
        }
        // Kinds that lost copies with their parents may now have too few, so they are filled up
        // again.
        co_await Fill(type);
    }
}

Routine EffectsPool::FillFor(int players) {
    // The number is kept, so a later ShrinkPoolSizeToNormal uses it too. Values below 1 count as
    // one player.
    playerCount = std::max(players, 1);
    limiter.StartTimer(GlobalController::asyncLoadTimeLimit);
    for (auto& [type, kind] : kinds)
        if (kind.amountPerPlayer > 0) co_await Fill(type);
}

// ---- taking effects from the pool

EffectPoolItemRef EffectsPool::Get(FXPoolDict type, SceneObject* parent, bool automaticReturn) {
    Kind* kind = kinds.Find(type);
    if (!kind) {
        engine::LogError("There is no effect ", type);
        return nullptr;
    }
    EffectPoolItem* item = nullptr;
    // Repeats until it has an item whose object still exists. If none is idle, it first takes back
    // a fading effect of the same kind, and after that makes a new copy, so a known kind always
    // yields an effect.
    while (!item) {
        if (kind->idle.empty()) {
            const auto fading = std::ranges::find_if(delayedBackToPool, [type](const auto& one) {
                return one && one->isFading && one->effectNameHash == type;
            });
            if (fading != delayedBackToPool.end()) Return(**fading);
        }
        if (kind->idle.empty()) {
            engine::LogError("Pool is Empty. Need more: ", kind->name);
            AddCopy(type, *kind);
        }
        item = kind->idle.back();
        kind->idle.pop_back();
        if (item->effectObject) break;
        engine::LogInfo("EffectObject is Null: ", kind->name);
        // The item is already out of `idle`, as Drop requires. Setting it to null keeps the loop
        // going, which then takes the new copy.
        Drop(*kind, std::exchange(item, nullptr));
        AddCopy(type, *kind);
    }

    item->itemInPool = false;
    SceneObject* copy = item->effectObject.Get();
    if (item->activationAllowed) copy->SetActive(true);
    VaskUtil::SetParent(copy, parent);
    // LetFade may have switched the emission off when the effect was last used.
    for (const Ref<ParticleSystem>& particles : item->effectParticleSystems)
        if (particles) particles->emission.enabled = true;
    if (!item->effectParticleSystems.empty() && item->effectParticleSystems.front()) item->effectParticleSystems.front()->Restart();
    if (automaticReturn) BackToPool(item, true);
    return item;
}

EffectPoolItemRef EffectsPool::Get(FXPoolDict type, IHaveRenderer* referencingObj, SceneObject* parent, bool automaticReturn) {
    EffectPoolItemRef item = Get(type, parent, automaticReturn);
    if (item) item->SetReferences(referencingObj);
    return item;
}

EffectPoolItemRef EffectsPool::Get(FXPoolDict type, IHaveRenderer* referencingObj, RelativeHeight relative, SceneObject* parent,
                                   bool automaticReturn, RelativeHeight layerAdjustment) {
    EffectPoolItemRef item = Get(type, referencingObj, parent, automaticReturn);
    if (item) LayerManager::SortRelative(item.Get(), referencingObj, relative, layerAdjustment, false);
    return item;
}

// ---- putting effects back

void EffectsPool::BackToPool(const EffectPoolItemRef& item, bool afterDuration) {
    if (!item) return;
    if (afterDuration) BackToPool(item, item->Duration());
    else Return(*item);
}

void EffectsPool::BackToPool(const EffectPoolItemRef& item, float delayTime) {
    // An effect that is already waiting gets the new delay instead of a second entry: 2 s followed
    // by a call with 0.5 s returns it after 0.5 s.
    if (!item || item->itemInPool) return;
    item->returnToPoolTimer = delayTime;
    VaskUtil::AddUnique(delayedBackToPool, item);
}

void EffectsPool::LetFade(const EffectPoolItemRef& item, bool carrierGoes) {
    // Return copes with both cases: it ignores an item in the pool, and replaces an effect whose
    // object is gone.
    if (!item || item->itemInPool || !item->effectObject) return BackToPool(item, false);
    if (carrierGoes) {
        Ref battleArea = BattleArea::Instance();
        // The renderers leave the parent's tables and the object leaves the parent before that
        // vanishes, so the effect is not destroyed along with it.
        item->RemoveReferences();
        item->effectObject->SetParent(battleArea ? battleArea->object : nullptr, engine::KeepWorld);
    }
    item->isFading = true;
    float oldest = 0;
    for (const Ref<ParticleSystem>& particles : item->effectParticleSystems) {
        if (!particles) continue;
        particles->Stop(false);
        particles->emission.enabled = false;        // stays off even if the effect's parent is activated again
        oldest = std::max(oldest, particles->startLifetime.Evaluate(0, 1));
    }
    // A particle emitted just now is the last to vanish, so the longest lifetime is enough to
    // wait.
    BackToPool(item, oldest);
}

void EffectsPool::Return(EffectPoolItem& item) {
    // Without this test an effect returned twice would be in `idle` twice, and Get would lend it
    // to two callers at once.
    if (item.itemInPool) return;
    item.RemoveReferences();
    std::erase(delayedBackToPool, EffectPoolItemRef(&item));
    item.itemInPool = true;
    item.isFading = false;
    SceneObject* copy = item.effectObject.Get();
    // If the effect was destroyed with its parent, a new copy replaces it. The old item stays until the pool shrinks, because
    // callers may still hold it.
    if (!copy) return AddCopy(item.effectNameHash, *kinds.Find(item.effectNameHash));
    if (item.activationAllowed) copy->SetActive(false);
    VaskUtil::SetParentReset(copy, poolParent.Get());
    Kind& kind = *kinds.Find(item.effectNameHash);
    // The effect may still have the object layer of its last parent, for example the map's.
    if (kind.source && copy->Layer() != kind.source->Layer()) copy->SetLayerOfAll(kind.source->Layer());
    kind.idle.push_back(&item);
}

void EffectsPool::UpdateMe() {
    const float step = VaskTime::gameplayAndFX.deltaTime;
    // Runs backwards because Return erases the item from this list, which moves only entries that
    // have had their turn. With steps of 0.02 s, a delay of 0.05 s ends at the third update.
    for (std::size_t i = delayedBackToPool.size(); i-- > 0;) {
        EffectPoolItem* item = delayedBackToPool[i].Get();
        if (!item) delayedBackToPool.erase(delayedBackToPool.begin() + std::ptrdiff_t(i));
        else if ((item->returnToPoolTimer -= step) <= 0) Return(*item);
    }
}

} // namespace Vask
