/*
 * Plays the ends of a level: the results after a victory, the ranking of two players, the defeat
 * and the offer to continue. OpenRun prepares a level with known medals and score, Win or Lose
 * ends it, and StepUntilOpen and StepUntilMenu wait for the screen and for the menu that follows.
 * The tests then compare the labels with the career in the profile, since medals, levels and coins
 * must be given once, however the player hurries, waits or leaves. Notices, music, language and
 * achievement popups are checked against the same screens, and a random player ends the series.
 */
#include "audio/MainMenuSoundHandler.h"
#include "core/time/VaskStopwatchManager.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/input/InputFeed.h"
#include "engine/sound/PlaylistController.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/popups/AchievementPopup.h"
#include "frontend/popups/NoticePopup.h"
#include "frontend/popups/PauseManager.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "frontend/results/IngameScreenManager.h"
#include "frontend/results/PlayerLevelDisplay.h"
#include "frontend/results/ScreenContinue.h"
#include "frontend/results/ScreenGameOver.h"
#include "frontend/results/ScreenLevelResults.h"
#include "frontend/results/ScreenMpResults.h"
#include "frontend/screens/skills/ResetSkillConfirmElement.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/widgets/MenuTag.h"
#include "hud/HUDManager.h"
#include "hud/labels/BitmapFontLabel.h"
#include "input/Player.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/AchievementManager.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/text/NorviLocalize.h"
#include "support/game/BattleTest.h"
#include "support/game/RandomPlayer.h"
#include "tools/flight/ScreenPlaces.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {

class EndScreensTest : public BattleTest {
protected:
    /// Opens the first level without enemies, and gives the players this score and these medals, as if they had won them there.
    void OpenRun(int score, int medals, GameDifficulty difficulty = GameDifficulty::NORMAL, int players = 1) {
        Open({.level = "LEVEL_ALLIES_01_01", .difficulty = difficulty, .players = players, .timeline = "- EventData_ShowHUD:"});
        Step(2);
        // The career is set to fixed values, because the profile may carry over what an earlier
        // run has won. With 160 medals, for example, it stands at 210, which is enough for level
        // 2, but the level itself is still 1 until the game counts it.
        Career().playerLevel = 1;
        Career().upgradeCoins = 0;
        Career().collectedMedals = 50 + medals;         // player level 1 begins at 50 medals, 2 at 150, 3 at 303
        Game()->collectedLevelMedals = medals;
        Game()->runStatisticsManager->IncreaseValue(RunStatisticsValues::Score, score);
        Game()->missionManager->missionRewardXP = 100;
    }
    void Win(bool solved) {
        // The mission's state is set before the level ends, so that the results find it. A failed
        // mission still leads to the results, but without its reward.
        Game()->missionManager->currentMission->state = solved ? MissionState::Succeeded : MissionState::Failed;
        RunEvent("EventData_LevelEnd: {}");
    }
    void Lose(GameplayVersion rules = GameplayVersion::CONSOLE_VERSION) {
        UserProfile::Instance()->gameplayVersion = rules;
        // Without extra lives, the death of the plane ends the run. The rules decide what follows:
        // the console version goes to the defeat, and the mobile version can offer to continue
        // first.
        Game()->availablePlayerExtraLives = 0;
        Kill(PlayerPlane());
    }
    float StepUntilOpen(const IngameScreen& screen) { return StepUntil([&] { return screen.screenFullyVisible; }); }
    float StepUntilMenu() { return StepUntil([&] { return Menu().popupIsActive; }); }

    static double Playtime() { return UserProfile::Instance()->selectedProfile->statistics.TotalPlaytime; }
    static CampaignSaveData& Career() { return *UserProfile::Instance()->selectedProfile->currentCampaign; }
    /// Loads the profile from the disk again, and returns its campaign.
    CampaignSaveData& SavedCareer() {
        // The second gives the save time to reach the disk. Loading earlier could bring back the
        // state before the reward.
        StepSeconds(1);
        UserProfile::Instance()->LoadPlayerDataSync(0);
        return *UserProfile::Instance()->GetCampaignSaveData(CampaignFaction::ALLIES);
    }
    LevelSaveData& SavedLevel() const { return *UserProfile::Instance()->GetLevelSaveData(Game()->currentLevelData->DBItemID); }
    static IngameScreenManager& Screens() { return *IngameScreenManager::Instance(); }
    static ScreenLevelResults& Results() { return *Screens().screenLevelResults.As<ScreenLevelResults>(); }
    static ScreenGameOver& Defeat() { return *Screens().screenGameOver.As<ScreenGameOver>(); }
    static ScreenContinue& Offer() { return *Screens().screenContinue.As<ScreenContinue>(); }
    static PlayerLevelDisplay& Display() { return *Screens().levelDisplay; }
    // Reads the number that is drawn and not the one in the career. The two differ while coins are
    // still on their way to the counter.
    static std::string CoinsShown() { return Display().upgradeCurrencyRect->object->GetInChildren<engine::Text>(engine::WithInactive)->text; }
    Popup_PauseMenu& Menu() const { return *Game()->popupManager->popup_PauseMenu; }
};

} // namespace

TEST_F(EndScreensTest, AVictoryIsCountedAndKept) {
    OpenRun(12000, 160);
    // Starts a fresh stopwatch, so the second that follows is certain to be counted as play time.
    GlobalController::Instance()->PlaytimeStopwatch = VaskStopwatchManager::Instance()->GetNewStopwatch(true);
    StepSeconds(1);
    Win(true);
    StepUntilOpen(Results());
    const double played = Playtime();
    EXPECT_GT(played, 1);
    EXPECT_EQ(State(), GameState::RESULTS_SCREEN);
    Step(30);
    // The score counts up by about 10000 a second, so half a second after the screen has opened it
    // stands near 5000.
    EXPECT_NEAR(std::stoi(Results().scoreResultLabel->label), 5000, 400);
    EXPECT_EQ(Results().scoreHeaderLabel->text, "Score");
    EXPECT_EQ(Career().collectedMedals, 320) << "the medals are won at once, before they are counted";

    StepUntilMenu();
    EXPECT_EQ(Results().scoreResultLabel->label, "00012000");
    EXPECT_EQ(Results().scoreHeaderLabel->text, "New high score!");
    EXPECT_EQ(Results().medalsResultLabel->label, "170");
    EXPECT_EQ(Results().missionReward->label, "100");
    EXPECT_EQ(Display().lvlNumberLabel->label, "3");
    EXPECT_TRUE(Results().missionTypeIcon->sprite);
    EXPECT_TRUE(Menu().m_ShowEndScreen);
    EXPECT_EQ(Menu().m_NextLevelData->DBItemName, "LEVEL_ALLIES_01_02");
    EXPECT_EQ(ScreenLevelResults::GetNextLevel(), Menu().m_NextLevelData.Get());

    const CampaignSaveData& saved = SavedCareer();
    // The career began with 50 + 160 = 210 medals. The results add 10 to the medals of the level,
    // which makes the 170 on the label, and the mission adds 100, so 320 are kept. That passes 150
    // and 303: level 3, and a coin for each of the two levels.
    EXPECT_EQ(std::tuple(saved.collectedMedals, saved.playerLevel, saved.upgradeCoins), std::tuple(320, 3, 2));
    EXPECT_EQ(SavedLevel().highScore, 12000);
    EXPECT_EQ(CoinsShown(), "2");
    Leave();
    // The play time must be the same as when the results opened, although the count and the wait
    // for the save came in between.
    EXPECT_EQ(Playtime(), played) << "reading the results is not play time";
}

TEST_F(EndScreensTest, TheMenusMusicFollowsEachEnd) {
    // Whatever is not stopped counts as on, so music that is still fading out is on as well.
    const auto isOn = [] { return MainMenuSoundHandler::Instance()->music->CurrentState() != engine::PlaylistController::State::Stopped; };
    const struct {
        int players;
        bool isWon;
    } rows[] = {{1, true}, {2, true}, {1, false}};
    for (const auto& [players, isWon] : rows) {
        SCOPED_TRACE(engine::ToText(players, isWon ? " won" : " lost"));
        OpenRun(0, 0);
        Leave();
        BeginAgain();
        if (players > 1) GlobalController::Instance()->AddDummyPlayer();
        StepSeconds(2);
        EXPECT_FALSE(isOn());
        isWon ? Win(false) : Lose();
        if (players > 1) {
            // With two players the ranking comes first and has the menu's music. The touch leads
            // on to the results, and the music must have faded within about a second, so that the
            // fanfare starts in silence.
            StepUntilOpen(*Screens().screenMpResults);
            StepUntil(isOn, 1);
            Touch({10, 10});
            EXPECT_NEAR(StepUntil([&] { return !isOn(); }), 1, 0.1f) << "it fades before the fanfare";
        }
        // The cast gives both branches the common type IngameScreen, which the conditional
        // operator needs here.
        StepUntilOpen(isWon ? Results() : static_cast<IngameScreen&>(Defeat()));
        EXPECT_FALSE(isOn()) << "the fanfare is heard alone";
        // The music returns about ten and a half seconds after the screen has opened, after a
        // victory and after a defeat alike.
        EXPECT_NEAR(StepUntil(isOn), 10.5f, 1);
    }
}

TEST_F(EndScreensTest, WhoLeavesBeforeTheResultsHasEarnedTheSameLevels) {
    OpenRun(0, 160);
    Leave();
    // Leaving skips the results, so there is no reward for the mission: 50 + 160 = 210 medals.
    // That passes 150 but not 303, which gives level 2 and one coin.
    EXPECT_EQ(std::tuple(Career().collectedMedals, Career().playerLevel, Career().upgradeCoins), std::tuple(210, 2, 1));
}

TEST_F(EndScreensTest, ATapWhileItComesInHurriesNothing) {
    OpenRun(90000, 10);
    Win(true);
    StepUntil(GameState::RESULTS_SCREEN);
    ASSERT_FALSE(Results().screenFullyVisible);
    // This touch comes before the screen is fully visible and must be lost. The score is therefore
    // still being counted 60 frames after the opening, and the same touch then cuts the count
    // short.
    Touch({10, 10});
    StepUntilOpen(Results());
    Step(60);
    EXPECT_EQ(Results().resultsExecutionState, ResultsExecutionState::CALCULATE_SCORE);
    Touch({10, 10});
    EXPECT_LT(StepUntilMenu(), 5) << "the score alone takes nine seconds";
    // A player who hurries keeps tapping where a tag appears. The three taps at the second tag
    // must not press it, so the level is still there and the menu takes presses.
    for (int tap = 0; tap < 3; ++tap) {
        Touch(ScreenPlaces::Of(*Menu().m_PauseManager->TagAt(1)->object).value());
        Step(10);
    }
    Press(engine::Key::DownArrow);
    Step(20);
    EXPECT_TRUE(Game() && Menu().TakesPresses()) << "further taps do not press the tags that have just come";
    EXPECT_EQ(Menu().m_PauseManager->CurSelected(), 2) << "keys and pads choose at once";
}

TEST_F(EndScreensTest, EachRewardIsGivenOnceHoweverOneHurries) {
    using enum ResultsExecutionState;
    using enum GameDifficulty;
    // Each row hurries the count at another stage with another device. The gain includes 100 for a
    // solved mission, and the rest depends on the difficulty and the number of players: 100, 80,
    // 90 and 0 in these rows.
    const struct {
        const char* press;
        ResultsExecutionState at;
        GameDifficulty difficulty;
        int players;
        bool solved;
        int gain;
    } rows[] = {{"finger", CALCULATE_SCORE, HARD, 1, true, 200}, {"A", CALCULATE_MEDALS, EASY, 2, true, 180},
                {"B", CALCULATE_MISSION, NORMAL, 2, false, 90},  {"Space", CALCULATE_SCORE, EASY, 1, false, 0}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.press);
        OpenRun(3000, 90, row.difficulty, row.players);
        // The old record is set to the very score of this run, and an equal score must keep the
        // plain header.
        SavedLevel().highScore = 3000;
        Win(row.solved);
        if (row.players > 1) {
            StepUntilOpen(*Screens().screenMpResults);
            Touch({10, 10});
        }
        StepUntil([&] { return Results().resultsExecutionState == row.at; });
        const std::string_view press = row.press;
        if (press == "finger") Touch({10, 10});
        else if (press == "Space") Press(engine::Key::Space);
        else PressPad(press == "A" ? engine::PadControl::A : engine::PadControl::B);
        EXPECT_LT(StepUntilMenu(), 3.6f);
        EXPECT_EQ(Results().scoreHeaderLabel->text, "Score") << "an equal score is no record";
        EXPECT_EQ(Results().missionReward->label, row.solved ? "100" : "-");
        const std::string medals = Results().medalsResultLabel->label;

        // Hides the results and shows them again, which runs the count a second time. The medals
        // on the label and the career must not change.
        Screens().ShowScreen(IngameScreenType::LEVEL_RESULTS, ScreenTransitionType::SCALEUP, false);
        StepSeconds(0.5f);
        Screens().ShowScreen(IngameScreenType::LEVEL_RESULTS, ScreenTransitionType::SCALEUP, true);
        StepUntil([&] { return Results().resultsExecutionState == OVER; });
        EXPECT_EQ(Results().medalsResultLabel->label, medals);
        // Each run starts at 50 + 90 = 140 medals. A gain of 200 or 180 leads to 340 or 320, past
        // 303 and so up two levels; 90 leads to 230, past 150 and up one; 0 leaves level 1.
        const int levels = row.gain >= 180 ? 2 : row.gain > 0 ? 1 : 0;
        EXPECT_EQ(std::tuple(Career().collectedMedals, Career().playerLevel, Career().upgradeCoins), std::tuple(140 + row.gain, 1 + levels, levels));
        EXPECT_EQ(CoinsShown(), std::to_string(levels));
    }
}

TEST_F(EndScreensTest, ADefeatKeepsItsMedalsAndLevels) {
    OpenRun(0, 120);
    Game()->runStatisticsManager->m_FlownMiles = 4600;
    Lose();
    StepUntilOpen(Defeat());
    EXPECT_EQ(State(), GameState::GAME_OVER_SCREEN);
    StepSeconds(1.1f);
    // After 1.1 seconds the count has come to 10 of the 120 medals. The press ends it, so the menu
    // must open at once and the label must show the full number.
    EXPECT_EQ(Defeat().earnedMedalText->label, "10");
    EXPECT_FALSE(Menu().popupIsActive);
    PressPad(engine::PadControl::A);
    EXPECT_LT(StepUntilMenu(), 0.1f);
    EXPECT_EQ(Defeat().earnedMedalText->label, "120");
    EXPECT_TRUE(GlobalController::Instance()->gameOverResults);
    EXPECT_FALSE(Menu().m_NextLevelData);
    StepSeconds(3);
    EXPECT_EQ(State(), GameState::GAME_OVER_SCREEN) << "the press has only ended the count";

    // Shows the defeat a second time to see that nothing is added twice. The 4600 set above stand
    // in the session as 3, and the career holds 50 + 120 = 170 medals, one level and one coin.
    Screens().ShowScreen(IngameScreenType::GAME_OVER, ScreenTransitionType::SCALEUP, true);
    StepUntilOpen(Defeat());
    EXPECT_EQ(GlobalStatisticsManager::Instance()->SessionStatistics.TotalMilesFlown, 3u);
    const CampaignSaveData& saved = SavedCareer();
    EXPECT_EQ(std::tuple(saved.collectedMedals, saved.playerLevel, saved.upgradeCoins), std::tuple(170, 2, 1));

    Tap("Again");
    StepUntil([&] { return State() == GameState::INBETWEEN_LEVEL; }, 2);
}

TEST_F(EndScreensTest, CoinsSpentOnSkillsLeaveTheCounterBesideThem) {
    OpenRun(0, 0);
    Win(true);
    StepUntilMenu();
    StepSeconds(1);
    // The coins are put in directly, without a level gained, so the counter beside the skills has
    // to take its number from the career.
    Career().upgradeCoins = 5;
    // The skill screen is left a full second after the purchase and then a tenth of a second after
    // it. The counter must be right in both cases, also when the screen closes before the purchase
    // has been shown to its end.
    for (const float staysOpen : {1.f, 0.1f}) {
        Menu().OnSkillClick();
        StepSeconds(1);
        Press(engine::Key::E);          // selects the next pilot, who has learned nothing
        StepSeconds(1);
        const int before = Career().upgradeCoins;
        Press(engine::Key::Return);
        StepSeconds(staysOpen);
        // The same call that opened the skill screen closes it again.
        Menu().OnSkillClick();
        StepSeconds(1);
        EXPECT_LT(Career().upgradeCoins, before);
        EXPECT_EQ(CoinsShown(), std::to_string(Career().upgradeCoins)) << staysOpen;
    }
}

TEST_F(EndScreensTest, ANoticeHasItsPressForItself) {
    // Opens a notice over whatever is on the screen and closes it with Return. The callers then
    // check that the screen below has not taken the same press.
    const auto readNotice = [&] {
        NoticePopup::Tell("T_SAVE_FAILED", "a folder");
        StepSeconds(1);
        ASSERT_TRUE(NoticePopup::IsOpen());
        Press(engine::Key::Return);
        StepSeconds(0.5f);
        EXPECT_FALSE(NoticePopup::IsOpen());
    };
    OpenRun(0, 0, GameDifficulty::NORMAL, 2);
    Win(true);
    StepUntilOpen(*Screens().screenMpResults);
    readNotice();
    EXPECT_TRUE(Screens().screenMpResults->screenFullyVisible);

    OpenRun(12000, 160);
    Win(true);
    StepUntilOpen(Results());
    readNotice();
    // This notice is left open on purpose. The count below it goes on until the menu opens, and
    // the Return that follows may close the notice but must not press a tag of that menu.
    NoticePopup::Tell("T_SAVE_FAILED", "a folder");
    EXPECT_GT(StepUntilMenu(), 5) << "the results are still counted";

    StepSeconds(1);
    Press(engine::Key::Return);
    StepSeconds(1);
    EXPECT_FALSE(NoticePopup::IsOpen());
    ASSERT_EQ(State(), GameState::RESULTS_SCREEN) << "the menu has opened below it";

    Menu().OnSkillClick();
    StepSeconds(1);
    Press(engine::Key::Return);
    StepSeconds(2);
    Press(engine::Key::Y);
    StepSeconds(1);
    // The notice now lies over the question about resetting the skills. Its Return must not answer
    // that question, which is still asking afterwards.
    readNotice();
    EXPECT_TRUE(Menu().m_PauseManager->m_SkillManager->m_ResetWarning->IsAsking());
}

TEST_F(EndScreensTest, TheOfferToContinueStandsForFourSeconds) {
    OpenRun(0, 0);
    // Both buttons lead back into the same run. The second round dies again after the first
    // rescue, so the offer must also work a second time.
    for (const char* button : {"New aircraft", "Fly on"}) {
        Lose(GameplayVersion::MOBILE_VERSION);
        StepUntil(GameState::CONTINUE_SCREEN);
        // A click while the offer is still coming in must change nothing. It counts from the
        // moment the screen is fully visible.
        Offer().OnContinueClicked();
        EXPECT_EQ(State(), GameState::CONTINUE_SCREEN) << "it is not open yet";
        StepUntilOpen(Offer());
        Tap(button);
        StepSeconds(4);
        EXPECT_EQ(State(), GameState::GAMEPLAY);
        // Everything the offer has put up must be gone: the death, the stopped time, the screen
        // itself and the dark overlay. The display of the score is back, and that of the currency
        // is not.
        EXPECT_FALSE(PlayerPlane()->IsDead || VaskTime::isPaused || Offer().rootTransform->IsActive() || Screens().screenFadeOverlay->color.a > 0);
        EXPECT_EQ(CinematicBarsController::OfLevel()->currentBarState, CinematicBarState::INACTIVE);
        EXPECT_TRUE(Game()->hudManager->GetSpecificTopDisplay(TopDisplayGroup::SCORE)->isCurrentlyVisible);
        EXPECT_FALSE(Game()->hudManager->GetSpecificTopDisplay(TopDisplayGroup::CURRENCY)->isCurrentlyVisible);
    }
    Lose(GameplayVersion::MOBILE_VERSION);
    StepUntilOpen(Offer());
    // The offer stands for four seconds, so this click comes 0.05 seconds too late. The defeat
    // must follow after the 0.3 seconds that the closing takes.
    StepSeconds(4.05f);
    Offer().OnContinueClicked();
    EXPECT_NEAR(StepUntil(GameState::GAME_OVER), 0.3f, 0.1f) << "too late; it closes first";
    StepUntilOpen(Defeat());
    EXPECT_LT(StepUntilMenu(), 0.05f) << "there is nothing to count";

    OpenRun(0, 0);
    // Without the offer, the mobile rules also go straight to the defeat.
    Screens().offersContinue = false;
    Lose(GameplayVersion::MOBILE_VERSION);
    StepUntil(GameState::GAME_OVER, 3);
}

TEST_F(EndScreensTest, TheLevelDisplayCopesWithAnyCareer) {
    // From 50 to 500 medals the career gains three levels. The row with -7 is treated as level 1,
    // and 160 passes the 150 for level 2. From 400 to 410 no limit is crossed, but level 1 is
    // behind what 400 medals are worth, so two levels are made up. Level 145 is the last: 144
    // gains one level even with two billion medals, and 145 gains none.
    const struct {
        int level, from, to, gained;
    } rows[] = {{1, 50, 500, 3}, {1, 100, 100, 0}, {1, 0, 20, 0}, {-7, 60, 160, 1}, {1, 400, 410, 2}, {144, 78000, 2000000000, 1}, {145, 90000, 99000, 0}};
    OpenRun(0, 0);
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::ToText(row.level, ": ", row.from, " to ", row.to));
        Career().playerLevel = row.level;
        Career().upgradeCoins = 0;
        Display().ShowLevelProgress(row.from, 1);
        Step(5);
        // ShowLevelProgress alone only displays the start. Until SetLevelProgress gives a goal,
        // the display must not report that it has finished.
        EXPECT_FALSE(Display().GetProgressFinished() || Display().GetProgressDone());
        Display().SetLevelProgress(row.from, row.to);
        StepUntil([&] { return Display().GetProgressFinished(); }, 3);
        const int level = std::max(row.level, 1) + row.gained;
        EXPECT_EQ(Display().lvlNumberLabel->label, std::to_string(level));
        EXPECT_EQ(Display().maxLevelObject->IsActive(), level == 145);
        // The career gets its coins as soon as the progress is finished, while the counter follows
        // later, when the coins have arrived there. A save in between therefore has the right
        // number.
        EXPECT_EQ(Career().upgradeCoins, row.gained);
        EXPECT_EQ(CoinsShown(), "0") << "the coins are still on their way";
        StepSeconds(4);
        EXPECT_EQ(CoinsShown(), std::to_string(row.gained));
    }

    Display().HideLevelProgress();
    Game()->TogglePause();
    StepSeconds(1);
    Menu().OnSkillClick();
    // The medals are reset while the skill screen is open in a pause. The display must survive
    // this and go when the skill screen closes.
    UserProfileController::Instance()->MedalsReset();
    Step(2);
    EXPECT_TRUE(Display().object->IsActive());
    StepSeconds(1);
    Menu().OnSkillClick();
    Step(2);
    EXPECT_FALSE(Display().object->IsActive()) << "the display leaves with the skill screen";
}

TEST_F(EndScreensTest, TheSquadIsRankedByItsDamage) {
    using enum WINGMAN_NAME;
    OpenRun(0, 0, GameDifficulty::NORMAL, 2);
    const WINGMAN_NAME second = GlobalController::Instance()->players[1]->wingmanName;
    auto& damage = GlobalStatisticsManager::Instance()->SessionStatistics.TotalDamageByCharacter;
    damage = {};
    // The damage of the second player does not fit into 32 bits and must still be shown in full.
    // VARRO_KETTEL has the highest number, but is not among the rows expected below, so a high
    // number alone gives no place in the ranking.
    damage[DORRAN_QUILL] = 700, damage[second] = 5000000000, damage[VARRO_KETTEL] = 9000000000, damage[WINGMAN_NAME(3)] = 900;
    Win(true);
    const ScreenMpResults& screen = *Screens().screenMpResults.As<ScreenMpResults>();
    StepUntilOpen(screen);

    const auto label = [](const Ref<engine::SceneObject>& row, const char* name) { return row->FindInChildren(name, engine::WithInactive)->Get<engine::Text>(); };
    // The expected order from the top: the second player, a wingman, the first player and an empty
    // row. Players have their own colour on the rank, the others have white.
    const std::pair<const char*, engine::Color> rows[] = {{"5000000000", GameConstants::GetPlayerColor(1)}, {"900", {1, 1, 1, 1}}, {"700", GameConstants::GetPlayerColor(0)}, {"", {1, 1, 1, 1}}};
    for (std::size_t i = 0; i < std::size(rows); ++i) {
        EXPECT_EQ(label(screen.rankingFields.at(i), "ResultLabel")->text, rows[i].first);
        EXPECT_EQ(label(screen.rankingFields[i], "RankLabel")->color, rows[i].second);
        EXPECT_EQ(screen.rankingFields[i]->FindInChildren("FirstPlaceFrame", engine::WithInactive)->IsActive(), i == 0);
    }
    EXPECT_EQ(label(screen.statisticsFields.at(2), "PlayerLabel")->text, label(screen.rankingFields[0], "PlayerLabel")->text);
    EXPECT_EQ(label(screen.statisticsFields.at(3), "PlayerLabel")->text, "-") << "nobody has shot anything down";
    for (const Ref<engine::SceneObject>& row : screen.statisticsFields) {
        EXPECT_FALSE(label(row, "StatisticLabel")->bestFit) << "no text chooses its own size";
        EXPECT_EQ(label(row, "StatisticLabel")->fontSize, label(screen.statisticsFields[0], "StatisticLabel")->fontSize);
    }
    PressPad(engine::PadControl::A);
    EXPECT_LT(StepUntilOpen(Results()), 4);
    EXPECT_FALSE(screen.rootTransform->IsActive());
}

TEST_F(EndScreensTest, AFingerThatRestsPressesNothing) {
    OpenRun(3000, 90, GameDifficulty::NORMAL, 2);
    // The finger and the pad's X are down before the level ends and stay down. The ranking must
    // still stand after three seconds, since it waits for a new press, and the touch that follows
    // is one.
    engine::InputFeed::PutFinger(5, {100, 100});
    MovePad(engine::PadControl::X, 1);
    Win(true);
    const IngameScreen& ranking = *Screens().screenMpResults;
    StepUntilOpen(ranking);
    StepSeconds(3);
    ASSERT_TRUE(ranking.screenFullyVisible);
    Touch({10, 10});
    StepUntilOpen(Results());
    EXPECT_GT(StepUntilMenu(), 5) << "the resting finger does not shorten the count";

    OpenRun(0, 120);
    engine::InputFeed::PutFinger(5, {100, 100});
    Lose();
    StepUntilOpen(Defeat());
    // A finger that counted as a press would end the count at once. More than two seconds show
    // that the 120 medals are counted in full.
    EXPECT_GT(StepUntilMenu(), 2);
}

TEST_F(EndScreensTest, TheyFollowALanguageThatWasChosenInThePause) {
    const auto words = [](const IngameScreen& screen) {
        std::string all;
        // Joins the active localized texts of the screen, with a bar after each. The bar lets the
        // search below find "Medaillen" as the end of a text.
        for (const auto* text : screen.object->GetAllInChildren<NorviLocalize>(engine::ActiveOnly)) all += text->labelText->text + "|";
        return all;
    };
    OpenRun(0, 0);
    Lose();
    StepUntilOpen(Defeat());
    const std::string english = words(Defeat());
    EXPECT_NE(english, "");

    OpenRun(0, 0);
    StepSeconds(1);
    // The language changes when the level is already running. The defeat must show the new one,
    // although the screens belong to a level that began in English.
    GlobalController::Instance()->ChangeLanguage(Languages::GERMAN, false);
    Lose();
    StepUntilOpen(Defeat());
    const std::string german = words(Defeat());
    EXPECT_NE(german.find("Medaillen|"), std::string::npos) << german;
    EXPECT_NE(german, english);
}

TEST_F(EndScreensTest, WhatIsClosedStaysUnseenAndFadesKeepTheirOrder) {
    OpenRun(0, 0);
    Screens().ShowScreen(IngameScreenType::LEVEL_RESULTS, ScreenTransitionType::SCALEUP, false);
    const engine::Color red{1, 0, 0, 1}, blue{0, 0, 1, 1};
    // Both fades are started a second time five frames after the first, while they are still under
    // way. The background keeps the first colour, red, and the overlay takes the last, blue.
    for (engine::Color color : {red, blue}) {
        Screens().ShowScreenBG(color, 0.5f);
        Screens().ShowFadeOverlay(color, 0.5f);
        Step(5);
        // The results were told to hide without having been shown. They must not appear for a
        // moment while the fades run.
        EXPECT_FALSE(Results().rootTransform->IsActive());
    }
    StepSeconds(0.6f);
    EXPECT_EQ(Screens().screenBG->color, red);
    EXPECT_EQ(Screens().screenFadeOverlay->color, blue);
}

TEST_F(EndScreensTest, AnAchievementGivesWayToCardsAndScreens) {
    OpenRun(0, 0);
    AchievementManager::Instance()->UnlockAchievement("com.norvi.vask2.unforgotten");
    const AchievementPopup& toast = *engine::FindAnywhere<AchievementPopup>();
    // The comma makes it wait 0.6 seconds, long enough for the popup to move, and then return its
    // place.
    const auto placeSoon = [&] { return StepSeconds(0.6f), toast.m_RectTransform->AnchoredPosition(); };
    EXPECT_EQ(placeSoon(), toast.m_PosInside);
    // Three cards are queued, so the popup has to stay outside until the last one has gone, which
    // takes more than four seconds, and must then come back.
    for (int card = 0; card < 3; ++card)
        DisplayQualityCrateOrganizer::Take()->SetDisplayItem({.dropType = DropType::UPGRADE_COIN}, DropQuality::GREEN, 1, {}, 0, false);
    EXPECT_EQ(placeSoon(), toast.m_PosOutside);
    EXPECT_GT(StepUntil([] { return !DisplayQualityCrateOrganizer::IsCardShown(); }), 4);
    EXPECT_EQ(placeSoon(), toast.m_PosInside) << "nobody has had time to read it";
    ScreenEffects::Instance()->ShowWarningMessage("Tamsin is asleep!", "", 1, 1, true, true, false);
    EXPECT_EQ(placeSoon(), toast.m_PosOutside);
    StepUntil([] { return !ScreenEffects::Instance()->IsWarningShown(); });
    EXPECT_EQ(placeSoon(), toast.m_PosInside);
    StepSeconds(5);
    // The first achievement has had its time by now. The second comes together with a card, and in
    // none of the 60 frames may it begin to slide in before the card has gone.
    AchievementManager::Instance()->UnlockAchievement("com.norvi.vask2.finderskeepers");
    DisplayQualityCrateOrganizer::Take()->SetDisplayItem({.dropType = DropType::UPGRADE_COIN}, DropQuality::GREEN, 1, {}, 0, false);
    for (int frame = 0; frame < 60; ++frame, Step()) ASSERT_EQ(toast.m_RectTransform->AnchoredPosition(), toast.m_PosOutside) << "it came with the card, " << frame;
    StepUntil([] { return !DisplayQualityCrateOrganizer::IsCardShown(); });
    EXPECT_EQ(placeSoon(), toast.m_PosInside);
    Win(true);
    // On the results the popup has a third place, neither inside nor outside, so that it can be
    // seen beside the screen.
    EXPECT_EQ(placeSoon(), toast.m_PosAtEdge);
}

// For a long run, set the environment variable MONKEY_FRAMES to 100000.
TEST_F(EndScreensTest, AMonkeyGetsNoRewardTwiceAndAlwaysAWayOn) {
    using engine::Key;
    const char* wanted = std::getenv("MONKEY_FRAMES");
    RandomPlayer player(5);
    const auto hasLeft = [&] { return State() == GameState::INBETWEEN_LEVEL; };
    // The frames that the random player plays are taken from left, while the waits between are
    // not. The run goes on with new rounds until left is used up.
    for (int round = 0, left = wanted ? std::atoi(wanted) : 3000; left > 0; ++round) {
        SCOPED_TRACE(round);
        const bool wins = round % 2 == 0;
        // Every second round is a victory, and every other victory has two players. A defeat may
        // bring 50 + 160 = 210 medals, a victory alone 110 more and one with two players 190 more.
        // A higher number would mean a reward given twice.
        const int players = round % 4 == 2 ? 2 : 1, due = !wins ? 210 : players == 1 ? 320 : 400;
        OpenRun(3000, 160, GameDifficulty::NORMAL, players);
        wins ? Win(true) : Lose();
        StepUntil([&] { return Screens().screenMpResults->screenFullyVisible || Results().screenFullyVisible || Defeat().screenFullyVisible; });
        for (int frames = player.chance.Int(100, 900); frames > 0 && !hasLeft(); --frames, --left) {
            player.Play();
            Step();
            ASSERT_LE(Career().collectedMedals, due);
        }
        RandomPlayer::Rest();

        // Wherever the random player has ended, Escape leads back to the menu after the results, whose first tag starts a level.
        Step(30);
        // Outside the column, Escape closes what lies over it. In the column, Up goes to the first
        // tag and Return presses it. With 30 frames for each press, 70 presses are far more than
        // this way needs, so reaching the limit means that the player is stuck.
        for (int presses = 0; !hasLeft(); ++presses) {
            ASSERT_LT(presses, 70) << "locked in " << engine::NameOf(State());
            const PauseManager& column = *Menu().m_PauseManager;
            const bool isInColumn = column.IsInSelection();
            Press(!isInColumn ? Key::Escape : column.CurSelected() == 0 ? Key::Return : Key::UpArrow);
            Step(30);
        }
        // The next round opens a new run, so the level that has just been started must first have
        // finished loading.
        StepUntil([&] { return !LoadingScreen::Instance()->IsLoading(); });
    }
}
