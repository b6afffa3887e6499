/*
 * Packs a small set of YAML records from three packages and checks what the game's database makes
 * of them. The fixture builds and loads the bundles, then initializes a DatabaseLoadingHelper,
 * which the tests question in two ways: for the summaries that menus use, available at once, and
 * for full records, which arrive kind by kind while the test steps. Loads report through a plain
 * callback that raises a shared counter, so the order of requests, steps and counter checks
 * matters.
 */
#include "content/AssetBundleManager.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/GlobalData.h"
#include "database/levels/FlightPathData.h"
#include "database/levels/LevelData.h"
#include "database/pilots/CharacterData.h"
#include "database/pilots/PilotData.h"
#include "database/units/BossData.h"
#include "engine/content/Data.h"
#include "support/AssetsTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;

namespace {

// The expectations below depend on details here: Reef names no campaign side and counts for the
// ALLIES, Falcon lies in a subfolder, Ship is named by three boss events, and there is no
// WeaponData record. The organizer assets hold just their class, so the summaries must be filled
// from the other records.
const std::map<std::string, std::string> assets = {
    {"bundles.yaml", R"(
packages:
  - {name: BaseGame, number: 0, folder: base, path: Assets}
  - {name: AxisCampaign, number: 1, folder: axis, path: Assets/DLC/AxisCampaign}
  - {name: AircraftPack01, number: 3, folder: pack, path: Assets/DLC/AircraftPack01}
bundles:
  Resource/*: assets_resources
)"},
    {"base/Resource/DatabaseOrganizer.asset.yaml", "class: DatabaseOrganizer\n"},
    {"base/Resource/Database/DatabaseOrganizer.asset.yaml", "class: DatabaseOrganizer\n"},
    {"axis/Resource/Database/DatabaseOrganizer.asset.yaml", "class: DatabaseOrganizer\n"},
    {"pack/Resource/Database/DatabaseOrganizer.asset.yaml", "class: DatabaseOrganizer\n"},
    {"base/Resource/Database/GlobalData/Game.asset.yaml", "class: GlobalData\n"},
    {"base/Resource/Database/AircraftData/Fighters/Falcon.asset.yaml", R"(
class: AircraftData
aircraftAttributes: {speedMod: 2}
selectableAsPlayerCampaignList: [ALLIES]
defaultPreviewFlightPathID: Loop
)"},
    {"base/Resource/Database/FlightPathData/Loop.asset.yaml", "class: FlightPathData\n"},
    {"base/Resource/Database/BossData/Ship.asset.yaml", "class: BossData\n"},
    {"base/Resource/Database/CharacterData/Dorran.asset.yaml", "class: CharacterData\n"},
    {"base/Resource/Database/LevelData/Reef.asset.yaml", R"(
class: LevelData
levelMapPinPosition: [2, 3]
missionDataContainer:
  MissionData_War: {killsRequired: 20, killsRequiredEasy: 10, targetIdList: [Falcon]}
blocks:
  - elements:
      - EventData_LevelStart: {subHeaderTitle: T_REEF}
      - EventData_Boss: {bossDataDBItemID: Ship}
      - EventData_Boss: {bossDataDBItemID: Ship, bossEventType: NextPhase}
      - EventData_Boss: {bossDataDBItemID: Ship}
      - {wave: Falcon, shape: "0000000/0000000/0000000"}
)"},
    {"pack/Resource/Database/AircraftData/Hawk.asset.yaml", "class: AircraftData\nselectableAsPlayerCampaignList: [AXIS]\n"},
    {"axis/Resource/Database/LevelData/Bay.asset.yaml", "class: LevelData\ncampaignSide: AXIS\n"},
    {"axis/Resource/Database/CharacterData/Varro.asset.yaml", "class: CharacterData\ncharacterIdentity: AXIS_VARRO_KETTEL\n"},
};

// The callback is a plain function without context, so it counts in a variable outside the
// fixture. The fixture resets it, or counts would carry over between tests in one process.
int completions;
void Complete() { ++completions; }

/// Builds the YAML files above into bundles, from which the game's database is then loaded.
class DatabaseTest : public AssetsTest {
protected:
    DatabaseTest() {
        completions = 0;
        Put(assets);
        // A fatal assertion cannot be used in a constructor, so a failed build is recorded here
        // and the set-up goes on.
        EXPECT_THAT(Run().problems.Lines(), ElementsAre());
        engine::SetContentFolder(folder + "/out");
        // The bundles have to be loaded before the helper is initialized, because its data comes
        // out of them.
        Make<AssetBundleManager>()->LoadResourceBundles();
        helper = Make<DatabaseLoadingHelper>();
        helper->Initialize(true);
    }

    DatabaseLoadingHelper* helper = nullptr;
};

TEST_F(DatabaseTest, MenusKnowLevelsAndAircraftWithoutTheirRecords) {
    std::vector<std::string> allies = helper->GetCampaignLevels(CampaignFaction::ALLIES);
    ASSERT_EQ(allies.size(), 1u);
    EXPECT_EQ(helper->GetCampaignLevels(CampaignFaction::AXIS).size(), 1u);
    const auto* reef = helper->GetAbstractLevelData(allies[0]);
    ASSERT_TRUE(reef);
    EXPECT_EQ(reef->LevelName, "T_REEF");
    // The level's pin stands at [2, 3]; the summary turns the sign of y.
    EXPECT_EQ(reef->PinPosition, engine::Vec2(2, -3));
    EXPECT_EQ(reef->LevelMissionType, DatabaseOrganizerMissionType::WAR);
    EXPECT_EQ(reef->MissionRequireMakro, "T_MISSION_DESC_SHOOT");
    EXPECT_EQ(reef->MissionRequireCount, 20);
    EXPECT_EQ(reef->MissionRequireCountEasy, 10);
    EXPECT_EQ(reef->MissionTypeNameMacro, "T_MISSIONS_SURVIVE");
    // Two of Reef's three boss events count, because the one with bossEventType NextPhase
    // continues a fight instead of adding a boss. The same boss twice stays two entries.
    EXPECT_EQ(reef->BossIDs.size(), 2u);
    EXPECT_EQ(reef->BossIDs[0], reef->BossIDs[1]);
    EXPECT_FALSE(helper->GetAbstractLevelData("nowhere"));

    // Hawk from the aircraft pack is listed as a teaser, apart from Falcon of the base game, which
    // is listed as an aircraft.
    ASSERT_EQ(helper->Organizer().AbstractAircraftTeaserDataInfos.size(), 1u);
    EXPECT_EQ(helper->Organizer().AbstractAircraftTeaserDataInfos[0].Dlc, DLC::AIRCRAFTPACK01);
    ASSERT_EQ(helper->Organizer().AbstractAircraftDataInfos.size(), 1u);
    const auto& falcon = helper->Organizer().AbstractAircraftDataInfos[0];
    EXPECT_EQ(falcon.AircraftName, "Falcon");
    EXPECT_EQ(falcon.AircraftAttributes->speedMod, 2);
}

// A destruction mission's counts move down one difficulty in the summary: the plain count 4
// becomes the easy one, the hard count 5 the normal one and the extreme count 6 the hard one. A
// war mission, as in Reef, keeps killsRequired as its normal count.
TEST_F(DatabaseTest, MenusAskForAsManyTargetsAsTheMission) {
    LevelData level;
    auto mission = std::make_shared<MissionData_Destruction>();
    mission->destroysRequired = 4;
    mission->destroysRequiredHard = 5;
    mission->destroysRequiredExtreme = 6;
    level.missionDataContainer.missionData = mission;
    const DatabaseOrganizer::AbstractLevelData summary(level);
    EXPECT_EQ(summary.MissionRequireCountEasy, 4);
    EXPECT_EQ(summary.MissionRequireCount, 5);
    EXPECT_EQ(summary.MissionRequireCountHard, 6);
}

TEST_F(DatabaseTest, RecordsComeKindByKind) {
    // This request also matters later: it starts the load whose result is read after the steps,
    // without a callback of its own.
    EXPECT_FALSE(helper->GetData(DatabaseItemType::BOSSDATA)) << "the first request only starts the load";
    helper->LoadAssetsOfType(DatabaseItemType::CHARACTERDATA, &Complete);
    helper->LoadAssetsOfType(DatabaseItemType::WEAPONDATA, &Complete);
    // The character load is still under way, so the one completion so far belongs to the weapons,
    // a kind without records that completes within the call.
    EXPECT_EQ(completions, 1) << "there are no weapons to wait for";
    Step(3);
    EXPECT_EQ(completions, 2);
    EXPECT_TRUE(helper->IsComplete(DatabaseItemType::CHARACTERDATA));
    EXPECT_TRUE(helper->GetData(DatabaseItemType::BOSSDATA));
    // Nobody has asked for levels yet, and loading other kinds must not bring them in.
    EXPECT_FALSE(helper->IsComplete(DatabaseItemType::LEVELDATA));
    std::vector<CharacterData*> axis = helper->GetCharacterData(CampaignFaction::AXIS);
    ASSERT_EQ(axis.size(), 1u);
    EXPECT_EQ(axis[0]->DBItemName, "Varro");
    // The helper and the global lookup must hand out the same object, not two copies of one
    // record.
    EXPECT_EQ(Database::FindItem<CharacterData>(axis[0]->DBItemID), axis[0]);

    // Levels and aircraft have to be complete from here on, since the lines below dereference
    // records of both kinds.
    helper->LoadAllMissingAssets(true, true, true, true);
    Step(3);
    float progress = 0;
    std::string kind;
    EXPECT_TRUE(helper->GetIsLoadingComplete(progress, kind));
    EXPECT_EQ(progress, 1);
    AircraftData* falcon = helper->GetAircraftData(helper->Organizer().AbstractAircraftDataInfos[0].DatabaseID);
    ASSERT_TRUE(falcon);
    EXPECT_EQ(falcon->DBItemSubFolder, "Fighters");
    EXPECT_EQ(Database::FindItem(falcon->defaultPreviewFlightPathID)->DBItemName, "Loop");
    // The path leaves out the package's folder, the Resource folder and the file's extensions.
    EXPECT_EQ(helper->GetLevelDataPath(helper->GetCampaignLevels(CampaignFaction::AXIS)[0]), "Database/LevelData/Bay");

    helper->ReleaseData(DatabaseItemType::BOSSDATA);
    EXPECT_THAT(Database::FindItems<BossData>(), ElementsAre());
    // After the release, the bosses are loaded again for one level alone. The callback has already
    // run when this call returns, before any step, whereas the record is looked for after the
    // steps.
    helper->LoadAssetsOfTypeBoss(*helper->GetLevelData(helper->GetCampaignLevels(CampaignFaction::ALLIES)[0]), &Complete);
    EXPECT_EQ(completions, 3);
    Step(3);
    EXPECT_EQ(Database::FindItems<BossData>().size(), 1u) << "each boss once";

    // Initializing again forgets what was loaded. GetData would only start a load, but FindItems
    // reads both characters, Dorran and Varro, within the call.
    helper->Initialize(true);
    EXPECT_FALSE(helper->IsComplete(DatabaseItemType::CHARACTERDATA));
    EXPECT_EQ(Database::FindItems<CharacterData>().size(), 2u) << "who cannot wait reads them at once";
    EXPECT_FALSE(log.Has(engine::LogLevel::Error, "no record"));
}

} // namespace
