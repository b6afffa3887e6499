#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class SpriteRenderer; }

namespace Vask {

/// Tells a sprite's shader where the sprite lies in its atlas, in pixels. The shader's parameter is called "_SpriteInfo".
class SpriteCenterShaderInformation : public Component {
public:
    Ref<engine::SpriteRenderer> spriteRenderer;

    void OnFirstTick() override;
};

} // namespace Vask
