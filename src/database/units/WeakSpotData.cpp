/*
 * Lists the fields of WeakSpotData and its nested WeakSpotReplacementObject; both have void in
 * place of a base, as neither struct derives from anything.
 */
#include "database/units/WeakSpotData.h"

#include "engine/content/Template.h"
#include "engine/object/Fields.h"

namespace Vask {

using WeakSpotReplacementObject = WeakSpotData::WeakSpotReplacementObject;
FIELDS(WeakSpotReplacementObject, void, replacementObject, localPosition, delay)
FIELDS(WeakSpotData, void, highlightTarget, localPath, isOptional, health, weaponSlotIndexes, colliderSketch,
       replacementObjects, destroySelfAfterDeath, destroySelfDelay, colliderIndex, immunities)

} // namespace Vask
