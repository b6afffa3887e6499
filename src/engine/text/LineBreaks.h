#pragma once

namespace engine {

inline constexpr char32_t IdeographicSpace = U'\u3000';
inline constexpr char32_t ZeroWidthSpace = U'\u200B';

/// A space at which a line may end.
bool IsBreakingSpace(char32_t character);

/// Whether a new line may start between two neighbours. Words of letters stay whole, Japanese may break nearly
/// everywhere, and closing signs start a line only after a space, if at all.
bool MayBreakBetween(char32_t before, char32_t after);

/// Whether a new line also reads well where MayBreakBetween allows one: in Japanese after a mark or where hiragana ends,
/// otherwise everywhere.
bool BeginsPhrase(char32_t before, char32_t after);

} // namespace engine
