#pragma once

#include "core/types/SaveTypes.h"

#include <string>
#include <string_view>

/// Breaks lines by counting characters, for a script that has no blanks between its words.
namespace Vask::LineBreaks {

// These return characters for Japanese only.
/// No line ends with one of these.
std::u16string_view GetLineBreakRulesForEnd(Languages language);
/// No line begins with one of these: the character before it comes along to the next line.
std::u16string_view GetLineBreakRulesForStart(Languages language);
/// These may stand beyond the end of a line, so that the next one does not begin with them.
std::u16string_view GetLineBreakRulesForbidden(Languages language);

/// Returns where the next line begins when the character at `overflow` is one too many. Always behind `lineStart`.
std::size_t CheckLineBreakRules(std::u16string_view text, Languages language, std::size_t overflow, std::size_t lineStart);

/// Returns the text with line feeds. Lines after the first take one character more, and a blank at a break is dropped.
std::string Insert(std::string_view text, int charactersPerLine, Languages language);

} // namespace Vask::LineBreaks
