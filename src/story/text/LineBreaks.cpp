/*
 * Breaks lines by counting UTF-16 units, and moves a break that Japanese does not allow. Insert
 * walks through the text, asks CheckLineBreakRules at an overflow where the next line begins, and
 * goes on counting from there. In other languages the character sets are empty, so the break stays
 * exactly at the overflow.
 */
#include "story/text/LineBreaks.h"

#include "engine/text/Utf.h"

namespace Vask::LineBreaks {

static bool IsAmong(char16_t character, std::u16string_view some) { return some.find(character) != some.npos; }

std::u16string_view GetLineBreakRulesForEnd(Languages language) { return language == Languages::JAPANESE ? u"(" : u""; }

std::u16string_view GetLineBreakRulesForStart(Languages language) {
    if (language != Languages::JAPANESE) return {};
    return u")?!。.:、;‐゠–〜ヽヾーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎゕゖㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ々〻";
}

std::u16string_view GetLineBreakRulesForbidden(Languages language) { return language == Languages::JAPANESE ? u")?!！？。.:、;‐゠" : u""; }

std::size_t CheckLineBreakRules(std::u16string_view text, Languages language, std::size_t overflow, std::size_t lineStart) {
    constexpr int mostStepsBack = 4;
    const auto standsOut = [&](std::size_t at) { return IsAmong(text[at], GetLineBreakRulesForbidden(language)); };
    const auto isBadBreak = [&](std::size_t at) {
        return IsAmong(text[at - 1], GetLineBreakRulesForEnd(language)) || IsAmong(text[at], GetLineBreakRulesForStart(language));
    };
    if (standsOut(overflow)) return overflow + 1;
    std::size_t at = overflow;
    // With the overflow at 10 on "ー" after "タ", 10 is a bad break and 9 is not, so both characters
    // move to the next line.
    for (int step = 0; step < mostStepsBack && at >= 2 && isBadBreak(at); ++step) --at;
    if (at + 1 < text.size() && standsOut(at)) ++at;
    // The next line must begin after the current one, or Insert would come back to the same place
    // forever.
    return at > lineStart ? at : overflow;
}

std::string Insert(std::string_view words, int charactersPerLine, Languages language) {
    constexpr std::size_t shortestFirstLine = 6;        // in characters; a shorter one ends only after punctuation
    std::u16string text = engine::ToUtf16(words), output = text;
    std::size_t feeds = 0, lineStart = 0;
    int count = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (++count <= charactersPerLine) continue;
        const std::size_t overflow = at;
        if (at > 0) at = CheckLineBreakRules(text, language, overflow, lineStart);
        if (at >= text.size()) break;
        // With 4 characters per line, the break at 4 gets no feed and counting starts again, so
        // the first feed comes at 9.
        if (at >= shortestFirstLine || at > overflow) output.insert(at + feeds++, 1, u'\n');
        // The plain text holds no feeds, so the same character lies further on in the output by
        // their number. Both lose the blank to stay in step.
        if (IsAmong(output[at + feeds], u" \u3000")) {
            output.erase(at + feeds, 1);
            text.erase(at, 1);
        }
        lineStart = at;
        count = 0;
    }
    return engine::ToUtf8(output);
}

} // namespace Vask::LineBreaks
