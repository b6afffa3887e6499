/*
 * Checks that what is taken from a unit, or put off by a pause, comes back at the right time and
 * not before. A test opens a battle, steps it by frames (60 to a second) and lets two things
 * overlap, such as two holds, a freeze and a debuff, or a death and a pause. Holds come from
 * `Hold` as `engine::Block` objects, and `IsFreeTo` tells whether a freedom is open at that
 * moment. Changes made during a pause are checked after the second `TogglePause`.
 */
#include "support/game/BattleTest.h"

#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/Pilot.h"
#include "skills/pilot/PilotSystem.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"

using namespace Vask;
using enum GameState;
using enum Freedom;

namespace {

/// The game can take freedoms from a unit for a while, such as to fire or to be touched. These tests do so at unlucky moments,
/// for example while the game is paused.
class Holds : public BattleTest {
protected:
    // The 40 frames after the second toggle let the pause menu close, so that the caller goes on
    // with a running game.
    void Pause(float seconds = 1) {
        Game()->TogglePause();
        Step(int(seconds * 60));
        Game()->TogglePause();
        Step(40);
    }
};

} // namespace

// For each freedom two holds overlap. The first ends, the handlers' setters are called as if
// nobody held anything, and the unit must still be held by the second.
TEST_F(Holds, NobodyElseGivesBackWhatSomebodyHolds) {
    Open({.wingmen = 1});
    Wingman& pilot = *PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    // A fresh wingman may not have these two freedoms yet, and the loop expects each freedom to be
    // open at the start of its round.
    StepUntil([&] { return pilot.IsFreeTo(FIRE) && pilot.IsFreeTo(BE_HURT); });
    const auto giveBackByMistake = [&] {
        pilot.healthHandler->SetImmortal(false);
        pilot.colliderHandler->EnableAllColliders(false);
        pilot.motionHandler->SetUseBaseMotion(true);
        pilot.motionHandler->StandStill(false);
        pilot.shootingHandler->ToggleShooting(true, true);
        pilot.shootingHandler->SetBlockedFromExternal(false);
        pilot.dodgeAbility->EnableDodging();
        pilot.pilotClass->SetSkillsBlocked(false);
    };
    for (int i = 0; i < freedomCount; ++i) {
        const auto freedom = Freedom(i);
        SCOPED_TRACE(engine::NameOf(freedom));
        EXPECT_TRUE(pilot.IsFreeTo(freedom));
        engine::Block one = pilot.Hold(freedom), other = pilot.Hold(freedom);
        // Assigning an empty block releases the first hold. `one` is still in scope at the end of
        // the round, so the last check could not pass otherwise.
        one = engine::Block();
        giveBackByMistake();
        // Two frames give the handlers time to act on the setters before the check.
        Step(2);
        EXPECT_FALSE(pilot.IsFreeTo(freedom));
        other.Release();
        EXPECT_TRUE(pilot.IsFreeTo(freedom));
    }
}

TEST_F(Holds, WhoMayNotSteerStandsStillUnderTheFinger) {
    Open();
    Steer({-4, 0});
    StepSeconds(2);
    // The target places are 8 apart, so with a tolerance of 0.5 the plane cannot count as being at
    // both.
    const auto wayTo = [&](Vec2 place) { return glm::distance(Vec2(PlayerPlane()->object->Position()), place); };
    engine::Block held = PlayerPlane()->Hold(STEER);
    Steer({4, 0});
    StepSeconds(1);
    EXPECT_LT(wayTo({-4, 0}), 0.5f);
    // The finger is not moved again. The plane has to follow the place that was set while it could
    // not steer.
    held.Release();
    StepSeconds(2);
    EXPECT_LT(wayTo({4, 0}), 0.5f);
}

TEST_F(Holds, AnEnemyStaysFrozenWhenAnotherEffectOnItEnds) {
    Open();
    Aircraft& foe = *Spawn("Gull", {0, 3});
    StepUntil([&] { return foe.IsFreeTo(FIRE); });
    foe.ApplyFreeze();
    foe.SetSlowDownShootRate(0);        // as a debuff of fear does
    // Freezes are counted: after two calls of `ApplyFreeze` one `RemoveFreeze` leaves the foe
    // frozen, and ending the debuff in between must not take a freeze away.
    foe.ApplyFreeze();                  // a second freeze
    foe.ResetSlowDownShootRate(0);
    foe.RemoveFreeze();
    EXPECT_FALSE(foe.IsFreeTo(FIRE));
    foe.RemoveFreeze();
    EXPECT_TRUE(foe.IsFreeTo(FIRE));
}

TEST_F(Holds, NeitherAPauseNorAnythingElseBringsBackASquadThatLeaves) {
    for (const int players : {1, 3}) {
        SCOPED_TRACE(players);
        Open({.players = players, .timeline = "- EventData_PlayerDespawn:"});
        StepSeconds(0.5f);
        Pause();
        // The squad has begun to leave half a second before the pause. The end of the pause must
        // not switch the players' motion on again, or they would fly on instead of leaving.
        EXPECT_FALSE(Game()->IsPlayerMotionEnabled());
        StepUntil(LEVEL_SUCCESS, 10);
    }
}

TEST_F(Holds, WhatHappensInTheFrameOfAPauseHappensAfterIt) {
    Open();
    Game()->TogglePause();
    // The switch is kept back for as long as the pause lasts, and takes effect within the second
    // toggle, before another frame is stepped.
    Game()->SwitchGameState(LEVEL_SUCCESS);
    Step(60);
    EXPECT_EQ(State(), PAUSED);
    Game()->TogglePause();
    EXPECT_EQ(State(), LEVEL_SUCCESS);

    Open();
    const int lives = Game()->availablePlayerExtraLives;
    Game()->TogglePause();
    Kill(PlayerPlane());
    Step(60);
    EXPECT_EQ(State(), PAUSED);
    Game()->TogglePause();
    // `GAMEPLAY` alone would not prove a revival, as it is also the state before the death, so the
    // plane must be alive too.
    StepUntil([&] { return State() == GAMEPLAY && !PlayerPlane()->alreadyDeadOrGone; }, 10);
    EXPECT_EQ(Game()->availablePlayerExtraLives, lives - 1);
}

TEST_F(Holds, PlayersWhoAreBoundAgainStayBound) {
    Open({.players = 3});
    StepUntil([&] { return !Game()->PlayerisEnslaved(PlayerPlane(1)); });
    Game()->EnslaveMultiPlayer();
    Game()->FreeEnslavedPlayers(0);
    // Freeing and binding again happen in one frame. If freeing has work left for later, that must
    // not undo the new binding, which the half second would show.
    Game()->EnslaveMultiPlayer();
    StepSeconds(0.5f);
    for (const int other : {1, 2}) EXPECT_TRUE(Game()->PlayerisEnslaved(PlayerPlane(other)));
    Game()->FreeEnslavedPlayers(0);
    StepSeconds(0.5f);
    for (const int other : {1, 2}) EXPECT_FALSE(Game()->PlayerisEnslaved(PlayerPlane(other)));
}

TEST_F(Holds, ADodgeLeavesNobodyInDangerOrWithoutAnother) {
    Open({.wingmen = 1});
    Wingman& pilot = *PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    pilot.dodgeAbility->StartDodge();
    // This block lives until the test ends, so the dodge that finishes meanwhile must not make the
    // pilot touchable.
    const engine::Block safety = pilot.Hold(BE_TOUCHED);        // as while a player skips a scene
    StepUntil([&] { return pilot.dodgeAbility->state == DodgeAbility::DodgeState::DETECTING; });
    EXPECT_FALSE(pilot.IsFreeTo(BE_TOUCHED));

    Game()->SwitchGameState(CUTSCENE);          // the squad may neither steer nor dodge
    Step();
    // The pilot dies while the cutscene withholds dodging. After the return to `GAMEPLAY` and the
    // revival no leftover of that may keep `DODGE` closed.
    Kill(&pilot);
    Step();
    Game()->SwitchGameState(GAMEPLAY);
    WingmanManager::Instance()->SpawnWingman(pilot.wingmanName, -1, true, false);
    pilot.ReviveThisWingman(false);
    StepUntil([&] { return pilot.IsFreeTo(DODGE); }, 10);
}

TEST_F(Holds, AfterItsPilotsDeathTheDashHasToCoolDown) {
    Open();
    PilotSystem& pilots = *PilotSystem::Instance();
    pilots.DashSkillSetup(PlayerPlane(), 0.5f, 5, 0);
    EXPECT_TRUE(pilots.IsDashReady(0));
    Kill(PlayerPlane());
    StepUntil([&] { return State() == GAMEPLAY && !PlayerPlane()->alreadyDeadOrGone; }, 10);
    EXPECT_FALSE(pilots.IsDashReady(0));
    // `StepUntil` returns the seconds it took. The cool-down of 5, measured from the revival, may
    // thus come out between 4 and 6.
    EXPECT_NEAR(StepUntil([&] { return pilots.IsDashReady(0); }, 10), 5, 1);
}

TEST_F(Holds, AFingerThatIsLiftedInAPauseNoLongerFires) {
    Open();
    HoldFire();
    StepUntil([&] { return PlayerPlane()->shootingHandler->fireState; }, 5);
    Game()->TogglePause();
    Step(40);
    // The finger goes up while the game is paused. If that were missed, the guns would still fire
    // a second after the pause.
    HoldFire(false);
    Step(10);
    Game()->TogglePause();
    StepSeconds(1);
    EXPECT_FALSE(PlayerPlane()->shootingHandler->fireState);
}
