#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// What has been counted. So far it is empty.
class StatisticsScreenManager : public CanvasManager {};

} // namespace Vask
