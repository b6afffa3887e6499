#pragma once

#include "engine/content/Data.h"

#include <filesystem>
#include <map>
#include <set>

namespace packer {

/// Turns a folder of assets into the bundles that the game reads, and their index.
class Build {
public:
    /// Without a `cacheFolder`, the cache lies beside `out`.
    Build(std::filesystem::path assets, std::filesystem::path out, std::filesystem::path cacheFolder = {})
        : assets(std::move(assets)), out(std::move(out)), cacheFolder(std::move(cacheFolder)) {}

    void Run();

    /// True if `assets` has everything that the game needs, not just a few assets for a test. Then the build also reports texts
    /// that the code uses and `assets` lacks, and records that leave out a field which they must have.
    bool isWholeGame = false;
    class Survey* survey = nullptr; // if set, it notes which classes, fields and values the content uses, and nothing is written

    bool isUpToDate = false;        // nothing has changed since the last build without problems
    int files = 0;                  // in the finished build; 0 if `isUpToDate`
    int written = 0;                // those of them that differ from the last build
    engine::Problems problems;      // if the content has any, nothing is written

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
