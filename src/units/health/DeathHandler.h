#pragma once

#include "audio/HeldSound.h"
#include "core/types/FXPoolDict.h"
#include "core/update/UpdateBase.h"
#include "units/health/DamageInfo.h"

#include <vector>

namespace Vask {

class Aircraft;
class EffectPoolItem;
class IHasHealthHandler;
class SubFormation;

/// Selects the sounds and the explosion of a death.
ENUM(AircraftType,
     LIGHT_PROPELLER, LIGHT_JET, HEAVY_PROPELLER, HEAVY_JET, BOMBER, GHOST, SHEPHERD, CROWMINE, CROW_JUMPER)

/// Plays the death of an aircraft. It explodes at once, which may hurt aircraft of other sides, or goes down circling, falling or
/// spinning, with smoke and small explosions, and explodes at the end without hurting anybody. The last explosion drifts with the
/// map. Then the aircraft returns to the pool.
class DeathHandler : public UpdateBaseMono {
public:
    // ---- set by the template
    // Blast radius of an aircraft that explodes at once, in units at the highest altitude; less at lower ones. If it is 0 or
    // below, nobody is hurt.
    float damageRadius = -1;
    float damageAtBorderInPercent = 0.1f;   // damage at the blast's edge, as a part (0 to 1) of the aircraft's collision damage
    AircraftType aircraftType = AircraftType::LIGHT_PROPELLER;
    AircraftType finalExplosionType = AircraftType::LIGHT_PROPELLER;
    float simpleExplosion = 1;              // weights: how often each of these four ways to die is chosen
    float circling = 0;
    float fallDown = 0;
    float rotating = 0;
    float timeForCrashDownMin = 1;          // seconds from the deadly hit to the final explosion
    float timeForCrashDownMax = 2;
    float initialExplosionsTime = 0.2f;     // seconds in which the first small explosions come
    int initialExplosionsMin = 1;           // number of these explosions: random, at least the minimum and below the maximum
    int initialExplosionsMax = 2;
    int crashdownExplosionsMin = 1;         // number of small explosions in the rest of the crash
    int crashdownExplosionsMax = 3;
    float tiltFactor = 1;
    float finalCrashingSpeed = 3;           // units a second on top of the aircraft's own speed
    float accelarationFactor = 2;
    float turningSpeed = 666;               // degrees a second
    float slowDownFactor = 1;
    float finalRotationSpeed = 666;         // degrees a second
    float rotationAccelerationFactor = 1;
    float crashDownDurationfactor = 0.5f;   // factor for the time of the crash if the aircraft spins
    float finalScaleMin = 0.2f;
    float finalScaleMax = 0.4f;
    std::vector<Ref<SceneObject>> toDisableOnDeath;
    float durationTillMaxFinalDrift = 1;    // seconds

    bool BlockSortingLayerChange = false;

    /// Chooses how the aircraft dies. Called only once, when the aircraft is made: it is used again after each death, and always
    /// dies in the same way.
    virtual void PoolingSetup(Aircraft* aircraft);
    /// Starts the death. `maximumTilt` is how far the aircraft may tilt now, in degrees. `forcedDeathType` is 0 for
    /// the usual death, or DamageInfo::ExplodeAtOnce to leave out the crash.
    virtual void DealDeath(Aircraft* aircraft, float maximumTilt, int forcedDeathType);
    void ForceToSimpleExplosion() { deathType = DeathType::EXPLOSION; }
    /// Ends a death that still goes on, and returns the aircraft to the pool.
    void EndNow();

    /// Returns these effects to the pool at the end of the death, with the effects of the death itself.
    void MarkEffectsToBeRemoved(const std::vector<Ref<EffectPoolItem>>& effectList);

    void LateUpdateMe() override;

protected:
    enum class CrashState : std::uint8_t { INACTIVE, CRASH_DOWN, EXPLOSION };

    void PrepareEffects();
    void Crash();
    void Explode();
    void DieNow();
    void DealDamageOnDeath(const std::vector<Ref<IHasHealthHandler>>& potentialTargets);
    void GoDown(float deltaTime);
    void SpawnDueExplosions();
    void FinalDrift(float deltaTime);
    void HideWhenDue();
    void HideAircraft();
    virtual void CleanUp();
    virtual FXPoolDict ExplosionKind() const;       // the kind of the final explosion
    virtual void PlayExplosionSound();

    Ref<EffectPoolItem> Take(FXPoolDict kind);
    void StopEmissionInAllEffects();
    static void ActivateEffect(EffectPoolItem& effect, SceneObject* anchor, Vec2 position);

    CrashState state = CrashState::INACTIVE;
    DeathType deathType = DeathType::EXPLOSION;
    Ref<Aircraft> aircraft;
    Ref<SubFormation> formerSubformation;
    DamageInfo dmgInfo;                     // for units that the blast hurts
    float adjustedDamageRadius = 0;

    float timer = 0;
    float crashDownDuration = 0;
    float explosionDuration = 0;
    float maxTilt = 0;
    float previousTilting = 0;
    float initialSpeed = 0;
    float motionSpeed = 0;
    float turn = 1;                         // 1 to turn counter-clockwise, -1 clockwise
    float startScale = 1;
    float finalScale = 1;
    Vec3 formerRotation;
    Vec3 fixTransformUp;
    Vec3 motionVector;                      // velocity of aircraft and explosion after the crash
    float parallaxModifier = 0;
    bool aircraftIsVisible = true;
    int fadeOutID = -1;

    int initialExplosionsCount = 0;
    int crashdownExplosionsCount = 0;
    std::vector<float> explosionTimes;      // seconds at which small explosions are still to come
    std::vector<Vec2> freeEffectAnchors;    // where small explosions may still appear
    std::vector<Ref<EffectPoolItem>> smallExplosions;
    std::vector<Ref<EffectPoolItem>> smokeTrails;
    std::vector<Ref<EffectPoolItem>> usedEffects;
    Ref<EffectPoolItem> finalExplosion;
    HeldSound soundEffect;
};

} // namespace Vask
