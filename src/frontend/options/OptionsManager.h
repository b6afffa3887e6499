#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// The options. So far it is empty.
class OptionsManager : public CanvasManager {};

} // namespace Vask
