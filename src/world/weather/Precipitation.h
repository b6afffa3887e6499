#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/MinMax.h"

#include <vector>

namespace engine { class ParticleSystem; }

namespace Vask {

/// Rain or snow: all particle systems of an object and its children, changed together. Factors multiply the template's
/// values. Without an object it does nothing.
class Precipitation {
public:
    Precipitation() = default;
    /// The colours are multiplied by `tint`, and thinned for several players by `alphaMod`.
    Precipitation(SceneObject& effect, Color tint, float alphaMod);

    explicit operator bool() const { return bool(object); }

    /// Starts the rain or snow as if it had been falling for a while.
    void Begin() const;
    void SetStrength(float factor) const;
    void SetStorm(float factor) const;
    /// A template without wind gets some, so that a storm can rise.
    void MakeWindy();
    /// Fades to another colour as `progress` goes from 0 to 1. The opacity stays.
    void Recolor(Color newColor, float progress);
    /// `opacity` is 0..1. Drops that are already falling fade too; in slow motion they would outlast the weather otherwise.
    void SetOpacity(float opacity) const;
    void SetActive(bool active) const;
    void SetFrozen(bool frozen) const;

private:
    struct Layer {
        Ref<engine::ParticleSystem> system;
        engine::MinMaxCurve rate, forceX, forceY;
        engine::MinMaxGradient colors;                      // before a fade to another colour
        engine::Gradient colorOverLife;
        float simulationSpeed = 1;
    };

    Ref<SceneObject> object;
    std::vector<Layer> layers;
};

/// Returns the range with both ends multiplied.
inline engine::MinMaxCurve Scaled(engine::MinMaxCurve range, float factor) {
    range.min *= factor;
    range.max *= factor;
    return range;
}

/// Returns the range with both ends on their way to `newColor`. Each end keeps its opacity.
inline engine::MinMaxGradient Recolored(engine::MinMaxGradient range, Color newColor, float progress) {
    for (Color* end : {&range.min, &range.max}) *end = engine::Lerp(*end, newColor.WithAlpha(end->a), progress);
    return range;
}

} // namespace Vask
