/*
 * Steps through frames and checks the order in which components get their callbacks, also when
 * objects are switched, moved or destroyed in the middle of one. Each Witness appends its name and
 * the callback to a shared list, which Calls returns as one line of text and empties. A test can
 * give a Witness a function to run inside a chosen callback; the text then shows what that sets
 * off at once and what waits for a later phase or frame.
 */
#include "engine/app/Frame.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

std::vector<std::string> calls;

/// Writes down every callback, and does what a test asks for in one of them.
class Witness : public Component {
public:
    std::string called;
    std::string actWhen;
    // A plain function pointer, so a lambda given here cannot capture anything and has to reach
    // other objects through its Witness.
    void (*act)(Witness&) = nullptr;

    void OnCreate() override { Note("create"); }
    void OnActivated() override { Note("on"); }
    void OnFirstTick() override { Note("first"); }
    void Tick() override { Note("tick"); }
    void LateTick() override { Note("late"); }
    void OnDeactivated() override { Note("off"); }
    void OnTeardown() override { Note("teardown"); }
    void OnFocus(bool hasFocus) override { Note(hasFocus ? "focus" : "blur"); }

    Routine Wait() {
        co_await NextFrame();
        Note("routine");
        co_await EndOfFrame();
        Note("end");
    }

private:
    void Note(const std::string& what) {
        // Writes the line before it acts, so whatever the action sets off comes after it. Nothing
        // of this object is used after the action, which may destroy it.
        calls.push_back(called + " " + what);
        if (act && what == actWhen) act(*this);
    }
};
// The fields of Witness are listed for it and for Early, which adds none of its own.
FIELDS(Witness, Component, called, actWhen)

class Early : public Witness {};
FIELDS(Early, Witness)

class Idle : public Component {};
FIELDS(Idle, Component)

class FrameTest : public SceneTest {
protected:
    FrameTest() { calls.clear(); }

    Witness* MakeWitness(const char* name, SceneObject* parent = nullptr, bool active = true) {
        SceneObject* object = Make(name, parent);
        // Comes before the component is added, so that an inactive Witness gets no OnCreate yet.
        object->SetActive(active);
        auto* witness = object->Add<Witness>();
        // The name is set after Add, so OnCreate and OnActivated of an active Witness are written
        // without one. Tests therefore empty the list after making it.
        witness->called = name;
        return witness;
    }
    // Returns what was called since the last call of this.
    std::string Calls() {
        std::string text;
        for (const std::string& call : calls) text += (text.empty() ? "" : ", ") + call;
        calls.clear();
        return text;
    }
};

} // namespace

TEST_F(FrameTest, RunsEveryPhaseInOrder) {
    // The lower number goes first, so Early comes before Witness although it is made later.
    SetClassOrders({{"Early", -1}});
    Witness* a = MakeWitness("a");
    Make("b")->Add<Early>()->called = "b";
    calls.clear();
    // Started before the frame, the routine goes on after the ticks of this Step and ends after
    // its late ticks.
    a->Start(a->Wait());
    Step();
    EXPECT_EQ(Calls(), "b first, a first, b tick, a tick, a routine, b late, a late, a end");
    Step();
    EXPECT_EQ(Calls(), "b tick, a tick, b late, a late");
    // The order belongs to the classes and not to this scene, so it is taken back for the tests
    // that follow.
    SetClassOrders({});
}

TEST_F(FrameTest, SwitchingObjectsAndComponents) {
    Witness* a = MakeWitness("a", nullptr, false);
    EXPECT_EQ(Calls(), "") << "nothing is called on an object that never was active";
    Step();
    a->object->SetActive(true);
    EXPECT_EQ(Calls(), "a create, a on");
    Step();
    EXPECT_EQ(Calls(), "a first, a tick, a late");
    a->SetEnabled(false);
    // Off and on are told at once, outside any frame, and OnFirstTick does not come a second time.
    a->SetEnabled(true);
    Step();
    EXPECT_EQ(Calls(), "a off, a on, a tick, a late");
    a->object->SetActive(false);
    Step();
    EXPECT_EQ(Calls(), "a off");
    a->object->SetActive(true);
    // Destroy only marks the object. It still gets the callbacks of the next frame and is torn
    // down at its end.
    Destroy(a->object);
    EXPECT_TRUE(a->IsAlive()) << "until the end of the frame";
    Step();
    EXPECT_EQ(Calls(), "a on, a tick, a late, a off, a teardown");
}

TEST_F(FrameTest, AllOfATreeAreCreatedBeforeAnyIsActivated) {
    Witness* parent = MakeWitness("parent", nullptr, false);
    MakeWitness("child", parent->object);
    MakeWitness("sleeper", parent->object, false);
    // The tree was built switched off, so this one call creates and activates all of it except the
    // sleeper, which is off itself.
    parent->object->SetActive(true);
    EXPECT_EQ(Calls(), "parent create, child create, parent on, child on");
    DestroyNow(parent->object);
    EXPECT_EQ(Calls(), "parent off, child off, parent teardown, child teardown") << "a component that was never created gets no calls";
}

TEST_F(FrameTest, ChangesInsideCallbacks) {
    struct Case {
        const char* when;
        void (*act)(Witness&);
        const char* expected;       // calls of the frame in which a acts; b comes after a, and c is off at first
    } cases[] = {
        {"tick", [](Witness& a) { a.object->Parent()->Find("b")->SetActive(false); }, "a tick, b off, a late"},
        {"tick", [](Witness& a) { a.object->Parent()->Find("c")->SetActive(true); },
         "a tick, c create, c on, b tick, c first, a late, b late, c late"},
        {"tick", [](Witness& a) { DestroyNow(a.object->Parent()->Find("b")); }, "a tick, b off, b teardown, a late"},
        {"tick", [](Witness& a) { a.object->SetActive(false); }, "a tick, a off, b tick, b late"},
        {"tick", [](Witness& a) { DestroyNow(a.object); }, "a tick, a off, a teardown, b tick, b late"},
        {"tick", [](Witness&) { throw std::runtime_error("broken"); }, "a tick, b tick, a late, b late"},
        {"late", [](Witness& a) { a.object->Parent()->Find("c")->SetActive(true); },
         "a tick, b tick, a late, c create, c on, b late"},
    };
    // What is switched off or destroyed gets no further calls in this frame. What is switched on
    // during the ticks still gets OnFirstTick and LateTick in it but no Tick; during the late
    // ticks it gets just OnCreate and OnActivated.
    for (const Case& one : cases) {
        SceneObject* parent = Make("parent");
        Witness* a = MakeWitness("a", parent);
        MakeWitness("b", parent);
        MakeWitness("c", parent, false);
        // Uses up the first ticks of a and b, so that the measured frame holds none of them.
        Step();
        calls.clear();
        a->act = one.act;
        a->actWhen = one.when;
        Step();
        EXPECT_EQ(Calls(), one.expected);
        DestroyNow(parent);
    }
    // The exception ended that one Tick and was logged; a still got its LateTick.
    EXPECT_TRUE(log.Has(LogLevel::Error, "a (Witness): Tick failed: broken"));
}

TEST_F(FrameTest, FirstTicksComeEvenIfASceneWasUnloadedMeanwhile) {
    Witness* a = MakeWitness("a");
    MakeWitness("b", a->object, false);
    Step();
    calls.clear();
    a->actWhen = "late";
    a->act = [](Witness& self) {
        // Lets the action run once, though the second step brings another late tick.
        self.act = nullptr;
        Scene::Open("Menu").Unload();
        self.object->Find("b")->SetActive(true);
    };
    // In the first frame b is switched on after its chance for a first tick. The second has to
    // make up for that, even though a scene was unloaded in between.
    Step(2);
    EXPECT_EQ(Calls(), "a tick, a late, b create, b on, b first, a tick, b tick, a late, b late");
}

TEST_F(FrameTest, SwitchedOffInItsOwnOnCreate) {
    SceneObject* object = Make("a");
    object->SetActive(false);
    auto* witness = object->Add<Witness>();
    witness->called = "a";
    witness->actWhen = "create";
    witness->act = [](Witness& self) { self.object->SetActive(false); };
    object->SetActive(true);
    Step();
    // It was never activated, so there is no OnDeactivated either.
    EXPECT_EQ(Calls(), "a create");
}

TEST_F(FrameTest, WhatLeavesADyingTreeLivesOn) {
    Witness* weapon = MakeWitness("weapon");
    Witness* beam = MakeWitness("beam", weapon->object);
    Make("pool");
    beam->actWhen = "off";
    // Runs while the weapon is being destroyed. The beam leaves the tree in its own OnDeactivated
    // and so must escape the teardown and be on again under its new parent.
    beam->act = [](Witness& self) { self.object->SetParent(FindObject("pool"), KeepWorld); };
    DestroyNow(weapon->object);
    EXPECT_FALSE(Ref(weapon));
    EXPECT_TRUE(beam->IsOn());
}

TEST_F(FrameTest, TellsComponentsAboutTheFocus) {
    Witness* a = MakeWitness("a");
    Make<Idle>();
    calls.clear();
    Frame::Focus(false);
    a->SetEnabled(false);
    Frame::Focus(true);
    // The second change of focus reaches nobody: a is switched off, and Idle does not override
    // OnFocus.
    EXPECT_EQ(Calls(), "a blur, a off");
}

TEST_F(FrameTest, TimeStandsStillAtScaleZero) {
    Step();
    EXPECT_EQ(Time::deltaTime, 1.0f / 60);
    Time::timeScale = 0;
    Step();
    EXPECT_EQ(Time::deltaTime, 0);
    EXPECT_EQ(Time::unscaledDeltaTime, 1.0f / 60);
    // Frames are counted even if no game time passes.
    EXPECT_EQ(Time::frameCount, 2);
}

TEST_F(FrameTest, RoutinesGoOnInFramesWithoutTime) {
    Witness* witness = MakeWitness("a");
    witness->Start(witness->Wait());
    Calls();
    // With 0 seconds a frame still goes through its phases, and routines wait for phases, not for
    // time.
    for (int i = 0; i < 2; ++i) Frame::Step(nullptr, 0);
    EXPECT_EQ(Calls(), "a first, a tick, a routine, a late, a end, a tick, a late");
    EXPECT_EQ(Time::realTime, 0);
}

TEST_F(FrameTest, ScenesComeAndGo) {
    Scene& menu = Scene::Open("Assets/Scenes/Menu.scene");
    Scene::SetActive(menu);
    Witness* kept = MakeWitness("kept");
    KeepAcrossScenes(kept->object);
    Ref<Witness> gone = MakeWitness("gone");
    EXPECT_EQ(FindAnywhere<Witness>(), gone.Get()) << "kept ones come last";
    // The scene was opened by its path but is found by its bare name.
    EXPECT_EQ(Scene::Find("Menu"), &menu);
    calls.clear();
    menu.Unload();
    EXPECT_EQ(Calls(), "gone off, gone teardown");
    // A Ref turns false as soon as its target is destroyed. Last still reaches the object until
    // the end of the frame and is null after it.
    EXPECT_FALSE(gone);
    EXPECT_EQ(gone.Last()->called, "gone") << "readable until the frame ends";
    Step();
    EXPECT_EQ(gone.Last(), nullptr);
    EXPECT_EQ(FindAnywhere<Witness>(), kept);
}
