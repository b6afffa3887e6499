#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// Fills an outline with water, for the mesh renderer on the same object. Whole repeats of the texture fit its height, so
/// that a map of water has no seam.
class MeshGenerator : public Component {
public:
    std::vector<Vec2> outline;          // snapped to a grid of 2 units
    float scale = 4;                    // units for a repeat of the texture, before it is made to fit
    float backgroundScale = 8;          // repeats over the water's height

    void InitializeMesh();
};

} // namespace Vask
