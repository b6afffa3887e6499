#include "weapons/guns/Shooter.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(Shooter, VaskModularUnit)

} // namespace Vask
