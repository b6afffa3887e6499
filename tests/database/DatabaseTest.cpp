/*
 * Checks how Database finds records and how weapon slots and flight times use it. A test puts its
 * own records into a RecordList and adds the list under a class, and lookups then go through these
 * lists. The lists are static state shared between tests, so the fixture resets it.
 */
#include "database/Database.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/SpawnUnitData.h"
#include "database/units/AircraftData.h"
#include "engine/object/ClassInfo.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using engine::ClassInfo;
using testing::ElementsAre;

namespace {

class DatabaseTest : public SceneTest {
protected:
    // The records live on the stack of a test body while the static lists keep their addresses.
    // Without the reset, the next test would search lists that point to dead records.
    ~DatabaseTest() override { engine::ResetStatics(); }

    static std::vector<std::string> Names(const std::vector<WeaponData*>& records) {
        std::vector<std::string> names;
        for (const WeaponData* record : records) names.push_back(record ? record->DBItemSubFolder + "/" + record->DBItemName : "");
        return names;
    }
};

TEST_F(DatabaseTest, FirstListAnswersForAllAndTheLastForOne) {
    WeaponData early, late, twin;
    // Sharing an ID makes it visible which list answered: FindItems returns the first list as it
    // stands, with nulls and duplicates, and FindItem finds late in the last one.
    early.DBItemID = late.DBItemID = "same";
    early.DBItemName = "early";
    late.DBItemName = "late";
    twin.DBItemName = "twin";
    const ClassInfo& type = ClassInfo::Of<WeaponData>();
    auto first = std::make_shared<RecordList>(), last = std::make_shared<RecordList>();
    Database::Add(type, first);
    Database::Add(type, last);
    first->Add(&early);
    first->Add(nullptr);
    first->Add(&early);
    last->Add(&late);       // a list may grow after it was added
    last->Add(&twin);

    EXPECT_THAT(Names(Database::FindItems<WeaponData>()), ElementsAre("/early", "", "/early"));
    EXPECT_EQ(Database::FindItem<WeaponData>("same"), &late);
    EXPECT_EQ(Database::FindItem<WeaponData>(twin.DBItemID), &twin);
    EXPECT_EQ(Database::FindItem<DatabaseItem>(twin.DBItemID), &twin) << "a class without a list of its own is looked for in all lists";

    EXPECT_THAT(Database::FindItems<WeaponData>(true), ElementsAre()) << "read anew, but content lists no such class";
    EXPECT_FALSE(Database::FindItem<WeaponData>("same"));
}

TEST_F(DatabaseTest, SlotsGiveTheWeaponOfALevel) {
    WeaponData cannon, ray, copyOfRay;
    auto list = std::make_shared<RecordList>();
    Database::Add(ClassInfo::Of<WeaponData>(), list);
    list->Add(&cannon);
    list->Add(&ray);
    WeaponSlotData slot;
    slot.weaponUpgradePath = {cannon.DBItemID, ray.DBItemID};

    EXPECT_EQ(slot.GetWeaponAtUpgradeLevel(1), &ray);
    // A preloaded weapon goes before the record with the same ID in the lists.
    WeaponData::preloaded->emplace(ray.DBItemID, &copyOfRay);
    EXPECT_EQ(slot.GetWeaponAtUpgradeLevel(1), &copyOfRay);
    EXPECT_EQ(slot.GetWeaponAtUpgradeLevel(2), nullptr);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Trying to access too large an index 2"));
    // The ID lookup clamps the level to the path, 5 to the last entry and -1 to the first, where
    // the weapon lookup above gives null and logs an error.
    EXPECT_EQ(slot.GetWeaponIDAtUpgradeLevel(5), ray.DBItemID);
    EXPECT_EQ(slot.GetWeaponIDAtUpgradeLevel(-1), cannon.DBItemID);
    // Level 2 lies one past the end, so the path grows to three entries.
    slot.SetWeaponAtUpgradeLevel(2, cannon.DBItemID);
    EXPECT_THAT(slot.IterateWeapons(), ElementsAre(&cannon, &ray, &cannon));
}

TEST_F(DatabaseTest, FastestAircraftTellsTheFlightTime) {
    AircraftData slow, fast;
    slow.baseSpeed = 40;
    fast.baseSpeed = 60;
    auto list = std::make_shared<RecordList>();
    Database::Add(ClassInfo::Of<AircraftData>(), list);
    list->Add(&slow);
    list->Add(&fast);
    SpawnUnitData spawn;
    spawn.aircraftDataIDs = {slow.DBItemID, fast.DBItemID};
    std::vector<FlightPoint> path(2);
    path[0].nextPathPointIndex = 1;
    path[0].toNextPathPoint = {{0, 0}, {100, 0}};
    path[1].position = {100, 20};

    // 100 along the points and 20 on to the next position make 120. The faster aircraft at 60
    // needs 2; the slower one would need 3.
    EXPECT_EQ(FlightVariant::GetEstimatedFlightTime(spawn, path), 2);
    path[1].position = {60000, 0};
    // 60000 at speed 60 would take 1000, but the estimate is capped at 30.
    EXPECT_EQ(FlightVariant::GetEstimatedFlightTime(spawn, path), 30);
    spawn.aircraftDataIDs.push_back("unknown");
    EXPECT_EQ(FlightVariant::GetEstimatedFlightTime(spawn, path), 0);
}

} // namespace
