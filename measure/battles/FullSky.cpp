// Measures whole frames of motion, colliders, contacts and health, with 200 enemies in formations and 7 friendly aircraft that
// fly into them.

#include "../GameContent.h"

#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "database/units/AircraftData.h"
#include "engine/app/Frame.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "motion/formations/SubFormation.h"
#include "motion/motions/AreaMotion.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/CollisionSystem.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace Vask;
using engine::Data;

namespace {

// 8 formations of 25 make the 200 enemies.
constexpr int formationCount = 8, aircraftInEach = 25, friends = 7;
// Huge beside the collision damage of 10 set below, so that the sky stays full while frames are
// measured.
constexpr int endlessHealth = 10'000'000;

template<class T>
T* Make() { return SceneObject::Make("Manager")->Add<T>(); }

// Files a record under its class. The list is given the record's address, and the caller goes on
// owning the record, so it must live as long as the database is in use.
template<class T>
void AddRecord(T& record) {
    auto list = std::make_shared<RecordList>();
    list->Add(&record);
    Database::Add(engine::ClassOfType(typeid(T)), list);
}

/// Returns a flight path that circles without end. (0, 0) is the middle of the battle area, and its edges are at -0.5 and
/// 0.5.
FlightPoint Circle(Vec2 center, float radius) {
    constexpr int samples = 60;
    FlightPoint point;
    point.position = center + Vec2(radius, 0);
    // The path consists of this one point, so its loop leads from the point back to itself.
    point.nextLoopPointIndex = 0;
    point.totalLoopCount = 1'000'000;
    // Runs to `samples` inclusive: the 61st point lies at the full angle, where the first one
    // lies, and closes the circle.
    for (int i = 0; i <= samples; ++i) {
        const float angle = 2 * engine::Pi * float(i) / samples;
        point.toNextLoopPoint.push_back(center + Vec2(std::cos(angle), std::sin(angle)) * radius);
    }
    return point;
}

// Sets up the managers that a battle needs, without loading a level, and sends the aircraft up. It
// owns the records `plane` and `path`, whose addresses the database holds, so it must outlive the
// frames that are stepped.
class Sky {
public:
    Sky() {
        Database::UnloadDatabase();
        OpenTemplate("Plane", Data::Map{{"name", "Plane"}});
        Make<GlobalController>()->startFromMainMenu = true;
        GlobalController::Instance()->InternalCurrentGameState = GameState::GAMEPLAY;
        auto* user = Make<UserProfile>();
        user->selectedProfile = std::make_shared<SaveProfile>();
        user->selectedProfile->currentCampaign = std::make_shared<CampaignSaveData>();
        user->playerHealth = endlessHealth;
        auto* area = Make<BattleArea>();
        area->battleAreaBounds = area->battleAreaExtendedBounds = Make<CameraSystem>()->gameCameraBounds = {Vec3(0), Vec3(28, 16, 1)};
        Make<CollisionSystem>()->Initialize();
        Make<UpdateManager>()->Initialize();
        auto* game = Make<GameController>();
        game->activeBattleParticipants = Make<ActiveBattleParticipants>();
        game->activeBattleParticipants->SetInitialized();

        // The same word serves as the ID by which Launch asks for the aircraft and as the path of
        // the template opened above.
        plane.DBItemID = plane.aircraftPrefabPath = "Plane";
        plane.radius = 0.4f;
        plane.baseSpeed = 4;
        plane.baseHealth = endlessHealth;
        plane.collisionDamage = 10;
        // Not 1, because the squad destroys every aircraft with a hardMod of 1 by ramming it, however much health it has.
        plane.aircraftQualityAttributes.emplace_back().hardMod = 1.5f;
        plane.colliderData.colliderSketches.emplace_back().mainColliderRadius = 0.4f;
        path.DBItemID = "Path";
        // Gives each formation its own circle, with the id that Launch passes on. For i = 5 the
        // centre is (0.08, 0.1). The leftmost circle, i = 0, has its centre at x = -0.32 and
        // reaches -0.57, a little beyond the edge; the rightmost, i = 7, reaches 0.49.
        for (int i = 0; i < formationCount; ++i)
            path.startPoint[0].variant.push_back(
                {.name = "Round", .flightData = {Circle({0.08f * float(i - 4), 0.1f * float(i % 3 - 1)}, 0.25f)}, .id = std::to_string(i)});
        AddRecord(plane);
        AddRecord(path);
        auto* formation = Make<FormationManager>();
        formation->subFormationPrefab = Make<SubFormation>();
        GlobalController::formationPrefab = formation->object;
        auto* pool = Make<AircraftPool>();
        pool->Start(pool->InitializeAsync(nullptr));
        // Makes the aircraft of all formations in advance, before the first Launch.
        pool->GenerateNewPoolObject(plane, formationCount * aircraftInEach, true);
        for (int i = 0; i < formationCount; ++i) Launch(std::to_string(i));
        for (int i = 0; i < friends; ++i) AddFriend();
    }

private:
    // Sends up one formation on the given variant of the path. It names aircraft and path by their
    // IDs, so both records must be in the database by now.
    void Launch(const std::string& variant) {
        auto spawn = std::make_shared<SpawnUnitData>();
        spawn->aircraftDataIDs = {std::string("Plane")};
        spawn->isFaction = FACTION::AXIS;
        spawn->flightTypeDBItemID = std::string("Path");
        spawn->flightVariantID = variant;
        spawn->formationCanvas.resize(49);
        // Fills from the back: of the 49 cells, 24 to 48 are taken, one for each aircraft, and 0
        // to 23 stay empty.
        std::fill_n(spawn->formationCanvas.rbegin(), aircraftInEach, true);
        preloader->ActivateFormation(preloader->GenerateFormation(spawn), true);
    }
    // Builds a friend without the pool, so it has to register the aircraft for updates itself.
    // Activation comes last, when data, updates and motion are in place.
    void AddFriend() {
        auto* aircraft = Make<Wingman>();
        aircraft->Initialize(AircraftSetup{.faction = FACTION::PLAYER, .aircraftData = plane});
        UpdateManager::Instance()->RegisterForUpdate(aircraft, UpdateType::UPDATE, UpdateCategory::PlayerAircraft, false);
        // In the coordinates that Circle uses, these corners span the whole battle area, so the
        // friends cross the enemies' circles.
        aircraft->motionHandler->RegisterBehaviour(std::make_shared<AreaMotion>(aircraft, Vec2(-0.5f), Vec2(0.5f), FACING::ANGLE, 90));
        aircraft->SetGotActivated(true);
    }

    AircraftData plane;
    FlightPathData path;
    FormationPreloader* preloader = Make<FormationPreloader>();
};

void FullSky(benchmark::State& state) {
    engine::Frame::Reset();
    const auto sky = std::make_unique<Sky>();
    // These frames are not timed. They give the formations time to arrive and meet the friends.
    for (int i = 0; i < 3000; ++i) engine::Frame::Step();
    for (auto _ : state) engine::Frame::Step();
    // `sky` is destroyed only at the end of the function, so its records still exist during this
    // reset.
    engine::Frame::Reset();
}
// With a fixed count, each run times the same stretch of the battle, frames 3,001 to 3,600,
// however fast the machine is.
BENCHMARK(FullSky)->Name("200 enemies in formations, without drawing")->Iterations(600);

} // namespace
