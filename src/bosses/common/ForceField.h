#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Curve.h"

namespace Vask {

/// Pushes the players away from its object or pulls them towards it, by adding to their steering. Computer pilots feel nothing.
class ForceField : public Component {
public:
    enum class Force : std::uint8_t { DEACTIVATED, PUSHING, PULLING };

    engine::Curve forceCurve = engine::Curve::Linear();     // how the force builds up: its strength over time, both from 0 to 1

    /// Sets the full force, and switches the field off. A force of 1 is a stick pushed all the way.
    void Initialize(float newMaxForce);
    /// Switches the field on. If it is on already, its force does not build up from 0 again.
    void ActivateForceField(Force newForce, float secondsTillMaxStrength);
    void DeactivateForceField();
    void SetMaxForce(float newMaxForce) { maxForce = newMaxForce; }
    bool IsActive() const { return force != Force::DEACTIVATED; }

    void Tick() override;

private:
    Force force = Force::DEACTIVATED;
    float maxForce = 0;
    float durationTillMaxStrength = 0;
    float timer = 0;                                        // seconds since it was switched on
};

} // namespace Vask
