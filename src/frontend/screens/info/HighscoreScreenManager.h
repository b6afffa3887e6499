#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// The best scores of a level. So far it is empty.
class HighscoreScreenManager : public CanvasManager {};

} // namespace Vask
