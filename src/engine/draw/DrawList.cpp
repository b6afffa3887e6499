/*
 * Gathers one picture as vertices, indices and batches, and starts a new batch only when the
 * shader program, the clip rectangle or the texture arrays do not fit the last one. After
 * `AddView`, callers set the thing, the look and the clip rectangle, which stay in force for the
 * following calls of `Add`. `SourceOf` finds or starts the batch, and `isSettled` lets it skip
 * that search until something that matters changes. Batches take consecutive ranges of the
 * indices, so only the last batch of the last view can grow.
 */
#include "engine/draw/DrawList.h"

#include "engine/draw/Parameters.h"
#include "engine/draw/TextureStore.h"

namespace engine {

void DrawList::Clear() {
    vertexCount = indexCount = 0;
    // Makes the next `SetLook` look its material up anew, in case the material has changed since
    // the last picture.
    isLookShared = false;
    views.clear();
    pieces.clear();
}

DrawnView& DrawList::AddView() {
    isSettled = false;
    return views.emplace_back();
}

void DrawList::SetThing(const void* owner, std::uint32_t thing, std::optional<Vec2> pivot) {
    if (!keepsPieces) return;
    nextPivot = pivot;
    constexpr std::uint64_t spread = 0x9e3779b97f4a7c15;
    // The last multiplication spreads the names of neighbouring things far apart, because `Add`
    // counts up from here for each further piece of the same thing.
    nextName = ((std::uintptr_t(views.back().camera) * spread ^ std::uintptr_t(owner)) * spread ^ thing) * spread;
}

void DrawList::SetLook(const Material* material, const Parameters* own) {
    const bool isShared = !own || own->IsEmpty();
    if (isShared && isLookShared && material == lastMaterial) return;
    isLookShared = isShared;
    lastMaterial = material;
    const char* program = look.shader ? look.shader->program : nullptr;
    look = LookOf(material, own);
    // Other differences of the look, such as rim and dissolving, travel in the vertices and need
    // no new batch.
    isSettled = isSettled && look.shader->program == program;
}

void DrawList::SetClip(const Rect* rect) {
    if (!rect && !isClipped) return;
    isClipped = rect;
    isSettled = false;
    if (!rect) return;
    const DrawnView& view = views.back();
    const Vec2 center = rect->Center() - view.middle, half = rect->Size() * 0.5f;
    // Turns the rectangle into the view's coordinates from -1 to 1; under a rotated camera, the
    // clip is the box around it. With an unrotated view 200 pixels wide, `right.x` 0.1 and x from
    // 0 to 2 around the middle, the centre is at 0.1 and the extent 0.1, which gives pixels 100 to
    // 120.
    const Vec2 middle = view.right * center.x + view.up * center.y;
    const Vec2 extent = glm::abs(view.right * half.x) + glm::abs(view.up * half.y);
    const Vec2 corner = view.area.Min() + (middle - extent + 1.0f) * 0.5f * view.area.Size();
    clip = {corner.x, corner.y, extent.x * view.area.width, extent.y * view.area.height};
}

Batch& DrawList::StartBatch() {
    Batch& batch = views.back().batches.emplace_back();
    batch.shader = look.shader;
    batch.isClipped = isClipped;
    batch.clip = clip;
    batch.first = indexCount;
    return batch;
}

std::uint32_t DrawList::SourceOf(const Texture* texture, int layer) {
    if (isSettled && texture == lastTexture) return lastSource + std::uint32_t(layer);
    std::vector<Batch>& batches = views.back().batches;
    Batch* batch = batches.empty() ? &StartBatch() : &batches.back();
    if (batch->shader->program != look.shader->program || batch->isClipped != isClipped ||
        (isClipped && !(batch->clip == clip)))
        batch = &StartBatch();

    lastTexture = texture;
    lastSource = VertexSource::none;
    lastPlace = {};
    if (texture) {
        const TexturePlace& place = lastPlace = TextureStore::Find(*texture);
        const auto isOther = [&](int array) { return array >= 0 && array != place.array; };
        // A batch has room for two arrays. With {3, -1}, a texture in array 5 takes the second
        // place, and one in array 7 then starts a new batch. A render texture never shares,
        // because `isOfTarget` holds for the whole batch.
        if (isOther(batch->arrays[0]) && (isOther(batch->arrays[1]) || batch->isOfTarget || texture->IsTarget())) batch = &StartBatch();
        const int which = isOther(batch->arrays[0]);
        batch->arrays[which] = place.array;
        batch->isOfTarget = texture->IsTarget();
        lastSource = std::uint32_t(place.layer) | (which ? VertexSource::second : 0);
    }
    isSettled = true;
    return lastSource + std::uint32_t(layer);
}

DrawList::Room DrawList::Add(const Texture* texture, int layer, std::uint32_t newVertices, std::uint32_t newIndices) {
    const std::uint32_t source = SourceOf(texture, layer) | std::uint32_t(look.rim * 4) << VertexSource::rimShift |
                                 (look.dissolves ? VertexSource::dissolves : 0);
    // More than doubles the space, so that growing stays rare. It may move the vertices, so a
    // `Room` is good only until the next `Add`.
    if (vertexCount + newVertices > vertices.size()) vertices.resize(vertexCount * 2 + newVertices);
    if (indexCount + newIndices > indices.size()) indices.resize(indexCount * 2 + newIndices);
    const Room room{&vertices[vertexCount], &indices[indexCount], vertexCount, source, lastPlace};
    if (keepsPieces) {
        const std::size_t batch = views.back().batches.size() - 1;
        pieces.push_back({nextName++, std::uint32_t(views.size() - 1), vertexCount, newVertices, nextPivot, std::uint32_t(batch),
                          isClipped ? std::optional(clip) : std::nullopt});
    }
    vertexCount += newVertices;
    indexCount += newIndices;
    views.back().batches.back().count += newIndices;
    views.back().batches.back().dissolves |= look.dissolves;
    return room;
}

// Texels are counted here, because a shader that counted them for each pixel would take a quarter of the drawing time where there
// is no graphics card.
void DrawList::CountTexels(const std::uint32_t* triangle, std::uint32_t firstVertex, std::uint32_t count, float pixelsPerUnit) {
    float texels = 1e6f;        // without a texture, any value will do
    if (lastTexture) {
        const Vec2 size = Vec2(lastTexture->Width(), lastTexture->Height()) / (lastPlace.scale * pixelsPerUnit);
        const Vertex &a = vertices[triangle[0]], &b = vertices[triangle[1]], &c = vertices[triangle[2]];
        const Vec2 toB = b.position - a.position, onTextureToB = (b.uv - a.uv) * size;
        const Vec2 toC = c.position - a.position, onTextureToC = (c.uv - a.uv) * size;
        // Solves for the steps on the texture along x and y, still multiplied by `area`. For a
        // right triangle with sides 1, uv from 0 to 1, a texture of 64 by 64 at scale 1 and 32
        // pixels per unit, they are (2, 0) and (0, 2), so `texels` becomes 4. The lower bounds
        // keep a flat triangle from dividing by zero.
        const Vec2 alongX = onTextureToB * toC.y - onTextureToC * toB.y, alongY = onTextureToC * toB.x - onTextureToB * toC.x;
        const float area = toB.x * toC.y - toB.y * toC.x;
        texels = std::max(std::max(glm::dot(alongX, alongX), glm::dot(alongY, alongY)) / std::max(area * area, 1e-20f), 1e-6f);
    }
    for (std::uint32_t i = 0; i < count; i++) vertices[firstVertex + i].texels = texels;
}

} // namespace engine
