#pragma once

#include "units/aircraft/Aircraft.h"

namespace engine {
class Animator;
}

namespace Vask {

/// Never fires. When it dies its first weapon leaves a cloud of poison.
class PoisonMine : public Aircraft {
public:
    void OnAircraftInitialized() override;
    void OnDeath(int forcedDeathType) override;
};

/// Glows faster when a player comes near, and goes off a moment later with all its weapons. Its second collider is what
/// senses players.
class CrowMine : public Aircraft {
public:
    float maxLifeTime = 2;                  // seconds until it goes off
    Ref<engine::Animator> crowMineAnimator;

    void OnAircraftInitialized() override;
    void OnDeath(int forcedDeathType) override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void UpdateMe() override;

private:
    bool willExplodeSoon = false;
    float explosionTimer = 0;
};

} // namespace Vask
