#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Frames around the picture.
class VignetteOverlay : public Component {
public:
    void InitializeVignettes() {}
};

} // namespace Vask
