/*
 * Recolours each vertex by its place between the mesh's lowest and highest coordinate along one
 * axis.
 */
#include "hud/labels/GradientMesh.h"

#include "engine/object/Fields.h"
#include "engine/ui/Graphic.h"

#include <algorithm>

namespace Vask {

FIELDS(GradientMesh, engine::GraphicEffect, gradientType, blendMode, offset, effectGradient)

void GradientMesh::Change(engine::GraphicMesh& mesh) {
    if (mesh.vertices.empty()) return;
    const int axis = int(gradientType);
    const auto along = [axis](const engine::PaintVertex& vertex) { return vertex.position[axis]; };
    const auto [first, last] = std::ranges::minmax_element(mesh.vertices, {}, along);
    const float start = along(*first), extent = along(*last) - start;
    for (engine::PaintVertex& vertex : mesh.vertices) {
        // In a mesh from 10 to 30, a vertex at 20 gives 0.5, or 0.3 with an offset of 0.2. Without
        // any extent, 0 replaces a division by zero.
        const engine::Color there = effectGradient.Evaluate((extent > 0 ? (along(vertex) - start) / extent : 0) - offset);
        const bool multiply = blendMode == GradientMeshBlend::Multiply;
        // Override still keeps the vertex's alpha, so faded text stays faded.
        vertex.color = multiply ? vertex.color * there : there.WithAlpha(there.a * vertex.color.a);
    }
}

} // namespace Vask
