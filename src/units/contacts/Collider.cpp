/*
 * Holds the shape in which a unit can be touched and answers whether two shapes meet.
 * UpdateCollider turns the shape relative to the anchor into world values, and the circle test
 * reads those, so its answer is as old as the last update. IsColliding compares the circles first
 * and goes on to rectangles if either side has some. A contact reported through OnCollision
 * travels on to the owning handler.
 */
#include "units/contacts/Collider.h"

#include "core/VaskMath.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/CollisionSystem.h"

#include <optional>

namespace Vask {

Collider::Collider(ColliderType type, bool enabled, Vec2 offset, float radius, std::string anchorPath,
                   std::vector<SubCollider> rectangles)
    : colliderType(type), collisionEnabled(enabled), mainCollider(offset), mainColliderRadius(radius),
      currentMainCollider(offset), currentMainColliderRadius(radius), subCollider(std::move(rectangles)),
      mainColliderAnchorPath(std::move(anchorPath)) {}

// The copy starts from the present, already resized shape with a scale factor of 1, so
// ResetScaling on it does not undo resizes made before the copy.
std::unique_ptr<Collider> Collider::CopyCollider() const {
    return std::make_unique<Collider>(colliderType, collisionEnabled, mainCollider, mainColliderRadius, mainColliderAnchorPath,
                                      subCollider);
}

void Collider::UpdateCollider() {
    // Without an anchor the world values stay as they were, which after construction means the
    // offset itself serves as the world position.
    if (!anchor) return;
    const Vec2 position = anchor->Position();
    currentMainCollider = position;
    currentMainColliderRadius = mainColliderRadius;
    // A circle centred on its anchor looks the same at any angle, so the rotation is not needed.
    if (mainCollider == Vec2(0) && subCollider.empty()) return;
    const Quat rotation = anchor->Rotation();
    const auto turned = [&rotation](Vec2 vector) { return Vec2(rotation * Vec3(vector, 0)); };
    currentMainCollider += turned(mainCollider);
    for (SubCollider& rectangle : subCollider) {
        rectangle.currentBottomLeft = position + turned(rectangle.bottomLeft);
        rectangle.currentRightDirection = turned(rectangle.rightDirection);
        rectangle.currentUpDirection = turned(rectangle.upDirection);
    }
}

void Collider::Resize(float scaleFactor, bool immediateUpdate) {
    // Offsets and corners are scaled along with the sizes, so the whole shape grows or shrinks
    // around the anchor and keeps its proportions.
    mainCollider *= scaleFactor;
    mainColliderRadius *= scaleFactor;
    currentScaleFactor *= scaleFactor;
    for (SubCollider& rectangle : subCollider) {
        rectangle.bottomLeft *= scaleFactor;
        rectangle.upDirection *= scaleFactor;
        rectangle.rightDirection *= scaleFactor;
    }
    if (immediateUpdate) UpdateCollider();
}

void Collider::ResetScaling() {
    // Resizes by 2 and then 3 leave a factor of 6, so resizing by 1/6 restores the first size. A
    // factor of 0 cannot be undone and would divide by zero.
    if (currentScaleFactor > 0) Resize(1 / currentScaleFactor, false);
}

void Collider::RegisterAtCollisionSystem() {
    if (Ref system = CollisionSystem::Instance()) system->Register(*this);
}

void Collider::DeregisterFormCollisionSystem(bool withDelay) {
    if (Ref system = CollisionSystem::Instance()) system->Deregister(*this, withDelay);
}

void Collider::OnCollision(Collider& collidedWith) {
    if (colliderHandler) colliderHandler->CollisionDetected(*this, collidedWith);
}

// ---- overlaps

bool Collider::CheckForMainCollidersOverlap(const Collider& other) const {
    const float reach = currentMainColliderRadius + other.currentMainColliderRadius;
    // Comparing squares saves the square root. Radii 2 and 3 give a reach of 5, so centres exactly
    // 5 apart still count as touching.
    return VaskMath::SqrDistance(currentMainCollider, other.currentMainCollider) <= reach * reach;
}

namespace {

/// Returns where the endless lines p1-p2 and p3-p4 meet, or nothing if they are parallel.
std::optional<Vec2> LineIntersectionPoint(Vec2 p1, Vec2 p2, Vec2 p3, Vec2 p4) {
    // Writes both lines as a * x + b * y = c and solves the two equations by Cramer's rule. The
    // determinant is 0 for parallel lines, and also for lines that coincide or for a pair of equal
    // points.
    const float a1 = p2.y - p1.y, b1 = p1.x - p2.x, a2 = p4.y - p3.y, b2 = p3.x - p4.x;
    const float determinant = a1 * b2 - a2 * b1;
    if (determinant == 0) return std::nullopt;
    const float c1 = a1 * p1.x + b1 * p1.y, c2 = a2 * p3.x + b2 * p3.y;
    return Vec2((b2 * c1 - b1 * c2) / determinant, (a1 * c2 - a2 * c1) / determinant);
}

Vec2 FarCorner(const SubCollider& r) { return r.currentBottomLeft + r.currentUpDirection + r.currentRightDirection; }

/// Returns whether the point lies in the upright box from the rectangle's bottom left corner to the opposite corner.
bool ContainsPoint(const SubCollider& rectangle, Vec2 point) {
    const Vec2 corner = rectangle.currentBottomLeft, far = FarCorner(rectangle);
    return std::min(far.x, corner.x) <= point.x && point.x <= std::max(far.x, corner.x) &&
           std::min(far.y, corner.y) <= point.y && point.y <= std::max(far.y, corner.y);
}

/// Turns the rectangle back by the anchor's rotation, around its bottom left corner, and returns whether the point then lies in
/// it. The point itself is not turned.
bool ContainsPointUnturned(const SubCollider& rectangle, Vec2 point) {
    const Vec2 fromCorner = point - rectangle.currentBottomLeft;
    // Measured downwards from the top left corner, and scaled by the edge's length. With an up
    // edge of (0, 4), a point 1 above the bottom gives -4 * (1 - 4) = 12, which lies within 0 to
    // 16.
    const float down = glm::dot(-rectangle.upDirection, fromCorner - rectangle.upDirection);
    const float right = glm::dot(rectangle.rightDirection, fromCorner);
    return 0 <= down && down <= VaskMath::SqrMagnitude(rectangle.upDirection) && 0 <= right &&
           right <= VaskMath::SqrMagnitude(rectangle.rightDirection);
}

/// Returns whether an edge of `one` crosses the diagonal of `other`, or either contains the other's bottom left corner.
bool OverlapsWithSubCollider(const SubCollider& one, const SubCollider& other) {
    const Vec2 corner = one.currentBottomLeft, up = one.currentUpDirection, right = one.currentRightDirection;
    const struct {
        Vec2 start, end;
    } edges[] = {{corner, corner + up},
                 {corner, corner + right},
                 {corner + right, corner + right + up},
                 {corner + up, corner + up + right}};
    for (const auto& edge : edges) {
        const auto point = LineIntersectionPoint(edge.start, edge.end, other.currentBottomLeft, FarCorner(other));
        // The lines are endless, so a crossing far outside the rectangles must be sorted out by
        // testing the point against both boxes.
        if (point && ContainsPoint(one, *point) && ContainsPoint(other, *point)) return true;
    }
    // Covers a rectangle lying inside the other, where it can happen that no edge crosses the
    // diagonal.
    return ContainsPointUnturned(one, other.currentBottomLeft) || ContainsPointUnturned(other, one.currentBottomLeft);
}

/// Returns whether circle and rectangle touch. Measures along the rectangle's edges, from its bottom left corner.
bool OverlapsWithMainCollider(const SubCollider& rectangle, const Collider& circle) {
    const Vec2 toCircle = circle.currentMainCollider - rectangle.currentBottomLeft;
    const float width = glm::length(rectangle.currentRightDirection);
    // A rectangle without width has no direction to normalise; the x axis stands in and avoids a
    // division by zero.
    const Vec2 right = width > 0 ? rectangle.currentRightDirection / width : Vec2(1, 0);
    const Vec2 centre{glm::dot(right, toCircle), VaskMath::CrossZ(right, toCircle)};
    const auto within = [](float value, float max) { return value < 0 ? 0 : std::min(value, max); };
    // Clamping the centre to the rectangle gives the nearest point. With width 4, height 2 and a
    // centre at (6, 1), that is (4, 1), so a radius of 2 just touches. Width and height come from
    // one component each, so the unturned edges must run along the axes, right and up.
    const Vec2 nearest{within(centre.x, rectangle.rightDirection.x), within(centre.y, rectangle.upDirection.y)};
    return VaskMath::SqrDistance(centre, nearest) <= circle.currentMainColliderRadius * circle.currentMainColliderRadius;
}

} // namespace

bool Collider::IsColliding(const Collider& other) const {
    // This test also limits the rectangles: a part of one that sticks out of its circle goes
    // unnoticed while the circles are apart.
    if (!CheckForMainCollidersOverlap(other)) return false;
    if (subCollider.empty() && other.subCollider.empty()) return true;
    // Swaps the roles so that the side with rectangles is on the left. The second call cannot swap
    // again, because its own list is not empty.
    if (subCollider.empty()) return other.IsColliding(*this);
    for (const SubCollider& rectangle : subCollider) {
        if (other.subCollider.empty()) {
            if (OverlapsWithMainCollider(rectangle, other)) return true;
            continue;
        }
        for (const SubCollider& otherRectangle : other.subCollider)
            if (OverlapsWithSubCollider(rectangle, otherRectangle)) return true;
    }
    return false;
}

} // namespace Vask
