#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <optional>
#include <span>

namespace engine {

class Material;
class Parameters;
class Sprite;
class Texture;
class DrawList;

/// `uv` is 0..1 from the texture's lower left corner.
struct PaintVertex {
    Vec2 position;
    Vec2 uv;
    Color color;
};

/// Takes what renderers and the interface draw, in the order in which it lies on top of each other. Whatever the mix
/// of sprites, letters and materials, it becomes few draw calls. Coordinates are the world's, for overlays pixels from
/// the lower left corner of the screen.
class Painter {
public:
    /// How all that follows looks; null draws plainly. Every renderer starts with its own material.
    void SetMaterial(const Material* material, const Parameters* own = nullptr);
    /// Nothing shows outside; null for the whole picture. Every renderer starts without one.
    void SetClip(const Rect* clip);
    /// What follows belongs to one of many things that this renderer draws, in an order that changes. With a pivot it
    /// moves along with that while it shows something else.
    void SetThing(const void* owner, std::uint32_t thing = 0, std::optional<Vec2> pivot = {});
    /// Pixels that a unit covers, for those who draw sharper when seen from near.
    float PixelsPerUnit() const { return pixelsPerUnit; }

    /// A sprite with its pivot at `place`; the axes are where one unit to the right and one up lead.
    void DrawSprite(const Sprite& sprite, Vec2 place, Vec2 right, Vec2 up, const Color& color);

    /// Four vertices each: lower left, lower right, upper right, upper left, or any other way round. Without a texture
    /// they get the material's, or else are filled with their colour.
    void DrawQuads(const Texture* texture, std::span<const PaintVertex> vertices, int layer = 0);
    void DrawTriangles(const Texture* texture, std::span<const PaintVertex> vertices,
                       std::span<const std::uint16_t> indices, int layer = 0);

private:
    friend class Drawing;
    explicit Painter(DrawList& list) : list(list) {}

    std::uint32_t* DrawVertices(const Texture* texture, std::span<const PaintVertex> vertices, std::uint32_t indexCount,
                                int layer);

    DrawList& list;
    float pixelsPerUnit = 1;
};

} // namespace engine
