/*
 * Operates the list of options in the hub and in a paused level with each device, and checks the
 * values in the profile, the save file, and how a new picture is tried, kept or taken back.
 * OpenOptions sets a known window and a known list of resolutions before the list opens, Reach
 * brings a row to where the device can use it, and Change then operates it. Window and resolutions
 * are shared by the whole process, so they are set anew at each opening and the window is put back
 * after each test.
 */
#include "engine/draw/Screen.h"
#include "engine/app/Frame.h"
#include "engine/base/Application.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Text.h"
#include "flow/game/SuspensionManager.h"
#include "frontend/options/ConfirmResolutionPopup.h"
#include "frontend/options/OptionsManager.h"
#include "frontend/options/OptionsStateElement.h"
#include "frontend/options/OptionsToggleElement.h"
#include "hud/labels/CombatInfoHandler.h"
#include "save/profile/UserProfile.h"
#include "support/game/PausedLevel.h"
#include "tools/debug/CheatHandler.h"
#include "tools/flight/ScreenPlaces.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"

using namespace Vask;
using engine::Display, engine::InputFeed, engine::WindowMode;

namespace {

class OptionsTest : public PausedLevel {
protected:
    // Puts the window back even when a test has failed halfway, so that the next one does not
    // start in its picture.
    ~OptionsTest() override { Display::Set({1280, 720}, WindowMode::WINDOWED); }

    void OpenOptions(bool inLevel) {
        Display::Set({1280, 720}, WindowMode::WINDOWED);
        if (inLevel) {
            Open();
            Pause();
        } else {
            OpenMenu({.screen = "Splash"});
        }
        // The list is unsorted on purpose and holds a double entry, a 4:3 size and a very small
        // one. Only three of the six remain, as APictureOfAnotherShapeGetsTheNextSmallerSize
        // shows.
        ResolutionInfo::Initialize({{1920, 1080}, {1024, 768}, {1280, 720}, {1600, 900}, {1600, 900}, {480, 270}});
        if (inLevel) Choose(PauseTagType::OPTIONS);
        else Use(Device::Finger, TagOf("Options"));
    }
    static OptionsManager& Options() { return *engine::FindAnywhere<OptionsManager>(); }
    static OptionsValueContainer& Values() { return Profile().optionsValues; }
    static SceneObject& Row(std::string_view path) { return *Options().m_List->content->object->Find(path); }
    static OptionsElement& Element(std::string_view name) { return *Row(name).Get<OptionsElement>(); }
    static std::string Words(std::string_view path) { return Row(path).Get<engine::Text>()->text; }

    /// Moves to this row as players do with this device.
    void Reach(std::string_view name, Device device) {
        const Vec2 middle = ScreenPlaces::Of(*Options().m_List->object).value() - Vec2(200, 0);
        for (int tries = 0; tries < 20; ++tries) {
            // Positive when the row lies above the middle of the list. A pointing device is
            // content once the row is within 250 of the middle, while keys and pad need the row to
            // be selected.
            const float above = Row(name).Position().y - middle.y;
            if (Points(device) ? std::abs(above) < 250 : Element(name).IsSelected()) return;
            if (device == Device::Finger) {
                InputFeed::PutFinger(0, middle);
                Step();
                // The content follows the finger, so a row that is too high is fetched with a
                // swipe downwards.
                InputFeed::MoveFinger(0, middle + Vec2(0, above > 0 ? -200 : 200));
                Step(20);
                InputFeed::LiftFinger(0);
            } else if (device == Device::Mouse) {
                InputFeed::MoveMouse(middle);
                InputFeed::TurnWheel(above > 0 ? 2 : -2);
            } else {
                // Keys and pad only go down, so a row above the current one is reached by coming
                // round at the end of the list.
                Push(device, Control::Down);
            }
            Step(2);
        }
        FAIL() << name << " is out of reach";
    }
    /// Turns a switch, steps a selector on, or moves a slider down.
    void Change(std::string_view name, Device device = Device::Keys) {
        Reach(name, device);
        SceneObject& row = Row(name);
        // The parts of a row tell its kind. A right arrow means a selector, a slider means a
        // value, and a row with neither is a switch that is pressed as a whole. A click on a
        // slider hits its middle, which is lower than the full volume it starts with.
        if (Points(device)) Click(row.Find("Right") ? *row.Find("Right") : row.Find("Slider") ? *row.Find("Slider") : row, device);
        else Push(device, row.Find("Right") ? Control::Right : row.Find("Slider") ? Control::Left : Control::Confirm);
    }
    // One flag for each value, true once it differs from its default. After three changes in the
    // order of the table in the first test, the first three flags are true and the other eleven
    // false.
    static std::string Written(const OptionsValueContainer& v) {
        return engine::ToText(v.m_MasterVolume < -0.5f, v.m_MusicVolume < -0.5f, v.m_SfxAndVocalsVolume < -0.5f, v.m_VocalsVolume < -0.5f,
                              v.internalLanguae == Languages::GERMAN, v.m_GuiScale == GUI_SCALE::LARGE, !v.m_ShowBuffbar, !v.m_ShowHealthCircle,
                              v.m_PlayerOffset != 0.75f, v.m_SelectedInputStyle == InputStyles::JOYSTICK_NORMAL, v.m_VirtualJoystickSensitivity != 1,
                              !v.m_ShootAlignmentRight, !v.m_VibrationToggle, !v.m_SoundToggle);
    }
    static std::pair<int, WindowMode> Shown() { return {engine::Screen::width, Display::Mode()}; }
};

TEST_F(OptionsTest, EveryDeviceChangesEveryRowAtOnceAndForGood) {
    // The row for each value that the function Written lists, in the same order.
    constexpr std::string_view rows[] = {"Master", "Music", "Sfx", "Voices", "Language", "HudSize", "BuffBar", "HealthCircle",
                                         "Feel", "Movement", "Feel", "FireSide", "Vibration", "Sound"};
    for (const bool inLevel : {false, true}) {
        for (const Device device : {Device::Finger, Device::Mouse, Device::Keys, Device::Pad}) {
            SCOPED_TRACE(engine::ToText(inLevel ? "level, device " : "hub, device ", int(device)));
            OpenOptions(inLevel);
            // The whole text is compared after each change, so a row that also alters another
            // value, or takes back an earlier change, fails at once. Feel occurs twice because it
            // sets the distance from the finger first and, after Movement has chosen the joystick,
            // its sensitivity.
            for (std::size_t done = 1; done <= std::size(rows); ++done) {
                Change(rows[done - 1], device);
                std::string expected;
                for (std::size_t i = 0; i < std::size(rows); ++i) expected += engine::ToText(i < done);
                ASSERT_EQ(Written(Values()), expected) << rows[done - 1];
            }
            // The words have to be German, since the fifth change has switched the language while
            // the list was open.
            EXPECT_EQ(Words("Music/Label") + Words("HudSize/State"), "MUSIKGroß");
            Change("Done", device);
            Rest();
            EXPECT_TRUE(inLevel ? Menu().TakesPresses() : OpenScreens().empty());

            // The values in memory go back to their defaults before the profile is loaded, so the
            // comparison can succeed only if closing the list has written them to the file.
            const std::string chosen = Written(std::exchange(Values(), {}));
            UserProfile::Instance()->LoadPlayerDataSync(0);
            EXPECT_EQ(Written(Values()), chosen);
        }
    }
}

TEST_F(OptionsTest, RowsFollowEachOtherAndTheFocusPassesTheGreyOnes) {
    OpenOptions(false);
    // With the sound switched off, the next row at which the focus stops is the language.
    Change("Sound");
    Push(Device::Keys, Control::Down);
    EXPECT_TRUE(Element("Language").IsSelected());
    Push(Device::Keys, Control::Left);
    EXPECT_EQ(engine::NameOf(Values().internalLanguae), engine::InfoOf<Languages>().values.back().name) << "the list of languages comes round";
    // This returns to English, which the labels compared below need.
    Push(Device::Keys, Control::Right);

    // Four steps through the kinds of movement. The row Feel shows the setting that fits each of
    // them, and is grey for the one that has nothing to set.
    for (const auto& [label, isEnabled] : {std::pair("STICK SENSITIVITY", true), {"STICK SENSITIVITY", true}, {"DISTANCE FROM FINGER", false}, {"DISTANCE FROM FINGER", true}}) {
        Change("Movement");
        EXPECT_EQ(Words("Feel/Label"), label);
        EXPECT_EQ(Element("Feel").IsEnabled(), isEnabled);
    }
    EXPECT_EQ(Values().m_PlayerOffset, 0.75f) << "one slider shows two settings, and does not mix them up";
    EXPECT_EQ(Values().m_VirtualJoystickSensitivity, 1);
}

TEST_F(OptionsTest, AVolumeEndsInSilenceAndLookingSavesNothing) {
    OpenOptions(false);
    const std::optional<std::string> before = UserProfile::Instance()->ReadSaveFile();
    Profile().newDifficultyUnlocked = true;         // would show in the file if anything were saved
    // The row is changed but not applied, and then the list is left. Neither the file nor the
    // picture may change through this.
    Change("WindowMode");
    Use(Device::Keys, Control::Back);
    EXPECT_EQ(UserProfile::Instance()->ReadSaveFile(), before);

    Click(TagOf("Options"));
    EXPECT_EQ(Words("WindowMode/State"), "Window") << "it was never applied";
    Reach("Music", Device::Keys);
    // The key stays down here, and within 30 frames the volume must run to its lower end at -80
    // and stop there.
    InputFeed::Press(engine::Key::LeftArrow);
    Step(30);
    EXPECT_EQ(Values().m_MusicVolume, -80);
}

TEST_F(OptionsTest, WhoQuitsWithTheListOpenKeepsTheChanges) {
    for (const bool inLevel : {false, true}) {
        OpenOptions(inLevel);
        Change("Sound");
        // The game ends without the list being closed, so the usual saving on the way out of the
        // list does not happen and quitting has to do it.
        engine::Application::Quit();
        engine::Frame::Quit();
        Values() = {};
        UserProfile::Instance()->LoadPlayerDataSync(0);
        EXPECT_FALSE(Values().m_SoundToggle) << inLevel;
    }
}

TEST_F(OptionsTest, ASwipeOverASliderScrollsOrSlidesByItsDirection) {
    OpenOptions(false);
    // Starts on the slider of the voices and moves 29 steps. A step of (1, 4) ends at (29, 116),
    // mostly upright, and one of (-4, 1) at (-116, 29), mostly sideways. The slider is looked up
    // at each swipe because the first one scrolls it away.
    const auto swipe = [&](Vec2 step) {
        const Vec2 from = ScreenPlaces::Of(Row("Voices/Slider")).value();
        InputFeed::PutFinger(0, from);
        for (float i = 1; i < 30; ++i) {
            Step();
            InputFeed::MoveFinger(0, from + step * i);
        }
        Step(20);
        InputFeed::LiftFinger(0);
        Step(2);
    };
    swipe({1, 4});
    const float scrolled = Options().m_List->VerticalPosition();
    EXPECT_LT(scrolled, 0.95f);
    // The upright swipe has scrolled the list and may hardly touch the value, although the finger
    // began on the slider and drifted a little to the side.
    EXPECT_GT(Values().m_VocalsVolume, -1);
    swipe({-4, 1});
    // The position must be exactly the same: once a swipe slides, its small upright part may not
    // scroll at all.
    EXPECT_EQ(Options().m_List->VerticalPosition(), scrolled);
    EXPECT_LT(Values().m_VocalsVolume, -14);
}

TEST_F(OptionsTest, ANewPictureStaysOnlyWhenItIsConfirmed) {
    enum Answer { Keep, Refuse, Silence };
    const struct {
        bool inLevel;
        Device device;
        Answer answer;
    } rows[] = {{false, Device::Finger, Keep}, {false, Device::Keys, Refuse}, {false, Device::Pad, Silence}, {false, Device::Keys, Keep},
                {true, Device::Pad, Keep},     {true, Device::Pad, Refuse},   {true, Device::Keys, Silence}, {true, Device::Mouse, Refuse}};
    const std::pair old(1280, WindowMode::WINDOWED), chosen(1600, WindowMode::FULLSCREEN);
    for (const auto& [inLevel, device, answer] : rows) {
        SCOPED_TRACE(engine::ToText(inLevel, " ", int(device), " ", int(answer)));
        OpenOptions(inLevel);
        // One change each turns the window into fullscreen and 1280 x 720 into the next size, 1600
        // x 900. Nothing takes effect before Apply.
        for (const char* row : {"WindowMode", "Resolution", "Apply"}) Change(row, device);
        // The game loses and regains the focus while the question is open. The new picture has to
        // survive this.
        engine::FindAnywhere<SuspensionManager>()->OnFocus(false);
        Rest();
        engine::FindAnywhere<SuspensionManager>()->OnFocus(true);
        Step();
        ASSERT_EQ(Shown(), chosen);

        if (answer == Silence) {
            // After 14 seconds at 60 frames each the question is still open. One second and a few
            // frames later the old picture has to be back without an answer.
            Step(14 * 60);
            EXPECT_EQ(Shown(), chosen);
            Step(60);
        } else if (Points(device)) {
            Use(device, *Options().m_Popup->object->Find(answer == Keep ? "Box/Buttons/Yes" : "Box/Buttons/No"));
        } else {
            Use(device, answer == Keep ? Control::Confirm : Control::Back);
        }
        // After a Yes the test waits longer than the question would have lasted, so a countdown
        // that still ran would take the picture back and be noticed.
        Step(answer == Keep ? 16 * 60 : 40);
        EXPECT_EQ(Shown(), answer == Keep ? chosen : old);
        EXPECT_EQ(Words("Resolution/State"), answer == Keep ? "1600 x 900" : "1280 x 720");
        EXPECT_TRUE(Options().TakesInput()) << "the answer was for the question alone";

        // Stands for a new start of the game: the window has its first size again, and RestoreKept
        // may bring back only what was confirmed.
        Display::Set({1280, 720}, WindowMode::WINDOWED);
        ResolutionInfo::RestoreKept();
        EXPECT_EQ(Shown(), answer == Keep ? chosen : old) << "at the next start";
    }
}

TEST_F(OptionsTest, APictureOfAnotherShapeGetsTheNextSmallerSize) {
    OpenOptions(false);
    // The double entry appears once, the sizes 1024 x 768 and 480 x 270 are gone, and the rest is
    // sorted from small to large.
    EXPECT_EQ(ResolutionInfo::AvailableResolutions(), (std::vector<Display::Size>{{1280, 720}, {1600, 900}, {1920, 1080}}));
    for (const WindowMode mode : {WindowMode::WINDOWED, WindowMode::FULLSCREEN}) {
        // 1680 x 1050 is a 16:10 picture and not in the list. 1920 would be too wide, so 1600 x
        // 900 has to be taken, in the same window mode.
        Display::Set({1680, 1050}, mode);
        ResolutionInfo::Initialize(ResolutionInfo::AvailableResolutions());
        Rest();
        EXPECT_EQ(Shown(), std::pair(1600, mode));
    }
}

TEST_F(OptionsTest, ATapBesideTheArrowsChangesNothing) {
    OpenOptions(false);
    for (const Device device : {Device::Finger, Device::Keys, Device::Pad}) {
        Reach("Language", device);
        // Neither the label nor Confirm may step a selector on. Only its arrows do that.
        if (device == Device::Finger) Touch(ScreenPlaces::Of(Row("Language/Label")).value());
        else Push(device, Control::Confirm);
        EXPECT_EQ(Values().internalLanguae, Languages::ENGLISH) << int(device);
    }
}

TEST_F(OptionsTest, TheDevelopersRowsCheat) {
    Open({.wingmen = 1});
    auto* cheats = Make<CheatHandler>();
    auto* label = Make<CheatLabelComponent>(cheats->object);
    label->cheatLabel = label->object->Add<engine::Text>();
    // Builds a new row for each turn. It has no earlier state of its own, so it must read from the
    // game whether the cheat is on, or the second turn of the combat log would not switch it off.
    const auto turn = [&](OptionsToggleType type) {
        auto* row = Make<OptionsToggleElement>(cheats->object);
        row->m_ToggleType = type;
        row->m_OptionsText = row->object->Add<engine::Text>();
        row->m_Knob = &engine::RectTransform::Of(*row->object);
        row->m_OnLook = row->object->Add<engine::CanvasGroup>();
        row->Initialize(nullptr);
        row->ToggleOption();
    };
    // The player begins with the cheat on and the wingman with it off. One turn has to flip each
    // aircraft by its own state, so they end the other way round.
    PlayerPlane()->healthHandler->godMode = true;
    turn(OptionsToggleType::GODMODE);
    EXPECT_FALSE(PlayerPlane()->healthHandler->godMode);
    EXPECT_TRUE(PlaneOf(MainMenuController::WingmanOrder(CampaignFaction::ALLIES)[1])->healthHandler->godMode);
    for (const bool isOn : {true, false}) {
        turn(OptionsToggleType::COMBAT_LOG);
        EXPECT_EQ(Game()->combatInfo->IsOn(), isOn);
    }

    Step();
    // The label follows each change of the weapon, down to level 0 and up again to 1.
    cheats->CheatDegradeWeapon();
    EXPECT_EQ(label->cheatLabel->text, "Wpn Lvl: 0");
    cheats->CheatUpgradeWeapon();
    EXPECT_EQ(label->cheatLabel->text, "Wpn Lvl: 1");
}

} // namespace
