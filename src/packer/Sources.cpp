/*
 * Collects the game's assets from the source folders into Items. Read first adds what is made from
 * drawings and recipes, then walks each package's folder, where files of the same asset path are
 * joined into one item, and last reads the collections found on the way. Files with many assets,
 * such as records, are kept for that last step. ReadTexts stands apart and builds one table per
 * language. Items keep pointers to the plan's packages, so that vector must not change afterwards.
 */
#include "packer/Sources.h"

#include "packer/Makers.h"
#include "packer/Pictures.h"
#include "packer/Recipes.h"
#include "packer/Texts.h"
#include "packer/Workers.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/BundleFile.h"

namespace packer {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view textEnding = ".yaml";

// A directory is iterated in no particular order. Sorting makes the order in which parts are
// joined the same on each machine.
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
        // Made assets come before the folder, because ReadPart has to see their class name to tell
        // that they are made.
        ReadMade(assets / package.folder, package);
        ReadFolder(assets / package.folder, package.path, package);
    }
    // By now the other assets are in place, so ReadCollection can report a name that is already
    // taken.
    for (const Collection& collection : collections) ReadCollection(collection);
}

void Sources::ReadMade(const fs::path& folder, const Package& package) {
    ReadArt(folder / "art", package.path + "/Art", package);
    ReadRecipes(folder / "sounds", package.path + "/Sounds", package);
    ReadRecipes(folder / "music", package.path + "/Music", package);
}

void Sources::ReadFolder(const fs::path& folder, const std::string& path, const Package& package) {
    for (const fs::directory_entry& entry : Sorted(folder)) {
        std::string name = entry.path().filename().string();
        // ReadMade handles these three, but only directly below the package's folder; deeper down,
        // the names are ordinary folders.
        if (path == package.path && (name == "art" || name == "sounds" || name == "music")) continue;
        // Without its ending, the file's name is the asset's name: "Ace.png.yaml" adds fields to
        // the same item that "Ace.png" gives the bytes. "Planes.records.yaml" becomes
        // "Planes.records" and is taken as a collection.
        if (name.ends_with(textEnding)) name.resize(name.size() - textEnding.size());
        if (name == "Localize")
            problems.AddAt(entry.path().string(), "the builder writes these tables itself; put keys with their translations "
                                                  "into assets/texts/, see assets/README.md");
        else if (name.ends_with(".records")) collections.push_back({entry.path(), path, ".asset", &package});
        else if (name.ends_with(".templates")) collections.push_back({entry.path(), path, ".prefab", &package});
        else if (!entry.is_directory()) ReadPart(entry.path(), path + "/" + name, package);
        else if (name.find('.') != name.npos) ReadParts(entry.path(), path + "/" + name, package);
        else ReadFolder(entry.path(), path + "/" + name, package);
    }
}

/// Reads a folder that is called like an asset, such as Game.prefab. All its files together are that asset.
void Sources::ReadParts(const fs::path& folder, const std::string& path, const Package& package) {
    for (const fs::directory_entry& entry : Sorted(folder)) ReadPart(entry.path(), path, package);
}

void Sources::ReadPart(const fs::path& file, const std::string& path, const Package& package) {
    std::optional<std::string> text = engine::ReadFile(file.string());
    if (!text) return problems.AddAt(file.string(), "cannot be read");
    Item& item = items.At(path);
    // Fields from YAML may be added to a made asset, but a second source of bytes is refused.
    const bool isMade = !item.className.empty();        // from a recipe or drawing
    if (isMade && file.extension() != textEnding)
        return problems.AddAt(file.string(), engine::ToText("\"", path, "\" is already made from ", item.source));
    item.package = &package;
    // The first file stays the source, even when more parts follow.
    if (item.source.empty()) item.source = file.string();
    // Bytes of several files are appended in the sorted order of the files.
    if (file.extension() != textEnding) item.bytes += *text;
    else if (std::optional<engine::Data> data = ParseText(*text, file)) Join(item.data, std::move(*data));
}

void Sources::ReadCollection(const Collection& collection) {
    std::optional<engine::Data> all = ParseText(engine::ReadFile(collection.file.string()).value_or(""), collection.file);
    if (!all || all->IsNone()) return;
    if (!all->IsMap()) return problems.Add(*all, "assets are expected by their names, \"Name: {…}\"");
    // A copy, because the entry is removed next so that it is not taken for an asset called
    // "class".
    const engine::Data commonClass = (*all)["class"];
    all->Remove("class");
    for (auto& [name, data] : all->Members()) {
        if (!data.IsMap() && !data.IsNone()) {
            problems.Add(data, engine::ToText("the fields of \"", name.Text(), "\" are expected, {name: value, …}"));
            continue;
        }
        Item& item = items.At(engine::ToText(collection.path, "/", name.Text(), collection.ending));
        // The name is reported, and the new entry then replaces the data of the old one.
        if (!item.source.empty()) problems.Add(data, engine::ToText("\"", name.Text(), "\" is already in ", item.source));
        item.package = collection.package;
        // The place has to be taken before the data is moved away.
        item.source = data.Place();
        item.data = std::move(data);
        item.data.Members();        // turns an asset without fields into an empty map
        // The class at the top is a default; an asset that names its own class keeps it.
        if (!commonClass.IsNone() && !item.data.Find("class")) item.data.Set("class", commonClass);
    }
}

void Sources::ReadTexts() {
    const fs::path folder = assets / "texts";
    if (!fs::is_directory(folder)) return;
    // The set sorts the files, as the recursive iterator promises no order.
    std::set<fs::path> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && !entry.path().filename().string().starts_with('.')) files.insert(entry.path());
    // All files are read before the first table is written, since a language's texts can be spread
    // over several files.
    Texts texts(plan.languages, problems);
    for (const fs::path& file : files) texts.Read(file);
    for (const std::string& language : plan.languages) {
        Item& table = items.At(plan.packages.front().path + "/Resource/Texts/Localize/" + language + ".txt");
        table.package = &plan.packages.front();
        table.source = folder.string();
        table.bytes = texts.TableOf(language);
    }
}

// Lists are appended, maps are joined key by key, and any other pair is a conflict, in which the
// first value stays. {a: 1, b: [1]} joined with {b: [2], c: 3} gives {a: 1, b: [1, 2], c: 3}; a
// second value for `a` is reported.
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
        problems.Add(part, engine::ToText("this is already set at ", whole.Place()));
    }
}

std::optional<engine::Data> Sources::ParseText(const std::string& text, const fs::path& file) {
    // The key holds the text but not the file's name, so equal texts share one entry; the name is
    // passed to ParseBinary instead.
    std::string digest = Digest().Add(makers::trees).Add(text).Text();
    // If the stored form cannot be read, the YAML is parsed again. A text that gives no data is
    // not stored, so the next run parses it again too.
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
        // As in a collection, a double name is reported and the later asset takes the item over.
        if (!item.source.empty()) problems.AddAt(source, engine::ToText("\"", entry.path, "\" is already made from ", item.source));
        item.package = &package;
        // A filled class name is what marks the item as made for ReadPart.
        item.className = entry.className;
        item.source = source;
        item.data = std::move(piece->data);
        item.bytes = std::move(piece->bytes);
    }
}

void Sources::ReadArt(const fs::path& folder, const std::string& path, const Package& package) {
    if (!fs::is_directory(folder)) return;
    for (std::string& pictures : PackPictures(folder, path, cache, problems)) AddPacked(std::move(pictures), package, folder.string());
}

void Sources::ReadRecipes(const fs::path& folder, const std::string& path, const Package& package) {
    if (!fs::is_directory(folder)) return;
    std::vector<Recipe> recipes;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        const fs::path ending = entry.path().extension();
        if (ending == ".wav" || ending == ".ogg" || ending == ".flac")
            problems.AddAt(entry.path().string(), engine::ToText("recordings belong in assets/base/", engine::PathName(path), "/"));
        if (ending != textEnding) continue;
        fs::path below = entry.path().parent_path().lexically_relative(folder);
        // Subfolders carry over into the game's path: guns/mg.yaml below the folder puts its
        // sounds into `path` + "/guns", while a recipe directly in the folder uses `path` itself.
        recipes.emplace_back(entry.path().string(), below == "." ? path : path + "/" + below.generic_string());
    }
    // Sorted by file, so that problems and double names come out in the same order in each run.
    std::sort(recipes.begin(), recipes.end(), [](const Recipe& a, const Recipe& b) { return a.file < b.file; });
    // Each Play changes only its own recipe, apart from the cache. Items and problems are shared,
    // so they are filled in the loop below, after the work is done.
    ForEachAtOnce(recipes.size(), [&](std::size_t i) { recipes[i].Play(cache); });
    for (Recipe& recipe : recipes) {
        for (const std::string& problem : recipe.problems) problems.AddAt("", problem);
        if (!recipe.packed.empty()) AddPacked(std::move(recipe.packed), package, recipe.file);
    }
}

} // namespace packer
