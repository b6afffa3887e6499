#pragma once

#include "engine/content/Data.h"

#include <filesystem>
#include <map>
#include <set>

namespace packer {

/// From a folder of assets to bundles and their index.
class Build {
public:
    /// Without a folder for the cache, it lies beside the result.
    Build(std::filesystem::path assets, std::filesystem::path out, std::filesystem::path cacheFolder = {})
        : assets(std::move(assets)), out(std::move(out)), cacheFolder(std::move(cacheFolder)) {}

    void Run();

    bool isWholeGame = false;       // so its records have all that they need, and code finds all its texts
    class Survey* survey = nullptr; // sees all records; then nothing is written

    bool isUpToDate = false;        // nothing has changed since the last one
    int files = 0;
    int written = 0;                // those that changed
    engine::Problems problems;      // all that were found; with any, nothing is written

private:
    using LooseFiles = std::map<std::filesystem::path, std::string>;

    void WriteAll(class Items& items, const class Plan& plan, const LooseFiles& looseFiles);
    void Write(const std::filesystem::path& file, const std::vector<std::string_view>& pieces);

    std::filesystem::path assets;
    std::filesystem::path out;
    std::filesystem::path cacheFolder;
    std::set<std::filesystem::path> outputs;
};

} // namespace packer
