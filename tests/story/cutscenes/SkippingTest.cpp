#include "story/cutscenes/SkipHandler.h"

#include "audio/SoundFxHandler.h"
#include "bosses/common/Boss.h"
#include "database/events/EventData_Story.h"
#include "database/levels/LevelData.h"
#include "engine/sound/Sound.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/widgets/ControlTextsHandler.h"
#include "hud/HUDManager.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "save/statistics/ScoreCalculator.h"
#include "skills/pilot/PilotSkill.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {

class SkippingTest : public BattleTest {
protected:
    void OpenScene(std::string opening = "{}", float seconds = 100) {
        Open({.wingmen = 1, .timeline = engine::ToText("[{EventData_CinematicBars: ", opening, ", delay: ", seconds, "}, EventData_CinematicBars: {showBars: false}]"),
              .record = "weatherData: {useWeather: true, useRain: true}"});
        StepUntil(GameState::CUTSCENE);
    }
    void Press() {
        engine::InputFeed::PutFinger(7, {300, 300});
        Step();
        engine::InputFeed::LiftFinger(7);
        Step(2);
    }
    void ExpectFight() {
        StepUntil(GameState::GAMEPLAY, 5);
        StepSeconds(1.2f);
        EXPECT_FALSE(Skip().IsSkippingActive());
        EXPECT_EQ(GlobalController::Instance()->skipTimeScale, 1);
        EXPECT_FALSE(Game()->levelExecutionManager->GetExecutionIsBlocked());
        EXPECT_FALSE(PlayerPlane()->healthHandler->isImmortal());
        EXPECT_FALSE(PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)->healthHandler->isImmortal());
        EXPECT_TRUE(PilotSkill::globalSkillsToggle());
        EXPECT_TRUE(IsShown(ButtonID::BUTTON_PAUSE));
        EXPECT_FALSE(IsAsked());
        EXPECT_EQ(ScreenEffects::Instance()->crackedGlass->GetCanvasAlpha(), 1);
    }
    bool IsShown(ButtonID id) const { return std::ranges::find(Game()->hudManager->availableButtons, id, &ButtonData::buttonIdentity)->buttonIsActive; }
    bool IsAsked() const { return Game()->hudManager->controlTextsHandler->WillBeShown(); }
    static SkipHandler& Skip() { return *SkipHandler::Instance(); }
    static CinematicBarsController& Bars() { return *CinematicBarsController::OfLevel(); }
};

} // namespace

TEST_F(SkippingTest, OnePressAsksAndASecondOneSkips) {
    OpenScene("{useFixMapPositionAfterSkip: true, mapSkipTargetY: 90}");
    engine::InputFeed::PutFinger(7, {300, 300});
    EXPECT_NEAR(StepUntil([] { return Bars().currentBarState == CinematicBarState::SHOWN; }), 1.5, 0.1) << "the HUD leaves first";
    EXPECT_FALSE(IsShown(ButtonID::BUTTON_PAUSE));
    StepSeconds(2);
    EXPECT_FALSE(IsAsked()) << "a finger that was there before asks for nothing";
    engine::InputFeed::LiftFinger(7);
    Step(2);

    Press();
    Press();
    EXPECT_FALSE(Skip().IsSkippingActive()) << "too soon";
    StepSeconds(1);
    EXPECT_TRUE(IsAsked());
    StepSeconds(2);
    EXPECT_FALSE(IsAsked());

    Press();
    StepSeconds(1);
    Game()->TogglePause();
    StepSeconds(1);
    EXPECT_FALSE(Skip().m_ShowSkippingText);
    Game()->TogglePause();
    StepUntil(GameState::CUTSCENE);
    StepSeconds(1);

    Press();
    StepSeconds(1);
    Press();
    EXPECT_TRUE(Skip().IsSkippingActive());
    EXPECT_EQ(GlobalController::Instance()->skipTimeScale, 1) << "not before the bars have met";
    StepUntil([] { return !Skip().IsSkippingActive(); }, 2);
    EXPECT_NEAR(CameraSystem::Instance()->currentBackgroundPosition.y, 90, 1);
    ExpectFight();
}

TEST_F(SkippingTest, ASceneThatForbidsItCannotBeSkipped) {
    OpenScene("{allowSkipping: false}");
    for (int i = 0; i < 6; ++i, StepSeconds(0.7f)) Press();
    EXPECT_FALSE(Skip().IsSkippingActive() || IsAsked());
}

TEST_F(SkippingTest, ItWorksInEveryFrameOfAScene) {
    // Most of these frames lie close to the one in which the black bars have moved in, or to the one in which the scene ends.
    for (int frame : {0, 1, 30, 60, 90, 91, 92, 93, 117, 118, 119, 120, 121, 122, 123, 150, 210}) {
        SCOPED_TRACE(frame);
        OpenScene("{}", 2);
        Step(frame);
        for (int times = 0; times < 2 && State() == GameState::CUTSCENE; ++times, Step()) Game()->levelExecutionManager->SkipLevel();
        ExpectFight();
    }
}

TEST_F(SkippingTest, WhoeverHeldAPlaceInASceneFliesOnAfterIt) {
    for (int frame : {0, 15, 60}) {
        SCOPED_TRACE(frame);
        Open({.wingmen = 1, .timeline = R"(
            - {EventData_CinematicBars: {}, delay: 2}
            - {EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [4, 2], useOwnSpeed: true, stayOnPosition: true}, delay: 3}
            - {EventData_Move: {wingman_Name: HARLAN_ASHVALE, targetPosition: [-4, -2], useOwnSpeed: true}, delay: 0.5}
            - EventData_CinematicBars: {showBars: false})"});
        StepUntil(GameState::CUTSCENE);
        StepSeconds(0.5f);
        Step(frame);
        Skip().StartSkipping(true);
        ExpectFight();
        EXPECT_TRUE(PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)->motionHandler->useBaseMotion());
    }
}

TEST_F(SkippingTest, WhoeverTakesTheBarsAwayEndsIt) {
    for (int frames : {0, 1, 20, 70}) {
        SCOPED_TRACE(frames);
        Open({.wingmen = 1});
        Bars().ShowBars(true);
        StepSeconds(2);
        Skip().StartSkipping(true);
        Step(frames);
        Bars().HideBars(true, false, 0);
        StepSeconds(2);
        ExpectFight();
    }
}

TEST_F(SkippingTest, TheWayToABossIsSkippedAtOnceAndOutlastsTheBars) {
    Open({.wingmen = 1});
    Skip().levelPreviewSkipBool = Skip().m_skippingAllowed = true;
    Skip().StartSkipping(false);
    Step(2);
    EXPECT_GT(GlobalController::Instance()->skipTimeScale, 1);
    Bars().HideBars(true, true, 0);
    Step(5);
    EXPECT_GT(GlobalController::Instance()->skipTimeScale, 1);
    Skip().levelPreviewSkipBool = false;
    Skip().EndSkipping();
    ExpectFight();
}

TEST_F(SkippingTest, TheRainIsHeardAgainAndALevelThatIsLeftTakesItsHasteAlong) {
    OpenScene();
    StepSeconds(6);
    const std::size_t sounds = engine::Sound::Playing().size();
    ASSERT_GT(sounds, 0u);
    Skip().StartSkipping(true);
    ExpectFight();
    StepSeconds(4);
    EXPECT_GE(engine::Sound::Playing().size(), sounds);

    Bars().ShowBars(true);
    Skip().StartSkipping(true);
    StepUntil([] { return GlobalController::Instance()->fastForward; });
    Leave();
    EXPECT_EQ(GlobalController::Instance()->skipTimeScale, 1);
}

TEST_F(SkippingTest, TheBarsGiveBackOnlyWhatTheyTook) {
    Open({.timeline = R"(
        - {EventData_CinematicBars: {}, delay: 2}
        - {EventData_CinematicBars: {showBars: false}, delay: 0.8}
        - {EventData_CinematicBars: {}, delay: 4}
        - {EventData_CinematicBars: {showBars: false}, delay: 3}
        - EventData_CinematicBars: {showBars: false})"});
    PilotSkill::SetGlobalSkillsToggle(false);
    StepSeconds(6);
    EXPECT_EQ(State(), GameState::CUTSCENE) << "the first scene's end does not reach into the second";
    FinishTimeline();
    StepSeconds(2);
    EXPECT_FALSE(PilotSkill::globalSkillsToggle());
    PilotSkill::SetGlobalSkillsToggle(true);
    EXPECT_TRUE(PilotSkill::globalSkillsToggle());
    EXPECT_TRUE(IsShown(ButtonID::BUTTON_PAUSE));
}

TEST_F(SkippingTest, TheCastIsBackWheneverACutsceneIsSkipped) {
    for (int frame = 0; frame < 900; frame += 70) {
        SCOPED_TRACE(frame);
        Open({.wingmen = 1, .timeline = R"(
            - {EventData_CinematicBars: {}, delay: 1}
            - {EventData_Cutscene: {cutsceneObjectIdentity: LastGust, altitudeEnum: LOW, modifiedActorCount: 1, modifiedActorNr: [3], wingmanActorNames: [DORRAN_QUILL]}, delay: 6}
            - {EventData_SlowMotion: {duration: 2}, delay: 4}
            - {EventData_Cutscene: {cutsceneObjectIdentity: Ambush, altitudeEnum: MIDDLE}, delay: 3}
            - EventData_CinematicBars: {showBars: false})"});
        StepUntil(GameState::CUTSCENE);
        Step(frame);
        if (State() == GameState::CUTSCENE) Game()->levelExecutionManager->SkipLevel();
        ExpectFight();
        EXPECT_FALSE(Game()->currentCutsceneHandler);
        EXPECT_EQ(PlayerPlane()->altitude, &ALTITUDE::MIDDLE);
        EXPECT_NEAR(PlayerPlane()->object->Scale().x, 0.7, 0.1);
        Steer({-4, -3});
        StepUntil([&] { return PlayerPlane()->object->Position().x < -3; }, 3);
    }
}

TEST_F(SkippingTest, ABossWhoseArrivalIsSkippedIsThere) {
    Open({.timeline = R"(
        - {EventData_CinematicBars: {}, delay: 4}
        - EventData_Boss: {bossDataDBItemID: Ufo, spawnPosition: [0, 1.2], spawnAngle: 180}
        - {EventData_Cutscene: {cutsceneObjectIdentity: UfoRises, altitudeEnum: MIDDLE, modifiedActorCount: 1, modifiedActorNr: [0], modifiedActorType: [BOSS], teleportModifiedActor: [true]}, delay: 6}
        - EventData_CinematicBars: {showBars: false})"});
    StepUntil(GameState::CUTSCENE);
    StepSeconds(2);
    Skip().StartSkipping(true);
    ExpectFight();
    EXPECT_LT(BossPreloader::Instance()->bossReference->object->Position().y, 4) << "and does not come through the squad later";
}

TEST_F(SkippingTest, WhomASceneBringsInHasNotFlownAwayBehindIt) {
    for (const auto& [level, enemy] : {std::pair("LEVEL_ALLIES_05_02", "Hive"), std::pair("LEVEL_ALLIES_05_04", "Runner")}) {
        SCOPED_TRACE(level);
        const auto isScene = [](const LevelBlockElement& element) { return element.event && dynamic_cast<EventData_CinematicBars*>(element.event->eventData.get()); };
        Open({.level = level, .changeLevel = [&](LevelData& data) {
            const auto scene = std::ranges::find_if(data.blocks, [&](const LevelBlockData& block) { return std::ranges::any_of(block.elements, isScene); });
            data.blocks.erase(data.blocks.begin() + 1, scene);          // what comes between the take-off and the scene
        }});
        StepUntil(GameState::CUTSCENE);
        Skip().StartSkipping(true);
        StepUntil(GameState::GAMEPLAY);
        const auto isHere = [&](const Aircraft* plane) { return plane->object->name.Text() == enemy && glm::length(Vec2(plane->object->Position())) < 15; };
        EXPECT_TRUE(std::ranges::any_of(Enemies(), isHere));
    }
}

TEST_F(SkippingTest, ItEndsNoCombo) {
    OpenScene();
    ScoreCalculator& score = *ScoreCalculator::Instance();
    score.AddScore(1, ScoreCalculator::WHOLE_STEP);
    Skip().StartSkipping(true);
    ExpectFight();
    EXPECT_EQ(score.GetCurrentCombo(), 2);
}

TEST_F(SkippingTest, ATakeOffThatIsCutOffLeavesThePilotsTheirVoices) {
    Open({.timeline = "[{EventData_LevelStart: {eventDuration: 3}, delay: 3}, EventData_PlayerSpawn: {playSpawnSound: true}, EventData_ShowHUD: {}]", .takeOff = false});
    StepUntil([&] {
        Game()->eventManager->ForceFinishAll();
        return State() == GameState::GAMEPLAY;
    });
    StepSeconds(15);
    EXPECT_TRUE(SoundFxHandler::Instance()->triggeredVocalsAllowed());
    EXPECT_TRUE(Game()->IsPlayerMotionEnabled() && Game()->IsShootingForWingmanAllowed());
}
