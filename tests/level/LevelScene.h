#pragma once

#include "core/update/UpdateManager.h"
#include "database/Database.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/base/Files.h"
#include "engine/object/ClassInfo.h"
#include "support/game/TestResources.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/formations/FormationPreloader.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/PilotSystem.h"
#include "support/SceneTest.h"
#include "units/aircraft/Aircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <initializer_list>

/// All that a level needs to run, without pictures. Its enemies are planes that fly straight up through the middle.
class LevelScene : public SceneTest {
protected:
    LevelScene() {
        using engine::Data;
        OpenResources({{"Plane.prefab", "Template", Data::Map{{"name", "Plane"}}}});
        user->selectedProfile = std::make_shared<Vask::SaveProfile>();
        user->selectedProfile->currentCampaign = std::make_shared<Vask::CampaignSaveData>();
        global->startFromMainMenu = true;
        updates->Initialize();
        participants->Initialize();
        battleArea->Formations = Make("Formations");
        battleArea->battleAreaBounds = {Vask::Vec3(0), Vask::Vec3(25.6f, 16, 100)};
        battleArea->battleAreaExtendedBounds = {Vask::Vec3(0), Vask::Vec3(31, 20, 100)};
        plane.DBItemID = plane.aircraftPrefabPath = "Plane";
        plane.baseSpeed = 3;
        plane.radius = 0.5f;
        path.DBItemID = "Path";
        path.startPoint[0].variant = {{.name = "Up", .flightData = StraightUp(), .id = "Up"}};
        AddRecord(plane);
        AddRecord(path);
        level.DBItemID = "Level";
        level.initialPlayerAltitudeEnum = Vask::ALTITUDE_ENUM::HIGH;
        game = MakeGame();
        game->currentLevelData = &level;
    }
    ~LevelScene() override { engine::RemovePath(engine::DataFolder()); }

    template<class T>
    static void AddRecord(T& record) {
        auto list = std::make_shared<Vask::RecordList>();
        list->Add(&record);
        Vask::Database::Add(engine::ClassOfType(typeid(T)), list);
    }

    // ---- elements of the timeline
    template<class Record>
    static Vask::LevelBlockElement Event(Record record, float delay = 0) {
        Vask::LevelBlockElement element;
        element.delay = delay;
        element.event = std::make_shared<Vask::EventDataContainer>();
        element.event->eventData = std::make_shared<Record>(std::move(record));
        return element;
    }
    /// A row of planes.
    static Vask::LevelBlockElement Planes(int count, float delay = 0) {
        Vask::LevelBlockElement element;
        element.delay = delay;
        element.spawnUnit = std::make_shared<Vask::SpawnUnitData>();
        element.spawnUnit->SetupDefaultFormationCanvas();
        element.spawnUnit->formationCanvas.assign(49, false);
        for (int i = 0; i < count; ++i) element.spawnUnit->formationCanvas[std::size_t(28 + i)] = true;
        element.spawnUnit->aircraftDataIDs = {"Plane"};
        element.spawnUnit->flightTypeDBItemID = "Path";
        element.spawnUnit->flightVariantID = "Up";
        element.spawnUnit->isFaction = Vask::FACTION::AXIS;
        return element;
    }

    static Vask::LevelBlockData Block(std::vector<Vask::LevelBlockElement> elements,
                                      std::vector<Vask::LevelBlockData::LevelBlockCondition> conditions = {}) {
        Vask::LevelBlockData block;
        block.elements = std::move(elements);
        block.conditions = std::move(conditions);
        return block;
    }

    // ---- playing
    /// Sets the level up and waits until its first element has run.
    void Begin() {
        aircraftPool->Start(aircraftPool->InitializeAsync(&level));
        Step();
        preloader->Start(preloader->InitializeAsync(&level));
        events->Initialize(&level);
        timeline->Initialize();
        for (int frame = 0; frame < 100 && !timeline->hasStarted; ++frame) Step();
        ASSERT_TRUE(timeline->hasStarted);
    }
    void StepSeconds(float seconds) { Step(int(seconds * 60 + 0.5f)); }
    std::size_t EnemyCount() const { return participants->activeEnemyAircraft.size(); }
    void KillEnemies() {
        const auto all = participants->activeEnemyAircraft;
        for (const auto& enemy : all) enemy->healthHandler->KillIt(nullptr, true);
    }

    Vask::AircraftData plane;
    Vask::FlightPathData path;
    Vask::LevelData level;
    Vask::GlobalController* global = Make<Vask::GlobalController>();
    Vask::UserProfile* user = Make<Vask::UserProfile>();
    Vask::UpdateManager* updates = Make<Vask::UpdateManager>();
    Vask::BattleArea* battleArea = Make<Vask::BattleArea>();
    Vask::AircraftPool* aircraftPool = Make<Vask::AircraftPool>();
    Vask::FormationPreloader* preloader = Make<Vask::FormationPreloader>();
    Vask::PilotSystem* pilots = Make<Vask::PilotSystem>();
    Vask::WingmanManager* wingmen = Make<Vask::WingmanManager>();
    Vask::ActiveBattleParticipants* participants = Make<Vask::ActiveBattleParticipants>();
    Vask::CameraSystem* camera = Make<Vask::CameraSystem>();
    Vask::EventManager* events = Make<Vask::EventManager>();
    Vask::LevelExecutionManager* timeline = Make<Vask::LevelExecutionManager>();
    Vask::GameController* game = nullptr;

private:
    static std::vector<Vask::FlightPoint> StraightUp() {
        Vask::FlightPoint start, end;
        start.position = {0, -0.5f};
        end.position = {0, 0.5f};
        start.nextPathPointIndex = 1;
        for (int i = 0; i <= 20; ++i) start.toNextPathPoint.push_back({0, -0.5f + 0.05f * float(i)});
        return {start, end};
    }
    Vask::GameController* MakeGame() {
        engine::SceneObject* object = Make("Game");
        object->SetActive(false);
        auto* made = object->Add<Vask::GameController>();
        made->activeBattleParticipants = participants;
        made->levelExecutionManager = timeline;
        made->eventManager = events;
        object->SetActive(true);
        return made;
    }
};
