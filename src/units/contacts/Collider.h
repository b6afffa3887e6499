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

/// True rejects a contact, seen from the unit whose rule it is.
using CollisionAbortRule = engine::Callback<bool(const Collider& own, const Collider& other)>;

/// A rectangle of a collider, from a corner along two edges: up along y and right along x of the anchor.
struct SubCollider {
    Vec2 bottomLeft;
    Vec2 upDirection;
    Vec2 rightDirection;

    // In the world, as of the last update.
    Vec2 currentBottomLeft;
    Vec2 currentUpDirection;
    Vec2 currentRightDirection;
};

/// Where a unit can be touched: a circle, or rectangles within a circle. It follows its anchor, but for the scale: units
/// resize it themselves.
class Collider final : public engine::Living {
public:
    explicit Collider(ColliderType type) : colliderType(type) {}
    Collider(ColliderType type, bool enabled, Vec2 offset, float radius, std::string anchorPath = {},
             std::vector<SubCollider> rectangles = {});

    // ---- what a frame reads
    ColliderType colliderType;                          // which others it can touch
    bool collisionEnabled = false;
    bool insideBattleArea = false;
    bool registeredAtColissionSystem = false;           // its contacts are looked for
    Vec2 mainCollider;                                  // the circle's centre from the anchor, turning with it
    float mainColliderRadius = 0;
    Vec2 currentMainCollider;                           // in the world, as of the last update
    float currentMainColliderRadius = 0;
    Ref<engine::SceneObject> anchor;
    Ref<ColliderHandler> colliderHandler;               // whose it is; nobody hears of its contacts without one
    std::vector<SubCollider> subCollider;

    std::string mainColliderAnchorPath;                 // below the handler's object
    std::string colliderName;
    float currentScaleFactor = 1;                       // of all resizes

    /// Of its own: neither anchored nor owned.
    std::unique_ptr<Collider> CopyCollider() const;

    void UpdateCollider();
    /// The world hears of it with the next update, or now.
    void Resize(float scaleFactor, bool immediateUpdate);
    void ResetScaling();

    void RegisterAtCollisionSystem();
    /// At the end of the frame when `withDelay`.
    void DeregisterFormCollisionSystem(bool withDelay);
    void OnCollision(Collider& collidedWith);

    /// Edges touch. Only the circles.
    bool CheckForMainCollidersOverlap(const Collider& other) const;
    /// Rectangles count in place of a circle, as far as they lie within it.
    bool IsColliding(const Collider& other) const;

private:
    friend class CollisionSystem;
    std::uint32_t registration = 0;                     // its entry there; 0 for none
    std::int64_t leavesAfterFrame = -1;                 // below 0 while it stays
};

} // namespace Vask
