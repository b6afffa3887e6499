/*
 * Defines the pool's two generating routines as coroutines that end without making shots.
 */
#include "weapons/ProjectilePool.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ProjectilePool, UpdateBaseMono)

Routine ProjectilePool::GenerateWingmanProjectilesAsync() { co_return; }
Routine ProjectilePool::GeneratePlayerProjectilesAsync() { co_return; }

} // namespace Vask
