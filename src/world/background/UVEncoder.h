#pragma once

#include "core/types/ComponentTypes.h"

namespace engine {
class Material;
}

namespace Vask {

/// Tells the shader of all sprites below it where in their texture they lie: it reads that from their colours.
class UVEncoder : public Component {
public:
    Ref<engine::Material> uvMaterial;       // for them all

    void OnCreate() override;
};

} // namespace Vask
