/*
 * Drives a motion handler frame by frame and checks where its unit ends up. The first tests use
 * simple motions with fixed answers to show how the handler passes from one base motion to the
 * next, counts blocks and lays relative motions over the place within limits. The later ones
 * register the real motions: flying to a spot, following a path with pauses, loops and jumps, and
 * hovering. The unit has a basic speed of 2 units a second and a second has 60 frames, from which
 * the expected places can be worked out.
 */
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "motion/MotionHandler.h"
#include "motion/motions/FollowSplineMotion.h"
#include "motion/motions/RelativeMotions.h"
#include "motion/motions/SimpleFlightMotions.h"
#include "support/SceneTest.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

namespace {

class Kite : public VaskModularUnit, public IHasMotion {
public:
    // Jumps are noted and not carried out, so a test can check how often and where the path wanted
    // to send the unit.
    std::vector<Vec3> jumps;

    Kite() { altitude = &ALTITUDE::HIGH; }
    void MakeJump(Vec3 nextPosition) override { jumps.push_back(nextPosition); }
};
FIELDS(Kite, VaskModularUnit)

/// Moves an object by 1 to the right in each frame, and counts the calls of Reset.
class Walk : public BaseMotionBehaviour {
public:
    explicit Walk(SceneObject* object) : object(object) {}
    int resets = 0;

    void UpdateBaseMotion() override {}
    // Starts from where the object is now, so the kite's x tells in how many frames the handler
    // really used this motion.
    Vec3 GetPosition() override { return object->LocalPosition() + Vec3(1, 0, 0); }
    float GetRotation() override { return 30; }
    void Reset() override { ++resets; }

private:
    SceneObject* object;
};

// Asks for the same offset of 5, scale of 2 and angles in each frame. A result that grew with the
// frames would mean that the handler adds them up.
class Lean : public IRelativeMotionBehaviour {
public:
    Vec3 angles{0};
    void UpdateRelativeMotion() override {}
    Vec3 GetDeltaPosition() override { return {0, 5, 0}; }
    Vec3 GetDeltaRotation() override { return angles; }
    float GetDeltaScale() override { return 2; }
};

class MotionHandlerTest : public SceneTest {
protected:
    MotionHandlerTest() {
        updates->Initialize();
        handler.Initialize(kite, 2, 1, {}, true, true, true);
        Step();
    }
    std::shared_ptr<Walk> AddWalk() {
        auto walk = std::make_shared<Walk>(kite->object);
        handler.RegisterBehaviour(walk);
        return walk;
    }
    Vec2 Position() const { return kite->object->LocalPosition(); }

    UpdateManager* updates = Make<UpdateManager>();
    Kite* kite = Make<Kite>();
    // Bound while the fixture is being made, so kite has to be declared above it.
    MotionHandler& handler = *kite->motionHandler;
};

} // namespace

TEST_F(MotionHandlerTest, OneBaseMotionAfterTheOther) {
    Step();
    EXPECT_TRUE(handler.motionHasEnded);
    const auto first = AddWalk(), second = AddWalk();
    // Both are finished from the start, yet a frame moves on by one motion at most: the first Step
    // leads to second, and the next one finds that nothing follows and reports the end. The kite
    // still flies in both frames, hence the 2 below.
    first->reachedEnd = second->reachedEnd = true;
    Step();
    EXPECT_EQ(handler.GetCurrentBaseMotion(), second) << "one a frame";
    EXPECT_EQ(second->resets, 1);
    EXPECT_FALSE(handler.motionHasEnded);
    Step();
    EXPECT_EQ(handler.GetCurrentBaseMotion(), second) << "the last one goes on";
    EXPECT_TRUE(handler.motionHasEnded);
    EXPECT_EQ(Position(), Vec2(2, 0));
    EXPECT_NEAR(kite->object->LocalAngles().z, 30, 0.001f);

    const auto urgent = std::make_shared<Walk>(kite->object);
    handler.ImmediateBehaviourChange(urgent);
    EXPECT_EQ(handler.GetCurrentBaseMotion(), urgent);
    // Taking the urgent motion away gives the turn back to second, which is reset once more for
    // it. The urgent one itself was started without a Reset.
    handler.UnregisterSpecificMotion(urgent.get());
    EXPECT_EQ(second->resets, 2);
    EXPECT_EQ(urgent->resets, 0);
}

TEST_F(MotionHandlerTest, BlocksAreCounted) {
    AddWalk();
    // Two blocks and one release leave one block, so the kite stays. Of the two releases further
    // down, the second has nothing left to release, and the motion goes on as usual.
    handler.SetUseBaseMotion(false);
    handler.SetUseBaseMotion(false);
    handler.SetUseBaseMotion(true);
    Step();
    EXPECT_EQ(Position(), Vec2(0));
    handler.SetUseBaseMotion(true);
    handler.SetUseBaseMotion(true);
    Step();
    EXPECT_EQ(Position(), Vec2(1, 0));

    // This block is static, so it isn't asked of a single handler. It spares units of the player's
    // faction, while the pause at the end stops them too.
    MotionHandler::BlockRestMotion();
    Step();
    EXPECT_EQ(Position(), Vec2(1, 0));
    kite->faction = FACTION::PLAYER;
    Step();
    EXPECT_EQ(Position(), Vec2(2, 0)) << "players fly on";
    VaskTime::SetPause(true);
    Step();
    EXPECT_EQ(Position(), Vec2(2, 0));
}

TEST_F(MotionHandlerTest, SwayingNeverAddsUp) {
    const auto lean = std::make_shared<Lean>();
    // 60 is over the limit of 40 and gets cut to it; 350 means -10 and passes unchanged.
    lean->angles = {60, 350, 0};
    handler.RegisterBehaviour(lean);
    // Five frames with an offset of 5 in each end at 1: the offset is capped and laid over
    // realPosition, which itself stays at 0.
    Step(5);
    EXPECT_EQ(Position(), Vec2(0, 1)) << "at most 1";
    EXPECT_EQ(handler.realPosition, Vec3(0));
    EXPECT_EQ(kite->object->LocalScale(), Vec3(2));
    EXPECT_NEAR(kite->object->LocalAngles().x, 40, 0.01f) << "at most 40 degrees";
    EXPECT_NEAR(kite->object->LocalAngles().y, 350, 0.01f);
    handler.FadeOutRelativeMotion(1);
    // The fade takes a second, 60 frames. Five more make sure that it is over and has put place
    // and scale back.
    Step(65);
    EXPECT_FALSE(handler.useRelativeMotion);
    EXPECT_EQ(Position(), Vec2(0));
    EXPECT_EQ(kite->object->LocalScale(), Vec3(1));
}

TEST_F(MotionHandlerTest, ATiltLeavesRoomForTheUnitsOwn) {
    // The limit of 40 holds for the tilt and the unit's own rotation together. With 30 in use, 20
    // is cut to 40 - 30 = 10, -10 fits, and -90 is cut to -40 - 30 = -70. An angle such as 350 is
    // first read as -10.
    const struct {
        float tilt, current, left;
    } cases[] = {{350, 0, -10}, {20, 30, 10}, {-10, 30, -10}, {-90, 30, -70}};
    for (const auto& [tilt, current, left] : cases) EXPECT_EQ(MotionHandler::ClampSingleRotationValue(tilt, current, 40), left) << tilt;
}

// ---- simple motions

TEST_F(MotionHandlerTest, FliesToASpotAndStays) {
    SceneObject* spot = Make("Spot");
    spot->SetPosition({3, 0, 0});
    handler.RegisterBehaviour(std::make_shared<MoveToSpotMotion>(kite, spot, MoveToSpotMotion::RotationType::PATH, 0, 90));
    Step(60);
    EXPECT_GT(Position().x, 1);
    EXPECT_LT(Position().x, 2);
    // Angle 0 looks up and angles grow counterclockwise, so a unit that flies to the right has
    // 270.
    EXPECT_NEAR(kite->object->LocalAngles().z, 270, 0.1f);
    Step(240);
    // The comparison is exact: the kite must neither overshoot nor tremble about the spot.
    EXPECT_EQ(Position(), Vec2(3, 0));
}

// ---- along a path

namespace {

// Gives the point 11 samples on a straight line to the next one, both ends included. nextIndex is
// the index of that next point in the path's vector.
FlightPoint PointAt(Vec2 position, Vec2 next, int nextIndex) {
    FlightPoint point;
    point.position = position;
    point.nextPathPointIndex = nextIndex;
    for (int i = 0; i <= 10; ++i) point.toNextPathPoint.push_back(engine::Lerp(position, next, float(i) / 10));
    return point;
}

/// Up 2, then right 2.
std::vector<FlightPoint> Corner() {
    std::vector<FlightPoint> path{PointAt({0, 0}, {0, 2}, 1), PointAt({0, 2}, {2, 2}, 2), {}};
    path[2].position = {2, 2};
    return path;
}

} // namespace

TEST_F(MotionHandlerTest, FollowsAPathAndFliesOn) {
    std::vector<FlightPoint> path = Corner();
    // A leg of 2 units takes 60 frames, and so does the pause at the corner. Frame 30 is therefore
    // halfway up, 90 in the middle of the pause, 150 halfway to the right, and 210 half a second
    // past the end, at x = 3.
    path[1].pauseDuration = 1;
    auto motion = std::make_shared<FollowSplineMotion>(kite, FACING::PATH, 0,
                                                       std::make_shared<std::vector<FlightPoint>>(path), FollowSplineMotion::Options{});
    handler.RegisterBehaviour(motion);
    Step(30);
    EXPECT_NEAR(Position().y, 1, 0.05f);
    EXPECT_NEAR(engine::DeltaAngle(kite->object->LocalAngles().z, 0), 0, 0.1f);
    Step(60);
    EXPECT_TRUE(engine::NearlyEqual(Position(), Vec2(0, 2))) << "one pause";
    Step(60);
    EXPECT_NEAR(Position().x, 1, 0.1f);
    EXPECT_FALSE(motion->reachedEnd);
    Step(60);
    EXPECT_TRUE(motion->reachedEnd);
    EXPECT_NEAR(Position().x, 3, 0.1f) << "at the same speed";
    EXPECT_NEAR(Position().y, 2, 0.01f);
}

TEST_F(MotionHandlerTest, NeverTurnsBackAfterAPause) {
    std::vector<FlightPoint> path = Corner();
    // Without its last sample the first leg stops at (0, 1.8), while the second begins at (0, 2),
    // so there is a gap at the corner.
    path[0].toNextPathPoint.pop_back();
    path[1].pauseDuration = 0.498f;         // the kite arrives in the middle of a frame, and flies on at the end of another
    path[1].toNextPathPoint.clear();
    // These samples lie less than 0.008 apart, while the kite flies 2 * 0.93 / 60 = 0.031 a frame.
    // It passes several of them in one frame, and falling back to an earlier one after the pause
    // would show in x.
    for (int i = 0; i <= 256; ++i) path[1].toNextPathPoint.push_back(engine::Lerp(Vec2(0, 2), Vec2(2, 2), float(i) / 256));
    handler.speedModifier = 0.93f;
    handler.RegisterBehaviour(std::make_shared<FollowSplineMotion>(kite, FACING::PATH, 0, std::make_shared<std::vector<FlightPoint>>(path),
                                                                   FollowSplineMotion::Options{}));
    for (int frame = 0; frame < 130; ++frame) {
        const float before = Position().x;
        Step();
        // Equal is allowed, because x rests during the first leg and the pause. The check after
        // the loop shows that the kite did fly on.
        EXPECT_GE(Position().x, before) << frame;
    }
    EXPECT_GT(Position().x, 0.5f);
}

TEST_F(MotionHandlerTest, LoopsJumpsAndSpeedsOfAPath) {
    std::vector<FlightPoint> path = Corner();
    // The first point loops to itself twice, half a unit to the left and back, before the path
    // goes up. At half speed, 1 unit a second, one loop takes 60 frames, so y is still 5 after the
    // first Step.
    path[0].nextLoopPointIndex = 0;
    path[0].totalLoopCount = 2;
    path[0].toNextLoopPoint = {{0, 0}, {-0.5f, 0}, {0, 0}};
    path[1].jumpIndex = 2;
    const FollowSplineMotion::Options options{.isRelativeMotion = true};
    // The path is relative and its points count from here, which turns its last one, (2, 2), into
    // the (7, 7) of the jump.
    kite->object->SetPosition({5, 5, 0});
    auto motion = std::make_shared<FollowSplineMotion>(kite, FACING::ANGLE, 90, std::make_shared<std::vector<FlightPoint>>(path), options);
    // The kite flies at half speed from the beginning, and stops after a second.
    motion->SetSpeedOverTime(std::make_shared<std::vector<Vec2>>(std::vector<Vec2>{{0, 0.5f}, {1, 0.5f}, {1, 0}}));
    handler.RegisterBehaviour(motion);
    Step(60);
    EXPECT_NEAR(Position().y, 5, 0.2f) << "two loops first";
    // The comma makes the steps happen before the position is read. By then the curve is past its
    // first second, where the speed is 0.
    const Vec2 stopped = (Step(3), Position());
    Step(30);
    EXPECT_EQ(Position(), stopped);
    // Without the curve and at 4 times the speed, 8 units a second, 120 frames are plenty for the
    // rest of the loops and the way up to the corner with the jump.
    motion->IgnoreStops(true);
    motion->SetSpeedOverTime(nullptr);
    handler.speedModifier = 4;
    Step(120);
    ASSERT_EQ(kite->jumps.size(), 1u);
    EXPECT_EQ(kite->jumps.front(), Vec3(7, 7, 0));
}

TEST_F(MotionHandlerTest, APathThatIsNoneLeavesTheUnitWhereItIs) {
    kite->object->SetPosition({5, 5, 0});
    // A motion without a path is over at once and must not pull the kite to the origin, which is
    // why the kite starts elsewhere.
    handler.RegisterBehaviour(std::make_shared<FollowSplineMotion>(kite, FACING::PATH, 0, nullptr, FollowSplineMotion::Options{}));
    Step(10);
    EXPECT_EQ(Position(), Vec2(5, 5));
    EXPECT_TRUE(handler.motionHasEnded);
}

TEST_F(MotionHandlerTest, HoveringStaysAboutThePlace) {
    handler.RegisterBehaviour(std::make_shared<RandomHoverMotion>(kite, 1));
    handler.RegisterBehaviour(std::make_shared<TiltMotion>(kite, 1, 30, false, 2));
    // The farthest place in five seconds has to lie between two limits: above the lower one the
    // kite really hovers, below the upper one it doesn't drift away.
    float farthest = 0;
    for (int i = 0; i < 300; ++i) {
        Step();
        farthest = std::max(farthest, glm::length(Position()));
    }
    EXPECT_GT(farthest, 0.05f);
    EXPECT_LT(farthest, 0.15f);
}
