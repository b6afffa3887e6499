/*
 * Checks the survival mission: once from start to finish, then how lives and health make up the
 * percentage on its label.
 */
#include "missions/MissionProof.h"

#include "flow/game/GameController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"

using namespace Vask;

namespace {

using Survival = MissionProof;

TEST_F(Survival, IsTheMissionOfALevelThatNamesNone) {
    Prove({.plan = {}, .getHalfway = [&] { PlayerPlane()->healthHandler->DealDamage(30, nullptr, true); }, .solve = FinishLevel});
}

TEST_F(Survival, AnExtraLifeCountsAsFullHealthAgainstTheMostEverHeld) {
    Open();
    // The most held is the first step's 5 lives plus full health, 6 in all. So 5.5 / 6 is cut to
    // 91, 4 / 6 to 66, and -1 lives counts as none: 0.3 / 6 = 5.
    const struct { int lives; float hp; const char* label; } steps[] = {{5, 100, "100 %"}, {5, 50, "91 %"}, {3, 100, "66 %"}, {-1, 30, "5 %"}};
    for (const auto& step : steps) {
        Game()->availablePlayerExtraLives = step.lives;
        PlayerPlane()->healthHandler->SetHP(step.hp, 100);
        Missions().OnPlayerHealed();
        EXPECT_EQ(Label(), step.label);
    }
}

} // namespace
