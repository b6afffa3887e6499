#pragma once

#include "engine/base/Gradient.h"
#include "engine/object/Enum.h"
#include "engine/ui/GraphicEffects.h"

namespace Vask {

ENUM(GradientMeshType, Horizontal, Vertical)

ENUM(GradientMeshBlend, Override, Multiply)

/// Colours a text or picture with a gradient, from left to right or from the bottom to the top.
class GradientMesh : public engine::GraphicEffect {
public:
    GradientMeshType gradientType = GradientMeshType::Horizontal;
    GradientMeshBlend blendMode = GradientMeshBlend::Override;
    float offset = 0;                   // moves all colours to the right or up, by this fraction of the gradient's length
    engine::Gradient effectGradient{{0, 0, 0, 1}, {1, 1, 1, 1}};

    void Change(engine::GraphicMesh& mesh) override;
};

} // namespace Vask
