/*
 * Fights the last phase against the two zeppelins and then plays the ship's wreck. Phase3 repeats
 * P3Action until both zeppelins are dead, while the rage level drives the intervals of anchors,
 * enemies and mines. SetupAirMines has to fill the pool first, because SpawnAirMines just draws
 * from it. P3PhaseEnded clears the field and starts Shipwrecked, which burns the ropes, cuts the
 * zeppelins loose, sinks the ship and blows it up, in that order. Explode sets
 * deathThroesFinished, and BlinkRandomly stops on it.
 */
#include "bosses/ship/Boss_Ship.h"

#include "audio/Sounds.h"
#include "bosses/common/Switcher.h"
#include "bosses/ship/AnchorController.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/ShaderManager.h"

namespace Vask {

void Boss_Ship::SetupZeppelins() {
    zeppelinLeft = phases[1].weakSpotList[0];
    zeppelinRight = phases[1].weakSpotList[1];
    zeppelinLeft->healthHandler->OnDeath.Add(this, &Boss_Ship::ZeppelinLExplosion);
    zeppelinRight->healthHandler->OnDeath.Add(this, &Boss_Ship::ZeppelinRExplosion);
    for (const auto& zeppelin : {zeppelinLeftObject, zeppelinRightObject}) shaderManager->RemoveRenderers(zeppelin.Get());
    spawns = SpawnModule(spawnUnitID, SPAWN_POOL_COUNT, spawnSequences, timeRef, FACTION::AXIS, true);
}

// The mines are made once and hang under MissionRelated rather than under the ship, so they do not
// move with it.
void Boss_Ship::SetupAirMines() {
    const Ref<SceneObject> store = BattleArea::Instance()->MissionRelated;
    for (int i = 0; i < AIR_MINE_POOLING_AMOUNT; ++i) {
        auto* mine = engine::Instantiate(airMinePrefab.Get(), store.Get())->Get<SimpleCollidingObject>();
        mine->Setup({.spawner = store, .altitude = &ALTITUDE::HIGH, .faction = faction, .baseHealth = airMineHealth,
                     .collisionDamage = airMineCollisionDamage, .colliderRadius = airMineCollisionRadius, .damageReference = this,
                     .colliderType = ColliderType::AIRCRAFT});
        airMines.emplace_back(mine);
    }
}

// ---- the last phase

Routine Boss_Ship::Phase3() {
    P3PhaseSetup();
    co_await MoveToStation(p3ShipPosition, p3MaxMovementSpeed);
    for (; !P3ZeppelinsDestroyed(); co_await NextFrame()) P3Action();
}

void Boss_Ship::P3PhaseSetup() {
    RestartRage(p3EnrageStartTime, p3EnrageMaxTime, p3AnchorAttackDelayBase);
    for (AnchorController* anchor : Anchors()) anchor->SetAnchorValues(p3AnchorExtensionMax, p3AnchorMaxDeltaAngle, false);
    for (const Ref<WeakSpot>& zeppelin : {zeppelinLeft, zeppelinRight}) zeppelin->colliderHandler->battleAreaCheckTransform = object;
    MoveTheFight(ALTITUDE::MIDDLE, p1BackOffDuration + 1, p3BackgroundScrollSpeed, p1BackOffDuration);
    shootingPatternModule.Reset(p2Weapons);
}

// The rage update comes first, because it sets the intervals that the spawning of enemies and
// mines below works with.
void Boss_Ship::P3Action() {
    UpdateP3EnrageEffect();
    TwoDimensionalStrafing();
    spawns.CheckForSpawningAdds(enemySpawnTimingCurrent);
    SpawnAirMines();
    UpdateShooting();
}

void Boss_Ship::UpdateP3EnrageEffect() {
    UpdateAnchorRage({p3AnchorAttackDelayBase, p3AnchorAttackDelayEnraged}, {p3AnchorPrewarnDurationBase, p3AnchorPrewarnDurationEnraged});
    enemySpawnTimingCurrent = enrage.Between(p3EnemySpawnTimingBase, p3EnemySpawnTimingEnraged);
    airMineSpawnTiming = enrage.Between(p3AirMineSpawnTimingBase, p3AirMineSpawnTimingEnraged);
}

// Spawns mines at intervals, in a ragged row along the upper edge of the screen. Some appear in view.
void Boss_Ship::SpawnAirMines() {
    constexpr float scatter = 2.5f;
    if ((airMineSpawnTimer += DeltaTime()) < airMineSpawnTiming) return;
    airMineSpawnTimer = 0;
    const engine::Bounds area = BattleArea::Instance()->battleAreaBounds;
    const int count = engine::Random::Play().Int(airMineSpawnCountMin, airMineSpawnCountMax + 1);
    for (int i = 0; i < count; ++i) {
        // Goes round the pool: with 10 mines, a counter of 12 gives index 2. The pool has to be
        // larger than the number of mines in flight at once, or one still flying is taken back.
        // KillAllEnemySpawns empties the pool, so this must not run afterwards: the modulo would
        // divide by zero.
        SimpleCollidingObject& mine = *airMines[nextAirMine++ % airMines.size()];
        mine.Spawn(altitude, nullptr);
        mine.faction = faction;
        // Divides the width into equal strips and puts a mine near the middle of each, shifted by
        // 1 to the right. With a width of 20 and 4 mines, the first lies at 2.5 - 10 + 1 = -6.5
        // and the last at 8.5. An upper edge at 5 gives y = 6, which the scatter can push below
        // the edge.
        const Vec2 place((float(i) + 0.5f) * area.Size().x / float(count) - area.extents.x + 1, area.Max().y * 1.2f);
        mine.object->SetPosition(Vec3(place + engine::Random::Play().InsideDisc() * scatter, 0));
    }
}

bool Boss_Ship::P3ZeppelinsDestroyed() { return zeppelinLeft->healthHandler->IsDead() && zeppelinRight->healthHandler->IsDead(); }

void Boss_Ship::P3PhaseEnded() {
    KillAllEnemySpawns();
    DisarmAnchors();
    SilenceCurrentPhase();
    Start(Shipwrecked());
}

void Boss_Ship::KillAllEnemySpawns() {
    spawns.KillAllAdds();
    // std::exchange leaves the member empty, so a second call finds no mines. The damage equals
    // the mine's remaining health.
    for (const Ref<SimpleCollidingObject>& mine : std::exchange(airMines, {}))
        if (!mine->IsDead()) mine->healthHandler->ForcedDamage(mine->healthHandler->hp, false);
}

// ---- the wreck

// Sets a zeppelin on fire. Its burnt spot grows for two seconds, and stays.
Routine Boss_Ship::ZeppelinBurningEffect(Ref<engine::ParticleSystem> fire, Ref<engine::ParticleSystem> burningSpot) {
    for (const auto& effect : {fire, burningSpot}) {
        effect->object->SetActive(true);
        effect->Play();
    }
    co_await WaitOn(*timeRef, 2);
    burningSpot->Pause();
}

Routine Boss_Ship::Shipwrecked() {
    for (const auto& fire : burningRopes) {
        fire->object->SetActive(true);
        fire->Play();
    }
    breakingUp->Activate();
    for (AnchorController* anchor : Anchors()) anchor->Start(anchor->GoSlack());
    co_await WaitOn(*timeRef, 3);
    CutLoose();
    co_await WaitOn(*timeRef, 0.333f);
    co_await Sink();
    co_await Explode();
}

void Boss_Ship::CutLoose() {
    for (const auto& fire : burningRopes) fire->Stop();
    for (const Ref<SceneObject>& rope : ropes) rope->SetActive(false);
    if (bossAnimator) bossAnimator->SetEnabled(false);
    for (const auto& zeppelin : {zeppelinLeftObject, zeppelinRightObject}) {
        // Taken out of the ship, so that the zeppelins neither shrink and tilt with it in Sink nor
        // vanish with its children in Explode.
        zeppelin->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
        Start(DriftAway(zeppelin));
    }
}

Routine Boss_Ship::DriftAway(Ref<SceneObject> zeppelin) {
    for (float pace = 0; zeppelin && zeppelin->IsActive(); co_await NextFrame()) {
        // Grows by 0.05 a second and is full after 20 seconds. After 2 seconds, pace is 0.1 and a
        // zeppelin drifts sideways at 0.3 units a second.
        pace = std::min(1.0f, pace + 0.05f * DeltaTime());
        const bool isRight = zeppelin->LocalPosition().x > 0;
        const Vec3 drift(isRight ? 3 : -3, -CameraSystem::Instance()->GetLevelScrollSpeed(), 0);
        zeppelin->SetPosition(zeppelin->Position() + drift * (pace * DeltaTime()));
        zeppelin->SetLocalAngles(zeppelin->LocalAngles() + Vec3(0, 0, (isRight ? 5.0f : -3.0f) * DeltaTime()));
    }
}

Routine Boss_Ship::Sink() {
    for (const auto& pipes : {pipesLeft, pipesRight}) Start(BlinkRandomly(pipes));
    const Vec3 size = object->LocalScale();
    Vec3 list = object->Angles();
    for (Tween fall(*timeRef, finalcrashDuration); fall; co_await fall.Next()) {
        object->SetLocalScale(size * engine::Lerp(1.0f, finalScaleFactor, fallDownCurve.Evaluate(fall.Part())));
        // From 0, x takes about 1.5 seconds to reach 22 degrees, and y about 0.6 seconds to reach
        // 5. MoveTowards stops at the target, and z keeps its first value.
        list = {engine::MoveTowards(list.x, 22.0f, 15 * DeltaTime()), engine::MoveTowards(list.y, 5.0f, 9 * DeltaTime()), list.z};
        object->SetAngles(list);
    }
}

Routine Boss_Ship::BlinkRandomly(Ref<engine::SpriteRenderer> pipes) {
    // One blink takes alpha from 0 to 1 and back: a part of 0.25 gives 0.5, and a part of 0.5
    // gives 1. The flag is checked between blinks, so a blink that has begun is finished.
    while (!deathThroesFinished)
        for (Tween blink(*timeRef, engine::Random::Play().Float(pipesBlinkDurationMin, pipesBlinkDurationMax)); blink; co_await blink.Next())
            pipes->color.a = 0.5f - 0.5f * std::cos(blink.Part() * 2 * engine::Pi);
}

// The blast scrolls with the ground, and the ship vanishes behind it.
Routine Boss_Ship::Explode() {
    constexpr float untilGone = 0.333f, drifting = 5;
    SceneObject& blast = *finalExplosion->object;
    // Done before the ship's children are switched off below, so that the blast is not among them.
    // The position is set after the change of parent.
    VaskUtil::SetParentReset(&blast, BattleArea::Instance()->MissionRelated.Get());
    blast.SetPosition(object->Position());
    blast.SetLocalScale(2);
    blast.SetActive(true);
    finalExplosion->Play();
    CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::MEDIUM, 1.5f);
    idleSound.StopNow();
    Sounds::Play(SoundFxLabel::BossExplosion, {.source = object, .alwaysHearable = true});

    for (float time = 0; time < untilGone + drifting; time += DeltaTime()) {
        blast.SetPosition(blast.Position() - Vec3(0, CameraSystem::Instance()->GetLevelScrollSpeed() * DeltaTime(), 0));
        // The first frame at or after 0.333 seconds hides the parts. std::exchange sets the flag
        // in the same step, so this happens once, and the order of the two conditions leaves the
        // flag untouched before that time.
        if (time >= untilGone && !std::exchange(deathThroesFinished, true))
            for (SceneObject& part : object->Children()) part.SetActive(false);
        co_await NextFrame();
    }
}

} // namespace Vask
