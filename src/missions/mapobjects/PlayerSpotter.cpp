/*
 * Watches for players with a sensor on a weapon and shows its range as a light. A contact is only
 * reported to the MissionManager; the light and the sensor react to the manager's events, so
 * spotters can retract together. Initialize derives size, sensor and opacity from the carrier's
 * altitude and must run before anything else is used, and Tick repeats it when that altitude
 * changes. Light and sensor are switched separately: after an alert the light extends first, and
 * the sensor waits for its own event.
 */
#include "missions/mapobjects/PlayerSpotter.h"

#include "core/time/VaskTime.h"
#include "database/units/ColliderData.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/AntiObfuscator.h"
#include "missions/MissionManager.h"
#include "missions/kinds/Mission_Stealth.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/Weapon.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/SelectiveRotation.h"

namespace Vask {

FIELDS(PlayerSpotter, VaskModularUnit, baseSize, graphicalRepresentation)
FIELDS(PlayerSpotterCircle, PlayerSpotter)
FIELDS(PlayerSpotterCone, PlayerSpotter, width)

std::unique_ptr<Collider> PlayerSpotterCircle::GenerateSpotterCollider(float size) const {
    return std::make_unique<Collider>(ColliderType::SENSOR_PLAYER, false, Vec2(0), size);
}

std::unique_ptr<Collider> PlayerSpotterCone::GenerateSpotterCollider(float size) const {
    // The beam begins half its width to the left of the light. With a size of 3 and a width of 1
    // it reaches from -0.5 to 0.5 across and from 0 to 6 ahead. The circle around it has its
    // centre at 3 and a radius of 3, so it spans the same length.
    const SubCollider beam{{-width / 2, 0}, {0, ReachAhead(size)}, {width, 0}, {}, {}, {}};
    return std::make_unique<Collider>(ColliderType::SENSOR_PLAYER, false, Vec2(0, size), size, "", std::vector{beam});
}

// ---- set-up

void PlayerSpotter::OnActivated() {
    VaskModularUnit::OnActivated();
    const auto* weapon = object->Get<Weapon>();
    // Without an armed unit and its altitude there is no size to work out, so the spotter stays as
    // it is.
    if (!weapon || !weapon->shootingEntity || !weapon->shootingEntity->altitude) return;
    Initialize(*weapon->shootingEntity);
    colliderHandler->EnableAllColliders(false);
}

void PlayerSpotter::OnDeactivated() {
    VaskModularUnit::OnDeactivated();
    if (colliderHandler) colliderHandler->DisableAllColliders(true);
}

// May run repeatedly, on each activation and after a change of altitude. AddUnique keeps the
// handlers from being registered twice.
void PlayerSpotter::Initialize(IHasWeaponHandler& shootingEntity) {
    Initialize();
    // Notes the normal scale only the first time, because later the light may be retracted, with a scale of 0.
    if (!altitude) defaultScale = object->LocalScale();
    altitude = shootingEntity.altitude;
    carrier = &shootingEntity;
    faction = FACTION::ATTACK_ALL;
    // A base size of 3 at a scale factor of 0.5 gives 1.5.
    currentSize = baseSize * altitude->scaleFactor;
    maxAlpha = altitude == CameraSystem::Instance()->currentAltitude ? 1 : 0;
    randomIdleSpeed = engine::Random::Play().Float(0.5f, 2);
    AntiObfuscator::KeepInSight(*object, ReachAhead(currentSize));

    ColliderData sensor;
    sensor.AddCollider(*GenerateSpotterCollider(currentSize));
    colliderHandler->Initialize(sensor, this, true, false);
    auto* level = object->GetOrAdd<SelectiveRotation>();
    level->fixX = level->fixY = true;

    using enum Mission_Stealth::AlarmState;
    const auto* stealth = Mission::Current<Mission_Stealth>();
    // Taken anew from the mission, because a spotter activated late has missed the events. In a
    // final or failed alarm it stays dark for good, in an active one until the alert is reset.
    failed = stealth && (stealth->alarmState == FINAL_ALARM || stealth->alarmState == FAILED);
    const bool isAlarm = failed || (stealth && stealth->alarmState == ACTIVE);
    ChangeTo(isAlarm ? ExtensionState::INACTIVE : ExtensionState::IDLE);
    Show(isAlarm ? 0 : 1);

    MissionManager* missions = MissionManager::OfLevel();
    if (!missions) return;
    missions->onPlayerSpottedByEnemyShoutOut.AddUnique(this, &PlayerSpotter::OnPlayerSpottedByEnemy);
    missions->onAlertReset.AddUnique(this, &PlayerSpotter::OnAlertReset);
    missions->onSpottingPlayerAgain.AddUnique(this, &PlayerSpotter::OnSpottingPlayerAgain);
    missions->onLevelFailed.AddUnique(this, &PlayerSpotter::OnLevelFailed);
}

// Takes back the four registrations of Initialize, so the manager keeps no handler of a spotter
// that is gone.
void PlayerSpotter::OnTeardown() {
    MissionManager* missions = MissionManager::OfLevel();
    if (!missions) return;
    missions->onPlayerSpottedByEnemyShoutOut.Remove(this, &PlayerSpotter::OnPlayerSpottedByEnemy);
    missions->onAlertReset.Remove(this, &PlayerSpotter::OnAlertReset);
    missions->onSpottingPlayerAgain.Remove(this, &PlayerSpotter::OnSpottingPlayerAgain);
    missions->onLevelFailed.Remove(this, &PlayerSpotter::OnLevelFailed);
}

// Stretches the graphic over the sensor. Its scale depends on the size of the unit with the light, and on the camera of the map,
// which shows ground units at another scale than the game's camera would. Both are set later than the light, so this is done in
// every frame.
void PlayerSpotter::FitGraphic() {
    const SceneObject* seen = object->Get<Weapon>()->visualWeaponTransform.Get();
    // Uses the normal scale and not the current one, which Show shrinks. Otherwise the graphic
    // would grow to make up for the retraction and the light would never seem to shorten. A
    // product of 0 has to be left out because it is a divisor below.
    const float inherited = std::abs(object->Parent()->Scale().y * defaultScale.y);
    if (!graphicalRepresentation || !seen || inherited == 0) return;
    const Collider& sensor = *colliderHandler->Colliders.front();
    const float length = 2 * currentSize, breadth = sensor.subCollider.empty() ? length : sensor.subCollider.front().rightDirection.x;
    const float ratio = seen == object ? 1 : CameraSystem::Instance()->BackgroundCamToGameplayCamRatio();
    // With a current size of 3, a beam 1 wide, a ratio of 1 and an inherited scale of 2, the
    // graphic gets 0.5 by 3 and so appears 1 by 6.
    graphicalRepresentation->SetLocalScale(Vec3(breadth, length, 1) * ratio / inherited);
    // The renderers are searched for once, below the object that is actually seen, which need not
    // be this one. Until then, changes of opacity reach nothing.
    if (!renderers.empty()) return;
    const auto found = seen->FindInChildren(graphicalRepresentation->name.Text(), engine::WithInactive)
                           ->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive);
    renderers.assign(found.begin(), found.end());
}

// ---- watching

void PlayerSpotter::CollisionDetected(Collider&, Collider& otherCollider) {
    const auto player = otherCollider.colliderHandler->colliderObject.As<PlayerAircraft>();
    // A player at another altitude passes unnoticed, even inside the sensor.
    if (!player || player->rootUnit->altitude != altitude || !carrier) return;
    // A carrier without a health handler counts as alive.
    if (carrier->healthHandler && carrier->healthHandler->hp <= 0) return;
    MissionManager::OfLevel()->OnPlayerSpottedByEnemy();
}

void PlayerSpotter::OnPlayerSpottedByEnemy() {
    colliderHandler->DisableAllColliders(false);
    ChangeTo(ExtensionState::RETRACT);
    Show(1);
}

void PlayerSpotter::OnAlertReset() {
    // After a failure no reset brings the light back.
    if (!object->IsActive() || failed) return;
    ChangeTo(ExtensionState::EXTEND);
    Show(0);
}

// Only now can players be spotted again, so they see the light return before it can give them
// away.
void PlayerSpotter::OnSpottingPlayerAgain() {
    if (object->IsActive() && !failed) colliderHandler->EnableAllColliders(false);
}

void PlayerSpotter::OnLevelFailed() {
    // Set before the retraction, so that later resets are ignored.
    failed = true;
    OnPlayerSpottedByEnemy();
}

// ---- the light

void PlayerSpotter::Tick() {
    using enum ExtensionState;
    if (!carrier) return;
    // Ground units always have the current altitude of CameraSystem. When a level changes that, the light must follow.
    if (carrier->altitude && carrier->altitude != altitude) Initialize(*carrier);
    if (extensionState == INACTIVE) return;
    FitGraphic();
    // Sets the state directly, because ChangeTo would put the timer back to 0 in every frame and
    // the retraction would never end.
    if (const Mission* mission = Mission::Current(); mission && mission->state == MissionState::Failed) extensionState = RETRACT;
    timer += VaskTime::gameplayAndFX.deltaTime;
    // The light pulses between a quarter and full opacity; sums above 1 are cut off in
    // SetRendererVisibility. The random speed keeps neighbouring lights out of step.
    if (extensionState == IDLE) return SetRendererVisibility(maxAlpha * (std::abs(std::sin(timer * randomIdleSpeed)) + 0.25f));

    // After 0.3 of the 0.75 seconds the part is 0.4, so an extending light has 0.4 of its length
    // and a retracting one 0.6.
    const float part = std::min(timer / CHANGE_DURATION, 1.0f), extension = extensionState == EXTEND ? part : 1 - part;
    Show(extension);
    if (part >= 1) extensionState = extensionState == EXTEND ? IDLE : INACTIVE;
}

void PlayerSpotter::ChangeTo(ExtensionState next) {
    extensionState = next;
    timer = 0;
}

// Scale and opacity change together. With a maxAlpha of 0 the light stays unseen at any length,
// though its scale still follows.
void PlayerSpotter::Show(float extension) const {
    object->SetLocalScale(defaultScale * extension);
    SetRendererVisibility(maxAlpha * extension);
}

void PlayerSpotter::SetRendererVisibility(float alpha) const {
    for (const Ref<engine::SpriteRenderer>& renderer : renderers)
        if (renderer) renderer->color.a = engine::Clamp01(alpha);
}

} // namespace Vask
