#include "flow/game/GameScene.h"
#include "motion/MotionHandler.h"
#include "wingmen/WingmanBaseMotion.h"
#include "wingmen/hindrances/Hindrance.h"

using namespace Vask;

namespace {

class CoopTest : public GameScene {
protected:
    bool IsBound(int player) const {
        return !Aircraft(player)->motionHandler->GetAllSpecifiedBaseMotion<WingmanBaseMotion>().empty();
    }
};

} // namespace

TEST_F(CoopTest, TheOthersFlyWithTheLeaderWhileTheLevelHasTheSay) {
    Begin(4);
    EXPECT_TRUE(game->EnslaveMultiPlayer());
    EXPECT_FALSE(game->EnslaveMultiPlayer()) << "everybody is there already, and yet it counts";
    EXPECT_FALSE(IsBound(0));
    for (int player : {1, 2, 3}) {
        EXPECT_TRUE(IsBound(player));
        EXPECT_TRUE(Aircraft(player)->anchor);
        EXPECT_TRUE(game->PlayerisEnslaved(Aircraft(player)));
    }
    game->FreeEnslavedPlayers(0);
    Step(10);
    EXPECT_TRUE(IsBound(1)) << "somebody still wants it";
    game->FreeEnslavedPlayers(0);
    Step(3);
    EXPECT_TRUE(IsBound(1));
    Step(6);
    for (int player : {1, 2, 3}) {
        EXPECT_FALSE(IsBound(player));
        EXPECT_FALSE(Aircraft(player)->anchor);
        EXPECT_FALSE(game->PlayerisEnslaved(Aircraft(player)));
    }
    EXPECT_FALSE(wingmen->AllNpcPositionsOccupied());
    EXPECT_FALSE(game->PlayerisEnslaved(nullptr));
}

TEST_F(CoopTest, SomeCannotBeBound) {
    Begin(4);
    Aircraft(1)->hindrance = Make<Hindrance>();
    Aircraft(1)->hindrance->type = HINDRANCE_TYPE::ACROPHOBIA;
    Aircraft(1)->hindrance->active = true;
    Aircraft(2)->SetAircraftState(AircraftStateType::OUT_OF_GAME, false);
    Aircraft(3)->state = WingmanState::INACTIVE;
    EXPECT_FALSE(game->EnslaveMultiPlayer());
    for (int player : {1, 2, 3}) EXPECT_FALSE(IsBound(player));
}

TEST_F(CoopTest, ANewLeaderIsFreeAndBoundAgainLater) {
    Begin(3);
    wingmen->GiveLeadTo(Aircraft(1));
    EXPECT_EQ(wingmen->leader, Aircraft(1));
    EXPECT_FALSE(IsBound(0)) << "nobody is bound now";

    game->EnslaveMultiPlayer();
    EXPECT_TRUE(IsBound(2));
    wingmen->GiveLeadTo(Aircraft(2));
    EXPECT_FALSE(IsBound(2));
    EXPECT_TRUE(IsBound(1)) << "who led before follows";

    wingmen->leader = Aircraft(1);
    game->EnslaveMultiPlayer();
    EXPECT_TRUE(IsBound(2));
    game->FreeEnslavedPlayers(0);
    game->FreeEnslavedPlayers(0);
    Step(10);
    EXPECT_FALSE(IsBound(2)) << "with the motion that it got last";
}
