#pragma once

#include "core/types/EngineTypes.h"

#include <vector>

namespace Vask {

/// Cuts a polygon without crossings into triangles, by ear clipping.
class TriangulationHelper {
public:
    explicit TriangulationHelper(std::vector<Vec2> points) : m_points(std::move(points)) {}

    /// Three indices for each triangle. Where the outline crosses itself the rest is left out.
    std::vector<int> Triangulate() const;
    /// Above 0 when the outline runs counter-clockwise.
    float Area() const;

private:
    bool Snip(std::size_t u, std::size_t v, std::size_t w, const std::vector<int>& remaining) const;

    std::vector<Vec2> m_points;
};

} // namespace Vask
