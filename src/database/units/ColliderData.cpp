/*
 * Describes the stored shapes of colliders and adds new ones to a unit's list. A live Collider is
 * first turned into a sketch and then handed to the overload for sketches, so that both ways pass
 * the same check of the radius.
 */
#include "database/units/ColliderData.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "units/contacts/Collider.h"

namespace Vask {

FIELDS(SubColliderSketch, void, bottomLeft, upDirection, rightDirection)
FIELDS(ColliderSketch, void, colliderSketchType, colliderType, mainCollider, mainColliderRadius,
       mainColliderAnchorPath, subColliderSketches, colliderName)
FIELDS(ColliderData, void, colliderSketches)

bool ColliderData::AddCollider(ColliderSketch sketch) {
    // A radius of 0 is accepted. A refused sketch leaves the list as it was.
    if (sketch.mainColliderRadius < 0) {
        engine::LogInfo("ERROR: invalid collider. Did NOT add the collider!");
        return false;
    }
    colliderSketches.push_back(std::move(sketch));
    return true;
}

bool ColliderData::AddCollider(const Collider& collider) {
    // The values are given by position and must follow the order of ColliderSketch's members. The
    // boxes start empty and are filled in below.
    ColliderSketch sketch{COLLIDER_SKETCH_TYPE::HITBOX, collider.colliderType, collider.mainCollider, collider.mainColliderRadius,
                          collider.mainColliderAnchorPath, {}, collider.colliderName};
    for (const SubCollider& box : collider.subCollider) sketch.subColliderSketches.push_back({box.bottomLeft, box.upDirection, box.rightDirection});
    return AddCollider(std::move(sketch));
}

} // namespace Vask
