/*
 * Tests enemies in a full battle: their death and explosions, the sounds around them, their return
 * from the pool and the effect of the difficulty. A test opens a battle, often changing a record
 * in the prepare step first, spawns an enemy, and then steps until the effect shows. Several tests
 * depend on exact timing, so they read a value just before or after a certain frame. Where a loop
 * compares cases, each pass opens a new battle, so that nothing carries over from the one before.
 */
#include "audio/SoundFxHandler.h"
#include "bosses/common/Switcher.h"
#include "database/units/AircraftData.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/SubFormation.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/SpecialDeathHandlers.h"
#include "units/health/WeakSpot.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/BattleArea.h"

using namespace Vask;

namespace {

class EnemiesInBattleTest : public BattleTest {
protected:
    static bool IsHeard(std::string_view group) {
        // A playing sound may have no group, so that is checked before its name is read.
        return std::ranges::any_of(engine::Sound::Playing(), [&](const auto& sound) { return sound.Group() && sound.Group()->Name() == group; });
    }
};

TEST_F(EnemiesInBattleTest, AFormationComesBackWithoutItsWrecks) {
    Open({.prepare = [] { ReadAuthored("weakSpotData: [{localPath: Look, isOptional: true}]", Record<AircraftData>("Bomber")); }});
    Aircraft* bomber = SpawnTarget("Bomber", {3, 2});
    auto* formation = bomber->object->GetInParents<FormationManager>(engine::WithInactive);
    ASSERT_TRUE(formation);
    WeakSpot& spot = *bomber->weakSpots.at(0);
    // The weak spot gets two children that its switcher swaps on destruction: the gun is hidden
    // and the wreck, inactive until then, is shown. Revive has to undo this swap as well as bring
    // back the aircraft.
    SceneObject *gun = Make("Gun", spot.object), *wreck = Make("Wreck", spot.object);
    wreck->SetActive(false);
    spot.replacementAfterDeath = spot.object->Add<Switcher>();
    spot.replacementAfterDeath->switchItems = {{.effectObjects = {}, .objectsToHide = {gun}, .objectsToShow = {wreck}, .soundeffects = {}}};

    spot.DestroyWeakSpot(0);
    ASSERT_TRUE(wreck->IsActiveSelf());
    Kill(bomber);
    // The formation is revived only after its object has gone inactive, so the test covers a real
    // return and not a bomber that is still dying.
    StepUntil([&] { return !formation->object->IsActive(); });

    AircraftPool::Instance()->Revive(*formation);
    EXPECT_EQ(Enemies(), std::vector{bomber});
    EXPECT_TRUE(gun->IsActive());
    EXPECT_FALSE(wreck->IsActive());
    StepUntil([&] { return bomber->subFormation->Holds(bomber); });
}

TEST_F(EnemiesInBattleTest, OnEasyNoEngineFallsAtTheFirstShot) {
    Open({.difficulty = GameDifficulty::EASY});
    for (const auto& engine : SpawnTarget("Mule", {0, 3})->weakSpots) EXPECT_GT(engine->GetCurrentHealth(), 30);
}

TEST_F(EnemiesInBattleTest, AFormationThatComesInASceneIsHeard) {
    Open({.prepare = [] { ReadAuthored("{playIdleSound: true, idleSound: DouglasIdle}", Record<AircraftData>("Bomber")); }});
    // The sounds are loaded and given a second before the cutscene begins, so that the idle sound
    // can be there when the bomber appears.
    Game()->Start(SoundFxHandler::Instance()->LoadSoundGroup(SoundGroup::DOUGLAS, true));
    StepSeconds(1);
    Game()->SwitchGameState(GameState::CUTSCENE);
    SpawnTarget("Bomber", {3, 2});
    Step(2);
    EXPECT_TRUE(IsHeard("DouglasIdle"));
}

TEST_F(EnemiesInBattleTest, WhatTheyDoToTheSquadIsHeard) {
    Open({.wingmen = 1});
    HealthHandler& health = *PlayerPlane()->healthHandler;
    // The small hit has to come first. After the hit of 8 its sound could still be playing, and
    // the check for silence would fail for the wrong reason.
    health.DealDamage(2, nullptr, true);
    EXPECT_FALSE(IsHeard("PlayerCollision")) << "small damage, as of fire and poison, makes no such sound";
    health.DealDamage(8, nullptr, true);
    EXPECT_TRUE(IsHeard("PlayerCollision"));
    Kill(PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE));
    EXPECT_TRUE(IsHeard("PlayerCrashing"));
}

TEST_F(EnemiesInBattleTest, NobodyHasEnteredBeforeTheLevelHasStarted) {
    Open({.takeOff = false});
    ASSERT_FALSE(Game()->levelExecutionManager->hasStarted);
    auto* unit = Make<VaskModularUnit>();
    // The unit is already activated, so the start of the level is all that separates the two
    // checks: the same call must return false before it and true after it.
    unit->SetGotActivated(true);
    Step(2);
    EXPECT_FALSE(unit->EnteredBattleAreaCheck(false));
    StepUntil([&] { return Game()->levelExecutionManager->hasStarted; });
    EXPECT_TRUE(unit->EnteredBattleAreaCheck(false));
}

TEST_F(EnemiesInBattleTest, AHeavyCraftHasSlowedAndTiltedBeforeItExplodes) {
    Open();
    Aircraft* bomber = SpawnTarget("Bomber", {3, 2});
    bomber->motionHandler->baseSpeed = 6;
    // Without the relative motions only the base speed moves the bomber, so the distance covered
    // in one frame shows how far it has slowed.
    bomber->motionHandler->RemoveAllRelativeMotions();
    Step();
    auto* junker = bomber->object->Add<JunkerDeathHandler>();
    // Equal limits take the chance out of the crash time. It lasts one second, or 60 frames, so
    // the 56 frames stepped below end shortly before the explosion.
    junker->timeForCrashDownMin = junker->timeForCrashDownMax = 1;
    junker->PoolingSetup(bomber);
    junker->DealDeath(bomber, 20, 0);
    Step(55);
    const Vec3 before = bomber->object->Position();
    Step();
    // One frame's distance times 60 gives the speed per second. It has dropped from 6 to about
    // 1.2, a fifth, and the nose has tilted by the 20 degrees passed to DealDeath.
    EXPECT_NEAR(glm::distance(bomber->object->Position(), before) * 60, 1.2f, 0.2f);
    EXPECT_NEAR(engine::DeltaAngle(0, bomber->object->Angles().x), -20, 1);
}

TEST_F(EnemiesInBattleTest, AWreckExplodesAsLargeAsItsAircraftWas) {
    Open();
    Aircraft* bomber = SpawnTarget("Bomber", {0, 3});
    Step();
    // The size is read before the kill, because the wreck shrinks as it falls. By the time of the
    // blast it is below 0.7 of this value, and the blast must not take over that smaller scale.
    const float size = bomber->object->Scale().x;
    Kill(bomber);
    const SceneObject* blast = nullptr;
    StepUntil([&] { return (blast = BattleArea::Instance()->object->Find("Explosion_Bomber")); });
    EXPECT_LT(bomber->object->Scale().x, size * 0.7f);
    EXPECT_NEAR(blast->Scale().x, size, 0.01f);
}

TEST_F(EnemiesInBattleTest, ATorchBurnsWhoShootsItDownFromNearby) {
    for (const auto& [distance, hurts] : {std::pair{1.5f, true}, {4.0f, false}}) {
        SCOPED_TRACE(distance);
        Open();
        Steer({0, -1});
        StepSeconds(1.5f);
        // The player has been steered to y = -1, so the torch appears at 0.5 in the first pass and
        // at 3 in the second. Only the nearer one may hurt.
        Aircraft* torch = SpawnTarget("Torch", {0, -1 + distance});
        Step(2);
        // Full health right before the kill makes sure that a later loss comes from the torch's
        // death and not from the flight there.
        ASSERT_EQ(PlayerPlane()->healthHandler->GetCurrentHealthPercentage(), 1);
        Kill(torch);
        Step(2);
        EXPECT_EQ(PlayerPlane()->healthHandler->GetCurrentHealthPercentage() < 1, hurts);
    }
}

TEST_F(EnemiesInBattleTest, NobodyLeavesBeforeTheirExplosionHas) {
    for (const char* enemy : {"Midge", "Spore", "Blink", "Wraith"}) {
        SCOPED_TRACE(enemy);
        Open();
        Aircraft* gone = SpawnTarget(enemy, {0, 3});
        Step();
        Kill(gone);
        EXPECT_GT(StepUntil([&] { return !gone->object->IsActive(); }), 1);
    }
}

TEST_F(EnemiesInBattleTest, OnHardTheirWavesHaveWhatTheLevelSaysForIt) {
    float health[2], damage[2];
    for (const bool isHard : {false, true}) {
        // The Dart's own difficulty settings are cleared, so that only the modifiers of the wave
        // and of the level are compared.
        Open({.difficulty = isHard ? GameDifficulty::HARD : GameDifficulty::NORMAL,
              .timeline = "- {wave: Dart, way: Dive, modifiers: {healthModifier: 2, damageModifier: 2}}",
              .record = "enemiesOnHard: {healthModifier: 3, damageModifier: 1.5}",
              .prepare = [] { Record<AircraftData>("Dart").difficultyModule = {}; }});
        StepUntil([&] { return !Enemies().empty(); });
        health[isHard] = Enemies().front()->healthHandler->currentMaxHp;
        damage[isHard] = Enemies().front()->shootingHandler->damageModifier;
    }
    // The level's modifiers for hard multiply those of the wave and do not replace them: health
    // goes from 2 to 2 * 3 = 6 times the base. Replacing them would give 3, only 1.5 times the
    // value on normal.
    EXPECT_EQ(health[1], health[0] * 3);
    EXPECT_EQ(damage[1], damage[0] * 1.5f);
}

} // namespace
