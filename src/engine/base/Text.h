#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

// `AppendText(out, value)` writes a value for people, the same in every locale. Floats get no more decimals than they need to be
// read back exactly. To support a type of your own, overload AppendText in the namespace of that type.

void AppendText(std::string& out, std::string_view text);
void AppendText(std::string& out, const char* text);  // "none" for a null pointer
void AppendText(std::string& out, char c);
void AppendText(std::string& out, float number);
void AppendText(std::string& out, double number);
void AppendText(std::string& out, long long number);
void AppendText(std::string& out, unsigned long long number);

inline void AppendText(std::string& out, const std::string& text) { out += text; }

/// A template, because pointers would turn into a plain `bool` unnoticed.
template <std::same_as<bool> Bool>
void AppendText(std::string& out, Bool value) { out += value ? "true" : "false"; }

template <std::integral Integer>
    requires(!std::same_as<Integer, bool> && !std::same_as<Integer, char>)
void AppendText(std::string& out, Integer number) {
    using Widest = std::conditional_t<std::is_signed_v<Integer>, long long, unsigned long long>;
    AppendText(out, static_cast<Widest>(number));
}

/// Joins values into one text: `ToText("wave ", 3, " of ", count)`.
template <class... Parts>
std::string ToText(const Parts&... parts) {
    std::string text;
    (AppendText(text, parts), ...);
    return text;
}

/// A value for `Format`.
class FormatValue {
public:
    template <class T>
    FormatValue(const T& value) : text(ToText(value)) {
        if constexpr (std::is_arithmetic_v<T> && !std::same_as<T, bool> && !std::same_as<T, char>) {
            number = static_cast<double>(value);
            isNumber = true;
        }
    }

private:
    friend std::string FormatList(std::string_view, std::initializer_list<FormatValue>);
    std::string text;
    double number = 0;
    bool isNumber = false;
};

std::string FormatList(std::string_view pattern, std::initializer_list<FormatValue> values);

/// Fills in `{0}`, `{1}`… in any order. Numbers may have a format: `{0:D2}` (whole, at least 2 digits), `{0:F2}` (2 decimals),
/// `{0:00.000}` (at least 2 digits before the point, 3 decimals). Halves are rounded away from zero. `{{` is a brace. A
/// placeholder without a value stays as it is.
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
    return FormatList(pattern, {FormatValue(values)...});
}

}  // namespace engine
