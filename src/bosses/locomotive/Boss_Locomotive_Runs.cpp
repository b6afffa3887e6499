#include "bosses/locomotive/Boss_Locomotive.h"

#include "bosses/common/BossWeapon.h"
#include "core/VaskMath.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/FlightPathData.h"
#include "engine/draw/Camera.h"
#include "engine/content/Template.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// Seconds in which a warning sign pops in or out. The true sign shows where the train will come from, false ones distract.
static constexpr float trueSignPop = 0.25f, falseSignPop = 0.4f;

// ---- signs

void Boss_Locomotive::SetupSigns() {
    constexpr std::size_t decoys = 3;
    const auto make = [this] {
        SceneObject* sign = engine::Instantiate(warningSignPrefab->Root(), GameController::Instance()->hudManager->activeHUDRect->object);
        sign->SetLocalScale(0);
        return sign->Get<SignController>();
    };
    warningSign = make();
    while (distractingSigns.size() < decoys) distractingSigns.emplace_back(make());
}

void Boss_Locomotive::ShowSign(SignController& sign, Vec2 place, Vec2 direction, float pop, Sound sound) {
    constexpr float blinksASecond = 3;
    sign.place = place;
    sign.ActivateSign(direction, currentWarningDuration, pop, sound, blinksASecond);
    PlaceSign(&sign);
    shownSigns.emplace_back(&sign);
}

// Puts a warning sign, real or a decoy, as near as possible to its place in the world, but always on the screen. Called in every
// frame, because on tablets the view pans.
void Boss_Locomotive::PlaceSign(const Ref<SignController>& sign) const {
    if (!sign || sign->state == SignController::SignState::INACTIVE) return;
    const engine::RectTransform& hud = *GameController::Instance()->hudManager->activeHUDRect;
    const Vec2 local = hud.ScreenToLocal(Vec2(CameraSystem::Instance()->gameCamera->WorldToScreen(Vec3(sign->place, 0)))).value_or(Vec2(0));
    const Vec2 room = glm::max(hud.Size() / 2.0f - warningSignEdgeDistance, 0.0f);
    sign->object->Get<engine::RectTransform>()->SetAnchoredPosition(glm::clamp(local, -room, room));
}

// ---- a run: warning, crossing, pause

bool Boss_Locomotive::WarningDisplayed() {
    if (!std::ranges::all_of(shownSigns, [](const Ref<SignController>& sign) { return sign->trainStart; })) return false;
    shownSigns.clear();
    SpareWagons(false);
    for (const Ref<MovingAnchor>& anchor : train) anchor->motionHandler->StandStill(false);
    return true;
}

bool Boss_Locomotive::TrainLeftScreen() {
    const float outOfSight = 1.1f * VaskMath::SqrMagnitudeNoZ(CameraSystem::Instance()->gameCameraBounds.extents);
    return std::exchange(skipTrigger, false) || std::ranges::all_of(train, [&](const Ref<MovingAnchor>& anchor) {
        return anchor->motionHandler->motionHasEnded && VaskMath::SqrMagnitudeNoZ(anchor->object->Position()) >= outOfSight;
    });
}

bool Boss_Locomotive::ScheduleDelayed() {
    if ((delayTimer += DeltaTime()) <= currentDelay) return false;
    delayTimer = 0;
    return true;
}

// Speeds the train up if a straight run, from the side or from below, begins lower on the screen than all players, because they
// cannot hit a train behind them. Slows the train down once the locomotive has left the battle area.
void Boss_Locomotive::CheckLeftScreen() {
    const Vec3 place = locomotive->object->Position();
    const bool isInside = BattleArea::Instance()->IsInsideBattleArea(place);
    if (locomotiveLeftScreenState == LeftScreenState::RESET && isInside) {
        locomotiveLeftScreenState = LeftScreenState::ENTERED;
        const auto isBelow = [&](const PlayerAircraft* player) { return player->object->Position().y < place.y; };
        if (currentPhaseIndex == 0 && std::ranges::none_of(WingmanManager::Instance()->GetLivingPlayers(), isBelow))
            targetedSpeed *= p1NoInteractionFastHorizontalTransitFactor;
    } else if (locomotiveLeftScreenState == LeftScreenState::ENTERED && !isInside) {
        locomotiveLeftScreenState = LeftScreenState::INACTIVE;
        targetedSpeed *= locomotiveLeftScreenSpeedFactor;
    }
}

bool Boss_Locomotive::EnoughWagonsDestroyedForPhaseEnd() {
    if (destroyedWagonsCount < wagonKillsNeededForTransition) return false;
    DestroyAllActiveAirmines();
    return true;
}

static void ShowWagonGun(const WeakSpot& wagon, bool show) {
    if (!wagon.attachedWeaponSlots.empty()) wagon.attachedWeaponSlots.front()->WeaponAt(0)->object->SetActive(show);
}

// ---- straight runs

void Boss_Locomotive::Phase1PhaseSetup(BossPhase&) {
    destroyedWagonsCount = 0;
    wagonKillsNeededForTransition = phase1WagonkillsNeeded;
    locomotiveLeftScreenSpeedFactor = phase1LocomotiveLeftScreenSpeedFactor;
    currentAnimationSpeedUpFactor = phase1AnimationSpeedUpFactor;
    delayMin = phase1LocEntryDelayMin;
    delayMax = phase1LocEntryDelayMax;
    leaveFireTrail = autoAdjustSpeed = true;
    BeginAirMineWaves(phase1spawnedAirminesCount, phase1AirMineRateMinMax);
    airMineSpawnTimer = airMineSpawnTiming;
    object->SetAngles(Vec3(Vec2(object->Angles()), 0));
    SetupFireTrailWeapons();
    for (const Ref<WeakSpot>& wagon : wagons) ShowWagonGun(*wagon, false);
    Voice(SoundFxLabel::AircraftAirExplosion, false);
    Phase1SubPhaseTransition();
    currentPhaseTarget = WingmanManager::Instance()->GetRandomPlayerTarget(nullptr);
}

BossSubPhase* Boss_Locomotive::Phase1SubPhaseTransition() {
    currentDelay = engine::Random::Play().Float(delayMin, delayMax);
    Vec2 direction;
    const Vec2 entryPoint = SelectNearestEntryPoint(direction);
    const bool isHorizontal = direction.y == 0;
    currentMaxSpeed = isHorizontal ? phase1MaxSpeedHorizontal : phase1MaxSpeedVertical;
    warningBaseDuration = isHorizontal ? phase1BaseWarningDurationHorizontal : phase1BaseWarningDurationVertical;
    currentWarningDuration = warningBaseDuration / float(destroyedWagonsCount + 1);
    phases[0].baseSpeed = targetedSpeed = engine::Lerp(isHorizontal ? phase1SpeedHorizontal : phase1SpeedVertical, currentMaxSpeed, Losses());
    SetTrainSpeed(targetedSpeed);

    StartNewMotion(entryPoint, direction);
    ShowSign(*warningSign, entryPoint, direction, trueSignPop, warningSFX);
    SpareWagons(true);
    locomotiveLeftScreenState = LeftScreenState::RESET;
    return phases[0].currentSubPhase;
}

// Returns where the next straight run begins, and sets its direction: at a player, from the edge that is nearer to that player.
Vec2 Boss_Locomotive::SelectNearestEntryPoint(Vec2& direction) {
    const bool isHorizontal = horizontalEntryCounter < horizontalEntriesBeforeVertical;
    horizontalEntryCounter = isHorizontal ? horizontalEntryCounter + 1 : 0;
    currentPhaseTarget = WingmanManager::Instance()->GetRandomPlayerTarget(currentPhaseTarget.Get());
    const Vec2 target = currentPhaseTarget && currentPhaseTarget->target ? Vec2(currentPhaseTarget->target->transform()->Position()) : Vec2(0);

    const engine::Bounds& view = CameraSystem::Instance()->gameCameraBounds;
    const int along = isHorizontal ? 0 : 1, across = 1 - along;
    const float margin = isHorizontal ? locomotiveRadius / 2 : locomotiveRadius;
    Vec2 entry;
    direction = Vec2(0);
    direction[along] = -VaskMath::Sign(target[along]);
    entry[along] = -direction[along] * (view.extents[along] + 2 * locomotiveRadius);
    entry[across] = VaskMath::Clamp(target[across], view.Min()[across] + margin, view.Max()[across] - margin);
    return entry;
}

bool Boss_Locomotive::Phase1EndCondition() {
    if (!EnoughWagonsDestroyedForPhaseEnd()) return false;
    Start(CrankUp());
    ProjectilePool::Instance()->ClearScreenOfProjectiles(faction);
    return true;
}

Routine Boss_Locomotive::CrankUp() {
    co_await WaitOn(*timeRef, 0.5f);
    Animate("Phase_2_Intro");
}

// ---- winding runs

void Boss_Locomotive::Phase2PhaseSetup(BossPhase& phase) {
    constexpr float firstWaveLater = 2;
    object->SetPosition(Vec3(0));
    object->SetAngles(Vec3(0));                         // a cutscene may have turned the boss
    motionHandler->StandStill(true);
    destroyedWagonsCount = 0;
    wagonKillsNeededForTransition = phase2WagonkillsNeeded;
    currentMaxSpeed = phase2MaxSpeed;
    phase2BaseSpeed = phase.baseSpeed;
    locomotiveLeftScreenSpeedFactor = phase2LocomotiveLeftScreenSpeedFactor;
    currentAnimationSpeedUpFactor = phase2AnimationSpeedUpFactor;
    usedDistractorCount = 1;
    warningBaseDuration = currentWarningDuration = phase2BaseWarningDuration;
    delayMin = phase2LocEntryDelayMin;
    delayMax = phase2LocEntryDelayMax;
    BeginAirMineWaves(phase2spawnedAirminesCount, phase2AirMineRateMinMax);
    airMineSpawnTimer = -firstWaveLater;
    ArmWagons(phase);
    PurgeAllDebuffs();
    Phase2SubPhaseTransition();
    skipTrigger = false;
}

// Gives guns and new health to the wagons that are left.
void Boss_Locomotive::ArmWagons(const BossPhase& phase) {
    for (const Ref<BossWeapon>& gun : phase.bossWeaponUnits) phase2WeaponReady.push_back({gun});
    const int players = int(WingmanManager::Instance()->GetActivePlayers().size());
    const float health = phase2WagonHealth + float(phase.bossPhaseData.difficultyModule.HealthBonus(currentGameDifficulty, players));
    for (const Ref<WeakSpot>& wagon : wagons) {
        if (wagon->healthHandler->hp <= 0) {
            wagon->ToggleWeakSpot(false, true);         // the start of the phase has switched on dead wagons, too
            continue;
        }
        maxHealth += health - wagon->healthHandler->hp;
        wagon->healthHandler->SetSpawnHP(health, health);
        wagon->onWeakSpotDestroyed.Add(this, &Boss_Locomotive::FireRocketEnginesOnWagonDeath);
        wagon->onWeakSpotDestroyed.Add(this, &Boss_Locomotive::IncreaseDistractorCount);
        ShowWagonGun(*wagon, true);
    }
}

// Chooses a random flight path for the train. The phase's record lists the paths in `ways`, and the last in this list is never
// chosen. False signs show where other paths begin: one at first, and one more for each wagon that is lost, up to three.
BossSubPhase* Boss_Locomotive::Phase2SubPhaseTransition() {
    currentDelay = engine::Random::Play().Float(delayMin, delayMax);
    AutoChangeWeaponTargetForPhaseNow(0);
    std::vector<BossSubPhase*> open;
    for (BossSubPhase& run : phases[1].subPhaseList) open.push_back(&run);
    open.pop_back();
    const auto startOf = [](const BossSubPhase* run) { return run->currentFlightData->front().position; };
    const auto draw = [&] {
        BossSubPhase* drawn = open[std::size_t(engine::Random::Play().Int(0, int(open.size())))];
        std::erase_if(open, [&](const BossSubPhase* other) { return startOf(other) == startOf(drawn); });
        return drawn;
    };

    BossSubPhase* chosen = draw();
    runWay = chosen->currentFlightData;
    ShowSign(*warningSign, startOf(chosen), StartNewSplineMotion(runWay), trueSignPop, warningSFX);
    for (std::size_t i = 0; i < std::min(usedDistractorCount, distractingSigns.size()) && !open.empty(); ++i) {
        const BossSubPhase* decoy = draw();
        ShowSign(*distractingSigns[i], startOf(decoy), GetSplineFlyInDirection(decoy->currentFlightData), falseSignPop, {});
    }

    locomotiveLeftScreenState = LeftScreenState::RESET;
    SpareWagons(true);
    targetedSpeed = engine::Lerp(phase2BaseSpeed, currentMaxSpeed, Losses());
    SetTrainSpeed(targetedSpeed);
    return chosen;
}

// Places the signs, and lets each wagon's gun fire only while that gun is on the screen.
void Boss_Locomotive::LateTick() {
    PlaceSign(warningSign);
    for (const Ref<SignController>& decoy : distractingSigns) PlaceSign(decoy);
    for (auto& [gun, isReady] : phase2WeaponReady) {
        const bool isSeen = gun->object->IsActive() && CameraSystem::Instance()->gameCameraBounds.Contains2D(gun->object->Position());
        if (std::exchange(isReady, isSeen) == isSeen) continue;
        if (isSeen) gun->defaultWeapon()->UseShortenedReloadTime(true);
        gun->shootingHandler->fireState = gun->shootingHandler->isActive = isSeen;
    }
}

} // namespace Vask
