#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// Who made the game. So far it is empty.
class CreditsCanvasManager : public CanvasManager {};

} // namespace Vask
