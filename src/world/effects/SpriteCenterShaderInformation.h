#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class SpriteRenderer; }

namespace Vask {

/// Tells a sprite's material where the sprite lies in its atlas: "_SpriteInfo", in pixels.
class SpriteCenterShaderInformation : public Component {
public:
    Ref<engine::SpriteRenderer> spriteRenderer;

    void OnFirstTick() override;
};

} // namespace Vask
