#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

/// Stands in for bytes that are no text.
inline constexpr char32_t UnknownCharacter = U'\uFFFD';

/// Reads the character at `at`, and moves `at` to the next one. Invalid bytes read as `UnknownCharacter`, one at a time.
char32_t NextCharacter(std::string_view text, std::size_t& at);
void AppendCharacter(std::string& text, char32_t character);

/// How many units of UTF-16 a character takes. The game counts texts in these units.
inline int Utf16Units(char32_t character) { return character > 0xFFFF ? 2 : 1; }

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

// These change Latin letters, also with the accents of most European languages. All other characters stay as they are.

std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);

} // namespace engine
