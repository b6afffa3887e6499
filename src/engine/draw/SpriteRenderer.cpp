/*
 * Places a sprite by its object's matrix: column 3 is where the pivot lies, and columns 0 and 1
 * are the sprite's right and up axes. Flipping mirrors about the pivot, in the bounds as in the
 * painting.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace engine {

FIELDS(SpriteRenderer, Renderer, sprite, color, flipX, flipY)

Bounds SpriteRenderer::GetBounds() const {
    const Mat4& matrix = object->Matrix();
    const Sprite* shown = sprite.Get();
    // Without a sprite, the bounds are a point at the object.
    if (!shown) return Bounds(Vec3(matrix[3]), Vec3(0));
    const Bounds flat = shown->GetBounds();
    const float x = flipX ? -flat.center.x : flat.center.x, y = flipY ? -flat.center.y : flat.center.y;
    Bounds bounds;
    bounds.center = Vec3(matrix[0]) * x + Vec3(matrix[1]) * y + Vec3(matrix[3]);
    // Absolute axes give a box around the turned sprite: at 90 degrees, extents of (2, 1) become
    // (1, 2).
    bounds.extents = glm::abs(Vec3(matrix[0])) * flat.extents.x + glm::abs(Vec3(matrix[1])) * flat.extents.y;
    return bounds;
}

void SpriteRenderer::Paint(Painter& painter) const {
    // Invisible. With a material, this is not certain, because some shaders use the colour's alpha for something else.
    if (color.a <= 0 && !material) return;
    const Mat4& matrix = object->Matrix();
    const Vec2 right = Vec2(matrix[0]) * (flipX ? -1.0f : 1.0f), up = Vec2(matrix[1]) * (flipY ? -1.0f : 1.0f);
    painter.DrawSprite(*sprite, Vec2(matrix[3]), right, up, color);
}

} // namespace engine
