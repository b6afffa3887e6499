#pragma once

#include "engine/text/Font.h"
#include "engine/text/RichText.h"
#include "engine/text/TextStyle.h"

#include <glm/vec2.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class GlyphAtlas;

// All positions are in canvas units from the upper left corner of the box; up is positive.

struct TextLine {
    float left = 0;         // of the first letter
    float width = 0;        // without spaces at the end
    float baseLine = 0;     // letters stand on it
    // The first character, and the one after the last: in UTF-16 units from the start of the text, tags included.
    int first = 0, end = 0;
};

/// A rectangle with a part of an atlas page on it.
struct GlyphQuad {
    int page = -1; // -1: nothing to draw
    glm::vec2 lower, upper;     // corners
    glm::vec2 uvLower, uvUpper; // the part of the page that is shown
};

struct TextGlyph {
    GlyphQuad letter;
    GlyphQuad rim;              // letter and outline in one, to be drawn before all letters, so that it lies behind them
    std::optional<Color> color; // none: that of the text
    int line = 0;
    int character = 0; // in UTF-16 units from the start of the text, tags included

    /// Returns the letter's colour in a text of this colour. When the text fades, coloured words fade with it.
    Color ColorIn(const Color& text) const { return color ? color->WithAlpha(color->a * text.a) : text; }
};

/// Breaks a text into lines and places them in a box. It draws nothing before Glyphs is called, so it works without a display.
class TextLayout {
public:
    /// Sets the text and places its lines. Does nothing if all is as before. `pixelsPerUnit` is the scale of the canvas, so that
    /// letters are drawn for the pixels that they will cover.
    void Set(std::string_view text, const TextStyle& style, glm::vec2 box, float pixelsPerUnit = 1);

    /// The size in pixels that the text has on screen, chosen by best fit or given.
    int PixelSize() const { return pixelSize; }
    const std::vector<TextLine>& Lines() const { return lines; }

    // The room the text would like at its given size.
    float PreferredWidth() const;             // without wrapping
    float PreferredHeight(float width) const; // wrapped at this width

    /// Returns the visible letters. Call this in every frame: it costs next to nothing, and keeps the letters in the atlas.
    const std::vector<TextGlyph>& Glyphs(GlyphAtlas& atlas);

private:
    struct Letter {
        FontGlyph glyph;
        float advance;  // in ems of the text's size
        float kerning;  // to the letter before, in the same unit
        float scale;    // 1, unless its span has a size of its own
        int character, span;
        bool isSpace, endsLine, mayStartLine, beginsPhrase;
        bool isMark;    // a sign that cannot begin a line, such as a full stop
    };
    struct Row {
        int first = 0, end = 0; // letters
        float width = 0, scale = 0;
    };

    void Measure();
    void AddLetter(const RichCharacter& character, char32_t before);

    bool BreakRow(Row& row, float limit, bool keepsPhrases) const;
    bool BreakRows(float limit, std::vector<Row>& result) const;
    bool BreakRows(int first, int end, float limit, bool keepsPhrases, std::vector<Row>& result) const;
    float StepBetween(const Row& upper, const Row& lower) const;
    float HeightOf(const std::vector<Row>& some) const;
    float LimitAt(int size) const;
    bool Fits(int size) const;
    bool LeavesLetterAlone(int size) const;
    int GivenSize() const;
    int ChooseSize() const;

    bool LeavesWordAlone(const std::vector<Row>& some) const;
    void KeepWordsCompany();
    void BalanceRows();
    void PlaceLines();
    void DropRowsBelow();
    int CharacterAt(int letter) const;

    bool AddGlyph(GlyphAtlas& atlas, const Letter& letter, glm::vec2 pen, int line);
    bool AddQuad(GlyphAtlas& atlas, const Letter& letter, glm::vec2 pen, float rim, GlyphQuad& quad);

    std::string text;
    TextStyle style;
    glm::vec2 box;   // pixels
    float scale = 1; // pixels a unit

    std::vector<Letter> letters;
    std::vector<TextSpan> spans;
    std::vector<Row> rows;
    std::vector<TextLine> lines;
    int pixelSize = 0;

    std::vector<TextGlyph> glyphs;
    std::uint32_t pages = 0;             // the pages of the atlas that have the glyphs, a bit each
    const GlyphAtlas* drawnIn = nullptr; // null: the glyphs are out of date
    int drawnGeneration = 0;
};

} // namespace engine
