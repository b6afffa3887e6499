/*
 * Runs the whole app in the test's own process, with arguments as from a command line, and checks
 * the exit code, the trace and the report. StartDrifting is the game: it makes a Drifter, which
 * moves by chance and input and adds one line to the global trace each frame. Equal traces
 * therefore mean equal runs. The trace and the option's variable outlive a run, so the fixture
 * resets them for each test.
 */
#include "engine/app/App.h"
#include "engine/app/Display.h"
#include "engine/app/Options.h"
#include "engine/app/Report.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/object/Time.h"
#include "support/SceneTest.h"

using namespace engine;

namespace {

std::vector<std::string> trace;     // a line for each frame

/// Flies about by chance and input, and remembers every place to the last bit.
class Drifter : public Component {
public:
    int hits = 0;

    void Tick() override {
        const Vec2 wind = Random::Play().InsideDisc();
        const Vec2 way = wind + Vec2(Input::Axis("Horizontal"), Input::TouchCount()) + Input::MousePosition() * 0.01f;
        object->SetPosition(object->Position() + Vec3(way, 0) * Time::deltaTime);
        // WentDown yields 0 or 1, so a key that stays down counts once.
        hits += Input::WentDown(Key::Space);
        char line[100];
        // `%a` writes the exact bits of a number in hexadecimal. Decimal digits could hide a small
        // difference between two runs.
        std::snprintf(line, sizeof line, "%lld %a %a %d", static_cast<long long>(Time::frameCount),
                      double(object->Position().x), double(object->Position().y), hits);
        trace.push_back(line);
        // The third hit ends the app, so a script with three hits stops before its frames are used
        // up.
        if (hits == 3) Application::Quit();
    }
};
FIELDS(Drifter, Component, hits)

int patience = 3;                   // with 0, the app quits at once
constexpr Option options[] = {
    {"--patience", "N", "hits until it gives up", [](Options&, std::string_view value) {
         patience = value == "none" ? 0 : 3;
         return value == "none";
     }},
};

void StartDrifting() {
    // Quits before a Drifter exists, so the trace stays empty.
    if (patience == 0) return Application::Quit(4);
    auto* drifter = SceneObject::Make("Drifter")->Add<Drifter>();
    // The functions are asked later, not here, so the report gets the values of that moment. `at
    // PLAY` in an input script refers to this state, which begins at frame 50.
    Report::Add("state", [] { return std::string(Time::frameCount < 50 ? "MENU" : "PLAY"); });
    Report::Add("score", [drifter] { return std::int64_t(drifter->hits); });
}

class AppTest : public SceneTest {
protected:
    AppTest() {
        trace.clear();
        patience = 3;
    }

    int Run(std::vector<std::string> arguments) {
        arguments.insert(arguments.begin(), "game");
        std::vector<char*> pointers;
        // The pointers lead into the strings of `arguments`, which must neither change nor end
        // before App::Run returns.
        for (std::string& argument : arguments) pointers.push_back(argument.data());
        return App::Run(int(pointers.size()), pointers.data(), {"Test", "test", "Nowhere", &StartDrifting, options});
    }
    std::string File(const char* name) const { return testing::TempDir() + "AppTest-" + name; }
};

TEST_F(AppTest, TwoScriptedRunsAreEqualToTheBit) {
    // Covers a key, a finger and two presses of Space. Two hits are one too few to quit, so all
    // 200 frames run.
    WriteFileWhole(File("keys"), "10 down key D\n90 up key D\n20 down finger 0.5 0.5\n40 move finger 0.7 0.1\n"
                                 "60 up finger\nat PLAY\n5 key Space\n9 key Space\n");
    const auto play = [&](const char* seed) {
        trace.clear();
        EXPECT_EQ(Run({"--headless", "--frames", "200", "--seed", seed, "--input", File("keys"), "--report",
                       File("report")}),
                  0);
        return trace;
    };
    const std::vector<std::string> first = play("7");
    ASSERT_EQ(first.size(), 200u);
    EXPECT_TRUE(first.back().ends_with(" 2")) << first.back();
    EXPECT_EQ(play("7"), first);
    // The last run begins with an empty log, so that its report can be compared with the log's
    // count below.
    log.Clear();
    EXPECT_NE(play("8"), first);

    const std::string report = ReadFile(File("report")).value_or("");
    for (const char* part : {"\"frames\": 200,",
                             "\"objects\": 1,", "\"state\": \"PLAY\"", "\"score\": 2", "\"msPerFrame\": "})
        EXPECT_NE(report.find(part), std::string::npos) << part << " in " << report;
    EXPECT_NE(report.find(ToText("\"errors\": ", log.Count(LogLevel::Error), ",")), std::string::npos) << "of this run alone";
}

TEST_F(AppTest, TellsWhenNotAllFramesRan) {
    WriteFileWhole(File("keys"), "5 key Space\n10 key Space\n15 key Space\n");
    // The third hit comes in frame 15 and ends the run long before frame 100. That gives exit code
    // 1, and 15 lines in the trace.
    EXPECT_EQ(Run({"--headless", "--frames", "100", "--input", File("keys")}), 1);
    EXPECT_EQ(trace.size(), 15u);
}

TEST_F(AppTest, TheGameHasOptionsOfItsOwnAndMayQuitAtOnce) {
    // A value that the game's own option refuses ends with 2, like any other mistake in the
    // arguments, while 4 is the code that StartDrifting passes to Quit.
    EXPECT_EQ(Run({"--headless", "--frames", "5", "--patience", "much"}), 2);
    EXPECT_EQ(Run({"--headless", "--frames", "5", "--patience", "none"}), 4);
    EXPECT_TRUE(trace.empty());
}

TEST_F(AppTest, RefusesWhatItDoesNotUnderstand) {
    WriteFileWhole(File("keys"), "5 banjo\n");
    const std::vector<std::string> cases[] = {
        {"--frame", "3"}, {"--frames"}, {"--frames", "0"}, {"--frames", "ten"}, {"--size", "800"}, {"--size", "0x600"},
        {"--seed", "-1"}, {"extra"}, {"--headless", "--input", File("nothing")}, {"--headless", "--input", File("keys")},
        {"--headless", "--frames", "5", "--scene", "Nowhere"}, {"--headless", "--frames", "5", "--record", File("sound"), "--hear", "Guns"},
    };
    // Code 2 stands for arguments, scripts or scenes that cannot be used. The empty trace below
    // shows that no frame ran in any case.
    for (const auto& arguments : cases) EXPECT_EQ(Run(arguments), 2) << arguments[0];
    EXPECT_TRUE(trace.empty());
}

TEST_F(AppTest, PhonesHaveANotchAndTabletsTheirOwnForm) {
    Options phone, tablet;
    const char* arguments[] = {"game", "--size", "phone"};
    EXPECT_FALSE(phone.Read(3, arguments));
    arguments[2] = "tablet";
    EXPECT_FALSE(tablet.Read(3, arguments));
    EXPECT_GT(float(phone.width) / float(phone.height), 1.5f);
    EXPECT_NEAR(float(tablet.width) / float(tablet.height), 1.33f, 0.03f);

    Display::Set({phone.width, phone.height}, WindowMode::BORDERLESS);
    Display::SetNotch(phone.notch);
    EXPECT_EQ(Screen::width, phone.width);
    // The notch takes space at the left edge alone: the safe area begins further right but still
    // reaches the upper right corner.
    EXPECT_GT(Display::SafeArea().x, 0);
    EXPECT_EQ(Display::SafeArea().Max(), Vec2(phone.width, phone.height));
    EXPECT_EQ(Display::Sizes(), (std::vector<Display::Size>{{phone.width, phone.height}}));
}

} // namespace
