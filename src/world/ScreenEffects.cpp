#include "world/ScreenEffects.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ScreenEffects, UpdateBaseMono)

void ScreenEffects::HideWarningMessage(bool) {}

} // namespace Vask
