#pragma once

#include "units/aircraft/Aircraft.h"

namespace engine {
class Animator;
}

namespace Vask {

/// A mine that never fires. When it dies, its first weapon leaves a cloud of poison.
class PoisonMine : public Aircraft {
public:
    void OnAircraftInitialized() override;
    void OnDeath(int forcedDeathType) override;
};

/// A mine that glows faster when a player comes near, and goes off a moment later with all its weapons. Its second collider
/// senses players.
class CrowMine : public Aircraft {
public:
    float maxLifeTime = 2;                  // seconds from sensing a player to the explosion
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
