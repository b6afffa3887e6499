/*
 * Plays cutscenes, comic strips and storybooks in a running game and checks what stands on the
 * stage, the page or the screen afterwards. OpenCutscene and OpenBook bring a test to the moment
 * the handler or the controller exists; from there it steps the game on, or sets flags and targets
 * directly, and compares. StepUntil gives back the time it took, so several checks are about
 * durations as well as results. A second fixture runs one test over ten storybooks.
 */
#include "engine/draw/SpriteRenderer.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBus.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "motion/MotionHandler.h"
#include "story/cutscenes/ComicStrip.h"
#include "story/cutscenes/ComicStripArea.h"
#include "story/cutscenes/CutsceneActorAction.h"
#include "story/cutscenes/CutsceneHandler.h"
#include "story/cutscenes/StorybookController.h"
#include "story/cutscenes/StorybookObject.h"
#include "story/text/Language.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"

#include <array>
#include <set>

using namespace Vask;

namespace {

class StagingTest : public BattleTest {
protected:
    // The fields are pasted into a YAML flow mapping, so they must be comma-separated pairs
    // without braces, and altitudeEnum is already set. It returns on the step in which the handler
    // appears; a test that needs the cast in place has to step further.
    CutsceneHandler& OpenCutscene(std::string fields) {
        Open({.wingmen = 1, .timeline = "- EventData_Cutscene: {altitudeEnum: MIDDLE, " + fields + "}"});
        StepUntil([&] { return bool(Game()->currentCutsceneHandler); });
        return *Game()->currentCutsceneHandler;
    }
    // A battle is opened first because the book is loaded from a running game. Reaching STORYBOOK
    // does not prove that the path leads to a book: a wrong one gets this far too, and the
    // controller then has to cope.
    StorybookController& OpenBook(std::string path) {
        Open();
        GlobalController::Instance()->LoadStorybookScene(path);
        StepUntil(GameState::STORYBOOK);
        return *engine::FindAnywhere<StorybookController>();
    }
    // One step passes with the finger down, so that the touch is seen before it ends, and two more
    // let the game respond to the lift.
    void Press() {
        engine::InputFeed::PutFinger(7, {300, 300});
        Step();
        engine::InputFeed::LiftFinger(7);
        Step(2);
    }
};

} // namespace

// The count of 1 makes the first entry of both lists the valid one: slot 3 goes to Harlan. Slot 0
// and the second name lie beyond it, so the player's plane must stay out of the CUTSCENE state.
TEST_F(StagingTest, TheClipWaitsForItsCastWhichReturnsAfterwards) {
    CutsceneHandler& stage = OpenCutscene("cutsceneObjectIdentity: LastGust, animSpeedMod: 2, modifiedActorCount: 1, modifiedActorNr: [3, 0],"
                                          "wingmanActorNames: [HARLAN_ASHVALE, DORRAN_QUILL]");
    SceneObject& harlan = *PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)->object;
    const SceneObject &anchor = *stage.cutsceneActors[3].actorAnchorTransform, &patrol = *stage.cutsceneActors[0].actorAnchorTransform;
    const Vec2 inFormation = harlan.Position(), waiting = patrol.Position();
    // Harlan needs time to fly to his anchor. If the clip ran meanwhile, the patrol plane in slot
    // 0 would have left the place noted above, which is what the next check rules out.
    EXPECT_GT(StepUntil([&] { return harlan.Parent() == &anchor; }, 5), 0.1f);
    EXPECT_LT(glm::distance(Vec2(patrol.Position()), waiting), 0.2f);
    EXPECT_LT(glm::distance(Vec2(harlan.Position()), Vec2(anchor.Position())), 0.4f);
    EXPECT_FALSE(PlayerPlane()->GetAircraftState(AircraftStateType::CUTSCENE)) << "listed beyond the count";
    // The flag is raised by hand, and two steps give the action time to see it before the pool is
    // looked at.
    stage.cutsceneActors[3].actorActionReference->actionShoot = true;
    Step(2);
    EXPECT_TRUE(ProjectilePool::Instance()->projectilesInUse().empty()) << "pilots who act in the scene hold their fire";

    EXPECT_NEAR(FinishTimeline(), 4.5, 0.2);
    // The search has to include inactive objects, as the plane is expected to be switched off by
    // now.
    EXPECT_FALSE(patrol.FindInChildren("Plane", engine::WithInactive)->IsActiveSelf()) << "it has fallen";
    StepSeconds(3);
    EXPECT_LT(glm::distance(Vec2(harlan.Position()), inFormation), 0.6f);
}

// The count of switch-offs is read before the handler exists, which is why this test opens its
// timeline itself: OpenCutscene would come back too late for that. A teleported wingman must reach
// the stage without being switched off and on again.
TEST_F(StagingTest, WhoIsPutOnAStageKeepsMoving) {
    Open({.wingmen = 1, .timeline = "- EventData_Cutscene: {cutsceneObjectIdentity: LastGust, altitudeEnum: MIDDLE, modifiedActorCount: 1, modifiedActorNr: [3],"
                                    "wingmanActorNames: [HARLAN_ASHVALE], teleportModifiedActor: [true]}"});
    const SceneObject& harlan = *PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)->object;
    const auto before = harlan.TimesSwitchedOff();
    StepUntil([&] { return bool(Game()->currentCutsceneHandler); });
    EXPECT_EQ(harlan.TimesSwitchedOff(), before) << "its animations would begin anew";
}

TEST_F(StagingTest, WhoFallsOnTheStageComesBackAtTheirOwnSize) {
    OpenCutscene("cutsceneObjectIdentity: LastGust, animSpeedMod: 2, modifiedActorCount: 1, modifiedActorNr: [3], wingmanActorNames: [HARLAN_ASHVALE]");
    Wingman& harlan = *PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    // His size is noted before he is taken over, since on the stage he may be drawn at another
    // scale. He is killed as soon as he has lost the freedom to move, that is, while the scene has
    // him.
    const float size = harlan.object->Scale().x;
    StepUntil([&] { return !harlan.IsFreeTo(Freedom::MOVE); });
    Kill(&harlan);
    FinishTimeline();
    WingmanManager::Instance()->RespawnWingman(nullptr, false);
    StepSeconds(4);
    // Both halves must be false: he has to be alive again and also out of the scene's hold, or he
    // would return as a plane nobody can steer.
    EXPECT_FALSE(harlan.alreadyDeadOrGone || harlan.GetAircraftState(AircraftStateType::CUTSCENE));
    EXPECT_TRUE(harlan.IsFreeTo(Freedom::MOVE));
    EXPECT_EQ(harlan.altitude, PlayerPlane()->altitude);
    EXPECT_NEAR(harlan.object->Scale().x, size, 0.1f * size);
}

// During the scene its planes shoot and can be hit, yet they are not in the list of enemies. The
// one that survives joins that list when the timeline ends, at the place and height where the
// scene left it.
TEST_F(StagingTest, AircraftOfACutsceneFightOnLikeAnyOther) {
    CutsceneHandler& stage = OpenCutscene("cutsceneObjectIdentity: Ambush");
    StepSeconds(3);
    EXPECT_FALSE(ProjectilePool::Instance()->projectilesInUse().empty()) << "they come back firing";
    EXPECT_TRUE(Enemies().empty());
    Ref dart = static_cast<Aircraft*>(stage.cutsceneActors[0].actorActionReference->myModularUnit.Get());
    EXPECT_TRUE(dart->IsFreeTo(Freedom::BE_TOUCHED)) << "and can be shot";
    // The second plane dies on the stage, so exactly one is left to be handed over.
    Kill(static_cast<Aircraft*>(stage.cutsceneActors[1].actorActionReference->myModularUnit.Get()));
    FinishTimeline();
    ASSERT_EQ(Enemies(), std::vector{dart.Get()});
    EXPECT_LT(glm::distance(Vec2(dart->object->Position()), Vec2(-3, 2.5f)), 0.7f);
    EXPECT_EQ(dart->altitude, &ALTITUDE::MIDDLE);
    // A freshly spawned Dart serves as the measure for the scale. It is made after the list of
    // enemies has been compared, so it cannot disturb that check.
    EXPECT_NEAR(dart->object->Scale().x, SpawnTarget("Dart", {8, 4})->object->Scale().x, 0.05);
    StepSeconds(1);
    // Within 0.7 of a height of 2.5 means at least 1.8, so being below 1.5 shows that it has flown
    // on downwards by itself.
    EXPECT_LT(dart->object->Position().y, 1.5f);
    EXPECT_TRUE(dart->shootingHandler->fireState);
    StepUntil([&] { return dart->alreadyDeadOrGone; });
}

TEST_F(StagingTest, FlagsActWhenTheyRise) {
    CutsceneActorAction& action = *OpenCutscene("cutsceneObjectIdentity: LastGust").cutsceneActors[0].actorActionReference;
    // The renderer is looked up now because the object has no children left once the release flag
    // has acted.
    const auto* plane = action.object->FindInChildren("Plane", engine::WithInactive)->Get<engine::SpriteRenderer>();
    action.actionSorting = action.actionColorizing = action.actionMakeEnemy = true;
    action.actionColoringColor = {0, 0, 0, 1};
    // At 60 steps a second this is about half a second, and the red has fallen to about 0.5. The
    // 40 further steps below bring it to exactly 0.
    Step(31);
    EXPECT_EQ(plane->sortingOrder, -40);
    EXPECT_NEAR(plane->color.r, 0.5, 0.05);
    action.actionSorting = false;
    action.actionRelease = true;
    Step(40);
    EXPECT_EQ(plane->sortingOrder, 40);
    EXPECT_EQ(plane->color.r, 0);
    EXPECT_EQ(action.object->ChildCount(), 0);
}

// A path with no strip goes through the same three calls first. It has to log an error and leave
// the area fit to take the real strip afterwards.
TEST_F(StagingTest, PanelsComeOneByOneAndLeaveTogether) {
    Open();
    ComicStripArea& area = *ComicStripArea::Instance();
    ExpectError("comic strip Nowhere");
    for (const char* path : {"Nowhere", "ComicStrips/ComicStrip_PrisonBreak"}) {
        area.InitializeComicStripArea(path, {1, 1, 1, 1});
        area.ShowComicStrip();
        area.SetStripTarget(0, 0, 0, true, false);
    }
    const ComicStrip& page = *area.currentComicStrip;
    // The three values are joined into one text, so a single comparison covers them and a failure
    // shows them together. It matches only when they are exactly 0 or 1.
    const auto alphas = [&] { return engine::ToText(page.Panel(0)->color.a, " ", page.Panel(1)->color.a, " ", page.Panel(2)->color.a); };
    EXPECT_EQ(alphas(), "1 0 0");
    area.SetStripTarget(1, 2, 1, true, true);
    StepSeconds(1);
    // The fade to panel 1 was given 2 seconds and 1 has passed, so its alpha is 1 / 2 = 0.5.
    // Asking for the same panel again with no duration must not make it jump; 1.1 seconds later,
    // at 2.1, the fade is over.
    area.SetStripTarget(1, 0, 0, true, false);
    EXPECT_NEAR(page.Panel(1)->color.a, 0.5, 0.02) << "it keeps to its fade";
    StepSeconds(1.1f);
    EXPECT_EQ(alphas(), "0 1 0");
    EXPECT_LT(glm::distance(area.lightImage->object->Position(), page.Panel(1)->object->Position()), 0.01f);
    // For number 9 the active transform is that of the area itself, so callers get an object to
    // work with instead of a null.
    area.SetStripTarget(9, 0, 0, true, false);
    EXPECT_EQ(area.GetActiveComicTransform(), area.object);
    area.HideComicStrip();
    StepSeconds(1.1f);
    EXPECT_FALSE(page.object->IsActive() || area.backgroundImage->object->IsActive() || area.lightImage->object->IsActive());
}

TEST_F(StagingTest, ABookIsReadToItsEndAndStandsWhileTheGameIsAway) {
    StorybookController& book = OpenBook("Storybook_Scenarios/Allies_1");
    // A caption counts as shown when it is fully faded in and carries the text of its key; during
    // a fade this is still false.
    const auto shows = [&](const char* key) { return book.storyTextLabel->color.a == 1 && book.storyTextLabel->text == Language::Get(key); };
    StepUntil([&] { return shows("T_STORYBOOK_ALLIES_01_01"); });
    const auto isVoiceHeld = [] { return engine::Sound::Buses().front()->IsPaused(); };
    book.PauseStoryBook(true);
    EXPECT_TRUE(isVoiceHeld());
    // These ten seconds must not count. The next caption is due 6.5 seconds after the book goes
    // on, which would fail if its clock had run during the pause.
    StepSeconds(10);
    book.PauseStoryBook(false);
    EXPECT_FALSE(isVoiceHeld());
    EXPECT_NEAR(StepUntil([&] { return shows("T_STORYBOOK_ALLIES_01_02"); }), 6.5, 0.15);
    EXPECT_NEAR(StepUntil([&] { return book.storybookEnded; }, 40), 31.5, 0.4);
    // A finished book stays open until somebody presses. At the end one press is enough, whereas
    // skipping takes two.
    StepSeconds(5);
    EXPECT_EQ(book.ContinueButton->alpha, 1);
    EXPECT_EQ(book.continueButtonTextLabel->text, Language::Get("T_BUTTON_CONTINUE"));
    Press();
    StepUntil(GameState::MAIN_MENU);
}

class EveryBook : public StagingTest, public testing::WithParamInterface<const char*> {};

// The name gives both the path and the keys: Allies_1 becomes ALLIES_1, a 0 goes in before the
// last character, and the first caption is T_STORYBOOK_ALLIES_01_01. This holds as long as a name
// ends in a single digit.
TEST_P(EveryBook, ShowsItsOwnPlatesAndCaptionsToTheEnd) {
    std::string name = GetParam();
    StorybookController& book = OpenBook("Storybook_Scenarios/" + name);
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    const std::string keys = "T_STORYBOOK_" + name.insert(name.size() - 1, "0") + "_0";
    std::set<const engine::Sprite*> plates;
    for (int caption = 0; caption < 6; ++caption) {
        const std::string key = keys + std::to_string(caption + 1);
        // Language::Get gives back the key when it knows no text for it, so being equal would mean
        // that the caption is not translated.
        ASSERT_NE(Language::Get(key), key);
        StepUntil([&] { return book.storyTextLabel->color.a == 1 && book.storyTextLabel->text == Language::Get(key); });
        // Two captions share a plate: numbers 0 and 1 divided by 2 give First, 2 and 3 give
        // Second, 4 and 5 give Third.
        const engine::Image& plate = *book.storyPrefabAnchor->GetInChildren<StorybookObject>(engine::ActiveOnly)->object->Find(std::array{"First", "Second", "Third"}[caption / 2])->Get<engine::Image>();
        EXPECT_TRUE(plate.sprite && plate.color.a == 1) << key;
        plates.insert(plate.sprite.Get());
    }
    // Six insertions leave three different sprites, so no plate is used twice under another name.
    EXPECT_EQ(plates.size(), 3u);
    StepUntil([&] { return book.storybookEnded; });
}

INSTANTIATE_TEST_SUITE_P(Storybooks, EveryBook,
                         testing::Values("Allies_1", "Allies_2", "Allies_3", "Allies_4", "Allies_5", "Axis_1", "Axis_2", "Axis_3", "Axis_4", "Axis_5"));

TEST_F(StagingTest, ABookIsSkippedByASecondPressInTime) {
    StorybookController& book = OpenBook("Storybook_Scenarios/Allies_1");
    StepSeconds(3);
    // The first press brings up the button. The second comes 0.5 seconds later and is too soon to
    // skip; after 3 seconds without a press the button is gone again. The third press shows it
    // anew, and the one after the loop, 1.5 seconds later, is in time.
    for (float wait : {0.5f, 3.0f, 1.5f}) {
        EXPECT_EQ(book.ContinueButton->alpha, wait == 3 ? 1 : 0);
        Press();
        StepSeconds(wait);
        ASSERT_FALSE(GlobalController::Instance()->LoadMenu);
    }
    Press();
    StepUntil(GameState::MAIN_MENU, 10);
}

// With nothing to read, the book has to count as ended within 5 seconds, so that one press leads
// to the menu and the player is not stuck.
TEST_F(StagingTest, ABookThatIsMissingHoldsNobody) {
    StorybookController& book = OpenBook("Storybook_Scenarios/Nowhere");
    ExpectError("no storybook");
    StepUntil([&] { return book.storybookEnded; }, 5);
    Press();
    StepUntil(GameState::MAIN_MENU);
}
