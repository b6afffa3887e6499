/*
 * Fights a boss whose phases are started by three timeline events, and checks the mission's label
 * on the way and its success at the end.
 */
#include "missions/MissionProof.h"

#include "bosses/common/Boss.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"

using namespace Vask;

namespace {

using AceFight = MissionProof;

TEST_F(AceFight, CountsThePhasesOfTheSaucer) {
    // Waits until a phase is running before ending it, and then for the pause, so that the next
    // call meets the following phase. God mode keeps the player alive meanwhile.
    const auto endPhase = [&] {
        Boss& boss = *BossPreloader::Instance()->bossReference;
        PlayerPlane()->healthHandler->godMode = true;
        StepUntil([&] { return boss.currentPhaseState == Boss::PhaseState::EXECUTION; });
        boss.EndCurrentPhase();
        StepUntil([&] { return boss.currentPhaseState == Boss::PhaseState::PAUSED; });
    };
    const std::string phase = "- elements: [EventData_Boss: {bossDataDBItemID: Ufo, bossEventType: NextPhase}]\n";
    Prove({.plan = {.level = "LEVEL_ALLIES_01_05",
                    .timeline = "- elements: [EventData_Boss: {bossDataDBItemID: Ufo, spawnPosition: [0, 0.2]}]\n" + phase + phase + phase},
           .getHalfway = [&] { endPhase(); EXPECT_EQ(Label(), "2/3"); },
           .solve = [&] { endPhase(); endPhase(); }});
}

} // namespace
