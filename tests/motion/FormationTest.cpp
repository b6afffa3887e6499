/*
 * Launches formations drawn on a grid of seven by seven spots and checks where their aircraft fly,
 * how the queue of a level is kept and when a formation ends or returns. The fixture builds a
 * small game by hand, with one prefab, one aircraft and one path, and then starts the pool. A test
 * draws a formation with Spawn and passes it to Launch, which generates and activates it and takes
 * the swaying off, so that places can be compared closely. The queue test gives the preloader a
 * whole level instead.
 */
#include "core/GameController.h"
#include "core/GlobalController.h"
#include "core/TestResources.h"
#include "core/UpdateManager.h"
#include "core/VaskTime.h"
#include "database/AircraftData.h"
#include "database/Database.h"
#include "database/LevelData.h"
#include "engine/base/Files.h"
#include "level/LevelExecutionManager.h"
#include "motion/FormationManager.h"
#include "motion/FormationPreloader.h"
#include "motion/SubFormation.h"
#include "skills/PilotSystem.h"
#include "support/SceneTest.h"
#include "units/ActiveBattleParticipants.h"
#include "units/Aircraft.h"
#include "units/AircraftPool.h"
#include "units/HealthHandler.h"
#include "world/ALTITUDE.h"
#include "world/BattleArea.h"
#include "world/LevelBackgroundManager.h"
#include "world/SpecialInterestObject.h"

using namespace Vask;
using engine::Data;

namespace {

/// A level with one kind of aircraft, of radius 0.5 and 3 units a second, and one path, straight up through the middle.
class FormationTest : public SceneTest {
protected:
    // The order matters: the records are in the database and the game exists before the pool
    // starts, and the last Step gives its initialization a frame to run. The area is 25.6 by 16
    // about the origin, so it reaches from -8 to 8 in height, and the extended one, 1.2 times as
    // large, from -9.6 to 9.6.
    FormationTest() {
        OpenResources({{"Plane.prefab", "Template", Data::Map{{"name", "Plane"}}}});
        global->startFromMainMenu = true;
        updates->Initialize();
        battleArea->Formations = Make("Formations");
        battleArea->battleAreaBounds = {Vec3(0), Vec3(size, 100)};
        battleArea->battleAreaExtendedBounds = {Vec3(0), Vec3(size * 1.2f, 100)};

        plane.DBItemID = plane.aircraftPrefabPath = "Plane";
        plane.baseSpeed = 3;
        plane.radius = 0.5f;
        path.DBItemID = "Path";
        path.startPoint[0].variant = {{.name = "Up", .flightData = StraightUp(), .id = "Up"}};
        AddRecord(plane);
        AddRecord(path);

        game = MakeGame();
        global->InternalCurrentGameState = GameState::GAMEPLAY;
        pool->Start(pool->InitializeAsync(nullptr));
        Step();
    }
    ~FormationTest() override { engine::RemovePath(engine::DataFolder()); }

    // The list gets the address of the record, so pass one that lives as long as the test, such as
    // the members plane and path. The records are filed under the class of T.
    template<class T>
    void AddRecord(T& record) {
        auto list = std::make_shared<RecordList>();
        list->Add(&record);
        Database::Add(engine::ClassOfType(typeid(T)), list);
    }
    // Samples the way from bottom to top in 21 places, 0.05 apart, from -0.5 to 0.5 with both ends
    // included. The end point gets no samples, as nothing follows it.
    static std::vector<FlightPoint> StraightUp() {
        FlightPoint start, end;
        start.position = {0, -0.5f};
        end.position = {0, 0.5f};
        start.nextPathPointIndex = 1;
        for (int i = 0; i <= 20; ++i) start.toNextPathPoint.push_back({0, -0.5f + 0.05f * float(i)});
        return {start, end};
    }
    GameController* MakeGame() {
        SceneObject* object = Make("Game");
        // The component is added to an inactive object, so that its references are set before it
        // is switched on.
        object->SetActive(false);
        auto* made = object->Add<GameController>();
        made->activeBattleParticipants = participants;
        made->levelExecutionManager = execution;
        made->levelBackgroundManager = map;
        object->SetActive(true);
        return made;
    }

    /// Spots are numbered from the left of the last row to the right of the first one.
    static std::shared_ptr<SpawnUnitData> Spawn(std::initializer_list<int> spots) {
        auto spawn = std::make_shared<SpawnUnitData>();
        spawn->SetupDefaultFormationCanvas();
        // Seven spots make a row: spot / 7 is the row counted from the back, spot % 7 the column.
        // So 45 is row 6, column 3, the middle of the front row. Spots must lie between 0 and 48,
        // as the index isn't checked.
        spawn->formationCanvas.assign(49, false);
        for (int spot : spots) spawn->formationCanvas[std::size_t(spot)] = true;
        spawn->aircraftDataIDs = {"Plane"};
        spawn->flightTypeDBItemID = "Path";
        spawn->flightVariantID = "Up";
        spawn->isFaction = FACTION::AXIS;
        return spawn;
    }
    // Runs one frame before the swaying is removed and one after it, so that the places a test
    // reads no longer contain it.
    FormationManager* Launch(std::shared_ptr<SpawnUnitData> spawn) {
        FormationManager* formation = preloader->GenerateFormation(std::move(spawn));
        preloader->ActivateFormation(formation, true);
        Step();
        for (Aircraft* aircraft : formation->GetAircrafts()) aircraft->motionHandler->RemoveAllRelativeMotions();
        Step();
        return formation;
    }
    static Vec2 Place(const Aircraft* aircraft) { return aircraft->object->Position(); }

    static constexpr Vec2 size{25.6f, 16};
    AircraftData plane;
    FlightPathData path;
    // Made in the order of their lines and before the constructor's body, which can therefore use
    // them. The game stays null until the body has filled the database.
    GlobalController* global = Make<GlobalController>();
    UpdateManager* updates = Make<UpdateManager>();
    BattleArea* battleArea = Make<BattleArea>();
    AircraftPool* pool = Make<AircraftPool>();
    FormationPreloader* preloader = Make<FormationPreloader>();
    PilotSystem* pilots = Make<PilotSystem>();
    ActiveBattleParticipants* participants = Make<ActiveBattleParticipants>();
    LevelExecutionManager* execution = Make<LevelExecutionManager>();
    LevelBackgroundManager* map = Make<LevelBackgroundManager>();
    GameController* game = nullptr;
};

} // namespace

TEST_F(FormationTest, RowsFlyInAsDrawn) {
    auto spawn = Spawn({28, 31, 34, 45});            // a row of three, and one ahead of them two rows farther on
    spawn->dropScore = 11;
    const FormationManager* formation = Launch(spawn);
    const std::vector<Aircraft*> all = formation->GetAircrafts();
    ASSERT_EQ(all.size(), 4u);
    EXPECT_EQ(participants->activeEnemyAircraft.size(), 4u);
    // 11 points among 4 aircraft are 2 each, and the first one also gets the 3 left over: 2 + 3 =
    // 5.
    EXPECT_EQ(all[0]->dropScorePoints, 5) << "with what cannot be shared";
    EXPECT_EQ(all[1]->dropScorePoints, 2);

    const float below = Place(all[0]).y;
    // Five seconds at 3 units a second are about 15 units, well over the 10 asked for below.
    Step(300);
    constexpr float spacing = 2;                     // of aircraft and rows: twice their diameter
    EXPECT_GT(Place(all[0]).y, below + 10);
    // The first three are the rear row from left to right, in columns 0, 3 and 6. Three columns of
    // 2 units lie between neighbours, which gives -6, 0 and 6.
    for (std::size_t i = 0; i < 3; ++i) {
        EXPECT_NEAR(Place(all[i]).x, spacing * 3 * (float(i) - 1), 0.01f);
        EXPECT_NEAR(Place(all[i]).y, Place(all[0]).y, 0.01f);
        EXPECT_NEAR(engine::DeltaAngle(all[i]->object->Angles().z, 0), 0, 0.1f);
    }
    EXPECT_NEAR(Place(all[3]).x, 0, 0.01f);
    // Spot 45 is in row 6 and the others in row 4, so it flies two spacings ahead, 4 units.
    EXPECT_NEAR(Place(all[3]).y - Place(all[0]).y, 2 * spacing, 0.2f);
}

TEST_F(FormationTest, ARowThatLagsBehindCatchesUp) {
    const FormationManager* formation = Launch(Spawn({38, 45}));
    // Subformations are numbered by row from the back, so spots 38 and 45 belong to 5 and 6.
    // Moving the rear one back by 1 widens the usual gap of 2 to 3, and it has to shrink to 2
    // again.
    SceneObject* last = formation->GetSubFormations()[5]->object;
    const SceneObject* first = formation->GetSubFormations()[6]->object;
    last->SetLocalPosition(last->LocalPosition() - Vec3(0, 1, 0));
    const auto distance = [&] { return first->Position().y - last->Position().y; };
    const float before = distance();
    Step(400);
    EXPECT_GT(before, 2.9f);
    EXPECT_NEAR(distance(), 2, 0.1f);
}

TEST_F(FormationTest, SingleAircraftKeepTheirLanes) {
    auto spawn = Spawn({42, 48});
    // Unlocked aircraft have to hold their columns by themselves. These are 0 and 6, counted from
    // the middle column 3: 2 * (0 - 3) = -6 and 2 * (6 - 3) = 6.
    spawn->lockedFormation = false;
    const std::vector<Aircraft*> pair = Launch(spawn)->GetAircrafts();
    ASSERT_EQ(pair.size(), 2u);
    Step(300);
    EXPECT_NEAR(Place(pair[0]).x, -6, 0.1f);
    EXPECT_NEAR(Place(pair[1]).x, 6, 0.1f);
    EXPECT_NEAR(Place(pair[0]).y, Place(pair[1]).y, 0.01f);
}

TEST_F(FormationTest, TheQueueStaysInOrderWhateverIsMissing) {
    LevelData level;
    level.blocks.resize(3);
    const auto add = [&](std::size_t block, std::shared_ptr<SpawnUnitData> spawn) {
        level.blocks[block].elements.emplace_back().spawnUnit = std::move(spawn);
    };
    LevelBlockData::LevelBlockCondition onlyHard;
    onlyHard.conditionType = BlockPrerequisites::Difficulty;
    onlyHard.gamedifficulty = GameDifficulty::HARD;
    // The test doesn't play on Hard, so the formation of four in this block must not turn up in
    // the queue.
    level.blocks[0].conditions = {onlyHard};
    add(0, Spawn({0, 1, 2, 3}));
    auto noPath = Spawn({0}), noAircraft = Spawn({0});
    // An unknown path variant and an unknown aircraft each lead to a formation without aircraft.
    // It still keeps its place in the queue, or the formations after it would come too early.
    noPath->flightVariantID = "Sideways";
    noAircraft->aircraftDataIDs = {"Balloon"};
    add(1, noPath);
    add(1, Spawn({0, 1}));
    add(1, noAircraft);
    add(2, Spawn({0, 1, 2}));
    // The preloader gets the address of level and has 20 frames to work on it, so level has to
    // live until then.
    preloader->Start(preloader->InitializeAsync(&level));
    Step(20);

    // Five formations were added and the one for Hard is left out, which makes four. The empty
    // ones are handed out in their turn like the others, but are off a frame later.
    ASSERT_EQ(preloader->GetPool().size(), 4u);
    for (std::size_t aircraft : {0u, 2u, 0u, 3u}) {
        FormationManager* next = preloader->GetNextFormation();
        ASSERT_TRUE(next);
        EXPECT_EQ(next->GetAircrafts().size(), aircraft);
        Step();
        EXPECT_EQ(next->object->IsActive(), aircraft > 0);
    }
    EXPECT_FALSE(preloader->GetNextFormation());
}

TEST_F(FormationTest, ItEndsWithItsLastAircraftAndComesBackWhole) {
    FormationManager* formation = Launch(Spawn({44, 45, 46}));
    const std::vector<Aircraft*> all = formation->GetAircrafts();
    EXPECT_TRUE(pilots->thereAreEnemiesComingFromSouth());
    all[0]->BackToPool(true);
    all[2]->BackToPool(true);
    Step();
    EXPECT_TRUE(formation->object->IsActive());
    all[1]->BackToPool(true);
    Step();
    EXPECT_FALSE(formation->object->IsActive());
    EXPECT_FALSE(pilots->thereAreEnemiesComingFromSouth());

    // The first round brings back a formation that has ended, the second resets one that is still
    // flying. Both must give the same aircraft in the same order, at the new altitude, whose scale
    // factor also applies to the spacing of 2.
    for (int life = 0; life < 2; ++life) {
        formation->ResetFormation(&ALTITUDE::LOW);
        formation->ToggleFormationActivity(true, true);
        Step(60);
        EXPECT_TRUE(pilots->thereAreEnemiesComingFromSouth());
        EXPECT_EQ(formation->GetAircrafts(), all);
        const float spacing = 2 * ALTITUDE::LOW.scaleFactor;
        for (std::size_t i = 0; i < all.size(); ++i) {
            EXPECT_TRUE(all[i]->IsOn());
            EXPECT_EQ(all[i]->altitude, &ALTITUDE::LOW);
            EXPECT_NEAR(Place(all[i]).x, spacing * (float(i) - 1), 0.15f);
            EXPECT_NEAR(Place(all[i]).y, Place(all[0]).y, 0.2f);
        }
    }
}

TEST_F(FormationTest, WhoIsKnockedOutOfTheRowFliesBack) {
    const std::vector<Aircraft*> all = Launch(Spawn({44, 45}))->GetAircrafts();
    // Hit twice, to show that an aircraft back in its row can be knocked out again. A knock of 1
    // to the left takes it from -2 to about -3.
    for (int hit = 0; hit < 2; ++hit) {
        all[0]->SetKnockBack(1, {-1, 0}, &VaskTime::gameplayAndFX);
        Step(12);
        EXPECT_NEAR(Place(all[0]).x, -3.1f, 0.2f);
        Step(200);
        EXPECT_TRUE(all[0]->subFormation->Holds(all[0]));
        EXPECT_NEAR(Place(all[0]).x, -2, 0.01f);
        EXPECT_NEAR(Place(all[0]).y, Place(all[1]).y, 0.01f);
    }
}

TEST_F(FormationTest, ACirclingRowHoldsTheTimelineAsLongAsItLives) {
    auto* island = Make<SpecialInterestObject>();
    // The flight's anchor is given by name further down, so the names must agree. The island is at
    // the origin, where the length of a place is also its distance from the island.
    island->objectID = island->object->name = "Island";
    map->mapFocusObjects.push_back(island);
    auto spawn = Spawn({45});
    spawn->flightType = FlightType::SPOT_CIRCLE;
    spawn->FlightAnchorObjectName = "Island";
    spawn->spawnOffsetHorizontal = 4;
    FormationManager* formation = Launch(spawn);
    Step(2);
    Aircraft* aircraft = formation->GetAircrafts().front();
    EXPECT_NEAR(glm::length(Place(aircraft)), 4, 0.01f);
    EXPECT_TRUE(execution->GetExecutionIsBlocked());
    Step(30);
    EXPECT_NEAR(glm::length(Place(aircraft)), 4, 0.01f);
    // Half a second later it is still 4 away but more than 1 up, so it moves along the circle
    // instead of standing on it.
    EXPECT_GT(Place(aircraft).y, 1);
    // The row blocks the timeline while it has an aircraft; with its only one back in the pool,
    // the block has to go.
    aircraft->BackToPool(true);
    Step(2);
    EXPECT_FALSE(execution->GetExecutionIsBlocked());
}
