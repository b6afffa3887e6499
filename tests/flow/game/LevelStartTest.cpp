/*
 * Starts a level in two ways and checks what the game has set up by the end. One test comes from a
 * running scene through `LoadLevel` and watches the new `GameController` while it initializes. The
 * others write a small set of game content to disk and activate a `GameController` with no global
 * objects around it, so that it must create them from a template. Which level they get depends on
 * `settings`, which has to be filled in before `Open`.
 */
#include "content/AssetBundleManager.h"
#include "core/time/VaskTime.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/units/GroundUnitData.h"
#include "engine/base/Files.h"
#include "engine/content/Template.h"
#include "flow/game/GameScene.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "skills/debuffs/DebuffHandler.h"
#include "support/game/TestResources.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/layers/VisibilityManager.h"

using namespace Vask;

namespace {

class LevelStartTest : public GameScene {};

// Counts calls, so that a level reported as loaded twice is told apart from one reported once.
struct Listener : engine::Living {
    int heard = 0;
    void Hear() { ++heard; }
};

} // namespace

TEST_F(LevelStartTest, FromTheMenuItComesUpWhileGameTimeStandsStill) {
    // The record text overrides values of the level's data. The altitude 0.6 given here is the one
    // expected of `ALTITUDE::MIDDLE` at the end.
    Begin({.side = CampaignFaction::AXIS, .players = 3, .record = "{useNewAltitudeMiddle: true, newAltitudeMiddle: 0.6}"});
    global->LoadLevel(global->levelDataToLoad.Get());
    // The old controller has to be gone first. Otherwise the waits below could find the scene that
    // is being left.
    StepUntil([&] { return !Game(); });
    StepUntil([] { return engine::FindAnywhere<LevelBackgroundLayer>(); });
    auto* map = engine::FindAnywhere<LevelBackgroundLayer>();
    // The spawners must be on the map before the new controller initializes. The test later looks
    // at the last of the 45, to see that a long list is worked through to its end.
    for (int i = 0; i < 45; ++i) {
        map->levelGroundUnits.push_back(Make<GroundUnitSpawner>(map->object));
        map->levelGroundUnits.back()->spawnerConfiguration.unitData = &Record<GroundUnitData>("Flak");
    }

    StepUntil([&] { return Game() && Game()->isInitializing; });
    // The fixture's `game` still means the controller of the old scene, so it is pointed at the
    // new one before anything else uses it.
    game = Game();
    Listener listener;
    // The listener joins while the controller is still initializing, early enough to hear the one
    // report that the level is loaded.
    game->onLevelLoaded.Add(&listener, &Listener::Hear);
    StepUntil([&] {
        // This runs whenever the condition is tested, so game time must stand still all through
        // the start and not just at its end.
        EXPECT_TRUE(VaskTime::isPaused);
        return game->isInitialized;
    });

    ASSERT_TRUE(game->isInitialized);
    EXPECT_FALSE(game->isInitializing);
    EXPECT_TRUE(game->levelExecutionManager->IsInitialized()) << "the timeline has taken over";
    EXPECT_EQ(listener.heard, 1);
    // One life for each of the three players.
    EXPECT_EQ(game->availablePlayerLives, 3);
    EXPECT_EQ(game->activeBattleParticipants->activePlayers.size(), 3u);
    EXPECT_EQ(WingmanManager::Instance()->leader, PlayerPlane(0));
    EXPECT_EQ(VisibilityManager::Instance()->GetShakeMod(), 0.25f) << "the picture shakes less for three players";
    EXPECT_TRUE(map->levelGroundUnits.back()->logicalGroundUnit);
    EXPECT_TRUE(*DebuffHandler::s_MultipleDebuffHandling);
    EXPECT_EQ(*ALTITUDE::MIDDLE.scaleFactor, 0.6f);
    EXPECT_EQ(*ALTITUDE::LOW.scaleFactor, 0.5f) << "the level does not change this altitude";
}

namespace {

/// A level scene that is opened directly, without the scenes that come before it in the game. The GameController therefore has to
/// create the objects that outlast scenes itself, from its template GlobalControllerPrefab.
class DirectStartTest : public SceneTest {
protected:
    // Writes two bundles, one with the database and one with the scenes. The aircraft is listed in
    // the organizer by path and ID, whereas the levels are covered by their type name `LevelData`
    // alone. Both levels name the map `SEA`, which exists once in the folder of each side; the
    // `campaignSide` of the second level leads to the `AXIS` one.
    DirectStartTest() {
        const engine::Data map = engine::Data::Map{
            {"objects", engine::Data::List{engine::Data::Map{{"name", "Map"}, {"components", engine::Data::List{"LevelBackgroundLayer"}}}}}};
        const engine::Data records = engine::Data::List{engine::Data::Map{
            {"ItemName", "Kestrel"}, {"ItemPath", "Database/AircraftData"}, {"DatabaseID", "kestrel"}, {"ItemType", "AIRCRAFTDATA"}}};
        WriteContent({{"basegame_assets_resources",
                       {{"DatabaseOrganizer.asset", "DatabaseOrganizer",
                         engine::Data::Map{{"DerivedDatabaseItemTypes", engine::Data::List{"LevelData"}}, {"DatabaseLoadingInfos", records}}},
                        {"Database/AircraftData/Kestrel.asset", "AircraftData", engine::Data::Map{{"DBItemID", "kestrel"}}},
                        {"Database/LevelData/First.asset", "LevelData", engine::Data::Map{{"DBItemID", "first"}, {"prefabPath", "SEA"}}},
                        {"Database/LevelData/Second.asset", "LevelData",
                         engine::Data::Map{{"DBItemID", "second"}, {"prefabPath", "SEA"}, {"campaignSide", int(CampaignFaction::AXIS)}}}}},
                      {"basegame_backgrounds_sea",
                       {{"Scenes/LevelScenes/ALLIES/SEA.scene", "SceneAsset", map},
                        {"DLC/AxisCampaign/Scenes/LevelScenes/AXIS/SEA.scene", "SceneAsset", map}}}});
        // These components go into the template and not into the scene, so the controller finds
        // none of them until it has created them.
        SceneObject* root = prefab.Root();
        root->Add<GlobalController>();
        root->Add<UserProfile>();
        root->Add<DatabaseLoadingHelper>();
        root->Add<AssetBundleManager>();
    }
    // The content lies on disk, so it would outlast this test and be found by the next one.
    ~DirectStartTest() override { engine::RemovePath(engine::DataFolder()); }

    // The object stays inactive until its fields are set, because the controller starts on
    // activation and needs the template and its two helpers by then. A second of frames follows
    // without a check that the start succeeded; callers look at `isInitialized` themselves, as one
    // test expects a failure.
    GameController* Open() {
        SceneObject* object = Make("GameController");
        object->SetActive(false);
        auto* game = object->Add<GameController>();
        game->GlobalControllerPrefab = &prefab;
        game->activeBattleParticipants = Make<ActiveBattleParticipants>();
        game->levelExecutionManager = Make<LevelExecutionManager>();
        object->SetActive(true);
        Step(60);
        return game;
    }

    // The controller keeps a pointer to this template, so it belongs to the fixture and not to
    // `Open`.
    engine::Template prefab;
    WingmanManager* wingmen = Make<WingmanManager>();
    LevelLoadingHelper* settings = Make<LevelLoadingHelper>();
};

} // namespace

TEST_F(DirectStartTest, ADeveloperPlaysTheLevelThatTheSceneNames) {
    settings->currentlySelectedLevelDataDBID = "second";
    // No difficulty is chosen, and the profile is expected to end up with `EASY`.
    settings->difficulty = GameDifficulty::NONE;
    GameController* game = Open();
    ASSERT_TRUE(game->isInitialized);
    EXPECT_EQ(game->currentLevelData->DBItemID, "second");
    EXPECT_TRUE(game->levelExecutionManager->IsInitialized());
    // No player was added, yet one life is there.
    EXPECT_EQ(game->availablePlayerLives, 1) << "somebody has to fly";
    const auto& profile = UserProfile::Instance()->selectedProfile;
    EXPECT_EQ(profile->currentCampaign->campaign, CampaignFaction::AXIS);
    EXPECT_EQ(profile->mSelectedGameDifficulty(), GameDifficulty::EASY);
}

TEST_F(DirectStartTest, AnUnknownLevelIsReplacedByTheFirst) {
    // No written level has this ID. The start goes on with the first level and leaves an error in
    // the log.
    settings->currentlySelectedLevelDataDBID = "gone";
    EXPECT_EQ(Open()->currentLevelData->DBItemID, "first");
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "refresh level list"));
}

TEST_F(DirectStartTest, WithoutALevelItSaysSo) {
    // Two levels are written, so counted from zero this number lies just past the last. The start
    // has to stop with an error rather than take another level.
    settings->selectedLevel = 2;
    EXPECT_FALSE(Open()->isInitialized);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "There is no level to play"));
}
