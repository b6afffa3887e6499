/*
 * Declares BattleArea to the field macro, with no fields of its own.
 */
#include "world/BattleArea.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(BattleArea, UpdateBaseMono)

} // namespace Vask
