#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine { class SpriteRenderer; }

namespace Vask {

/// Gives some sprites one colour.
class HighlightColorizer : public Component {
public:
    std::vector<Ref<engine::SpriteRenderer>> mySpriteRenderers;
    Color newColor;
    bool recolorizeAtStart = true;
    bool usesSaturationShader = true;       // the saturation shader reads the alpha from a parameter, not from the colour

    void Colorize() const;
    void OnCreate() override;
};

} // namespace Vask
