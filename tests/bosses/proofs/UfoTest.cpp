/*
 * Checks the ufo's fight: what it drops and pays, how its guns change as it loses parts, and that
 * its defeat costs no lives. Two further tests also open the levels of other bosses and put the
 * player where a boss will appear, to see that there is time to get away. Phases are skipped or
 * ended by hand, and the weapon list belongs to the current phase, so the same gun number means
 * another weapon after each skip.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/ufo/Boss_Ufo.h"
#include "database/units/BossData.h"
#include "flow/game/GameController.h"
#include "missions/drops/DropKinds.h"
#include "save/statistics/RunStatisticsManager.h"
#include "tools/flight/BossPreview.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"

namespace Vask {

TEST_F(BossProof, Ufo) { Prove({.level = "LEVEL_ALLIES_01_05"}); }

TEST_F(BossProof, UfoLetsPowerUpsFallAndLeavesItsLoot) {
    OpenFight({.level = "LEVEL_ALLIES_01_05"});
    const auto falling = [] { return engine::FindAllAnywhere<DropCrate>(engine::ActiveOnly).size(); };
    StepSeconds(0.2f);
    // Crates that are already falling are counted first, so only the one brought by the hits
    // matters. After 0.4 there must be none, after a further 0.2 exactly one.
    const std::size_t before = falling();
    HitWeakSpots(0.4f);
    Step(3);
    EXPECT_EQ(falling(), before) << "it has not lost enough health for a power-up";
    HitWeakSpots(0.2f);
    Step(3);
    EXPECT_EQ(falling(), before + 1);
    while (!TheBoss().IsKilled()) SkipPhase();
    StepUntil([&] { return engine::FindAllAnywhere<Drop>(engine::ActiveOnly).size() > 20; });
}

TEST_F(BossProof, WhoHasRestedWhereAFightBeginsFindsTimeToLeave) {
    // The player is asked separately, so the squad is whole only if no wingman is listed as dead
    // and the player lives as well.
    const auto isSquadWhole = [this] { return WingmanManager::Instance()->deadWingmanAircrafts.empty() && !PlayerPlane()->healthHandler->IsDead(); };
    const struct {
        const char* level;
        Vec2 place;
    } rows[] = {{"LEVEL_ALLIES_01_05", {0, 0}}, {"LEVEL_AXIS_05_03", {-2, 1.6f}}, {"LEVEL_ALLIES_05_05", {0, 3}}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.level);
        Open({.level = row.level, .changeLevel = [](LevelData& level) { BeginAtBossPhase(level, 0); }});
        Steer(row.place);
        // The boss is looked up only once the preloader has a reference to it; the order of the
        // two conditions keeps the lookup from running too early.
        StepUntil([] { return BossPreloader::Instance()->bossReference && TheBoss().currentPhaseState == Boss::PhaseState::EXECUTION; }, 60);
        StepSeconds(2.5f);
        EXPECT_TRUE(isSquadWhole());
    }
    // The last level is still open here, with the player in the same place. After 2.5 seconds
    // nobody was lost; one second later somebody must be, which shows that the place was dangerous
    // at all.
    StepSeconds(1);
    EXPECT_FALSE(isSquadWhole()) << "the boss is solid now";
}

TEST_F(BossProof, WhoHasRestedWhereALaterPhaseBeginsFindsTimeToLeave) {
    const struct {
        const char* level;
        int phase;
        Vec2 place;
    } rows[] = {{"LEVEL_ALLIES_01_05", 2, {0, 1}}, {"LEVEL_ALLIES_03_05", 2, {0, 1.6f}}, {"LEVEL_AXIS_05_05", 5, {0, 0}}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.level);
        // Opens one phase earlier, so that the change into the wanted phase happens while the
        // player is already waiting there.
        OpenFight({.level = row.level}, row.phase - 1);
        Steer(row.place);
        StepUntil([&] { return glm::distance(Vec2(PlayerPlane()->object->Position()), row.place) < 0.5f; });
        TheBoss().EndCurrentPhase();
        StepUntil([] { return TheBoss().currentPhaseState != Boss::PhaseState::EXECUTION; });
        HealthHandler& player = *PlayerPlane()->healthHandler;
        // Damage from the phase before must not count, so the health is reset only after that
        // phase has stopped. From here on a drop to 1 points to the change itself.
        player.ResetHealth(-1);
        StepUntil([&] { return TheBoss().currentPhaseIndex == row.phase && TheBoss().currentPhaseState == Boss::PhaseState::EXECUTION; }, 60);
        StepSeconds(1);
        EXPECT_GT(player.hp, 1) << "the player has touched the boss";
    }
}

TEST_F(BossProof, ABossPaysOnceItIsBeaten) {
    OpenFight({.level = "LEVEL_ALLIES_01_05", .difficulty = GameDifficulty::HARD});
    const RunStatisticsManager& run = *GameController::Instance()->runStatisticsManager;
    const int before = run.GetValue(RunStatisticsValues::Score);
    SkipPhase();
    SkipPhase();
    EXPECT_EQ(run.GetValue(RunStatisticsValues::Score), before);
    EXPECT_EQ(run.GetValue(RunStatisticsValues::CollectedMedals), 0);
    while (!TheBoss().IsKilled()) SkipPhase();
    // Nothing is paid for single phases. The whole sum comes with the kill and is twice the base
    // here, on HARD: a base of 500 adds 1000.
    EXPECT_EQ(run.GetValue(RunStatisticsValues::Score), before + 2 * TheBoss().bossData->baseScorePoints);
}

TEST_F(BossProof, UfoFightsHarderAsItLosesParts) {
    OpenFight({.level = "LEVEL_ALLIES_01_05", .difficulty = GameDifficulty::HARD});
    Boss_Ufo& ufo = TheBoss<Boss_Ufo>();
    const auto firesWithin = [&](float seconds, std::size_t gun) {
        const Ref<BossWeapon> weapon = ufo.currentWeapons().at(gun);
        // Static because the callback cannot capture; it is set back to zero for each gun, and the
        // result is returned as a copy.
        static int shots;
        shots = 0;
        weapon->shootingHandler->projectileModifications.Add(+[](Projectile*) { ++shots; });
        StepSeconds(seconds);
        weapon->shootingHandler->projectileModifications.Clear();
        return shots;
    };
    const int calm = firesWithin(22, 3);
    Boss::DestroyWeakSpot(ufo.CurrentWeakSpots()[0].Get());
    Boss::DestroyWeakSpot(ufo.CurrentWeakSpots()[1].Get());
    // Whole numbers are divided here: 7 calm shots give 21 / 2, so 10, and at least 11 are needed.
    EXPECT_GT(firesWithin(22, 3), calm * 3 / 2);
    EXPECT_EQ(firesWithin(8, 0), 0) << "a destroyed turret does not fire";

    SkipPhase();
    EXPECT_GT(firesWithin(8, 7), 0) << "the last gatling";
    SkipPhase();
    EXPECT_EQ(firesWithin(9.5f, 2), 2) << "rockets, the first one at once";
    EXPECT_GT(firesWithin(6, 4), 0) << "a laser of HARD";
    SkipPhase();
    StepSeconds(7);
    EXPECT_EQ(ProjectilePool::Instance()->ActiveEnemyBullets, 0);
    EXPECT_FALSE(ufo.additionalLasers[0]->IsActiveSelf());
}

TEST_F(BossProof, UfoKillsNobodyOnceItIsShotDown) {
    OpenFight({.level = "LEVEL_ALLIES_01_05"}, 2);
    HealthHandler& player = *PlayerPlane()->healthHandler;
    // With this protection on, the player could not die anyway and the last check would prove
    // nothing.
    player.keepHealthAtOne = false;
    TheBoss().object->SetPosition({5, 3, 0});
    HitWeakSpots(1);
    Step(2);
    // Stops the test if the boss is already gone, since the hit below must fall into the time
    // between its defeat and its end. That hit takes all the player's health, and he must survive
    // it.
    ASSERT_FALSE(TheBoss().IsKilled()) << "it drifts to its place first";
    player.DealDamage(player.hp, nullptr, false);
    EXPECT_FALSE(player.IsDead());
}

} // namespace Vask
