/*
 * Builds an enumeration's table of names and numbers from the text of its declaration, and
 * searches it in both directions. Both searches go in order of declaration, so where two names
 * share a number, NameOf gives the first.
 */
#include "engine/object/Enum.h"

#include <cstdlib>
#include <stdexcept>

namespace engine {

namespace {

std::string_view Trim(std::string_view text) {
    std::size_t first = text.find_first_not_of(" \t\n");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\n") - first + 1);
}

} // namespace

EnumInfo::EnumInfo(const char* enumName, std::string_view declaration) : name(enumName) {
    std::int32_t next = 0;
    while (!Trim(declaration).empty()) {
        std::size_t comma = declaration.find(',');
        std::string_view entry = Trim(declaration.substr(0, comma));
        declaration = comma == std::string_view::npos ? "" : declaration.substr(comma + 1);
        std::size_t equals = entry.find('=');
        if (equals != std::string_view::npos) {
            std::string number(Trim(entry.substr(equals + 1)));
            char* end = nullptr;
            // Base 0 also accepts hexadecimal and octal, so 0x10 gives 16. The 64-bit result is
            // cut to 32 bits: 0xFFFFFFFF becomes -1.
            next = std::int32_t(std::strtoll(number.c_str(), &end, 0));
            // Text not read to its end must be an earlier name: in "A = 3, B = A, C", B gets 3 and
            // C gets 4. An expression such as "1 << 2" throws.
            if (end == number.c_str() || *end) {
                const Value* other = Find(number);
                if (!other) throw std::logic_error(std::string(name) + ": not a plain number: " + number);
                next = other->number;
            }
        }
        values.push_back({std::string(Trim(entry.substr(0, equals))), next});
        // Adds as unsigned, because signed overflow after an entry of 2147483647 would be
        // undefined.
        next = std::int32_t(std::uint32_t(next) + 1);
    }
}

const std::string& EnumInfo::NameOf(std::int32_t number) const {
    static const std::string none;
    for (const Value& value : values)
        if (value.number == number) return value.name;
    return none;
}

const EnumInfo::Value* EnumInfo::Find(std::string_view valueName) const {
    for (const Value& value : values)
        if (value.name == valueName) return &value;
    return nullptr;
}

} // namespace engine
