/*
 * Follows spoken lines, character introductions, scrolling texts and character files from the
 * timeline or the popup manager to what is seen, heard and paused. Tests that play a dialogue open
 * a battle with a short YAML timeline, wait until a line is fully written and then disturb it with
 * a card, an interruption, a skip or a change of language. Speak changes the language in the
 * middle of a test, and expected lines are looked up after it, in the new language.
 */
#include "story/dialogue/DialogueBox.h"

#include "audio/MixerSnapshotManager.h"
#include "content/ResourceUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "database/GlobalData.h"
#include "engine/draw/CameraEffects.h"
#include "engine/draw/Screen.h"
#include "engine/input/InputFeed.h"
#include "engine/sound/Sound.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/popups/PopupManager.h"
#include "frontend/popups/Popup_PauseMenu.h"
#include "hud/HUDManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "level/timeline/EventManager.h"
#include "missions/drops/DisplayQualityCrateOrganizer.h"
#include "save/statistics/GlobalStatisticsManager.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/DialoguePortraitObject.h"
#include "story/dialogue/Popup_CharacterIntroduction.h"
#include "story/dialogue/ScreenCharacterIntroduction.h"
#include "story/dialogue/ScrollingText.h"
#include "story/text/PlayerLanguage.h"
#include "support/game/BattleTest.h"
#include "wingmen/Wingman.h"

using namespace Vask;

namespace {

class TalkTest : public BattleTest {
protected:
    DialogueBox& Box() const { return *Game()->hudManager->dialogueBox; }
    // The part of a text that is not typed yet stands behind a colour tag, so what is in front of
    // the first tag is what a player can read. Without a tag, find gives npos and the whole text
    // is kept.
    static std::string Seen(const engine::Text& text) { return text.text.substr(0, text.text.find("<color")); }
    // The number is padded to two digits: 5 gives T_CAMPAIGN_ALLIES_01_01_TEXT_05.
    static std::string Line(int number) { return Language::Get(engine::Format("T_CAMPAIGN_ALLIES_01_01_TEXT_{0:00}", number)); }
    // It ends when the line is typed to its last letter, not when it begins, so times measured
    // afterwards start there.
    float WaitForLine(int number) { return StepUntil([&] { return Seen(*Box().textField) == Line(number); }, 10); }
    static void Speak(Languages language) {
        CurrentOptions()->internalLanguae = language;
        GlobalController::Instance()->ChangeLanguage(language, false);
    }
    // The mark is a child named Waves, which counts only while it is active.
    static bool IsMarked(const Wingman* plane) { return plane->object->FindInChildren("Waves", engine::ActiveOnly); }
};

} // namespace

TEST_F(TalkTest, LinesFollowOneAnotherInTheSameBox) {
    Open({.wingmen = 1, .timeline = R"(
- {talk: Harlan, text: T_CAMPAIGN_ALLIES_01_01_TEXT_05, for: 2, face: ANGRY}
- {talk: Pritchard, text: T_CAMPAIGN_ALLIES_01_01_TEXT_03, for: 2, face: DEFAULT, side: RIGHT})"});
    const Wingman* harlan = PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE);
    WaitForLine(5);
    StepSeconds(0.6f);          // the box slides in
    // The place is noted after the slide. When the second speaker comes, the box must be exactly
    // here, which it would not be if it left and slid in again between two lines.
    const Vec2 place = Box().dialogueBoxRect->AnchoredPosition();
    EXPECT_TRUE(IsMarked(harlan));
    EXPECT_EQ(Box().portraitObjectHolder->portraitImage->sprite->Name(), "harlan_angry");
    EXPECT_GT(Box().textField->object->Position().x, Box().portraitObjectRect->object->Position().x);

    // The second speaker is no wingman in the battle, so his image in the box tells that his line
    // has begun. His side is RIGHT, hence the text now lies to the left of the portrait.
    StepUntil([&] { return Box().characterImage->IsEnabled(); });
    EXPECT_EQ(Box().dialogueBoxRect->AnchoredPosition(), place);
    EXPECT_FALSE(IsMarked(harlan));
    EXPECT_LT(Box().textField->object->Position().x, Box().portraitObjectRect->object->Position().x);
    // The line on screen has to change with the language at once and in full, without being typed
    // again.
    Speak(Languages::GERMAN);
    EXPECT_EQ(Seen(*Box().textField), Line(3));
    EXPECT_NEAR(StepUntil([&] { return !Box().dialogueIsActive; }), 2.5f, 0.1f);
    EXPECT_LT(Box().dialogueBoxRect->AnchoredPosition().y, -Box().dialogueBoxRect->Height());
}

// The clock starts when the card has gone, so the time spent behind it, however long, is no part
// of the 2 seconds. Had the lines run on unseen, less would be left of them.
TEST_F(TalkTest, ALineWaitsBehindACardAndTheNextOneToo) {
    Open({.timeline = R"(
- {talk: Pritchard, text: T_CAMPAIGN_ALLIES_01_01_TEXT_03, for: 2, delay: 5}
- {talk: Ivra, text: T_CAMPAIGN_ALLIES_01_01_TEXT_04})"});
    WaitForLine(3);
    StepSeconds(1);
    DisplayQualityCrateOrganizer::Take()->SetDisplayForSkillDropItem({}, SkillLabel::AIRBOMB, 1);
    StepUntil([] { return !DisplayQualityCrateOrganizer::IsCardShown(); });
    EXPECT_NEAR(StepUntil([&] { return !Box().dialogueIsActive; }), 2, 0.1f);
}

TEST_F(TalkTest, AVoiceBeginsWithItsWordsInSlowMotionToo) {
    Open({.timeline = R"(
- EventData_SlowMotion: {slowMoFactor: 0.1, duration: 4}
- {talk: Pritchard, text: T_CAMPAIGN_ALLIES_01_01_TEXT_03, delay: 5})"});
    WaitForLine(3);
    // The voice is recognised as a playing sound that belongs to no group. A delay of 0.2 seconds
    // stretched by the factor 0.1 would last 2 seconds, far outside the tolerance.
    EXPECT_NEAR(StepUntil([] { return std::ranges::count(engine::Sound::Playing(), nullptr, &engine::PlayedSound::Group) > 0; }), 0.2f, 0.05f);
}

TEST_F(TalkTest, AnInterruptionDropsLinesMarkAndPendingVoice) {
    Open({.wingmen = 1, .timeline = R"(
- {talk: Harlan, text: T_CAMPAIGN_ALLIES_01_01_TEXT_05, dialogueVocalDelay: 1}
- {talk: Ivra, text: T_CAMPAIGN_ALLIES_01_01_TEXT_04})"});
    // The voice is due 1 second into the line, so at 0.6 it is still pending. The 2 seconds after
    // the interruption go well past that moment, and neither the voice nor the second line may
    // come.
    StepSeconds(0.6f);
    ASSERT_TRUE(Box().dialogueIsActive);
    Box().InterruptDialogue();
    StepSeconds(2);
    EXPECT_FALSE(Box().dialogueIsActive);
    EXPECT_FALSE(IsMarked(PlaneOf(WINGMAN_NAME::HARLAN_ASHVALE)));
    EXPECT_FALSE(log.Has(engine::LogLevel::Info, "Now play Vocal!"));
}

TEST_F(TalkTest, ASkipEndsLinesHoweverLongAndManyTheyAre) {
    // The YAML anchor repeats one entry: with its five aliases and the two lines after them there
    // are eight, each 1000 seconds long. Played out they would take 8000 seconds, so the skip has
    // to end those waiting as well as the one being spoken.
    Open({.timeline = R"(
- {EventData_CinematicBars: {}, delay: 2}
- &line {talk: Dorran, text: T_CAMPAIGN_ALLIES_01_01_TEXT_02, for: 1000}
- *line
- *line
- *line
- *line
- *line
- {talk: Ivra, text: T_CAMPAIGN_ALLIES_01_01_TEXT_04, for: 1000, delay: 20}
- {talk: Harlan, text: T_CAMPAIGN_ALLIES_01_01_TEXT_05, for: 1000}
- EventData_CinematicBars: {showBars: false})"});
    WaitForLine(2);
    SkipHandler::Instance()->StartSkipping(true);
    StepUntil(GameState::GAMEPLAY);
    EXPECT_FALSE(Box().dialogueIsActive);
}

// The lines are written straight into their text fields without being played, so the whole level
// is covered quickly. Language numbers run from 0 up to and including JAPANESE.
TEST_F(TalkTest, TheFirstLevelsLinesFitInEveryLanguage) {
    Open({.level = "LEVEL_ALLIES_01_01"});
    const auto& lines = EventDataPreloader::Instance()->dialogueObjects;
    ASSERT_FALSE(lines.empty());
    for (int language = 0; language <= int(Languages::JAPANESE); ++language) {
        Speak(Languages(language));
        for (const auto& line : lines) {
            line.Write();
            const engine::Text& text = *line.dialogueTextField;
            EXPECT_LE(text.PreferredHeight(), text.Rectangle().Height()) << text.text;
            // A row may stick out by half the font size; the height has no such allowance.
            for (const engine::TextLine& row : text.Layout().Lines()) EXPECT_LE(row.width, text.Rectangle().Width() + text.fontSize / 2) << text.text;
        }
    }
}

// The introduction runs once to its end and once cut off after a second. Both ways must undo the
// grey picture, the spotlight, the slowed time and the sound snapshot.
TEST_F(TalkTest, AnIntroductionHoldsTheBattleAndGivesItBack) {
    for (const bool isCutOff : {false, true}) {
        Open();
        RunEvent("EventData_CharacterIntroduction: {characterDataGUID: Ivra, eventDuration: 3}");
        StepSeconds(1);
        // The pointer is kept because the same effect is asked again after it has been switched
        // off.
        const auto* grey = engine::FindAnywhere<engine::GreyscaleEffect>(engine::WithInactive);
        ASSERT_TRUE(grey && grey->IsEnabled());
        ASSERT_TRUE(engine::FindObject("Spotlight(Clone)"));
        EXPECT_FLOAT_EQ(VaskTime::player.GetTimeScale(), 0.01f);
        EXPECT_EQ(MixerSnapshotManager::Instance()->currentSnapshotType, SnapshotType::CHARACTER_INTRO);
        if (isCutOff) Game()->eventManager->ForceFinishAll();
        // Uncut, 1 + 3 = 4 seconds have passed, one more than the event lasts. After a cut, 0.7
        // seconds must do for everything to be put back.
        StepSeconds(isCutOff ? 0.7f : 3);
        EXPECT_FALSE(grey->IsEnabled());
        EXPECT_FALSE(engine::FindObject("Spotlight(Clone)"));
        EXPECT_EQ(VaskTime::gameplayAndFX.GetTimeScale() * VaskTime::player.GetTimeScale(), 1);
        EXPECT_EQ(MixerSnapshotManager::Instance()->currentSnapshotType, SnapshotType::GAMEPLAY);
    }
}

TEST(IntroducedName, IsPartedIntoTwoLines) {
    // Index 1 is a space, so the name parts there. Index 5 is the end of the text, and the last
    // space before it is taken. Index 0 also parts at the last space, but widens the one in the
    // first line by the extra two, from one to three. A name without a space goes whole into the
    // second line, and a Japanese one parts at its middle dot.
    const struct {
        const char* name;
        int splitIndex, extraSpaces;
        std::array<std::string, 2> lines;
    } rows[] = {{"A B C", 1, 2, {"A", "B C"}}, {"A B C", 5, 2, {"A B", "C"}}, {"A B C", 0, 2, {"A   B", "C"}},
                {"Alone", 1, 0, {"", "Alone"}}, {"ドラン・クイル", 0, 0, {"ドラン", "クイル"}}};
    for (const auto& row : rows) EXPECT_EQ(ScreenCharacterIntroduction::SplitName(row.name, row.splitIndex, row.extraSpaces), row.lines);
}

// Every column gets a line break for rows that belong to another one. In English both texts have
// seven breaks: counting from 0, Cadet is on row 0, Hardest hit on row 1, T_HINT on row 2 and
// Navigator on row 5. One break too few would put a label beside the wrong entry.
TEST_F(TalkTest, ColumnsOfAScrollingTextKeepStep) {
    Open({.timeline = "- EventData_ScrollText: {selectedScrollTextID: AlliesPrologue, eventDuration: 4}", .prepare = [] {
        ReadAuthored(R"(scrollTextData: [{scrollTextID: AlliesPrologue, scrollTexts: [
            {centerString: T_CHARACTER_RANK_CEDRIC}, {rightStringStatistics: MAX_DAMAGE}, {rightStringStatistics: NAME, centerString: T_HINT},
            {leftString: T_CHARACTER_RANK_LISBET}, {rightStringStatistics: NAME, centerString: OUTRO}]}])", Record<GlobalData>("Global"));
    }});
    StepSeconds(1);
    const Ref text = engine::FindAnywhere<ScrollingText>();
    ASSERT_TRUE(text);
    EXPECT_EQ(text->scrollTextComponentCenter->text, "Cadet\n\nT_HINT\n\n\n\nOUTRO\n");
    EXPECT_EQ(text->scrollTextComponentLeft->text, "\nHardest hit\n\n\n\nNavigator\n\n");
    Speak(Languages::GERMAN);
    EXPECT_EQ(text->scrollTextComponentCenter->text, "Kadett\n\nT_HINT\n\n\n\n");
    StepUntil([&] { return !text->object->IsActive(); }, 4);
    EXPECT_GT(text->scrollBox->AnchoredPosition().y, 1080 + text->scrollTextComponentCenter->Rectangle().Height());
}

TEST_F(TalkTest, CreditsCutNoNameOff) {
    for (Languages language : {Languages::GERMAN, Languages::JAPANESE}) {
        Open({.timeline = "- EventData_ScrollText: {selectedScrollTextID: AlliesCredits, eventDuration: 4}"});
        // The count makes the name longer by " (1234)". It is set before Speak, because the change
        // of language is what has the columns written anew.
        GlobalStatisticsManager::Instance()->GlobalStatisticsData().KillsByCharacter[WINGMAN_NAME::HARLAN_ASHVALE] = 1234;
        Speak(language);
        Step();
        const engine::Text& names = *engine::FindAnywhere<ScrollingText>()->scrollTextComponentRight;
        EXPECT_NE(names.text.find(" (1234)"), std::string::npos);
        const engine::Rect column = names.Rectangle().WorldArea();
        // PreferredWidth is in the column's own units and the screen is in pixels, hence this
        // factor: a column 400 units wide that covers 300 pixels gives 0.75.
        const float pixels = column.Size().x / names.Rectangle().Width();
        EXPECT_LT(column.Min().x + names.PreferredWidth() * pixels, float(engine::Screen::width)) << int(language);
    }
}

// The window stands still and is measured once, while the words are measured anew at each call.
// They must start wholly below it, lie wholly inside it at some moment and end wholly above it,
// each within 2 seconds.
TEST_F(TalkTest, AParagraphRisesThroughItsWindow) {
    Open({.timeline = "- EventData_ScrollText: {selectedScrollTextID: AlliesPrologue2, eventDuration: 3}"});
    StepUntil([] { return engine::FindAnywhere<ScrollingText>() != nullptr; });
    const Ref text = engine::FindAnywhere<ScrollingText>();
    const engine::Rect window = engine::RectTransform::Of(*text->object).WorldArea();
    const auto words = [&] { return text->scrollTextComponentCenter->Rectangle().WorldArea(); };
    EXPECT_LT(words().Max().y, window.Min().y);
    StepUntil([&] { return words().Min().y > window.Min().y && words().Max().y < window.Max().y; }, 2);
    StepUntil([&] { return words().Min().y > window.Max().y; }, 2);
}

TEST_F(TalkTest, AFileIsTypedTurnedAndClosedAndATitleLeavesByItself) {
    Open();
    Ref popups = Game()->popupManager;
    auto* popup = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/UI/CharacterFilePopup", DLC::BASE_GAME), popups->object)
                      ->Get<Popup_CharacterIntroduction>();
    const auto seen = [&](const char* name) { return Seen(*popup->object->FindInChildren(name, engine::WithInactive)->Get<engine::Text>()); };
    // The report is long enough to be still in typing when it is tapped; the tap has to complete
    // it in under a second.
    const std::string report(400, 'x');
    popup->Initalize();
    popup->InitializeCharacterPopup({nullptr, "Title", "", "", "", "", report, "Story"});
    popups->OpenPopup(popup, Popup::ShowType::FADE, 0.1f);
    EXPECT_TRUE(popups->introductionIsActive);
    StepUntil([&] { return !seen("ReportText").empty(); });
    Tap("TextboxBG");
    EXPECT_LT(StepUntil([&] { return seen("ReportText") == report; }), 1);
    Tap("Turn");
    StepUntil([&] { return seen("BackgroundStoryText") == "Story"; });
    Tap("Close");
    EXPECT_FALSE(popups->introductionIsActive);

    // The title uses the same popup as the file, so that one gets half a second to close first.
    StepSeconds(0.5f);
    const auto showTitle = [&] {
        popup->InitializeTitlePopup("Name", {0.5f, 0.5f}, {});
        popups->OpenPopup(popup, Popup::ShowType::FADE, 0.1f);
    };
    showTitle();
    const float seconds = StepUntil([&] { return !popups->introductionIsActive; });
    EXPECT_NEAR(seconds, 2.1f, 0.15f);

    // The title leaves by itself after about 2.1 seconds, or 126 steps. Escape is pressed from
    // three steps before the measured moment to one after it, 123 to 127 in that example.
    // Whichever comes first, the pause menu must open fully, and closing it must leave neither a
    // pause nor an active introduction behind.
    for (int frame = -3; frame <= 1; ++frame) {
        SCOPED_TRACE(frame);
        StepSeconds(0.5f);
        showTitle();
        Step(int(std::lround(seconds * 60)) + frame);
        Press(engine::Key::Escape);
        StepSeconds(1);
        EXPECT_TRUE(popups->popup_PauseMenu->IsFullyOpen());
        Press(engine::Key::Escape);
        StepUntil([&] { return !VaskTime::isPaused && !popups->introductionIsActive; }, 5);
    }
}

TEST_F(TalkTest, AFilesPhotoHasAShortNameButInJapanese) {
    Open();
    auto* file = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/UI/CharacterFilePopup", DLC::BASE_GAME), Game()->popupManager->object)
                     ->Get<Popup_CharacterIntroduction>();
    file->Initalize();
    // The first word shrinks to its first letter and a dot, the second stays and the third is
    // dropped. That letter takes two bytes in UTF-8, so cutting after one byte would spoil it. A
    // single word stays whole, as does a Japanese name, even one with a space.
    const std::tuple<Languages, const char*, const char*> rows[] = {{Languages::FRENCH, "Émile van Dyk", "É. van"}, {Languages::FRENCH, "Radio", "Radio"},
                                                                    {Languages::JAPANESE, "プリチャード 将軍", "プリチャード 将軍"}};
    for (const auto& [language, name, wanted] : rows) {
        Speak(language);
        file->InitializeCharacterPopup({nullptr, "", name, "", "", "", "", ""});
        EXPECT_EQ(file->object->FindInChildren("NameLabel", engine::WithInactive)->Get<engine::Text>()->text, wanted);
    }
}

// The prefab has to be listed in the level's record, where the last part of its path is the name
// the event asks for. A spawn position of 0.25 puts the title a quarter of the HUD's width from
// its origin, and unlike a file it must not pause the game.
TEST_F(TalkTest, ANameInTheSkyTellsWhoHasComeAndLetsTheGameGoOn) {
    Open({.timeline = "- EventData_AirObjectSpawn: {eventObjectName: NameOfDorran, spawnPosition: [0.25, 0.25], eventDuration: 2}",
          .record = "levelSkyObjectPaths: [Prefabs/AirObjects/NameOfDorran]"});
    Ref popups = Game()->popupManager;
    StepUntil([&] { return popups->introductionIsActive; });
    const engine::SceneObject& title = *popups->object->GetInChildren<Popup_CharacterIntroduction>(engine::ActiveOnly)->object->Find("Title");
    EXPECT_EQ(title.Get<engine::Text>()->text, "Dorran Quill");
    EXPECT_NEAR(title.LocalPosition().x, Game()->hudManager->activeHUDRect->Width() / 4, 5);
    EXPECT_FALSE(VaskTime::isPaused);
    StepUntil([&] { return !popups->introductionIsActive; }, 3);
}
