/*
 * Feeds short scripts of timed input to an InputScript and checks what the engine's Input, Pad and
 * Frame then report. For each frame a test first calls the script's Play with the current state of
 * the game and then Step, which makes the input visible. A script that cannot be read is checked
 * through the log instead.
 */
#include "engine/app/Frame.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

class InputScriptTest : public SceneTest {
protected:
    // Plays a script for one frame in each of these states of the game. Returns which keys go down in which frame.
    std::string Play(std::string_view text, const std::vector<std::string>& states) {
        // A script with a mistake is reported here, but the frames are played all the same.
        EXPECT_TRUE(script.Read(text, "test"));
        std::string seen;
        for (std::size_t i = 0; i < states.size(); ++i) {
            script.Play(states[i]);
            Step();
            // MouseLeft is in the list because the first finger counts as the left mouse button.
            // Frames are numbered from 1, as in "4:A".
            for (const Key key : {Key::A, Key::B, Key::C, Key::MouseLeft})
                if (Input::WentDown(key)) seen += ToText(i + 1, ":", NameOf(key), " ");
        }
        return seen;
    }

    InputScript script;
};

TEST_F(InputScriptTest, CountsFramesFromTheStartAndFromStates) {
    // Frame 0 falls together with frame 1, the first that is played. Each "at PLAY" waits for a
    // new entry into that state: the first begins in frame 4, so its 2 means frame 5, and the
    // second begins in frame 8. That is why C is not pressed again in frame 9.
    const std::string seen = Play(R"(
# out of order, and one at 0
4 key A
0 key B
at PLAY
2 key C
at PLAY
1 key A
2 finger 0.5 0.5
)",
                                  {"", "", "MENU", "PLAY", "PLAY", "MENU", "MENU", "PLAY", "PLAY"});
    EXPECT_EQ(seen, "1:B 4:A 5:C 8:A 9:MouseLeft ");
}

TEST_F(InputScriptTest, FingersAndPads) {
    // Scripts give positions as fractions of the screen, so 0.5 0.8 becomes (500, 400).
    Screen::width = 1000;
    Screen::height = 500;
    ASSERT_TRUE(script.Read(R"(
1 down finger 0.5 0.8
1 down finger 2 0.1 0.2
1 move pad 2 LeftStickX -0.5
2 move finger 0.6 0.8
2 down pad 1 A
3 up finger
3 up pad 1 A
3 detach pad 2
)",
                            "test"));
    const auto next = [&] {
        script.Play("");
        Step();
    };
    next();
    ASSERT_EQ(Input::TouchCount(), 2);
    EXPECT_EQ(Input::Touches()[0].position, Vec2(500, 400));
    EXPECT_EQ(Input::Touches()[1].position, Vec2(100, 100));
    // The script has named only pad 2 so far, yet there are two pads. Scripts count pads from 1
    // and slots count from 0, so pad 2 is in slot 1.
    ASSERT_EQ(Pad::All().size(), 2u);
    EXPECT_EQ(Pad::InSlot(1)->LeftStick(), Vec2(-0.5f, 0));
    next();
    EXPECT_EQ(Input::MousePosition(), Vec2(600, 400));
    EXPECT_TRUE(Pad::InSlot(0)->WentDown(PadControl::A));
    next();
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::ENDED);
    EXPECT_EQ(Pad::InSlot(0)->Value(PadControl::A), 0);
    EXPECT_FALSE(Pad::InSlot(1));
}

TEST_F(InputScriptTest, LosesTheFocusAndAllThatIsHeld) {
    ASSERT_TRUE(script.Read("1 down key A\n2 focus lost\n4 focus back", "test"));
    // The loss in frame 2 lasts until frame 4 brings the focus back. The script never lets go of
    // A, so its release comes from the loss, and the return does not press it again.
    for (const bool looks : {true, false, false, true}) {
        script.Play("");
        Step();
        EXPECT_EQ(Frame::HasFocus(), looks);
    }
    EXPECT_FALSE(Input::IsHeld(Key::A));
}

TEST_F(InputScriptTest, SaysWhatIsWrongInEveryLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"key A", "expected a frame"},
        {"1 focus gone", "focus is lost or back"},
        {"1.5 key A", "expected a frame"},
        {"1 key Escpe", "unknown key: Escpe"},
        {"1 key", "missing: key"},
        {"1 move key A", "it cannot move"},
        {"1 finger 0.5", "expected where"},
        {"1 finger nan 0.5", "expected where"},
        {"1 down finger 0 0.5 0.5", "fingers count"},
        {"1 pad 99 A", "number of a pad"},
        {"1 pad 1 Q", "unknown control of a pad: Q"},
        {"1 laser", "unknown device: laser"},
        {"1 key A B", "unexpected: B"},
        {"at", "missing: a state"},
    };
    std::string text;
    for (const auto& [line, problem] : cases) text += std::string(line) + "\n";
    // Reading goes on after a mistake, so one pass logs one message for each line, in order and
    // numbered from 1.
    EXPECT_FALSE(script.Read(text, "keys.txt"));
    // This has to hold before the loop below may index the log by case.
    ASSERT_EQ(log.Lines().size(), std::size(cases));
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        EXPECT_TRUE(log.Lines()[i].text.starts_with(ToText("keys.txt:", i + 1, ": "))) << log.Lines()[i].text;
        EXPECT_NE(log.Lines()[i].text.find(cases[i].second), std::string::npos) << log.Lines()[i].text;
    }
}

} // namespace
