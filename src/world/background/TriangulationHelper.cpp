/*
 * Cuts ears off a polygon until two corners are left. Triangulate keeps a list of the corners
 * still in the outline, and Snip tells whether one of them can go. Area comes first, because
 * Snip's tests hold only for a counter-clockwise list.
 */
#include "world/background/TriangulationHelper.h"

#include "core/VaskMath.h"

#include <algorithm>
#include <cfloat>
#include <numeric>

namespace Vask {

// Edges count as inside.
static bool InsideTriangle(Vec2 a, Vec2 b, Vec2 c, Vec2 point) {
    return VaskMath::CrossZ(c - b, point - b) >= 0 && VaskMath::CrossZ(b - a, point - a) >= 0 && VaskMath::CrossZ(a - c, point - c) >= 0;
}

float TriangulationHelper::Area() const {
    float area = 0;
    // `p` trails `q` and begins at the last point, so the closing edge counts too.
    for (std::size_t p = m_points.size() - 1, q = 0; q < m_points.size(); p = q++) area += VaskMath::CrossZ(m_points[p], m_points[q]);
    return area * 0.5f;
}

bool TriangulationHelper::Snip(std::size_t u, std::size_t v, std::size_t w, const std::vector<int>& remaining) const {
    const auto point = [&](std::size_t i) { return m_points[std::size_t(remaining[i])]; };
    const Vec2 a = point(u), b = point(v), c = point(w);
    if (VaskMath::CrossZ(b - a, c - a) < FLT_MIN) return false;     // the outline bends inwards at b
    for (std::size_t i = 0; i < remaining.size(); ++i)
        if (i != u && i != v && i != w && InsideTriangle(a, b, c, point(i))) return false;
    return true;
}

std::vector<int> TriangulationHelper::Triangulate() const {
    std::vector<int> triangles;
    if (m_points.size() < 3) return triangles;
    std::vector<int> remaining(m_points.size());
    std::iota(remaining.begin(), remaining.end(), 0);
    if (Area() <= 0) std::ranges::reverse(remaining);

    // Two rounds without a cut end the loop, which could otherwise run forever on an outline that
    // crosses itself.
    std::size_t tries = 2 * remaining.size();
    for (std::size_t v = remaining.size() - 1; remaining.size() > 2 && tries-- > 0;) {
        const std::size_t count = remaining.size();
        const std::size_t u = v < count ? v : 0;
        v = u + 1 < count ? u + 1 : 0;
        const std::size_t w = v + 1 < count ? v + 1 : 0;
        if (!Snip(u, v, w, remaining)) continue;
        triangles.insert(triangles.end(), {remaining[u], remaining[v], remaining[w]});
        remaining.erase(remaining.begin() + std::ptrdiff_t(v));
        tries = 2 * remaining.size();
    }
    // Makes every triangle clockwise. A counter-clockwise square gives 3, 0, 1 and 1, 2, 3 up to
    // here, and returns 3, 2, 1, 1, 0, 3.
    std::ranges::reverse(triangles);
    return triangles;
}

} // namespace Vask
