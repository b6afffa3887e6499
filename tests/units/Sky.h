#pragma once

#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/AircraftData.h"
#include "engine/base/Files.h"
#include "support/game/TestResources.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "save/profile/SaveProfile.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"
#include "units/aircraft/Aircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/CollisionSystem.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

/// The battle of a level, with one kind of aircraft and a path straight up through the middle.
class Sky : public SceneTest {
protected:
    Sky() {
        using engine::Data;
        using namespace Vask;
        const Data collider = Data::Map{{"mainColliderRadius", 0.5}};
        OpenResources({{"Plane.prefab", "Template", Data::Map{{"components", Data::List{"DeathHandler"}}}},
                       {"Giant.prefab", "Template",
                        Data::Map{{"components", Data::List{Data::Map{{"Boss", Data::Map{{"bossDifficulty", int(GameDifficulty::EASY)}}}},
                                                            Data::Map{{"Boss", Data::Map{{"bossDifficulty", int(GameDifficulty::HARD)}}}}}}}},
                       {"Database/AircraftData/Plane.asset", "AircraftData",
                        Data::Map{{"DBItemID", "plane"}, {"aircraftPrefabPath", "Plane"}, {"radius", 0.5}, {"baseSpeed", 4},
                                  {"collisionDamage", 30},
                                  {"colliderData", Data::Map{{"colliderSketches", Data::List{collider}}}}}}});
        Database::DerivedDatabaseItemTypes->push_back(&engine::ClassOfType(typeid(AircraftData)));
        global->startFromMainMenu = true;
        global->InternalCurrentGameState = Vask::GameState::GAMEPLAY;
        user->selectedProfile = std::make_shared<Vask::SaveProfile>();
        user->selectedProfile->currentCampaign = std::make_shared<Vask::CampaignSaveData>();
        area->battleAreaBounds = area->battleAreaExtendedBounds = camera->gameCameraBounds = engine::Bounds(Vask::Vec3(0), Vask::Vec3(20));
        camera->cameraBoundsSquareExtents = 100;
        updates->Initialize();
        system->Initialize();

        game = Make<Vask::GameController>();
        game->activeBattleParticipants = Make<Vask::ActiveBattleParticipants>();
        game->activeBattleParticipants->SetInitialized();
        game->levelExecutionManager = Make<Vask::LevelExecutionManager>();
        game->levelExecutionManager->levelExecutionIsActive = game->levelExecutionManager->hasStarted = true;
        pool->Start(pool->InitializeAsync(nullptr));

        Vask::FlightPoint start, end;
        start.position = {0, -1};
        end.position = {0, 1};
        for (int i = 0; i <= 20; ++i) start.toNextPathPoint.push_back(engine::Lerp(start.position, end.position, float(i) / 20));
        start.nextPathPointIndex = 1;
        path.DBItemID = "up";
        path.startPoint[0].variant.resize(1);
        path.startPoint[0].variant[0].id = "straight";
        path.startPoint[0].variant[0].flightData = {start, end};
        auto paths = std::make_shared<RecordList>();
        paths->Add(&path);
        Database::Add(engine::ClassOfType(typeid(FlightPathData)), paths);
    }
    ~Sky() override { engine::RemovePath(engine::DataFolder()); }

    /// Of the axis; each text is a row with an x for every aircraft, the first row ahead.
    std::shared_ptr<Vask::SpawnUnitData> MakeSpawn(const std::vector<std::string>& rows) {
        auto spawn = std::make_shared<Vask::SpawnUnitData>();
        spawn->aircraftDataIDs = {std::string("plane")};
        spawn->isFaction = Vask::FACTION::AXIS;
        spawn->flightTypeDBItemID = std::string("up");
        spawn->flightVariantID = "straight";
        spawn->spaceBetweenPlanes = spawn->spaceBetweenSubformations = 0;
        spawn->formationCanvas.resize(49);
        for (std::size_t row = 0; row < rows.size(); ++row)
            for (std::size_t column = 0; column < rows[row].size(); ++column)
                spawn->formationCanvas[(6 - row) * 7 + column] = rows[row][column] == 'x';
        return spawn;
    }
    /// In play.
    Vask::FormationManager* Launch(const std::vector<std::string>& rows) {
        auto* formation = formations->GenerateFormation(MakeSpawn(rows));
        formations->ActivateFormation(formation, true);
        return formation;
    }

    Vask::GlobalController* global = Make<Vask::GlobalController>();
    Vask::UserProfile* user = Make<Vask::UserProfile>();
    Vask::BattleArea* area = Make<Vask::BattleArea>();
    Vask::CameraSystem* camera = Make<Vask::CameraSystem>();
    Vask::CollisionSystem* system = Make<Vask::CollisionSystem>();
    Vask::UpdateManager* updates = Make<Vask::UpdateManager>();
    Vask::AircraftPool* pool = Make<Vask::AircraftPool>();
    Vask::FormationPreloader* formations = Make<Vask::FormationPreloader>();
    Vask::GameController* game = nullptr;
    Vask::FlightPathData path;
};
