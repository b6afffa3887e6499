/*
 * Carries an anchor's position from one camera's world into another's by way of the screen.
 */
#include "hud/widgets/PositionLinkerForCamToCam.h"

#include "engine/draw/Camera.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(PositionLinkerForCamToCam, Component, anchor, sourceCam, targetCam, offset)

void PositionLinkerForCamToCam::Initialize(SceneObject* newAnchor, engine::Camera* source, engine::Camera* target, Vec3 newOffset) {
    anchor = newAnchor;
    sourceCam = source;
    targetCam = target;
    offset = newOffset;
}

void PositionLinkerForCamToCam::LateTick() {
    // The offset is added after the conversion, so the source camera's zoom does not change it.
    if (anchor && sourceCam && targetCam) object->SetPosition(targetCam->ScreenToWorld(sourceCam->WorldToScreen(anchor->Position())) + offset);
}

} // namespace Vask
