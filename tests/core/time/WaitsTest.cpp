/*
 * Measures waits, tweens and held input in frames. A Waiter component runs a routine that sets
 * isDone at its end, and FramesOf steps the scene until that happens.
 */
#include "core/time/Waits.h"

#include "engine/object/Fields.h"
#include "input/HeldInput.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

class Waiter : public Component {
public:
    bool isDone = false;
    bool isCalledOff = false;
    std::vector<float> parts;

    Routine Await(engine::Wait wait) {
        co_await wait;
        isDone = true;
    }
    Routine Follow(Tween tween) {
        for (; tween; co_await tween.Next()) parts.push_back(tween.Part());
        isDone = true;
    }
};
FIELDS(Waiter, Component)

class WaitsTest : public SceneTest {
protected:
    int FramesOf(Routine routine) {
        waiter->isDone = false;
        waiter->Start(std::move(routine));
        int frames = 0;
        // A routine that ends without waiting gives 0. The limit keeps a wait on a stopped clock
        // from hanging the test, so 500 means it did not finish.
        for (; !waiter->isDone && frames < 500; ++frames) Step();
        return frames;
    }
    Waiter* waiter = Make<Waiter>();
};

} // namespace

TEST_F(WaitsTest, EachClockHasItsOwnPace) {
    VaskTime::gameplayAndFX.ChangeTimeScale(0.5f, 0, 0);
    Step(2);
    EXPECT_NEAR(FramesOf(waiter->Await(WaitOn(VaskTime::gameplayAndFX, 1))), 120, 1);
    EXPECT_NEAR(FramesOf(waiter->Await(WaitOn(VaskTime::gameUITimeInfo, 1))), 60, 1);
    EXPECT_EQ(FramesOf(waiter->Await(WaitOn(VaskTime::gameUITimeInfo, 0))), 0);
    // The condition is asked once before the first frame and then once a frame: left goes 3, 2, 1,
    // 0, so the fourth call ends the wait after 3 frames.
    EXPECT_EQ(FramesOf(waiter->Await(WaitOn(VaskTime::gameUITimeInfo, 5, [left = 4]() mutable { return --left == 0; }))), 3);
    VaskTime::SetPause(true);
    Step(2);
    EXPECT_NEAR(FramesOf(waiter->Await(WaitInMenu(1))), 60, 1) << "menus go on in a pause";
    EXPECT_EQ(FramesOf(waiter->Await(WaitOn(VaskTime::gameUITimeInfo, 1))), 500);
}

TEST_F(WaitsTest, ATweenGoesFromNothingToExactlyOne) {
    // Two frames make 0.033 s and the third passes 0.04 s, where the part is held at 1. Follow
    // also notes the part before its first wait, hence four parts for three frames.
    EXPECT_EQ(FramesOf(waiter->Follow(Tween(VaskTime::player, 0.04f))), 3);
    ASSERT_EQ(waiter->parts.size(), 4u);
    EXPECT_EQ(waiter->parts.front(), 0);
    EXPECT_EQ(waiter->parts.back(), 1);
    waiter->parts.clear();
    EXPECT_EQ(FramesOf(waiter->Follow(Tween::InMenu(0))), 0);
    EXPECT_EQ(waiter->parts, std::vector{1.0f});
}

TEST_F(WaitsTest, HeldInputRepeatsAndANewPressStepsAtOnce) {
    VaskTime::SetPause(true);
    HeldInput input;
    std::vector<int> steps;
    for (int frame = 0; frame < 50; ++frame) {
        Step();
        if (input.Steps(frame != 45)) steps.push_back(frame);
    }
    // Held input repeats after 21 frames. Letting go at frame 45 starts the count afresh, so the
    // press at 46 steps at once instead of at 63.
    EXPECT_EQ(steps, (std::vector{0, 21, 42, 46}));
}
