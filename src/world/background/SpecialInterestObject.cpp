#include "world/background/SpecialInterestObject.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SpecialInterestObject, UpdateBaseMono, objectID, objectIDNumber, isMissionObject, specialInterestType, triggerType)

} // namespace Vask
