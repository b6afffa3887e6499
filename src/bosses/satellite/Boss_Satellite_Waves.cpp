/*
 * Runs the satellite's last phase as a frame-by-frame loop and stages both of its endings. Phase3
 * sets up, waits for the antennas and then repeats P3Action, which works out the rage values first
 * and then drives the warning lights, the shooting pattern's signals and the spawning with them.
 * Apart from that loop, bigBangTimer runs down and puts out lamps on its way. BigBANG keeps the
 * squad unharmed while the satellite charges, then kills both sides. If the satellite is beaten,
 * P3PhaseEnded stops its attacks and starts FinalDetonation.
 */
#include "bosses/satellite/Boss_Satellite.h"

#include "audio/SnippetsHandler.h"
#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/labels/CountdownMessage.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

/// The last phase: the satellite fires from its horns, sends out shock waves, and counts down to the "big bang" that kills
/// everybody. Then the end of the fight: the big bang, or the satellite's defeat.
namespace Vask {

// The weak spots are checked before each P3Action, so no further attack step runs once the last of
// them is gone.
Routine Boss_Satellite::Phase3() {
    P3PhaseSetup();
    while (!gunUnfolded) co_await NextFrame();
    motionHandler->StandStill(false);
    for (; !phases[2].AllWeakspotsDestroyed(); co_await NextFrame()) P3Action();
}

void Boss_Satellite::P3PhaseSetup() {
    enrageModule.Reset(p3EnrageStartTime, p3EnrageMaxTime);
    shootingPatternModule.Reset(p3Weapons);
    for (const Ref<SceneObject>& antenna : p3Antenna) Start(UnfoldAntennas(antenna));
    for (const Ref<SceneObject>& lamp : countdownLamps) lamp->SetActive(true);
    ChangeIdleSound(SoundFxLabel::BossIdle3);
}

Routine Boss_Satellite::UnfoldAntennas(Ref<SceneObject> antenna) {
    constexpr float distance = 1.8f, overshoot = 0.2f;
    // Points from the antenna to its parent's origin: an antenna at (3, 4, 0) moves along (-0.6,
    // -0.8, 0). An antenna must not sit at the origin itself, because a zero vector has no
    // direction.
    const Vec3 inwards = -glm::normalize(antenna->LocalPosition());
    Routine unfolding = MovePart(antenna, inwards, 1, distance, overshoot, SoundFxLabel::BossMechanics);
    co_await std::move(unfolding);
    // The first antenna to arrive releases Phase3 for all of them. They start together and take
    // the same time, so none is left far behind.
    gunUnfolded = true;
}

void Boss_Satellite::P3Action() {
    const float step = DeltaTime();
    // Must come first, because the light check and the spawning below use the durations worked out
    // here.
    P3Enrage(step);
    P3CheckForWavePrewarm(step);
    if (!resettingRotation) P3ShootingControl(step);
    spawnModule.CheckForSpawningAdds(p3spawnDurationCurrent);
}

void Boss_Satellite::P3Enrage(float deltaTime) {
    enrageModule.UpdateEnragedFactor(deltaTime);
    motionHandler->baseSpeed = enrageModule.Between(p3SpeedBase, p3SpeedEnraged);
    shootingPatternModule.reloadModifier = enrageModule.Between(1, p3ReloadModifierEnraged);
    p3spawnDurationCurrent = enrageModule.Between(p3spawnDurationBase, p3spawnDurationEnraged);
    // Each blink takes two steps, one for either state of the lights. With a duration of 2 and 4
    // blinks, a step lasts 2 / 8 = 0.25. The blink count must be above 0.
    p3WavePrewarmStepDurationCurrent = enrageModule.Between(p3WavePrewarmDuration, p3WavePrewarmDurationEnrage) / float(2 * p3PrewarmBlinkCount);
}

void Boss_Satellite::P3CheckForWavePrewarm(float deltaTime) {
    // The first test cuts the second one short, so the timer advances only while a warning is
    // running.
    if (!p3TriggerWavePrewarm || (p3WavePrewarmTimer += deltaTime) < p3WavePrewarmStepDurationCurrent) return;
    P3PrewarmLightToggle(p3PrewarmBlinkCounter % 2 == 0);
    p3WavePrewarmTimer = 0;
    // With 3 blinks the counter runs from 0 to 5. Even steps light the small lights and odd steps
    // the central one, so the last step, 5, leaves the central light on again.
    p3TriggerWavePrewarm = ++p3PrewarmBlinkCounter < 2 * p3PrewarmBlinkCount;
}

void Boss_Satellite::P3PrewarmLightToggle(bool toggle) {
    lightCentralPrewarnSignal->color.a = toggle ? 0 : 1;
    for (const Ref<engine::SpriteRenderer>& light : lightSmallPrewarnSignals) light->color.a = toggle ? 1 : 0;
}

void Boss_Satellite::P3ShootingControl(float deltaTime) {
    shootingPatternModule.Update();
    const int signal = shootingPatternModule.signal;
    switch (signal) {
        case NEW_TARGET: ChooseNewTarget(); break;
        case WAVE_POSITION:
            // Counts the frames spent on the way to the wave position. RESUME_MOTION counts them
            // down again, so the boss stands still for as many frames as this signal lasted: after
            // 90 frames here, the 90th frame there lets it go.
            ++p3WaveFrames;
            motionHandler->StandStill(true);
            object->SetPosition(engine::MoveTowards(object->Position(), Vec3(InBattleArea(p3WaveStartPosition), 0), motionHandler->GetSpeed() * deltaTime));
            break;
        case RESUME_MOTION:
            // Climbs from 0 to 1 within one second, so that the boss picks up speed gradually. It
            // climbs during the frames of standing still, too.
            p3AccelerationFactor = engine::MoveTowards(p3AccelerationFactor, 1.0f, deltaTime);
            p3WaveFrames = std::max(p3WaveFrames - 1, 0);
            motionHandler->StandStill(p3WaveFrames > 0);
            motionHandler->speedModifier = p3AccelerationFactor;
            break;
        case WAVE_PREWARM:
            // The signal lasts for several frames. Without this test, each of them would restart
            // the blinking and play the sound again.
            if (!shootingPatternModule.SignalBegan(signal)) break;
            Sounds::Play(SoundFxLabel::BossPrewarmSpecial, {.source = body});
            p3TriggerWavePrewarm = true;
            p3PrewarmBlinkCounter = 0;
            p3WavePrewarmTimer = p3WavePrewarmDuration;         // so that the warning lights begin to blink at once
            break;
        // The flag outlasts its signal: the body keeps turning towards the target through all
        // later signals until RESET_ROTATION comes.
        case ROTATE_TO_TARGET: p3TargetingPlayer = true; break;
        case RESET_ROTATION: p3TargetingPlayer = false; break;
        default: break;
    }
    // Any other signal sets the factor back, so the next RESUME_MOTION starts from a standstill
    // again.
    if (signal != RESUME_MOTION) p3AccelerationFactor = 0;
    if (p3TargetingPlayer) RotateTowardsTarget(*body, p3RotationTargetingSpeed);
    else TurnBodyBack();
}

// ---- the countdown to the big bang

bool Boss_Satellite::UpdateBigBangCountdown() {
    // Leaves bigBangTimer untouched outside the third phase, outside of gameplay and during a
    // skip, so players lose no time then.
    if (currentPhaseIndex != 2 || GameController::Instance()->currentGameState() != GameState::GAMEPLAY || SkipHandler::IsSkippingActive()) return false;
    bigBangTimer -= DeltaTime();
    const float step = bigBangCountdownDuration / float(bigBangCountdownSteps);
    // With a duration of 60 and 10 steps, a step is 6 long, and number 3 is announced once the
    // timer has fallen to 18. At most one number is announced per call. After number 0 the pointer
    // is -1, and the announcements end.
    if (bigBangStepPointer >= 0 && bigBangTimer <= step * float(bigBangStepPointer)) AnnounceStep();
    return bigBangTimer <= 0;
}

void Boss_Satellite::AnnounceStep() {
    // Takes the number and moves the pointer on in one go, so the same number can't be announced
    // twice.
    const int number = bigBangStepPointer--;
    Ref screen = ScreenEffects::Instance();
    if (number > 0 && screen && screen->countdownMessage) screen->countdownMessage->StartCountdown(number, number, 1, 0);
    // Number 0 has a spoken line as well, though no message on the screen, so countdownLines needs
    // an entry for every number from the first one down to 0. There may be fewer lamps than
    // numbers.
    countdownLines[std::size_t(number)].Say();
    if (std::size_t(number) < countdownLamps.size()) countdownLamps[std::size_t(number)]->SetActive(false);
}

// ---- the big bang, when the countdown reaches zero

static void RumbleAll(const VibrationCurve& curve) { VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, curve, curve); }

// The protection lasts as long as the caller keeps the returned blocks. BigBANG drops them before
// the kill, while P3PhaseEnded stores them in a member.
static engine::Blocks MakeGoodGuysImmortal() {
    engine::Blocks spared;
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(false, false)) spared.push_back(wingman->Hold(Freedom::BE_HURT));
    return spared;
}

Routine Boss_Satellite::BigBANG() {
    engine::Blocks spared = MakeGoodGuysImmortal();
    // Kept in a local variable, so the squad can't use skills until the whole routine has ended.
    const engine::Block skills = GameController::Instance()->Hold(Side::SQUAD, Freedom::USE_SKILLS);
    BeginBigBang();
    Routine approach = MovePart(object, BattleArea::Instance()->object->Position(), 2);
    co_await std::move(approach);

    Charge();
    // Joins the other blocks, so that the leader gets back the freedom to move at the same moment
    // as the squad loses its protection.
    spared.push_back(WingmanManager::Instance()->leader->Hold(Freedom::MOVE));
    co_await WaitOn(*timeRef, 4);
    bigBangPowerUpFx->Stop();
    CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::WEAK, 4);
    if (Ref music = SnippetsHandler::Instance()) music->StopWithBeat();
    // Hides the parts only. The object itself stays active until the last step of the routine.
    for (SceneObject& part : object->Children()) part.SetActive(false);
    co_await WaitOn(*timeRef, 0.5f);

    // The protection has to go before the kill, because it would otherwise still cover the squad.
    spared.clear();
    KillEverybody();
    co_await WaitOn(*timeRef, 0.5f);
    idleSound.StopNow();
    ScreenEffects::Instance()->backgroundFx->EndScreenEffect(bigBangScreenFx.Get());
    object->SetActive(false);
}

void Boss_Satellite::BeginBigBang() {
    Sounds::Play(SoundFxLabel::BossAlarm, {.source = body, .alwaysHearable = true});
    GameController::Instance()->levelExecutionManager->BlockExecution(true);
    currentPhaseState = PhaseState::PAUSED;
    // Makes P3Action skip the shooting control. Otherwise a RESUME_MOTION signal could set the
    // boss moving again.
    resettingRotation = true;
    motionHandler->StandStill(true);
    colliderHandler->DisableAllColliders(false);
    spawnModule.KillAllAdds();
    for (const Ref<BossWeapon>& weapon : currentWeapons()) {
        weapon->weaponHandler->DisableParentedProjectiles(false);
        weapon->shootingHandler->ToggleShooting(false, true);
    }
    // Weak spots have collider handlers of their own, which the call for the boss's handler above
    // doesn't address.
    for (const Ref<WeakSpot>& spot : bossWeakSpotList) spot->colliderHandler->DisableAllColliders(false);
}

void Boss_Satellite::Charge() {
    Show(*bigBangPowerUpFx);
    RumbleAll(VibrationManager::Curves().bossSatellite.killEmAll);
    // Played at a fixed place and not from the boss's object, because the sound goes on after the boss has vanished.
    Sounds::PlayAt(SoundFxLabel::BossSatelliteKillEmAll, object->Position(), {.alwaysHearable = true});
    // This effect has no end of its own. BigBANG ends it after the kill.
    ScreenEffects::Instance()->backgroundFx->StartScreenEffect(bigBangScreenFx.Get(), ScreenFxCanvas::UNTIL_ENDED);
    Ref camera = CameraSystem::Instance();
    camera->Focus(object, 0.333f, -1, 1, false);
    camera->AddZoomPattern(1 / 1.666f, 3, 1.5f, 0.5f, false);
}

// Takes away the players' spare lives first. Otherwise players would be revived, and the level would go on.
void Boss_Satellite::KillEverybody() {
    Ref game = GameController::Instance();
    game->availablePlayerLives = game->availablePlayerExtraLives = 0;
    game->useDeathCam = false;
    if (Ref screens = IngameScreenManager::Instance()) screens->offersContinue = false;

    // A list of its own, so that units which leave the battle's live lists as they die don't
    // disturb the loop.
    ActiveBattleParticipants::Targets victims = game->activeBattleParticipants->GetPlayerRelatedStuff(true);
    std::ranges::copy(game->activeBattleParticipants->activeEnemyAircraft, std::back_inserter(victims));
    for (const Ref<IHasHealthHandler>& victim : victims) {
        if (!victim) continue;
        DamageInfo info;
        info.SetInfo(this, victim->rootUnit.Get(), "", false);
        victim->healthHandler->KillIt(&info, true);
    }
}

// ---- the boss's defeat

void Boss_Satellite::P3PhaseEnded() {
    savedInTheLastSeconds = true;
    motionHandler->StandStill(true);
    colliderHandler->DisableAllColliders(false);
    SilenceCurrentPhase();
    spawnModule.KillAllAdds();
    ProjectilePool::Instance()->ClearScreenOfProjectiles(faction);
    // Kept in a member, because the squad must stay protected after this method returns, while
    // FinalDetonation is running.
    savedSquad = MakeGoodGuysImmortal();
    for (const Ref<SceneObject>& part : toRemoveDuringDeath) part->SetPosition(VaskUtil::FarAway);
    Start(FinalDetonation());
}

// Lets the satellite shake, drift back to the place where its last phase began, and then explode.
Routine Boss_Satellite::FinalDetonation() {
    constexpr float duration = 12.5f, driftSpeed = 2, shake = 0.05f;
    Show(*finalExplosionPrepFX);
    RumbleAll(VibrationManager::Curves().bossSatellite.finalExplode);
    Sounds::Play(SoundFxLabel::BossExplosion, {.source = body, .alwaysHearable = true});

    // Holds the position without the shaking. Each frame's random offset is added to it afresh, so
    // the offsets don't add up and carry the boss off its path.
    Vec3 place = object->Position();
    const Vec3 station(InBattleArea(p3IntroPosition), 0);
    for (float elapsed = 0; elapsed < duration; elapsed += DeltaTime()) {
        place = engine::MoveTowards(place, station, driftSpeed * DeltaTime());
        if (!VaskTime::isPaused) object->SetPosition(place + Vec3(engine::Random::Play().InsideDisc() * shake, 0));
        co_await NextFrame();
    }
    // The boss has drifted by now, so the explosion is moved to where the body ended up.
    finalExplosionBang->object->SetPosition(body->Position());
    RumbleAll(VibrationManager::Curves().bossSatellite.deathExplosion);
    death->Activate();
    idleSound.StopNow();
    deathThroesFinished = true;
}

} // namespace Vask
