#pragma once

#include "core/EngineTypes.h"

namespace Vask {

/// Says where a unit is to be. Its motion handler follows the first one in the queue.
class BaseMotionBehaviour : public engine::Living {};

/// Flies a unit somewhere for a while, whoever steers it otherwise.
class AutopilotMotion : public BaseMotionBehaviour {};

} // namespace Vask
