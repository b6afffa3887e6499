/*
 * Checks how the static clocks of VaskTime react to slow motion, pause and skipping. A test
 * changes a clock, runs frames with Step and reads the clock's deltaTime. Interface clocks,
 * stopwatches and engine::Time are read alongside to see which of them follow the change and which
 * keep their pace.
 */
#include "core/time/VaskStopwatchManager.h"
#include "core/time/VaskTime.h"
#include "flow/game/GlobalController.h"
#include "story/cutscenes/SkipHandler.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

constexpr float step = 1.0f / 60;

class VaskTimeTest : public SceneTest {
protected:
    // Dividing by the length of a frame turns deltaTime into a speed: 1 is normal, 0.5 is half
    // speed, 0 stands still.
    float Gameplay() { return VaskTime::gameplayAndFX.deltaTime / step; }
    float Player() { return VaskTime::player.deltaTime / step; }
};

} // namespace

TEST_F(VaskTimeTest, SlowMotionsStack) {
    auto& gameplay = VaskTime::gameplayAndFX;
    TimeScaleChangeTask half = gameplay.ChangeTimeScale(0.5f, 0, 0);
    TimeScaleChangeTask quarter = gameplay.ChangeTimeScale(0.25f, 0.1f, 0);
    // The slowest running change wins, not the newest: 0.25 counts first, then 0.5 once that has
    // ended, and 0.75 last. Ten frames are 0.17 s, enough for the 0.1 s transition to be over.
    gameplay.ChangeTimeScale(0.75f, 0, 0);
    Step(10);
    EXPECT_FLOAT_EQ(Gameplay(), 0.25f);
    EXPECT_FLOAT_EQ(Player(), 1) << "keeps its own speed";
    EXPECT_FLOAT_EQ(VaskTime::gameUITimeInfo.deltaTime, step);
    gameplay.EndModification(quarter);
    gameplay.EndModification(quarter);
    Step(2);
    EXPECT_FLOAT_EQ(Gameplay(), 0.5f) << "at once, because the change that counts now has no transition";
    gameplay.EndModification(half);
    Step(2);
    EXPECT_FLOAT_EQ(Gameplay(), 0.75f);
    VaskTime::ResetAllTimeScales();
    Step();
    EXPECT_FLOAT_EQ(Gameplay(), 1);
}

TEST_F(VaskTimeTest, ASceneThatGoesLeavesNoSlowMotion) {
    auto* clocks = Make<VaskTime>();
    VaskTime::gameplayAndFX.ChangeTimeScale(0.5f, 0, 0);
    Step();
    ASSERT_EQ(engine::Time::timeScale, 0.5f);
    clocks->SetEnabled(false);
    // The first check comes before a Step, so the scale has to be back at 1 as soon as the
    // component is disabled.
    for (int frame = 0; frame < 3; ++frame, Step()) EXPECT_EQ(engine::Time::timeScale, 1) << frame;
    VaskTime::SetPause(true);
    Step();
    EXPECT_EQ(engine::Time::timeScale, 0);
    VaskTime::SetPause(false);
    clocks->SetEnabled(true);
    Step();
    EXPECT_EQ(engine::Time::timeScale, 0.5f) << "the next scene takes over the clocks as they are";
}

TEST_F(VaskTimeTest, TimedChangeEasesBack) {
    VaskTime::gameplayAndFX.ChangeTimeScale(0.25f, 0, 1);
    // The change lasts 1 s, or 60 frames of real time, so it is still in full force after 59. It
    // is on its way back at frame 75 and over by frame 95.
    Step(59);
    EXPECT_FLOAT_EQ(Gameplay(), 0.25f);
    Step(16);
    EXPECT_GT(Gameplay(), 0.4f);
    EXPECT_LT(Gameplay(), 0.8f);
    Step(20);
    EXPECT_FLOAT_EQ(Gameplay(), 1);
}

TEST_F(VaskTimeTest, PauseStopsAllButTheInterface) {
    Make<VaskStopwatchManager>();
    auto running = VaskStopwatchManager::Instance()->GetNewStopwatch(true);
    auto stopped = VaskStopwatchManager::Instance()->GetNewStopwatch(true);
    VaskTime::gameplayAndFX.ChangeTimeScale(0.5f, 0, 1);
    Step(30);
    stopped->Stop();
    VaskTime::SetPause(true);
    Step(120);
    EXPECT_EQ(Gameplay(), 0);
    EXPECT_EQ(Player(), 0);
    EXPECT_EQ(VaskTime::gameUITimeInfo.deltaTime, 0);
    EXPECT_EQ(VaskTime::generalUINoSkipTimeInfo.deltaTime, 0);
    EXPECT_FLOAT_EQ(VaskTime::generalUITimeInfo.deltaTime, step);
    EXPECT_EQ(engine::Time::deltaTime, 0);
    EXPECT_NEAR(running->TotalSeconds(), 0.5, 0.001);
    VaskTime::SetPause(false);
    // 30 frames before the pause and 20 after it make 50, fewer than the 60 the change lasts. Had
    // the 120 paused frames counted, it would be over.
    Step(20);
    EXPECT_FLOAT_EQ(Gameplay(), 0.5f) << "the slow motion did not run out meanwhile";
    EXPECT_NEAR(stopped->TotalSeconds(), 0.5 + 20 / 60.0, 0.001) << "the end of a pause starts all stopwatches, even one that was stopped before";
}

TEST_F(VaskTimeTest, ASkipSpeedsUpTheChannelsOnly) {
    auto* global = Make<GlobalController>();
    Make<SkipHandler>()->currentSkippingState = SkippingState::ACTIVE;
    TimeScaleChangeTask ignored = VaskTime::gameplayAndFX.ChangeTimeScale(0.5f, 0, 0);      // a skip ignores such changes
    global->skipTimeScale = 9999;
    global->fastForward = true;
    Step();
    EXPECT_FLOAT_EQ(Gameplay(), 9999);
    EXPECT_FLOAT_EQ(Player(), 9999);
    EXPECT_FLOAT_EQ(VaskTime::generalUINoSkipTimeInfo.deltaTime, step);
    EXPECT_FLOAT_EQ(engine::Time::deltaTime, step);
    VaskTime::gameplayAndFX.EndModification(ignored);
}
