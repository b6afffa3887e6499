/*
 * Runs real battles from the built content without a window. Open resets the program, leaves its
 * wishes for the level loader, loads the game scene and steps frames until the players can fly;
 * PrepareLevel shapes the level through a callback on the way. After that a test spawns enemies,
 * runs events and moves fingers, and lets time pass with the Step methods. The plan stays in
 * `opened`, because the callback and BeginAgain need it later. Close ends the game and turns
 * unexpected errors in the log into test failures.
 */
#include "support/game/BattleTest.h"

#include "core/types/GameConstants.h"
#include "core/update/FrameOrder.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/app/App.h"
#include "engine/app/Frame.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/content/AssetKind.h"
#include "engine/content/Bundle.h"
#include "engine/content/Data.h"
#include "engine/content/Loading.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "flow/loading/LoadingScreen.h"
#include "input/Player.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "motion/formations/SubFormation.h"
#include "save/profile/UserProfile.h"
#include "tools/flight/ScreenPlaces.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"

#include <unistd.h>

using namespace Vask;
using engine::InputFeed;
using engine::ToText;

namespace {

// Separate fingers let a test steer, hold the trigger and tap a button at the same time.
enum Finger { SteeringFinger = 1, FiringFinger, TappingFinger };        // 0 is the finger of SceneTest::Touch

// Must equal the number of blocks that TakeOff writes, because WaitForBattle stops the timeline in
// the last of them.
constexpr int takeOffBlocks = 2;

/// Returns the folder of the built content, which lies beside the program.
std::string BuiltContent() {
    char program[4096] = {};
    // readlink does not end the text with a zero. The array is filled with zeros and its last byte
    // is held back, so the path is always terminated.
    if (readlink("/proc/self/exe", program, sizeof program - 1) < 0) return {};
    const std::string_view path = program;
    return ToText(path.substr(0, path.rfind('/')), "/content");
}

void StartProgram(bool isTablet) {
    engine::Application::SetHeadless(true);
    engine::Loading::SetSpread(false);
    // Fixed seeds give every run the same random numbers.
    engine::Random::Play().Seed(1);
    engine::Random::Looks().Seed(1);
    engine::Screen::width = isTablet ? 1024 : 1280;
    engine::Screen::height = isTablet ? 768 : 720;
    SetFrameOrder();
}

/// Returns the GUID of the plan's level. An empty sky stands in for the first level of its side, and keeps that level's music.
std::string LevelIdOf(const BattlePlan& plan) {
    const std::string first = ToText("LEVEL_", plan.side, "_01_01");
    // For an empty sky the first level of the Allies is the second choice, in case the content has
    // none for the plan's side.
    for (const std::string& name : plan.level.empty() ? std::vector<std::string>{first, "LEVEL_ALLIES_01_01"} : std::vector{plan.level})
        if (const engine::Asset* level = FindByEndOfPath(name, typeid(LevelData))) return level->guid;
    throw std::runtime_error("there is no level " + plan.level);
}

// Builds a blank level, copies over the few things that an empty sky keeps, and assigns the result
// to the same object, so that whoever holds the level sees the change.
void EmptyTheSky(LevelData& level, CampaignFaction side) {
    LevelData empty;
    empty.campaignSide = side;
    empty.prefabPath = ToText("OPEN_SEA_", side);
    for (auto text : {&LevelData::introName, &LevelData::outroName}) empty.*text = level.*text;
    for (auto pool : {&LevelData::gameplayPoolData, &LevelData::cActionPoolData, &LevelData::cQuietPoolData, &LevelData::stingsData})
        empty.*pool = level.*pool;
    empty.useStings = level.useStings;
    // Assigns the DatabaseItem part alone, so the level keeps what identifies it in the database
    // while its other fields stay blank.
    static_cast<DatabaseItem&>(empty) = level;
    level = empty;
}

FACTION EnemiesOf(const LevelData& level) { return level.campaignSide == CampaignFaction::ALLIES ? FACTION::AXIS : FACTION::ALLIES; }

/// Reads a list of blocks, or of the elements of a single block. Waves are enemies at the altitude where the level begins, unless
/// they say otherwise.
std::vector<LevelBlockData> ReadBlocks(std::string_view yaml, const LevelData& level) {
    engine::Problems problems;
    engine::Data list = engine::ParseYaml(yaml, "the test's timeline", problems).value_or(nullptr);
    // Broken YAML ends the test here with an exception, whereas a wrong field found by
    // ReadAuthored is reported as a failure and reading goes on.
    if (!problems.IsEmpty()) throw std::runtime_error(problems.Lines().front());
    if (list.IsNone()) return {};
    if (!list.IsList()) throw std::runtime_error("a timeline is a list");
    // The first item decides: if it has no `elements`, the whole list becomes the elements of one
    // block. A list of three events is thus one block, not three.
    if (list.Count() > 0 && !list.Items().front().Find("elements")) list = engine::Data::List{engine::Data::Map{{"elements", list}}};
    const engine::Data waves = engine::Data::Map{{"isFaction", ToText(EnemiesOf(level))},
                                                 {"altitudeEnum", ToText(level.initialPlayerAltitudeEnum)},
                                                 {"flightTypeDBItemID", "EnemyPaths"}};
    LevelData read;
    // Reads a whole level record, so that the defaults for waves stand beside the blocks, and
    // keeps just the blocks.
    return ReadAuthored(engine::ToYaml(engine::Data::Map{{"waves", waves}, {"blocks", list}}), read).blocks;
}

// Writes two blocks: a short level start, then the spawning of the players together with the HUD.
// Players take the first pilots of the campaign and wingmen the next ones, so one player with two
// wingmen gets pilots 1 and 2 of the list, counted from 0, as wingmen.
std::vector<LevelBlockData> TakeOff(const BattlePlan& plan, const LevelData& level) {
    const std::vector<WINGMAN_NAME> pilots = GameConstants::GetCampaignWingmanNames(level.campaignSide, true);
    if (plan.players + plan.wingmen > int(pilots.size())) throw std::runtime_error("a campaign has four pilots");
    std::string wingmen;
    for (int i = 0; i < plan.wingmen; ++i) wingmen += ToText(i ? ", " : "", pilots[std::size_t(plan.players + i)]);
    return ReadBlocks(ToText(R"(
        - elements: [EventData_LevelStart: {eventDuration: 0.1}]
        - elements:
            - EventData_PlayerSpawn: {startingPosition: [0, -0.25], wingmanCount: )", plan.wingmen, ", wingmanName: [", wingmen, R"(]}
            - EventData_ShowHUD:)"), level);
}

} // namespace

// ---- beginning and ending

void BattleTest::OpenContent() {
    // The content folder stays set between tests, so one program opens the bundles only once.
    if (engine::ContentFolder() == BuiltContent()) return;
    engine::SetContentFolder(BuiltContent());
    if (engine::ListFolder(engine::ContentFolder()).empty())
        throw std::runtime_error(ToText("there is no content in ", engine::ContentFolder(), "; ./test builds it"));
    engine::App::OpenAllBundles();
}

void BattleTest::StartAnew(bool isTablet) {
    // The first start in a test has nothing to close. A later one ends the running game first,
    // which also checks the log up to that point.
    if (std::exchange(hasStarted, true)) {
        Close();
        engine::ResetStatics();
    }
    OpenContent();
    StartProgram(isTablet);
}

// The order matters: StartAnew resets the statics, so the wishes must come after it, and they must
// be there before the scene loads. The plan's `prepare` runs when the scene exists, but before
// WaitForBattle steps its first frame.
void BattleTest::Open(BattlePlan plan) {
    StartAnew(plan.isTablet);
    opened = std::move(plan);
    LevelLoadingHelper::wishes = LevelWishes{.level = LevelIdOf(*opened),
                                             .difficulty = opened->difficulty,
                                             .players = opened->players,
                                             .changeLevel = [this](LevelData& level) { PrepareLevel(level); }};
    engine::Scenes::Load(opened->isTablet ? "GameScene_Tablet" : "GameScene_Phone", engine::Scenes::Alone);
    // Loading a scene reports nothing here, so a missing controller is the sign that it failed.
    if (!Game()) throw std::runtime_error("the game scene does not open");
    AddWays("StraightDown: [[0, 0.7], [0, -0.7]], StraightUp: [[0, -0.7], [0, 0.7]]");
    // These tutorial boxes would interrupt every battle in which enough enemies are shot down.
    UserProfile::Instance()->selectedProfile->shownTutorialBoxes = {TutorialType::POWER_UP, TutorialType::STELMAR_LEVEL};
    if (opened->prepare) opened->prepare();
    WaitForBattle();
}

// Without a take-off, WaitForBattle returns as soon as the level is running, so the state has to
// be switched to GAMEPLAY by hand.
void BattleTest::OpenWithoutPlayers(std::function<void()> prepare) {
    Open({.record = "initialPlayerAltitudeEnum: HIGH", .takeOff = false, .prepare = std::move(prepare)});
    StepUntil([&] { return Game()->levelExecutionManager->hasStarted; });
    Game()->SwitchGameState(GameState::GAMEPLAY);
}

// Goes from the general to the particular. The record is read before the blocks, because waves
// take their faction and altitude from the level, and `changeLevel` has the last word. A named
// level keeps its own blocks unless the plan brings a timeline, which then replaces them.
void BattleTest::PrepareLevel(LevelData& level) const {
    if (opened->level.empty()) EmptyTheSky(level, opened->side);
    ReadAuthored(opened->record, level);
    if (opened->level.empty() || !opened->timeline.empty()) {
        level.blocks = opened->takeOff ? TakeOff(*opened, level) : std::vector<LevelBlockData>();
        for (LevelBlockData& block : ReadBlocks(opened->timeline, level)) level.blocks.push_back(std::move(block));
    }
    if (opened->changeLevel) opened->changeLevel(level);
}

void BattleTest::WaitForBattle() {
    StepUntil([&] { return Game() && Game()->isInitialized && Game()->levelExecutionManager->levelExecutionIsActive; });
    if (!opened->takeOff) return;
    // A named level with its own timeline brings its own beginning, which may take long, hence the
    // patience of 180 seconds.
    if (!opened->level.empty() && opened->timeline.empty()) {
        StepUntil([&] { return State() == GameState::GAMEPLAY && Game()->IsPlayerMotionEnabled(); }, 180);
        return;
    }
    // Holds the timeline at the end of the take-off until no event runs any more.
    LevelExecutionManager& timeline = *Game()->levelExecutionManager;
    // Blocks count from 0, so this is index 1, the second block of the take-off, once the timeline
    // has moved past its first element.
    StepUntil([&] { return timeline.GetCurrentBlockIndex() == takeOffBlocks - 1 && timeline.GetCurrentElementIndex() > 0; });
    timeline.BlockExecution(true);
    StepUntil([&] { return State() == GameState::GAMEPLAY && !Game()->eventManager->eventsInQueue(); });
    StepSeconds(1);
    timeline.BlockExecution(false);
}

// Lifts all fingers and forgets the steering together. If the flag stayed set, the next Steer
// would move a finger that is no longer down.
void BattleTest::Leave() {
    InputFeed::ReleaseAll();
    isSteering = false;
    GlobalController::Instance()->LoadMainMenu();
    StepUntil([&] { return State() == GameState::MAIN_MENU && !LoadingScreen::Instance()->IsLoadingScreenActive(); });
}

void BattleTest::BeginAgain() {
    InputFeed::ReleaseAll();
    isSteering = false;
    Ref global = GlobalController::Instance();
    global->restartLevel = Game();
    global->LoadLevel(Database::FindItem(LevelLoadingHelper::wishes->level));
    // Waits for loading to begin first. Otherwise EnterLevel, which waits for it to end, could
    // pass at once.
    StepUntil([] { return LoadingScreen::Instance() && LoadingScreen::Instance()->IsLoading(); });
    EnterLevel();
    WaitForBattle();
}

void BattleTest::EnterLevel() {
    StepUntil([] { return !LoadingScreen::Instance()->IsLoading(); });
    StepUntil([this] {
        // Tries again every fifth frame, twelve times a second, until the loading screen has gone.
        if (engine::Time::frameCount % 5 == 0) Touch(Vec2(1));      // the screen may not take the first touches yet
        return !LoadingScreen::Instance()->IsLoadingScreenActive();
    });
}

void BattleTest::Close() {
    engine::Frame::Quit();
    engine::Application::RunQuitCallbacks();
    engine::Frame::Reset();
    // Comes after the quit callbacks, so that anything they save is removed, too, and the next
    // game finds no old profile.
    engine::RemovePath(engine::DataFolder());
    isSteering = false;

    std::map<std::string, int> errors;
    // Counts equal errors together, so that one repeated in many frames gives a single failure
    // with its number.
    for (const engine::LogLine& line : log.Lines())
        if (line.level == engine::LogLevel::Error) ++errors[line.text];
    // An expected error matches by a part of its text and excuses all errors that contain it. Its
    // presence is looked up in the log, not in the map, so two expectations may be met by the same
    // line.
    for (const std::string& expected : expectedErrors) {
        std::erase_if(errors, [&](const auto& error) { return error.first.find(expected) != std::string::npos; });
        if (!log.Has(engine::LogLevel::Error, expected)) ADD_FAILURE() << "No error in the log says: " << expected;
    }
    for (const auto& [text, count] : errors) ADD_FAILURE() << "Error in the log (" << count << " times): " << text;
    expectedErrors.clear();
    log.Clear();
}

void BattleTest::TearDown() { Close(); }

// ---- time

void BattleTest::StepSeconds(float seconds) { Step(int(seconds * 60 + 0.5f)); }

// Returns the game seconds that passed, 0 if the condition already holds. The condition is tested
// before the patience, so with a patience of 2 seconds it may still come true after exactly 120
// frames. The exception names the caller's line, which is why the other waiting methods pass their
// caller on.
float BattleTest::StepUntil(const std::function<bool()>& condition, float patience, Caller caller) {
    int frames = 0;
    for (; !condition(); ++frames) {
        if (float(frames) >= patience * 60)
            throw std::runtime_error(ToText(caller.file_name(), ":", caller.line(), ": still waiting after ", patience, " s, in ", State()));
        Step();
    }
    return float(frames) / 60;
}

float BattleTest::StepUntil(GameState state, float patience, Caller caller) {
    return StepUntil([&] { return State() == state; }, patience, caller);
}

float BattleTest::FinishTimeline(float patience, Caller caller) {
    const LevelExecutionManager& timeline = *Game()->levelExecutionManager;
    // The last block being over is not enough, because its events may still be running.
    const auto isOver = [&] { return timeline.GetCurrentBlockIndex() >= timeline.GetMaxBlocks() && !Game()->eventManager->eventsInQueue(); };
    return StepUntil(isOver, patience, caller);
}

// ---- who is there

GameController* BattleTest::Game() const { return GameController::Instance().Get(); }

// Also works while no controller exists, so that a wait can ask for the state at any time.
GameState BattleTest::State() const {
    Ref global = GlobalController::Instance();
    return global ? global->InternalCurrentGameState : GameState::INBETWEEN_LEVEL;
}

// Null for a slot without a player or a player without a plane; an index outside the slots throws.
PlayerAircraft* BattleTest::PlayerPlane(int index) const {
    const auto& player = GlobalController::Instance()->players.at(std::size_t(index));
    return player ? player->aircraft.Get() : nullptr;
}

// A pilot may fly as a wingman or as a player, so both are searched, and null means that neither
// has this name.
Wingman* BattleTest::PlaneOf(WINGMAN_NAME pilot) const {
    Ref wingmen = WingmanManager::Instance();
    for (const Ref<Wingman>& wingman : wingmen->allNPCWingmen)
        if (wingman->wingmanName == pilot) return wingman.Get();
    for (int i = 0; i < GlobalController::maxPlayers; ++i)
        if (PlayerPlane(i) && PlayerPlane(i)->wingmanName == pilot) return PlayerPlane(i);
    return nullptr;
}

// Returns a list of its own, so that KillEnemies can walk through it while the game changes the
// original.
std::vector<Aircraft*> BattleTest::Enemies() const {
    std::vector<Aircraft*> enemies;
    for (const Ref<Aircraft>& enemy : Game()->activeBattleParticipants->activeEnemyAircraft) enemies.push_back(enemy.Get());
    return enemies;
}

// ---- content of the test's own

void BattleTest::AddWays(std::string_view ways) {
    FlightPathData added;
    ReadAuthored(ToText("ways: {", ways, "}"), added);
    // Copies the ways into the record from which ReadSpawn's enemies take theirs, where they can
    // be chosen by name.
    for (const FlightVariant* way : added.GetAllFlightVariants()) Record<FlightPathData>("EnemyPaths").startPoint[0].variant.push_back(*way);
}

void BattleTest::AddTemplate(std::string_view resourcePath, std::string_view yaml) {
    engine::Problems problems;
    auto pattern = std::make_unique<engine::Template>();
    // The path `Units/Box` becomes `Assets/Resource/Units/Box.prefab`.
    pattern->path = ToText("Assets/Resource/", resourcePath, ".prefab");
    engine::AssetSource source{pattern->path, engine::ParseYaml(yaml, resourcePath, problems).value_or(nullptr), {}};
    if (!problems.IsEmpty()) throw std::runtime_error(problems.Lines().front());
    source.data.Set("name", engine::PathName(resourcePath));
    pattern->Read(source);
    // This bundle may be open more than once, and the game reads from the one that was opened last.
    const auto& bundles = engine::Bundle::All();
    const auto isResources = [](const engine::Bundle* bundle) { return bundle->Name().ends_with("basegame_assets_resources"); };
    (*std::find_if(bundles.rbegin(), bundles.rend(), isResources))->Add(std::move(pattern));
}

// ---- enemies and events

std::shared_ptr<SpawnUnitData> BattleTest::ReadSpawn(std::string_view fields) const {
    // Later steps override earlier ones: first a plain Dart that dives, then the enemy faction and
    // the altitude of the leader at this moment, and last the fields of the test.
    auto spawn = std::make_shared<SpawnUnitData>();
    ReadAuthored(R"({aircraftDataIDs: [Dart], flightTypeDBItemID: EnemyPaths, flightVariantID: Dive, formation: ["0"]})", *spawn);
    spawn->isFaction = EnemiesOf(*Game()->currentLevelData);
    spawn->altitudeEnum = ALTITUDE::GetEnumFromAltitude(WingmanManager::Instance()->leader->altitude);
    ReadAuthored(ToText("{", fields, "}"), *spawn);
    return spawn;
}

// Loads what a level loads for the enemies in its timeline, and spawns the formation.
FormationManager* BattleTest::Launch(std::shared_ptr<SpawnUnitData> spawn) {
    for (std::size_t i = 0; i < spawn->aircraftDataIDs.size(); ++i) {
        const AircraftData* record = AircraftPool::Instance()->TranslateAircraftID(spawn->aircraftDataIDs[i]);
        if (!record) throw std::runtime_error("there is no such aircraft");
        // Prepares enough projectiles for the number of aircraft of this type before the formation
        // exists.
        ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(*record, spawn->GetAircraftCount(int(i)));
    }
    Ref formations = FormationPreloader::Instance();
    // Gives the spawn data away, so the loop that reads it has to come first.
    FormationManager* formation = formations->GenerateFormation(std::move(spawn));
    formations->ActivateFormation(formation, true);
    return formation;
}

FormationManager* BattleTest::SpawnFormation(std::string_view fields) { return Launch(ReadSpawn(fields)); }

Aircraft* BattleTest::Spawn(std::string_view record, Vec2 place, std::string_view fields) {
    std::shared_ptr<SpawnUnitData> spawn = ReadSpawn(ToText("aircraftDataIDs: [", record, "], ", fields));
    // Set after the test's fields were read, so they cannot choose another way.
    spawn->flightVariantID = "StraightDown";
    Aircraft* aircraft = Launch(spawn)->GetAircrafts().at(0);
    Step();
    // Holds the aircraft's row of the formation in place, not the aircraft itself, so that it can be pushed and frozen as usual.
    aircraft->motionHandler->RemoveAllRelativeMotions();
    aircraft->subFormation->motionHandler->SetUseBaseMotion(false);
    // Moves the row in x and y and keeps its depth.
    aircraft->subFormation->object->SetPosition(Vec3(place, aircraft->subFormation->object->Position().z));
    Step(2);
    return aircraft;
}

Aircraft* BattleTest::SpawnTarget(std::string_view record, Vec2 place, std::string_view fields) {
    Aircraft* aircraft = Spawn(record, place, fields);
    // Takes effect only after the three frames that Spawn steps.
    aircraft->shootingHandler->forceBlockShooting = true;
    return aircraft;
}

void BattleTest::RunEvent(std::string_view event) {
    // The event has no `elements` of its own, so ReadBlocks wraps it into one block with one
    // element, which is why both indices are 0.
    LevelBlockData block = ReadBlocks(ToText("- {", event, " }"), *Game()->currentLevelData).at(0);
    Game()->eventManager->RenewEvents(block);
    Game()->eventManager->TriggerEvent(block.elements.at(0).event.get());
}

void BattleTest::Kill(Aircraft* aircraft) { aircraft->healthHandler->KillIt(nullptr, true); }

void BattleTest::KillEnemies() {
    for (Aircraft* enemy : Enemies()) Kill(enemy);
}

// ---- fingers

void BattleTest::Steer(Vec2 place) {
    // The first call puts the finger down and later ones move it. The place is where the plane
    // should go, and ScreenPlaces works out where the finger has to be for that.
    if (std::exchange(isSteering, true)) InputFeed::MoveFinger(SteeringFinger, ScreenPlaces::ToSteerTo(place));
    else InputFeed::PutFinger(SteeringFinger, ScreenPlaces::ToSteerTo(place));
}

void BattleTest::StopSteering() {
    // Does nothing if no finger is steering, so it may be called twice.
    if (std::exchange(isSteering, false)) InputFeed::LiftFinger(SteeringFinger);
}

void BattleTest::HoldFire(bool isHeld) {
    // The trigger must have a place on the screen, otherwise value() throws.
    if (isHeld) InputFeed::PutFinger(FiringFinger, ScreenPlaces::OfTrigger().value());
    else InputFeed::LiftFinger(FiringFinger);
}

void BattleTest::Tap(std::string_view objectName) {
    const SceneObject* object = engine::FindObject(objectName);
    if (!object) throw std::runtime_error(ToText("nothing active is called ", objectName));
    Tap(*object);
}

void BattleTest::Tap(const SceneObject& object) {
    InputFeed::PutFinger(TappingFinger, ScreenPlaces::Of(object).value());
    InputFeed::LiftFinger(TappingFinger);
    // Lets the game take in the tap before the test goes on, unlike Touch, which leaves the
    // stepping to the caller.
    Step(2);
}
