#pragma once

#include "core/types/EngineTypes.h"
#include "core/types/UnitTypes.h"
#include "engine/object/Callback.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {
class SceneObject;
}

namespace Vask {

class Collider;
class ColliderHandler;

/// Returns true to reject a contact. `own` belongs to the unit that has the rule.
using CollisionAbortRule = engine::Callback<bool(const Collider& own, const Collider& other)>;

/// A rectangle of a collider: a corner, and the two edges that lead up and right from it, relative to the anchor.
struct SubCollider {
    Vec2 bottomLeft;
    Vec2 upDirection;
    Vec2 rightDirection;

    // In the world, as of the last update.
    Vec2 currentBottomLeft;
    Vec2 currentUpDirection;
    Vec2 currentRightDirection;
};

/// Where a unit can be touched: a circle, or rectangles within a circle. It moves and turns with its anchor, but does not
/// take over the anchor's scale: units resize it themselves.
class Collider final : public engine::Living {
public:
    explicit Collider(ColliderType type) : colliderType(type) {}
    Collider(ColliderType type, bool enabled, Vec2 offset, float radius, std::string anchorPath = {},
             std::vector<SubCollider> rectangles = {});

    ColliderType colliderType;                          // decides which other colliders this one can touch
    bool collisionEnabled = false;
    bool insideBattleArea = false;
    bool registeredAtColissionSystem = false;           // the collision system looks for this collider's contacts
    Vec2 mainCollider;                                  // the circle's centre, relative to the anchor
    float mainColliderRadius = 0;
    Vec2 currentMainCollider;                           // in the world, as of the last update
    float currentMainColliderRadius = 0;
    Ref<engine::SceneObject> anchor;
    Ref<ColliderHandler> colliderHandler;               // the owner, which is told of contacts; null for a copy
    std::vector<SubCollider> subCollider;

    /// Path from the handler's object to the anchor. Empty if the anchor is that object, or was set without a path.
    std::string mainColliderAnchorPath;
    std::string colliderName;
    float currentScaleFactor = 1;                       // the product of all resizes

    /// Returns a copy that has neither an anchor nor an owner.
    std::unique_ptr<Collider> CopyCollider() const;

    void UpdateCollider();
    /// Multiplies the size. The place and size in the world follow in the next update, or at once with `immediateUpdate`.
    void Resize(float scaleFactor, bool immediateUpdate);
    void ResetScaling();

    void RegisterAtCollisionSystem();
    /// Removes the collider from the collision system now, or with `withDelay` at the end of the frame.
    void DeregisterFormCollisionSystem(bool withDelay);
    void OnCollision(Collider& collidedWith);

    /// Returns whether the circles overlap or meet, whatever rectangles are in them.
    bool CheckForMainCollidersOverlap(const Collider& other) const;
    /// Returns whether the two touch. First their circles must overlap, and then the rectangles of those that have any.
    bool IsColliding(const Collider& other) const;

private:
    friend class CollisionSystem;
    std::uint32_t registration = 0;                     // its number in the collision system; 0 if it has none
    std::int64_t leavesAfterFrame = -1;                 // after deregistration, the last frame in which contacts count; else -1
};

} // namespace Vask
