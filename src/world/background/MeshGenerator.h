#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// Fills an outline with water, for the mesh renderer on the same object. The texture is scaled so that the water shows no
/// seam where the map repeats.
class MeshGenerator : public Component {
public:
    std::vector<Vec2> outline;          // corners, which InitializeMesh rounds to multiples of 2 units
    float scale = 4;                    // units per repeat of the texture, if the mesh renderer has no material
    float backgroundScale = 8;          // repeats of the texture over the water's height, if it has a material

    void InitializeMesh();
};

} // namespace Vask
