#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Keeps an object's angles in the world, however its parent turns.
class NoRotation : public Component {
public:
    bool useInitialRotation = false;        // in place of `defaultRotation`
    bool rotationAllowedX = false;          // about x and y the angle is reversed
    bool rotationAllowedY = false;
    bool rotationAllowedZ = false;
    Vec3 defaultRotation;

    void OnCreate() override;
    void LateTick() override;
};

} // namespace Vask
