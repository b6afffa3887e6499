#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

/// Shows the particles of its object among the widgets, in canvas units. They move with the object, and have no trails,
/// stretching or colours by speed.
class ParticleImage final : public Graphic {
protected:
    void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const override;
    float Margin() const override;
};

} // namespace engine
