#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

/// Draws the particles of the object's ParticleSystem on a canvas. Their sizes and positions are in canvas units. The system's
/// `space` must be LOCAL, so they move with the object. This image's `material` counts, not the system's. The system's settings
/// `additive`, `facesMotion`, `stretch`, `trails` and `colorBySpeed` have no effect.
class ParticleImage final : public Graphic {
protected:
    void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const override;
    float Margin() const override;
};

} // namespace engine
