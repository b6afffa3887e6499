/*
 * Counts the bomb hits on a map target and shows them, either as falling health of a ground unit
 * or as a row of ever more damaged looks of a building. A player's contact starts the drop of that
 * player's bomb; Hit then raises the count, updates the target and reports to the mission manager.
 * The count also decides whether Activate brings back the arrows and colliders, so a destroyed
 * target can't be bombed again.
 */
#include "missions/mapobjects/BombingTarget.h"

#include "core/time/VaskTime.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Fields.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_Destruction.h"
#include "missions/mapobjects/DroppedBomb.h"
#include "missions/mapobjects/PointingArrowsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/ground/GroundUnit.h"
#include "units/health/DestructionStatesHolder.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"

namespace Vask {

FIELDS(BombingTarget, InteractiveMapObject)
FIELDS(BombingTargetWithGfx, BombingTarget, visualRenderers)

void BombingTarget::Initialize(SceneObject* graphic, PointingArrowsController* pointingArrows, NPCAircraftInfoHUD* hpBar, int hitsRequired,
                               Vec3 hpBarOffset, float colliderSize, VaskModularUnit* unitReference) {
    Initialize(graphic, colliderSize);
    arrows = pointingArrows;
    targetHealthBar = hpBar;
    healthBarOffset = hpBarOffset;
    currentHits = 0;
    requiredHits = hitsRequired;
    timeRef = &VaskTime::gameUITimeInfo;
    destructionMission = Mission::Current<Mission_Destruction>();

    auto* unit = dynamic_cast<GroundUnit*>(unitReference);
    isGroundUnitTarget = unit;
    if (unit) {
        healthHandler = unit->healthHandler;
        // Holds the unit immortal between hits, so that its health follows the count of bombs.
        // WearDownUnit lifts this for a moment.
        armour = engine::Block(healthHandler->immortality);
        // Units of other types remain targets when they are switched off, because they stay in sight and go on shooting.
        if (unit->GetGroundUnitSpawnType() == GroundUnitType::NORMAL) unit->OnToggle.Add(this, &BombingTarget::OnUnitToggled);
    } else if (const auto* holder = object->GetInParents<DestructionStatesHolder>(engine::WithInactive)) {
        destroyedStates = holder->destructionStates;
        // Shows the first look, the undamaged end of the row, and hides the others.
        for (const Ref<SceneObject>& look : destroyedStates) look->SetActive(look == destroyedStates.front());
    }
}

// Returns null if the player has no bomb under way or no destruction mission is running; the
// contact then has no effect.
DroppedBomb* BombingTarget::GetDroppedBomb(const PlayerAircraft* player) const {
    if (!player || !destructionMission) return nullptr;
    for (const Ref<DroppedBomb>& bomb : destructionMission->droppedBombs)
        if (bomb && bomb->playerAircraft.Get() == player) return bomb.Get();
    return nullptr;
}

void BombingTarget::CollisionDetected(Collider&, Collider& otherCollider) {
    if (DroppedBomb* bomb = GetDroppedBomb(PlayerOf(otherCollider))) bomb->StartDrop(this);
}

// ---- hits

void BombingTarget::Hit(int hitValue) {
    if (currentHits >= requiredHits) return;
    // Caps the count and keeps the old one for SwapGraphics: with 2 of 4 hits, a hit worth 3 gives
    // 4, and the former value is 2.
    const int formerHits = std::exchange(currentHits, std::min(currentHits + hitValue, requiredHits));
    if (isGroundUnitTarget) WearDownUnit();
    else missionManager->Start(SwapGraphics(formerHits));       // on the manager, because the target may be inactive

    // The damage is shown in any case, but it counts for the mission only while that is active.
    if (!IsMissionActive()) return;
    if (currentHits < requiredHits) return missionManager->OnMissionTargetDamaged();
    missionManager->OnMissionTargetDestroyed();
    DestroyArrows();
    colliderHandler->DisableAllColliders(false);
}

// Lowers the unit's health in proportion to its hits. Then deals a little damage, which makes the unit react visibly and, after
// the last hit, kills it.
void BombingTarget::WearDownUnit() {
    constexpr float blow = 2;
    HealthHandler& health = *healthHandler;
    // Without this release the blow below would meet an immortal unit.
    armour.Release();
    // With 100 health and 4 hits required, the first hit sets 75. The last would set 0 but is held
    // at 1, so that the blow of 2 does the killing.
    health.SetHP(std::max(1.0f, health.currentMaxHp * (1 - float(currentHits) / float(requiredHits))), health.currentMaxHp);
    health.DealDamage(blow, nullptr, true);
    armour = engine::Block(health.immortality);
}

// Changes the building's look when the explosion covers it.
Routine BombingTarget::SwapGraphics(int formerHits) {
    co_await engine::Seconds(0.4f);
    if (destroyedStates.empty() || destroyedStates.back()->IsActiveSelf()) co_return;
    // Rounds down, so the last look is kept for the last hit. With 3 looks and 4 hits required, 0
    // and 1 hits give look 0, 2 and 3 give look 1, and 4 gives look 2.
    const auto stateAfter = [&](int hits) { return std::size_t(hits) * (destroyedStates.size() - 1) / std::size_t(requiredHits); };
    // Reads the count after the wait, so hits that landed in the meantime are included.
    const std::size_t next = stateAfter(currentHits);
    // Off before on: if the hit doesn't change the look, both lines mean the same object, and it
    // has to end up visible.
    destroyedStates[stateAfter(formerHits)]->SetActive(false);
    destroyedStates[next]->SetActive(true);
    if (next > 0) destroyedStates[next]->SetRotation(destroyedStates[next - 1]->Rotation());
}

// ---- on and off

void BombingTarget::Activate() {
    graphicalRepresentation->SetActive(true);
    object->SetActive(true);
    // A destroyed target is shown again, but without arrows or contacts.
    if (currentHits >= requiredHits) return;
    ShowArrows(true);
    colliderHandler->EnableAllColliders(false);
}

void BombingTarget::Deactivate(bool) {
    ShowArrows(false);
    colliderHandler->DisableAllColliders(false);
}

void BombingTarget::OnUnitToggled(bool isOn) {
    if (isOn) Activate();
    else Deactivate(false);
}

void BombingTarget::RemoveMissionProperty(bool includeFx) {
    // Removing the target from the mission also kills its ground unit, with no one as the killer.
    if (isGroundUnitTarget && healthHandler) healthHandler->KillIt(nullptr, false);
    InteractiveMapObject::RemoveMissionProperty(includeFx);
}

void BombingTargetWithGfx::Activate() {
    BombingTarget::Activate();
    Switch(true, true);
}

void BombingTargetWithGfx::Deactivate(bool disableGraphic) {
    BombingTarget::Deactivate(disableGraphic);
    // The guns fall silent in either case; the flag decides whether the target stays in sight.
    Switch(!disableGraphic, false);
}

void BombingTargetWithGfx::Switch(bool isSeen, bool shoots) const {
    for (const Ref<engine::Renderer>& renderer : visualRenderers)
        if (renderer) renderer->SetEnabled(isSeen);
    if (auto* guns = object->Get<ShootingHandler>()) guns->ToggleShooting(shoots, false);
}

} // namespace Vask
