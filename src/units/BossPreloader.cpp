/*
 * Registers BossPreloader as an UpdateBaseMono, with no fields listed.
 */
#include "units/BossPreloader.h"

#include "bosses/Boss.h"
#include "database/LevelData.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(BossPreloader, UpdateBaseMono)

} // namespace Vask
