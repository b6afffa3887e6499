/*
 * Turns YAML recipes into plain values and gathers what is wrong with them in a list of problems.
 * Each lookup of a field passes through Ask, which remembers the name; the destructor then
 * compares the map with the remembered names, so fields have to be read before their object dies.
 * Number does the range checks for all numeric reads. Objects for nested maps and for other
 * recipes append to the same list, which must outlive them.
 */
#include "packer/synth/Fields.h"

#include "engine/content/Data.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fmt/core.h>
#include <fstream>
#include <iterator>
#include <yaml-cpp/yaml.h>

namespace packer {
namespace {

// The whole text has to be a number: "12x" gives nothing, and neither do "nan" and "1e99", which
// overflows to infinity.
std::optional<float> NumberOf(const std::string& text) {
    char* end = nullptr;
    const float value = std::strtof(text.c_str(), &end);
    if (text.empty() || *end || !std::isfinite(value)) return {};
    return value;
}

}

std::string Joined(const std::vector<std::string>& names) {
    std::string all;
    for (const std::string& name : names) all += (all.empty() ? "" : ", ") + name;
    return all;
}

std::optional<float> PitchOf(const std::string& note) {
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};    // semitones of A … G above C
    size_t i = 0;
    if (note.empty() || note[i] < 'A' || note[i] > 'G') return {};
    int semitone = steps[note[i++] - 'A'];
    if (i < note.size() && (note[i] == '#' || note[i] == 'b')) semitone += note[i++] == '#' ? 1 : -1;
    // Exactly one digit must remain, so octaves run from 0 to 9, and "A", "A10" and "A4x" are no
    // notes.
    if (i + 1 != note.size() || note[i] < '0' || note[i] > '9') return {};
    // The exponent is the distance from A4 in octaves, which begin at C. For "C#5", semitone is 1,
    // so (1 - 9) / 12 + 1 = 0.33 octaves above 440, about 554 Hz.
    return 440 * std::exp2((semitone - 9) / 12.0f + (note[i] - '4'));
}

Fields::Fields(const std::string& text, const std::string& file, SoundProblems& problems)
    : node(std::make_unique<YAML::Node>()), file(file), problems(problems) {
    // Text that cannot be parsed leaves a null node. It is no map, so later reads find nothing and
    // the destructor adds no follow-up reports.
    try {
        *node = YAML::Load(text);
        if (!node->IsMap()) Report(*node, "", "a recipe is a map of fields, like \"layers: …\"");
    } catch (const YAML::Exception& exception) {
        *node = YAML::Node();
        // YAML marks count lines from 0, people from 1.
        problems.push_back({file, exception.mark.line + 1, "", "not readable as YAML: " + engine::InPlainWords(exception.msg)});
    }
    CheckNames();
}

Fields::Fields(const YAML::Node& node, const std::string& path, const std::string& file, SoundProblems& problems)
    : node(std::make_unique<YAML::Node>(node)), path(path), file(file), problems(problems) {
    CheckNames();
}

// Moving leaves `node` null, which tells the destructor to stay silent. Otherwise the objects that
// List moves into its vector would report their fields as unknown before anyone could read them.
Fields::Fields(Fields&&) noexcept = default;

Fields::~Fields() {
    if (!node || !node->IsMap()) return;
    for (const auto& entry : *node) {
        const std::string name = entry.first.Scalar();
        if (std::find(asked.begin(), asked.end(), name) == asked.end())
            Report(entry.first, name, "unknown field; known here are: " + Joined(asked));
    }
}

void Fields::CheckNames() {
    if (!node->IsMap()) return;
    std::vector<std::string> seen;
    for (const auto& entry : *node) {
        // A name that occurs three times is reported twice, at its second and third place.
        if (std::find(seen.begin(), seen.end(), entry.first.Scalar()) != seen.end())
            Report(entry.first, entry.first.Scalar(), "is listed twice; keep one");
        seen.push_back(entry.first.Scalar());
    }
}

void Fields::Report(const YAML::Node& node, const std::string& name, const std::string& text) {
    // Path "layers[0]" and name "pitch" give "layers[0].pitch"; if either is empty, there is no
    // dot.
    const std::string field = path.empty() || name.empty() ? path + name : path + "." + name;
    problems.push_back({file, node.Mark().line + 1, field, text});
}

void Fields::Complain(const std::string& name, const std::string& text) {
    // The reference is const because the other operator[] of YAML::Node is made for writing and
    // may change the map.
    const YAML::Node& map = *node;
    const YAML::Node found = map.IsMap() ? map[name] : map;
    // An absent field has no line of its own, so the report then points to the map.
    Report(found.IsDefined() ? found : map, name, text);
}

// Remembers the name even if the field is absent, so that the report of an unknown field can list
// what would have been known.
YAML::Node Fields::Ask(const std::string& name) {
    if (std::find(asked.begin(), asked.end(), name) == asked.end()) asked.push_back(name);
    const YAML::Node& map = *node;
    // A default YAML::Node is null, which still counts as defined; callers need Undefined to see
    // that the field is absent.
    return map.IsMap() ? map[name] : YAML::Node(YAML::NodeType::Undefined);
}

bool Fields::Has(const std::string& name) { return Ask(name).IsDefined(); }

// Changes `value` only on success. A node that is no scalar is treated as empty text and so fails
// here too.
bool Fields::Number(const std::string& name, const YAML::Node& node, float& value, Bounds bounds, bool frequency) {
    const std::string text = node.IsScalar() ? node.Scalar() : "";
    std::optional<float> number = NumberOf(text);
    if (!number && frequency) number = PitchOf(text);
    if (!number || *number < bounds.least || *number > bounds.most) {
        Report(node, name, fmt::format("expected a number from {} to {}{}, found \"{}\"", bounds.least, bounds.most,
                                       frequency ? " or a note like A4" : "", text));
        return false;
    }
    value = *number;
    return true;
}

void Fields::Read(const std::string& name, float& value, Bounds bounds) {
    if (const YAML::Node found = Ask(name)) Number(name, found, value, bounds);
}

void Fields::Read(const std::string& name, int& value, Bounds bounds) {
    // Starts from the old value, which therefore survives if the field is absent or out of bounds.
    // A fraction such as 2.5 is reported, and 2 is stored.
    float number = float(value);
    Read(name, number, bounds);
    if (number != std::floor(number)) Complain(name, "expected a whole number");
    value = int(number);
}

void Fields::Read(const std::string& name, bool& value) {
    const YAML::Node found = Ask(name);
    if (found && !YAML::convert<bool>::decode(found, value)) Report(found, name, "expected true or false");
}

void Fields::Read(const std::string& name, std::string& value) {
    const YAML::Node found = Ask(name);
    if (!found) return;
    if (found.IsScalar()) value = found.Scalar();
    else Report(found, name, "expected a text");
}

// Appends to what `texts` already holds, and skips entries that are no text.
void Fields::Read(const std::string& name, std::vector<std::string>& texts) {
    const YAML::Node found = Ask(name);
    if (!found) return;
    if (!found.IsSequence()) return Report(found, name, "expected a list of texts");
    for (const YAML::Node& text : found) {
        if (text.IsScalar()) texts.push_back(text.Scalar());
        else Report(text, name, "expected a text");
    }
}

void Fields::Read(const std::string& name, Curve& value, Bounds bounds, bool frequency) {
    const YAML::Node found = Ask(name);
    if (!found) return;
    Curve curve;
    curve.geometric = frequency;
    // The times of a list are parts of the whole length, from 0 to 1; those of a map are seconds.
    curve.ofLength = found.IsSequence();
    Curve::Point point{0, 0};
    if (found.IsScalar()) {
        if (Number(name, found, point.value, bounds, frequency)) curve.points.push_back(point);
    } else if (found.IsSequence() && found.size() > 1) {
        for (size_t i = 0; i < found.size(); i++) {
            // [100, 200, 400] gets the times 0, 0.5 and 1. The check for more than one entry above
            // keeps the divisor from being 0.
            point.time = i / float(found.size() - 1);
            if (Number(name, found[i], point.value, bounds, frequency)) curve.points.push_back(point);
        }
    } else if (found.IsMap() && found.size() > 0) {
        for (const auto& entry : found) {
            if (!Number(name, entry.first, point.time, {0, 600})) continue;
            // Equal times are reported as well. The point is still added, so that its value is
            // checked in the same run.
            if (!curve.points.empty() && curve.points.back().time >= point.time)
                Report(entry.first, name, "the times of a curve must grow");
            if (Number(name, entry.second, point.value, bounds, frequency)) curve.points.push_back(point);
        }
    } else {
        Report(found, name, "expected a number, [from, to] or {time: value, time: value}");
    }
    if (curve) value = curve;
}

void Fields::Read(const std::string& name, std::vector<std::pair<float, float>>& hits) {
    const YAML::Node found = Ask(name);
    if (!found) return;
    constexpr Bounds times{0, 600}, pitches{10, 20000};
    float time = 0, pitch = 0;
    // A field that is present replaces the default hits, even if its own entries turn out faulty.
    hits.clear();
    if (found.IsMap()) {
        for (const auto& entry : found)
            if (Number(name, entry.first, time, times) && Number(name, entry.second, pitch, pitches, true))
                hits.emplace_back(time, pitch);
    } else if (found.IsSequence()) {
        for (const YAML::Node& hit : found)
            if (Number(name, hit, time, times)) hits.emplace_back(time, 0);
    } else if (Number(name, found, time, times)) {
        hits.emplace_back(time, 0);
    }
}

Fields Fields::Inner(const std::string& name) {
    const YAML::Node found = Ask(name);
    if (found && !found.IsMap()) Report(found, name, "expected fields, like \"{time: 0.5}\"");
    // A field of the wrong kind yields a null node, so it is reported once and every read from the
    // result keeps its default.
    return {found && found.IsMap() ? found : YAML::Node(), path.empty() ? name : path + "." + name, file, problems};
}

Fields Fields::Other(const std::string& name) {
    std::string other;
    Read(name, other);
    // The name is relative to the folder of the recipe that mentions it, not to the working
    // directory.
    const std::filesystem::path place = std::filesystem::path(file).parent_path() / other;
    std::ifstream stream(place);
    if (!stream) Complain(name, "there is no file " + place.string());
    const std::string text{std::istreambuf_iterator<char>(stream), {}};
    // "{}" stands in for a file that could not be opened: an empty map adds no second report,
    // while empty text would.
    return {stream ? text : "{}", place.string(), problems};
}

std::vector<Fields> Fields::List(const std::string& name) {
    const YAML::Node found = Ask(name);
    std::vector<Fields> list;
    if (!found) return list;
    if (!found.IsSequence()) Report(found, name, "expected a list; each entry begins with \"- \"");
    for (size_t i = 0; found.IsSequence() && i < found.size(); i++) {
        // The index counts skipped entries too, so "layers[2]" is the third entry as written in
        // the recipe.
        const std::string place = fmt::format("{}{}{}[{}]", path, path.empty() ? "" : ".", name, i);
        if (found[i].IsMap()) list.push_back(Fields(found[i], place, file, problems));
        else Report(found[i], name, "expected fields, like \"- {tone: sine}\"");
    }
    return list;
}

std::vector<std::string> Fields::Names() {
    std::vector<std::string> names;
    if (node->IsMap())
        for (const auto& entry : *node) names.push_back(entry.first.Scalar());
    asked.insert(asked.end(), names.begin(), names.end());
    return names;
}

}
