/*
 * Drives the camera frame by frame through altitude changes, zooms, focus moves, shakes, scrolling
 * and panning, and checks both where the view ends and what it does on the way. The first fixture
 * builds a bare level by hand and reads the size and position of the engine camera it gave to the
 * system. The tablet tests open a level through BattleTest and reach the camera by
 * CameraSystem::Instance(). Checks within a test build on each other, since altitude, zoom and
 * scroll speed carry over from one block to the next.
 */
#include "world/camera/CameraSystem.h"

#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

using namespace Vask;

namespace {

/// A running level without players or enemies.
class CameraSystemTest : public SceneTest {
protected:
    // The members below are made before this body runs, so they can be tied together here. The
    // level has its starting altitude, and the camera system its view and anchor, before
    // Initialize() is called. The tests count on that start: HIGH, with a view size of 8.
    CameraSystemTest() {
        global->InternalCurrentGameState = GameState::GAMEPLAY;
        global->startFromMainMenu = true;
        SceneObject* object = Make("GameController");
        // The object is off while the controller gets its execution manager, its level and its
        // flags, and goes active once they are set.
        object->SetActive(false);
        game = object->Add<GameController>();
        game->levelExecutionManager = Make<LevelExecutionManager>();
        game->levelExecutionManager->levelExecutionIsActive = true;
        game->currentLevelData = &level;
        game->isInitialized = true;
        object->SetActive(true);
        level.scrollSpeed = 2;
        level.initialPlayerAltitudeEnum = ALTITUDE_ENUM::HIGH;
        view = Make<engine::Camera>();
        camera->gameCamera = view;
        camera->BattleAreaFocusAnchor = area->object;
        camera->Initialize();
        Step();
    }
    // Counts 60 frames to a second and rounds to the nearest: 0.92 s is 55.2 and becomes 55
    // frames.
    void Run(float seconds) { Step(int(std::lround(seconds * 60))); }
    Vec2 Place() const { return Vec2(view->object->Position()); }

    GlobalController* global = Make<GlobalController>();
    BattleArea* area = Make<BattleArea>();
    CameraSystem* camera = Make<CameraSystem>();
    LevelData level;
    // This pointer and the next have no initialiser. They are set in the constructor body and must
    // not be read before that.
    GameController* game;
    engine::Camera* view;
};

// A change overshoots by a tenth before it settles. From 8 down to 4 the view passes 3.6, from 4
// up to 5.6 it passes 6.16, while HIGH stays at 8 without overshoot. The rows share one camera and
// start where the row before ended, so their order matters.
TEST_F(CameraSystemTest, TakesThePlayersAltitude) {
    const struct {
        ALTITUDE* altitude;
        float passes, ends;
    } rows[] = {{&ALTITUDE::LOW, 3.6f, 4}, {&ALTITUDE::MIDDLE, 6.16f, 5.6f}, {&ALTITUDE::HIGH, 8, 8}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.ends);
        camera->ChangeGameCameraAltitude(row.altitude, 1);
        Run(0.92f);
        EXPECT_NEAR(view->size, row.passes, 0.03f);
        EXPECT_TRUE(camera->IsChangingAltitude());
        // With the 55 frames above this makes 103, well past the one second asked for, so the
        // swing back from the overshoot is over as well.
        Run(0.8f);
        EXPECT_FALSE(camera->IsChangingAltitude());
        EXPECT_NEAR(view->size, row.ends, 0.001f);
    }
}

TEST_F(CameraSystemTest, TurnsBackInTheMiddleOfAChange) {
    camera->ChangeGameCameraAltitude(&ALTITUDE::HIGH, 1);
    Run(0.7f);
    EXPECT_EQ(view->size, 8) << "it is there already";
    camera->ChangeGameCameraAltitude(&ALTITUDE::LOW, 1);
    Run(0.5f);
    // Under 6 the view is more than halfway from 8 to 4. Without that the next call would not turn
    // back a change in progress, so the test ends here.
    ASSERT_LT(view->size, 6);
    camera->ChangeGameCameraAltitude(&ALTITUDE::HIGH, 1);
    Run(2);
    EXPECT_NEAR(view->size, 8, 0.001f);
    EXPECT_FALSE(camera->IsChangingAltitude());
}

// Zoom is a factor on the size of the altitude: 0.5 makes 4 of HIGH's 8 and 2 of LOW's 4. After
// ResetZoom() the view must therefore show LOW's 4 and not the 8 it had when the zoom began.
TEST_F(CameraSystemTest, ZoomsComeBackWhateverTheAltitude) {
    camera->AddZoomPattern(0.5f, 0.5f, false);
    Run(1);
    EXPECT_NEAR(view->size, 4, 0.01f);
    camera->ChangeGameCameraAltitude(&ALTITUDE::LOW, 1);
    Run(2);
    EXPECT_NEAR(view->size, 2, 0.01f);
    camera->ResetZoom();
    Run(0.1f);
    EXPECT_NEAR(view->size, 4, 0.01f);

    // Two relative zooms at the same time multiply their factors.
    for (int i = 0; i < 2; ++i) camera->AddZoomPattern(0.5f, 0.2f, 0.5f, 0.2f, true);
    // At 0.4 s both zooms are past their first 0.2 s and inside the 0.5 s that follow, so the full
    // product 0.5 * 0.5 = 0.25 shows.
    Run(0.4f);
    EXPECT_NEAR(camera->currentZoomFactor, 0.25f, 0.001f);
    Run(1);
    EXPECT_NEAR(camera->currentZoomFactor, 1, 0.001f);
    EXPECT_FALSE(camera->IsZooming());

    // Whether a relative or an absolute zoom begins first, the picture does not leap, and returns to its size.
    for (const bool isRelativeFirst : {true, false}) {
        // The largest change between two frames, as a share of the factor before. Starting from 1
        // relies on the previous zooms being over, which the checks above and at the end of each
        // round make sure of.
        float step = 0, last = 1;
        for (int frame = 0; frame < 150; ++frame) {
            if (frame == 0) camera->AddZoomPattern(0.7f, 0.5f, 0.5f, 0.5f, isRelativeFirst);
            // At frame 40 the first zoom is through its 30 frames of approach and holds until
            // frame 60, so the two overlap. The second ends at frame 130, which leaves 20 of the
            // 150 frames to settle at 1.
            if (frame == 40) camera->AddZoomPattern(0.5f, 0.5f, 0.5f, 0.5f, !isRelativeFirst);
            Step();
            step = std::max(step, std::abs(camera->currentZoomFactor / last - 1));
            last = camera->currentZoomFactor;
        }
        EXPECT_LT(step, 0.08f);
        EXPECT_NEAR(last, 1, 0.001f);
    }

    // A hand-held camera with an empty zoom curve leaves the size of the view as it is.
    camera->AddActionCamPattern(2, 1, 0, true, {});
    Run(1);
    EXPECT_NEAR(view->size, 4, 0.01f);
}

TEST_F(CameraSystemTest, FollowsItsFocusAndReturns) {
    SceneObject* boss = Make("Boss");
    boss->SetPosition({5, 3, 0});
    // The approach takes 30 frames, so after 15 the view must be somewhere between the middle and
    // the boss at x = 5.
    camera->Focus(boss, 0.5f, 2, 1, false);
    Run(0.25f);
    EXPECT_GT(Place().x, 1);
    EXPECT_LT(Place().x, 4);
    const float onItsWay = Place().x;
    camera->Focus(boss, 0.5f, 2, 1, false);
    Step();
    EXPECT_GE(Place().x, onItsWay) << "asked again, it goes on from where it is";
    Run(1);
    EXPECT_NEAR(Place().x, 5, 0.01f);
    // The second request adds up to 3.5 s, or 210 frames. By now 241 have passed since it was
    // made, so the view is back at the middle.
    Run(3);
    EXPECT_NEAR(Place().x, 0, 0.05f);

    // An approach of 0 puts the view on the boss within one frame, hence the exact comparison.
    camera->Focus(boss, 0, -1, 0.5f, false);
    Step();
    EXPECT_EQ(Place(), Vec2(5, 3));
    engine::DestroyNow(boss);
    Run(1.5f);
    EXPECT_NEAR(Place().x, 0, 0.05f) << "there is nothing to follow any more";
}

// The largest distance over 50 frames is judged, because in a single frame the shaken view may
// happen to be near the middle. Afterwards the place must be exactly zero, so that shakes do not
// add up to a drift. Of the background only x is compared, as y goes on scrolling.
TEST_F(CameraSystemTest, ShakesLeaveNothingBehind) {
    camera->AddShakePattern(SHAKE_STRENGTH::STRONG, 1);
    float furthest = 0;
    for (int frame = 0; frame < 50; ++frame) {
        Step();
        furthest = std::max(furthest, glm::length(Place()));
    }
    EXPECT_GT(furthest, 0.1f);
    EXPECT_LE(furthest, 0.301f);
    Run(1);
    EXPECT_EQ(Place(), Vec2(0, 0));
    EXPECT_NEAR(camera->currentBackgroundPosition.x, 0, 0.0001f);
}

TEST_F(CameraSystemTest, ScrollsAndChangesItsSpeed) {
    const float before = camera->currentBackgroundPosition.y;
    Run(1);
    EXPECT_NEAR(camera->currentBackgroundPosition.y - before, 2, 0.01f);
    // Two changes running together multiply: 2 * 2 * 2 = 8. After 1.5 s both are at full strength,
    // and 3 s later, at 4.5 s, both have passed their 4 s and the level's own 2 is back.
    for (int i = 0; i < 2; ++i) camera->TemporarilyModifyBackgroundScrollSpeed(2, 1, 2, 1);
    Run(1.5f);
    EXPECT_NEAR(camera->GetLevelScrollSpeed(), 8, 0.001f);
    Run(3);
    EXPECT_NEAR(camera->GetLevelScrollSpeed(), 2, 0.001f);
    camera->ChangeBackgroundScrollSpeed(6, 1);
    // Halfway through the second that leads from 2 to 6 the speed is 4. The remaining half passes
    // below with scrolling off, which shows that the speed goes on changing while the background
    // stands.
    Run(0.5f);
    EXPECT_NEAR(camera->GetLevelScrollSpeed(), 4, 0.1f);

    camera->scrollingEnabled = false;
    const float stopped = camera->currentBackgroundPosition.y;
    Run(1);
    EXPECT_EQ(camera->currentBackgroundPosition.y, stopped);
    EXPECT_NEAR(camera->GetLevelScrollSpeed(), 6, 0.001f) << "clouds and wrecks drift on while the map stands still";
}

// The view size is half the height, so HIGH's 8 gives an area 16 high and MIDDLE's 5.6 gives 11.2.
// The edge at y = 8 belongs to the area, and z does not count, as the point at z = 50 shows.
TEST_F(CameraSystemTest, TheBattleAreaHasTheSizeOfTheAltitude) {
    area->UpdateMe();
    const float aspect = view->Aspect();
    EXPECT_NEAR(area->battleAreaBounds.Size().x, 16 * aspect, 0.001f);
    EXPECT_TRUE(area->IsInsideBattleArea({0, 8, 50}));
    EXPECT_FALSE(area->IsInsideBattleArea({0, 8.001f, 0}));
    EXPECT_TRUE(area->IsInsideBattleAreaExtended({0, 10.1f, 0}));
    EXPECT_EQ(area->RelativeHeightinBattleArea(0), 0.5f);
    EXPECT_NEAR(area->GetCorrespondingBattleAreaSize(&ALTITUDE::MIDDLE).y, 11.2f, 0.001f);

    // The reference position holds for a single UpdateMe(). Whoever wants the area to stay off the
    // middle has to set it again before every update.
    area->SetBattleAreaReferencePositionForThisFrame({3, 0, 0});
    area->UpdateMe();
    EXPECT_EQ(area->battleAreaBounds.center.x, 3);
    area->UpdateMe();
    EXPECT_EQ(area->battleAreaBounds.center.x, 0);
}

using TabletViewTest = BattleTest;

// The calls depend on their order, because the view remembers its side: a leader at 7.3 pulls it
// to about 2, at 0.5 it still stays there, and only at -0.5, across the middle, does it return to
// 0. For a leader at 12 it goes no further than about 3.56.
TEST_F(TabletViewTest, PansForALeaderNearASideAndComesBackAtTheMiddle) {
    Open({.record = "initialPlayerAltitudeEnum: HIGH", .isTablet = true});
    const auto viewWithLeaderAt = [&](float x) {
        // The plane is put back before every step, so that its own flight cannot carry it away
        // during the 240 frames.
        for (int frame = 0; frame < 240; ++frame, Step()) PlayerPlane()->object->SetPosition({x, 0, 0});
        return CameraSystem::Instance()->gameCamera->object->Position().x;
    };
    EXPECT_EQ(viewWithLeaderAt(5), 0);
    EXPECT_NEAR(viewWithLeaderAt(7.3f), 2, 0.2f);
    EXPECT_NEAR(viewWithLeaderAt(0.5f), 2, 0.2f);
    EXPECT_NEAR(viewWithLeaderAt(-0.5f), 0, 0.2f);
    EXPECT_NEAR(viewWithLeaderAt(12), 3.56f, 0.1f);

    // A window that was widened shows all of the battle area.
    engine::Screen::width = engine::Screen::height * 7 / 3;
    EXPECT_NEAR(viewWithLeaderAt(-12), 0, 0.1f);
    EXPECT_NEAR(viewWithLeaderAt(12), 0, 0.1f);
}

TEST_F(TabletViewTest, PansEvenlyWithALeaderWhoFliesOn) {
    Open({.record = "initialPlayerAltitudeEnum: HIGH", .isTablet = true});
    float before = 0;
    int moves = 0, halts = 0;
    for (float x = 0; x < 8; x += 0.1f) {
        PlayerPlane()->object->SetPosition({x, 0, 0});
        Step();
        const float now = CameraSystem::Instance()->gameCamera->object->Position().x;
        // std::exchange hands back the old position and stores the new one, so comparing and
        // remembering are one step. Frames at rest count as halts only after the first move, since
        // the view may wait until the leader comes near the side.
        if (std::exchange(before, now) != now) ++moves;
        else if (moves > 0) ++halts;
    }
    EXPECT_GT(moves, 20);
    EXPECT_EQ(halts, 0);
}

// The view shrinks from HIGH to LOW and grows again while the leader stays far to one side. In
// every frame the plane must remain in the picture and the centre may move by no more than 0.1,
// which is 6 units a second. ASSERT stops at the first bad frame and names it.
TEST_F(TabletViewTest, GlidesAlongWithALeaderWhoDivesAndClimbsAtASide) {
    Open({.record = "initialPlayerAltitudeEnum: HIGH", .isTablet = true});
    Steer({20, 0});
    StepSeconds(2);
    const CameraSystem& camera = *CameraSystem::Instance();
    for (ALTITUDE* altitude : {&ALTITUDE::LOW, &ALTITUDE::HIGH}) {
        WingmanManager::Instance()->ChangeAltitude(altitude, 2, true, true);
        float before = camera.gameCameraBounds.center.x;
        for (int frame = 0; frame < 150; ++frame) {
            Step();
            ASSERT_TRUE(camera.gameCameraBounds.Contains2D(PlayerPlane()->object->Position())) << frame;
            ASSERT_NEAR(camera.gameCameraBounds.center.x, before, 0.1f) << frame;
            before = camera.gameCameraBounds.center.x;
        }
    }
}

} // namespace
