/*
 * Turns values into text and fills them into patterns. The `AppendText` overloads write through
 * `std::to_chars`, which ignores the locale. `FormatList` walks the pattern once, copying plain
 * text and replacing each placeholder either with the text made beforehand in its `FormatValue`
 * or, if a number comes with a valid format, with digits from `ReadPicture` and `AppendPicture`.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

constexpr int MostDigits = 400;  // enough to write any double without an exponent

template <class Number, class... How>
void AppendNumber(std::string& out, Number number, How... how) {
    char digits[MostDigits];
    out.append(digits, std::to_chars(digits, digits + MostDigits, number, how...).ptr);
}

template <class Float>
void AppendFloat(std::string& out, Float number) {
    // Adding an int keeps a float a float, so 0.1f is written as 0.1 and not with the digits of
    // the nearest double.
    AppendNumber(out, number + 0, std::chars_format::fixed);  // "+ 0" makes a 0 of -0
}

/// The format of a number: at least `whole` digits before the point, and exactly `decimals` digits after it.
struct Picture {
    int whole = 1;
    int decimals = 0;
    bool valid = false;
};

// "D3" gives whole = 3, and "00.000" gives whole = 2 and decimals = 3. With anything else `valid`
// stays false, and the caller falls back to the plain text of the value.
Picture ReadPicture(std::string_view text) {
    Picture picture;
    if (text.starts_with('D') || text.starts_with('F')) {
        int& digits = text[0] == 'D' ? picture.whole : picture.decimals;
        auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), digits);
        picture.valid = error == std::errc() && end == text.data() + text.size();
    } else {
        size_t point = std::min(text.find('.'), text.size());
        picture.whole = static_cast<int>(point);
        picture.decimals = static_cast<int>(text.size() - std::min(point + 1, text.size()));
        picture.valid = !text.empty() && text.find_first_not_of("0.") == text.npos && text.find('.', point + 1) == text.npos;
    }
    // `from_chars` accepts a minus sign, so "D-1" gets this far and is refused here. The upper
    // limit also keeps the digits within the buffer of `AppendNumber`.
    picture.valid = picture.valid && picture.whole >= 0 && picture.decimals >= 0 && picture.whole <= 20 && picture.decimals <= 20;
    return picture;
}

void AppendPicture(std::string& out, double number, Picture picture) {
    double unit = std::pow(10.0, picture.decimals);
    // `to_chars` would round an exact half to the even digit, 2.5 to 2; `std::round` makes it 3.
    // From 1e15 on, doubles have hardly any room for fractions, so the number is left alone.
    if (std::fabs(number) * unit < 1e15) number = std::round(number * unit) / unit;
    // Tested after rounding, so that -0.4 without decimals becomes "0" and not "-0".
    if (number < 0) out += '-';
    std::string digits;
    AppendNumber(digits, std::fabs(number), std::chars_format::fixed, picture.decimals);
    size_t whole = std::min(digits.find('.'), digits.size());
    // 7.5 as "00.0" has one digit before the point and gets one zero: "07.5". Infinity and NaN are
    // words and get none.
    if (std::isfinite(number) && whole < size_t(picture.whole)) out.append(picture.whole - whole, '0');
    out += digits;
}

}  // namespace

void AppendText(std::string& out, std::string_view text) { out += text; }
void AppendText(std::string& out, const char* text) { out += text ? text : "none"; }
void AppendText(std::string& out, char c) { out += c; }
void AppendText(std::string& out, float number) { AppendFloat(out, number); }
void AppendText(std::string& out, double number) { AppendFloat(out, number); }
void AppendText(std::string& out, long long number) { AppendNumber(out, number); }
void AppendText(std::string& out, unsigned long long number) { AppendNumber(out, number); }

std::string FormatList(std::string_view pattern, std::initializer_list<FormatValue> values) {
    std::string out;
    while (!pattern.empty()) {
        size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
        out += pattern.substr(0, brace);
        pattern.remove_prefix(brace);
        if (pattern.empty()) break;

        if (pattern.starts_with("{{") || pattern.starts_with("}}")) {
            out += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        size_t close = pattern.find('}');
        // Without a closing brace, only the opening one is taken; the text after it is read as
        // usual.
        std::string_view place = pattern.substr(0, close == pattern.npos ? 1 : close + 1);
        pattern.remove_prefix(place.size());

        size_t index = 0;
        const char* end = place.data() + place.size() - 1;
        // `end` is the closing brace. For a lone brace it would lie before the start of the
        // number, so `max` makes the range empty, which is an error, and the brace is copied as it
        // is.
        auto [rest, error] = std::from_chars(place.data() + 1, std::max(end, place.data() + 1), index);
        if (error != std::errc() || index >= values.size() || (rest != end && *rest != ':')) {
            out += place;
            continue;
        }
        const FormatValue& value = values.begin()[index];
        Picture picture = rest == end ? Picture() : ReadPicture(std::string_view(rest + 1, end));
        if (picture.valid && value.isNumber) AppendPicture(out, value.number, picture);
        else out += value.text;
    }
    return out;
}

}  // namespace engine
