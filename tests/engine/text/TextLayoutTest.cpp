/*
 * Lays out text with a style, a box and sometimes a scale, then checks the lines, sizes and glyph
 * quads that come out. Text goes through TextLayout::Set first; the lines, the preferred size and
 * the chosen pixel size are read after that. Glyphs then puts the letters into a GlyphAtlas and
 * returns where each one stands on its page and in the box. Many boxes are measured with the same
 * style rather than given as numbers, so the expected line breaks follow the metrics of the font.
 */
#include "engine/text/TextLayout.h"

#include "engine/base/Log.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Utf.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// Both sides are 100000, so ordinary text neither wraps nor loses lines.
const glm::vec2 Endless(100000);

// GoogleTest makes a new fixture for each test, so a changed style or a filled atlas never reaches
// the next one. Within a test, a change to the style counts from the next Set or WidthOf.
struct TextLayoutTest : testing::Test {
    TextStyle style;
    TextLayout layout;
    GlyphAtlas atlas;

    // Measures in a layout of its own, so that the result of an earlier Set in the shared layout
    // stays readable. It uses the style as it is now: set alignment, size or rim before measuring
    // a box.
    float WidthOf(std::string_view text) const {
        TextLayout other;
        other.Set(text, style, Endless);
        return other.PreferredWidth();
    }

    /// What stands on each line, without the spaces at its end.
    std::vector<std::string> LinesOf(std::string_view text, glm::vec2 box) {
        layout.Set(text, style, box);
        // Lines hold positions in UTF-16 units, not bytes, so the text is cut in that form and
        // turned back. In "là !", the "!" is unit 3 but byte 4.
        const std::u16string units = ToUtf16(text);
        std::vector<std::string> lines;
        for (const TextLine& line : layout.Lines()) {
            std::string& shown = lines.emplace_back(ToUtf8(units.substr(line.first, line.end - line.first)));
            while (!shown.empty() && (shown.back() == ' ' || shown.back() == '\n')) shown.pop_back();
        }
        return lines;
    }

    // Counts the pixels of a quad that are more than half covered. The v coordinate grows
    // downwards, so rows run from uvUpper.y to uvLower.y, while columns run from uvLower.x to
    // uvUpper.x.
    static int InkOf(const GlyphAtlas& atlas, const GlyphQuad& quad) {
        const int size = GlyphAtlas::PageSize;
        int ink = 0;
        for (int y = std::lround(quad.uvUpper.y * size); y < std::lround(quad.uvLower.y * size); y++)
            for (int x = std::lround(quad.uvLower.x * size); x < std::lround(quad.uvUpper.x * size); x++)
                ink += atlas.Pixels(quad.page)[y * size + x] > 127;
        return ink;
    }
};

} // namespace

TEST_F(TextLayoutTest, BreaksLinesWhereAReaderExpectsIt) {
    const std::vector<std::vector<std::string>> cases = {
        {"Keep your altitude", "and save fuel."},
        {"Die Bomber sind im", "Jagdbomber-", "Geschwader"},
        {"one", "", "three"},
        {"L'ennemi est", "là !"},
        {"敵の編隊が接近し", "ています。"},
        {"高度を保て", "「今だ」と"},  // an opening bracket goes to the next line
        {"高度を保", "て！今だ"},      // and a closing sign takes a letter along
        {"ガトリン", "グーだ"},
    };
    // Each case lists only the expected lines; the input is put together from them, and the box is
    // as wide as the widest of them. A line that breaks too late would not fit, and one that
    // breaks too early would differ from the list.
    for (const auto& lines : cases) {
        std::string text;
        float width = 0;
        for (const std::string& line : lines) {
            // No space goes before the first line, after a hyphen or before a character whose
            // UTF-8 form starts at 0xE0 or above, as Japanese does. "Jagdbomber-" and "Geschwader"
            // thus become one word again.
            const bool isJoined = text.empty() || text.back() == '-' || static_cast<unsigned char>(line[0]) >= 0xE0;
            // An empty line adds two line feeds, and the line after it follows directly: "one",
            // "", "three" becomes "one\n\nthree".
            text += line.empty() ? "\n\n" : isJoined || text.back() == '\n' ? line : " " + line;
            width = std::max(width, WidthOf(line));
        }
        EXPECT_EQ(LinesOf(text, {width, 1000}), lines);
    }
}

TEST_F(TextLayoutTest, JapanesePhrasesStayWholeInTheMiddleOfABox) {
    style.alignment = TextAlignment::MiddleCenter;
    // The box holds 14 characters, so the first line has room for the start of the second phrase,
    // which still moves down whole.
    EXPECT_EQ(LinesOf("クラウドにセーブデータはありません。", {WidthOf("セーブデータはありません。。"), 1000}),
              (std::vector<std::string>{"クラウドに", "セーブデータはありません。"}));
    // Room for six of the seven characters: filling the line would leave ン alone, so the break
    // comes after の instead.
    EXPECT_EQ(LinesOf("次のミッション", {WidthOf("次のミッショ"), 1000}), (std::vector<std::string>{"次の", "ミッション"}));
    EXPECT_EQ(LinesOf("データセーブ", {WidthOf("データセ"), 1000}).size(), 2u) << "A phrase that is too long is cut.";
}

TEST_F(TextLayoutTest, EachParagraphInTheMiddleOfABoxIsBalanced) {
    style.alignment = TextAlignment::MiddleCenter;
    // The first paragraph is slightly too wide. Filling its first line would give "it has rained
    // for" and "days"; balancing moves "for" down. The second paragraph fits and keeps its single
    // line.
    EXPECT_EQ(LinesOf("it has rained for days\nThe roads are rivers", {WidthOf("The roads are rivers") + 1, 1000}),
              (std::vector<std::string>{"it has rained", "for days", "The roads are rivers"}));
}

TEST_F(TextLayoutTest, NoWordStandsAloneWhereTheLineAboveCanSpareOne) {
    // "snow." alone does not fit, so "blows" comes down to join it. In the second text the upper
    // line has just one word and can spare none.
    const glm::vec2 box{WidthOf("Hover there, and the propeller blows"), 1000};
    EXPECT_EQ(LinesOf("Hover there, and the propeller blows snow.", box), (std::vector<std::string>{"Hover there, and the propeller", "blows snow."}));
    EXPECT_EQ(LinesOf("Unbelievable congratulations!", {WidthOf("congratulations!"), 1000}), (std::vector<std::string>{"Unbelievable", "congratulations!"}));
}

TEST_F(TextLayoutTest, CutsOnlyWordsThatAreWiderThanTheBox) {
    // The long word first gets a line of its own and is cut only there, after the nine letters
    // that fit. With horizontal overflow, even the space after "an" is no place to break.
    const auto lines = LinesOf("an Donaudampfschiff", {WidthOf("Donaudamp"), 1000});
    EXPECT_EQ(lines, (std::vector<std::string>{"an", "Donaudamp", "fschiff"}));
    style.horizontalOverflow = HorizontalOverflow::Overflow;
    EXPECT_EQ(LinesOf("an Donaudampfschiff", {10, 1000}).size(), 1u);
}

// Text appears letter by letter while the rest is already there with an alpha of zero. The breaks
// must be those of the whole text at each step, or words would jump to the next line while they
// are being typed.
TEST_F(TextLayoutTest, TypedTextNeverWrapsAnew) {
    const std::string text = "Der AVATAR fliegt über Öland. 敵の編隊が接近しています。 Auf Wiedersehen!";
    const std::u16string units = ToUtf16(text);
    layout.Set(text, style, {200, 1000});
    const std::vector<TextLine> whole = layout.Lines();
    // Makes sure that the box really wraps the text; with a single line the loop below would prove
    // little.
    ASSERT_GT(whole.size(), 3u);
    std::size_t shown = 0;
    // Every character here is a single UTF-16 unit, so the text can be split at any position
    // without cutting a pair.
    for (std::size_t i = 0; i <= units.size(); i++) {
        const std::string hidden = "<color=#00000000>" + ToUtf8(units.substr(i)) + "</color>";
        layout.Set(ToUtf8(units.substr(0, i)) + hidden, style, {200, 1000});
        ASSERT_EQ(layout.Lines().size(), whole.size());
        for (std::size_t line = 0; line < whole.size(); line++)
            EXPECT_EQ(layout.Lines()[line].width, whole[line].width);
        // Neither spaces nor fully transparent letters make glyphs, so the count grows by one for
        // each visible character that is not a space.
        EXPECT_EQ(layout.Glyphs(atlas).size(), shown);
        if (i < units.size() && units[i] != ' ') shown++;
    }
}

TEST_F(TextLayoutTest, TagsShapeTextAndNeverShow) {
    // Known tags vanish even when they are unbalanced, have an odd value or break off at the end
    // of the text. Other uses of "<" stay as text.
    const struct {
        const char *tagged, *plain;
    } cases[] = {
        {"<color=#ff0000>red</color> <COLOR=#00ff0080>green</COLOR>", "red green"},
        {"</b>never opened</color></size>", "never opened"},
        {"<color=#ff0000>never closed", "never closed"},
        {"<color=blue>odd value</color>", "odd value"},
        {"breaks off <color=#ff", "breaks off "},
        {"1 < 2 > 0 <3 <unknown>", "1 < 2 > 0 <3 <unknown>"},
    };
    for (const auto& [tagged, plain] : cases) {
        layout.Set(tagged, style, Endless);
        EXPECT_EQ(layout.PreferredWidth(), WidthOf(plain)) << tagged;
    }

    // Glyphs 0 to 4 are the letters a to e. A color tag replaces the color of the style but
    // multiplies its alpha: for b, 0x80 / 255 * 0.5 is about 0.25. The c keeps the red through the
    // nested bold tag, and e is back to the plain style.
    layout.Set("a<color=#ff000080>b<b>c</b></color><size=48>d</size>e", style, Endless);
    const std::vector<TextGlyph>& glyphs = layout.Glyphs(atlas);
    ASSERT_EQ(glyphs.size(), 5u);
    const Color faded = {0, 0, 1, 0.5f};
    EXPECT_EQ(glyphs[0].ColorIn(faded), faded);
    EXPECT_NEAR(glyphs[1].ColorIn(faded).a, 0.25f, 0.01f);
    EXPECT_EQ(glyphs[2].ColorIn(faded).r, 1);
    EXPECT_EQ(glyphs[4].ColorIn(faded), faded);
    EXPECT_GT(glyphs[3].letter.upper.y - glyphs[3].letter.lower.y, 30);
    // The a takes position 0 and the color tag the 17 after it, so b is at 18.
    EXPECT_EQ(glyphs[1].character, 18) << "tags count, as they do for the typewriter";
}

TEST_F(TextLayoutTest, BestFitTakesTheLargestSizeThatFits) {
    const std::string text = "Einstellungen wirklich zurücksetzen?";
    for (const float scale : {1.0f, 1.5f}) {
        style.bestFit = true;
        style.minSize = 8;
        style.maxSize = 100;
        layout.Set(text, style, {220, 70}, scale);
        // The size is in pixels, after scaling, so it is divided by the scale before it goes back
        // into the style: 30 pixels at 1.5 are a size of 20.
        const int chosen = layout.PixelSize();
        EXPECT_GT(chosen, 12 * scale);
        style.bestFit = false;
        style.size = chosen / scale;
        layout.Set(text, style, {220, 70}, scale);
        EXPECT_LE(layout.PreferredHeight(220), 71);
        // One pixel more must break a limit: either the wrapped text gets too high, or its longest
        // word no longer fits the width.
        style.size = (chosen + 1) / scale;
        layout.Set(text, style, {220, 70}, scale);
        EXPECT_TRUE(layout.PreferredHeight(220) > 70 || WidthOf("Einstellungen") > 220);
    }
    style.bestFit = true;
    // The limits hold at both ends: a box of one unit still gets the minimum, and an endless one
    // no more than the maximum.
    for (const auto& [box, size] : {std::pair(glm::vec2(1), 8), std::pair(Endless, 100)}) {
        layout.Set(text, style, box);
        EXPECT_EQ(layout.PixelSize(), size);
    }
    // The first sentence has ten characters. If each is about as wide as the size, 36 would need
    // 360 of the 330 units, so the size has to shrink although the height would allow a third
    // line.
    style.minSize = 20;
    style.maxSize = 36;
    EXPECT_EQ(LinesOf("機体がついてきます。\n選べます。", {330, 200}).size(), 2u) << "no す。 on a line of its own";
}

TEST_F(TextLayoutTest, ABoxOfPreferredSizeHoldsItsText) {
    for (const char* text : {"Score 184250", "Two words\nand two lines", "接近しています"})
        for (const float size : {11.0f, 17.3f, 40.0f})
            for (const float scale : {0.77f, 1.0f, 2.3f}) {
                style.size = size;
                // Sizes and scales are chosen to give broken pixel sizes, such as 17.3 * 0.77. A
                // preferred width rounded too low would wrap the text anew, and a height rounded
                // too low would drop its last line.
                layout.Set(text, style, Endless, scale);
                const std::size_t lines = layout.Lines().size();
                const float width = layout.PreferredWidth();
                layout.Set(text, style, {width, layout.PreferredHeight(width)}, scale);
                EXPECT_EQ(layout.Lines().size(), lines) << text << size << scale;
            }
}

TEST_F(TextLayoutTest, AlignsInNineWays) {
    for (int i = 0; i < 9; i++) {
        style.alignment = static_cast<TextAlignment>(i);
        layout.Set("HH\nH", style, {300, 200});
        const std::vector<TextGlyph>& glyphs = layout.Glyphs(atlas);
        ASSERT_EQ(glyphs.size(), 3u);
        // The origin is the upper left corner of the box and y points up, so letters inside have
        // negative y. The gaps at the sides come from the two letters of the first line, the gap
        // below from the H of the second.
        const float left = glyphs[0].letter.lower.x, right = 300 - glyphs[1].letter.upper.x;
        const float above = -glyphs[0].letter.upper.y, below = 200 + glyphs[2].letter.lower.y;
        // Gives -1 if the left gap is clearly smaller, 0 if both are within 9 units and 1 if the
        // right one is smaller. This matches the column, i % 3, as long as the enum runs row by
        // row from the upper left.
        EXPECT_EQ((left > right + 9) - (right > left + 9), i % 3 - 1) << i;
        EXPECT_EQ((above > below + 9) - (below > above + 9), i / 3 - 1) << i;
        if (i / 3 == 1) {
            EXPECT_NEAR(above, below, 2) << "capitals stand in the middle";
        }
    }
}

TEST_F(TextLayoutTest, DropsLinesBelowTheBox) {
    const char* text = "1\n2\n3\n4";
    // A line that fits only in part is dropped, except for the first one, which needs just some
    // height to stay.
    EXPECT_EQ(LinesOf(text, {100, 2.4f * style.size}).size(), 2u);
    EXPECT_EQ(LinesOf(text, {100, 5}).size(), 1u) << "a low box still shows something";
    EXPECT_EQ(LinesOf(text, {100, 0}).size(), 0u);
    style.verticalOverflow = VerticalOverflow::Overflow;
    EXPECT_EQ(LinesOf(text, {100, 0}).size(), 4u);
}

TEST_F(TextLayoutTest, SurvivesWhatNobodyShouldAskFor) {
    const float odd[] = {0, -5, 1e30f, NAN, INFINITY};
    std::string all;
    for (int byte = 0; byte < 256; byte++) all += static_cast<char>(byte);
    // Tags that are opened 100000 times and never closed, each with a huge size, must not exhaust
    // the stack or make the results infinite.
    std::string nested;
    for (int i = 0; i < 100000; i++) nested += "<b><size=1e30>";
    const std::string texts[] = {"", all, "\a\r\n\t\x7F", std::string(300000, 'x'), nested + "x", std::string(300000, '<')};
    for (const std::string& text : texts)
        for (const float value : odd)
            for (const bool bestFit : {false, true}) {
                TextStyle strange = style;
                strange.size = strange.minSize = strange.lineSpacing = strange.rim = value;
                strange.bestFit = bestFit;
                // The three short texts also take the odd value as their scale and have their
                // glyphs checked. The huge ones keep a scale of 1 and stop after their lines.
                layout.Set(text, strange, {value, 300}, text.size() < 1000 ? value : 1);
                EXPECT_TRUE(std::isfinite(layout.PreferredWidth()) && std::isfinite(layout.PreferredHeight(value)));
                // A sum with NaN or infinity in it is never finite, so one check covers both
                // numbers.
                for (const TextLine& line : layout.Lines()) ASSERT_TRUE(std::isfinite(line.left + line.baseLine));
                if (text.size() > 1000) continue;
                for (const TextGlyph& glyph : layout.Glyphs(atlas)) ASSERT_TRUE(std::isfinite(glyph.letter.upper.x));
            }
    // Control characters take no width. The literal is split because "\x7Fb" would be read as one
    // longer hex number.
    layout.Set("a\r\a\x7F" "b", style, Endless);
    EXPECT_EQ(layout.PreferredWidth(), WidthOf("ab"));
}

TEST_F(TextLayoutTest, ShowsAllOurLanguagesInEveryFont) {
    const std::u16string text = u"ÄßéœñìŁ出撃ガ…★";
    for (const char* name : {"Open Sans", "Open Sans Condensed:bold", "Bebas Neue:bold"})
        for (const char16_t character : text) {
            // Glyph 0 is what a font file shows for a character it lacks, so a width alone would
            // not prove that the character is there.
            const FontGlyph& glyph = Font::Find(name).Glyph(character);
            EXPECT_TRUE(glyph.glyph != 0 && glyph.advance > 0) << name << " lacks " << ToUtf8({&character, 1});
        }
}

TEST_F(TextLayoutTest, ReportsAMissingFontOnce) {
    // The capture has to start before the first search for this name, since a later search gives
    // the same font without a new warning.
    LogCapture log;
    style.font = &Font::Find("No Such Family:bold");
    EXPECT_EQ(&Font::Find("No Such Family:bold"), style.font);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "No Such Family"));
    EXPECT_GT(WidthOf("still readable"), 50);
}

TEST_F(TextLayoutTest, RimsSurroundTheirLetters) {
    style.rim = 3;
    layout.Set("Hi", style, Endless);
    for (const TextGlyph& glyph : layout.Glyphs(atlas)) {
        // The rim has a quad of its own that reaches 3 units further out than the letter; the
        // tolerance of 1 leaves room for whole pixels.
        EXPECT_NEAR(glyph.rim.lower.x, glyph.letter.lower.x - 3, 1);
        EXPECT_NEAR(glyph.rim.upper.y, glyph.letter.upper.y + 3, 1);
        EXPECT_GT(InkOf(atlas, glyph.rim), InkOf(atlas, glyph.letter) + 20);
    }
}

/// An atlas with one page, a short text, and a second text that is too long for the rest of the page.
TEST_F(TextLayoutTest, AFullAtlasForgetsWhatIsNotOnScreen) {
    // The order of calls matters here. Letters used since the last StartFrame keep their place,
    // and letters that find no room are left out of the result. After StartFrame the old ones may
    // give way, so each text can push out the other in turn.
    GlyphAtlas small(1);
    style.size = 250;
    TextLayout first, second;
    first.Set("ABCDEF", style, Endless);
    const std::string many = "GHJKLMNOPQRSTUVWXYZabcdefghkmnopqrstuvwxyz0123456789";
    second.Set(many, style, Endless);
    EXPECT_EQ(first.Glyphs(small).size(), 6u);
    EXPECT_LT(second.Glyphs(small).size(), many.size()) << "nothing on screen is thrown out";
    small.StartFrame();
    EXPECT_GT(second.Glyphs(small).size(), 10u);
    small.StartFrame();
    EXPECT_EQ(first.Glyphs(small).size(), 6u);
    // Asks for the glyphs again and looks at the pixels, since the letters of the first text may
    // have been replaced and must be drawn anew.
    for (const TextGlyph& glyph : first.Glyphs(small)) EXPECT_GT(InkOf(small, glyph.letter), 1000);
    EXPECT_EQ(small.PageCount(), 1);
}

TEST_F(TextLayoutTest, TellsWhichPartsOfTheAtlasChanged) {
    layout.Set("ab", style, Endless);
    const std::vector<TextGlyph> glyphs = layout.Glyphs(atlas);
    // Taking the changes also clears them. Both letters are new, yet they come back as one area in
    // pixels that encloses them.
    const std::vector<GlyphAtlas::Area> areas = atlas.TakeChanges();
    ASSERT_EQ(areas.size(), 1u);
    const float size = GlyphAtlas::PageSize;
    for (const TextGlyph& glyph : glyphs) {
        EXPECT_GE(glyph.letter.uvLower.x * size, areas[0].x);
        EXPECT_LE(glyph.letter.uvUpper.x * size, areas[0].x + areas[0].width);
        EXPECT_LE(glyph.letter.uvLower.y * size, areas[0].y + areas[0].height);
    }
    TextLayout again;
    again.Set("ab", style, Endless);
    // The atlas is only touched by this call, not by Set, so the check needs it although the
    // result is not used.
    again.Glyphs(atlas);
    EXPECT_TRUE(atlas.TakeChanges().empty()) << "known letters are not drawn again";
}

} // namespace engine
