/*
 * Tests how a written list of mishaps is parsed and what it does to a running battle. The tests
 * that need a battle open it first, then attach the plan to a new object with Begin and step the
 * frames until the listed events are due. The later tests also check which broken states are
 * logged as errors.
 */
#include "tools/flight/Trouble.h"

#include "engine/app/Report.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "support/game/BattleTest.h"
#include "tools/flight/TestPilot.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "wingmen/WingmanManager.h"

#include <gmock/gmock.h>

using namespace Vask;

namespace {

class TroubleTest : public BattleTest {
protected:
    // A refused plan fails the test but does not stop it, because EXPECT_TRUE carries on and the
    // component is still returned.
    Trouble* Begin(std::string_view plan) {
        SceneObject* object = Make("Trouble");
        auto* trouble = object->Add<Trouble>();
        EXPECT_TRUE(trouble->plan.Read(plan)) << plan;
        trouble->pilot = object->Add<TestPilot>();
        trouble->pilot->endsRun = false;
        return trouble;
    }
    // Plans count in absolute frames, so the offset is added to the current one: at frame 500,
    // At(10, "PAUSE:30,") gives "510:PAUSE:30,". The comma in the text joins it to the next entry.
    static std::string At(int framesFromNow, std::string_view what) { return engine::ToText(engine::Time::frameCount + framesFromNow, ":", what); }
};

} // namespace

TEST_F(TroubleTest, AListIsReadOrRefused) {
    const struct {
        const char* text;
        int events;         // how many the text lists; 0 if it is a random seed, -1 if it is refused
    } rows[] = {{"17", 0}, {"120:PAUSE:5", 1}, {"120:PAUSE:5,121:DEATH:2", 2}, {"", -1}, {"soon", -1}, {"120:NOISE:5", -1}, {"120:PAUSE", -1}, {"120:PAUSE:5,", 1}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.text);
        Trouble::Plan plan;
        EXPECT_EQ(plan.Read(row.text), row.events >= 0);
        if (row.events < 0) continue;
        EXPECT_EQ(plan.seed.has_value(), row.events == 0);
        EXPECT_EQ(int(plan.events.size()), row.events);
    }
}

TEST_F(TroubleTest, WhatIsListedHappensAndPasses) {
    Open({.wingmen = 2});
    Begin(At(10, "PAUSE:30,") + At(100, "DEATH:1,") + At(200, "FOCUS:5"));
    StepUntil(GameState::PAUSED, 1);
    StepUntil(GameState::GAMEPLAY, 3);
    StepUntil([&] { return WingmanManager::Instance()->GetGoodGuys(false, false).size() == 2; });
    EXPECT_THAT(engine::Report::Text("trouble"), testing::HasSubstr("PAUSE:30"));
}

TEST_F(TroubleTest, WhoKeepsWhatWasGivenIsNoticed) {
    Open({.wingmen = 1});
    Begin(At(1, "SKIP:1"));
    // These 50 seconds pass before anything is held. No error after 100 seconds in all, but two
    // after 65 seconds of holding, shows that the time runs from the moment of holding.
    StepSeconds(50);
    PlayerPlane()->healthHandler->SetImmortal(true);
    const engine::Block untouchable = PlayerPlane()->Hold(Freedom::BE_TOUCHED);
    StepSeconds(50);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0) << "for a while the player may be untouchable";
    StepSeconds(15);
    ExpectError("mortality");
    ExpectError("contacts");
}

TEST_F(TroubleTest, OfTwoWhoDieTogetherTheLastLifeSavesOne) {
    Open({.players = 2});
    Game()->availablePlayerExtraLives = 0;
    Begin(At(10, "DEATH:0,") + At(30, "DEATH:0"));
    StepSeconds(5);
    EXPECT_EQ(WingmanManager::Instance()->GetLivingPlayers().size(), 1u);
    EXPECT_EQ(State(), GameState::GAMEPLAY);
}

TEST_F(TroubleTest, ADefeatNeedsTheLastPlayer) {
    Open({.players = 2});
    Begin(At(1, "SKIP:1"));
    ExpectError("players still fly");
    Step(5);
    // Nobody has died here, so the defeat is forced with both players alive, which is what the
    // expected error reports.
    GlobalController::Instance()->SwitchGameState(GameState::GAME_OVER);
    Step(5);
}
