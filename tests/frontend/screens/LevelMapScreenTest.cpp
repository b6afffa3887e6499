/*
 * Opens the campaign map on prepared saves, moves through it with each input device, and reads
 * back the chosen level, its briefing, the pins and the lock and medal pictures. Levels are
 * written as two-digit numbers, chapter then episode, and the fixture turns them into save entries
 * and map buttons. A test usually prepares the profile before the menu opens, acts through clicks
 * or pushes, and lets frames pass before it looks at a result that moves. Changes made to the save
 * after opening count as news, which the map presents at its next opening.
 */
#include "support/game/MenuTest.h"

#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "frontend/screens/info/HighscoreScreenManager.h"
#include "frontend/screens/levels/LevelInfoPanel.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "frontend/screens/levels/MenuLevelSelector.h"
#include "frontend/screens/levels/MenuSecretIsland.h"
#include "frontend/screens/levels/MenuSelectableChapter.h"
#include "save/profile/UserProfileController.h"
#include "story/text/Language.h"

using namespace Vask;

class LevelMapScreenTest : public MenuTest {
protected:
    using enum GameDifficulty;

    // Compares chapter * 10 + episode, so 23 finds chapter 2, episode 3. The number has to exist
    // in the current campaign, because the result is dereferenced directly.
    static LevelSaveData& Saved(SaveProfile& profile, int number) {
        return *std::ranges::find(profile.currentCampaign->levelSaveData, number, [](const LevelSaveData& level) { return level.levelChapter * 10 + level.levelEpisode; });
    }
    static LevelSaveData& Saved(int number) { return Saved(Profile(), number); }

    /// Unlocks the levels up to this one, marks them as seen, and makes this one the level that was played last.
    /// The number 23 stands for level 2-3.
    static void Reach(SaveProfile& profile, int number) {
        for (LevelSaveData& level : profile.currentCampaign->levelSaveData) {
            // Episodes end at 5, so the numbers sort in playing order. Reaching 23 unlocks 11 to
            // 15 and 21 to 23, and locks 24 and everything after it.
            level.isUnlocked = level.levelChapter * 10 + level.levelEpisode <= number;
            // Without this, the map would present these levels as newly opened when the test
            // begins.
            level.newUnlocked = false;
        }
        profile.currentCampaign->lastPlayedLevelID = Saved(profile, number).levelIdentity;
    }
    void OpenAt(int number, CampaignFaction side = CampaignFaction::ALLIES) {
        OpenMenu({.screen = "LevelMap", .side = side, .prepare = [=](SaveProfile& profile) { Reach(profile, number); }});
    }

    static LevelScreenManager& Map() { return Screen<LevelScreenManager>("LevelMap"); }
    static LevelInfoPanel& Panel() { return *Map().m_InfoPanel; }
    // Takes episodes from 1 and passes an index from 0. The button belongs to the chapter on show,
    // so the same episode means another level after a change of chapter.
    static MenuLevelButton& Button(int episode) { return *Map().GetMenuButtonByIdx(--episode); }
    static std::string Chosen() { return Map().Selector()->CurSelectedButton()->m_LevelLabel->text; }
    static bool LooksLocked(int episode) { return Button(episode).m_LevelPreview->sprite == Map().m_LockedLevelSprite; }
    static float IslandAlpha() { return Hub().m_SecretIsland->object->Get<engine::SpriteRenderer>()->color.a; }
};

TEST_F(LevelMapScreenTest, EachDeviceAloneChoosesALevelAndStartsIt) {
    for (Device device : {Device::Finger, Device::Mouse, Device::Keys, Device::Pad}) {
        SCOPED_TRACE(int(device));
        OpenAt(22, device == Device::Mouse || device == Device::Pad ? CampaignFaction::AXIS : CampaignFaction::ALLIES);
        const bool points = device == Device::Finger || device == Device::Mouse;
        // Lets one line serve all devices: finger and mouse click the widget, keys and pad push
        // the control. Both arguments therefore have to lead to the same result.
        const auto use = [&](Control control, const engine::SceneObject& widget) { points ? Click(widget, device) : Push(device, control); };
        EXPECT_EQ(Chosen(), "2-2");
        // Only levels up to 2-2 are unlocked. 2-3 can still be chosen, which shows the unlock
        // text, but confirming it must not start it.
        use(Control::Right, *Button(3).object);
        EXPECT_EQ(Chosen(), "2-3");
        EXPECT_EQ(Panel().m_UnlockDesc->alpha, 1);
        use(Control::Confirm, *Button(3).object);
        ASSERT_EQ(State(), GameState::MAIN_MENU) << "it is locked";
        // A change of chapter keeps the episode: 2-3 becomes 3-3, and two steps back give 1-3.
        use(Control::Next, Widget("LevelMap/Chapters/Next"));
        EXPECT_EQ(Chosen(), "3-3");
        use(Control::Previous, Widget("LevelMap/Chapters/Previous"));
        use(Control::Previous, Widget("LevelMap/Chapters/Chapter1"));
        EXPECT_EQ(Chosen(), "1-3");
        // Copied before the start, to be compared with the level that was asked for once the menu
        // has been left.
        const std::string wanted = Saved(13).levelIdentity;
        use(Control::Confirm, device == Device::Finger ? Widget("LevelMap/Briefing/Start") : *Button(3).object);
        EnterLevel();
        EXPECT_EQ(GlobalController::Instance()->levelToLoadGuid, wanted);
    }
}

TEST_F(LevelMapScreenTest, TheHighScoresLeadBackToTheTagsAndTheMapKeepsItsLevel) {
    OpenAt(22);
    for (Device device : {Device::Finger, Device::Mouse, Device::Keys, Device::Pad}) {
        SCOPED_TRACE(int(device));
        const bool points = device == Device::Finger || device == Device::Mouse;
        const auto use = [&](Control control, const engine::SceneObject& widget) { points ? Click(widget, device) : Push(device, control); };
        // Each device gets a score 100000 apart from its neighbour's, so the own row has to be
        // placed anew each time. The score belongs to 2-1, although 2-2 is chosen on the map.
        Saved(21).highScore = 100000 * int(device) + 350000;
        use(Control::Y, Widget("LevelMap/Briefing/Highscores"));
        ASSERT_EQ(OpenScreens(), "Highscores");
        const HighscoreHolder& own = *engine::FindAnywhere<HighscoreScreenManager>()->m_OwnRow;
        EXPECT_EQ(own.m_Points, Saved(21).highScore);
        // The rows lie in order of rank, so the first child has place 1.
        EXPECT_EQ(own.m_Placement, own.object->SiblingIndex() + 1);
        // A row has a later place exactly when it has fewer points. The own row passes too, since
        // both comparisons are false for it.
        for (const HighscoreHolder* other : own.object->Parent()->GetAllInChildren<HighscoreHolder>(engine::ActiveOnly))
            EXPECT_EQ(other->m_Placement > own.m_Placement, other->m_Points < own.m_Points) << other->m_UserName;
        // The first step back returns to the map, the second to the tags.
        use(Control::Back, BackButton());
        use(Control::Back, BackButton());
        ASSERT_EQ(OpenScreens(), "");
        EXPECT_EQ(Hub().m_CurrentMenuType, MenuType::GAME);
        use(Control::Confirm, TagOf("LevelMap"));
        ASSERT_EQ(OpenScreens(), "LevelMap");
        EXPECT_EQ(Chosen(), "2-2");
    }
}

TEST_F(LevelMapScreenTest, OnlyTheAlliesKnowTheIsland) {
    OpenAt(22);
    // The first round changes to the AXIS map, where the island is invisible, and the second
    // returns to the ALLIES, where it is fully visible.
    for (const float alpha : {0, 1}) {
        for (Control control : {Control::Back, Control::Back}) Push(Device::Keys, control);
        CampaignSaveData& axis = *Profile().campaignSaveData[1];
        // Prepares the other side as one that has been played before, with a difficulty chosen, so
        // that the same few pushes lead to the map in both rounds.
        axis.prologPlayed = true;
        Profile().selectedDifficultyAxis = EASY;
        for (Control control : {Control::Right, Control::Confirm, Control::Confirm}) Push(Device::Keys, control);
        ASSERT_EQ(OpenScreens(), "LevelMap");
        EXPECT_EQ(IslandAlpha(), alpha);
    }
    GlobalController::Instance()->LoadLevel(&Record<LevelData>("LEVEL_ALLIES_01_01"));
    EnterLevel();
    // The menu is entered anew after the level, so the island's visibility has to be set up again
    // from the campaign.
    Leave();
    EXPECT_EQ(IslandAlpha(), 1) << "after a level";
}

TEST_F(LevelMapScreenTest, TheChoiceWrapsAndEachSideKeepsItsOwn) {
    OpenAt(11);
    Click(Widget("LevelMap/Chapters/Chapter3"));
    EXPECT_EQ(Chosen(), "1-1") << "a locked chapter cannot be chosen";
    // Left wraps from 1-1 to 1-5, then Previous wraps to 5-5. Unlike a click on a chapter's own
    // button, these steps do reach locked chapters.
    Push(Device::Keys, Control::Left);
    Push(Device::Keys, Control::Previous);
    EXPECT_EQ(Chosen(), "5-5");
    // AXIS has not been moved yet and shows 1-1. Going back to ALLIES must find the 5-5 chosen
    // above.
    for (const auto& [side, chosen] : {std::pair(CampaignFaction::AXIS, "1-1"), std::pair(CampaignFaction::ALLIES, "5-5")}) {
        Push(Device::Keys, Control::Back);
        MainMenuController::TakeCampaignOfProfile(side);
        Hub().ChangeCampaign(side);
        Click(TagOf("LevelMap"));
        EXPECT_EQ(Chosen(), chosen);
    }
}

TEST_F(LevelMapScreenTest, EveryLevelHasItsWordsItsPictureAndAPinInSight) {
    for (CampaignFaction side : {CampaignFaction::ALLIES, CampaignFaction::AXIS}) {
        // Everything is unlocked, because locked levels share one picture and would spoil the
        // count of different pictures.
        OpenAt(55, side);
        std::set<std::string> words;
        std::set<const engine::Sprite*> pictures;
        for (int i = 0; i < 25; ++i) {
            // The map starts at 5-5, where Next wraps to 1-5 and Right to 1-1. Five levels later,
            // 1-5 becomes 2-5 and then 2-1.
            if (i % 5 == 0) Push(Device::Keys, Control::Next);
            Push(Device::Keys, Control::Right);
            Step(90);
            ASSERT_EQ(Chosen(), engine::ToText(i / 5 + 1, "-", i % 5 + 1));
            // Adds title and description as two entries, so 25 levels with no text repeated give
            // 50.
            words.insert({Panel().m_MissionTitle->text, Panel().m_MissionDescription->text});
            pictures.insert(Button(i % 5 + 1).m_LevelPreview->sprite.Get());
            // The pin's offset from the middle of the camera's view. The limits allow x between
            // -2.9 and 2.5 and y between -2.2 and 2.2.
            const Vec2 fromMiddle(Map().m_LevelPin->Position() - Map().m_PinCamera->object->Position());
            // Whatever the shape of the display, the pin has to lie between the menu's tags and the briefing, and between the
            // chapters and the levels.
            EXPECT_TRUE(std::abs(fromMiddle.x + 0.2f) < 2.7f && std::abs(fromMiddle.y) < 2.2f) << Chosen();
            // English comes last, so that the next level's words are collected in English.
            for (const Languages language : {Languages::ITALIAN, Languages::JAPANESE, Languages::ENGLISH}) {
                GlobalController::Instance()->ChangeLanguage(language, false);
                Map().SetInfoPanel();
                const engine::Text& task = *Panel().m_MissionRequirementsTitle;
                // Dividing by the canvas scale makes the size independent of the display: 54
                // pixels at scale 2 count as 27, which just passes.
                EXPECT_GE(float(task.PixelSize()) / task.Rectangle().Canvas()->Root().ScaleFactor(), 27) << "too small for a phone: " << task.text;
            }
        }
        EXPECT_EQ(words.size(), 50u);
        EXPECT_EQ(pictures.size(), 25u);
    }
}

TEST_F(LevelMapScreenTest, WhileTheCameraMovesThePinOfTheNextLevelWaits) {
    OpenAt(25);
    StepSeconds(2);
    const auto pin = [] { return Vec2(Map().m_LevelPin->LocalPosition()); };
    const auto camera = [] { return Vec2(Map().m_PinCamera->object->LocalPosition()); };
    const Vec2 before = camera();
    Press(engine::Key::LeftArrow);      // to another part of the map
    Step(5);
    // The camera is still on its way to 2-4 here. The second press chooses 2-3 at once, but the
    // pin has to keep this position until the movement is over.
    const Vec2 first = pin();
    EXPECT_NE(camera(), before);
    Press(engine::Key::LeftArrow);
    Step(5);
    EXPECT_EQ(Chosen(), "2-3");
    EXPECT_EQ(pin(), first);
    StepSeconds(1);
    EXPECT_NE(pin(), first);
}

TEST_F(LevelMapScreenTest, WhatWasWonIsShownOnceAndThenStays) {
    // Each row gives the level played last, the levels that get a hard medal and those that open,
    // then what the map must show: the chosen label, the level stored for the next start, and
    // whether the island is visible. In these rows it is visible exactly where 1-5 is unlocked.
    const struct {
        const char* what;
        int played;
        std::vector<int> medals, opened;
        const char* chosen;
        int next;
        bool island;
    } rows[] = {{"the next level", 12, {12}, {13}, "1-3", 13, false},
                {"two in a row", 13, {12, 13}, {13, 14}, "1-4", 14, false},
                {"opened and won", 13, {13}, {13}, "1-3", 13, false},
                {"the island", 14, {14}, {15}, "1-5", 15, true},
                {"a chapter", 25, {25}, {31}, "3-1", 31, true},
                {"in another chapter than the last played", 12, {21}, {22}, "1-2", 22, true},
                {"a medal on a second run", 12, {12}, {}, "1-3", 13, true},
                {"a chapter on a second run", 15, {15}, {}, "2-1", 21, true}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.what);
        OpenMenu({.prepare = [&](SaveProfile& profile) {
            // Stops just before the first level to be opened: 12 for 13. For the first episode of
            // a chapter that would give a number without a level, 30 for 31, so the level played
            // is used. With nothing to open, all are unlocked.
            Reach(profile, row.opened.empty() ? 55 : row.opened.front() % 10 == 1 ? row.played : row.opened.front() - 1);
            // Has to follow Reach, which stores its own number as the last level played.
            profile.currentCampaign->lastPlayedLevelID = Saved(profile, row.played).levelIdentity;
        }});
        // Done after the menu has opened, so that the changes are still news when the level
        // selection opens.
        for (int level : row.medals) Saved(level).SetHighestDifficulty(HARD);
        for (int level : row.opened) Saved(level).SetUnlocked(true);
        Hub().OpenLevelSelection();
        Settle();
        Step(60);
        EXPECT_EQ(Chosen(), row.chosen);
        EXPECT_EQ(Profile().currentCampaign->lastPlayedLevelID, Saved(row.next).levelIdentity) << "the map opens there after the next start";
        EXPECT_NEAR(IslandAlpha(), row.island, 0.01);
        // Takes the first character of the label, so "3-1" leads to Chapter3.
        EXPECT_TRUE(Widget("LevelMap/Chapters/Chapter" + std::string(row.chosen, 1)).Get<MenuSelectableChapter>()->IsUnlocked());
        for (int episode = 1; episode <= 5; ++episode) {
            const MenuLevelButton& button = Button(episode);
            EXPECT_EQ(LooksLocked(episode), !button.SaveData()->isUnlocked) << episode;
            // The sprite alone is not enough, as it may be set on a medal that is invisible.
            EXPECT_EQ(button.m_Medal->color.a > 0 && button.m_Medal->sprite == Map().m_HardMedal, button.SaveData()->curHighestDifficulty == HARD) << episode;
            // Scale and opacity both have to be back at 1, which shows that no button was left in
            // the middle of its animation.
            EXPECT_EQ(button.object->LocalScale().x * button.m_LevelLabel->color.a, 1) << episode;
        }
        // The news flags must be cleared on all levels, or the next opening would repeat the show.
        for (const LevelSaveData& level : Profile().currentCampaign->levelSaveData) EXPECT_FALSE(level.newUnlocked || level.difficultyChanged);
    }
}

TEST_F(LevelMapScreenTest, ClosedAtAnyMomentOfTheShowItOpensWhole) {
    OpenAt(15);
    // Interrupts the show at 11 moments, from frame 10 to frame 410.
    for (int frames = 10; frames < 420; frames += 40) {
        SCOPED_TRACE(frames);
        Push(Device::Keys, Control::Back);
        // Puts the map back in the first chapter, so that the show has to lead to 2-1 again in
        // each round.
        Map().CurSelectedChapter() = 0;
        Saved(21).newUnlocked = Saved(21).isUnlocked = true;
        // Lowered directly first, so that the call after it is a real rise from EASY to NORMAL and
        // counts as news in each round.
        Saved(15).curHighestDifficulty = EASY;
        Saved(15).SetHighestDifficulty(NORMAL);
        Hub().OpenLevelSelection();
        Step(frames);
        Hub().CloseCurrentCanvas(true);
        Settle();
        if (OpenScreens().empty()) Click(TagOf("LevelMap"));
        EXPECT_EQ(Chosen(), "2-1");
        Click(Widget("LevelMap/Chapters/Chapter2"));
        Click(*Button(2).object);
        Click(*Button(1).object);
        EXPECT_EQ(Chosen(), "2-1");
        EXPECT_FALSE(LooksLocked(1));
        EXPECT_EQ(Map().m_ChapterCompleteText->alpha, 0);
        // Leaves 2-3 chosen, so that finding 2-1 in the next round cannot be a leftover.
        Click(*Button(3).object);
    }
}

TEST_F(LevelMapScreenTest, TheBriefingFollowsDifficultyAndProfile) {
    OpenMenu({.screen = "LevelMap", .prepare = [](SaveProfile& profile) {
        Reach(profile, 11);
        Saved(profile, 11).highScore = 1234;
        Saved(profile, 11).hiddenUpgradeCoinsFound = 1;
        // No level has this identity any more, so Right must skip 1-2 and go from 1-1 to 1-3.
        Saved(profile, 12).levelIdentity = "of a level that is gone";
    }});
    EXPECT_EQ(Panel().m_MissionTitle->text, Language::Get("T_CAMPAIGN_ALLIES_01_01_TITLE"));
    EXPECT_EQ(Panel().m_ScoreIndicator->text, "00001234");
    EXPECT_EQ(Panel().m_HiddenCoinIndicator->text, "1 / 1");
    EXPECT_EQ(Panel().m_HiddenCoinIndicator->color, Panel().m_HiddenCoinFoundColor);
    const auto& level = Button(1).Level();
    // Without a difficulty, reward and count are both -1. The texts are still filled with them,
    // but the count is switched off because it is not above 0.
    for (const auto& [difficulty, reward, count] : {std::tuple(EASY, level.MissionRewardEasy, level.MissionRequireCountEasy),
                                                    std::tuple(HARD, level.MissionRewardHard, level.MissionRequireCountHard), std::tuple(NONE, -1, -1)}) {
        Profile().mSelectedGameDifficulty() = difficulty;
        Map().SetInfoPanel();
        EXPECT_EQ(Panel().m_MissionReward->text, engine::ToText(reward, " x"));
        EXPECT_EQ(Panel().m_MissionRequirementsCount->text, engine::ToText("x ", count));
        EXPECT_EQ(Panel().m_MissionRequirementsCount->IsOn(), count > 0);
    }
    Push(Device::Keys, Control::Right);
    EXPECT_EQ(Chosen(), "1-3");
}

TEST_F(LevelMapScreenTest, DevelopersTapTheirCodes) {
    OpenAt(11);
    const auto tap = [&](std::initializer_list<int> episodes) {
        for (int episode : episodes) Click(*Button(episode).object);
        return Map().m_CheatMessages;
    };
    EXPECT_TRUE(tap({5, 3, 5, 3, 2}).empty()) << "cheats are off";
    Map().InitializeCheatSystem();
    // After 5, 3, 5 the code needs a 3, so the second 5 clears the progress. Were that 5 taken as
    // a new first tap, the remaining 3, 5, 3, 2 would complete the code.
    EXPECT_TRUE(tap({5, 3, 5, 5, 3, 5, 3, 2}).empty()) << "a wrong tap does not count as a new beginning";
    // Announced before the taps, because the cheat's message is also reported as an error.
    ExpectError("Added 100 Skillcoins");
    const int coins = Profile().currentCampaign->upgradeCoins;
    // The leading 2 cannot begin the code, and the five taps after it complete it.
    EXPECT_EQ(tap({2, 5, 3, 5, 3, 2}), std::vector<std::string>{"Added 100 Skillcoins"});
    EXPECT_EQ(Profile().currentCampaign->upgradeCoins, coins + 100);
    Step(160);
    EXPECT_TRUE(Map().m_CheatMessages.empty());
}
