/*
 * Writes all three angles anew in each late tick, taking a locked axis from `defaultRotation` and
 * the others from the current angles. OnCreate may first replace `defaultRotation` with the
 * object's own angles.
 */
#include "world/effects/NoRotation.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(NoRotation, Component, useInitialRotation, rotationAllowedX, rotationAllowedY, rotationAllowedZ, defaultRotation)

void NoRotation::OnCreate() {
    if (useInitialRotation) defaultRotation = object->Angles();
}

void NoRotation::LateTick() {
    const Vec3 now = object->Angles();
    object->SetAngles({rotationAllowedX ? -now.x : defaultRotation.x, rotationAllowedY ? -now.y : defaultRotation.y,
                       rotationAllowedZ ? now.z : defaultRotation.z});
}

} // namespace Vask
