#pragma once

#include "content/AsyncOp.h"
#include "content/BundleContent.h"
#include "core/Singleton.h"
#include "core/types/EngineTypes.h"
#include "engine/base/OrderedMap.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"

#include <functional>
#include <optional>

namespace engine { class Material; }

namespace Vask {

/// Returns the asset as a T: the asset itself or, for a template, its root object or the T on that object. Null if there is none.
template<class T>
T* AssetAs(engine::Asset* asset) {
    if constexpr (std::is_base_of_v<engine::Asset, T>) {
        return dynamic_cast<T*>(asset);
    } else {
        auto* pattern = dynamic_cast<engine::Template*>(asset);
        if constexpr (std::is_same_v<T, engine::SceneObject>) return pattern ? pattern->Root() : nullptr;
        else return pattern ? pattern->Root()->template Get<T>() : nullptr;
    }
}
/// The class of asset that a T is loaded as: objects and components come in templates.
template<class T>
using AssetClass = std::conditional_t<std::is_base_of_v<engine::Asset, T>, T, engine::Template>;

/// Opens and closes the asset bundles of the base game and the installed DLCs. Their names begin with the DLC, such as
/// "basegame_assets_scenes". Callers may also ask for "assets_scenes": then the base game is searched for such a bundle
/// first, and the installed DLCs after it.
class AssetBundleManager : public Singleton<AssetBundleManager> {
public:
    bool AssetBundleExists(std::string_view bundleName) const { return GetBundlePath(bundleName, false).has_value(); }
    /// Returns nothing, or throws if `throwError` is set, when no installed DLC has this bundle.
    std::optional<std::string> GetBundlePath(std::string_view bundleName, bool throwError) const;

    /// Opens the bundle and all that it depends on. If it is open already, its lifecycle mode stays as it is.
    void LoadAssetBundle(std::string_view bundleName, AssetBundleLifecycleMode lifecycleMode, bool cacheInMemory = false);
    engine::Routine LoadAssetBundleAsync(std::string bundleName, AssetBundleLifecycleMode lifecycleMode,
                                         bool cacheInMemory = false);
    /// Releases a bundle that was opened as MANUAL, and closes all bundles that are no longer needed. With `destroyObjects`,
    /// destroys the assets that were read from them.
    void UnloadAssetBundle(std::string_view bundleName, bool destroyObjects);

    /// Keeps an open bundle open until ReleaseReference, for callers that read from it over several frames.
    void AddReference(std::string_view bundleName);
    void ReleaseReference(std::string_view bundleName);

    // These open the bundle if it is closed, and throw if there is no such bundle. A missing asset gives null.
    template<class T>
    T* LoadAsset(std::string_view bundleName, std::string_view assetPath) {
        return AssetAs<T>(LoadAsset(bundleName, assetPath, typeid(AssetClass<T>)));
    }
    /// Returns all assets of this class, in the bundle's order.
    template<class T>
    std::vector<T*> LoadAllAssets(std::string_view bundleName) {
        std::vector<T*> all;
        for (engine::Asset* asset : LoadAllAssets(bundleName, typeid(AssetClass<T>)))
            if (T* wanted = AssetAs<T>(asset)) all.push_back(wanted);
        return all;
    }
    template<class T>
    std::shared_ptr<AsyncOp<Ref<T>>> LoadAssetAsync(std::string_view bundleName, std::string_view assetPath) {
        return ReadAsync<Ref<T>>(bundleName, [path = std::string(assetPath)](AssetBundleManager& manager,
                                                                             const std::string& bundle) {
            return manager.LoadAsset<T>(bundle, path);
        });
    }
    template<class T>
    std::shared_ptr<AsyncOp<std::vector<Ref<T>>>> LoadAllAssetsAsync(std::string_view bundleName) {
        return ReadAsync<std::vector<Ref<T>>>(bundleName, [](AssetBundleManager& manager, const std::string& bundle) {
            std::vector<T*> all = manager.LoadAllAssets<T>(bundle);
            return std::vector<Ref<T>>(all.begin(), all.end());
        });
    }

    /// Opens the bundles with the resources of the base game and all installed DLCs. Resources are assets that are loaded by a
    /// short path. LoadResource searches only these bundles.
    void LoadResourceBundles();
    /// Loads a resource by its short path, such as "Database/WeaponData/FlakGun". Without a `dlc`, searches all resource bundles.
    template<class T>
    T* LoadResource(std::string_view resourcePath, std::string_view extension, std::optional<DLC> dlc) {
        for (const Place& place : PlacesOf(resourcePath, extension, dlc, std::is_same_v<T, engine::Material>))
            if (T* found = LoadAsset<T>(place.bundle, place.path)) return found;
        return nullptr;
    }
    template<class T>
    std::vector<T*> LoadAllResources(std::string_view resourcePath, const engine::ClassInfo* filterType,
                                     std::optional<DLC> dlc) {
        std::vector<T*> all;
        for (const Place& place : PlacesBelow(resourcePath, dlc))
            if (T* found = LoadAsset<T>(place.bundle, place.path);
                found && (!filterType || IsOf(typeid(*found), *filterType)))
                all.push_back(found);
        return all;
    }

    void OnCreate() override;

private:
    struct OpenBundle {
        Ref<engine::Bundle> bundle;         // null if its file could not be opened
        const BundleManifest* manifest = nullptr;
        int references = 0;                 // how many callers are reading from it
        bool isManual = false;
    };
    struct Place {
        std::string bundle;
        std::string path;
    };
    class Loading;      // marks a bundle as loading, until this object is destroyed
    class Reading;      // holds a reference to a bundle, until this object is destroyed

    static bool IsOf(const std::type_info& type, const engine::ClassInfo& filterType);

    /// Returns the text with which the names of the DLC's bundles begin, such as "axiscampaign_".
    static std::string BundlePrefix(DLC dlc);

    engine::Bundle* OpenToRead(std::string_view bundleName);
    engine::Asset* LoadAsset(std::string_view bundleName, std::string_view assetPath, const std::type_info& type);
    std::vector<engine::Asset*> LoadAllAssets(std::string_view bundleName, const std::type_info& type);

    using Read = std::function<void(AssetBundleManager& manager, const std::string& bundleName)>;
    /// Opens the bundle, and reads from it a frame later.
    engine::Routine OpenAndRead(std::string bundleName, Read read);
    template<class Result, class ReadResult>
    std::shared_ptr<AsyncOp<Result>> ReadAsync(std::string_view bundleName, ReadResult read) {
        auto operation = std::make_shared<AsyncOp<Result>>();
        Read finish = [reading = operation.get(), read](AssetBundleManager& manager, const std::string& bundle) {
            reading->Finish(read(manager, bundle));
        };
        operation->SetWork(OpenAndRead(std::string(bundleName), finish));
        return operation;
    }

    /// Returns where a resource may be, in the order in which to look for it.
    std::vector<Place> PlacesOf(std::string_view resourcePath, std::string_view extension, std::optional<DLC> dlc,
                                bool isMaterial) const;
    /// Returns all resources whose paths begin with this text.
    std::vector<Place> PlacesBelow(std::string_view resourcePath, std::optional<DLC> dlc) const;

    struct LoadingBundle {
        const BundleManifest* manifest = nullptr;
        std::string waitsFor;               // the dependency that has to be loaded before this bundle goes on
    };
    /// Tells whether the first bundle's load waits for the other's, directly or through more bundles. Two loads must
    /// not wait for each other.
    bool WaitsFor(std::string_view bundleName, std::string_view other) const;
    void OpenFile(std::string_view bundleName, const std::string& path, AssetBundleLifecycleMode lifecycleMode,
                  bool cacheInMemory);
    /// Closes all bundles except manual ones, those that callers are reading from, and what these or loading bundles
    /// depend on.
    void Sweep(bool destroyObjects);

    engine::OrderedMap<std::string, OpenBundle> openBundles;
    engine::OrderedMap<std::string, LoadingBundle> loadingOperations;
    engine::OrderedMap<DLC, std::string> resourceBundles;
};

} // namespace Vask
