#pragma once

#include "packer/synth/Signal.h"
#include "packer/synth/Synth.h"

#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace YAML {
class Node;
}

namespace packer {

/// Hertz of a note written as "A4", "C#5" or "Bb2".
std::optional<float> PitchOf(const std::string& note);

/// Returns the names as "a, b, c".
std::string Joined(const std::vector<std::string>& names);

struct Bounds {
    float least, most;
};

/// The fields of one map in a recipe. Each Read leaves the value alone when its field is absent, and reports what is
/// wrong with the field. The destructor reports fields that were never asked for.
class Fields {
public:
    /// The whole recipe.
    Fields(const std::string& text, const std::string& file, SoundProblems& problems);
    Fields(Fields&&) noexcept;
    ~Fields();

    bool Has(const std::string& name);
    /// Whether nothing was wrong in the recipe so far.
    bool Clean() const { return problems.empty(); }
    void Read(const std::string& name, float& value, Bounds bounds);
    void Read(const std::string& name, int& value, Bounds bounds);
    void Read(const std::string& name, bool& value);
    void Read(const std::string& name, std::string& value);
    /// Reads a number, a list of values spread over the whole sound or section, or "{time: value, …}". Frequencies may be notes.
    void Read(const std::string& name, Curve& value, Bounds bounds, bool frequency = false);
    /// Reads "{time: note, …}", a time or a list of times. Hits without a note have pitch 0.
    void Read(const std::string& name, std::vector<std::pair<float, float>>& hits);
    void Read(const std::string& name, std::vector<std::string>& texts);

    template <typename Value>
    void ReadOneOf(const std::string& name, Value& value,
                   std::initializer_list<std::pair<const char*, Value>> choices) {
        if (!Has(name)) return;
        std::string word, known;
        Read(name, word);
        for (const auto& [choice, meaning] : choices) {
            if (word == choice) {
                value = meaning;
                return;
            }
            known += (known.empty() ? "" : ", ") + std::string(choice);
        }
        Complain(name, "\"" + word + "\" is unknown; possible are: " + known);
    }

    /// A map inside this one; without fields when absent.
    Fields Inner(const std::string& name);
    /// Another recipe, named by this field and lying in the same folder.
    Fields Other(const std::string& name);
    /// The maps of a list.
    std::vector<Fields> List(const std::string& name);
    /// All names in this map, for maps whose names the recipe chooses. They count as asked for.
    std::vector<std::string> Names();

    void Complain(const std::string& name, const std::string& text);

private:
    Fields(const YAML::Node& node, const std::string& path, const std::string& file, SoundProblems& problems);

    YAML::Node Ask(const std::string& name);
    bool Number(const std::string& name, const YAML::Node& node, float& value, Bounds bounds, bool frequency = false);
    void Report(const YAML::Node& node, const std::string& name, const std::string& text);
    void CheckNames();

    std::unique_ptr<YAML::Node> node;
    std::string path, file;
    SoundProblems& problems;
    std::vector<std::string> asked;
};

}
