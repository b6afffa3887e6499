#pragma once

#include "motion/BaseMotionBehaviour.h"

namespace Vask {

/// Flies an aircraft where its player steers it.
class PlayerMotion : public BaseMotionBehaviour {};

} // namespace Vask
