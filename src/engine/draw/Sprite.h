#pragma once

#include "engine/base/Bounds.h"
#include "engine/draw/Texture.h"
#include "engine/object/Ref.h"

#include <array>

namespace engine {

/// A part of a texture with the size and the pivot it has in the world.
class Sprite final : public Asset {
public:
    Ref<Texture> texture;
    Rect rect;                  // what is drawn, in pixels from the texture's lower left corner
    Vec2 offset;                // where `rect` begins in the whole picture, whose transparent edges may have been cut off
    Vec2 size;                  // pixels of the whole picture; 0 where nothing was cut off
    Vec2 pivot{0.5f, 0.5f};     // 0..1 of the whole picture, from its lower left corner
    float pixelsPerUnit = 100;
    Vec4 border{0};             // left, bottom, right, top: pixels that keep their size when the picture is stretched

    /// A whole texture as a sprite.
    static std::unique_ptr<Sprite> Of(Texture& texture, float pixelsPerUnit = 100);

    Vec2 Size() const { return size.x > 0 ? size : rect.Size(); }   // pixels of the whole picture
    /// The whole picture, in units from the pivot.
    Bounds GetBounds() const;
    /// The part that is drawn, in units from the pivot.
    Rect DrawnRect() const;
    /// The same part in the texture, 0..1 from its lower left corner.
    Rect TextureRect() const;
};

} // namespace engine
