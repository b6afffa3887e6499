#pragma once

#include "core/types/EngineTypes.h"

#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

/// A lamp on the map.
struct LightObject {
    Vec3 lightPosition;
    Color lightColor;
    Vec3 lightSize{1};
};

/// The lamps that one particle system shows, a particle each.
struct NightLightFxSystem {
    Ref<engine::ParticleSystem> fxSystem;
    std::vector<LightObject> lightObjects;
    std::vector<Color> lightColors;         // instead of the lamps' own, when there are any
};

} // namespace Vask
