/*
 * Turns a styled text and a box into lines, and on demand into textured quads. `Set` measures the
 * letters in ems, which does not depend on the final size, and `PlaceLines` then chooses a pixel
 * size, breaks the letters into rows and places them. `Glyphs` walks through the same rows and
 * fetches pictures from the atlas; it keeps its result until `Set` changes something or the atlas
 * removes glyphs. Inside, `box` and `pixelSize` are in pixels; results for callers are divided by
 * `scale`.
 */
#include "engine/text/TextLayout.h"

#include "engine/text/FontFace.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/LineBreaks.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

constexpr const char* DefaultFont = "Open Sans";
constexpr float LargestSize = 2000;  // pixels
constexpr int LargestDrawn = 256;    // pixels; larger letters are stretched
constexpr int LargestShifted = 64;   // pixels; letters up to this size stand at quarters of a pixel, larger ones at whole pixels
constexpr float LargestRim = 60;     // pixels
constexpr float LargestBox = 1e6f;
constexpr float Tolerance = 0.01f;   // ems that a line may be too long, so that a box of the preferred width holds its text
constexpr float Unlimited = std::numeric_limits<float>::max();

/// As std::clamp, but NaN becomes `low`.
float Within(float value, float low, float high) { return value > low ? std::min(value, high) : low; }

/// Marks without a picture: control signs, joiners, direction marks, variants.
bool IsInvisible(char32_t c) {
    if (c < 0xA0) return (c < ' ' && c != '\n' && c != '\t') || c >= 0x7F;
    return c == 0xAD || (c >= 0x200C && c <= 0x200F) || (c >= 0x2028 && c <= 0x202E) || (c >= 0x2060 && c <= 0x206F) ||
           (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF;
}

// Widths in spaces: a tab counts as four, a line feed and a zero-width space as none.
float SpacesIn(char32_t c) { return c == '\t' ? 4 : c == '\n' || c == ZeroWidthSpace ? 0 : 1; }

// Return how much of the free room lies left of the text, or above it: 0, 0.5 or 1. The alignments are listed row by row.
float ShareLeft(TextAlignment alignment) { return static_cast<float>(static_cast<int>(alignment) % 3) / 2; }
float ShareAbove(TextAlignment alignment) { return static_cast<float>(static_cast<int>(alignment) / 3) / 2; }

// Brings a style into the ranges that the rest relies on. `minSize` has to be settled before
// `maxSize`, whose lower limit it is.
TextStyle Checked(TextStyle style) {
    if (!style.font) style.font = &Font::Find(DefaultFont);
    if (NameOf(style.alignment).empty()) style.alignment = TextAlignment::UpperLeft;
    style.size = Within(style.size, 0, LargestSize);
    style.minSize = Within(style.minSize, 0, LargestSize);
    style.maxSize = Within(style.maxSize, style.minSize, LargestSize);
    style.lineSpacing = Within(style.lineSpacing, 0, 10);
    style.rim = Within(style.rim, 0, LargestRim);
    return style;
}

} // namespace

void TextLayout::Set(std::string_view newText, const TextStyle& wanted, glm::vec2 newBox, float pixelsPerUnit) {
    const TextStyle newStyle = Checked(wanted);
    const float newScale = Within(pixelsPerUnit, 0.01f, 100);
    newBox = {Within(newBox.x * newScale, 0, LargestBox), Within(newBox.y * newScale, 0, LargestBox)};
    // Only these change the letters. The size is among them because the sizes of tags are stored
    // relative to it. A new box or scale needs new lines, but no new measuring.
    const bool sameLetters = text == newText && style.font == newStyle.font && style.size == newStyle.size &&
                             style.richText == newStyle.richText;
    if (sameLetters && style == newStyle && box == newBox && scale == newScale) return;
    style = newStyle;
    box = newBox;
    scale = newScale;
    if (!sameLetters) {
        text = newText;
        Measure();
    }
    PlaceLines();
    // Makes the next `Glyphs` build its quads anew, even if the atlas is the same.
    drawnIn = nullptr;
}

void TextLayout::Measure() {
    RichText rich = ReadRichText(text, style.richText);
    spans = std::move(rich.spans);
    letters.clear();
    letters.reserve(rich.characters.size());
    char32_t before = 0;
    for (const RichCharacter& character : rich.characters) {
        // Skipped marks do not become `before` either, so breaks and kerning work as if they were
        // not there.
        if (IsInvisible(character.code)) continue;
        AddLetter(character, before);
        // French puts a space after «, where no line may break. So the next word counts as if it followed the « itself.
        if (before != U'«' || character.code != ' ') before = character.code;
    }
}

void TextLayout::AddLetter(const RichCharacter& character, char32_t before) {
    const TextSpan& span = spans[character.span];
    const bool isFeed = character.code == '\n', isSpace = isFeed || IsBreakingSpace(character.code);
    const bool isWide = character.code == IdeographicSpace;
    Letter letter = {};
    // Tabs, line feeds and zero-width spaces borrow the glyph of an ordinary space, and `SpacesIn`
    // corrects its width. The ideographic space keeps its own.
    letter.glyph = style.font->Glyph(isSpace && !isWide ? U' ' : character.code, span.bold, span.italic);
    // With a style of size 20, `<size=30>` gives 1.5. As a ratio it still holds when the best fit
    // picks another pixel size.
    letter.scale = span.size > 0 && style.size > 0 ? span.size / style.size : 1;
    letter.advance = letter.glyph.advance * letter.scale * (isSpace ? SpacesIn(character.code) : 1);
    letter.character = character.position;
    letter.span = character.span;
    letter.isSpace = isSpace;
    letter.endsLine = isFeed;
    letter.mayStartLine = !isFeed && MayBreakBetween(before, character.code);
    letter.beginsPhrase = letter.mayStartLine && BeginsPhrase(before, character.code);
    // あ may stand before any break, so the answer depends on the second character alone: a mark is
    // what may not start a line.
    letter.isMark = !isSpace && !MayBreakBetween(U'あ', character.code);
    FontFace* face = letter.glyph.face;
    // Kerning pairs exist only within one face, and make sense only at one scale.
    if (face && !letters.empty() && letters.back().glyph.face == face && letters.back().scale == letter.scale)
        letter.kerning = face->Kerning(letters.back().glyph.glyph, letter.glyph.glyph) * letter.scale;
    letters.push_back(letter);
}

/// Fills the row from its first letter on. False when a word is too long for it and had to be cut.
bool TextLayout::BreakRow(Row& row, float limit, bool keepsPhrases) const {
    // A copy of the row as it was before the latest letter that may start a line, so its end,
    // width and scale all belong to that place.
    Row lastBreak;
    float pen = 0;
    for (row.end = row.first; row.end < static_cast<int>(letters.size()); row.end++) {
        const Letter& letter = letters[row.end];
        const bool isFirst = row.end == row.first;
        if ((keepsPhrases ? letter.beginsPhrase : letter.mayStartLine) && !isFirst) lastBreak = row;
        pen += letter.advance + (isFirst ? 0 : letter.kerning);
        // Spaces may hang over the limit, and the first letter is taken however wide it is, so
        // each row gets at least one letter. With a limit of 3 and letters of 1 em, "ab cd"
        // overflows at `c`; the row goes back to the break before it and ends after the space,
        // with width 2.
        if (!letter.isSpace && !isFirst && pen > limit) {
            // Breaks are not recorded at the first letter, so an end of 0 means that there was
            // none. The row then stays cut just before the letter that was too much.
            if (lastBreak.end == 0) return false;
            row = lastBreak;
            return true;
        }
        row.scale = std::max(row.scale, letter.scale);
        // Spaces at the end do not count, or centred and right-aligned rows would look shifted.
        if (!letter.isSpace) row.width = pen;
        if (letter.endsLine) {
            row.end++;
            return true;
        }
    }
    return true;
}

/// Breaks the whole text into rows, at least one. Returns false if a word had to be cut.
bool TextLayout::BreakRows(float limit, std::vector<Row>& result) const {
    result.clear();
    const int count = static_cast<int>(letters.size());
    const bool wordsAreWhole = BreakRows(0, count, limit, false, result);
    // An empty text still has one row, and a line feed at the very end opens another: "a" with a
    // line feed has two.
    if (letters.empty() || letters.back().endsLine) result.push_back({count, count, 0, 1});
    return wordsAreWhole;
}

bool TextLayout::BreakRows(int first, int end, float limit, bool keepsPhrases, std::vector<Row>& result) const {
    bool wordsAreWhole = true;
    for (; first < end; first = result.back().end) {
        Row& row = result.emplace_back();
        row.first = first;
        // `&=` does not skip the call, so later rows are filled even after a word was cut.
        wordsAreWhole &= BreakRow(row, limit, keepsPhrases);
    }
    return wordsAreWhole;
}

/// Returns the distance between the base lines of two rows, in ems.
float TextLayout::StepBetween(const Row& upper, const Row& lower) const {
    return (style.font->Descent() * upper.scale + style.font->Ascent() * lower.scale) * style.lineSpacing;
}

float TextLayout::HeightOf(const std::vector<Row>& some) const {
    if (some.empty()) return 0;
    // Line spacing stretches only the steps between base lines, not the outer edges. With an
    // ascent of 0.95, a descent of 0.25 and a spacing of 1.5, two rows take 0.95 + 0.25 + 1.8 = 3
    // ems.
    float height = style.font->Ascent() * some.front().scale + style.font->Descent() * some.back().scale;
    for (std::size_t i = 1; i < some.size(); i++) height += StepBetween(some[i - 1], some[i]);
    return height;
}

/// Returns how wide rows may be at this size, in ems.
float TextLayout::LimitAt(int size) const {
    const bool wraps = style.horizontalOverflow == HorizontalOverflow::Wrap && box.x > 0 && size > 0;
    // A box of 300 pixels at size 20 allows 15.01 ems.
    return wraps ? box.x / size + Tolerance : Unlimited;
}

bool TextLayout::Fits(int size) const {
    std::vector<Row> trial;
    // A size at which a word must be cut does not fit. The height may exceed the box by one pixel.
    if (!BreakRows(LimitAt(size), trial) || HeightOf(trial) * size > box.y + 1) return false;
    // Still needed after breaking: without wrapping the limit is unlimited, and rows may be wider
    // than the box.
    return std::all_of(trial.begin(), trial.end(),
                       [&](const Row& row) { return row.width <= box.x / size + Tolerance; });
}

/// Returns whether the last line of a paragraph is a single letter, with or without a full stop. That looks lost.
bool TextLayout::LeavesLetterAlone(int size) const {
    std::vector<Row> trial;
    BreakRows(LimitAt(size), trial);
    for (std::size_t i = 1; i < trial.size(); i++) {
        const auto first = letters.begin() + trial[i].first, end = letters.begin() + trial[i].end;
        const bool isWrapped = !std::prev(first)->endsLine, isLast = end == letters.end() || std::prev(end)->endsLine;
        // Rows after a line feed are meant to be short, and a row that starts inside a cut word
        // has no better break to offer.
        if (!isWrapped || !isLast || first == end || !first->mayStartLine) continue;
        if (std::count_if(first, end, [](const Letter& letter) { return !letter.isSpace && !letter.isMark; }) == 1) return true;
    }
    return false;
}

int TextLayout::GivenSize() const { return static_cast<int>(std::lround(Within(style.size * scale, 0, LargestSize))); }

int TextLayout::ChooseSize() const {
    if (!style.bestFit) return GivenSize();
    const int smallest = static_cast<int>(std::lround(Within(style.minSize * scale, 1, LargestSize)));
    int fitting = smallest;
    // The bisection keeps `tooLarge` just above what may be chosen, hence the 1. With sizes from
    // 10 to 40 it first tries (10 + 41) / 2 = 25. The smallest size is taken untested if nothing
    // larger fits.
    int tooLarge = static_cast<int>(std::lround(Within(style.maxSize * scale, 1, LargestSize))) + 1;
    while (tooLarge - fitting > 1) {
        const int middle = (fitting + tooLarge) / 2;
        (Fits(middle) ? fitting : tooLarge) = middle;
    }
    // Gives up less than a quarter of the size to avoid a lone letter: from 40 it tries down to
    // 31. If none of them helps, the largest fitting size stays.
    for (int size = fitting; size > std::max(smallest, fitting * 3 / 4); size--)
        if (!LeavesLetterAlone(size)) return size;
    return fitting;
}

/// Returns whether the last line of a paragraph is a single word, in languages that have spaces.
bool TextLayout::LeavesWordAlone(const std::vector<Row>& some) const {
    for (std::size_t i = 1; i < some.size(); i++) {
        const auto first = letters.begin() + some[i].first, end = letters.begin() + some[i].end;
        // Only a break after a space counts, so rows of Japanese without spaces are left alone.
        const bool isWrapped = first != end && std::prev(first)->isSpace && !std::prev(first)->endsLine;
        const bool isLast = end == letters.end() || std::prev(end)->endsLine;
        if (isWrapped && isLast && std::none_of(first, end, [](const Letter& letter) { return letter.isSpace && !letter.endsLine; })) return true;
    }
    return false;
}

/// Makes rows a little narrower, if that keeps a single word from standing alone below a long line.
void TextLayout::KeepWordsCompany() {
    const float widest = LimitAt(pixelSize);
    std::vector<Row> trial;
    // Tries limits from the full width down to about 70 percent, in steps of 2 percent. The first
    // pass repeats the present rows, so a text without lone words stays as it is.
    for (float limit = widest; limit > 0.7f * widest; limit -= 0.02f * widest) {
        // An additional row or a cut word would be worse than a lone word, so the rows stay as
        // they were.
        if (!BreakRows(limit, trial) || trial.size() != rows.size()) return;
        if (!LeavesWordAlone(trial)) return rows.swap(trial);
    }
}

/// Makes the rows of a centred paragraph about equally wide, without adding any. Japanese phrases stay whole if that takes no
/// more rows.
void TextLayout::BalanceRows() {
    const float widest = LimitAt(pixelSize);
    if (rows.size() < 2 || widest == Unlimited) return;
    if (ShareLeft(style.alignment) != 0.5f) return KeepWordsCompany();
    std::vector<Row> balanced, trial;
    for (std::size_t i = 0, next; i < rows.size(); i = next) {
        // Moves `next` past the last row of the paragraph, which ends with a line feed or with the
        // text. Each paragraph is balanced by itself.
        for (next = i + 1; next < rows.size() && !letters[rows[next].first - 1].endsLine;) next++;
        // Leaves its rows in `trial`, also when it returns false.
        const auto takesNoMore = [&, count = next - i](float limit, bool keepsPhrases) {
            trial.clear();
            return BreakRows(rows[i].first, rows[next - 1].end, limit, keepsPhrases, trial) && trial.size() == count;
        };
        const bool keepsPhrases = takesNoMore(widest, true);
        // Paragraphs of one row have nothing to balance, and those with cut words are kept
        // unchanged.
        if (next - i < 2 || (!keepsPhrases && !takesNoMore(widest, false))) {
            balanced.insert(balanced.end(), rows.begin() + i, rows.begin() + next);
            continue;
        }
        float fitting = widest, tooNarrow = 0;
        // Eight halvings find the narrowest limit to 1/256 of the width. Rows of 20 and 10 ems can
        // so come close to 15 each if the words allow it.
        for (int step = 0; step < 8; step++) {
            const float middle = (fitting + tooNarrow) / 2;
            (takesNoMore(middle, keepsPhrases) ? fitting : tooNarrow) = middle;
        }
        // The last step may have failed and left other rows in `trial`, so the best limit is
        // applied once more.
        takesNoMore(fitting, keepsPhrases);
        balanced.insert(balanced.end(), trial.begin(), trial.end());
    }
    rows = std::move(balanced);
}

// The order matters: rows depend on the size, and the height used for the alignment must count
// only the rows that are left after truncation.
void TextLayout::PlaceLines() {
    pixelSize = ChooseSize();
    BreakRows(LimitAt(pixelSize), rows);
    BalanceRows();
    if (style.verticalOverflow == VerticalOverflow::Truncate) DropRowsBelow();
    lines.clear();
    lines.reserve(rows.size());
    // Starts at the top edge of the text, in pixels downwards. If 48 pixels of text stand in the
    // middle of 100, that is 26; text higher than the box gives a negative start and sticks out.
    float baseLine = (box.y - HeightOf(rows) * pixelSize) * ShareAbove(style.alignment);
    for (std::size_t i = 0; i < rows.size(); i++) {
        const Row& row = rows[i];
        const float step = i == 0 ? style.font->Ascent() * row.scale : StepBetween(rows[i - 1], row);
        baseLine += step * pixelSize;
        const float width = row.width * pixelSize;
        TextLine& line = lines.emplace_back();
        // Whole pixels keep letters sharp.
        line.left = std::round((box.x - width) * ShareLeft(style.alignment)) / scale;
        // The sum grows downwards, but the result has up as positive.
        line.baseLine = -std::round(baseLine) / scale;
        line.width = width / scale;
        line.first = CharacterAt(row.first);
        line.end = CharacterAt(row.end);
    }
}

/// Drops the rows whose base line is below the box. The first one stays even then, unless the box has no height.
void TextLayout::DropRowsBelow() {
    if (box.y <= 0) rows.clear();
    float baseLine = rows.empty() ? 0 : style.font->Ascent() * rows[0].scale * pixelSize;
    for (std::size_t i = 1; i < rows.size(); i++) {
        baseLine += StepBetween(rows[i - 1], rows[i]) * pixelSize;
        // Shortening `rows` to `i` also ends the loop.
        if (baseLine > box.y) rows.resize(i);
    }
}

// Turns an index of a letter into a position in the text, with tags counted. Past the end it is
// one more than the position of the last letter.
int TextLayout::CharacterAt(int letter) const {
    if (letter < static_cast<int>(letters.size())) return letters[letter].character;
    return letters.empty() ? 0 : letters.back().character + 1;
}

// Measures without a limit, so rows end only at line feeds. It uses the given size, not the one
// that the best fit chose for the present box.
float TextLayout::PreferredWidth() const {
    std::vector<Row> trial;
    BreakRows(Unlimited, trial);
    float width = 0;
    for (const Row& row : trial) width = std::max(width, row.width);
    return width * GivenSize() / scale;
}

float TextLayout::PreferredHeight(float width) const {
    const int size = GivenSize();
    // The same rule as in `LimitAt`, but for the width asked about, which is in units and not in
    // pixels.
    const bool wraps = style.horizontalOverflow == HorizontalOverflow::Wrap && width > 0 && size > 0;
    std::vector<Row> trial;
    BreakRows(wraps ? width * scale / size + Tolerance : Unlimited, trial);
    return HeightOf(trial) * size / scale;
}

const std::vector<TextGlyph>& TextLayout::Glyphs(GlyphAtlas& atlas) {
    // Quads stay right while the atlas has removed nothing. Their pages must still be marked in
    // each frame, or the atlas could clear them for other glyphs.
    if (drawnIn == &atlas && drawnGeneration == atlas.Generation()) {
        atlas.Use(pages);
        return glyphs;
    }
    glyphs.clear();
    pages = 0;
    bool complete = pixelSize > 0;
    for (std::size_t i = 0; i < lines.size() && pixelSize > 0; i++) {
        glm::vec2 pen = glm::vec2(lines[i].left, lines[i].baseLine) * scale;
        for (int at = rows[i].first; at < rows[i].end; at++) {
            const Letter& letter = letters[at];
            // The first letter of a row goes without kerning, just as `BreakRow` measured it. Both
            // must agree, or rows would not have the width they were aligned by.
            if (at > rows[i].first) pen.x += letter.kerning * pixelSize;
            complete &= AddGlyph(atlas, letter, pen, static_cast<int>(i));
            pen.x += letter.advance * pixelSize;
        }
    }
    // If the atlas ran out of room, the quads found so far are returned, and the next call tries
    // again.
    drawnIn = complete ? &atlas : nullptr;
    // Read after the loop, because new glyphs may have cleared old pages. Those used here belong
    // to the current frame and were spared.
    drawnGeneration = atlas.Generation();
    return glyphs;
}

/// Adds a letter to `glyphs`. Returns false if the atlas has no room left.
bool TextLayout::AddGlyph(GlyphAtlas& atlas, const Letter& letter, glm::vec2 pen, int line) {
    const TextSpan& span = spans[letter.span];
    // A letter with an alpha of 0 is not drawn but keeps its room, since the caller moves the pen
    // all the same.
    const bool isHidden = span.color && span.color->a == 0;
    if (letter.isSpace || isHidden || !letter.glyph.face) return true;
    TextGlyph glyph;
    bool complete = AddQuad(atlas, letter, pen, 0, glyph.letter);
    if (style.rim > 0) complete &= AddQuad(atlas, letter, pen, style.rim * scale, glyph.rim);
    // `AddQuad` sets the page only if there is a picture. Without one for the letter itself, its
    // rim is left out, too.
    if (glyph.letter.page < 0) return complete;
    glyph.color = span.color;
    glyph.line = line;
    glyph.character = letter.character;
    glyphs.push_back(glyph);
    return complete;
}

bool TextLayout::AddQuad(GlyphAtlas& atlas, const Letter& letter, glm::vec2 pen, float rim, GlyphQuad& quad) {
    const float size = std::max(std::round(pixelSize * letter.scale), 1.0f);
    GlyphLook look;
    look.size = static_cast<int>(std::min<float>(size, LargestDrawn));
    // A letter of 512 pixels is drawn at 256 and stretched by 2. Its rim shrinks alike, so 6
    // pixels become 3, or 12 quarters, with 255 as the most that the key of the atlas can hold.
    const float stretch = size / look.size;
    look.rim = static_cast<int>(std::min(std::round(rim / stretch * 4), 255.0f));
    const float quarters = std::round(pen.x * 4);
    // Rounding down keeps the shift within 0 to 3, also left of zero. A pen at 10.3 gives 41
    // quarters, so pixel 10 and shift 1; at -0.25 it gives pixel -1 and shift 3.
    pen.x = look.size <= LargestShifted ? std::floor(quarters / 4) : std::round(pen.x);
    if (look.size <= LargestShifted) look.shift = static_cast<int>(quarters - pen.x * 4);

    const AtlasGlyph* place = atlas.Find(*letter.glyph.face, letter.glyph.glyph, look);
    if (!place) return false;
    // Blank glyphs count as done, so that they do not make the whole text incomplete.
    if (place->width == 0) return true;
    const glm::vec2 corner = pen + glm::vec2(place->left, place->top) * stretch; // upper left
    const glm::vec2 extent = glm::vec2(place->width, place->height) * stretch;
    const float page = GlyphAtlas::PageSize;
    quad.page = place->page;
    quad.lower = glm::vec2(corner.x, corner.y - extent.y) / scale;
    quad.upper = glm::vec2(corner.x + extent.x, corner.y) / scale;
    // The first row of a page is on top, so the lower corner of the quad has the larger row
    // number.
    quad.uvLower = glm::vec2(place->x, place->y + place->height) / page;
    quad.uvUpper = glm::vec2(place->x + place->width, place->y) / page;
    // Collects the pages for the `Use` call of later frames.
    pages |= 1u << place->page;
    return true;
}

} // namespace engine
