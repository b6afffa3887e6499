/*
 * Turns a written script into input in two stages. Read gives each line to an InputScriptLine,
 * which takes it apart word by word and returns an action: a frame and a function to run then. The
 * actions are gathered in sections, and each `at` line begins a new one. Play, called before each
 * frame, starts the next section when its state is entered, counts the frames of all started
 * sections and runs what is due, mostly by reporting to InputFeed as a device would.
 */
#include "engine/input/InputScript.h"

#include "engine/app/Frame.h"
#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/input/InputFeed.h"

#include <charconv>
#include <sstream>
#include <stdexcept>

namespace engine {

/// Takes a line apart. Throws when something is wrong with it.
class InputScriptLine {
public:
    // `word` is read one ahead, so that a reader can look at it before deciding to take it.
    explicit InputScriptLine(const std::string& line) : words(line) { words >> word; }

    bool IsEmpty() const { return word.empty() || word[0] == '#'; }
    bool IsStateLine() const { return word == "at"; }
    // A state is a single word: `at GAME OVER` fails with "unexpected: OVER".
    std::string State() {
        Next();
        const std::string state = Last("a state");
        End();
        return state;
    }

    InputScript::Action Read() {
        // Frame 0 is accepted and plays together with frame 1, because Play raises its count
        // before it compares.
        const int frame = Whole("a frame", 0, 1 << 30);
        // The action may be left out. In `200 key Escape` the word `key` matches none of these, so
        // `action` stays empty and `key` is taken as the device.
        for (const char* known : {"down", "up", "move", "attach", "detach"})
            if (word == known) action = Next();
        const std::string device = Next();
        for (const auto& [name, read] : devices) {
            if (device != name) continue;
            // The reader runs now, so mistakes are found while the script is read. What it returns
            // runs much later, when this line object is gone, and so must hold copies only.
            std::function<void()> run = (this->*read)();
            End();
            return {frame, run};
        }
        Fail("unknown device: ", device);
    }

private:
    using Run = std::function<void()>;
    // Joins the name of a device in the script with the method that reads the rest of its line.
    struct Device {
        const char* name;
        Run (InputScriptLine::*read)();
    };
    static const Device devices[7];

    // Ends the reading of this line; `InputScript::Read` catches the exception and logs it with
    // the line number.
    template<class... Parts>
    [[noreturn]] static void Fail(const Parts&... parts) { throw std::invalid_argument(ToText(parts...)); }

    std::string Next() {
        std::string taken = std::move(word);
        // At the end of the line `>>` may leave the string as it was. Clearing it first makes an
        // empty `word` a reliable sign of the end, on which `End` and `Last` depend.
        word.clear();
        words >> word;
        return taken;
    }
    std::string Last(const char* what) {
        if (word.empty()) Fail("missing: ", what);
        return Next();
    }
    void End() const {
        if (!word.empty()) Fail("unexpected: ", word);
    }
    bool IsNumber(float& number) const {
        const char* end = word.data() + word.size();
        const auto [read, error] = std::from_chars(word.data(), end, number);
        // The whole word must be a number, so `5x` is refused, and so is an empty word.
        // `from_chars` also accepts "inf" and "nan", which the last test turns away.
        return error == std::errc() && read == end && std::isfinite(number);
    }
    float Number(const char* what) {
        float number;
        if (!IsNumber(number)) Fail("expected ", what, ", not: ", word.empty() ? "the end" : word);
        Next();
        return number;
    }
    int Whole(const char* what, int least, int most) {
        const float number = Number(what);
        // The range is checked before the conversion to int, which could not hold every float. 2.5
        // is refused because its floor is 2.
        if (number < float(least) || number > float(most) || number != std::floor(number))
            Fail("expected ", what, " from ", least, " to ", most);
        return int(number);
    }
    template<class E>
    E Named(const char* what) {
        E value{};
        const std::string name = Last(what);
        if (!FromName(name, value)) Fail("unknown ", what, ": ", name);
        return value;
    }
    // An empty string in the list means that the action may be left out.
    void Allow(std::initializer_list<const char*> actions) const {
        for (const char* allowed : actions)
            if (action == allowed) return;
        Fail(action.empty() ? "an action is missing" : "it cannot " + action);
    }
    // Turns 0..1 into pixels. Called only when an action runs, because the screen may have another size by then.
    static Vec2 Pixel(Vec2 part) { return part * Vec2(Screen::width, Screen::height); }

    Run ReadKey() {
        Allow({"", "down", "up"});
        const Key key = Named<Key>("key");
        if (key >= Key::PadButton0) Fail("a button of a pad is written like: pad 1 A");
        // Putting down a finger also presses this button. Pressing it as a plain key would hold it
        // without any finger on the screen.
        if (key == Key::MouseLeft) Fail("the left mouse button is written as a finger");
        // Without an action both flags are true, and press and release are reported together;
        // InputState then holds the release back for a frame.
        return [=, isDown = action != "up", isUp = action != "down"] {
            if (isDown) InputFeed::Press(key);
            if (isUp) InputFeed::Release(key);
        };
    }

    Run ReadFinger() {
        Allow({"", "down", "move", "up"});
        std::vector<float> numbers;
        for (float number; IsNumber(number); Next()) numbers.push_back(number);
        const std::size_t places = action == "up" ? 0 : 2;
        // The number of the finger is optional, and the count of numbers tells whether it was
        // given: `0.5 0.8` becomes 1, 0.5, 0.8, while `2 0.1 0.1` stays. For `up` no place is
        // expected, so no numbers at all become just 1.
        if (numbers.size() == places) numbers.insert(numbers.begin(), 1);       // the first finger
        if (numbers.size() != places + 1) Fail(places ? "expected where: 0.5 0.8" : "expected only which finger");
        const int finger = int(numbers[0]) - 1;
        if (finger < 0 || finger > 9) Fail("fingers count from 1 to 10");
        const Vec2 part = places ? Vec2(numbers[1], numbers[2]) : Vec2();
        // `action` is copied by name, because `[=]` alone would capture `this`, and the line no
        // longer exists when the function runs. With no action the finger is put and lifted at
        // once, and the lift waits a frame.
        return [=, action = action] {
            if (action == "move") return InputFeed::MoveFinger(finger, Pixel(part));
            if (action != "up") InputFeed::PutFinger(finger, Pixel(part));
            if (action != "down") InputFeed::LiftFinger(finger);
        };
    }

    Run ReadPad() {
        const int number = Whole("the number of a pad", 1, 16);
        // Attaching and detaching concern the whole pad, so they return before a control is
        // expected.
        if (action == "detach") return [=] { InputFeed::DetachPad(-number); };
        if (action == "attach") return [=] { Attach(number); };
        Allow({"", "down", "up", "move"});
        const PadControl control = Named<PadControl>("control of a pad");
        const float value = action == "move" ? Number("a value from -1 to 1") : 1;
        // A `move` counts as down with its own value and sends no 0 afterwards: after `20 move pad
        // 1 LeftStickX -0.5` the stick stays there until another change.
        return [=, isDown = action != "up", isUp = action == "up" || action.empty()] {
            Attach(number);
            if (isDown) InputFeed::SetPad(-number, control, value);
            if (isUp) InputFeed::SetPad(-number, control, 0);
        };
    }
    // Attaches this pad and all with lower numbers, so that pad 1 gets the first slot and so on. Their device numbers are negative,
    // because those of real pads count from 0.
    static void Attach(int number) {
        // Checked at each use, because the pad may have been detached since. Attaching is only
        // reported here, but it is queued ahead of the values that ReadPad reports after it.
        for (const Pad* pad : Pad::All())
            if (pad->device == -number) return;
        for (int each = 1; each <= number; ++each) InputFeed::AttachPad(-each, ToText("Pad ", each));
    }

    Run ReadMouse() {
        Allow({"", "move"});
        const float x = Number("where: 0.5 0.8"), y = Number("where: 0.5 0.8");
        return [=] { InputFeed::MoveMouse(Pixel({x, y})); };
    }
    Run ReadWheel() {
        Allow({""});
        // The number is read when the function is made, not when it runs, so a bad one is reported
        // with its line.
        return [notches = Number("notches")] { InputFeed::TurnWheel(notches); };
    }
    // Acts as if the window had lost or regained the focus. At the loss, all that is held counts as released.
    Run ReadFocus() {
        Allow({""});
        const std::string change = Last("lost or back");
        if (change != "lost" && change != "back") Fail("focus is lost or back, not: ", change);
        return [hasFocus = change == "back"] {
            if (!hasFocus) InputFeed::ReleaseAll();
            Frame::Focus(hasFocus);
        };
    }
    Run ReadText() {
        Allow({""});
        std::string rest;
        // The rest must be taken before `Last`, which would otherwise read the next word out of
        // it. For `type Anna Lee`, `word` is already "Anna" and `rest` is " Lee" with its space;
        // the stream is then at its end, so `word` becomes empty and `End` is content.
        std::getline(words, rest);
        return [text = Last("a text") + rest] { InputFeed::Type(text); };
    }

    std::istringstream words;
    std::string word;                   // the next word of the line; empty at its end
    std::string action;
};

const InputScriptLine::Device InputScriptLine::devices[7] = {
    {"key", &InputScriptLine::ReadKey},     {"finger", &InputScriptLine::ReadFinger},
    {"pad", &InputScriptLine::ReadPad},     {"mouse", &InputScriptLine::ReadMouse},
    {"wheel", &InputScriptLine::ReadWheel}, {"type", &InputScriptLine::ReadText},   {"focus", &InputScriptLine::ReadFocus},
};

bool InputScript::Read(std::string_view text, std::string_view fileName) {
    // The first section has no state and starts at 0, so it runs from the first Play on. Sections
    // of `at` lines start at -1 and wait.
    sections = {{"", {}, 0}};
    bool isGood = true;
    std::istringstream lines{std::string(text)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        // Each line has its own try, so one reading reports all bad lines and keeps the good ones.
        try {
            InputScriptLine words(line);
            if (words.IsEmpty()) continue;
            if (words.IsStateLine()) sections.push_back({words.State(), {}, -1});
            else sections.back().actions.push_back(words.Read());
        } catch (const std::exception& problem) {
            LogError(fileName, ":", number, ": ", problem.what());
            isGood = false;
        }
    }
    // Play stops at the first action that is not due, so they must be in order of frames. The sort
    // is stable, so that lines with the same frame run as written.
    for (Section& section : sections)
        std::stable_sort(section.actions.begin(), section.actions.end(),
                         [](const Action& a, const Action& b) { return a.frame < b.frame; });
    return isGood;
}

void InputScript::Play(std::string_view state) {
    // Only a change of state can start a section. For two `at` lines with the same state, the game
    // must leave it and enter it again.
    if (state != lastState) {
        lastState = state;
        for (Section& section : sections) {
            // Only the first section that has not started is compared, whether it matches or not.
            // If `at MENU` stands before `at GAMEPLAY`, entering GAMEPLAY first starts neither.
            if (section.frame >= 0) continue;
            if (section.state == state) section.frame = 0;
            break;
        }
    }
    for (Section& section : sections) {
        if (section.frame < 0) continue;
        // Earlier sections go on counting beside later ones. A section started above goes from 0
        // to 1 here, so its frame 1 plays in the same call.
        ++section.frame;
        auto next = section.actions.begin();
        for (; next != section.actions.end() && next->frame <= section.frame; ++next) next->run();
        // What has run is erased, so it cannot run again in the next frame, where its number is
        // still `<=` the count.
        section.actions.erase(section.actions.begin(), next);
    }
}

} // namespace engine
