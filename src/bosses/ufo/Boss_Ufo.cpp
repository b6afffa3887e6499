/*
 * Runs a saucer boss through three phases: turrets, gatlings, then lasers with a rocket. Each
 * phase is a routine that sets up, repeats an action once per frame until its weak spots are
 * destroyed, and then moves on or winds down. shootingPatternModule is shared and gets the guns of
 * the phase at hand. The saucer is moved either by motionHandler or by Approach, so
 * StandStill(true) comes before Approach is used. Clips call the methods at the end for rockets,
 * sounds and the falling slices.
 */
#include "bosses/ufo/Boss_Ufo.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/MoveWithScrollSpeed.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Boss_Ufo, Boss, rocketDummy, P1SinusAngleTopSlice, P1SinusSpeedTopSlice, P1SinusAngleBottomSlice, P1SinusSpeedBottomSlice,
       P1BulletSpeedIncreasePerSlotDestroyed, P1ShootingRateIncreasePerSlotDestroyed, P1DamageIncreasePerSlotDestroyed,
       P2HoveringPosition, P2SinusAngleTopSlice, P2SinusSpeedTopSlice, P2SinusAngleBottomSlice, P2SinusSpeedBottomSlice,
       p2WeaponPrewarmEffects, P3RotationSpeed, P3RotationTimeMin, P3RotationTimeMax, P3RotationAcceleration, launchMissileEveryScnds,
       P3EnragedTime, enragedP3RotationSpeed, enragedMovementSpeedFactor, enragedP3RotationDurationFactor, additionalLasers,
       additionalLasersEndPosition)
METHODS(Boss_Ufo, ShowRocketDummy, LaunchRocket, StartRingFallSound, EndRingFallSound, ShowGroundExplosion, SetFXLayerBelowTopSlice,
        BottomSliceMoveWithScrollSpeed, TopSliceMoveWithScrollSpeed, PlayPhase2IntroSound, PlayPhase3IntroSound, PlayCrashingSound,
        EndUfoBasicSound)

static constexpr char topPath[] = "Boss_UFO_RootTop", bottomPath[] = "Boss_UFO_RootBottom", ringPath[] = "Boss_UFO_RootBottom/Boss_UFO_Bottom";
// Signal in the gatlings' pattern at which their charge effects start.
static constexpr int chargeSignal = 0;
static constexpr std::size_t rocketGun = 2;         // index among the last phase's guns, after the two lasers

BossNeeds Boss_Ufo::Needs() const {
    // The third phase needs three guns because rocketGun is the index of the last one; with fewer,
    // PhaseThreeSetup would read past the list.
    return {.phases = {{.weakSpots = 1, .guns = 1, .ways = 1, .patterns = true},
                       {.weakSpots = 1, .guns = 8, .patterns = true},
                       {.weakSpots = 1, .guns = 3, .ways = 1, .patterns = true}},
            .parts = {topPath, ringPath},
            .fields = {"rocketDummy", "P3RotationAcceleration"},
            .clipEvents = {"LaunchRocket"}};
}

void Boss_Ufo::GeneratePhases() {
    // The order of these calls gives the indices used for phases[] below.
    AddPhase({.script = &Boss_Ufo::PhaseOne, .way = 0});
    AddPhase({.script = &Boss_Ufo::PhaseTwo, .way = 0, .PhaseEnded = &Boss_Ufo::PhaseTwoEnd});
    AddPhase({.script = &Boss_Ufo::PhaseThree, .way = 0, .PhaseEnded = &Boss_Ufo::PhaseThreeEnd});
}

void Boss_Ufo::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    Boss::Preload(data, bossEventData);
    GameController::Instance()->runStatisticsManager->OnDamaged.Add(this, &Boss_Ufo::UnleashLaughter);
    turrets = PrepareShootingPatternWeapons(0);
    gatlings = PrepareShootingPatternWeapons(1);
    lasers = PrepareShootingPatternWeapons(2);
    shootingPatternModule = ShootingPatternModule(turrets, timeRef);
    for (const Ref<BossWeapon>& turret : turrets.weapons)
        if (turret) turret->battleAreaCheckTransform = object;
    // The positions before extension are kept in the same order as the lasers, so that
    // RemoveAdditionalLasers can match them by index.
    for (const Ref<SceneObject>& laser : additionalLasers) {
        additionalLasersStartPosition.push_back(laser->LocalPosition());
        laser->SetActive(false);
    }
}

static MoveWithScrollSpeed* AddIdleScrollMover(SceneObject& slice) {
    auto* mover = slice.Add<MoveWithScrollSpeed>();
    mover->disabled = true;
    return mover;
}

// Shows the turrets' guns, but keeps them from turning until the first phase begins.
void Boss_Ufo::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    topSlice = object->Find(topPath);
    bottomSlice = object->Find(bottomPath);
    bottomSliceSmall = object->Find(ringPath);
    topSliceMoveWithScrollSpeed = AddIdleScrollMover(*topSlice);
    bottomSliceMoveWithScrollSpeed = AddIdleScrollMover(*bottomSlice);
    PlayIdleSound(SoundFxLabel::UFO, topSlice.Get());
    for (const Ref<WeakSpot>& turret : phases[0].weakSpotList)
        for (const Ref<WeaponSlot>& slot : turret->attachedWeaponSlots) {
            slot->object->SetActive(true);
            slot->WeaponAt(0)->ToggleWeaponMovement(false);
        }
}

void Boss_Ufo::Tick() {
    Boss::Tick();
    // RotationTimer drives Sway and is not set back here, while rotationTimer, with a small r,
    // times one turn of Spin.
    RotationTimer += DeltaTime();
}

// ---- phase 1: the turrets

Routine Boss_Ufo::PhaseOne() {
    PhaseOneSetup();
    for (; !phases[0].AllWeakspotsDestroyed(); co_await NextFrame()) PhaseOneAction();
    // Stops the regular motion, which would otherwise move the saucer against Approach.
    // PhaseThreeSetup turns it on again.
    motionHandler->StandStill(true);
    Start(MoveToP2Position());
}

void Boss_Ufo::PhaseOneSetup() {
    for (const Ref<WeakSpot>& turret : phases[0].weakSpotList) {
        turret->onWeakSpotDestroyed.Add(this, &Boss_Ufo::EnragedShooting);
        turret->onWeakSpotDestroyed.Add(this, &Boss_Ufo::CheckWeakspotSFX);
        for (const Ref<WeaponSlot>& slot : turret->attachedWeaponSlots) slot->WeaponAt(0)->ToggleWeaponMovement(true);
    }
}

void Boss_Ufo::PhaseOneAction() {
    Sway(*topSlice, P1SinusAngleTopSlice, P1SinusSpeedTopSlice);
    Sway(*bottomSlice, P1SinusAngleBottomSlice, P1SinusSpeedBottomSlice);
    AutoChangeWeaponTargetForCurrentPhase();
    shootingPatternModule.Update();
}

// The factors multiply with each lost turret: with 1.1, two losses give 1.1 * 1.1 = 1.21 times the
// speed.
void Boss_Ufo::EnragedShooting(bool, DamageInfo*) {
    for (const Ref<BossWeapon>& weapon : currentWeapons()) {
        weapon->shootingHandler->bulletSpeedModifier *= P1BulletSpeedIncreasePerSlotDestroyed;
        weapon->shootingHandler->damageModifier *= P1DamageIncreasePerSlotDestroyed;
    }
    shootingPatternModule.reloadModifier *= P1ShootingRateIncreasePerSlotDestroyed;
}

// Lets a surviving turret make the firing sound, because one turret makes it for all of them.
void Boss_Ufo::CheckWeakspotSFX(bool, DamageInfo*) {
    Sounds::Play(SoundFxLabel::BossMgExpl);
    bool isHeard = false;
    WeaponSlot* survivor = nullptr;
    for (const Ref<WeakSpot>& turret : phases[0].weakSpotList)
        for (const Ref<WeaponSlot>& slot : turret->attachedWeaponSlots) {
            // Destroyed turrets count here too, since their flag is not cleared. isHeard stays
            // false if no slot uses the sound, and then the turrets remain silent.
            isHeard |= slot->weaponSlotData.useSound;
            if (!survivor && turret->GetCurrentHealth() > 0) survivor = slot.Get();
        }
    if (!isHeard || !survivor) return;
    // The slot's data is what this check reads after the next loss, and the weapon has to be told
    // separately.
    survivor->weaponSlotData.useSound = true;
    survivor->WeaponAt(0)->SetUsesSound(true);
}

// Approach both moves the saucer and returns the distance left, so the condition does the work.
// The speed is read per frame and follows a change of phase.
Routine Boss_Ufo::MoveToP2Position() {
    while (Approach(P2HoveringPosition, CurrentPhase()->baseSpeed) > 0.1f) co_await NextFrame();
}

// ---- phase 2: the gatlings

Routine Boss_Ufo::PhaseTwo() {
    // The colliders are off for the whole flight, and the pattern does not advance on the way
    // because Update() is not called before PhaseTwoAction.
    colliderHandler->DisableAllColliders(false);
    shootingPatternModule.Reset(gatlings);
    co_await MoveToP2Position();

    colliderHandler->EnableAllColliders(false);
    for (const Ref<BossWeapon>& gatling : currentWeapons()) gatling->TriggerFirstAppearanceEffects();
    for (; !phases[1].AllWeakspotsDestroyed(); co_await NextFrame()) PhaseTwoAction();
    PhaseTwoActionEnding();
}

void Boss_Ufo::PhaseTwoAction() {
    Sway(*topSlice, P2SinusAngleTopSlice, P2SinusSpeedTopSlice);
    Sway(*bottomSlice, P2SinusAngleBottomSlice, P2SinusSpeedBottomSlice);
    shootingPatternModule.Update();
    // Past this line the code runs when the signal begins, not in each frame that it lasts.
    if (!shootingPatternModule.SignalBegan(chargeSignal)) return;
    for (const auto& effect : p2WeaponPrewarmEffects) {
        if (!effect->object->IsActive()) continue;
        effect->Play();
        Sounds::PlayPrewarm(PrewarmSounds::BossPrewarm, object);
    }
}

// Stops the gatlings from firing, and lets everything pass through the bottom slice, because it is about to fall.
void Boss_Ufo::PhaseTwoActionEnding() {
    for (const Ref<BossWeapon>& gatling : currentWeapons()) {
        gatling->shootingHandler->ToggleShooting(false, true);
        UpdateManager::Instance()->StopUpdating(gatling->defaultWeapon()->updateListNode);
    }
    // The &= leaves a collider off that was off already, and those outside the bottom slice keep
    // their state.
    for (const auto& collider : colliderHandler->Colliders) collider->collisionEnabled &= !collider->anchor->IsChildOf(*bottomSlice);
}

// ---- phase 3: the lasers

Routine Boss_Ufo::PhaseThree() {
    PhaseThreeSetup();
    if (currentGameDifficulty == GameDifficulty::HARD) Start(ExtendAdditionalLasers());
    for (; !phases[2].AllWeakspotsDestroyed(); co_await NextFrame()) PhaseThreeAction();
    co_await PhaseThreeActionEnding();
}

void Boss_Ufo::PhaseThreeSetup() {
    motionHandler->StandStill(false);
    rocketBase = phases[2].bossWeaponUnits[rocketGun];
    rocketBase->UseTrigger();
    rocketBase->shootingHandler->SetNewActivationDelay(0, true);
    shootingPatternModule.Reset(lasers);
    phases[2].weakSpotList.front()->onWeakSpotDestroyed.Add(this, &Boss_Ufo::DestroyLaserGuns);
    enrage.Reset(0, P3EnragedTime);
    currentRotationDuration = engine::Random::Play().Float(P3RotationTimeMin, P3RotationTimeMax);
    rotateClockwise = engine::Random::Play().Value() > 0.5f;
}

void Boss_Ufo::PhaseThreeAction() {
    enrage.UpdateEnragedFactor(DeltaTime());
    motionHandler->speedModifier = enrage.Between(1, enragedMovementSpeedFactor);
    shootingPatternModule.Update();
    Spin();
    // This timer only starts a clip; the shot itself comes when a clip calls LaunchRocket.
    if ((rocketTimer -= DeltaTime()) > 0) return;
    Animate("Appear");
    rocketTimer = launchMissileEveryScnds;
}

// Turns the top slice one way for a random time, then the other way. The curve is read at the
// share of the turn that has passed, so 1 second into a turn of 4 reads it at 0.25; the clamp
// covers the last frame, which can overshoot.
void Boss_Ufo::Spin() {
    rotationTimer += DeltaTime();
    const float speed = enrage.Between(P3RotationSpeed, enragedP3RotationSpeed) *
                        P3RotationAcceleration.Evaluate(engine::Clamp01(rotationTimer / currentRotationDuration));
    topSlice->SetLocalAngles(topSlice->LocalAngles() + Vec3(0, 0, DeltaTime() * (rotateClockwise ? speed : -speed)));
    if (rotationTimer <= currentRotationDuration) return;
    // With times from 2 to 4 seconds and a factor of 0.5, a fully enraged turn lasts 1 to 2
    // seconds.
    currentRotationDuration = engine::Random::Play().Float(P3RotationTimeMin, P3RotationTimeMax) * enrage.Between(1, enragedP3RotationDurationFactor);
    rotationTimer = 0;
    rotateClockwise = !rotateClockwise;
}

void Boss_Ufo::DestroyLaserGuns(bool, DamageInfo*) {
    // Stops before rocketGun, so the two lasers blow up and the rocket's gun does not.
    for (std::size_t gun = 0; gun < rocketGun; ++gun) {
        const BossWeapon& laser = *phases[2].bossWeaponUnits[gun];
        if (Ref blast = EffectsPool::Instance()->Get(FXPoolDict::AircraftExplosionBasicBig, this, RelativeHeight::OVER, laser.object, true, RelativeHeight::SAME))
            blast->effectObject->SetLocalPosition(laser.defaultWeaponSlot()->object->LocalPosition());
    }
}

Routine Boss_Ufo::ExtendAdditionalLasers() {
    co_await WaitOn(*timeRef, 1);
    // The check stops further lasers from coming out once the weak spot is gone. The end positions
    // need at least as many entries as the lasers, or at() throws.
    for (std::size_t i = 0; i < additionalLasers.size() && !phases[2].AllWeakspotsDestroyed(); ++i) {
        additionalLasers[i]->SetActive(true);
        Start(MovePart(additionalLasers[i], additionalLasersEndPosition.at(i), 1));
        co_await WaitOn(*timeRef, 0.15f);
    }
}

// ---- the saucer's end

// The saucer stops spinning and drifts to the middle.
Routine Boss_Ufo::PhaseThreeActionEnding() {
    constexpr float driftSpeed = 2, turnSpeed = 90;
    SpareSquad();
    motionHandler->StandStill(true);
    colliderHandler->DisableAllColliders(false);
    for (const Ref<BossWeapon>& weapon : currentWeapons()) weapon->shootingHandler->ToggleShooting(false, false);
    if (rocketDummy->IsActiveSelf()) {
        rocketDummy->SetActive(false);
        if (Ref blast = EffectsPool::Instance()->Get(FXPoolDict::AircraftExplosionBasicSmall, this, RelativeHeight::OVER, topSlice.Get(), true, RelativeHeight::SAME))
            VaskUtil::SetLayerRecursively(blast->effectObject.Get(), "Gameplay");
    }
    for (float rotationSpeed = 0;; co_await NextFrame()) {
        Vec3 angles = topSlice->LocalAngles();
        // rotationSpeed lives outside the loop body because SmoothDampAngle carries it from frame
        // to frame.
        angles.z = engine::SmoothDampAngle(angles.z, 0, rotationSpeed, 0.1f, turnSpeed, DeltaTime());
        topSlice->SetLocalAngles(angles);
        // Approach has to stand first: it moves the saucer, and after a false angle test && would
        // skip it. DeltaAngle takes the short way round, so 355 degrees counts as 5 off and
        // passes.
        if (Approach({0, 0}, driftSpeed) < 0.5f && std::abs(engine::DeltaAngle(angles.z, 0)) < 10) break;
    }
}

void Boss_Ufo::PhaseThreeEnd() {
    Animate("Phase_2_End");
    idleSound.StopNow();
    if (currentGameDifficulty == GameDifficulty::HARD) Start(RemoveAdditionalLasers());
    ProjectilePool::Instance()->ClearScreenOfProjectiles(FACTION::PLAYER);
}

Routine Boss_Ufo::RemoveAdditionalLasers() {
    co_await NextFrame();
    for (std::size_t i = 0; i < additionalLasers.size(); ++i) {
        // The start position is local, so it is converted when this laser's turn comes, with the
        // parent's place at that moment.
        Start(RemovePart(additionalLasers[i], additionalLasers[i]->Parent()->ToWorld(additionalLasersStartPosition[i]), 1));
        co_await WaitOn(*timeRef, 0.15f);
    }
}

// ---- in every phase

void Boss_Ufo::Sway(SceneObject& slice, float angle, float speed) const {
    // The sine is a turning rate and not an angle, because it is added in each frame. With an
    // angle of 10 and a speed of 2 the rate peaks at 5 degrees per second, and the slice swings
    // over 10 / 2 = 5 degrees in all.
    slice.SetLocalAngles(slice.LocalAngles() + Vec3(0, 0, std::sin(RotationTimer * speed) * angle * 0.5f * DeltaTime()));
}

// Returns what is left after the step: 1 unit away at speed 2 with a frame of 0.1 seconds, the
// saucer moves 0.2 and the result is 0.8.
float Boss_Ufo::Approach(Vec2 place, float speed) {
    const Vec2 next = engine::MoveTowards(Vec2(object->Position()), place, speed * DeltaTime());
    object->SetPosition(Vec3(next, 0));
    return glm::distance(next, place);
}

void Boss_Ufo::UnleashLaughter(UnitType, UnitType victimType, bool, DamageInfo*) {
    // The handler is registered from Preload on, so hits on the squad outside the fight arrive
    // here as well.
    const bool isFriend = victimType == UnitType::WINGMAN || victimType == UnitType::PLAYER;
    if (!isFriend || state == BossState::INACTIVE || IsKilled() || evilLaughter.IsPlaying()) return;
    evilLaughter = Sounds::Play(SoundFxLabel::UFOLaughter, {.source = object});
}

// ---- called by the saucer's clips, which also reach the disabled Boss_Ufo components for other difficulties

void Boss_Ufo::Voice(SoundFxLabel label) const {
    if (IsEnabled()) Sounds::Play(label, {.source = object});
}

void Boss_Ufo::ShowRocketDummy() {
    // Without the weak spot check, a late clip event could show the dummy again after
    // PhaseThreeActionEnding has hidden it.
    if (IsEnabled() && !phases[2].AllWeakspotsDestroyed()) rocketDummy->SetActive(true);
}

void Boss_Ufo::LaunchRocket() {
    // rocketBase is set in PhaseThreeSetup, so a component whose fight never got there stops here.
    if (!rocketBase) return;
    rocketBase->Fire();
    Start(OneFrameDelayedRocketDummyDeactivation());
}

// The dummy is hidden two frames after the shot.
Routine Boss_Ufo::OneFrameDelayedRocketDummyDeactivation() {
    co_await NextFrame();
    co_await NextFrame();
    rocketDummy->SetActive(false);
}

void Boss_Ufo::StartRingFallSound() {
    if (IsEnabled()) RingFall = Sounds::Play(SoundFxLabel::UFORingFall, {.source = bottomSlice, .alwaysHearable = true});
}

void Boss_Ufo::EndRingFallSound() { RingFall.StopNow(); }

void Boss_Ufo::ShowGroundExplosion() {
    Ref effects = EffectsPool::Instance();
    // bottomSlice is set in Spawn together with bottomSliceSmall, so one check covers both and
    // also filters out components that were never spawned.
    const EffectPoolItemRef blast = bottomSlice ? effects->Get(FXPoolDict::AircraftExplosionPlayerDead, nullptr, false) : nullptr;
    if (!blast) return;
    effects->BackToPool(blast, true);
    blast->effectObject->SetPosition(bottomSliceSmall->Position());
    blast->effectObject->SetLocalScale(1);
    LayerManager::SortRelativeOnlyOrder(blast.Get(), bottomSlice->GetAllInChildren<engine::Renderer>(engine::WithInactive), RelativeHeight::OVER, false);
}

void Boss_Ufo::SetFXLayerBelowTopSlice() {
    if (bottomSlice)
        LayerManager::SetSortingLayer(bottomSlice->GetAllInChildren<engine::Renderer>(engine::WithInactive), SortingLayers::ALTITUDE_LOW, RelativeSorting::BOTTOM);
}

void Boss_Ufo::BottomSliceMoveWithScrollSpeed() {
    // The mover is null until Spawn has added it. Separate events let the two slices start
    // drifting at different moments.
    if (bottomSliceMoveWithScrollSpeed) bottomSliceMoveWithScrollSpeed->disabled = false;
}

void Boss_Ufo::TopSliceMoveWithScrollSpeed() {
    if (topSliceMoveWithScrollSpeed) topSliceMoveWithScrollSpeed->disabled = false;
}

void Boss_Ufo::EndUfoBasicSound() {
    if (!topSlice) engine::LogError("UfoSound == NULL");
    idleSound.StopNow();
}

} // namespace Vask
