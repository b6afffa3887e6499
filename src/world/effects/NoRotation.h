#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// Keeps an object's angles in the world, however its parent turns.
class NoRotation : public Component {
public:
    bool useInitialRotation = false;        // keeps the angles that the object has at creation
    bool rotationAllowedX = false;          // reverses the angle about x in every frame
    bool rotationAllowedY = false;          // reverses the angle about y in every frame
    bool rotationAllowedZ = false;          // lets the object turn about z
    Vec3 defaultRotation;

    void OnCreate() override;
    void LateTick() override;
};

} // namespace Vask
