/*
 * Changes a finished mesh before it is painted, by putting tinted copies behind it or by
 * recolouring its vertices. Each effect works on what the ones before it left: a gradient after a
 * shadow colours the shadow's copies too, while one before it does not.
 */
#include "engine/ui/GraphicEffects.h"

#include "engine/object/Fields.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(GraphicEffect, Component)
FIELDS(Shadow, GraphicEffect, effectColor, effectDistance)
FIELDS(Outline, Shadow)
FIELDS(VertexGradient, GraphicEffect, gradient, isHorizontal, multiplies)

void GraphicEffect::OnAttached() { RectTransform::Of(*object).widgets.effects.push_back(this); }

void Shadow::Change(GraphicMesh& mesh) { AddCopies(mesh, std::span(&effectDistance, 1)); }

// Lets the shadow fade with the graphic: 0.5 times an original alpha of 0.5 gives 0.25.
Color Shadow::Below(const Color& original) const { return effectColor.WithAlpha(effectColor.a * original.a); }

void Shadow::AddCopies(GraphicMesh& mesh, std::span<const Vec2> distances) const {
    // Gathered apart from the mesh, so that each distance copies the original and not the copies
    // made before.
    static GraphicQuads copies;
    copies.Clear();
    for (Vec2 distance : distances) {
        const std::size_t first = copies.vertices.size();
        copies.Append(mesh);
        for (std::size_t i = first; i < copies.vertices.size(); i++) {
            copies.vertices[i].position += distance;
            copies.vertices[i].color = Below(copies.vertices[i].color);
        }
    }
    mesh.PutBelow(copies);
}

float Outline::Width() const { return std::max(std::abs(effectDistance.x), std::abs(effectDistance.y)); }

void Outline::Change(GraphicMesh& mesh) {
    if (!mesh.rim.vertices.empty()) {
        for (PaintVertex& vertex : mesh.rim.vertices) vertex.color = Below(vertex.color);
        mesh.PutBelow(mesh.rim);
        // Emptied once used, so a second Outline on the object takes the way below and surrounds
        // the first one's rim.
        return mesh.rim.Clear();
    }
    Vec2 around[8];
    // Eight directions, 45 degrees apart. Width 2 gives (2, 0), about (1.41, 1.41), (0, 2) and so
    // on.
    for (int i = 0; i < 8; i++) around[i] = Vec2(std::cos(i * Pi / 4), std::sin(i * Pi / 4)) * Width();
    AddCopies(mesh, around);
}

void VertexGradient::Change(GraphicMesh& mesh) {
    const int axis = isHorizontal ? 0 : 1;
    float low = Infinity, high = -Infinity;
    for (const PaintVertex& vertex : mesh.vertices) {
        low = std::min(low, vertex.position[axis]);
        high = std::max(high, vertex.position[axis]);
    }
    for (PaintVertex& vertex : mesh.vertices) {
        // From 10 to 30, a vertex at 15 gets the colour at 0.25. If all lie at one place, the
        // gradient's start is used instead of dividing by 0.
        const Color there = gradient.Evaluate(high > low ? (vertex.position[axis] - low) / (high - low) : 0);
        vertex.color = multiplies ? vertex.color * there : there.WithAlpha(there.a * vertex.color.a);
    }
}

} // namespace engine
