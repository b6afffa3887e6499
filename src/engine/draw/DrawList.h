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

/// As the device gets it. Everything that differs between two sprites stands in here: so they can be drawn at once.
struct Vertex {
    Vec2 position;
    Vec2 uv;
    Color color;
    Vec4 values;            // what the shader makes of them is its own matter
    std::uint32_t source;   // see VertexSource
};

/// Where a vertex gets its colour from: the layer of an array, which of the batch's two arrays, and what it holds.
struct VertexSource {
    static constexpr std::uint32_t second = 1u << 16;
    static constexpr std::uint32_t none = 1u << 17;             // plain white
    static constexpr std::uint32_t multiplied = 1u << 18;       // its colours are multiplied by alpha
    static constexpr std::uint32_t dissolves = 0x80000;         // burns away
    static constexpr int rimShift = 20;                         // above: the width of an outline, quarters of a pixel
};

/// Triangles that are drawn in one call.
struct Batch {
    const Shader* shader;
    int arrays[2] = {-1, -1};       // of the TextureStore
    bool dissolves = false;         // something in it burns away
    bool isClipped = false;
    Rect clip;                      // pixels
    std::uint32_t first = 0, count = 0;
};

/// What one camera, or the layer of overlays, adds to a picture.
struct DrawnView {
    const Camera* camera = nullptr;             // null for overlays
    const RenderTexture* target = nullptr;      // null: the screen
    Rect area;                                  // pixels
    bool clears = false;
    Color background;
    Vec2 middle;                                // of the world, in the middle of the area
    Vec2 right, up;                             // where one unit leads, from -1 to 1 over the area
    std::vector<Batch> batches;
    std::vector<CameraEffect::Step> steps;
};

/// What one call has added: the same thing in the next picture has the same name there.
struct DrawnPiece {
    std::uint64_t name;
    std::uint32_t view;             // its number
    std::uint32_t first, count;     // vertices
    std::optional<Vec2> pivot;      // of a sprite or a widget
    std::uint32_t batch;            // its number in the view
    std::optional<Rect> clip;       // of the batch
};

/// A whole picture, ready for the device.
class DrawList {
public:
    // Longer than what is in use, so that growing costs nothing from one picture to the next.
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    std::uint32_t vertexCount = 0;
    std::uint32_t indexCount = 0;
    std::vector<DrawnView> views;
    std::vector<DrawnPiece> pieces;     // only while `keepsPieces`, since that takes time
    bool keepsPieces = false;

    void Clear();
    DrawnView& AddView();

    /// Whose pieces follow. One that draws many things in a changing order tells them apart.
    void SetThing(const void* owner, std::uint32_t thing = 0, std::optional<Vec2> pivot = {});
    void SetPivot(Vec2 pivot) {         // of the piece that was added last
        if (keepsPieces) pieces.back().pivot = pivot;
    }

    void SetLook(const Material* material, const Parameters* own);
    void SetClip(const Rect* rect);     // in the coordinates of the vertices

    const ShaderLook& Look() const { return look; }
    /// Room for vertices and the indices between them; `source` and `values` are for the caller to fill in.
    struct Room {
        Vertex* vertices;
        std::uint32_t* indices;
        std::uint32_t firstVertex;
        std::uint32_t source;
        const TexturePlace& place;  // of the texture
    };
    Room Add(const Texture* texture, int layer, std::uint32_t newVertices, std::uint32_t newIndices);

private:
    std::uint32_t SourceOf(const Texture* texture, int layer);
    Batch& StartBatch();

    std::uint64_t nextName = 0;
    std::optional<Vec2> nextPivot;
    ShaderLook look;
    const Material* lastMaterial = nullptr;
    bool isLookShared = false;      // `look` is that of the last material alone
    bool isClipped = false;
    Rect clip;                      // pixels
    const Texture* lastTexture = nullptr;
    std::uint32_t lastSource = 0;
    TexturePlace lastPlace;
    bool isSettled = false;         // the last batch fits what was set since
};

} // namespace engine
