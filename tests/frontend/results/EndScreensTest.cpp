#include "frontend/results/EndScreens.h"

#include "database/levels/LevelData.h"
#include "engine/base/Files.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/text/NorviLocalize.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

/// The end of a run that has brought 1200 points.
class EndScreensTest : public SceneTest {
protected:
    EndScreensTest() {
        user->selectedProfile = std::make_shared<SaveProfile>();
        auto campaign = std::make_shared<CampaignSaveData>();
        campaign->levelSaveData = {{.levelIdentity = "Level", .highScore = 1000}};
        user->selectedProfile->currentCampaign = campaign;
        level.DBItemID = "Level";
        global->startFromMainMenu = true;
        global->levelDataToLoad = &level;
        game = Make<GameController>();
        game->currentLevelData = &level;
        game->levelExecutionManager = Make<LevelExecutionManager>();
        game->runStatisticsManager = Make<RunStatisticsManager>();
        game->runStatisticsManager->IncreaseValue(RunStatisticsValues::Score, 1200);
    }
    ~EndScreensTest() override { engine::RemovePath(engine::DataFolder()); }

    template<class Screen>
    Screen* Open(IngameScreenType type, ScreenTransitionType transition) {
        auto* screen = Make<Screen>(screens->object);
        screen->scoreResultLabel = score;
        screen->scoreHeaderLabel = header;
        screens->InitializeScreens();
        EXPECT_FALSE(screen->object->IsActive());
        screens->ShowScreen(type, transition, true);
        return screen;
    }
    int Highscore() const { return user->GetLevelSaveData("Level")->highScore; }

    GlobalController* global = Make<GlobalController>();
    UserProfile* user = Make<UserProfile>();
    IngameScreenManager* screens = Make<IngameScreenManager>();
    engine::Text* score = Make<engine::Text>();
    NorviLocalize* header = Make<NorviLocalize>();
    LevelData level;
    GameController* game;
};

} // namespace

TEST_F(EndScreensTest, AVictoryIsCountedAndKept) {
    auto* screen = Open<ScreenLevelResults>(IngameScreenType::LEVEL_RESULTS, ScreenTransitionType::CINEMATIC);
    Step(60);
    EXPECT_EQ(game->currentGameState(), GameState::RESULTS_SCREEN);
    EXPECT_GT(score->text, "00000000");
    EXPECT_LT(score->text, "00001200");
    EXPECT_EQ(header->makroName, "");
    Step(60);
    EXPECT_EQ(score->text, "00001200");
    EXPECT_EQ(header->makroName, "T_RESULTS_NEW_HIGHSCORE");
    EXPECT_EQ(Highscore(), 1200);
    EXPECT_FALSE(engine::ListFolder(engine::DataFolder()).empty()) << "the profile is saved";
    Touch({100, 100});
    Step();
    screen->OnPressedMenu();
    EXPECT_FALSE(global->LoadMenu) << "fingers have buttons";
    Step(2);
    screen->OnPressedMenu();
    EXPECT_TRUE(global->LoadMenu);
}

TEST_F(EndScreensTest, WhoStillFiresDoesNotMissTheResult) {
    for (int won : {0, 1}) {
        EndScreen* screen = won ? static_cast<EndScreen*>(Open<ScreenLevelResults>(IngameScreenType::LEVEL_RESULTS, ScreenTransitionType::SCALEUP))
                                : Open<ScreenGameOver>(IngameScreenType::GAME_OVER, ScreenTransitionType::STAMP);
        Step(5);
        screen->OnPressedRestart();
        EXPECT_FALSE(global->restartLevel || global->LoadMenu);
        Step(60);
        EXPECT_EQ(score->text, "00001200");
        EXPECT_EQ(Highscore(), won ? 1200 : 1000);
        screen->OnPressedRestart();
        EXPECT_EQ(global->restartLevel, !won) << "after a defeat it is another try";
        EXPECT_EQ(global->LoadMenu, bool(won));
        global->restartLevel = false;
    }
}
