#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace engine {
class Problems;
}

namespace packer {

/// All texts that players read. Authors write a key with all its translations; the game reads a table for each language.
///
///     T_MENU_CHAPTER
///       en: Chapter {NUMBER}
///       de: Kapitel {NUMBER}
class Texts {
public:
    Texts(std::vector<std::string> languages, engine::Problems& problems) : languages(std::move(languages)), problems(problems) {}

    void Read(const std::filesystem::path& file);
    /// Returns all texts in this language, as lines of `"KEY" = "text"`.
    std::string TableOf(const std::string& language) const;

private:
    struct Entry {
        std::string place;
        std::map<std::string, std::string> byLanguage;
    };

    void AddTranslation(Entry& entry, std::string_view line, const std::string& place);
    void Complete(const std::string& key, Entry& entry);

    std::vector<std::string> languages;
    engine::Problems& problems;
    std::map<std::string, Entry> entries;
};

} // namespace packer
