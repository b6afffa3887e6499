/*
 * Ties one aircraft to a host unit by giving it a shooting and a motion behaviour. The aircraft
 * comes from the pool or from a caller through SetNewAircraft, and may be missing. A pooled one
 * waits far away until Activate. After that, events drive the drone: the camera's altitude change,
 * the aircraft's return to the pool, the end of a level, and the death or respawn of a pilot.
 * hostHealthReference names the unit watched now, and defaultWingmanToFollow the pilot to whom the
 * drone goes back.
 */
#include "units/drones/Drone.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AreaMotion.h"
#include "motion/motions/FollowPlayerMotion.h"
#include "motion/motions/LeaderPuppetMotion.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

#include <cfloat>

namespace Vask {

Drone::Drone(const DroneSetup& setup)
    : host(setup.host ? setup.host->object : nullptr), faction(setup.faction), shootingStyle(setup.shootingStyle),
      followStyle(setup.followStyle), facing(setup.facing), distance(setup.distance), rendererReference(setup.rendererReference) {
    if (Ref camera = CameraSystem::Instance(); camera && setup.linkedToPlayerLayerChange)
        camera->onLayerChange.Add(this, &Drone::OnLayerChange);
}

Drone::Drone(std::string_view aircraftSpawnDbItemID, const DroneSetup& setup) : Drone(setup) {
    Ref pool = AircraftPool::Instance();
    const AircraftData* record = pool ? pool->TranslateAircraftID(aircraftSpawnDbItemID) : nullptr;
    // The record is null without a pool as well, so this one test covers both cases.
    aircraft = record ? pool->Get(aircraftSpawnDbItemID) : nullptr;
    if (!aircraft) return;
    aircraft->Initialize({.faction = faction, .aircraftData = *record, .altitude = ALTITUDE::GetEnumFromAltitude(setup.altitude)});
    aircraft->healthHandler->SetImmortal(setup.isImmortal);
    ApplyStyles();
    if (setup.canDodge) {
        dodgeAbility = SceneObject::Make("Dodge Detector", aircraft->object)->Add<DodgeAbility>();
        dodgeAbility->Intitialize(*aircraft, *aircraft->timeRef, setup.dodgeValue, false);
    }
    aircraft->object->SetPosition(VaskUtil::FarAway);
    aircraft->SetGotActivated(false);
}

// ---- flight and shooting

Aircraft* Drone::SetNewAircraft(Aircraft* newAircraft) {
    Aircraft* former = aircraft.Get();
    if (Ref game = GameController::Instance(); game && former) {
        std::erase(game->moveOutOnPlayerDespawn, Ref<IHasMotion>(former));
        std::erase(game->killOnPlayerDespawn, Ref<IHasHealthHandler>(former));
    }
    // Must run while aircraft still names the former one, because the behaviours have to come off
    // that aircraft.
    RemoveStyles();
    aircraft = newAircraft;
    if (aircraft) aircraft->ChangeSides(faction);
    ApplyStyles();
    return former;
}

// Can be called repeatedly, since it first takes off what it applied before. Follow depends on
// this, because the motion is built with the host of that moment. A null behaviour, as for
// LINKED2LEADER, leaves that handler alone.
void Drone::ApplyStyles() {
    RemoveStyles();
    if (!aircraft) return;
    if ((appliedShooting = MakeShooting())) aircraft->shootingHandler->ImmediateBehaviourChange(appliedShooting);
    if ((appliedMotion = MakeMotion())) aircraft->motionHandler->ImmediateBehaviourChange(appliedMotion);
}

// Removes by pointer just the behaviours that this drone added, so those from other code, such as
// the army's trigger behaviour, are not touched.
void Drone::RemoveStyles() {
    if (aircraft && appliedShooting) aircraft->shootingHandler->UnregisterSpecificBehaviour(appliedShooting.get());
    if (aircraft && appliedMotion) aircraft->motionHandler->UnregisterSpecificMotion(appliedMotion.get());
    appliedShooting = nullptr;
    appliedMotion = nullptr;
}

std::shared_ptr<IShootBehaviour> Drone::MakeShooting() const {
    switch (shootingStyle) {
        case ShootingStyle::AUTO: return std::make_shared<BarrageShootingBehaviour>();
        // This behaviour waits for a trigger that nothing in this class sets.
        case ShootingStyle::NONE: return std::make_shared<TriggerShootingBehaviour>(aircraft->object, nullptr);
        case ShootingStyle::LINKED2LEADER: break;
    }
    return nullptr;
}

std::shared_ptr<BaseMotionBehaviour> Drone::MakeMotion() const {
    constexpr float up = 90;
    switch (followStyle) {
        case FollowStyle::CLOSE:
        case FollowStyle::SCREEN_BOTTOM: {
            const FollowPlayerMotion::Manner manner{distance, FLT_MAX, followStyle == FollowStyle::SCREEN_BOTTOM};
            return std::make_shared<FollowPlayerMotion>(aircraft.Get(), facing, up, host.Get(), manner);
        }
        case FollowStyle::RANDOM: return std::make_shared<AreaMotion>(aircraft.Get(), Vec2(-0.45f), Vec2(0.45f), facing, up);
        case FollowStyle::PUPPET_TO_LEADER: return std::make_shared<LeaderPuppetMotion>(aircraft.Get(), nullptr);
    }
    return nullptr;
}

void Drone::OnLayerChange(ALTITUDE* targetAltitude, float) {
    Ref game = GameController::Instance();
    if (!aircraft || !game) return;
    game->Start(WingmanManager::LayerChangeRoutine(targetAltitude, aircraft));
    LayerManager::Move(aircraft.Get(), targetAltitude, true);
}

// ---- in and out of play

void Drone::Activate(Vec2 spawnPosition) {
    if (!aircraft) return;
    aircraft->BeginLife({.altitude = rendererReference ? rendererReference->Altitude() : nullptr, .place = Vec3(spawnPosition, 0)});
    if (spawnEffect) {
        spawnEffect->Play();
        aircraft->Start(ScaleUp(aircraft, 0.5f));
    }
    // AddUnique leaves one subscription even if Activate is called twice in a row.
    aircraft->onReturnToPool.AddUnique(this, &Drone::OnReturnToPool);
    LayerManager::SortRelative(aircraft.Get(), rendererReference.Get(), RelativeHeight::UNDER, RelativeHeight::SAME, false);
}

Routine Drone::ScaleUp(Ref<Aircraft> growing, float spawnTime) {
    float factor = 1;
    for (float timer = 0; timer < spawnTime; co_await NextFrame()) {
        timer += growing->timeRef->deltaTime;
        // Divides the last factor out before the new one goes in, so the aircraft's own scale is
        // kept. With 0.5 seconds and frames of 0.1, the factor goes from 1 to 0.28 and then 0.46,
        // and a scale of 2 becomes 0.56 and 0.92.
        const float former = std::exchange(factor, engine::Lerp(0.1f, 1, timer / spawnTime));
        growing->object->SetLocalScale(growing->object->LocalScale() / former * factor);
    }
}

void Drone::Deactivate() {
    if (!aircraft) return;
    if (Ref game = GameController::Instance()) game->activeBattleParticipants->DeRegister(aircraft.Get());
    aircraft->SetGotActivated(false);
    // Unsubscribed before the object is switched off. The drone keeps the aircraft, so Activate
    // can bring it back.
    aircraft->onReturnToPool.Remove(this, &Drone::OnReturnToPool);
    aircraft->object->SetActive(false);
}

void Drone::OnReturnToPool(Aircraft* returningAircraft) {
    returningAircraft->SetGotActivated(false);
    returningAircraft->onReturnToPool.Remove(this, &Drone::OnReturnToPool);
    if (Ref game = GameController::Instance()) std::erase(game->killOnPlayerDespawn, Ref<IHasHealthHandler>(returningAircraft));
    // Raised last, so that listeners find the aircraft unsubscribed and off the kill list.
    onReturn(this);
}

// ---- end of the drone

void Drone::DespawnOnPlayerDespawn() {
    Ref game = GameController::Instance();
    if (aircraft) VaskUtil::AddUnique(game->moveOutOnPlayerDespawn, Ref<IHasMotion>(aircraft.Get()));
    game->onLevelSucceeded.AddUnique(this, &Drone::DeactivateOnLevelSuccess);
}

void Drone::DieOnPlayerDespawn() {
    if (aircraft) VaskUtil::AddUnique(GameController::Instance()->killOnPlayerDespawn, Ref<IHasHealthHandler>(aircraft.Get()));
}

void Drone::DeactivateOnLevelSuccess() {
    GameController::Instance()->onLevelSucceeded.Remove(this, &Drone::DeactivateOnLevelSuccess);
    host = nullptr;
    // The drone lets go of the aircraft before sending it back. OnReturnToPool works with its
    // argument, so it does not need the field.
    if (const Ref<Aircraft> leaving = std::exchange(aircraft, nullptr)) leaving->BackToPool(false);
}

// The parameter is unused and is there to fit the OnDeath event.
void Drone::Die(int) {
    if (aircraft) aircraft->healthHandler->DealDamage(aircraft->GetCurrentHealth(), nullptr, false);
}

void Drone::LinkFateOnSingleDeath(IHasHealthHandler* linkedHealthReference) {
    if (linkedHealthReference) linkedHealthReference->healthHandler->OnDeath.AddUnique(this, &Drone::Die);
}

void Drone::RotatingFateOnWingmanDeath(Wingman* wingman) {
    defaultWingmanToFollow = wingman;
    Watch(wingman);
}

// One unit at most is watched. The old subscription goes first, so that the death of a former host
// no longer affects the drone.
void Drone::Watch(IHasHealthHandler* newHost) {
    if (hostHealthReference) hostHealthReference->healthHandler->OnDeath.Remove(this, &Drone::ChangeLinkedWingmanOnDeath);
    hostHealthReference = newHost;
    if (newHost) newHost->healthHandler->OnDeath.Add(this, &Drone::ChangeLinkedWingmanOnDeath);
}

void Drone::Follow(Wingman& newHost) {
    Watch(&newHost);
    host = newHost.object;
    ApplyStyles();
}

// Without extra lives, the host can change several times: if pilot A dies the drone follows B, if
// B dies it may follow C, and when A respawns it goes back to A.
void Drone::ChangeLinkedWingmanOnDeath(int forcedDeathType) {
    if (GameController::Instance()->availablePlayerExtraLives > 0) return Die(forcedDeathType);
    // Compared before Follow, because Watch overwrites hostHealthReference. A substitute's death
    // adds no subscription, as the one for the default pilot is still waiting.
    if (defaultWingmanToFollow && hostHealthReference.Get() == defaultWingmanToFollow.Get())
        defaultWingmanToFollow->onRespawn.AddUnique(this, &Drone::LinkChangeOnRespawn);
    if (PlayerAircraft* next = VaskUtil::ChooseRandomly(WingmanManager::Instance()->GetLivingPlayers())) Follow(*next);
    else Die(forcedDeathType);
}

void Drone::LinkChangeOnRespawn() {
    // Used once, and added again when the pilot next dies.
    defaultWingmanToFollow->onRespawn.Remove(this, &Drone::LinkChangeOnRespawn);
    Follow(*defaultWingmanToFollow);
}

} // namespace Vask
