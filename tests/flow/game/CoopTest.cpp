/*
 * Checks how the other players' planes are bound to the leader's formation and released again.
 * Requests to bind are counted: EnslaveMultiPlayer adds one, FreeEnslavedPlayers takes one away,
 * and the planes come free some frames after the last is gone. Player 0 leads at first, and a
 * change of leader moves the bindings along.
 */
#include "flow/game/GameScene.h"
#include "motion/MotionHandler.h"
#include "wingmen/WingmanBaseMotion.h"
#include "wingmen/hindrances/Hindrance.h"

using namespace Vask;

namespace {

class CoopTest : public GameScene {
protected:
    // A plane counts as bound as long as its motion handler holds a WingmanBaseMotion.
    bool IsBound(int player) const {
        return !PlayerPlane(player)->motionHandler->GetAllSpecifiedBaseMotion<WingmanBaseMotion>().empty();
    }
};

} // namespace

TEST_F(CoopTest, TheOthersFlyWithTheLeaderWhileTheLevelHasTheSay) {
    Begin(4);
    EXPECT_TRUE(game->EnslaveMultiPlayer());
    EXPECT_FALSE(game->EnslaveMultiPlayer()) << "nobody is bound anew, but the second request counts";
    EXPECT_FALSE(IsBound(0));
    for (int player : {1, 2, 3}) {
        EXPECT_TRUE(IsBound(player));
        EXPECT_TRUE(PlayerPlane(player)->anchor);
        EXPECT_TRUE(game->PlayerisEnslaved(PlayerPlane(player)));
    }
    game->FreeEnslavedPlayers(0);
    Step(10);
    EXPECT_TRUE(IsBound(1)) << "one request is left";
    game->FreeEnslavedPlayers(0);
    // The release is not immediate: after 3 frames the plane is still bound, after 9 it is free.
    Step(3);
    EXPECT_TRUE(IsBound(1));
    Step(6);
    for (int player : {1, 2, 3}) {
        EXPECT_FALSE(IsBound(player));
        EXPECT_FALSE(PlayerPlane(player)->anchor);
        EXPECT_FALSE(game->PlayerisEnslaved(PlayerPlane(player)));
    }
    EXPECT_FALSE(wingmen->AllNpcPositionsOccupied());
    EXPECT_FALSE(game->PlayerisEnslaved(nullptr));
}

TEST_F(CoopTest, SomeCannotBeBound) {
    Begin(4);
    PlayerPlane(2)->hindrance->active = true;           // the pilot's fear of heights keeps this player out of the formation
    PlayerPlane(1)->SetAircraftState(AircraftStateType::OUT_OF_GAME, false);
    PlayerPlane(3)->state = WingmanState::INACTIVE;
    // Each of the three is kept out for a different reason, so nobody is bound and the result is
    // false.
    EXPECT_FALSE(game->EnslaveMultiPlayer());
    for (int player : {1, 2, 3}) EXPECT_FALSE(IsBound(player));
}

TEST_F(CoopTest, ANewLeaderIsFreeAndBoundAgainLater) {
    Begin(3);
    wingmen->GiveLeadTo(PlayerPlane(1));
    EXPECT_EQ(wingmen->leader, PlayerPlane(1));
    EXPECT_FALSE(IsBound(0)) << "nobody is bound now";

    game->EnslaveMultiPlayer();
    EXPECT_TRUE(IsBound(2));
    wingmen->GiveLeadTo(PlayerPlane(2));
    EXPECT_FALSE(IsBound(2));
    EXPECT_TRUE(IsBound(1)) << "who led before follows";

    // Set directly, past GiveLeadTo, so no binding moves along. Player 2 is still free and is
    // bound by the next request, the second one open, which is why two releases follow.
    wingmen->leader = PlayerPlane(1);
    game->EnslaveMultiPlayer();
    EXPECT_TRUE(IsBound(2));
    game->FreeEnslavedPlayers(0);
    game->FreeEnslavedPlayers(0);
    Step(10);
    EXPECT_FALSE(IsBound(2)) << "the binding that was made last ends, too";
}
