/*
 * Lists every data member of GroundUnitData by name, with DatabaseItem as the base; a member added
 * to the class is not covered until it is named here.
 */
#include "database/units/GroundUnitData.h"

#include "engine/content/Template.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(GroundUnitData, DatabaseItem, prefabPath, boundsInitialized, baseHealth, baseScorePoints, colliderData,
       deathPrefab, useDeathEffect, useSpecificDeathEffect, deathEffect, immunities, weaponSlots, hasHealthStates,
       onlySmoking, syncRandomAngles, effectData, comboValue, unitType)

} // namespace Vask
