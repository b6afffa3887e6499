/*
 * Turns sprites and textures into rectangles for the mesh. Image::Build first lays out the whole
 * picture, in up to nine pieces, in tiles or in one piece, and then cuts it down for tiling or
 * filling. The cuts move uv together with positions, so the picture is cropped and not squeezed.
 * They rely on the corner order of GraphicQuads::Add, with the low corner at 0 and the high one at
 * 2.
 */
#include "engine/ui/Image.h"

#include "engine/draw/Material.h"
#include "engine/object/Fields.h"
#include "engine/ui/RectTransform.h"

namespace engine {

FIELDS(Image, Graphic, sprite, type, fillMethod, fillAmount, fillsBackwards, fillStart, keepsAspect)
FIELDS(RawImage, Graphic, texture, uvRect)

namespace {

constexpr float pixelsPerUnit = 100;    // canvas units that a sprite takes for each world unit of its size

// A sprite 64 pixels wide takes 64 canvas units at 100 pixels per unit and 128 at 50. The lower
// limit prevents a division by 0.
Vec2 NativeSizeOf(const Sprite& sprite) { return sprite.Size() * (pixelsPerUnit / std::max(sprite.pixelsPerUnit, 0.01f)); }

// How a sprite is stretched along one axis: its borders keep their size, and share the room where there is too little.
struct Stretch {
    Stretch(const Sprite& sprite, int axis, float start, float length) {
        const float size = sprite.Size()[axis], low = sprite.border[axis], high = sprite.border[axis + 2];
        const float native = NativeSizeOf(sprite)[axis];
        const float drawnFrom = sprite.offset[axis], drawnSize = sprite.rect.Size()[axis];
        const Rect texture = sprite.TextureRect();
        float scale = size > 0 ? native / size : 1;
        // Borders of 20 and 20 pixels at scale 1 do not fit into 30, so the scale becomes 0.75:
        // each takes 15 and the middle nothing.
        if ((low + high) * scale > length && low + high > 0) scale = length / (low + high);
        const float pixels[4] = {0, low, size - high, size};
        const float places[4] = {start, start + low * scale, start + length - high * scale, start + length};
        int span = 0;
        // Finds where each of the four border lines ends up. With size 100, borders of 10 and
        // pixels drawn from 20 to 100, the first two lines both move to pixel 20. That is an
        // eighth of the middle span, so stretched to 200 both lie at 32.5, and the column between
        // them is empty. `span` only moves forward because the lines ascend.
        for (int i = 0; i < 4; i++) {
            // The sprite's transparent edges may have been cut off. Nothing is drawn there.
            const float pixel = std::clamp(pixels[i], drawnFrom, drawnFrom + drawnSize);
            while (span < 2 && pixel > pixels[span + 1]) span++;
            const float part = pixels[span + 1] > pixels[span] ? (pixel - pixels[span]) / (pixels[span + 1] - pixels[span]) : 0;
            place[i] = LerpUnclamped(places[span], places[span + 1], part);
            // Measured within the drawn pixels, as the texture holds only those: pixel 20 of the
            // example is at its very start.
            uv[i] = texture.Min()[axis] + texture.Size()[axis] * (drawnSize > 0 ? (pixel - drawnFrom) / drawnSize : 0);
        }
    }
    float place[4], uv[4];
};

void AddSprite(GraphicQuads& quads, const Sprite& sprite, const Rect& place, Color tint) {
    const Stretch x(sprite, 0, place.x, place.width), y(sprite, 1, place.y, place.height);
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            const Rect part{x.place[column], y.place[row], x.place[column + 1] - x.place[column], y.place[row + 1] - y.place[row]};
            // Drops empty pieces, so a sprite without borders costs one rectangle instead of nine.
            if (part.width <= 0 || part.height <= 0) continue;
            quads.Add(sprite.texture.Get(), part, {x.uv[column], y.uv[row], x.uv[column + 1] - x.uv[column], y.uv[row + 1] - y.uv[row]}, tint);
        }
}

// Adds the sprite in one piece, so that its borders are stretched, too.
void AddWhole(GraphicQuads& quads, const Sprite& sprite, const Rect& place, Color tint) {
    const Vec2 scale = place.Size() / glm::max(sprite.Size(), Vec2(1));
    // Leaves room for edges that were cut off: a sprite of size 100 drawn from pixel 20 and
    // stretched to 200 starts 40 further in.
    const Vec2 corner = place.Min() + sprite.offset * scale, size = sprite.rect.Size() * scale;
    quads.Add(sprite.texture.Get(), {corner.x, corner.y, size.x, size.y}, sprite.TextureRect(), tint);
}

void AddTiles(GraphicQuads& quads, const Sprite& sprite, const Rect& area, Color tint) {
    constexpr float most = 100;         // tiles in a row or column; if more would fit, the tiles get larger
    // Per axis: tiles of 10 in an area 5000 wide grow to 50. This bounds the number of rectangles
    // for tiny sprites.
    const Vec2 size = glm::max(NativeSizeOf(sprite), area.Size() / most);
    if (size.x <= 0 || size.y <= 0) return;
    // Tiles start at the low corner and may stand out at the far sides, where Build cuts them off.
    for (float y = 0; y < area.height; y += size.y)
        for (float x = 0; x < area.width; x += size.x) AddSprite(quads, sprite, {area.x + x, area.y + y, size.x, size.y}, tint);
}

// Cuts upright rectangles down to what lies between two places on an axis.
void CutOff(GraphicQuads& quads, int axis, float low, float high) {
    for (std::size_t i = 0; i < quads.vertices.size(); i += 4) {
        PaintVertex* corners = &quads.vertices[i];
        // Copies, because the loop overwrites the corners it measures from.
        const PaintVertex first = corners[0], last = corners[2];
        const float from = first.position[axis], length = last.position[axis] - from;
        for (int k = 0; k < 4; k++) {
            // A rectangle wholly outside collapses to no width but stays in the list. The inner
            // max keeps the range valid if high is below low.
            const float place = std::clamp(corners[k].position[axis], low, std::max(low, high));
            // A rectangle from 0 to 10 cut at 4 keeps 0.4 of its length, and the same share of its
            // uv.
            const float part = length > 0 ? Clamp01((place - from) / length) : 0;
            corners[k].position[axis] = LerpUnclamped(first.position[axis], last.position[axis], part);
            corners[k].uv[axis] = LerpUnclamped(first.uv[axis], last.uv[axis], part);
        }
    }
}

// Cuts upright rectangles down to a wedge, as triangles with their tip in the middle. Degrees clockwise from the top.
void CutWedge(GraphicQuads& quads, Vec2 middle, float start, float extent) {
    // Needed because the triangles are written into the same object that the rectangles are read
    // from.
    const GraphicQuads whole = quads;
    quads.Clear();
    for (std::size_t i = 0; i < whole.vertices.size(); i += 4) {
        const PaintVertex &low = whole.vertices[i], &high = whole.vertices[i + 2];
        const Vec2 size = high.position - low.position;
        if (size.x <= 0 || size.y <= 0) continue;
        const auto at = [&](Vec2 place) {
            return PaintVertex{place, low.uv + (high.uv - low.uv) * (place - low.position) / size, low.color};
        };
        // Follows a ray from the middle to the side it meets first; 0 degrees is up and 90 is
        // right. In a rectangle of 200 by 100, 45 degrees reaches the top after 70.7 and the right
        // side after 141, so it ends at (50, 50) from the middle. An axis along which the ray
        // hardly moves is left out, as it would divide by almost 0.
        const auto edge = [&](float degrees) {
            const Vec2 way(std::sin(degrees * RadiansPerDegree), std::cos(degrees * RadiansPerDegree));
            float reach = Infinity;
            for (int axis = 0; axis < 2; axis++)
                if (std::abs(way[axis]) > 1e-6f)
                    reach = std::min(reach, ((way[axis] > 0 ? high : low).position[axis] - middle[axis]) / way[axis]);
            return at(middle + way * std::max(reach, 0.0f));
        };
        std::vector<float> angles{start, start + extent};
        // Corners inside the wedge become angles of their own, or a triangle would cut straight
        // across them. In a square, a wedge from 0 to 90 gets the corner at 45 and thus two
        // triangles.
        for (int corner = 0; corner < 4; corner++) {
            const Vec2 to = whole.vertices[i + std::size_t(corner)].position - middle;
            // Brings the angle into the full turn that begins at start, so that it can be compared
            // even if start is negative or the wedge passes the top.
            const float angle = start + Repeat(std::atan2(to.x, to.y) * DegreesPerRadian - start, 360);
            if (angle < start + extent) angles.push_back(angle);
        }
        std::sort(angles.begin(), angles.end());
        for (std::size_t k = 1; k < angles.size(); k++) {
            PaintVertex* triangle = quads.Add(whole.parts[0].texture);
            // Every shape here has four vertices, so a triangle repeats the middle.
            triangle[0] = triangle[3] = at(middle);
            triangle[1] = edge(angles[k - 1]);
            triangle[2] = edge(angles[k]);
        }
    }
}

} // namespace

Vec2 Image::PreferredSize() const { return sprite ? NativeSizeOf(*sprite) : Vec2(0); }

void Image::SetNativeSize() {
    if (sprite) Rectangle().SetSize(PreferredSize());
}

Rect Image::Place() const {
    const Rect area = Rectangle().Area();
    const Sprite* shown = Shown();
    if (!keepsAspect || !shown) return area;
    const Vec2 size = shown->Size();
    if (size.x <= 0 || size.y <= 0) return area;
    // A sprite of 100 by 50 in an area of 200 by 200 is scaled by 2, the smaller ratio, and
    // centred as 200 by 100.
    const Vec2 fitting = size * std::min(area.width / size.x, area.height / size.y), corner = area.Center() - fitting * 0.5f;
    return {corner.x, corner.y, fitting.x, fitting.y};
}

void Image::Build(GraphicMesh& mesh, const Canvas&, Color tint) const {
    const Rect place = Place();
    const Sprite* shown = Shown();
    const float amount = Clamp01(fillAmount);
    if (place.width <= 0 || place.height <= 0 || (type == ImageType::Filled && amount <= 0)) return;
    // Without a sprite a plain rectangle is drawn, and filling still cuts it below.
    if (!shown) mesh.Add(nullptr, place, {0, 0, 1, 1}, tint);
    else if (!shown->texture) return;
    else if (type == ImageType::Filled && fillMethod == FillMethod::Radial) AddWhole(mesh, *shown, place, tint);
    else if (type == ImageType::Tiled) AddTiles(mesh, *shown, place, tint);
    else AddSprite(mesh, *shown, place, tint);

    if (type == ImageType::Tiled) {
        CutOff(mesh, 0, place.x, place.x + place.width);
        CutOff(mesh, 1, place.y, place.y + place.height);
    }
    if (type != ImageType::Filled || amount >= 1) return;
    if (fillMethod == FillMethod::Radial) {
        // Going backwards, the wedge ends at fillStart: a quarter with fillStart 0 runs from -90
        // to 0.
        CutWedge(mesh, place.Center(), fillsBackwards ? fillStart - amount * 360 : fillStart, amount * 360);
        return;
    }
    const int axis = fillMethod == FillMethod::Horizontal ? 0 : 1;
    const float low = place.Min()[axis], high = place.Max()[axis];
    // On an axis from 0 to 200, an amount of 0.25 keeps 0 to 50, or 150 to 200 backwards.
    CutOff(mesh, axis, fillsBackwards ? LerpUnclamped(high, low, amount) : low, fillsBackwards ? high : LerpUnclamped(low, high, amount));
}

Vec2 RawImage::PreferredSize() const { return texture ? Vec2(texture->Width(), texture->Height()) : Vec2(0); }

void RawImage::SetNativeSize() {
    if (texture) Rectangle().SetSize(PreferredSize());
}

void RawImage::Build(GraphicMesh& mesh, const Canvas&, Color tint) const { mesh.Add(texture.Get(), Rectangle().Area(), uvRect, tint); }

} // namespace engine
