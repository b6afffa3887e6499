/*
 * Turns a text with tags into a flat list of characters, each with the index of the span that
 * tells its look. `ReadRichText` walks through the bytes, asks `ReadTag` at each `<`, and hands a
 * real tag to `OpenTags`, whose state then becomes a new span. Two counts run side by side: `at`
 * in bytes of UTF-8, and `position` in UTF-16 units. Spans are only added, so earlier characters
 * keep theirs.
 */
#include "engine/text/RichText.h"

#include "engine/text/Utf.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <string>

namespace engine {

namespace {

constexpr std::size_t LongestText = 200000; // bytes
constexpr std::size_t LongestTag = 40;
constexpr float LargestSize = 1000;

struct Tag {
    std::string name; // empty: ordinary text
    std::string value;
    bool closes = false;
    std::size_t length = 0; // bytes, with its brackets
};

bool IsTagName(std::string_view name) { return name == "b" || name == "i" || name == "size" || name == "color"; }
// Goes by the length of the name, which works only for the four names of `IsTagName`: `b` and `i`
// take no value.
bool HasValue(std::string_view name) { return name.size() > 1; }

/// Reads the tag at the start of the text. If its `>` is missing, it counts only with a value or a slash: `<size=30`, `</b`.
Tag ReadTag(std::string_view text) {
    const std::size_t end = std::min(text.find_first_of("<>\n", 1), text.size());
    if (end > LongestTag) return {};
    const bool whole = end < text.size() && text[end] == '>';
    const std::string body = ToLower(text.substr(1, end - 1));
    Tag tag;
    tag.closes = body.starts_with('/');
    tag.length = end + whole;
    const std::size_t equals = body.find('=');
    // `closes` serves as a number here: 1 skips the slash.
    tag.name = body.substr(tag.closes, equals == body.npos ? body.npos : equals - tag.closes);
    if (equals != body.npos) tag.value = body.substr(equals + 1);
    // `<b=1>` and `<size>` are not complete and stay ordinary text, while a closing tag needs no
    // value.
    const bool complete = tag.closes || HasValue(tag.name) == (equals != body.npos);
    if (!IsTagName(tag.name) || !(whole ? complete : equals != body.npos || tag.closes)) tag.name.clear();
    return tag;
}

template <class Number>
bool ReadNumber(std::string_view text, Number& number) {
    const char* end = text.data() + text.size();
    if constexpr (std::is_integral_v<Number>) return std::from_chars(text.data(), end, number, 16).ptr == end;
    else return std::from_chars(text.data(), end, number).ptr == end;
}

/// The tags that are open, and the look that they give together.
class OpenTags {
public:
    void Apply(const Tag& tag) {
        if (tag.name == "b") Count(bold, tag.closes);
        if (tag.name == "i") Count(italic, tag.closes);
        if (tag.name == "size") Stack(sizes, tag.closes, SizeOf(tag.value));
        if (tag.name == "color") Stack(colors, tag.closes, ColorOf(tag.value));
    }

    TextSpan Span() const {
        return {colors.empty() ? std::nullopt : colors.back(), sizes.empty() ? 0 : sizes.back(), bold > 0, italic > 0};
    }

private:
    // A stray `</b>` leaves the count at 0, so that it does not cancel a later `<b>`.
    static void Count(int& open, bool closes) { open = std::max(open + (closes ? -1 : 1), 0); }

    template <class T>
    static void Stack(std::vector<T>& open, bool closes, const T& value) {
        if (!closes) open.push_back(value);
        else if (!open.empty()) open.pop_back();
    }

    float SizeOf(std::string_view value) const {
        float size = 0;
        if (ReadNumber(value, size) && size > 0) return std::min(size, LargestSize);
        // An unreadable size repeats the current one, so that the tag still has an entry of its
        // own for `</size>` to remove.
        return Span().size;
    }

    std::optional<Color> ColorOf(std::string_view value) const {
        std::uint32_t bits = 0;
        const bool isValid = value.starts_with('#') && (value.size() == 7 || value.size() == 9);
        if (!isValid || !ReadNumber(value.substr(1), bits)) return Span().color;
        // Six digits get full alpha: 0x112233 becomes 0x112233FF.
        if (value.size() == 7) bits = bits << 8 | 0xFF;
        const auto part = [bits](int shift) { return (bits >> shift & 0xFF) / 255.0f; };
        return Color{part(24), part(16), part(8), part(0)};
    }

    int bold = 0, italic = 0;
    std::vector<float> sizes;
    std::vector<std::optional<Color>> colors;
};

} // namespace

RichText ReadRichText(std::string_view text, bool withTags) {
    text = text.substr(0, LongestText);
    RichText rich;
    // Span 0 is the plain look, for characters before the first tag.
    rich.spans.emplace_back();
    rich.characters.reserve(text.size());
    OpenTags open;
    int position = 0;
    for (std::size_t at = 0; at < text.size();) {
        const Tag tag = withTags && text[at] == '<' ? ReadTag(text.substr(at)) : Tag();
        if (tag.name.empty()) {
            const char32_t code = NextCharacter(text, at);
            rich.characters.push_back({code, position, static_cast<int>(rich.spans.size()) - 1});
            position += Utf16Units(code);
            continue;
        }
        open.Apply(tag);
        rich.spans.push_back(open.Span());
        // Tags count in positions although they do not show: in `<b>a` the `a` has position 3 and
        // span 1.
        position += static_cast<int>(ToUtf16(text.substr(at, tag.length)).size());
        at += tag.length;
    }
    return rich;
}

} // namespace engine
