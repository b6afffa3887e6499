#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class Canvas; }

namespace Vask {

/// A text that scrolls over the screen.
class ScrollingText : public Component {
public:
    Ref<engine::Canvas> myCanvasScaler;
};

} // namespace Vask
