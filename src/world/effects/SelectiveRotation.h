#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Keeps some of an object's angles in the world at 0.
class SelectiveRotation : public Component {
public:
    bool fixX = false, fixY = false, fixZ = false;

    void LateTick() override;
};

} // namespace Vask
