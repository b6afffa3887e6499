#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/ufo/Boss_Ufo.h"
#include "flow/game/GameController.h"
#include "missions/drops/DropKinds.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPay.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"

namespace Vask {

TEST_F(BossProof, Ufo) { Prove({.level = "LEVEL_ALLIES_01_05"}); }

TEST_F(BossProof, UfoLetsPowerUpsFallAndLeavesItsLoot) {
    OpenFight({.level = "LEVEL_ALLIES_01_05"});
    const auto falling = [] { return engine::FindAllAnywhere<DropCrate>(engine::ActiveOnly).size(); };
    StepSeconds(0.2f);
    const std::size_t before = falling();
    HitWeakSpots(0.4f);
    Step(3);
    EXPECT_EQ(falling(), before) << "above the first hurdle";
    HitWeakSpots(0.2f);
    Step(3);
    EXPECT_EQ(falling(), before + 1);
    while (!TheBoss().IsKilled()) SkipPhase();
    StepUntil([&] { return engine::FindAllAnywhere<Drop>(engine::ActiveOnly).size() > 20; });
}

TEST_F(BossProof, HalfOfWhatABossIsWorthComesWhileItIsFought) {
    OpenFight({.level = "LEVEL_ALLIES_01_05"});
    const RunStatisticsManager& run = *GameController::Instance()->runStatisticsManager;
    const int points = BossPay::PointsFor(TheBoss()), before = run.GetValue(RunStatisticsValues::Score);
    const int medals = run.GetValue(RunStatisticsValues::CollectedMedals);
    const auto paid = [&] { return run.GetValue(RunStatisticsValues::Score) - before; };
    Boss::DestroyWeakSpot(TheBoss().CurrentWeakSpots()[0].Get());
    StepSeconds(3);
    EXPECT_GT(paid(), 0);
    EXPECT_LT(paid(), points / 4) << "one of nine";
    EXPECT_GT(run.GetValue(RunStatisticsValues::CollectedMedals), medals) << "they come by themselves";

    SkipPhase();
    SkipPhase();
    EXPECT_LT(paid(), points / 2);
    while (!TheBoss().IsKilled()) SkipPhase();
    EXPECT_EQ(paid(), points);
}

TEST_F(BossProof, UfoFightsHarderAsItLosesParts) {
    OpenFight({.level = "LEVEL_ALLIES_01_05", .difficulty = GameDifficulty::HARD});
    Boss_Ufo& ufo = TheBoss<Boss_Ufo>();
    const auto firesWithin = [&](float seconds, std::size_t gun) {
        const Ref<BossWeapon> weapon = ufo.currentWeapons().at(gun);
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
    EXPECT_GT(firesWithin(22, 3), calm * 3 / 2);
    EXPECT_EQ(firesWithin(8, 0), 0) << "a turret that is gone";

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

} // namespace Vask
