#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Makes one aircraft of each kind that players can choose, one a frame, and parks them where the main menu finds them.
/// Those of an earlier start go.
Routine InstantiateMainMenuAircraft();

} // namespace Vask
