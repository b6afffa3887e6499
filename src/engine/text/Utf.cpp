/*
 * Translates between UTF-8 bytes, code points and UTF-16 units, and changes the case of Latin
 * letters. NextCharacter decodes for ToUtf16, ToUpper and ToLower, which call it until the
 * position reaches the end; AppendCharacter encodes for ToUtf8, ToUpper and ToLower. Both turn
 * what is no valid character into UnknownCharacter, so broken input gives a replacement sign
 * instead of an error. Nothing is kept between calls: the caller owns the position.
 */
#include "engine/text/Utf.h"

namespace engine {

namespace {

constexpr bool IsSurrogate(char32_t character) { return character >= 0xD800 && character < 0xE000; }

/// What the first byte of a character in UTF-8 tells.
struct Lead {
    int followers;
    char32_t bits;
    char32_t smallest; // smaller characters are invalid with so many followers, because fewer are enough
};

// Bytes from 0x80 to 0xC1 and from 0xF5 up cannot begin a character. They yield UnknownCharacter
// without followers, which passes the checks in NextCharacter and uses up one byte.
constexpr Lead ReadLead(unsigned char byte) {
    if (byte < 0x80) return {0, byte, 0};
    if (byte >= 0xC2 && byte < 0xE0) return {1, byte & 0x1Fu, 0x80};
    if (byte >= 0xE0 && byte < 0xF0) return {2, byte & 0x0Fu, 0x800};
    if (byte >= 0xF0 && byte < 0xF5) return {3, byte & 0x07u, 0x10000};
    return {0, UnknownCharacter, 0};
}

// In these blocks capital and small letters take turns, so that one bit tells them apart.
constexpr bool CapitalsAreEven(char32_t c) {
    // 0x130 and 0x131, the dotted capital and the dotless small i, are no pair, so flipping the
    // lowest bit would be wrong for them.
    return (c >= 0x100 && c <= 0x137 && c != 0x130 && c != 0x131) || (c >= 0x14A && c <= 0x177) ||
           (c >= 0x218 && c <= 0x21B);
}
constexpr bool CapitalsAreOdd(char32_t c) { return (c >= 0x139 && c <= 0x148) || (c >= 0x179 && c <= 0x17E); }

char32_t Capital(char32_t c) {
    if (c >= 'a' && c <= 'z') return c - 32;
    if (c < 0xE0) return c;
    // 0xF7 is the division sign, which sits among the small letters, as 0xD7, the multiplication
    // sign, does among the capitals.
    if (c <= 0xFE && c != 0xF7) return c - 32;
    if (c == 0xFF) return 0x178;
    if (CapitalsAreEven(c)) return c & ~char32_t(1);
    // An even letter here is small and its capital is one lower: 0x17A becomes 0x179.
    if (CapitalsAreOdd(c)) return c - (c % 2 == 0);
    return c;
}

char32_t Small(char32_t c) {
    if (c >= 'A' && c <= 'Z') return c + 32;
    if (c < 0xC0) return c;
    if (c <= 0xDE && c != 0xD7) return c + 32;
    if (c == 0x178) return 0xFF;
    if (c == 0x1E9E) return 0xDF;
    if (CapitalsAreEven(c)) return c | 1;
    if (CapitalsAreOdd(c)) return c + (c % 2);
    return c;
}

} // namespace

// `at` must be below the size of the text, because the first byte is read unchecked.
char32_t NextCharacter(std::string_view text, std::size_t& at) {
    const Lead lead = ReadLead(static_cast<unsigned char>(text[at++]));
    char32_t character = lead.bits;
    for (int i = 0; i < lead.followers; i++) {
        // `at` has passed just the first byte here, so the rest is read afresh: E2 82 41 gives two
        // unknown characters and then A.
        if (at + i >= text.size() || (text[at + i] & 0xC0) != 0x80) return UnknownCharacter;
        character = character << 6 | (text[at + i] & 0x3Fu);
    }
    // Rejects overlong forms too: E0 80 80 decodes to 0, below the 0x800 that two followers
    // require.
    if (character < lead.smallest || character > 0x10FFFF || IsSurrogate(character)) return UnknownCharacter;
    at += lead.followers;
    return character;
}

void AppendCharacter(std::string& text, char32_t character) {
    if (character > 0x10FFFF || IsSurrogate(character)) character = UnknownCharacter;
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    const int followers = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    const unsigned marks[] = {0, 0xC0, 0xE0, 0xF0};
    // The first byte takes the bits left over by the followers, six for each: 0x20AC becomes E2 82
    // AC.
    text += static_cast<char>(marks[followers] | character >> 6 * followers);
    for (int i = followers - 1; i >= 0; i--) text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        const char32_t character = NextCharacter(text, at);
        if (character > 0xFFFF) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves a subtraction: 0x1F600 becomes D83D
            // DE00.
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        } else {
            units += static_cast<char16_t>(character);
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); i++) {
        char32_t character = text[i];
        const bool opensPair = character >= 0xD800 && character < 0xDC00;
        // Half a pair on its own stays a surrogate, and AppendCharacter replaces it.
        if (opensPair && i + 1 < text.size() && text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000)
            character = 0x10000 + ((character - 0xD800) << 10) + (text[++i] - 0xDC00);
        AppendCharacter(bytes, character);
    }
    return bytes;
}

std::string ToUpper(std::string_view text) {
    std::string capitals;
    capitals.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        const char32_t character = NextCharacter(text, at);
        // Handled here because Capital returns a single character.
        if (character == U'ß') capitals += "SS";
        else AppendCharacter(capitals, Capital(character));
    }
    return capitals;
}

std::string ToLower(std::string_view text) {
    std::string letters;
    letters.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) AppendCharacter(letters, Small(NextCharacter(text, at)));
    return letters;
}

} // namespace engine
