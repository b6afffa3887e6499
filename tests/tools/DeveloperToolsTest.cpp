/*
 * Runs the developer tools inside real battles and checks what they show, record and change.
 * OpenWith opens tools while a battle is being prepared; the camera tests then steer the view with
 * mouse and buttons, read the script that the tool wrote, and play it in a second battle or a
 * looped block to compare. Scene times count in frames from BeginScene, so that must come before
 * UntilScene. Views, script and tool are looked up afresh at each call, because opening another
 * battle replaces them.
 */
#include "tools/ToolHost.h"

#include "core/VaskUtil.h"
#include "engine/base/Files.h"
#include "engine/draw/Camera.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Overlay.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/PopupManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/profile/UserProfile.h"
#include "support/game/BattleTest.h"
#include "tools/camera/CameraToolManager.h"
#include "tools/debug/CheatHandler.h"
#include "tools/debug/DebugSkillHandler.h"
#include "tools/debug/Popup_DebugMenu.h"
#include "tools/diagnostics/FrameRate.h"
#include "tools/diagnostics/Monitors.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "world/camera/CameraSystem.h"

#include <gmock/gmock.h>

#include <regex>

using namespace Vask;
using engine::InputFeed;
using engine::Key;
using engine::PadControl;
using testing::Contains;
using testing::HasSubstr;

namespace {

class DeveloperToolsTest : public BattleTest {
protected:
    void OpenWith(std::vector<std::string> tools, BattlePlan plan = {}) {
        // This takes the place of any prepare in the plan. The names are copied because the
        // function runs later, within Open. A camera tool has to be the first name, and the list
        // must not be empty.
        plan.prepare = [tools] {
            for (const std::string& tool : tools) ToolHost::Open(tool);
            // The camera tool changes a level while it loads. This one is loaded already, so the test has to ask for the change.
            if (tools[0].starts_with("camera")) ToolHost::Instance()->PrepareLevel(*GlobalController::Instance()->levelDataToLoad.Get());
        };
        Open(plan);
        Step(2);
    }
    // Clicks a widget of the camera tool's window by its name, so the tool must be open. If
    // several share the name, the first one is taken.
    void Click(std::string_view name) {
        const engine::Rect place = engine::RectTransform::Of(*VaskUtil::GetChildrenByName(*Tool()->object, name).at(0)).WorldArea();
        InputFeed::PutFinger(engine::Touch::mouse, place.Center());
        Step();
        InputFeed::LiftFinger(engine::Touch::mouse);
        Step(2);
    }
    static CameraToolManager* Tool() { return engine::FindAnywhere<CameraToolManager>(); }
    // The tool's script lies in the data folder under the name of the current level. The result is
    // empty while nothing has been written.
    static std::string Script() {
        return engine::ReadFile(engine::JoinPath(engine::DataFolder(), GameController::Instance()->currentLevelData->DBItemName + ".camera.yaml")).value_or("");
    }
    /// Returns where the camera is, and how much it sees.
    static Vec3 View() { return {Vec2(CameraSystem::Instance()->gameCamera->object->Position()), CameraSystem::Instance()->gameCamera->size}; }
    // The time is absolute within the scene, not a further wait: UntilScene(6.5) ends 390 frames
    // after sceneStart, however many steps the input before it took.
    void UntilScene(float seconds) {
        StepUntil([&] { return engine::Time::frameCount - sceneStart >= std::int64_t(seconds * 60); });
    }
    void BeginScene() {
        StepUntil(GameState::CUTSCENE);
        sceneStart = engine::Time::frameCount;
    }

    // The value of frameCount when the cutscene was first seen; BeginScene sets it anew for each
    // battle.
    std::int64_t sceneStart = 0;
};

TEST_F(DeveloperToolsTest, TheMonitorsShowWhatGoesOn) {
    OpenWith({"balance", "outlines", "fps", "frametimes", "input", "sounds"});
    const engine::Overlay& overlay = engine::Overlay::Get();
    // Counted before the enemy is there, so that any increase comes after its spawn.
    const int shapes = overlay.ShapeCount();
    SpawnTarget("Dart", {0, 3});
    MovePad(PadControl::B, 1);
    Step(2);
    EXPECT_GT(overlay.ShapeCount(), shapes) << "its collider";
    EXPECT_THAT(overlay.Words(), Contains(" Button 1: pressed"));
    EXPECT_THAT(overlay.Words(), Contains(HasSubstr("health ")));
    EXPECT_TRUE(engine::FindAnywhere<AudioTester>()->object->Get<engine::AudioSource>());

    FPSCOUNTER* counter = engine::FindAnywhere<FPSCOUNTER>();
    // Frames of 0.02 seconds make 1 / 0.02 = 50 per second. Feeding many of them outweighs the
    // real frames counted before.
    for (int picture = 0; picture < 200; ++picture) counter->Count(0.02f);
    EXPECT_EQ(counter->text_fps->text, "FPS: 50.00");

    // Each press of the stick moves on to the next lock, so the order of these texts matters.
    for (const char* lock : {"35 fps Lock", "45 fps Lock", "60 fps Lock", "No fps Lock"}) {
        PressPad(PadControl::LeftStickPress);
        Step(2);
        EXPECT_THAT(overlay.Words(), Contains(lock));
    }
    // Q goes down through the feed and stays down, so that E is pressed while it is held.
    InputFeed::Press(Key::Q);
    Press(Key::E);
    PressPad(PadControl::RightStickPress);
    Step(2);
    EXPECT_TRUE(PlayerPlane()->healthHandler->debugMode);
    EXPECT_THAT(engine::ListFolder(engine::DataFolder()), Contains(HasSubstr("FrameAnalysis_Run_0_Start_")));
}

TEST_F(DeveloperToolsTest, RecordedCameraMovesPlayAsTheyWereMade) {
    // The scene lasts from the cinematic bars' coming to their going. The recorded elements go
    // between the two, and the delay belongs to the first.
    const auto scene = [](const std::string& delay, const std::string& more) {
        return "- {EventData_CinematicBars: {}, delay: " + delay + "}\n" + more + "- EventData_CinematicBars: {showBars: false}\n";
    };
    OpenWith({"camera"}, {.wingmen = 1, .timeline = scene("16", "")});
    BeginScene();
    std::vector<std::pair<float, Vec3>> seen;
    // Notes the view at a time of the scene, to be compared with the same time of the replay.
    const auto look = [&](float time) {
        UntilScene(time);
        seen.emplace_back(time, View());
    };
    look(0.9f);
    InputFeed::MoveMouse({900, 300});
    InputFeed::Press(Key::MouseRight);
    // The drag takes 51 frames, from 0.9 s to about 1.75 s of the scene, so it is over well before
    // the look at 3 s. These 100 pixels halve the visible size.
    for (int y = 300; y <= 400; y += 2, Step()) InputFeed::MoveMouse({900, y});
    InputFeed::Release(Key::MouseRight);
    look(3);
    EXPECT_NEAR(seen[1].second.z, seen[0].second.z / 2, 0.01f);

    InputFeed::Press(Key::LeftControl);
    InputFeed::PutFinger(engine::Touch::mouse, {900, 400});
    // With Control held, 121 frames of dragging to the left move the camera to the right. They end
    // about 5 s into the scene, before the look at 6.5 s.
    for (int x = 900; x >= 780; --x, Step()) InputFeed::MoveFinger(engine::Touch::mouse, {x, 400});
    InputFeed::ReleaseAll();
    look(6.5f);
    EXPECT_GT(seen[2].second.x, 0.5f);

    Click("ResetZoom");
    look(8);
    // These four clicks choose a wingman for the camera to focus on. At three frames each they
    // take 0.2 s, which leaves over a second before the look at 9.9 s.
    Click("Focus");
    Click("Kind");
    Click("WINGMAN");
    Click("Confirm");
    look(9.9f);
    UntilScene(13);
    // The shake comes after the last look, so it cannot disturb the compared views; the script is
    // searched for its strength instead.
    Click("HeavyShake");
    StepUntil(GameState::GAMEPLAY);

    // Read the script before the next Open, which starts with an empty data folder.
    const std::string script = Script();
    std::smatch remark;
    // The tool's remark names the delay that the scene's first element needs now that recorded
    // elements follow it.
    ASSERT_TRUE(std::regex_search(script, remark, std::regex("which gets `delay: ([0-9.]+)`"))) << script;
    EXPECT_THAT(script, HasSubstr("STRONG"));
    // No tool is opened this time, so the camera moves by the script alone.
    Open({.wingmen = 1, .timeline = scene(remark[1], script)});
    BeginScene();
    for (const auto& [time, view] : seen) {
        UntilScene(time);
        // The distance covers position and visible size together, since the third number of a view
        // is the size.
        EXPECT_LT(glm::distance(View(), view), 0.3f) << "at " << time << " s of\n" << script;
    }
    StepUntil(GameState::GAMEPLAY);
    EXPECT_NEAR(float(engine::Time::frameCount - sceneStart) / 60, 17, 1.5f) << "the scene is as long as before";
}

TEST_F(DeveloperToolsTest, AMoveBesideTheLastElementOfABlockPlaysWhereItWasMade) {
    // The leader's move is the last element of its block, and recorded lines are added behind it.
    // The end holds keys of the block itself, so it is indented less than the elements.
    const auto scene = [](const std::string& delay, const std::string& more, const std::string& end) {
        return "- elements:\n  - {EventData_CinematicBars: {}, delay: 1}\n"
               "  - {EventData_Move: {movedObjType: LEADER, targetPosition: [0, -0.3], eventDuration: 6}, delay: " + delay + "}\n" + more + "  " + end +
               "\n- elements: [{EventData_CinematicBars: {showBars: false}}]\n";
    };
    // Returns after how many seconds the camera has zoomed in, and after how many the next block begins.
    const auto watch = [&](float whole) {
        // Both times count from the call. The second adds the wait for the next block to the wait
        // for the zoom, since the two waits run one after the other.
        const int first = Game()->levelExecutionManager->GetCurrentBlockIndex();
        const float zoom = StepUntil([&] { return View().z < whole * 0.9f; });
        return Vec2(zoom, zoom + StepUntil([&] { return Game()->levelExecutionManager->GetCurrentBlockIndex() > first; }));
    };
    // The two conditions let the next block begin by different rules, and the recorded move must
    // keep its time under both.
    for (const std::string condition : {"AllDequeued", "None"}) {
        const std::string end = "delayCondition: " + condition + "\n  delayToNext: ";
        OpenWith({"camera"}, {.wingmen = 1, .timeline = scene("0", "", end + "8")});
        BeginScene();
        const float whole = View().z;
        UntilScene(5);
        // The leader's move starts 1 s into the scene and lasts 6 s, so a zoom at 5 s falls beside
        // it, with no later element in the block.
        InputFeed::TurnWheel(10);
        // Watching began 5 s into the scene, while the replay is watched from its start. A zoom
        // seen after 0.2 s therefore counts as 5.2 s.
        const Vec2 recorded = watch(whole) + 5.0f;
        std::string script = Script();
        std::smatch remark;
        // The first number is the new delay of the last element. The second is optional, and
        // without it the block keeps its 8 seconds.
        ASSERT_TRUE(std::regex_search(script, remark, std::regex("`delay: ([0-9.]+)`(?:.*`delayToNext: ([0-9.]+)`)?"))) << script;
        const std::string delay = remark[1], rest = remark[2].matched ? remark[2].str() : "8";
        // The script's first line is the remark, so it is cut off, and the rest is indented to fit
        // the block's list of elements.
        Open({.wingmen = 1, .timeline = scene(delay, "  " + script.substr(script.find('\n') + 1), end + rest)});
        BeginScene();
        EXPECT_LT(glm::distance(watch(whole), recorded), 0.6f) << condition << "\n" << script;
    }
}

TEST_F(DeveloperToolsTest, ALoopedBlockComesBackWithWhatWasRecorded) {
    // The tool is told to loop block 2, counted from one. Open returns before the first element,
    // so the test has to wait for the tool's window itself.
    OpenWith({"camera-loop:2"}, {.level = "LEVEL_ALLIES_01_01",
                                 .record = "blocks: [{elements: [EventData_LevelStart: {}]}, {elements: [{EventData_CamShake: {}, delay: 3}, {EventData_CamShake: {}, delay: 2}]}]",
                                 .takeOff = false});
    StepUntil([&] { return Tool() && Tool()->toolWindowCanvas->IsActive(); });
    StepSeconds(1);
    const float whole = View().z;
    // The left button goes down while the right one is still held, which must cancel the zoom and
    // leave no script.
    InputFeed::Press(Key::MouseRight);
    Step(2);
    InputFeed::PutFinger(engine::Touch::mouse, {900, 400});
    Step(2);
    InputFeed::ReleaseAll();
    Step(2);
    EXPECT_EQ(Script(), "") << "both buttons take a zoom back";

    InputFeed::TurnWheel(10);
    // The wheel is turned just once. The zoom to about half in later passes must therefore come
    // from the recording, and each new pass must start from exactly the original view.
    for (int pass = 0; pass < 3; ++pass) {
        StepUntil([&] { return View().z < whole * 0.51f; });
        StepUntil([&] { return View().z == whole; }, 60);
    }
    EXPECT_THAT(Script(), HasSubstr("# Block 2, below its element "));
    // The game counts blocks from zero, so this is the block that the script calls 2.
    EXPECT_EQ(Game()->levelExecutionManager->GetCurrentBlockIndex(), 1);
}

TEST_F(DeveloperToolsTest, ALoopedBlockWaitsForWhatWasMadeBesideItsLastElement) {
    OpenWith({"camera-loop:2"}, {.level = "LEVEL_ALLIES_01_01",
                                 .record = "blocks: [{elements: [EventData_LevelStart: {}]}, {elements: [{EventData_CinematicBars: {}, delay: 1}, EventData_CamShake: {eventDuration: 6}]}]",
                                 .takeOff = false});
    // The index falls back to 0 when the block starts over, which is how the test notices a new
    // pass. The 60 is the patience in seconds.
    const auto untilElement = [&](int index) { StepUntil([&] { return Game()->levelExecutionManager->GetCurrentElementIndex() == index; }, 60); };
    StepUntil([&] { return Tool() && Tool()->toolWindowCanvas->IsActive(); });
    const float whole = View().z;
    untilElement(1);
    // The shake is the last element and lasts 6 s, so the wheel turns while it is still running.
    StepSeconds(4);
    InputFeed::TurnWheel(10);
    Step(60);
    // From here on there is no more input. The next pass has to zoom by itself, again about 4 s
    // after its last element began; a loop that restarted as soon as that element was sent would
    // lose the move.
    untilElement(0);
    untilElement(1);
    EXPECT_NEAR(StepUntil([&] { return View().z < whole * 0.9f; }), 4, 0.5f) << Script();
}

TEST_F(DeveloperToolsTest, TheDebugMenuUpgradesWeaponsAndSwitchesSkills) {
    OpenWith({"debug"});
    StepUntil([] { return GameController::Instance()->currentGameState() == GameState::GAMEPLAY; });
    // The 20 frames after each key let the menu take it in before the next one.
    const auto press = [&](std::initializer_list<Key> keys) {
        for (Key key : keys) {
            Press(key);
            Step(20);
        }
    };
    const std::string weapon = CheatHandler::GetCurrentWeaponStateAsString();
    // The menu stays open from here on, so each list of keys goes on from the entry where the one
    // before it stopped. A new entry in the menu shifts them all.
    press({Key::F1, Key::UpArrow, Key::DownArrow, Key::Return});
    EXPECT_NE(CheatHandler::GetCurrentWeaponStateAsString(), weapon);

    press({Key::DownArrow, Key::DownArrow, Key::DownArrow, Key::DownArrow, Key::Return});
    EXPECT_TRUE(CheatHandler::IsLeaderImmortal());

    press({Key::DownArrow, Key::DownArrow, Key::Return, Key::RightArrow});
    auto* grid = engine::FindAnywhere<DebugSkillHandler>();
    ASSERT_TRUE(grid);
    // This is a reference to the live save data, so the state before the key is copied into
    // wasLearned and the reference shows the state after it.
    const SkillSaveData& saved = *UserProfile::Instance()->GetSpecificSkillSaveData(grid->m_SelectedWingman, grid->m_SkillColumns[1][0]->m_SkillLabel);
    const bool wasLearned = saved.skillUnlocked;
    press({Key::Return});
    EXPECT_NE(saved.skillUnlocked, wasLearned);

    Ref menu = GameController::Instance()->popupManager->popup_DebugMenu;
    // The first Escape closes only the skill grid, the second the menu, after which the battle
    // goes on.
    press({Key::Escape});
    EXPECT_TRUE(menu->popupIsActive && !grid->IsOn());
    press({Key::Escape});
    EXPECT_FALSE(menu->popupIsActive);
    EXPECT_EQ(GameController::Instance()->currentGameState(), GameState::GAMEPLAY);
}

} // namespace
