/*
 * Turns a profile into YAML and back, guided by the field descriptions of the classes instead of
 * code for each field. On the way out, Writer goes through the object twice: Count finds the
 * objects that need an anchor, then Members and Value append the text to one string. On the way
 * in, the text is parsed and checked by WhatIsWrong, Prepare fits the data to the current classes,
 * and ReadFields fills a new profile. SavedName serves both directions, so a field renamed there
 * is written and found under the same name.
 */
#include "save/profile/SaveText.h"

#include "engine/base/Hash.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"
#include "save/profile/SaveProfile.h"

#include <charconv>
#include <cmath>

namespace Vask {

using engine::ClassInfo;
using engine::Data;
using engine::Field;
using engine::FieldKind;
using engine::FieldType;

namespace {

/// Returns a field's name in saves, which for some fields is not the one in the code.
std::string_view SavedName(std::string_view field) {
    if (field == "internalLanguae") return "selectedLanguage";
    if (field == "difficultyInFile") return "mSelectedGameDifficulty";
    return field.starts_with("m_") ? field.substr(2) : field;
}

// Reads four bytes, so an enumeration used in a saved field needs a 32-bit underlying type.
std::int32_t EnumNumber(const void* value) { return *static_cast<const std::int32_t*>(value); }

/// Writes an object as YAML, with all its fields.
class Writer {
public:
    // An anchor stands where an object is first written, before the later references are reached,
    // so counting has to be finished first. A Writer is good for one text, because the result is
    // moved out.
    std::string Write(const ClassInfo& type, void* object) {
        Count(type, object);
        Members(type, object, 0);
        return std::move(out);
    }

private:
    // ---- YAML anchors. An object to which several fields refer is written only once, after an anchor such as "&o0". The other
    // fields have the alias "*o0" instead.

    void Count(const ClassInfo& type, void* object) {
        type.EachField([&](const Field& field, std::ptrdiff_t offset) { Count(*field.type, static_cast<char*>(object) + offset); });
    }
    void Count(const FieldType& type, void* value) {
        if (type.kind == FieldKind::Record) Count(type.record(), value);
        // Relies on the order of FieldKind: elements of kinds before Record are plain values and
        // need no visit.
        if (type.kind == FieldKind::List && type.element()->kind >= FieldKind::Record)
            for (std::size_t i = 0; i < type.count(value); ++i) Count(*type.element(), type.at(value, i));
        if (type.kind != FieldKind::Shared) return;
        void* held = type.value(value);
        if (!held) return;
        // The first visit enters an empty text and looks inside the object; the second gives it a
        // name, and further ones change nothing. A campaign is met first in campaignSaveData and
        // again as currentCampaign, which makes it "o0".
        if (auto [seen, isNew] = shared.try_emplace(held); isNew) Count(*type.element(), held);
        else if (seen->second.empty()) seen->second = engine::ToText("o", anchors++);
    }

    // ---- YAML. `Value` writes all that follows "key:" or "-", which can be several lines, with the last line break.

    void Members(const ClassInfo& type, void* object, int indent) {
        type.EachField([&](const Field& field, std::ptrdiff_t offset) {
            StartLine(indent);
            out += SavedName(field.name);
            out += ':';
            Value(*field.type, static_cast<char*>(object) + offset, indent);
        });
    }

    /// The first member of a list's item stands beside its "-" or, if there is an anchor, on the next line.
    void StartLine(int indent) {
        // Reads and clears the flag in one step, so that only the first member after a "-" goes
        // beside it. The dash and this blank fill two columns, which is the indent that Value adds
        // for the members below.
        if (std::exchange(isBesideDash, false)) out += ' ';
        else out.append(indent, ' ');
    }

    void Value(const FieldType& type, void* value, int indent) {
        switch (type.kind) {
            case FieldKind::Record:
                // Beside a dash the first member continues the line. After "key:" or an anchor,
                // the members start on a new one.
                if (!isBesideDash) out += '\n';
                return Members(type.record(), value, indent + 2);
            case FieldKind::Shared: return Shared(type, value, indent);
            case FieldKind::List: return List(type, value, indent);
            case FieldKind::Map: return Map(type, value, indent);
            default:
                isBesideDash = false;
                out += ' ';
                Plain(type, value);
                if (type.kind == FieldKind::Enum) Name(type, value);
                out += '\n';
        }
    }

    void Shared(const FieldType& type, void* holder, int indent) {
        void* held = type.value(holder);
        // Null is written as a key with nothing behind it.
        if (!held) return End("");
        std::string& anchor = shared[held];
        // The entry tells what to write: "*o0" means that the object is already in the text, "o0"
        // that it comes now and is needed again, and an empty entry that it gets no anchor.
        if (anchor.starts_with('*')) return End(" " + anchor);
        if (!anchor.empty()) {
            out += " &" + anchor;
            anchor.insert(0, 1, '*');       // the next fields that refer to this object get the alias
            isBesideDash = false;
        }
        // The object is written as if it stood in the field itself, with the indent of the
        // pointer.
        Value(*type.element(), held, indent);
    }

    void List(const FieldType& type, void* list, int indent) {
        const std::size_t count = type.count(list);
        if (count == 0) return End(" []");
        End("");
        for (std::size_t i = 0; i < count; ++i) {
            // The dashes stand in the column of the list's key, not deeper, which YAML allows.
            out.append(indent, ' ');
            out += '-';
            isBesideDash = true;
            Value(*type.element(), type.at(list, i), indent);
        }
    }

    void Map(const FieldType& type, void* map, int indent) {
        if (type.count(map) == 0) return End(" {}");
        End("");
        type.walk(map, [&](const void* key, void* value) {
            out.append(indent + 2, ' ');
            const std::string* name = type.key()->kind == FieldKind::Enum ? &type.key()->enumeration().NameOf(EnumNumber(key)) : nullptr;
            // A key without a name is written as its number, which NameNumberedKey can turn into a
            // name when the save is read.
            if (name && !name->empty()) out += *name;
            else Plain(*type.key(), key);
            out += ':';
            Value(*type.element(), value, indent + 2);
        });
    }

    void End(std::string_view text) {
        isBesideDash = false;
        out += text;
        out += '\n';
    }

    void Name(const FieldType& type, const void* value) {
        const std::string& name = type.enumeration().NameOf(EnumNumber(value));
        out += " # ";
        if (name.empty()) Plain(type, value);
        else out += name;
    }

    void Plain(const FieldType& type, const void* value) {
        switch (type.kind) {
            case FieldKind::Bool: return engine::AppendText(out, *static_cast<const bool*>(value));
            case FieldKind::Enum: return engine::AppendText(out, EnumNumber(value));
            case FieldKind::Integer:
                // Only sizes of 8 and 4 bytes are told apart, so an integer field of another width
                // needs a case of its own here.
                if (type.size == 8) return engine::AppendText(out, *static_cast<const std::uint64_t*>(value));
                return engine::AppendText(out, *static_cast<const std::int32_t*>(value));
            case FieldKind::Float: return Word(*static_cast<const float*>(value));
            case FieldKind::Double: return Word(*static_cast<const double*>(value));
            default: return Word(*static_cast<const std::string*>(value));
        }
    }

    void Word(Data value) {
        out += engine::ToYaml(value);
        // The callers end the line themselves, after a comment perhaps, and a map's key has to be
        // followed by its colon.
        out.pop_back();     // the line break
    }

    std::string out;
    std::unordered_map<void*, std::string> shared;      // each object's anchor, later its alias; empty if it needs none
    int anchors = 0;
    bool isBesideDash = false;
};

void NameNumberedKey(Data::Member& member, const auto& enumeration) {
    const std::string& key = member.key.Text();
    std::int32_t number = 0;
    // A key that does not start with a number is taken to be a name already, and stays as it is.
    if (std::from_chars(key.data(), key.data() + key.size(), number).ec == std::errc()) member.key = enumeration.NameOf(number);
}

/// Gives fields their names in the code, and removes unknown fields and enumeration values, so that defaults take their
/// place. Returns false if `data` itself has to be removed.
bool Prepare(Data& data, const FieldType& type) {
    switch (type.kind) {
        case FieldKind::Enum:
            if (data.IsText()) return type.enumeration().Find(data.Text());
            // Numbers are checked by whether they have a name, so one that this enumeration does
            // not know is dropped.
            return data.IsNumber() && !type.enumeration().NameOf(std::int32_t(data.Integer())).empty();
        case FieldKind::Record:
            if (!data.IsMap()) return false;
            // The predicate does more than choose: it renames the member and prepares its value,
            // level by level, before it tells whether the member goes.
            std::erase_if(data.Members(), [&](Data::Member& member) {
                const Field* known = nullptr;
                type.record().EachField([&](const Field& field, std::ptrdiff_t) {
                    if (member.key.Text() == SavedName(field.name)) known = &field;
                });
                // The name in the save gives way to the one in the code, such as
                // "mSelectedGameDifficulty" to "difficultyInFile".
                if (known) member.key = known->name;
                return !known || !Prepare(member.value, *known->type);
            });
            return true;
        case FieldKind::Shared: return Prepare(data, *type.element());
        case FieldKind::List:
            // A bad item is taken out alone; the others stay, in their order.
            if (data.IsList()) std::erase_if(data.Items(), [&](Data& item) { return !Prepare(item, *type.element()); });
            return true;
        case FieldKind::Map:
            if (!data.IsMap()) return true;
            std::erase_if(data.Members(), [&](Data::Member& member) {
                if (type.key()->kind == FieldKind::Enum) NameNumberedKey(member, type.key()->enumeration());
                // Prepare wants data, not a text, so the key is checked as a value of its own.
                Data key = member.key.Text();
                return (type.key()->kind == FieldKind::Enum && !Prepare(key, *type.key())) || !Prepare(member.value, *type.element());
            });
            return true;
        default: return true;
    }
}

/// Returns what is wrong with a save, or an empty text.
std::string WhatIsWrong(const Data& save) {
    if (!save.IsMap() || !save["campaignSaveData"].IsList()) return "it is damaged, or no save";
    // The last field: every save has it, unless it broke off before.
    if (save["aircraftHintShown"].GetKind() != Data::Kind::Bool) return "its end is missing";
    return {};
}

} // namespace

std::string ToSaveText(SaveProfile profile) {
    // The profile was passed by value, so this does not touch difficultyInFile in the caller's
    // profile.
    profile.OnBeforeSerialize();
    return Writer().Write(ClassInfo::Of<SaveProfile>(), &profile);
}

std::shared_ptr<SaveProfile> FromSaveText(std::string_view text, std::string& reason) {
    engine::Problems problems;
    std::optional<Data> data = engine::ParseYaml(text, "save", problems);
    reason = data ? WhatIsWrong(*data) : problems.Lines().front();
    return reason.empty() ? FromSaveData(std::move(*data)) : nullptr;
}

static constexpr std::string_view seal = "# checksum ";

std::string SealSaveText(std::string_view text) {
    return engine::ToText(seal, engine::Hash(text), "; if you change this file by hand, remove this line\n", text);
}

bool IsSealBroken(std::string_view file) {
    if (!file.starts_with(seal)) return false;
    // Without a line break, `find` returns the largest number there is, and the last index takes
    // its place. In a file of 40 characters that is 39, so the text starts at 40 and is empty.
    const std::string_view text = file.substr(std::min(file.find('\n'), file.size() - 1) + 1);
    // The semicolon makes the whole checksum count; otherwise a longer one that begins with the
    // same characters would match too.
    return !file.substr(seal.size()).starts_with(engine::ToText(engine::Hash(text), ";"));
}

std::shared_ptr<SaveProfile> FromSaveData(Data data) {
    // Has to come before ReadFields, which gets the names in the code and no values that were
    // dropped.
    Prepare(data, engine::FieldTypeOf<SaveProfile>());
    auto profile = std::make_shared<SaveProfile>();
    engine::ReadFields(data, *profile);
    return profile;
}

} // namespace Vask
