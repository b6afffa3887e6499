#pragma once

#include <charconv>
#include <stdexcept>
#include <string>
#include <vector>

namespace Vask {

/// The arguments of a reply from the platform library. An argument that was cut off on its way is empty.
using NativeArguments = std::vector<std::string>;

// These read an argument that a reply must have. If it is missing or wrong, they throw, and the reply is dropped.

inline const std::string& TextAt(const NativeArguments& arguments, std::size_t index) {
    if (index >= arguments.size()) throw std::runtime_error("argument " + std::to_string(index) + " is missing");
    return arguments[index];
}

/// Truth values travel as "1" and "0". Any other text counts as false, and does not throw.
inline bool TruthAt(const NativeArguments& arguments, std::size_t index) { return TextAt(arguments, index) == "1"; }

/// Returns false, and leaves `number` unchanged, if the text is no whole number or too large for the type.
template<class Number>
bool ParseNumber(std::string_view text, Number& number) {
    Number parsed{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    number = parsed;
    return true;
}

template<class Number>
Number NumberAt(const NativeArguments& arguments, std::size_t index) {
    Number number{};
    if (!ParseNumber(TextAt(arguments, index), number))
        throw std::runtime_error("\"" + arguments[index] + "\" is no number");
    return number;
}

} // namespace Vask
