#pragma once

#include "engine/draw/CameraEffects.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Shaders.h"
#include "engine/draw/Texture.h"

#include <optional>
#include <vector>

namespace engine {

class Camera;
class RenderTexture;

/// A vertex as the graphics device gets it. It holds everything in which sprites differ, so that many fit into one draw call.
struct Vertex {
    Vec2 position;
    Vec2 uv;
    Color color;
    Vec4 values;            // each shader uses them in its own way
    std::uint32_t source;   // see VertexSource
    /// How many texels lie along one side of a pixel of the picture, squared. It decides which mipmap is used. The value of a
    /// triangle's last vertex counts for the whole triangle.
    float texels;
};

/// The bits of `Vertex::source`. The lowest 16 are the layer in a texture array.
struct VertexSource {
    static constexpr std::uint32_t second = 1u << 16;           // the texture lies in the batch's second array, not the first
    static constexpr std::uint32_t none = 1u << 17;             // no texture: plain white
    static constexpr std::uint32_t dissolves = 0x80000;         // the sprite dissolves, with a burning edge
    static constexpr int rimShift = 20;                         // from this bit on: the outline's width in quarters of a pixel
};

/// Triangles that are drawn in one call.
struct Batch {
    const Shader* shader;
    int arrays[2] = {-1, -1};       // indices in the TextureStore; -1: unused
    bool dissolves = false;         // at least one of its sprites dissolves
    bool isOfTarget = false;        // its texture is a `RenderTexture`, whose colours are multiplied by alpha
    bool isClipped = false;
    Rect clip;                      // pixels
    std::uint32_t first = 0, count = 0;     // its part of `DrawList::indices`
};

/// What one camera adds to a picture. Overlays, which are drawn on the screen without a camera, have a view of their own.
struct DrawnView {
    const Camera* camera = nullptr;             // null for overlays
    const RenderTexture* target = nullptr;      // null: the screen
    Rect area;                                  // pixels
    bool clears = false;
    Color background;
    Vec2 middle;                                // the place in the world that is in the middle of the area
    Vec2 right, up;                             // a unit along the world's x and y, in coordinates from -1 to 1 across the area
    std::vector<Batch> batches;
    std::vector<CameraEffect::Step> steps;
};

/// What one call of `DrawList::Add` has added, such as a sprite. If the next picture has the same sprite, its `name` is the same
/// there. By this name, the class `Between` finds the sprite in both, and makes pictures of its way from one to the other.
struct DrawnPiece {
    std::uint64_t name;
    std::uint32_t view;             // index in `DrawList::views`
    std::uint32_t first, count;     // vertices
    /// Where the pivot of a sprite or widget lies, in the coordinates of the vertices; null for other pieces. If the piece has
    /// changed its shape or picture since the last step, its old and new vertices do not match. `Between` then moves the whole
    /// piece as far as its pivot has moved.
    std::optional<Vec2> pivot;
    std::uint32_t batch;            // index in the view's `batches`
    std::optional<Rect> clip;       // of the batch
};

/// A whole picture, ready for the graphics device.
class DrawList {
public:
    // These two never shrink, so that the next picture need not allocate. The counts tell how much is in use.
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::uint32_t vertexCount = 0;
    std::uint32_t indexCount = 0;
    std::vector<DrawnView> views;
    std::vector<DrawnPiece> pieces;     // filled only while `keepsPieces` is true, because that takes time
    bool keepsPieces = false;

    void Clear();
    DrawnView& AddView();

    /// Tells which object draws the next pieces. If it draws many things in a changing order, `thing` is a number for each, by
    /// which `Between` finds the thing in the next picture.
    void SetThing(const void* owner, std::uint32_t thing = 0, std::optional<Vec2> pivot = {});
    void SetPivot(Vec2 pivot) {         // of the piece that was added last
        if (keepsPieces) pieces.back().pivot = pivot;
    }

    void SetLook(const Material* material, const Parameters* own);
    void SetClip(const Rect* rect);     // in the coordinates of the vertices; null: none

    const ShaderLook& Look() const { return look; }
    /// Space for new vertices and indices. The caller fills it in, and gives every vertex this `source`.
    struct Room {
        Vertex* vertices;
        std::uint32_t* indices;
        std::uint32_t firstVertex;
        std::uint32_t source;
        const TexturePlace& place;  // where the texture lies
    };
    Room Add(const Texture* texture, int layer, std::uint32_t newVertices, std::uint32_t newIndices);
    /// Sets `Vertex::texels` of `count` vertices, as measured on one triangle of the last `Add`.
    void CountTexels(const std::uint32_t* triangle, std::uint32_t firstVertex, std::uint32_t count, float pixelsPerUnit);

private:
    std::uint32_t SourceOf(const Texture* texture, int layer);
    Batch& StartBatch();

    std::uint64_t nextName = 0;
    std::optional<Vec2> nextPivot;
    ShaderLook look;
    const Material* lastMaterial = nullptr;
    bool isLookShared = false;      // `look` comes from the last material alone, without parameters of a renderer
    bool isClipped = false;
    Rect clip;                      // pixels
    const Texture* lastTexture = nullptr;
    std::uint32_t lastSource = 0;
    TexturePlace lastPlace;
    bool isSettled = false;         // the last batch fits the current view, look and clip rectangle
};

} // namespace engine
