#include "flow/game/GameController.h"
#include "input/Player.h"
#include "input/PlayerInputManager.h"
#include "motion/motions/PlayerMotion.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"

using namespace Vask;

namespace {

class FlyingTogetherTest : public BattleTest {
protected:
    // The leader in front, the others close behind, and nobody in another one's way.
    void ExpectSquadAt(Vec2 finger, int players) {
        SCOPED_TRACE(engine::ToText(players, " players at ", finger.x));
        Steer(finger);
        StepSeconds(3);
        const auto place = [&](int player) { return Vec2(PlayerPlane(player)->object->Position()); };
        for (int i = 0; i < players; ++i) {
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
        ExpectSquadAt({-20, -20}, players);
        ExpectSquadAt({20, 20}, players);
    }
    Game()->inputManager->SetInputStyle(InputStyles::JOYSTICK_NORMAL);
    StopSteering();
    Steer({-4, 0});
    ExpectSquadAt({-9, -5}, 4);
    ExpectSquadAt({-4, 0}, 4);
    Game()->inputManager->SetInputStyle(InputStyles::DIRECT);
    StopSteering();

    PlayerPlane(3)->player->playerMotion->HorizontalInput(true);
    ExpectSquadAt({4, 0}, 3);
    EXPECT_NEAR(Game()->inputManager->LeadingAircraft()->object->Position().x, 4, 0.3f) << "who steers the wrong way must not lead";
    Kill(PlayerPlane(3));
    ExpectSquadAt({2, 0}, 3);
}

} // namespace
