/*
 * Drives the pause menu, and the menu at the end of a level, through real input from finger,
 * mouse, keys and pad. The tests start a level, pause it, choose tags and answer the question that
 * RESTART and BACK_TO_MENU ask, then check the game state, the stopped time and which popup takes
 * presses. Much of it is about timing: presses that come too early, held buttons, lost focus and a
 * pad that goes away. The last test plays at random and checks that no two of the three popups are
 * fully open together.
 */
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/app/Display.h"
#include "engine/app/Frame.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/results/ScreenLevelResults.h"
#include "frontend/screens/campaign/DifficultyScreenManager.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "hud/HUDManager.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "support/game/PausedLevel.h"
#include "support/game/RandomPlayer.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;
using engine::InputFeed, engine::Key, engine::PadControl;
using enum PauseTagType;

namespace {

class PauseMenuTest : public PausedLevel {
protected:
    static constexpr Device devices[] = {Device::Finger, Device::Mouse, Device::Keys, Device::Pad};

    // Finger and mouse hit Yes or No directly. For keys and pad a plain Confirm means yes, so a no
    // first needs one push to the right.
    void Answer(bool yes, Device device) {
        if (Points(device)) return Use(device, *Popups().popup_BackToMenu->object->Find(yes ? "Box/Buttons/Yes" : "Box/Buttons/No"));
        if (!yes) Push(device, Control::Right);
        Use(device, Control::Confirm);
    }
    // Builds the end menu without playing a level to its end. The state and the three fields are
    // set before OpenPopup, so that the menu finds them as it opens. A null nextLevel means that
    // no level follows.
    void OpenEndMenu(const char* nextLevel, std::string storybook) {
        Open();
        GlobalController::Instance()->SwitchGameState(GameState::RESULTS_SCREEN);
        Menu().m_ShowEndScreen = true;
        Menu().m_NextLevelData = nextLevel ? &Record<LevelData>(nextLevel) : nullptr;
        Menu().m_StorybookPath = std::move(storybook);
        Popups().OpenPopup(&Menu(), PopupShowType::FADE, 0.25f);
        Rest();
    }
    std::string Labels() const {
        std::string labels;
        // Keeps what follows the last underscore of the macro. A macro without one is kept whole,
        // because npos + 1 wraps round to 0.
        for (const Ref<MenuTag>& tag : Column().m_PauseStates) labels += tag->m_TagTextMacro.substr(tag->m_TagTextMacro.rfind('_') + 1) + " ";
        return labels;
    }
};

TEST_F(PauseMenuTest, EveryDeviceVisitsAllAndGoesOn) {
    Open();
    for (const Device device : devices) {
        SCOPED_TRACE(int(device));
        // Each device pauses in its own way: pointers by the button on the HUD, the pad by Menu
        // and the keyboard by Escape.
        if (Points(device)) Use(device, *Game()->hudManager->GetSpecificTouchButton(ButtonID::BUTTON_PAUSE)->object);
        else if (device == Device::Pad) PressPad(PadControl::Menu);
        else Press(Key::Escape);
        Rest();
        ASSERT_EQ(State(), GameState::PAUSED);

        // Both tags put up the same question. After a no the menu must take presses again with
        // RESUME selected, or the second round would start from a wrong place.
        for (const PauseTagType asking : {RESTART, BACK_TO_MENU}) {
            Choose(asking, device);
            ASSERT_TRUE(Popups().popup_BackToMenu->GetIsUpdating());
            Answer(false, device);
            ASSERT_TRUE(Menu().TakesPresses());
            EXPECT_TRUE(VaskTime::isPaused);
            EXPECT_TRUE(Tag(RESUME)->IsSelected());
            EXPECT_EQ(Tag(OPTIONS)->CanvasGroupAlpha(), 1) << "the other tags are back after the question";
        }

        Choose(OPTIONS, device);
        ASSERT_TRUE(Popups().popup_Options->IsFullyOpen());
        EXPECT_TRUE(VaskTime::isPaused);
        if (Points(device)) Use(device, *Popups().popup_Options->object->Find("PopupRoot/Close"));
        else Use(device, Control::Back);

        Choose(SKILL_SCREEN, device);
        ASSERT_TRUE(Column().m_SkillManager->IsUp());
        // Keys and pad leave the skill screen by Back. For finger and mouse it stays up, so the
        // RESUME below must also take the skill screen away.
        if (!Points(device)) {
            Use(device, Control::Back);
            EXPECT_EQ(Tag(OPTIONS)->CanvasGroupAlpha(), 1) << "the other tags are back after the skill screen";
        }
        ASSERT_EQ(State(), GameState::PAUSED) << "Back was for that screen alone";

        Choose(RESUME, device);
        EXPECT_EQ(State(), GameState::GAMEPLAY);
        EXPECT_FALSE(VaskTime::isPaused);
        EXPECT_FALSE(Column().m_SkillManager->IsUp());
        EXPECT_EQ(Menu().m_DarkeningCanvas->alpha, 0);
    }
}

TEST_F(PauseMenuTest, APressTooManyConfirmsNothing) {
    Open();
    Pause();
    for (const PauseTagType tag : {OPTIONS, RESTART}) {
        while (!Tag(tag)->IsSelected()) Push(Device::Keys, Control::Down);
        // Return opens the popup, and the Confirm 20 frames later is the press too many. In the
        // options it would switch the sound off, and in the question it would say yes and restart
        // the level. Back must then still find the popup and lead to the menu.
        Press(Key::Return);
        Step(20);
        Use(Device::Keys, Control::Confirm);
        EXPECT_TRUE(Profile().optionsValues.m_SoundToggle);
        Use(Device::Keys, Control::Back);
        ASSERT_TRUE(Menu().TakesPresses());
    }
}

TEST_F(PauseMenuTest, AFriendWhoStillSteersDoesNotChooseTheAnswer) {
    Open({.players = 2});
    // The first player's stick rests, while the second player's is held to the left through the
    // whole test. Each plane gets the pad with its own index, so that the held stick belongs to
    // the second player.
    for (const int player : {0, 1}) {
        MovePad(PadControl::LeftStickX, player == 0 ? 0 : -1, player);
        PlayerPlane(player)->player->input->gamePadIndex = player;
    }
    for (const Device device : {Device::Keys, Device::Pad}) {
        Pause();
        Choose(RESTART, device);
        // No is reached by a push to the right. If the held stick counted here, it could pull the
        // choice back to yes, and the level would restart.
        Answer(false, device);
        ASSERT_TRUE(Game()) << "the level begins anew";
        // The question has led back to the menu, and this second Pause closes it, so the next
        // device starts from a running level.
        Pause();
    }
}

TEST_F(PauseMenuTest, AHeldDirectionRepeatsAndComesRound) {
    Open();
    Pause();
    // The key is pressed and not released. After 15 frames the selection has gone up from the
    // first tag to the last, BACK_TO_MENU, and after 30 frames the repeat has moved it one
    // further, to SKILL_SCREEN.
    InputFeed::Press(Key::UpArrow);
    Step(15);
    EXPECT_TRUE(Tag(BACK_TO_MENU)->IsSelected());
    Step(15);
    EXPECT_TRUE(Tag(SKILL_SCREEN)->IsSelected());
    EXPECT_FALSE(Tag(BACK_TO_MENU)->IsSelected());
}

TEST_F(PauseMenuTest, AYesLeavesTheLevelWithRunningTime) {
    for (const auto& [tag, device] : {std::pair(RESTART, Device::Keys), {RESTART, Device::Mouse}, {BACK_TO_MENU, Device::Pad}, {BACK_TO_MENU, Device::Finger}}) {
        Open({.level = "LEVEL_ALLIES_01_01"});
        // The reference is kept to show that the old level is really gone: it must turn false once
        // the level has been left, also when the same level starts again.
        const Ref<GameController> first = Game();
        Pause();
        Choose(tag, device);
        Answer(true, device);
        // A restart comes to a level that has to be entered before GAMEPLAY can be reached. The
        // way to the main menu has no such step.
        if (tag == RESTART) EnterLevel();
        StepUntil(tag == RESTART ? GameState::GAMEPLAY : GameState::MAIN_MENU);
        EXPECT_FALSE(first);
        EXPECT_FALSE(VaskTime::isPaused);
        EXPECT_FALSE(*GlobalController::GameIsPaused);
    }
}

TEST_F(PauseMenuTest, TheQuestionWaitsUntilItIsOpenAndKeepsTheGameStill) {
    Open();
    Pause();
    Tap(*Tag(RESTART)->object);
    // Two frames after the tap the question is still opening. Neither the tap on Yes nor the pad's
    // A may count, so Result must still be empty when it has come to rest.
    Step(2);
    Tap(*Popups().popup_BackToMenu->object->Find("Box/Buttons/Yes"));
    PressPad(PadControl::A);
    Rest();
    EXPECT_FALSE(Popups().popup_BackToMenu->Result);
    // Lets the time run although the question is open. One frame later it must be stopped again,
    // so the pause is renewed and not just set once.
    VaskTime::SetPause(false);
    Step();
    EXPECT_TRUE(VaskTime::isPaused);
    Use(Device::Keys, Control::Back);
    EXPECT_TRUE(Menu().TakesPresses()) << "Escape only answers the question";
}

TEST_F(PauseMenuTest, OnePressClosesOneThing) {
    Open();
    Pause();
    Choose(OPTIONS);
    MovePad(PadControl::B, 1);          // the player, who had no pad until now, plugs one in and holds B
    // B stays down for two seconds. It may close the options, but the same press must not go on to
    // close the pause menu. After the release, a new press does close it.
    StepSeconds(2);
    EXPECT_FALSE(Popups().popup_Options->popupIsActive);
    EXPECT_EQ(State(), GameState::PAUSED);
    MovePad(PadControl::B, 0);
    Rest();
    Use(Device::Pad, Control::Back);
    EXPECT_EQ(State(), GameState::GAMEPLAY);
}

TEST_F(PauseMenuTest, APadThatWentAwayInTheMainMenuIsHeardWhenItComesBack) {
    Open();
    Leave();
    // The pad is used once in the main menu and detached two frames later. Choosing RESUME with it
    // in the next level shows that its return is noticed.
    PressPad(PadControl::X);
    Step(2);
    InputFeed::DetachPad(0);
    Step();
    BeginAgain();
    Pause();
    Choose(RESUME, Device::Pad);
    EXPECT_EQ(State(), GameState::GAMEPLAY);
}

TEST_F(PauseMenuTest, APressBesideAHeldDirectionWaits) {
    Open();
    Pause();
    // A is pressed while Down is held and must not confirm the selected tag. After Down is
    // released, the same button confirms it.
    InputFeed::Press(Key::DownArrow);
    Step(3);
    PressPad(PadControl::A);
    Step(3);
    EXPECT_TRUE(Menu().TakesPresses());
    InputFeed::Release(Key::DownArrow);
    Use(Device::Pad, Control::Confirm);
    EXPECT_FALSE(Menu().TakesPresses());
}

TEST_F(PauseMenuTest, WhoLooksAwayFindsThePauseHoweverEarlyItWas) {
    Open();
    Pause();
    // Escape starts to close the menu, and the focus goes five frames later. The game must still
    // end up paused, although the menu was no longer taking part in a pause.
    Press(Key::Escape);
    Step(5);
    engine::Frame::Focus(false);        // the menu is still on its way out
    StepSeconds(2);
    EXPECT_EQ(State(), GameState::PAUSED);
    engine::Frame::Focus(true);
    Pause();
    EXPECT_EQ(State(), GameState::GAMEPLAY);

    BeginAgain();
    GlobalController::Instance()->LoadLevel(GlobalController::Instance()->levelDataToLoad.Get());
    // Waits first for the loading to begin and then for it to end. Without the first wait, the
    // second would be fulfilled at once, before the loading screen had started.
    StepUntil([] { return LoadingScreen::Instance()->IsLoading(); });
    StepUntil([] { return !LoadingScreen::Instance()->IsLoading(); });
    EnterLevel();
    engine::Frame::Focus(false);        // the level is only about to begin
    StepUntil(GameState::PAUSED, 10);
    engine::Frame::Focus(true);
}

TEST_F(PauseMenuTest, WhatLostFocusHasOpenedWhileTheBarsMoveCanBeClosed) {
    for (const bool withPad : {false, true}) {
        Open({.timeline = "- {EventData_CinematicBars: {}, delay: 60}"});
        StepUntil(GameState::CUTSCENE);
        // The focus must go while the bars are moving in, so the test waits for just that moment
        // and not merely for the cutscene.
        StepUntil([] { return CinematicBarsController::OfLevel()->CurrentlyCovering(); });
        engine::Frame::Focus(false);
        Rest();
        engine::Frame::Focus(true);
        ASSERT_EQ(State(), GameState::PAUSED);
        if (withPad) PressPad(PadControl::Menu);
        else Press(Key::Escape);
        Rest();
        // Closing the menu leads back to the cutscene it interrupted, not to GAMEPLAY.
        EXPECT_EQ(State(), GameState::CUTSCENE) << withPad;
    }
}

TEST_F(PauseMenuTest, WhoLeavesThePrologueBeginsThatSideAnewButNotWhoOnlyAsks) {
    Open({.level = "LEVEL_ALLIES_00_00", .timeline = "- {EventData_ShowHUD: {}, delay: 60}"});
    CampaignSaveData& campaign = *UserProfile::Instance()->GetCampaignSaveData(CampaignFaction::ALLIES);
    // Marks the prologue as played by hand, so that the test can see it taken back. A no leaves
    // the mark and the difficulty as they were. A yes clears both at once, before the main menu
    // has been reached.
    campaign.prologPlayed = true;
    const GameDifficulty chosen = Profile().mSelectedGameDifficulty();
    Pause();
    Choose(BACK_TO_MENU);
    Answer(false, Device::Finger);
    EXPECT_TRUE(campaign.prologPlayed);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), chosen);
    Choose(BACK_TO_MENU);
    Answer(true, Device::Finger);
    EXPECT_FALSE(campaign.prologPlayed);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::NONE);
    StepUntil(GameState::MAIN_MENU);
    EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::SPLASH);
}

TEST_F(PauseMenuTest, WhoLeavesAWonChapterOrTheOutroSeesTheStoryThatFollows) {
    // Leaves the given level through the pause menu with a yes. The timeline just shows the HUD,
    // so nothing else ends the level first.
    const auto leave = [this](const char* level) {
        Open({.level = level, .timeline = "- {EventData_ShowHUD: {}, delay: 60}"});
        Pause();
        Choose(BACK_TO_MENU);
        Answer(true, Device::Finger);
    };
    leave("LEVEL_ALLIES_01_05");
    StepUntil(GameState::STORYBOOK);
    leave("LEVEL_ALLIES_05_05");
    // After this level the way leads into another level, the outro, so the test compares the level
    // that is being loaded and does not wait for a storybook.
    StepUntil([] { return GlobalController::Instance()->levelToLoadGuid == UserProfileController::Instance()->GetOutroID(CampaignFaction::ALLIES); });
    leave("LEVEL_ALLIES_06_01");
    StepUntil(GameState::STORYBOOK);
    EXPECT_NE(Profile().campaignSaveData[0]->levelSaveData.back().curHighestDifficulty, GameDifficulty::NONE) << "it does not come again";
}

TEST_F(PauseMenuTest, TheMenuAtTheEndLeadsOn) {
    constexpr char second[] = "LEVEL_ALLIES_01_02", book[] = "Storybook_Scenarios/Allies_1";
    // A storybook goes before the next level: with book and second both given, the CHAPTER tag
    // opens the storybook. "NONE" stands for no storybook, so the third row loads second directly.
    // With neither a storybook nor a next level, the tag that leads on is missing and the labels
    // begin with RESTART.
    const struct {
        const char *nextLevel, *storybook, *labels;
        PauseTagType chosen;
        const char* loads;      // a level; null for a storybook or the menu
    } rows[] = {{second, "", "LEVEL RESTART SKILLS DIFFICULTY BACKTOMENU ", NEXT_LEVEL, second},
                {second, book, "CHAPTER RESTART DIFFICULTY ", NEXT_LEVEL, nullptr},
                {second, "NONE", "CHAPTER RESTART DIFFICULTY ", NEXT_LEVEL, second},
                {nullptr, book, "CHAPTER RESTART DIFFICULTY ", NEXT_LEVEL, nullptr},
                {nullptr, "NONE", "RESTART SKILLS DIFFICULTY BACKTOMENU ", BACK_TO_MENU, nullptr}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.labels);
        OpenEndMenu(row.nextLevel, row.storybook);
        EXPECT_EQ(Labels(), row.labels);
        Use(Device::Keys, Control::Back);
        ASSERT_TRUE(Menu().TakesPresses()) << "it cannot be closed";
        Choose(row.chosen, Device::Keys);
        Ref global = GlobalController::Instance();
        // A level is recognised by the data set for loading, right after the choice. The storybook
        // and the main menu have to be waited for as game states.
        if (row.loads) EXPECT_EQ(global->levelDataToLoad->DBItemName, row.loads);
        else StepUntil(row.chosen == NEXT_LEVEL ? GameState::STORYBOOK : GameState::MAIN_MENU);
    }
}

TEST_F(PauseMenuTest, ScreensAtTheEndTakeTurns) {
    OpenEndMenu(nullptr, "");
    const auto results = [] { return IngameScreenManager::Instance()->screenLevelResults->object->Get<engine::CanvasGroup>()->alpha; };
    // The first tap starts to change from the results to the difficulty screen. The second comes
    // while the results still fade, and if it counted, it would close the difficulty screen again.
    Tap(*Tag(DIFFICULTY_SCREEN)->object);
    EXPECT_GT(results(), 0) << "the results still fade";
    Tap(*Tag(DIFFICULTY_SCREEN)->object);
    Rest();
    EXPECT_EQ(results(), 0);
    ASSERT_TRUE(Column().m_DifficlutyManager->IsUp()) << "the second tap came too early";
    Use(Device::Keys, Control::Left);
    // This one press chooses EASY and closes the screen. It must not also reach the selected tag
    // below, which would open the screen anew.
    Use(Device::Keys, Control::Confirm);
    EXPECT_EQ(Profile().mSelectedGameDifficulty(), GameDifficulty::EASY);
    EXPECT_FALSE(Column().m_DifficlutyManager->IsUp()) << "the press does not open the screen again";

    Choose(DIFFICULTY_SCREEN);
    // Chosen while the difficulty screen is up, the skill screen has to take its place and not lie
    // over it.
    Choose(SKILL_SCREEN);
    EXPECT_TRUE(Column().m_SkillManager->IsUp());
    EXPECT_FALSE(Column().m_DifficlutyManager->IsUp());
}

TEST_F(PauseMenuTest, AMonkeyNeitherLocksNorStacksThePopups) {
    // MONKEY_FRAMES sets the length of the run, and without it 6000 frames are played. With a
    // check every 400 frames, that makes 15 ways back into the battle.
    const char* wanted = std::getenv("MONKEY_FRAMES");
    const int frames = wanted ? std::atoi(wanted) : 6000;
    RandomPlayer player(11);
    // The random player can leave the level altogether. Any state but GAMEPLAY and PAUSED counts
    // as gone, and a new level is opened.
    const auto isGone = [&] { return State() != GameState::GAMEPLAY && State() != GameState::PAUSED; };
    const auto begin = [&] {
        RandomPlayer::Rest();
        engine::Display::Set({1280, 720}, engine::WindowMode::WINDOWED);
        Open();
    };
    begin();
    for (int frame = 1; frame <= frames; ++frame) {
        player.Play();
        if (player.chance.Int(0, 320) == 0) engine::Display::Set({player.chance.Int(960, 1600), 720}, engine::WindowMode::WINDOWED);
        Step();
        if (isGone()) begin();
        // The three bools are added up, so a sum of 2 would mean two popups fully open at once.
        // The frame number in the message tells where to look.
        ASSERT_LE(Menu().IsFullyOpen() + Popups().popup_Options->IsFullyOpen() + Popups().popup_BackToMenu->IsFullyOpen(), 1) << frame;
        if (frame % 400 != 0) continue;

        // From wherever the random player has ended, Escape leads back into the running battle.
        RandomPlayer::Rest();
        Rest();
        // Several things can lie over each other, and a press may close just one of them. Four
        // presses must be enough to get back from the deepest place.
        for (int presses = 0; presses < 4 && State() == GameState::PAUSED; ++presses) Pause();
        if (isGone()) begin();
        ASSERT_EQ(State(), GameState::GAMEPLAY) << frame;
        ASSERT_FALSE(VaskTime::isPaused || Menu().popupIsActive) << frame;
    }
    // The random play has changed the window's width, so the usual size is put back for the tests
    // that follow.
    engine::Display::Set({1280, 720}, engine::WindowMode::WINDOWED);
}

} // namespace
