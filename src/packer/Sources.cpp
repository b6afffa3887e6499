#include "packer/Sources.h"

#include "packer/Pictures.h"
#include "packer/Recipes.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/BundleFile.h"

namespace packer {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view textEnding = ".yaml";

std::vector<fs::directory_entry> Sorted(const fs::path& folder) {
    std::vector<fs::directory_entry> entries;
    if (fs::is_directory(folder))
        for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
            std::string name = entry.path().filename().string();
            if (!name.starts_with('.') && !name.ends_with(".md")) entries.push_back(entry);
        }
    std::sort(entries.begin(), entries.end());
    return entries;
}

} // namespace

void Sources::Read() {
    ReadMade(assets, plan.packages.front());        // what all packages share belongs to the first one
    for (const Package& package : plan.packages) {
        ReadMade(assets / package.folder, package);
        ReadFolder(assets / package.folder, package.path, package);
    }
}

void Sources::ReadMade(const fs::path& folder, const Package& package) {
    ReadArt(folder / "art", package.path + "/Art", package);
    ReadRecipes(folder / "sounds", package.path + "/Sounds", package);
    ReadRecipes(folder / "music", package.path + "/Music", package);
}

void Sources::ReadFolder(const fs::path& folder, const std::string& path, const Package& package) {
    for (const fs::directory_entry& entry : Sorted(folder)) {
        std::string name = entry.path().filename().string();
        if (path == package.path && (name == "art" || name == "sounds" || name == "music")) continue;
        if (name.ends_with(textEnding)) name.resize(name.size() - textEnding.size());
        if (!entry.is_directory()) ReadPart(entry.path(), path + "/" + name, package);
        else if (name.find('.') != name.npos) ReadParts(entry.path(), path + "/" + name, package);
        else ReadFolder(entry.path(), path + "/" + name, package);
    }
}

/// A folder called like an asset: its files are the parts of one.
void Sources::ReadParts(const fs::path& folder, const std::string& path, const Package& package) {
    for (const fs::directory_entry& entry : Sorted(folder)) ReadPart(entry.path(), path, package);
}

void Sources::ReadPart(const fs::path& file, const std::string& path, const Package& package) {
    std::optional<std::string> text = engine::ReadFile(file.string());
    if (!text) return problems.AddAt(file.string(), "cannot be read");
    Item& item = items.At(path);
    item.package = &package;
    if (item.source.empty()) item.source = file.string();
    if (file.extension() != textEnding) item.bytes += *text;
    else if (std::optional<engine::Data> data = ParseText(*text, file)) Join(item.data, std::move(*data));
}

void Sources::Join(engine::Data& whole, engine::Data part) {
    if (part.IsNone()) return;
    if (whole.IsNone()) {
        whole = std::move(part);
    } else if (whole.IsList() && part.IsList()) {
        for (engine::Data& item : part.Items()) whole.Add(std::move(item));
    } else if (whole.IsMap() && part.IsMap()) {
        for (auto& [key, value] : part.Members()) {
            engine::Data* known = whole.Find(key.Text());
            if (known) Join(*known, std::move(value));
            else whole.Members().push_back({key, std::move(value)});
        }
    } else {
        problems.Add(part, engine::ToText("this stands at ", whole.Place(), " too"));
    }
}

std::optional<engine::Data> Sources::ParseText(const std::string& text, const fs::path& file) {
    std::string digest = Digest().Add("text 1").Add(text).Text();
    if (std::optional<std::string> known = cache.Get(digest))
        if (std::optional<engine::Data> data = engine::ParseBinary(*known, file.string())) return data;
    std::optional<engine::Data> data = engine::ParseYaml(text, file.string(), problems);
    if (data) cache.Put(digest, engine::ToBinary(*data, true));
    return data;
}

void Sources::AddPacked(std::string packed, const Package& package, const std::string& source) {
    std::unique_ptr<engine::BundleFile> bundle = engine::BundleFile::OpenBytes(std::move(packed), source);
    if (!bundle) return;
    for (const engine::BundleEntry& entry : bundle->Entries()) {
        std::optional<engine::BundleFile::Piece> piece = bundle->Read(entry);
        if (!piece) continue;
        Item& item = items.At(entry.path);
        if (!item.source.empty()) problems.AddAt(source, engine::ToText("\"", entry.path, "\" comes from ", item.source, " too"));
        item.package = &package;
        item.className = entry.className;
        item.source = source;
        item.data = std::move(piece->data);
        item.bytes = std::move(piece->bytes);
    }
}

void Sources::ReadArt(const fs::path& folder, const std::string& path, const Package& package) {
    if (!fs::is_directory(folder)) return;
    std::string digest = Digest().Add(path).AddFolder(folder).AddFolder(assets.parent_path() / "src/packer/art").Text();
    std::optional<std::string> packed = cache.Get(digest);
    if (!packed) {
        packed = PackPictures(folder, path, cache.Folder() / "drawings", problems);
        if (problems.IsEmpty()) cache.Put(digest, *packed);
    }
    AddPacked(std::move(*packed), package, folder.string());
}

void Sources::ReadRecipes(const fs::path& folder, const std::string& path, const Package& package) {
    if (!fs::is_directory(folder)) return;
    std::string player = Digest().AddFolder(assets.parent_path() / "src/packer/synth").Text();
    std::vector<Recipe> recipes;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != textEnding) continue;
        fs::path below = entry.path().parent_path().lexically_relative(folder);
        recipes.emplace_back(entry.path().string(), below == "." ? path : path + "/" + below.generic_string());
    }
    std::sort(recipes.begin(), recipes.end(), [](const Recipe& a, const Recipe& b) { return a.file < b.file; });
    std::vector<Recipe*> fresh;
    for (Recipe& recipe : recipes) {
        recipe.Read();
        Digest digest;
        digest.Add(player).Add(recipe.path).Add(recipe.file);
        for (const std::string& text : recipe.texts) digest.Add(text);
        recipe.digest = digest.Text();
        if (std::optional<std::string> packed = cache.Get(recipe.digest)) recipe.packed = std::move(*packed);
        else fresh.push_back(&recipe);
    }
    PlayRecipes(fresh);
    for (const Recipe* recipe : fresh) {
        for (const std::string& problem : recipe->problems) problems.AddAt("", problem);
        if (recipe->problems.empty()) cache.Put(recipe->digest, recipe->packed);
    }
    for (Recipe& recipe : recipes)
        if (!recipe.packed.empty()) AddPacked(std::move(recipe.packed), package, recipe.file);
}

} // namespace packer
