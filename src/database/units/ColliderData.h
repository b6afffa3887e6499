#pragma once

#include "core/types/DatabaseTypes.h"
#include "core/types/EngineTypes.h"
#include "core/types/UnitTypes.h"

#include <string>
#include <vector>

namespace Vask {

class Collider;

/// A box of a collider: a parallelogram from its lower left corner along two edges.
struct SubColliderSketch {
    Vec2 bottomLeft;
    Vec2 upDirection;
    Vec2 rightDirection;
};

/// The shape of a collider: a circle, and any number of boxes.
struct ColliderSketch {
    COLLIDER_SKETCH_TYPE colliderSketchType = COLLIDER_SKETCH_TYPE::HITBOX;
    ColliderType colliderType = ColliderType::PLAYER;
    Vec2 mainCollider;                      // the circle's centre, relative to its anchor
    float mainColliderRadius = 0.5f;
    std::string mainColliderAnchorPath;     // path of the child object that the circle follows
    std::vector<SubColliderSketch> subColliderSketches;
    std::string colliderName;
};

/// The colliders of a unit or a projectile.
struct ColliderData {
    std::vector<ColliderSketch> colliderSketches;

    /// Adds a shape. If its radius is below 0, logs that and returns false.
    bool AddCollider(ColliderSketch sketch);
    /// Adds the shape that a collider has now.
    bool AddCollider(const Collider& collider);
};

} // namespace Vask
