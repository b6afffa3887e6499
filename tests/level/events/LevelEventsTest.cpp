#include "core/time/VaskTime.h"
#include "database/events/EventData_Story.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Text.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/labels/LabelOverlay.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "level/LevelScene.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {

/// A level with a player, a camera, and what is shown over the battle.
class LevelEventsTest : public LevelScene {
protected:
    LevelEventsTest() {
        for (int i = 0; i < 3; ++i) titles->labelOverlayTexts.push_back(Make<engine::Text>());
        effects->fadeOverlay = cover;
        effects->labelOverlay = titles;
        effects->cinematicBars = bars;
        screens->screenLevelResults = Make<IngameScreen>(screens->object);
        screens->InitializeScreens();
        camera->gameCamera = Make<engine::Camera>();
        camera->BattleAreaFocusAnchor = battleArea->object;
        camera->Initialize();
        AddPlayer(WINGMAN_NAME::DORRAN_QUILL);
        wingmen->Initialize();
    }
    PlayerAircraft* AddPlayer(WINGMAN_NAME pilot) {
        const int index = global->RegisteredPlayerCount;
        global->AddPlayer(std::make_shared<PlayerInput>(index == 0 ? PlayerInput::AnyUnusedPad : index), index + 1, pilot, "Plane", nullptr);
        return participants->PreloadPlayer(index, &plane);
    }
    PlayerAircraft* Player(int index = 0) const { return global->players[std::size_t(index)]->aircraft.Get(); }
    bool IsDark() const { return cover->GetIsActive() && cover->GetCurrentColor().a > 0; }
    std::string Title(int slot) const {
        const engine::Text& label = *titles->labelOverlayTexts[std::size_t(slot)];
        return label.object->IsActive() ? label.text : "";
    }
    GameState State() const { return game->currentGameState(); }

    static LevelBlockElement Start(bool isInitial = true) {
        EventData_LevelStart start;
        start.initialStart = isInitial;
        return Event(start);
    }

    ScreenEffects* effects = Make<ScreenEffects>();
    FadeOverlay* cover = Make<FadeOverlay>();
    LabelOverlay* titles = Make<LabelOverlay>();
    CinematicBarsController* bars = Make<CinematicBarsController>();
    IngameScreenManager* screens = Make<IngameScreenManager>();
};

} // namespace

TEST_F(LevelEventsTest, FromTakeOffToTheResults) {
    EventData_PlayerSpawn spawn;
    spawn.startingPosition = {0, -1};
    spawn.targetPosition = {0, -0.25f};
    level.chapterNumber = 2;
    level.blocks = {Block({Start(), Event(spawn), Event(EventData_ShowHUD())}), Block({Planes(2, 3), Event(EventData_PreLevelEnd())}),
                    Block({Event(EventData_PlayerDespawn())}), Block({Event(EventData_LevelEnd())})};
    level.blocks[0].elements[0].delay = 5;
    Begin();
    Step(2);
    EXPECT_EQ(State(), GameState::LEVEL_START);
    EXPECT_TRUE(IsDark());
    EXPECT_FALSE(game->IsPlayerMotionEnabled());
    StepSeconds(1.5f);
    EXPECT_EQ(Title(0), "T_MENU_CAMPAIGN_CHAPTER 2");
    EXPECT_EQ(Title(1), "T_CAMPAIGN_ALLIES_02_01_TITLE");
    StepSeconds(3);
    EXPECT_FALSE(IsDark());
    EXPECT_EQ(Title(0) + Title(1), "");

    StepSeconds(0.6f);
    ASSERT_TRUE(Player()->object->IsActive());
    EXPECT_LT(Player()->object->Position().y, camera->gameCameraBounds.Min().y) << "it comes from below";
    EXPECT_EQ(State(), GameState::GAMEPLAY);
    EXPECT_TRUE(game->IsPlayerMotionEnabled());

    StepSeconds(2);
    EXPECT_EQ(EnemyCount(), 2u);
    StepSeconds(2);
    EXPECT_EQ(EnemyCount(), 0u) << "the fighting is over";
    EXPECT_TRUE(Player()->healthHandler->isImmortal());

    StepSeconds(15);
    EXPECT_GT(Player()->object->Position().y, camera->gameCameraBounds.Max().y) << "it leaves the view";
    EXPECT_EQ(State(), GameState::LEVEL_SUCCESS);
    EXPECT_TRUE(screens->screenLevelResults->screenFullyVisible);
    EXPECT_TRUE(screens->screenLevelResults->saveGame);
    EXPECT_FALSE(events->eventsInQueue());
}

TEST_F(LevelEventsTest, WhatTheStartHoldsIsGivenBackOnce) {
    level.blocks = {Block({Start()}), Block({Event(EventData_PreLevelEnd())})};
    Begin();
    StepSeconds(0.5f);
    game->SwitchGameState(GameState::GAMEPLAY);
    game->BlockPlayerMotion();
    EXPECT_TRUE(IsDark());
    timeline->SkipLevel();
    StepSeconds(1.5f);
    EXPECT_FALSE(IsDark());
    EXPECT_EQ(Title(0), "");
    EXPECT_FALSE(game->IsPlayerMotionEnabled()) << "somebody else holds it, too";
    game->UnBlockPlayerMotion();
    EXPECT_TRUE(game->IsPlayerMotionEnabled());
    EXPECT_TRUE(game->IsShootingForWingmanAllowed());
}

TEST_F(LevelEventsTest, TitlesSayWhereThePlayerIs) {
    const struct {
        const char *header, *subHeader;
        bool onlyLabels, testLevel;
        const char *first, *second;
    } rows[] = {
        {"T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE", false, false, "T_MENU_CAMPAIGN_CHAPTER 3", "T_CAMPAIGN_AXIS_03_05_TITLE"},
        {"T_MENU_CAMPAIGN_EPISODE", "T_OWN", false, false, "T_MENU_CAMPAIGN_EPISODE 3-5", "T_OWN"},
        {"T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE", false, true, "TEST LEVEL", "Tests/Cliffs"},
        {"T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE", true, false, "T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE"},
        {"", "T_OWN", false, false, "", "T_OWN"},
    };
    level.campaignSide = CampaignFaction::AXIS;
    level.chapterNumber = 3;
    level.levelNumber = 5;
    level.DBItemSubFolder = "Tests/";
    level.DBItemName = "Cliffs";
    for (const auto& row : rows) {
        EventData_LevelStart start;
        start.headerTitle = row.header;
        start.subHeaderTitle = row.subHeader;
        start.showOnlyLabels = row.onlyLabels;
        level.blocks.push_back(Block({Event(start)}));
    }
    Begin();
    for (const auto& row : rows) {
        level.testLevel = row.testLevel;
        while (Title(1).empty()) Step();
        EXPECT_EQ(Title(0), row.first);
        EXPECT_EQ(Title(1), row.second);
        while (!Title(1).empty()) Step();
    }
}

TEST_F(LevelEventsTest, PlayersArriveTogether) {
    AddPlayer(WINGMAN_NAME::HARLAN_ASHVALE);
    EventData_PlayerSpawn there;
    there.startingPosition = there.targetPosition = {0, 0};
    level.blocks = {Block({Event(there)})};
    Begin();
    Step(2);
    EXPECT_EQ(State(), GameState::GAMEPLAY);
    const Vec2 first = Player()->object->Position(), second = Player(1)->object->Position();
    EXPECT_NEAR(first.x, 0, 0.1f);
    EXPECT_NEAR(first.y, plane.radius, 0.1f);
    ASSERT_TRUE(Player(1)->anchor) << "the second one flies in its formation";
    const Vec2 place = Player(1)->anchor->LocalPosition();
    EXPECT_GT(glm::length(place), 0.5f);
    EXPECT_NEAR(glm::distance(second - first, place), 0, 0.2f);
    StepSeconds(0.5f);
    EXPECT_FALSE(game->PlayerisEnslaved(Player(1))) << "everybody flies for themselves";
}

TEST_F(LevelEventsTest, BlocksAskWhoIsThere) {
    using enum BlockPrerequisites;
    const auto passes = [](BlockPrerequisites type, WINGMAN_NAME pilot = WINGMAN_NAME::DORRAN_QUILL) {
        LevelBlockData::LevelBlockCondition condition;
        condition.conditionType = type;
        condition.wingmanName = pilot;
        return condition.CheckPassed();
    };
    Player()->object->SetActive(true);
    EXPECT_TRUE(passes(isSinglePlayer));
    EXPECT_TRUE(passes(WingmanIsAlive));
    EXPECT_TRUE(passes(WingmanIsPlayer));
    EXPECT_FALSE(passes(WingmanIsDead));
    for (BlockPrerequisites type : {WingmanIsAlive, WingmanIsPlayer, HindranceTriggered}) EXPECT_FALSE(passes(type, WINGMAN_NAME::IVRA_TELFORD));
    EXPECT_TRUE(passes(WingmanIsDead, WINGMAN_NAME::IVRA_TELFORD)) << "who is not in the level";

    EXPECT_TRUE(passes(AtLeastOneMorePlayerAlive)) << "one alone";
    PlayerAircraft* second = AddPlayer(WINGMAN_NAME::HARLAN_ASHVALE);
    EXPECT_FALSE(passes(isSinglePlayer));
    EXPECT_TRUE(passes(AtLeastOneMorePlayerAlive));
    second->healthHandler->SetHP(0, 100);
    EXPECT_FALSE(passes(AtLeastOneMorePlayerAlive));
}
