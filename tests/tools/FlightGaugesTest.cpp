/*
 * Feeds frames of chosen length into the report while a battle runs with gauges in it, then reads
 * back the share of frames with music and the slow-frame time.
 */
#include "tools/flight/FlightGauges.h"

#include "audio/SnippetsHandler.h"
#include "engine/app/Report.h"
#include "flow/game/GameController.h"
#include "support/game/BattleTest.h"

using namespace Vask;
using engine::Report;

namespace {

class FlightGaugesTest : public BattleTest {
protected:
    void Play(int frames, double millisecondsEach) {
        while (frames-- > 0) {
            Report::NoteFrame(millisecondsEach);
            Step();
        }
    }
    static double Reported(std::string_view name) { return std::stod(Report::Text(name)); }
};

TEST_F(FlightGaugesTest, OnlyPlayCountsAndTheRarestFramesDoNot) {
    Open();
    Make<FlightGauges>();
    Play(1200, 1);
    EXPECT_EQ(Reported("music"), 0);
    SnippetsHandler::Instance()->SnippetsHardCut(SnippetTypes::GAMEPLAY);
    Play(1197, 1);
    Play(1, 5);
    Play(2, 50);
    Game()->SwitchGameState(GameState::PAUSED);
    // Should this first paused frame still count, its 1 ms would change neither result, while one
    // of 99 ms would push the third slowest from 5 up to 50.
    Play(1, 1);
    Play(500, 99);
    EXPECT_NEAR(Reported("music"), 0.5, 0.03);
    EXPECT_NEAR(Reported("slowFrameMs"), 5, 0.02) << "the third slowest of 2400";
}

} // namespace
