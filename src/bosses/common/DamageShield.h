#pragma once

#include "core/types/ComponentTypes.h"
#include "world/layers/IHaveRenderer.h"

#include <deque>

namespace engine {
class ParticleSystem;
}

namespace Vask {

class Projectile;

/// The flash where a shot glances off a shield.
class DamageShield : public Component, public IHaveRenderer {
public:
    using Flashes = std::deque<Ref<DamageShield>>;          // a pool of flashes, used in turn

    static Flashes Make(const char* path, int count, SceneObject* parent);
    /// Returns the flash for this shot. Returns null for a beam, a flame and other shots that last, and for a shot that hits
    /// where another flash is still playing.
    static DamageShield* NextFor(Flashes& flashes, const Projectile& shot);

    Ref<engine::ParticleSystem> shieldEffect;

    void Initialize();
    /// Plays the flash over the shot, with its sound.
    void ShieldAgainst(const IHaveRenderer& attack);

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    ALTITUDE* altitude = nullptr;
};

} // namespace Vask
