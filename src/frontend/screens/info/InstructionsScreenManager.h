#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// How to play. So far it is empty.
class InstructionsScreenManager : public CanvasManager {};

} // namespace Vask
