/*
 * Turns files of keys with indented translations into one table per language. Read collects the
 * entries of a file, completes and checks them, and then adds them to those of earlier files, from
 * which TableOf writes its lines. Mistakes become problems, and reading goes on.
 */
#include "packer/Texts.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"

#include <set>
#include <sstream>

namespace packer {

using engine::ToText;

namespace {

const std::string otherLanguages = "all";       // the translation for languages without one of their own

std::string_view Trimmed(std::string_view text) {
    const std::size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

/// Returns the placeholders of a text in alphabetical order, such as "{COUNT} {NAME}", or "nothing".
std::string PlaceholdersOf(std::string_view text) {
    // The set sorts and drops repeats, so "{B} {A} {B}" becomes "{A} {B}": a translation may
    // reorder or repeat its placeholders.
    std::set<std::string_view> found;
    for (std::size_t open = text.find('{'), close; (close = text.find('}', open)) != text.npos; open = text.find('{', close))
        found.insert(text.substr(open, close - open + 1));
    std::string all;
    for (std::string_view one : found) all += ToText(all.empty() ? "" : " ", one);
    return all.empty() ? "nothing" : all;
}

} // namespace

void Texts::Read(const std::filesystem::path& file) {
    std::vector<std::pair<std::string, Entry>> found;
    std::istringstream lines(engine::ReadFile(file.string()).value_or(""));
    int number = 0;
    for (std::string whole; std::getline(lines, whole);) {
        const std::string place = ToText(file.string(), ":", ++number);
        if (number == 1 && whole.starts_with("\uFEFF")) whole.erase(0, 3);      // the mark that some editors put before a text
        const std::string_view line = Trimmed(whole);
        if (line.empty() || line.starts_with('#')) continue;
        // Trimming changes the first character only of an indented line. Before any key, "  en:
        // Go" falls through to the last branch because of its colon.
        if (whole.front() != line.front() && !found.empty()) AddTranslation(found.back().second, line, place);
        else if (line.find_first_of("\"=:") == line.npos) found.emplace_back(line, Entry{place, {}});
        else problems.AddAt(place, "write a key alone on its line, and its translations indented below it: \"  en: Take off\"");
    }
    // Waits for the end of the file, as translations follow their key. Of a repeated key, the
    // earlier entry stays.
    for (auto& [key, entry] : found) {
        Complete(key, entry);
        const auto [known, isNew] = entries.emplace(key, entry);
        if (!isNew) problems.AddAt(entry.place, ToText(key, " is already at ", known->second.place));
    }
}

void Texts::AddTranslation(Entry& entry, std::string_view line, const std::string& place) {
    // Only the first colon splits, so "en: Time: {T}" yields "Time: {T}".
    const std::size_t colon = line.find(':');
    const std::string language(line.substr(0, colon));
    if (colon == line.npos || (language != otherLanguages && std::ranges::count(languages, language) == 0))
        problems.AddAt(place, "a translation begins with its language, one of those in bundles.yaml, and is one line long: \"en: Take off\"");
    else if (!entry.byLanguage.emplace(language, Trimmed(line.substr(colon + 1))).second)
        problems.AddAt(place, ToText("\"", language, "\" is translated twice"));
}

void Texts::Complete(const std::string& key, Entry& entry) {
    // Empty without an "all" line. It fills only languages without a line of their own: with "all:
    // OK" and "de: Gut", en becomes "OK" and de stays "Gut".
    const std::string forAll = entry.byLanguage[otherLanguages];
    for (const std::string& language : languages) {
        const std::string& text = entry.byLanguage.emplace(language, forAll).first->second;
        // Already filled, since the loop begins with this language. If it is empty, that was
        // reported then, and placeholders are not compared.
        const std::string& first = entry.byLanguage[languages.front()];
        if (text.empty())
            problems.AddAt(entry.place, ToText(key, " is missing in ", language));
        else if (!first.empty() && PlaceholdersOf(text) != PlaceholdersOf(first))
            problems.AddAt(entry.place, ToText(key, " has ", PlaceholdersOf(first), " as placeholders in ", languages.front(), ", but ",
                                               PlaceholdersOf(text), " in ", language));
    }
}

std::string Texts::TableOf(const std::string& language) const {
    std::string table;
    // at() throws if the language is absent; Complete has put each of the languages into every
    // entry.
    for (const auto& [key, entry] : entries) table += ToText("\"", key, "\" = \"", entry.byLanguage.at(language), "\"\n");
    return table;
}

} // namespace packer
