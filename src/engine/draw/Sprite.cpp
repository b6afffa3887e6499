/*
 * Converts a sprite's pixels to world units around its pivot, and to 0..1 places in its texture;
 * the whole picture, not the cut part, decides where the pivot lies.
 */
#include "engine/draw/Sprite.h"

#include "engine/content/AssetKind.h"
#include "engine/object/Fields.h"

namespace engine {

FIELDS(Sprite, Asset, texture, rect, offset, size, pivot, pixelsPerUnit, border)
ASSET_KIND(Sprite, nullptr, ".sprite")

std::unique_ptr<Sprite> Sprite::Of(Texture& texture, float pixelsPerUnit) {
    auto sprite = std::make_unique<Sprite>();
    sprite->path = texture.path;
    sprite->texture = &texture;
    sprite->rect = {0, 0, float(texture.Width()), float(texture.Height())};
    sprite->pixelsPerUnit = pixelsPerUnit;
    return sprite;
}

Bounds Sprite::GetBounds() const {
    Vec2 units = Size() / pixelsPerUnit;
    return Bounds(Vec3((Vec2(0.5f) - pivot) * units, 0), Vec3(units, 0));
}

Rect Sprite::DrawnRect() const {
    // For a picture of 100 by 100 pixels with pivot 0.5, offset (20, 10) and 100 pixels per unit,
    // this is (-0.3, -0.4).
    Vec2 corner = (offset - pivot * Size()) / pixelsPerUnit;
    return {corner.x, corner.y, rect.width / pixelsPerUnit, rect.height / pixelsPerUnit};
}

Rect Sprite::TextureRect() const {
    const Texture* whole = texture.Get();
    // Without a texture, or with one that has no size, there is nothing to divide by.
    if (!whole || whole->Width() == 0) return {};
    float x = 1.0f / float(whole->Width()), y = 1.0f / float(whole->Height());
    return {rect.x * x, rect.y * y, rect.width * x, rect.height * y};
}

} // namespace engine
