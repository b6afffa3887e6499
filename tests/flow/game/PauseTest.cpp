/*
 * Checks what a pause stops, what it leaves alone and what the game returns to afterwards. The
 * tests pause by key, by pad, through the loss of focus or by calling `TogglePause`, then step
 * frames and look at the game state, `VaskTime::isPaused` and the sound mix. The menu takes some
 * frames to open and to close, and time stays stopped until it has closed, so many checks fall
 * into those frames. Others cover things that may overlap with a pause or hold back the action in
 * a similar way: slow motion, fades, tutorial boxes and blocked shooting.
 */
#include "audio/MixerSnapshotManager.h"
#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameScene.h"
#include "flow/game/SuspensionManager.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "skills/tools/Changes.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/screen/FadeOverlay.h"

using namespace Vask;
using engine::Key;
using engine::PadControl;
using enum GameState;

namespace {

class PauseTest : public GameScene {
protected:
    // Tests that must act while the menu is still moving use `Press` and their own `Step` instead.
    void PressAndWait(Key key) {
        Press(key);
        Step(40);           // longer than any popup takes to open or close
    }
};

// Writes down the calls it gets in their order, so that one comparison shows a missing, doubled or
// swapped press.
class EndScreen : public IngameScreen {
public:
    std::string pressed;
    void OnPressedMenu() override { pressed += "menu "; }
    void OnPressedRestart() override { pressed += "again "; }
};
FIELDS(EndScreen, IngameScreen)

} // namespace

TEST_F(PauseTest, EscapeStopsTheGameAndGoesOnWhereItWas) {
    Begin(1);
    Ref mixer = MixerSnapshotManager::Instance();
    const std::pair<GameState, SnapshotType> moments[] = {
        {GAMEPLAY, SnapshotType::GAMEPLAY}, {GAMEPLAY, SnapshotType::STEALTH}, {CUTSCENE, SnapshotType::GAMEPLAY}, {CUTSCENE, SnapshotType::CHARACTER_INTRO}};
    for (const auto& [state, mix] : moments) {
        global->SwitchGameState(state);
        // Going through the `GAMEPLAY` mix first clears what the previous round left behind, such
        // as `STEALTH`, before the mix under test is set.
        mixer->ChangeMixerSnapshot(SnapshotType::GAMEPLAY);
        mixer->ChangeMixerSnapshot(mix);
        PressAndWait(Key::Escape);
        EXPECT_EQ(State(), PAUSED);
        EXPECT_TRUE(*GlobalController::GameIsPaused);
        EXPECT_TRUE(VaskTime::isPaused);
        EXPECT_FALSE(game->IsPlayerMotionEnabled());

        PressAndWait(Key::Escape);
        EXPECT_EQ(State(), state);
        // The pause has a mix of its own, so the earlier one must have been remembered to be back
        // here.
        EXPECT_EQ(mixer->currentSnapshotType, mix);
        EXPECT_FALSE(*GlobalController::GameIsPaused);
        EXPECT_FALSE(VaskTime::isPaused);
    }
}

TEST_F(PauseTest, WhatEndsAsAPauseBeginsIsNotHeardAfterIt) {
    Begin(1);
    Ref mixer = MixerSnapshotManager::Instance();
    global->SwitchGameState(CUTSCENE);
    mixer->ChangeMixerSnapshot(SnapshotType::CHARACTER_INTRO);
    Press(Key::Escape);
    // One frame is enough for the pause to begin but not for the menu to open. A mix change in
    // this gap has to replace the remembered mix, or `CHARACTER_INTRO` would return after the
    // pause.
    Step();
    mixer->ChangeMixerSnapshot(SnapshotType::GAMEPLAY);         // as a character's introduction does at its end
    Step(40);
    PressAndWait(Key::Escape);
    EXPECT_EQ(mixer->currentSnapshotType, SnapshotType::GAMEPLAY);

    Changes spell;
    spell.SoundMix(SnapshotType::SLOW_DOWN);
    Press(Key::Escape);
    Step();
    // Undoing the spell now must alter what comes after the pause, but not the mix that is heard
    // during it.
    spell.Undo();
    Step(40);
    EXPECT_EQ(mixer->currentSnapshotType, SnapshotType::PAUSE) << "the menu's music stays dull";
    PressAndWait(Key::Escape);
    EXPECT_EQ(mixer->currentSnapshotType, SnapshotType::GAMEPLAY);

    PressAndWait(Key::Escape);
    // The state changes behind the open menu. The mix after the pause has to suit the new state,
    // not the one in which the pause began.
    game->SwitchGameState(LEVEL_SUCCESS);
    PressAndWait(Key::Escape);
    EXPECT_EQ(mixer->currentSnapshotType, SnapshotType::END);
}

TEST_F(PauseTest, BackClosesWhatIsOpen) {
    Begin(2);
    PressPad(PadControl::B, 1);
    Step(40);
    EXPECT_EQ(State(), GAMEPLAY) << "nothing is open";

    // No frame is stepped between the two presses, so the game sees both together. If Back were
    // handled as well, it would close the menu at once.
    PressPad(PadControl::Menu, 1);
    PressPad(PadControl::B, 1);
    Step(40);
    EXPECT_EQ(State(), PAUSED) << "both at once open the menu";

    // The options replace the pause menu. Back leads from them to the pause menu and not straight
    // into the game.
    game->OpenOptionsMenu();
    Step(40);
    EXPECT_FALSE(game->popupManager->popup_PauseMenu->popupIsActive);
    PressPad(PadControl::B, 1);
    Step(40);
    EXPECT_TRUE(game->popupManager->popup_PauseMenu->popupIsActive);
    EXPECT_TRUE(VaskTime::isPaused);

    // The skill screen lies over the pause menu, so one press of Back may close just one of them.
    // The next press ends the pause.
    game->popupManager->popup_PauseMenu->OnSkillClick();
    Step(40);
    PressPad(PadControl::B, 1);
    Step(40);
    EXPECT_EQ(State(), PAUSED) << "that press was for the skill screen";

    PressPad(PadControl::B, 1);
    Step(40);
    EXPECT_EQ(State(), GAMEPLAY);
}

TEST_F(PauseTest, ThereAreTimesWithoutAPause) {
    Begin(1);
    for (GameState state : {LEVEL_START, LEVEL_SUCCESS, CONTINUE_SCREEN, GAME_OVER, GAME_OVER_SCREEN, RESULTS_SCREEN, INBETWEEN_LEVEL}) {
        // The state is set directly, and the toggle must leave it as it is.
        global->SwitchGameState(state);
        game->TogglePause();
        EXPECT_EQ(State(), state);
    }
    global->SwitchGameState(GAMEPLAY);
    auto* info = engine::FindAnywhere<GameplayInfoHandler>();
    info->tutorialBoxActive = true;
    Step();
    game->TogglePause();
    EXPECT_EQ(State(), GAMEPLAY) << "the player reads a tutorial box";
}

TEST_F(PauseTest, WithoutFocusTheGameWaitsForThePlayer) {
    Begin(1);
    auto* suspension = engine::FindAnywhere<SuspensionManager>();
    global->SwitchGameState(CUTSCENE);
    suspension->OnFocus(false);
    // The loss of focus can be reported twice. If each report toggled the pause, the second would
    // end it and the state would be `CUTSCENE` again.
    suspension->OnFocus(false);
    Step(40);
    suspension->OnFocus(true);
    EXPECT_EQ(State(), PAUSED) << "only the player ends the pause, not the focus";
    PressAndWait(Key::Escape);
    EXPECT_EQ(State(), CUTSCENE);

    suspension->PauseGame(true);
    Step(40);
    EXPECT_EQ(State(), PAUSED);
}

TEST_F(PauseTest, WhoTouchesAnEnemyIsNotHurtWhileTheGameStands) {
    Begin(1);
    Aircraft* bomber = SpawnTarget("Bomber", {0, 3});
    const HealthHandler& player = *PlayerPlane()->healthHandler;
    StepUntil([&] {
        // The bomber is put onto the player anew in each frame, as both may move apart before the
        // contact hurts.
        bomber->object->SetPosition(PlayerPlane()->object->Position());
        return player.hp < player.currentMaxHp;
    });
    const float health = player.hp;
    PressAndWait(Key::Escape);
    // This press is not followed by a wait, because the frames in which the menu closes are the
    // ones under test. The two planes still overlap then.
    Press(Key::Escape);
    StepUntil([] { return !VaskTime::isPaused; });
    EXPECT_GT(player.hp, health - 10) << "nothing hurts the player while the menu still fades";

    const float healthBefore = player.hp;
    // Forgetting the boxes already shown makes sure that an earlier showing cannot keep this one
    // from coming up.
    user->selectedProfile->shownTutorialBoxes.clear();
    engine::FindAnywhere<GameplayInfoHandler>()->EnqueueTutorialBox(TutorialType::POWER_UP);
    Step(60);
    // The hit points must be exactly equal, since the box has to stop the game as a pause does.
    EXPECT_EQ(player.hp, healthBefore) << "the player reads a tutorial box";
}

TEST_F(PauseTest, SlowMotionLastsRealSecondsButNotThroughAPause) {
    Begin(1);
    engine::ParticleSystem* ghosts = Make<engine::ParticleSystem>();
    game->TriggerTimeSlowDown(2, {ghosts});
    Step(30);
    EXPECT_NEAR(engine::Time::timeScale, 0.25f, 0.001f);
    // At a time scale of 0.25 a speed of 4 gives 0.25 * 4 = 1, the normal pace.
    EXPECT_EQ(ghosts->simulationSpeed, 4) << "these particles keep their pace";
    EXPECT_TRUE(game->levelExecutionManager->GetExecutionIsBlocked());
    PressAndWait(Key::Escape);
    // Slow motion was asked for 2 seconds, or 120 frames, of which 30 have passed. With the menu's
    // opening and closing, the pause adds 40 + 120 + 40 frames, so it would be over by now if they
    // counted.
    Step(120);
    PressAndWait(Key::Escape);
    EXPECT_TRUE(game->levelExecutionManager->GetExecutionIsBlocked()) << "the pause does not count";

    // One second is 60 frames from here: 50 frames later it still runs, and after 110 it has
    // ended.
    game->TriggerTimeSlowDown(1, {});
    Step(50);
    EXPECT_TRUE(game->levelExecutionManager->GetExecutionIsBlocked()) << "the second one starts the count anew";
    Step(60);
    EXPECT_FALSE(game->levelExecutionManager->GetExecutionIsBlocked());
    EXPECT_EQ(engine::Time::timeScale, 1);
}

TEST_F(PauseTest, ADarkSceneIsStillDarkAfterIt) {
    Begin(1);
    FadeOverlay& cover = *effects->fadeOverlay;
    // Black at once, half a second of waiting, then half a second back to clear: 60 frames in all.
    cover.Fade(FadeOverlay::CLEAR, FadeOverlay::BLACK, 0, FadeOverlay::Return{.color = FadeOverlay::CLEAR, .duration = 0.5f, .wait = 0.5f});
    Step(10);
    PressAndWait(Key::Escape);
    Step(120);
    EXPECT_TRUE(cover.GetIsCovering());
    PressAndWait(Key::Escape);
    // When the pause began, 10 of the 30 black frames had passed. If time ran while the menu
    // closes, the 40 frames of the last wait would have used up the other 20.
    EXPECT_TRUE(cover.GetIsCovering()) << "the scene goes on only when the menu has gone";
    Step(120);
    EXPECT_FALSE(cover.GetIsActive());
}

TEST_F(PauseTest, EnemiesHoldTheirFireWhileSomebodyAsksForIt) {
    Begin({.level = "LEVEL_PARADE", .timeline = "- {EventData_ShowHUD: {}, delay: 60}"});
    const ShootingHandler& gun = *game->backgroundObjectsManager->GetGroundUnits().front()->shootingHandler;
    // Blocks are counted. Two were asked for, so the first `UnBlockRestShooting` leaves the gun
    // silent and the second frees it.
    game->BlockRestShooting();
    game->BlockRestShooting();
    game->UnBlockRestShooting();
    EXPECT_FALSE(gun.globalShootingControl());
    game->UnBlockRestShooting();
    EXPECT_TRUE(gun.globalShootingControl());
    EXPECT_TRUE(game->IsShootingForWingmanAllowed());
    // The bars are set by hand, without the event that moves them, since the rule looks at their
    // state.
    effects->cinematicBars->currentBarState = CinematicBarState::COVERING;
    EXPECT_FALSE(game->IsShootingForRestAllowed()) << "nobody would see the shots behind the bars";
}

TEST_F(PauseTest, WingmenDodgeAgainAfterSeveralStatesWithoutAction) {
    Begin(1);
    Ref dodging = PlayerPlane()->dodgeAbility;
    // Three states without action follow each other. The single return to `GAMEPLAY` must lift
    // whatever they withheld, however often it was withheld.
    for (GameState state : {CUTSCENE, PLAYER_DYING, CUTSCENE}) global->SwitchGameState(state);
    EXPECT_FALSE(dodging->MayDodge());
    global->SwitchGameState(GAMEPLAY);
    EXPECT_TRUE(dodging->MayDodge());
}

TEST_F(PauseTest, TheEndScreensHearTheFirstPlayer) {
    Begin(1);
    Ref screens = IngameScreenManager::Instance();
    auto* results = Make<EndScreen>(screens->object);
    auto* defeat = Make<EndScreen>(screens->object);
    // The recorders take the place of the real screens in the manager, which passes the input on
    // to them.
    screens->screenLevelResults = results;
    screens->screenGameOver = defeat;
    Touch({100, 100});
    Step(2);
    EXPECT_EQ(results->pressed + defeat->pressed, "") << "nothing is open";

    const auto pressAll = [&](EndScreen* screen) {
        // A screen listens while it is fully visible. It is hidden again at the end, so that the
        // other one hears its presses alone.
        screen->screenFullyVisible = true;
        PressPad(PadControl::A);
        Step(2);
        PressPad(PadControl::B);
        Step(2);
        screen->screenFullyVisible = false;
        return screen->pressed;
    };
    // The same buttons mean different things: A leads to the menu after a success but starts again
    // after a defeat, and B does the reverse.
    EXPECT_EQ(pressAll(results), "menu again ");
    EXPECT_EQ(pressAll(defeat), "again menu ");
}
