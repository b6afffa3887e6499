/*
 * Flies like an ordinary shot until its time to live is over, then opens into a ring of spokes
 * that grows, turns and may pulsate. Initialize picks the radius to grow to, ActivateSpawns places
 * the spokes and starts the wheel, and CleanUp then moves it on in each call. wheelState decides
 * which movements run, and it changes when ChangeWheelRadius reports that the target radius is
 * reached.
 */
#include "weapons/shots/WheelShot.h"

#include "engine/base/Random.h"

namespace Vask {

FIELDS(WheelShot, Projectile, wheelFlyingSpeedFactor, expansionSpeed, expansionRadiusMin, expansionRadiusMax, pulsatingSpeed,
       pulsatingRadiusMin, pulsatingRadiusMax, startPulsatingInwards, spawnWhileRotating, wheelCentre, wheelRotationSpeed)

void WheelShot::PoolingSetup(float hitPoints, bool flyingLow) {
    Projectile::PoolingSetup(hitPoints, flyingLow);
    continousShot = true;
    for (const Ref<Projectile>& spoke : impactSpawn)
        if (spoke) spoke->continousShot = true;
}

void WheelShot::Initialize(const ProjectileLaunch& launch) {
    Projectile::Initialize(launch);
    wheelState = WheelState::INACTIVE;
    wheelSpeedCurrent = wheelRadiusCurrent = 0;
    AimAtRadius(engine::Random::Play().Float(expansionRadiusMin, expansionRadiusMax));
    pulsatingInwards = startPulsatingInwards;
    // Replaces flyingSpeed once the wheel opens: with the factor 0.25, a shot of speed 8 slows
    // down to 2.
    wheelFlyingSpeed = flyingSpeed * wheelFlyingSpeedFactor;
}

void WheelShot::AimAtRadius(float radius) { wheelRadiusTarget = std::max(radius * AltitudeScale(), MIN_WHEELRADIUS); }

void WheelShot::ActivateSpawns(const Spawns& spawnedProjectiles) {
    // A request to drop the spokes is ignored until the time to live is over. The check compares
    // addresses, not contents.
    if (&spawnedProjectiles == &impactSpawn && ttlTimer < timeToLive) return;
    Projectile::ActivateSpawns(spawnedProjectiles);
    // The spokes start at a distance from the middle. Otherwise an aircraft there would be hit by all of them at once, and lose a
    // whole life.
    wheelRadiusCurrent = AltitudeScale();
    for (const Ref<Projectile>& spoke : impactSpawn)
        if (spoke) spoke->object->SetLocalPosition(spoke->object->Up() * wheelRadiusCurrent);
    wheelState = WheelState::SPAWNING;
    flyingSpeed = wheelFlyingSpeed;
}

void WheelShot::CleanUp() {
    // Read before the state changes below: without spawnWhileRotating, the wheel first turns in
    // the call after the one that ends its growth.
    const bool turns = wheelState != WheelState::INACTIVE && (wheelState != WheelState::SPAWNING || spawnWhileRotating);
    if (wheelState == WheelState::SPAWNING) {
        if (ChangeWheelRadius(expansionSpeed * AltitudeScale()))
            wheelState = pulsatingSpeed > 0 ? WheelState::PULSATING : WheelState::SIMPLE_ROTATION;
    } else if (wheelState == WheelState::PULSATING && ChangeWheelRadius(pulsatingSpeed * AltitudeScale())) {
        // On entering PULSATING, the target is still the radius of the growth, so the first bound
        // is chosen almost at once. After that the two bounds alternate.
        AimAtRadius(pulsatingInwards ? pulsatingRadiusMax : pulsatingRadiusMin);
        pulsatingInwards = !pulsatingInwards;
    }
    if (turns && wheelCentre) wheelCentre->SetLocalAngles(wheelCentre->LocalAngles() + Vec3(0, 0, wheelRotationSpeed * deltaTime));
    Projectile::Flying();
    Projectile::CleanUp();
}

bool WheelShot::ChangeWheelRadius(float maxRate) {
    // A wheel without spokes counts as having arrived, so that its state can still move on.
    if (impactSpawn.empty()) return true;
    if (deltaTime <= 0) return false;
    constexpr float smoothTime = 0.01f;
    // The smoothing time is so short that maxRate sets the pace: from radius 1 to 2 at 2 units a
    // second takes about half a second.
    const float radius = engine::SmoothDamp(wheelRadiusCurrent, wheelRadiusTarget, wheelSpeedCurrent, smoothTime, maxRate, deltaTime);
    for (const Ref<Projectile>& spoke : impactSpawn)
        if (spoke) spoke->object->SetLocalPosition(spoke->object->Up() * radius);
    wheelRadiusCurrent = radius;
    // Does not ask whether the radius has stopped changing, because in slow motion it hardly changes from frame to frame even
    // before it has reached its target.
    return engine::Approximately(radius, wheelRadiusTarget);
}

} // namespace Vask
