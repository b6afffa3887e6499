/*
 * Decides from two neighbouring characters alone whether a line may break between them, and
 * whether a break there reads well. `MayBreakBetween` tests its cases in order: spaces first, then
 * East Asian signs with the lists of marks, and at last the hyphen. `BeginsPhrase` only ranks
 * places that are already allowed.
 */
#include "engine/text/LineBreaks.h"

#include <string_view>

namespace engine {

namespace {

constexpr std::u32string_view NeverFirst =
    U"!%),.:;?]_}»‐–…‥"
    U"、。々〉》」』】〕〗〜〟〻"
    U"ぁぃぅぇぉっゃゅょゎゕゖゝゞ゠"
    U"ァィゥェォッャュョヮヵヶ・ーヽヾ"
    U"ㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ"
    U"！％），．：；？］｝～｡｣､･ｰ";
constexpr std::u32string_view NeverLast = U"([{«〈《「『【〔〖〝（［｛｢";

// French puts a space before these marks, but they may not start a line.
constexpr std::u32string_view NeverFirstAfterSpace = U"!:;?»";

bool Has(std::u32string_view signs, char32_t character) { return signs.find(character) != signs.npos; }

/// Signs that stand side by side without spaces: Han, kana and full-width forms.
bool IsEastAsian(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) ||
           (c >= 0x20000 && c < 0x40000);
}

bool IsHiragana(char32_t c) { return c > 0x3040 && c < 0x30A0; }
bool IsKatakana(char32_t c) { return (c >= 0x30A0 && c < 0x3100) || (c >= 0x31F0 && c < 0x3200); }

bool IsLetter(char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= 0xC0 && c < 0x250); }

} // namespace

bool IsBreakingSpace(char32_t c) { return c == ' ' || c == '\t' || c == IdeographicSpace || c == ZeroWidthSpace; }

bool MayBreakBetween(char32_t before, char32_t after) {
    if (IsBreakingSpace(after)) return false;
    if (IsBreakingSpace(before)) return !Has(NeverFirstAfterSpace, after);
    if (IsEastAsian(before) || IsEastAsian(after)) return !Has(NeverFirst, after) && !Has(NeverLast, before);
    // Without spaces, words of letters break only after a hyphen: "well-known" may, "-5" may not.
    return before == '-' && IsLetter(after);
}

bool BeginsPhrase(char32_t before, char32_t after) {
    if (!IsEastAsian(before) || !IsEastAsian(after)) return true;
    // A phrase tends to end in hiragana, so 漢 after は begins one, but 字 after 漢 does not. The long
    // mark ー is in `NeverFirst`, yet it belongs to a katakana word and ends nothing.
    return IsHiragana(before) ? !IsHiragana(after) : Has(NeverFirst, before) && !IsKatakana(before);
}

} // namespace engine
