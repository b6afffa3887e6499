/*
 * Exercises coroutines that a component hosts, by counting in Actor::steps how far each has come.
 * Start runs a routine at once up to its first wait, and each Step runs a frame in which those
 * whose wait is over go on. The tests cover how long each wait lasts, routines inside others or
 * waiting for others, and what ends a routine early: a stop, a failure, or the loss of its host or
 * owner. The last test drives routines by hand with a RoutineRunner, without a scene.
 */
#include "engine/object/Fields.h"
#include "engine/object/Routines.h"
#include "engine/object/Time.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

class Loading : public AsyncOp {
public:
    void Finish() { isDone = true; }
};

class Actor : public Component {
public:
    int steps = 0;
    bool isReady = false;
    std::shared_ptr<Loading> loading = std::make_shared<Loading>();
    RoutineHandle other;

    // Ends in the frame of its last count: Frames(2) adds its second step in the second frame
    // after the start. With 0 it ends without a wait.
    Routine Frames(int count) {
        for (; count > 0; --count) {
            co_await NextFrame();
            ++steps;
        }
    }
    Routine After(Wait wait) {
        co_await wait;
        ++steps;
    }
    Routine WhenReady() {
        co_await Until([this] { return isReady; });
        ++steps;
    }
    Routine WhenLoaded() {
        co_await loading;
        ++steps;
    }
    // Adds 1 at the start, 3 in Frames and 10 at the end, 14 in all. Awaiting Nothing, which has
    // no wait, must not cost a frame.
    Routine Nested() {
        co_await Nothing();
        ++steps;                    // in the frame of the start
        co_await Frames(3);
        steps += 10;                // in the third of these frames
    }
    Routine Nothing() { co_return; }
    Routine WaitForOther() {
        co_await other;
        steps += 100;
    }
    // Waits a frame before it throws, so that the test has time to start others, one of which
    // waits for this one.
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("broken");
    }
    Routine StopItself() {
        co_await NextFrame();
        StopAll();
        ++steps;                    // the running step goes on to its next wait
        co_await NextFrame();
        steps += 10;
    }
    // The running step reaches its second wait, but its host is off by then, so the last 10 are
    // never added.
    Routine SwitchOffHost() {
        co_await NextFrame();
        object->SetActive(false);
        co_await NextFrame();
        steps += 10;
    }
};
FIELDS(Actor, Component, steps)

class RoutineTest : public SceneTest {
protected:
    // Returns the number of frames until `steps` has changed.
    int FramesUntilStep(Actor& actor) {
        // The count is read before the first frame, so what a routine did at its start does not
        // count as a change. Gives up with -1 after 999 frames.
        for (int frame = 1, before = actor.steps; frame < 1000; ++frame) {
            Step();
            if (actor.steps != before) return frame;
        }
        return -1;
    }
};

} // namespace

TEST_F(RoutineTest, EachWait) {
    struct Case {
        const char* what;
        Wait wait;
        float timeScale;
        // At 60 frames a second, one second at half speed takes 120 frames. With a time scale of 0
        // scaled seconds never pass, which is the -1, while real seconds still take 60.
        int frames;
    } cases[] = {
        {"the next frame", NextFrame(), 1, 1},
        {"no time", Seconds(0), 1, 1},
        {"a second", Seconds(1), 1, 60},
        {"a second at half speed", Seconds(1), 0.5f, 120},
        {"a second that never comes", Seconds(1), 0, -1},
        {"a real second", RealSeconds(1), 0, 60},
        {"a tenth", Seconds(0.1), 1, 6},
        {"the end of this frame", EndOfFrame(), 1, 1},
    };
    for (const Case& one : cases) {
        Actor* actor = Make<Actor>();
        Time::timeScale = one.timeScale;
        // Some frames pass first, so that a wait measured from anything but its own start would
        // come out wrong.
        Step(7);
        actor->Start(actor->After(one.wait));
        EXPECT_EQ(FramesUntilStep(*actor), one.frames) << one.what;
    }
}

TEST_F(RoutineTest, ConditionsAndOperations) {
    Actor* actor = Make<Actor>();
    actor->Start(actor->WhenReady());
    actor->Start(actor->WhenLoaded());
    Step(5);
    EXPECT_EQ(actor->steps, 0);
    actor->isReady = true;
    Step();
    EXPECT_EQ(actor->steps, 1);
    actor->loading->Finish();
    Step();
    EXPECT_EQ(actor->steps, 2);
    Step();
    EXPECT_EQ(Routines::Count(), 0u);
}

TEST_F(RoutineTest, NestedOnesCostNoFrame) {
    Actor* actor = Make<Actor>();
    actor->Start(actor->Nested());
    EXPECT_EQ(actor->steps, 1);
    Step(3);
    EXPECT_EQ(actor->steps, 14);
}

TEST_F(RoutineTest, WaitingForOneThatWasStarted) {
    Actor* first = Make<Actor>();
    Actor* actor = Make<Actor>();
    // A routine that waits for another one goes on in the frame in which that one ends.
    RoutineHandle late = actor->Start(actor->Frames(2));
    // Has to be set before WaitForOther starts, because that routine reads the handle in its first
    // step.
    first->other = late;
    RoutineHandle waiting = first->Start(first->WaitForOther());
    Step();
    EXPECT_EQ(first->steps, 0);
    Step();
    EXPECT_EQ(first->steps, 100);
    EXPECT_FALSE(late);
    EXPECT_FALSE(waiting);

    first->other = actor->Start(actor->Frames(2));
    waiting = first->Start(first->WaitForOther());
    actor->Stop(first->other);
    // Checked without a Step in between: the waiting routine ends within the call of Stop. The 100
    // it would have added stay out, so steps is not 200 below.
    EXPECT_FALSE(waiting) << "stopping a routine also ends those that wait for it";
    Step(3);
    EXPECT_EQ(first->steps, 100);
}

TEST_F(RoutineTest, EndsWithItsHostOrItsOwner) {
    Actor* actor = Make<Actor>();
    Actor* host = Make<Actor>();
    actor->Start(actor->Frames(10));
    // Host and owner differ here: host runs a routine that belongs to actor and counts in it. Both
    // routines together add 2 a frame.
    host->Start(actor->Frames(10));
    Step();
    EXPECT_EQ(actor->steps, 2);
    actor->SetEnabled(false);
    Step();
    EXPECT_EQ(actor->steps, 4) << "a component that is off may host";
    actor->object->SetActive(false);
    actor->object->SetActive(true);
    Step();
    // Only the routine hosted by host is left, so the frame adds 1 instead of 2.
    EXPECT_EQ(actor->steps, 5) << "switching the object off has ended the routine that it hosts, for good";
    // Ends the remaining routine as well. Its host is alive, but it works on the members of the
    // actor that is gone.
    DestroyNow(actor->object);
    Step(2);
    EXPECT_EQ(Routines::Count(), 0u);

    host->object->SetActive(false);
    EXPECT_FALSE(host->Start(host->Frames(1)));
    EXPECT_TRUE(log.Has(LogLevel::Error, "cannot start"));
}

TEST_F(RoutineTest, StopsFromInside) {
    Actor* actor = Make<Actor>();
    actor->Start(actor->StopItself());
    // The step after StopAll still counts, and the 10 behind the next wait do not.
    Step(3);
    EXPECT_EQ(actor->steps, 1);
    actor->Start(actor->SwitchOffHost());
    Step(3);
    EXPECT_EQ(actor->steps, 1);
}

TEST_F(RoutineTest, AFailureEndsOnlyItself) {
    Actor* actor = Make<Actor>();
    actor->other = actor->Start(actor->Fail());
    RoutineHandle waiting = actor->Start(actor->WaitForOther());
    actor->Start(actor->Frames(2));
    Step(2);
    // Both steps come from Frames. The routine that waited for the failed one has ended with it,
    // without its 100 and without an error of its own.
    EXPECT_EQ(actor->steps, 2);
    EXPECT_FALSE(waiting);
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    EXPECT_TRUE(log.Has(LogLevel::Error, "Object (Actor): a routine failed: broken"));
}

TEST_F(RoutineTest, ByHand) {
    // Lives on the stack and has no object, which is enough as long as a runner and not Start
    // drives the routine.
    Actor actor;
    RoutineRunner steps(actor.Frames(2));
    EXPECT_EQ(actor.steps, 0) << "a new runner has run nothing yet";
    EXPECT_TRUE(steps.Step());
    EXPECT_EQ(steps.WaitsFor().kind, Wait::Frame);
    EXPECT_TRUE(steps.Step());
    // Step returns true as long as the routine has stopped at a wait. Two waits give true twice,
    // and the third call runs the rest and reports the end.
    EXPECT_FALSE(steps.Step());
    EXPECT_EQ(actor.steps, 2);

    actor.steps = 0;
    RoutineRunner(actor.Nested()).RunToEnd();
    EXPECT_EQ(actor.steps, 14);

    actor.steps = 0;
    RoutineRunner over(actor.Nested());
    while (over.StepOver()) {}
    // 1 + 10: stepping over skips the 3 steps of Frames.
    EXPECT_EQ(actor.steps, 11) << "nested ones were left out";
}
