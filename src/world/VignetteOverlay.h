#pragma once

#include "core/ComponentTypes.h"

namespace Vask {

/// Frames around the picture.
class VignetteOverlay : public Component {
public:
    void InitializeVignettes() {}
};

} // namespace Vask
