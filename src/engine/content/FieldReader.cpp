/*
 * Writes a tree of Data into objects in place, guided by the descriptions of their types. Read
 * enters a class, ReadMembers pairs keys with fields, and ReadValue chooses by kind and comes back
 * to itself or to Read for what lists, maps, holders and records contain. A value that doesn't fit
 * is reported and reading goes on with the next. `owner` and `fieldName` follow the place being
 * read, for messages, and `depth` counts the open calls of Read, so that the collected hooks run
 * when the outermost one ends.
 */
#include "engine/content/FieldData.h"

#include "engine/content/Assets.h"
#include "engine/content/DataAccess.h"
#include "engine/content/FieldTable.h"
#include "engine/content/SmallValues.h"
#include "engine/content/Template.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

#include <cstring>

namespace engine {

namespace {

/// Describes a value for messages.
std::string Shown(const Data& data) {
    if (data.IsList()) return "a list";
    if (data.IsMap()) return "a map";
    if (data.IsNone()) return "nothing";
    std::string text = ToJson(data);
    return text.size() > 60 ? text.substr(0, 60) + "…" : text;
}

// NaN equals nothing, not even itself, so it doesn't count as whole.
bool IsWhole(double number) { return number == std::floor(number); }

/// The name that was probably meant; empty when none is close.
std::string_view ClosestName(std::string_view wrong, const std::vector<std::string_view>& names) {
    // Changes ASCII letters alone, so the bytes of other UTF-8 characters are compared as they
    // are.
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
    auto isSame = [&](char a, char b) { return lower(a) == lower(b); };
    std::string_view closest;
    // The comparison below is strict: for the 4 letters of "oder" the limit is 4 / 3 + 2 = 3, so a
    // name may differ by 2 changes at most.
    std::size_t least = wrong.size() / 3 + 2;       // letters to change; a name that needs so many or more is another word
    std::vector<std::size_t> row;
    for (std::string_view name : names) {
        // This is the edit distance with a single row of its table. Before step j, row[i] is the
        // number of changes from the first j - 1 letters of `wrong` to the first i of `name`; at
        // the start that is i insertions.
        row.resize(name.size() + 1);
        for (std::size_t i = 0; i <= name.size(); ++i) row[i] = i;
        for (std::size_t j = 1; j <= wrong.size(); ++j) {
            // The cell to the upper left is overwritten before its right neighbour needs it, so
            // its old value travels along in `diagonal`.
            std::size_t diagonal = std::exchange(row[0], j);
            for (std::size_t i = 1; i <= name.size(); ++i) {
                std::size_t changed = diagonal + !isSame(wrong[j - 1], name[i - 1]);
                diagonal = row[i];
                // The cheapest of three ways: replace or keep the letter, drop one of `wrong`, or
                // insert one of `name`. From "oder" to "order" one insertion remains, so the
                // result is 1.
                row[i] = std::min({changed, row[i] + 1, row[i - 1] + 1});
            }
        }
        // Of equally close names the first one stays.
        if (row.back() < least) {
            least = row.back();
            closest = name;
        }
    }
    // One or two letters occur in too many names to be a hint.
    if (closest.empty() && wrong.size() > 2)        // a longer name that contains the wrong one: "sortingOrder" for "order"
        for (std::string_view name : names)
            if (std::search(name.begin(), name.end(), wrong.begin(), wrong.end(), isSame) != name.end()) return name;
    return closest;
}

/// Gives a variable its old value back at the end of the scope.
template<class T>
class Restore {
public:
    // Copies the value at once and keeps a reference, so the variable must outlive this object.
    // The old value also comes back when an exception leaves the scope.
    explicit Restore(T& place) : place(place), value(place) {}
    ~Restore() { place = value; }

private:
    T& place;
    T value;
};

} // namespace

// The message begins with "Class.field: ", with "Class: " when no field is being read, or with
// nothing outside of a class. Callers build `text` before this check, so those with costly texts
// look at `problems` themselves.
void FieldReader::Report(const Data& where, std::string_view text) {
    if (!problems) return;
    if (!owner) problems->Add(where, text);
    else if (!fieldName) problems->Add(where, ToText(owner->name, ": ", text));
    else problems->Add(where, ToText(owner->name, ".", fieldName, ": ", text));
}

void FieldReader::Read(const Data& data, const ClassInfo& type, void* object) {
    // A nested record changes both members. Without their return, later messages about the outer
    // object would name the inner class.
    Restore keepOwner(owner);
    Restore keepName(fieldName);
    owner = &type;
    fieldName = nullptr;
    ++depth;
    // Comes after `owner` is set, so what an override reports carries the name of this class.
    Prepare(data, type);
    if (!data.IsMap() && !data.IsNone()) Report(data, ToText("its fields are expected, {name: value, …}, not ", Shown(data)));
    if (type.readFrom) type.readFrom(object, data, *this);
    else ReadMembers(data, type, object);
    // Nested objects have added their hooks by now, which puts them before this one. The address
    // must stay valid until the outermost Read ends, so containers must not move their elements
    // after these were read.
    if (type.afterRead) hooks.emplace_back(type.afterRead, object);
    if (--depth == 0) CallHooks();
}

// Goes by the keys of the data, not by the fields, so a field without a key isn't touched. If a
// key occurs twice, the later value is read over the earlier one.
void FieldReader::ReadMembers(const Data& data, const ClassInfo& type, void* object) {
    const FieldTable& table = FieldTable::Of(type);
    std::size_t expected = 0;
    for (const auto& [key, value] : data.Members()) {
        if (const FieldTable::Entry* entry = table.Find(key, expected)) {
            // Must be set before the value is read, because reports from ReadValue use it.
            fieldName = entry->field->name;
            ReadValue(value, *entry->field->type, static_cast<char*>(object) + entry->offset);
        } else if (!ReadOther(key.Text(), value, object) && problems) {
            // Otherwise the message would blame the field that was read before the unknown key.
            fieldName = nullptr;
            std::vector<std::string_view> names;
            for (const FieldTable::Entry& known : table.Entries()) names.push_back(known.name.Text());
            Report(value, ToText("there is no field \"", key.Text(), "\"", Suggest(key.Text(), names)));
        }
    }
}

void FieldReader::CallHooks() {
    // The list is taken out of the member first. A hook that reads with this same reader then
    // fills a new list and doesn't disturb this loop.
    for (auto& [hook, object] : std::exchange(hooks, {})) hook(object);
}

// `value` must point to a variable of exactly the type that `type` describes, because the casts
// below don't check it.
void FieldReader::ReadValue(const Data& data, const FieldType& type, void* value) {
    switch (type.kind) {
        case FieldKind::Bool:
            // The numbers 0 and 1 count as truth values; 2 is reported and leaves the field as it
            // was.
            if (data.GetKind() == Data::Kind::Bool) *static_cast<bool*>(value) = data.Bool();
            else if (data.IsNumber() && (data.Number() == 0 || data.Number() == 1)) *static_cast<bool*>(value) = data.Number() == 1;
            else Report(data, ToText("true or false is expected, not ", Shown(data)));
            break;
        case FieldKind::Integer:
        case FieldKind::Float:
        case FieldKind::Double: ReadNumber(data, type, value); break;
        case FieldKind::String:
            // An empty text skips ReadName and is stored directly, so overrides needn't expect one
            // from here.
            if (data.IsText() && !type.names.empty() && !data.Text().empty()) ReadName(data, type, *static_cast<std::string*>(value));
            else if (data.IsText()) *static_cast<std::string*>(value) = data.Text();
            else if (data.IsNone()) static_cast<std::string*>(value)->clear();
            else Report(data, ToText("a text is expected, not ", Shown(data), data.Count() ? "" : "; put it in quotes"));
            break;
        case FieldKind::Enum: ReadEnum(data, type, value); break;
        case FieldKind::Reference:
            // Null is a valid way to write "no target", so it clears the reference without a
            // report.
            if (data.IsNone()) type.clear(value);
            else ReadReference(data, type, value);
            break;
        case FieldKind::AssetReference:
            if (data.IsNone()) type.clear(value);
            else ReadAsset(data, type, value);
            break;
        case FieldKind::Record: Read(data, type.record(), value); break;
        case FieldKind::List:
        case FieldKind::Array: ReadItems(data, type, value); break;
        case FieldKind::Map: ReadMap(data, type, value); break;
        case FieldKind::Optional:
        case FieldKind::Shared: ReadHeld(data, type, value); break;
        default:
            // ReadSmallValue returns nothing when it succeeded, otherwise the words for what it
            // expected.
            if (std::string_view expected = ReadSmallValue(data, type.kind, value); !expected.empty())
                Report(data, ToText(expected, " is expected, not ", Shown(data)));
    }
}

// Every check comes before the write, so a number that doesn't fit leaves the old value in place.
void FieldReader::ReadNumber(const Data& data, const FieldType& type, void* value) {
    if (!data.IsNumber()) return Report(data, ToText("a number is expected, not ", Shown(data)));
    if (type.kind == FieldKind::Float) return void(*static_cast<float*>(value) = data.Float());
    if (type.kind == FieldKind::Double) return void(*static_cast<double*>(value) = data.Number());
    if (!IsWhole(data.Number())) return Report(data, ToText("a whole number is expected, not ", Shown(data)));
    std::int64_t number = data.Integer();
    int bits = int(type.size) * 8;
    // A signed number fits if the bits from its sign bit upwards are all equal. With 8 bits, 200
    // >> 7 is 1 but 200 >> 63 is 0, so it is refused, while -128 gives -1 both times. An unsigned
    // one must have nothing above its bits: 255 >> 8 is 0, 256 >> 8 is 1. 64 bits are a case of
    // their own, because a shift by 64 is undefined.
    bool fits = bits == 64 ? type.isSigned || data.Number() >= 0
              : type.isSigned ? number >> (bits - 1) == number >> 63 : number >> bits == 0;
    // For 8 bits this shifts by 57 if signed, which leaves 127, and by 56 if not, which leaves
    // 255. The lower end of the signed range is then -127 - 1.
    const std::uint64_t most = ~std::uint64_t(0) >> (64 - bits + type.isSigned);
    if (!fits) return Report(data, ToText(Shown(data), " is out of the range from ", type.isSigned ? -std::int64_t(most) - 1 : 0, " to ", most));
    std::memcpy(value, &number, type.size);     // the low bytes come first
}

void FieldReader::ReadEnum(const Data& data, const FieldType& type, void* value) {
    const EnumInfo& names = type.enumeration();
    const EnumInfo::Value* found = data.IsText() ? names.Find(data.Text()) : nullptr;
    // For a text that is no known name this number means nothing, and the next line doesn't use
    // it. A whole number is stored even if no name belongs to it.
    std::int64_t number = found ? found->number : data.Integer();
    if (found || (data.IsNumber() && IsWhole(data.Number()))) return void(std::memcpy(value, &number, type.size));
    if (!problems) return;
    std::vector<std::string_view> known;
    for (const EnumInfo::Value& one : names.values) known.push_back(one.name);
    Report(data, ToText("no ", names.name, " is called ", Shown(data), Suggest(data.Text(), known)));
}

void FieldReader::ReadItems(const Data& data, const FieldType& type, void* list) {
    if (!data.IsList() && !data.IsNone()) return Report(data, ToText("a list is expected, not ", Shown(data)));
    std::size_t count = data.Count();
    if (type.kind == FieldKind::List) {
        // Emptying the list first makes every element new. Otherwise fields that the data leaves
        // out would keep the values of the old elements.
        type.resize(list, 0);
        type.resize(list, count);
    } else if (count > type.count(list)) {
        Report(data, ToText("the list has ", count, " entries, and ", type.count(list), " is the most"));
        // An array can't grow: of 5 entries for 3 places the last two are dropped after the
        // report. With fewer entries than places, the remaining elements keep their values.
        count = type.count(list);
    }
    const FieldType& element = *type.element();
    for (std::size_t i = 0; i < count; ++i) {
        const Data& item = data.Items()[i];
        if (type.at) {
            ReadValue(item, element, type.at(list, i));
        } else {
            // Elements without an address of their own, such as the bits of a std::vector<bool>,
            // are read into a variable and then stored. If the entry is wrong, false is stored.
            bool flag = false;
            ReadValue(item, element, &flag);
            type.setFlag(list, i, flag);
        }
    }
}

void FieldReader::ReadMap(const Data& data, const FieldType& type, void* map) {
    if (!data.IsMap() && !data.IsNone()) return Report(data, ToText("a map is expected, {key: value, …}, not ", Shown(data)));
    // The data replaces the whole map; old entries don't survive.
    type.clear(map);
    const FieldType& keyType = *type.key();
    for (const auto& [name, value] : data.Members()) {
        // Keys arrive as texts. For a map with integer keys "3" becomes the number 3, while the
        // name of an enumerator stays a text and is looked up by ReadEnum.
        Data key = name.Text();
        if (keyType.kind != FieldKind::String)
            if (Data number = NumberFromText(name.Text()); !number.IsNone()) key = number;
        // A Data made here has no place in a file, so it borrows the value's for messages.
        key.file = value.file;
        key.line = value.line;
        std::string text;
        std::int64_t number = 0;
        // The key is read into a local variable before the map is touched. Keys other than strings
        // share the 8 bytes of `number`, so their type must not be larger; the zero fills the
        // bytes that a smaller one leaves.
        void* place = keyType.kind == FieldKind::String ? static_cast<void*>(&text) : &number;
        // ReadValue returns no result, so a new line in `problems` is the sign that the key was
        // wrong. Its entry is then left out.
        std::size_t before = problems ? problems->Lines().size() : 0;
        ReadValue(key, keyType, place);
        if (!problems || problems->Lines().size() == before) ReadValue(value, *type.element(), type.insert(map, place));
    }
}

void FieldReader::ReadHeld(const Data& data, const FieldType& type, void* holder) {
    if (data.IsNone()) return type.clear(holder);
    const FieldType& element = *type.element();
    // A map with one key is ambiguous: it may be a class name with its fields or a single field of
    // the base. It counts as a class name if such a class exists, derives from the element's class
    // and can be constructed; otherwise it is read as the value below.
    if (type.makeOf && (data.IsText() || data.Count() == 1)) {
        // `Name` or `{Name: {…}}` for a derived class
        std::string_view name = data.IsText() ? data.Text() : data.IsMap() ? data.Members()[0].key.Text() : std::string_view();
        const ClassInfo* derived = ClassInfo::Find(name);
        // A name alone is read with empty Data, which leaves the new object with its default
        // values.
        if (derived && derived->Is(element.record()) && derived->construct)
            return Read(data.IsText() ? Data() : data.Members()[0].value, *derived, type.makeOf(holder, *derived));
    }
    ReadValue(data, element, type.make(holder));
}

void FieldReader::Prepare(const Data&, const ClassInfo&) {}

void FieldReader::ReadName(const Data& data, const FieldType&, std::string& name) { name = data.Text(); }

void FieldReader::ReadAsset(const Data& data, const FieldType& type, void* reference) {
    if (!data.IsText()) return Report(data, ToText("a path is expected, not ", Shown(data)));
    Asset* asset = Assets::Load(data.Text(), *type.target);
    // The aim has to stand first in the condition, because it must happen even when no problems
    // are collected.
    if (!type.aim(reference, asset) && problems) Report(data, ToText("there is no \"", data.Text(), "\" of this type"));
}

void FieldReader::ReadReference(const Data& data, const FieldType& type, void* reference) { ReadTemplate(data, type, reference); }

void FieldReader::ReadTemplate(const Data& data, const FieldType& type, void* reference) {
    // If no template is found, the reference keeps its old target; if the root lacks the
    // component, AimAt clears it.
    auto* found = Assets::Load<Template>(data.Text());
    if (!found) Report(data, ToText("there is no object or template ", Shown(data)));
    else if (!AimAt(*found->Root(), 0, type, reference)) Report(data, ToText(Shown(data), " has no component of this type"));
}

// Tries the object itself first, where `skipped` has no effect, and then its components in order.
// `aim` also tells whether the type fits, and `skipped` counts down for fitting ones alone: with
// 1, the first match is aimed at and passed over, and the second one stays.
bool FieldReader::AimAt(SceneObject& object, int skipped, const FieldType& type, void* reference) {
    if (type.aim(reference, &object)) return true;
    for (Component* component : object.GetAll<Component>())
        if (type.aim(reference, component) && skipped-- == 0) return true;
    // After too few matches the reference still points at one that should be skipped.
    type.clear(reference);
    return false;
}

bool FieldReader::ReadOther(std::string_view, const Data&, void*) { return false; }

std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& names) {
    std::string_view close = ClosestName(wrong, names);
    if (!close.empty()) return ToText("; is \"", close, "\" meant?");
    // Without names, or with more than 30, the message ends without a hint.
    if (names.empty() || names.size() > 30) return "";
    std::string list = "; there is";
    for (std::size_t i = 0; i < names.size(); ++i) list += ToText(i ? ", " : " ", names[i]);
    return list;
}

} // namespace engine
