/*
 * Runs the death of an aircraft as a small state machine: INACTIVE, then CRASH_DOWN or directly
 * EXPLOSION, then INACTIVE again. PoolingSetup rolls the kind of death and its length in advance.
 * DealDeath takes the aircraft out of its formation, stores its scale, rotation and speed, fetches
 * the effects, and enters Crash or Explode. From then on LateUpdateMe moves everything by one
 * timer, which starts again at 0 when a crash turns into the explosion. CleanUp undoes the changes
 * and gives the effects and the aircraft back, so it has to be the last step.
 */
#include "units/health/DeathHandler.h"

#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Renderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"
#include "world/layers/ShaderManager.h"

#include <optional>

namespace Vask {

FIELDS(DeathHandler, UpdateBaseMono, damageRadius, damageAtBorderInPercent, aircraftType, finalExplosionType, simpleExplosion,
       circling, fallDown, rotating, timeForCrashDownMin, timeForCrashDownMax, initialExplosionsTime, initialExplosionsMin,
       initialExplosionsMax, crashdownExplosionsMin, crashdownExplosionsMax, tiltFactor, finalCrashingSpeed, accelarationFactor,
       turningSpeed, slowDownFactor, finalRotationSpeed, rotationAccelerationFactor, crashDownDurationfactor, finalScaleMin,
       finalScaleMax, toDisableOnDeath, durationTillMaxFinalDrift)

namespace {

// Types without a crash sound give nullopt. Crash then starts no sound, and DieNow plays the
// explosion sound instead if the camera sees the aircraft.
std::optional<SoundFxLabel> CrashSound(AircraftType type) {
    switch (type) {
        case AircraftType::LIGHT_PROPELLER: return SoundFxLabel::AircraftCrashLightProp;
        case AircraftType::LIGHT_JET: return SoundFxLabel::AircraftCrashLightJet;
        case AircraftType::HEAVY_PROPELLER: return SoundFxLabel::AircraftCrashHeavyProp;
        case AircraftType::HEAVY_JET: return SoundFxLabel::AircraftCrashHeavyJet;
        case AircraftType::BOMBER: return SoundFxLabel::AircraftCrashBomber;
        default: return std::nullopt;
    }
}

SoundFxLabel ExplosionSound(AircraftType type) {
    switch (type) {
        case AircraftType::CROW_JUMPER: return SoundFxLabel::Crow_Explosion_Jumper;
        case AircraftType::CROWMINE: return SoundFxLabel::CrowMineExplosion;
        case AircraftType::SHEPHERD: return SoundFxLabel::Crow_Explosion_Shepherd;
        default: return SoundFxLabel::AircraftAirExplosion;
    }
}

Ref<SoundInstance> Play(SoundFxLabel label, SceneObject* source) {
    return Sounds::Play(label, {.source = source});
}

} // namespace

// ---- set-up

void DeathHandler::PoolingSetup(Aircraft*) {
    engine::Random& random = engine::Random::Play();
    const float untilCircling = simpleExplosion + circling, untilFalling = untilCircling + fallDown;
    // The four weights lie end to end on one line, and the roll picks a point on it. With weights
    // 1, 2, 1 and 0 the limits are 1, 3 and 4: a roll of 2.5 lies between 1 and 3 and gives
    // CIRCLING. A roll that no later test claims stays EXPLOSION.
    const float roll = random.Float(0, untilFalling + rotating);
    deathType = DeathType::EXPLOSION;
    if (circling > 0 && simpleExplosion < roll && roll <= untilCircling) deathType = DeathType::CIRCLING;
    if (fallDown > 0 && untilCircling < roll && roll <= untilFalling) deathType = DeathType::FALL_DOWN;
    if (rotating > 0 && roll > untilFalling) deathType = DeathType::ROTATING;

    crashDownDuration = random.Float(timeForCrashDownMin, timeForCrashDownMax);
    if (deathType == DeathType::ROTATING) crashDownDuration *= crashDownDurationfactor;
    const bool crashes = deathType != DeathType::EXPLOSION;
    // An aircraft that explodes at once has no small explosions, so both counts are 0 and
    // PrepareEffects takes no smoke trails or small explosions from the pool for it.
    initialExplosionsCount = crashes ? random.Int(initialExplosionsMin, initialExplosionsMax) : 0;
    crashdownExplosionsCount = crashes ? random.Int(crashdownExplosionsMin, crashdownExplosionsMax) : 0;
    turn = random.Value() >= 0.5f ? -1 : 1;
    // Registers without starting the updates; DealDeath starts them when there is a death to play.
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::LATE, UpdateCategory::LateDeathHandler, false);
}

void DeathHandler::MarkEffectsToBeRemoved(const std::vector<Ref<EffectPoolItem>>& effectList) {
    // May run before DealDeath: the health handler hands its smoke and fire over before it reports
    // the death. So DealDeath must not clear this list; CleanUp empties it.
    usedEffects.insert(usedEffects.end(), effectList.begin(), effectList.end());
}

// ---- start of the death

void DeathHandler::DealDeath(Aircraft* dying, float maximumTilt, int forcedDeathType) {
    aircraft = dying;
    SceneObject& body = *dying->object;
    // Remembered before the aircraft loses its parent below, because CleanUp puts it back under
    // this formation.
    formerSubformation = dying->subFormation;
    UpdateManager::StartUpdatingWhenAvailable(updateListNode);

    // Read before the motion handler is told to stand still. GoDown starts from this speed, and a
    // negative one counts as 0.
    initialSpeed = std::max(0.0f, dying->motionHandler->GetSpeed());
    dying->shootingHandler->alwaysAllowShooting = false;
    dying->shootingHandler->ToggleShooting(false, true);
    dying->shootingHandler->SetEnabled(false);
    dying->motionHandler->StandStill(true);
    // Without a parent the aircraft no longer follows the formation, and GoDown can move it
    // freely. Its place in the world stays the same.
    body.SetParent(nullptr, engine::KeepWorld);

    timer = motionSpeed = 0;
    motionVector = Vec3(0);
    aircraftIsVisible = true;
    formerRotation = body.Angles();
    previousTilting = formerRotation.x;
    // Kept because FALL_DOWN tilts the aircraft, which turns its own up vector. The fall must go
    // on in the direction of flight at the moment of death.
    fixTransformUp = body.Up();
    // GoDown tilts towards the negative of this value: a maximumTilt of 40 becomes 25, and the
    // aircraft ends at -25 degrees.
    maxTilt = VaskMath::Clamp(maximumTilt, -25.0f, 25.0f);
    // Read after the parent is gone, so it is the scale without a parent. CleanUp relies on this.
    // One axis stands for all three.
    startScale = body.LocalScale().x;
    finalScale = engine::Random::Play().Float(finalScaleMin, finalScaleMax);
    Ref game = GameController::Instance();
    parallaxModifier = game && game->currentLevelData
                           ? game->currentLevelData->GetParallaxModifier(ALTITUDE::GetEnumFromAltitude(dying->altitude)) : 1;
    explosionDuration = finalExplosionType == AircraftType::BOMBER ? 4.3f : 3.3f;
    adjustedDamageRadius = damageRadius * (dying->altitude ? float(dying->altitude->scaleFactor) : 1);
    // Has to come before Explode and Crash, which use the final explosion and the explosion counts
    // prepared here.
    PrepareEffects();
    if (!BlockSortingLayerChange) LayerManager::Move(dying, RelativeSorting::BOTTOM, true);
    for (const auto& part : toDisableOnDeath)
        if (part) part->SetActive(false);

    if (deathType == DeathType::EXPLOSION || forcedDeathType == DamageInfo::ExplodeAtOnce) Explode();
    else Crash();
    // Makes the first step in the same frame instead of waiting for the next update.
    LateUpdateMe();
}

Ref<EffectPoolItem> DeathHandler::Take(FXPoolDict kind) {
    Ref effects = EffectsPool::Instance();
    if (!effects) return nullptr;
    Ref<EffectPoolItem> item = effects->Get(kind, aircraft.Get(), RelativeHeight::OVER, object, false, RelativeHeight::SAME);
    // Effects are fetched at the start of the death but stay hidden until their moment comes. The
    // result may be null, so users of it have to test for that.
    if (item) item->effectObject->SetActive(false);
    return item;
}

void DeathHandler::PrepareEffects() {
    // Kept out of usedEffects until CleanUp. Otherwise StopEmissionInAllEffects, which
    // LateUpdateMe calls right after DieNow, would stop the explosion that has just begun.
    finalExplosion = Take(ExplosionKind());
    freeEffectAnchors.clear();
    for (const FXOffsetData& spot : aircraft->debuffHandler->m_DebuffOffsetArray) freeEffectAnchors.push_back(spot.offset);
    const FXPoolDict trail = aircraft->healthHandler->healthStateOnlySmoke ? FXPoolDict::AircraftDamageSmokeTrail
                                                                           : FXPoolDict::AircraftDamageFireTrail;
    smokeTrails.clear();
    smallExplosions.clear();
    // One smoke trail and one small explosion for each planned moment: counts of 1 and 2 give
    // three pairs. Pairs that are not shown, for example because the aircraft was forced to
    // explode at once, still go back to the pool with usedEffects.
    for (int i = 0; i < initialExplosionsCount + crashdownExplosionsCount; ++i) {
        smokeTrails.push_back(Take(trail));
        smallExplosions.push_back(Take(FXPoolDict::AircraftExplosionBasicSmall));
    }
    // SpawnDueExplosions removes entries from its own two lists as it shows them, so usedEffects
    // needs its own references to stop and return them later.
    MarkEffectsToBeRemoved(smokeTrails);
    MarkEffectsToBeRemoved(smallExplosions);
}

void DeathHandler::Crash() {
    state = CrashState::CRASH_DOWN;
    engine::Random& random = engine::Random::Play();
    explosionTimes.clear();
    // With an initial time of 0.2 and a crash of 1.5 seconds, the first group falls between 0 and
    // 0.2, the second between 0.2 and 1.5. The times are not sorted, and SpawnDueExplosions does
    // not need them to be.
    for (int i = 0; i < initialExplosionsCount; ++i) explosionTimes.push_back(random.Float(0, initialExplosionsTime));
    for (int i = 0; i < crashdownExplosionsCount; ++i) explosionTimes.push_back(random.Float(initialExplosionsTime, crashDownDuration));
    // Takes a priority one above the highest in use. The id is kept so that CleanUp can remove the
    // action before the aircraft is used again.
    if (ShaderManager* shader = aircraft->shaderManager.Get())
        fadeOutID = shader->AddColorAction(shader->GetCurrentlyHeighestPriority() + 1, crashDownDuration + initialExplosionsTime, true, 1,
                                           0, true, false, {Color{1, 1, 1, 0.85f}});
    if (const auto label = CrashSound(aircraftType)) soundEffect = Play(*label, aircraft->object);
    if (!soundEffect.IsPlaying()) soundEffect.StopNow();        // otherwise DieNow would play the end of a sound that never began
}

void DeathHandler::Explode() {
    // Set before DieNow, which plays an explosion sound itself if the state is CRASH_DOWN. Here
    // the sound is played separately, so it would be heard twice.
    state = CrashState::EXPLOSION;
    StopEmissionInAllEffects();
    Ref game = GameController::Instance();
    if (adjustedDamageRadius > 0 && game && game->activeBattleParticipants) {
        // The explosion is as large as the blast. DieNow multiplies this scale by the aircraft's
        // shrinkage, which is 1 here because no crash came before.
        if (finalExplosion) finalExplosion->effectObject->SetLocalScale(adjustedDamageRadius);
        DealDamageOnDeath(game->activeBattleParticipants->GetEnemiesForFactionOnAltitude(aircraft->faction, aircraft->altitude, true));
    }
    aircraft->motionHandler->StandStill(false);
    PlayExplosionSound();
    DieNow();
}

// Hurts those targets that are aircraft and that the blast reaches. Near ones lose more health than distant ones.
void DeathHandler::DealDamageOnDeath(const std::vector<Ref<IHasHealthHandler>>& potentialTargets) {
    const float full = aircraft->collisionDamage, atBorder = full * damageAtBorderInPercent;
    for (const auto& unit : potentialTargets) {
        const auto target = unit.As<Aircraft>();
        if (!target || target == aircraft) continue;
        // The target's own radius counts too, so a blast that touches its edge is enough.
        const float reach = adjustedDamageRadius + target->radius();
        const float distance = VaskMath::DistanceTo2D(target->object->Position(), object->Position());
        if (distance > reach) continue;
        // Falls evenly from full damage at the centre to atBorder at the edge. With a collision
        // damage of 100, a border part of 0.1, a reach of 5 and a distance of 2, it is 10 + 90 * 3
        // / 5 = 64.
        const float damage = atBorder + (full - atBorder) * (reach - distance) / reach;
        dmgInfo.SetInfo(aircraft.Get(), target->rootUnit.Get(), "", false);
        // Set anew for each target, because DealDamage overwrites it with the rounded points after
        // that target's resistances.
        dmgInfo.m_Damage = damage;
        target->healthHandler->DealDamage(damage, &dmgInfo, false);
    }
}

void DeathHandler::DieNow() {
    Ref camera = CameraSystem::Instance();
    const bool isSeen = camera && camera->IsInsideGameCamera(aircraft->object->Position());
    // Ends the crash sound if one is still held. After Explode the state is EXPLOSION, so the
    // other branch stays silent.
    if (soundEffect) soundEffect->EndSound(object, true, false);
    else if (state == CrashState::CRASH_DOWN && isSeen) PlayExplosionSound();       // the crash sound never began, or is over
    soundEffect = nullptr;
    if (!finalExplosion) return;
    // For a start scale of 1 and an aircraft shrunk to 0.25, the factor below is 4. This needs the
    // shrunken scale, so it must happen before CleanUp restores it.
    SceneObject& explosion = *finalExplosion->effectObject;
    // The explosion fits the aircraft's full size, although the aircraft has shrunk on its way down.
    explosion.SetLocalScale(explosion.LocalScale() * (startScale / aircraft->object->LocalScale().x));
    Ref battleArea = BattleArea::Instance();
    // Leaves the aircraft, so that hiding, rescaling or pooling the aircraft does not affect the
    // explosion.
    explosion.SetParent(battleArea ? battleArea->object : nullptr, engine::KeepWorld);
    explosion.SetPosition(aircraft->object->Position());
    explosion.SetActive(true);
    if (!finalExplosion->effectParticleSystems.empty()) finalExplosion->effectParticleSystems.front()->Play();
}

// ---- effects

FXPoolDict DeathHandler::ExplosionKind() const {
    // Depends on finalExplosionType, whereas the sounds depend on aircraftType, so a template can
    // combine them freely.
    switch (finalExplosionType) {
        case AircraftType::BOMBER: return FXPoolDict::Explosion_Bomber;
        case AircraftType::GHOST: return FXPoolDict::GhostExplosion;
        case AircraftType::SHEPHERD: return FXPoolDict::ShepherdExplosion;
        case AircraftType::CROWMINE: return FXPoolDict::CrowMineExplosion;
        default: return FXPoolDict::AircraftExplosionBasicBig;
    }
}

// Plays the sound at the aircraft's position, not on the aircraft, which may return to the pool before the sound is over.
void DeathHandler::PlayExplosionSound() { Sounds::PlayAt(ExplosionSound(aircraftType), aircraft->object->Position()); }

void DeathHandler::ActivateEffect(EffectPoolItem& effect, SceneObject* anchor, Vec2 position) {
    effect.effectObject->SetParent(anchor, engine::KeepLocal);
    // The spots come from the debuff handler's offsets and are relative to its anchor, so the
    // effect must be under that anchor before it gets its local position.
    effect.effectObject->SetLocalPosition(Vec3(position, 0.05f));
    effect.effectObject->SetActive(true);
    if (!effect.effectParticleSystems.empty()) effect.effectParticleSystems.front()->Play();
}

void DeathHandler::StopEmissionInAllEffects() {
    // Covers the health handler's smoke and fire as well as the trails and small explosions. The
    // effects remain out of the pool until CleanUp.
    for (const auto& effect : usedEffects)
        if (effect)
            for (const auto& system : effect->effectParticleSystems)
                if (system) system->Stop(false);
}

void DeathHandler::SpawnDueExplosions() {
    SceneObject* anchor = aircraft->debuffHandler->m_DebuffOffsetAnchor.Get();
    // Returning true removes a time from the list, so each moment is handled once, even if several
    // fall due in the same frame.
    std::erase_if(explosionTimes, [&](float time) {
        if (time > timer) return false;
        // With two spots and three planned explosions, the third moment passes without an effect.
        if (freeEffectAnchors.empty()) return true;
        const auto spot = freeEffectAnchors.begin() + engine::Random::Looks().Int(0, int(freeEffectAnchors.size()));
        for (auto* effects : {&smallExplosions, &smokeTrails}) {
            if (effects->empty()) continue;
            if (effects->back()) ActivateEffect(*effects->back(), anchor, *spot);
            effects->pop_back();
        }
        // Must come after the loop, which still reads the position through this iterator. The
        // smoke trail and the explosion share the spot, and no later pair can use it.
        freeEffectAnchors.erase(spot);
        return true;
    });
}

// ---- every frame

void DeathHandler::LateUpdateMe() {
    // Ignores updates that arrive after CleanUp, when the aircraft may already be back in the
    // pool.
    if (state == CrashState::INACTIVE || !aircraft) return;
    const float deltaTime = aircraft->timeRef->deltaTime;
    if (state == CrashState::CRASH_DOWN) {
        if (timer < crashDownDuration) return GoDown(deltaTime);
        // Must run while the state is still CRASH_DOWN, since DieNow uses it to decide about the
        // explosion sound.
        DieNow();
        state = CrashState::EXPLOSION;
        timer = 0;
        // The wreck keeps its last direction and speed for FinalDrift. A spinning aircraft never
        // sets motionSpeed, so its vector is 0 and it just drifts with the map.
        motionVector = (deathType == DeathType::FALL_DOWN ? fixTransformUp : aircraft->object->Up()) * motionSpeed;
        motionVector.z = 0;
        StopEmissionInAllEffects();
        return;
    }
    if (timer >= explosionDuration) return CleanUp();
    timer += deltaTime;
    FinalDrift(deltaTime);
    HideWhenDue();
}

void DeathHandler::GoDown(float deltaTime) {
    timer += deltaTime;
    SpawnDueExplosions();
    SceneObject& body = *aircraft->object;
    const float progress = crashDownDuration > 0 ? timer / crashDownDuration : 1;
    // Shrinks evenly: with a start scale of 1 and a final scale of 0.3, it is 0.65 halfway down.
    body.SetLocalScale(startScale * engine::Lerp(1, finalScale, progress));
    Vec3 way = body.Up();
    switch (deathType) {
        case DeathType::CIRCLING:
            // The turn itself speeds up from 0: with a turningSpeed of 666 it is 333 degrees a
            // second halfway. The up vector is read again after the turn, so the path bends into a
            // curve.
            formerRotation.z += engine::Lerp(0, turningSpeed, progress) * deltaTime * turn;
            body.SetAngles(formerRotation);
            motionSpeed = engine::Lerp(initialSpeed, initialSpeed + std::abs(finalCrashingSpeed), progress);
            way = body.Up() * motionSpeed;
            break;
        case DeathType::FALL_DOWN:
            // The factor shortens the acceleration: with 2, the full extra speed is reached
            // halfway through the crash. The sign of finalCrashingSpeed does not matter.
            motionSpeed = engine::Lerp(initialSpeed, initialSpeed + std::abs(finalCrashingSpeed), progress * accelarationFactor);
            way = fixTransformUp * motionSpeed;
            // Only the tilt changes; the other two angles stay as they were at the moment of
            // death.
            body.SetAngles({engine::LerpAngle(previousTilting, -maxTilt, progress * tiltFactor), formerRotation.y, formerRotation.z});
            break;
        default:
            // A spinning aircraft loses its speed instead of gaining any, and moves along an up
            // vector that turns with it.
            way *= engine::Lerp(initialSpeed, 0, progress * slowDownFactor);
            formerRotation.z += engine::Lerp(0, finalRotationSpeed, progress * rotationAccelerationFactor) * deltaTime * turn;
            body.SetAngles(formerRotation);
            break;
    }
    body.SetPosition(body.Position() + way * deltaTime);
}

// Moves the aircraft and its explosion. At first they go on in the direction of the crash, but soon they drift with the map.
void DeathHandler::FinalDrift(float deltaTime) {
    Ref camera = CameraSystem::Instance();
    // The crash motion fades with the square, the map's motion grows linearly. Halfway, drift is
    // 0.5: a quarter of the crash velocity is left, and half of the scroll speed is added.
    const float drift = durationTillMaxFinalDrift > 0 ? std::min(1.0f, timer / durationTillMaxFinalDrift) : 1;
    Vec3 step = motionVector * ((1 - drift) * (1 - drift) * deltaTime);
    if (camera) step.y -= drift * deltaTime * camera->GetLevelScrollSpeed() * parallaxModifier;
    // Both get the same step, so the explosion stays on the aircraft although they have no common
    // parent.
    for (SceneObject* moved : {finalExplosion ? finalExplosion->effectObject.Get() : nullptr, aircraft->object})
        if (moved) moved->SetPosition(moved->Position() + step);
}

void DeathHandler::HideWhenDue() {
    // An explosion of 3.3 seconds hides the aircraft after 3.3 / 5 - 0.5 = 0.16 seconds; that of a
    // bomber after 2 of its 4.3 seconds.
    const float due = finalExplosionType == AircraftType::BOMBER ? 2 : explosionDuration / 5 - 0.5f;
    if (timer >= due) HideAircraft();
}

void DeathHandler::HideAircraft() {
    // Called in each frame once the time is due, but works through the renderers once per death.
    // DealDeath sets the flag again.
    if (!std::exchange(aircraftIsVisible, false)) return;
    for (const auto& entry : aircraft->baseRenderer)
        if (entry.renderer) entry.renderer->SetEnabled(false);
}

// ---- end of the death

void DeathHandler::EndNow() {
    // Does nothing if no death is going on, so the aircraft is not returned to the pool twice.
    if (state != CrashState::INACTIVE && aircraft) CleanUp();
}

void DeathHandler::CleanUp() {
    state = CrashState::INACTIVE;
    explosionTimes.clear();
    aircraft->debuffHandler->CleanUpDebuffs(false);
    // Must come before the parent is set again, because startScale was read while the aircraft had
    // no parent.
    aircraft->object->SetLocalScale(startScale);
    if (formerSubformation) aircraft->object->SetParent(formerSubformation->object, engine::KeepWorld);
    if (Ref effects = EffectsPool::Instance()) {
        // Now the final explosion can join the others, as nothing will stop their emission any
        // more.
        usedEffects.push_back(std::exchange(finalExplosion, nullptr));
        for (const auto& item : usedEffects)
            if (item) effects->BackToPool(item, false);
    }
    usedEffects.clear();
    for (const auto& part : toDisableOnDeath)
        if (part) part->SetActive(true);
    if (aircraft->shaderManager) aircraft->shaderManager->RemoveColorAction(std::exchange(fadeOutID, ShaderManager::Refused));
    // Comes last: once the aircraft is given back it may be used again, so nothing here may touch
    // it afterwards. A backToPoolAlternative replaces the usual pool.
    if (aircraft->backToPoolAlternative) aircraft->backToPoolAlternative(aircraft.Get());
    else if (Ref pool = AircraftPool::Instance()) pool->BackToPool(aircraft.Get(), true);
}

} // namespace Vask
