#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Keeps an object's angles in the world, however its parent turns.
class NoRotation : public Component {
public:
    bool useInitialRotation = false;        // keeps the angles that the object has at creation, not `defaultRotation`
    bool rotationAllowedX = false;          // changes the sign of the angle about x in every frame, instead of keeping it
    bool rotationAllowedY = false;          // the same for the angle about y
    bool rotationAllowedZ = false;          // lets the object turn about z
    Vec3 defaultRotation;

    void OnCreate() override;
    void LateTick() override;
};

} // namespace Vask
