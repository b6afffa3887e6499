/*
 * Reports squad aircraft that touch a circular sensor around a unit. Initialize builds the sensor
 * and leaves it off, ToggleActivation switches it, and CollisionDetected filters the contacts
 * before it raises onPlayerDetected.
 */
#include "wingmen/hindrances/PlayerDetector.h"

#include "engine/object/Fields.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"

namespace Vask {

FIELDS(PlayerDetector, VaskModularUnit)

void PlayerDetector::Initialize(VaskModularUnit& aircraft, float radius, bool onlyPlayers, const engine::Callback<void()>& onDetected) {
    Initialize();
    faction = FACTION::ALLIES;          // not PLAYER, otherwise it would never collide with the squad
    reference = &aircraft;
    onlyPlayerAircraft = onlyPlayers;
    timeRef = aircraft.timeRef;
    colliderHandler->InitializeOneCollider(ColliderType::SENSOR_PLAYER, Vec2(0), radius, {}, nullptr, this, {}, true);
    onPlayerDetected.Add(onDetected);
    ToggleActivation(false);
}

void PlayerDetector::ToggleActivation(bool activate) {
    if (!reference || !colliderHandler) return;
    // Copied only when the sensor is switched, so CollisionDetected compares with the altitude of
    // `reference` itself, which may have changed since.
    altitude = reference->altitude;
    if (activate) colliderHandler->EnableAllColliders(false);
    else colliderHandler->DisableAllColliders(false);
}

void PlayerDetector::CollisionDetected(Collider&, Collider& otherCollider) {
    if (otherCollider.colliderType != ColliderType::PLAYER || !reference) return;
    const Ref<VaskModularUnit> other = otherCollider.colliderHandler->colliderObject->rootUnit;
    // Leaves out the watched unit, whose own collider lies inside the circle, and aircraft that
    // fly at another altitude.
    if (!other || other == reference || other->altitude != reference->altitude) return;
    if (!onlyPlayerAircraft || other.As<PlayerAircraft>()) onPlayerDetected();
}

void PlayerDetector::OnDeactivated() {
    VaskModularUnit::OnDeactivated();
    if (colliderHandler) colliderHandler->DeregisterColliders(true);
}

} // namespace Vask
