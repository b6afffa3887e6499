/*
 * Starts each life of an aircraft, the first one after its set-up and later ones when it is used
 * again. BeginLife calls Renew from the second life on, then applies the place, motion and fire
 * that the caller wishes, and JoinFight makes the aircraft take part. Renew repeats Initialize
 * with the stored record, so a set-up must have come first.
 */
#include "units/aircraft/Aircraft.h"

#include "engine/draw/Renderer.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/KnockBackMotion.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/DeathHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

void Aircraft::BeginLife(const NewLife& life) {
    if (lives == 0) lives = 1;
    else Renew();
    // The altitude comes before FitSize, which takes the size from it.
    if (life.altitude) SetNewAltitude(ALTITUDE::GetEnumFromAltitude(life.altitude), true, true);
    if (life.parent) object->SetParent(life.parent, engine::KeepWorld);
    FitSize();
    if (life.place) object->SetPosition(*life.place);
    if (life.heading) object->SetAngles({0, 0, *life.heading});
    // Taken after the new place is set, otherwise the motion would start from the old position.
    motionHandler->realPosition = object->Position();
    if (life.way) {
        motionHandler->UnregisterAllBaseMotions();
        motionHandler->RegisterBehaviour(life.way);
    } else if (const auto current = motionHandler->GetCurrentBaseMotion()) {
        current->Reset();
    }
    if (life.fire) shootingHandler->ImmediateBehaviourChange(life.fire);
    object->SetActive(true);
    if (life.part != NewLife::Part::Later) JoinFight(life.part);
}

void Aircraft::JoinFight(NewLife::Part part) {
    using enum NewLife::Part;
    enteredBattleArea = false;
    ToggleAllComponents(true);
    Ref game = GameController::Instance();
    // Relies on the order of the enum: parts below Extra are not registered as battle
    // participants.
    if (part >= Extra && game && game->activeBattleParticipants) game->activeBattleParticipants->Register(this, part == Extra);
    SetGotActivated(true);
}

void Aircraft::Renew() {
    ++lives;
    if (deathHandler) deathHandler->EndNow();
    debuffHandler->CleanUpDebuffs(false);
    CleanUpAircraftStates();
    ResetDeadOrGone();
    object->SetActive(true);

    object->SetLocalAngles(Vec3(0));
    const Vec3 position = object->LocalPosition();
    object->SetLocalPosition({position.x, position.y, 0});          // the pool keeps aircraft at another depth
    FitSize();
    for (const auto& entry : baseRenderer)
        if (entry.renderer) entry.renderer->SetEnabled(true);
    if (shaderManager) shaderManager->ResetShaderManager();

    EndHolds();
    healthHandler->ResetHealth(-1);
    // Follows EndHolds, because it may take a new hold that keeps the aircraft from being hurt.
    ResetWeakSpots();
    motionHandler->UnregisterAllBaseMotionOfType(typeid(KnockBackMotion));
    motionHandler->Renew();
    shootingHandler->PoolInitialisation();
    shootingHandler->alwaysAllowShooting = alwaysAllowShooting;
    weaponHandler->RenewAllWeapons();
    SetWeaponTimes(*record);
    // Drop score and modifiers are left out, since they are read only in InitializeOnce, which
    // does not run again. Passing ownSide undoes an earlier ChangeSides.
    Initialize({.faction = ownSide, .aircraftData = *record, .altitude = ALTITUDE::GetEnumFromAltitude(altitude),
                .subFormation = subFormation.Get(), .subFormationPosIndex = subFormationPosIndex, .targetInfo = targetInfo});
    colliderHandler->EnableAllColliders(false);
}

// Gives the aircraft and its colliders the size that belongs to its altitude.
void Aircraft::FitSize() {
    ResetGrowth();
    const float size = altitude ? float(altitude->scaleFactor) : 1;
    object->SetLocalScale(size);
    if (colliderHandler->Colliders.empty()) return;
    // Colliders are scaled by the ratio to their present factor. Size 0.8 with factor 1 gives 0.8;
    // with factor 0.8 it gives 1, and nothing is resized.
    const float change = size / colliderHandler->Colliders.front()->currentScaleFactor;
    if (!engine::NearlyEqual(change, 1)) ResizeColliders(change);
}

// Leaves ownSide alone, so the next Renew brings back the original side.
void Aircraft::ChangeSides(FACTION newSide) {
    faction = newSide;
    for (const auto& spot : weakSpots)
        if (spot) spot->faction = newSide;
}

// Weak spots follow, because contacts compare the altitudes of both units.
void Aircraft::SetAltitude(ALTITUDE* newAltitude) {
    altitude = newAltitude;
    for (const auto& spot : weakSpots)
        if (spot) spot->altitude = newAltitude;
}

} // namespace Vask
