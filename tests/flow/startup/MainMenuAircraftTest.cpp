/*
 * Checks the routine that fills MainMenuController::AircraftInstances, using a small database and
 * a single Crow prefab. The resources have to be opened before DatabaseLoadingHelper reads them,
 * and InvokeUtility then hosts the routine while Step carries it on frame by frame.
 */
#include "flow/startup/MainMenuAircraft.h"

#include "core/VaskUtil.h"
#include "core/time/InvokeUtility.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "database/DatabaseLoadingHelper.h"
#include "support/game/TestResources.h"
#include "frontend/hub/MainMenuController.h"
#include "support/SceneTest.h"
#include "units/aircraft/Aircraft.h"

using namespace Vask;
using engine::Data;

namespace {

class MainMenuAircraftTest : public SceneTest {
protected:
    static Data Entry(const char* guid, const char* path, Data campaigns) {
        return Data::Map{{"DatabaseID", guid}, {"AircraftPrefabPath", path}, {"SelectableAsPlayerCampaignList", campaigns}};
    }
};

} // namespace

TEST_F(MainMenuAircraftTest, MakesOneOfEachThatCanBeChosen) {
    const Data both = Data::List{"ALLIES", "AXIS"};
    // Two of the five entries survive: "enemy" belongs to no campaign, the second "crow" repeats
    // an ID, and "lost" names a prefab that does not exist.
    const Data aircraft = Data::List{
        Entry("crow", "Crow", both), Entry("enemy", "Crow", Data::EmptyList()), Entry("crow", "Crow", both), Entry("lost", "Lost", both),
        Entry("9c236887-b7f3-48a0-9f1e-268127527278", "Crow", both)};
    OpenResources({{"Crow.prefab", "Template", Data::Map{{"children", Data::List{Data::Map{{"name", "Wing"}}}}}},
                   {"Database/DatabaseOrganizer.asset", "DatabaseOrganizer", Data::Map{{"AbstractAircraftDataInfos", aircraft}}}});
    Make<DatabaseLoadingHelper>()->Initialize(false);
    auto* host = Make<InvokeUtility>();
    auto& instances = *MainMenuController::AircraftInstances;

    host->Start(InstantiateMainMenuAircraft());
    // No Step has run yet, so the first aircraft is made within Start itself.
    EXPECT_EQ(instances.Size(), 1u) << "one a frame";
    Step(5);
    EXPECT_EQ(instances.Size(), 2u);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "no template Lost"));
    engine::SceneObject* crow = instances.Find("crow")->Get();
    ASSERT_TRUE(crow);
    EXPECT_EQ(crow->Position(), VaskUtil::FarAway);
    EXPECT_EQ(crow->Child(0)->Layer(), 19);
    EXPECT_EQ(crow->Get<Aircraft>()->timeRef, &VaskTime::generalUITimeInfo);
    EXPECT_FLOAT_EQ((*instances.begin()->second).LocalScale().x, 1);
    // This ID has a scale of its own, while "crow" above keeps 1.
    EXPECT_FLOAT_EQ((*instances.Find("9c236887-b7f3-48a0-9f1e-268127527278"))->LocalScale().x, 0.85f);
    // Made only now, so that the checks above see the aircraft before it hovers. The drift is
    // measured locally, because the world position is at FarAway.
    Make<UpdateManager>()->Initialize();
    Step(30);
    EXPECT_NE(crow->LocalPosition(), engine::Vec3(0)) << "it hovers once the menu is there";
    EXPECT_LT(glm::length(crow->LocalPosition()), 1.5f);

    host->Start(InstantiateMainMenuAircraft());
    Step(5);
    EXPECT_FALSE(crow->IsAlive()) << "a new start has new ones";
    EXPECT_EQ(instances.Size(), 2u);
}
