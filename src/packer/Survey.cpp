#include "packer/Survey.h"

#include "database/DatabaseItem.h"
#include "database/events/EventData.h"
#include "database/levels/MissionData.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "packer/Specimen.h"

#include <regex>
#include <set>
#include <sstream>

namespace packer {

namespace fs = std::filesystem;
using engine::ClassInfo;
using engine::Data;
using engine::FieldKind;
using engine::ToText;

namespace {

/// What the source code says about fields and components.
class Sources {
public:
    explicit Sources(const fs::path& folder) {
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
            const std::string path = entry.path().lexically_relative(folder).string();
            if (path.starts_with("packer/") || !(path.ends_with(".cpp") || path.ends_with(".h"))) continue;
            const std::string text = engine::ReadFile(entry.path().string()).value_or("");
            const bool isOfRecords = path.starts_with("database/");
            FindReaders(Stripped(text), isOfRecords);
            if (isOfRecords && path.ends_with(".h")) FindRemarks(text);
        }
        FindReasons(engine::ReadFile((folder / "database/defaults.txt").string()).value_or(""));
    }

    /// Whether code reads a member of this name, in whatever class.
    bool Read(std::string_view field) const { return names.contains(field); }

    /// Whether code adds a component of this class to an object.
    bool Makes(std::string_view component) const { return made.contains(component); }

    /// The comment behind the field's declaration.
    std::string_view Remark(std::string_view record, std::string_view field) const {
        const auto found = remarks.find(ToText(record, ".", field));
        return found == remarks.end() ? "" : std::string_view(found->second);
    }

    /// Whether defaults.txt tells why no content sets the field.
    bool HasReason(std::string_view record, std::string_view field) {
        const auto reason = reasons.find(ToText(record, ".", field));
        return reason != reasons.end() && (reason->second = true);
    }
    std::vector<std::string_view> NeedlessReasons() const {
        std::vector<std::string_view> needless;
        for (const auto& [what, isNeeded] : reasons)
            if (!isNeeded) needless.push_back(what);
        return needless;
    }

private:
    static bool IsWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

    /// Leaves out comments, and the FIELDS lists, because these name every field.
    static std::string Stripped(const std::string& text) {
        std::string code;
        for (std::size_t at = 0; at < text.size();) {
            const bool isList = text.compare(at, 7, "FIELDS(") == 0 && (at == 0 || text[at - 1] == '\n');
            if (isList) at = std::min(text.find(')', at), text.size());
            else if (text.compare(at, 2, "//") == 0) at = std::min(text.find('\n', at), text.size());
            else code += text[at++];
        }
        return code;
    }

    /// Collects the components that code adds, and the fields that it reads: `unit.health` and `unit->health`, but not
    /// `unit.health = 3`. In the code of records, a field can also stand alone, as in `return health`.
    void FindReaders(std::string_view code, bool isOfRecords) {
        constexpr std::string_view additions[] = {"Add<", "Add<engine::", "AddKind<"};
        for (std::size_t at = 0; at < code.size();) {
            if (!IsWord(code[at])) {
                ++at;
                continue;
            }
            std::size_t end = at;
            while (end < code.size() && IsWord(code[end])) ++end;
            const std::string_view before = code.substr(0, at), after = code.substr(std::min(code.find_first_not_of(' ', end), code.size()));
            const bool isMember = before.ends_with('.') || before.ends_with("->") || before.ends_with("::");
            const bool isBare = isOfRecords && (before.ends_with('(') || before.ends_with("return ") || before.ends_with('!') ||
                                                before.ends_with(": ") || before.ends_with("* ") || before.ends_with("+ "));
            const bool isGiven = after.starts_with('=') && !after.starts_with("==");
            if ((isMember || isBare) && !isGiven) names.emplace(code.substr(at, end - at));
            if (std::ranges::any_of(additions, [&](std::string_view addition) { return before.ends_with(addition); })) made.emplace(code.substr(at, end - at));
            at = end;
        }
    }

    void FindRemarks(const std::string& header) {
        static const std::regex record("^( *)(?:class|struct) (\\w+)[^;]*\\{$"), field("^( +)[^(]*?(\\w+)(?: = .*|\\{.*\\})?; *(// .*)$");
        std::map<std::size_t, std::string> records;     // by how far their fields are indented
        std::istringstream lines(header);
        std::smatch match;
        for (std::string line; std::getline(lines, line);)
            if (std::regex_match(line, match, record)) records[match[1].length() + 4] = match[2];
            else if (std::regex_match(line, match, field)) remarks[records[match[1].length()] + "." + match[2].str()] = match[3];
    }

    // defaults.txt lists what no content uses. Below the name of a class stand its unused fields, or the word `all` if the whole
    // class is unused. Below `Components` stand names of components, and below `Enumerations` names of enumerations or of single
    // values. The reasons stand behind a #.
    void FindReasons(const std::string& text) {
        std::istringstream lines(text);
        std::string record;
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line.substr(0, line.find('#')));
            if (!line.starts_with(' ')) words >> record;
            for (std::string field; words >> field;) reasons.emplace(record + "." + field, false);
        }
    }

    std::set<std::string, std::less<>> names, made;
    std::map<std::string, bool, std::less<>> reasons;       // by class and field; true once HasReason has asked for it
    std::map<std::string, std::string, std::less<>> remarks;
};

} // namespace

/// Returns the enumeration of a field, or of the elements of a list or the like. Null if there is none.
static const engine::EnumInfo* EnumerationOf(const engine::FieldType& type) {
    return type.enumeration ? &type.enumeration() : type.element ? EnumerationOf(*type.element()) : nullptr;
}

/// A class of records, and which of its fields the content sets.
struct Survey::Seen {
    explicit Seen(const ClassInfo& type) : type(type), fresh(type), scratch(type) {}

    bool IsSet(const Data& data, const engine::Field& field) const {
        switch (field.type->kind) {
            case FieldKind::Reference:
            case FieldKind::AssetReference: return !data.IsNone() && !(data.IsText() && data.Text().empty());
            case FieldKind::Record:
            case FieldKind::Optional:
            case FieldKind::Shared: return !data.IsNone();
            case FieldKind::List:
            case FieldKind::Array:
            case FieldKind::Map: return data.Count() > 0;
            default:
                if (!fresh) return true;
                field.type->copy(scratch.At(field), fresh.At(field));
                ValueReader().ReadValue(data, *field.type, scratch.At(field));
                return scratch.Write(field) != fresh.Write(field);
        }
    }

    const ClassInfo& type;
    Specimen fresh, scratch;                // `fresh` has the defaults, `scratch` takes a value to compare with them
    int count = 0;
    std::set<std::string_view> set;         // names of the fields that content sets to other values than the defaults
};

Survey::Survey() = default;
Survey::~Survey() = default;

void Survey::See(const Data& data, const ClassInfo& type, bool isRecord) {
    std::unique_ptr<Specimen>& fresh = used[&type];
    if (!fresh) fresh = std::make_unique<Specimen>(type);
    type.EachField([&](const engine::Field& field, std::ptrdiff_t offset) {
        const engine::EnumInfo* names = EnumerationOf(*field.type);
        if (!names) return;
        enumerations[names->name].names = names;
        if (field.type->enumeration && *fresh && !data.Find(field.name))
            Choose(*names, *reinterpret_cast<const std::int32_t*>(static_cast<const char*>(fresh->Get()) + offset));
    });
    if (isRecord && !type.readFrom) SeeFields(data, type);
}

void Survey::SeeFields(const Data& data, const ClassInfo& type) {
    for (const ClassInfo* part = &type; part && *part->type != typeid(Vask::DatabaseItem); part = part->base) {
        std::unique_ptr<Seen>& seen = classes[part->name];
        if (!seen) seen = std::make_unique<Seen>(*part);
        ++seen->count;
        for (const engine::Field& field : part->fields)
            if (const Data* value = data.Find(field.name); value && !seen->set.contains(field.name) && seen->IsSet(*value, field)) seen->set.insert(field.name);
    }
}

void Survey::Choose(const engine::EnumInfo& names, std::int32_t value) {
    Enumeration& enumeration = enumerations[names.name];
    enumeration.names = &names;
    enumeration.chosen.insert(value);
}

static bool IsRecord(const ClassInfo& type) {
    const ClassInfo* kinds[] = {&ClassInfo::Of<Vask::DatabaseItem>(), &ClassInfo::Of<Vask::EventData>(), &ClassInfo::Of<Vask::MissionData>()};
    return type.Family().size() == 1 && std::ranges::any_of(kinds, [&](const ClassInfo* kind) { return type.Is(*kind); });
}

/// Leaves out components called Event_… and Mission_…, because the game makes them for the records of the same name.
static bool IsComponent(const ClassInfo& type) {
    return type.construct && type.Is(ClassInfo::Of<engine::Component>()) && !type.name.starts_with("Event_") && !type.name.starts_with("Mission_");
}

std::string Survey::Tell(const fs::path& folder) const {
    Sources sources(folder);
    std::string text;
    for (const auto& [name, seen] : classes) {
        std::string lines;
        for (const engine::Field& field : seen->type.fields) {
            if (seen->set.contains(field.name) || !sources.Read(field.name) || sources.HasReason(name, field.name)) continue;
            const std::string value = seen->fresh ? engine::ToJson(seen->fresh.Write(field)) : "";
            std::string line = ToText("    ", field.name, ": ", value.size() > 40 ? "…" : value);
            if (const std::string_view remark = sources.Remark(name, field.name); !remark.empty()) {
                line.resize(std::max<std::size_t>(line.size() + 1, 48), ' ');
                line += remark;
            }
            lines += line + "\n";
        }
        if (!lines.empty()) text += ToText(name, ": fields that none of ", seen->count, " sets\n", lines);
    }
    for (const auto& [name, enumeration] : enumerations) {
        std::string values;
        for (const engine::EnumInfo::Value& value : enumeration.names->values)
            if (!enumeration.chosen.contains(value.number) && !sources.HasReason("Enumerations", ToText(name, ".", value.name))) values += " " + value.name;
        if (!values.empty() && !sources.HasReason("Enumerations", name)) text += ToText(name, ": values that no content chooses:", values, "\n");
    }
    const auto tell = [&](std::string_view title, const std::vector<std::string_view>& names) {
        if (!names.empty()) text += ToText(title, "\n");
        for (const std::string_view name : names) text += ToText("    ", name, "\n");
    };
    std::vector<std::string_view> unused;
    for (const ClassInfo* type : ClassInfo::All()) {
        const auto isUsed = [&](const ClassInfo* one) { return used.contains(one) || sources.Makes(one->name); };
        if (!(IsRecord(*type) || IsComponent(*type)) || std::ranges::any_of(type->Family(), isUsed)) continue;
        if (!sources.HasReason(type->name, "all") && !sources.HasReason("Components", type->name)) unused.push_back(type->name);
    }
    tell("Records and components that nothing uses", unused);
    tell("Reasons in defaults.txt that are no longer needed", sources.NeedlessReasons());
    return text;
}

} // namespace packer
