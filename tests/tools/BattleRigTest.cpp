/*
 * Tests the battle rig itself: who takes off, how targets, steering and waits behave, whether a
 * plan can be repeated, and how errors in the log decide a test. Each test opens its own battle
 * and steps it by hand. Other battle tests rely on what is checked here.
 */
#include "support/game/BattleTest.h"

#include "database/units/AircraftData.h"
#include "flow/game/GameController.h"
#include "save/profile/UserProfile.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "wingmen/WingmanManager.h"

#include <gtest/gtest-spi.h>

using namespace Vask;

namespace {

class BattleRigTest : public BattleTest {};

TEST_F(BattleRigTest, BothSidesTakeOffWithAnyCrew) {
    using enum CampaignFaction;
    using enum WINGMAN_NAME;
    // The number flying is players plus wingmen, such as 2 + 1 = 3 in the third row. The last row
    // plans no wingmen, yet four fly, because a real level brings its own.
    const struct {
        BattlePlan plan;
        WINGMAN_NAME leader;
        std::size_t flying;
    } rows[] = {{{}, DORRAN_QUILL, 1},
                {{.difficulty = GameDifficulty::HARD, .wingmen = 3, .isTablet = true}, DORRAN_QUILL, 4},
                {{.side = AXIS, .players = 2, .wingmen = 1}, VARRO_KETTEL, 3},
                {{.players = 4}, DORRAN_QUILL, 4},
                {{.level = "LEVEL_ALLIES_01_01"}, DORRAN_QUILL, 4}};
    for (const auto& row : rows) {
        SCOPED_TRACE(&row - rows);
        Open(row.plan);
        EXPECT_EQ(State(), GameState::GAMEPLAY);
        EXPECT_EQ(PlaneOf(row.leader), PlayerPlane());
        EXPECT_EQ(Game()->GetAvailablePlayerLives(), row.plan.players);
        EXPECT_EQ(WingmanManager::Instance()->GetGoodGuys(false, false).size(), row.flying);
        EXPECT_EQ(UserProfile::Instance()->selectedProfile->mSelectedGameDifficulty(), row.plan.difficulty);
    }
}

TEST_F(BattleRigTest, APlayerFliesBelowATargetAndShootsItDown) {
    // The record is changed before any aircraft is made from it, so the Dart spawned below starts
    // with 77 hit points.
    Open({.prepare = [] { ReadAuthored("baseHealth: 77", Record<AircraftData>("Dart")); }});
    Aircraft* dart = SpawnTarget("Dart", {4, 3});
    StepSeconds(5);
    EXPECT_LT(glm::distance(Vec2(dart->object->Position()), Vec2(4, 3)), 0.3f);
    EXPECT_EQ(dart->GetCurrentHealth(), 77);

    // The player goes to the same x as the target and 5 units below it, so that shots going
    // straight up meet it.
    Steer({4, -2});
    StepSeconds(2);
    EXPECT_LT(glm::distance(Vec2(PlayerPlane()->object->Position()), Vec2(4, -2)), 0.3f);
    HoldFire();
    StepUntil([&] { return Enemies().empty(); }, 5);
    // A target holds its fire, so the player must still have full health, which is 1 here.
    EXPECT_EQ(PlayerPlane()->healthHandler->GetCurrentHealthPercentage(), 1);

    // Spawn, unlike SpawnTarget, leaves the enemy its weapons, and the wait ends with the first
    // damage to the player.
    Spawn("Gull", {0, 3});
    StepUntil([&] { return PlayerPlane()->healthHandler->GetCurrentHealthPercentage() < 1; });
}

TEST_F(BattleRigTest, ATimelineIsPlayedAgainAfterARestartAndAfterTheMenu) {
    Open({.wingmen = 1, .timeline = R"(- {wave: Dart, way: Stand, shape: "0 0"})"});
    // Round 0 plays the battle just opened, round 1 restarts it from within, and round 2 goes by
    // way of the main menu.
    for (int round = 0; round < 3; ++round) {
        SCOPED_TRACE(round);
        if (round == 2) Leave();
        if (round > 0) BeginAgain();
        // The timeline begins with the next frame, so the sky is still empty here and holds the
        // wave's two planes after the steps below.
        EXPECT_TRUE(Enemies().empty());
        Step(2);
        EXPECT_EQ(Enemies().size(), 2u);
        StepSeconds(2);
        KillEnemies();
        EXPECT_LT(FinishTimeline(), 3);
    }
    RunEvent("EventData_LevelEnd:");
    StepUntil(GameState::LEVEL_SUCCESS);
}

TEST_F(BattleRigTest, ErrorsInTheLogFailATestUnlessItExpectsThem) {
    Open();
    engine::LogError("out of the blue");
    // TearDown is called by hand to catch its failure; the macro wants exactly one non-fatal
    // failure with this text.
    EXPECT_NONFATAL_FAILURE(TearDown(), "out of the blue");
    ExpectError("foreseen");
    // Here the failure is the other way round: the error was expected but never logged.
    EXPECT_NONFATAL_FAILURE(TearDown(), "foreseen");
    // This pair is left to the fixture's own TearDown, which has to pass. The expected text need
    // only be a part of the message.
    ExpectError("foreseen");
    engine::LogError("as foreseen");
}

} // namespace
