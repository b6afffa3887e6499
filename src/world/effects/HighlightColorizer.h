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
    bool usesSaturationShader = true;       // this shader gets the alpha as a parameter

    void Colorize() const;
    void OnCreate() override;
};

} // namespace Vask
