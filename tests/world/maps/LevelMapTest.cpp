/*
 * Opens real levels and checks that the map arrives with its size, its objects and its lamps.
 */
#include "engine/content/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "support/game/BattleTest.h"
#include "units/ground/GroundUnitSpawner.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/LevelMap.h"
#include "world/background/SpecialInterestObject.h"

using namespace Vask;

namespace {

using LevelMapTest = BattleTest;

TEST_F(LevelMapTest, ALevelGetsItsMapAndWhatStandsOnIt) {
    Open({.level = "LEVEL_ALLIES_01_01"});
    const LevelBackgroundManager& land = *Game()->levelBackgroundManager;
    EXPECT_EQ(land.levelBounds.Min(), Vec3(-22, 0, 0));
    EXPECT_EQ(LevelBackgroundLooper::Instance()->levelTop, 128);

    SceneObject* level = Make("Level");
    level->SetActive(false);
    // The new level borrows the map of the open one. It stays inactive until its objects are in
    // place, since they are gathered when it goes active.
    level->Add<LevelMap>()->map = land.PrefabTransform->Get<LevelMap>()->map;
    SceneObject* target = Make<SpecialInterestObject>(level)->object;
    target->SetLocalPosition({3, 40, 0});
    Make<GroundUnitSpawner>(level);
    level->SetActive(true);
    auto* layer = level->GetInChildren<LevelBackgroundLayer>(engine::ActiveOnly);
    EXPECT_EQ(layer->levelInterestObjects.size(), 1u);
    EXPECT_EQ(layer->levelGroundUnits.size(), 1u);
    // The object now hangs under the map and has taken over its layer, but must not have moved in
    // the world.
    EXPECT_TRUE(target->IsChildOf(layer->Map()));
    EXPECT_EQ(target->Position(), Vec3(3, 40, 0));
    EXPECT_EQ(target->Layer(), layer->object->Layer());
    engine::DestroyNow(level);
}

TEST_F(LevelMapTest, LampsThatAreOutStayOutAsTheLandGoesBy) {
    // The delay of 60 outlasts the 12 seconds flown below.
    Open({.level = "LEVEL_ALLIES_01_01", .timeline = "- {EventData_ShowHUD: {}, delay: 60}"});
    LevelBackgroundManager& land = *Game()->levelBackgroundManager;
    const auto& lamps = land.mapBackgroundLayer->nightLightRenderers;
    const auto lit = [&] { return std::ranges::count_if(lamps, [](const auto& lamp) { return lamp->IsEnabled(); }); };
    // Lamps must exist, otherwise a count of 0 would prove nothing.
    ASSERT_GT(lamps.size(), 20u);
    land.ShowBackgroundLights(false);
    // Lamps coming into view on the way must not switch themselves on.
    StepSeconds(12);        // the first lighthouse is in sight
    EXPECT_EQ(lit(), 0);
    land.ShowBackgroundLights(true);
    EXPECT_EQ(lit(), std::ssize(lamps));
}

} // namespace
