/*
 * Gives a glider one patterned motion after another and checks the places it passes through. The
 * battle area is 20 by 10 about the origin, and the area and battle simulation motions take their
 * places as fractions of it, while the spiral and the autopilot use plain units. The last test
 * lets a ball bounce about the same area until it drops out.
 */
#include "core/UpdateManager.h"
#include "engine/object/Fields.h"
#include "motion/AreaMotion.h"
#include "motion/AutopilotMotion.h"
#include "motion/BouncingBall.h"
#include "motion/MotionHandler.h"
#include "motion/PatternedMotions.h"
#include "support/SceneTest.h"
#include "world/ALTITUDE.h"
#include "world/BattleArea.h"

using namespace Vask;

namespace {

class Glider : public VaskModularUnit, public IHasMotion {
public:
    Glider() { altitude = &ALTITUDE::HIGH; }
};
FIELDS(Glider, VaskModularUnit)

class PatternedMotionsTest : public SceneTest {
protected:
    PatternedMotionsTest() {
        area->battleAreaBounds = engine::Bounds(Vec3(0), Vec3(20, 10, 0));
        area->battleAreaExtendedBounds = engine::Bounds(Vec3(0), Vec3(24, 12, 0));
        updates->Initialize();
        handler.Initialize(glider, 5, 1, {}, true, true, true);
        Step();
    }
    Vec2 Position() const { return glider->object->Position(); }

    BattleArea* area = Make<BattleArea>();
    UpdateManager* updates = Make<UpdateManager>();
    Glider* glider = Make<Glider>();
    MotionHandler& handler = *glider->motionHandler;
};

} // namespace

TEST_F(PatternedMotionsTest, RoamsItsArea) {
    // Fractions of the area: 0.1 to 0.4 of 20 is 2 to 8 across, and -0.4 to 0.4 of 10 is -4 to 4
    // in height. The glider starts at 0, outside of that, and gets five seconds to fly in before
    // its places are noted.
    auto motion = std::make_shared<AreaMotion>(glider, Vec2(0.1f, -0.4f), Vec2(0.4f, 0.4f), FACING::ANGLE, 90);
    motion->SetMinDistance(2);
    handler.RegisterBehaviour(motion);
    Step(300);
    Vec2 low = Position(), high = Position();
    for (int i = 0; i < 1800; ++i) {
        Step();
        low = Vec2(std::min(low.x, Position().x), std::min(low.y, Position().y));
        high = Vec2(std::max(high.x, Position().x), std::max(high.y, Position().y));
    }
    EXPECT_GE(low.x, 1.99f);
    EXPECT_LE(high.x, 8.01f);
    EXPECT_GT(high.y - low.y, 3) << "and gets about";
}

TEST_F(PatternedMotionsTest, SpiralsBetweenTwoCircles) {
    SceneObject* center = Make("Center");
    center->SetPosition({3, 1, 0});
    auto motion = std::make_shared<SpiralMotion>(
        glider, FACING::PATH, center, SpiralMotion::Spiral{.radiusStart = 1, .radiusEnd = 3, .isOscillating = true, .angleVelocity = 90});
    handler.RegisterBehaviour(motion);
    // Measured from the first frame on. The origin is 3.16 away from the center, more than the
    // farthest radius may be, so the glider has to be on the spiral at once.
    float nearest = 100, farthest = 0;
    for (int i = 0; i < 300; ++i) {
        Step();
        const float radius = glm::distance(Position(), Vec2(3, 1));
        nearest = std::min(nearest, radius);
        farthest = std::max(farthest, radius);
    }
    EXPECT_NEAR(nearest, 1, 0.05f);
    EXPECT_NEAR(farthest, 3, 0.05f);
    EXPECT_FALSE(motion->reachedEnd);
}

TEST_F(PatternedMotionsTest, FliesToTargetsOnTime) {
    handler.RegisterBehaviour(std::make_shared<BattleSimulationMotion>(
        glider, std::vector<Vec3>{{0.25f, 0, 0}, {0, 0.2f, 2}}, false));
    // After 110 frames, short of two seconds, it is at the first target, 0.25 * 20 = 5, and hasn't
    // left for the second, 0.2 * 10 = 2 up.
    Step(110);
    EXPECT_NEAR(Position().x, 5, 0.1f);
    Step(200);
    EXPECT_NEAR(Position().x, 0, 0.1f);
    EXPECT_NEAR(Position().y, 2, 0.1f);
    EXPECT_FALSE(handler.motionHasEnded);
}

TEST_F(PatternedMotionsTest, AutopilotsArriveOrHold) {
    auto timed = std::make_shared<AutopilotMotion>(glider, AutopilotMotion::Flight{.target = {4, 2}, .duration = 1});
    handler.RegisterBehaviour(timed);
    Step(30);
    EXPECT_NEAR(Position().x, 2, 0.2f);
    Step(35);
    EXPECT_EQ(Position(), Vec2(4, 2));
    EXPECT_TRUE(timed->reachedEnd);

    // Takes its place at once and then stays in charge without reporting an end. ReleaseMotion
    // lets it go, and the handler returns to the motion before it.
    auto holding = std::make_shared<AutopilotMotion>(glider, AutopilotMotion::Flight{.target = {0, 0}, .isInstant = true, .holdPositionAtTheEnd = true});
    handler.ImmediateBehaviourChange(holding);
    Step(5);
    EXPECT_EQ(Position(), Vec2(0));
    EXPECT_FALSE(holding->reachedEnd);
    holding->ReleaseMotion();
    EXPECT_EQ(handler.GetCurrentBaseMotion(), timed);
}

TEST_F(PatternedMotionsTest, ABallLeapsBackFromThreeEdges) {
    auto* ball = Make<BouncingBall>();
    ball->Initialize(Vec2(0.6f, 0.8f), 10, 1.5f, &ALTITUDE::HIGH, glider->timeRef);
    Vec2 high{0};
    // The bottom edge is open, so the loop ends when the ball has fallen out there. The other
    // edges, at 10 to the sides and 5 up, must turn it back; if one doesn't, an ASSERT leaves the
    // loop.
    while (ball->object->Position().y > -20) {
        Step();
        const Vec3 position = ball->object->Position();
        high = {std::max(high.x, std::abs(position.x)), std::max(high.y, position.y)};
        ASSERT_LT(high.x, 11);
        ASSERT_LT(high.y, 6);
    }
    EXPECT_GT(high.y, 4.9f);
}
