/*
 * Runs a circle that changes the aircraft touching it, either speeding them up or healing them in
 * pulses, as chosen by the setup method called at load. Spawn opens it, contacts hand out the
 * debuff, the healing and the sound, and Tick closes it when its time is up. Tick and
 * CollisionDetected work together through two flags: Tick announces a healing pulse that the
 * contacts after it use, and contacts report that someone is inside, which keeps the sound going
 * past the next Tick.
 */
#include "bosses/snake/TimeAnomaly.h"

#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "skills/debuffs/DebuffHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(TimeAnomaly, SimpleCollidingObject, anomalieFx, timeAnomalyFx)

// ---- while the level loads

void TimeAnomaly::SetupFastForward(Boss& boss, float seconds, float damageAmplifierMod, float shootingRateMod) {
    fastForwardTime = true;
    debuff.debuffType = DebuffEffectType::ELECTRO_ORANGE;
    debuff.shootRateModifier = shootingRateMod;
    debuff.damageModifier = debuff.damageAmplifier = damageAmplifierMod;
    SetupZone(boss, 1, seconds);
}

void TimeAnomaly::SetupRewind(Boss& boss, float seconds, float secondsPerPulse, float healing, float damageMod) {
    healTickDuration = secondsPerPulse;
    healPerSecond = healing;
    debuff.debuffType = DebuffEffectType::EARTH;
    debuff.shootRateModifier = debuff.damageModifier = damageMod;
    SetupZone(boss, 1.5f, seconds);
}

void TimeAnomaly::SetupZone(Boss& boss, float radius, float seconds) {
    constexpr float unbreakable = 666666;
    timeToLive = seconds;
    Setup({.spawner = boss.object, .altitude = boss.altitude, .faction = boss.faction, .baseHealth = unbreakable, .colliderRadius = radius,
           .damageReference = &boss, .colliderType = ColliderType::PROJECTILE, .explosionRadius = -1});
    delayedReturnToSpawner = true;
}

// ---- while the circle is open

void TimeAnomaly::Spawn(ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
    // The effects are handed out at the first opening and then stay with their wearers. If no
    // aircraft was there to take one, the next opening tries again.
    if (worn.empty()) HandOutEffects();
    SimpleCollidingObject::Spawn(newAltitude, relativeTo);
    object->SetAngles(Vec3(0));
    timeToLiveTimer = healTimer = 0;
    inUse = true;
    LayerManager::SetSortingLayer(this, SortingLayers::ALTITUDE_LOW, RelativeSorting::TOP, true);
    timeAnomalyFx->Play();
}

void TimeAnomaly::HandOutEffects() {
    const std::vector<Wingman*> squad = WingmanManager::Instance()->GetGoodGuys(true, false);
    // The shorter list decides: with four aircraft and three effects, the fourth aircraft shows no
    // effect but is still changed by the circle.
    for (std::size_t i = 0; i < std::min(squad.size(), anomalieFx.size()); ++i) {
        worn.emplace_back(squad[i], anomalieFx[i]);
        VaskUtil::SetParentReset(anomalieFx[i]->object, squad[i]->object);
        const std::vector<engine::Renderer*> renderers = anomalieFx[i]->object->GetAllInChildren<engine::Renderer>(engine::WithInactive);
        LayerManager::SetSortingLayer(renderers, SortingLayers::BATTLEAREA_TOP, RelativeSorting::MIDDLE);
    }
}

void TimeAnomaly::Tick() {
    SimpleCollidingObject::Tick();
    if (!inUse || VaskTime::isPaused || GameController::Instance()->currentGameState() != GameState::GAMEPLAY) return;
    healTimer += timeRef->deltaTime;
    // Stays true until the next Tick, so every aircraft touched in between gets the same pulse.
    // With a healTickDuration of 0.5 and steps of 0.2, the third Tick is the pulse.
    healingPulseActive = healTimer >= healTickDuration;
    if (healingPulseActive) healTimer = 0;
    // A timeToLive of zero or less keeps the circle open until it is closed from elsewhere.
    if (timeToLive > 0 && (timeToLiveTimer += timeRef->deltaTime) >= timeToLive) return ReturnToSpawner();
    // Contacts set endSFX to false. If it is still true from the last Tick, nobody has been inside
    // since, and the sound ends.
    if (std::exchange(endSFX, true)) sfx.StopNow();
}

// ---- aircraft inside the circle

void TimeAnomaly::CollisionDetected(Collider&, Collider& otherCollider) {
    const auto wingman = otherCollider.colliderHandler->colliderObject->rootUnit.As<Wingman>();
    if (!inUse || !wingman) return;
    endSFX = false;
    if (!sfx.IsPlaying()) {
        const SoundFxLabel label = fastForwardTime ? SoundFxLabel::SnakeTimeAnomalyForward : SoundFxLabel::SnakeTimeAnomalyReverse;
        sfx = Sounds::Play(label, {.source = object, .alwaysHearable = true});
    }
    Change(*wingman);
    for (const auto& [wearer, effect] : worn)
        if (wearer == wingman && !effect->IsEmitting()) effect->Play();
}

void TimeAnomaly::Change(Wingman& wingman) const {
    DebuffHandler& debuffs = *wingman.debuffHandler;
    // The two kinds of circle displace each other's debuff: this one removes what a rewinding
    // circle gives, and a rewinding one clears everything but its own.
    if (fastForwardTime) debuffs.RemoveDebuff(DebuffEffectType::EARTH);
    else debuffs.CleanUpDebuffsExcept(DebuffEffectType::EARTH);
    if (!debuffs.CheckForDebuff(debuff.debuffType)) debuffs.ApplyDebuff(debuff, Vec2(0), nullptr, Vec3(0), true);
    // Each pulse pays out the healing of its whole interval: 20 a second at 0.5 seconds per pulse
    // gives 10 points at once.
    if (!fastForwardTime && healingPulseActive) wingman.healthHandler->Heal(healPerSecond * healTickDuration, nullptr);
}

// ---- closing the circle

void TimeAnomaly::StopNow() {
    isDead = true;
    if (inUse) ReturnToSpawner();
}

void TimeAnomaly::ReturnToSpawner() {
    // Comes first, so that a contact reported after this can't start the sound again or hand out
    // the debuff.
    inUse = false;
    timeAnomalyFx->Stop();
    sfx.StopNow();
    SimpleCollidingObject::ReturnToSpawner();
}

void TimeAnomaly::OnDeactivated() {
    sfx.StopNow();
    SimpleCollidingObject::OnDeactivated();
}

} // namespace Vask
