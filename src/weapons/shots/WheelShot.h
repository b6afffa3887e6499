#pragma once

#include "weapons/shots/Projectile.h"

namespace Vask {

/// A shot that unfolds into a wheel when its time to live is over. The shots in impactSpawn are the spokes. The wheel turns, may
/// pulsate, and flies on slowly until the last spoke is gone. Spokes are children of `wheelCentre`, without a speed of their own.
class WheelShot : public Projectile {
public:
    enum class WheelState : std::uint8_t { INACTIVE, SPAWNING, PULSATING, SIMPLE_ROTATION };
    static constexpr float MIN_WHEELRADIUS = 0.01f;

    // Radii, and the speeds at which they change, are those at the highest altitude. They are smaller at lower ones.
    float wheelFlyingSpeedFactor = 0.25f;
    float expansionSpeed = 2;
    float expansionRadiusMin = 2;
    float expansionRadiusMax = 2;
    float pulsatingSpeed = -1;              // 0 or below: the wheel does not pulsate
    float pulsatingRadiusMin = 2;
    float pulsatingRadiusMax = 2;
    bool startPulsatingInwards = false;
    bool spawnWhileRotating = false;
    Ref<SceneObject> wheelCentre;
    float wheelRotationSpeed = 45;          // degrees a second

    WheelState wheelState = WheelState::INACTIVE;

    using Projectile::Initialize;
    void Initialize(const ProjectileLaunch& launch) override;
    void ActivateSpawns(const Spawns& spawnedProjectiles) override;
    void CleanUp() override;
    void PoolingSetup(float hitPoints, bool isFlyingLow) override;

private:
    void AimAtRadius(float radius);
    /// Changes the radius towards the target radius. Returns true once the wheel has reached it.
    bool ChangeWheelRadius(float maxRate);

    float wheelFlyingSpeed = 0;
    bool pulsatingInwards = false;
    float wheelRadiusCurrent = 0;
    float wheelRadiusTarget = 0;
    float wheelSpeedCurrent = 0;
};

} // namespace Vask
