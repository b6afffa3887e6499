/*
 * Checks bundle files by reading them in full and comparing their assets with the index. The three
 * public functions differ in which bundle names they collect: what the start needs, all that is
 * installed, or the resources of each DLC. They hand the names to FindDamagedOf, which returns the
 * path of the first bad file. Only LeaveOutDamaged acts on the result; the other two just return
 * it.
 */
#include "content/EssentialContent.h"

#include "content/BundleContent.h"
#include "content/DLCUtil.h"
#include "engine/base/Files.h"
#include "engine/content/Assets.h"
#include "engine/content/BundleFile.h"
#include "frontend/popups/NoticePopup.h"

#include <set>

namespace Vask {

namespace {

// These names must be in the index. FindDamagedOf reports a name that is not, so an empty index is
// noticed here too.
constexpr const char* startBundles[] = {
    "basegame_assets_resources",           "basegame_assets_scenes",
    "basegame_assets_scenes_game_phone",   "basegame_assets_scenes_mainmenu_phone",
    "basegame_assets_scenes_game_tablet",  "basegame_assets_scenes_mainmenu_tablet"};

bool IsOnlyHeard(std::string_view bundle) {
    // "basegame_music" gives "music". A name without an underscore is taken whole, because npos +
    // 1 is 0.
    const std::string_view name = bundle.substr(bundle.find('_') + 1);      // without the DLC's name
    return name.starts_with("sounds") || name.starts_with("music") || name.starts_with("snippets");
}

/// Returns null if the file is missing or any asset in it is damaged.
std::unique_ptr<engine::BundleFile> OpenIntact(const std::string& path) {
    std::unique_ptr<engine::BundleFile> file = engine::BundleFile::Open(path);
    if (!file) return nullptr;
    // Opening the file is not enough, so every asset is read once. This is what makes the checks
    // slow for large bundles.
    for (const engine::BundleEntry& entry : file->Entries())
        if (!file->Read(entry)) return nullptr;
    return file;
}

bool ListsAllOf(const BundleManifest& manifest, const engine::BundleFile& file) {
    // As sets, the two lists may differ in order and still be equal. An asset too many on either
    // side makes them unequal.
    std::set<std::string_view> held;
    for (const engine::BundleEntry& entry : file.Entries()) held.insert(entry.path);
    return held == std::set<std::string_view>(manifest.Assets.begin(), manifest.Assets.end());
}

// Dependencies already names the indirect ones, so one step is enough. The name itself is added
// even without a manifest, so that FindDamagedOf can report it.
void AddWithDependencies(std::set<std::string>& bundles, const std::string& name) {
    bundles.insert(name);
    if (const BundleManifest* manifest = BundleContent::Instance().GetManifest(name))
        bundles.insert(manifest->Dependencies.begin(), manifest->Dependencies.end());
}

std::set<std::string> InstalledBundles(DLC dlc) {
    const std::vector<std::string>* names = DLCUtil::IsDLCInstalled(dlc) ? BundleContent::Instance().GetBundlesForDLC(dlc) : nullptr;
    return names ? std::set(names->begin(), names->end()) : std::set<std::string>();
}

/// Returns the path of the first file that is missing or damaged. Returns the path of the index if a bundle is not in the index,
/// or contains other assets than the index lists. Returns an empty text if all is well.
std::string FindDamagedOf(const std::set<std::string>& bundles) {
    const BundleContent& index = BundleContent::Instance();
    for (const std::string& name : bundles) {
        // Looked up before sounds are skipped: a sound bundle must be in the index, though its
        // file is not opened.
        const BundleManifest* manifest = index.GetManifest(name);
        if (!manifest) return BundleContent::IndexFile();
        if (IsOnlyHeard(name)) continue;
        // The folder is that of the DLC to which the bundle belongs, since a set can hold bundles
        // of several DLCs.
        const std::string path = engine::JoinPath(DLCUtil::DLCStreamingAssetsPath(index.GetDLCForBundle(name)), name);
        const std::unique_ptr<engine::BundleFile> file = OpenIntact(path);
        if (!file) return path;
        if (!ListsAllOf(*manifest, *file)) return BundleContent::IndexFile();
    }
    return {};
}

} // namespace

std::string FindDamagedEssential() {
    const std::string builtIn = engine::JoinPath(engine::ContentFolder(), engine::Assets::builtInBundle);
    // The index does not cover the built-in bundle, so it is checked by itself and its assets are
    // not compared with a list.
    if (!OpenIntact(builtIn)) return builtIn;

    std::set<std::string> needed;
    for (const char* name : startBundles) AddWithDependencies(needed, name);
    return FindDamagedOf(needed);
}

std::string FindDamaged() {
    std::set<std::string> bundles;
    for (DLC dlc : DLCUtil::DLCs(true)) bundles.merge(InstalledBundles(dlc));
    return FindDamagedOf(bundles);
}

void LeaveOutDamaged() {
    for (DLC dlc : DLCUtil::DLCs(false)) {
        std::set<std::string> needed;
        for (const std::string& name : InstalledBundles(dlc))
            if (name.ends_with("_assets_resources")) AddWithDependencies(needed, name);
        // Dependencies can belong to the base game or to another DLC. Damage there must not cost
        // the player this DLC, so only its own bundles are kept.
        std::erase_if(needed, [dlc](const std::string& name) { return BundleContent::Instance().GetDLCForBundle(name) != dlc; });
        const std::string damaged = FindDamagedOf(needed);
        // A DLC that is not installed also ends here, because its set is empty.
        if (damaged.empty()) continue;
        DLCStoreMapping::LeaveOut(dlc);
        NoticePopup::Tell("T_CONTENT_DAMAGED", damaged);
    }
}

} // namespace Vask
