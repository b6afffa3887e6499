/*
 * Checks how texts break into lines, follow the language, share a font size and type themselves
 * out. The first test calls the line breaker directly with a table of strings; the others put
 * components into a scene from BattleTest. MakeText hands out a text whose object is switched off,
 * and where its components have to begin, the test switches the object on once they are in place.
 * Speak then changes the language under them, and Step moves the typewriters on frame by frame.
 */
#include "story/text/LineBreaks.h"

#include "engine/text/TextLayout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "story/text/FontManager.h"
#include "story/text/FontSizeChanger.h"
#include "story/text/Localizers.h"
#include "story/text/PlayerLanguage.h"
#include "story/text/TextLanguageAdjuster.h"
#include "story/text/TextTypewriter.h"
#include "support/game/BattleTest.h"

#include <set>

using namespace Vask;

TEST(LineBreaks, KeepToTheRulesOfTheLanguage) {
    // With a limit of 8 the first line takes eight characters, but a later one may take nine, as
    // けこさしすせそたち does in the first row. Tiny limits do not split the beginning: with 0, abcdef
    // stays whole before g and h stand alone.
    const struct {
        const char *text, *broken;
        int perLine = 8;
        Languages language = Languages::JAPANESE;
    } rows[] = {
        {"あいうえおかきくけこさしすせそたちつて", "あいうえおかきく\nけこさしすせそたち\nつて"},
        {"あいうえおかきく。けこ", "あいうえおかきく。\nけこ"},
        {"あいうえおかきく。", "あいうえおかきく。"},
        {"あいうえおかきチョーク", "あいうえおかき\nチョーク"},
        {"あいうえおかチョーク", "あいうえおか\nチョーク"},
        {"あいうえおかき(く)", "あいうえおかき\n(く)"},
        {"あいうえおかきく　け", "あいうえおかきく\nけ"},
        {"あいうえおかーーーーーー", "あいうえおかーー\nーーー\nー", 2},       // ー begins a line only where no other break is possible
        {"abcdefgh.ij", "abcdefgh\n.ij", 8, Languages::GERMAN},
        {"abcd efg", "abcdefg", 4, Languages::GERMAN},
        {"abcdefgh", "abcdef\ng\nh", 0, Languages::GERMAN},
    };
    for (const auto& row : rows) EXPECT_EQ(LineBreaks::Insert(row.text, row.perLine, row.language), row.broken);
}

namespace {

class TextsOnScreenTest : public BattleTest {
protected:
    /// Returns a text that is switched off, so that a test can add components before they begin.
    engine::Text* MakeText(std::string words, SceneObject* parent = nullptr) {
        SceneObject* object = Make("Words", parent);
        object->SetActive(false);
        auto* text = object->Add<engine::Text>();
        text->text = std::move(words);
        return text;
    }
    // Changes the stored option as well as the controller, so that both name the same language.
    static void Speak(Languages language) {
        CurrentOptions()->internalLanguae = language;
        GlobalController::Instance()->ChangeLanguage(language, false);
    }
};

} // namespace

TEST_F(TextsOnScreenTest, FontLayoutAndWordsFollowTheLanguageThereAndBack) {
    Open();
    engine::Text* text = MakeText("T_STORYBOOK_ALLIES_01_02");
    // A width of 400 at the overwritten font size of 40 has room for ten full-width characters,
    // and the first Japanese line expected below has exactly ten.
    text->Rectangle().SetSizeDelta({400, 100});
    text->bestFit = true;
    text->object->Add<TextFontHandler>();
    ReadAuthored("textAdjustmentData: [{language: JAPANESE, overwriteTextFontSize: true, textFontSize: 40, linebreakIgnore: true}]",
                 *text->object->Add<TextLanguageAdjuster>());
    text->object->Add<MenuLocalizer>();
    auto* both = Make<MassLocalizer>();
    // The test leaves this field switched off, and the localizer must write into it all the same.
    both->m_TextField = MakeText("");
    ReadAuthored("{m_LocalizeMakros: [T_CHARACTER_RANK_CEDRIC, T_CHARACTER_NAME_CEDRIC], m_StringBetween: ': ', toUpper: true}", *both);
    text->object->SetActive(true);

    for (int time = 0; time < 2; ++time) {      // choosing the same language again must not lose the line breaks
        Speak(Languages::JAPANESE);
        EXPECT_EQ(text->text, "教会ほどもある真鍮の\nラッパが、空を飲みこん\nでいた。") << time;
    }
    EXPECT_EQ(text->font, "Noto Sans CJK JP");
    EXPECT_FALSE(text->bestFit);

    // Going back must undo what Japanese changed: the inserted breaks, the font, the size of 40,
    // and best fit, which was on at the start.
    Speak(Languages::GERMAN);
    EXPECT_EQ(text->text, Language::Get("T_STORYBOOK_ALLIES_01_02"));
    EXPECT_EQ(text->font, engine::Text().font);
    EXPECT_EQ(text->fontSize, 32);
    EXPECT_EQ(text->horizontalOverflow, engine::HorizontalOverflow::Wrap);
    EXPECT_TRUE(text->bestFit);
    EXPECT_EQ(both->m_TextField->text, "KADETT: CEDRIC WENDEL");
}

TEST_F(TextsOnScreenTest, NoGroupGetsLargerThanOneBefore) {
    auto* changer = Make<FontSizeChanger>();
    for (const auto& sizes : {std::array{40.0f, 31.0f}, std::array{50.0f, 44.0f}}) {
        auto& group = changer->m_SameSizeTextLists.emplace_back().m_Elements;
        for (const float size : sizes) group.emplace_back(MakeText("i"))->maxSize = size;
    }
    // The smaller maximum of the first group gives 31 × 0.5 = 15.5, which is expected as 15. The
    // second group alone would come to 44 × 0.5 = 22, but the group before it holds it at 15.
    changer->ResizeAll(0.5f);
    for (const auto& group : changer->m_SameSizeTextLists)
        for (const auto& text : group.m_Elements) EXPECT_EQ(text->fontSize, 15);
}

TEST_F(TextsOnScreenTest, TextsAreTypedInTheirOrderAndWholeCharacters) {
    auto* typewriter = Make<TextTypewriteController>();
    typewriter->typeSpeed = 20;
    typewriter->speedUpLoopAmount = 2;
    engine::Text *second = MakeText("ok", typewriter->object), *first = MakeText("風が止んだ", typewriter->object);
    ReadAuthored("{definedObjectNumber: 2, instantWrite: true}", *second->object->Add<TextTypewriteObject>());
    first->object->Add<TextTypewriteObject>();
    for (auto* text : {first, second}) text->object->SetActive(true);
    // What stands before the colour tag counts as typed. Without a tag, find returns npos and the
    // whole text counts.
    const auto seen = [](const engine::Text* text) { return text->text.substr(0, text->text.find("<color")); };

    typewriter->InitializeTexts();
    typewriter->InitializeTexts();
    std::vector<std::string> steps{seen(first) + "|" + seen(second)};
    typewriter->StartTypeWriting();
    // Records a state only when it differs from the last one. The first text grows to 1, 3 and 5
    // characters, and a cut inside a three-byte character would show up here as an extra step.
    for (int frame = 0; frame < 60; ++frame, Step())
        if (std::string now = seen(first) + "|" + seen(second); now != steps.back()) steps.push_back(now);
    EXPECT_EQ(steps, (std::vector<std::string>{"|", "風|", "風が止|", "風が止んだ|", "風が止んだ|ok"}));
    EXPECT_FALSE(typewriter->IsWriting());
}

TEST_F(TextsOnScreenTest, ABlinkingCursorMovesNoWord) {
    auto* typewriter = Make<TextTypewriteController>();
    typewriter->typeSpeed = 60;
    typewriter->useBlinkingCursor = true;
    engine::Text* text = MakeText("The wind is back", typewriter->object);
    text->Rectangle().SetSizeDelta({text->PreferredWidth() + 1, 200});      // no room for more in this line
    text->object->Add<TextTypewriteObject>();
    text->object->SetActive(true);
    typewriter->InitializeTexts();
    typewriter->StartTypeWriting();
    std::set<std::string> shown;
    std::set<std::size_t> lines;
    for (int frame = 0; frame < 90; ++frame, Step()) {
        if (!typewriter->IsWriting()) shown.insert(text->text);
        // Counted while typing, too, so a word or cursor that wraps for a single frame already
        // adds a second number.
        lines.insert(text->Layout().Lines().size());
    }
    EXPECT_EQ(shown.size(), 2u) << "it blinks";
    EXPECT_EQ(lines.size(), 1u);
}
