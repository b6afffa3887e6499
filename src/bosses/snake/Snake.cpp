#include "bosses/snake/Snake.h"

namespace Vask {

FIELDS(Snake, VaskModularUnit)

} // namespace Vask
