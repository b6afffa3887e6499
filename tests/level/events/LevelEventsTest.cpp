/*
 * Plays small levels built from event blocks and checks their start, spawns, exits and titles. All
 * cases but the last follow one path: Load takes the blocks, Begin starts them, and the Step calls
 * move the game on until a state, a title or a plane's position can be compared. The seconds
 * stepped in a case add up against the delays in its blocks, so changing one means checking the
 * other. The helpers read shared singletons such as ScreenEffects and CameraSystem. The last case
 * plays no events and asks block conditions directly.
 */
#include "core/time/VaskTime.h"
#include "database/events/EventData_Story.h"
#include "engine/ui/Text.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/labels/LabelOverlay.h"
#include "level/LevelScene.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {

class LevelEventsTest : public LevelScene {
protected:
    // An alpha just above 0 still counts as dark, so false means that the cover is wholly gone and
    // not merely fading.
    static bool IsDark() {
        Ref cover = ScreenEffects::Instance()->fadeOverlay;
        return cover->GetIsActive() && cover->GetCurrentColor().a > 0;
    }
    // A hidden label reads as an empty string whatever text it still carries. Slot 0 is the
    // header, slot 1 the line beneath it.
    static std::string Title(int slot) {
        const engine::Text& label = *ScreenEffects::Instance()->labelOverlay->labelOverlayTexts[std::size_t(slot)];
        return label.object->IsActive() ? label.text : "";
    }
    static engine::Bounds View() { return CameraSystem::Instance()->gameCameraBounds; }

    static LevelBlockElement Start(bool isInitial = true) {
        EventData_LevelStart start;
        start.initialStart = isInitial;
        return Event(start);
    }
};

} // namespace

TEST_F(LevelEventsTest, FromTakeOffToTheResults) {
    EventData_PlayerSpawn spawn;
    spawn.startingPosition = {0, -1};
    spawn.targetPosition = {0, -0.25f};
    LevelBlockElement start = Start();
    // The delay counts after the start event, not before it: the state is LEVEL_START after two
    // steps, while the spawn has to wait for the 5 seconds.
    start.delay = 5;
    Load({Block({start, Event(spawn), Event(EventData_ShowHUD())}), Block({Planes(2, 3), Event(EventData_PreLevelEnd())}),
          Block({Event(EventData_PlayerDespawn())}), Block({Event(EventData_LevelEnd())})},
         {.record = "chapterNumber: 2"});
    Begin();
    Step(2);
    EXPECT_EQ(State(), GameState::LEVEL_START);
    EXPECT_TRUE(IsDark());
    EXPECT_FALSE(game->IsPlayerMotionEnabled());
    StepSeconds(1.5f);
    EXPECT_EQ(Title(0), Language::Get("T_MENU_CAMPAIGN_CHAPTER") + " 2");
    EXPECT_EQ(Title(1), Language::Get("T_CAMPAIGN_ALLIES_02_01_TITLE"));
    StepSeconds(3);
    EXPECT_FALSE(IsDark());
    EXPECT_EQ(Title(0) + Title(1), "");

    // Now 1.5 + 3 + 0.6 = 5.1 seconds have passed, just over the delay of 5, so the plane is
    // caught early on its way from -1 up to -0.25. A longer step here could find it inside the
    // view already.
    StepSeconds(0.6f);
    ASSERT_TRUE(PlayerPlane()->object->IsActive());
    EXPECT_LT(PlayerPlane()->object->Position().y, View().Min().y) << "it comes from below";
    EXPECT_EQ(State(), GameState::GAMEPLAY);
    EXPECT_TRUE(game->IsPlayerMotionEnabled());

    StepSeconds(2);
    EXPECT_EQ(EnemyCount(), 2u);
    StepSeconds(2);
    EXPECT_EQ(EnemyCount(), 0u) << "the fighting is over";
    EXPECT_TRUE(PlayerPlane()->healthHandler->isImmortal());

    StepSeconds(15);
    EXPECT_GT(PlayerPlane()->object->Position().y, View().Max().y) << "it leaves the view";
    EXPECT_EQ(State(), GameState::RESULTS_SCREEN);
    EXPECT_TRUE(IngameScreenManager::Instance()->screenLevelResults->screenFullyVisible);
    EXPECT_TRUE(ScreenEffects::Instance()->backgroundSplash->IsActive()) << "the evening sky has taken the battle's place";
    EXPECT_FALSE(game->eventManager->eventsInQueue());
}

TEST_F(LevelEventsTest, WhatTheStartHoldsIsGivenBackOnce) {
    Load({Block({Start()}), Block({Event(EventData_PreLevelEnd())})});
    Begin();
    StepSeconds(0.5f);
    game->SwitchGameState(GameState::GAMEPLAY);
    // This block comes on top of the one the start event holds. Skipping must release only the
    // start's own; if that were released twice, the motion would already be enabled before the
    // UnBlockPlayerMotion below.
    game->BlockPlayerMotion();
    EXPECT_TRUE(IsDark());
    timeline->SkipLevel();
    StepSeconds(1.5f);
    EXPECT_FALSE(IsDark());
    EXPECT_EQ(Title(0), "");
    EXPECT_FALSE(game->IsPlayerMotionEnabled()) << "the test still blocks it, too";
    game->UnBlockPlayerMotion();
    EXPECT_TRUE(game->IsPlayerMotionEnabled());
    EXPECT_TRUE(game->IsShootingForWingmanAllowed());
}

// Chapter and episode headers get their numbers appended, here 3 and 3-5, while an episode sub
// header turns into a title key made of side, chapter and level: AXIS, 03, 05. A test level shows
// its folder and name instead, and showOnlyLabels leaves the translated keys without numbers.
TEST_F(LevelEventsTest, TitlesSayWhereThePlayerIs) {
    const struct {
        const char *header, *subHeader;
        bool onlyLabels, testLevel;
        std::string first, second;      // the two lines of the title. Keys (T_…) are translated, the rest stays
    } rows[] = {
        {"T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE", false, false, "T_MENU_CAMPAIGN_CHAPTER 3", "T_CAMPAIGN_AXIS_03_05_TITLE"},
        {"T_MENU_CAMPAIGN_EPISODE", "T_OWN", false, false, "T_MENU_CAMPAIGN_EPISODE 3-5", "T_OWN"},
        {"T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE", false, true, "TEST LEVEL", "Tests/Cliffs"},
        {"T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE", true, false, "T_MENU_CAMPAIGN_CHAPTER", "T_MENU_CAMPAIGN_EPISODE"},
        {"", "T_OWN", false, false, "", "T_OWN"},
    };
    Blocks blocks;
    // One block for each row makes the titles appear one after the other in row order, so the
    // checking loop can walk the same array.
    for (const auto& row : rows) {
        EventData_LevelStart start;
        start.headerTitle = row.header;
        start.subHeaderTitle = row.subHeader;
        start.showOnlyLabels = row.onlyLabels;
        blocks.push_back(Block({Event(start)}));
    }
    Load(blocks, {.side = CampaignFaction::AXIS, .record = "chapterNumber: 3, levelNumber: 5, DBItemSubFolder: Tests/, DBItemName: Cliffs"});
    Begin();
    // Only the part before the first space is a key: "T_MENU_CAMPAIGN_CHAPTER 3" becomes the
    // translated word plus " 3". Without a space the whole title is the key and the appended rest
    // is empty.
    const auto translated = [](const std::string& title) {
        const std::string key = title.substr(0, title.find(' '));
        return title.starts_with("T_") ? Language::Get(key) + title.substr(key.size()) : title;
    };
    for (const auto& row : rows) {
        // This has to be set before the row's title is put together, which holds because the
        // previous title is gone by now and the next one is not up yet.
        game->currentLevelData->testLevel = row.testLevel;
        // The wait watches the second line because the last row has an empty header, for which a
        // wait on slot 0 would not end.
        StepUntil([] { return !Title(1).empty(); });
        EXPECT_EQ(Title(0), translated(row.first));
        EXPECT_EQ(Title(1), translated(row.second));
        StepUntil([] { return Title(1).empty(); });
    }
}

TEST_F(LevelEventsTest, PlayersArriveTogether) {
    EventData_PlayerSpawn there;
    // With start and target at the same point there is no approach to fly, so two steps are enough
    // to reach GAMEPLAY.
    there.startingPosition = there.targetPosition = {0, 0};
    Load({Block({Event(there)})}, {.players = 2});
    Begin();
    Step(2);
    EXPECT_EQ(State(), GameState::GAMEPLAY);
    const Vec2 first = PlayerPlane()->object->Position(), second = PlayerPlane(1)->object->Position();
    EXPECT_NEAR(first.x, 0, 0.1f);
    // The plane stands one baseRadius above the point it was given, not on it.
    EXPECT_NEAR(first.y, PlayerPlane()->baseRadius, 0.1f);
    ASSERT_TRUE(PlayerPlane(1)->anchor) << "the second one flies in its formation";
    const Vec2 place = PlayerPlane(1)->anchor->LocalPosition();
    EXPECT_GT(glm::length(place), 0.5f);
    EXPECT_NEAR(glm::distance(second - first, place), 0, 0.2f);
    StepSeconds(0.5f);
    EXPECT_FALSE(game->PlayerisEnslaved(PlayerPlane(1))) << "everybody flies for themselves";
}

TEST_F(LevelEventsTest, WhoIsSentOutOnceMoreFightsAsBefore) {
    EventData_PlayerSpawn spawn;
    spawn.startingPosition = {0, -1};
    spawn.targetPosition = {0, -0.25};
    Load({Block({Event(spawn, 5), Event(EventData_PlayerDespawn())}), Block({Event(spawn)})}, {.players = 2});
    Begin();
    // The two waits have to come in this order: LEVEL_SUCCESS marks the exit of the first sortie,
    // so the GAMEPLAY after it belongs to the second spawn.
    StepUntil(GameState::LEVEL_SUCCESS);
    StepUntil(GameState::GAMEPLAY);
    StepUntil([&] { return !game->PlayerisEnslaved(PlayerPlane(1)); });
    // Stepping frame by frame catches a plane that overshoots its target of -0.25 and comes back,
    // which a single look at the end would miss.
    for (int frame = 0; frame < 240; ++frame, Step()) ASSERT_LT(PlayerPlane()->object->Position().y, 0) << "it has passed its place";
    for (int player : {0, 1})
        for (Freedom freedom : {Freedom::STEER, Freedom::FIRE, Freedom::BE_HURT}) EXPECT_TRUE(PlayerPlane(player)->IsFreeTo(freedom)) << player << engine::NameOf(freedom);
    EXPECT_TRUE(View().Contains2D(PlayerPlane()->object->Position()));
    EXPECT_EQ(CameraSystem::Instance()->focusTarget, CameraSystem::Instance()->BattleAreaFocusAnchor);
}

TEST_F(LevelEventsTest, BlocksAskWhoIsThere) {
    using enum BlockPrerequisites;
    // The default pilot is the one the first player flies, as the WingmanIsPlayer check shows; the
    // other pilot named below is not in the level.
    const auto passes = [](BlockPrerequisites type, WINGMAN_NAME pilot = WINGMAN_NAME::DORRAN_QUILL) {
        LevelBlockData::LevelBlockCondition condition;
        condition.conditionType = type;
        condition.wingmanName = pilot;
        return condition.CheckPassed();
    };
    Open();
    EXPECT_TRUE(passes(isSinglePlayer));
    EXPECT_TRUE(passes(WingmanIsAlive));
    EXPECT_TRUE(passes(WingmanIsPlayer));
    EXPECT_FALSE(passes(WingmanIsDead));
    for (BlockPrerequisites type : {WingmanIsAlive, WingmanIsPlayer, HindranceTriggered}) EXPECT_FALSE(passes(type, WINGMAN_NAME::IVRA_TELFORD));
    EXPECT_TRUE(passes(WingmanIsDead, WINGMAN_NAME::IVRA_TELFORD)) << "a pilot who is not in the level counts as dead";

    // Alone, the player passes; with two players the second one has to be alive, so the same
    // condition fails once that plane has 0 HP.
    EXPECT_TRUE(passes(AtLeastOneMorePlayerAlive)) << "a single player is enough";
    Open({.players = 2});
    EXPECT_FALSE(passes(isSinglePlayer));
    EXPECT_TRUE(passes(AtLeastOneMorePlayerAlive));
    PlayerPlane(1)->healthHandler->SetHP(0, 100);
    EXPECT_FALSE(passes(AtLeastOneMorePlayerAlive));
}
