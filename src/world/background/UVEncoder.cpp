/*
 * Collects the active sprite renderers below the object, then writes each sprite's texture
 * rectangle into its renderer's colour. The colour therefore can't tint these sprites.
 */
#include "world/background/UVEncoder.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(UVEncoder, Component, uvMaterial)

void UVEncoder::InitializeUV(bool reInitialize) {
    if (reInitialize || uvEncodedItems.empty()) {
        uvEncodedItems.clear();
        for (engine::SpriteRenderer* renderer : object->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly)) {
            uvEncodedItems.push_back(renderer);
            if (renderer->sprite && uvMaterial) renderer->material = uvMaterial;
        }
    }
    // Runs in every call, so the colours also follow sprites that were swapped since the search.
    InitializeMaterialProperties();
    hasBeenInitialized = true;
}

void UVEncoder::InitializeMaterialProperties() {
    for (const Ref<engine::SpriteRenderer>& renderer : uvEncodedItems)
        if (renderer && renderer->sprite && renderer->sprite->texture) SerPerRendererData(*renderer);
}

void UVEncoder::SerPerRendererData(engine::SpriteRenderer& uvItem) {
    const Rect place = uvItem.sprite->TextureRect();
    // The margin grows with the coordinate: a low edge of 0 stays at 0, and a high edge of 1
    // becomes 1 + 1/510.
    const Vec2 low = place.Min(), high = place.Max();
    // The shader gets a rectangle that is a little larger than the sprite's own.
    uvItem.color = {low.x - low.x / 255, low.y - low.y / 255, high.x + high.x / 510, high.y + high.y / 510};
}

} // namespace Vask
