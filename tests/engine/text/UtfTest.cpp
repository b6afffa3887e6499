/*
 * Checks the conversion between UTF-8 and UTF-16 in both directions and the change of case, with
 * broken input as well as good. What cannot be read becomes U+FFFD, and the characters around it
 * survive.
 */
#include "engine/text/Utf.h"

#include <gtest/gtest.h>

namespace engine {

TEST(Utf, ReadsTextAndMarksWhatIsNone) {
    // In these cases each byte that belongs to no character gives one mark, so a broken sequence
    // of four bytes gives four. The strings with a zero inside need their length, or they would
    // end at it.
    const struct {
        std::string bytes;
        std::u16string units;
    } cases[] = {
        {"Größe 日本 \U0001F600", u"Größe 日本 \U0001F600"},
        {"a\x80" "b", u"a\uFFFDb"},
        {"\xC3", u"\uFFFD"},                            // the second byte is missing
        {"\xC3(", u"\uFFFD("},                          // the next character survives
        {"\xC0\xAF", u"\uFFFD\uFFFD"},                  // two bytes for a character that needs one
        {"\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},        // half of a surrogate pair
        {"\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"}, // beyond the last code point
        {std::string("a\0b", 3), std::u16string(u"a\0b", 3)},
    };
    for (const auto& [bytes, units] : cases) EXPECT_EQ(ToUtf16(bytes), units) << bytes;
}

TEST(Utf, WritesPairsAndMarksLonelyHalves) {
    EXPECT_EQ(ToUtf8(u"é日\U0001F600"), "é日\U0001F600");
    // A high half before a letter, a low half with no high one before it, and a high half at the
    // end. The last two are neighbors in the wrong order and must not be joined.
    const char16_t halves[] = {0xD83D, 'a', 0xDE00, 0xD83D};
    EXPECT_EQ(ToUtf8({halves, 4}), "\uFFFDa\uFFFD\uFFFD");
}

TEST(Utf, ChangesCaseOfAllOurLanguages) {
    const struct {
        const char *small, *capital;
    } cases[] = {
        {"über öl", "ÜBER ÖL"},       {"cœur, façade, noël, où, l'haÿ", "CŒUR, FAÇADE, NOËL, OÙ, L'HAŸ"},
        {"¿qué año?", "¿QUÉ AÑO?"},                {"perché è così", "PERCHÉ È COSÌ"},
        {"łódź, žižkov, őr", "ŁÓDŹ, ŽIŽKOV, ŐR"},  {"出撃 4÷2×1 ガ", "出撃 4÷2×1 ガ"},
    };
    // Capitals must also stay as they are. The signs × and ÷ lie 0x20 apart, just like À and à, so
    // changing case by that distance alone would swap them.
    for (const auto& [small, capital] : cases) {
        EXPECT_EQ(ToUpper(small), capital);
        EXPECT_EQ(ToUpper(capital), capital);
        EXPECT_EQ(ToLower(capital), small);
    }
    // Stands outside the table because it cannot be reversed: ß becomes two letters, and lower
    // case would give "grösse".
    EXPECT_EQ(ToUpper("größe"), "GRÖSSE");
}

} // namespace engine
