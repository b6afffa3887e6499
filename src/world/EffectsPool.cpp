/*
 * Keeps the pool's object across scenes and marks it as ready one frame later; from then on
 * InitializeAsync returns at once.
 */
#include "world/EffectsPool.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(EffectsPool, UpdateBaseMono)

Routine EffectsPool::InitializeAsync() {
    if (IsInitialized) co_return;
    engine::KeepAcrossScenes(object);
    co_await NextFrame();
    InitializeProgress = 1;
    IsInitialized = true;
}

Routine EffectsPool::ShrinkPoolSizeToNormal() { co_return; }

} // namespace Vask
