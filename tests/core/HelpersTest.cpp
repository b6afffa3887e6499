/*
 * Checks the small helpers for set-up, delayed actions, timing, mathematics and moving objects.
 * Most tests make a component in an empty scene, step a known number of frames and compare the
 * result; at 60 frames a second, 30 frames are half a second. Pool and Counter record which steps
 * ran and which calls arrived. Where a helper depends on the pause, the test pauses the gameplay
 * and steps on to see what still moves.
 */
#include "core/KeepRelativePosition.h"
#include "core/Rotator.h"
#include "core/VaskMath.h"
#include "core/VaskUtil.h"
#include "core/time/InvokeUtility.h"
#include "core/time/StepStopwatch.h"
#include "core/time/Timer.h"
#include "core/time/VaskTime.h"
#include "core/update/InitializableBehaviour.h"
#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "support/SceneTest.h"

#include <chrono>
#include <thread>

using namespace Vask;

namespace {

class HelpersTest : public SceneTest {};

class Pool : public InitializableBehaviour<int> {
public:
    std::string steps;

protected:
    // Has a long wait, then a nested routine with a wait of its own for each unit of size. The
    // letters show how far it got: size 2 gives "abbc" when complete.
    engine::Routine InitializeInternalAsync(int size) override {
        steps += "a";
        co_await engine::Seconds(5);
        for (int i = 0; i < size; ++i) co_await Fill();
        steps += "c";
    }

private:
    engine::Routine Fill() {
        steps += "b";
        co_await engine::NextFrame();
    }
};
FIELDS(Pool, InitializableBehaviourBase)

struct Counter : engine::Living {
    int count = 0;
    std::vector<float> values;
    void Count() { ++count; }
    void Take(float value) { values.push_back(value); }
};

} // namespace

TEST_F(HelpersTest, SetUpHappensOnceAtOnceOrOverFrames) {
    auto* pool = Make<Pool>();
    pool->Initialize(2);
    EXPECT_EQ(pool->steps, "abbc") << "all waits are skipped";
    pool->Initialize(2);
    EXPECT_EQ(pool->steps, "abbc");
    // The set-up is done, so there is no routine to run and the handle is empty.
    EXPECT_FALSE(pool->InitializeCoroutine(1));

    auto* stepped = Make<Pool>();
    EXPECT_TRUE(stepped->InitializeCoroutine(1));
    EXPECT_EQ(stepped->steps, "a");
    // Run as a coroutine, the set-up does wait, but even the five seconds take no more than this
    // one frame.
    Step();
    EXPECT_EQ(stepped->steps, "ab");
    Step(2);
    EXPECT_TRUE(stepped->IsInitialized());

    auto* awaited = Make<Pool>();
    // The routine is only created here and does nothing until it is started. Initialize()
    // completes the set-up in between, so the late start must not add a second "a".
    engine::Routine early = awaited->InitializeAsync(1);
    awaited->Initialize(0);
    awaited->Start(std::move(early));
    EXPECT_EQ(awaited->steps, "ac") << "a set-up that is no longer needed does nothing";
}

TEST_F(HelpersTest, ActionsComeLater) {
    auto* utility = Make<InvokeUtility>();
    Counter counter;
    utility->InvokeOneFrame({&counter, &Counter::Count});
    // These two calls differ only in their last argument, which chooses between gameplay time and
    // real time. Half a second is 30 frames, so neither is due after the first one.
    utility->Invoke(0.5f, {&counter, &Counter::Count}, false);
    utility->Invoke(0.5f, {&counter, &Counter::Count}, true);
    EXPECT_EQ(counter.count, 0);
    Step();
    EXPECT_EQ(counter.count, 1);
    VaskTime::SetPause(true);
    Step(60);
    EXPECT_EQ(counter.count, 2) << "only real time went on";
}

TEST_F(HelpersTest, AnInterpolationEndsAtOne) {
    auto* host = Make<InvokeUtility>();
    Counter counter;
    // 0.05 seconds are three frames, so the values are 0, 1/3, 2/3 and 1. The second function is
    // called once at the end, however many frames follow.
    host->Start(InterpolationUtils::InterpolateAction({&counter, &Counter::Take}, 0.05f, {&counter, &Counter::Count}));
    Step(10);
    ASSERT_EQ(counter.values.size(), 4u);
    EXPECT_EQ(counter.values.front(), 0);
    EXPECT_NEAR(counter.values[1], 1 / 3.0f, 0.001f);
    EXPECT_EQ(counter.values.back(), 1);
    EXPECT_EQ(counter.count, 1);
}

TEST_F(HelpersTest, TimersFollowTheGameplay) {
    auto* timer = Make<Timer>();
    Make<UpdateManager>()->Initialize();
    // Timer 0 exists without being created. Timer 1 is added and halted, so it must still be at 0
    // after all the frames.
    timer->Create(1, 1);
    timer->SetRunning(1, false);
    Step(60);
    EXPECT_NEAR(timer->GetTime(0), 5, 0.001f);
    EXPECT_EQ(timer->GetTime(1), 0);
    // Number 1 is taken and number 2 does not exist; both are answered with an exception.
    EXPECT_THROW(timer->Create(1, 1), std::exception);
    EXPECT_THROW(timer->ResetTimer(2, 0), std::exception);
}

TEST_F(HelpersTest, StepsAreReported) {
    StepStopwatch watch("Loading");
    watch.DumpToLog();
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "Step Total: 00.000s\nTime Total: 00.000s\n"));
    watch.BeginStep("Open");
    std::this_thread::sleep_for(std::chrono::milliseconds(5));      // blocks the thread, so no frame passes
    // Beginning a step ends the one before, so "Open" gets its duration without a call of
    // EndStep().
    watch.BeginStep("Read");
    watch.EndStep();
    ASSERT_EQ(watch.Steps().size(), 2u);
    EXPECT_GE(watch.Steps()[0].Duration(), 0.005);
    const double end = watch.Steps()[1].End;
    watch.EndStep();
    EXPECT_EQ(watch.Steps()[1].End, end) << "it has ended";
    watch.DumpToLog();
    // Only the start of the time is compared, since the digits after the point differ from run to
    // run.
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "===== Stopwatch 'Loading' Report:\n[1/2] 00."));
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "s Read\nStep Total: 00."));
}

TEST(VaskMath, KnowsItsEdges) {
    using namespace VaskMath;
    // The tolerance is about 0.001, and 1.001f lies just beyond it.
    EXPECT_FALSE(Approximately(1, 1.001f));
    EXPECT_TRUE(Approximately(1, 1.0009f));
    EXPECT_EQ(Sign(0), 1);
    EXPECT_EQ(Clamp(5, 3, 1), 1) << "if the limits contradict each other, the upper one counts";
    // A vector this short becomes zero instead of being divided by its tiny length. For the same
    // reason the angle to a zero vector is 0.
    EXPECT_EQ(Normalize(Vec2(0.000005f, 0)), Vec2(0));
    EXPECT_EQ(Normalize(Vec2(3, 4)), Vec2(0.6f, 0.8f));
    EXPECT_EQ(Angle(Vec2(1, 0), Vec2(0)), 0);
    EXPECT_FLOAT_EQ(Angle(Vec2(1, 0), Vec2(-1, 0)), 180);
    EXPECT_FLOAT_EQ(Angle(Vec3(1, 0, 0), Vec3(-1, 1, 0)), 135);
    // The target range comes before the source range: 5 in 0 to 10 becomes 0.5 in 0 to 1. The last
    // argument clamps, so 20 gives 1 and not 2.
    EXPECT_FLOAT_EQ(MapValueRange(5, 0, 1, 0, 10, false), 0.5f);
    EXPECT_FLOAT_EQ(MapValueRange(20, 0, 1, 0, 10, true), 1);
}

TEST_F(HelpersTest, ParentsAndChildren) {
    engine::SceneObject* parent = Make("Parent");
    engine::SceneObject* child = Make("Child", parent);
    child->SetLocalPosition(engine::Vec3(1, 2, 3));
    VaskUtil::SetParent(child, parent);
    EXPECT_EQ(child->LocalPosition(), engine::Vec3(1, 2, 3)) << "the child already has this parent";
    VaskUtil::SetParentReset(child, parent);
    EXPECT_EQ(child->LocalPosition(), engine::Vec3(0));
    // A grandchild of the same name. It is counted below, so the search goes deeper than the
    // direct children.
    Make("Child", child);
    Make("Keep", parent);
    EXPECT_EQ(VaskUtil::GetChildrenByName(*parent, "Child").size(), 2u);
    // The children are gone only after a frame, and "Keep" is spared. DestroyChildrenImmediate()
    // needs no frame.
    VaskUtil::DestroyChildren(*parent, "Keep");
    Step();
    ASSERT_EQ(parent->ChildCount(), 1);
    VaskUtil::DestroyChildrenImmediate(*parent);
    EXPECT_EQ(parent->ChildCount(), 0);
}

TEST_F(HelpersTest, TurnsTowardsATargetWithinItsLimits) {
    struct Row {
        engine::Vec3 target;
        float maxAngle, expected;
        bool arrives;
    };
    // Angle 0 points up, and turning right gives 360 - 30 = 330. A largest angle of 0 sets no
    // limit, as the first row shows. With a limit of 20 the turn stops at 20 or 340 and counts as
    // arrived, although the target lies further round.
    const Row rows[] = {
        {{-1, 0, 0}, 0, 30, false},         // half a second at 60 degrees a second, to the left, which is counter-clockwise
        {{1, 0, 0}, 360, 330, false},
        {{-1, 0, 0}, 20, 20, true},
        {{1, 0, 0}, 20, 340, true},
        {{0, 5, 0}, 20, 0, true},
    };
    for (const Row& row : rows) {
        engine::SceneObject* gun = Make("Gun");
        EXPECT_EQ(VaskUtil::RotateTowards(gun, row.target, 60, 0.5f, row.maxAngle, 0), row.arrives);
        EXPECT_NEAR(gun->Angles().z, row.expected, 0.001f);
    }
}

TEST_F(HelpersTest, MovesSlowDownBeforeTheTarget) {
    engine::SceneObject* train = Make("Train");
    float speed = 0;
    float fastest = 0;
    int frames = 0;
    // The speed is passed by reference and carries over from call to call, so it must not be reset
    // in the loop. The count of frames ends the loop if the target is not reached.
    while (!VaskUtil::MoveSmoothOverDistance(train, {20, 0, 0}, speed, 10, 1 / 60.0f, 5) && ++frames < 1000)
        fastest = std::max(fastest, speed);
    EXPECT_LT(frames, 1000);
    EXPECT_EQ(fastest, 10);
    EXPECT_LT(speed, 6);
}

TEST_F(HelpersTest, ThingsTurnAndFollow) {
    auto* wheel = Make<Rotator>();
    wheel->rotationSpeed = 60;
    auto* spinner = Make<LoadingSpinner>();
    spinner->m_speed = 2;
    auto* follower = Make<KeepRelativePosition>();
    follower->reference = wheel->object;
    follower->object->SetPosition(engine::Vec3(1, 0, 0));
    // The distance to the reference is taken here, so the follower has to be placed before and the
    // wheel moved after.
    follower->Initialize();
    wheel->object->SetPosition(engine::Vec3(0, 5, 0));
    Step(30);
    EXPECT_NEAR(wheel->object->LocalAngles().z, 30, 0.01f);
    // The spinner turns clockwise by 2 degrees a frame: 30 frames give -60, which reads as 300. It
    // goes on during the pause and reaches 240.
    EXPECT_NEAR(spinner->object->LocalAngles().z, 300, 0.01f);
    EXPECT_EQ(follower->object->Position(), engine::Vec3(1, 5, 0));
    VaskTime::SetPause(true);
    Step(30);
    // A frame is worth one degree, and the tolerance leaves room for the pause to take hold a
    // frame or two late.
    EXPECT_NEAR(wheel->object->LocalAngles().z, 31, 1) << "the gameplay stands still";
    EXPECT_NEAR(spinner->object->LocalAngles().z, 240, 0.01f);
}
