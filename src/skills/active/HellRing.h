#pragma once

#include "skills/tools/CarriedObject.h"

namespace Vask {

/// A ring around its spawner that burns what it touches. It keeps its size for about two seconds. From then on, it swells and
/// shrinks back for about a second, and pauses for as long. It is invisible: the skill adds the flames.
///
///     ring->Setup({.spawner = carrier, .altitude = altitude, .faction = faction, .collisionDamage = 120, .colliderRadius = 1.5f});
///     ring->colliderHandler->SetElementalType(DebuffEffectType::FIRE, 10, 0.5f, 3);
///     ring->Spawn(altitude, this);
class HellRing final : public CarriedObject {
public:
    /// `collisionDamage` is the damage per second. While the ring pauses, it still burns, and reaches 1.3 times as far as
    /// `colliderRadius`.
    void Setup(const SimpleObjectSetup& setup) override;
    void Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) override;
    void Movement() override;

private:
    void Swell();
    void SetSwelling(float extraScale);

    float dps = 0;
    Ref<IHaveRenderer> relative;
    bool burstOutActive = false;            // whether it swells; otherwise it pauses
    float burstOutTimer = 0;                // seconds since the swelling or the pause began
    float burstOutDuration = 0.8f;
    float burstOutFinalScaleFactor = 0;     // added to the scale of 1 at the peak of the swelling
};

} // namespace Vask
