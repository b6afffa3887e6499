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

/// Returns the hertz of a note written as "A4", "C#5" or "Bb2", or nothing if the text is no note.
std::optional<float> PitchOf(const std::string& note);

/// Returns the names as "a, b, c".
std::string Joined(const std::vector<std::string>& names);

struct Bounds {
    float least, most;
};

/// Reads the fields of a YAML map. The map is part of a recipe, the file that describes a sound or a song. Each Read leaves the
/// value alone when its field is absent, and reports what is wrong with the field. The destructor reports unknown fields:
/// those that no function was called for.
class Fields {
public:
    /// Parses a whole recipe, to read the fields of its outermost map.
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
    /// Reads a number, a list of values spread over the whole sound or section, or "{time: value, …}". With `frequency`, the
    /// values are hertz, and may be written as notes.
    void Read(const std::string& name, Curve& value, Bounds bounds, bool frequency = false);
    /// Reads when a sound is struck, and with what pitch, as seconds and hertz: "{time: note, …}", a time or a list of times.
    /// Hits without a note have pitch 0.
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

    /// Returns the map in this field. It has no fields if this field is absent.
    Fields Inner(const std::string& name);
    /// Returns the recipe in another file of the same folder. The field contains the file's name.
    Fields Other(const std::string& name);
    /// Returns the maps of the list in this field.
    std::vector<Fields> List(const std::string& name);
    /// Returns the names of all fields, for maps in which a recipe chooses them freely, such as the names of its instruments.
    /// None of them is then reported as unknown.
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
