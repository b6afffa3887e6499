#pragma once

#include "core/types/SaveTypes.h"

#include <string>
#include <string_view>

/// Breaks lines by counting characters, for a script that has no blanks between its words.
namespace Vask::LineBreaks {

// Characters with rules of their own. Only Japanese has any.
/// Returns the characters that must not end a line.
std::u16string_view GetLineBreakRulesForEnd(Languages language);
/// Returns the characters that must not begin a line. Instead, the character before moves to the next line, too.
std::u16string_view GetLineBreakRulesForStart(Languages language);
/// Returns the characters that may stand beyond the end of a full line, so that they do not begin the next.
std::u16string_view GetLineBreakRulesForbidden(Languages language);

/// Returns where the next line begins. The current one begins at `lineStart`, and the character at `overflow` does not fit.
std::size_t CheckLineBreakRules(std::u16string_view text, Languages language, std::size_t overflow, std::size_t lineStart);

/// Returns the text with line feeds. Lines after the first take one character more, and a blank at a break is dropped.
std::string Insert(std::string_view text, int charactersPerLine, Languages language);

} // namespace Vask::LineBreaks
