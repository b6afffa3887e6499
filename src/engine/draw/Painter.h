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

/// Renderers and the user interface draw with this, from the back to the front. Even a mix of sprites, letters and materials
/// takes few draw calls. Coordinates are the world's; for overlays they are pixels from the lower left corner of the screen.
class Painter {
public:
    /// Sets the material of all that follows, and a renderer's own values for it. Null draws with the default shader, "Sprite".
    /// Every renderer starts with its own material.
    void SetMaterial(const Material* material, const Parameters* own = nullptr);
    /// Hides all that follows outside of this rectangle; null ends that. Every renderer starts without one.
    void SetClip(const Rect* clip);
    /// Gives all that is drawn before the next SetThing a number, `thing`, for owners that draw many things in a changing order.
    /// A fast display also shows pictures between two steps of the game. For these, the class `Between` finds each thing by its
    /// number in both steps, and draws it on its way. A thing that changes its shape or picture needs a pivot for this.
    void SetThing(const void* owner, std::uint32_t thing = 0, std::optional<Vec2> pivot = {});
    /// How many pixels a unit covers, for edges that are a pixel wide at every size.
    float PixelsPerUnit() const { return pixelsPerUnit; }

    /// Draws a sprite with its pivot at `place`. `right` and `up` are one unit along the sprite's axes.
    void DrawSprite(const Sprite& sprite, Vec2 place, Vec2 right, Vec2 up, const Color& color);

    /// Draws quads of four vertices each, in their order round the edge. Null takes the material's texture; without that, quads
    /// are filled with their colour. `layer` is for textures that have several.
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
