/*
 * Builds a flat strip of quads bent into an arc or a ring. GenerateMesh fixes the directions,
 * texture coordinates and triangles for one angle, and UpdateMesh then only moves the vertices to
 * fit the current radius and thickness. A new angle or quad count therefore needs GenerateMesh
 * again, while growth does not.
 */
#include "weapons/beams/SonicRingMesh.h"

#include "engine/draw/MeshRenderer.h"

#include <algorithm>
#include <cmath>

namespace Vask {

FIELDS(SonicRingMesh, Component, quads, degree, radius, thickness, m_ClosedRing, m_OpenRing)

void SonicRingMesh::OnCreate() {
    if (verticesNormalized.empty()) GenerateMesh(degree);
}

void SonicRingMesh::GenerateMesh(float newDegree) {
    meshRenderer = object->GetOrAdd<engine::MeshRenderer>();
    degree = std::clamp(newDegree, 0.0f, 360.0f);
    if (const Ref<engine::Material>& material = degree >= 360 ? m_ClosedRing : m_OpenRing) meshRenderer->material = material;

    engine::Mesh& mesh = meshRenderer->mesh = {};
    verticesNormalized.clear();
    const int count = std::max(quads, 1);
    // One more step than quads, so a closed ring has two vertex pairs at its seam, one with u = 0
    // and one with u = 1. With 4 quads and 180 degrees the angles are -90, -45, 0, 45 and 90.
    for (int step = 0; step <= count; ++step) {
        const float u = float(step) / float(count);
        const float angle = (u - 0.5f) * degree * engine::RadiansPerDegree;
        verticesNormalized.emplace_back(std::sin(angle), std::cos(angle), 0);
        mesh.uv.insert(mesh.uv.end(), {Vec2(u, 0), Vec2(u, 1)});
        const int m = 2 * step;
        if (step < count) mesh.triangles.insert(mesh.triangles.end(), {m, m + 1, m + 2, m + 3, m + 2, m + 1});
    }
    // UpdateMesh writes by index, so the vertices must have their final number before it runs.
    mesh.vertices.resize(mesh.uv.size());
    UpdateMesh();
}

void SonicRingMesh::UpdateMesh() {
    if (!meshRenderer) return;
    const float inner = std::max(0.001f, radius);
    for (std::size_t i = 0; i < verticesNormalized.size(); ++i) {
        meshRenderer->mesh.vertices[2 * i] = verticesNormalized[i] * inner;
        meshRenderer->mesh.vertices[2 * i + 1] = verticesNormalized[i] * (inner + thickness);
    }
}

void SonicRingMesh::ToggleMeshRenderer(bool enabled) {
    if (meshRenderer) meshRenderer->SetEnabled(enabled);
}

} // namespace Vask
