/*
 * Flies single motions frame by frame in a small scene and compares places and headings with
 * values worked out by hand. In the first fixture a hunter's MotionHandler runs one registered
 * behaviour against a prey that stays at the origin unless a test moves it. The second builds a
 * player's aircraft with the game, camera and settings that PlayerMotion works with, and steers it
 * by code. Sixty steps make a second, so speeds turn directly into distances: 6 units a second are
 * 0.1 a frame.
 */
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "motion/MotionHandler.h"
#include "motion/MotionSettings.h"
#include "motion/motions/AreaMotion.h"
#include "motion/motions/BattleSimulationMotion.h"
#include "motion/motions/BouncingBall.h"
#include "motion/motions/CirclingMotions.h"
#include "motion/motions/FollowOverAltitudeMotion.h"
#include "motion/motions/FollowPlayerMotion.h"
#include "motion/motions/PlayerMotion.h"
#include "support/SceneTest.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"
#include "wingmen/FormationTarget.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;

namespace {

class Balloon : public VaskModularUnit, public IHasMotion, public IHasHealthHandler {
public:
    Balloon() { altitude = &ALTITUDE::HIGH; }
    void OnDeath(int) override {}
};
FIELDS(Balloon, VaskModularUnit)

/// A hunter at 6 units a second, and somebody to hunt, on a battle area of 20 by 16 units.
class PursuitsTest : public SceneTest {
protected:
    PursuitsTest() {
        updates->Initialize();
        battleArea->battleAreaBounds = {Vec3(0), Vec3(20, 16, 100)};
        battleArea->battleAreaExtendedBounds = {Vec3(0), Vec3(24, 20, 100)};
        prey->healthHandler->Initialize(prey, 10, {}, {}, false);
        target.target = prey;
        handler.Initialize(hunter, 6, 1, {}, true, true, true);
        Step();
    }
    void PutHunter(Vec2 place) {
        // The handler holds a position of its own beside the object's, so both are set to the same
        // place.
        hunter->object->SetPosition(Vec3(place, 0));
        handler.realPosition = hunter->object->Position();
    }
    Vec2 Place() const { return hunter->object->Position(); }
    // Zero looks up the y axis and 90 towards negative x.
    float Heading() const { return engine::DeltaAngle(0, hunter->object->Angles().z); }

    UpdateManager* updates = Make<UpdateManager>();
    BattleArea* battleArea = Make<BattleArea>();
    Balloon* hunter = Make<Balloon>();
    Balloon* prey = Make<Balloon>();
    // Bound through hunter, which therefore has to be declared above it.
    MotionHandler& handler = *hunter->motionHandler;
    FormationTarget target;
};

} // namespace

TEST_F(PursuitsTest, KeepsItsDistanceUntilTheTimeIsOver) {
    PutHunter({8, 0});
    handler.RegisterBehaviour(std::make_shared<FollowPlayerMotion>(
        hunter, &target, FollowPlayerMotion::Manner{.distance = 3, .followDuration = 3}));
    // Five units to fly at 6 a second take less than one second, so after two the hunter rests at
    // distance 3.
    Step(120);
    EXPECT_NEAR(Place().x, 3, 0.05f);
    EXPECT_FALSE(handler.motionHasEnded);
    prey->object->SetPosition({-4, 0, 0});
    // 175 frames have gone now, just short of the 3 seconds or 180 frames. The prey at -4 and the
    // distance of 3 put the hunter at -1. The 30 frames after that pass the limit.
    Step(55);
    EXPECT_NEAR(Place().x, -1, 0.3f);
    EXPECT_NEAR(Heading(), 90, 0.1f);
    Step(30);
    EXPECT_TRUE(handler.motionHasEnded);
    EXPECT_LT(Place().x, -1.5f) << "it flies on along its nose";
}

TEST_F(PursuitsTest, WhoKeepsItsDistanceLooksAtItsPreyAndDoesNotWhirl) {
    PutHunter({0, 8});
    hunter->object->SetAngles({0, 0, 180});
    handler.RegisterBehaviour(std::make_shared<FollowPlayerMotion>(hunter, &target, FollowPlayerMotion::Manner{.distance = 4}));
    float sharpest = 0;
    for (int frame = 0; frame < 1200; ++frame) {
        // At zero seconds the formula below gives (0, -2), the place where the prey has waited, so
        // it sets off without a jump.
        const float seconds = float(std::max(frame - 300, 0)) / 60;     // the prey waits, and then flies about
        prey->object->SetPosition({5 * std::sin(seconds), 3 * std::sin(seconds * 0.7f) - 2, 0});
        const float before = Heading();
        Step();
        // A turn is taken as the difference of two headings through DeltaAngle, so passing from
        // 180 to -180 does not count as a whirl.
        sharpest = std::max(sharpest, std::abs(engine::DeltaAngle(before, Heading())));
        // The way from 8 down to distance 4 above the prey at -2 is 6 units, one second of flight.
        // The rest of the 120 frames is for settling.
        if (frame > 120) {
            EXPECT_NEAR(engine::DeltaAngle(Heading(), engine::SignedAngle({0, 1}, Vec2(prey->object->Position()) - Place())), 0, 10);
        }
    }
    EXPECT_LT(sharpest, 4.1f) << "degrees in a frame";
}

TEST_F(PursuitsTest, WhoLosesItsTargetFliesOn) {
    PutHunter({0, -5});
    handler.RegisterBehaviour(std::make_shared<FollowPlayerMotion>(hunter, &target, FollowPlayerMotion::Manner{}));
    Step(10);
    prey->healthHandler->KillIt(nullptr, true);
    Step(120);
    // From -5 the 130 frames at 0.1 lead to about 8. A hunter that stopped where its prey died
    // would stay near 0.
    EXPECT_GT(Place().y, 5);
}

TEST_F(PursuitsTest, DivesAgainAndAgainUntilTheirAltitudesPart) {
    PutHunter({0, 9});
    hunter->object->SetAngles({0, 0, 180});
    handler.RegisterBehaviour(std::make_shared<FollowOverAltitudeMotion>(hunter, &target, 0.5f, 2, 90));
    // This first step lies outside the count, so a jump to the starting place is no dive.
    Step();
    int dives = 0;
    for (int frame = 0; frame < 900 && !handler.motionHasEnded; ++frame) {
        const float before = Place().y;
        Step();
        // Flight moves it 0.1 a frame, so a leap of more than 5 upwards can only be the return to
        // the top for another dive.
        if (Place().y > before + 5) ++dives;
    }
    EXPECT_EQ(dives, 2);
    EXPECT_TRUE(handler.motionHasEnded);
}

TEST_F(PursuitsTest, WandersAboutWithinItsArea) {
    // The corners are fractions of the battle area, measured from its centre: 0.25 of 20 is 5 to
    // either side, and 0.5 of 16 is 8 upwards.
    auto wander = std::make_shared<AreaMotion>(hunter, Vec2(-0.25f, 0), Vec2(0.25f, 0.5f), FACING::ANGLE, 90);
    wander->SetMinDistance(2);
    handler.RegisterBehaviour(wander);
    Vec2 low = Place(), high = Place();
    for (int frame = 0; frame < 1800; ++frame) {
        Step();
        low = glm::min(low, Place());
        high = glm::max(high, Place());
    }
    EXPECT_GE(low.x, -5);
    EXPECT_LE(high.x, 5);
    EXPECT_GE(low.y, 0);
    EXPECT_LE(high.y, 8);
    // Without these two, a hunter that never left its place would pass the limits above.
    EXPECT_GT(high.x - low.x, 4);
    EXPECT_GT(high.y - low.y, 3);
}

TEST_F(PursuitsTest, FliesFromPlaceToPlaceByTheClock) {
    handler.RegisterBehaviour(std::make_shared<BattleSimulationMotion>(
        hunter, std::vector<Vec3>{{0.25f, 0, 0}, {0.25f, 0.25f, 2}, {0, 0, 4}}, false));
    // The third number of each entry is a time in seconds. Each check falls just before the next
    // one: after 119 frames the flight to the second place, due at 2 seconds, has not begun. The
    // fourth round shows that the hunter stays at the last place.
    const Vec2 places[] = {{5, 0}, {5, 4}, {0, 0}, {0, 0}};
    for (Vec2 place : places) {
        Step(119);
        EXPECT_NEAR(glm::distance(Place(), place), 0, 0.05f);
    }
    EXPECT_FALSE(handler.motionHasEnded);
}

TEST_F(PursuitsTest, SpiralsOutwards) {
    // The radius grows by 1 a second, so it is 2 after 60 frames and reaches 3 after 120. The prey
    // at the origin is the centre, which makes the length of the place the radius.
    const SpiralMotion::Spiral spiral{.radiusStart = 1, .radiusEnd = 3, .radiusChangeDuration = 2, .endAfterRadiusReached = true, .angleVelocity = 180};
    handler.RegisterBehaviour(std::make_shared<SpiralMotion>(hunter, FACING::PATH, prey->object, spiral));
    Step(60);
    EXPECT_NEAR(glm::length(Place()), 2, 0.05f);
    EXPECT_FALSE(handler.motionHasEnded);
    Step(65);
    EXPECT_NEAR(glm::length(Place()), 3, 0.01f);
    EXPECT_TRUE(handler.motionHasEnded);
}

TEST_F(PursuitsTest, ABallLeavesOnlyDownwards) {
    auto* ball = Make<BouncingBall>();
    ball->Initialize({1, 0.2f}, 10, 1.1f, &ALTITUDE::HIGH, &VaskTime::gameplayAndFX);
    float highest = 0, farthest = 0;
    // The limit of frames ends the test even if the ball never leaves.
    for (int frame = 0; frame < 1200 && ball->object->Position().y > -8; ++frame) {
        Step();
        highest = std::max(highest, ball->object->Position().y);
        farthest = std::max(farthest, std::abs(ball->object->Position().x));
    }
    // Sides at 10 and top at 8 may be overshot a little within one frame. The lower limits below
    // prove that the ball did get to both.
    EXPECT_LT(farthest, 10.5f);
    EXPECT_LT(highest, 8.5f);
    EXPECT_GT(highest, 7.9f);
    EXPECT_GT(farthest, 9.9f);
    EXPECT_LT(ball->object->Position().y, -8);
}

namespace {

class PlayerMotionTest : public SceneTest {
protected:
    PlayerMotionTest() {
        global->startFromMainMenu = true;
        updates->Initialize();
        camera->gameCameraBounds = {Vec3(0), Vec3(20, 16, 100)};
        aircraft->altitude = &ALTITUDE::HIGH;
        aircraft->baseRadius = 1;
        aircraft->faction = FACTION::PLAYER;
        aircraft->motionHandler->Initialize(aircraft, 10, 1, {}, true, true, true);
        SceneObject* object = Make("Game");
        // The object stays off until the controller has its settings and input manager, and is
        // switched on only then.
        object->SetActive(false);
        game = object->Add<GameController>();
        game->motionSettings = Make<MotionSettings>();
        game->motionSettings->GamepadDefault.BaseAcceleration = 50;
        game->inputManager = Make<PlayerInputManager>();
        object->SetActive(true);
        motion = std::make_shared<PlayerMotion>(aircraft, std::make_shared<PlayerInput>(PlayerInput::AnyUnusedPad));
        aircraft->motionHandler->RegisterBehaviour(motion);
        game->ToggleGameAction(true);
        Step();
    }
    void Push(Vec2 way, int frames) {
        while (frames-- > 0) {
            // The modifier is given again before every step, as a held stick would do.
            motion->ApplyInputModifier(way);
            Step();
        }
    }
    Vec2 Place() const { return aircraft->object->Position(); }

    GlobalController* global = Make<GlobalController>();
    UpdateManager* updates = Make<UpdateManager>();
    CameraSystem* camera = Make<CameraSystem>();
    Aircraft* aircraft = Make<Aircraft>();
    GameController* game = nullptr;
    std::shared_ptr<PlayerMotion> motion;
};

} // namespace

TEST_F(PlayerMotionTest, StaysWholeOnTheScreen) {
    Push({1, 0}, 30);
    EXPECT_GT(Place().x, 1);
    Push({1, 1}, 240);
    // The screen reaches 10 to the side and 8 up, and the radius of 1 is taken off: 9 and 7. On
    // the smaller screen below, 5 and 4 become 4 and 3.
    EXPECT_NEAR(Place().x, 9, 0.01f);
    EXPECT_NEAR(Place().y, 7, 0.01f);
    camera->gameCameraBounds = {Vec3(0), Vec3(10, 8, 100)};
    Step();
    // At 10 units a second one frame is worth about 0.17, so it can hardly be below 8.8 yet.
    EXPECT_GT(Place().x, 8.5f) << "it flies back, it does not jump";
    Step(60);
    EXPECT_NEAR(Place().x, 4, 0.01f);
    EXPECT_NEAR(Place().y, 3, 0.01f);
    game->BlockPlayerMotion();
    Push({-1, 0}, 30);
    EXPECT_NEAR(Place().x, 4, 0.01f);
}

TEST_F(PlayerMotionTest, ADashCoversItsLengthAndEnds) {
    game->motionSettings->GamepadDefault.MissingInputFactor = 1;        // the last steering goes on without input
    // Far to the left, so that the right edge does not cut the dash short.
    aircraft->object->SetPosition({-8, 0, 0});
    Push({1, 0}, 5);
    const float start = Place().x;
    motion->MakeDash(0.25f);
    // Fifteen frames are the quarter of a second that the dash lasts.
    Step(15);
    EXPECT_NEAR(Place().x, start + 8, 0.01f);
    Step(5);
    // Five frames at the usual speed add about 0.8 to the 8 units. At the speed of the dash, 32 a
    // second, they would add 2.7.
    EXPECT_LT(Place().x, start + 9.5f) << "as fast as usual";
}
