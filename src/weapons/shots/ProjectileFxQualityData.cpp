/*
 * Lists the component's three effect lists and two child lists for FIELDS.
 */
#include "weapons/shots/ProjectileFxQualityData.h"

#include "engine/particles/ParticleSystem.h"

namespace Vask {

FIELDS(ProjectileFxQualityData, Component, trailFx, flyingFx, impactFx, childImpactProjectile, childExplosionProjectile)

} // namespace Vask
