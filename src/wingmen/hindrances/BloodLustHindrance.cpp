/*
 * Runs a pilot's rage as a timer that climbs towards a blast and sinks while the player detector
 * reports someone near. Tick drives it: UpdateRage moves the timer, shows it on the bar, the
 * warning and the particles, and ends the hindrance once it is down to zero. When the timer is
 * full, calming no longer counts and a short last stretch leads to TriggerRageExplosion. The blast
 * itself continues in a routine that no longer needs the hindrance.
 */
#include "wingmen/hindrances/BloodLustHindrance.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/widgets/ProgressBarRound.h"
#include "motion/MotionHandler.h"
#include "save/statistics/ScoreCalculator.h"
#include "story/text/Language.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/PlayerDetector.h"
#include "wingmen/hindrances/WingmanEnragedMotion.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/effects/EffectsPool.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(BloodLustHindrance, Hindrance)

void BloodLustHindrance::HindranceSpecificSetup(const Info& hindranceInfo) {
    settings = Take(hindranceInfo.hindranceBloodLust);
    stayActiveTillTrigger = true;
    playerDetector = SceneObject::Make("BloodLust PlayerDetector", object)->Add<PlayerDetector>();
    // The larger radius wins, so the calming zone is never smaller than the aircraft: a baseRadius
    // of 2 and a calmDownRadius of 1.5 give 2.
    playerDetector->Initialize(*affectedWingman, std::max(affectedWingman->baseRadius, settings.calmDownRadius), true,
                               {this, &BloodLustHindrance::CalmDown});

    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/UI/BloodlustBar", DLC::BASE_GAME);
    Ref effects = ScreenEffects::Instance();
    if (pattern && effects) progressDisplay = engine::Instantiate(pattern, effects->object)->Get<ProgressBarRound>();
    // Without the prefab or the screen effects there is no bar. The rage works all the same, which
    // is why later uses of the bar test for it.
    if (!progressDisplay) return;
    progressDisplay->object->SetSiblingIndex(0);
    progressDisplay->HideBar(true);
}

void BloodLustHindrance::ShowSymptoms() {
    untilEnd.Hold(*affectedWingman, Freedom::BE_HURT);
    untilStart.Hold(*affectedWingman, Freedom::MOVE);
    shakeStartPoint = object->Position();
}

void BloodLustHindrance::NegativeEffect() {
    constexpr float speed = 5;
    Wingman& wingman = *affectedWingman;
    Hindrance::NegativeEffect();
    // Has to be set before the bar and the warning below, as both start from GetRageProgress. A
    // startTime of 10 and an explosionTime of 40 begin at a quarter.
    explosionTimer = settings.startTime;
    didNotExplode = true;
    calmingDown = willExplodeSoon = false;

    // The sector grows and shrinks with the scale of the altitude, so the pilot must have an
    // altitude here.
    const Vec2 extent = settings.movementSectorExtent * float(wingman.altitude->scaleFactor);
    untilEnd.Fly(wingman, std::make_shared<WingmanEnragedMotion>(&wingman, extent, nullptr, this));
    untilEnd.Set(wingman.motionHandler, &MotionHandler::baseSpeed, speed);
    untilEnd.Barrage(wingman);
    untilEnd.FireRate(wingman, settings.shootingSpeedUpModifier);
    untilEnd.Hold(wingman, Freedom::DODGE);
    untilEnd.CollideAs(wingman, ColliderType::AIRCRAFT);

    playerDetector->ToggleActivation(true);
    // Ties switching off the detector to the undoing of untilEnd, so that no way of ending the
    // rage has to remember it.
    untilEnd.OnUndo(playerDetector, [](PlayerDetector& sensor) { sensor.ToggleActivation(false); });
    if (progressDisplay) progressDisplay->Activate(playerDetector->object, {0, 0.5f * wingman.radius(), 0}, GetRageProgress(), 0.5f, false);
    untilEnd.OnUndo(progressDisplay, [](ProgressBarRound& bar) { bar.HideBar(false); });
    Warn(untilEnd, Language::Get("T_WARNING_BLOODRAGE"), duration, GetRageProgress());
}

// ---- the rage

void BloodLustHindrance::Tick() {
    // Once full, the rage goes on rising by 3 a second. After a rise by 6, so after 2 seconds, the aircraft blows up.
    constexpr float haste = 3, lastStretch = 6;
    Hindrance::Tick();
    if (VaskTime::isPaused) return;
    // Stands before the test of active because the shaking belongs to the symptoms, before the
    // rage starts.
    if (!untilStart.IsEmpty() && !affectedWingman->alreadyDeadOrGone) Shake(shakeStartPoint);
    if (!active || !IsGameplay()) return;
    // From here on UpdateRage is skipped, so a player who comes near changes nothing, and bar and
    // particles keep their last look. With an explosionTime of 40, the blast comes at 46.
    if (!willExplodeSoon) return UpdateRage();
    explosionTimer += haste * DeltaTime();
    if (explosionTimer >= settings.explosionTime + lastStretch) TriggerRageExplosion();
}

void BloodLustHindrance::UpdateRage() {
    // Reading the flag also clears it, so the detector must report a player again for the next
    // frame to calm. Calming replaces the rise instead of being added to it: with a calmDownRate
    // of 2, half a second near the pilot takes the timer from 10 to 9.
    explosionTimer += DeltaTime() * (std::exchange(calmingDown, false) ? -settings.calmDownRate : settings.enrageRate);
    ShowRage();
    willExplodeSoon = explosionTimer >= settings.explosionTime;
    if (explosionTimer <= 0) DeActivate();
}

void BloodLustHindrance::ShowRage() const {
    const float rage = GetRageProgress();
    if (progressDisplay) progressDisplay->UpdateFillAmount(rage);
    SetWarningRate(rage);
    if (effectParticleSystems.empty()) return;
    engine::ParticleSystem& blood = *effectParticleSystems.front();
    // At half rage the upper lifetime is 0.85 and the upper size 6.5, with 125 particles as the
    // rate. The lower limits stay fixed, so some small, brief particles remain.
    blood.startLifetime = {0.4f, engine::Lerp(0.7f, 1, rage)};
    blood.startSize = {1.0f, engine::Lerp(3, 10, rage)};
    blood.emission.rate = engine::Lerp(50, 200, rage);
}

// ---- the rage ends

void BloodLustHindrance::DeActivate() {
    constexpr float rewardedTime = 60;          // seconds in which the reward for calming the pilot falls to its minimum
    // Calming the pilot at 20 seconds pays 40 out of 60, and at 70 seconds still 1. After a blast
    // nothing is paid.
    if (active && didNotExplode) Reward(BonusScoreConditionType::TIME, std::max(rewardedTime - hindranceTimer, 1.0f), rewardedTime);
    Hindrance::DeActivate();
}

void BloodLustHindrance::TriggerRageExplosion() {
    Ref effects = EffectsPool::Instance();
    if (const auto blast = effects ? effects->Get(FXPoolDict::BloodlustExplosion, affectedWingman.Get(), RelativeHeight::OVER, nullptr,
                                                  true, RelativeHeight::SAME) : nullptr)
        blast->effectObject->SetPosition(object->Position());
    Sounds::PlayAt(SoundFxLabel::PlayerCrashing, object->Position(), {.alwaysHearable = true});
    // Must come before DeActivate, which would otherwise pay the reward for a calmed pilot.
    didNotExplode = false;
    DeActivate();
    GameController::Instance()->Start(DealDamageAfterDelay(affectedWingman, settings.bombDamage));
    affectedWingman->healthHandler->KillIt(nullptr, true);
}

// Being static and taking its parameters by value, the routine has its own copies of them and can
// outlive the rage that started it.
Routine BloodLustHindrance::DealDamageAfterDelay(Ref<Wingman> bomb, float bombDamage) {
    co_await Seconds(0.25f);
    DamageInfo blast;
    blast.m_Predator = bomb;
    // Read after the wait, so the blast hits enemies at the altitude the camera has by then, not
    // at the one where the aircraft blew up.
    const ALTITUDE* altitude = CameraSystem::Instance()->currentAltitude;
    for (const auto& enemy : GameController::Instance()->activeBattleParticipants->GetPlayerEnemiesOnAltitude(altitude, true)) {
        if (!enemy) continue;
        blast.m_Victim = dynamic_cast<VaskModularUnit*>(&*enemy);
        blast.m_Damage = bombDamage;
        enemy->healthHandler->DealDamage(bombDamage, &blast, false);
    }
    // The rest of the squad dies whatever bombDamage says. Only pilots who are just respawning are
    // spared.
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false))
        if (wingman->state != WingmanState::RESPAWNING) wingman->healthHandler->KillIt(nullptr, true);
}

} // namespace Vask
