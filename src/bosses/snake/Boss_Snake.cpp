/*
 * Sets the snake up, orders its six phases and supplies what their scripts share: guns, entry on a
 * flight path, escape, retaliation and the ring of meteors. The boss's own object stands still at
 * the origin, while the Snake it holds does the moving, carries the health and gives the points
 * for focus and speech. BeginPhase and CloseScene belong together, since the first lifts the block
 * on retaliation that the second sets. Phases can run more than once, because a time warp leads
 * from METEORS back to TIME_ZONES.
 */
#include "bosses/snake/Boss_Snake.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/ForceField.h"
#include "bosses/common/MovingObject.h"
#include "bosses/common/Switcher.h"
#include "bosses/snake/Snake.h"
#include "bosses/snake/SnakeEgg.h"
#include "bosses/snake/TimeAnomaly.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "skills/effects/LightningBranch.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

// Needs names some of these fields as strings, so a renamed member has to change there too.
FIELDS(Boss_Snake, Boss, snake, strafingTarget, snakeColliderSizeModifier, snakeHeadPingPongAngle, snakeHeadPingPongSpeed,
       snakeHeadTargetingSpeed, targetChangeDuration, hissingPauseDurationMin, hissingPauseDurationMax, healEffect, meteorStorm,
       meteorStormRadius, meteorStormDamageRadius, meteorStormSizeAdjustDuration, meteorDamageTickDuration, meteorDPS,
       p1NextPhaseHpPercentage, p1EnrageStartTime, p1EnrageMaxTime, p1ForceField, p1ForceFieldFx, p1ForceFieldSpiral, p1ForceFieldSpeedLines,
       p1ForceFieldStrengthBase, p1ForceFieldStrengthEnraged, p1ForceFieldBuildUpTime, p1DelayTillForceFieldActivation, p1SnakeSpeedBase,
       p1SnakeSpeedEnraged, p1HitsTillRetalliation, p2NextPhaseHpPercentage, p2EnrageStartTime, p2EnrageMaxTime, p2SnakeSpeedBase,
       p2SnakeSpeedEnraged, p2HealPerSwallow, p2HealDimishPerSwallow, p2spawnDurationBase, p2spawnDurationEnraged, p2HitsTillRetalliation,
       spawnUnitIDs, spawnPatterns, p3NextPhaseHpPercentage, p3EnrageStartTime, p3EnrageMaxTime, p3HeadFightingCenter, p3MoveInOutSpeed,
       p3SnakeStrafingSpeedBase, p3SnakeStrafingSpeedEnraged, p3SnakeStrafingExtent, p3SnakeMinorAxis, p3SnakeMajorAxis,
       p3SnakeSpirographSpeed, p3SnakeRotationSpeedBase, p3SnakeRotationSpeedEnraged, p3HitsTillRetalliation, eggs, eggTargets, eggHealth,
       eggCollisionDamage, eggSpawnAircraftId, eggSpawnDuration, eggSpawnCircleMaxSize, eggEjectSpeed, eggSpawnMods, p4EnrageStartTime, p4EnrageMaxTime,
       p4RedBolts, p4SnakeSpeedBase, p4SnakeSpeedEnraged, p4AnomalieAnchors, p4DamageAnomaly, p4HealingAnomaly, p4AnomalyLivetime,
       p4AnomalyIntervalDuration, p4AnomalyHealTickDuration, p4AnomalyHealPerSecond, p4DamageDecreaseMod, p4ShootingRateMod,
       p4DamageAmplifierMod, p4SpeedUpFactorPerTimeWarp, p4DamageBuffPerTimeWarp, p4HitsTillRetalliation, zonesText, warpText, p5IntroDuration,
       p5MeteorCountTotal, p5HealingPerMeteroit, p5SnakeWhitenening, p5PauseAfterFinalMeteroit, p5finalMeteorDuration, p5WarpClock,
       p5DelayTillColorizeBack, p5DelayTillEyesActiveBack, eyeEffectLeft, eyeEffectRight, finalMark, leftString, rightString, p6EnrageStartTime,
       p6EnrageMaxTime, p6HitsTillSnakeIsDefeated, p6SpawnUnitIDs, p6SpawnPatterns, p6spawnDurationBase, p6spawnDurationEnraged,
       p6ConversionDPS, p6ConversionDamageTick, deathInitialDelay, outroInitialDelayDuration, outroFallDownDuration, finalExplosion, snakeSlayFx)

BossNeeds Boss_Snake::Needs() const {
    // One entry per script in GeneratePhases, in the same order. The entries match what Preload
    // asks for: splines for FORCE_FIELD, FEEDING and TIME_ZONES, guns in slot 0 for these and
    // METEORS, and shooting patterns up to METEORS.
    return {.phases = {{.ways = 1, .slots = {0}, .patterns = true},
                       {.ways = 1, .slots = {0}, .patterns = true},
                       {.patterns = true},
                       {.ways = 1, .slots = {0}, .patterns = true},
                       {.slots = {0}, .patterns = true},
                       {}},
            .fields = {"snake", "strafingTarget", "healEffect", "meteorStorm", "p1NextPhaseHpPercentage", "p1ForceField", "p1ForceFieldFx",
                       "p1ForceFieldSpiral", "p1ForceFieldSpeedLines", "p2NextPhaseHpPercentage", "p3NextPhaseHpPercentage", "eggs",
                       "eggTargets", "eggSpawnAircraftId", "p4AnomalieAnchors", "p4DamageAnomaly", "p4HealingAnomaly", "zonesText", "warpText", "p5WarpClock",
                       "eyeEffectLeft", "eyeEffectRight", "finalMark", "leftString", "rightString", "finalExplosion", "snakeSlayFx"},
            .clipEvents = {"ReadyToSwallowAgain", "PlayMoutClosingSFX", "AnimTriggerHatch", "AnimTriggerDespawn"}};
}

// The position of a script becomes the phase index that Tick and EndCurrentPhase compare with the
// enum, so both orders must agree.
void Boss_Snake::GeneratePhases() {
    for (const auto script : {&Boss_Snake::Phase1, &Boss_Snake::Phase2, &Boss_Snake::Phase3, &Boss_Snake::Phase4, &Boss_Snake::Phase5, &Boss_Snake::Phase6})
        AddPhase({.script = script});
}

// ---- while the level loads

void Boss_Snake::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    constexpr int poolCount = 5;
    SceneObject* area = BattleArea::Instance()->MissionRelated.Get();
    // Takes the clock out of the boss first. Otherwise Boss::Preload would sort it into the layer in which the boss is drawn.
    VaskUtil::SetParentReset(p5WarpClock.Get(), area);
    Boss::Preload(data, bossEventData);
    maxHealth = Scaled(float(data.health));
    // Scaled rounds to a whole number, so the cast to int drops nothing.
    snake->Initialize(*this, {.colliderSizeModifier = snakeColliderSizeModifier, .totalHp = int(maxHealth), .retaliationLimit = p1HitsTillRetalliation,
                              .pingPongAngle = snakeHeadPingPongAngle, .pingPongRotationSpeed = snakeHeadPingPongSpeed,
                              .targetingRotationSpeed = snakeHeadTargetingSpeed},
                      phases.front().bossPhaseData.effectData, immunities);

    VaskUtil::SetParentReset(strafingTarget.Get(), area);
    VaskUtil::SetParentReset(p1ForceField->object, area);
    p1ForceField->Initialize(p1ForceFieldStrengthBase);
    // BeginPhase uses the phase as an index into this list, so it has to be filled in phase order.
    // It has no entry beyond METEORS.
    for (int phase = FORCE_FIELD; phase <= METEORS; ++phase) patternWeapons.push_back(PrepareShootingPatternWeapons(phase));
    p1Splines = SetupSplines(FORCE_FIELD);
    p2Splines = SetupSplines(FEEDING);
    p4Splines = SetupSplines(TIME_ZONES);

    p1AutoWeapons = phases[FORCE_FIELD].bossWeaponUnits;
    retaliationGun = phases[FORCE_FIELD].WeaponsInSlot(0).front();
    // Retaliate fires this gun by hand, so the gun leaves the automatic weapons, and its own
    // shooting is switched off below. The erase works on a copy, and the phase keeps the gun in
    // its list.
    std::erase(p1AutoWeapons, retaliationGun);
    p2AutoWeapons = phases[FEEDING].WeaponsInSlot(0);
    p4AutoWeapons = phases[TIME_ZONES].WeaponsInSlot(0);
    p5MeteorWeapons = phases[METEORS].WeaponsInSlot(0);
    ToggleGuns({retaliationGun}, false);
    spawnModule = SpawnModule(spawnUnitIDs, poolCount, spawnPatterns, timeRef, faction, false);
    p6SpawnModule = SpawnModule(p6SpawnUnitIDs, poolCount, p6SpawnPatterns, timeRef, faction, true);
    SetupEggs();

    p4DamageAnomaly->SetupFastForward(*this, p4AnomalyLivetime, p4DamageAmplifierMod, p4ShootingRateMod);
    p4HealingAnomaly->SetupRewind(*this, p4AnomalyLivetime, p4AnomalyHealTickDuration, p4AnomalyHealPerSecond, p4DamageDecreaseMod);
    zonesLine = BossLine(CharacterIdentity::AXIS_CEDRIC_WENDEL, {.textMakro = zonesText, .duration = 6, .entryPosition = DialogueBoxDirection::BOTTOM, .portraitExpression = PortraitExpression::ANGRY});
    warpLine = BossLine(CharacterIdentity::AXIS_VARRO_KETTEL, {.textMakro = warpText, .duration = 5, .entryPosition = DialogueBoxDirection::BOTTOM});
    // Keeps the full number, because EndCurrentPhase sets p5MeteorCountTotal to 0 and a time warp
    // can bring the meteors back.
    meteorInitialCount = p5MeteorCountTotal;
    for (const Ref<SceneObject>& string : {leftString, rightString}) {
        VaskUtil::SetParentReset(string.Get(), area);
        auto* line = string->Get<engine::LineRenderer>();
        line->SetWidth(0);
        conversionLightning.push_back(std::make_unique<LightningBranch>(line, Vec2(0), Vec2(0), 1.0f));
    }
    std::vector<engine::Renderer*> onTop = healEffect->object->GetAllInChildren<engine::Renderer>(engine::WithInactive);
    for (const auto& string : conversionLightning) onTop.push_back(string->line.Get());
    LayerManager::SetSortingLayer(onTop, SortingLayers::BATTLEAREA_TOP, RelativeSorting::MIDDLE);
}

// Counts the active players at the moment of the call. Preload stores the result in maxHealth, so
// a later change in their number does not alter that value.
float Boss_Snake::Scaled(float health) const {
    return std::round(BossData::ScaledHealth(health, currentGameDifficulty, int(WingmanManager::Instance()->GetActivePlayers().size())));
}

// ---- in the fight

// The squad's aircraft ignore the snake's touch, because the snake itself decides what a touch does.
void Boss_Snake::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    object->SetPosition(Vec3(0));
    motionHandler->StandStill(true);
    motionHandler->useRelativeMotion = false;
    // A speed of 0 puts the snake at the start of its first way but keeps it waiting there.
    EnterOn(p1Splines.front(), 0);
    for (Wingman* wingman : WingmanManager::Instance()->GetGoodGuys(true, false)) {
        goodGuys.emplace_back(wingman);
        wingman->collisionAbortRules.push_back(+[](const Collider&, const Collider& other) {
            return other.colliderHandler && other.colliderHandler->colliderObject.As<Snake>();
        });
    }
}

// The last phase ends after a number of hits, while the snake's health stays at 1. So the boss's bar shows how many hits are left.
float Boss_Snake::currentHealth() const {
    // With 5 hits needed and 2 landed, 1 - 0.4 leaves 60 percent of maxHealth. The check for a
    // number above 0 prevents a division by zero, since EndCurrentPhase sets it to 0. The snake's
    // real health is returned then.
    if (snake->readyForTheFinalBlow && p6HitsTillSnakeIsDefeated > 0)
        return maxHealth * engine::Clamp01(1 - float(snake->FinalBlowCounter) / float(p6HitsTillSnakeIsDefeated));
    return snake->healthHandler ? snake->healthHandler->hp : 0;
}

SceneObject* Boss_Snake::FocusPoint() const { return snake->head.Get(); }
SceneObject* Boss_Snake::SpeakerPoint(CharacterIdentity) const { return snake->head.Get(); }

void Boss_Snake::Tick() {
    Boss::Tick();
    if (GameController::Instance()->currentGameState() != GameState::GAMEPLAY || currentPhaseIndex < 0) return;
    if (currentPhaseIndex >= TIME_ZONES && meteorStormIsDeadly) HurtAtRing();
    targetChangeTimer += DeltaTime();
    // p5ItIsTimeToEndThis stops the change of targets, while the timer runs on.
    if (!p5ItIsTimeToEndThis && targetChangeTimer >= targetChangeDuration) {
        targetChangeTimer = 0;
        snake->NewHeadTarget(nullptr);
    }
    if ((hissingTimer -= DeltaTime()) > 0 || IsKilled()) return;
    hissingTimer = engine::Random::Play().Float(hissingPauseDurationMin, hissingPauseDurationMax);
    Sounds::Play(SoundFxLabel::BossSteam, {.source = snake->head, .alwaysHearable = true});
}

void Boss_Snake::OnDeactivated() {
    meteorSFX.StopNow();
    SilenceConversion();
    Boss::OnDeactivated();
}

// ---- the order of phases

int Boss_Snake::GetNextPhaseIndex(int lastPhaseIndex) {
    // The flag is read here but not reset. As long as it stays set, METEORS leads back to
    // TIME_ZONES.
    return lastPhaseIndex == METEORS && doingTheTimeWarp ? int(TIME_ZONES) : Boss::GetNextPhaseIndex(lastPhaseIndex);
}

// A time warp repeats phases that the level has started before, so the snake begins the next one at once. Otherwise, it waits
// until the level starts the next phase.
void Boss_Snake::OnPhaseEnd(int phase) {
    if (doingTheTimeWarp) SetTriggerForNextPhase();
    else Boss::OnPhaseEnd(phase);
}

// Skips the phase. In the phase of the meteors, a held Control key brings a time warp, as if the meteors had healed the snake.
void Boss_Snake::EndCurrentPhase() {
    constexpr float warpHealing = 1000;
    constexpr int volleysOfWarp = 20;
    HealthHandler& health = *snake->healthHandler;
    // Brings the health to one point below the given part of the maximum. With 900 of 1000 and a
    // part of 0.6, the damage is 900 - 600 + 1 = 301, which leaves 599. If the health is lower
    // already, say 500, the damage is just 1.
    const auto hurtTo = [&](float part) { health.ForcedDamage(health.hp - std::min(health.hp, part * health.currentMaxHp) + 1, false); };
    switch (currentPhaseIndex) {
        case FORCE_FIELD:
            hurtTo(p1NextPhaseHpPercentage);
            p1BlockForceField = true;
            return StopForceField();
        case FEEDING:
            hurtTo(p2NextPhaseHpPercentage);
            snake->headRotation = Snake::HeadRotation::TARGETING;
            return;
        case HANGING:
            hurtTo(p3NextPhaseHpPercentage);
            p3SkippTrigger = true;
            return;
        case TIME_ZONES: return health.ForcedDamage(health.currentMaxHp, false);
        case METEORS: {
            using engine::Key;
            const bool warps = engine::Input::IsHeld(Key::LeftControl) || engine::Input::IsHeld(Key::RightControl);
            if (warps) health.Heal(warpHealing, nullptr);
            else health.hp = 1;
            // The two outcomes differ in health and in the number of meteors that count as
            // arrived. With the key it is 1000 points of healing and 20 meteors, without it a
            // health of 1 and none.
            p5MeteorsReachedCounter = warps ? volleysOfWarp : 0;
            p5MeteorCountTotal = 0;
            p5SkippTrigger = true;
            return;
        }
        case CONVERSION: p6HitsTillSnakeIsDefeated = 0; return;
        default: return;
    }
}

// ---- what several phases do

void Boss_Snake::BeginPhase(Phase phase, float enrageStart, float enrageMax, int hitsTillRetaliation) {
    retaliationBlocked = false;
    snake->retaliationLimit = hitsTillRetaliation;
    enrageModule.Reset(enrageStart, enrageMax);
    shootingPatternModule.Reset(patternWeapons[phase]);
    // TriggerSnakeEscape leaves a StraightMotion whose end check is blocked. It would not end by
    // itself and would carry the snake on into the new phase.
    snake->motionHandler->UnregisterAllBaseMotionOfType(typeid(StraightMotion));
}

// The snake and both targets have to start from the same point, or the snake would begin by
// following a target left at an old place.
void Boss_Snake::SetSnake(Vec2 position, Vec2 lookDirection) {
    snake->SetToPosition(position, lookDirection);
    strafingTarget->SetPosition(Vec3(position, 0));
    snake->motionTarget->SetPosition(Vec3(position, 0));
}

static Vec2 FlyInDirection(const std::vector<FlightPoint>& way) {
    if (way.empty()) return {0, 0};
    // The samples towards the next loop point are used if the first point loops and has at least
    // two of them, otherwise those of the plain path. Samples (0, 10) and (0, 8) give (0, -1), and
    // fewer than two give no direction.
    const std::vector<Vec2>& samples = way.front().totalLoopCount > 0 && way.front().toNextLoopPoint.size() > 1 ? way.front().toNextLoopPoint : way.front().toNextPathPoint;
    return samples.size() > 1 ? VaskMath::Normalize(samples[1] - samples[0]) : Vec2(0);
}

void Boss_Snake::EnterOn(const BossFlight& way, float speed) {
    const Vec2 direction = FlyInDirection(*way);
    // Starts the snake behind the first point, by the radius of its first collider. With a point
    // at (0, 10), a direction of (0, -1) and a radius of 2, it starts at (0, 12). The way needs at
    // least one point, because front() is read without a check.
    SetSnake(way->front().position - direction * snake->colliderHandler->Colliders.front()->mainColliderRadius, direction);
    snake->motionHandler->baseSpeed = speed;
    snake->StartNewSplineMotion(std::make_shared<FollowSplineMotion>(snake->motionTarget->Get<MovingObject>(), FACING::NONE, 270.0f, way, FollowSplineMotion::Options{}));
    snake->headRotation = Snake::HeadRotation::PATH;
}

bool Boss_Snake::AttackStep() {
    // Returns before the module's update, so the pattern stands still while an egg is on its way
    // or the snake is out of view.
    if (eggSpawningActive || snake->IsSnakeOutsideVisibleArea()) return false;
    const bool hasPlayed = shootingPatternModule.Update();
    ControlHead();
    return hasPlayed;
}

void Boss_Snake::ControlHead() {
    const int signal = shootingPatternModule.signal;
    // Reacts when the signal changes, so a PUKE_EGG that outlasts its egg does not start another.
    // One that comes while PukeingAllowed is false is dropped, not kept for later.
    if (signal < HEAD_FIX || signal > PUKE_EGG || signal == shootingPatternModule.previousSignal) return;
    if (signal != PUKE_EGG) {
        // The signals from HEAD_FIX up to PUKE_EGG are cast straight to HeadRotation, so the
        // numbers of both enums have to be kept in step.
        snake->headRotation = Snake::HeadRotation(signal);
    } else if (PukeingAllowed()) {
        eggSpawningActive = true;
        snake->PrepareEggSpawn(eggTargets[eggTargetPointer++ % eggTargets.size()].Get());
    }
}

void Boss_Snake::ToggleGuns(const Guns& guns, bool enabled) {
    for (const Ref<BossWeapon>& gun : guns) gun->shootingHandler->ToggleShooting(enabled, true);
}

void Boss_Snake::CloseScene() {
    // An egg cut short by the end of a phase would otherwise leave this set, and AttackStep would
    // return early from then on.
    eggSpawningActive = false;
    snake->Protect(true);
    snake->ResetRetaliationCounter();
    retaliationBlocked = true;
}

// Sends the snake straight on. This motion does not end when the head has left the screen, because the tail has to leave, too.
void Boss_Snake::TriggerSnakeEscape() {
    const BattleArea& area = *BattleArea::Instance();
    const Vec3 head = snake->head->Position();
    // Inside the extended area, the snake keeps to the line from its head to its motion target.
    // Outside, it goes away from the centre: a head at (0, 12) and a centre at (0, 0) give the way
    // (0, 12), so it does not cross the field again.
    const Vec2 way(area.IsInsideBattleAreaExtended(head) ? snake->motionTarget->Position() - head : head - area.object->Position());
    auto escape = std::make_shared<StraightMotion>(snake->motionTarget->Get<MovingObject>(), way, FACING::NONE);
    escape->BlockMotionEndCheck = true;
    snake->motionHandler->UnregisterCurrentBaseMotion();
    snake->motionHandler->ImmediateBehaviourChange(std::move(escape));
    snake->headRotation = Snake::HeadRotation::PATH;
}

// Moves the snake off the screen. No pilot can be hurt meanwhile, because the snake may still pass through the squad when the
// cinematic bars are gone.
Routine Boss_Snake::LeaveTheScreen() {
    // The protection lasts as long as this local does, until the routine ends or is dropped.
    const engine::Blocks safety = SafetyOfAll();
    do {
        snake->UpdateSnake(DeltaTime());
        co_await NextFrame();
    } while (!snake->IsSnakeOutsideVisibleArea());
}

// Fires one shot from `sourcePosition`, where the snake was hit, in this direction. While the snake hangs from the upper edge,
// the shot goes roughly downwards instead.
void Boss_Snake::Retaliate(Vec2 sourcePosition, Vec2 direction) {
    Weapon* gun = retaliationGun->defaultWeapon();
    if (retaliationBlocked || !gun) return;
    // An angle of 0 points straight up, so 120 to 240 spreads the shot by up to 60 degrees to
    // either side of straight down. A direction of (0, -1) likewise gives half a turn.
    const float angle = currentPhaseIndex == HANGING ? engine::Random::Play().Float(120, 240) : engine::SignedAngle({0, 1}, direction);
    retaliationGun->object->SetPosition(Vec3(sourcePosition, 0));
    retaliationGun->object->SetAngles({0, 0, angle});
    gun->ForcedSingleProjectileSpawn(0);
}

void Boss_Snake::ShowHeal() const {
    // A heal that arrives while the effect still runs neither restarts it nor plays the sound a
    // second time.
    if (healEffect->IsPlaying()) return;
    healEffect->Play();
    Sounds::Play(SoundFxLabel::SnakeHeal, {.source = snake->head, .alwaysHearable = true});
}

// ---- the ring of meteors

Routine Boss_Snake::LetTheStormBegin() {
    // Half the diagonal of the field plus 3, so the ring starts beyond the corners: extents of 8
    // and 6 give 10 + 3 = 13.
    const float outside = glm::length(Vec2(BattleArea::Instance()->battleAreaBounds.extents)) + 3;
    SetRingRadius(outside);
    meteorStorm->object->SetActive(true);
    meteorStorm->Play();
    // Damage begins together with the closing. HurtAtRing measures against
    // meteorStormDamageRadius, not against the radius the ring has at the moment.
    meteorStormIsDeadly = true;
    meteorSFX = Sounds::Play(SoundFxLabel::SnakeMeteorRing, {.source = object, .follow = false, .alwaysHearable = true});
    for (Tween closing(*timeRef, meteorStormSizeAdjustDuration); closing; co_await closing.Next())
        SetRingRadius(engine::Lerp(outside, meteorStormRadius, closing.Part()));
}

void Boss_Snake::SetRingRadius(float radius) const {
    // WithInactive matters, since LetTheStormBegin sets the first radius before it activates the
    // storm.
    for (engine::ParticleSystem* part : meteorStorm->object->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) part->shape.radius = radius;
}

void Boss_Snake::HurtAtRing() {
    // One tick deals the damage of its whole duration: 20 per second and ticks of 0.5 seconds give
    // 10. Time beyond the tick is dropped when the timer returns to 0.
    if ((meteorDamageTimer += DeltaTime()) <= meteorDamageTickDuration) return;
    meteorDamageTimer = 0;
    for (const Ref<Wingman>& wingman : goodGuys) {
        // The distance is taken from the world's origin, where Spawn has put the boss, so the ring
        // has to stay centred there. Pilots who are gone or dead are passed over, as are those
        // inside the radius.
        if (!wingman || wingman->IsDead || glm::length(Vec2(wingman->object->Position())) < meteorStormDamageRadius) continue;
        dmgInfoDebuff.SetInfo(this, wingman.Get(), snake->colliderHandler->Colliders.front().get());
        wingman->healthHandler->DealDamage(meteorDPS * meteorDamageTickDuration, &dmgInfoDebuff, false);
    }
}

} // namespace Vask
