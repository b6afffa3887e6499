/*
 * Holds no logic; it lists destructionStates as a field of the component.
 */
#include "units/health/DestructionStatesHolder.h"

namespace Vask {

FIELDS(DestructionStatesHolder, Component, destructionStates)

} // namespace Vask
