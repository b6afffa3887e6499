/*
 * Plays battles and checks that neither the plane nor the view of it suffers near the edges of the
 * screen. Each test opens a battle, steers to a point and lets time pass; a point stays in force
 * over the steps that follow until the next Steer. Two of the tests open a fresh battle for each
 * value they try, so that no run starts from where the last one ended.
 */
#include "support/game/BattleTest.h"

#include "core/time/VaskTime.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "hud/HUDManager.h"
#include "input/Player.h"
#include "motion/motions/PlayerMotion.h"
#include "story/dialogue/DialogueBox.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;

namespace {

class PlayfieldTest : public BattleTest {};

TEST_F(PlayfieldTest, WhoSpeaksMakesWayForTheSquad) {
    Open({.timeline = "- {talk: Dorran, text: T_CAMPAIGN_ALLIES_01_01_TEXT_02, for: 8}"});
    const DialogueBox& box = *Game()->hudManager->dialogueBox;
    StepUntil([&] { return box.dialogueIsActive; });
    // Read anew at each call, since the alpha changes while the plane comes down.
    const auto opacity = [&] { return box.dialogueBoxBackground->object->Get<engine::CanvasGroup>()->alpha; };
    StepSeconds(1);
    EXPECT_EQ(opacity(), 1);
    Steer({0, -4.7f});
    StepSeconds(2);
    EXPECT_LT(PlayerPlane()->object->Position().y, -4) << "the whole screen is theirs";
    EXPECT_LT(opacity(), 0.3f);
}

TEST_F(PlayfieldTest, AFingerBeyondAnEdgeStopsNeitherFlightNorDash) {
    const auto place = [&] { return Vec2(PlayerPlane()->object->Position()); };
    for (const float y : {0.0f, -7.0f}) {
        SCOPED_TRACE(y);
        Open();
        Steer({-6, 0});
        StepSeconds(1);
        Steer({-6, y});
        StepSeconds(1);
        Steer({6, y});
        StepSeconds(0.5f);
        EXPECT_GT(place().x, -1.5f);
        StepSeconds(2);
        // Two seconds at the same point come first, so that the distance below is the dash's own
        // and not the rest of the flight.
        const Vec2 start = place();
        GlobalController::Instance()->players[0]->playerMotion->MakeDash(0.25f);
        StepSeconds(0.25f);
        EXPECT_GT(glm::distance(place(), start), 3);
    }
}

TEST_F(PlayfieldTest, WhoLeadsFourAtTheLowerEdgeDashesAwayFromIt) {
    Open({.players = 4});
    // The last two points lie only 0.2 apart, so the final steering is a slight push further down.
    for (float y : {0.0f, -5.4f, -5.6f}) {
        Steer({0, y});
        StepSeconds(2);
    }
    const Vec3 start = PlayerPlane()->object->Position();
    GlobalController::Instance()->players[0]->playerMotion->MakeDash(0.25f);
    StepSeconds(0.25f);
    EXPECT_GT(glm::distance(PlayerPlane()->object->Position(), start), 3);
}

TEST_F(PlayfieldTest, ADiveKeepsWhoIsAtItsSideInThePicture) {
    for (const float timeScale : {1.0f, 0.3f}) {
        SCOPED_TRACE(timeScale);
        Open({.wingmen = 3, .record = "initialPlayerAltitudeEnum: HIGH"});
        Steer({-13, 0});
        StepSeconds(2);
        VaskTime::player.ChangeTimeScale(timeScale, -1, -1);
        WingmanManager::Instance()->ChangeAltitude(&ALTITUDE::LOW, 2, true, true);
        // The place is tested before every step, so even a single frame outside the picture fails
        // and is named.
        for (int frame = 0; frame < 120; ++frame, Step())
            ASSERT_TRUE(CameraSystem::Instance()->gameCameraBounds.Contains2D(PlayerPlane()->object->Position())) << frame;
    }
}

} // namespace
