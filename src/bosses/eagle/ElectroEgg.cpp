/*
 * Runs an electric field of equal sectors around the egg, and turns kills near the egg into damage
 * to it. A segment is on while its timer is 0 or less; above 0 it is a gap that counts down. Each
 * frame first counts the timers down and then, in ticks, hurts the squad members who are not in a
 * gap. Kills arrive as events between frames: they open gaps and may short-circuit the egg.
 * Initialize has to come first, because it sizes the timers, registers the events and puts on the
 * armour.
 */
#include "bosses/eagle/ElectroEgg.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "core/VaskMath.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(ElectroEgg, Component, segmentEffects, enemyElectroExplosions, animator, segmentReactivationDuration, tickDuration, dps,
       vulnerabilityRadius, damageToEgg)

void ElectroEgg::Initialize(WeakSpot& ownWeakspot) {
    constexpr float shownFor = 4;
    weakspot = &ownWeakspot;
    // One timer for each effect, index for index. This must come before ToggleActivity below,
    // which loops over the timers and would leave the effects untouched if there were none yet.
    segmentTimer.assign(segmentEffects.size(), 0);
    GameController::Instance()->runStatisticsManager->OnKilled.Add(this, &ElectroEgg::OnKilled);
    weakspot->healthHandler->OnDeath.Add(this, &ElectroEgg::DeactivateOnDeath);
    weakspot->colliderHandler->DisableAllColliders(true);
    weakspot->colliderHandler->Colliders.clear();
    armour = weakspot->Hold(Freedom::BE_HURT);
    ToggleActivity(false);
    NPCAircraftInfoHUD::Make()->SetupDisplay(*weakspot, {0, 60}, 1.4f, shownFor, nullptr);
}

void ElectroEgg::ToggleActivity(bool activate) {
    active = activate;
    if (animator) animator->SetEnabled(active);
    for (std::size_t i = 0; i < segmentTimer.size(); ++i) active ? ActivateSegment(i) : DeactivateSegment(i);
    if (!active) {
        corruptionSfx.End(nullptr);
        return;
    }
    // Begins below zero: with a tickDuration of 1 the timer climbs from -2 to 1, so the first
    // damage comes after 3 seconds.
    damageTimer = -INITIAL_DAMAGE_PAUSE;
    // Switching on an active field again resets its timers but keeps the running sound, so that
    // two do not overlap.
    if (corruptionSfx) return;
    SceneObject* everywhere = BattleArea::Instance()->object;
    corruptionSfx = Sounds::Play(SoundFxLabel::EagleEggScreenCorruption, {.source = everywhere});
}

void ElectroEgg::UpdateMe(float deltaTime) {
    if (!active || weakspot->isDead || GameController::Instance()->currentGameState() != GameState::GAMEPLAY) return;
    // Timers first: a segment whose time runs out in this frame can already hurt in the same
    // frame.
    UpdateSegmentReactivation(deltaTime);
    UpdateDamage(deltaTime);
}

// ---- the electric field

void ElectroEgg::ActivateSegment(std::size_t index) {
    segmentTimer[index] = 0;
    segmentEffects[index]->Play();
}

void ElectroEgg::DeactivateSegment(std::size_t index) {
    segmentTimer[index] = segmentReactivationDuration;
    segmentEffects[index]->Stop();
}

void ElectroEgg::UpdateSegmentReactivation(float deltaTime) {
    for (std::size_t i = 0; i < segmentTimer.size(); ++i)
        if (segmentTimer[i] > 0 && (segmentTimer[i] -= deltaTime) <= 0) ActivateSegment(i);
}

// The segments are counted counter-clockwise. The first one lies to the left of the egg.
int ElectroEgg::GetSegmentIndexForTarget(Vec2 eggPosition, Vec2 targetPosition) const {
    const int count = int(segmentTimer.size());
    if (count == 0) return -1;
    const Vec2 way = targetPosition - eggPosition;
    // The turn is 0 at the left, 0.25 below, 0.5 at the right and 1 at the left again. The 0.5
    // added in the next line rounds to the nearest segment, so each one is centred on its
    // direction. With 8 segments, straight up gives 0.75, then 6.5, index 6; just above the left
    // gives almost 8.5, which % brings back to 0.
    const float turn = std::atan2(way.y, way.x) / (2 * engine::Pi) + 0.5f;
    return int(turn * float(count) + 0.5f) % count;
}

bool ElectroEgg::IsGap(Vec2 place) const {
    const int segment = GetSegmentIndexForTarget(Vec2(weakspot->object->Position()), place);
    return segment < 0 || segmentTimer[std::size_t(segment)] > 0;
}

// ---- damage to the squad

void ElectroEgg::UpdateDamage(float deltaTime) {
    if ((damageTimer += deltaTime) < tickDuration) return;
    damageTimer = 0;
    DealDamage();
}

void ElectroEgg::DealDamage() const {
    const ActiveBattleParticipants& battle = *GameController::Instance()->activeBattleParticipants;
    for (const Ref<IHasHealthHandler>& victim : battle.GetEnemiesForFactionOnAltitude(weakspot->faction, weakspot->altitude, true))
        if (victim && victim->altitude == weakspot->altitude && !IsGap(Vec2(victim->transform()->Position())))
            victim->healthHandler->DealDamage(tickDuration * dps, nullptr, false);
}

// ---- damage to the egg

void ElectroEgg::OnKilled(std::string, std::string, DamageInfo* dmgInfo) {
    const Ref<VaskModularUnit> victim = dmgInfo ? dmgInfo->m_Victim : nullptr;
    if (!victim) return;
    const Vec2 place(victim->object->Position());
    // Units other than aircraft open a gap too. A kill in a segment that is already off starts its
    // full time again.
    if (const int segment = GetSegmentIndexForTarget(Vec2(weakspot->object->Position()), place); segment >= 0) DeactivateSegment(std::size_t(segment));
    if (victim.As<Aircraft>()) ShortCircuit(place);
}

void ElectroEgg::ShortCircuit(Vec2 place) {
    const Vec2 way = Vec2(weakspot->object->Position()) - place;
    const bool isClose = active && glm::dot(way, way) <= vulnerabilityRadius * vulnerabilityRadius;
    if (!enemyElectroExplosions.empty()) {
        // The effects take turns, so one is restarted only after the others have had theirs.
        engine::ParticleSystem& shock = *enemyElectroExplosions[nextExplosion++ % enemyElectroExplosions.size()];
        shock.object->SetPosition(Vec3(place, 0));
        shock.object->SetAngles({0, 0, engine::SignedAngle({0, 1}, way)});
        shock.Restart(isClose);
    }
    if (!isClose) return;
    // The armour comes off for this single hit and goes back on right after it. Without the
    // release, the egg's own block would stand in the way of the damage.
    armour.Release();
    weakspot->healthHandler->DealDamage(damageToEgg, nullptr, false);
    armour = weakspot->Hold(Freedom::BE_HURT);
}

} // namespace Vask
