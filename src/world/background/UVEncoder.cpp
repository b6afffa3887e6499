#include "world/background/UVEncoder.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(UVEncoder, Component, uvMaterial)

void UVEncoder::OnCreate() {
    for (engine::SpriteRenderer* renderer : object->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly)) {
        if (!renderer->sprite || !renderer->sprite->texture) continue;
        if (uvMaterial) renderer->material = uvMaterial;
        const Rect place = renderer->sprite->TextureRect();
        const Vec2 low = place.Min(), high = place.Max();
        // A little wider, because colours are not exact.
        renderer->color = {low.x - low.x / 255, low.y - low.y / 255, high.x + high.x / 510, high.y + high.y / 510};
    }
}

} // namespace Vask
