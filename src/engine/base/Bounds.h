#pragma once

#include "engine/base/Math.h"

namespace engine {

/// An axis-aligned box. Its edges belong to it. A box that holds points of any depth has the size FLT_MAX along z.
struct Bounds {
    Vec3 center;
    Vec3 extents;  // half the size

    Bounds() = default;
    Bounds(Vec3 center, Vec3 size) : center(center), extents(size * 0.5f) {}
    static Bounds FromMinMax(Vec3 min, Vec3 max);

    Vec3 Min() const { return center - extents; }
    Vec3 Max() const { return center + extents; }
    Vec3 Size() const { return extents * 2.0f; }

    bool Contains(Vec3 point) const;
    /// Ignores the depth.
    bool Contains2D(Vec2 point) const;
    bool Overlaps2D(const Bounds& other) const;
    /// The point itself if it is inside.
    Vec3 ClosestPoint(Vec3 point) const;
    /// Grows until it contains the other box too.
    void Include(const Bounds& other);

    bool operator==(const Bounds&) const = default;
};

}  // namespace engine
