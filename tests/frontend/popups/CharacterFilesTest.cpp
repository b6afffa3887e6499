/*
 * Opens the character files from the skill screen, both in the main menu and in a paused level,
 * and checks what they show and what they block. Progress is written into the profile before the
 * menu opens, and the list of known persons is then read back from the screen. The remaining tests
 * drive one open file by finger, mouse, keys and pad, and look at the menu beside it, which must
 * be out of reach for as long as the file is up.
 */
#include "frontend/popups/CharacterFiles.h"

#include "database/levels/LevelData.h"
#include "database/pilots/CharacterData.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/ClickButton.h"
#include "save/profile/SaveProfile.h"
#include "support/game/PausedLevel.h"
#include "tools/flight/ScreenPlaces.h"

#include <set>

using namespace Vask;

namespace {

class CharacterFilesTest : public PausedLevel {
protected:
    SkillScreenManager& Skills() const { return *Column().m_SkillManager; }
    /// Returns the character file that is open, or null.
    engine::SceneObject* File() const {
        // The open file is the last child of the files' object, and without children there is
        // none. Name and Part dereference the result, so they need an open file.
        const engine::SceneObject& files = *Skills().m_Files->object;
        return files.ChildCount() > 0 ? files.Child(files.ChildCount() - 1) : nullptr;
    }
    std::string Name() const { return Part("NameLabel").Get<engine::Text>()->text; }
    engine::SceneObject& Part(const char* name) const { return *File()->FindInChildren(name, engine::WithInactive); }
    // Asks which object a pointer would hit at the widget's own place. If that object does not
    // belong to the widget, something lies over it.
    static bool IsShaded(const engine::SceneObject& widget) {
        return !engine::Ref(engine::Pointer::ObjectAt(ScreenPlaces::Of(widget).value()))->IsChildOf(widget);
    }
};

} // namespace

TEST_F(CharacterFilesTest, TellOfWhomThePlayerHasMet) {
    const struct {
        CampaignFaction side;
        std::vector<const char*> played;
        const char* others;
    } rows[] = {{CampaignFaction::ALLIES, {}, ""},
                {CampaignFaction::ALLIES, {"LEVEL_ALLIES_00_00", "LEVEL_ALLIES_03_05"}, "Pritchard Radio Clara Nimba "},
                {CampaignFaction::AXIS, {"LEVEL_AXIS_00_00", "LEVEL_AXIS_05_03"}, "Corvane Crows Pritchard "}};
    for (const auto& row : rows) {
        OpenMenu({.screen = "Skills", .side = row.side, .prepare = [&](SaveProfile& profile) {
            for (const char* level : row.played)
                (row.side == CampaignFaction::ALLIES ? profile.statistics : profile.axisStatistics).LevelsPlayedCount[Record<LevelData>(level).DBItemID] = 1;
        }});
        std::string others;
        const auto known = Screen<SkillScreenManager>("Skills").m_Files->Known();
        // The first four known persons are skipped, so the expected strings hold just those who
        // come after them, in order and with a space after each name.
        for (std::size_t i = 4; i < known.size(); ++i) others += known[i]->DBItemName + " ";
        EXPECT_EQ(others, row.others);
    }
}

TEST_F(CharacterFilesTest, AreCompleteForWhoHasSeenBothCampaigns) {
    std::set<std::string> met;
    for (const CampaignFaction side : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        OpenMenu({.screen = "Skills", .side = side, .prepare = [](SaveProfile& profile) {
            for (const LevelData* level : Database::FindItems<LevelData>())
                (level->campaignSide == CampaignFaction::ALLIES ? profile.statistics : profile.axisStatistics).LevelsPlayedCount[level->DBItemID] = 1;
        }});
        // Neither campaign has to show everybody. The names from both sides are joined in one set,
        // and that set must cover the whole database.
        for (const Ref<CharacterData>& person : Screen<SkillScreenManager>("Skills").m_Files->Known()) met.insert(person->DBItemName);
    }
    for (const CharacterData* person : Database::FindItems<CharacterData>()) EXPECT_TRUE(met.contains(person->DBItemName)) << person->DBItemName;
}

TEST_F(CharacterFilesTest, AreReadInAPauseWithEveryDevice) {
    Open();
    Pause();
    Choose(PauseTagType::SKILL_SCREEN);
    for (const Device device : {Device::Finger, Device::Mouse, Device::Keys, Device::Pad}) {
        SCOPED_TRACE(int(device));
        // Finger and mouse hit the named button, while keys and pad send the control that stands
        // for it, so one sequence serves the four devices.
        const auto use = [&](const char* button, Control control) { Points(device) ? Use(device, Part(button)) : Use(device, control); };
        Points(device) ? Use(device, *Skills().m_FileButton->object) : Use(device, Control::X);
        EXPECT_EQ(Name(), "D. Quill");
        EXPECT_FALSE(Skills().TakesInput());
        EXPECT_TRUE(IsShaded(*Tag(PauseTagType::OPTIONS)->object));
        use("Next", Control::Next);
        EXPECT_EQ(Name(), "H. Ashvale");
        use("Previous", Control::Left);
        EXPECT_EQ(Name(), "D. Quill");
        StepUntil([&] { return Part("Textbox").LocalScale().y == 1; });         // it unfolds though the game stands still
        if (Points(device)) Use(device, Part("TextboxBG"));
        else Use(device, Control::Confirm);
        // Keys and pad send Confirm twice: first where a pointer taps the text box, then where it
        // taps Turn. The second page is expected after the second one.
        use("Turn", Control::Confirm);
        EXPECT_TRUE(Part("Page2").IsActive());
        use("Close", Control::Back);
        EXPECT_FALSE(File());
        EXPECT_TRUE(Skills().TakesInput());
        EXPECT_FALSE(IsShaded(*Tag(PauseTagType::OPTIONS)->object));
    }
}

TEST_F(CharacterFilesTest, ShadeTheMenuBesideThem) {
    OpenMenu({.screen = "Skills"});
    const auto areShaded = [] { return std::pair(IsShaded(TagOf("Hangar")), IsShaded(BackButton())); };
    EXPECT_EQ(areShaded(), std::pair(false, false));
    Use(Device::Finger, *Screen<SkillScreenManager>("Skills").m_FileButton->object);
    EXPECT_EQ(areShaded(), std::pair(true, true));
    Use(Device::Keys, Control::Back);
    EXPECT_EQ(areShaded(), std::pair(false, false));
}

TEST_F(CharacterFilesTest, APressTooManyBuysNoSkill) {
    OpenMenu({.screen = "Skills"});
    const int coins = Profile().currentCampaign->upgradeCoins;
    // Leaves just 20 frames after Escape. A Confirm that follows so soon must not reach the
    // upgrade button below, whereas a direct click on that button must spend coins.
    const auto readFile = [&] {
        Use(Device::Keys, Control::X);
        Press(engine::Key::Escape);
        Step(20);
    };
    readFile();
    Use(Device::Keys, Control::Confirm);
    EXPECT_EQ(Profile().currentCampaign->upgradeCoins, coins);
    readFile();
    Click(Widget("Skills/Panel/Upgrade"));
    EXPECT_LT(Profile().currentCampaign->upgradeCoins, coins) << "a tap on the button counts at once";
}
