#pragma once

#include "content/AssetBundleManager.h"
#include "core/types/EngineTypes.h"
#include "engine/base/Static.h"
#include "engine/content/Scenes.h"

namespace Vask {

/// Loads resources by their short path, such as "Database/WeaponData/FlakGun", from one DLC or, if none is given, from
/// all that are installed, the base game first. Null means that there is no such resource.
namespace ResourceUtil {

using Contents = std::optional<DLC>;

/// How many milliseconds queued loads may take in each frame.
inline engine::Static<float> AsyncLoadTimeLimit = 5.0f;

/// Without an `extension`, looks for an object template (".prefab") first, then for an ".asset" and, if T is Material, a ".mat".
template<class T>
T* LoadResource(std::string_view resourcePath, std::string_view extension = {}, Contents dlc = {}) {
    return AssetBundleManager::Instance()->LoadResource<T>(resourcePath, extension, dlc);
}
/// Returns a template's root object, or a component on it, to be copied with Instantiate.
template<class T = engine::SceneObject>
T* LoadResourcePrefab(std::string_view resourcePath, Contents dlc = {}) {
    return LoadResource<T>(resourcePath, ".prefab", dlc);
}
template<class T>
T* LoadResourceAsset(std::string_view resourcePath, Contents dlc = {}) {
    return LoadResource<T>(resourcePath, ".asset", dlc);
}
engine::Material* LoadResourceMaterial(std::string_view resourcePath, Contents dlc = {});

/// Returns all resources whose short path begins with this text, in the order of the bundles. `filterType` can limit
/// them to a class derived from T.
template<class T>
std::vector<T*> LoadAllResources(std::string_view resourcePath, const engine::ClassInfo* filterType = nullptr,
                                 Contents dlc = {}) {
    return AssetBundleManager::Instance()->LoadAllResources<T>(resourcePath, filterType, dlc);
}

/// Queues a load for LoadResourceAsync. `finish` gets the asset, or null.
void Enqueue(std::shared_ptr<AsyncOpBase> operation, std::string_view resourcePath, std::string_view extension,
             void (*finish)(AsyncOpBase& operation, engine::Asset* asset));

/// Queues a load. The queue is worked off in order, for AsyncLoadTimeLimit in each frame.
template<class T>
std::shared_ptr<AsyncOp<Ref<T>>> LoadResourceAsync(std::string_view resourcePath, std::string_view extension = {}) {
    auto operation = std::make_shared<AsyncOp<Ref<T>>>();
    Enqueue(operation, resourcePath, extension, [](AsyncOpBase& waiting, engine::Asset* asset) {
        static_cast<AsyncOp<Ref<T>>&>(waiting).Finish(AssetAs<T>(asset));
    });
    return operation;
}

inline engine::Scene* LoadScene(std::string_view name, engine::Scenes::Mode mode) {
    return engine::Scenes::Load(name, mode);
}
inline std::shared_ptr<engine::SceneLoading> LoadSceneAsync(std::string_view name, engine::Scenes::Mode mode) {
    return engine::Scenes::LoadAsync(name, mode);
}

} // namespace ResourceUtil

} // namespace Vask
