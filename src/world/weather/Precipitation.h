#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/MinMax.h"

#include <vector>

namespace engine { class ParticleSystem; }

namespace Vask {

/// Rain or snow: all particle systems on an object and below it, changed as one. Factors are on what the template has.
/// Without an object it does nothing.
class Precipitation {
public:
    Precipitation() = default;
    /// The colours are multiplied by `tint`, and thinned for several players by `alphaMod`.
    Precipitation(SceneObject& effect, Color tint, float alphaMod);

    explicit operator bool() const { return bool(object); }

    /// As if it had been falling for a while.
    void Begin() const;
    void SetStrength(float factor) const;
    void SetStorm(float factor) const;
    /// A template without wind gets some, so that a storm can rise.
    void MakeWindy();
    /// On the way to another colour; at 1 that is the one it has. Opacities stay.
    void Recolor(Color newColor, float progress);
    /// 0..1. Also of what is falling: in slow motion it would still be there when the weather is switched off.
    void SetOpacity(float opacity) const;
    void SetActive(bool active) const;
    void SetFrozen(bool frozen) const;

private:
    struct Layer {
        Ref<engine::ParticleSystem> system;
        engine::MinMaxCurve rate, forceX, forceY;
        engine::MinMaxGradient colors;                      // before a change
        engine::Gradient colorOverLife;
        float simulationSpeed = 1;
    };

    Ref<SceneObject> object;
    std::vector<Layer> layers;
};

/// Both ends of a range of constants.
inline engine::MinMaxCurve Scaled(engine::MinMaxCurve range, float factor) {
    range.min *= factor;
    range.max *= factor;
    return range;
}

/// Both ends of a range of colours on their way to another one, each with its own opacity.
inline engine::MinMaxGradient Recolored(engine::MinMaxGradient range, Color newColor, float progress) {
    for (Color* end : {&range.min, &range.max}) *end = engine::Lerp(*end, newColor.WithAlpha(end->a), progress);
    return range;
}

} // namespace Vask
