/*
 * Checks formations in a game that the Sky fixture provides: their places, the order of the queue,
 * and their end and return after being killed or flying off. Formations are drawn as text, one
 * string for a row with the front row first, and neighbouring spots are 1 unit apart. Launch or
 * the preloader puts them into play, and Calm then takes the swaying off, so that places can be
 * compared closely. The aircraft of a formation are listed from the rear row to the front one, and
 * from left to right within a row.
 */
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Camera.h"
#include "flow/game/GlobalController.h"
#include "motion/formations/SubFormation.h"
#include "skills/pilot/PilotSystem.h"
#include "units/Sky.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/SpecialInterestObject.h"
#include "world/camera/ALTITUDE.h"

using namespace Vask;

namespace {

class FormationTest : public Sky {
protected:
    /// Returns the formation's aircraft in play, without their swaying.
    std::vector<Aircraft*> Calm(FormationManager* formation) {
        // One frame passes before the swaying is removed and one after it, so that it is gone from
        // the places a test reads.
        Step();
        for (Aircraft* aircraft : formation->GetAircrafts()) aircraft->motionHandler->RemoveAllRelativeMotions();
        Step();
        return formation->GetAircrafts();
    }
    static Vec2 Place(const Aircraft* aircraft) { return aircraft->object->Position(); }

    // Fetched after Sky's constructor has run, as a base class is built before the members.
    Ref<PilotSystem> pilots = PilotSystem::Instance();
};

} // namespace

TEST_F(FormationTest, RowsFlyInAsDrawnAndLeave) {
    // The lone aircraft flies ahead. Since the rear row is listed first, the row of three is
    // all[0] to all[2] and the lone one all[3].
    auto spawn = MakeSpawn({"   x   ", "x  x  x"});
    spawn->dropScore = 11;
    FormationManager* formation = formations->GenerateFormation(spawn);
    formations->ActivateFormation(formation, true);
    const std::vector<Aircraft*> all = Calm(formation);
    ASSERT_EQ(all.size(), 4u);
    EXPECT_EQ(game->activeBattleParticipants->activeEnemyAircraft.size(), 4u);
    // 11 points among 4 aircraft are 2 each with 3 left over, so the first one has 2 + 3 = 5.
    EXPECT_EQ(all[0]->dropScorePoints, 5) << "the first one also gets the rest that cannot be shared equally";
    EXPECT_EQ(all[1]->dropScorePoints, 2);
    EXPECT_LT(Place(all[0]).y, -10);

    while (Place(all[0]).y < 0) Step();
    for (std::size_t i = 0; i < 3; ++i) {
        // The marks are in columns 0, 3 and 6. Counted from the middle column 3, that is -3, 0 and
        // 3.
        EXPECT_NEAR(Place(all[i]).x, 3 * (float(i) - 1), 0.01f);
        EXPECT_NEAR(Place(all[i]).y, Place(all[0]).y, 0.01f);
        EXPECT_NEAR(engine::DeltaAngle(all[i]->object->Angles().z, 0), 0, 0.1f);
    }
    EXPECT_NEAR(Place(all[3]).x, 0, 0.01f);
    EXPECT_NEAR(Place(all[3]).y - Place(all[0]).y, 1, 0.1f);

    // Twenty seconds are enough to leave the area. An aircraft that flew off counts as gone but
    // not as dead, and the formation switches off with nobody killed.
    Step(60 * 20);
    EXPECT_TRUE(all[0]->alreadyDeadOrGone);
    EXPECT_FALSE(all[0]->IsDead);
    EXPECT_FALSE(formation->object->IsActive());
    EXPECT_TRUE(game->activeBattleParticipants->activeEnemyAircraft.empty());
}

TEST_F(FormationTest, ARowThatLagsBehindCatchesUp) {
    const std::vector<Aircraft*> pair = Calm(Launch({"   x   ", "   x   "}));
    // pair[0] is the rear aircraft. Its whole row is set back by 1, so the gap grows from 1 to 2
    // and has to close again.
    SceneObject* behind = pair[0]->subFormation->object;
    behind->SetLocalPosition(behind->LocalPosition() - Vec3(0, 1, 0));
    const auto distance = [&] { return Place(pair[1]).y - Place(pair[0]).y; };
    EXPECT_GT(distance(), 1.9f);
    Step(300);
    EXPECT_NEAR(distance(), 1, 0.1f);
}

TEST_F(FormationTest, SingleAircraftKeepTheirLanes) {
    auto spawn = MakeSpawn({"x     x"});
    // Columns 0 and 6 give lanes at -3 and 3. Unlocked aircraft may stray from them by up to 0.5,
    // but have to stay side by side.
    spawn->lockedFormation = false;
    FormationManager* formation = formations->GenerateFormation(spawn);
    formations->ActivateFormation(formation, true);
    const std::vector<Aircraft*> pair = Calm(formation);
    ASSERT_EQ(pair.size(), 2u);
    while (Place(pair[0]).y < 0) Step();
    EXPECT_NEAR(Place(pair[0]).x, -3, 0.5f);
    EXPECT_NEAR(Place(pair[1]).x, 3, 0.5f);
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
    // The game opened below isn't on Hard, so the formation of four in this block must be missing
    // from the queue.
    level.blocks[0].conditions = {onlyHard};
    add(0, MakeSpawn({"xxxx"}));
    auto noPath = MakeSpawn({"x"}), noAircraft = MakeSpawn({"x"});
    // An unknown path, an unknown aircraft and, further down, an empty drawing each give a
    // formation without aircraft. It holds its place in the queue; if it were dropped, later
    // formations would move up and come at the wrong time.
    noPath->flightVariantID = "nowhere";
    noAircraft->aircraftDataIDs = {"nobody"};
    add(1, noPath);
    add(1, MakeSpawn({"xx"}));
    add(1, noAircraft);
    add(2, MakeSpawn({}));
    add(2, MakeSpawn({"xxx"}));
    // The blocks are put into the level by prepare, so that the game builds its queue from them.
    Open({.takeOff = false, .prepare = [&] { GlobalController::Instance()->levelDataToLoad->blocks = level.blocks; }});
    Game()->levelExecutionManager->StopAll();       // so that only the test uses the formations
    // Open has brought up another game, so the fixture's pointer has to change to the preloader of
    // that one.
    formations = FormationPreloader::Instance().Get();
    for (const char* error : {"No aircraft has the id", "A formation stays empty", "no more formations"}) ExpectError(error);

    // Six formations were added; without the one for Hard, five remain.
    ASSERT_EQ(formations->GetPool().size(), 5u);
    for (std::size_t aircraft : {0u, 2u, 0u, 0u, 3u}) {
        FormationManager* next = formations->GetNextFormation();
        ASSERT_TRUE(next);
        EXPECT_EQ(next->GetAircrafts().size(), aircraft);
        Step();
        EXPECT_EQ(next->object->IsActive(), aircraft > 0);
    }
    EXPECT_FALSE(formations->GetNextFormation());
}

TEST_F(FormationTest, ADeadFormationComesBackWhole) {
    FormationManager* formation = Launch({"  xxx  "});
    const std::vector<Aircraft*> all = Calm(formation);
    Step(180);
    // Each round kills the formation and brings it back at another altitude. The second round thus
    // shows that a formation that came back once can die and return again.
    for (ALTITUDE* altitude : {&ALTITUDE::LOW, &ALTITUDE::MIDDLE}) {
        EXPECT_TRUE(pilots->thereAreEnemiesComingFromSouth());
        all[0]->healthHandler->KillIt(nullptr, false);
        StepUntil([&] { return !all[0]->object->IsActive(); }, 8);
        EXPECT_TRUE(formation->object->IsActive());
        // all[0] is dead already and is killed a second time here, which must not keep the
        // formation from ending.
        for (Aircraft* aircraft : all) aircraft->healthHandler->KillIt(nullptr, false);
        StepUntil([&] { return !formation->object->IsActive(); }, 8);
        EXPECT_FALSE(pilots->thereAreEnemiesComingFromSouth());

        // The formation is reset while it is off, and switched on afterwards at its new altitude.
        formation->ResetFormation(altitude);
        formation->ToggleFormationActivity(true, true);
        // The very same aircraft return in the same order, so the pointers in all stay good for
        // the next round.
        EXPECT_EQ(Calm(formation), all);
        const float before = Place(all[0]).y;
        Step(60);
        EXPECT_GT(Place(all[0]).y, before + 1);
        for (std::size_t i = 0; i < all.size(); ++i) {
            EXPECT_FALSE(all[i]->IsDead);
            EXPECT_EQ(all[i]->GetCurrentHealth(), 100);
            EXPECT_EQ(all[i]->altitude, altitude);
            // Spots are 1 apart before scaling, so with a factor s the three fly at -s, 0 and s.
            EXPECT_NEAR(Place(all[i]).x, *altitude->scaleFactor * (float(i) - 1), 0.01f);
            EXPECT_NEAR(Place(all[i]).y, Place(all[0]).y, 0.01f);
        }
    }
}

TEST_F(FormationTest, OneThatFlewAwayComesBackToo) {
    FormationManager* formation = Launch({"  xxx  "});
    // Nobody is killed here: the formation ends by flying off, and a reset has to put its three
    // aircraft back on the list of enemies all the same.
    StepUntil([&] { return !formation->object->IsActive(); }, 30);
    formation->ResetFormation(&ALTITUDE::MIDDLE);
    formation->ToggleFormationActivity(true, true);
    Step(60);
    EXPECT_EQ(game->activeBattleParticipants->activeEnemyAircraft.size(), 3u);
}

TEST_F(FormationTest, WhoIsKnockedOutOfTheRowFliesBack) {
    const std::vector<Aircraft*> pair = Calm(Launch({"  xx   "}));
    // A knock of 1 to the left takes it from -1 to about -2. The second hit shows that it is
    // properly back in the row and can be thrown out again.
    for (int hit = 0; hit < 2; ++hit) {
        pair[0]->SetKnockBack(1, {-1, 0}, &VaskTime::gameplayAndFX);
        Step(12);
        EXPECT_NEAR(Place(pair[0]).x, -2.1f, 0.2f) << "hit " << hit;
        Step(200);
        EXPECT_TRUE(pair[0]->subFormation->Holds(pair[0]));
        EXPECT_NEAR(Place(pair[0]).x, -1, 0.01f);
        EXPECT_NEAR(Place(pair[0]).y, Place(pair[1]).y, 0.01f);
    }
}

TEST_F(FormationTest, ACirclingRowHoldsTheTimelineAsLongAsItLives) {
    // An island that stays in the middle of the picture.
    auto* island = Make<SpecialInterestObject>(LevelBackgroundLooper::Instance()->GetBackgroundCameraReference()->object);
    // Counted from the camera's object. With the island in the middle, the length of a place is
    // the distance from it.
    island->object->SetLocalPosition(Vec3(0));
    island->object->name = "Island";
    game->levelBackgroundManager->mapFocusObjects.push_back(island);
    auto spawn = MakeSpawn({"   x   "});
    spawn->flightType = FlightType::SPOT_CIRCLE;
    // Has to match the name given to the island's object above.
    spawn->FlightAnchorObjectName = "Island";
    spawn->spawnOffsetHorizontal = 4;
    FormationManager* formation = formations->GenerateFormation(spawn);
    formations->ActivateFormation(formation, true);
    Aircraft* aircraft = Calm(formation).front();
    Step();
    EXPECT_NEAR(glm::length(Place(aircraft)), 4, 0.01f);
    EXPECT_TRUE(game->levelExecutionManager->GetExecutionIsBlocked());
    // In half a second it gets more than 1 up while its distance stays 4, so it flies along the
    // circle.
    Step(30);
    EXPECT_NEAR(glm::length(Place(aircraft)), 4, 0.01f);
    EXPECT_GT(Place(aircraft).y, 1);
    // The row loses its only aircraft, and two frames later the timeline must be free again.
    aircraft->BackToPool(true);
    Step(2);
    EXPECT_FALSE(game->levelExecutionManager->GetExecutionIsBlocked());
}
