/*
 * Collects a widget's rectangles, lets effects change them and paints them. Paint works out the
 * tint, leaves early if nothing can be seen, has Build fill a mesh in the widget's own
 * coordinates, runs the effects and only then moves the vertices into the world. Vertices and
 * parts are tied together by order alone, so whatever adds to one list must add to the other at
 * the same place.
 */
#include "engine/ui/Graphic.h"

#include "engine/draw/Material.h"
#include "engine/draw/Visibility.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(Graphic, Component, color, isRayTarget, material)

// ---- meshes

void GraphicQuads::Clear() {
    vertices.clear();
    parts.clear();
}

PaintVertex* GraphicQuads::Add(const Texture* texture, int layer, std::uint32_t thing) {
    // Neighbours with equal texture, layer and thing share a part, so three letters from one
    // texture make one part of 12 vertices.
    if (parts.empty() || parts.back().texture != texture || parts.back().layer != layer || parts.back().thing != thing)
        parts.push_back({texture, layer, 0, thing});
    parts.back().vertexCount += 4;
    vertices.resize(vertices.size() + 4);
    // Valid only until the next rectangle is added, because the vector may then move its memory.
    return &vertices[vertices.size() - 4];
}

void GraphicQuads::Add(const Texture* texture, const Rect& place, const Rect& uv, Color color, int layer) {
    PaintVertex* corners = Add(texture, layer);
    const Vec2 low = place.Min(), high = place.Max(), uvLow = uv.Min(), uvHigh = uv.Max();
    corners[0] = {low, uvLow, color};
    corners[1] = {{high.x, low.y}, {uvHigh.x, uvLow.y}, color};
    corners[2] = {high, uvHigh, color};
    corners[3] = {{low.x, high.y}, {uvLow.x, uvHigh.y}, color};
}

void GraphicQuads::Append(const GraphicQuads& others) {
    vertices.insert(vertices.end(), others.vertices.begin(), others.vertices.end());
    parts.insert(parts.end(), others.parts.begin(), others.parts.end());
}

void GraphicMesh::PutBelow(const GraphicQuads& others) {
    vertices.insert(vertices.begin(), others.vertices.begin(), others.vertices.end());
    parts.insert(parts.begin(), others.parts.begin(), others.parts.end());
}

// ---- fades

Color ColorFade::Now() const {
    // Also covers a fade that was never started, and keeps the division below from dividing by 0.
    if (duration <= 0) return to;
    const double now = isReal ? Time::realTime : Time::time;
    return Lerp(from, to, float((now - start) / duration));
}

void ColorFade::Start(Color target, float seconds, bool ignoresTimeScale) {
    // Must come before the other fields change, as Now reads them. A new fade thus goes on from
    // the present colour instead of jumping.
    from = Now();
    to = target;
    duration = seconds;
    isReal = ignoresTimeScale;
    start = isReal ? Time::realTime : Time::time;
}

void Graphic::CrossFadeAlpha(float target, float seconds, bool ignoresTimeScale) {
    alphaFade.Start({1, 1, 1, target}, seconds, ignoresTimeScale);
}

void Graphic::CrossFadeColor(Color target, float seconds, bool ignoresTimeScale) {
    colorFade.Start(target, seconds, ignoresTimeScale);
}

Color Graphic::Tint() const { return alphaFade.Now() * colorFade.Now(); }

// ---- drawing

void Graphic::OnAttached() { Rectangle().widgets.graphics.push_back(this); }

RectTransform& Graphic::Rectangle() const { return RectTransform::Of(*object); }

void Graphic::Paint(Painter& painter, const Canvas& canvas, float alpha, const Rect& view) const {
    Color tint = color * Tint();
    tint.a *= alpha;
    // Written this way round so that an alpha that is not a number is left out, too.
    if (!(tint.a > 0)) return;
    const RectTransform& rectangle = Rectangle();
    const Mat4& matrix = object->Matrix();
    const Rect world = rectangle.WorldArea();
    // Widens the test by an eighth of the view on each side: 200 for a view 1600 wide.
    const Vec2 reach = Visibility::seesBeyond ? view.Size() / 8.0f : Vec2(0);
    // The columns of the matrix turn the margin into world units, with rotation allowed for. At
    // scale 2 without rotation, a margin of 3 becomes 6.
    const Vec2 margin = reach + Margin() * (glm::abs(Vec2(matrix[0])) + glm::abs(Vec2(matrix[1])));
    if (world.x - margin.x > view.x + view.width || world.x + world.width + margin.x < view.x ||
        world.y - margin.y > view.y + view.height || world.y + world.height + margin.y < view.y) return;

    // Shared by all graphics to reuse its memory, so Build and effects must not paint another
    // graphic, and painting must stay on one thread.
    static GraphicMesh mesh;
    mesh.Clear();
    // Clear empties only the mesh's own lists; without this line the rim of the graphic painted
    // before would remain.
    mesh.rim.Clear();
    Build(mesh, canvas, tint);
    if (mesh.vertices.empty()) return;
    for (const Ref<GraphicEffect>& effect : rectangle.widgets.effects)
        if (effect && effect->IsOn()) effect->Change(mesh);

    const Vec2 x(matrix[0]), y(matrix[1]), origin(matrix[3]);
    for (PaintVertex& vertex : mesh.vertices) vertex.position = origin + x * vertex.position.x + y * vertex.position.y;
    painter.SetMaterial(material.Get(), &parameters);
    painter.SetThing(this, 0, origin);
    // Parts store no start index, so it is summed up from the counts of the parts before.
    std::size_t first = 0;
    for (const GraphicQuads::Part& part : mesh.parts) {
        if (part.thing) painter.SetThing(this, part.thing, origin);
        painter.DrawQuads(part.texture, std::span(mesh.vertices).subspan(first, std::size_t(part.vertexCount)), part.layer);
        first += std::size_t(part.vertexCount);
    }
}

} // namespace engine
