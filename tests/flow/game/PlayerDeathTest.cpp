/*
 * Follows the death of one or more players to what it leads to: a new life, the offer to continue,
 * or the end of the game. Tests give the squad its extra lives, kill planes and step to just
 * before and just after the moment when the dying should be over. `availablePlayerLives` falls as
 * players of a squad die while others fly on, whereas `availablePlayerExtraLives` falls when
 * somebody comes back. Several tests let a pause, an event of the timeline or a revival from
 * elsewhere cut into the dying.
 */
#include "core/time/VaskTime.h"
#include "flow/game/GameScene.h"
#include "hud/player/HUD_BarHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "world/layers/ShaderManager.h"

using namespace Vask;
using enum GameState;

namespace {

class PlayerDeathTest : public GameScene {
protected:
    // Marks the plane as dead and reports it to the game directly. This hides the `Kill` of
    // `BattleTest`, which takes an aircraft, so tests that want that one have to name its class.
    void Kill(int player) {
        PlayerPlane(player)->alreadyDeadOrGone = true;
        game->AircraftDeath(PlayerPlane(player));
    }
};

/// Counts the deaths that the game reports.
struct Mourner : engine::Living {
    int players = 0, wingmen = 0, enemies = 0;
    void Player(Vask::Aircraft*) { ++players; }
    void Wingman(Vask::Aircraft*) { ++wingmen; }
    void Enemy(Vask::Aircraft*) { ++enemies; }
};

} // namespace

TEST_F(PlayerDeathTest, APlayerAloneEndsAsTheRulesSay) {
    struct Row {
        GameplayVersion version;
        int extraLives;
        GameState end;              // what the death leads to
        float seconds;              // from the death until then
        int extraLivesLeft;
        bool isEndless = false;
    };
    const Row rows[] = {{GameplayVersion::CONSOLE_VERSION, 2, GAMEPLAY, 1.5f, 1},
                        {GameplayVersion::CONSOLE_VERSION, 2, GAMEPLAY, 1.5f, 2, true},
                        {GameplayVersion::CONSOLE_VERSION, 0, GAME_OVER, 2.25f, 0},
                        {GameplayVersion::MOBILE_VERSION, 3, CONTINUE_SCREEN, 2.25f, 3}};
    for (const Row& row : rows) {
        Begin(1, row.extraLives);
        user->gameplayVersion = row.version;
        // With unlimited lives the second row comes back to `GAMEPLAY` and still has its 2 extra
        // lives, while the first row pays one.
        GlobalController::Instance()->UnlimitedLives = row.isEndless;
        Kill(0);
        Step(5);
        EXPECT_EQ(State(), PLAYER_DYING);
        EXPECT_LT(engine::Time::timeScale, 0.3f);
        // Stops 5 frames before the expected end, as 5 were stepped already. For 1.5 seconds that
        // is 5 + 80 = 85 of 90 frames, and the 12 below lead to 97, just past it.
        Step(int(row.seconds * 60) - 10);
        EXPECT_EQ(State(), PLAYER_DYING) << engine::NameOf(row.end);
        Step(12);
        EXPECT_EQ(State(), row.end);
        EXPECT_EQ(VaskTime::isPaused, row.end == CONTINUE_SCREEN) << "the game-over screen lets time run again";
        EXPECT_EQ(PlayerPlane(0)->alreadyDeadOrGone, row.end != GAMEPLAY);
        EXPECT_NEAR(camera->currentCameraPosition.y, 0, 8) << "the picture stays where the player fell";
        // The last player's life is not taken off, not even at `GAME_OVER`.
        EXPECT_EQ(game->availablePlayerLives, 1);
        EXPECT_EQ(game->availablePlayerExtraLives, row.extraLivesLeft);
    }
}

TEST_F(PlayerDeathTest, ADeathThatIsOverAsThePauseBeginsEndsAfterIt) {
    for (const GameState end : {GAMEPLAY, CONTINUE_SCREEN}) {
        // The first round counts the frames that the dying takes. The second round steps one
        // fewer, so that the pause falls on the very frame in which the dying would end.
        int frames = 5;
        for (const bool isPaused : {false, true}) {
            Begin(1, 2);
            user->gameplayVersion = end == GAMEPLAY ? GameplayVersion::CONSOLE_VERSION : GameplayVersion::MOBILE_VERSION;
            Kill(0);
            Step(isPaused ? frames - 1 : frames);
            if (!isPaused)
                for (; State() != end; ++frames) Step();
        }
        game->TogglePause();            // because the window has lost the focus
        Step(60);
        game->TogglePause();
        Step(2);
        game->TogglePause();            // the player pauses again while the pause menu is still closing
        // Three toggles have gone in, yet the state expected here is the end of the death and not
        // `PAUSED`. The second pause must not swallow the change that waited for the first one to
        // end.
        Step(60);
        EXPECT_EQ(State(), end);
        EXPECT_EQ(VaskTime::isPaused, end == CONTINUE_SCREEN) << "nothing goes on behind the offer";
    }
}

TEST_F(PlayerDeathTest, APauseStopsTheDyingToo) {
    Begin(1);
    Kill(0);
    Step(30);
    game->TogglePause();
    // Five seconds, far more than the dying takes. If it went on behind the menu, the state after
    // the pause would no longer be `PLAYER_DYING`.
    Step(300);
    EXPECT_EQ(State(), PAUSED);
    game->TogglePause();
    Step(30);
    EXPECT_EQ(State(), PLAYER_DYING);
    StepUntil(GAME_OVER, 2.5f);
}

TEST_F(PlayerDeathTest, OfSeveralOneComesBackWhileTheOthersFlyOn) {
    Begin(3, 1);
    ASSERT_EQ(game->availablePlayerLives, 3);
    Kill(1);
    Kill(2);
    // While somebody still flies, a death does not change the state of the game. The fallen are
    // kept as dying players instead.
    EXPECT_EQ(State(), GAMEPLAY);
    EXPECT_EQ(game->GetDyingPlayerCount(), 2);
    EXPECT_EQ(game->availablePlayerLives, 1);
    // The dying takes 1.5 seconds, or 90 frames: at 85 both players are still falling, at 93 it is
    // decided.
    Step(85);
    EXPECT_EQ(game->GetDyingPlayerCount(), 2);
    EXPECT_LT(PlayerPlane(1)->object->Position().z, -600) << "out of sight";
    Step(8);
    EXPECT_EQ(game->GetDyingPlayerCount(), 0);
    EXPECT_FALSE(PlayerPlane(1)->alreadyDeadOrGone);
    EXPECT_TRUE(PlayerPlane(2)->alreadyDeadOrGone) << "there was only one extra life";
    // Two deaths took the lives from 3 to 1, and the return of the first to fall adds one again.
    EXPECT_EQ(game->availablePlayerLives, 2);
    EXPECT_EQ(game->availablePlayerExtraLives, 0);

    Kill(1);
    // No extra life is left, but this player is still counted as dying when the last one falls.
    // `GAME_OVER` has to follow from both deaths together.
    EXPECT_EQ(game->GetDyingPlayerCount(), 1);
    Kill(0);
    StepUntil(GAME_OVER, 3.4f);         // nobody is left
}

TEST_F(PlayerDeathTest, APowerUpAndItsBarWaitForTheNextLife) {
    // With an extra life the player returns unaided within the 3 seconds. Without one the test
    // revives the plane itself, and both ways must leave the bar in step with the weapon.
    for (const int extraLives : {1, 0}) {
        SCOPED_TRACE(extraLives);
        Begin(2, extraLives);
        PlayerAircraft& fallen = *PlayerPlane(1);
        const HUD_BarHandler& bar = *fallen.player->playerUi->weaponTimeBar;
        HoldFire();
        fallen.UpgradeWeapons();
        StepSeconds(1);
        BattleTest::Kill(&fallen);
        StepSeconds(3);
        if (extraLives == 0) {
            fallen.OnReviveAircraft();          // as when a friend's power-up brings this player back
            StepSeconds(3);
        }
        EXPECT_LT(fallen.weaponHandler->GetWeaponTimer(), bar.fillDuration - 1) << "the power-up goes on";
        // The bar counts up and the weapon's timer counts down. With a duration of 10 and a
        // `fillTimer` of 4, for example, the weapon would need about 6 seconds left.
        EXPECT_NEAR(bar.fillDuration - bar.fillTimer, fallen.weaponHandler->GetWeaponTimer(), 0.05f);
    }
}

TEST_F(PlayerDeathTest, WhoWasRevivedOtherwiseCostsNoLife) {
    Begin(2, 2);
    BattleTest::Kill(PlayerPlane(1));
    // This brings the player back before the dying is over. The entry among the dying must go with
    // it, or its end would still take an extra life.
    wingmen->SpawnWingman(PlayerPlane(1)->wingmanName, -1, true, false);
    Step(3);
    EXPECT_EQ(PlayerPlane(1)->object->Position().z, 0) << "it can be seen";
    EXPECT_EQ(game->GetDyingPlayer(PlayerPlane(1)), nullptr);
    EXPECT_EQ(game->availablePlayerExtraLives, 2);
}

TEST_F(PlayerDeathTest, TheLeadGoesToALivingPlayer) {
    Begin(3);
    Kill(0);
    EXPECT_EQ(wingmen->leader, PlayerPlane(1));

    Begin({.players = 2, .wingmen = 1});
    game->availablePlayerExtraLives = 1;
    // This player falls 10 frames before the leader, so this dying ends first and takes the one
    // extra life. Until then the leader could still get it and keeps the lead.
    Kill(1);
    Step(10);
    Kill(0);
    EXPECT_EQ(wingmen->leader, PlayerPlane(0)) << "there is a life left";
    StepSeconds(3);
    EXPECT_EQ(wingmen->leader, PlayerPlane(1)) << "the second player has taken that life";
    // Wingmen leave when their leader dies, so they have to return once the lead has gone to a
    // living player.
    StepUntil([&] { return PlaneOf(WINGMAN_NAME::IVRA_TELFORD)->state == WingmanState::ACTIVE; });
}

TEST_F(PlayerDeathTest, WhoIsFetchedForTheLastFightMayOutliveTheOthers) {
    for (const char* event : {"EventData_PreLevelEnd: {fightGoesOn: true}", "EventData_PlayerSpawn: {wingmanCount: 1, wingmanName: [HARLAN_ASHVALE]}"}) {
        SCOPED_TRACE(event);
        Begin(2);
        BattleTest::Kill(PlayerPlane(1));
        // Two seconds are longer than the dying, so this player is out for good unless the event
        // fetches them.
        StepSeconds(2);
        ASSERT_TRUE(PlayerPlane(1)->alreadyDeadOrGone);
        RunEvent(event);
        StepSeconds(5);
        BattleTest::Kill(PlayerPlane(0));
        StepSeconds(5);
        EXPECT_EQ(State(), GAMEPLAY);
    }
}

// After a cutscene, players can be hit again as soon as its black bars move away. So the last player may still be dying at
// EventData_PreLevelEnd, which brings dead pilots back to the squad.
TEST_F(PlayerDeathTest, NobodyIsFetchedWhileTheLastPlayerDies) {
    // In the first two rows no life is left, and the fetching event must not turn the defeat into
    // a success. In the third the extra life brings the player back in time for the end of the
    // level.
    const struct {
        int players, extraLives;
        GameState end;
    } rows[] = {{1, 0, GAME_OVER}, {3, 0, GAME_OVER}, {1, 1, LEVEL_SUCCESS}};
    for (const auto& row : rows) {
        SCOPED_TRACE(engine::ToText(row.players, " players, extra lives: ", row.extraLives));
        Begin({.players = row.players, .timeline = R"(
            - {EventData_CinematicBars: {}, delay: 2}
            - {EventData_CinematicBars: {showBars: false}, delay: 1}
            - {EventData_PreLevelEnd: , delay: 0.5}
            - EventData_LevelEnd:)"});
        game->availablePlayerExtraLives = row.extraLives;
        StepUntil([] { return CinematicBarsController::OfLevel()->currentBarState == CinematicBarState::MOVING_OUT; });
        for (int i = 0; i < row.players; ++i) BattleTest::Kill(PlayerPlane(i));
        // Asks for the first player directly, just as an event might. The same call revives a
        // player while another still flies, but here it must bring back nobody.
        wingmen->SpawnWingman(PlayerPlane(0)->wingmanName, -1, true, false);
        EXPECT_EQ(wingmen->GetLivingPlayerCount(), 0);
        StepUntil([&] { return State() == GAME_OVER || State() == LEVEL_SUCCESS; });
        EXPECT_EQ(State(), row.end);
        EXPECT_EQ(wingmen->GetLivingPlayerCount(), row.extraLives);
        // Even three deaths leave 1: the first two each take a life, and the last one does not.
        EXPECT_EQ(game->availablePlayerLives, 1);
        EXPECT_EQ(game->availablePlayerExtraLives, 0);
        // The two sides are compared as truth values: the plane is at height 0 exactly when an
        // extra life brought it back.
        EXPECT_EQ(PlayerPlane(0)->object->Position().z == 0, row.extraLives > 0) << "who flies is seen";
    }
}

TEST_F(PlayerDeathTest, EverybodyIsMournedByTheirOwn) {
    Begin({.wingmen = 1});
    Mourner mourner;
    game->OnPlayerDeath.Add(&mourner, &Mourner::Player);
    game->OnWingmanDeath.Add(&mourner, &Mourner::Wingman);
    game->OnEnemyAircraftDeath.Add(&mourner, &Mourner::Enemy);
    Wingman* wingman = PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    Kill(0);
    EXPECT_EQ(wingman->state, WingmanState::INACTIVE) << "they leave with their leader";
    EXPECT_FALSE(wingman->IsFreeTo(Freedom::BE_TOUCHED));
    game->AircraftDeath(wingman);
    // A plain aircraft, neither player nor wingman, is counted among the enemies.
    game->AircraftDeath(Make<Aircraft>());
    EXPECT_EQ(mourner.players, 1);
    EXPECT_EQ(mourner.wingmen, 1);
    EXPECT_EQ(mourner.enemies, 1);
}

TEST_F(PlayerDeathTest, ALostRunCanBeContinued) {
    Begin(1, 3);
    user->gameplayVersion = GameplayVersion::MOBILE_VERSION;
    SceneObject* area = Make("BattleArea");
    game->GameLost(PlayerPlane(0), area);
    Step(2);
    // After `GameLost` the count reads this fixed value instead of a number of lives.
    EXPECT_EQ(game->GetAvailablePlayerLives(), -666);
    EXPECT_EQ(camera->focusTarget, area);
    // 150 frames are 2.5 seconds, a little more than the 2.25 that lead to the offer after a
    // death.
    Step(150);
    ASSERT_EQ(State(), CONTINUE_SCREEN);
    EXPECT_GT(PlayerPlane(0)->object->Position().z, -600) << "it does not fall";

    game->ContinueRun();
    PlayerPlane(0)->OnReviveAircraft();
    EXPECT_EQ(camera->focusTarget, camera->BattleAreaFocusAnchor);
    // The offer stops time, and `ContinueRun` is followed here by the revival, the end of that
    // stop and the change of state. Without this line the 240 frames below would pass with time
    // standing still.
    VaskTime::SetPause(false);
    global->SwitchGameState(GAMEPLAY);
    Step(240);
    EXPECT_LT(effects->backgroundFx->shaderManager->GetCurrentlyHeighestPriority(), 0) << "the red tint has gone";
    EXPECT_FALSE(PlayerPlane(0)->healthHandler->isImmortal()) << "it has stopped blinking";
    EXPECT_TRUE(PlayerPlane(0)->IsFreeTo(Freedom::BE_TOUCHED));
    // The run began with three extra lives, yet a single life is all that remains after it is
    // continued.
    EXPECT_EQ(game->GetRemainingPlayerLifeTotal(), 1);
}
