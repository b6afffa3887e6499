/*
 * Draws one sprite at its object's place. Paint dereferences the sprite, so HasPicture has to be
 * true before it is called.
 */
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/draw/Sprite.h"

namespace engine {

class SpriteRenderer final : public Renderer {
public:
    Ref<Sprite> sprite;         // null draws nothing
    Color color;
    bool flipX = false;
    bool flipY = false;

    Bounds GetBounds() const override;

protected:
    void Paint(Painter& painter) const override;
    bool HasPicture() const override { return bool(sprite); }
};

} // namespace engine
