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
    using Flashes = std::deque<Ref<DamageShield>>;          // that take turns

    static Flashes Make(const char* path, int count, SceneObject* parent);
    /// None for a continuous shot, and where one is to be seen already.
    static DamageShield* NextFor(Flashes& flashes, const Projectile& shot);

    Ref<engine::ParticleSystem> shieldEffect;

    void Initialize();
    /// It is seen over the shot, and heard.
    void ShieldAgainst(const IHaveRenderer& attack);

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    ALTITUDE* altitude = nullptr;
};

} // namespace Vask
