/*
 * Turns an outline into a water mesh whose texture repeats a whole number of times from bottom to
 * top.
 */
#include "world/background/MeshGenerator.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/object/Fields.h"
#include "world/background/TriangulationHelper.h"

#include <algorithm>

namespace Vask {

FIELDS(MeshGenerator, Component, outline, scale, backgroundScale)

void MeshGenerator::InitializeMesh() {
    auto* renderer = object->Get<engine::MeshRenderer>();
    if (!renderer || outline.empty()) return;
    std::vector<Vec2> points = outline;
    // Halves before rounding, so 5 becomes 4 and 7 becomes 8.
    for (Vec2& point : points) point = {engine::RoundHalfEven(point.x / 2) * 2, engine::RoundHalfEven(point.y / 2) * 2};

    Vec2 low = points.front();
    float top = low.y;
    for (Vec2 point : points) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        top = std::max(top, point.y);
    }
    const float repeats = (top - low.y) / scale;
    // Also catches NaN, and an outline without height.
    if (!(repeats > 0)) return;
    const float wholeRepeats = std::max(1.0f, engine::RoundHalfEven(repeats));
    // Stretches the texture to fit: a height of 30 at scale 4 is 7.5 repeats, rounded to 8, so the
    // top corner gets 30 / 4 * 8 / 7.5 = 8.
    const float fit = wholeRepeats / repeats;

    engine::Mesh& mesh = renderer->mesh;
    mesh.vertices.clear();
    mesh.uv.clear();
    for (Vec2 point : points) {
        mesh.vertices.emplace_back(point, 0);
        mesh.uv.push_back((point - low) / scale * fit);
    }
    mesh.triangles = TriangulationHelper(std::move(points)).Triangulate();
    // Cancels the repeats already in the coordinates, leaving backgroundScale over the whole
    // height.
    if (renderer->material) renderer->material->textureScale = Vec2(backgroundScale / wholeRepeats);
}

} // namespace Vask
