/*
 * Holds a list of effects without duplicates and calls OnUpdate on each of them once per tick.
 * Null references are dropped before the loop.
 */
#include "world/effects/ParticleEffectManager.h"

#include "core/VaskUtil.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ParticleEffectManager, UpdateBaseMono)

void ParticleEffectManager::RegisterUpdateEffect(Ref<IUpdateEffect> updateEffect) { VaskUtil::AddUnique(updatedEffects, updateEffect); }
void ParticleEffectManager::UnregisterUpdateEffect(Ref<IUpdateEffect> updateEffect) { std::erase(updatedEffects, updateEffect); }

// Goes backwards, so that an effect can unregister itself in its update.
void ParticleEffectManager::Tick() {
    std::erase_if(updatedEffects, [](const Ref<IUpdateEffect>& effect) { return !effect; });
    // An update may remove several entries, so the index is checked again. If two of three go
    // while i is 2, index 1 is past the end and is skipped.
    for (std::size_t i = updatedEffects.size(); i-- > 0;)
        if (i < updatedEffects.size() && updatedEffects[i]) updatedEffects[i]->OnUpdate();
}

} // namespace Vask
