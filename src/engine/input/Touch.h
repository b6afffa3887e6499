#pragma once

#include "engine/base/Math.h"
#include "engine/object/Enum.h"

namespace engine {

ENUM(TouchPhase, BEGAN, MOVED, STATIONARY, ENDED)

/// A finger on the screen, or the mouse with its left button down.
struct Touch {
    static constexpr int mouse = -1;    // the id of that "finger"; real ones count from 0

    int id = 0;                         // belongs to this finger until it is lifted, then another may get it
    TouchPhase phase = TouchPhase::BEGAN;
    Vec2 position;                      // pixels from the lower left corner of the game's picture in the window
    Vec2 movement;                      // since the frame before
};

} // namespace engine
