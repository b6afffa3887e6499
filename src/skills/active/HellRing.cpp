/*
 * Runs a damaging ring whose size pulses at random. Spawn resets the pulse, and Movement then
 * updates altitude, size and damage. Swell chooses the phase, and SetSwelling applies the size to
 * both the object and its collider.
 */
#include "skills/active/HellRing.h"

#include "core/time/VaskTime.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(HellRing, CarriedObject)

void HellRing::Setup(const SimpleObjectSetup& setup) {
    SimpleObjectSetup ring = setup;
    ring.colliderType = ColliderType::PROJECTILE;
    CarriedObject::Setup(ring);
    // The rate moves to dps, and Movement turns it into a share for each frame: 120 a second gives
    // 2.4 in a frame of 0.02 seconds.
    dps = std::exchange(collisionDamage, 0);
}

void HellRing::Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
    CarriedObject::Spawn(newAltitude, relativeTo);
    relative = const_cast<IHaveRenderer*>(relativeTo);
    burstOutActive = true;
    // With a peak of 0, the first swelling is invisible.
    burstOutTimer = burstOutFinalScaleFactor = 0;
    SetSwelling(0);
}

void HellRing::Movement() {
    CarriedObject::Movement();
    // The altitude comes before Swell, because the collider's radius depends on its scale factor.
    if (ALTITUDE* seen = CameraSystem::Instance()->currentAltitude; seen != altitude) SetNewAltitude(seen, relative.Get());
    Swell();
    collisionDamage = dps * timeRef->deltaTime;
}

void HellRing::Swell() {
    burstOutTimer += timeRef->deltaTime;
    // The last frame can overshoot the duration, where the sine is negative; max keeps the ring
    // from shrinking below its normal size.
    SetSwelling(burstOutActive ? burstOutFinalScaleFactor * std::max(0.0f, std::sin(engine::Pi * burstOutTimer / burstOutDuration)) : 0);
    if (burstOutTimer < burstOutDuration) return;
    burstOutTimer = 0;
    burstOutDuration = engine::Random::Play().Float(0.8f, 1.2f);
    burstOutActive = !burstOutActive;
    if (burstOutActive) burstOutFinalScaleFactor = engine::Random::Play().Float(0.1f, 0.4f);
}

void HellRing::SetSwelling(float extraScale) {
    constexpr float COLLIDER_TO_FX_FACTOR = 1.3f;
    object->SetLocalScale(Vec3(1 + extraScale));
    SetRadius(COLLIDER_TO_FX_FACTOR * (defaultColliderRadius * altitude->scaleFactor + extraScale));
}

} // namespace Vask
