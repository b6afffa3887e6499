#pragma once

#include "content/AssetBundleManager.h"
#include "core/types/EngineTypes.h"

namespace Vask {

/// Refers to an asset in any bundle by its GUID, and loads it when it is needed.
template<class T>
class AssetReference : public engine::Living {
public:
    std::string guid;
    bool autoLoad = false;      // true: Value() loads the asset; false: Value() is null until Load or LoadAsync

    T* Value() {
        if (autoLoad) Load();
        return value.Get();
    }
    bool IsLoaded() const { return bool(value); }

    void Load() {
        const std::string* path = value ? nullptr : BundleContent::Instance().GuidToAssetPath(guid);
        if (path)
            value = AssetBundleManager::Instance()->LoadAsset<T>(*BundleContent::Instance().GetBundleForAsset(*path),
                                                                 *path);
    }
    /// Loads the asset over several frames. If its bundle is closed, opens it as MANUAL: it stays open until UnloadAssetBundle.
    engine::Routine LoadAsync() {
        const std::string* path = value ? nullptr : BundleContent::Instance().GuidToAssetPath(guid);
        if (!path) co_return;
        const std::string& bundle = *BundleContent::Instance().GetBundleForAsset(*path);
        engine::Routine opening =
            AssetBundleManager::Instance()->LoadAssetBundleAsync(bundle, AssetBundleLifecycleMode::MANUAL);
        co_await std::move(opening);
        const auto reading = AssetBundleManager::Instance()->template LoadAssetAsync<T>(bundle, *path);
        co_await reading->Coroutine();
        value = reading->Result;
    }
    /// Forgets the asset. The bundle stays open.
    void Release() { value = nullptr; }

private:
    Ref<T> value;
};

} // namespace Vask
