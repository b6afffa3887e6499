/*
 * Flies squads of several players with one finger and checks where their aircraft end up. The
 * tests open a level, steer in the units of the battle area or put fingers on the screen in
 * pixels, let seconds pass and then compare positions, with room for a little sway. The helper for
 * formations steers and waits by itself, and leaves the finger down for what follows. Later tests
 * cover losses and returns in the squad, and fingers that already lie on the screen when a scene
 * ends.
 */
#include "flow/game/GameController.h"
#include "hud/buttons/ActiveSkillButton.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "motion/motions/PlayerMotion.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "support/game/BattleTest.h"
#include "tools/flight/ScreenPlaces.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"

using namespace Vask;

namespace {

class FlyingTogetherTest : public BattleTest {
protected:
    // Expects the leader in front, the others close behind, and nobody in another one's way.
    void ExpectSquadAt(Vec2 finger, int players) {
        SCOPED_TRACE(engine::ToText(players, " players at ", finger.x));
        Steer(finger);
        StepSeconds(3);
        // Reads the position anew at each call. It is used after the three seconds, when the
        // formation has settled.
        const auto place = [&](int player) { return Vec2(PlayerPlane(player)->object->Position()); };
        for (int i = 0; i < players; ++i) {
            // Compares each pair once. Any two must be between 1.5 and 3.6 units apart, and those
            // paired with player 0 must also lie more than half a unit below that leader.
            for (int j = i + 1; j < players; ++j) {
                const Vec2 way = place(j) - place(i);
                EXPECT_GT(glm::length(way), 1.5f) << i << " and " << j;
                EXPECT_LT(glm::length(way), 3.6f) << i << " and " << j;
                EXPECT_TRUE(i > 0 || way.y < -0.5f) << j;
            }
        }
    }
};

TEST_F(FlyingTogetherTest, OneFingerLeadsAllPlayersInTheOrderOfTheSquad) {
    for (int players = 2; players <= 4; ++players) {
        Open({.players = players, .record = "initialPlayerAltitudeEnum: HIGH"});
        ExpectSquadAt({4, 1}, players);
        // These places lie far out, so the squad is pressed into a corner and must keep its
        // distances there as well.
        ExpectSquadAt({-20, -20}, players);
        ExpectSquadAt({20, 20}, players);
    }
    Game()->inputManager->SetInputStyle(InputStyles::JOYSTICK_NORMAL);
    StopSteering();
    // With a joystick the first touch merely sets the stick down. The next place pulls it to the
    // lower left, and the last one brings the thumb back to where the stick stands.
    Steer({-4, 0});
    ExpectSquadAt({-9, -5}, 4);
    ExpectSquadAt({-4, 0}, 4);
    Game()->inputManager->SetInputStyle(InputStyles::DIRECT);
    StopSteering();

    // Player 3 now gets in the way of the steering. The helper is asked about the first three
    // players alone, and the leader must still reach the finger.
    PlayerPlane(3)->player->playerMotion->HorizontalInput(true);
    ExpectSquadAt({4, 0}, 3);
    EXPECT_NEAR(Game()->inputManager->LeadingAircraft()->object->Position().x, 4, 0.3f) << "who steers the wrong way must not lead";
    Kill(PlayerPlane(3));
    ExpectSquadAt({2, 0}, 3);
}

TEST_F(FlyingTogetherTest, TheSquadOpensLikeTheFormationOfComputers) {
    Open({.players = 4, .record = "initialPlayerAltitudeEnum: HIGH"});
    ExpectSquadAt({0, 1}, 4);
    const auto wayTo = [&](int player) { return glm::distance(Vec2(PlayerPlane(player)->object->Position()), Vec2(PlayerPlane()->object->Position())); };
    // The distances are taken once the squad has settled, as the measure for both rounds below.
    const std::array close{wayTo(1), wayTo(2), wayTo(3)};
    WingmanManager::Instance()->spreadOutDistance = 2;
    for (const bool isOpen : {true, false}) {
        WingmanManager::Instance()->ToggleFormationSpread(isOpen);
        StepSeconds(3);
        // `isOpen` counts as 1 or 0, so an aircraft that was 2.5 units from the leader is expected
        // at 4.5 while the formation is open and at 2.5 again after it closes.
        for (int i = 0; i < 3; ++i) EXPECT_NEAR(wayTo(i + 1), close[std::size_t(i)] + 2 * isOpen, 0.4f) << i << isOpen;
    }
}

TEST_F(FlyingTogetherTest, NobodyIsPushedAtTheEdgesWhereComputersFlyAlong) {
    Open({.players = 2, .wingmen = 2, .record = "initialPlayerAltitudeEnum: HIGH"});
    const auto wayToSecond = [&] { return Vec2(PlayerPlane(1)->object->Position() - PlayerPlane(0)->object->Position()); };
    ExpectSquadAt({0, 0}, 2);
    // The way from the first player to the second in open sky. In the corners it must be nearly
    // the same, so the players are not squeezed against the edge.
    const Vec2 inTheMiddle = wayToSecond();
    for (const Vec2& corner : {Vec2(-20, -20), Vec2(20, -20), Vec2(20, 20)}) {
        ExpectSquadAt(corner, 2);
        EXPECT_LT(glm::distance(wayToSecond(), inTheMiddle), 0.4f) << corner.x << " " << corner.y;
    }
}

TEST_F(FlyingTogetherTest, TheSquadDoesNotJumpUnderAStillFinger) {
    Open({.players = 4, .record = "initialPlayerAltitudeEnum: HIGH"});
    Steer({0, 0});
    StepSeconds(3);
    const auto expectCalm = [&](const char* when) {
        Vec2 last(PlayerPlane()->object->Position());
        // Watches for five seconds in tenths. A jump would break the limit of 0.06 units in a
        // single tenth.
        for (int i = 0; i < 50; ++i) {
            StepSeconds(0.1f);
            const Vec2 now(PlayerPlane()->object->Position());
            // The exchange hands over the last position and stores the new one for the next round.
            EXPECT_LT(glm::distance(now, std::exchange(last, now)), 0.06f) << when << ", after " << i << " tenths of a second";
        }
    };
    // Without extra lives the fallen player stays away until they are revived by hand below.
    Game()->availablePlayerExtraLives = 0;
    Kill(PlayerPlane(3));
    expectCalm("somebody falls");
    StepSeconds(1);
    // Small steps could still add up to a long drift that expectCalm lets pass, so the place
    // itself is checked too.
    EXPECT_NEAR(Game()->inputManager->LeadingAircraft()->object->Position().x, 0, 0.1f);
    PlayerPlane(3)->OnReviveAircraft();
    expectCalm("they come back");
}

TEST_F(FlyingTogetherTest, NobodyDivesToWhoeverComesBackBelow) {
    for (InputStyles style : {InputStyles::DIRECT, InputStyles::RELATIVE, InputStyles::JOYSTICK_NORMAL}) {
        SCOPED_TRACE(engine::NameOf(style));
        Open({.players = 2});
        Game()->inputManager->SetInputStyle(style);
        // The finger is put down first and then moved up, because the relative and the joystick
        // style react to movement and not to the place of a touch.
        Steer({0, 0});
        StepSeconds(1);
        Steer({0, 3});
        StepSeconds(2);
        StopSteering();
        const float height = PlayerPlane()->object->Position().y;
        Kill(PlayerPlane(1));
        // Long enough for the second player to come back. The finger that follows must not pull
        // the first one down to them.
        StepSeconds(4);
        Steer({0, 3});
        StepSeconds(2);
        EXPECT_NEAR(PlayerPlane()->object->Position().y, height, 1);
        EXPECT_NEAR(PlayerPlane(1)->object->Position().y, height, 2);
    }
}

TEST_F(FlyingTogetherTest, ThumbsMayWaitInASceneForTheirButtons) {
    Open({.players = 3});
    SceneObject& skill = *PlayerPlane(2)->player->playerUi->ActiveSkillButton->object;
    skill.SetActive(true);
    const Vec2 trigger = ScreenPlaces::OfTrigger().value(), above = ScreenPlaces::Of(skill).value();
    Ref bars = CinematicBarsController::OfLevel();
    bars->ShowBars(false);
    StepSeconds(2);
    // The thumbs go down while the scene runs, under ids of their own, so the finger that steers
    // later is a third one.
    engine::InputFeed::PutFinger(4, above);
    engine::InputFeed::PutFinger(5, trigger);
    Step();
    // Twenty pixels still count as resting on the button. The next test moves 400 pixels away, and
    // there the finger becomes one that steers.
    engine::InputFeed::MoveFinger(5, trigger - Vec2(0, 20));            // nobody holds quite still
    Steer({-4, 0});
    bars->HideBars(true, true, 0);
    StepSeconds(3);
    EXPECT_NEAR(Game()->inputManager->LeadingAircraft()->object->Position().x, -4, 0.3f);
    // The thumb fires without being lifted and put down again, and the leader follows the other
    // finger to -4.
    EXPECT_TRUE(PlayerPlane()->player->input->GetFireState());
}

TEST_F(FlyingTogetherTest, AFingerThatMovesOffTheButtonsPlaceInASceneSteers) {
    for (InputStyles style : {InputStyles::DIRECT, InputStyles::RELATIVE, InputStyles::JOYSTICK_NORMAL}) {
        SCOPED_TRACE(engine::NameOf(style));
        Open();
        Game()->inputManager->SetInputStyle(style);
        const Vec2 trigger = ScreenPlaces::OfTrigger().value(), sky = trigger - Vec2(400, 0);
        Ref bars = CinematicBarsController::OfLevel();
        bars->ShowBars(false);
        StepSeconds(2);
        engine::InputFeed::PutFinger(5, trigger);
        Step();
        engine::InputFeed::MoveFinger(5, sky);
        bars->HideBars(true, true, 0);
        StepSeconds(3);
        // Measures how far the aircraft flies in one second after the finger moves. The way is
        // compared and not the place, because the styles do not lead to the same place for the
        // same finger.
        const auto flownTo = [&](Vec2 finger) {
            const float before = PlayerPlane()->object->Position().x;
            engine::InputFeed::MoveFinger(5, finger);
            StepSeconds(1);
            return PlayerPlane()->object->Position().x - before;
        };
        EXPECT_LT(flownTo(sky - Vec2(200, 0)), -2);
        // The finger comes back to the place of the trigger. It has to go on steering there, to
        // the right, without firing.
        EXPECT_GT(flownTo(trigger), 2);
        EXPECT_FALSE(PlayerPlane()->player->input->GetFireState()) << "the finger steers, so it does not fire";
    }
}

} // namespace
