/*
 * Plays clips written as YAML on an Animator and checks what they do to the scene: the values that
 * tracks write, the methods that events call, and the way from state to state. An Actor beside the
 * Animator keeps a list of the calls it gets, which the tests compare in order. Time moves only
 * through Step, a sixtieth of a second a frame, and the first step of a clip shows its beginning.
 * Many tests repeat the same clip at extreme speeds, where one frame passes several keys, events
 * or whole states, and expect the same result.
 */
#include "engine/animation/Animator.h"

#include "engine/content/FieldData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

ENUM(Blast, SMALL, BIG)

/// Writes down what clips do to it.
class Actor : public Component {
public:
    bool isShooting = false;
    std::string label;
    int shots = 0;              // how often its ticks have seen the flag rise
    std::vector<std::string> calls;

    void Tick() override {
        // Adds one if the flag is on now and was off at the last Tick. One Tick therefore counts
        // one rise at most.
        shots += isShooting && !wasShooting;
        wasShooting = isShooting;
    }
    void Say(const std::string& word) { calls.push_back(word); }
    void Count(float number) { calls.push_back(ToText(number)); }
    void Explode(Blast blast) { calls.push_back(ToText(blast)); }
    void Look() { calls.push_back(ToText("x ", object->LocalPosition().x)); }
    // This and the methods after it change the playback from inside an event, while the animator
    // is still working through its list of events.
    void Rest() { object->Get<Animator>()->SetEnabled(false); }
    void Park() { object->SetActive(false); }
    void Vanish() { DestroyNow(object); }
    void Open() { object->Get<Animator>()->SetTrigger("Open"); }
    void Again() { object->Get<Animator>()->Play(); }
    void Fail() { throw std::runtime_error("no ammunition"); }

private:
    bool wasShooting = false;
};
// Tracks and events find members by these names, such as `Actor.label` in a track or `Say` in an
// event, so a member that a clip uses has to be listed.
FIELDS(Actor, Component, isShooting, label, shots)
METHODS(Actor, Say, Count, Explode, Look, Rest, Park, Vanish, Open, Again, Fail)

class AnimatorTest : public SceneTest {
protected:
    // Any problem found while reading fails the test. ASSERT_TRUE leaves only this helper, so the
    // test itself goes on with an object that was not filled.
    template<class T>
    void Read(const char* yaml, T& object) {
        std::optional<Data> data = ParseYaml(yaml, "test.yaml", problems);
        ASSERT_TRUE(data);
        ReadFields(*data, object, &problems);
        for (const std::string& line : problems.Lines()) ADD_FAILURE() << line;
    }
    AnimationClip* Clip(const char* yaml) {
        // Every clip has its own allocation, so the pointers handed out stay valid while the
        // vector grows. They end with `clips.clear()` or with the fixture.
        clips.push_back(std::make_unique<AnimationClip>());
        Read(yaml, *clips.back());
        return clips.back().get();
    }
    /// Plays the states in `yaml`. The first one gets the first clip of `of`, and so on.
    Animator* Play(const char* yaml, std::vector<AnimationClip*> of) {
        Animator* animator = Make<Animator>();
        animator->states = std::make_shared<AnimatorStates>();
        Read(yaml, *animator->states);
        // `of` may not have more entries than there are states, since the index is not checked. A
        // null entry gives a state without a clip.
        for (std::size_t i = 0; i < of.size(); ++i) animator->states->list[i].clip = of[i];
        actor = animator->object->Add<Actor>();
        return animator;
    }
    Animator* Play(const char* yaml) {
        Animator* animator = Make<Animator>();
        animator->clip = Clip(yaml);
        actor = animator->object->Add<Actor>();
        return animator;
    }

    std::vector<std::unique_ptr<AnimationClip>> clips;
    Problems problems;
    // The Actor of the latest Play. Tests that play several times see the calls of the newest
    // animator alone.
    Actor* actor = nullptr;
};

using Words = std::vector<std::string>;

} // namespace

TEST_F(AnimatorTest, WritesWhatATrackNames) {
    Animator* animator = Make<Animator>();
    SceneObject* wing = Make("Wing", animator->object);
    SceneObject* flap = Make("Flap", wing);
    auto* picture = wing->Add<SpriteRenderer>();
    auto* part = flap->Add<Actor>();
    flap->SetLocalPosition({7, 7, 7});
    animator->clip = Clip(R"(
length: 2
tracks:
  x: {0: 0, 1: 4}
  angle: {0: 0, 1: 90, ease: step}
  Wing.scale: {0: 1, 1: [3, in]}
  Wing/Flap.at: {0: [0, 0], 1: [2, 4]}
  Wing/Flap.active: {0: true, 1: false}
  Wing/Flap.Actor.label: {0: up, 0.4: down}
  Wing.SpriteRenderer.color: {0: "#000", 1: ["#FFF0", linear]}
  Wing.SpriteRenderer.sortingOrder: {0: 3, 0.25: 8}
  Wing.SpriteRenderer.enabled: {0: true, 0.9: false}
)");
    Step(31);       // the first step shows the clip's beginning, the others last half a second
    // At 0.5 s x is halfway from 0 to 4. The angle has `ease: step` and keeps its old value until
    // the next key.
    EXPECT_FLOAT_EQ(animator->object->LocalPosition().x, 2);
    EXPECT_EQ(animator->object->LocalAngles().z, 0);
    // The easing `in` starts slowly: after half the time a quarter of the way is done, 1 + 2 *
    // 0.25 = 1.5.
    EXPECT_NEAR(wing->LocalScale().y, 1.5f, 1e-4f);
    // A track `at` with two numbers moves x and y and leaves z at the 7 set before.
    EXPECT_NEAR(glm::distance(flap->LocalPosition(), Vec3(1, 2, 7)), 0, 1e-4f);
    EXPECT_TRUE(flap->IsActive());
    EXPECT_EQ(part->label, "down");
    EXPECT_NEAR(picture->color.g, 0.5f, 1e-4f);
    // "#000" is opaque and "#FFF0" has alpha 0, so alpha falls to one half while green rises to
    // one half.
    EXPECT_NEAR(picture->color.a, 0.5f, 1e-4f);
    EXPECT_EQ(picture->sortingOrder, 8);
    EXPECT_TRUE(picture->IsEnabled());
    // Now at 1.5 s, after the last key at 1 s but before the clip's length of 2 s, so the final
    // values hold.
    Step(60);
    EXPECT_EQ(animator->object->LocalAngles().z, 90);
    EXPECT_FALSE(flap->IsActive());
    EXPECT_FALSE(picture->IsEnabled());
}

TEST_F(AnimatorTest, MistakesInClipsAreToldWithTheirLine) {
    // A clip text with one mistake, and a part of the message it must cause. The texts have a
    // single line, so the place is always `wing.yaml:1`.
    const std::pair<const char*, const char*> cases[] = {
        {"tracks: {Wing.size: {0: 1}}", "\"Wing.size\" cannot be animated; possible are x, y"},
        {"tracks: {SpriteRenderer.colour: {0: 1}}", "is \"color\" meant?"},
        {"tracks: {TrailRenderer.width: {0: 1}}", "no clip can change this kind of field"},
        {"tracks: {x: {soon: 1}}", "a time in seconds is expected, not \"soon\""},
        {"tracks: {x: {0: left}}", "a number is expected"},
        {"tracks: {x: {0: 1, ease: slowly}}", "there is no easing \"slowly\"; possible are linear, ease, in"},
        {"tracks: {SpriteRenderer.sortingOrder: {0: first}}", "a number is expected"},
        {"events: {1: Sya}", "no component has a method \"Sya\""},
    };
    for (const auto& [yaml, expected] : cases) {
        Problems found;
        AnimationClip clip;
        // The parsed result is used unchecked, so the texts must be valid YAML. Their mistakes lie
        // in the meaning, which ReadFields reports.
        ReadFields(*ParseYaml(yaml, "wing.yaml", found), clip, &found);
        ASSERT_EQ(found.Lines().size(), 1u) << yaml;
        EXPECT_NE(found.Lines()[0].find("wing.yaml:1"), std::string::npos) << found.Lines()[0];
        EXPECT_NE(found.Lines()[0].find(expected), std::string::npos) << found.Lines()[0];
    }
}

TEST_F(AnimatorTest, ANewStateCanGoOnFromThePoseThatItFinds) {
    // Both clips turn by 3240 degrees in 9 s, which is 6 degrees a frame.
    Animator* animator = Play("Flies: {on: {Fall: Falls}}\nFalls:", {Clip("{tracks: {angle: {0: 0, 9: 3240}}}"), Clip("{tracks: {angle: {0: 0, 9: 3240}}}")});
    animator->blend = 0.5f;
    // After 21 steps the angle is 20 * 6 = 120 degrees, since the first step shows the beginning.
    Step(21);
    animator->SetTrigger("Fall");
    for (int frame = 0; frame < 60; ++frame) {
        const float before = animator->object->LocalAngles().z;
        Step();
        // The new clip begins at 0, some 120 degrees behind the pose found. That gap fades over
        // the 30 frames of the blend, about 4 degrees a frame, which leaves about 2 of the 6.
        // Afterwards the new clip turns at its full 6 degrees. DeltaAngle is needed because the
        // angle wraps at 360.
        EXPECT_NEAR(DeltaAngle(before, animator->object->LocalAngles().z), frame == 0 || frame > 30 ? 6 : 2, 0.3f) << "it never stops or leaps";
    }
    // The first of the 60 frames shows the new clip's beginning, so 59 frames of turning remain
    // and nothing of the old pose is left.
    EXPECT_NEAR(DeltaAngle(animator->object->LocalAngles().z, 59 * 6), 0, 0.1f);
}

// However fast it plays, the animator raises all events in order, each with the object in the pose of that moment.
TEST_F(AnimatorTest, LosesNoEventAtAnySpeed) {
    for (const float speed : {0.5f, 1.0f, 7.0f, 100.0f, 9999.0f}) {
        // Events in the list of one moment run in the order written. The clip of Second takes its
        // length from its last key at 0.4, and `Last` has no way out, so its `end` comes once.
        Animator* animator = Play(R"(
First:
  then: Second
Second: {speed: 2, then: Last}
Last:
)", {Clip("{events: {0: {Say: a}, 0.5: [{Say: b}, {Count: 2.5}], 1: {Explode: BIG}}}"),
     Clip("{tracks: {x: {0: 1, 0.4: 5}}, events: {0.1: Look, 0.2: Look, 0.2001: {Say: c}}}"),
     Clip("{length: 1, loop: false, events: {0: {Say: end}}}")});
        animator->speed = speed;
        Step(speed < 1 ? 400 : 200);
        // "x 2" and "x 3" are the places at 0.1 and 0.2 s of a track from 1 to 5 in 0.4 s. They
        // show that the pose is written before each event, even if a single frame passes them
        // both.
        EXPECT_EQ(actor->calls, (Words{"a", "b", "2.5", "BIG", "x 2", "x 3", "c", "end"})) << speed;
        EXPECT_TRUE(animator->IsIn("Last"));
    }
}

TEST_F(AnimatorTest, LoopsKeepTimeAndFireEveryRound) {
    // The event lies exactly on the end of the clip, where one round meets the next. It has to
    // fire once a round, neither lost nor doubled.
    Animator* animator = Play("{length: 0.3, loop: true, events: {0.3: {Say: tick}}}");
    // One step for the beginning and 30 s of play, which make 30 / 0.3 = 100 rounds.
    Step(1 + 60 * 30);
    EXPECT_EQ(actor->calls.size(), 100u);
    actor->calls.clear();
    animator->speed = 9999;
    Step();
    // A single frame now lasts 9999 / 60 = 166.65 s of clip time, about 555 rounds. One event more
    // or less depends on where in a round the frame begins.
    EXPECT_NEAR(double(actor->calls.size()), 9999 / 60.0 / 0.3, 1);
}

// A clip can switch a component's flag on for a moment. The component's Tick sees each time that happens, and may switch the
// flag off itself.
TEST_F(AnimatorTest, LosesNoRiseOfAFlag) {
    for (const float speed : {1.0f, 50.0f, 9999.0f}) {
        // The flag rises at 0.5, 1 and 1.5 s. The first time it is on for 0.005 s, less than a
        // frame even at normal speed.
        Animator* animator = Play("{tracks: {Actor.isShooting: {0: false, 0.5: true, 0.505: false, 1: true, 1.4: false, 1.5: true}}}");
        animator->speed = speed;
        Step(120);
        // A Tick counts one rise at most, so at high speed the three rises need several Ticks,
        // even though the clip passes them within one frame.
        EXPECT_EQ(actor->shots, 3) << speed;
        EXPECT_TRUE(actor->isShooting);
        // The clip has ended with the flag on. The animator must not write the last value again in
        // every frame, or the component could never switch it off.
        actor->isShooting = false;
        Step(3);
        EXPECT_FALSE(actor->isShooting) << "nobody raised it again";
    }
}

TEST_F(AnimatorTest, TriggersWaitUntilATransitionTakesThem) {
    const char* states = R"(
Shut: {on: {Open: Opening, isHungry: Eating, Clip = 2: Second}}
Opening: {then: Opened}
Opened: {on: {Open: Shut, Close: Shut}}
Eating: {on: {not isHungry: Shut}}
Second:
any: {on: {Die: Dead}}
Dead:
)";
    AnimationClip* second = Clip("length: 1");
    auto start = [&] { return Play(states, {second, second, second, second, second, nullptr}); };

    Animator* animator = start();
    // `any` leads to Dead from whichever state is playing. A bare name in `on` is a trigger or a
    // bool, and `Clip = 2` compares an integer.
    animator->SetTrigger("Phase_3_Start");      // no transition uses it, so it has no effect
    animator->SetTrigger("Open");
    // If both calls counted, the second would still be waiting in Opened and lead on to Shut.
    animator->SetTrigger("Open");               // the second call has no effect
    Step();
    EXPECT_TRUE(animator->IsIn("Opening"));
    Step(120);
    EXPECT_TRUE(animator->IsIn("Opened"));
    animator->SetTrigger("Die");
    // Takes the trigger back before a frame could use it, so the transition under `any` does not
    // happen.
    animator->ResetTrigger("Die");
    Step();
    EXPECT_TRUE(animator->IsIn("Opened"));
    animator->SetEnabled(false);
    // A trigger may be given by the hash of its name too. The animator is off, so the trigger
    // waits through the three steps and is taken in the first frame after switching on.
    animator->SetTrigger(Hash("Close"));
    Step(3);
    EXPECT_TRUE(animator->IsIn("Opened"));
    animator->SetEnabled(true);
    Step();
    EXPECT_TRUE(animator->IsIn("Shut"));
    animator->SetBool("isHungry", true);
    Step(2);
    EXPECT_TRUE(animator->IsIn("Eating"));
    // Unlike a trigger, a bool is not used up by the transition that it caused.
    EXPECT_TRUE(animator->GetBool("isHungry"));
    animator->SetBool("isHungry", false);
    // `not isHungry` leads from Eating back to Shut, and from there `Clip = 2` leads to Second.
    animator->SetInteger("Clip", 2);
    Step(2);
    EXPECT_TRUE(animator->IsIn("Second"));
    animator->SetTrigger("Die");
    Step(2);
    EXPECT_TRUE(animator->IsIn("Dead"));
    // A state that does not exist changes nothing, so Dead goes on.
    animator->Play("Nowhere");
    EXPECT_TRUE(animator->IsIn("Dead"));

    // A trigger also counts if it is set while the object is inactive, even before its first frame.
    SceneObject* parent = Make("Parent");
    parent->SetActive(false);
    animator = start();
    animator->object->SetParent(parent, KeepLocal);
    animator->SetTrigger("Open");
    parent->SetActive(true);
    Step();
    EXPECT_TRUE(animator->IsIn("Opening"));
}

TEST_F(AnimatorTest, StatesWithoutLengthDoNotHangTheFrame) {
    // Without clips both states end at once, and `then` would lead around forever within one
    // frame. The step has to return.
    Animator* animator = Play("{A: {then: B}, B: {then: A}}", {nullptr, nullptr});
    Step();
    EXPECT_TRUE(animator->IsIn("A"));
    animator = Play("{A: {on: {go: B}}, B: {on: {go: A}}}", {Clip("length: 1"), Clip("length: 1")});
    // A bool stays true, so the condition for leaving holds in either state as soon as it is
    // entered.
    animator->SetBool("go", true);
    Step(5);
    // The event at 0 starts the clip again, which brings the same event again. The time stays at 0
    // and each step still ends.
    animator = Play("{length: 0.5, events: {0: Again}}");
    Step(5);
    EXPECT_EQ(animator->CurrentTime(), 0);
}

TEST_F(AnimatorTest, EventsMayEndWhatIsPlaying) {
    for (const float speed : {1.0f, 9999.0f}) {
        // Rest switches the animator off between two events of the same moment. `b` has to wait
        // until it is on again and must not get lost.
        Animator* animator = Play("{tracks: {x: {0: 0, 1: 1}}, events: {0.5: [{Say: a}, Rest, {Say: b}], 0.8: {Say: c}}}");
        animator->speed = speed;
        Step(90);
        EXPECT_EQ(actor->calls, (Words{"a"})) << "it stands still";
        // The object stands where it was at the event, at 0.5 s, even if the frame would have gone
        // far beyond.
        EXPECT_FLOAT_EQ(animator->object->LocalPosition().x, 0.5f);
        animator->SetEnabled(true);
        Step(90);
        EXPECT_EQ(actor->calls, (Words{"a", "b", "c"})) << "and goes on";

        animator = Play("{events: {0.1: [{Say: a}, Park], 0.2: {Say: b}}}");
        animator->speed = speed;
        Step(60);
        EXPECT_EQ(actor->calls, (Words{"a"}));
        // Switching the whole object off and on starts the clip over, while switching only the
        // animator off and on continues it. So `a` comes again, and `b` never does.
        animator->object->SetActive(true);
        Step(60);
        EXPECT_EQ(actor->calls, (Words{"a", "a"})) << "from the beginning";

        // The object dies while its list of events is being worked through. Its Actor is gone as
        // well, so nothing is read from it; the test is that the steps return.
        animator = Play("{events: {0.1: [Vanish, {Say: b}]}}");
        animator->speed = speed;
        Step(60);

        // At high speed 0.2 and 0.4 fall into the same frame. The trigger set at 0.2 must still
        // end the state before `late` is reached.
        animator = Play("{A: {on: {Open: B}}, B: }", {Clip("{loop: true, events: {0.2: Open, 0.4: {Say: late}}}"), Clip("{events: {0.1: {Say: b}}}")});
        animator->speed = speed;
        Step(60);
        EXPECT_EQ(actor->calls, (Words{"b"})) << "the state is left at the moment of the event";
    }
    // An exception in one event is logged as an error and does not keep the next event from
    // running.
    Animator* animator = Play("{events: {0.1: [Fail, {Say: after}]}}");
    Step(60);
    EXPECT_EQ(actor->calls, (Words{"after"}));
    EXPECT_EQ(log.Count(LogLevel::Error), 1);
    (void)animator;
}

TEST_F(AnimatorTest, AnObjectSwitchedOnBeginsAnew) {
    Animator* animator = Play("{Entry: {then: Loop}, Loop: }", {Clip("{tracks: {x: {0: 5, 1: 6}}}"), Clip("length: 1")});
    EXPECT_FLOAT_EQ(animator->CurrentLength(), 1) << "known before the first frame";
    Step(100);
    EXPECT_TRUE(animator->IsIn("Loop"));
    animator->SetEnabled(false);        // as code does that takes over an object which a clip has moved
    animator->object->SetActive(false);
    animator->object->SetActive(true);
    Step();
    // The animator was off while its object went off and on, but it still has to begin with the
    // first state when it is switched on.
    animator->SetEnabled(true);
    EXPECT_TRUE(animator->IsIn("Entry"));
    Step();
    EXPECT_EQ(animator->object->LocalPosition().x, 5);

    Step(30);
    animator->speed = 0;
    const float stopped = animator->CurrentTime();
    Step(30);
    EXPECT_EQ(animator->CurrentTime(), stopped);
    // Without a name, Play starts the current state over. With a name and a number it begins that
    // state at the given time.
    animator->Play();
    EXPECT_EQ(animator->CurrentTime(), 0);
    animator->Play("Loop", 0.5f);
    EXPECT_FLOAT_EQ(animator->CurrentTime(), 0.5f);
}

TEST_F(AnimatorTest, ClipsMayBeExchangedOrVanish) {
    Animator* animator = Play("{tracks: {x: {0: 0, 1: 1}}, events: {0.1: {Say: a}, 0.9: {Say: b}}}");
    Step(30);
    // A new clip starts at its own beginning, not at the time that the old one had reached. `c` at
    // 0.1 s fires within the ten steps, and `b` of the old clip no longer comes.
    animator->clip = Clip("{tracks: {y: {0: 3, 1: 4}, z: {0: 1}}, events: {0.1: {Say: c}}}");
    Step(10);
    EXPECT_EQ(actor->calls, (Words{"a", "c"}));
    EXPECT_NEAR(animator->object->LocalPosition().y, 3 + 10 / 60.0f, 0.02f);
    // Destroys the clips while the animator still refers to one. It has to notice this and then
    // has length 0.
    clips.clear();
    Step(10);
    EXPECT_EQ(animator->CurrentLength(), 0);
}

TEST_F(AnimatorTest, StoppedItRestsUntilItIsStartedOrLedElsewhere) {
    Animator* animator = Play("{Idle: {on: {Open: Wide}}, Wide: }", {Clip("{length: 1, loop: true, events: {0.5: {Say: idle}}}"),
                                                                    Clip("{events: {0.1: {Say: wide}}}")});
    Step(10);
    animator->StopPlayback();
    Step(120);
    EXPECT_TRUE(actor->calls.empty());
    EXPECT_TRUE(animator->IsOn());
    EXPECT_EQ(animator->PlayingClipCount(), 0);
    animator->StartPlayback();
    // It stopped at about 0.15 s, so 25 frames more pass the event at 0.5 s. From the beginning
    // they would reach only about 0.42 s.
    Step(25);
    EXPECT_EQ(actor->calls, Words{"idle"}) << "from where it stopped";
    animator->StopPlayback();
    // A transition ends the rest by itself, without StartPlayback, and the new state plays.
    animator->SetTrigger("Open");
    Step(10);
    EXPECT_EQ(actor->calls, (Words{"idle", "wide"}));
    EXPECT_NE(animator->CurrentClip(), animator->FirstClip());
}
