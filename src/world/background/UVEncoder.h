#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Material;
class SpriteRenderer;
}

namespace Vask {

/// Tells the shader where in their texture the sprites below this object lie, by way of the sprites' colours.
class UVEncoder : public Component {
public:
    Ref<engine::Material> uvMaterial;       // for all these sprites
    bool hasBeenInitialized = false;

    /// Sets the sprites' colours. The first call, or one with `reInitialize`, also looks for the sprites and sets their material.
    void InitializeUV(bool reInitialize);
    void InitializeMaterialProperties();
    static void SerPerRendererData(engine::SpriteRenderer& uvItem);

    void OnCreate() override { InitializeUV(!hasBeenInitialized); }

private:
    std::vector<Ref<engine::SpriteRenderer>> uvEncodedItems;
};

} // namespace Vask
