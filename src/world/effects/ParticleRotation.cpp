/*
 * Looks up the particle system on its own object in the first tick, then copies the object's z
 * angle into the system's start rotation in each tick.
 */
#include "world/effects/ParticleRotation.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/particles/ParticleSystem.h"

namespace Vask {

FIELDS(ParticleRotation, Component)

void ParticleRotation::OnFirstTick() { affectedParticleSystem = object->Get<engine::ParticleSystem>(); }

void ParticleRotation::Tick() {
    if (affectedParticleSystem) affectedParticleSystem->startRotation = object->Angles().z;
}

} // namespace Vask
