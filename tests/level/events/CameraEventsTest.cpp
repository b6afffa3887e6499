#include "core/time/VaskTime.h"
#include "level/events/camera/Event_CamFocus.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/Aircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {
using CameraEventsTest = BattleTest;
}

TEST_F(CameraEventsTest, EachDoesItsWorkAndTakesItsTime) {
    const auto zoom = [] { return CameraSystem::Instance()->currentZoomFactor; };
    const auto height = [] { return CameraSystem::Instance()->currentCameraPosition.y; };
    const struct {
        const char* event;
        float (*look)();
        float after, sees, lasts;
    } rows[] = {
        {"EventData_CamZoom: {zoomFactor: 2, zoomInAndOut: true, eventDuration: 3, eventTransitionIn: 1, eventTransitionOut: 1}", zoom, 1.5f, 0.5f, 3},
        {"EventData_ActionCam: {eventDuration: 2, includeCamZoom: true, zoomFramesX: [0, 1], zoomFramesY: [1, 2]}", zoom, 1.9f, 0.5f, 3.1f},
        {"EventData_CamShake: {eventDuration: 1}", zoom, 1, 1, 1.5f},
        {"EventData_CamScroll: {speed: 9, eventDuration: 2}", [] { return CameraSystem::Instance()->GetLevelScrollSpeed(); }, 2, 9, 2},
        {"EventData_CamFocus: {focusType: SPAWN, focusOffset: [0, 1], eventDuration: 4, eventTransitionIn: 1, eventTransitionOut: 1}", height, 2.5f, 4, 4},
        {"EventData_FreehandCam: {freeHandSpeed: 2, freeHandCamPoints: [{camPositionY: -50}, {camPositionY: 4}, {camPositionX: 2, camPositionY: 4}]}", height, 2.9f, 4, 3},
        {"EventData_SlowMotion: {slowMoFactor: 0.25, duration: 3, eventTransitionIn: 0.5}", [] { return VaskTime::player.GetTimeScale(); }, 1, 0.25f, 3},
        {"EventData_SlowMotion: {setting: Gameplay, duration: 2}", [] { return VaskTime::player.GetTimeScale() - VaskTime::gameplayAndFX.GetTimeScale(); }, 1, 0.75f, 2},
        {"EventData_ScreenFade: {fadeInAndOut: true, eventDuration: 6, eventTransitionIn: 1, eventTransitionOut: 2}",
         [] { return ScreenEffects::Instance()->fadeOverlay->GetCurrentColor().a; }, 5, 0.5f, 6},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.event);
        Open();
        SpawnTarget("Dart", {0, 3});
        RunEvent(row.event);
        StepSeconds(row.after);
        EXPECT_NEAR(row.look(), row.sees, 0.08f * row.sees);
        EXPECT_NEAR(row.after + FinishTimeline(), row.lasts, 0.12);
    }
}

TEST_F(CameraEventsTest, AStopOfTimeHoldsCompanionsUntilItEnds) {
    Open();
    Aircraft* companion = Spawn("Dart", {3, 0}, "isFaction: PLAYER");
    MotionHandler& row = *companion->subFormation->motionHandler;
    row.SetUseBaseMotion(true);
    RunEvent("EventData_TimeStop: {setTimeStop: true, freezeAllNonWingman: true}");
    EXPECT_TRUE(companion->shootingHandler->IsShootingBlocked());
    EXPECT_FALSE(row.useBaseMotion());
    RunEvent("EventData_TimeStop: {freezeAllNonWingman: true}");
    EXPECT_FALSE(companion->shootingHandler->IsShootingBlocked());
    EXPECT_TRUE(row.useBaseMotion());
}

TEST_F(CameraEventsTest, TheCameraToolShowsAnObjectOfTheMapWhereTheCameraWillGo) {
    Open({.level = "LEVEL_ALLIES_04_01"});
    EventData_CamFocus focus;
    focus.focusObjectName = "GasLeak";
    const Vec2 preview(*Event_CamFocus::PlaceOf(focus));
    RunEvent("EventData_CamFocus: {focusObjectName: GasLeak, focusReturn: false}");
    Step(3);
    EXPECT_LT(glm::distance(preview, Vec2(CameraSystem::Instance()->currentCameraPosition)), 2);
}
