#include "support/game/BattleTest.h"
#include "tools/flight/TestPilot.h"

using namespace Vask;

namespace {

class FirstLevelTest : public BattleTest {
protected:
    FirstLevelTest() { Open({.level = "LEVEL_ALLIES_01_01", .isTablet = true}); }

    bool IsOver() const { return State() == GameState::RESULTS_SCREEN || State() == GameState::GAME_OVER; }
};

TEST_F(FirstLevelTest, WhoFightsWins) {
    Make<TestPilot>();
    StepUntil([&] { return IsOver(); }, 300);
    EXPECT_EQ(State(), GameState::RESULTS_SCREEN);
}

TEST_F(FirstLevelTest, WhoDoesNothingLoses) {
    StepUntil([&] { return IsOver(); }, 300);
    EXPECT_EQ(State(), GameState::GAME_OVER);
}

} // namespace
