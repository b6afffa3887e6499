/*
 * Runs a shield ring through its states: it grows past its radius, shrinks back, stands, and later
 * collapses to nothing. Intitialize starts this, Tick moves the ring frame by frame, and
 * PowerShieldsDown begins the collapse. The colliders are switched on only when the ring has
 * settled, and from then on CollisionDetected ends the shots that arrive from outside. The same
 * inner circle decides which shots are ignored and whom DealDamage hurts.
 */
#include "bosses/common/Shield.h"

#include "bosses/common/DamageShield.h"
#include "core/VaskMath.h"
#include "core/time/VaskTime.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/beams/Flamethrower.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/beams/RingShot.h"
#include "weapons/beams/SonicRingMesh.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

FIELDS(Shield, VaskModularUnit, visualRing, expansionSpeed, shieldCount)

static constexpr float smallestShield = 0.1f;

void Shield::Intitialize(VaskModularUnit& unit, float radius) {
    Initialize();
    altitude = unit.altitude;
    timeRef = unit.timeRef;
    faction = unit.faction;
    finalRadius = radius;
    // The inner circle is a little smaller than the ring: radius 10 gives 96, which is a distance
    // of about 9.8.
    sqrRadius = radius * radius - 4;
    visualRing->radius = newRadius = smallestShield;
    visualRing->object->SetActive(true);
    visualRing->GenerateMesh(360);
    colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, finalRadius, this, nullptr);
    // The colliders stay off while the ring grows. Tick enables them at the end of BUMP_BACK.
    colliderHandler->DisableAllColliders(false);
    // The flashes are made once and used again when the shield is raised anew.
    if (damageShields.empty()) damageShields = DamageShield::Make("Prefabs/FX/FX_Bosses/FX_Damage_Shield", shieldCount, object);
    expansionState = ShieldExpansion::INCREASE;
}

void Shield::OnActivated() {
    VaskModularUnit::OnActivated();
    // The radius is 0 until Intitialize has run, and without one there is nothing to expand.
    if (finalRadius != 0) expansionState = ShieldExpansion::INCREASE;
}

void Shield::PowerShieldsDown() {
    colliderHandler->DeregisterColliders(false);
    colliderHandler->DisableAllColliders(false);
    // During DECREASE the ring is drawn at `newRadius` itself, not at its inner edge. Starting
    // from the inner edge keeps a standing ring from jumping outwards.
    visualRing->radius = newRadius = InnerEdge(finalRadius);
    expansionState = ShieldExpansion::DECREASE;
}

float Shield::InnerEdge(float radius) const { return radius - visualRing->thickness - 1; }

void Shield::Tick() {
    if (expansionState == ShieldExpansion::STOP) return;
    const float step = expansionSpeed * timeRef->deltaTime;
    if (expansionState == ShieldExpansion::INCREASE) {
        // The goal of twice the radius is not reached, because the state changes at 1.1 times.
        // With radius 10 the ring grows to about 11 and then returns to 10.
        newRadius = engine::MoveTowards(newRadius, 2 * finalRadius, step);
        visualRing->radius = std::max(smallestShield, InnerEdge(newRadius));
        if (newRadius >= 1.1f * finalRadius) expansionState = ShieldExpansion::BUMP_BACK;
    } else if (expansionState == ShieldExpansion::BUMP_BACK) {
        newRadius = engine::MoveTowards(newRadius, finalRadius, step);
        visualRing->radius = InnerEdge(newRadius);
        // MoveTowards ends exactly on the final radius, so this is reached. The state stays
        // BUMP_BACK while the shield stands.
        if (newRadius <= finalRadius) colliderHandler->EnableAllColliders(false);
    } else {
        visualRing->radius = newRadius = engine::MoveTowards(newRadius, 0.0f, step);
        if (newRadius > 0.05f) return;
        visualRing->object->SetActive(false);
        expansionState = ShieldExpansion::STOP;
    }
}

bool Shield::Contains(const SceneObject& thing) const { return VaskMath::SqrDistanceTo2D(thing.Position(), object->Position()) <= sqrRadius; }

void Shield::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<Projectile> shot = otherCollider.colliderHandler->colliderObject->rootUnit.As<Projectile>();
    // Shots already within the inner circle fly on, so pilots inside can hit the unit.
    if (!shot || shot.As<Flamethrower>() || shot.As<LaserBeam>() || shot.As<RingShot>() || Contains(*shot->object)) return;
    ActivateDamageShield(*shot, Vec2(shot->object->Position() - object->Position()));
    shot->SimulateImpact();
}

void Shield::ActivateDamageShield(Projectile& projectile, Vec2 direction) {
    DamageShield* flash = DamageShield::NextFor(damageShields, projectile);
    // If no flash is available, only the effect is left out: the caller still ends the shot.
    if (!flash) return;
    // A hit straight below the middle gives angle 0. The flash sits half a unit from the shot
    // towards the middle.
    flash->object->SetAngles({0, 0, engine::SignedAngle({0, -1}, direction)});
    flash->object->SetPosition(Vec3(Vec2(projectile.object->Position()) - 0.5f * VaskMath::Normalize(direction), 0));
    flash->ShieldAgainst(projectile);
}

void Shield::DealDamage(float damage, bool damagePlayer) const {
    std::vector<Ref<Aircraft>> victims;
    // The victims are gathered in a list of their own, so the loop does not depend on the list of
    // active aircraft, which may change when one dies.
    if (!damagePlayer) victims = GameController::Instance()->activeBattleParticipants->activeEnemyAircraft;
    else for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false)) victims.emplace_back(wingman);
    for (const Ref<Aircraft>& victim : victims)
        if (victim && Contains(*victim->object)) victim->healthHandler->DealDamage(damage, nullptr, false);
}

} // namespace Vask
