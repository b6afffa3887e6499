/*
 * Recomputes point 1 of the line in each tick from the anchor's local position, and leaves the
 * other points alone.
 */
#include "world/effects/LineRendererUpdater.h"

#include "core/VaskMath.h"
#include "engine/draw/LineRenderer.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace Vask {

FIELDS(LineRendererUpdater, Component, line, anchorTransform, offset)

void LineRendererUpdater::Tick() {
    if (!line || !line->IsEnabled() || !anchorTransform) return;
    const Vec3 anchor = anchorTransform->LocalPosition();
    // The line is prolonged away from the local origin: an anchor at (3, 4, 0) with offset 5 and
    // scale 1 gives (6, 8, 0).
    line->SetPoint(1, anchor + VaskMath::Normalize(anchor) * offset * anchorTransform->LocalScale().x);
}

} // namespace Vask
