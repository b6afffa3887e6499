/*
 * Finds the bounds of a mesh and draws its triangles through a Painter. The vertices are moved
 * into the world on each Paint, so a changed mesh needs no notice.
 */
#include "engine/draw/MeshRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace engine {

FIELDS(Mesh, void, vertices, uv, colors, triangles)
FIELDS(MeshRenderer, Renderer, mesh, color)

Bounds Mesh::GetBounds() const {
    if (vertices.empty()) return {};
    Vec3 min = vertices.front(), max = min;
    for (const Vec3& vertex : vertices) {
        min = glm::min(min, vertex);
        max = glm::max(max, vertex);
    }
    return Bounds::FromMinMax(min, max);
}

Bounds MeshRenderer::GetBounds() const {
    const Bounds own = mesh.GetBounds();
    const Mat4& matrix = object->Matrix();
    Bounds bounds;
    bounds.center = Vec3(matrix * Vec4(own.center, 1));
    // Sums the absolute reach of the three turned axes, which gives an upright box around the
    // turned one: a square with extents 1, turned by 45 degrees, gets 0.71 + 0.71 = 1.41.
    for (int i = 0; i < 3; i++) bounds.extents += glm::abs(Vec3(matrix[i])) * own.extents[i];
    return bounds;
}

void MeshRenderer::Paint(Painter& painter) const {
    const Mat4& matrix = object->Matrix();
    // These buffers keep their memory between calls, so two threads must not paint meshes at once.
    static std::vector<PaintVertex> vertices;
    static std::vector<std::uint16_t> indices;
    // Indices of 16 bits reach no further than vertex 65535.
    vertices.resize(std::min<std::size_t>(mesh.vertices.size(), 65536));
    for (std::size_t i = 0; i < vertices.size(); i++) {
        vertices[i].position = Vec2(matrix * Vec4(mesh.vertices[i], 1));
        vertices[i].uv = i < mesh.uv.size() ? mesh.uv[i] : Vec2(0);
        vertices[i].color = i < mesh.colors.size() ? mesh.colors[i] * color : color;
    }
    indices.resize(mesh.triangles.size());
    // Clamping comes before narrowing, or 65536 would wrap to 0. DrawTriangles then limits each
    // index to the last vertex.
    for (std::size_t i = 0; i < indices.size(); i++)
        indices[i] = std::uint16_t(std::clamp(mesh.triangles[i], 0, 65535));
    painter.DrawTriangles(nullptr, vertices, indices);
}

} // namespace engine
