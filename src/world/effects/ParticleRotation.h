#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class ParticleSystem; }

namespace Vask {

/// Gives new particles the angle that their object has.
class ParticleRotation : public Component {
public:
    void OnFirstTick() override;
    void Tick() override;

private:
    Ref<engine::ParticleSystem> affectedParticleSystem;
};

} // namespace Vask
