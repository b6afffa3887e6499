/*
 * Exercises the registry of units in battle, the aircraft pool and the boss preloader on a nearly
 * empty sky. The fixture puts enemies straight into the registry, past the pool and any spawn
 * event, so each test knows who is there. The registry tests register units, step the game and
 * then compare the answers with that list. The pool and boss tests register nothing and call their
 * subject directly, with records and templates that they set up themselves.
 */
#include "units/Sky.h"

#include "bosses/common/Boss.h"
#include "database/events/EventData_Stage.h"
#include "database/levels/LevelData.h"
#include "database/units/BossData.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/ground/GroundUnit.h"
#include "units/health/WeakSpot.h"
#include "units/pools/BossPreloader.h"

using namespace Vask;

namespace {

class ParticipantsTest : public Sky {
protected:
    Aircraft* Add(ALTITUDE* altitude, FACTION faction = FACTION::AXIS) {
        auto* aircraft = Make<Aircraft>();
        aircraft->dbID = "plane";
        aircraft->faction = faction;
        aircraft->altitude = altitude;
        aircraft->healthHandler->SetHP(10, 10);
        registry.Register(aircraft, false);
        return aircraft;
    }

    ActiveBattleParticipants& registry = *game->activeBattleParticipants;
};

} // namespace

TEST_F(ParticipantsTest, KnowsTheEnemiesOfEachSideAndAltitude) {
    Aircraft* high = Add(&ALTITUDE::HIGH);
    Aircraft* middle = Add(&ALTITUDE::MIDDLE);
    // The drone is on the player's side: it has to be missing from the player's enemies, and to
    // turn up next to the player's plane among the enemies of the AXIS.
    Aircraft* drone = Add(&ALTITUDE::HIGH, FACTION::PLAYER);
    auto* tank = Make<GroundUnit>();
    tank->faction = FACTION::AXIS;
    registry.Register(tank, false);
    // Registers the same aircraft a second time; the list below must still hold it once.
    registry.Register(high, false);
    Step();
    using Targets = ActiveBattleParticipants::Targets;
    EXPECT_EQ(registry.GetAllPlayerEnemiesOnScreen(true, true), (Targets{high, middle, tank})) << "each once";
    EXPECT_EQ(registry.GetPlayerEnemiesOnAltitude(&ALTITUDE::HIGH, false), Targets{high});
    EXPECT_EQ(registry.GetEnemiesForFactionOnAltitude(FACTION::AXIS, &ALTITUDE::HIGH, true), (Targets{drone, PlayerPlane()}));
    EXPECT_TRUE(registry.EnemiesPresent(FACTION::AXIS, &ALTITUDE::HIGH));
    EXPECT_FALSE(registry.EnemiesPresent(FACTION::AXIS, &ALTITUDE::LOW));
    // The index counts from 0 in the order of registration: high is 0, middle is 1, and 2 is past
    // the end, which gives null and no error.
    EXPECT_EQ(registry.GetSpecificAircraftOnScreen("plane", 1), middle);
    EXPECT_EQ(registry.GetSpecificAircraftOnScreen("plane", 2), nullptr);

    Ref<IHasHealthHandler> target = high;
    // False means that the target could stay. After its death and removal the same call returns
    // true and leaves the reference null.
    EXPECT_FALSE(registry.UpdateValidTarget(target, *drone));
    high->healthHandler->SetHP(0, 10);
    registry.DeRegister(high);
    // The tank is destroyed without a call to DeRegister here, so the next step has to cope with a
    // unit that vanished.
    engine::DestroyNow(tank->object);
    Step();
    EXPECT_TRUE(registry.UpdateValidTarget(target, *drone));
    EXPECT_EQ(target, nullptr);
    EXPECT_EQ(registry.lastAddedAircraft, middle);
}

TEST_F(ParticipantsTest, TheTimelineWaitsForSome) {
    camera->currentAltitude = &ALTITUDE::MIDDLE;
    Add(&ALTITUDE::HIGH);
    Aircraft* waitedFor = Add(&ALTITUDE::MIDDLE);
    Aircraft* former = Make<Aircraft>();
    former->faction = FACTION::AXIS;
    former->altitude = &ALTITUDE::MIDDLE;
    // Three enemies are registered, but one is counted: the first is at HIGH, and this one, though
    // at MIDDLE, was registered with true as second argument.
    registry.Register(former, true);
    Step();
    EXPECT_EQ(registry.GetEnemiesCountOnPlayerAltitude(), 1);

    Aircraft* actor = Make<Aircraft>();
    actor->isCutsceneGhost = true;
    actor->faction = FACTION::AXIS;
    actor->healthHandler->SetHP(10, 10);
    registry.Register(actor, false);
    waitedFor->healthHandler->SetImmortal(true);
    // The cutscene ghost falls like the rest, while the immortal aircraft keeps its 10 hit points.
    registry.KillAllFlyingEnemiesOnScreen(true, true);
    EXPECT_EQ(actor->GetCurrentHealth(), 0);
    EXPECT_EQ(waitedFor->GetCurrentHealth(), 10);
}

TEST_F(ParticipantsTest, ThePoolGrowsAndNeverGivesOneTwice) {
    const auto spawn = MakeSpawn({"x x"});
    const std::string plane = Plane().DBItemID;
    pool->GenerateNewPoolObject(*pool->TranslateAircraftID(plane), 1, true);
    Aircraft* first = pool->Get(plane);
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->object->IsActive());
    first->Initialize(*spawn, 0, nullptr, -1, true);
    pool->BackToPool(first, true);
    EXPECT_FALSE(game->AvmNoMercyProgress) << "it got away";
    EXPECT_FALSE(first->object->IsActive());
    // The first aircraft is back and inactive by now, and still the pool hands out a different
    // one.
    Aircraft* second = pool->Get(plane);
    EXPECT_NE(second, first);
    // Two nulls would be equal, so this also shows that at least one aircraft came.
    EXPECT_NE(pool->GetEventAircraft(*spawn), pool->GetEventAircraft(*spawn));
    EXPECT_TRUE(pool->GetEventAircraft(*spawn)) << "there are more when there is need";
    EXPECT_EQ(pool->Get("nobody"), nullptr);
    EXPECT_EQ(pool->GetArmyMember(plane), nullptr);
    // These belong to the two lookups above that returned null; each logs an error besides.
    ExpectError("No aircraft has the id");
    ExpectError("PlayerArmyPool has not enough soldiers!");
}

TEST_F(ParticipantsTest, TheBossOfTheDifficultyWaits) {
    LevelData level;
    Ref preloader = BossPreloader::Instance();
    preloader->Initialize(&level);
    EXPECT_EQ(preloader->GetBossForFocus(), nullptr);

    // One prefab carries a boss for each of two difficulties, and the preloader has to pick the
    // one that fits the profile.
    AddTemplate("Giant", "components: [Boss: {bossDifficulty: EASY}, Boss: {bossDifficulty: HARD}]");
    BossData record;
    record.DBItemID = "giant";
    record.prefabPath = "Giant";
    auto records = std::make_shared<RecordList>();
    records->Add(&record);
    Database::Add(engine::ClassOfType(typeid(BossData)), records);
    auto event = std::make_shared<EventData_Boss>();
    event->bossDataDBItemID = std::string("giant");
    LevelBlockElement element;
    element.event = std::make_shared<EventDataContainer>();
    element.event->eventData = event;
    level.blocks.resize(1);
    level.blocks[0].elements = {element};
    // Has to be set before Initialize, which chooses the boss by it.
    user->selectedProfile->mSelectedGameDifficulty() = GameDifficulty::HARD;
    preloader->Initialize(&level);
    ASSERT_TRUE(preloader->bossReference);
    EXPECT_EQ(preloader->bossReference->bossDifficulty, GameDifficulty::HARD);
    EXPECT_FALSE(preloader->GetBossForFocus()->IsActive());
}
