/*
 * Draws diagnostic views over the game, plays test sounds and writes to the log. The views are
 * drawn anew in each LateTick; OutlineDisplay and BalanceDisplay read the game's singletons and
 * skip the frame if one that they check is absent. The build's version is read from disk once and
 * then kept. The stopwatch has one start time for the whole program, so a start must come before
 * each stop.
 */
#include "tools/diagnostics/Monitors.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioSource.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/drops/DropManager.h"
#include "tools/diagnostics/CustomGUIStyles.h"
#include "units/contacts/CollisionSystem.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/background/BackgroundObjectsManager.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <chrono>
#include <filesystem>
#include <sstream>

namespace Vask {

FIELDS(DetectUnknownControllerMappings, Component)
FIELDS(AudioTester, Component, clips)
FIELDS(OutlineDisplay, Component)
FIELDS(BalanceDisplay, Component)
FIELDS(DebugOverlay, UpdateBaseMono)
FIELDS(DebugColor, Component)
FIELDS(RecompileCheck, Component)

using engine::Overlay;
using engine::ToText;

void DetectUnknownControllerMappings::LateTick() {
    constexpr int axes = 28, buttons = 20;
    const auto show = [](int column, int row, const std::string& name, const char* state) {
        // The shared style is constant, so a copy takes the box and the colour.
        engine::OverlayStyle style = CustomGUIStyles::labelStyleSorting;
        style.isBoxed = true;
        if (*state) style.color = {0.5f, 1, 0.4f, 1};
        Overlay::Get().Label({float(10 + 150 * column), float(engine::Screen::height - 120 - 17 * row), 145, 17}, ToText(" ", name, ": ", state), style);
    };
    for (int i = 0; i < axes; ++i) {
        // Axes are numbered from 1 but buttons from 0. The text is also the name under which the
        // axis is read, so changing it changes more than the label.
        const std::string name = ToText("Axis ", i + 1);
        const float value = engine::Input::Axis(name);
        show(0, i, name, value > 0 ? "positive" : value < 0 ? "negative" : "");
    }
    // Counts on the codes of the pad buttons following PadButton0 without a gap.
    for (int i = 0; i < buttons; ++i) show(1, i, ToText("Button ", i), engine::Input::IsHeld(engine::Key(int(engine::Key::PadButton0) + i)) ? "pressed" : "");
}

Routine AudioTester::PlayOn() {
    std::vector<Ref<engine::AudioSource>> sources;
    while (!clips.empty()) {
        // Uses a source that has finished and adds one only if all are still playing. With clips
        // of about a second, four or five sources are enough.
        auto free = std::ranges::find_if(sources, [](const auto& source) { return !source->IsPlaying(); });
        // The insertion can move the list's elements, so the search result must be replaced by the
        // new place.
        if (free == sources.end()) free = sources.insert(free, object->Add<engine::AudioSource>());
        (*free)->clip = clips[std::size_t(engine::Random::Looks().Int(0, int(clips.size())))];
        (*free)->Play();
        // Gives control back to the game between two clips; without a wait the loop would never
        // leave the frame.
        co_await engine::RealSeconds(0.25);
    }
}

static Color ColorOfOutline(ColliderType type) {
    switch (type) {
    case ColliderType::PLAYER:
    case ColliderType::SENSOR_PLAYER: return {0, 1, 0, 1};
    case ColliderType::AIRCRAFT: return {1, 0, 0, 1};
    case ColliderType::PROJECTILE: return {1, 0, 1, 1};
    case ColliderType::SPECIAL: return {0, 0, 1, 1};
    default: return {1, 1, 1, 1};
    }
}

void OutlineDisplay::LateTick() {
    Ref game = GameController::Instance();
    Ref cameras = CameraSystem::Instance();
    Ref contacts = CollisionSystem::Instance();
    // The outlines are only drawn while the level's timeline runs.
    if (!game || !cameras || !contacts || !game->levelExecutionManager->GetExecutionIsActive()) return;
    Overlay& overlay = Overlay::Get();
    const auto seen = [&](Vec2 place) { return Vec2(cameras->gameCamera->WorldToScreen(Vec3(place, 0))); };
    const auto between = [](Vec2 from, Vec2 to) { return engine::Rect{from.x, from.y, to.x - from.x, to.y - from.y}; };
    // The width of one world unit on the screen, to scale the radii: if x = 0 lands at pixel 960
    // and x = 1 at 1000, a radius of 2 becomes 80 pixels.
    const float pixelsPerUnit = seen({1, 0}).x - seen({0, 0}).x;

    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    // One pixel inside the area, so that the frame can still be seen when the area fills the
    // screen.
    overlay.Box(between(seen(area.Min()) + 1.0f, seen(area.Max()) - 1.0f), {1, 1, 0, 1});
    for (const Collider* collider : contacts->Registered()) {
        overlay.Circle(seen(collider->currentMainCollider), collider->currentMainColliderRadius * pixelsPerUnit, ColorOfOutline(collider->colliderType));
        for (const SubCollider& box : collider->subCollider) {
            // A box is a corner and two edge vectors, so it may be turned. Each pass of the loop
            // draws one edge from the corner in blue, then goes on from its end to the far corner
            // in black; two passes give all four sides.
            const Vec2 corner = box.currentBottomLeft, far = corner + box.currentRightDirection + box.currentUpDirection;
            for (const Vec2& edge : {box.currentRightDirection, box.currentUpDirection}) {
                overlay.Line(seen(corner), seen(corner + edge), {0, 0, 1, 1});
                overlay.Line(seen(corner + edge), seen(far), {0, 0, 0, 1});
            }
        }
    }
    // These shapes lie in the map's coordinates and must be brought into the battle's before the
    // camera can place them.
    const auto onMap = [&](Vec2 place) { return seen(LevelBackgroundLooper::PlaceInBattle(Vec3(place, 0))); };
    for (const BackgroundObjectsManager::OverlayShape& shape : game->backgroundObjectsManager->DrawOverlay()) {
        const engine::Rect box = between(onMap(shape.center - shape.size / 2.0f), onMap(shape.center + shape.size / 2.0f));
        // A round shape takes its radius from the width alone: a box 80 pixels wide gives 40.
        if (shape.isRound) overlay.Circle(onMap(shape.center), box.width / 2, shape.color);
        else overlay.Box(box, shape.color);
    }
}

void BalanceDisplay::LateTick() {
    Ref game = GameController::Instance();
    Ref squad = WingmanManager::Instance();
    if (!game || !squad || !squad->leader) return;
    const LevelExecutionManager& timeline = *game->levelExecutionManager;
    // Both indices count from 0 and are shown from 1, so block 2 with element 4 reads 3/5. Half of
    // the width of 290 is taken off the middle to centre the label.
    Overlay::Get().Label({float(engine::Screen::width) / 2 - 145, float(engine::Screen::height) - 34, 290, 24},
                         ToText("health ", squad->leader->healthHandler->hp, "   power-up ", game->dropManager->GetCurrentPowerupScore(), "   wave ",
                                timeline.GetCurrentBlockIndex() + 1, "/", timeline.GetCurrentElementIndex() + 1),
                         CustomGUIStyles::centeredText);
}

// The build writes version.txt beside the program, with a line for each field.
const VersionControlInfo& VersionControl::GetVersionControlInfo() {
    // The first call runs the lambda and later calls return the same object, so the reference
    // stays valid and a changed file is not noticed until the next start.
    static const VersionControlInfo info = [] {
        std::error_code unknown;
        // On Linux this link leads to the running program, so the file is found from any working
        // folder. With the error code, a failure gives an empty path instead of an exception, and
        // the file is then looked for in the working folder.
        const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", unknown);
        std::istringstream lines(engine::ReadFile(program.parent_path() / "version.txt", 4096).value_or(""));
        VersionControlInfo read;
        // This is the order of the lines in the file, not that of the struct, which has Node
        // before Branch. It must match what the build writes. Lines that are missing leave their
        // fields empty.
        for (std::string* field : {&read.Revision, &read.Branch, &read.Node, &read.User, &read.Date, &read.BuildUser}) std::getline(lines, *field);
        return read;
    }();
    return info;
}

void DebugOverlay::LateTick() {
    const VersionControlInfo& version = VersionControl::GetVersionControlInfo();
    Overlay::Get().Label({6, 2, 600, 16}, ToText(version.Revision, " ", version.Node, " ", version.Branch, " ", version.Date), CustomGUIStyles::boldStyle);
}

void DebugColor::OnFirstTick() { engine::LogInfo("<color=green>Hi</color>: <b><color=red> was geht?</color></b>"); }

static engine::Static<std::optional<std::chrono::steady_clock::time_point>> stopwatchStart;

void VaskDiagnostics::StopwatchStart() {
    // The first start time is kept, so the running measurement is not disturbed.
    if (*stopwatchStart) engine::LogError("Stopwatch is already running");
    else *stopwatchStart = std::chrono::steady_clock::now();
}

void VaskDiagnostics::StopwatchStop(std::string_view label) {
    // Takes the start time and clears it in one step, so that the next start is accepted and a
    // second stop logs an error.
    const auto start = std::exchange(*stopwatchStart, std::nullopt);
    if (!start) return engine::LogError("Stopwatch has not been started for ", label);
    // Cuts to whole milliseconds: 1234.9 ms are logged as 1.234 seconds.
    const auto taken = std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - *start);
    engine::LogInfo(label, " took: ", double(taken.count()) / 1000, " seconds.");
}

} // namespace Vask
