/*
 * Checks the fixed tables and name rules of GameConstants by calling its static functions with
 * known pilots, campaigns and level paths, and with values outside them.
 */
#include "core/types/GameConstants.h"
#include "support/SceneTest.h"

#include <gmock/gmock.h>

using namespace Vask;
using testing::ElementsAre;

namespace {

class GameConstantsTest : public SceneTest {};

TEST_F(GameConstantsTest, PilotsBelongToTheirCampaign) {
    using enum WINGMAN_NAME;
    // ElementsAre compares the order as well as the names.
    EXPECT_THAT(GameConstants::GetCampaignWingmanNames(CampaignFaction::AXIS, false), ElementsAre(LISBET_MORROW, ELDRIC_DRESCHER, CEDRIC_WENDEL));
    EXPECT_THAT(GameConstants::GetCampaignWingmanNames(CampaignFaction::ALLIES, true),
                ElementsAre(DORRAN_QUILL, HARLAN_ASHVALE, IVRA_TELFORD, TAMSIN_LARKIN));
    EXPECT_TRUE(GameConstants::WingmanCampaignValid(VARRO_KETTEL, CampaignFaction::AXIS));
    // Values outside the tables give false here and -2 for the position below, while the scene
    // lookup in the next test throws for the same campaign value.
    EXPECT_FALSE(GameConstants::WingmanCampaignValid(_MAX, CampaignFaction(2)));
    EXPECT_EQ(GameConstants::GetWingmanTranslationMakro(ELDRIC_DRESCHER), "T_CHARACTER_NAME_ELDRIC");
    EXPECT_EQ(GameConstants::GetWingmanDefaultPosition(_MAX), -2);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Wingman not specified!!!!"));
}

TEST_F(GameConstantsTest, LevelsHaveAScenePerCampaign) {
    struct { const char* prefab; CampaignFaction campaign; const char* scene; } cases[] = {
        {"Assets/Backgrounds/LEVEL_ALLIES_01_01.prefab", CampaignFaction::ALLIES, "Scenes/LevelScenes/ALLIES/LEVEL_ALLIES_01_01"},
        {"BAY", CampaignFaction::AXIS, "DLC/AxisCampaign/Scenes/LevelScenes/AXIS/BAY"}};
    for (const auto& [prefab, campaign, scene] : cases) EXPECT_EQ(GameConstants::GetSceneNameByLevelPath(prefab, campaign), scene);
    EXPECT_ANY_THROW(GameConstants::GetSceneNameByLevelPath("BAY", CampaignFaction(2)));
}

} // namespace
