/*
 * Copies the sprite's rectangle into its material once, on the first tick. A rectangle at (64, 32)
 * of size 16 by 16 becomes (64, 32, 16, 16). A sprite that is exchanged later does not update the
 * parameter.
 */
#include "world/effects/SpriteCenterShaderInformation.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(SpriteCenterShaderInformation, Component, spriteRenderer)

void SpriteCenterShaderInformation::OnFirstTick() {
    if (!spriteRenderer || !spriteRenderer->sprite || !spriteRenderer->material) return;
    const Rect& place = spriteRenderer->sprite->rect;
    spriteRenderer->material->parameters.Set(engine::ParameterId("_SpriteInfo"), Vec4(place.Min(), place.Size()));
}

} // namespace Vask
