#pragma once

#include "core/types/ComponentTypes.h"

namespace engine { class ParticleSystem; }

namespace Vask {

/// The particles of its object begin turned as the object is.
class ParticleRotation : public Component {
public:
    void OnFirstTick() override;
    void Tick() override;

private:
    Ref<engine::ParticleSystem> affectedParticleSystem;
};

} // namespace Vask
