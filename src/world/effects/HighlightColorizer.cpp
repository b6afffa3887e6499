/*
 * Writes one colour into each sprite renderer of the list, at creation if `recolorizeAtStart` is
 * set, or whenever Colorize is called. Null entries are skipped.
 */
#include "world/effects/HighlightColorizer.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(HighlightColorizer, Component, mySpriteRenderers, newColor, recolorizeAtStart, usesSaturationShader)

void HighlightColorizer::OnCreate() {
    if (recolorizeAtStart) Colorize();
}

void HighlightColorizer::Colorize() const {
    for (const auto& renderer : mySpriteRenderers) {
        if (!renderer) continue;
        // With the saturation shader, a `newColor` whose alpha is 0.3 gives an opaque colour and
        // an "_AlphaFactor" of 0.3.
        renderer->color = usesSaturationShader ? newColor.WithAlpha(1) : newColor;
        if (usesSaturationShader) renderer->parameters.Set(engine::ParameterId("_AlphaFactor"), newColor.a);
    }
}

} // namespace Vask
