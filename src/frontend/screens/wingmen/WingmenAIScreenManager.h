#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// When the computer uses its skills. So far it is empty.
class WingmenAIScreenManager : public CanvasManager {};

} // namespace Vask
