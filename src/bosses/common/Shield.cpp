#include "bosses/common/Shield.h"

namespace Vask {

FIELDS(Shield, VaskModularUnit)

} // namespace Vask
