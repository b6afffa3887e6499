#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <string_view>
#include <vector>

namespace engine {

/// How a run of characters looks.
struct TextSpan {
    std::optional<Color> color; // none: that of the text
    float size = 0;             // 0: that of the text
    bool bold = false, italic = false;
};

struct RichCharacter {
    char32_t code;
    int position; // in UTF-16 units from the start of the text, tags included: the way the game counts
    int span;     // index in RichText::spans
};

struct RichText {
    std::vector<RichCharacter> characters;
    std::vector<TextSpan> spans;
};

/// Splits a text into characters. `<b>`, `<i>`, `<size=30>` and `<color=#RRGGBB>` (or `#RRGGBBAA`) shape what follows, up to
/// `</b>` and so on. None of them ever shows, closed or not; other angle brackets are ordinary text. If `withTags` is false, tags
/// are ordinary text, too.
RichText ReadRichText(std::string_view text, bool withTags);

} // namespace engine
