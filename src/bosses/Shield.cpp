#include "bosses/Shield.h"

namespace Vask {

FIELDS(Shield, VaskModularUnit)

} // namespace Vask
