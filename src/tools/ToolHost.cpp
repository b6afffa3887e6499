/*
 * Keeps the developers' tools on one object that outlives scene changes. Open notes a tool's name,
 * and Tick makes the missing prefabs once a game or main menu exists. The camera tools take a
 * longer way: Open hooks into level loading, PrepareLevel copies the level and cuts the original
 * down, and when the timeline runs, Tick opens the tool's window on the uncut copy.
 */
#include "tools/ToolHost.h"

#include "content/ResourceUtil.h"
#include "database/events/EventData_Stage.h"
#include "database/events/EventData_Story.h"
#include "database/events/EventData_Units.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "tools/camera/CameraScript.h"
#include "tools/camera/CameraToolManager.h"
#include "tools/debug/Popup_DebugMenu.h"
#include "tools/diagnostics/CustomGUIStyles.h"
#include "tools/diagnostics/Monitors.h"

namespace Vask {

FIELDS(ToolHost, UpdateBaseMono)

namespace {

struct Tool {
    std::string_view name;
    const char* prefab;         // below Resource/Tools; null for a tool that ToolHost has code for
    bool needsLevel;
};

constexpr Tool tools[] = {
    {"balance", "Balance", true},
    {"camera", nullptr, true},
    {"camera-loop", nullptr, true},
    {"debug", nullptr, true},
    {"fps", "FrameRate", false},
    {"frametimes", "FrameTimes", false},
    {"input", "InputMonitor", false},
    {"map", nullptr, false},
    {"outlines", "Outlines", true},
    {"sounds", "SoundTester", false},
    {"target", "TargetMonitor", true},
};

const Tool* FindTool(std::string_view tool) {
    // Compares just the part before a colon, so "camera:3" finds "camera". Without a colon, find
    // returns npos and the whole name is compared.
    const auto found = std::ranges::find(tools, tool.substr(0, tool.find(':')), &Tool::name);
    return found == std::end(tools) ? nullptr : found;
}

SceneObject* MakeTool(std::string_view prefab, SceneObject* parent) {
    const auto* pattern = ResourceUtil::LoadResourcePrefab<engine::Template>(engine::ToText("Tools/", prefab));
    return pattern ? engine::Instantiate(pattern->Root(), parent) : nullptr;
}

template<class Record>
LevelBlockElement ElementWith(Record record, float delay) {
    LevelBlockElement element;
    element.event = std::make_shared<EventDataContainer>();
    element.event->eventData = std::make_shared<Record>(record);
    element.delay = delay;
    return element;
}

} // namespace

const char* ToolHost::Names() {
    // Built once and kept for the whole run, so the pointer returned stays valid.
    static const std::string names = [] {
        std::string text = "open a developers' tool, see docs/tools.md:";
        for (const Tool& tool : tools) text += engine::ToText(" ", tool.name, tool.name.starts_with("camera") ? "[:BLOCK]" : "");
        return text;
    }();
    return names.c_str();
}

bool ToolHost::Knows(std::string_view tool) { return FindTool(tool); }
bool ToolHost::NeedsLevel(std::string_view tool) { return Knows(tool) && FindTool(tool)->needsLevel; }

bool ToolHost::IsOpen(std::string_view name) {
    Ref host = Instance();
    return host && std::ranges::count(host->open, name) > 0;
}

void ToolHost::Open(std::string_view tool) {
    Ref host = Instance();
    if (!host) {
        // The name matters: when the game returns to its title, the loading screen destroys most objects, but none with
        // "_GlobalController" in its name.
        SceneObject* top = SceneObject::Make("Tools of the _GlobalController");
        engine::KeepAcrossScenes(top);
        host = top->Add<ToolHost>();
        top->Add<DebugOverlay>();
    }
    // Needs a name that Knows accepts, as the result of the lookup is used without a check for
    // null.
    const std::string_view name = FindTool(tool)->name;
    host->open.emplace_back(name);
    if (name == "map") LevelScreenManager::s_StartsWithCheats = true;
    if (!name.starts_with("camera")) return;
    // For "camera:3" this is "3". For plain "camera" the min stops at the end of the name and
    // leaves an empty text, which atoi reads as 0.
    const std::string number(tool.substr(std::min(name.size() + 1, tool.size())));
    // "camera-loop" without a number gets 2, because PrepareLevel leaves a level whole below 2. A
    // negative number becomes 0.
    host->cameraBlock = std::max(std::atoi(number.c_str()), name == "camera-loop" ? 2 : 0);
    // Keeps a hook that was set before and runs it first, so the cut is made on the level as that
    // hook leaves it. The host is checked on each call, since it may be gone by then.
    LevelLoadingHelper::wishes->changeLevel = [host, before = LevelLoadingHelper::wishes->changeLevel](LevelData& level) {
        if (before) before(level);
        if (host) host->PrepareLevel(level);
    };
}

void ToolHost::PrepareLevel(LevelData& level) {
    // The same level may come back already cut from an earlier start. Without its old blocks,
    // "camera:3" would cut two more blocks off each time.
    if (authoredLevel && authoredLevel->DBItemID == level.DBItemID) level.blocks = authoredLevel->blocks;
    authoredLevel = level.CopyForRun();
    // A number beyond the end means the last block, so at least one of the level's own blocks is
    // left.
    cameraBlock = std::min(cameraBlock, int(level.blocks.size()));
    if (cameraBlock < 2) return;
    EventData_CinematicBars bars;
    bars.allowSkipping = false;
    LevelBlockData opening;
    // Stands in for the start of the level, which is cut off below: without it nothing would start
    // the level or spawn the player.
    opening.elements = {ElementWith(EventData_LevelStart(), 0), ElementWith(EventData_PlayerSpawn(), 2), ElementWith(bars, 0)};
    // With cameraBlock 3 and five blocks, the first two go and blocks 3 to 5 stay. The opening
    // then takes index 0, and block 3 is at index 1.
    level.blocks.erase(level.blocks.begin(), level.blocks.begin() + cameraBlock - 1);
    level.blocks.insert(level.blocks.begin(), opening);
}

void ToolHost::Tick() {
    Ref game = GameController::Instance();
    if (!game && !MainMenuController::Instance()) return;       // the game's content is not loaded yet
    // Runs every tick, so a prefab tool that has gone is made again. The new object is named after
    // its prefab because Find looks for that name; otherwise each tick would add another.
    for (const std::string& name : open)
        if (const char* prefab = FindTool(name)->prefab; prefab && !object->Find(prefab))
            if (SceneObject* made = MakeTool(prefab, object)) made->name = prefab;

    // lastGame is set further down, once the timeline runs, so the debug keys do nothing while a
    // game is still starting.
    if (game && game == lastGame && IsOpen("debug")) ServeDebugMenu();
    // Lets each new game through once, when it is initialized and its timeline is active; after
    // that it equals lastGame.
    if (!game || game == lastGame || !game->isInitialized || !game->levelExecutionManager->GetExecutionIsActive()) return;
    lastGame = game;
    if (authoredLevel) OpenCameraTool();
}

void ToolHost::LateTick() {
    const auto* map = IsOpen("map") ? engine::FindAnywhere<LevelScreenManager>() : nullptr;
    if (!map) return;
    // The y is raised before each label is placed: on a screen 1000 high the labels are at 286,
    // 312 and so on.
    float y = float(engine::Screen::height) * 0.26f;
    for (const std::string& message : map->m_CheatMessages)
        engine::Overlay::Get().Label({float(engine::Screen::width) / 2 - 250, y += 26, 500, 24}, message, CustomGUIStyles::centeredText);
}

void ToolHost::ServeDebugMenu() {
    const GameState state = lastGame->currentGameState();
    if (engine::Input::WentDown(engine::Key::F2) && (state == GameState::GAMEPLAY || state == GameState::CUTSCENE)) lastGame->levelExecutionManager->SkipLevel();
    if (!engine::Input::WentDown(engine::Key::F1) || state != GameState::GAMEPLAY) return;
    PopupManager& popups = *lastGame->popupManager.Get();
    // Made at the first press of F1 and kept by the PopupManager, so later presses open the same
    // menu.
    if (SceneObject* menu = popups.popup_DebugMenu ? nullptr : MakeTool("DebugMenu", popups.object->Find("Stage"))) {
        popups.popup_DebugMenu = menu->Get<Popup_DebugMenu>();
        popups.popup_DebugMenu->Initalize();
    }
    lastGame->OpenDebugMenu();
}

void ToolHost::OpenCameraTool() {
    SceneObject* window = MakeTool("CameraTool", lastGame->object);
    if (!window) return;
    auto* tool = window->Get<CameraToolManager>();
    // The tool counts blocks from 0: "camera:3" passes 2, the place of that block in the uncut
    // level. It works on authoredLevel, so its events are stored there and not in the level being
    // played.
    tool->InitializeCameraTool(*authoredLevel, true, IsOpen("camera-loop"), std::max(cameraBlock - 1, 0));
    tool->OutputWritten.Add(this, &ToolHost::SaveCameraScript);
}

// Needs no parameter, as the tool has put the same events into authoredLevel before it raises
// OutputWritten.
void ToolHost::SaveCameraScript(const std::vector<CamEventObject>&) {
    const std::string path = engine::JoinPath(engine::DataFolder(), authoredLevel->DBItemName + ".camera.yaml");
    if (engine::WriteFileWhole(path, WriteCameraScript(*authoredLevel))) engine::LogInfo("The camera's events are in ", path);
}

} // namespace Vask
