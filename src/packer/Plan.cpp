/*
 * Reads the list of packages, bundle rules and languages, and tells which bundle an asset goes
 * into. The constructor fills the lists from YAML. BundleOf then tries the rules in their order,
 * using Fit to match the pattern and Put to fill the marks in the bundle's name.
 */
#include "packer/Plan.h"

#include "engine/base/Files.h"
#include "engine/content/Assets.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace packer {

FIELDS(Package, void, name, number, folder, path)

namespace {

/// Returns the shortest text that the first * of the pattern can stand for. None if the whole text does not fit the pattern.
std::optional<std::string_view> Fit(std::string_view text, std::string_view pattern) {
    std::size_t star = pattern.find('*');
    if (star == pattern.npos) return text == pattern ? std::optional(std::string_view()) : std::nullopt;
    if (!text.starts_with(pattern.substr(0, star))) return {};
    for (std::size_t skipped = star; skipped <= text.size(); ++skipped)
        if (Fit(text.substr(skipped), pattern.substr(star + 1))) return text.substr(star, skipped - star);
    return {};
}

// Replaces the first occurrence of the mark only; a text without the mark stays as it is.
void Put(std::string& text, std::string_view mark, std::string_view value) {
    if (std::size_t place = text.find(mark); place != text.npos) text.replace(place, mark.size(), value);
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c = char(c + 32);
    return lower;
}

} // namespace

Plan::Plan(const std::filesystem::path& file, engine::Problems& problems) {
    std::optional<std::string> text = engine::ReadFile(file.string());
    // Problems are only reported here, and the plan may end up without packages. Other code takes
    // packages.front(), so it must not run on such a plan.
    if (!text) problems.AddAt(file.string(), "the list of packages and bundles is missing");
    std::optional<engine::Data> data = text ? engine::ParseYaml(*text, file.string(), problems) : std::nullopt;
    if (!data) return;
    for (const engine::Data& package : (*data)["packages"]) engine::ReadFields(package, packages.emplace_back(), &problems);
    for (const auto& [pattern, bundle] : (*data)["bundles"].Members()) rules.push_back({pattern.Text(), bundle.Text()});
    for (const engine::Data& language : (*data)["languages"]) languages.push_back(language.Text());
    if (packages.empty()) problems.Add(*data, "there is no package");
}

std::string Plan::BundleOf(std::string_view path, const Package& package) const {
    // The asset must lie below the package's path; the 1 skips the slash after it.
    std::string_view below = path.substr(package.path.size() + 1);
    // The first rule that fits wins, so special patterns have to stand before general ones.
    for (const Rule& rule : rules) {
        const std::optional<std::string_view> starred = Fit(below, rule.pattern);
        if (!starred) continue;
        // The built-in bundle is shared under one fixed name, so it gets neither the package's
        // name nor lower case.
        if (rule.bundle == engine::Assets::builtInBundle) return rule.bundle;
        std::string bundle = package.name + "_" + rule.bundle;
        std::string_view name = engine::PathName(below);
        // The name ends at its first dot: "Game.prefab" gives "Game".
        Put(bundle, "{name}", name.substr(0, name.find('.')));
        Put(bundle, "{*}", engine::PathName(*starred));
        return LowerCase(bundle);
    }
    return {};
}

} // namespace packer
