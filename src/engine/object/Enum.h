#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The names of an enumeration's values, in the order in which they are declared.
class EnumInfo {
public:
    struct Value {
        std::string name;
        std::int32_t number;
    };

    /// Reads the text between the braces of the declaration: "EASY, NORMAL = 5, HARD".
    EnumInfo(const char* name, std::string_view declaration);

    const char* name;
    std::vector<Value> values;

    /// Empty for a number without a name.
    const std::string& NameOf(std::int32_t number) const;
    const Value* Find(std::string_view valueName) const;
};

/// ENUM(GameDifficulty, EASY, NORMAL = 5, HARD) declares the enumeration and its names. Only plain integers and earlier names
/// may stand after "=". Elsewhere it can be declared ahead as: enum class GameDifficulty : int;
#define ENUM(Name, ...)                                                        \
    enum class Name : std::int32_t { __VA_ARGS__ };                            \
    inline const ::engine::EnumInfo& EnumInfoOf(Name) {                        \
        static const ::engine::EnumInfo info(#Name, #__VA_ARGS__);             \
        return info;                                                           \
    }                                                                          \
    inline void AppendText(std::string& out, Name value) { out += EnumInfoOf(value).NameOf(std::int32_t(value)); }

template<class E>
const EnumInfo& InfoOf() { return EnumInfoOf(E()); }

template<class E>
const std::string& NameOf(E value) { return EnumInfoOf(value).NameOf(std::int32_t(value)); }

/// False, and `value` unchanged, when no value has this name.
template<class E>
bool FromName(std::string_view name, E& value) {
    const EnumInfo::Value* found = EnumInfoOf(value).Find(name);
    if (found) value = E(found->number);
    return found;
}

} // namespace engine
