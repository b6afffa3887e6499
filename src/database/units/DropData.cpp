#include "database/units/DropData.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(DropItem, void, dropType, itemID, itemQuality, dropAmountMin, dropAmountMax, dropChance)
FIELDS(DropBag, void, dropBagID, dropBagName, dropItems, dropBagBaseChance, dropQuality, useIndividualChances,
       stopDroppingAfterFirstDrop)
FIELDS(DropConfiguration, void, gameDifficulty, dropBagID, dropBagDropModifier)

} // namespace Vask
