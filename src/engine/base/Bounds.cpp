/*
 * Builds boxes from corners and tests or extends them, working from the corners that Min and Max
 * derive from center and extents.
 */
#include "engine/base/Bounds.h"

#include <glm/common.hpp>

namespace engine {

Bounds Bounds::FromMinMax(Vec3 min, Vec3 max) {
    Bounds bounds;
    // Halved first, because a depth from -FLT_MAX to FLT_MAX would overflow.
    bounds.extents = max * 0.5f - min * 0.5f;
    bounds.center = min * 0.5f + max * 0.5f;
    return bounds;
}

bool Bounds::Contains(Vec3 point) const {
    // Passing the point on as a Vec2 drops its depth, which is then tested here.
    return Contains2D(point) && point.z >= Min().z && point.z <= Max().z;
}

bool Bounds::Contains2D(Vec2 point) const {
    Vec3 min = Min(), max = Max();
    return point.x >= min.x && point.y >= min.y && point.x <= max.x && point.y <= max.y;
}

bool Bounds::Overlaps2D(const Bounds& other) const {
    Vec3 min = Min(), max = Max(), otherMin = other.Min(), otherMax = other.Max();
    // Touching is enough: 0 to 2 and 2 to 5 overlap along x.
    return min.x <= otherMax.x && min.y <= otherMax.y && max.x >= otherMin.x && max.y >= otherMin.y;
}

Vec3 Bounds::ClosestPoint(Vec3 point) const { return glm::clamp(point, Min(), Max()); }

void Bounds::Include(const Bounds& other) {
    *this = FromMinMax(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

}  // namespace engine
