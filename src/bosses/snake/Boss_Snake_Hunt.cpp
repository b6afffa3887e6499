/*
 * Runs the first three phases and the laying of eggs. Each phase sets the snake up, then loops
 * frame by frame until its health is below the phase's percentage: rage is advanced first, because
 * speeds, pull and spawn intervals depend on it, then the attack, then the snake's own update.
 * After the loop, a phase takes back what it switched on and closes the scene. Phases 1 and 2 send
 * the snake off through LeaveTheScreen; phase 3 draws it back over the upper edge while the storm
 * begins. Eggs wait in one queue, from which TriggerEggPuke takes the first that is ready.
 */
#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/ForceField.h"
#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "bosses/snake/SnakeEgg.h"
#include "core/time/Waits.h"
#include "engine/particles/ParticleSystem.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// Shows or hides the cinematic bars. While they are shown, no pilot can be hurt, because players expect a cutscene.
void Boss_Snake::ShowBars(bool show) {
    if (Ref bars = CinematicBarsController::OfLevel()) show ? bars->ShowBars(false) : bars->HideBars(true, false, 0);
    // The holds last as long as they are kept here, so an empty list lets pilots be hurt again.
    // This happens even in a level without bars. If bars are shown twice in a row, the new holds
    // exist before the old ones go, which leaves no gap.
    betweenBars = show ? SafetyOfAll() : engine::Blocks();
}

// Keeps all pilots from being hurt, dead ones, too, because they may come back meanwhile.
engine::Blocks Boss_Snake::SafetyOfAll() {
    engine::Blocks safety;
    for (Wingman* wingman : WingmanManager::Instance()->GetLevelWingmen()) safety.push_back(wingman->Hold(Freedom::BE_HURT));
    return safety;
}

// ---- phase 1: the snake pulls players towards it

Routine Boss_Snake::Phase1() {
    BeginPhase(FORCE_FIELD, p1EnrageStartTime, p1EnrageMaxTime, p1HitsTillRetalliation);
    snake->ToggleIdleSound(true);
    snake->ToggleCollision(true);
    EnterOn(p1Splines.front(), p1SnakeSpeedBase);
    Start(DelayedForceFieldActivation());
    for (; !snake->IsSnakeLifeUnderPercentage(p1NextPhaseHpPercentage); co_await NextFrame()) {
        SetForceField(enrageModule.UpdateEnragedFactor(DeltaTime()));
        snake->motionHandler->baseSpeed = enrageModule.Between(p1SnakeSpeedBase, p1SnakeSpeedEnraged);
        AttackStep();
        snake->UpdateSnake(DeltaTime());
    }
    // Has to be set because DelayedForceFieldActivation may still be waiting: if the phase ends
    // after 3 seconds and the delay is 4, the pull would otherwise start a second after it was
    // stopped.
    p1BlockForceField = true;
    StopForceField();
    ToggleGuns(p1AutoWeapons, false);
    CloseScene();
    TriggerSnakeEscape();
    // Not awaited, so the bars go after three seconds, however long the snake takes to leave.
    Start(SmallCinematicBreak());
    co_await LeaveTheScreen();
}

Routine Boss_Snake::DelayedForceFieldActivation() {
    co_await WaitOn(*timeRef, p1DelayTillForceFieldActivation);
    if (p1BlockForceField) co_return;
    p1ForceField->ActivateForceField(ForceField::Force::PULLING, p1ForceFieldBuildUpTime);
    p1ForceFieldFx->Play();
}

// Sets the strength of the pull and its effects. `rage` is 0 to 1.
void Boss_Snake::SetForceField(float rage) {
    // Each pair holds the values at no rage and at full rage. At 0.5, the default pull is 13, the
    // spiral turns at 1400 and 65 lines are emitted.
    constexpr float rotation[] = {800, 2000}, lines[] = {30, 100};
    constexpr Vec2 speed[] = {{-15, -6}, {-22, -16}};
    p1ForceField->SetMaxForce(engine::Lerp(p1ForceFieldStrengthBase, p1ForceFieldStrengthEnraged, rage));
    p1ForceFieldSpiral->rotationOverLife = engine::Lerp(rotation[0], rotation[1], rage);
    p1ForceFieldSpeedLines->startSpeed = {engine::Lerp(speed[0].x, speed[1].x, rage), engine::Lerp(speed[0].y, speed[1].y, rage)};
    p1ForceFieldSpeedLines->emission.rate = engine::Lerp(lines[0], lines[1], rage);
}

void Boss_Snake::StopForceField() {
    p1ForceField->DeactivateForceField();
    p1ForceFieldFx->Stop();
}

Routine Boss_Snake::SmallCinematicBreak() {
    ShowBars(true);
    co_await WaitOn(*timeRef, 3);
    ShowBars(false);
}

// ---- phase 2: the snake swallows aircraft

Routine Boss_Snake::Phase2() {
    BeginPhase(FEEDING, p2EnrageStartTime, p2EnrageMaxTime, p2HitsTillRetalliation);
    EnterOn(p2Splines.front(), p2SnakeSpeedBase);
    snake->SetSwallowsWhole(true);
    snake->Protect(false);
    // Brings the first aircraft at once; without it, the snake would have nothing to swallow until
    // the first interval is over.
    spawnModule.SpawnNextAddsNow();
    ToggleGuns(p2AutoWeapons, true);
    for (; !snake->IsSnakeLifeUnderPercentage(p2NextPhaseHpPercentage); co_await NextFrame()) {
        enrageModule.UpdateEnragedFactor(DeltaTime());
        snake->motionHandler->baseSpeed = enrageModule.Between(p2SnakeSpeedBase, p2SnakeSpeedEnraged);
        spawnModule.CheckForSpawningAdds(enrageModule.Between(p2spawnDurationBase, p2spawnDurationEnraged));
        AttackStep();
        snake->UpdateSnake(DeltaTime());
    }
    snake->StopEating();
    ToggleGuns(p2AutoWeapons, false);
    spawnModule.KillAllAdds();
    ProjectilePool::Instance()->ClearScreenOfProjectiles(faction);
    CloseScene();
    // These bars stay up beyond this phase, and with them the pilots' protection, until Phase3
    // hides them.
    ShowBars(true);
    TriggerSnakeEscape();
    co_await LeaveTheScreen();
}

float Boss_Snake::SignalSwallowForHeal() {
    ShowHeal();
    // The counter is raised after it is read, so the first aircraft gives the full amount. With
    // the defaults that is 250, then 230, and 10 for the thirteenth; from the fourteenth on, the
    // result would be negative and is held at 0.
    return std::max(0.0f, p2HealPerSwallow - p2HealDimishPerSwallow * float(p2SwallowCounter++));
}

// ---- phase 3: the snake hangs from the upper edge

Routine Boss_Snake::Phase3() {
    const BattleArea& area = *BattleArea::Instance();
    const Vec2 middle(area.object->Position());
    BeginPhase(HANGING, p3EnrageStartTime, p3EnrageMaxTime, p3HitsTillRetalliation);
    snake->motionHandler->StandStill(true);
    SetSnake(middle, {0, -1});
    constexpr float reachOfNeck = float(Snake::NECK_ELEMENT_COUNT) * Snake::NECK_ELEMENT_RADIUS;
    // The upper edge of the extended bounds plus the reach of the neck. The snake starts from this
    // height and goes back to it when the phase ends.
    p3RetreatPosition = area.battleAreaExtendedBounds.Max().y + reachOfNeck;
    snake->object->SetPosition({middle.x, p3RetreatPosition, 0});
    snake->SetSnakeLikeMotion(false);
    snake->headRotation = Snake::HeadRotation::PATH;
    strafingTarget->SetPosition({0, p3HeadFightingCenter * area.battleAreaBounds.extents.y, 0});
    snake->Protect(false);
    ShowBars(false);

    while (!snake->SpecialMove(DeltaTime(), 0, p3MoveInOutSpeed)) co_await NextFrame();
    // Only now, with the snake in place, does the swallowing that Phase2 switched on end.
    snake->SetSwallowsWhole(false);
    Start(SlowlyMoveSnakeDownwards());
    for (; !snake->IsSnakeLifeUnderPercentage(p3NextPhaseHpPercentage); co_await NextFrame()) {
        enrageModule.UpdateEnragedFactor(DeltaTime());
        // Grows from 0 to 1 within a second. It scales both the sideways speed and the head's
        // loop, so the head swings out gently instead of jumping onto its path.
        p3StrafingActivityFactor = std::min(p3StrafingActivityFactor + DeltaTime(), 1.0f);
        StrafeSnakeHead(DeltaTime());
        AttackStep();
        snake->UpdateSnake(DeltaTime());
    }
    // Also calls off an egg that is about to be laid, since TriggerEggPuke gives up unless the
    // head is in EGG_PUKE. This has to come before the eggs are killed, or a new one could follow.
    snake->headRotation = Snake::HeadRotation::PATH;
    KillHerBabies();
    CloseScene();
    ShowBars(true);
    Start(LetTheStormBegin());
    CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::MEDIUM, 2);

    for (bool isGone = false; !isGone; co_await NextFrame()) {
        // The reverse of the fade at the start: within a second the loop shrinks to nothing, while
        // the snake already moves up.
        p3StrafingActivityFactor = std::max(p3StrafingActivityFactor - DeltaTime(), 0.0f);
        StrafeSnakeHead(DeltaTime());
        snake->UpdateSnake(DeltaTime());
        isGone = snake->SpecialMove(DeltaTime(), p3RetreatPosition, p3MoveInOutSpeed);
    }
    snake->SetSnakeLikeMotion(true);
}

Routine Boss_Snake::SlowlyMoveSnakeDownwards() {
    constexpr float seconds = 3;
    for (float time = 0; time <= seconds && !p3SkippTrigger; co_await NextFrame()) {
        time += DeltaTime();
        // One unit a second, so about three units in all, or fewer if p3SkippTrigger is set first.
        snake->MoveNeckMovementAnchor(Vec3(0, -DeltaTime(), 0));
    }
}

// Moves the head in a turning loop around a point that goes from side to side.
void Boss_Snake::StrafeSnakeHead(float deltaTime) {
    constexpr float headSpeed = 6;
    const Vec2 lane = InBattleArea({p3SnakeStrafingExtent, p3HeadFightingCenter});
    const float speed = enrageModule.Between(p3SnakeStrafingSpeedBase, p3SnakeStrafingSpeedEnraged) * p3StrafingActivityFactor;
    if (deltaTime > 0) snakeStrafeRight = Strafing(strafingTarget.Get(), snakeStrafeRight, snakeStrafingSpeedCurrent, speed, lane.x, lane.y, 0, 1);

    p3HeadAngle += enrageModule.Between(p3SnakeRotationSpeedBase, p3SnakeRotationSpeedEnraged) * deltaTime;
    p3TiltAngle += p3SnakeSpirographSpeed * deltaTime;
    // The squared sine keeps y between 0 and 1, so the head swings along an arc and back. Untilted
    // and with default axes, it goes from (3.5, 0) through (0, 2) to (-3.5, 0), and returns the
    // same way.
    const Vec2 loop(std::cos(p3HeadAngle), std::pow(std::sin(p3HeadAngle), 2)), tilt(std::cos(p3TiltAngle), std::sin(p3TiltAngle));
    // The tilt's sine is squared as well, so its share never turns negative and this is not a
    // plain rotation. At a quarter turn the arc stands on end: its start at (3.5, 0) has moved to
    // (0, 2).
    const Vec2 deviation(p3SnakeMajorAxis * (loop.x * tilt.x - loop.y * tilt.y * tilt.y), p3SnakeMinorAxis * (loop.y * tilt.x + loop.x * tilt.y * tilt.y));
    const Vec3 goal = strafingTarget->Position() + Vec3(deviation * p3StrafingActivityFactor, 0);
    // The goal may jump, but the target follows it at no more than `headSpeed` units a second.
    snake->motionTarget->SetPosition(engine::MoveTowards(snake->motionTarget->Position(), goal, headSpeed * deltaTime));
}

// ---- its eggs

void Boss_Snake::SetupEggs() {
    for (const Ref<SnakeEgg>& egg : eggs) {
        egg->Setup(*this, {.health = eggHealth, .collisionDamage = eggCollisionDamage, .aircraftId = eggSpawnAircraftId,
                           .spawnDuration = eggSpawnDuration, .circleMaxSize = eggSpawnCircleMaxSize, .spawnMods = eggSpawnMods});
        // The queue keeps each egg for the whole fight and is only reordered later, so a second
        // call would enter all of them twice.
        snakeEggs.push_back(egg);
    }
}

bool Boss_Snake::PukeingAllowed() const { return std::ranges::any_of(snakeEggs, [](const Ref<SnakeEgg>& egg) { return egg->IsReadyToBeUsed; }); }

// Lays an egg, unless the snake's head has been given another task since it turned to the target.
void Boss_Snake::TriggerEggPuke(Vec3 targetPosition) {
    // Cleared before the checks, so it is reset even when no egg is laid.
    eggSpawningActive = false;
    if (snake->headRotation != Snake::HeadRotation::EGG_PUKE) return;
    const auto ready = std::ranges::find_if(snakeEggs, [](const Ref<SnakeEgg>& egg) { return egg->IsReadyToBeUsed; });
    if (ready == snakeEggs.end()) return;
    // Moves the chosen egg to the end, and all that stood behind it to the front. With A in use
    // and B ready, A B C D becomes C D A B. If the chosen egg is already last, nothing moves;
    // either way, back() is the right one.
    std::ranges::rotate(snakeEggs, ready + 1);
    SnakeEgg& egg = *snakeEggs.back();
    egg.Spawn(altitude, eggEjectSpeed, targetPosition, snake.Get());
    egg.object->SetPosition(snake->head->Position());
}

void Boss_Snake::KillHerBabies() {
    // Reaches eggs that were not laid, too, because the queue holds them all.
    for (const Ref<SnakeEgg>& egg : snakeEggs) egg->KillMe();
}

} // namespace Vask
