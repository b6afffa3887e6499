/*
 * Drives a shot from its launch to its return to the pool. Initialize resets what the last flight
 * left behind, takes side, altitude and damage from the launch, and starts in EMISSION. From then
 * on Tick first works out the frame's time, distance and starting position, which the later steps
 * share, and then runs the step for the current state. A hit, the end of the lifetime or the edge
 * of the playfield moves the state on, and CleanUp holds the projectile back until effectsTimer
 * has run out and the projectiles it released are done. Those are launched through the same
 * Initialize, with values handed down from their parent.
 */
#include "weapons/shots/Projectile.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "engine/base/Hash.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Explosion.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

#include <cmath>

namespace Vask {

FIELDS(Projectile, VaskModularUnit, movementStyle, movementStyleAmplitude, movementStyleSpeed, movementStyleMirror,
       scaleUpDuringEmission, adjustedScaleUpDurationFactor, flyingSpeedModifier, keepFlying, timeToLiveMinMax, alwaysStayActive,
       keepActive, graphicalRepresentation, ignoreLayerManager, trailFx, flyingFx, impactFx, impactSpawn,
       impactSpawnEmissionAngle, explosions, allowSpawnWhenCollided, allowSpawnWhenShot, spawnDamageModifier, healthControl,
       overwriteHp, useQualitySettings)

// ---- launch

void Projectile::Initialize(const ProjectileLaunch& launch) {
    state = ProjectileState::EMISSION;
    // Has to come first: it sets the altitude, faction and weapon data that the sorting, the
    // scales, EquipForFlight and JoinFight read further down.
    JoinSide(launch);
    baseDamage = launch.baseDamage;
    critChance = launch.criticalChance;
    critMulti = launch.critMod;
    playSounds = launch.playSound;
    spawnInfoSet = launch.spawnInfo;
    // A copy, so PlaceAtWeapon can still use it after the launch data is gone.
    if (spawnInfoSet) spawnInfo = *launch.spawnInfo;

    flyingSpeed = flyingSpeedModifier * launch.speed;
    movementDirection = object->Up();
    // Both limits must be above 0. Otherwise the time is -1, which UpdateLifetime takes as "for
    // ever".
    timeToLive = timeToLiveMinMax.x > 0 && timeToLiveMinMax.y > 0
                     ? engine::Random::Play().Float(timeToLiveMinMax.x, timeToLiveMinMax.y)
                     : -1;
    stateTimer = ttlTimer = effectsTimer = deltaTime = deltaDistance = crossedEmissionDistance = 0;
    enteredBattleArea = collidedWithProjectile = spawnsActivated = false;

    SortByAltitude();
    colliderHandler->ResizeAllColliders(AltitudeScale(), false);
    colliderHandler->EnableAllColliders(false);

    // The spawn's adjustedScale cancels the scale of its parent. With an altitude scale of 0.5,
    // ActivateSpawns passes 2, and a spawn at the same altitude gets the local scale baseScale *
    // 0.5 * 2, its plain base size.
    finalEmissionScale = baseScale * AltitudeScale() * launch.adjustedScale;
    // Growth is measured in distance, not time. With both factors at 1, a shot with a speed of 12
    // is full-grown after 1.2 units, or 0.1 seconds.
    adjustedFinalEmissionDistance = AltitudeScale() * 1.2f * adjustedScaleUpDurationFactor;
    if (scaleUpDuringEmission) object->SetLocalScale(0);

    EffectsActivate(trailFx, false);
    EffectsActivate(flyingFx, false);
    EffectsDeactivate(impactFx, false);
    ShowRenderers(true);
    EquipForFlight();
    JoinFight();
    // Spawns must not touch anybody before their release. This comes after EquipForFlight, so that
    // it also covers a blast that CarryExplosion has just added.
    for (const Spawns* spawns : {&impactSpawn, &explosions})
        for (const Ref<Projectile>& spawn : *spawns)
            if (spawn) spawn->DisableColliders();

    msTimer = 0;
    msAmplitude = movementStyleAmplitude * AltitudeScale();
    msMirrorFactor = movementStyleMirror ? -1 : 1;
    msDeviationPrevious = Vec3(0);

    PostInitialization();
    // Until this is set, Tick returns at once, so no step runs on a half-prepared flight.
    hasBeenInitialized = true;
}

void Projectile::JoinSide(const ProjectileLaunch& launch) {
    shooter = launch.shooter;
    weapon = launch.weapon;
    weaponData = launch.weaponData;
    if (weapon) weaponHashID = weapon->hashID();

    // The lower accuracy of weapon and shooter counts: 0.8 for the weapon and 0.6 for the shooter
    // give 0.6. Without either the shot is fully accurate.
    shootingAccuracy = weaponData && weaponData->projectileWeaponData ? weaponData->projectileWeaponData->shootingAccuracy : 1;
    ALTITUDE* shootersAltitude = nullptr;
    if (shooter) {
        timeRef = shooter->timeRef;
        faction = shooter->faction;
        shootersAltitude = shooter->altitude;
        if (shooter->shootingHandler) shootingAccuracy = std::min(shootingAccuracy, shooter->shootingHandler->shootingAccuracy);
    }
    // A shot without a shooter, or whose shooter has no altitude, flies at that of the wingmen's
    // leader. If there is none either, the projectile keeps the altitude it had.
    if (!shootersAltitude) {
        Ref wingmen = WingmanManager::Instance();
        if (wingmen && wingmen->leader) shootersAltitude = wingmen->leader->altitude;
    }
    if (shootersAltitude) altitude = shootersAltitude;
}

float Projectile::AltitudeScale() const { return altitude ? float(altitude->scaleFactor) : 1; }

void Projectile::SortByAltitude() {
    if (ignoreLayerManager) return;
    LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(altitude), false);
    if (isFlyingLow) LayerManager::Move(this, RelativeSorting::BOTTOM, true);
    // The squad's own shots need no other order. The beams, clouds and blasts of its enemies, which keep their colliders after a
    // hit, stay below the squad, otherwise they would hide it.
    if (faction == FACTION::PLAYER || !disableCollidersOnCollision) return;
    // All other shots of enemies are drawn above the squad and its beams, otherwise players would not see what comes towards them
    // along a beam. The topmost beam, the fourth player's, has the sorting order 684. The smoke of these shots stays below the
    // squad, because it is not among projectileRenderers.
    constexpr int aboveTheSquad = 760;
    // Each renderer is raised by the same amount, so their order among themselves stays. Even one
    // with the order 0 ends up at 760, which is 76 above the topmost beam.
    for (const Ref<engine::Renderer>& renderer : projectileRenderers)
        if (renderer) renderer->sortingOrder += aboveTheSquad;
}

void Projectile::EquipForFlight() {
    soundEffect = nullptr;
    if (!weaponData) return;
    if (weapon && playSounds && !weaponData->singleWeaponSound && weapon->UsesSound())
        soundEffect = Sounds::PlayWeapon(weaponData->soundEffect, {.source = object, .alwaysHearable = weaponData->alwaysHearable});
    if (weaponData->explosionRadius > 0) CarryExplosion();
}

void Projectile::CarryExplosion() {
    // The hash is worked out once, at the first call, and then kept for all projectiles.
    static const int explosionHash = engine::Hash(ProjectilePool::explosionPrefabName);
    auto* explosion = projectilePool ? dynamic_cast<Explosion*>(projectilePool->Get(explosionHash)) : nullptr;
    if (!explosion) return;
    explosion->PreInitialize(*this, weaponData->explosionRadius, weaponData->minExplosionDamage);
    // The blast rests until LaunchSpawn switches its object on again.
    explosion->object->SetActive(false);
    explosions.push_back(explosion);
}

void Projectile::JoinFight() {
    // The flag keeps one projectile from being counted twice.
    if (faction != FACTION::PLAYER && !isCountedAsEnemy && projectilePool) {
        isCountedAsEnemy = true;
        ++projectilePool->ActiveEnemyBullets;
    }
    if (isDamagable() && gameController && gameController->activeBattleParticipants) {
        isRegisteredAsSpawn = true;
        gameController->activeBattleParticipants->RegisterAsSpawn(this, true);
    }
}

void Projectile::PlaceAtWeapon() {
    if (!weapon) return;
    const Vec3 offset = spawnInfoSet ? weapon->CalculateOffset(spawnInfo, false) : weapon->CalculateDefaultOffset(0);
    // The depth of weapon and offset is dropped; the shot is put at z = 0.
    object->SetPosition(Vec3(Vec2(weapon->object->Position() + offset), 0));
}

// ---- every frame

void Projectile::Tick() {
    if (VaskTime::isPaused || !hasBeenInitialized) return;
    // Runs on gameplay time, while the flight below follows the time scale of the shooter.
    UpdateStartProtection();
    deltaTime = timeRef->deltaTime;
    deltaDistance = deltaTime * flyingSpeed;
    // Flying moves on from this position, and the check at the edge of the playfield uses it too.
    // A shot that crosses the edge in this frame is therefore noticed in the next one.
    transformPosition = object->Position();
    if (!enteredBattleArea) enteredBattleArea = battleArea && battleArea->IsInsideBattleArea(transformPosition);
    // Comes before the switch, so that a shot whose time is up strikes in this same frame.
    UpdateLifetime();
    // Counted down before the steps, so a wait that Impact sets now loses nothing until the next
    // frame.
    effectsTimer = std::max(0.0f, effectsTimer - deltaTime);

    switch (state) {
        case ProjectileState::EMISSION:
            Emission();
            Flying();
            break;
        case ProjectileState::FLYING: Flying(); break;
        case ProjectileState::IMPACT: Impact(); break;
        case ProjectileState::CLEANUP:
            if (keepFlying) Flying();
            CleanUp();
            PostUpdate();
            return;
    }
    // Impact has already set CLEANUP, so a shot that strikes at the edge skips this check, and
    // Leave does not stop its impact effects.
    if (state != ProjectileState::CLEANUP && NoLongerVisibleCheck()) Leave();
    PostUpdate();
}

void Projectile::UpdateStartProtection() {
    if (damagableAtStart || state != ProjectileState::FLYING) return;
    damagableTimer += VaskTime::gameplayAndFX.deltaTime;
    // With frames of 0.1 seconds the timer reaches 0.1, 0.2 and 0.3, so the protection ends in the
    // third frame of flight. Time spent in EMISSION does not count.
    if (damagableTimer <= INVINCIBLE_TIME_AT_START) return;
    damagableAtStart = true;
    damagableTimer = 0;
    healthHandler->SetImmortal(false);
}

void Projectile::UpdateLifetime() {
    if (timeToLive < 0 || alwaysStayActive) return;
    if (ttlTimer < timeToLive) ttlTimer += deltaTime;
    // In CLEANUP the shot has already struck or left, and running out of time must not start a
    // second impact.
    if (ttlTimer < timeToLive || state == ProjectileState::CLEANUP) return;
    DisableColliders();
    state = ProjectileState::IMPACT;
    // Without an effect the projectile is gone in the next frame, and its sound would be no more than a click.
    if (weaponData && weaponData->extraImpactSound && !impactFx.empty()) PlayImpactSound(weaponData->impactEffect, object);
}

void Projectile::Emission() {
    // With a distance of 1.2 and 0.5 units a frame, the scale goes to 0.42, 0.83 and 1, and the
    // fourth frame switches to FLYING. The clamp stops the overshoot, so the shot has its exact
    // full size before it leaves this state.
    if (!scaleUpDuringEmission || crossedEmissionDistance > adjustedFinalEmissionDistance) {
        state = ProjectileState::FLYING;
        return;
    }
    crossedEmissionDistance += deltaDistance;
    object->SetLocalScale(finalEmissionScale * engine::Clamp01(crossedEmissionDistance / adjustedFinalEmissionDistance));
}

void Projectile::Flying() {
    Vec3 position = transformPosition + movementDirection * deltaDistance;
    if (movementStyle == FlightStyle::SINUSOIDAL) position += Swing();
    object->SetPosition(position);
}

// Returns how far the sinusoidal flight moves the projectile to the side in this frame.
Vec3 Projectile::Swing() {
    msTimer += deltaTime;
    // The flight direction turned by 90 degrees to the left: (0, 1) becomes (-1, 0).
    const Vec3 sideways(-movementDirection.y, movementDirection.x, 0);
    const Vec3 deviation = sideways * (msMirrorFactor * msAmplitude * std::sin(movementStyleSpeed * msTimer));
    // Flying adds this to a position that already contains the last deviation, so just the
    // difference is returned. If the deviation grows from 0.5 to 0.8, the shot moves 0.3 sideways.
    // Returning all of it would pile up from frame to frame.
    return deviation - std::exchange(msDeviationPrevious, deviation);
}

void Projectile::Impact() {
    state = ProjectileState::CLEANUP;
    ShowRenderers(false);
    EffectsDeactivate(trailFx, true);
    EffectsDeactivate(flyingFx, false);
    EffectsActivate(impactFx, true);
    // Does not call HeldSound::End, because that would also empty `soundEffect`. The shot still needs it to stop the rest of the
    // sound when it returns to the pool.
    if (soundEffect) soundEffect->EndSound(object, false, false);

    // A shot that reaches the end of its time releases its spawns whatever the two flags say. They
    // decide for hits and for being shot down.
    const bool livedOut = timeToLive > 0 && ttlTimer >= timeToLive;
    const bool mayRelease = livedOut || (collidedWithProjectile ? allowSpawnWhenShot : allowSpawnWhenCollided);
    if (!mayRelease || spawnsActivated) return;
    ActivateSpawns(impactSpawn);
    ActivateSpawns(explosions);
    // Keeps a shot that strikes several times in one flight from launching the same spawns again.
    // CleanUp and the next launch clear it.
    spawnsActivated = true;
}

void Projectile::ActivateSpawns(const Spawns& spawnedProjectiles) {
    const std::size_t count = spawnedProjectiles.size();
    for (std::size_t i = 0; i < count; ++i) {
        Projectile* spawn = spawnedProjectiles[i].Get();
        if (!spawn) continue;
        float direction = -90;      // degrees from the parent's "up" to the spawn's; -90, to the side, is for a single spawn
        Vec3 place(0);
        if (count > 1) {
            // Spreads the spawns evenly around the parent's "up": three of them over 60 degrees
            // get -30, 0 and 30. A null entry leaves its gap in the fan. The check for more than
            // one also prevents a division by 0.
            direction = engine::Lerp(-0.5f, 0.5f, float(i) / float(count - 1)) * impactSpawnEmissionAngle;
            // Angle 0 means "up" here, but the cosine and sine start at the x axis, hence the 90
            // degrees. Each spawn starts one local unit from the parent's centre, in the direction
            // it faces.
            const float radians = (direction + 90) * engine::RadiansPerDegree;
            place = Vec3(std::cos(radians), std::sin(radians), 0);
        }
        spawn->object->SetLocalAngles(Vec3(0, 0, direction));
        spawn->object->SetLocalPosition(place);
        LaunchSpawn(*spawn, 1 / AltitudeScale());
    }
}

void Projectile::LaunchSpawn(Projectile& spawn, float adjustedScale) {
    spawn.object->SetActive(true);
    // flyingSpeed already contains this projectile's own modifier, and the spawn applies its own
    // on top: a launch at 10 with modifiers of 1.5 and 0.5 gives the spawn 7.5.
    spawn.Initialize({.baseDamage = baseDamage * spawnDamageModifier,
                      .speed = flyingSpeed,
                      .shooter = shooter,
                      .weaponData = weaponData,
                      .weapon = weapon,
                      .criticalChance = critChance,
                      .critMod = critMulti,
                      .adjustedScale = adjustedScale,
                      .playSound = false});
}

void Projectile::CleanUp() {
    // Asked again in each frame of CLEANUP. The released projectiles are part of this one, so it
    // must not go back to the pool while they are still at work.
    if (CleanUpDelayed() || effectsTimer > 0 || SpawnsAreStillActive(impactSpawn) || SpawnsAreStillActive(explosions)) return;
    spawnsActivated = false;
    ReturnToPool();
}

bool Projectile::SpawnsAreStillActive(const Spawns& spawnedProjectiles) {
    return std::ranges::any_of(spawnedProjectiles, [](const Ref<Projectile>& spawn) {
        // A spawn is done when its object is off, or when it is in CLEANUP itself and its effects
        // have run out.
        return spawn && spawn->object->IsActive() && (spawn->state != ProjectileState::CLEANUP || spawn->effectsTimer > 0);
    });
}

// ---- the edge of the playfield

bool Projectile::NoLongerVisibleCheck() {
    if (alwaysStayActive) return false;
    bool hasLeft;
    // Once inside, a shot has left when it is outside both the camera and the extended battle
    // area. Before that the wider limits below apply, so that shots launched from outside have
    // time to come in.
    if (enteredBattleArea) {
        hasLeft = !(cameraSystem && cameraSystem->IsInsideGameCamera(transformPosition)) &&
                  !(battleArea && battleArea->IsInsideBattleAreaExtended(transformPosition));
    } else {
        const bool startsInView = shooter && shooter->shootingHandler && shooter->shootingHandler->allowShootingInCamera;
        hasLeft = startsInView ? TooFarAwayFromGameCamera() : TooFarAwayFromBattleArea();
    }
    if (hasLeft && soundEffect) {
        constexpr float fade = 0.2f;
        soundEffect->FadeToVolume(0, fade);
        // CleanUp waits for this timer, so the sound can fade out before the projectile returns to
        // the pool.
        effectsTimer = std::max(effectsTimer, fade);
    }
    return hasLeft;
}

// Whether a position is further from the centre than 1.4 diagonals of the area.
static bool IsFarFrom(Vec3 position, Vec3 centre, Vec3 size) {
    // Compares squares, which saves the root. An area of 30 by 40 has a squared diagonal of 2500,
    // so the limit is 5000, or about 70.7 units.
    return VaskMath::SqrDistanceTo2D(position, centre) > 2 * VaskMath::SqrMagnitudeNoZ(size);
}

bool Projectile::TooFarAwayFromGameCamera() const {
    return cameraSystem && IsFarFrom(transformPosition, cameraSystem->currentCameraPosition, cameraSystem->gameCameraBounds.Size());
}

bool Projectile::TooFarAwayFromBattleArea() const {
    return battleArea && IsFarFrom(transformPosition, battleArea->object->Position(), battleArea->battleAreaBounds.Size());
}

void Projectile::Leave() {
    // Skips IMPACT, so a shot that leaves the playfield releases no spawns and plays no impact
    // effects.
    state = ProjectileState::CLEANUP;
    EffectsDeactivate(trailFx, true);
    EffectsDeactivate(impactFx, true);
    EffectsDeactivate(flyingFx, false);
    ShowRenderers(false);
}

// ---- direction and size

void Projectile::RotateProjectile(float deltaEulerDegrees) {
    SetDirection(object->LocalAngles() + Vec3(0, 0, deltaEulerDegrees));
}

void Projectile::SetDirection(Vec3 localAngles) {
    object->SetLocalAngles(localAngles);
    // Flying follows movementDirection and not the object's rotation, so both have to change
    // together.
    movementDirection = object->Up();
}

void Projectile::SetBaseScale(float scale) {
    baseScale = Vec3(scale);
    object->SetLocalScale(scale);
}

// ---- effects

void Projectile::EffectsActivate(const Effects& effects, bool updateEffectsTime) {
    for (const Ref<engine::ParticleSystem>& effect : effects) {
        if (!effect) continue;
        effect->Play();
        if (updateEffectsTime) WaitFor(*effect);
    }
}

void Projectile::EffectsDeactivate(const Effects& effects, bool updateEffectsTime) {
    for (const Ref<engine::ParticleSystem>& effect : effects) {
        if (!effect) continue;
        // Has to be asked before Stop, which ends the playing.
        if (updateEffectsTime && effect->IsPlaying()) WaitFor(*effect);        // an effect that never began needs no waiting
        effect->Stop();
    }
}

void Projectile::WaitFor(const engine::ParticleSystem& effect) {
    // The longest effect decides, they do not add up: waits of 0.5 and 0.8 seconds give 0.8.
    effectsTimer = std::max(effectsTimer, effect.startLifetime.Evaluate(0, 1) + effect.startDelay.Evaluate(0, 1));
}

void Projectile::ShowRenderers(bool visible) {
    for (const Ref<engine::Renderer>& renderer : projectileRenderers)
        if (renderer) renderer->SetEnabled(visible);
}

} // namespace Vask
