// A frame of a great battle: 200 aircraft in formations against 7, with all that moves, touches and hurts them.

#include "../Allocations.h"

#include "content/AssetBundleManager.h"
#include "core/GameController.h"
#include "core/GlobalController.h"
#include "core/UpdateManager.h"
#include "core/VaskTime.h"
#include "database/Database.h"
#include "engine/base/Files.h"
#include "engine/content/BundleFile.h"
#include "engine/object/Frame.h"
#include "engine/object/SceneObject.h"
#include "level/LevelExecutionManager.h"
#include "motion/FormationManager.h"
#include "motion/FormationPreloader.h"
#include "motion/MotionHandler.h"
#include "motion/SimpleFlightMotions.h"
#include "save/SaveProfile.h"
#include "save/UserProfile.h"
#include "units/ActiveBattleParticipants.h"
#include "units/AircraftPool.h"
#include "units/ColliderHandler.h"
#include "units/CollisionSystem.h"
#include "units/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "world/BattleArea.h"
#include "world/CameraSystem.h"

#include <benchmark/benchmark.h>

#include <filesystem>

using namespace Vask;
using engine::Data;

namespace {

template<class T>
T* Make(SceneObject* parent = nullptr) { return SceneObject::Make("Object", parent)->Add<T>(); }

/// Contents that have nothing but one kind of aircraft.
void OpenContent(const std::string& folder) {
    const Data collider = Data::Map{{"mainColliderRadius", 0.4}};
    engine::BundleWriter writer;
    writer.Add("Assets/Resource/Plane.prefab", "", "Template", Data::Map{{"components", Data::List{"SpriteRenderer"}}}, "");
    // The health is large beside the collision damage so that aircraft stay in play: a hit of 10
    // in each of 660 frames would take only 6,600 of 100,000.
    writer.Add("Assets/Resource/Database/AircraftData/Plane.asset", "", "AircraftData",
               Data::Map{{"DBItemID", "plane"}, {"aircraftPrefabPath", "Plane"}, {"radius", 0.4}, {"baseSpeed", 0.001},
                         {"baseHealth", 100000}, {"collisionDamage", 10},
                         {"aircraftQualityAttributes", Data::List{Data::Map{{"hardMod", 1.5}}}},
                         {"colliderData", Data::Map{{"colliderSketches", Data::List{collider}}}}}, "");
    const std::string bundles = folder + "/AssetBundles";
    engine::CreateFolder(bundles + "/BaseGame");
    // The file's name must also be the key under "manifests" below, because that is what ties the
    // list of assets to this bundle.
    engine::WriteFileWhole(bundles + "/BaseGame/basegame_assets_resources", writer.Finish());
    // Both lists have the same order. Each name is the path at the same position in `assets`
    // without "Assets/Resource/", and those paths are the ones given to `writer.Add`.
    const Data names = Data::List{"Plane.prefab", "Database/AircraftData/Plane.asset"};
    const Data assets = Data::List{"Assets/Resource/Plane.prefab", "Assets/Resource/Database/AircraftData/Plane.asset"};
    const Data manifest = Data::Map{{"Assets", assets}, {"Guids", names}};
    engine::WriteFileWhole(bundles + "/BundleContent.yaml",
                           engine::ToYaml(Data::Map{{"manifests", Data::Map{{"basegame_assets_resources", manifest}}}}));
    engine::SetContentFolder(folder);
    Database::DerivedDatabaseItemTypes->push_back(&engine::ClassOfType(typeid(AircraftData)));
    Make<AssetBundleManager>()->LoadResourceBundles();
}

// Builds a battle by hand instead of starting a level: first the content, then the controllers,
// the pool of aircraft, a flight path, the formations and the wingmen. After 60 frames that are
// not timed, the loop times whole calls of `Frame::Step`, and the counters compare the state
// before and after it.
void full_sky(benchmark::State& state) {
    engine::Frame::Reset();
    const std::string folder = std::filesystem::temp_directory_path() / "full_sky";
    OpenContent(folder);
    auto* global = Make<GlobalController>();
    global->startFromMainMenu = true;
    global->InternalCurrentGameState = GameState::GAMEPLAY;
    auto* user = Make<UserProfile>();
    user->selectedProfile = std::make_shared<SaveProfile>();
    user->selectedProfile->currentCampaign = std::make_shared<CampaignSaveData>();
    user->playerHealth = 1000000;
    auto* area = Make<BattleArea>();
    auto* camera = Make<CameraSystem>();
    // All three bounds are the same, so the battle area has no margin outside the camera's bounds.
    area->battleAreaBounds = area->battleAreaExtendedBounds = camera->gameCameraBounds = engine::Bounds(Vec3(0), Vec3(28, 16, 0));
    auto* contacts = Make<CollisionSystem>();
    auto* updates = Make<UpdateManager>();
    updates->Initialize();
    contacts->Initialize();
    auto* game = Make<GameController>();
    game->activeBattleParticipants = Make<ActiveBattleParticipants>();
    game->activeBattleParticipants->SetInitialized();
    game->levelExecutionManager = Make<LevelExecutionManager>();
    game->levelExecutionManager->levelExecutionIsActive = true;
    auto* pool = Make<AircraftPool>();
    pool->Start(pool->InitializeAsync(nullptr));
    // Five formations of 49 places have room for 245 aircraft, more than the 200 that are wanted.
    // The loop below fills four of them with 196 and puts the last 4 into the fifth.
    constexpr int formationCount = 5, places = 49, enemyCount = 200;
    // The pool is filled with all 200 enemies before any formation is made. The ID must be the
    // `DBItemID` that `OpenContent` has written, because the result is dereferenced at once.
    pool->GenerateNewPoolObject(*pool->TranslateAircraftID("plane"), enemyCount, true);
    auto* formations = Make<FormationPreloader>();

    FlightPathData path;
    path.DBItemID = "up";
    FlightPoint start, end;
    start.position = {0, 0.2f};
    end.position = {0, 10};
    // The point in the middle has the same x as both ends, so the path is a straight line upwards.
    // Index 1 in the next line is the place of `end` in `flightData`.
    start.toNextPathPoint = {start.position, {0, 5}, end.position};
    start.nextPathPointIndex = 1;
    path.startPoint[0].variant.resize(1);
    path.startPoint[0].variant[0].id = "straight";
    path.startPoint[0].variant[0].flightData = {start, end};
    // The list refers to the local `path`, which therefore has to exist as long as frames are
    // stepped.
    GlobalController::flightPathData = std::vector<Ref<FlightPathData>>{&path};

    int enemies = 0;
    for (int i = 0; i < formationCount; ++i) {
        auto spawn = std::make_shared<SpawnUnitData>();
        spawn->aircraftDataIDs = {std::string("plane")};
        spawn->isFaction = FACTION::AXIS;
        // These two strings find the path made above: "up" is its `DBItemID`, and "straight" the
        // id of its only variant.
        spawn->flightTypeDBItemID = std::string("up");
        spawn->flightVariantID = "straight";
        // The formations stand 5.5 apart around the middle: -11, -5.5, 0, 5.5 and 11.
        spawn->spawnOffsetHorizontal = float(i - 2) * 5.5f;
        spawn->spaceBetweenPlanes = spawn->spaceBetweenSubformations = 0;
        spawn->formationCanvas.resize(places);
        // `enemies` keeps counting across the formations, which is what ends the filling at 200 in
        // the middle of the last one.
        for (int place = 0; place < places && enemies < enemyCount; ++place, ++enemies) spawn->formationCanvas[std::size_t(place)] = true;
        formations->ActivateFormation(formations->GenerateFormation(spawn), true);
    }
    for (int i = 0; i < 7; ++i) {
        auto* wingman = Make<Wingman>();
        // The seven wingmen stand in a row from x = -6 to x = 6, 2 apart.
        wingman->object->SetPosition({float(i - 3) * 2, 0, 0});
        wingman->Initialize(AircraftSetup{.faction = FACTION::PLAYER, .aircraftData = *pool->TranslateAircraftID("plane")});
        updates->RegisterForUpdate(wingman, UpdateType::UPDATE, UpdateCategory::PlayerAircraft, false);
        wingman->SetGotActivated(true);
    }
    // These frames let the battle get going, so that the work and allocations of its start are not
    // measured.
    for (int i = 0; i < 60; ++i) engine::Frame::Step();

    // This is a reference to the live list, so `health` and the "aircraft" counter see who is in
    // play at that moment. An aircraft that leaves the list takes its remaining health out of the
    // sum, which counts as lost: 90,000 would add 150 to each of 600 frames.
    const auto& enemiesInPlay = game->activeBattleParticipants->activeEnemyAircraft;
    const auto health = [&enemiesInPlay] {
        float sum = 0;
        for (const auto& enemy : enemiesInPlay) sum += enemy->GetCurrentHealth();
        return sum;
    };
    const float healthBefore = health();
    const std::size_t before = Allocations();
    int frames = 0;
    for (auto _ : state) {
        engine::Frame::Step();
        ++frames;
    }
    state.counters["allocations/frame"] = double(Allocations() - before) / frames;
    state.counters["aircraft"] = double(enemiesInPlay.size());
    state.counters["health lost/frame"] = double(healthBefore - health()) / frames;
    // The counters come first because they still read the aircraft of this battle.
    engine::Frame::Reset();
    engine::RemovePath(folder);
}

// The fixed number makes each run measure the same stretch of the battle. Otherwise a faster
// machine would get further into it, where a different number of aircraft may be left.
BENCHMARK(full_sky)->Unit(benchmark::kMillisecond)->Iterations(600);

} // namespace
