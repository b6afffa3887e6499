#include "database/Database.h"
#include "database/WeaponData.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleFile.h"
#include "engine/object/ClassInfo.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using engine::ClassInfo;
using engine::Data;
using testing::ElementsAre;

namespace {

class DatabaseTest : public SceneTest {
protected:
    ~DatabaseTest() override { engine::ResetStatics(); }

    static std::string Package(std::string_view root, std::vector<std::array<std::string_view, 3>> records) {
        engine::BundleWriter writer;
        for (const auto& [name, guid, type] : records)
            writer.Add(engine::ToText(root, "/Resource/Database/", name, ".asset"), guid, type, Data::EmptyMap(), "");
        return writer.Finish();
    }
    static std::vector<std::string> Names(const std::vector<WeaponData*>& records) {
        std::vector<std::string> names;
        for (const WeaponData* record : records) names.push_back(record ? record->DBItemSubFolder + "/" + record->DBItemName : "");
        return names;
    }
};

TEST_F(DatabaseTest, ReadsTheRecordsOfAllPackages) {
    engine::Bundle::OpenBytes(Package("Assets", {{"WeaponData/Guns/Cannon", "c1", "WeaponData"},
                                                 {"WeaponData/Guns/Flak", "f1", "WeaponData"},
                                                 {"ProjectileData/Shell", "s1", "ProjectileData"}}), "base");
    engine::Bundle::OpenBytes(Package("Assets/DLC/AxisCampaign", {{"WeaponData/Ray", "r1", "WeaponData"}}), "axis");

    EXPECT_THAT(Database::FindItems<WeaponData>(), ElementsAre()) << "content lists which classes there are";
    Database::DerivedDatabaseItemTypes->push_back(&ClassInfo::Of<WeaponData>());
    EXPECT_THAT(Names(Database::FindItems<WeaponData>()), ElementsAre("Guns/Cannon", "Guns/Flak", "/Ray"));

    Guid<WeaponData> ray = "r1";
    EXPECT_EQ(Database::FindItem(ray)->DBItemName, "Ray");
    EXPECT_FALSE(Database::FindItem<WeaponData>("R1"));
    EXPECT_FALSE(Database::FindItem<WeaponData>("s1"));
    EXPECT_FALSE(Database::FindItem<WeaponData>(""));
}

TEST_F(DatabaseTest, FirstListAnswersForAllAndTheLastForOne) {
    WeaponData early, late, twin;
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
    last->Add(&late);       // lists go on growing after they are known
    last->Add(&twin);

    EXPECT_THAT(Names(Database::FindItems<WeaponData>()), ElementsAre("/early", "", "/early"));
    EXPECT_EQ(Database::FindItem<WeaponData>("same"), &late);
    EXPECT_EQ(Database::FindItem<WeaponData>(twin.DBItemID), &twin);
    EXPECT_EQ(Database::FindItem<DatabaseItem>(twin.DBItemID), &twin) << "a class without a list looks everywhere";

    Database::DerivedDatabaseItemTypes->push_back(&type);
    EXPECT_THAT(Database::FindItems<WeaponData>(true), ElementsAre()) << "read anew, from no content at all";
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
    WeaponData::preloaded->emplace(ray.DBItemID, &copyOfRay);
    EXPECT_EQ(slot.GetWeaponAtUpgradeLevel(1), &copyOfRay);
    EXPECT_EQ(slot.GetWeaponAtUpgradeLevel(2), nullptr);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Trying to access too large an index 2"));
    EXPECT_EQ(slot.GetWeaponIDAtUpgradeLevel(5), ray.DBItemID);
    EXPECT_EQ(slot.GetWeaponIDAtUpgradeLevel(-1), cannon.DBItemID);
    slot.SetWeaponAtUpgradeLevel(2, cannon.DBItemID);
    EXPECT_THAT(slot.IterateWeapons(), ElementsAre(&cannon, &ray, &cannon));
}

} // namespace
