/*
 * Multiplies each angle by 0 if its axis is fixed and by 1 if not, in each late tick.
 */
#include "world/effects/SelectiveRotation.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(SelectiveRotation, Component, fixX, fixY, fixZ)

void SelectiveRotation::LateTick() { object->SetAngles(object->Angles() * Vec3(!fixX, !fixY, !fixZ)); }

} // namespace Vask
