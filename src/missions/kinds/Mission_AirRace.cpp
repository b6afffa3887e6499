/*
 * Runs a race against one rival aircraft that cannot be destroyed. Initialize creates the rival,
 * and level events later bring it in, move it, and switch its fire or the race's role. Damage to a
 * player speeds up the rival's chase motion and, unless the race is fake, counts as a hit;
 * DoUpdate forgives the hits after a while without damage. The rival, its motion, the role and the
 * offset are static for the level, so that the static place functions can be used without a
 * mission object.
 */
#include "missions/kinds/Mission_AirRace.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/VaskMath.h"
#include "core/constants/Missions.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "core/update/UpdateManager.h"
#include "database/levels/LevelData.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "hud/AntiObfuscator.h"
#include "hud/indicators/HUD_MissionIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "missions/MissionManager.h"
#include "motion/MotionHandler.h"
#include "motion/motions/ChaseMotion.h"
#include "story/text/Language.h"
#include "story/text/Strings.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(Mission_AirRace, Mission)

static std::string HitSymbols(int count) { return std::string(std::size_t(std::max(count, 0)), '>'); }

// ---- set-up

void Mission_AirRace::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    // Throws std::bad_cast if the record is of another kind.
    const auto& record = dynamic_cast<const MissionData_AirRace&>(missionData);
    onlyFake = record.fakeStart;
    positionOffset = record.positionOffset;
    currentPlayerRole = record.playerRole;
    noSlowdown = record.noSlowDown;
    allowedHits = ByDifficulty(record.maxHitsEasy, record.maxHitsMedium, record.maxHitsHard);
    resetDuration = record.useCustomResetTime ? record.customResetTime : GameConstants::Missions::RESET_TIME_HITS;
    SetMissionState(State::Active);
    SetupRaceEnemy(record);

    HUD_MissionIndicator& indicator = *missionManager->missionIndicator;
    indicator.missionProgressText->useOutline = false;
    indicator.BlinkingColor = Color{1, 1, 1, 1};
    // One symbol stands for each allowed hit, so 4 allowed hits show as >>>>.
    missionManager->SetMissionProgress(HitSymbols(allowedHits), 0);
    // The display stays hidden during a fake start; ModifyMission shows it when the race becomes
    // real.
    if (record.fakeStart) indicator.ToggleMissionUiVisibility(false);
}

void Mission_AirRace::RegisterCallbacks(bool listens) {
    if (!missionManager) return;
    Listen(listens, missionManager->onPlayerAircraftDamaged, &Mission_AirRace::OnPlayerAircraftDamaged);
    Listen(listens, missionManager->onLevelFinish, &Mission_AirRace::OnLevelFinish);
}

void Mission_AirRace::SetupRaceEnemy(const MissionData_AirRace& record) {
    constexpr int belowOthers = -30;
    Ref pool = AircraftPool::Instance();
    const std::vector<Aircraft*> made = pool->GenerateAircraftForPrivateUse(record.enemyID, 1, BattleArea::Instance()->object);
    // Without an aircraft `enemy` stays unset, which is why the other methods check it before use.
    if (made.empty()) return;
    Aircraft& rival = *made.front();
    enemy = &rival;
    enemyData = pool->TranslateAircraftID(record.enemyID);
    rival.object->name = "AirRace_Opponent";
    rival.keepOriginalLayers = record.keepOriginalLayers;
    // The rival belongs to the side opposite to the campaign's.
    const bool hauntsAllies = GameController::Instance()->currentLevelData->campaignSide == CampaignFaction::ALLIES;
    rival.Initialize({.faction = hauntsAllies ? FACTION::AXIS : FACTION::ALLIES, .aircraftData = *enemyData, .altitude = record.enemyAltitude,
                      .dropScore = 1, .targetInfo = {.useTargeting = true}});
    LayerManager::Sort(&rival, LayerManager::GetSortingLayerForALtitude(rival.altitude), RelativeSorting::MIDDLE, belowOthers);
    // Shots cannot hurt the rival, so an impact is answered with a flashing shield instead.
    rival.healthHandler->SetImmortal(true);
    rival.OnProjectileImpact.Add(this, &Mission_AirRace::ActivateDamageShield);
    MakeShields(rival);
    rival.shootingHandler->RegisterBehaviour(std::make_shared<BarrageShootingBehaviour>());
    // The rival starts and ends beyond the edge of the battle area, so its colliders must not be
    // limited to it.
    rival.colliderHandler->limitedToBattleArea = false;
    ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(*enemyData, 1);
}

// ---- called by the level's events

void Mission_AirRace::SpawnRaceEnemy() {
    constexpr float returnDuration = 3;
    const Ref<Aircraft> rival = enemy;
    // The exchange lets just the first call through. If the rival is missing, it is not reached,
    // and chaseStarting stays false.
    if (!rival || std::exchange(chaseStarting, true)) return;
    Ref preview = LevelLoadingHelper::Instance();
    // A preview level shows the rival at its usual place at once, instead of letting it fly in.
    rival->object->SetLocalPosition(preview && preview->isPreviewLevelWithRaceEnemy ? GetEnemyRestingPosition() : GetEnemyStartingPosition());
    const auto chase = std::make_shared<ChaseMotion>(rival.Get(), returnDuration);
    // Only a reference: the motion itself is handed to the rival's new life below, so users must
    // check for null.
    enemyChaseMotion = chase.get();
    rival->BeginLife({.part = NewLife::Part::Bystander, .way = chase});
    // Only the rival's modules are updated. Its own update would return it to the pool, and start its sound again after the race.
    UpdateManager::Instance()->StopUpdating(rival->updateListNode);
    if (enemyData->playIdleSound && IsActive()) idleSound = Sounds::Play(enemyData->idleSound, {.source = rival->object, .alwaysHearable = true});
}

void Mission_AirRace::ToggleShooting(bool shootingAllowed) {
    if (const Ref<Aircraft> rival = enemy) {
        // The second argument is true when fire is stopped, and also at the first permission after
        // a stop. For the calls true, false, true, true it is false, true, true, false.
        rival->shootingHandler->ToggleShooting(shootingAllowed, hasBeenForcedToStopShooting || !shootingAllowed);
        // Otherwise the warning of a shot that is not fired any more would stay.
        if (!shootingAllowed) rival->weaponHandler->RenewAllWeapons();
    }
    // Set last, because the call above needs the value from the previous call.
    hasBeenForcedToStopShooting = !shootingAllowed;
}

void Mission_AirRace::UpdateAltitude() {
    if (const Ref<Aircraft> rival = enemy) rival->SetNewAltitude(ALTITUDE::GetEnumFromAltitude(CameraSystem::Instance()->currentAltitude), true, true);
}

void Mission_AirRace::ChangePosition(Vec2 newPosition, bool reset) {
    // After the race the offset stays as it is, so that late level events do not disturb the
    // rival's departure.
    if (state == MissionState::Failed || state == MissionState::Succeeded) return;
    positionOffset = newPosition;
    if (const Ref<ChaseMotion> chase = enemyChaseMotion; chase && reset && IsActive()) chase->ResetStats();
}

void Mission_AirRace::ModifyMission(PlayerRole newPlayerRole, bool instant, bool isStillFake) {
    currentPlayerRole = newPlayerRole;
    const Ref<Aircraft> rival = enemy;
    // Uses the role that was set just above, so the rival jumps to the edge that belongs to the
    // new role.
    if (rival && instant) rival->object->SetLocalPosition(GetEnemyStartingPosition());
    // Behind the squad, the dialogue box would hide the rival and the warnings of its shots.
    if (rival && newPlayerRole == PlayerRole::Evader) AntiObfuscator::KeepInSight(*rival->object);
    const auto* race = Current<Mission_AirRace>();
    // After the race, the rival stays away.
    if (const Ref<ChaseMotion> chase = enemyChaseMotion; chase && race && race->IsActive()) {
        chase->ResetStats();
        if (!isStillFake) chase->doItSmoothly = true;
    }
    // Compares with the old value, so it must come before the assignment below. The display is
    // switched only when the race turns from fake to real or back.
    if (*onlyFake != isStillFake) MissionManager::OfLevel()->missionIndicator->ToggleMissionUiVisibility(!isStillFake);
    onlyFake = isStillFake;
}

// ---- the rival's places

// Returns a place above the middle of the battle area, or below it if `height` is negative. The distance from the middle is
// `height` times half the area's height, plus `radii` times the rival's radius. `offset` shifts the place by so many units at the
// highest altitude, and by less at lower ones.
static Vec3 RivalPlace(float height, float radii, Vec2 offset) {
    const Ref<Aircraft> rival = Mission_AirRace::enemy;
    Ref battleArea = BattleArea::Instance();
    // Gives the middle of the area if there is no rival or no battle area to measure.
    if (!rival || !battleArea) return Vec3(0);
    // Example without offset: with half the area's height at 10 and a radius of 2, height 1 and
    // radii 1.5 give 10 + 3 = 13, which puts the rival wholly outside the edge.
    return Vec3(offset * *rival->altitude->scaleFactor, 0) +
           Vec3(0, height * battleArea->GetCorrespondingBattleAreaExtents(rival->altitude).y + radii * rival->radius(), 0);
}

Vec3 Mission_AirRace::GetEnemyStartingPosition() {
    // Leaves out positionOffset. With the numbers above, the rival starts at 13 for chasing
    // players and at -13 for evading ones.
    return RivalPlace(1, 1.5f, Vec2(0)) * (currentPlayerRole == PlayerRole::Chaser ? 1.0f : -1.0f);
}

Vec3 Mission_AirRace::GetEnemyRestingPosition() {
    // With half the height at 10, this is 9 or -9 before the offset.
    return RivalPlace(currentPlayerRole == PlayerRole::Chaser ? 0.9f : -0.9f, 0, positionOffset);
}

Vec3 Mission_AirRace::GetEnemyAdvancePosition() {
    // Once the race is over, the rival flies off, ahead of the players or behind them. It goes twice as far as usual, to stay out
    // of sight when the players climb, which widens the view.
    if (const auto* race = Current<Mission_AirRace>(); race && race->IsOver()) return GetEnemyStartingPosition() * 2.0f;
    // With the same numbers, a chased rival moves from 9 to 13 and so out of view, while one
    // behind the players closes in from -9 to -7.
    return currentPlayerRole == PlayerRole::Chaser ? RivalPlace(1, 1.5f, positionOffset) : RivalPlace(-0.7f, 0, positionOffset);
}

// ---- hits on the rival

void Mission_AirRace::MakeShields(Aircraft& rival) {
    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab("Prefabs/FX/FX_Aircraft/FX_Impact_Shield");
    // If the prefab cannot be loaded, the list stays empty and impacts show no shield.
    for (int i = 0; pattern && i < SHIELD_COUNT; ++i) {
        SceneObject* shield = engine::Instantiate(pattern, rival.object);
        int top = 0, bottom = 0;
        const RendererTable renderers = LayerManager::SetupBaseRenderers(shield, top, bottom);
        LayerManager::SortRelative(renderers, &rival, RelativeHeight::OVER, RelativeHeight::SAME);
        rival.temporaryRenderer.Add(renderers);
        damageShields.push_back(shield->Get<engine::ParticleSystem>());
    }
}

void Mission_AirRace::ActivateDamageShield(Projectile* projectile, Vec2 direction) {
    constexpr float sameSpot = 1.5f;        // square of the distance, in units, within which only one shield flashes
    const Vec3 place = projectile->object->Position();
    const auto flashesThere = [place](const Ref<engine::ParticleSystem>& shield) {
        // Compares squares, so the limit is a distance of about 1.22 units. Depth is ignored.
        return shield->IsPlaying() && VaskMath::SqrDistanceTo2D(shield->object->Position(), place) < sameSpot;
    };
    // Continuous shots are left out, and so are impacts next to a shield that is still playing;
    // otherwise rapid fire would use up the few shields on one spot.
    if (projectile->continousShot || damageShields.empty() || std::ranges::any_of(damageShields, flashesThere)) return;
    // The shield used longest ago is taken and moved to the back. With six shields, the seventh
    // flash takes the first one again, even if that is still playing.
    const Ref<engine::ParticleSystem> shield = damageShields.front();
    damageShields.pop_front();
    damageShields.push_back(shield);
    // Turns the shield about z only and keeps its other angles. A direction of (0, 1) gives 90 -
    // 90 = 0 degrees, and (1, 0) gives -90.
    shield->object->SetLocalAngles(Vec3(Vec2(shield->object->LocalAngles()), glm::degrees(std::atan2(direction.y, direction.x)) - 90));
    shield->object->SetPosition(place);
    shield->Play();
    Sounds::Play(SoundFxLabel::ImpactShield, {.source = (*enemy)->object});
}

// ---- hits on the players

void Mission_AirRace::OnPlayerAircraftDamaged() {
    using namespace GameConstants::Missions;
    constexpr float staysSlow = 0.2f;       // seconds for which the background keeps its lower speed
    // Damage during the pause after a counted hit is ignored altogether: it neither slows the
    // players nor restarts the wait for forgiveness.
    if (!IsActive() || !*enemy || seperateHitsTimer > 0) return;
    // This part also applies to a fake race, in which the rival gains ground although no hit is
    // counted.
    if (!noSlowdown) {
        const float slowness = currentPlayerRole == PlayerRole::Chaser ? SLOW_BACK_MODIFIER : SLOW_BACK_MODIFIER_EVADING;
        CameraSystem::Instance()->TemporarilyModifyBackgroundScrollSpeed(slowness, SLOW_BACK_DURATION, staysSlow, SLOW_BACK_DEACCELERATION_TIME);
        if (const Ref<ChaseMotion> chase = enemyChaseMotion) chase->SpeedUp();
    }
    // Each hit that gets this far starts the wait for forgiveness anew. With a wait of 5 s, hits
    // at 0 s and 4 s are forgiven together at 9 s.
    resetTimer = 0;
    if (!*onlyFake) CountHit();
}

void Mission_AirRace::CountHit() {
    constexpr float warningDuration = 2;
    seperateHitsTimer = GameConstants::Missions::MIN_TIME_BETWEEN_HITS;
    // Raises the current count first and then the peak, which outlasts forgiveness and is shown at
    // the end.
    maxHitsCounter = std::max(maxHitsCounter, ++totalHitsCounter);
    HUD_MissionIndicator& indicator = *missionManager->missionIndicator;
    indicator.MarkSymbols(totalHitsCounter);
    // With 3 allowed hits, the third one loses the race. Returning here also keeps the division
    // below away from a limit of 0, since the count is at least 1.
    if (totalHitsCounter >= allowedHits) return ChaseLost();
    // With 3 allowed hits this is 0.33 after the first and 0.67 after the second, so that the
    // blinking grows more urgent.
    const float danger = float(totalHitsCounter) / float(allowedHits);
    indicator.TriggerBlinkingMode(danger);
    ScreenEffects::Instance()->ShowWarningMessage(Language::Get(Strings::T_WARNING_AVOID_HITS), HitSymbols(totalHitsCounter), warningDuration,
                                                  GameConstants::Missions::MAX_BLINKING_FREQUENCY * danger, true, true, false);
}

void Mission_AirRace::DoUpdate() {
    const Ref<Aircraft> rival = enemy;
    if (!rival) return;
    rival->enteredBattleArea = rival->EnteredBattleAreaCheck(true);
    // Before the rival has come, the timers stand still.
    if (!chaseStarting) return;
    // resetTimer is not set back here, so this branch is taken at each update until new damage
    // sets it to 0. Repeating it does no harm.
    if (resetTimer >= resetDuration) return ForgiveHits();
    const float step = VaskTime::gameplayAndFX.deltaTime;
    resetTimer += step;
    if (seperateHitsTimer > 0) seperateHitsTimer -= step;
}

void Mission_AirRace::ForgiveHits() {
    // Spares the display needless changes, as this method is called again and again while no
    // damage occurs.
    if (totalHitsCounter > 0) {
        missionManager->missionIndicator->MarkSymbols(0);
        missionManager->missionIndicator->TriggerBlinkingMode(0);
    }
    totalHitsCounter = 0;
    seperateHitsTimer = 0;
}

// ---- the end

void Mission_AirRace::LetRivalFlyOff() {
    if (const Ref<ChaseMotion> chase = enemyChaseMotion) chase->ChaseFailed();
}

void Mission_AirRace::ChaseLost() {
    LetRivalFlyOff();
    if (const Ref<Aircraft> rival = enemy) {
        // The block is kept in a member, so that the hold on the rival's fire lasts beyond this
        // method.
        rivalHasWon = rival->Hold(Freedom::FIRE);
        rival->weaponHandler->RenewAllWeapons();        // so that it stops aiming, too
    }
    Fail();
    // Shows the peak instead of the current count; here the two agree, since the last hit has just
    // raised both.
    missionManager->SetMissionProgress(maxHitsCounter, allowedHits);
    // Runs on the GameController instead of the mission, so that the sound's end does not depend
    // on the mission's own routines.
    GameController::Instance()->Start(EndIdleSoundSoon(this));
}

void Mission_AirRace::OnLevelFinish() {
    EndIdleSound();
    // The peak tells how close the players came to losing, even if those hits have been forgiven
    // since.
    missionManager->SetMissionProgress(maxHitsCounter, allowedHits);
    Succeed();
    // Comes after Succeed: once the race is over, GetEnemyAdvancePosition gives the distant place
    // to which the rival departs.
    LetRivalFlyOff();
}

void Mission_AirRace::EndIdleSound() {
    const Ref<Aircraft> rival = enemy;
    if (rival) idleSound.End(rival->object);
}

Routine Mission_AirRace::EndIdleSoundSoon(Ref<Mission_AirRace> race) {
    co_await WaitInMenu(2);
    // The race may be gone after the wait of 2 s, so the reference is checked before use.
    if (race) race->EndIdleSound();
}

} // namespace Vask
