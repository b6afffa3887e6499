#pragma once

#include "engine/object/Name.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// An entry of a Data map. It is a template only because Data needs it before Data itself is complete.
template<class Value>
struct Keyed {
    Name key;
    Value value;
    bool operator==(const Keyed&) const = default;
};

/// A tree of plain values, as content, records and saves hold them, whatever the file format.
/// Reading never fails: a value that is absent or of another kind reads as none, or as the given fallback.
class Data {
public:
    enum class Kind : std::uint8_t { None, Bool, Integer, Number, Text, List, Map };
    using Member = Keyed<Data>;
    using List = std::vector<Data>;
    using Map = std::vector<Member>;    // in the order in which they were written; each key occurs only once

    Data() = default;
    Data(std::nullptr_t) {}
    Data(std::same_as<bool> auto truth) : value(truth) {}
    Data(std::signed_integral auto number) : value(std::int64_t(number)) {}
    Data(std::unsigned_integral auto number) requires(!std::same_as<decltype(number), bool>) { SetUnsigned(number); }
    Data(float number) : value(number) {}
    Data(double number) : value(number) {}
    Data(std::string text) : value(std::move(text)) {}
    Data(std::string_view text) : value(std::string(text)) {}
    Data(const char* text) : value(std::string(text)) {}
    Data(List items) : value(std::move(items)) {}
    Data(Map members) : value(std::move(members)) {}
    static Data EmptyList() { return List(); }
    static Data EmptyMap() { return Map(); }

    Kind GetKind() const;
    bool IsNone() const { return value.index() == 0; }
    bool IsNumber() const { return GetKind() == Kind::Integer || GetKind() == Kind::Number; }
    bool IsText() const { return GetKind() == Kind::Text; }
    bool IsList() const { return GetKind() == Kind::List; }
    bool IsMap() const { return GetKind() == Kind::Map; }

    bool Bool(bool fallback = false) const;
    std::int64_t Integer(std::int64_t fallback = 0) const;      // without the fraction
    double Number(double fallback = 0) const;
    float Float(float fallback = 0) const;
    const std::string& Text() const;                            // empty for anything else

    /// Returns the length of a list or map; 0 for anything else.
    std::size_t Count() const;

    // ---- lists: `for (const Data& item : data)`; empty for anything else
    const Data* begin() const { return Items().data(); }
    const Data* end() const { return Items().data() + Items().size(); }
    const List& Items() const;
    List& Items();                                              // replaces anything but a list by an empty one
    Data& Add(Data item) { return Items().emplace_back(std::move(item)); }

    // ---- maps: `for (const auto& [key, value] : data.Members())`
    const Map& Members() const;
    Map& Members();                                             // replaces anything but a map by an empty one
    /// Null when absent.
    const Data* Find(std::string_view key) const;
    Data* Find(std::string_view key) { return const_cast<Data*>(std::as_const(*this).Find(key)); }
    const Data& operator[](std::string_view key) const;         // none when absent
    /// Replaces the value of this key, or adds it at the end.
    Data& Set(std::string_view key, Data value);
    bool Remove(std::string_view key);

    /// The file and line in which the value was written, for messages; line 0 if unknown.
    Name file;
    std::uint32_t line = 0;
    std::string Place() const;                                  // "hud.yaml:12", or empty

    /// Values and order are equal; where they were written does not count.
    bool operator==(const Data& other) const;

private:
    friend struct DataAccess;
    void SetUnsigned(std::uint64_t number);

    // Unsigned only for numbers that are too large for int64_t. A float stays one, so that its text stays short.
    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string, List, Map> value;
};

/// What is wrong in content, a line each. The packer, which makes the bundles, prints all lines when it ends; the game logs them.
class Problems {
public:
    /// Adds the line "hud.yaml:12: text".
    void Add(const Data& where, std::string_view text);
    void AddAt(std::string_view place, std::string_view text);
    const std::vector<std::string>& Lines() const { return lines; }
    bool IsEmpty() const { return lines.empty(); }
    void Log() const;

private:
    std::vector<std::string> lines;
};

// Both return none, and add a problem, if the text cannot be read. Depth and size are limited, since it may come from anywhere.

std::optional<Data> ParseYaml(std::string_view text, std::string_view file, Problems& problems);
std::optional<Data> ParseJson(std::string_view text, std::string_view file, Problems& problems);

/// Returns what a message of the YAML library means to those who write content.
std::string InPlainWords(const std::string& message);

/// Writes each value on a line of its own, but a short inner list or map of plain values on a single line.
std::string ToYaml(const Data& data);
/// Without white space, members in their order, numbers with as few digits as it takes to read them back.
std::string ToJson(const Data& data);

/// The form in which bundles keep Data, because it is quick to read. `keepLines` also keeps Data::line of each value. ParseBinary
/// returns none for bytes of another form, but may not notice a damaged number or text.
std::string ToBinary(const Data& data, bool keepLines = false);
std::optional<Data> ParseBinary(std::string_view bytes, std::string_view file = {});

} // namespace engine
