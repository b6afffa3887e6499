/*
 * Checks the satellite boss: the beams of its arms, the aim of its gun, its waves and the
 * countdown that ends the fight. OpenAt starts a new fight at a phase counted from zero and
 * returns that fight's boss, so a reference must not be carried over to the next fight. Several
 * tests read the current signal of the boss's shooting pattern to learn what it is about to do.
 * StepUntil returns the seconds it took, which lets them compare durations.
 */
#include "bosses/BossProof.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/ShootingPatternList.h"
#include "bosses/satellite/Boss_Satellite.h"
#include "core/time/VaskTime.h"
#include "flow/game/GameController.h"
#include "frontend/results/IngameScreenManager.h"
#include "motion/MotionHandler.h"
#include "save/profile/UserProfile.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/aircraft/SmallSatellite.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/beams/LaserBeam.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"

#include <set>

namespace Vask {

class SatelliteFight : public BossProof {
protected:
    static constexpr char level[] = "LEVEL_AXIS_02_05";

    Boss_Satellite& OpenAt(int phase, int players = 1) {
        OpenFight({.level = level, .players = players}, phase);
        return TheBoss<Boss_Satellite>();
    }
    // Searches the whole scene for active beams and drops those that do not hang below the
    // satellite, so beams of other units do not count.
    static std::vector<LaserBeam*> BeamsOf(const Boss_Satellite& satellite) {
        std::vector<LaserBeam*> beams = engine::FindAllAnywhere<LaserBeam>(engine::ActiveOnly);
        std::erase_if(beams, [&](const LaserBeam* beam) { return !beam->object->IsChildOf(*satellite.object); });
        return beams;
    }
};

TEST_F(BossProof, Satellite) { Prove({.level = "LEVEL_AXIS_02_05"}); }

// When the countdown is over, extra lives do not help, nor do the mobile rules, which offer a continue after other defeats.
TEST_F(SatelliteFight, AtZeroNobodyIsLeftAndNothingGoesOn) {
    for (const int players : {1, 2}) {
        SCOPED_TRACE(players);
        Boss_Satellite& satellite = OpenAt(2, players);
        // One player fights under the mobile rules and two under the console rules, so neither may
        // offer a way on.
        UserProfile::Instance()->gameplayVersion = players == 1 ? GameplayVersion::MOBILE_VERSION : GameplayVersion::CONSOLE_VERSION;
        Game()->availablePlayerExtraLives = 2;
        StepSeconds(3);
        Game()->TogglePause();
        // The timer is read once the pause has taken effect, since a frame that still ran would
        // change it.
        StepUntil([] { return bool(VaskTime::isPaused); });
        const float before = satellite.bigBangTimer;
        StepSeconds(2);
        EXPECT_EQ(satellite.bigBangTimer, before);
        Game()->TogglePause();

        StepUntil([&] { return satellite.bigBangTimer <= 0; }, satellite.bigBangCountdownDuration + 5);
        // With health kept at one nobody could die of the countdown. The horns are destroyed after
        // zero to show that a late win does not count.
        for (const PlayerAircraft* player : WingmanManager::Instance()->GetLivingPlayers()) player->healthHandler->keepHealthAtOne = false;
        for (const Ref<WeakSpot>& horn : satellite.CurrentWeakSpots()) Boss::DestroyWeakSpot(horn.Get());
        StepUntil([] { return WingmanManager::Instance()->GetLivingPlayers().empty(); }, 9);
        StepUntil(GameState::GAME_OVER, 6);
        EXPECT_FALSE(satellite.IsKilled()) << "after the countdown it is too late for a victory";
        EXPECT_FALSE(IngameScreenManager::Instance()->offersContinue);
    }
}

TEST_F(SatelliteFight, ItsCrossBurnsUntilArmAfterArmFalls) {
    Boss_Satellite& satellite = OpenAt(1);
    StepUntil([&] { return BeamsOf(satellite).size() == 4; }, 10);
    const float angle = satellite.body->Angles().z;
    StepSeconds(8);
    EXPECT_EQ(BeamsOf(satellite).size(), 4);
    // The difference is taken as an angle, so a turn from 355 to 10 degrees counts as 15 and
    // passes.
    EXPECT_GT(std::abs(engine::DeltaAngle(angle, satellite.body->Angles().z)), 10);
    ProjectilePool::Instance()->ClearScreenOfOtherProjectiles();
    StepUntil([&] { return BeamsOf(satellite).empty(); }, 2);
    StepUntil([&] { return BeamsOf(satellite).size() == 4; }, 3);
    // The body sees 3, 2, 1 and 0. Destroying from the back keeps the lower indices valid, and the
    // index equals the number of beams that must remain.
    for (std::size_t left = 4; left-- > 0;) {
        Boss::DestroyWeakSpot(satellite.CurrentWeakSpots()[left].Get());
        StepSeconds(0.5f);
        EXPECT_EQ(BeamsOf(satellite).size(), left);
    }
    EXPECT_EQ(satellite.currentPhaseIndex, 1) << "the gun is left";
}

TEST_F(SatelliteFight, ItsGunDialsTheQuartersOfItsClock) {
    // Signals 13 to 16 stand for the four quarters in clockwise order: 13 - 13 = 0 is up, and 16 -
    // 13 = 3 is left.
    constexpr int Quarter_Pos_12 = 13;
    constexpr Vec2 quarters[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
    const Boss_Satellite& satellite = OpenAt(1);
    const ShootingPatternList& patterns = *satellite.GetShootingPatternList(1);
    std::set<int> dialled;
    int signal = -1;
    Vec2 aim(0);
    // This runs again at each step. When the signal changes, aim still holds the direction from
    // the step before, so the gun is judged at the end of its turn. A dot product of 0.98 allows
    // about 11 degrees of error.
    StepUntil([&] {
        const int before = std::exchange(signal, patterns.currentSpecialSignal), quarter = before - Quarter_Pos_12;
        const bool isOver = signal != before && quarter >= 0 && quarter < 4;
        if (isOver && dialled.insert(quarter).second) { EXPECT_GT(glm::dot(aim, quarters[quarter]), 0.98f) << quarter; }
        aim = Vec2(satellite.p2LaserGunAnchor->Up());
        return dialled.size() == std::size(quarters);
    }, 60);
}

TEST_F(SatelliteFight, AfterItsWavesItRestsForAsLongAsItWentToThem) {
    constexpr int Wave_Position = 8, Resume_Motion = 9;
    Boss_Satellite& satellite = OpenAt(2);
    // Puts the enrage far beyond the length of this test, so that it cannot disturb the times.
    satellite.p3EnrageStartTime = 1000;
    const ShootingPatternList& patterns = *satellite.GetShootingPatternList(2);
    // The wait for the signal is not measured; the result covers just the time from the signal
    // until isOver holds.
    const auto secondsOf = [&](int signal, const std::function<bool()>& isOver) {
        StepUntil([&] { return patterns.currentSpecialSignal == signal; }, 40);
        return StepUntil(isOver, 10);
    };
    const float towards = secondsOf(Wave_Position, [&] { return patterns.currentSpecialSignal != Wave_Position; });
    EXPECT_GT(towards, 1);
    EXPECT_NEAR(secondsOf(Resume_Motion, [&] { return satellite.motionHandler->useBaseMotion(); }), towards, 0.1f);
}

TEST_F(SatelliteFight, AWaveBreaksOnARelay) {
    Boss_Satellite& satellite = OpenAt(2);
    HealthHandler& player = *PlayerPlane()->healthHandler;
    Steer({0, -6});
    const auto hitsOfAWave = [&] {
        // Heals the player to the full before each wave, so the difference is the damage of that
        // wave alone.
        const float before = player.hp = player.currentMaxHp;
        satellite.currentWeapons().front()->defaultWeapon()->Shoot(true);
        StepSeconds(2.2f);
        return before - player.hp;
    };
    satellite.state = Boss::BossState::INACTIVE;                // so that the satellite does not move
    // Relays left from the opening could stop the first wave, which has to hurt the player for the
    // comparison to mean anything.
    for (SmallSatellite* relay : engine::FindAllAnywhere<SmallSatellite>(engine::ActiveOnly)) relay->healthHandler->KillIt(nullptr, true);
    StepSeconds(1);
    EXPECT_GT(hitsOfAWave(), 10);
    SpawnTarget("SmallSatellite", {2, -2});
    EXPECT_EQ(hitsOfAWave(), 0);
}

} // namespace Vask
