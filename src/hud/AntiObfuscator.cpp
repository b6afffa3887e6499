#include "hud/AntiObfuscator.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(AntiObfuscator, Component)

} // namespace Vask
