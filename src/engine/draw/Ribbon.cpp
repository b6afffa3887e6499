#include "engine/draw/Ribbon.h"

#include <algorithm>

namespace engine {

namespace {

Vec2 Direction(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = glm::length(way);
    return length > 0 ? way / length : Vec2(0);
}

// Returns the direction across the line at a bend. It is longer than 1, so that the band keeps its width, but at most 2, because
// sharp bends would stick out far.
Vec2 Across(Vec2 before, Vec2 after) {
    Vec2 middle = before + after;
    const float length = glm::length(middle);
    if (length < 0.01f) middle = before == Vec2(0) ? after : before;
    else middle /= length;
    const float stretch = 1 / std::max(0.5f, std::abs(glm::dot(middle, before == Vec2(0) ? after : before)));
    return Vec2(-middle.y, middle.x) * stretch;
}

} // namespace

void Ribbon::Draw(Painter& painter, bool isClosed) const {
    const std::size_t count = points.size();
    const std::size_t row = std::size_t(strips) + 3;
    if (count < 2 || 2 * count * row > 64000) return;
    const float softness = 1 / painter.PixelsPerUnit();
    std::vector<PaintVertex> vertices;
    std::vector<std::uint16_t> indices;
    vertices.reserve(2 * count * row);
    indices.reserve(count * (row - 1) * 6);
    for (std::size_t i = 0; i < count; i++) {
        const Point& point = points[i];
        const Vec2 before = i > 0 ? Direction(points[i - 1].place, point.place)
                                  : isClosed ? Direction(points[count - 2].place, point.place) : Vec2(0);
        const Vec2 after = i + 1 < count ? Direction(point.place, points[i + 1].place)
                                         : isClosed ? Direction(point.place, points[1].place) : Vec2(0);
        const Vec2 across = Across(before, after);
        // Below the width of a pixel, the band gets fainter instead of narrower.
        const float width = std::max(point.width, softness);
        const float inner = (width - softness) * 0.5f, outer = (width + softness) * 0.5f;
        const Color color = point.color.WithAlpha(point.color.a * std::min(1.0f, point.width / softness));
        const Color clear = color.WithAlpha(0);
        vertices.push_back({point.place + across * outer, {point.along, 1}, clear});
        for (int strip = strips; strip >= 0; strip--) {
            const float side = float(strip) / float(strips);
            vertices.push_back({point.place + across * (inner * (side * 2 - 1)), {point.along, side}, color});
        }
        vertices.push_back({point.place - across * outer, {point.along, 0}, clear});
        // All points but the first and the last get two rows of vertices. The last vertex of a triangle also holds the triangle's
        // level of detail, so no two triangles may have the same last vertex.
        if (i > 0 && i + 1 < count)
            for (std::size_t corner = 0; corner < row; corner++) vertices.push_back(vertices[vertices.size() - row]);
    }
    for (std::size_t last = 0; last < vertices.size(); last += 2 * row)
        for (std::size_t side = last, here = last + row; side + 1 < last + row; side++, here++)
            for (std::size_t corner : {side, side + 1, here, here, here + 1, side + 1}) indices.push_back(std::uint16_t(corner));
    painter.DrawTriangles(nullptr, vertices, indices);
}

} // namespace engine
