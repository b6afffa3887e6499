#include "database/units/ColliderData.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SubColliderSketch, void, bottomLeft, upDirection, rightDirection)
FIELDS(ColliderSketch, void, colliderSketchType, colliderType, mainCollider, mainColliderRadius,
       mainColliderAnchorPath, subColliderSketches, colliderName)
FIELDS(ColliderData, void, colliderSketches)

bool ColliderData::AddCollider(ColliderSketch sketch) {
    if (sketch.mainColliderRadius < 0) {
        engine::LogInfo("ERROR: invalid collider. Did NOT add the collider!");
        return false;
    }
    colliderSketches.push_back(std::move(sketch));
    return true;
}

} // namespace Vask
