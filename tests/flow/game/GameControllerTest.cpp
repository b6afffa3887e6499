/*
 * Checks two calculations of the GameController: the modifiers of a run, which SetupModifiers
 * combines from the number of players and the difficulty, and the count of blocks on player
 * motion.
 */
#include "flow/game/GameController.h"

#include "flow/game/GlobalController.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"

using namespace Vask;

namespace {

/// Tests of the GameController without a scene. The tests that need a whole scene are built on GameScene.
class GameControllerTest : public SceneTest {
protected:
    GlobalController* global = Make<GlobalController>();
    GameController* game = Make<GameController>();
};

} // namespace

TEST_F(GameControllerTest, ARunDependsOnPlayersAndDifficulty) {
    auto* profile = Make<UserProfile>();
    profile->selectedProfile = std::make_shared<UserProfile::SaveProfile>();
    profile->selectedProfile->currentCampaign = std::make_shared<UserProfile::CampaignSaveData>();
    // Rows are found by number of players less one, so the second row is for two players. The
    // difficulty table goes by the value of GameDifficulty, with NORMAL in the second row and HARD
    // in the third.
    game->multiplayerModifier = {{}, {.dropScoreMod = 2, .playerLivesChange = -2, .extraLiveDropChance = 0.25f}};
    game->difficultySettingsModifier = {
        {}, {.dropScoreMod = 3, .playerLivesChange = 1, .extraLiveDropChance = 0.5f}, {.playerLivesChange = -2}};

    global->RegisteredPlayerCount = 4;
    game->SetupModifiers();
    EXPECT_EQ(profile->selectedProfile->mSelectedGameDifficulty(), GameDifficulty::NORMAL);
    EXPECT_EQ(game->currentDropScoreMod(), 3) << "the table has no row for four";
    EXPECT_EQ(game->availablePlayerExtraLives, 4);

    global->RegisteredPlayerCount = 2;
    game->SetupModifiers();
    // For two players on NORMAL the score factors multiply, 2 * 3 = 6, while chances add up, 0.25
    // + 0.5 = 0.75. Lives are 3 + 1 - 2 = 2. Each call starts afresh, so the earlier result has no
    // part in it.
    EXPECT_EQ(game->currentDropScoreMod(), 6);
    EXPECT_EQ(game->currentExtraLiveDropChance(), 0.75f);
    EXPECT_EQ(game->availablePlayerExtraLives, 2);

    profile->selectedProfile->mSelectedGameDifficulty() = GameDifficulty::HARD;
    game->SetupModifiers();
    // 3 - 2 - 2 would be -1.
    EXPECT_EQ(game->availablePlayerExtraLives, 0) << "never below 0";
}

TEST_F(GameControllerTest, GatesOpenWhenNobodyBlocksThem) {
    game->BlockPlayerMotion();
    game->SwitchGameState(GameState::GAMEPLAY);
    // The count goes 1, 2, 1 here, so the block made before the change of state still holds. The
    // next two calls give 0 and again 0, and the last block 1.
    game->BlockPlayerMotion();
    game->UnBlockPlayerMotion();
    EXPECT_FALSE(game->IsPlayerMotionEnabled());
    game->UnBlockPlayerMotion();
    game->UnBlockPlayerMotion();
    EXPECT_TRUE(game->IsPlayerMotionEnabled());
    game->BlockPlayerMotion();
    EXPECT_FALSE(game->IsPlayerMotionEnabled()) << "the additional unblock has no effect";
}
