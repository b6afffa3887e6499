/*
 * Turns sprites, quads and triangles into vertices and indices inside a DrawList. The list's
 * current look, chosen with SetMaterial, decides the colours and shader values of what is drawn
 * after it. Adding to the list yields the room to fill and the place of the texture, through which
 * texture coordinates must pass. Once the indices of a shape are written, they are handed to
 * CountTexels together with the scale in pixels.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Sprite.h"

namespace engine {

namespace {

// Sets the colour of a vertex and the `values` for its shader. `look` comes from the material, `color` from the renderer.
void Shade(Vertex& vertex, const ShaderLook& look, const Color& color) {
    vertex.color = color * look.color;
    vertex.color.a = std::min(vertex.color.a, look.highestAlpha);
    vertex.values = look.values;
    if (!look.whitens) return;
    // With alpha 0.2 and a `highestAlpha` of 1, y becomes 0.52, z 0.48 and the final alpha 0.79.
    // With alpha 1, y and z are 0.
    const float alpha = Clamp01(vertex.color.a);
    vertex.values.y = 0.65f * (1 - alpha);      // never quite white, so that something hit all the time still shows its colours
    vertex.values.z = 0.6f * (1 - alpha);
    // Here a low alpha stands for white, and makes the sprite only a little transparent. A low _AlphaFactor, the parameter
    // that sets `highestAlpha`, makes it both white and transparent.
    vertex.color.a = std::min(std::pow(alpha, 0.15f), std::sqrt(std::max(look.highestAlpha, 0.0f)));
}

// The lower left corner goes to x and y, the upper right one to z and w.
Vec4 Edges(const Rect& part) { return {part.Min(), part.Max()}; }

void FillQuad(std::uint32_t* indices, std::uint32_t first) {
    // Two triangles share the diagonal from corner 0 to corner 2: from vertex 8 on, the indices
    // are 8, 9, 10 and 8, 10, 11.
    for (std::uint32_t corner : {0, 1, 2, 0, 2, 3}) *indices++ = first + corner;
}

} // namespace

void Painter::SetMaterial(const Material* material, const Parameters* own) { list.SetLook(material, own); }
void Painter::SetClip(const Rect* clip) { list.SetClip(clip); }
void Painter::SetThing(const void* owner, std::uint32_t thing, std::optional<Vec2> pivot) { list.SetThing(owner, thing, pivot); }

void Painter::DrawSprite(const Sprite& sprite, Vec2 place, Vec2 right, Vec2 up, const Color& color) {
    const Texture* texture = sprite.texture.Get();
    // Leaves before anything is added to the list, so a sprite without a texture takes up no room.
    if (!texture) return;
    const ShaderLook& look = list.Look();
    const DrawList::Room room = list.Add(texture, 0, 4, 6);
    list.SetPivot(place);
    Rect drawn = sprite.DrawnRect(), part = sprite.TextureRect();

    Vertex first{};
    Shade(first, look, color);
    first.source = room.source;
    // Here the colour carries a rectangle in the texture's own coordinates, low corner in r and g,
    // high corner in b and a. It needs the same conversion as the uv, and has to wait until Shade
    // has set the colour.
    if (look.colorIsRect) {
        const Vec2 low = room.place.At(Vec2(first.color.r, first.color.g)), high = room.place.At(Vec2(first.color.b, first.color.a));
        first.color = {low.x, low.y, high.x, high.y};
    }
    // Done before the rim widens `part`, so the shader receives the edges of the sprite itself.
    if (look.wantsRect) first.values = Edges(room.place.At(part));
    if (look.rim > 0) {
        // The rim is in pixels of the texture. Position and uv grow by the same amount, so the
        // picture keeps its size: a rim of 2 at 100 pixels per unit adds 0.02 units on each side,
        // and 0.01 of the width of a texture 200 pixels wide.
        const Vec2 units(look.rim / sprite.pixelsPerUnit), uv = look.rim / Vec2(texture->Width(), texture->Height());
        drawn = {drawn.x - units.x, drawn.y - units.y, drawn.width + 2 * units.x, drawn.height + 2 * units.y};
        part = {part.x - uv.x, part.y - uv.y, part.width + 2 * uv.x, part.height + 2 * uv.y};
    }
    // This has to follow the rim, which is reckoned in shares of the whole texture.
    part = room.place.At(part);

    // `drawn` is measured from the pivot, and the axes may be turned or mirrored, so the corners
    // are built from them.
    const Vec2 corner = place + right * drawn.x + up * drawn.y;
    const Vec2 along = right * drawn.width, upwards = up * drawn.height;
    for (int i = 0; i < 4; i++) room.vertices[i] = first;
    room.vertices[0].position = corner;
    room.vertices[1].position = corner + along;
    room.vertices[2].position = corner + along + upwards;
    room.vertices[3].position = corner + upwards;
    room.vertices[0].uv = {part.x, part.y};
    room.vertices[1].uv = {part.x + part.width, part.y};
    room.vertices[2].uv = {part.x + part.width, part.y + part.height};
    room.vertices[3].uv = {part.x, part.y + part.height};
    FillQuad(room.indices, room.firstVertex);
    list.CountTexels(room.indices, room.firstVertex, 4, pixelsPerUnit);
}

void Painter::DrawQuads(const Texture* texture, std::span<const PaintVertex> vertices, int layer) {
    // Vertices left over are dropped: 10 of them make 2 quads.
    const std::uint32_t quads = std::uint32_t(vertices.size() / 4);
    if (quads == 0) return;
    std::uint32_t* indices = DrawVertices(texture, vertices.first(quads * 4), quads * 6, layer);
    // `vertexCount` already includes the new vertices, so going back by their number finds the
    // first.
    const std::uint32_t first = list.vertexCount - quads * 4;
    for (std::uint32_t i = 0; i < quads; i++) {
        FillQuad(indices + i * 6, first + i * 4);
        list.CountTexels(indices + i * 6, first + i * 4, 4, pixelsPerUnit);
    }
}

void Painter::DrawTriangles(const Texture* texture, std::span<const PaintVertex> vertices,
                            std::span<const std::uint16_t> indices, int layer) {
    if (vertices.empty() || indices.size() < 3) return;
    // Only whole triangles count: 8 indices are cut to 6.
    const std::uint32_t count = std::uint32_t(indices.size() / 3 * 3);
    std::uint32_t* room = DrawVertices(texture, vertices, count, layer);
    const std::uint32_t first = list.vertexCount - std::uint32_t(vertices.size());
    const std::uint32_t last = std::uint32_t(vertices.size()) - 1;
    // An index past the end takes the last vertex, so it cannot reach vertices of another shape:
    // with 4 vertices, 9 becomes 3.
    for (std::uint32_t i = 0; i < count; i++) room[i] = first + std::min<std::uint32_t>(indices[i], last);
    // Each triangle gets its own level of detail for the texture, because the width of a `Ribbon` can change along it.
    for (std::uint32_t i = 0; i < count; i += 3) list.CountTexels(room + i, room[i + 2], 1, pixelsPerUnit);
}

// Fills in the vertices but only reserves the indices; the caller must write all `indexCount` of
// them through the returned pointer.
std::uint32_t* Painter::DrawVertices(const Texture* texture, std::span<const PaintVertex> vertices,
                                     std::uint32_t indexCount, int layer) {
    const ShaderLook& look = list.Look();
    if (!texture) texture = look.texture;
    const DrawList::Room room = list.Add(texture, layer, std::uint32_t(vertices.size()), indexCount);
    for (std::size_t i = 0; i < vertices.size(); i++) {
        Vertex& vertex = room.vertices[i];
        Shade(vertex, look, vertices[i].color);
        vertex.position = vertices[i].position;
        // Scale and offset apply to the texture's own 0 to 1, so they come before the conversion
        // to its place.
        vertex.uv = room.place.At(vertices[i].uv * look.textureScale + look.textureOffset);
        vertex.source = room.source;
        if (look.wantsRect) vertex.values = Edges(room.place.At(Rect{0, 0, 1, 1}));
    }
    return room.indices;
}

} // namespace engine
