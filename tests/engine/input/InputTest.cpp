/*
 * Feeds raw events for keys, fingers, text and pads into the engine and checks what Input and Pad
 * report in the frames that follow. Events wait until the next Step, which turns them into the
 * state that a whole frame sees. Where a press and its release arrive together, they are spread
 * over several frames so that none is lost. States are written as short texts such as "down held",
 * so that a test can compare a run of frames at once.
 */
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

// The first frame of a press gives "down held", later ones "held", the frame of the release "free
// up" and those after it "free".
std::string ButtonText(bool wentDown, bool isHeld, bool wentUp) {
    return std::string(wentDown ? "down " : "") + (isHeld ? "held" : "free") + (wentUp ? " up" : "");
}
std::string StateOf(Key key) { return ButtonText(Input::WentDown(key), Input::IsHeld(key), Input::WentUp(key)); }

/// Looks at a key in every phase of a frame.
class KeyWatcher : public Component {
public:
    std::vector<std::string> seen;

    void Tick() override { seen.push_back(StateOf(Key::Space)); }
    void LateTick() override { seen.push_back(StateOf(Key::Space)); }
    Routine Watch() {
        while (true) {
            // The wait comes first, so nothing is noted before the first frame. With Tick and
            // LateTick this makes three entries for each frame.
            co_await NextFrame();
            seen.push_back(StateOf(Key::Space));
        }
    }
};
FIELDS(KeyWatcher, Component)

class InputTest : public SceneTest {
protected:
    // What `look` says in each of the next frames.
    template<class Look>
    std::vector<std::string> Watch(int frames, const Look& look) {
        std::vector<std::string> seen;
        while (frames-- > 0) {
            // The step comes before the look, so events fed before the call show in the first
            // entry.
            Step();
            seen.push_back(look());
        }
        return seen;
    }
};

using Texts = std::vector<std::string>;

TEST_F(InputTest, PressShorterThanAFrameIsSeenInExactlyOneByAllPhases) {
    auto* watcher = Make<KeyWatcher>();
    watcher->Start(watcher->Watch());
    Press(Key::Space);
    Step(3);
    // Nine entries are three frames of three phases. The press and the release get a frame each,
    // and all phases of a frame agree.
    EXPECT_EQ(watcher->seen, (Texts{"down held", "down held", "down held", "free up", "free up", "free up",
                                    "free", "free", "free"}));
}

TEST_F(InputTest, FastPressesAreAllSeen) {
    // Each of the three presses needs one frame to go down and one to come up, so the key is at
    // rest only in the seventh.
    for (int i = 0; i < 3; ++i) Press(Key::A);
    EXPECT_EQ(Watch(7, [] { return StateOf(Key::A); }),
              (Texts{"down held", "free up", "down held", "free up", "down held", "free up", "free"}));
}

std::string TouchesText() {
    // Only x is written, since these tests move fingers sideways. The number after "by" is the
    // movement within this frame.
    std::string text = StateOf(Key::MouseLeft) + " at " + ToText(Input::MousePosition().x);
    for (const engine::Touch& touch : Input::Touches())
        text += ToText("; ", NameOf(touch.phase), " ", touch.position.x, " by ", touch.movement.x);
    return text;
}

TEST_F(InputTest, LeftMouseButtonAndFirstFingerAreOne) {
    // The mouse and a finger with any of these ids must give the same texts. Reset keeps one round
    // from leaving anything to the next.
    for (const int id : {Touch::mouse, 0, 7}) {
        Input::Reset();
        InputFeed::PutFinger(id, {100, 50});
        Texts seen = Watch(1, TouchesText);
        InputFeed::MoveFinger(id, {110, 50});
        // Two moves within a frame become one: the position is the last, 130, and the movement is
        // the sum, 10 + 20 = 30.
        InputFeed::MoveFinger(id, {130, 50});
        seen.push_back(Watch(1, TouchesText)[0]);
        seen.push_back(Watch(1, TouchesText)[0]);
        // The lift, the new touch and its lift all come before one step, but are shown in three
        // frames. The new finger at 200 appears only after the old one has ended at 130.
        InputFeed::LiftFinger(id);
        InputFeed::PutFinger(id, {200, 50});
        InputFeed::LiftFinger(id);
        for (const std::string& text : Watch(4, TouchesText)) seen.push_back(text);
        EXPECT_EQ(seen, (Texts{
                            "down held at 100; BEGAN 100 by 0",
                            "held at 130; MOVED 130 by 30",
                            "held at 130; STATIONARY 130 by 0",
                            "free up at 130; ENDED 130 by 0",
                            "down held at 200; BEGAN 200 by 0",
                            "free up at 200; ENDED 200 by 0",
                            "free at 200",
                        }))
            << id;
    }
}

TEST_F(InputTest, SecondFingerLeavesTheMouseAlone) {
    InputFeed::PutFinger(0, {100, 0});
    Step();
    InputFeed::PutFinger(1, {500, 0});
    // A finger that moves in the frame in which it lands still counts as BEGAN, at its latest
    // place and with its movement.
    InputFeed::MoveFinger(1, {510, 0});
    Step();
    EXPECT_EQ(TouchesText(), "held at 100; STATIONARY 100 by 0; BEGAN 510 by 10");
    // The second finger does not take over the mouse when the first is lifted: the button is
    // released and stays at 100.
    InputFeed::LiftFinger(0);
    Step();
    EXPECT_EQ(TouchesText(), "free up at 100; ENDED 100 by 0; STATIONARY 510 by 0");
    InputFeed::LiftFinger(1);
    // The first step shows the finger as ENDED, and only the second removes it.
    Step(2);
    EXPECT_EQ(Input::TouchCount(), 0);
}

TEST_F(InputTest, LosingFocusReleasesAllButLosesNoPress) {
    InputFeed::Press(Key::W);
    InputFeed::PutFinger(0, {});
    MovePad(PadControl::LeftStickX, 1);
    Step();
    Press(Key::Escape);
    // Escape has not yet been seen when everything is released. Its press must still show for one
    // frame, and the release follows in the next.
    InputFeed::ReleaseAll();
    Step();
    EXPECT_TRUE(Input::WentDown(Key::Escape));
    Step(2);
    EXPECT_FALSE(Input::IsAnyHeld());
    EXPECT_EQ(Input::TouchCount(), 0);
    EXPECT_EQ(Pad::InSlot(0)->LeftStick(), Vec2());
}

TEST_F(InputTest, TextCountsOnlyWhileTyping) {
    const auto typed = [&] {
        InputFeed::Type("Ä");
        InputFeed::Type("b");
        Step();
        return Input::TypedText();
    };
    // Text that arrives before StartTyping is dropped and does not turn up later.
    EXPECT_EQ(typed(), "");
    Input::StartTyping();
    EXPECT_EQ(typed(), "Äb");
    // Typed text belongs to one frame and is empty again in the next.
    Step();
    EXPECT_EQ(Input::TypedText(), "");
}

TEST_F(InputTest, AxesHaveNames) {
    // The last argument is the slot, counted from 0, while names such as "joystick 2" count from
    // 1.
    MovePad(PadControl::RightTrigger, 0.25f, 0);
    MovePad(PadControl::LeftStickY, 0.5f, 1);
    PressPad(PadControl::Menu, 1);
    InputFeed::Press(Key::A);
    InputFeed::TurnWheel(-2);
    Step();
    // The key A pulls "Horizontal" to -1. The stick pushed up by 0.5 gives "Vertical" 0.5, but the
    // numbered axes turn its sign round. "Axis 2" looks at all pads and matches "analog 1" of a
    // single joystick, as analogs count from 0. Names without a pad or a meaning give 0.
    const std::pair<const char*, float> cases[] = {
        {"Horizontal", -1},          {"Vertical", 0.5f},           {"Mouse ScrollWheel", -2},
        {"Axis 2", -0.5f},           {"Axis 3", 0.25f},            {"Axis 28", 0},
        {"joystick 1 analog 1", 0},  {"joystick 2 analog 1", -0.5f}, {"joystick 1 analog 2", 0.25f},
        {"joystick 3 analog 1", 0},  {"joystick 0 analog 1", 0},   {"Nonsense", 0},
    };
    for (const auto& [name, value] : cases) EXPECT_EQ(Input::Axis(name), value) << name;
    EXPECT_TRUE(Input::WentDown("joystick 2 button 7"));
    EXPECT_FALSE(Input::WentDown("joystick 1 button 7"));
    // This key stands for button 7 on any pad, here on the second.
    EXPECT_TRUE(Input::WentDown(Key::PadButton7));
}

/// Writes down which pads come and go.
class PadListener : public Living {
public:
    std::string heard;

    PadListener() {
        Pad::attached.Add(this, &PadListener::OnAttached);
        Pad::detached.Add(this, &PadListener::OnDetached);
    }
    // Die is called in this destructor because `heard` still exists here; by the time a base
    // destructor runs it is gone.
    ~PadListener() override { Die(); }

private:
    void OnAttached(Pad* pad) { heard += ToText("+", pad->name, pad->slot, " "); }
    void OnDetached(Pad* pad) { heard += ToText("-", pad->name, pad->slot, " "); }
};

TEST_F(InputTest, PadsTakeTheLowestFreeSlotAndAreToldInOrder) {
    PadListener listener;
    // 40 and 50 are ids of the devices and have nothing to do with slots, which are given out in
    // the order of arrival.
    InputFeed::AttachPad(40, "a");
    InputFeed::AttachPad(50, "b");
    InputFeed::SetPad(40, PadControl::A, 1);
    EXPECT_EQ(listener.heard, "") << "only at the start of a frame";
    Step();
    Pad* first = Pad::InSlot(0);
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->WentDown(PadControl::A));

    InputFeed::DetachPad(40);
    InputFeed::AttachPad(60, "c");
    InputFeed::AttachPad(70, "d");
    Step();
    // c gets slot 0, which a has just left, and d gets slot 2, as b still holds slot 1.
    EXPECT_EQ(listener.heard, "+a0 +b1 -a0 +c0 +d2 ");
    // The pointer still refers to a's pad and not to c, which now has its slot. A detached pad
    // reads as released and unchanged.
    EXPECT_FALSE(first->IsAttached());
    EXPECT_EQ(first->Value(PadControl::A), 0);
    EXPECT_FALSE(first->Changed(PadControl::A));
}

TEST_F(InputTest, ShortPushesOfAPadAreSeen) {
    // Even if a button, the d-pad or a stick is pushed and let go within a frame, the push is seen for a frame. If a stick is
    // only pushed further and further within a frame, its latest value counts.
    for (const PadControl control : {PadControl::B, PadControl::DPadX, PadControl::LeftStickX}) {
        PressPad(control);
        const Texts seen = Watch(3, [&] {
            const Pad& pad = *Pad::InSlot(0);
            return ToText(pad.Value(control), pad.Changed(control) ? " changed" : "");
        });
        EXPECT_EQ(seen, (Texts{"1 changed", "0 changed", "0"})) << NameOf(control);
    }
    // Both values rise, so no push would be lost by skipping 0.2, and one frame is enough.
    MovePad(PadControl::LeftStickX, 0.2f);
    MovePad(PadControl::LeftStickX, 0.6f);
    Step();
    EXPECT_EQ(Pad::InSlot(0)->LeftStick(), Vec2(0.6f, 0));
}

TEST_F(InputTest, RumbleLastsAFrame) {
    MovePad(PadControl::A, 0);
    Step();
    // The strength of 3 is kept as given and not limited to 1.
    Pad::InSlot(0)->Rumble(0.5f, 3);
    EXPECT_EQ(Pad::InSlot(0)->Rumbling(), Vec2(0.5f, 3));
    // A step ends the rumble, so a longer one has to be asked for again in each frame.
    Step();
    EXPECT_EQ(Pad::InSlot(0)->Rumbling(), Vec2());
}

} // namespace
