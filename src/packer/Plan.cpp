#include "packer/Plan.h"

#include "engine/base/Files.h"
#include "engine/content/Assets.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace packer {

FIELDS(Package, void, name, number, folder, path)

namespace {

bool Fits(std::string_view text, std::string_view pattern) {
    std::size_t star = pattern.find('*');
    if (star == pattern.npos) return text == pattern;
    if (!text.starts_with(pattern.substr(0, star))) return false;
    for (std::size_t skipped = star; skipped <= text.size(); ++skipped)
        if (Fits(text.substr(skipped), pattern.substr(star + 1))) return true;
    return false;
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
    if (!text) problems.AddAt(file.string(), "the list of packages and bundles is missing");
    std::optional<engine::Data> data = text ? engine::ParseYaml(*text, file.string(), problems) : std::nullopt;
    if (!data) return;
    for (const engine::Data& package : (*data)["packages"]) engine::ReadFields(package, packages.emplace_back(), &problems);
    for (const auto& [pattern, bundle] : (*data)["bundles"].Members()) rules.push_back({pattern.Text(), bundle.Text()});
    if (packages.empty()) problems.Add(*data, "there is no package");
}

std::string Plan::BundleOf(std::string_view path, const Package& package) const {
    std::string_view below = path.substr(package.path.size() + 1);
    for (const Rule& rule : rules) {
        if (!Fits(below, rule.pattern)) continue;
        if (rule.bundle == engine::Assets::builtInBundle) return rule.bundle;
        std::string bundle = LowerCase(package.name) + "_" + rule.bundle;
        std::string_view name = engine::PathName(below);
        if (std::size_t place = bundle.find("{name}"); place != bundle.npos)
            bundle.replace(place, 6, LowerCase(name.substr(0, name.find('.'))));
        return bundle;
    }
    return {};
}

} // namespace packer
