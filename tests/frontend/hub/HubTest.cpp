/*
 * Drives the main menu by finger, mouse, keys and pad, and checks which screen is open, which tag
 * is selected and what the profile and the global controller hold afterwards. A test opens the hub
 * with OpenMenu, sends its input through the helpers of the fixture, lets frames pass with Step or
 * Settle and then reads the fields of the hub. The number of frames between two presses matters,
 * because several tests are about a press that comes too early. The last test lets a random player
 * press instead, and checks after each frame that no two screens are open together.
 */
#include "database/levels/LevelData.h"
#include "engine/app/Frame.h"
#include "engine/base/Application.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/input/InputFeed.h"
#include "engine/input/Pad.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/BackgroundChanger.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/hub/MenuAircraftFormationElement.h"
#include "frontend/popups/NoticePopup.h"
#include "frontend/screens/campaign/CampaignSelectionManager.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuTag.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "support/game/MenuTest.h"
#include "support/game/RandomPlayer.h"
#include "tools/flight/ScreenPlaces.h"

using namespace Vask;
using engine::InputFeed;
using engine::PadControl;

namespace {

class HubTest : public MenuTest {
protected:
    // The pad has to stay last: ANoticeHasItsPressForItself goes on after its loop with the pad as
    // the device last used.
    static constexpr Device devices[] = {Device::Finger, Device::Mouse, Device::Keys, Device::Pad};
    static bool Points(Device device) { return device == Device::Finger || device == Device::Mouse; }

    // A finger or mouse hits the tag directly. Keys and pad step down until the selected entry of
    // m_MenuStates is the wanted tag, and then confirm. The limit of six steps ends the search
    // when the tag is not in the current menu; Confirm then goes to whatever is selected, and the
    // caller's check of the open screen has to notice it.
    void Choose(Device device, std::string_view tag) {
        if (Points(device)) return Click(TagOf(tag), device);
        for (int i = 0; i < 6 && Hub().m_MenuStates[std::size_t(Hub().m_CurSelectedTag)]->object != &TagOf(tag); ++i) Push(device, Control::Down);
        Push(device, Control::Confirm);
    }

    void GoBack(Device device) { Points(device) ? Click(BackButton(), device) : Push(device, Control::Back); }
};

TEST_F(HubTest, EveryDeviceLeadsFromTheTitleIntoThePrologue) {
    for (Device device : devices) {
        SCOPED_TRACE(int(device));
        OpenMenu({.screen = "Title"});
        // The keys try all three controls and the pad only Back and X, since its Confirm is the
        // press that leads on. For finger and mouse this loop does nothing.
        for (const Control other : {Control::Back, Control::X, Control::Confirm})
            if (device == Device::Keys || (device == Device::Pad && other != Control::Confirm)) Push(device, other);
        ASSERT_TRUE(Hub().m_PreSplash) << "only A, a click and a finger lead on";
        if (device == Device::Pad) Push(device, Control::Confirm);
        else Touch({600, 300});
        Settle();
        ASSERT_FALSE(Hub().m_PreSplash);

        Choose(device, "T_TAG_PLAY");
        ASSERT_EQ(OpenScreens(), "Campaign");
        // Child 1 is the poster of the axis side. A poster of a difficulty needs two clicks, one
        // to select it and one to take it, so the profile must still say NONE between them.
        if (Points(device)) {
            const SceneObject& axis = *Widget("Campaign/Posters").Child(1);
            Click(axis, device);
            EXPECT_TRUE(axis.Get<CampaignElement>()->IsSelected()) << "the poster leaves as the chosen one";
            Click(Widget("Difficulty/Content/Posters/Easy"), device);
            EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::NONE) << "the first press only selects";
            Click(Widget("Difficulty/Content/Posters/Easy"), device);
        } else {
            // Keys and pad need a move and a confirmation on each of the two screens: the first
            // pair takes the axis side, the second the easy difficulty. The frames after each push
            // let the menu follow before the next one.
            for (Control control : {Control::Left, Control::Confirm, Control::Left, Control::Confirm}) {
                Push(device, control);
                Step(20);
            }
        }
        Ref global = GlobalController::Instance();
        EXPECT_EQ(Profile().selectedDifficultyAxis, GameDifficulty::EASY);
        EXPECT_EQ(global->levelToLoadGuid, Hub().GetPrologLevelID(CampaignFaction::AXIS));
        ASSERT_EQ(global->RegisteredPlayerCount, 1);
        EXPECT_EQ(global->players[0]->wingmanName, WINGMAN_NAME::VARRO_KETTEL);
        // Only a player who came in with the pad is bound to pad 0. The other devices leave the
        // player open to any unused pad.
        EXPECT_EQ(global->players[0]->input->gamePadIndex, device == Device::Pad ? 0 : PlayerInput::AnyUnusedPad);
    }
}

// Two pads are connected, and both presses come from pad 1. The first leaves the title and the
// second opens the campaign screen, which fails if the menus listen to pad 0 merely because it
// comes first.
TEST_F(HubTest, ThePadThatLeavesTheTitleLeadsThroughTheMenus) {
    OpenMenu({.screen = "Title"});
    for (int pad : {0, 1}) InputFeed::AttachPad(pad, "Pad");
    Step(2);
    Push(Device::Pad, Control::Confirm, 1);
    Push(Device::Pad, Control::Confirm, 1);
    EXPECT_EQ(OpenScreens(), "Campaign");
}

TEST_F(HubTest, APressTooManyDoesNotQuit) {
    OpenMenu({.screen = "Splash"});
    Click(TagOf("Options"));
    Push(Device::Keys, Control::Back);
    // The first Back closes the options. This one follows at once and must be swallowed, as it
    // would otherwise quit the game from the splash menu.
    Push(Device::Keys, Control::Back);
    EXPECT_FALSE(engine::Application::QuitRequested());
    // After these frames a Back counts again, so the same press now does ask to quit.
    Step(40);
    Push(Device::Keys, Control::Back);
    EXPECT_TRUE(engine::Application::QuitRequested());
}

TEST_F(HubTest, TheSquadNeverLeapsInSight) {
    OpenMenu();
    for (int i = 0; i < 200; ++i) Step();
    MenuAircraftFormationElement& squad = *Hub().m_FormationPanel;
    // The place of the rear wingman as seen from the parent of the panel, because both the panel
    // and the aircraft in it move. With the panel at x 100, a scale of 0.5 and the wingman at x
    // 40, the result is 100 + 0.5 * 40 = 120.
    const auto place = [&] { return squad.object->LocalPosition() + squad.object->LocalScale() * squad.m_WingmanBackInfo->object->LocalPosition(); };
    // Orders a flight and compares the place before and after each frame. The first place is taken
    // before the two orders, so a jump that they make themselves is caught too. The lambda returns
    // nothing, which ASSERT_LT requires.
    const auto fly = [&](FlyPosition target, EFormation layout, int frames) {
        Vec3 before = place();
        squad.FlyToPosition(target, false);
        squad.ChangeFormation(layout);
        for (; frames > 0; --frames, before = place()) {
            Step();
            // Only a frame that begins with the wingman less than 540 from the middle in height is
            // judged. Farther out the squad may leap as it likes.
            if (std::abs(before.y) < 540) {
                ASSERT_LT(glm::distance(place(), before), 60) << frames;
            }
        }
    };
    // A flight of one frame is cut off by the next order, so the squad has to turn round in the
    // middle of a movement. That is where a leap would show.
    fly(FlyPosition::OUTSIDE, EFormation::DEFAULT, 1);
    fly(FlyPosition::AIRCRAFT_SELECTION, EFormation::AIRCRAFT_SELECTION, 130);  // the aircraft do not arrive in this time
    fly(FlyPosition::OUTSIDE, EFormation::DEFAULT, 1);
    fly(FlyPosition::IDLE, EFormation::DEFAULT, 300);
}

TEST_F(HubTest, EveryScreenOpensAloneAndBackLeadsOut) {
    for (Device device : devices) {
        SCOPED_TRACE(int(device));
        OpenMenu();
        // Opens each screen from its tag and leaves it again. The names serve both as tags for
        // Choose and as the expected text of OpenScreens, so a second screen left open beside the
        // wanted one fails the comparison.
        const auto visit = [&](std::initializer_list<const char*> screens) {
            for (const char* screen : screens) {
                Choose(device, screen);
                EXPECT_EQ(OpenScreens(), screen);
                // In the splash menu a pointing device closes a screen with the button in its own
                // foot. In the other menus it uses the common Back button.
                if (Hub().m_CurrentMenuType == MenuType::SPLASH && Points(device)) Click(*Widget(screen).Find("Foot/Close"), device);
                else GoBack(device);
                EXPECT_EQ(OpenScreens(), "") << screen;
            }
        };
        visit({"LevelMap", "CoOp", "Hangar", "Skills", "Wingmen", "Difficulty"});
        EXPECT_EQ(Hub().m_FormationPanel->Destination(), FlyPosition::IDLE);
        // With no screen open, Back leaves the game menu for the choice of campaign, and the next
        // Back leads on to the splash menu, where the options are.
        GoBack(device);
        EXPECT_EQ(OpenScreens(), "Campaign");
        GoBack(device);
        visit({"Options", "CloudSave"});
        Choose(device, "T_TAG_HELP");
        visit({"Instructions", "Achievements", "Statistics", "Credits"});
        // This leaves the help menu for the splash menu. It must not count as a wish to quit,
        // which only the tag below expresses.
        GoBack(device);
        EXPECT_FALSE(engine::Application::QuitRequested());
        Choose(device, "T_TAG_QUIT");
        EXPECT_TRUE(engine::Application::QuitRequested());
    }
}

TEST_F(HubTest, TheMapIsSharpForWhoeverClicksPlay) {
    OpenMenu();
    // The first Back leads from the game menu to the campaign screen, the second from there to the
    // splash menu.
    for (int menu = 0; menu < 2; ++menu) GoBack(Device::Mouse);
    Click(TagOf("T_TAG_HELP"), Device::Mouse);
    GoBack(Device::Mouse);
    EXPECT_EQ(BackgroundChanger::Instance()->m_CurState, BackgroundState::CLEAR) << "the map stays sharp for those who go on with keys";
    Click(TagOf("T_TAG_PLAY"), Device::Mouse);
    Click(*Widget("Campaign/Posters").Child(0), Device::Mouse);
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::GAME);
    EXPECT_EQ(BackgroundChanger::Instance()->m_CurState, BackgroundState::CLEAR);
}

TEST_F(HubTest, TheWayBackFromALevelEndsOnTheMap) {
    OpenMenu({.screen = "FirstDifficulty"});
    Step(20);
    Push(Device::Pad, Control::Confirm);
    EnterLevel();
    // The prologue has to be marked as played before the game returns to the menu, so the two
    // waits come in this order, each with its own limit.
    StepUntil([&] { return Profile().currentCampaign->prologPlayed; }, 300);
    StepUntil(GameState::MAIN_MENU, 60);
    Settle();
    EXPECT_EQ(OpenScreens(), "LevelMap");
    EXPECT_TRUE(Hub().GetChapterLockState(1));
    // The player must still have a device after the trip through the level, or nobody could
    // operate the map.
    EXPECT_TRUE(Hub().GetPlayerInfo(0)->Device());
    EXPECT_EQ(Hub().GetPlayerInfo(0)->m_Character, WINGMAN_NAME::DORRAN_QUILL);
}

TEST_F(HubTest, AStoryBeforeWhichTheGameWasClosedComesTheNextTime) {
    const auto openAfter = [this](std::string_view level) {
        // With the prologue played and a difficulty chosen, confirming the allied poster asks for
        // nothing more, so whatever comes next is decided by the level finished last.
        OpenMenu({.screen = "Campaign", .prepare = [](SaveProfile& profile) {
            profile.campaignSaveData[0]->prologPlayed = true;
            profile.selectedDifficultyAlly = GameDifficulty::EASY;
        }});
        Ref statistics = GlobalStatisticsManager::Instance();
        // The level is finished while the campaign screen is already open and before the poster is
        // confirmed, as the hub looks for a story that is due only on that confirmation.
        statistics->SetCurCampaignAndLevel(CampaignFaction::ALLIES, Record<LevelData>(level).DBItemID);
        statistics->FinishLevel();
        Push(Device::Pad, Control::Confirm);
    };
    openAfter("LEVEL_ALLIES_05_05");
    EXPECT_EQ(GlobalController::Instance()->levelToLoadGuid, UserProfileController::Instance()->GetOutroID(CampaignFaction::ALLIES));
    openAfter("LEVEL_ALLIES_06_01");
    StepUntil(GameState::STORYBOOK);

    openAfter("LEVEL_ALLIES_01_05");
    // The storybook state begins while the loading screen is still up, and a press would go to
    // that screen instead of the story.
    StepUntil([this] { return State() == GameState::STORYBOOK && !LoadingScreen::Instance()->IsLoadingScreenActive(); });
    StepSeconds(3);
    for (int press = 0; press < 2; ++press) {
        PressPad(PadControl::A);
        StepSeconds(1.5f);
    }
    StepUntil(GameState::MAIN_MENU);
    Settle();
    ASSERT_EQ(OpenScreens(), "LevelMap");
    // The first Back closes the map, the second returns to the campaigns, and Confirm takes the
    // same campaign again. This time it must lead to the menu and not to the story.
    for (Control control : {Control::Back, Control::Back, Control::Confirm}) Push(Device::Keys, control);
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::GAME) << "the story is told once";
}

TEST_F(HubTest, WhoLooksAwayFromALockedAircraftStillClosesOneThingAtATime) {
    OpenMenu({.screen = "Hangar"});
    Click(*Widget("Hangar/Panel/Grid/Buttons").Child(5));
    Step(60);
    ASSERT_TRUE(Hub().IsCovered());
    // The game loses the focus and gets it back while the locked aircraft covers the hangar.
    // Escape must afterwards close the cover alone and leave the hangar open.
    engine::Frame::Focus(false);
    Step(10);
    engine::Frame::Focus(true);
    Step(10);
    Press(engine::Key::Escape);
    Step(60);
    EXPECT_FALSE(Hub().IsCovered());
    EXPECT_EQ(OpenScreens(), "Hangar");
}

TEST_F(HubTest, ANoticeHasItsPressForItself) {
    for (Device device : devices) {
        SCOPED_TRACE(int(device));
        OpenMenu({.screen = "LevelMap"});
        NoticePopup::Tell("T_SAVE_DAMAGED", "a file");
        StepUntil(&NoticePopup::IsOpen);
        // This press comes in the moment the notice opens and must not close it. The same press 40
        // frames later does.
        Push(Device::Keys, Control::Confirm);
        ASSERT_TRUE(NoticePopup::IsOpen()) << "nobody has read it yet";
        Step(40);
        if (Points(device)) Click(*NoticePopup::Instance()->confirmButton->object, device);
        else Push(device, Control::Confirm);
        EXPECT_FALSE(NoticePopup::IsOpen());
        // A press that also reached the map below would start the selected level and so change the
        // game state.
        EXPECT_EQ(State(), GameState::MAIN_MENU) << "and the briefing waits";
        EXPECT_EQ(OpenScreens(), "LevelMap");
    }
    // The last round of the loop used a pad. Now this pad is unplugged while a notice is open.
    NoticePopup::Tell("T_SAVE_DAMAGED", "a file");
    Step(60);
    // The notice was opened while the pad was the device in use. Once the pad is gone, the notice
    // must listen to the keys, or nothing could close it.
    InputFeed::DetachPad(0);
    Step(10);
    Push(Device::Keys, Control::Confirm);
    EXPECT_FALSE(NoticePopup::IsOpen()) << "without the pad there are still the keys";
}

TEST_F(HubTest, ClosingANoticeClosesNothingBelowIt) {
    OpenMenu({.screen = "Title"});
    NoticePopup::Tell("T_SAVE_DAMAGED", "a file");
    Step(60);
    // The button goes down and is not let go. It closes the notice, and holding it on must not
    // also lead on from the title below.
    MovePad(PadControl::A, 1);
    Step(10);
    EXPECT_FALSE(NoticePopup::IsOpen());
    EXPECT_TRUE(Hub().m_PreSplash) << "the held button counts for the notice alone";

    OpenMenu({.screen = "Hangar"});
    Click(*Widget("Hangar/Panel/Grid/Buttons").Child(5));
    NoticePopup::Tell("T_SAVE_DAMAGED", "a file");
    Step(60);
    // Two things lie over the hangar here, the locked aircraft and the notice. One Back may take
    // away only the upper one.
    Push(Device::Keys, Control::Back);
    EXPECT_FALSE(NoticePopup::IsOpen());
    EXPECT_TRUE(Hub().IsCovered()) << "the locked aircraft is still shown";
}

TEST_F(HubTest, AHeldStickRepeatsAndComesRound) {
    OpenMenu();
    // A stick pushed only to 0.6 does not move the selection.
    MovePad(PadControl::LeftStickY, 0.6f);
    Step(5);
    EXPECT_EQ(Hub().m_CurSelectedTag, 0);
    // The full push steps up once within 20 frames, from tag 0 round to tag 5. Three frames later
    // the held stick has repeated and stands on tag 4.
    MovePad(PadControl::LeftStickY, 1);
    Step(20);
    EXPECT_EQ(Hub().m_CurSelectedTag, 5);
    Step(3);
    EXPECT_EQ(Hub().m_CurSelectedTag, 4);
    // The selected state of each tag has to agree with the index in the hub, so that no tag passed
    // on the way stays lit.
    for (const Ref<MenuTag>& tag : Hub().m_MenuStates) EXPECT_EQ(tag->IsSelected(), tag->m_PositionInMainMenu == 4);
}

TEST_F(HubTest, BothShouldersKeepAStepPendingAndNoPressCountsBesideIt) {
    OpenMenu();
    for (const PadControl shoulder : {PadControl::LeftBumper, PadControl::RightBumper}) MovePad(shoulder, 1);
    Step(5);
    Press(engine::Key::DownArrow);
    Step(3);
    // The step down is still pending, so this press must not open anything. The one 20 frames
    // later finds the second tag selected and opens it.
    PressPad(PadControl::A);
    Step(10);
    EXPECT_TRUE(Hub().IsInSelection());
    Step(20);
    PressPad(PadControl::A);
    Settle();
    EXPECT_EQ(OpenScreens(), "CoOp");
}

TEST_F(HubTest, HastyFingersOpenOneScreenAtMost) {
    OpenMenu();
    const Vec2 hangar = *ScreenPlaces::Of(TagOf("Hangar")), skills = *ScreenPlaces::Of(TagOf("Skills"));
    InputFeed::PutFinger(0, hangar);
    Step(2);
    // The finger leaves the tag before it is lifted, and a press counts only if it also ends on
    // the tag.
    InputFeed::MoveFinger(0, {900, 300});
    Step(2);
    InputFeed::LiftFinger(0);
    Settle();
    EXPECT_EQ(OpenScreens(), "") << "the finger slipped off";

    // Two tags are pressed and released within the same frame. The finger lifted first wins, and
    // the second must not open or close anything.
    InputFeed::PutFinger(0, hangar);
    InputFeed::PutFinger(1, skills);
    Step(2);
    InputFeed::LiftFinger(0);
    InputFeed::LiftFinger(1);
    Settle();
    EXPECT_EQ(OpenScreens(), "Hangar");
    // Each round begins with the hangar open. The click on another tag closes it and selects that
    // tag, and the last click opens the hangar again for the next round.
    for (Device device : {Device::Finger, Device::Mouse}) {
        Click(TagOf("Skills"), device);
        EXPECT_EQ(OpenScreens(), "") << "another tag only closes what is open";
        EXPECT_TRUE(TagOf("Skills").Get<MenuTag>()->IsSelected()) << "the next press opens it";
        Click(TagOf("Hangar"), device);
    }

    Touch(*ScreenPlaces::Of(BackButton()));
    // After 26 frames the hangar has closed, but the Back button does not take presses yet. Its
    // rest must not hold up the tags.
    Step(26);
    Touch(hangar);
    Settle();
    EXPECT_EQ(OpenScreens(), "Hangar") << "tags take presses while the Back button still rests";
}

TEST_F(HubTest, APadThatIsPulledOutLeavesTheKeys) {
    OpenMenu({.screen = "Campaign"});
    Push(Device::Pad, Control::Right);
    InputFeed::DetachPad(0);
    Step(3);
    Push(Device::Keys, Control::Back);
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::SPLASH);
    // A pad that was pulled out may come back: its press is accepted again and opens the
    // campaigns.
    Push(Device::Pad, Control::Confirm);
    EXPECT_EQ(OpenScreens(), "Campaign");
}

TEST_F(HubTest, TheOtherSideHasItsOwnSkinPilotsAndProgress) {
    OpenMenu({.prepare = [](SaveProfile& profile) {
        // A level below the valid range has to be shown as 1, which the check of the text below
        // expects.
        profile.campaignSaveData[0]->playerLevel = -7;
        CampaignSaveData& axis = *profile.campaignSaveData[1];
        axis.playerLevel = 2;
        axis.collectedMedals = 226;
        axis.prologPlayed = true;
        profile.selectedDifficultyAxis = GameDifficulty::EASY;
    }});
    ConsistentCanvasManager& frame = *Hub().m_ConsistentCanvas;
    // The three sprites that depend on the side: the panel of the skills, the plate of a tag and
    // the portrait in the frame. They are compared by pointer, so equal means the very same
    // sprite.
    const auto looks = [&] {
        return std::array{Widget("Skills/Panel").Get<engine::Image>()->sprite.Get(), TagOf("Skills").Find("Rest/Plate")->Get<engine::Image>()->sprite.Get(),
                          frame.object->Find("Profile/Portrait")->Get<engine::Image>()->sprite.Get()};
    };
    const auto allied = looks();
    EXPECT_EQ(frame.m_PlayerLevel->text, "1");

    // Back leads to the campaigns, Right to the other poster, and Confirm into the menu of that
    // side. There are two posters and the selection comes round, so the same three presses later
    // lead back to the allies.
    for (Control control : {Control::Back, Control::Right, Control::Confirm}) Push(Device::Keys, control);
    for (std::size_t i = 0; i < allied.size(); ++i) EXPECT_NE(looks()[i], allied[i]) << i;
    EXPECT_EQ(frame.m_PlayerLevel->text, "2");
    // The bar does not count from zero: 226 medals at level 2 fill 76 of 153, which is about
    // 0.497.
    EXPECT_NEAR(frame.m_PlayerXpBar->fillAmount, 76.0f / 153, 1e-4f);
    EXPECT_EQ(Hub().GetPlayerInfo(0)->m_Character, WINGMAN_NAME::VARRO_KETTEL);
    EXPECT_EQ(Hub().m_FormationPanel->m_WingmanLeftInfo->WingmanName(), WINGMAN_NAME::CEDRIC_WENDEL);

    for (Control control : {Control::Back, Control::Right, Control::Confirm}) Push(Device::Keys, control);
    EXPECT_EQ(looks(), allied);

    // Without a difficulty the axis campaign stops at the difficulty screen, which makes the time
    // between choosing a side and entering its menu visible.
    Profile().selectedDifficultyAxis = GameDifficulty::NONE;
    const auto poster = [] { return Widget("Difficulty/Content/Posters/Easy/Picture").Get<engine::Image>()->sprite.Get(); };
    const auto* alliedPoster = poster();
    for (Control control : {Control::Back, Control::Right, Control::Confirm}) Push(Device::Keys, control);
    EXPECT_NE(poster(), alliedPoster) << "the posters show the side's own aircraft";
    const auto panel = [] { return Widget("Skills/Panel").Get<engine::Image>()->sprite.Get(); };
    EXPECT_EQ(panel(), allied[0]) << "the colours change with the menu, not while the difficulty is asked for";
    Push(Device::Keys, Control::Back);
    EXPECT_NE(panel(), allied[0]) << "after going back, the colours are those of the tags";
}

// For a long run, set the environment variable MONKEY_FRAMES to 100000.
TEST_F(HubTest, AMonkeyNeitherLocksNorStacksTheMenus) {
    const char* wanted = std::getenv("MONKEY_FRAMES");
    // Text that is not a number gives 0 here, and the loop then runs for no frame at all.
    const int frames = wanted ? std::atoi(wanted) : 6000;
    RandomPlayer player(7);
    const auto restart = [&] {
        OpenMenu({.screen = "Splash", .prepare = [&](SaveProfile& profile) {
            profile.campaignSaveData[0]->prologPlayed = true;
            profile.selectedDifficultyAlly = GameDifficulty::EASY;
        }});
    };
    restart();
    for (int frame = 1; frame <= frames; ++frame) {
        player.Play();
        Step();
        // The random player may start a level or quit. Both end this run through the menus, so a
        // new one begins from the splash menu.
        if (State() != GameState::MAIN_MENU || engine::Application::QuitRequested()) restart();
        // The names of the open screens are separated by spaces, so a space means that two are
        // open at once.
        ASSERT_EQ(OpenScreens().find(' '), std::string::npos) << OpenScreens() << " in frame " << frame;
        if (frame % 600 != 0) continue;

        // From wherever the random player has ended, a few presses must lead to the level map, or into a level.
        RandomPlayer::Rest();
        Settle();
        for (int presses = 0; State() == GameState::MAIN_MENU && OpenScreens() != "LevelMap"; ++presses) {
            ASSERT_LT(presses, 30) << "locked in " << engine::NameOf(Hub().m_CurrentMenuType) << " " << OpenScreens() << ", frame " << frame;
            // With no screen open, the keys walk along the column of tags. From tag 3 it takes
            // three times Up and one Confirm to use the top tag. The help menu and the highscores
            // do not lead to the map, so there Back is the way out.
            const bool isInColumn = OpenScreens().empty() && Hub().m_CurrentMenuType != MenuType::HELP && !Hub().IsInHighscoreScreen();
            if (isInColumn) Push(Device::Keys, Hub().m_CurSelectedTag == 0 ? Control::Confirm : Control::Up);
            else if (OpenScreens() == "Campaign") Click(*Widget("Campaign/Posters").Child(0));
            else Push(Device::Keys, Control::Back);
        }
    }
}

} // namespace
