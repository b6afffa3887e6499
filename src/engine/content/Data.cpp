/*
 * Reads and changes the variant inside a Data. The const readers leave it as it is and answer a
 * value of another kind with the fallback, null or a shared empty object. The non-const Items and
 * Members turn such a value into an empty list or map instead, which is how Add and Set build up a
 * tree from none. Problems gathers messages until Log writes them.
 */
#include "engine/content/Data.h"

#include "engine/base/Log.h"
#include "engine/base/Math.h"

#include <limits>

namespace engine {

namespace {

template<class T>
const T nothing{};

template<class... Cases>
struct Match : Cases... { using Cases::operator()...; };
template<class... Cases>
Match(Cases...) -> Match<Cases...>;

// Casting a double outside the range of int64_t is undefined, so such numbers end at the nearer
// limit: 1e300 gives the maximum. Others lose their fraction, so -2.9 gives -2. NaN is not greater
// than anything, so it enters the first branch and gives 0.
std::int64_t CutToInteger(double number) {
    constexpr double limit = 9223372036854775808.0;
    if (!(number > -limit)) return number == number ? std::numeric_limits<std::int64_t>::min() : 0;
    return number < limit ? std::int64_t(number) : std::numeric_limits<std::int64_t>::max();
}

} // namespace

void Data::SetUnsigned(std::uint64_t number) {
    if (number <= std::uint64_t(std::numeric_limits<std::int64_t>::max())) value = std::int64_t(number);
    else value = number;
}

Data::Kind Data::GetKind() const {
    using enum Kind;
    // Indexed by the alternative that `value` holds, so the order must follow the variant's: both
    // integer types count as Integer, float and double as Number.
    constexpr Kind kinds[] = {None, Bool, Integer, Integer, Number, Number, Text, List, Map};
    return kinds[value.index()];
}

bool Data::Bool(bool fallback) const {
    const bool* truth = std::get_if<bool>(&value);
    return truth ? *truth : fallback;
}

std::int64_t Data::Integer(std::int64_t fallback) const {
    return std::visit(Match{
        [](std::int64_t number) { return number; },
        [](std::uint64_t number) { return std::int64_t(number); },
        [](float number) { return CutToInteger(number); },
        [](double number) { return CutToInteger(number); },
        [&](const auto&) { return fallback; }}, value);
}

double Data::Number(double fallback) const {
    return std::visit([&](const auto& held) -> double {
        using Held = std::decay_t<decltype(held)>;
        // To C++ bool is arithmetic as well; without the exclusion true would read as 1 instead of
        // the fallback.
        if constexpr (std::is_arithmetic_v<Held> && !std::is_same_v<Held, bool>) return double(held);
        else return fallback;
    }, value);
}

float Data::Float(float fallback) const { return float(Number(fallback)); }

const std::string& Data::Text() const {
    const std::string* text = std::get_if<std::string>(&value);
    return text ? *text : nothing<std::string>;
}

std::size_t Data::Count() const { return IsMap() ? Members().size() : Items().size(); }

const Data::List& Data::Items() const {
    const List* items = std::get_if<List>(&value);
    return items ? *items : nothing<List>;
}

Data::List& Data::Items() { return IsList() ? std::get<List>(value) : value.emplace<List>(); }

const Data::Map& Data::Members() const {
    const Map* members = std::get_if<Map>(&value);
    return members ? *members : nothing<Map>;
}

Data::Map& Data::Members() { return IsMap() ? std::get<Map>(value) : value.emplace<Map>(); }

const Data* Data::Find(std::string_view key) const {
    for (const Member& member : Members())
        if (member.key == key) return &member.value;
    return nullptr;
}

const Data& Data::operator[](std::string_view key) const {
    const Data* found = Find(key);
    return found ? *found : nothing<Data>;
}

Data& Data::Set(std::string_view key, Data newValue) {
    // The member also takes over the file and line of the new value.
    if (Data* found = Find(key)) return *found = std::move(newValue);
    return Members().emplace_back(Member{key, std::move(newValue)}).value;
}

bool Data::Remove(std::string_view key) {
    // The kind is tested first, because the non-const Members() would turn a text or list into an
    // empty map.
    return IsMap() && std::erase_if(Members(), [&](const Member& member) { return member.key == key; }) > 0;
}

std::string Data::Place() const {
    if (line == 0) return file.Text();
    return ToText(file.Text(), ":", line);
}

bool Data::operator==(const Data& other) const {
    // Numbers held in different types are compared as double, so 1 equals 1.0, but 0.1f differs
    // from 0.1.
    if (IsNumber() && other.IsNumber() && value.index() != other.value.index()) return Number() == other.Number();
    return value == other.value;
}

void Problems::Add(const Data& where, std::string_view text) { AddAt(where.Place(), text); }

void Problems::AddAt(std::string_view place, std::string_view text) {
    lines.push_back(place.empty() ? std::string(text) : ToText(place, ": ", text));
}

void Problems::Log() const {
    for (const std::string& line : lines) LogError(line);
}

} // namespace engine
