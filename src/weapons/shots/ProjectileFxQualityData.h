#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class ParticleSystem;
}

namespace Vask {

/// Cheaper effects for a projectile. They are in a separate template, with the name of the projectile's template and "_Fx_Lq".
/// If the projectile has `useQualitySettings` set, they replace its own effects, whatever quality the player has chosen.
class ProjectileFxQualityData : public Component {
public:
    using Effects = std::vector<Ref<engine::ParticleSystem>>;
    using Children = std::vector<Ref<ProjectileFxQualityData>>;

    Effects trailFx;
    Effects flyingFx;
    Effects impactFx;
    Children childImpactProjectile;         // one for each of the projectile's impactSpawn
    Children childExplosionProjectile;      // one for each of the projectile's explosions
};

} // namespace Vask
