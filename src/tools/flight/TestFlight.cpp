/*
 * Turns the command line into a running test flight in two steps. The option handlers only note
 * wishes, partly in `wanted` and partly in the level loader's own wishes, and return false for a
 * value they refuse. Prepare then checks the level's name, opens the tools and builds one lasting
 * object with the components that the wishes call for. Handlers depend on each other through this
 * shared state, and some look at what earlier options have set, so their order can matter.
 */
#include "tools/flight/TestFlight.h"

#include "core/ScreenShapes.h"
#include "database/levels/LevelData.h"
#include "engine/app/Options.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/content/Bundle.h"
#include "engine/object/SceneObject.h"
#include "engine/text/Utf.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "frontend/demo/DemoMainMenuController.h"
#include "skills/pilot/SkillTrial.h"
#include "tools/ToolHost.h"
#include "tools/debug/MotorMeter.h"
#include "tools/flight/BossPreview.h"
#include "tools/flight/CampaignRun.h"
#include "tools/flight/FlightGauges.h"
#include "tools/flight/FlightRecorder.h"
#include "tools/flight/SkillBarrage.h"
#include "tools/flight/TestPilot.h"
#include "tools/flight/Trouble.h"
#include "tools/menus/MenuShortcut.h"

#include <charconv>
#include <cstdio>

namespace Vask {

namespace {

// Filled by the handlers and read in Prepare. An empty optional, an empty string or 0 means that
// the option was not given, so defaults elsewhere stay in force.
struct Wanted {
    bool showsMotors = false;
    bool opensLevel = false;                // without going through the menus
    std::string level;
    std::vector<std::string> tools;
    std::optional<PilotAim> pilot;
    int reactionFrames = 0;
    InputStyles steering = InputStyles::NONE;
    std::optional<CampaignFaction> campaign;
    std::string aircraft;
    bool hasChosenSkills = false;
    std::optional<float> barragePause;
    std::optional<Trouble::Plan> trouble;
    std::optional<MenuWish> menu;
};
engine::Static<Wanted> wanted;

// Called by options that make sense only inside a level. After --campaign it does nothing, since a
// campaign has to pass through the menus.
void OpenLevelDirectly(engine::Options& options) {
    if (wanted->campaign) return;
    wanted->opensLevel = true;
    const bool isTablet = IsTabletScreen(engine::Display::PictureFor({options.width, options.height}));
    // A scene that has been chosen already is kept. The picture's shape decides only when there is
    // none.
    if (options.scene.empty()) options.scene = isTablet ? "GameScene_Tablet" : "GameScene_Phone";
}

bool SetDemo(engine::Options& options, std::string_view) {
    DemoMainMenuController::isWanted = true;
    // The assignment also gives the return value, true, which accepts the option.
    return options.isKeyboardPad = true;
}

// LEVEL_DEMO belongs to the game's demo, so that name turns on all of the demo: its number of lives, no skills, and its menu
// after the level. That menu takes only a game pad, so the keyboard acts as one.
bool SetLevel(engine::Options& options, std::string_view name) {
    wanted->level = name;
    if (name == "LEVEL_DEMO") SetDemo(options, "");
    OpenLevelDirectly(options);
    return !name.empty();
}

bool SetDifficulty(engine::Options& options, std::string_view name) {
    OpenLevelDirectly(options);
    // FromName also knows the name of NONE, which means that nothing was chosen, so it is refused
    // here.
    return engine::FromName(engine::ToUpper(name), LevelLoadingHelper::wishes->difficulty) &&
           LevelLoadingHelper::wishes->difficulty != GameDifficulty::NONE;
}

bool SetPilot(engine::Options& options, std::string_view aim) {
    // The demo goes through its own menu, so the pilot must not skip it. This sees only a --demo
    // that was handled before.
    if (!DemoMainMenuController::isWanted) OpenLevelDirectly(options);
    // emplace makes the value first, and FromName then writes the parsed aim into it.
    return engine::FromName(engine::ToUpper(aim), wanted->pilot.emplace());
}

bool SetReaction(engine::Options&, std::string_view frames) {
    const auto end = std::from_chars(frames.begin(), frames.end(), wanted->reactionFrames).ptr;
    // The whole text must be a number, so 12 passes and 12x does not. Zero has to be refused
    // because TestPilot divides by this number to find the frames in which it looks around.
    return end == frames.end() && wanted->reactionFrames > 0;
}

bool SetSteering(engine::Options&, std::string_view style) { return engine::FromName(engine::ToUpper(style), wanted->steering); }

bool SetCampaign(engine::Options& options, std::string_view side) {
    // A campaign begins with the menus. An option such as --players may have chosen a level's scene before, which is undone here.
    options.scene.clear();
    return engine::FromName(engine::ToUpper(side), wanted->campaign.emplace());
}

bool SetAircraft(engine::Options&, std::string_view name) { return !(wanted->aircraft = name).empty(); }

bool SetPlayers(engine::Options& options, std::string_view count) {
    OpenLevelDirectly(options);
    // The length is checked first because the comparison is one of text: "10" also lies between
    // "1" and "4".
    if (count.size() != 1 || count < "1" || count > "4") return false;
    LevelLoadingHelper::wishes->players = count.front() - '0';
    return true;
}

bool SetSkills(engine::Options& options, std::string_view skills) {
    OpenLevelDirectly(options);
    // Keeps Prepare from replacing this choice with the skills of the level.
    wanted->hasChosenSkills = true;
    return SkillTrial::current->Read(skills);
}

bool SetBarrage(engine::Options& options, std::string_view seconds) {
    OpenLevelDirectly(options);
    // The loader holds a single function for changing the level. --phase sets the same one, so
    // whichever option is handled last decides.
    LevelLoadingHelper::wishes->changeLevel = [](LevelData& level) { SkillBarrage::Prolong(level, 30); };
    return std::from_chars(seconds.begin(), seconds.end(), wanted->barragePause.emplace()).ec == std::errc();
}

bool SetTrouble(engine::Options& options, std::string_view seedOrList) {
    OpenLevelDirectly(options);
    return wanted->trouble.emplace().Read(seedOrList);
}

// Makes the wish on first use, so that --menu and --side can come in either order and fill the
// same one.
MenuWish& WantedMenu() { return wanted->menu ? *wanted->menu : wanted->menu.emplace(); }

bool SetMenu(engine::Options&, std::string_view name) { return !(WantedMenu().screen = name).empty(); }

bool SetSide(engine::Options&, std::string_view name) { return engine::FromName(engine::ToUpper(name), WantedMenu().side); }

bool SetLanguage(engine::Options&, std::string_view name) {
    return engine::FromName(engine::ToUpper(name), LevelLoadingHelper::wishes->language.emplace());
}

bool SetPhase(engine::Options&, std::string_view index) {
    if (index.size() != 1 || index < "0" || index > "9") return false;
    // Copies the digit's value into the function, which runs only later, when the level is at
    // hand. Whether the boss has such a phase is not checked here.
    LevelLoadingHelper::wishes->changeLevel = [phase = index.front() - '0'](LevelData& level) { BeginAtBossPhase(level, phase); };
    return true;
}

bool AddTool(engine::Options& options, std::string_view tool) {
    // Tools that work without a level leave the start in the menus.
    if (ToolHost::NeedsLevel(tool)) OpenLevelDirectly(options);
    wanted->tools.emplace_back(tool);
    return ToolHost::Knows(tool);
}

// Each row holds the name, the placeholder for its value, the help text and the handler. An option
// without a value has nullptr as its placeholder.
const engine::Option options[] = {
    {"--level", "NAME", "start in this level, such as LEVEL_ALLIES_01_01", SetLevel},
    {"--difficulty", "easy|normal|hard", "difficulty of the level or campaign", SetDifficulty},
    {"--phase", "N", "skip to this phase of the level's boss; the first is 0; one more than the last shows how the boss is destroyed", SetPhase},
    {"--players", "1|2|3|4", "number of players in the level or campaign", SetPlayers},
    {"--skills", "none|level|all|LIST", "skills lent to the squad. level: what a player has by that level, the default with --level; LIST: SKILL[:RANK] for player 1, PILOT=SKILL[:RANK] or PILOT=all for others, with commas", SetSkills},
    {"--pilot", "win|tour|lose", "the computer flies. win: fights to win; tour: cannot die; lose: fires and never steers", SetPilot},
    {"--reaction", "FRAMES", "the computer pilot looks at the battle every so many frames: 4 without this option; people take 12 to 24", SetReaction},
    {"--steering", "direct|relative|joystick_normal|joystick_big", "how the computer pilot steers; without this option, as the player has chosen in the game", SetSteering},
    {"--campaign", "allies|axis", "the computer plays the whole campaign, from the first start through the menus to the credits", SetCampaign},
    {"--aircraft", "NAME", "aircraft of the first player, such as Prism; in a --campaign only once the player owns that aircraft", SetAircraft},
    {"--trouble", "SEED|LIST", "with --pilot: disturb the flight with random pauses, deaths, skips and restarts; a LIST repeats those of an earlier flight, see docs/tools.md", SetTrouble},
    {"--tool", "NAME", ToolHost::Names(), AddTool},
    {"--barrage", "SECONDS", "players use a random skill every SECONDS; all blocks of the level's timeline but the first and the last two are played 30 times", SetBarrage},
    {"--demo", nullptr, "play the demo, with its own saves and the keyboard as a game pad", SetDemo},
    {"--menu", "NAME", "start in this menu or screen, such as Title, Game or LevelMap; docs/menus.md lists them", SetMenu},
    {"--side", "allies|axis", "side for --menu", SetSide},
    {"--language", "NAME", "language of the game: english, german, french, spanish, italian or japanese; the save keeps it", SetLanguage},
    {"--motor-meter", nullptr, "show how the pads rumble", [](engine::Options&, std::string_view) { return wanted->showsMotors = true; }},
};

// Looks up the ID that belongs to the wanted name and hands it to the loader. It goes through all
// levels even after a match, collecting their names for the message in case there is none.
bool ChooseLevel() {
    std::string names;
    for (engine::Bundle* bundle : engine::Bundle::All()) {
        for (const LevelData* level : bundle->LoadAll<LevelData>()) {
            names += " " + level->DBItemName;
            if (level->DBItemName == wanted->level) LevelLoadingHelper::wishes->level = level->DBItemID;
        }
    }
    if (!LevelLoadingHelper::wishes->level.empty()) return true;
    std::fprintf(stderr, "There is no level %s, only:%s\n", wanted->level.c_str(), names.c_str());
    return false;
}

} // namespace

// The span points into a static array, so it stays valid after the call.
std::span<const engine::Option> TestFlight::Options() { return options; }

void TestFlight::Prepare() {
    // Nothing else is set up after this. Exit code 2 sets a wrong name apart from a failed flight,
    // for which TestPilot quits with 1.
    if (!wanted->level.empty() && !ChooseLevel()) return engine::Application::Quit(2);
    // A level opened by name would otherwise start without the skills a player has by then. An
    // explicit --skills and the demo keep their own rules.
    if (!wanted->level.empty() && !wanted->hasChosenSkills && !DemoMainMenuController::isWanted) SkillTrial::current->squad = SkillTrial::Squad::ByLevel;
    // Done before the tools and components are made, so that they already find the demo's folder
    // in force.
    if (DemoMainMenuController::isWanted) engine::SetDataFolder(engine::JoinPath(engine::DataFolder(), "demo"));
    for (const std::string& tool : wanted->tools) ToolHost::Open(tool);
    SceneObject* object = SceneObject::Make("Test flight");
    // Without this the recorder and the pilot would be lost at the next change of scene.
    engine::KeepAcrossScenes(object);
    object->Add<FlightRecorder>();
    if (wanted->showsMotors) SceneObject::Make("Motor meter", object)->Add<MotorMeter>();
    // A level opened directly passes the menus by, so the wish for one is dropped then.
    if (wanted->menu && !wanted->opensLevel) MenuShortcut::Take(*wanted->menu);
    object->Add<FlightGauges>();
    if (wanted->barragePause) object->Add<SkillBarrage>()->pause = *wanted->barragePause;
    // A campaign needs the computer pilot too, even without --pilot, and then it flies to win.
    if (wanted->pilot || wanted->campaign) {
        auto* pilot = object->Add<TestPilot>();
        pilot->aim = wanted->pilot.value_or(PilotAim::WIN);
        // A run ends with its level only if the level was opened directly. A campaign and the demo's menu go on.
        pilot->endsRun = !wanted->campaign && wanted->opensLevel;
        // 0 means that no --reaction was given, so the pilot keeps its own default.
        if (wanted->reactionFrames) pilot->reactionFrames = wanted->reactionFrames;
        // NONE makes the pilot leave the player's chosen steering alone.
        pilot->steering = wanted->steering;
        // Being inside this block, --trouble takes effect only together with a pilot.
        if (wanted->trouble) {
            // Random deaths and skips say nothing about how well the pilot flies. So a win and a
            // defeat both count as success, and the run gets 54000 frames instead of 36000.
            pilot->takesAnyEnd = true;
            auto* trouble = object->Add<Trouble>();
            trouble->plan = *wanted->trouble;
            trouble->pilot = pilot;
        }
    }
    // In a campaign the aircraft goes to CampaignRun instead, because the player may not own it
    // yet at the start.
    if (!wanted->campaign) LevelLoadingHelper::wishes->aircraft = wanted->aircraft;
    if (wanted->campaign) {
        auto* run = object->Add<CampaignRun>();
        run->side = *wanted->campaign;
        run->aircraft = wanted->aircraft;
        // Without --players the wish may be 0, which becomes 1 here, while 3 stays 3.
        run->players = std::max(LevelLoadingHelper::wishes->players, 1);
        // NONE would overwrite the default difficulty of the campaign, so only a real choice is
        // passed on.
        if (const GameDifficulty wish = LevelLoadingHelper::wishes->difficulty; wish != GameDifficulty::NONE) run->difficulty = wish;
    }
}

} // namespace Vask
