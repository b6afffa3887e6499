/*
 * Opens bundles together with their dependencies, reads assets from them, and closes those that
 * nobody needs. A load is entered in loadingOperations first, and in openBundles once its file has
 * been tried. Reads go through OpenToRead, which opens a closed bundle on the way; asynchronous
 * reads also hold a reference while they wait. Releasing a reference closes nothing: that happens
 * only when UnloadAssetBundle calls Sweep. LoadResourceBundles has to run before resources can be
 * found, because PlacesOf and PlacesBelow search just the bundles it has recorded.
 */
#include "content/AssetBundleManager.h"

#include "content/DLCUtil.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"

#include <stdexcept>
#include <unordered_set>

namespace Vask {

using engine::Format;
using engine::LogError;
using engine::LogInfo;

FIELDS(AssetBundleManager, UpdateBaseMono)

class AssetBundleManager::Loading {
public:
    // Has to be created before the dependencies are loaded, so that a bundle which depends on this
    // one finds the entry and starts no second load. The destructor removes the entry however the
    // load ends, by an exception too. It checks the manager first, because a suspended load may
    // outlast it.
    Loading(AssetBundleManager* manager, std::string_view bundleName, const BundleManifest& manifest)
        : manager(manager), bundleName(bundleName) {
        manager->loadingOperations[bundleName].manifest = &manifest;
    }
    ~Loading() {
        if (manager) manager->loadingOperations.Erase(bundleName);
    }
    Loading(const Loading&) = delete;
    Loading& operator=(const Loading&) = delete;

private:
    Ref<AssetBundleManager> manager;
    std::string bundleName;
};

class AssetBundleManager::Reading {
public:
    Reading(AssetBundleManager* manager, std::string_view bundleName) : manager(manager), bundleName(bundleName) {
        manager->AddReference(bundleName);
    }
    ~Reading() {
        if (manager) manager->ReleaseReference(bundleName);
    }
    Reading(const Reading&) = delete;
    Reading& operator=(const Reading&) = delete;

private:
    Ref<AssetBundleManager> manager;
    std::string bundleName;
};

void AssetBundleManager::OnCreate() {
    Singleton::OnCreate();
    if (Instance() == this) engine::KeepAcrossScenes(object);
}

std::optional<std::string> AssetBundleManager::GetBundlePath(std::string_view bundleName, bool throwError) const {
    for (DLC dlc : DLCUtil::DLCs(true)) {
        if (!DLCUtil::IsDLCInstalled(dlc)) continue;
        const std::string prefix = BundlePrefix(dlc);
        // For the base game, "assets_scenes" becomes "basegame_assets_scenes", while a name that
        // has the prefix already stays as it is. A whole name of one DLC gets a second prefix when
        // another DLC is tried, so it is looked up there under a different name.
        const std::string wholeName =
            bundleName.starts_with(prefix) ? std::string(bundleName) : prefix + std::string(bundleName);
        if (BundleContent::Instance().GetManifest(wholeName))
            return engine::JoinPath(DLCUtil::DLCStreamingAssetsPath(dlc), wholeName);
    }
    if (throwError) throw std::runtime_error(engine::ToText("Could not find Bundle: ", bundleName));
    return std::nullopt;
}

// ---- opening

void AssetBundleManager::LoadAssetBundle(std::string_view bundleName, AssetBundleLifecycleMode lifecycleMode,
                                         bool cacheInMemory) {
    // Also returns while an asynchronous load of this bundle is under way, so the bundle may not
    // be open yet afterwards; OpenToRead checks for that. Bundles that depend on each other end
    // their recursion here.
    if (loadingOperations.Contains(bundleName) || openBundles.Contains(bundleName)) return;
    const std::string path = *GetBundlePath(bundleName, true);
    const BundleManifest& manifest = *BundleContent::Instance().GetManifest(engine::PathName(path));
    Loading loading(this, bundleName, manifest);
    for (const std::string& needed : manifest.Dependencies)
        LoadAssetBundle(needed, AssetBundleLifecycleMode::REFERENCE_COUNTED, cacheInMemory);
    OpenFile(bundleName, path, lifecycleMode, cacheInMemory);
}

engine::Routine AssetBundleManager::LoadAssetBundleAsync(std::string bundleName, AssetBundleLifecycleMode lifecycleMode,
                                                         bool cacheInMemory) {
    while (loadingOperations.Contains(bundleName)) co_await engine::NextFrame();
    // The load that this call waited for may have failed. In that case the bundle is not open, and
    // this call tries for itself.
    if (openBundles.Contains(bundleName)) co_return;
    const std::string path = *GetBundlePath(bundleName, true);
    const BundleManifest& manifest = *BundleContent::Instance().GetManifest(engine::PathName(path));
    Loading loading(this, bundleName, manifest);
    for (const std::string& needed : manifest.Dependencies) {
        // Breaks circles. If a waits for b, and b needs a, then WaitsFor(a, b) is true and b goes
        // on without a. Otherwise both would wait forever.
        if (WaitsFor(needed, bundleName)) continue;
        loadingOperations[bundleName].waitsFor = needed;
        engine::Routine first = LoadAssetBundleAsync(needed, AssetBundleLifecycleMode::REFERENCE_COUNTED, cacheInMemory);
        co_await std::move(first);
    }
    co_await engine::NextFrame();
    OpenFile(bundleName, path, lifecycleMode, cacheInMemory);
}

bool AssetBundleManager::WaitsFor(std::string_view bundleName, std::string_view other) const {
    // Follows waitsFor from load to load. A bundle that is not loading, or waits for nothing, ends
    // the walk with an empty name. The walk cannot run in a circle, because LoadAssetBundleAsync
    // asks here before it enters a new wait.
    while (!bundleName.empty() && bundleName != other) {
        const LoadingBundle* loading = loadingOperations.Find(bundleName);
        bundleName = loading ? loading->waitsFor : std::string_view();
    }
    return !bundleName.empty();
}

void AssetBundleManager::OpenFile(std::string_view bundleName, const std::string& path,
                                  AssetBundleLifecycleMode lifecycleMode, bool cacheInMemory) {
    LogInfo("Loading Bundle: ", engine::PathName(path));
    engine::Bundle* bundle = nullptr;
    if (!cacheInMemory) bundle = engine::Bundle::Open(path);
    else if (std::optional<std::string> bytes = engine::ReadFile(path))
        bundle = engine::Bundle::OpenBytes(std::move(*bytes), path);
    // A bundle whose file cannot be opened counts as open, too. Otherwise every read would try again.
    if (!bundle) LogError(Format("Failed loading AssetBundle {0} at path {1}!", bundleName, path));
    openBundles[bundleName] = {
        .bundle = bundle,
        .manifest = BundleContent::Instance().GetManifest(engine::PathName(path)),
        .isManual = lifecycleMode == AssetBundleLifecycleMode::MANUAL,
    };
}

// ---- closing

void AssetBundleManager::UnloadAssetBundle(std::string_view bundleName, bool destroyObjects) {
    if (loadingOperations.Contains(bundleName))
        return LogError(Format("Trying to unload assetbundle '{0}' while loading is still in progress", bundleName));
    OpenBundle* open = openBundles.Find(bundleName);
    if (!open || !open->isManual)
        return LogError(Format("Trying to unload assetbundle '{0}' but it was not loaded as a manual bundle", bundleName));
    // The bundle still stays open while somebody reads from it or a needed bundle depends on it.
    // The sweep also closes reference-counted bundles that earlier reads left open, and
    // `destroyObjects` applies to those as well.
    open->isManual = false;
    Sweep(destroyObjects);
}

void AssetBundleManager::Sweep(bool destroyObjects) {
    std::unordered_set<std::string_view> needed;
    auto need = [&](const BundleManifest* manifest) {
        needed.insert(manifest->Dependencies.begin(), manifest->Dependencies.end());
    };
    // All names are collected before anything is closed, so a bundle and the dependencies that
    // only it needed go in the same sweep. Loads under way count with their dependencies, which
    // may be open already while the bundle itself is not.
    for (const auto& [name, loading] : loadingOperations) need(loading.manifest);
    for (const auto& [name, open] : openBundles) {
        // Such a bundle can still stay open, if the dependencies of another one name it.
        if (!open.isManual && open.references == 0) continue;
        needed.insert(name);
        need(open.manifest);
    }
    for (auto at = openBundles.begin(); at != openBundles.end();) {
        auto& [name, open] = *at;
        if (needed.contains(name)) {
            ++at;
            continue;
        }
        LogInfo("Unloading AssetBundle ", name);
        if (open.bundle) open.bundle->Close(destroyObjects);
        at = openBundles.Erase(at);
    }
}

// ---- reading

void AssetBundleManager::AddReference(std::string_view bundleName) {
    if (OpenBundle* open = openBundles.Find(bundleName)) ++open->references;
    else LogError(Format("Cannot add reference for bundle '{0}'. It is not loaded", bundleName));
}

// Leaves the bundle open even when the count reaches 0, so later reads find it open until the next
// Sweep. A release too many is logged and never makes the count negative.
void AssetBundleManager::ReleaseReference(std::string_view bundleName) {
    OpenBundle* open = openBundles.Find(bundleName);
    if (!open) LogError(Format("Cannot release reference for bundle '{0}'. It is not loaded", bundleName));
    else if (open->references == 0)
        LogError(Format("Cannot release reference for bundle '{0}'. The reference count already is 0", bundleName));
    else --open->references;
}

engine::Bundle* AssetBundleManager::OpenToRead(std::string_view bundleName) {
    LoadAssetBundle(bundleName, AssetBundleLifecycleMode::REFERENCE_COUNTED);
    if (OpenBundle* open = openBundles.Find(bundleName)) return open->bundle.Get();
    // Reached while an asynchronous load is under way. A bundle whose file could not be opened has
    // an entry, so it gives null above without this message.
    LogError(Format("Cannot read from bundle '{0}' yet. It is still loading", bundleName));
    return nullptr;
}

engine::Asset* AssetBundleManager::LoadAsset(std::string_view bundleName, std::string_view assetPath,
                                             const std::type_info& type) {
    engine::Bundle* bundle = OpenToRead(bundleName);
    return bundle ? bundle->Load(assetPath, type) : nullptr;
}

std::vector<engine::Asset*> AssetBundleManager::LoadAllAssets(std::string_view bundleName, const std::type_info& type) {
    engine::Bundle* bundle = OpenToRead(bundleName);
    return bundle ? bundle->LoadAll({}, type) : std::vector<engine::Asset*>();
}

engine::Routine AssetBundleManager::OpenAndRead(std::string bundleName, Read read) {
    engine::Routine opening = LoadAssetBundleAsync(bundleName, AssetBundleLifecycleMode::REFERENCE_COUNTED);
    co_await std::move(opening);
    // Without this reference, an UnloadAssetBundle during the wait for the next frame could close
    // the bundle before it is read.
    Reading reading(this, bundleName);
    co_await engine::NextFrame();
    read(*this, bundleName);
}

// ---- resources

std::string AssetBundleManager::BundlePrefix(DLC dlc) {
    std::string prefix = DLCUtil::DLCName(dlc) + "_";
    for (char& c : prefix) c = char(std::tolower(c));
    return prefix;
}

void AssetBundleManager::LoadResourceBundles() {
    resourceBundles.Clear();
    for (DLC dlc : DLCUtil::DLCs(true)) {
        if (!DLCUtil::IsDLCInstalled(dlc)) continue;
        const std::string name = BundlePrefix(dlc) + "assets_resources";
        if (AssetBundleExists(name)) {
            // MANUAL keeps the bundle open until it is unloaded by name, even when nobody reads
            // from it. LoadAssetBundle throws for a missing bundle, so the check has to come
            // first.
            LoadAssetBundle(name, AssetBundleLifecycleMode::MANUAL);
            resourceBundles[dlc] = name;
        } else {
            LogError("Could not find Bundle: ", name);      // goes on, because the other DLCs work without it
        }
    }
}

std::vector<AssetBundleManager::Place> AssetBundleManager::PlacesOf(std::string_view resourcePath,
                                                                    std::string_view extension, std::optional<DLC> dlc,
                                                                    bool isMaterial) const {
    std::vector<std::string_view> extensions = {extension};
    if (extension.empty()) extensions = {".prefab", ".asset"};
    if (extension.empty() && isMaterial) extensions.push_back(".mat");
    std::vector<Place> places;
    // Extensions count before DLCs: with two resource bundles and no extension given, the order is
    // .prefab in both, then .asset in both. The extension is appended as it is, so it needs its
    // dot. Nobody checks here that the places exist; LoadResource tries them until one gives an
    // asset.
    for (std::string_view each : extensions)
        for (const auto& [owner, bundle] : resourceBundles)
            if ((!dlc || *dlc == owner) && DLCUtil::IsDLCInstalled(owner))
                places.push_back({bundle, DLCUtil::ResourceToAssetPath(resourcePath, owner).append(each)});
    return places;
}

std::vector<AssetBundleManager::Place> AssetBundleManager::PlacesBelow(std::string_view resourcePath,
                                                                       std::optional<DLC> dlc) const {
    std::vector<Place> places;
    for (const auto& [owner, bundle] : resourceBundles) {
        const OpenBundle* open = openBundles.Find(bundle);
        if (!open || (dlc && *dlc != owner) || !DLCUtil::IsDLCInstalled(owner)) continue;
        const std::string prefix = DLCUtil::ResourceToAssetPath(resourcePath, owner);
        // Compares text and not folders: a prefix that ends in "Database/Weapon" also matches
        // "Database/WeaponData/FlakGun". The paths come from the manifest, so no asset is loaded
        // here.
        for (const std::string& path : open->manifest->Assets)
            if (path.starts_with(prefix)) places.push_back({bundle, path});
    }
    return places;
}

bool AssetBundleManager::IsOf(const std::type_info& type, const engine::ClassInfo& filterType) {
    return engine::ClassOfType(type).Is(filterType);
}

} // namespace Vask
