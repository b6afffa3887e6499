/*
 * Plays whole battles to check when explanations, lessons, tutorial boxes, warnings and numbers
 * appear, where they stand and what turns pale to keep the view free. A typical test opens a
 * battle, queues a label or box, lets time pass and compares the texts that are active then. The
 * selected profile is the shared state behind this: its lists of labels and boxes already shown
 * decide what may still appear, so tests set them before they ask for anything. Time passes only
 * in the Step calls and the helpers built on them, so their order and length are part of each
 * check.
 */
#include "content/ResourceUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "database/GlobalData.h"
#include "database/levels/LevelData.h"
#include "engine/app/Display.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_Tutorial.h"
#include "hud/AntiObfuscator.h"
#include "hud/HUDManager.h"
#include "hud/buttons/DashButton.h"
#include "hud/buttons/FireTriggerButton.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/labels/CombatInfoHandler.h"
#include "hud/labels/CountdownMessage.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "hud/labels/FlightLessons.h"
#include "hud/labels/GameplayInfoHandler.h"
#include "hud/labels/LabelOverlay.h"
#include "hud/labels/LineDisplayLabel.h"
#include "hud/player/HUD_BuffHandler.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "hud/player/WingmanRespawnDisplay.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "hud/widgets/ProgressBarController.h"
#include "hud/widgets/ProgressBarRound.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "input/touch/VirtualJoystick.h"
#include "missions/Mission.h"
#include "missions/MissionManager.h"
#include "missions/MissionResultsEffect.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "save/profile/UserProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "skills/pilot/PilotSystem.h"
#include "skills/pilot/SkillTrial.h"
#include "story/dialogue/DialogueBox.h"
#include "story/text/Language.h"
#include "support/game/BattleTest.h"
#include "tools/flight/ScreenPlaces.h"
#include "tools/flight/TestPilot.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/DamageInfo.h"
#include "units/health/HealthHandler.h"
#include "wingmen/WingmanChanges.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"

using namespace Vask;

namespace {

// The helpers look up the handler and the profile at each call instead of keeping them, so they
// remain usable when a test opens another battle.
class ExplanationsTest : public BattleTest {
protected:
    using Label = GameplayInfoLabelType;
    using Texts = std::vector<std::string>;
    // A profile that lists these three counts as taught, so the flying lessons do not mix with the
    // labels under test.
    inline static const std::vector howToFly{Label::HOW_TO_STEER, Label::HOW_TO_FIRE, Label::HOW_TO_DASH};

    /// Opens a battle with labels switched off until the HUD has asked for its first ones, so that those never appear.
    void OpenQuiet(int players = 1, CampaignFaction side = CampaignFaction::ALLIES) {
        Open({.side = side, .players = players, .prepare = [] { UserProfile::Instance()->showTutorials = false; }});
        StepSeconds(1.5f);
        UserProfile::Instance()->showTutorials = true;
        // The lists are set after the waiting time, so whatever was noted during it is overwritten
        // and each test starts from the same profile.
        Profile().shownTutorialBoxes.clear();
        Profile().shownGameplayInfoLabels = howToFly;
    }
    static GameplayInfoHandler& Info() { return *GameplayInfoHandler::Instance(); }
    static SaveProfile& Profile() { return *UserProfile::Instance()->selectedProfile; }
    // With the group left at -1, labels of different types wait for each other instead of
    // appearing together.
    static void Explain(Label type, SceneObject* anchor, int group = -1) { Info().EnqueueInfoLabel(type, anchor, CanvasType::GAMECAM, LineDrawDirection::AUTO, group); }
    // The texts are sorted because the order in which labels are found means nothing. Expected
    // lists must therefore be written in sorted order too, as in "(+ 25 %)", "+ 2 HP", "12.35",
    // "20". Labels without a text component, such as those with a bitmap font, are left out.
    static Texts Words() {
        Texts shown;
        for (const auto* label : engine::FindAllAnywhere<DisplayInfoLabel>(engine::ActiveOnly))
            if (label->textLabel) shown.push_back(label->textLabel->text);
        std::ranges::sort(shown);
        return shown;
    }
    // Judges by the middle of the widget, so one that sticks out by less than half still counts as
    // visible. The canvas area is taken to start at 0, 0, and a middle exactly on an edge counts
    // as outside.
    static bool IsOnScreen(const engine::RectTransform& widget) {
        const engine::Rect screen = GameController::Instance()->hudManager->labelHUDCanvasRect->WorldArea();
        const Vec2 middle = widget.WorldArea().Center();
        return middle.x > 0 && middle.y > 0 && middle.x < screen.width && middle.y < screen.height;
    }
    // The y of an area is its lower edge, and y grows upwards.
    static float Top(const engine::RectTransform& widget) { return widget.WorldArea().y + widget.WorldArea().height; }
    // Makes a fresh copy of a prefab of the base game and returns the wanted component of its root
    // object.
    template<class T>
    static T* Widget(const char* path) { return engine::Instantiate(ResourceUtil::LoadResourcePrefab(path, DLC::BASE_GAME))->Get<T>(); }
};

TEST_F(ExplanationsTest, LabelsTakeTurnsAndOnlyThoseThatWereReadAreRemembered) {
    OpenQuiet();
    SceneObject *fleeting = SceneObject::Make("Medal"), *lasting = SceneObject::Make("Big medal");
    Explain(Label::MEDAL_DROP, fleeting);
    Explain(Label::BIG_MEDAL_DROP, lasting);
    // The same label is asked for twice, but has one turn. Otherwise the screen would not be empty
    // when the first one ends.
    Explain(Label::BIG_MEDAL_DROP, lasting);
    StepSeconds(1);
    EXPECT_EQ(Words(), Texts{Language::Get("T_TUTORIAL_MEDAL_DROP")});
    // The medal goes after one second, which is too short for reading, so its label is dropped
    // without being remembered and the next one follows.
    fleeting->SetActive(false);
    StepSeconds(1);
    EXPECT_EQ(Words(), Texts{"Worth 10 medals"});
    Explain(Label::UI_LIVES, lasting, 0);       // not shown, because 0 adds it to the group that is on the screen already
    // StepUntil returns the seconds that it took. The label had already been up for part of the
    // second before, so about 2.5 seconds remain.
    EXPECT_NEAR(StepUntil([] { return Words().empty(); }), 2.5f, 0.2f);
    StepSeconds(1);
    // Three lessons and one label that was read make four entries.
    EXPECT_EQ(Profile().shownGameplayInfoLabels.size(), howToFly.size() + 1);
    EXPECT_EQ(Profile().shownGameplayInfoLabels.back(), Label::BIG_MEDAL_DROP);
    // The big medal is in the profile now and is passed over, while the medal whose words were cut
    // short gets another chance.
    Explain(Label::BIG_MEDAL_DROP, lasting);
    Explain(Label::MEDAL_DROP, lasting);
    StepSeconds(1);
    EXPECT_EQ(Words(), Texts{Language::Get("T_TUTORIAL_MEDAL_DROP")});
}

TEST_F(ExplanationsTest, ALabelLeavesWithWhatItPointsAt) {
    OpenQuiet();
    Explain(Label::UI_RESPAWN, Game()->hudManager->respawnDisplay->object);         // a display that is hidden now
    StepSeconds(1);
    EXPECT_EQ(Words(), Texts{});

    Aircraft* dart = SpawnTarget("Dart", {0, 3});
    Explain(Label::CRITICAL_HIT, dart->object);
    StepSeconds(1);
    EXPECT_EQ(Words(), Texts{Language::Get("T_TUTORIAL_CRITICAL_HIT")});
    // A label whose target dies has to be gone within two frames, without finishing its time.
    Kill(dart);
    Step(2);
    EXPECT_EQ(Words(), Texts{});
}

TEST_F(ExplanationsTest, ACriticalHitIsExplainedWithWhoOutlivesTheWords) {
    for (const int players : {1, 4}) {
        // The battle is opened anew for each number of players, so the label seen in the first
        // round is not remembered in the second.
        OpenQuiet(players);
        Aircraft* target = SpawnTarget("Dart", {0, 3});
        // With 1000 points the target easily survives the hit of 2 x 5, so its death cannot be
        // what keeps the label away.
        target->healthHandler->SetSpawnHP(1000, 1000);
        DamageInfo hit;
        hit.SetInfo(PlayerPlane(), target, "Test", false);
        hit.m_Damage = 5;                                   // doubled, because the hit is critical
        hit.m_IsCritical = true;
        // The hit is reported straight to the statistics, so no shot has to find its way to the
        // target.
        Game()->runStatisticsManager->SomethingHasBeenDamaged(&hit, false);
        StepSeconds(1);
        EXPECT_EQ(Words(), players == 1 ? Texts{Language::Get("T_TUTORIAL_CRITICAL_HIT")} : Texts{}) << players;
    }
}

TEST_F(ExplanationsTest, LabelsWaitForAWarningWhichNothingHides) {
    OpenQuiet();
    ScreenEffects& effects = *ScreenEffects::Instance();
    const auto warn = [&] { effects.ShowWarningMessage("Danger", "", 3, 0.5f, false, true, false); };
    // The alpha belongs to the group around the warning's text. It is read afresh at each call,
    // because the test watches it over several seconds.
    const auto opacity = [&] { return effects.warningMessage->object->Parent()->Get<engine::CanvasGroup>()->alpha; };
    const Texts medal{Language::Get("T_TUTORIAL_MEDAL_DROP")};
    warn();
    // Asked for while the warning is up, the label stays in the queue and appears once the warning
    // is over.
    Explain(Label::MEDAL_DROP, SceneObject::Make("Medal"));
    StepSeconds(1.5f);
    EXPECT_EQ(Words(), Texts{});
    EXPECT_EQ(opacity(), 1);
    StepUntil([&] { return Words() == medal; }, 8);
    warn();
    StepSeconds(0.1f);
    EXPECT_EQ(Words(), Texts{}) << "a warning also hides a label that is already shown";

    // The mission's stamp, and then the card of a dropped item, come while the second warning is
    // still up. Both could lie on it, but neither may make it pale.
    effects.missionResultsFx->ShowResultsEffect(true, false, false);
    StepSeconds(1);
    EXPECT_EQ(opacity(), 1);
    EXPECT_EQ(effects.missionResultsFx->myCanvasGroup->alpha, 1) << "the mission's stamp is not pale, either";
    const engine::Rect stamp = effects.missionResultsFx->object->Get<engine::RectTransform>()->WorldArea();
    EXPECT_LT(stamp.y + stamp.height, effects.warningMessageBitmapFont->object->Position().y) << "the stamp lies below the warning";
    DisplayQualityCrateOrganizer::Take()->SetDisplayItem({.dropType = DropType::UPGRADE_COIN}, DropQuality::GREEN, 1, Vec3(0), 0, false);
    StepSeconds(0.5f);
    EXPECT_EQ(opacity(), 1);

    // Both conditions are needed before the last part: the warning has faded out completely and no
    // other title holds the labels back.
    StepUntil([&] { return opacity() == 0 && !effects.IsTitleShown(); }, 12);
    Explain(Label::MEDAL_DROP, SceneObject::Make("Medal"));
    StepUntil([&] { return Words() == medal; }, 8);
    GlobalController::Instance()->SwitchGameState(GameState::LEVEL_SUCCESS);
    // The first pass checks before any time has gone by, so the medal's words are still there.
    // From the next second on they must stay away.
    for (int second = 0; second < 6; ++second, StepSeconds(1)) EXPECT_EQ(Words(), second == 0 ? medal : Texts{}) << "the results need the room";
}

TEST_F(ExplanationsTest, TheHudsOwnLabelsStayOnTheScreen) {
    for (bool isTablet : {false, true}) {
        // Unlike OpenQuiet, this leaves the tutorials on, because the labels that the HUD asks for
        // by itself are what is tested.
        Open({.players = 4, .isTablet = isTablet, .prepare = [] { Profile().shownGameplayInfoLabels = howToFly; }});
        StepSeconds(1);
        const auto& corners = Game()->hudManager->hudPlayerElements;
        corners.back()->UpdateTurret(nullptr, 1, 5);            // asks for a label that points into the upper right corner
        Info().EnqueueInfoLabel(Label::UI_ACTIVE_SKILL, corners.front()->skillButton->object, CanvasType::UIFX, LineDrawDirection::RIGHT_TOP, -1);
        int seen = 0;
        // Labels come and go during these 24 seconds, so each second checks whichever lines are
        // up, with their dashes as well as their words.
        for (int second = 0; second < 24; ++second, StepSeconds(1))
            for (const auto* line : engine::FindAllAnywhere<LineDisplayLabel>(engine::ActiveOnly))
                for (const auto* part : line->object->GetAllInChildren<engine::Graphic>(engine::ActiveOnly)) {
                    EXPECT_TRUE(IsOnScreen(part->Rectangle())) << line->infoLabel->textLabel->text;
                    EXPECT_LT(Top(part->Rectangle()), Top(*Game()->hudManager->labelHUDCanvasRect));
                    ++seen;
                }
        // Without this count the test would also pass if no label had appeared at all.
        EXPECT_GT(seen, 0);
        EXPECT_EQ(std::ranges::count(Profile().shownGameplayInfoLabels, Label::UI_PROGRESS), 1);
    }
}

TEST_F(ExplanationsTest, ALabelInTheBattleNeverLeapsToAndFro) {
    OpenQuiet();
    SceneObject* medal = SceneObject::Make("Medal");
    const auto* camera = CameraSystem::Instance()->gameCamera.Get();
    const engine::Rect screen = Game()->hudManager->labelHUDCanvasRect->WorldArea();
    // Calling ShowLabel directly passes by the queue and returns the line, which the test then
    // follows while it moves the medal about.
    const auto* line = GameplayInfoHandler::ShowLabel(*Info().GetInfoSettings(Label::MEDAL_DROP), medal, CanvasType::GAMECAM, LineDrawDirection::AUTO, 60);
    StepSeconds(1.5f);
    // The 25 places, given as fractions of the screen, include all four corners, where the words
    // have to give way most.
    for (float x : {0.03f, 0.5f, 0.75f, 0.9f, 0.97f})
        for (float y : {0.03f, 0.1f, 0.5f, 0.9f, 0.97f}) {
            medal->SetPosition(camera->ScreenToWorld({x * screen.width, y * screen.height, 0}));
            StepSeconds(0.4f);
            // Each call moves on by one frame, checks that the line still meets the words, and
            // returns where both are. Two calls in a row thus show how far things move in one
            // frame while the medal stands still.
            const auto places = [&] {
                Step();
                // The images come in the order of the line, so the last one is the dash next to
                // the words.
                const auto* lastDash = line->object->GetAllInChildren<engine::Image>(engine::ActiveOnly).back();
                const engine::Rect words = line->infoLabel->textLabel->Rectangle().WorldArea();
                const float apart = std::abs(lastDash->object->Position().x - words.Center().x);
                EXPECT_LE(apart, words.width / 2) << "the line reaches them at " << x << ", " << y;
                return std::pair(Vec2(line->infoLabel->object->Parent()->Position()), Vec2(lastDash->object->Position()));
            };
            const auto [words, end] = places();
            const auto [wordsNow, endNow] = places();
            // The movements of words and line end are added up, and together they must stay below
            // 20.
            EXPECT_LT(glm::distance(wordsNow, words) + glm::distance(endNow, end), 20) << x << ", " << y;
        }

    std::vector<Vec2> words;
    // The medal falls from 0.8 to 0.1 of the height in about 140 frames, at a fixed x a little
    // left of the middle.
    for (float y = 0.8f; y > 0.1f; y -= 0.005f) {
        medal->SetPosition(camera->ScreenToWorld({0.4f * screen.width, y * screen.height, 0}));
        Step();
        words.emplace_back(line->infoLabel->object->Parent()->Position());
    }
    // Starting at 2 leaves out the first movement, in which the words may still be on their way
    // from the last place of the grid above.
    for (std::size_t i = 2; i < words.size(); ++i) EXPECT_LT(glm::distance(words[i], words[i - 1]), 30) << "the words do not leap to the other side of the falling medal, frame " << i;
}

TEST_F(ExplanationsTest, WordsKeepOffTheButtonsBesideADisplay) {
    engine::Display::SetNotch(0.05f);                   // which moves the buttons on the left
    for (const int player : {0, 1}) {                   // in the lower left corner and in the lower right one
        OpenQuiet(2);
        // The buttons lie on the same side as the display that is explained, which is where words
        // and buttons could meet.
        Profile().optionsValues.SetShootAlignmentRight(player == 1);
        const auto& corners = Game()->hudManager->hudPlayerElements;
        corners[std::size_t(player)]->UpdateTurret(nullptr, 1, 5);          // asks for a label that points at this display
        StepUntil([] { return !Words().empty(); });
        StepSeconds(0.5f);
        const engine::Text& words = *engine::FindAllAnywhere<LineDisplayLabel>(engine::ActiveOnly).front()->infoLabel->textLabel;
        const engine::Rect area = words.Rectangle().WorldArea(), dash = engine::RectTransform::Of(*corners.front()->DashButton->object).WorldArea();
        // The text's box can be wider than its words, so the smaller of the two widths counts.
        const float width = std::min(area.width, words.PreferredWidth() * words.object->Scale().x);
        // Words 200 wide and a button 100 wide do not overlap sideways if their middles are more
        // than 150 apart.
        EXPECT_GT(std::abs(area.Center().x - dash.Center().x), (width + dash.width) / 2) << words.text << " for player " << player + 1;
    }
    // The notch belongs to the display and not to the battle, so it would remain for the tests
    // that follow.
    engine::Display::SetNotch(0);
}

TEST_F(ExplanationsTest, FlyingIsTaughtUntilThePlayerDoesItAndInThePrologueToo) {
    OpenQuiet();
    // Declaring the current level to be the prologue shows that the lessons appear there too,
    // although tutorial boxes do not.
    Record<GlobalData>("Global").campaignData.front().prologueLevelID = Game()->currentLevelData->DBItemID;
    const std::string steer = Language::Get("T_TUTORIAL_HOW_TO_STEER"), fire = Language::Get("T_TUTORIAL_HOW_TO_FIRE");
    Profile().shownGameplayInfoLabels.clear();
    StepSeconds(10);
    EXPECT_EQ(Words(), Texts{steer}) << "there is nobody to fire at";
    SpawnTarget("Bomber", {0, 3});
    StepSeconds(1.5f);
    EXPECT_EQ(Words(), (Texts{steer, fire}));

    // From here on the level is an ordinary one again, so the medal's label is held back by the
    // open lessons and not by the prologue.
    Record<GlobalData>("Global").campaignData.front().prologueLevelID = {};
    Explain(Label::MEDAL_DROP, PlayerPlane()->object);
    StepSeconds(3);
    EXPECT_EQ(Words(), (Texts{steer, fire})) << "one thing at a time";

    // A lesson ends when the player does what it says: steering removes the first text and leaves
    // the second, and firing removes that one.
    Steer({-3, 0});
    StepSeconds(1);
    EXPECT_EQ(Words(), Texts{fire});
    HoldFire();
    StepSeconds(0.1f);
    EXPECT_EQ(Words(), Texts{});
    // Lessons are remembered in the order in which they were carried out, not when they appeared.
    EXPECT_EQ(Profile().shownGameplayInfoLabels, (std::vector{Label::HOW_TO_STEER, Label::HOW_TO_FIRE}));
    HoldFire(false);
    StopSteering();

    const Texts dash{Language::Get("T_TUTORIAL_HOW_TO_DASH")};
    // Dashing becomes possible only now. The label that has been waiting since before goes first,
    // and the lesson follows it.
    PilotSystem::Instance()->dashEnabled = true;
    PlayerPlane()->dashButton->ActivateDashButton();
    StepSeconds(2);
    EXPECT_EQ(Words(), Texts{Language::Get("T_TUTORIAL_MEDAL_DROP")});
    StepSeconds(5);
    EXPECT_EQ(Words(), dash);
    StepSeconds(30);
    EXPECT_EQ(Words(), Texts{}) << "who does not dash is left alone";
    // Losing half of the hit points is the danger that brings the lesson back. It had vanished
    // without being carried out.
    PlayerPlane()->healthHandler->hp /= 2;
    StepSeconds(2);
    EXPECT_EQ(Words(), dash) << "until the next danger";

    Profile().optionsValues.SetShootAlignmentRight(false);
    // The lesson shown before must run out first, so that the next one is laid out with the
    // buttons on the left.
    StepSeconds(30);
    PlayerPlane()->healthHandler->hp /= 2;
    StepSeconds(2);
    ASSERT_EQ(Words(), dash);
    const auto* label = engine::FindAllAnywhere<DisplayInfoLabel>(engine::ActiveOnly).front();
    EXPECT_GT(label->textLabel->Rectangle().WorldArea().Center().x, ScreenPlaces::Of(*PlayerPlane()->dashButton->object)->x) << "the words are not on the side of the fire button";
}

TEST_F(ExplanationsTest, WhoeverTriesToSteerOtherwiseIsToldHow) {
    OpenQuiet(2);
    // Takes the device as a function from a value to an input, so keys and pad go through the same
    // steps. The profile lists steering as learnt, so the lesson appears here because of the
    // attempt.
    const auto tryIn = [this](const char* device, auto push) {
        SCOPED_TRACE(device);
        push(1.0f);
        StepSeconds(0.1f);
        push(0.0f);
        StepSeconds(2.5f);
        EXPECT_EQ(Words(), Texts{Language::Get("T_TUTORIAL_HOW_TO_STEER")});
        Steer({-3, 0});
        // The device stays pushed while the finger lifts and for 0.7 seconds after, which must not
        // count as a new attempt. Touching down again before the device is released keeps the two
        // from being confused.
        push(1.0f);
        StepSeconds(0.5f);
        EXPECT_EQ(Words(), Texts{}) << "a finger steers already";
        StopSteering();
        StepSeconds(0.7f);
        EXPECT_FALSE(Info().object->Get<FlightLessons>()->IsTeaching()) << "the mouse that steers has only gone to press a button";
        Steer({-3, 0});
        push(0.0f);
        StepSeconds(0.1f);
        StopSteering();
        StepSeconds(1.5f);
        EXPECT_EQ(Words(), Texts{});
    };
    // A key knows no values in between, so anything above 0 presses it and 0 releases it.
    tryIn("keys", [](float value) { value > 0 ? engine::InputFeed::Press(engine::Key::LeftArrow) : engine::InputFeed::Release(engine::Key::LeftArrow); });
    tryIn("a pad", [this](float value) { MovePad(engine::PadControl::LeftStickX, value); });
    MovePad(engine::PadControl::LeftStickX, 0.2f);
    StepSeconds(2.5f);
    EXPECT_EQ(Words(), Texts{}) << "a worn stick, which nobody touches";

    Steer({-3, 0});
    // The same push and release is done twice on the friend's pad. The first round expects the
    // lesson and the second expects nothing.
    for (const Texts& answer : {Texts{Language::Get("T_TUTORIAL_HOW_TO_STEER")}, Texts{}}) {
        for (const float value : {1.0f, 0.0f}) {
            MovePad(engine::PadControl::LeftStickX, value, 1);
            StepSeconds(0.5f);
        }
        EXPECT_EQ(Words(), answer) << "a friend who has no skill yet sees it while another steers, once in a flight";
        StepSeconds(5);
    }
}

TEST_F(ExplanationsTest, FriendsWhoTryTheirPadsSeeTheirSkillsOneAfterTheOther) {
    Open({.players = 3, .prepare = [] {
        SkillTrial::current->Read("all");
        UserProfile::Instance()->showTutorials = false;
    }});
    // Both friends' pads, 1 and 2, move together, so neither friend has a head start.
    const auto push = [this](float value) {
        for (const int pad : {1, 2}) MovePad(engine::PadControl::LeftStickX, value, pad);
        StepSeconds(0.1f);
    };
    const auto tryPads = [&] {
        push(1);
        push(0);
    };
    const Texts lives{Language::Get("T_TUTORIAL_UI_LIVES")}, medals{Language::Get("T_TUTORIAL_UI_MEDALS")}, skill{Language::Get("T_TUTORIAL_UI_ACTIVE_SKILL")};
    Steer({-3, 0});
    for (const int friendly : {1, 2}) Kill(PlayerPlane(friendly));
    tryPads();
    StepSeconds(1);
    ASSERT_EQ(Words(), Texts{}) << "nobody has a skill to use";
    // The friends were shot down above and must be back in the air before their attempts can lead
    // to a skill lesson.
    StepUntil([&] { return !PlayerPlane(1)->alreadyDeadOrGone && !PlayerPlane(2)->alreadyDeadOrGone; });

    StopSteering();
    Profile().shownGameplayInfoLabels = howToFly;
    UserProfile::Instance()->showTutorials = true;
    Explain(Label::UI_LIVES, nullptr);
    // The pad is taken away and moved again at once, so the first friend's attempt comes from a
    // pad that has just returned.
    engine::InputFeed::DetachPad(1);
    tryPads();
    Steer({-3, 0});
    // Asked for after the pads were tried, this label has to wait until both friends have seen
    // their lesson. The expected order is lives, first friend, first friend again after the
    // warning, second friend, medals.
    Explain(Label::UI_MEDALS, nullptr);
    StepSeconds(1);
    EXPECT_EQ(Words(), lives);
    StepSeconds(5.5f);
    EXPECT_EQ(Words(), skill) << "the friend whose pad has come back";
    ScreenEffects::Instance()->ShowWarningMessage("Danger", "", 1, 0.5f, false, true, false);
    StepSeconds(0.5f);
    EXPECT_EQ(Words(), Texts{}) << "it would lie on the warning";
    StepUntil([] { return !ScreenEffects::Instance()->IsTitleShown(); });
    // Each round takes five seconds. The warning cut the first friend's lesson short, so it is
    // repeated before the other friend's turn.
    for (const char* which : {"the same friend again", "the other friend"}) {
        StepSeconds(3);
        EXPECT_EQ(Words(), skill) << which;
        StepSeconds(2);
    }
    // Both friends have had their lesson, so further attempts must not push in before the medals.
    tryPads();
    StepSeconds(3);
    EXPECT_EQ(Words(), medals);
    StepSeconds(5);
    EXPECT_EQ(Words(), Texts{}) << "once in a flight";
}

TEST_F(ExplanationsTest, LessonsFollowTheOptionsOfAPause) {
    OpenQuiet();
    // Firing is the one lesson left open, and the bomber gives the player something to fire at.
    Profile().shownGameplayInfoLabels = {Label::HOW_TO_STEER, Label::HOW_TO_DASH};
    SpawnTarget("Bomber", {0, 3});
    StepSeconds(1.5f);
    const std::string english = Language::Get("T_TUTORIAL_HOW_TO_FIRE");
    ASSERT_EQ(Words(), Texts{english});

    // Language and side of the buttons change while the lesson is on the screen, so a label that
    // kept its first text or place would fail below.
    GlobalController::Instance()->ChangeLanguage(Languages::GERMAN, false);
    Profile().optionsValues.SetShootAlignmentRight(false);
    StepSeconds(1.5f);
    // Makes sure that the two languages differ. If they did not, the next check would prove
    // nothing.
    EXPECT_NE(Language::Get("T_TUTORIAL_HOW_TO_FIRE"), english);
    EXPECT_EQ(Words(), Texts{Language::Get("T_TUTORIAL_HOW_TO_FIRE")});
    const auto* label = engine::FindAnywhere<LineDisplayLabel>();
    // The way leads from the label's own place to the last dash. The buttons are on the left now,
    // so a positive x points into the picture.
    const Vec2 way = Vec2(label->object->GetAllInChildren<engine::Image>(engine::ActiveOnly).back()->object->Position() - label->object->Position());
    EXPECT_GT(way.x, 0) << "away from the edge";
}

TEST_F(ExplanationsTest, ALineGoesTowardsTheMiddle) {
    OpenQuiet();
    const auto* camera = CameraSystem::Instance()->gameCamera.Get();
    const engine::Rect screen = Game()->hudManager->labelHUDCanvasRect->WorldArea();
    // At 0.45, 0.55 the medal is left of the middle and above it, so its line has to go right and
    // down. The places lie close to the middle, where a wrong choice of side is most likely to
    // show.
    for (const Vec2& place : {Vec2(0.45f, 0.55f), Vec2(0.46f, 0.56f), Vec2(0.55f, 0.55f), Vec2(0.55f, 0.45f), Vec2(0.2f, 0.3f)}) {
        SceneObject* medal = SceneObject::Make("Medal");
        medal->SetPosition(camera->ScreenToWorld({place.x * screen.width, place.y * screen.height, 0}));
        const auto* label = GameplayInfoHandler::ShowLabel(*Info().GetInfoSettings(Label::MEDAL_DROP), medal, CanvasType::GAMECAM, LineDrawDirection::AUTO, 5);
        StepSeconds(1);
        const Vec2 way = Vec2(label->object->GetAllInChildren<engine::Image>(engine::ActiveOnly).back()->object->Position() - label->object->Position());
        EXPECT_EQ(way.x > 0, place.x < 0.5f) << place.x << ", " << place.y;
        EXPECT_EQ(way.y > 0, place.y < 0.5f) << place.x << ", " << place.y;
    }
}

TEST_F(ExplanationsTest, BoxesHoldTheGameUntilTheLastIsTappedAway) {
    OpenQuiet();
    const Popup_Tutorial& box = *Game()->popupManager->popup_Tutorial;
    // The second power-up box is a duplicate and must be dropped: after the first one is closed,
    // the header is already that of the third.
    for (TutorialType type : {TutorialType::POWER_UP, TutorialType::POWER_UP, TutorialType::STELMAR_LEVEL}) Info().EnqueueTutorialBox(type);
    StepSeconds(1);
    // A tap one second after the box opens is ignored, so that a thumb still busy with flying does
    // not close it unread.
    Tap(*box.object);
    StepSeconds(1);
    EXPECT_EQ(box.headerLabel->text, Language::Get("T_TUTORIAL_BOX_POWER_UP_HEADER")) << "the first tap came too early";
    Tap(*box.object);
    // Checked in each of the 60 frames, because the game must not run on for even one frame
    // between two boxes.
    for (int frame = 0; frame < 60; ++frame, Step()) ASSERT_TRUE(Info().tutorialBoxActive && VaskTime::gameplayAndFX.deltaTime == 0);
    EXPECT_EQ(box.headerLabel->text, Language::Get("T_TUTORIAL_BOX_STELMAR_LEVEL_HEADER"));

    // From here on the pilot takes the player's part, and the second box closes without a Tap from
    // the test.
    Make<TestPilot>();
    StepUntil([] { return !Info().tutorialBoxActive && VaskTime::gameplayAndFX.deltaTime > 0; }, 3);
    EXPECT_EQ(Profile().shownTutorialBoxes, (std::vector{TutorialType::POWER_UP, TutorialType::STELMAR_LEVEL}));
    Info().EnqueueTutorialBox(TutorialType::POWER_UP);
    EXPECT_FALSE(Info().tutorialBoxActive) << "each box is shown once";
    Record<GlobalData>("Global").campaignData.front().prologueLevelID = Game()->currentLevelData->DBItemID;
    Info().EnqueueTutorialBox(TutorialType::HINDRANCES);
    EXPECT_FALSE(Info().tutorialBoxActive) << "not in the prologue";
}

TEST_F(ExplanationsTest, ABoxShowsTheAircraftOfTheSide) {
    OpenQuiet(1, CampaignFaction::AXIS);
    Info().EnqueueTutorialBox(TutorialType::POWER_UP);
    StepSeconds(1);
    EXPECT_EQ(Game()->popupManager->popup_Tutorial->tutorialImage->sprite->Name(), "power_up_grey");
}

TEST_F(ExplanationsTest, ABoxWaitsForThePausesEnd) {
    OpenQuiet();
    Game()->TogglePause();
    // The box is kept rather than lost, and opens within a second after the pause ends.
    Info().EnqueueTutorialBox(TutorialType::POWER_UP);          // as a drop does that arrives in the frame of the pause
    StepSeconds(1);
    EXPECT_FALSE(Info().tutorialBoxActive);
    Game()->TogglePause();
    StepUntil([] { return Info().tutorialBoxActive; }, 1);
    StepSeconds(1);
    // The pause menu's hold was given back above, so the one in force now comes from the box.
    EXPECT_TRUE(VaskTime::isPaused) << "now the box holds the game";
}

TEST_F(ExplanationsTest, TheThumbThatTapsABoxAwayFliesAndFiresOn) {
    using enum InputStyles;
    for (InputStyles style : {DIRECT, RELATIVE, JOYSTICK_BIG}) {
        SCOPED_TRACE(engine::ToText(style));
        OpenQuiet();
        Profile().optionsValues.SetSelectedInputStyle(style);
        Info().EnqueueTutorialBox(TutorialType::POWER_UP);
        // Two seconds are enough for the box to accept a touch, which it ignores at first.
        StepSeconds(2);
        engine::InputFeed::PutFinger(0, {500, 300});
        StepUntil([] { return !Info().tutorialBoxActive; }, 1);
        Step(2);
        const float before = PlayerPlane()->object->Position().x;
        // The finger that closed the box is not lifted before it moves. It goes from 500 to 890,
        // 10 per frame, and the aircraft has to follow it to the right.
        for (int x = 500; x < 900; x += 10, Step()) engine::InputFeed::MoveFinger(0, {x, 300});
        EXPECT_GT(PlayerPlane()->object->Position().x, before + 1);
        engine::InputFeed::LiftFinger(0);

        const PlayerInput& input = *GlobalController::Instance()->players.front()->input;
        Info().EnqueueTutorialBox(TutorialType::STELMAR_LEVEL);
        StepSeconds(2);
        // This time the fire button closes the box while held, and it must go on firing without
        // being pressed anew.
        HoldFire();
        StepUntil([] { return !Info().tutorialBoxActive; }, 1);
        Step(3);
        EXPECT_TRUE(input.GetFireState());
        HoldFire(false);
        Step(3);
        EXPECT_FALSE(input.GetFireState()) << "it was no tap on the button";
    }
}

TEST_F(ExplanationsTest, TheCombatLogRoundsAndListensOnce) {
    OpenQuiet();
    UserProfile::Instance()->showCombatInfoDamage = true;
    // Setting up twice must not make the log listen twice, or each report below would give two
    // texts.
    for (int twice = 0; twice < 2; ++twice) Game()->combatInfo->InitializeCombatInfo(true, true, true);
    DamageInfo hit;
    hit.m_Victim = PlayerPlane();
    const auto report = [&](float damage) {
        hit.m_Damage = damage;
        Game()->runStatisticsManager->OnDamaged(UnitType::AIRCRAFT, UnitType::PLAYER, false, &hit);
    };
    // The first is rounded to 12.35, the whole number appears without decimals, and a damage of 0
    // gives no text.
    for (float damage : {12.3456f, 20.0f, 0.0f}) report(damage);
    // The excess of 0.625 is a quarter of the 2.5 healed, hence 25 %, and the amount itself is
    // shown as 2.
    HealInfo cure{.m_Healer = {}, .m_Healed = PlayerPlane()->healthHandler, .m_HealValue = 2.5f, .m_OverHealValue = 0.625f};
    Game()->runStatisticsManager->OnHealed(&cure);
    EXPECT_EQ(Words(), (Texts{"(+ 25 %)", "+ 2 HP", "12.35", "20"}));
    // The earlier texts have to be gone, so that an empty screen proves that the log no longer
    // listens.
    StepSeconds(1.5f);
    Game()->combatInfo->EndCombatInfo();
    report(5);
    EXPECT_EQ(Words(), Texts{});
}

TEST_F(ExplanationsTest, TheFightCallBlinksAndGoesAndACountdownEndsAtThePause) {
    OpenQuiet();
    LabelOverlay& titles = *ScreenEffects::Instance()->labelOverlay;
    titles.ShowFightCall();
    int blinks = 0;
    bool wasPale = false;
    EXPECT_NEAR(StepUntil([&] {
        const bool isPale = titles.object->Get<engine::CanvasGroup>()->alpha < 0.5f;
        // std::exchange stores the new state and returns the former one, so a blink is counted in
        // the frame in which the text turns pale, and not in the pale frames that follow.
        blinks += !std::exchange(wasPale, isPale) && isPale;
        return !titles.labelOverlayTexts.at(3)->object->IsActive();
    }), 3.45f, 0.1f);
    EXPECT_EQ(blinks, 6);
    EXPECT_FALSE(wasPale);
    titles.ShowLabel(2, {.text = "Results", .showType = LabelShowType::SCALE, .transitionOut = 0.25f});
    StepSeconds(1);
    titles.HideLabel(2, LabelShowType::SCALE);
    EXPECT_NEAR(StepUntil([&] { return !titles.labelOverlayTexts.at(2)->object->IsActive(); }), 0.2f, 0.02f);

    CountdownMessage& countdown = *ScreenEffects::Instance()->countdownMessage;
    countdown.StartCountdown(3, 1, 0.25f, 0.25f);
    std::string read;
    EXPECT_NEAR(StepUntil([&] {
        // A digit is added when it differs from the end of what was read, so one that stands for
        // many frames counts once. An empty label adds nothing, because every string ends with the
        // empty one.
        if (!read.ends_with(countdown.countdownBitmapFont->label)) read += countdown.countdownBitmapFont->label;
        return !countdown.countdownIsActive;
    }), 2.85f, 0.25f);
    EXPECT_EQ(read, "321");
    countdown.StartCountdown({"Look out"}, 5, 0);
    // A pause ends the countdown at once instead of holding it.
    Game()->TogglePause();
    Step(2);
    EXPECT_FALSE(countdown.countdownText->object->IsActive());
}

TEST_F(ExplanationsTest, BarsFollowTheirUnitAndStayOutOfCutscenes) {
    OpenQuiet();
    Mission& mission = *Mission::Current();
    // The reference becomes empty when the bar is destroyed, which the wait after DestroyMe relies
    // on.
    Ref bar = Widget<ProgressBarController>("Prefabs/Missions/ProgressBar");
    bar->Initialize(nullptr, Vec3(0), nullptr);
    bar->anchorComponent->anchor = PlayerPlane()->object;
    // The 0.3 seconds give the bar time to grow or shrink completely, so the sizes can be compared
    // with exactly 1 or 0.
    const auto sizeIn = [&](GameState state) {
        Game()->SwitchGameState(state);
        StepSeconds(0.3f);
        return bar->object->LocalScale().x;
    };
    bar->Show(true, true);
    EXPECT_EQ(sizeIn(GameState::GAMEPLAY), 1);
    EXPECT_TRUE(IsOnScreen(bar->specificIcon->Rectangle()));
    EXPECT_EQ(sizeIn(GameState::CUTSCENE), 0);
    EXPECT_EQ(sizeIn(GameState::GAMEPLAY), 1);
    // A failed mission hides the bar even in the state in which it was visible a moment ago.
    mission.state = MissionState::Failed;
    EXPECT_EQ(sizeIn(GameState::GAMEPLAY), 0);
    bar->DestroyMe();
    StepUntil([&] { return !bar; }, 1);

    auto* clock = Widget<ProgressBarRound>("Prefabs/UI/ProgressBar_Round");
    clock->Activate(PlayerPlane()->object, Vec3(0), 0.5f, 0, false);
    Step(2);
    EXPECT_EQ(clock->object->LocalScale(), clock->scaling);
    clock->HideBar(false);
    StepUntil([&] { return clock->IsInactive(); }, 1);
}

TEST_F(ExplanationsTest, WhatHidesThePlayerTurnsPale) {
    OpenQuiet();
    // An unset reference to an image would leave a part of the HUD without a reach, so each one is
    // checked, with the name of its group in the message.
    for (const ObfuscatorObject& part : Game()->antiObfuscator->obfuscatingElements)
        for (const auto& reach : part.obfuscatingImages) EXPECT_TRUE(reach) << "of " << part.groupToFade.front()->object->name.Text();
    const auto& panel = *Game()->hudManager->hudPlayerElements.front()->fullRect->object->Get<engine::CanvasGroup>();
    // The aircraft flies into the lower left corner, below the first player's panel, and then back
    // to the middle.
    Steer({-8, -4.5f});
    StepUntil([&] { return panel.alpha < 0.21f; }, 4);
    Steer({0, 0});
    StepUntil([&] { return panel.alpha == 1; }, 4);

    SceneObject* warning = SceneObject::Make("Warning");
    warning->SetPosition({-8, -8, 0});
    // Objects other than aircraft can be kept in sight as well, and this lasts as long as they are
    // active.
    AntiObfuscator::KeepInSight(*warning, 3.5f);
    StepUntil([&] { return panel.alpha < 0.21f; }, 4);
    warning->SetActive(false);
    StepUntil([&] { return panel.alpha == 1; }, 4);
}

TEST_F(ExplanationsTest, AnOpenWheelOfSkillsIsPaleOnlyBehindACard) {
    Open({.players = 2, .prepare = [] { SkillTrial::current->Read("all"); }});
    std::vector<const SceneObject*> wheels;
    for (const auto& panel : Game()->hudManager->hudPlayerElements) {
        // Pressing the skill button opens its wheel, which stays open as no release follows.
        panel->SkillButtonPointerDown({});
        wheels.push_back(panel->skillChoice.front().ChoiceObjectTransform.Get());
        SceneObject* warning = SceneObject::Make("Warning");
        warning->SetPosition(CameraSystem::Instance()->gameCamera->ScreenToWorld({*ScreenPlaces::Of(*panel->skillButton->object), 0}));
        AntiObfuscator::KeepInSight(*warning);
        StepSeconds(1);
        // The warning lies right on the button: the button gives way, while the open wheel stays
        // opaque because the player is choosing from it.
        EXPECT_TRUE(panel->IsWheelOpen());
        EXPECT_LT(engine::CanvasGroup::StateOf(*panel->skillButton->object).alpha, 0.21f);
        EXPECT_EQ(engine::CanvasGroup::StateOf(*wheels.back()).alpha, 1);
    }
    DisplayQualityCrateOrganizer::Take()->SetDisplayForSkillDropItem({}, SkillLabel::AIRBOMB, 1);
    StepSeconds(0.5f);
    for (const SceneObject* wheel : wheels) EXPECT_LT(engine::CanvasGroup::StateOf(*wheel).alpha, 0.21f);
}

TEST_F(ExplanationsTest, TheStickIsPaleBehindACard) {
    OpenQuiet();
    const SceneObject& stick = *Game()->inputManager->virtualJoystick->MyRectTransform->object;
    EXPECT_EQ(engine::CanvasGroup::StateOf(stick).alpha, 1);
    DisplayQualityCrateOrganizer::Take()->SetDisplayForSkillDropItem({}, SkillLabel::AIRBOMB, 1);
    StepSeconds(0.5f);
    EXPECT_LT(engine::CanvasGroup::StateOf(stick).alpha, 0.21f);
}

TEST_F(ExplanationsTest, WordsAtTheLowerEdgeStayInThePicture) {
    OpenQuiet();
    for (const char* text : {"Nobody needs repairs", "Nobody needs repairs, and whoever asks for them all the same has to wait"}) {
        DisplayInfoLabel* label = DisplayInfoLabel::Take(FXPoolDict::DisplayInfoLabel);
        // The place is beyond the lower left corner, so the label has to be moved into the picture
        // from both edges.
        label->SetupLabel({.text = text}, {-12, -7, 0});
        StepSeconds(0.5f);
        const engine::Text& words = *label->textLabel;
        // The text's area is relative to the label, so the label's own place is added to get the
        // middle in the canvas.
        const Vec2 middle = words.Rectangle().Area().Center() + Vec2(label->object->LocalPosition()), half{words.PreferredWidth() / 2, words.PreferredHeight() / 2};
        const engine::Rect room = engine::RectTransform::Of(*label->object->Parent()).Area();
        EXPECT_GE(middle.y - half.y, room.y - 0.01f) << text;
        // Half of the text counts for at most 300 units here, because the longer text would
        // measure far more on a single line.
        EXPECT_GE(middle.x - std::min(half.x, 300.0f), room.x) << text;
    }
}

TEST_F(ExplanationsTest, WordsOverThePlayerTurnPale) {
    OpenQuiet();
    SceneObject* medal = SceneObject::Make("Medal");
    medal->SetPosition({-5, 4, 0});
    const auto* camera = CameraSystem::Instance()->gameCamera.Get();
    Explain(Label::MEDAL_DROP, medal);
    StepUntil([] { return !Words().empty(); });
    const SceneObject& words = *engine::FindAllAnywhere<LineDisplayLabel>(engine::ActiveOnly).front()->infoLabel->object->Parent();
    StepSeconds(1);
    EXPECT_GT(words.Get<engine::CanvasGroup>()->alpha, 0.6f);
    // The words follow the medal, so it is moved by the distance from the words to the aircraft.
    // With words at -3, 2 and the aircraft at 0, -4 the medal moves by 3, -6, and the words arrive
    // on the aircraft.
    medal->SetPosition(medal->Position() + PlayerPlane()->object->Position() - camera->ScreenToWorld(words.Position()));
    StepSeconds(0.5f);
    EXPECT_LT(words.Get<engine::CanvasGroup>()->alpha, 0.21f);
}

TEST_F(ExplanationsTest, NumbersCoverNeitherEachOtherNorTheDisplays) {
    OpenQuiet(4);
    HUDManager& hud = *Game()->hudManager;
    hud.ShowSpecificTopDisplay(TopDisplayGroup::BOSS, 0, true);
    StepSeconds(0.5f);
    // Collects everything that numbers must keep off: the boss display, the four players' panels,
    // and the text and first picture of the long warning.
    std::vector<engine::Rect> displays{hud.GetSpecificTopDisplay(TopDisplayGroup::BOSS)->rectTransform->WorldArea()};
    for (const auto& player : hud.hudPlayerElements) displays.push_back(engine::RectTransform::Of(*player->object->FindInChildren("Panel", engine::WithInactive)).WorldArea());
    ScreenEffects& effects = *ScreenEffects::Instance();
    effects.ShowWarningMessage("Look out!", "<<", 60, 1, true, true, false);
    for (const auto* part : {&effects.warningMessage->Rectangle(), &effects.warningMessageBitmapFont->GetRendererList().front()->Rectangle()}) displays.push_back(part->WorldArea());
    for (const Vec3& hit : {Vec3(0), Vec3(0, 5, 0), Vec3(-9, 5, 0), Vec3(9, 5, 0), Vec3(9, 3, 0)}) {
        SCOPED_TRACE(engine::ToText(hit.x, " ", hit.y));
        // The list starts empty at each place, and the two seconds at the end of the round let the
        // numbers vanish before the next.
        std::vector<Vec2> places;
        for (int number = 0; number < 3; ++number) {
            DisplayInfoLabel* label = DisplayInfoLabel::Take(FXPoolDict::FX_Display_InfoLabel_BitmapFont);
            label->SetupLabel({.text = "x 2", .labelSize = 50, .movingDistance = 20}, hit);
            StepSeconds(0.3f);
            const Vec2 place(label->object->LocalPosition());
            // A number takes up 90 by 50 units, so two are apart if either distance is larger than
            // that.
            for (const Vec2& other : places) EXPECT_TRUE(std::abs(place.x - other.x) > 90 || std::abs(place.y - other.y) > 50);
            const auto pixel = [&](Vec2 corner) { return label->object->Parent()->ToWorld(Vec3(place + corner, 0)); };
            // The label's lower left and upper right corners, with room for the 20 units by which it rises.
            const Vec3 low = pixel({-45, -25}), high = pixel({45, 45});
            // Two areas are apart as soon as one lies wholly to one side of the other, so one of
            // the four comparisons is enough.
            for (const engine::Rect& display : displays)
                EXPECT_TRUE(high.x < display.x || low.x > display.Max().x || high.y < display.y || low.y > display.Max().y);
            places.push_back(place);
        }
        StepSeconds(2);
    }
    // The message is announced before the loop that causes it. Otherwise it would count as a
    // failure.
    ExpectError("Pool is Empty. Need more: FX_Display_InfoLabel_BitmapFont");
    for (int number = 0; number < 20; ++number)         // more than the pool holds
        DisplayInfoLabel::Take(FXPoolDict::FX_Display_InfoLabel_BitmapFont)->SetupLabel({.text = "x 2", .labelSize = 50, .movingDistance = 20}, {9, 5, 0});
}

TEST_F(ExplanationsTest, WhoIsOutTurnsPaleAndHandsOverTheButtons) {
    Open({.players = 3, .prepare = [] { SkillTrial::current->Read("all"); }});
    const auto& panels = Game()->hudManager->hudPlayerElements;
    const auto alphaOf = [](const auto& part) { return engine::CanvasGroup::StateOf(*part->object).alpha; };
    // Waits for fades to end, then checks each player: the first list holds the alpha of the
    // corners, the second is 1 for whoever has the buttons. That player's skill button is opaque
    // and lies outside the panel. The others' buttons stay within their panels and share their
    // paleness.
    const auto expect = [&](std::vector<float> corners, std::vector<float> buttons) {
        StepSeconds(1.2f);
        for (std::size_t i = 0; i < panels.size(); ++i) {
            EXPECT_EQ(alphaOf(panels[i]->weaponImage), corners[i]) << i;
            EXPECT_EQ(alphaOf(panels[i]->DashButton), buttons[i]) << i;
            EXPECT_EQ(alphaOf(panels[i]->skillButton), buttons[i] == 1 ? 1 : corners[i]) << i;
            EXPECT_EQ(panels[i]->skillButton->object->IsChildOf(*panels[i]->fullRect->object), buttons[i] == 0) << i;
        }
        EXPECT_EQ(alphaOf(panels[0]->FireTriggerButton), 1);
    };
    // Fading a panel dims the corner but leaves the buttons, which its player still needs.
    panels[0]->Fade(0.5f, 0);
    expect({0.5f, 1, 1}, {1, 0, 0});
    panels[0]->Fade(1, 0);

    // With no life left the player is out for good, so the corner turns pale and the next player
    // gets the buttons.
    Game()->availablePlayerExtraLives = 0;
    Kill(PlayerPlane(0));
    expect({0.3f, 1, 1}, {0, 1, 0});
    WingmanChanges hindrance;
    // The effect dims two corners. Undo restores the second player's, while the first stays pale
    // because that player is still out.
    for (int player : {0, 1}) hindrance.DimPlayerDisplay(*PlayerPlane(player));
    expect({0.3f, 0.3f, 1}, {0, 1, 0});
    hindrance.Undo();
    // A spare life by itself returns nothing; the buttons go back when the aircraft is revived
    // below.
    Game()->availablePlayerExtraLives = 1;
    expect({0.3f, 1, 1}, {0, 1, 0});
    Game()->availablePlayerExtraLives = 0;
    // While these blocks exist the panels are half hidden. The lower alpha wins: the corner at 0.3
    // stays there instead of falling to 0.15, and the opaque parts go to 0.5.
    engine::Blocks hiding;
    for (const auto& panel : panels) hiding.emplace_back(panel->hiding);
    StepSeconds(0.3f);
    EXPECT_EQ(alphaOf(panels[0]->weaponImage), 0.3f);
    for (const float alpha : {alphaOf(panels[1]->weaponImage), alphaOf(panels[0]->FireTriggerButton), alphaOf(panels[1]->DashButton)}) EXPECT_EQ(alpha, 0.5f);
    hiding.clear();
    panels[0]->Fade(1, 0);
    expect({1, 1, 1}, {0, 1, 0});
    SceneObject* warning = SceneObject::Make("Warning");
    AntiObfuscator::KeepInSight(*warning);
    // The buttons handed over must give way at their new place, although they have left the panel
    // that normally turns pale with its parts.
    for (const SceneObject* button : {panels[1]->DashButton->object, panels[1]->skillButton->object}) {
        warning->SetPosition(CameraSystem::Instance()->gameCamera->ScreenToWorld({*ScreenPlaces::Of(*button), 0}));
        StepUntil([&] { return engine::CanvasGroup::StateOf(*button).alpha < 0.21f; }, 4);
    }
    warning->SetActive(false);
    PlayerPlane(0)->OnReviveAircraft();
    expect({1, 1, 1}, {1, 0, 0});
    warning->SetActive(true);
    // The skill button is back in its own corner, and a warning slightly above it has to be
    // noticed there.
    warning->SetPosition(CameraSystem::Instance()->gameCamera->ScreenToWorld({*ScreenPlaces::Of(*panels[1]->skillButton->object) + Vec2(0, 20), 0}));
    StepUntil([&] { return alphaOf(panels[1]->skillButton) < 0.21f; }, 4);
}

TEST_F(ExplanationsTest, LargeButtonsLeaveEverybodysEffectsInSight) {
    for (int players = 1; players <= 4; ++players) {
        Open({.players = players, .prepare = [] { Profile().optionsValues.m_GuiScale = GUI_SCALE::LARGE; }});
        const auto& panels = Game()->hudManager->hudPlayerElements;
        for (const bool right : {true, false}) {
            SCOPED_TRACE(std::to_string(players) + (right ? " players, buttons on the right" : " players, buttons on the left"));
            Profile().optionsValues.SetShootAlignmentRight(right);
            // Two rows of icons, or only one where another player's corner is above.
            const int iconsInSight = players > (right ? 3 : 2) ? 5 : 10;
            for (SceneObject* button : {panels[0]->FireTriggerButton->object, panels[0]->DashButton->object, panels[0]->skillButton->object}) {
                const engine::Rect round = engine::RectTransform::Of(*button).WorldArea();
                for (const auto& panel : panels) {
                    int icons = 0;
                    for (const auto* icon : panel->buffHandler->object->GetAllInChildren<engine::Image>(engine::ActiveOnly)) {
                        // Images other than buffs are skipped without being counted, and buffs
                        // beyond the limit are counted but may be covered.
                        if (icon->object->name != "Buff" || ++icons > iconsInSight) continue;
                        // Buttons are treated as circles: an icon is free if its middle is farther
                        // from the button's than half the button's width.
                        EXPECT_GT(glm::distance(icon->Rectangle().WorldArea().Center(), round.Center()), round.width / 2) << button->name.Text() << " hides " << icons;
                    }
                    EXPECT_GE(icons, iconsInSight);
                }
            }
        }
    }
}

TEST_F(ExplanationsTest, TheRadiosFaceHidesNoLargeSkillInACorner) {
    for (const int width : {960, 1029, 1080, 1152, 1280}) {         // 4:3 to 16:9
        SCOPED_TRACE(width);
        // The speaker appears on the right, where the second player's skill button is.
        Open({.players = 2, .timeline = "- {talk: Pritchard, text: T_CAMPAIGN_ALLIES_01_01_TEXT_03, for: 9, side: RIGHT}",
              .isTablet = width == 960, .prepare = [] {
            SkillTrial::current->Read("all");
            Profile().optionsValues.m_GuiScale = GUI_SCALE::LARGE;
        }});
        engine::Screen::width = width;
        engine::Screen::height = 720;
        const HUDManager& hud = *Game()->hudManager;
        StepUntil([&] { return hud.dialogueBox->dialogueIsActive; });
        StepSeconds(1);
        const engine::Rect face = hud.dialogueBox->portraitObjectRect->WorldArea();
        const engine::Rect skill = hud.hudPlayerElements[1]->skillButton->buttonImage->Rectangle().WorldArea();
        // The face must lie wholly to the left of the skill button or wholly below it.
        EXPECT_TRUE(face.Max().x < skill.Min().x || face.Max().y < skill.Min().y);
        EXPECT_GT(hud.dialogueBox->dialogueBoxRect->SizeDelta().x, 700) << "six rows would hide the squad";
    }
}

TEST_F(ExplanationsTest, ASquadAtRestLeavesTheRadioItsBackground) {
    Open({.level = "LEVEL_ALLIES_02_02", .players = 4});         // the radio talks from its beginning
    StepSeconds(2);
    const SceneObject& background = *Game()->hudManager->dialogueBox->dialogueBoxBackground->object;
    // Twenty seconds in steps of a tenth, so that a short flicker is noticed as well.
    for (int i = 0; i < 200; ++i) {
        StepSeconds(0.1f);          // the aircraft sway meanwhile
        ASSERT_EQ(engine::CanvasGroup::StateOf(background).alpha, 1);
    }
}

TEST_F(ExplanationsTest, NoPlayersPanelShowsBeforeTheHud) {
    for (int players : {1, 4}) {
        // The aircraft do not take off and the timeline holds no more than the start event, so the
        // HUD has not been called in yet.
        Open({.players = players, .timeline = "- EventData_LevelStart:", .takeOff = false, .prepare = [] {
            SkillTrial::current->Read("all");
            Profile().optionsValues.m_GuiScale = GUI_SCALE::LARGE;
        }});
        StepSeconds(1);
        for (const auto& panel : Game()->hudManager->hudPlayerElements)
            for (const auto* image : panel->object->GetAllInChildren<engine::Image>(engine::ActiveOnly)) EXPECT_FALSE(IsOnScreen(image->Rectangle())) << image->object->name.Text();
    }
    // The opposite case: after an ordinary start the panels are visible, which shows that the
    // check above can tell the difference.
    Open({.players = 4});
    for (const auto& panel : Game()->hudManager->hudPlayerElements) EXPECT_TRUE(IsOnScreen(*panel->fullRect));
}

} // namespace
