#include "content/EssentialContent.h"

#include "content/BundleContent.h"
#include "content/DLCUtil.h"
#include "engine/base/Files.h"
#include "engine/content/Assets.h"
#include "engine/content/BundleFile.h"

#include <set>

namespace Vask {

namespace {

constexpr const char* startBundles[] = {
    "basegame_assets_resources",           "basegame_assets_scenes",
    "basegame_assets_scenes_game_phone",   "basegame_assets_scenes_mainmenu_phone",
    "basegame_assets_scenes_game_tablet",  "basegame_assets_scenes_mainmenu_tablet"};

bool IsOnlyHeard(std::string_view bundle) {
    return bundle.starts_with("basegame_sounds") || bundle.starts_with("basegame_music") || bundle.starts_with("basegame_snippets");
}

/// Null unless every asset in it is as it was written.
std::unique_ptr<engine::BundleFile> OpenIntact(const std::string& path) {
    std::unique_ptr<engine::BundleFile> file = engine::BundleFile::Open(path);
    if (!file) return nullptr;
    for (const engine::BundleEntry& entry : file->Entries())
        if (!file->Read(entry)) return nullptr;
    return file;
}

bool ListsAllOf(const BundleManifest& manifest, const engine::BundleFile& file) {
    std::set<std::string_view> held;
    for (const engine::BundleEntry& entry : file.Entries()) held.insert(entry.path);
    return held == std::set<std::string_view>(manifest.Assets.begin(), manifest.Assets.end());
}

} // namespace

std::string FindDamagedEssential() {
    const std::string builtIn = engine::JoinPath(engine::ContentFolder(), engine::Assets::builtInBundle);
    if (!OpenIntact(builtIn)) return builtIn;

    const BundleContent& index = BundleContent::Instance();
    std::set<std::string> needed(std::begin(startBundles), std::end(startBundles));
    for (const char* name : startBundles)
        if (const BundleManifest* manifest = index.GetManifest(name))
            needed.insert(manifest->Dependencies.begin(), manifest->Dependencies.end());

    for (const std::string& name : needed) {
        const BundleManifest* manifest = index.GetManifest(name);
        if (!manifest) return BundleContent::IndexFile();
        if (IsOnlyHeard(name)) continue;
        const std::string path = engine::JoinPath(DLCUtil::DLCStreamingAssetsPath(DLC::BASE_GAME), name);
        const std::unique_ptr<engine::BundleFile> file = OpenIntact(path);
        if (!file) return path;
        if (!ListsAllOf(*manifest, *file)) return BundleContent::IndexFile();
    }
    return {};
}

} // namespace Vask
