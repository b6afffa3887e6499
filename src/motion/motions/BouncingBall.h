#pragma once

#include "units/VaskModularUnit.h"
#include "world/layers/IHaveRenderer.h"

namespace Vask {

/// A ball that kills whatever it touches. It bounces off its victims and off the edges of the battle area, except for the lower
/// edge, where it leaves. With every bounce it gets faster.
class BouncingBall : public VaskModularUnit, public IHasColliderHandler, public IHaveRenderer {
public:
    using VaskModularUnit::Initialize;
    void Initialize(Vec2 movementVector, float startSpeed, float speedUp, ALTITUDE* startAltitude, VaskTimeInformation* clock);

    ALTITUDE* Altitude() const override { return altitude; }
    void SetAltitude(ALTITUDE* newAltitude) override { altitude = newAltitude; }

    void Tick() override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;

private:
    bool BattleAreaBouncingCheck();
    void Bounce(Vec2 normal);

    Vec2 movementDirection{0};
    float speed = 0;                    // units a second
    float speedUpFactor = 1;
    bool isBouncing = false;            // it bounced off an edge in the last frame
};

} // namespace Vask
