#pragma once

#include "units/VaskModularUnit.h"
#include "world/IHaveRenderer.h"

namespace Vask {

/// Destroys what it touches, and leaps back from that as from three edges of the battle area; at the lower one it leaves.
class BouncingBall : public VaskModularUnit, public IHasColliderHandler, public IHaveRenderer {
public:
    using VaskModularUnit::Initialize;
    /// It gets faster by the factor each time.
    void Initialize(Vec2 movementVector, float startSpeed, float speedUp, ALTITUDE* ballAltitude, VaskTimeInformation* clock);

    void Tick() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

private:
    bool BattleAreaBouncingCheck();
    void Bounce(Vec2 normal);

    Vec2 movementDirection{0};
    float speed = 0;
    float speedUpFactor = 1;
    bool isBouncing = false;            // it did in the last frame
};

} // namespace Vask
