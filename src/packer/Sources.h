#pragma once

#include "packer/Cache.h"
#include "packer/Item.h"
#include "packer/Plan.h"

#include <filesystem>

namespace packer {

/// Reads the folder of assets; assets/README.md says what may lie there.
class Sources {
public:
    Sources(std::filesystem::path assets, const Plan& plan, Cache& cache, Items& items, engine::Problems& problems)
        : assets(std::move(assets)), plan(plan), cache(cache), items(items), problems(problems) {}

    /// Reads everything but the texts.
    void Read();
    /// Reads the texts. Call it after the check for unreadable files, so that a missing translation does not hide other mistakes.
    void ReadTexts();

private:
    /// A file with several small assets, such as Cutscenes.records.yaml: a map from their names to their fields.
    struct Collection {
        std::filesystem::path file;
        std::string path;           // the folder of these assets in the game, such as "Assets/Resource/Prefabs"
        std::string_view ending;    // of their paths: ".asset" or ".prefab"
        const Package* package;
    };

    /// Reads drawings and the recipes of sounds and music, and makes pictures and sounds of them.
    void ReadMade(const std::filesystem::path& folder, const Package& package);
    void ReadFolder(const std::filesystem::path& folder, const std::string& path, const Package& package);
    void ReadParts(const std::filesystem::path& folder, const std::string& path, const Package& package);
    void ReadPart(const std::filesystem::path& file, const std::string& path, const Package& package);
    void ReadCollection(const Collection& collection);
    void ReadArt(const std::filesystem::path& folder, const std::string& path, const Package& package);
    void ReadRecipes(const std::filesystem::path& folder, const std::string& path, const Package& package);
    void Join(engine::Data& whole, engine::Data part);
    std::optional<engine::Data> ParseText(const std::string& text, const std::filesystem::path& file);
    void AddPacked(std::string packed, const Package& package, const std::string& source);

    std::filesystem::path assets;
    const Plan& plan;
    Cache& cache;
    Items& items;
    engine::Problems& problems;
    std::vector<Collection> collections;
};

} // namespace packer
