/*
 * Drives the achievements, statistics, instructions, credits and cloud save screens with simulated
 * fingers, mouse, keys and pads, then checks what they show and which screens remain open. Each
 * test first opens the menu on a chosen screen and then reaches widgets by path and other screens
 * through their tags. Leaving a screen and coming back is part of several tests, so values cached
 * by a screen, or timers left running, would show up. The cloud tests share a fixture that writes
 * into the cloud folder below the data folder, which decides what the service answers, and they
 * compare the result with the local profile.
 */
#include "frontend/screens/info/AchievementScreenManager.h"

#include "engine/base/Files.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/popups/YesNoButtons.h"
#include "frontend/screens/cloud/CloudSaveScreenManager.h"
#include "frontend/screens/info/CreditsCanvasManager.h"
#include "frontend/screens/info/StatisticsScreenManager.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuClickButton.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/Language.h"
#include "support/game/MenuTest.h"

#include <gmock/gmock.h>

#include <filesystem>

using namespace Vask;

namespace {

using LogbookTest = MenuTest;

TEST_F(LogbookTest, EveryDeviceTurnsThePagesAndTheyComeRound) {
    OpenMenu({.screen = "Achievements"});
    const auto& screen = Screen<AchievementScreenManager>("Achievements");
    for (const auto& page : screen.m_Pages) EXPECT_LE(page.m_AchievementIdentifier.size(), 6u) << "a seventh card has no room";
    const InstructionElement& pages = *screen.m_ElementToUse.Get();
    // Previous on the first page wraps to the last one. Next then wraps back to index 0, and the
    // two further Next presses reach 2, where both presses of Right leave it.
    Click(Widget("Achievements/Panel/Bar/Previous"));
    EXPECT_EQ(pages.CurSelected(), int(screen.m_Pages.size()) - 1);
    Click(Widget("Achievements/Panel/Bar/Next"), Device::Mouse);
    Push(Device::Pad, Control::Next);
    Push(Device::Keys, Control::Next);
    Push(Device::Pad, Control::Right);
    Push(Device::Keys, Control::Right);
    EXPECT_EQ(pages.CurSelected(), 2) << "left and right turn no pages here";
    MovePad(engine::PadControl::LeftStickY, 1);
    // With the stick held, the first press turns from 2 to 1 and the second comes too early to
    // count. After 0.4 seconds a press works again, although the stick is still held.
    for (int press = 0; press < 2; ++press) Push(Device::Keys, Control::Previous);
    EXPECT_EQ(pages.CurSelected(), 1) << "with a stick held the next page has to wait";
    StepSeconds(0.4);
    Push(Device::Keys, Control::Next);
    EXPECT_EQ(pages.CurSelected(), 2);
    MovePad(engine::PadControl::LeftStickY, 0);

    // Set while the screen is open, so the cards must be filled anew on the next opening. The
    // value lies above the goal of 5 and has to appear as "5/5", not "7/5".
    AchievementManager::Instance()->GetAchievementByIdentifier("com.norvi.vask2.aceattack")->Progress = 7;
    Profile().statistics.KilledAircraftsCount = 4711;
    Click(BackButton());
    Click(TagOf("Statistics"));
    std::vector<std::string> shown;
    for (const StatisticsText* row : Widget("Statistics").GetAllInChildren<StatisticsText>(engine::ActiveOnly)) shown.push_back(row->m_Value->text);
    EXPECT_THAT(shown, testing::Contains("4711"));

    Click(BackButton());
    Click(TagOf("Achievements"));
    // The page chosen before closing is still selected after reopening.
    EXPECT_EQ(pages.CurSelected(), 2);
    std::map<std::string, std::string> progress;
    for (const AchievementTemplate* card : Widget("Achievements").GetAllInChildren<AchievementTemplate>(engine::ActiveOnly)) progress[card->m_AvmIdentifier] = card->m_Progress->text;
    // Indexing the map yields an empty text for an achievement without a card, so a missing card
    // fails here just like an unfilled one.
    for (const Achievement& achievement : AchievementManager::AchievementConfig()) EXPECT_NE(progress[achievement.Identifier], "") << achievement.Identifier;
    EXPECT_EQ(progress["com.norvi.vask2.aceattack"], "5/5");
}

TEST_F(LogbookTest, EachSideLearnsWithItsOwnAircraft) {
    // Opens the menu anew for the side and copies the sprite names into strings, so the first
    // side's result can still be compared after the second menu has replaced the first.
    const auto pictures = [&](CampaignFaction side) {
        OpenMenu({.screen = "Instructions", .side = side});
        std::map<std::string, std::string> shown;
        for (const char* page : {"steering", "buttons", "mission", "power_up", "hindrances"})
            shown[page] = Widget(engine::ToText("Instructions/Panel/Pages/", page, "/Picture")).Get<engine::Image>()->sprite->Name();
        return shown;
    };
    const auto ours = pictures(CampaignFaction::ALLIES);
    for (const auto& [page, picture] : pictures(CampaignFaction::AXIS)) EXPECT_EQ(picture, ours.at(page) + "_grey");
}

TEST_F(LogbookTest, TheCreditsRollAndCloseOnlyThemselves) {
    OpenMenu({.screen = "Credits"});
    const float length = Screen<CreditsCanvasManager>("Credits").duration;
    const auto height = [] { return Widget("Credits/Panel/Window/Roll/Box").LocalPosition().y; };
    const float start = height();
    StepSeconds(5);
    EXPECT_GT(height(), start + 100);
    // Together with the 5 seconds above this exceeds the full duration, so the roll must have
    // closed its own screen by now.
    StepSeconds(length);
    EXPECT_EQ(OpenScreens(), "");
    EXPECT_TRUE(BackgroundChanger::Instance()->m_SplashBackground->IsShown()) << "The logbook lies before the same sky.";

    Click(TagOf("Credits"));
    // The credits are left early this time. If their countdown went on after closing, it would
    // shut the instructions within the wait below.
    Click(BackButton());
    Click(TagOf("Instructions"));
    StepSeconds(length);
    EXPECT_EQ(OpenScreens(), "Instructions");
}

class CloudScreenTest : public MenuTest {
protected:
    static CloudSaveScreenManager& Cloud() { return Screen<CloudSaveScreenManager>("CloudSave"); }
    static void WriteInCloud(const char* name, std::string_view text) { engine::WriteFileWhole(engine::JoinPath(engine::DataFolder(), std::string("cloud/") + name), text); }
    // Puts the coins into the first campaign of the profile and writes slot 0, because a test that
    // uploads needs the number in the saved file as well as in memory.
    void SaveCoins(int coins) {
        Profile().campaignSaveData[0]->upgradeCoins = coins;
        UserProfile::Instance()->SaveProfileData(0);
        Step(5);
    }
    // Answers the question with yes. The popup's button exists for use only after the click on the
    // slot has raised the question, so the order matters.
    void Confirm(const char* slot) {
        Click(Widget(std::string("CloudSave/Panel/") + slot + "/Button"));
        Click(*Cloud().popup->buttons->m_ConfirmButton->object);
    }
};

TEST_F(CloudScreenTest, ACopyGoesUpAndComesBack) {
    OpenMenu({.screen = "CloudSave"});
    EXPECT_FALSE(Cloud().remoteSlot->button->IsVisible);
    SaveCoins(17);
    // Two ways to refuse come first, cancel by keys and Back by pad. Neither may create a remote
    // copy, which the hidden remote button shows.
    Push(Device::Keys, Control::X);
    Step(60);
    Push(Device::Keys, Control::Right);
    Push(Device::Keys, Control::Confirm);
    EXPECT_FALSE(Cloud().remoteSlot->button->IsVisible) << "the keys chose to cancel";
    Push(Device::Pad, Control::X);
    Push(Device::Pad, Control::Back);
    EXPECT_EQ(OpenScreens(), "CloudSave") << "Back only answers the question";
    EXPECT_FALSE(Cloud().remoteSlot->button->IsVisible);
    Confirm("Local");
    EXPECT_EQ(Cloud().remoteSlot->allyCampaign->upgradeCoinCount->text, "17");

    // Local coins now differ from the 17 in the cloud, so finding 17 at the end proves that the
    // download replaced them.
    SaveCoins(2);
    Ref hub = MainMenuController::Instance();
    Confirm("Remote");
    // Loading the copy rebuilds the menu. The wait ends when the old hub is gone and a new one has
    // a profile; reading the profile earlier could still meet the old state.
    StepUntil([&] {
        Press(engine::Key::Return);
        return !hub && MainMenuController::Instance() && MainMenuController::Profile();
    }, 60);
    EXPECT_EQ(Profile().campaignSaveData[0]->upgradeCoins, 17);
}

TEST_F(CloudScreenTest, WithoutASaveThereIsNothingToSend) {
    OpenMenu({.screen = "CloudSave"});
    std::filesystem::remove(engine::DataFolder() + "/ryvex_savegame_0.ryvex");
    ExpectError("LocalSave is null");
    Confirm("Local");
    EXPECT_EQ(Cloud().popup->bodyText->text, Language::Get("T_CLOUD_NOSAVE"));
    Click(*Cloud().popup->buttons->m_CancelButton->object);
    EXPECT_EQ(OpenScreens(), "CloudSave");
    EXPECT_FALSE(Cloud().remoteSlot->button->IsVisible);
}

TEST_F(CloudScreenTest, EveryFailureEndsInAPopupThatClosesTheScreen) {
    OpenMenu({.screen = "Splash"});
    // Each row holds the service's answer, the key of the expected text and the code appended to
    // it. The native number appears in hexadecimal as 32 unsigned bits, so 255 gives 0xFF and -1
    // gives 0xFFFFFFFF; the row that names no native number gives 0x0.
    const std::tuple<const char*, const char*, const char*> rows[] = {
        {"account 3", "T_CLOUD_NOACCOUNTANDROID", ""},
        {"status 100 native 255", "T_CLOUD_NOTAUTHENTICATEDANDROID", "\nERROR: 0xFF"},
        {"refresh 2 native -1", "T_CLOUD_UNKNOWNERROR", "\nERROR: 0xFFFFFFFF"},
        {"save 201", "T_CLOUD_QUOTAEXCEEDED", "\nERROR: 0x0"}};
    for (const auto& [service, key, code] : rows) {
        WriteInCloud("service.txt", service);
        Click(TagOf("CloudSave"));
        // Some failures raise the popup as soon as the screen opens, others only once an upload is
        // tried.
        if (!Cloud().popup->IsShown()) Confirm("Local");
        EXPECT_EQ(Cloud().popup->bodyText->text, Language::Get(key) + code);
        Click(*Cloud().popup->buttons->m_CancelButton->object);
        EXPECT_EQ(OpenScreens(), "") << service;
    }

    WriteInCloud("service.txt", "");
    WriteInCloud("save.bin", "nonsense");
    ExpectError("MetaSavegame Corrupted in Key: ");
    // Read before the attempt, so that the last check can show that a corrupt cloud copy leaves
    // the local save file unchanged.
    const auto own = UserProfile::Instance()->ReadSaveFile();
    Click(TagOf("CloudSave"));
    Confirm("Remote");
    EXPECT_THAT(Cloud().popup->bodyText->text, testing::StartsWith(Language::Get("T_CLOUD_UNKNOWNERROR")));
    EXPECT_EQ(UserProfile::Instance()->ReadSaveFile(), own);
}

} // namespace
